namespace Engine;

/// <param name="Name">For the log.</param>
/// <param name="File">On the server and in the cache. It changes with the content.</param>
/// <param name="Size">Of the file.</param>
/// <param name="Hash">SHA-256 of the file, in hexadecimal digits.</param>
/// <param name="Crc">Of the bundle once it is decrypted.</param>
/// <param name="Protected">It is opened by the package's decryption.</param>
/// <param name="Assets">What is in it.</param>
public sealed record PackageBundle(string Name, string File, long Size, string Hash, uint Crc, bool Protected, IReadOnlyList<PackageAsset> Assets);
