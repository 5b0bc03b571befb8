using System.Text.RegularExpressions;

namespace Shots.Check;

/// <summary>The lines of the client's code, for checks that compare it with the content.</summary>
static partial class Code
{
    /// <summary>Each line with its place: "client/ui/pages/PopupMail/CsMailList.cs:14".</summary>
    public static IEnumerable<(string Place, string Text)> Lines(string home) =>
        from file in Files(home)
        from line in File.ReadLines(file).Index()
        where !line.Item.TrimStart().StartsWith("//")
        select ($"{Path.GetRelativePath(Path.Combine(home, ".."), file)}:{line.Index + 1}", line.Item);

    public static IEnumerable<string> Files(string home) =>
        from folder in new[] { "client", "app" }
        from file in Directory.EnumerateFiles(Path.Combine(home, "..", folder), "*.cs", SearchOption.AllDirectories)
        where !Built().IsMatch(file)
        select file;

    [GeneratedRegex(@"[\\/](obj|bin)[\\/]")] private static partial Regex Built();
}
