namespace Shots;

/// <summary>The words after a command: plain ones in their order, and options such as "--size 1024x720".</summary>
sealed class Arguments
{
    readonly Dictionary<string, string> _options = [];

    public Arguments(IEnumerable<string> words)
    {
        string? option = null;
        foreach (var word in words)
            if (option is not null) (_options[option], option) = (word, null);
            else if (word.StartsWith("--")) option = word[2..];
            else Words.Add(word);
        if (option is not null) throw new FormatException($"--{option} needs a value");
    }

    public List<string> Words { get; } = [];

    /// <summary>The first word, for commands that don't work without one.</summary>
    public string Name => Words.FirstOrDefault() ?? throw new FormatException("Draw what? ./shots help says what each command takes.");

    public string? this[string option] => _options.GetValueOrDefault(option);

    /// <summary>The file for a picture; its folder is created if necessary.</summary>
    public string File(string name)
    {
        var folder = this["out"] ?? Path.GetRelativePath(".", Path.Combine(ContentFolder.Home, "../artifacts/shots"));
        var file = Path.Combine(folder, name.Replace('/', '-') + ".png");
        Directory.CreateDirectory(folder);
        return file;
    }

    public float Number(string option, float otherwise) => this[option] is { } v ? Rect.Number(v) : otherwise;

    public Vector2? Size => this["size"]?.Split('x') is [var w, var h] ? new(Rect.Number(w), Rect.Number(h)) : null;
}
