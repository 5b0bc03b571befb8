/*
 * Fills a piece of ground with figures and measures 300 frames, of which the last 240 count. The
 * first picture is timed apart, since it also loads the models. After that, the scene's step is
 * timed here, while the times for poses and submission are taken from the renderer.
 */
using System.Diagnostics;
using Engine.Art;

namespace Shots.World;

/// <summary>
/// Measures what a busy place costs. Pictures are drawn by software here, so meshes are reduced to one triangle: what is left is our own
/// work and the driver's.
/// </summary>
sealed class BusyCommand : ICommand
{
    public string Name => "busy";
    public string Help => "[number of figures] [place]  what a busy place costs: time, draw calls, memory";

    public bool Run(Arguments given)
    {
        var count = given.Words.Count > 0 ? int.Parse(given.Words[0]) : 200;
        using var stage = new Set();
        var names = new[] { "slime", "boar", "scarab", "golem", "vulture", "elder", "smith", "baker" };
        var jobs = new[] { "Gaia", "Asura", "Deva", "Witch" };
        stage.App.Do(() =>
        {
            var place = stage.Ground(given.Words.Count > 1 ? given.Words[1] : "village", 11)!;
            // A fixed seed gives the same crowd in each run, so that results can be compared.
            var random = new Random(1);
            for (int i = 0; i < count; i++)
            {
                var at = place.On(random.NextSingle() * 30 - 15, random.NextSingle() * 30 - 25);
                // Even numbers are players and odd ones take turns through the names: 2 gives 2 /
                // 2 % 4 = 1, Asura; 11 gives 11 / 2 % 8 = 5, the elder, who is found among the
                // NPCs.
                var location = i % 2 == 0 ? $"Prefab/Player/Other/{jobs[i / 2 % 4]}" : names[i / 2 % 8] is "elder" or "smith" or "baker"
                    ? $"Prefab/NpcObject/{names[i / 2 % 8]}" : $"Prefab/MonsterObject/{names[i / 2 % 8]}";
                var node = Assets.Get<Template>(location).Create(at: at, rotation: Pose.Yaw(random.Next(360)));
                if (i % 2 == 0) node.Get<Figure>().Choices = $"armor:{101 + random.Next(4)},hair:{1 + random.Next(6)}";
                // Status 3 falls to numbers divisible by 4, which are the players Gaia and Deva;
                // all others get 0.
                node.Get<Animator>().Set("status", i % 4 == 0 ? 3 : 0);
            }
            stage.Look(CameraView.Follow(place.On(0, -14), 0, 22, 12));
        });
        var first = Stopwatch.StartNew();
        stage.Draw();
        Console.WriteLine($"first picture, with all models and the place on the card: {first.ElapsedMilliseconds} ms");
        // Set only after the first picture, which has to include the full models.
        stage.View.Renderer!.Bare = true;
        double step = 0, pose = 0, submit = 0;
        const int frames = 300, warm = 60;
        long before = 0;
        var clock = new Stopwatch();
        for (int f = 0; f < frames; f++)
        {
            // Drops what the warm-up added and starts counting allocations here, so both cover the
            // 240 frames by which the sums are divided. Only this thread's allocations are
            // counted.
            if (f == warm) (step, pose, submit, before) = (0, 0, 0, GC.GetAllocatedBytesForCurrentThread());
            clock.Restart();
            stage.App.Step();
            step += clock.Elapsed.TotalMilliseconds;
            clock.Restart();
            stage.Draw();
            // The renderer's times belong to the picture just drawn, so they must be read after
            // it.
            pose += stage.View.Renderer.CollectMs;
            submit += stage.View.Renderer.SubmitMs;
        }
        int n = frames - warm;
        Console.WriteLine($"{count} figures: {stage.DrawCalls} draw calls, {stage.View.Renderer.ActorCalls} of them for figures");
        Console.WriteLine(
            $"per frame: step {step / n:0.00} ms, poses and matrices {pose / n:0.00} ms, submission {submit / n:0.00} ms, {(GC.GetAllocatedBytesForCurrentThread() - before) / n / 1024.0:0.0} KB allocated"
        );
        Console.WriteLine($"meshes {stage.View.Meshes.Bytes >> 20} MB");
        return true;
    }
}
