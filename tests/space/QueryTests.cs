/*
 * Tests overlaps, rays and trigger events of the physics with balls, capsules, boxes and ground.
 * Make builds a volume on a node named after its shape, Steps runs the physics, and an Ear on a
 * trigger's node writes down the events as letters that the tests compare. Touching is tested just
 * inside and just outside a known distance; the random test has no known answers and compares a
 * query over all volumes with queries that see one alone.
 */
using static Tests.Space.Yard;

namespace Tests.Space;

public class QueryTests() : ClientTest(new() { Layers = ["Default", "Terrain", "Player"] })
{
    // Takes the yaw first, but the vector wants the pitch first.
    static Quaternion Turned(float yaw, float pitch = 0) => Pose.Rotation(new(pitch, yaw, 0));

    // Shapes are centred on the node. A box is 2 wide and 6 long on z, so a yaw of 90 makes it
    // reach 3 along x. A name other than "ball" and "capsule" gives a box.
    static Collider Make(string shape, Vector3 at = default, Quaternion? turn = null)
    {
        var node = new Node(shape) { Position = at, Rotation = turn ?? Quaternion.Identity };
        if (shape == "ball") return Made<SphereCollider>(node, c => c.Radius = 1);
        if (shape == "capsule") return Made<CapsuleCollider>(node, c => (c.Radius, c.Height) = (.5f, 4));
        return Made<BoxCollider>(node, c => c.Size = new(2, 2, 6));
    }

    static T Made<T>(Node node, Action<T> set) where T : Collider, new()
    {
        var collider = node.Add<T>();
        set(collider);
        return collider;
    }

    // A hair more than a physics step, so that rounding can't leave a frame without one.
    void Steps(int count = 1) { for (var i = 0; i < count; i++) App.Step(App.PhysicsStep + 1e-6f); }

    /// <summary>The second volume is at a distance on x. A little nearer, they touch; a little farther, they don't.</summary>
    [Theory]
    [InlineData("ball", 0, 0, "ball", 0, 0, 2)]
    [InlineData("ball", 0, 0, "capsule", 0, 0, 1.5f)]
    [InlineData("capsule", 0, 0, "capsule", 90, 90, 2.5f)] // one lies along x
    [InlineData("box", 0, 0, "ball", 0, 0, 2)]
    [InlineData("box", 90, 0, "ball", 0, 0, 4)]
    [InlineData("box", 45, 0, "capsule", 0, 0, 2.1213f)] // the side of the box comes at an angle
    [InlineData("box", 0, 0, "capsule", 90, 90, 3)]
    [InlineData("box", 0, 0, "box", 90, 0, 4)]
    [InlineData("box", 45, 0, "box", 45, 0, 2.8284f)]
    [InlineData("box", 60, 0, "box", 45, 0, 3.8783f)] // only a side of one of them separates the two
    [InlineData("box", 45, 0, "box", 60, 0, 3.8783f)]
    [InlineData("box", 90, 30, "box", 45, 30, 4.4429f)] // only a plane along an edge of each does
    public void VolumesTouch(string first, float yaw, float pitch, string second, float otherYaw, float otherPitch, float distance)
    {
        // Each distance is tried 1 cm nearer and 1 cm farther. For a box turned by 45 degrees and
        // a capsule, 1 + .5 across the side becomes 1.5 * 1.4142 = 2.1213 along x.
        foreach (var (away, touches) in new[] { (-.01f, true), (.01f, false) })
        {
            var volume = Make(first, turn: Turned(yaw, pitch));
            (volume.IsTrigger, volume.Minds) = (true, Physics.AllLayers);
            var ear = volume.Node.Add<Ear>();
            var other = Make(second, At(distance + away, 0), Turned(otherYaw, otherPitch));
            Steps();
            Assert.Equal(touches, ear.Heard != "");
            // Removed at once, or the second round would meet the volumes of the first.
            volume.Node.DestroyNow();
            other.Node.DestroyNow();
        }
    }

    /// <summary>Positions come from servers.</summary>
    [Theory]
    [InlineData(float.NaN, 1)]
    [InlineData(float.NegativeInfinity, 1)]
    [InlineData(-1e9f, 1)]
    [InlineData(0, float.NaN)]
    [InlineData(0, float.PositiveInfinity)]
    public void A_senseless_ray_hits_nothing(float x, float way)
    {
        // An ordinary ray from 0 along x would hit this ball after 8 m. From -1e9, neighbouring
        // floats are 64 apart, and the ball is lost between them.
        Make("ball", At(9, 0));
        Assert.False(Physics.Raycast(new(x, 0, 0), new(way, 0, 0), float.MaxValue, out _));
    }

    [Fact]
    public void A_huge_volume_finds_the_ground_at_once()
    {
        // A ground of 3 x 3 heights, 2 m wide. Visiting each square metre below the sphere would
        // take about 4e14 steps, so the search has to stay within the ground.
        var ground = Made<GroundCollider>(new("ground"), c => c.Terrain = new(new float[9], 3, 1, default));
        Assert.Same(ground, Assert.Single(Physics.OverlapSphere(new(1, 5, 1), 1e7f)));
    }

    [Fact]
    public void A_ray_only_hits_the_core_of_a_wide_trigger()
    {
        var person = (CapsuleCollider)Make("capsule");
        (person.IsTrigger, person.Radius, person.CoreRadius) = (true, 3, .5f);
        // The point is 2 m from the axis: inside the radius of 3 but outside the core of .5.
        Assert.Single(Physics.OverlapSphere(At(2, 0), .1f));
        Assert.False(Physics.Raycast(new(2, 0, -9), Vector3.UnitZ, 50, out _));
        Assert.True(Physics.Raycast(new(.4f, 0, -9), Vector3.UnitZ, 50, out _));
    }

    [Theory]
    [InlineData(-9, 0, 0, 1, 0, 0, "ball", 8)]
    [InlineData(-9, 1.1f, 0, 1, 0, 0, "capsule", 13.5f)] // over the ball
    [InlineData(-9, 5, 0, 1, 0, 0, "", 0)]
    [InlineData(5, 9, 0, 0, -1, 0, "capsule", 7)]
    [InlineData(9, 1, 0, -1, 0, 0, "capsule", 3.5f)]
    [InlineData(10, 0, -9, 0, 0, 1, "box", 6)]
    [InlineData(0, 0, 0, 1, 0, 0, "capsule", 4.5f)] // from inside the ball
    [InlineData(-3, 5, 9, 0, -1, 0, "ground", 7)]
    public void RaysHitTheNearest(float x, float y, float z, float wayX, float wayY, float wayZ, string hit, float distance)
    {
        Make("ball");
        // Being a trigger doesn't hide it from rays.
        Make("capsule", At(5, 0)).IsTrigger = true;
        Make("box", At(10, 0));
        new Node("ground").Add<GroundCollider>().Terrain = Ground((_, _) => -2);
        Assert.Equal(hit != "", Physics.Raycast(new(x, y, z), new(wayX, wayY, wayZ), 50, out var found));
        // Rounding to millimetres makes the comparison exact. The first case goes from -9 to the
        // ball's side at -1, which is 8.
        if (hit != "") Assert.Equal((hit, distance), (found.Node.Name, MathF.Round(found.Distance, 3)));
        // A ray that ends just before the hit finds nothing. In the case without a hit, the length
        // is even negative, -.1.
        Assert.False(Physics.Raycast(new(x, y, z), new(wayX, wayY, wayZ), distance - .1f, out _));
    }

    /// <summary>Each result is compared with those of each collider alone, on its own layer.</summary>
    [Fact]
    public void QueriesFindAllCollidersInTheOrderOfTheirCreation()
    {
        var random = new Random(3);
        float Any(float range) => (random.NextSingle() - .5f) * range;
        var carrier = new Node("carrier") { Angles = new(0, 30, 0) };
        var all = Enumerable.Range(0, 200).Select(i =>
        {
            var made = Make(
                (i % 3) switch
                {
                    0 => "ball",
                    1 => "capsule",
                    _ => "box",
                },
                new(Any(200), Any(10), Any(200)),
                Turned(Any(360), Any(90))
            );
            // A few huge ones among the small, and some that hang on a turned parent, so that size
            // and position have to come from the world pose.
            if (i % 40 == 0) made.Node.LocalScale = new(30);
            if (i % 7 == 0) made.Node.SetParent(carrier, keepWorldPose: true);
            return made;
        }).ToArray();
        // Puts the collider on layer 31, where no other is, and asks for that layer only. The
        // layer is put back even if the question throws, as the next questions count on layer 0.
        T Alone<T>(Collider c, Func<int, T> ask)
        {
            c.Node.Layer = 31;
            try { return ask(1 << 31); }
            finally { c.Node.Layer = 0; }
        }
        for (int i = 0; i < 200; i++)
        {
            // Moving something before each round makes sure that queries don't answer from old
            // positions.
            all[random.Next(200)].Node.Position += new Vector3(Any(40), 0, Any(40));
            if (i % 50 == 0) carrier.Position += At(Any(20), 0); // moves its colliders too
            // The added 31 keeps the sizes between 1 and 61.
            Vector3 at = new(Any(220), Any(10), Any(220)), size = new(Any(60) + 31, 8, Any(60) + 31), way = new(Any(2), Any(.2f), Any(2));
            var turn = Turned(Any(360));
            Collider[] Ask(int layers) =>
                i % 2 == 0 ? Physics.OverlapSphere(at, size.X, layers) : Physics.OverlapBox(at, size, turn, layers);
            // The left side is in the order of creation, so this checks the order as well as the
            // choice.
            Assert.Equal(all.Where(c => Alone(c, Ask).Length > 0), Ask(1));
            var hits = all.Select(c => Alone(c, l => Physics.Raycast(at, way, 150, out var h, l) ? h.Distance : float.MaxValue)).ToArray();
            Assert.Equal(hits.Min() < float.MaxValue, Physics.Raycast(at, way, 150, out var hit));
            // IndexOf takes the first of equal distances, so in a tie the collider created first
            // has to win.
            if (hit.Collider != null) Assert.Equal((hits.Min(), all[Array.IndexOf(hits, hits.Min())]), (hit.Distance, hit.Collider));
        }
    }

    /// <summary>One letter per step: i(n), o(ut), - (hero's collider off), + (on), x (volume off), v (on), b(igger), s(maller).</summary>
    [Theory]
    [InlineData("oiiioo", "  E S S X  ")]
    [InlineData("ii-i+ii", "E S   E S S")]
    [InlineData("iixv", "E S  E")]
    [InlineData("obbs", "  E S X")]
    [InlineData("i-o+i", "E    E")]
    public void TriggersReport(string script, string expected)
    {
        var volume = new Node("portal").Add<SphereCollider>();
        (volume.Radius, volume.IsTrigger) = (2, true);
        var ear = volume.Node.Add<Ear>();
        Make("ball"); // a layer that the volume ignores
        var hero = Make("capsule", At(9, 0));
        hero.Node.Layer = App.Layer("Player");
        foreach (char step in script)
        {
            // At 1 the hero is inside the volume of radius 2, at 9 outside; a radius of 10 reaches
            // him there too.
            if (step is 'i' or 'o') hero.Node.Position = At(step == 'i' ? 1 : 9, 0);
            if (step is '-' or '+') hero.Enabled = step == '+';
            if (step is 'x' or 'v') volume.Node.Active = step == 'v';
            if (step is 'b' or 's') volume.Radius = step == 'b' ? 10 : 2;
            Steps();
        }
        // Spaces only show the reader the silent steps, so the order of the events is checked, not
        // their step. "iixv" gives E and S, nothing when the volume goes off, not even X, and a
        // new E when it is back.
        Assert.Equal(expected.Replace(" ", ""), ear.Heard);
    }

    [Fact]
    public void ListenersMaySwitchAndDestroy()
    {
        var hero = Make("ball");
        hero.Node.Layer = App.Layer("Player");
        var ears = Enumerable.Range(0, 3).Select(i =>
        {
            var volume = Make("box");
            volume.IsTrigger = true;
            return volume.Node.Add<Ear>();
        }).ToArray();
        ears[0].Enabled = false; // still receives events
        // The first listener removes the second before its turn, and then itself, in the middle of
        // the reports. The third must still get its E, and its S a step later.
        ears[0].Does = () => { ears[1].Node.DestroyNow(); ears[0].Node.DestroyNow(); };
        Steps(2);
        Assert.Equal(["E", "", "ES"], ears.Select(e => e.Heard));
    }

    // The text can still be read after its node is destroyed, which the tests rely on.
    sealed class Ear : Component, ITriggerEnter, ITriggerStay, ITriggerExit
    {
        public string Heard = "";
        public Action? Does;

        public void TriggerEnter(Collider other) { Heard += "E"; Does?.Invoke(); }
        public void TriggerStay(Collider other) => Heard += "S";
        public void TriggerExit(Collider other) => Heard += "X";
    }
}
