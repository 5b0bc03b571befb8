using System.Text.RegularExpressions;

namespace Shots.Check;

/// <summary>Texts that the code asks for by a key and nobody has written: the player would read the key. And keys that two texts have.</summary>
sealed partial class TextCheck : IDataCheck
{
    public string Name => "texts";

    public void Run(Report report)
    {
        var texts = SampleWorld.Texts.Read(report.Home);
        foreach (var (place, line) in Code.Lines(report.Home))
            foreach (var key in Missing(line, texts))
                report.Add(place, $"there is no text '{key}'");

        Dictionary<string, string> places = [];
        foreach (var file in Directory.GetFiles(Path.Combine(report.Home, "texts", "en"), "*.tsv"))
            foreach (var (i, line) in File.ReadLines(file).Index())
                if (line.Split('\t')[0] is var key && $"texts/en/{Path.GetFileName(file)}:{i + 1}" is var place && !places.TryAdd(key, place))
                    report.Add(place, $"'{key}' has another text in {places[key]}");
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
