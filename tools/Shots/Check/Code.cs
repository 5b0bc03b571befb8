/*
 * Lists the C# files below the client's or the server's folders, which lie next to the content
 * folder, and yields their lines one at a time as they are asked for. Build output is left out.
 */
using System.Text.RegularExpressions;

namespace Shots.Check;

/// <summary>The lines of the code, for checks that compare it with the content.</summary>
static partial class Code
{
    static readonly string[] s_client = ["client", "app"];

    /// <summary>Each line of the client with its place: "client/ui/pages/PopupMail/CsMailList.cs:14".</summary>
    public static IEnumerable<(string Place, string Text)> Lines(string home) => Lines(home, s_client);

    public static IEnumerable<(string Place, string Text)> LinesOfServer(string home) => Lines(home, ["server"]);

    static IEnumerable<(string Place, string Text)> Lines(string home, string[] folders) =>
        from file in Files(home, folders)
        from line in File.ReadLines(file).Index()
        where !line.Item.TrimStart().StartsWith("//")
        select ($"{Path.GetRelativePath(Path.Combine(home, ".."), file)}:{line.Index + 1}", line.Item);

    public static IEnumerable<string> Files(string home) => Files(home, s_client);

    static IEnumerable<string> Files(string home, string[] folders) =>
        from folder in folders
        from file in Directory.EnumerateFiles(Path.Combine(home, "..", folder), "*.cs", SearchOption.AllDirectories)
        where !Built().IsMatch(file)
        select file;

    [GeneratedRegex(@"[\\/](obj|bin)[\\/]")] private static partial Regex Built();
}
