/*
 * Measures what a place and a crowd cost and prints the results to the console. It times the
 * building of the place and its upload, then the building of each model at two levels of detail,
 * and then runs the same actors through 400 frames, first with the scenery and then without. One
 * stopwatch serves all phases and is restarted for each, so a new step between a restart and its
 * reading is counted too.
 */
using System.Diagnostics;
using Raylib_cs;

namespace Engine.Art;

/// <summary>What a busy place costs. Pictures are drawn by software here, so meshes are cut to one triangle: what is left is our own work and the driver's.</summary>
public static class Bench
{
    public static void Run(string placeName, int count)
    {
        // The window has to be open before the renderer and the scenery are made, since they need
        // its graphics context.
        Raylib.InitWindow(1280, 720, "World");
        var clock = Stopwatch.StartNew();
        var place = new Place(placeName);
        // Read before the renderer is made; the restart after it keeps that cost out of both
        // printed times.
        double ground = clock.Elapsed.TotalMilliseconds;
        var r = new Renderer(1280, 720);
        clock.Restart();
        var scenery = new Scenery(place, r);
        Console.WriteLine($"place {placeName}: {ground:0} ms to work out, {clock.Elapsed.TotalMilliseconds:0} ms to upload, {place.Things.Count} things");

        var names = new[] { "slime", "boar", "scarab", "golem", "vulture", "elder", "smith", "baker", "stag", "tyrant" };
        var jobs = new[] { "gaia", "asura", "deva", "witch" };
        var hair = new[] { "swept", "spiky", "tail", "long", "bob", "twin" };
        for (int i = 0; i < 4; i++) foreach (var name in jobs.Concat(names)) Model.Build(name, 1);   // let the compiler settle
        Console.WriteLine("model          world: ms  vertices   close-up: ms  vertices");
        foreach (var name in jobs.Concat(names))
        {
            // The first build at this detail isn't timed; the result is the mean of the five that
            // follow.
            double Time(float detail, out int vertices)
            {
                Model.Build(name, detail);
                clock.Restart();
                Model m = null!;
                for (int i = 0; i < 5; i++) m = Model.Build(name, detail);
                vertices = m.Vertices.Length;
                return clock.Elapsed.TotalMilliseconds / 5;
            }
            double world = Time(1, out int v1), near = Time(2, out int v2);
            Console.WriteLine($"{name,-12} {world,10:0.0} {v1,9} {near,14:0.0} {v2,9}");
        }

        var actors = new List<Actor>();
        // A fixed seed gives the same crowd for the same arguments, so that runs can be compared.
        var random = new Random(1);
        var looks = new HashSet<Model>();
        for (int i = 0; i < count; i++)
        {
            var at = place.On((float)random.NextDouble() * 30 - 15, (float)random.NextDouble() * 30 - 25);
            bool hero = i % 2 == 0;
            // Even numbers are heroes, who take the jobs in turn: 0, 2, 4 and 6 give the four
            // jobs, and 8 starts over. Odd ones take any of the other models.
            var model = hero ? Model.Load(jobs[i / 2 % 4], 1, ("armor", (1 + random.Next(2)).ToString()), ("hair", hair[random.Next(6)])) : Model.Load(names[random.Next(names.Length)]);
            var a = new Actor(model, at, random.Next(360));
            if (hero) a.Look = new Look(model).With("LegsLength", random.Next(200)).With("JawWidth", random.Next(200)).Color(2, random.Next(0xffffff).ToString("x6"));
            // Every fourth actor plays a skill; the others run, or stand idle if their model has
            // no run.
            a.Play(hero && i % 4 == 0 ? "Skill01_01" : model.Moves.ContainsKey("Run") ? "Run" : "Idle01");
            actors.Add(a); looks.Add(model);
        }
        var eye = CameraView.Follow(place.On(0, -14), 0, 22, 12);
        var light = Light.At(place.Day, 11);
        GpuMesh.Bare = true;
        foreach (var (title, shown) in new (string, Scenery?)[] { ("with the place", scenery), ("actors alone", null) })
        {
            double animate = 0, write = 0, submit = 0;
            long before = 0;
            const int frames = 400, warm = 100;
            for (int f = 0; f < frames; f++)
            {
                // The first 100 frames only warm up. The sums start again before the work of frame
                // 100, so the averages cover 300 frames.
                if (f == warm) { animate = write = submit = 0; before = GC.GetAllocatedBytesForCurrentThread(); }
                clock.Restart();
                // A fixed step keeps the animation work independent of the real frame rate, and
                // ended moves start again so that nobody stands still.
                foreach (var a in actors) { a.Update(1 / 60f, 5); if (a.Ended) a.Play(a.Playing); }
                animate += clock.Elapsed.TotalMilliseconds;
                Raylib.BeginDrawing();
                r.Draw(eye, light, shown, actors, f / 60f);
                // Time spent in EndDrawing, such as waiting for the display, is in none of the
                // three sums.
                write += r.CollectMs; submit += r.SubmitMs;
                Raylib.EndDrawing();
            }
            int n = frames - warm;
            long bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / n;
            // The draw calls are read once after the loop and aren't averages.
            Console.WriteLine($"{count} actors of {looks.Count} meshes, {title}: {r.DrawCalls} draw calls, {r.ActorCalls} of them for actors");
            Console.WriteLine($"  per frame: animation {animate / n:0.00} ms, matrices {write / n:0.00} ms, submission {submit / n:0.00} ms, {bytes / 1024.0:0.0} KB allocated");
        }
        using var p = Process.GetCurrentProcess();
        // The shifts give whole megabytes, rounded down. The managed figure is taken after a
        // forced collection, the process figure before it.
        Console.WriteLine($"memory: {p.WorkingSet64 >> 20} MB process, {GC.GetTotalMemory(true) >> 20} MB managed, {GpuMesh.Bytes >> 20} MB meshes");
        Raylib.CloseWindow();
    }
}
