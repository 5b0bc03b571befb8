/*
 * Measures the server with simulated time. In each step the clock moves on, all runners act, the
 * game works through it and the runners take what it sent. Only game.Step is timed, so the cost of
 * the simulated clients stays out of the result.
 */
using Engine.Art;
using SampleWorld;
using Server;

namespace Bench;

/// <summary>What a crowd costs the server: 200 heroes run criss-cross through a village, and their clients report every step.</summary>
static class Crowd
{
    const int Heroes = 200, Seconds = 20, WarmUp = 5;

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("bench").FullName;
        var (clock, places) = (new HandClock(), Library.OfContent());
        var setup = new GameSetup(new Store(folder, isLasting: false), World.Build())
        {
            Clock = clock,
            Ground = new(places),
            Wild = new() { Herds = [] },
            Champions = [],
        };
        using (var game = new Game(setup))
        {
            var runners = Enumerable.Range(0, Heroes).Select(i => new Runner(game, i, new(places))).ToArray();
            var times = new List<double>();
            for (var step = 0; step < (WarmUp + Seconds) * Runner.StepsPerSecond; step++)
            {
                // Time moves by this fixed amount, however long the server works, so each run has
                // the same number of steps.
                clock.Pass(1.0 / Runner.StepsPerSecond);
                Array.ForEach(runners, runner => runner.Step());
                times.Add(Work.Of(game.Step));
                Array.ForEach(runners, runner => runner.Hear());
            }
            // Milliseconds of work per simulated second: 4,000 ms over 20 seconds give 200 ms, a
            // fifth of real time.
            var second = times.Skip(WarmUp * Runner.StepsPerSecond).Sum() / Seconds;
            Report.Line($"{Heroes} running heroes, a second of the server", "200 ms", Report.Ms(second));
        }
        // Comes after the block, when the game has been disposed and no longer needs its store.
        Directory.Delete(folder, true);
    }
}
