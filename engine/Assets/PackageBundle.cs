namespace Engine;

/// <param name="Name">For the log.</param>
/// <param name="File">The file name on the server and in the cache. It changes with the content.</param>
/// <param name="Size">The size of the file in bytes.</param>
/// <param name="Hash">SHA-256 of the file, in hexadecimal digits.</param>
/// <param name="Crc">The checksum of the decrypted bundle.</param>
/// <param name="Protected">Whether it must be opened by the package's decryption.</param>
/// <param name="Assets">The assets in it.</param>
public sealed record PackageBundle(
    string Name,
    string File,
    long Size,
    string Hash,
    uint Crc,
    bool Protected,
    IReadOnlyList<PackageAsset> Assets
);
