using System.Text.RegularExpressions;

namespace Shots.Check;

/// <summary>
/// Finds keys in the code that have no text, or one that only the sample world has: a player, here or at another publisher's, would see the
/// key. Also finds keys that have two texts.
/// </summary>
sealed partial class TextCheck : IDataCheck
{
    const string OfWorld = "texts/en/world-";

    /// <summary>Names of rows that every publisher has.</summary>
    static readonly string[] s_ofRows = ["ATTR_NAME_", "MMENU_NAME_"];

    public string Name => "texts";

    public void Run(Report report)
    {
        Dictionary<string, string> places = [];
        foreach (var file in Directory.GetFiles(Path.Combine(report.Home, "texts", "en"), "*.tsv"))
            foreach (var (i, line) in File.ReadLines(file).Index())
                if (line.Split('\t')[0] is var key && $"texts/en/{Path.GetFileName(file)}:{i + 1}" is var place && !places.TryAdd(key, place))
                    report.Add(place, $"'{key}' already has a text in {places[key]}");

        // The server sends letters with keys.
        foreach (var (place, line) in Code.Lines(report.Home).Concat(Code.LinesOfServer(report.Home)))
            foreach (var key in Missing(line, places))
                report.Add(place, $"there is no text '{key}'");

        foreach (var (place, line) in Code.Lines(report.Home))
            foreach (var key in Key().Matches(line).Select(found => found.Groups["key"].Value))
                if (places.GetValueOrDefault(key) is { } text && text.StartsWith(OfWorld) && !Array.Exists(s_ofRows, key.StartsWith))
                    report.Add(
                        place,
                        $"'{key}' is a text of the sample world, but the client needs it: move it from {text} to one of the client's files"
                    );
    }

    /// <summary>
    /// A key followed by a number stands for that many error messages: "A12_ERROR_001", 3. Only the last of them is required, because the
    /// others may be covered by other texts. The code may also use just the beginning of keys.
    /// </summary>
    internal static IEnumerable<string> Missing(string line, Dictionary<string, string> texts)
    {
        foreach (Match found in Key().Matches(line))
        {
            var key = found.Groups["key"].Value;
            if (!IsBegun(key[..(key.IndexOf('_') + 1)]))
                continue;
            if (found.Groups["count"] is { Success: true, Value: var count })
                key += int.Parse(count).ToString("00");
            if (!IsBegun(key))
                yield return key;
        }

        bool IsBegun(string start) => texts.Keys.Any(known => known.StartsWith(start, StringComparison.Ordinal));
    }

    [GeneratedRegex("\"(?<key>[A-Z][A-Z0-9]*(_[A-Z0-9]+)+_?)\"(, (?<count>[0-9]+)\\))?")] private static partial Regex Key();
}
