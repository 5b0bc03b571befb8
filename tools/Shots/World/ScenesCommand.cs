/*
 * Turns the statements of shots.txt into pictures, one file for each, named after its first word.
 * Run picks the statements and has Build fill a cleared Set with ground, figures, effects and
 * camera, in that order. Figures are posed at a fixed time of their clip and effects get a fixed
 * age, so nothing depends on how long the tool has been running. Figure, Mount, Show and Spark
 * read their settings from the rows below a statement.
 */
using Engine.Art;

namespace Shots.World;

/// <summary>
/// Pictures for the art review, described in shots.txt: a place or the studio, a camera, figures in the middle of a clip, effects.
/// The same picture comes out every time, so a change of style shows at once.
/// </summary>
sealed class ScenesCommand : ICommand
{
    public string Name => "scenes";
    public string Help => "[part of a name...]  the pictures of shots.txt: heroes, monsters and places";

    public bool Run(Arguments given)
    {
        using var stage = new Set();
        // A statement is kept if its first word contains one of the given words, case included; no
        // words keep them all.
        var wanted = stage
            .App.Library.Lines("shots.txt")
            .Where(n => given.Words.Count == 0 || given.Words.Exists(n.Word(0).Contains))
            .ToList();
        foreach (var n in wanted)
        {
            stage.App.Do(() => Build(stage, n));
            stage.Save(given.File(n.Word(0)));
        }
        return wanted.Count > 0;
    }

    static void Build(Set stage, Statement n)
    {
        stage.Clear();
        var place = stage.Ground(n.Text("place"), n.Num("hour", 11), n.Text("stage", "stage"));
        Figure? before = null;
        // The order of the rows matters: a figure with "ride" sits on the figure of the row before
        // it, so the mount must be written first.
        foreach (var row in n.Rows) if (row.Verb != "effect") before = Figure(row, place, before);
        foreach (var row in n.Rows) if (row.Verb == "effect") Spark(row, place);
        var focus = n.Vec("focus");
        // Unlike "at" and "to", "focus" is written x,height,z; its height is added to that of the
        // ground.
        var at = place?.On(focus.X, focus.Z) ?? new Vector3(focus.X, 0, focus.Z);
        stage.Look(
            CameraView.Follow(at + new Vector3(0, focus.Y, 0), n.Num("yaw"), n.Num("pitch", 24), n.Num("distance", 9), n.Num("fov", 45)),
            n.Num("lens")
        );
        n.Done();
    }

    static Vector3 Spot(Statement n, string key, Place? place)
    {
        // For example, at=2,5,1 in the studio becomes the point (2, 1, 5); in a place, the third
        // number is passed to On with x and z.
        var p = n.Vec(key);
        return place == null ? new(p.X, p.Z, p.Y) : place.On(p.X, p.Y, p.Z); // written as x,z,height
    }

    static Figure Figure(Statement n, Place? place, Figure? before)
    {
        var node = new Node(n.Verb)
        {
            Position = Spot(n, "at", place),
            Rotation = Pose.Yaw(n.Num("yaw")),
            LocalScale = new(n.Num("size", 1)),
        };
        var (figure, animator) = (node.Add<Figure>(), node.Add<Animator>());
        (figure.Location, figure.Choices, figure.Variant, figure.Detail) = (
            n.Verb,
            string.Join(',', n.Words),
            n.Text("variant"),
            n.Num("detail", place == null ? 2 : 1)
        );
        if (n.Has("look")) Customise(n, figure.Customise());
        if (n.Has("ride")) Mount(figure, before!);
        var clip = n.Text("clip", figure.Model!.Clips["Idle"] is null ? "Idle01" : "Idle");
        Show(figure, animator, clip, n.Num("time", .2f), n.Num("speed", clip == "Run" ? 6 : clip == "Walk" ? 2 : 0), n.Text("trail"));
        return figure;
    }

    static void Customise(Statement n, Look look)
    {
        // A numeric key colours that slot, any other key takes a number; entries without exactly
        // one colon are passed over.
        foreach (var value in n.Text("look").Split(','))
            if (value.Split(':') is [var key, var amount])
                if (int.TryParse(key, out var slot)) look.Color(slot, amount);
                else look.With(key, n.Number(amount));
    }

    static void Mount(Figure rider, Figure mount)
    {
        rider.OnGround = false;
        rider.Node.Rotation = mount.Node.Rotation;
        // Puts the rider's bone 1 at .04 above the mount's Ride01 point: with a rest height of .9
        // and a scale of 1, the node goes .86 below that point. The mount has its pose by now, as
        // its row was finished earlier.
        rider.Node.Position = mount.Point("Ride01") - new Vector3(0, rider.Model!.Rig.Bones[1].Rest.Y * rider.Model.Scale - .04f, 0);
    }

    // A trail needs to know where the blade was in the moments before.
    static void Show(Figure figure, Animator animator, string clip, float time, float pace, string trail)
    {
        if (trail != "")
            foreach (var (tip, root) in new[] { ("Tip", "Edge"), ("L_Tip", "L_Edge") })
                if (figure.Model!.Attach.ContainsKey(tip))
                {
                    var band = figure.Node.Add<Trail>();
                    (band.Tip, band.Root, band.Color, band.Until) = (tip, root, Maths.Hex(trail), 0);
                    // Seventeen poses, .009 apart, lead from .144 before the moment up to it. Each
                    // point is stamped with the same offset from Now, so the band ages as if the
                    // swing had really been played; times before the clip's start are held at 0.
                    for (int i = 16; i >= 0; i--)
                    {
                        animator.Show(clip, MathF.Max(0, time - i * .009f), pace);
                        band.Points.Add((figure.Point(tip), figure.Point(root), figure.App.Now - i * .009));
                    }
                }
        // Also poses figures that have no trail, or no blade to draw one from.
        animator.Show(clip, time, pace);
    }

    static void Spark(Statement n, Place? place)
    {
        var (at, age) = (Spot(n, "at", place), n.Num("age", .1f));
        var node = Effect.Play(n.Word(0), at, yaw: n.Num("yaw"));
        node.LocalScale = new(n.Num("size", 1));
        node.Get<Effect>().Age = age;
        if (!n.Has("to")) return;
        var to = Spot(n, "to", place);
        node.LookAt(to);
        // Flies at 28 units per second and stops at the target: at age .1 and a distance of 14 it
        // has covered 2.8, a fifth of the way. It is turned before it is moved, because on arrival
        // no direction would be left to look in.
        node.Position = Vector3.Lerp(at, to, Maths.Clamp01(age * 28 / Vector3.Distance(at, to)));
    }
}
