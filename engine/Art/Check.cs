/*
 * Loads models, places and sounds through the library and gathers what is wrong with them in one
 * list, which is printed at the end. Run checks models in parallel, then places and sounds one by
 * one, and turns an exception from a single check into a fault so that the rest goes on. Look
 * judges a model by its clips and event times, then has Slide and Feet pose it at many moments to
 * test its feet.
 */
namespace Engine.Art;

/// <summary>Reads all data without a window and reports every fault at once: files, clips with the events that game logic waits for, sounds.</summary>
public static class Check
{
    static readonly string[] Hero = ["Idle", "Walk", "Run", "Skill01_01", "Skill01_02", "Skill01_03", "Skill02", "Skill03", "Skill04", "Skill05", "Interact", "Riding", "damage", "Dead"];
    static readonly string[] Monster = ["Idle", "Walk", "Run", "Skill01", "rundamage", "Dead"];
    static readonly string[] Person = ["Idle01", "Idle02", "Talk"];

    /// <summary>
    /// Returns 0 without faults and 1 otherwise. The library is opened outside Try, so an exception
    /// there ends the run.
    /// </summary>
    public static int Run()
    {
        var library = Library.OfContent();
        var faults = new List<string>();
        void Try(string what, Action check) { try { check(); } catch (Exception e) { lock (faults) faults.Add($"{what}: {e.Message}"); } }
        var models = Directory.GetFiles(Path.Combine(Files.Root, "models"), "*.model").Where(f => library.Lines("models/" + Path.GetFileName(f)).Exists(n => n.Verb is "clips" or "size")).ToList();   // the others are parts
        Parallel.ForEach(models, file => Try(Path.GetFileNameWithoutExtension(file), () =>
        {
            // Each model fills its own list, so its faults stay together and the shared list is
            // locked only briefly.
            var found = new List<string>();
            Look(library.Model(Path.GetFileNameWithoutExtension(file)), found);
            lock (faults) faults.AddRange(found);
        }));
        foreach (var file in Directory.GetFiles(Path.Combine(Files.Root, "places"), "*.place")) Try(Path.GetFileName(file), () => Ground(library.Place(Path.GetFileNameWithoutExtension(file)), faults));
        foreach (var name in library.Sounds.Names) Try("sound " + name, () => Listen(name, library.Sounds.Make(name), faults));
        foreach (var f in faults) Console.WriteLine(f);
        Console.WriteLine($"{models.Count} models, {library.Sounds.Names.Count()} sounds, {faults.Count} faults");
        return faults.Count == 0 ? 0 : 1;
    }

    static void Look(Model m, List<string> faults)
    {
        var (name, moves) = (m.Name, m.Clips);
        if (m.Mesh.Vertices.Length == 0) faults.Add($"{name}: is empty");
        if (!moves.All.Any()) return;
        // The clips tell the kind: Skill05 marks a hero, Talk a person, and the rest count as
        // monsters. A model with the Ride01 attachment needs only three clips, whatever its kind.
        bool hero = moves["Skill05"] is not null, person = moves["Talk"] is not null;
        Need(name, moves, m.Attach.ContainsKey("Ride01") ? ["Idle", "Walk", "Run"] : hero ? Hero : person ? Person : Monster, faults);
        foreach (var c in moves.All)
        {
            // Gives the time of the first matching event, or -1 if there is none. An n of 0
            // accepts any number.
            float Time(string e, int n) => c.Events.FirstOrDefault(x => x.Method == e && (n == 0 || x.Number == n)) is { Method: not null } found ? found.Time : -1;
            if (hero && c.Name.StartsWith("Skill"))
                for (int hit = 1; Time("OnAnimTargetSelect", hit) >= 0; hit++)
                {
                    // The answer of the server has to arrive between choosing targets and the blow.
                    float gap = Time("OnAnimApplyDamage", hit) - Time("OnAnimTargetSelect", hit);
                    // A target at 0.30 and damage at 0.55 leave 0.25 and pass. A missing damage
                    // event gives -1 - 0.30 = -1.30, so it is reported here too.
                    if (gap < .2f || gap > .32f) faults.Add($"{name}: {c.Name} leaves {gap:0.00} s between target {hit} and damage, not 0.2 to 0.3");
                }
            if (hero && c.Name == "damage" && Time("OnAnimDamageEnd", 0) < 0) faults.Add($"{name}: damage never raises OnAnimDamageEnd");
            if (hero && c.Name == "Dead" && Time("OnAnimDeadStart", 0) < 0) faults.Add($"{name}: Dead never raises OnAnimDeadStart");
            if (!hero && !person && c.Name == "Dead" && Time("OnAnimDeadEnd", 0) < 0) faults.Add($"{name}: Dead never raises OnAnimDeadEnd");
        }
        foreach (var c in moves.All) Slide(name, m, c, faults);
        Feet(name, m, faults);
    }

    /// <summary>
    /// Builds a new skeleton on each call, so Slide can compare two moments.
    /// </summary>
    static Skeleton Pose(Model m, Clip clip, float time)
    {
        var (skeleton, posture) = (new Skeleton(m.Rig), new Posture(m.Rig.Bones.Count));
        m.Move(clip).Sample(time, posture);
        skeleton.Solve(posture, null);
        return skeleton;
    }

    static void Need(string name, ClipSet moves, string[] clips, List<string> faults)
    {
        foreach (var c in clips) if (moves[c] is null) faults.Add($"{name}: has no clip {c}");
    }

    /// <summary>Whoever stands must neither float nor sink, in no moment of standing and walking.</summary>
    static void Feet(string name, Model m, List<string> faults)
    {
        if (!m.Rig.Limbs.Exists(l => l.Foot)) return;
        foreach (var clip in new[] { "Idle", "Idle01", "Walk", "Talk" })
        {
            if (m.Clips[clip] is not { } c) continue;
            for (float t = 0; t < c.Length; t += c.Length / 12)
            {
                var a = Pose(m, c, t);
                // Heights count from the joint's place at rest. Only the lowest foot matters, as a
                // walking model may lift the others.
                float low = m.Rig.Limbs.Where(l => l.Foot).Min(l => a.Joint(l.End).Y - m.Rig.Bones[l.End].Rest.Y);
                if (MathF.Abs(low) > .02f) { faults.Add($"{name}: {clip} has its lowest foot {low:0.000} off the ground at {t:0.00} s"); break; }
            }
        }
    }

    /// <summary>A foot on the ground has to move back as fast as the clip says it walks.</summary>
    static void Slide(string name, Model m, Clip c, List<string> faults)
    {
        var feet = m.Rig.Limbs.Where(l => l.Foot).Select(l => l.End).ToList();
        if (feet.Count == 0 || c.Speed == 0) return;
        const float step = .01f;
        float way = 0, time = 0;
        Vector3[] At(float t) { var a = Pose(m, c, t); return feet.Select(f => a.Joint(f) - m.Rig.Bones[f].Rest).ToArray(); }
        for (float t = 0; t < c.Length - step; t += step)
        {
            var (a, b) = (At(t), At(t + step));
            // A foot counts as planted if it stays below .008 at both ends of the step. It then
            // moves back, so Z falls and the way grows. Time is added per foot, which keeps the
            // quotient an average over planted feet.
            for (int i = 0; i < feet.Count; i++) if (MathF.Max(a[i].Y, b[i].Y) < .008f) { way += a[i].Z - b[i].Z; time += step; }
        }
        // Actor.Update multiplies clip speed by Stride, so it is divided out here. With stride 1,
        // .014 covered in .01 s gives 1.4, which passes for a clip speed of 1.5 (7% off). No
        // contact at all gives 0 and is reported.
        float real = time > 0 ? way / time / m.Rig.Stride : 0;
        if (MathF.Abs(real / c.Speed - 1) > .08f) faults.Add($"{name}: feet slide in {c.Name}, it walks {real:0.00} and not {c.Speed:0.00}");
    }

    static void Ground(Place p, List<string> faults)
    {
        if (p.Day.Count == 0) faults.Add($"{p.Name}: has no light");
        // For a unit normal, Y below .5 means a slope steeper than 60 degrees.
        foreach (var t in p.Things) if (t.Model.Block > 1 && p.Normal(t.At.X, t.At.Z).Y < .5f) faults.Add($"{p.Name}: {t.Model.Name} at {t.At.X:0},{t.At.Z:0} stands on a cliff");
    }

    static void Listen(string name, float[] s, List<string> faults)
    {
        // Peak is the largest swing to either side, power the root mean square. An empty sound
        // makes Max throw, which Try reports.
        float peak = s.Max(MathF.Abs), power = MathF.Sqrt(s.Sum(f => f * f) / s.Length);
        if (peak > .99f) faults.Add($"sound {name}: clips");
        if (power < .02f) faults.Add($"sound {name}: is hardly audible");
        if (MathF.Abs(s.Average()) > .01f) faults.Add($"sound {name}: is off centre");
        if (MathF.Abs(s[^1] - s[0]) > .06f) faults.Add($"sound {name}: ends with a click");
    }
}
