namespace Engine;

/// <summary>The folder for a client's files: the given one, or a temporary one that is deleted with the client.</summary>
sealed class DataFolder(string? given) : IDisposable
{
    readonly Lazy<string> _path = new(() => given is null ? Directory.CreateTempSubdirectory("client-").FullName : Make(given));

    public string Path => _path.Value;

    // Only logged, because the game must start to tell the player what is wrong. Writing a file tries to create the folder again.
    static string Make(string path)
    {
        try { return Directory.CreateDirectory(path).FullName; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be created: {e.Message}");
            return path;
        }
    }

    public void Dispose()
    {
        if (given is not null || !_path.IsValueCreated) return;
        try { Directory.Delete(Path, recursive: true); }
        catch (IOException) { } // a file there is still in use; the system cleans up its temporary folder
        catch (UnauthorizedAccessException) { }
    }
}
