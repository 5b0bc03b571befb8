namespace Engine;

/// <summary>Pictures that belong together. The file "UISpriteAtlas/Common.atlas" names one location on each line.</summary>
public sealed class SpriteAtlas
{
    readonly Dictionary<string, Sprite> _sprites = new(StringComparer.OrdinalIgnoreCase);

    internal SpriteAtlas(AssetFile file)
    {
        Name = Path.GetFileName(file.Location);
        foreach (var line in file.ReadText().Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            if (line[0] != '#') _sprites[Path.GetFileNameWithoutExtension(line)] = new(line);
    }

    public string Name { get; }
    public int Count => _sprites.Count;

    /// <summary>By name: the last part of the location, without an ending.</summary>
    public IReadOnlyDictionary<string, Sprite> Sprites => _sprites;

    /// <summary>Raised when something on the screen needs an atlas by its name; whoever manages the atlases hands it over.</summary>
    public static event Action<string, Action<SpriteAtlas>> Requested
    {
        add => App.Single<Requests>().Listeners += value;
        remove => App.Single<Requests>().Listeners -= value;
    }

    public static void Request(string name, Action<SpriteAtlas> use) => App.Single<Requests>().Listeners?.Invoke(name, use);

    sealed class Requests
    {
        public Action<string, Action<SpriteAtlas>>? Listeners;
    }
}
