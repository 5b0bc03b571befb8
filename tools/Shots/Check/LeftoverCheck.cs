using System.Collections;
using System.Text.RegularExpressions;

namespace Shots.Check;

/// <summary>Drawings, models, clips, places and templates that nothing names any more: no page, no place, no row of the world and no code.</summary>
sealed partial class LeftoverCheck : IDataCheck
{
    static readonly string[] s_things = ["pictures", "models", "clips", "places", "Prefab"];
    static readonly string[] s_code = ["client", "engine", "window", "app"];

    public string Name => "leftovers";

    public void Run(Report report)
    {
        var root = Path.GetFullPath(Path.Combine(report.Home, ".."));
        var things = s_things.SelectMany(folder => Files(Path.Combine(report.Home, folder), "*")).Where(file => Path.GetFileName(file) is not ("any.ui" or "locations.ui"));
        var content = Files(report.Home, "*").Where(file => Path.GetExtension(file) is not (".svg" or ".tsv" or ".md" or ".cs") && !file.StartsWith(Path.Combine(report.Home, "shots"), StringComparison.Ordinal));
        var code = s_code.SelectMany(folder => Files(Path.Combine(root, folder), "*.cs")).Where(file => !Built().IsMatch(file));
        var texts = content.Concat(code).Select(file => (file, File.ReadAllText(file))).Append(("", string.Join(' ', Words(SampleWorld.World.Build()))));
        foreach (var file in Unnamed(things, texts))
            report.Add(Path.GetRelativePath(report.Home, file), "nothing names it");
    }

    /// <summary>Names are also put together: crest-$1, hair-{hair}, "MainQuest_" + number.</summary>
    internal static IEnumerable<string> Unnamed(IEnumerable<string> things, IEnumerable<(string File, string Text)> texts)
    {
        Dictionary<string, string> named = new(StringComparer.OrdinalIgnoreCase);      // with the one file that does, or none if there are several
        HashSet<string> begun = new(StringComparer.OrdinalIgnoreCase);
        foreach (var (file, commented) in texts)
        {
            var text = Comment().Replace(commented, "");
            foreach (Match word in Word().Matches(text))
                if (!named.TryAdd(word.Value, file) && named[word.Value] != file)
                    named[word.Value] = "";
            begun.UnionWith(Begun().Matches(text).Select(word => word.Value));
        }
        return from thing in things
               let name = Path.GetFileNameWithoutExtension(thing)
               where named.GetValueOrDefault(name, thing) == thing && !Enumerable.Range(1, name.Length - 1).Any(length => begun.Contains(name[..length]))
               select thing;
    }

    static IEnumerable<string> Words(object data) =>
        from table in data.GetType().GetFields()
        where table.FieldType.IsArray
        from row in ((IEnumerable?)table.GetValue(data))?.Cast<object>() ?? []
        from field in row.GetType().GetFields()
        where field.FieldType == typeof(string)
        select (string?)field.GetValue(row) ?? "";

    static IEnumerable<string> Files(string folder, string pattern) => Directory.EnumerateFiles(folder, pattern, SearchOption.AllDirectories);

    [GeneratedRegex(@"\w+(-\w+)*")] private static partial Regex Word();
    [GeneratedRegex(@"\w+(-\w+)*[-_](?=[{$*]|"" \+)")] private static partial Regex Begun();
    [GeneratedRegex("(#|//).*")] private static partial Regex Comment();
    [GeneratedRegex(@"[\\/](obj|bin)[\\/]")] private static partial Regex Built();
}
