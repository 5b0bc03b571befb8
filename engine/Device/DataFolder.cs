namespace Engine;

/// <summary>A client's own folder: the one it was given, or a fresh one that is removed with it.</summary>
sealed class DataFolder(string? given) : IDisposable
{
    readonly Lazy<string> _path = new(() => given is null ? Directory.CreateTempSubdirectory("client-").FullName : Make(given));

    public string Path => _path.Value;

    // The game must get as far as telling the player what is wrong. Whoever writes there tries again.
    static string Make(string path)
    {
        try { return Directory.CreateDirectory(path).FullName; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be made: {e.Message}");
            return path;
        }
    }

    public void Dispose()
    {
        if (given is not null || !_path.IsValueCreated) return;
        try { Directory.Delete(Path, recursive: true); }
        catch (IOException) { } // somebody still reads a file there; the system clears its temporary folder
        catch (UnauthorizedAccessException) { }
    }
}
