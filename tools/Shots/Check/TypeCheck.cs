using System.Text.RegularExpressions;

namespace Shots.Check;

/// <summary>
/// A type that many files use must be easy to find: in a file of its own name, or together with related types in a file that begins with a
/// word of its name.
/// </summary>
sealed partial class TypeCheck : IDataCheck
{
    const int MostUsers = 10;

    static readonly string[] s_folders = ["engine", "window", "ClientCommon", "WebCommon", "client", "server", "app", "tools"];

    public string Name => "types";

    public void Run(Report report)
    {
        var root = Path.GetFullPath(Path.Combine(report.Home, ".."));
        var files = from folder in s_folders
                    from file in Directory.EnumerateFiles(Path.Combine(root, folder), "*.cs", SearchOption.AllDirectories)
                    where !Built().IsMatch(file)
                    select (Path.GetRelativePath(root, file), File.ReadAllText(file));
        foreach (var (file, type, count) in Hidden([.. files]))
            report.Add(file, $"{type} belongs in a file of its own: {count} others use it");
    }

    internal static IEnumerable<(string File, string Type, int Users)> Hidden((string Name, string Text)[] files)
    {
        var users = files
            .SelectMany(file => Word().Matches(Comment().Replace(file.Text, "")).Select(word => word.Value).Distinct())
            .CountBy(word => word)
            .ToDictionary();
        var types = files
            .SelectMany(file => Declared().Matches(file.Text).Select(type => (type.Groups["name"].Value, file.Name)).Distinct())
            .ToLookup(type => type.Value, type => type.Name);
        return from type in types
               let count = users.GetValueOrDefault(type.Key) - type.Count()
               where count > MostUsers && !type.Any(file => IsFoundIn(file, type.Key))
               select (type.First(), type.Key, count);
    }

    /// <summary>The first word of the file's name is enough: CsCreatureCard in CreatureCards.cs, PDHitResult in Hits.cs.</summary>
    static bool IsFoundIn(string file, string type) =>
        type.Contains(FirstWord().Match(Path.GetFileName(file)).Groups["word"].Value, StringComparison.Ordinal);

    [GeneratedRegex(
        @"^((public|internal|sealed|static|abstract|partial|readonly|ref|unsafe) )*(class|record struct|record|struct|interface|enum) (?<name>\w+)",
        RegexOptions.Multiline
    )]
    private static partial Regex Declared();
    [GeneratedRegex("^(Cs|En|PD|I(?=[A-Z][a-z]))?(?<word>[A-Z]+(?![a-z])|[A-Z][a-z]+?(?=s?[A-Z0-9.]))")]
    private static partial Regex FirstWord();
    [GeneratedRegex("//.*")] private static partial Regex Comment();
    [GeneratedRegex(@"\b[A-Z]\w+")] private static partial Regex Word();
    [GeneratedRegex(@"[\\/](obj|bin)[\\/]")] private static partial Regex Built();
}
