/*
 * Lists the folder once, on first use, and answers every lookup from that list, so files added
 * later are not found.
 */
namespace Engine;

/// <summary>A folder on disk, mounted at a location: templates/ as "GUI", for example.</summary>
public sealed class FolderSource(string folder, string under = "") : IAssetSource
{
    /// <summary>
    /// Keys ignore case: two paths differing only in case make ToDictionary throw.
    /// </summary>
    readonly Lazy<Dictionary<string, string>> _files = new(() => Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
        .ToDictionary(f => Path.Combine(under, Path.GetRelativePath(folder, f)).Replace('\\', '/'), StringComparer.OrdinalIgnoreCase));

    public IEnumerable<string> Files => _files.Value.Keys;

    /// <summary>
    /// With under "GUI", "gui/a.png" yields "gui/a", cased as asked, and "a.png", relative to the
    /// folder.
    /// </summary>
    public AssetFile? Find(string file) =>
        _files.Value.TryGetValue(file, out var path)
            ? new(Path.ChangeExtension(file, null), Path.GetRelativePath(folder, path).Replace('\\', '/'), () => File.OpenRead(path))
            : null;
}
