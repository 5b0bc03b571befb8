/*
 * Reads the content through one library and gathers faults as texts, which Run reports at the end.
 * Each check runs inside Try, which turns exceptions into faults, so one broken file doesn't stop
 * the rest. Models go to Look, which has Slide and Feet measure their clips; places go to Ground
 * and Ways, sounds to Listen. Files and sounds are checked in parallel on the same library, so
 * what it offers must bear use by several threads.
 */
using Engine.Art;
using Engine.Space;
using Shots.Check;

namespace Shots.World;

/// <summary>
/// Checks models with their clips, places, effects and sounds: everything can be read, no foot floats or slides, no sound clips.
/// </summary>
sealed class ModelCheck : IDataCheck
{
    // The server's answer must arrive between choosing the targets and the blow.
    const float ShortestGap = .2f, LongestGap = .32f;

    /// <summary>Vertices in world quality.</summary>
    const int MostOfHero = 11000;

    static readonly string[] s_heroes = ["asura", "deva", "gaia", "witch"];

    public string Name => "models";

    public void Run(Report report)
    {
        var library = new Library([new FolderSource(report.Home)]);
        var faults = new List<string>();
        // Returns only when all files are done, but they finish in any order, so the order of the
        // faults can differ between runs.
        void Each(string folder, string ending, Action<string, List<string>> check) =>
            Parallel.ForEach(Directory.GetFiles(Path.Combine(report.Home, folder), "*" + ending),
                file => Try(faults, $"{folder}/{Path.GetFileName(file)}", found => check(Path.GetFileNameWithoutExtension(file), found)));

        Each("models", ".model", (name, found) =>
        {
            // The others are parts, which are read with the models that use them.
            if (library.Lines($"models/{name}.model").Exists(n => n.Verb is "clips" or "size")) Look(library.Model(name), found);
            // A costume must fit every hero. In the game, one who can't wear it would appear in the usual outfit.
            if (name.StartsWith("dress-")) foreach (var hero in s_heroes) GC.KeepAlive(library.Model(hero, $"armor:{name[6..]}").Mesh);
            // A file gaia-armor-x is measured as the hero gaia wearing x, since the limit is for
            // the whole figure. Exactly 11000 vertices still pass.
            if (
                name.Split("-armor-") is [var wearer, var look]
                && library.Model(wearer, $"armor:{look}").Mesh.Vertices.Length is > MostOfHero and var count
            )
                found.Add(
                    $"models/{name}.model  gives {wearer} {count} vertices; many heroes are visible at once, so at most {MostOfHero} are allowed"
                );
        });
        Each("places", ".place", (name, found) =>
        {
            Ground(library.Place(name), found);
            if (library.Place(name).Marks.Count > 0) Ways(library.Place(name), library.Space(name), found);
        });
        // Reading the property is the whole check: a fault in the file shows as an exception,
        // which Try catches.
        Try(faults, "effects.txt", _ => GC.KeepAlive(library.Effects));
        Try(faults, "moods.txt", _ => GC.KeepAlive(library.Moods));
        Parallel.ForEach(library.Sounds.Names, name =>
            Try(faults, "sounds", found => Listen(name, library.Sounds.Render(name).Left, found))
        );
        // A pattern stands for many locations, so a 1 takes the place of each * to get one that
        // can be looked up. The airs add their own, separated by commas.
        var named = library.Lines("sounds.txt").Where(n => n.Verb == "at").Select(n => n.Word(0).Replace('*', '1'))
            .Concat(library.Sounds.Airs.SelectMany(a => a.Rows).SelectMany(r => r.Word(0).Split(',')));
        foreach (var location in named) Try(faults, "sounds.txt", _ => library.Sounds.At(location));
        foreach (var fault in faults) report.Add(fault);
    }

    /// <summary>
    /// The check fills a list of its own, so the shared one is locked only for the moment of
    /// adding. What was found before an exception is kept. The message of a FormatException stands
    /// alone, while others get the file's name in front.
    /// </summary>
    static void Try(List<string> faults, string file, Action<List<string>> check)
    {
        var found = new List<string>();
        try { check(found); }
        catch (FormatException e) { found.Add(e.Message); }
        catch (Exception e) { found.Add($"{file}  {e.Message}"); }
        lock (faults) faults.AddRange(found);
    }

    static void Look(Model m, List<string> faults)
    {
        var name = $"models/{m.Name}.model ";
        if (m.Mesh.Vertices.Length == 0) faults.Add($"{name} is empty");
        foreach (var c in m.Clips.All)
        {
            Slide(name, m, c, faults);
            // Pairs the two events by their number. A target chosen at .5 s needs its blow between
            // .7 and .82 s, or the clip is reported.
            foreach (var target in c.Events.Where(e => e.Method == "OnAnimTargetSelect"))
                if (
                    c.Events.FirstOrDefault(e => e.Method == "OnAnimApplyDamage" && e.Number == target.Number).Time - target.Time
                    is < ShortestGap
                        or > LongestGap
                )
                    faults.Add(
                        $"{name} {c.Name} must leave {ShortestGap} to 0.3 s between OnAnimTargetSelect {target.Number} and OnAnimApplyDamage"
                    );
        }
        Feet(name, m, faults);
    }

    /// <summary>
    /// Gives the solved skeleton at one moment of a clip. It is new on each call, so poses can be
    /// compared without one overwriting the other.
    /// </summary>
    static Skeleton Pose(Model m, Clip clip, float time)
    {
        var (skeleton, posture) = (new Skeleton(m.Rig), new Posture(m.Rig.Bones.Count));
        m.Move(clip).Sample(time, posture);
        skeleton.Solve(posture, null);
        return skeleton;
    }

    /// <summary>Feet must neither float nor sink at any moment of standing and walking.</summary>
    static void Feet(string name, Model m, List<string> faults)
    {
        // A model without feet has nothing to measure.
        if (!m.Rig.Limbs.Exists(l => l.Foot)) return;
        foreach (var clip in new[] { "Idle", "Idle01", "Walk", "Talk" })
        {
            if (m.Clips[clip] is not { } c) continue;
            // Takes about twelve moments, however long the clip is: one of 1.2 s is looked at
            // every .1 s.
            for (float t = 0; t < c.Length; t += c.Length / 12)
            {
                var a = Pose(m, c, t);
                // Compares the joint with its height at rest, as it lies above the sole: a joint
                // at .11 that rests at .08 floats by .03, which is more than the .02 allowed. The
                // lowest foot decides, so the other may be lifted.
                float low = m.Rig.Limbs.Where(l => l.Foot).Min(l => a.Joint(l.End).Y - m.Rig.Bones[l.End].Rest.Y);
                if (MathF.Abs(low) > .02f)
                {
                    faults.Add($"{name} {clip} has its lowest foot {low:0.000} off the ground at {t:0.00} s");
                    // One fault per clip is enough.
                    break;
                }
            }
        }
    }

    /// <summary>A foot on the ground has to move back as fast as the clip says it walks.</summary>
    static void Slide(string name, Model m, Clip c, List<string> faults)
    {
        var feet = m.Rig.Limbs.Where(l => l.Foot).Select(l => l.End).ToList();
        // A clip without speed doesn't claim to walk, and would lead to a division by zero below.
        if (feet.Count == 0 || c.Speed == 0) return;
        const float step = .01f;
        float way = 0, time = 0;
        // Positions are offsets from rest, so the height of each foot can be held against the same
        // limit.
        Vector3[] At(float t) { var a = Pose(m, c, t); return feet.Select(f => a.Joint(f) - m.Rig.Bones[f].Rest).ToArray(); }
        for (float t = 0; t < c.Length - step; t += step)
        {
            var (a, b) = (At(t), At(t + step));
            // A foot counts as standing only if it is low at both ends of the step. Moving back
            // lowers Z: from .100 to .085 in .01 s adds .015 to the way, a pace of 1.5.
            for (int i = 0; i < feet.Count; i++) if (MathF.Max(a[i].Y, b[i].Y) < .008f) { way += a[i].Z - b[i].Z; time += step; }
        }
        // Divides by the rig's stride to compare with the clip's speed: a pace of 1.5 with a
        // stride of 1.25 gives 1.2. If no foot ever stands, the result is 0, which the next line
        // reports.
        float real = time > 0 ? way / time / m.Rig.Stride : 0;
        // Allows 8 percent either way, so a clip of speed 1.5 passes from about 1.38 to 1.62.
        if (MathF.Abs(real / c.Speed - 1) > .08f)
            faults.Add($"{name} feet slide in {c.Name}: they move at {real:0.00}, but the clip says {c.Speed:0.00}");
    }

    /// <summary>
    /// Only things whose model has a Block above 1 are held against the slope. For a normal of
    /// length 1, a Y below .5 means ground steeper than 60 degrees.
    /// </summary>
    static void Ground(Place p, List<string> faults)
    {
        if (p.Day.Count == 0) faults.Add($"places/{p.Name}.place  has no light");
        foreach (var t in p.Things)
            if (t.Model.Block > 1 && p.Normal(t.At.X, t.At.Z).Y < .5f)
                faults.Add($"places/{p.Name}.place  {t.Model.Name} at {t.At.X:0},{t.At.Z:0} stands on a cliff");
    }

    /// <summary>Every mark must be reachable on foot.</summary>
    static void Ways(Place p, PlaceSpace space, List<string> faults)
    {
        // Both are used again for each mark. Find fills the corners, and the last one tells how
        // far the way gets when it is not complete.
        var (finder, corners) = (new PathFinder(), new List<Vector3>());
        foreach (var mark in p.Marks)
            if (space.Foot(mark) is not { } foot) faults.Add($"places/{p.Name}.place  nobody can stand on the mark {mark.Name}");
            else if (finder.Find(space.Mesh, p.Start, foot, corners) != PathStatus.Complete)
                faults.Add($"places/{p.Name}.place  there is no way from the start to {mark.Name}, only to {corners.LastOrDefault():0}");
    }

    /// <summary>
    /// Samples without any content make Max throw, which Try reports as a fault of the sound. An
    /// average away from zero means that the wave is shifted as a whole.
    /// </summary>
    static void Listen(string name, float[] s, List<string> faults)
    {
        float peak = s.Max(MathF.Abs);
        if (peak > .99f) faults.Add($"sounds  {name} clips");
        if (Sounds.Loudness(s) < .02f) faults.Add($"sounds  {name} is hardly audible");
        if (MathF.Abs(s.Average()) > .01f) faults.Add($"sounds  {name} is off centre");
    }
}
