using System.Globalization;
using System.Text.RegularExpressions;

namespace Bench;

/// <summary>
/// Measures the published program from its start into the world, for a player who has a hero. It plays in real time, but only the work of
/// the game's own thread counts, so neither the films that a player is meant to see nor other programs make it longer.
/// </summary>
static partial class Start
{
    const string World = "see Canvas/PanelQuest";

    sealed record Reached(double Window, double Title, double World, int Megabytes);

    public static void Run()
    {
        if (!Client.Exists) return;
        var data = Directory.CreateTempSubdirectory("bench");
        try
        {
            Play(data.FullName, "play Bench; wait 60", []);
            var own = Enumerable
                .Range(0, 3)
                .Select(_ => Again(data.FullName, draws: false))
                .OfType<Reached>()
                .MinBy(run => run.Title + run.World);
            Tell(own, Again(data.FullName, draws: true));
        }
        finally
        {
            data.Delete(true);
        }
    }

    static void Tell(Reached? own, Reached? all)
    {
        Report.Line("work until the window shows", "0.5 s", Seconds(own?.Window), Seconds(all?.Window));
        Report.Line("  until the title page", "2 s", Seconds(own?.Title), Seconds(all?.Title));
        Report.Line("  from there into the world", "5 s", Seconds(own?.World), Seconds(all?.World));
        Report.Line("memory there, with the server inside", "600 MB", $"{own?.Megabytes} MB", $"{all?.Megabytes} MB");
    }

    static string Seconds(double? seconds) => seconds is null ? "never came" : $"{seconds:0.00} s";

    static Reached? Again(string data, bool draws) =>
        Play(data, $"play Bench; {World}; wait 120; {World}", ["--pace", "real"], draws)
            is [var window, _, var title, _, var world, var later]
            ? new(window.Work, title.Work, world.Work - title.Work, later.Megabytes) : null;

    static (double Work, int Megabytes)[] Play(string data, string script, string[] options, bool draws = true) =>
    [
        .. Moment()
            .Matches(Client.Play(data, script, options, draws))
            .Select(m => (double.Parse(m.Groups[1].Value, CultureInfo.InvariantCulture), int.Parse(m.Groups[2].Value))),
    ];

    [GeneratedRegex(@"([\d.]+) s of work, (\d+) MB: ")]
    private static partial Regex Moment();
}
