using System.Text.RegularExpressions;

namespace Shots.Check;

/// <summary>
/// Texts that the code asks for by a key and nobody has written, or only the sample world has: the player would read the key, here or at another publisher's. And keys
/// that two texts have.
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
                    report.Add(place, $"'{key}' has another text in {places[key]}");

        foreach (var (place, line) in Code.Lines(report.Home))
        {
            foreach (var key in Missing(line, places))
                report.Add(place, $"there is no text '{key}'");
            foreach (var key in Key().Matches(line).Select(found => found.Groups["key"].Value))
                if (places.GetValueOrDefault(key) is { } text && text.StartsWith(OfWorld) && !Array.Exists(s_ofRows, key.StartsWith))
                    report.Add(place, $"'{key}' is a text of the sample world: move it from {text} to a file of the client");
        }
    }

    /// <summary>
    /// A key with a number behind it stands for as many refusals: "A12_ERROR_001", 3. Of these the last is wanted; those before it
    /// may be told in other words. The beginning of keys is completed by the code.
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
