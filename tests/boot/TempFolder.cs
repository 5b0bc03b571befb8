namespace Tests.Boot;

/// <summary>A folder that is deleted after the test.</summary>
public sealed class TempFolder : IDisposable
{
    readonly string _path = Directory.CreateTempSubdirectory("test-").FullName;

    public static implicit operator string(TempFolder folder) => folder._path;
    public void Dispose() => Directory.Delete(_path, recursive: true);
}
