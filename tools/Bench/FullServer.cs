using Engine.Art;
using SampleWorld;
using Server;

namespace Bench;

/// <summary>
/// How long a full server keeps its players waiting: 2,000 heroes in the villages of all lands, each of whom runs about for a quarter of the
/// time. The server's clock counts its own work, so it gets behind as it would in a game.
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
        using (var game = new Game(new(store, data) { Clock = clock, Ground = new(places), Champions = [] }))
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
                    if ((int)(now / Run) % 4 == i % 4 && IsDue(i, before, now))
                        runners[i].Step();
                Array.ForEach(runners, runner => runner.Hear());
                if (before < WarmUp)
                    stops.Clear();
            }
            Report.Line($"{Heroes} heroes, a second of the server", "1,000 ms", Report.Ms(stops.Sum() / Seconds));
            Report.Line("  the longest wait", "50 ms", Report.Ms(stops.Max()));
            var (whereabouts, written) = (game.The<Whereabouts>(), store.Written);
            game.Run(() => game.Heroes.ToList().ForEach(whereabouts.Note));
            Report.Line("  saving where they all are", "5 ms", Report.Ms(Work.Of(() => game.Run(whereabouts.Save))));
            Report.Line("  written for that", "200 KB", $"{(store.Written - written) / 1024} KB");
        }
        Directory.Delete(folder, true);
    }

    /// <summary>Heroes don't report at the same time.</summary>
    static bool IsDue(int hero, double before, double now) => Reports(hero, now) > Reports(hero, before);
    static int Reports(int hero, double now) => (int)(now * Runner.StepsPerSecond + (double)hero / Heroes);
}
