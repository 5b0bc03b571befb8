using System.Text;
using System.Text.Json;

namespace Engine;

/// <summary>
/// Stores values by key in a file to which each change appends one line, so that no crash can destroy what is there already. A line that
/// was cut short by a crash is ignored. When most of the file is outdated, a new one replaces it.
/// </summary>
sealed class ValueFile : IDisposable
{
    sealed record Line(string Key, int? Int = null, float? Float = null, string? Text = null)
    {
        public static Line Of(string key, object? value) => new(key, value as int?, value as float?, value as string);

        public object? Value() => Int ?? Float ?? (object?)Text;
    }

    static readonly JsonSerializerOptions s_json = new()
    {
        DefaultIgnoreCondition = System.Text.Json.Serialization.JsonIgnoreCondition.WhenWritingNull,
        NumberHandling = System.Text.Json.Serialization.JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    readonly string _path;
    readonly bool _private;
    readonly Dictionary<string, object> _values = [];
    int _lines;
    bool _isBehind;

    /// <param name="path">The file; it need not exist.</param>
    /// <param name="ownerOnly">Nobody but the user may read it.</param>
    public ValueFile(string path, bool ownerOnly = false)
    {
        (_path, _private) = (path, ownerOnly);
        if (!File.Exists(path) || ReadAll() is not { } text) return;
        foreach (var line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries)) Read(line);
        if (!text.EndsWith('\n') || _lines > 2 * _values.Count + 100) Try(WriteAll);
    }

    /// <summary>
    /// Stops writing to the file. This also protects a file that can't be read now, perhaps because another program has locked it: it may
    /// be readable tomorrow.
    /// </summary>
    public bool IsLeftAlone { get; set; }

    public object? Find(string key)
    {
        lock (_values) return _values.GetValueOrDefault(key);
    }

    /// <summary>Stores an int, a float or a string; null removes the key.</summary>
    public void Set(string key, object? value)
    {
        lock (_values)
        {
            if (Equals(_values.GetValueOrDefault(key), value)) return;
            Keep(key, value);
            Try(() =>
            {
                if (_isBehind) WriteAll();
                else Append(Line.Of(key, value));
            });
        }
    }

    /// <summary>
    /// Ensures that everything survives even a power cut. With <paramref name="anew"/>, the file is rewritten and loses all old values.
    /// </summary>
    public void Save(bool anew = false)
    {
        lock (_values)
            Try(() =>
            {
                if (anew || _isBehind) WriteAll();
                else Flush();
            });
    }

    /// <summary>Writes pending changes if the disk has room again.</summary>
    public void Dispose()
    {
        lock (_values)
            if (_isBehind) Try(WriteAll);
    }

    string? ReadAll()
    {
        try
        {
            using var reader = new StreamReader(new FileStream(_path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
            return reader.ReadToEnd();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            IsLeftAlone = true;
            Log.Error($"{_path} cannot be read and stays untouched: {e.Message}");
            return null;
        }
    }

    void Read(string line)
    {
        _lines++;
        try
        {
            if (JsonSerializer.Deserialize<Line>(line, s_json) is { Key: not null } known) Keep(known.Key, known.Value());
        }
        catch (JsonException) { Log.Warning($"{_path}: line {_lines} is damaged and ignored"); }
    }

    void Keep(string key, object? value)
    {
        if (value is null) _values.Remove(key);
        else _values[key] = value;
    }

    void Append(Line line)
    {
        using var file = Open(_path, FileMode.Append);
        file.Write(Bytes(line));
        _lines++;
    }

    void Flush()
    {
        using var file = Open(_path, FileMode.Append);
        file.Flush(flushToDisk: true);
    }

    void WriteAll()
    {
        using (var file = Open(_path + ".new", FileMode.Create))
        {
            foreach (var (key, value) in _values) file.Write(Bytes(Line.Of(key, value)));
            file.Flush(flushToDisk: true);
        }
        File.Move(_path + ".new", _path, overwrite: true);
        _lines = _values.Count;
    }

    static byte[] Bytes(Line line) => Encoding.UTF8.GetBytes(JsonSerializer.Serialize(line, s_json) + "\n");

    FileStream Open(string path, FileMode mode)
    {
        var (folder, options) = (
            Path.GetDirectoryName(path)!,
            new FileStreamOptions
            {
                Mode = mode,
                Access = FileAccess.Write,
                Share = FileShare.ReadWrite,
            }
        );
        if (_private && !OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        else Directory.CreateDirectory(folder);
        return new(path, options);
    }

    // If writing fails, the values stay in memory, and the next change that succeeds writes them all.
    void Try(Action write)
    {
        if (IsLeftAlone) return;
        try
        {
            write();
            _isBehind = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            _isBehind = true;
            Log.Error($"{_path} cannot be written: {e.Message}");
        }
    }
}
