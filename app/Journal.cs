namespace Morvane;

/// <summary>
/// What the game and its server tell. All of it goes into a file; the terminal is left alone until something is wrong, unless somebody reads along there.
/// </summary>
sealed class Journal
{
    /// <summary>A full file takes the place of the one before: a fault that comes with every frame fills no disk.</summary>
    const long Full = 4 << 20;

    readonly Lock _gate = new();
    readonly string? _path;
    readonly bool _isReadAlong;
    FileStream? _file;

    /// <param name="path">Null for no file.</param>
    /// <param name="isReadAlong">The terminal gets everything.</param>
    public Journal(string? path, bool isReadAlong)
    {
        (_path, _isReadAlong) = (path, isReadAlong);
        Keep("\n");
    }

    /// <summary>Something was wrong.</summary>
    public bool HasFaults { get; private set; }

    public void Write(string line, bool isFault = false)
    {
        lock (_gate)
        {
            HasFaults |= isFault;
            if (isFault || _isReadAlong) Console.Error.WriteLine(line);
            Keep($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {line}\n");
        }
    }

    // Without room on the disk the game goes on, and so it does while another copy of it moves the file away.
    void Keep(string text)
    {
        if (_path is null) return;
        try
        {
            if (_file is null) Directory.CreateDirectory(Path.GetDirectoryName(_path)!);
            if (_file?.Length > Full)
            {
                _file.Dispose();
                _file = null;
                File.Move(_path, Path.ChangeExtension(_path, ".old.log"), overwrite: true);
            }
            _file ??= new(_path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
            _file.Write(System.Text.Encoding.UTF8.GetBytes(text));
            _file.Flush();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }
}
