using System.IO.Compression;
using System.IO.Hashing;

namespace Engine;

/// <summary>Files packed into one, read in any order and from any thread.</summary>
public sealed class AssetBundle : IDisposable
{
    readonly ZipArchive _archive;

    AssetBundle(ZipArchive archive) => _archive = archive;

    /// <summary>
    /// Opens a bundle. Returns null and logs an error if it is damaged or has another checksum. The stream is read for as long as the
    /// bundle is used.
    /// </summary>
    /// <param name="stream">The bundle; it must be seekable.</param>
    /// <param name="crc">The expected checksum; 0 skips the check.</param>
    public static AssetBundle? LoadFromStream(Stream stream, uint crc = 0)
    {
        try
        {
            if (crc != 0 && Checksum(stream) is var sum && sum != crc)
                throw new InvalidDataException($"its checksum is {sum:x8} instead of {crc:x8}");
            return new(new(stream, ZipArchiveMode.Read));
        }
        catch (InvalidDataException e)
        {
            Log.Error("an asset bundle cannot be read: " + e.Message);
            return null;
        }
    }

    public static AssetBundle? LoadFromMemory(byte[] bytes, uint crc = 0) => LoadFromStream(new MemoryStream(bytes), crc);

    public static uint Checksum(Stream stream)
    {
        var crc = new Crc32();
        crc.Append(stream);
        stream.Position = 0;
        return crc.GetCurrentHashAsUInt32();
    }

    /// <summary>Reads the whole file at once, so that a slow reader doesn't block the others.</summary>
    public byte[] Read(string file)
    {
        lock (_archive)
        {
            var entry = _archive.GetEntry(file) ?? throw new FileNotFoundException($"the bundle has no \"{file}\"");
            using var from = entry.Open();
            var to = new MemoryStream((int)entry.Length);
            from.CopyTo(to);
            return to.GetBuffer().AsSpan(0, (int)to.Length).ToArray();
        }
    }

    public void Dispose() => _archive.Dispose();

    /// <summary>Packs files into a new bundle. The same files always give the same bytes.</summary>
    public static byte[] Pack(IEnumerable<(string File, byte[] Bytes)> files)
    {
        var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (file, bytes) in files)
            {
                var entry = archive.CreateEntry(file);
                entry.LastWriteTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var to = entry.Open();
                to.Write(bytes);
            }
        return packed.ToArray();
    }
}

/// <summary>A bundle on disk that is about to be opened.</summary>
public sealed record BundleFile(string Name, string Path, uint Crc);

/// <summary>An opened bundle, or the task that is opening it, and the stream to close afterwards. All are null if it failed.</summary>
public sealed record OpenedBundle(AssetBundle? Bundle = null, Task<AssetBundle?>? Request = null, Stream? Stream = null);

/// <summary>Opens the protected bundles of a package. An implementation logs what goes wrong and returns an empty result.</summary>
public interface IBundleDecryption
{
    OpenedBundle LoadAssetBundle(BundleFile file);
    OpenedBundle LoadAssetBundleAsync(BundleFile file);

    /// <summary>Reads the whole file into memory and checks every byte.</summary>
    OpenedBundle LoadAssetBundleFallback(BundleFile file);

    byte[]? ReadFileData(BundleFile file);
    string? ReadFileText(BundleFile file);
}
