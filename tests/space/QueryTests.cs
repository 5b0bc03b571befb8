using Engine.Space;
using static Tests.Space.Yard;
using Pose = Engine.Space.Pose;

namespace Tests.Space;

public class QueryTests
{
    const int All = -1;

    static Quaternion Turned(float yaw, float pitch = 0) => Quaternion.CreateFromYawPitchRoll(yaw * MathF.PI / 180, pitch * MathF.PI / 180, 0);

    static Collider Make(QueryWorld world, string shape, IPose pose) => shape switch
    {
        "ball" => world.AddSphere(pose, 1),
        "capsule" => world.AddCapsule(pose, .5f, 4),
        _ => world.AddBox(pose, new(2, 2, 6)),
    };

    /// <summary>The second volume stands at a distance on x; a little nearer they touch, a little farther they don't.</summary>
    [Theory]
    [InlineData("ball", 0, 0, "ball", 0, 0, 2)]
    [InlineData("ball", 0, 0, "capsule", 0, 0, 1.5f)]
    [InlineData("capsule", 0, 0, "capsule", 90, 90, 2.5f)]      // one lies along x
    [InlineData("box", 0, 0, "ball", 0, 0, 2)]
    [InlineData("box", 90, 0, "ball", 0, 0, 4)]
    [InlineData("box", 45, 0, "capsule", 0, 0, 2.1213f)]        // the side of the box comes at an angle
    [InlineData("box", 0, 0, "capsule", 90, 90, 3)]
    [InlineData("box", 0, 0, "box", 90, 0, 4)]
    [InlineData("box", 45, 0, "box", 45, 0, 2.8284f)]
    public void VolumesTouch(string first, float yaw, float pitch, string second, float otherYaw, float otherPitch, float distance)
    {
        foreach (var (away, touches) in new[] { (-.01f, true), (.01f, false) })
        {
            var world = new QueryWorld();
            var events = new List<TriggerEvent>();
            world.Triggered += events.Add;
            Make(world, first, new Pose { Rotation = Turned(yaw, pitch) }).IsTrigger = true;
            Make(world, second, new Pose { Position = At(distance + away, 0), Rotation = Turned(otherYaw, otherPitch) });
            world.Step();
            Assert.Equal(touches, events.Count > 0);
        }
    }

    [Theory]
    [InlineData(-9, 0, 0, 1, 0, 0, "ball", 8)]
    [InlineData(-9, 1.1f, 0, 1, 0, 0, "capsule", 13.5f)]    // over the ball
    [InlineData(-9, 5, 0, 1, 0, 0, "", 0)]
    [InlineData(5, 9, 0, 0, -1, 0, "capsule", 7)]
    [InlineData(9, 1, 0, -1, 0, 0, "capsule", 3.5f)]
    [InlineData(10, 0, -9, 0, 0, 1, "box", 6)]
    [InlineData(0, 0, 0, 1, 0, 0, "capsule", 4.5f)]         // from inside the ball
    [InlineData(-3, 5, 9, 0, -1, 0, "ground", 7)]
    public void RaysHitTheNearest(float x, float y, float z, float wayX, float wayY, float wayZ, string hit, float distance)
    {
        var world = new QueryWorld();
        Make(world, "ball", new Pose()).Tag = "ball";
        var capsule = Make(world, "capsule", new Pose { Position = At(5, 0) });
        (capsule.Tag, capsule.IsTrigger) = ("capsule", true);
        Make(world, "box", new Pose { Position = At(10, 0) }).Tag = "box";
        world.AddTerrain(new Pose(), Ground((_, _) => -2)).Tag = "ground";
        Assert.Equal(hit != "", world.Raycast(new(x, y, z), new(wayX, wayY, wayZ), 50, All, out var found));
        if (hit != "") Assert.Equal((hit, distance), (found.Collider.Tag, MathF.Round(found.Distance, 3)));
        Assert.False(world.Raycast(new(x, y, z), new(wayX, wayY, wayZ), distance - .1f, All, out _));
    }

    /// <summary>Each answer is compared with asking every collider alone.</summary>
    [Fact]
    public void QueriesFindAllAndInTheOrderOfMaking()
    {
        var random = new Random(3);
        float Any(float range) => (random.NextSingle() - .5f) * range;
        var world = new QueryWorld();
        var alone = new List<(Collider Here, QueryWorld World, Collider There)>();
        for (int i = 0; i < 200; i++)
        {
            var pose = new Pose { Position = new(Any(200), Any(10), Any(200)), Rotation = Turned(Any(360), Any(90)), Scale = new(i % 40 == 0 ? 30 : 1) };
            string shape = (i % 3) switch { 0 => "ball", 1 => "capsule", _ => "box" };
            var single = new QueryWorld();
            alone.Add((Make(world, shape, pose), single, Make(single, shape, pose)));
            alone[^1].Here.Layer = alone[^1].There.Layer = i % 4;
        }
        List<Collider> found = [], one = [];
        for (int i = 0; i < 400; i++)
        {
            var moved = alone[random.Next(200)];
            moved.Here.Pose.Position += new Vector3(Any(40), 0, Any(40));
            moved.Here.Moved();
            moved.There.Moved();
            Vector3 at = new(Any(220), Any(10), Any(220)), size = new(Any(60) + 31, 8, Any(60) + 31), way = new(Any(2), Any(.2f), Any(2));
            int layers = random.Next(1, 16);
            var turn = Turned(Any(360));
            void Ask(QueryWorld w, List<Collider> into) { if (i % 2 == 0) w.OverlapSphere(at, size.X, layers, into); else w.OverlapBox(at, size, turn, layers, into); }
            Ask(world, found);
            Assert.Equal(alone.Where(a => { Ask(a.World, one); return one.Count > 0; }).Select(a => a.Here), found);
            var hits = alone.Select(a => a.World.Raycast(at, way, 150, layers, out var h) ? h.Distance : float.MaxValue).ToArray();
            Assert.Equal(hits.Min() < float.MaxValue, world.Raycast(at, way, 150, layers, out var hit));
            if (hit.Collider != null) Assert.Equal((hits.Min(), alone[Array.IndexOf(hits, hits.Min())].Here), (hit.Distance, hit.Collider));
        }
    }

    /// <summary>A letter a step: i(n), o(ut), - (hero's collider off), + (on), x (volume off), v (on), b(igger), s(maller).</summary>
    [Theory]
    [InlineData("oiiioo", "  E S S X  ")]
    [InlineData("ii-i+ii", "E S   E S S")]
    [InlineData("iixv", "E S  E")]
    [InlineData("obbs", "  E S X")]
    [InlineData("i-o+i", "E    E")]
    public void TriggersReport(string script, string expected)
    {
        var world = new QueryWorld();
        var log = "";
        world.Triggered += e => log += e.Phase switch { TriggerPhase.Enter => "E", TriggerPhase.Stay => "S", _ => "X" };
        var volume = world.AddSphere(new Pose(), 2);
        (volume.IsTrigger, volume.Minds) = (true, 1 << 5);
        world.AddSphere(new Pose(), 1);                                         // a layer that the volume does not mind
        var hero = world.AddCapsule(new Pose { Position = At(9, 0) }, .5f, 2);
        hero.Layer = 5;
        foreach (char step in script)
        {
            if (step is 'i' or 'o') { hero.Pose.Position = At(step == 'i' ? 1 : 9, 0); hero.Moved(); }
            if (step is '-' or '+') hero.Enabled = step == '+';
            if (step is 'x' or 'v') volume.Enabled = step == 'v';
            if (step is 'b' or 's') volume.Radius = step == 'b' ? 10 : 2;
            world.Step();
        }
        Assert.Equal(expected.Replace(" ", ""), log);
    }

    [Fact]
    public void CallbacksMaySwitchAndRemove()
    {
        var world = new QueryWorld();
        var log = new List<string>();
        var hero = world.AddSphere(new Pose(), 1);
        hero.Layer = 5;
        var volumes = Enumerable.Range(0, 3).Select(i => world.AddBox(new Pose(), Vector3.One)).ToArray();
        foreach (var v in volumes) (v.IsTrigger, v.Minds) = (true, 1 << 5);
        world.Triggered += e =>
        {
            log.Add($"{e.Phase} {Array.IndexOf(volumes, e.Volume)}");
            if (e.Volume == volumes[0]) { world.Remove(volumes[1]); world.Remove(volumes[0]); }
        };
        world.Advance(.041f);
        Assert.Equal(["Enter 0", "Enter 2", "Stay 2"], log);
    }
}
