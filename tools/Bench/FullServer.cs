using Engine.Art;
using SampleWorld;
using Server;

namespace Bench;

/// <summary>
/// How long a full server keeps its players waiting: 2,000 heroes in the villages of all lands, each of whom runs about for a quarter of
/// the time. The server's clock counts its own work, so it gets behind as it would in a game.
/// </summary>
static class FullServer
{
    const int Heroes = 2000, Seconds = 20, WarmUp = 10;

    /// <summary>How many seconds a hero runs before he stands still, and how long the server waits when it has nothing to do.</summary>
    const double Run = 5, Idle = .005;

    public static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("bench").FullName;
        var (clock, places, data) = (new HandClock(), Library.OfContent(), World.Build());
        var store = new Store(folder, isLasting: false);
        var setup = new GameSetup(store, data) { Clock = clock, Ground = new(places), Champions = [] };
        using (var game = new Game(setup, [.. RuleBook.AllFeatures, typeof(Pulse)]))
        {
            var people = data.npcs.Where(npc => data.continents.Any(land => land.continentId == npc.continentId)).ToArray();
            var runners = Enumerable.Range(0, Heroes).Select(i => people[i % people.Length] is var host
                ? new Runner(game, i, new(places), (host.continentId, new(host.xPosition, host.yPosition, host.zPosition)))
                : null!).ToArray();
            var stops = new List<double>();
            var start = clock.Seconds;
            for (double now = 0, before; (before = now) < WarmUp + Seconds;)
            {
                stops.Add(clock.During(game.Step));
                clock.Pass(Math.Max(0, Idle - stops[^1] / 1000));
                now = clock.Seconds - start;
                for (var i = 0; i < Heroes; i++)
                    for (var due = (int)(now / Run) % 4 == i % 4 ? Reports(i, now) - Reports(i, before) : 0; due > 0; due--)
                        runners[i].Step();
                Array.ForEach(runners, runner => runner.Hear());
                if (before < WarmUp)
                    (stops, game.The<Pulse>().Beats) = ([], 0);
            }
            Report.Line($"{Heroes} heroes, the longest wait", "50 ms", Report.Ms(stops.Max()));
            Report.Line("  what each should do every 250 ms", "300 ms", Report.Ms(1000.0 * Seconds * Heroes / game.The<Pulse>().Beats));
            var (whereabouts, written) = (game.The<Whereabouts>(), store.Written);
            game.Run(() => game.Heroes.ToList().ForEach(whereabouts.Note));
            Report.Line("  saving where they all are", "5 ms", Report.Ms(Work.Of(() => game.Run(whereabouts.Save))));
            Report.Line("  written for that", "200 KB", $"{(store.Written - written) / 1024} KB");
        }
        Directory.Delete(folder, true);
    }

    /// <summary>Counts how often heroes get their turn.</summary>
    sealed class Pulse : Rules
    {
        public int Beats;

        [Every(.25)]
        void Beat(Hero hero) => Beats++;
    }

    /// <summary>How many times a hero reports until then. Not everybody does so at the same time.</summary>
    static int Reports(int hero, double now) => (int)(now * Runner.StepsPerSecond + (double)hero / Heroes);
}
