namespace Engine;

/// <summary>A client's own folder: the one it was given, or a fresh one that is removed with it.</summary>
sealed class DataFolder(string? given) : IDisposable
{
    readonly Lazy<string> _path = new(() => given is null ? Directory.CreateTempSubdirectory("client-").FullName : Directory.CreateDirectory(given).FullName);

    public string Path => _path.Value;

    public void Dispose()
    {
        if (given is not null || !_path.IsValueCreated) return;
        try { Directory.Delete(Path, recursive: true); }
        catch (IOException) { } // somebody still reads a file there; the system clears its temporary folder
        catch (UnauthorizedAccessException) { }
    }
}
