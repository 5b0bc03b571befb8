using System.Collections.Concurrent;
using Engine.Space;

namespace Engine.Art;

/// <summary>
/// Models, clips, places and effects, read from the same sources as all other assets. Everything here is computed once and never changes,
/// so any number of apps and threads may share one library; see <see cref="AppOptions.Library"/>. Models and places are released some time
/// after the player has left them.
/// </summary>
/// <param name="sources">the assets, in the order in which they are searched</param>
/// <param name="keptPlaces">The player can go back to as many places without waiting, the present one included.</param>
public sealed class Library(IEnumerable<IAssetSource> sources, int keptPlaces = Library.KeptPlaces)
{
    public const int KeptPlaces = 3;

    readonly ConcurrentDictionary<string, Lazy<object>> _known = new(StringComparer.OrdinalIgnoreCase);
    readonly Recent _seen = new(keptPlaces);

    /// <summary>A library of the content folder, for tools.</summary>
    public static Library OfContent(int keptPlaces = KeptPlaces) => new([new FolderSource(ContentFolder.Home)], keptPlaces);

    // A broken file stays broken: every request gets the same error.
    T Once<T>(string key, Func<T> make) where T : class =>
        (T)_known.GetOrAdd(key, static (_, make) => new Lazy<object>(() => make()), make).Value;

    /// <summary>
    /// Call it when the player has entered another place. Releases models and places that nobody uses and that were not requested in any of
    /// the last places.
    /// </summary>
    public void EnterPlace() => _seen.Age();

    /// <summary>All models, places or spaces that are kept, for measurements.</summary>
    public IEnumerable<T> Kept<T>() where T : class => _seen.All.OfType<T>();

    AssetFile? Find(string file)
    {
        foreach (var source in sources)
            if (source.Find(file) is { } found) return found;
        return null;
    }

    public bool Has(string file) => Find(file) is not null;

    public string Text(string file) => (Find(file) ?? throw new FileNotFoundException($"{file} is missing")).ReadText();

    /// <summary>The statements of a file such as "models/gaia.model".</summary>
    public List<Statement> Lines(string file) =>
        Once(file, () =>
            Find(file) is { } found ? Statement.Read(found.Place, found.ReadText()) : throw new FileNotFoundException($"{file} is missing")
        );

    /// <summary>
    /// A model by its location, with or without "models/". Choices such as "armor:2,hair:tail" fill in its {placeholders};
    /// detail 1 is world quality, 2 the close-up.
    /// </summary>
    public Model Model(string location, string choices = "", float detail = 1)
    {
        var name = Below("models/", location);
        return _seen.Get($"model {name} {detail} {choices}", () =>
        {
            var list = Choices(choices);
            var model = new ModelReader(this, detail, list).Read(name);
            model.Promise(() => new ModelReader(this, detail, list).Build(name));
            return model;
        });
    }

    static (string, string)[] Choices(string text) => text.Split(',', StringSplitOptions.RemoveEmptyEntries)
        .Select(c =>
            c.Split(':') is [var key, var value] ? (key, value) : throw new FormatException($"\"{c}\" is not a choice; write armor:2")
        )
        .ToArray();

    public ClipSet Clips(string location) => Once("clips " + location, () => new ClipSet(this, location));

    public Place Place(string location)
    {
        var name = Below("places/", location);
        return _seen.Get("place " + name, () => new Place(this, name));
    }

    /// <summary>
    /// The statements of a place. If it begins with "like" and another place, it has the ground and things of that one, followed by its
    /// own. It also has that one's light unless it defines its own, but no walls of things that only the other scene shows.
    /// </summary>
    internal List<Statement> PlaceLines(string name, int depth = 0)
    {
        var own = Lines($"places/{name}.place");
        if (own[0].Verb != "like") return own;
        if (depth > 12) throw own[0].Fault("places are like each other in a circle");
        var (other, isLit) = (PlaceLines(own[0].Word(0), depth + 1), own.Exists(n => n.Verb == "light"));
        return [.. other.Where(n => n.Verb != "walls" && (!isLit || n.Verb != "light")).Concat(own).OrderBy(Turn)];
    }

    // Statements about the ground come first, then the things placed on it, then the scattered plants, which grow around those things.
    static int Turn(Statement n) => n.Verb switch { "put" or "row" or "walls" => 1, "scatter" => 2, _ => 0 };

    /// <summary>A place as a space for walking and ray casts.</summary>
    public PlaceSpace Space(string location) =>
        _seen.Get("space " + Below("places/", location), () => new PlaceSpace(Place(location)));

    /// <summary>All sounds of sounds.txt and tunes of music.txt.</summary>
    public Sounds Sounds => Once("sounds", () => new Sounds([.. new[] { "sounds.txt", "music.txt" }.Where(Has).SelectMany(Lines)]));

    /// <summary>The light of a place at the hours it defines. This does not build the place.</summary>
    public List<Light> Day(string location) => Once("day " + Below("places/", location), () =>
        PlaceLines(Below("places/", location)).Where(n => n.Verb == "light").Select(Light.Read).ToList());

    /// <summary>
    /// The colour gradings of moods.txt. Their lines look like those for the light of a place, but only gain and lift count.
    /// </summary>
    public IReadOnlyDictionary<string, Light> Moods => Once("moods", () => Has("moods.txt")
        ? Lines("moods.txt").ToDictionary(n => n.Word(0), Light.Mood, StringComparer.OrdinalIgnoreCase) : []);

    /// <summary>All effects of effects.txt by name.</summary>
    public IReadOnlyDictionary<string, EffectPlan> Effects => Once("effects", () => EffectPlan.Read(Lines("effects.txt")));

    static string Below(string folder, string location) =>
        location.StartsWith(folder, StringComparison.OrdinalIgnoreCase) ? location[folder.Length..] : location;
}
