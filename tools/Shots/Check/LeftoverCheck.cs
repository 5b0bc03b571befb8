using System.Text.RegularExpressions;

namespace Shots.Check;

/// <summary>
/// Finds drawings, models, clips, places and templates that nothing refers to any longer: no page, no place, no row of the world and no
/// code. Models shown in shots.txt count as used. If two things share a name, neither is reported. Also finds texts that nothing reads.
/// </summary>
sealed partial class LeftoverCheck : IDataCheck
{
    static readonly string[] s_things = ["pictures", "models", "clips", "places", "Prefab"];
    static readonly string[] s_code = ["client", "engine", "window", "app"];

    /// <summary>These stand for many names, or have a name that is required from outside.</summary>
    static readonly string[] s_kept = ["any.ui", "locations.ui", "LiveNavmesh.ui"];

    public string Name => "leftovers";

    public void Run(Report report)
    {
        var root = Path.GetFullPath(Path.Combine(report.Home, ".."));
        var things = s_things
            .SelectMany(folder => Files(Path.Combine(report.Home, folder), "*"))
            .Where(file => !s_kept.Contains(Path.GetFileName(file)));
        var samples = Files(Path.Combine(report.Home, "shots"), "*").ToHashSet();
        var content = Files(report.Home, "*")
            .Where(file => Path.GetExtension(file) is not (".svg" or ".tsv" or ".md" or ".cs") && !samples.Contains(file));
        var code = s_code.SelectMany(folder => Files(Path.Combine(root, folder), "*.cs"));
        var texts = content.Select(file => (file, Comment().Replace(File.ReadAllText(file), "")))
            .Concat(code.Select(file => (file, string.Join(' ', Quoted().Matches(File.ReadAllText(file)).Select(found => found.Value)))))
            .Append(("the world", string.Join(' ', Words(SampleWorld.World.Build())))).ToArray();
        foreach (var file in Unnamed(things, texts))
            report.Add(Path.GetRelativePath(report.Home, file), "nothing names it");

        var said = s_code
            .Concat(["server", "content/world"])
            .SelectMany(folder => Files(Path.Combine(root, folder), "*.cs"))
            .SelectMany(file => File.ReadAllText(file).Split('"', '{'))
            .Concat(texts.SelectMany(text => Word().Matches(text.Item2).Select(word => word.Value)));
        foreach (var key in Unread(SampleWorld.Texts.Read(report.Home).Keys, said))
            report.Add("texts", $"nothing reads '{key}': take it out");
    }

    /// <summary>
    /// A word in the code that is no key may be the beginning of some: "A05_TXT_0000", $"CHANNEL_{id}", numbered error messages.
    /// </summary>
    internal static IEnumerable<string> Unread(IReadOnlyCollection<string> keys, IEnumerable<string> said)
    {
        var words = said.ToHashSet();
        var beginnings = words.Except(keys).Where(word => word.Length > 3).ToHashSet();
        return keys.Where(key => !words.Contains(key) && !Enumerable.Range(1, key.Length).Any(at => beginnings.Contains(key[..at])));
    }

    /// <summary>Names may also be composed: crest-$1, hair-{hair}, {job}Timeline.</summary>
    internal static IEnumerable<string> Unnamed(IEnumerable<string> things, IEnumerable<(string File, string Text)> texts)
    {
        Dictionary<string, string> named = new(StringComparer.OrdinalIgnoreCase); // with the file that names it
        HashSet<string> parts = [];
        foreach (var (file, text) in texts)
        {
            foreach (Match word in Word().Matches(text))
                if (!named.TryAdd(word.Value, file) && named[word.Value] != file)
                    named[word.Value] = "";
            parts.UnionWith(Part().Matches(text).Select(part => part.Value));
        }
        return from thing in things
               let name = Path.GetFileNameWithoutExtension(thing)
               where
                   named.GetValueOrDefault(name, thing) == thing
                   && !Enumerable.Range(1, name.Length - 1).Any(at => parts.Contains(name[..at]) || parts.Contains(name[at..]))
               select thing;
    }

    static IEnumerable<string> Words(object data) =>
        from table in data.GetType().GetFields()
        from row in table.GetValue(data) switch { Array rows => rows.Cast<object>(), { } row => [row], null => [] }
        from field in row.GetType().GetFields()
        where field.FieldType == typeof(string)
        select (string?)field.GetValue(row) ?? "";

    static IEnumerable<string> Files(string folder, string pattern) =>
        Directory.EnumerateFiles(folder, pattern, SearchOption.AllDirectories).Where(file => !Built().IsMatch(file));

    [GeneratedRegex(@"\w+(-\w+)*")] private static partial Regex Word();
    [GeneratedRegex(@"\w+(-\w+)*-?(?=[{$*])(?<=\w{4}|[-_])|(?<=\})[A-Z]\w{3,}")] private static partial Regex Part();
    [GeneratedRegex("(#|//).*")] private static partial Regex Comment();
    [GeneratedRegex(@"""(\\.|[^""\\\n])*""")] private static partial Regex Quoted();
    [GeneratedRegex(@"[\\/](obj|bin)[\\/]")] private static partial Regex Built();
}
