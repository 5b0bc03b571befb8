/*
 * Renders each entry of shots.txt to a picture file named after its first word. Run loads or
 * reuses the place, lets Stage pose the actors and Effect start the effects, then sets camera and
 * light and hands everything to Studio.Shot. One renderer and its Effects serve all shots, so the
 * effects are cleared before each. Poses and effects are moved on by fixed times from the file,
 * never by a clock, which makes the results repeatable.
 */
using Raylib_cs;

namespace Engine.Art;

/// <summary>
/// Pictures for the art review, described in data/shots.txt: a place or the studio, a camera, actors in the middle of a clip, effects.
/// The same picture comes out every time, so a change of style shows at once.
/// </summary>
public static class Shots
{
    /// <summary>
    /// An entry is drawn when its name contains only; an empty text draws them all.
    /// </summary>
    public static void Run(string folder, string only)
    {
        Raylib.InitWindow(1280, 720, "World");
        var r = new Renderer(1280, 720, 2);
        // Shots in the same place share its scenery, so each place is built just once.
        var scenes = new Dictionary<string, Scenery>();
        foreach (var n in Node.Read(Path.Combine(Files.Root, "shots.txt")))
        {
            if (only != "" && !n.Word(0).Contains(only)) continue;
            Scenery? scene = null;
            // A failed lookup leaves scene null until the new one is stored. Without a place the
            // lookup isn't made, and a null scene means the studio from here on.
            if (n.Has("place") && !scenes.TryGetValue(n.Text("place"), out scene)) scenes[n.Text("place")] = scene = new Scenery(new Place(n.Text("place")), r);
            var place = scene?.Place;
            r.Effects.Clear();
            r.Effects.Ground = place == null ? null : place.At;
            if (place != null) foreach (var t in place.Things) if (t.Model == "portal") r.Effects.Play("gate", () => t.At, t.Yaw);
            float time = n.Num("time", 3);
            var actors = new List<Actor>();
            // Actors come before effects, because a trail moves all running effects on while it is
            // being drawn, which would make those of the effect rows older than their age says.
            foreach (var row in n.Rows) if (row.Verb != "effect") Stage(row, place, actors, r.Effects);
            foreach (var row in n.Rows) if (row.Verb == "effect") Effect(row, place, r.Effects);
            if (place == null) actors.Add(new Actor(Model.Load(n.Text("stage", "stage")), default, 0).Show("", 0));
            var focus = n.Vec("focus");
            // The height in focus is added later, above the ground that On finds, so a shot
            // needn't know how high the land is.
            var at = place?.On(focus.X, focus.Z) ?? new Vector3(focus.X, 0, focus.Z);
            var camera = CameraView.Follow(at + new Vector3(0, focus.Y, 0), n.Num("yaw"), n.Num("pitch", 24), n.Num("distance", 9), n.Num("fov", 45));
            r.Lens = n.Has("lens") ? new(n.Num("distance", 9), n.Num("lens")) : default;
            var light = place != null ? Light.At(place.Day, n.Num("hour", 11)) : Studio.Light;
            Studio.Shot(r, camera, light, scene, actors, time, Path.Combine(folder, n.Word(0) + ".png"));
            Console.WriteLine($"{n.Word(0)}: {actors.Count} actors, {r.DrawCalls} draw calls");
            n.Done();
        }
        Raylib.CloseWindow();
    }

    /// <summary>
    /// The second number is z and the third the height: 3,5,1 in the studio becomes X 3, Y 1, Z 5.
    /// </summary>
    static Vector3 Spot(Node n, Place? place)
    {
        var p = n.Vec("at");
        return place == null ? new(p.X, p.Z, p.Y) : place.On(p.X, p.Y, p.Z);   // written as x,z,height
    }

    /// <summary>
    /// Builds one actor, poses it and adds it to the list last, so a later row with ride can find
    /// it there.
    /// </summary>
    static void Stage(Node n, Place? place, List<Actor> actors, Effects effects)
    {
        // Each word must have the form name:choice; one without a colon throws.
        var choices = n.Words.Select(w => (w.Split(':')[0], w.Split(':')[1])).ToArray();
        var actor = new Actor(Model.Load(n.Verb, n.Num("detail", place == null ? 2 : 1), choices), Spot(n, place), n.Num("yaw"), n.Has("variant") ? n.Text("variant") : null);
        float size = n.Num("size", 1);
        actor.Stand = actor.Stand with { Scale = actor.Stand.Scale * size };
        if (n.Has("look"))
        {
            actor.Look = new Look(actor.Model);
            // A number before the colon is a colour slot, anything else the name of a property
            // with a number as its value.
            foreach (var v in n.Text("look").Split(',')) { var kv = v.Split(':'); if (int.TryParse(kv[0], out int slot)) actor.Look.Color(slot, kv[1]); else actor.Look.With(kv[0], n.Number(kv[1])); }
        }
        Func<Vector3, float>? ground = null;
        if (place != null)
        {
            var s = actor.Stand; var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, s.Yaw * Maths.Rad);
            // Takes a point in the model's own space and gives the height of the ground there,
            // measured from the actor's feet in model units. At a scale of 2, with feet at 10 and
            // ground at 11, the result is .5.
            ground = p => { var q = s.Position + Vector3.Transform(p * s.Scale, turn); return (place.At(q.X, q.Z) - s.Position.Y) / s.Scale; };
            var up = place.Normal(s.Position.X, s.Position.Z);
            // The rise of the ground per metre along X and Z, taken from its normal: a normal of
            // (-.6, .8, 0) gives .75 along X.
            actor.Slope = new(-up.X / up.Y, -up.Z / up.Y);
        }
        string clip = n.Text("clip", actor.Model.Moves.ContainsKey("Idle") ? "Idle" : "Idle01");
        float time = n.Num("time", .2f), speed = n.Num("speed", clip == "Run" ? 6 : clip == "Walk" ? 2 : 0);
        if (n.Has("ride"))   // sits on the actor before
        {
            // The mount must be the row just before, already posed, as its skeleton says where the
            // seat is. With no actor before it this throws.
            var mount = actors[^1];
            var a = mount.Model.Attach["Ride01"];
            // Lowers the rider by the rest height of bone 1, scaled, less .04, so that this bone
            // and not the feet ends up just above the seat.
            actor.Stand = actor.Stand with { Position = mount.Skeleton.Point(mount.Stand, a.Bone, a.Offset) - new Vector3(0, actor.Model.Rig.Bones[1].Rest.Y * actor.Stand.Scale - .04f, 0), Yaw = mount.Stand.Yaw };
            actor.Model.Shadow = 0;
        }
        if (n.Has("trail"))
        {
            var color = Maths.Hex(n.Text("trail"));
            effects.Trail(actor, "Tip", "Edge", 9, color);
            if (actor.Model.Attach.ContainsKey("L_Tip")) effects.Trail(actor, "L_Tip", "L_Edge", 9, color);
            // A trail needs movement, so the clip is played through the last .144 seconds in 16
            // steps. With a time of .2 the poses run from .056 to .191; times before the start are
            // held at 0.
            for (int i = 16; i > 0; i--) { actor.Show(clip, MathF.Max(0, time - i * .009f), speed, ground); effects.Update(.009f); }
        }
        actor.Show(clip, time, speed, ground);
        // A tiny step lets the trail take in the final pose, so it reaches the weapon as it is
        // shown.
        if (n.Has("trail")) effects.Update(.001f);
        actors.Add(actor);
    }

    static void Effect(Node n, Place? place, Effects effects)
    {
        var at = Spot(n, place);
        // The target is written as x,z,height like the start, and is fixed before the shot, so the
        // callback gives the same point each time.
        if (n.Has("to")) { var to = n.Vec("to"); var target = place == null ? new Vector3(to.X, to.Z, to.Y) : place.On(to.X, to.Y, to.Z); effects.Shoot(n.Word(0), at, () => target); }
        else effects.Play(n.Word(0), () => at, n.Num("yaw"), n.Num("size", 1));
        // Moves the effects on to the wanted moment, .1 if the row doesn't say, since a still
        // picture would otherwise catch them at their very start.
        effects.Age(n.Num("age", .1f));
    }
}
