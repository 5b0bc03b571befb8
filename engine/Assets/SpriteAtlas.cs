namespace Engine;

/// <summary>
/// A group of pictures that belong together. Its file, such as "UISpriteAtlas/Common.atlas", lists one location per line.
/// </summary>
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

    /// <summary>The pictures by name: the last part of the location, without its extension.</summary>
    public IReadOnlyDictionary<string, Sprite> Sprites => _sprites;

    /// <summary>Raised when something on the screen needs an atlas by its name. The listener passes the atlas to the callback.</summary>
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
