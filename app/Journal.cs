namespace Morvane;

/// <summary>
/// The log of the game and its server. All of it goes into a file; the terminal only shows warnings and errors, unless the whole log is
/// wanted there.
/// </summary>
sealed class Journal
{
    /// <summary>A full file replaces the previous one, so that a fault in every frame can't fill the disk.</summary>
    const long Full = 4 << 20;

    readonly Lock _gate = new();
    readonly string? _path;
    readonly bool _isReadAlong;
    FileStream? _file;

    /// <param name="path">Null for no file.</param>
    /// <param name="isReadAlong">Writes everything to the terminal too.</param>
    public Journal(string? path, bool isReadAlong)
    {
        (_path, _isReadAlong) = (path, isReadAlong);
        Keep("\n");
    }

    /// <summary>True once a warning or an error was written.</summary>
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

    // The game goes on if the disk is full or another copy of it is moving the file away.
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
                // Another copy of the game may have moved it already, and begun a new one.
                if (new FileInfo(_path) is { Exists: true, Length: > Full })
                    File.Move(_path, Path.ChangeExtension(_path, ".old.log"), overwrite: true);
            }
            _file ??= new(_path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
            _file.Seek(0, SeekOrigin.End); // another copy of the game may have written to it, too
            _file.Write(System.Text.Encoding.UTF8.GetBytes(text));
            _file.Flush();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }
}
