using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Bench;

/// <summary>
/// What stays in memory: a hero goes twice through three lands, two dungeons and all pages. If the second round adds anything, the program
/// grows with every hour of play.
/// </summary>
static partial class Rounds
{
    // The server lets a hero into both dungeons twice a day.
    const string Name = "Aveline",
        Round =
            "travel Gilder Wood; count; travel Candle Bay; count; travel Lanternfall Pass; count; "
            + "enter GoldDungeon 1; count; leave; enter SoulCoveter; count; leave; tour; wait 1500; count";

    public static void Run()
    {
        var data = Directory.CreateTempSubdirectory("bench");
        try
        {
            // A hero of this level may go everywhere.
            using (var story = Process.Start("./story", ["hero", "26", data.FullName])) story.WaitForExit();
            var stops = Client.Play(data.FullName, $"play {Name}; {Round}; {Round}", ["--pace", "real"]).Split("MB: count")[1..];
            if (stops.Length == 2 * Round.Split("count").Length - 2) Tell(stops[stops.Length / 2 - 1], stops[^1]);
            else Console.Error.WriteLine($"the hero reached only {stops.Length} stops");
        }
        finally
        {
            data.Delete(true);
        }
    }

    static void Tell(string first, string second)
    {
        Report.Head("first round", "second round");
        foreach (var (one, two) in Kept().Matches(first).Zip(Kept().Matches(second)))
        {
            var what = one.Groups["what"].Value;
            Report.Line(what, what == "memory" ? "600 MB" : "", one.Groups["much"].Value, two.Groups["much"].Value);
        }
    }

    [GeneratedRegex(@"^  (?<what>[^:\n]+): (?<much>.+)$", RegexOptions.Multiline)]
    private static partial Regex Kept();
}
