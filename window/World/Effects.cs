/*
 * Plays short effects and weapon trails and turns them into triangles for one draw call a frame.
 * Read fills the static table Known from effects.txt, and all instances share it. Play, Shoot and
 * Trail add entries to two lists, Update ages them and removes those that are over, and Draw
 * computes each layer from its entry's age without changing the lists. The pieces collect in one
 * array of corners, of which Draw uploads the filled part.
 */
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Art;

/// <summary>
/// Short magic: slashes, sparks, rings, shafts of light. An effect is a list of layers in data/effects.txt; every layer is computed
/// from its age alone, so nothing is simulated or stored, and everything on screen is one draw call.
/// </summary>
public sealed unsafe class Effects
{
    /// <summary>
    /// The constructor repeats this layout as hand-written offsets: 0, 12, 20 and 24 of 28 bytes. A
    /// change here needs one there.
    /// </summary>
    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    struct Corner { public Vector3 At; public Vector2 Uv; public byte R, G, B, A, Shape, Power, Solid, Phase; }

    /// <summary>Numbers that run from X to Y over the life of the layer.</summary>
    sealed class Layer
    {
        public string Kind = "";
        public Vector3 At, From, To;
        public Vector2 Size, R, Width, Height, Power, Solid, Alpha, Length, Arc, Tilt;
        public float Delay, Time, Speed, Gravity, Spread, Start, Spin, Life;
        public int Count, Dashes, Seed;
    }

    /// <summary>
    /// Flight above 0 marks a projectile, and From counts only for one. At is asked anew for each
    /// layer drawn, so the effect follows what moves.
    /// </summary>
    sealed class Playing { public required string Name; public required Func<Vector3> At; public float Yaw, Scale, Age; public Vector3 From; public float Flight; }
    sealed class Ribbon { public required Actor Actor; public required string Tip, Root; public Vector3 Color; public readonly List<(Vector3 Tip, Vector3 Root, float Age)> Points = []; public float Left; }

    const int Most = 24000;
    /// <summary>
    /// A time of 0 means that the effect runs until it is stopped.
    /// </summary>
    static readonly Dictionary<string, (float Time, List<Layer> Layers)> Known = [];
    readonly List<Playing> _playing = [];
    readonly List<Ribbon> _ribbons = [];
    readonly Corner[] _corners = new Corner[Most];
    readonly uint _array, _buffer;
    readonly GpuProgram _program = new("fx.vs", "fx.fs");
    int _count;
    /// <summary>Rings on the ground follow it when the place tells its height.</summary>
    public Func<float, float, float>? Ground;
    Vector3 _right, _up, _eye;

    public Effects()
    {
        if (Known.Count == 0) Read();
        _array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_array);
        _buffer = Rlgl.LoadVertexBuffer(null, Most * sizeof(Corner), true);
        void Attribute(uint i, int count, int type, bool normal, int offset) { Rlgl.SetVertexAttribute(i, count, type, normal, sizeof(Corner), offset); Rlgl.EnableVertexAttribute(i); }
        // 0x1406 and 0x1401 are OpenGL's codes for float and unsigned byte. The colour is scaled
        // to 0 to 1, while the last four bytes reach the shader as numbers from 0 to 255.
        Attribute(0, 3, 0x1406, false, 0); Attribute(1, 2, 0x1406, false, 12); Attribute(2, 4, 0x1401, true, 20); Attribute(3, 4, 0x1401, false, 24);
        Rlgl.DisableVertexArray();
    }

    static void Read()
    {
        foreach (var n in Node.Read(Path.Combine(Files.Root, "effects.txt")))
        {
            var layers = new List<Layer>();
            float time = n.Num("time");
            foreach (var r in n.Rows)
            {
                // One number serves for both ends, and of several the first and the last count: 1
                // and 3 give (1, 3), a single 2 gives (2, 2).
                Vector2 Two(string key, float missing) => r.List(key) is { Length: > 0 } v ? new(v[0], v[^1]) : new(missing);
                var colors = r.Text("color", "ffffff").Split(',').Select(Maths.Hex).ToArray();
                // The seed comes from the layer's place in the effect and the length of its word:
                // a burst in third place gets 2 * 97 + 5 = 199. Two layers of one kind in an
                // effect thus start from different seeds.
                layers.Add(new Layer
                {
                    Kind = r.Verb,
                    At = r.Vec("at"),
                    From = colors[0],
                    To = colors[^1],
                    Delay = r.Num("delay"),
                    Time = r.Num("time", time),
                    Seed = layers.Count * 97 + r.Verb.Length,
                    Size = Two("size", .15f),
                    R = Two("r", 1),
                    Width = Two("width", .2f),
                    Height = Two("height", 2),
                    Power = Two("power", 1.6f),
                    Solid = Two("solid", 0),
                    Alpha = Two("alpha", 1),
                    Length = Two("length", 1.2f),
                    Arc = Two("arc", 0),
                    Tilt = r.List("tilt") is { Length: 2 } t ? new(t[0], t[1]) : default,
                    Speed = r.Num("speed", 3),
                    Gravity = r.Num("gravity", 4),
                    Spread = r.Num("spread", 1),
                    Start = r.Num("from"),
                    Spin = r.Num("spin"),
                    Life = r.Num("life", 1),
                    Count = r.Int("count", 12),
                    Dashes = r.Int("dashes"),
                });
            }
            Known[n.Word(0)] = (time, layers);
            n.Done();
        }
    }

    public static IEnumerable<string> Names { get { if (Known.Count == 0) Read(); return Known.Keys; } }

    /// <summary>Plays an effect at a point, or at something that moves. One with time=0 in its file runs until <see cref="Stop"/>.</summary>
    public object Play(string name, Func<Vector3> at, float yaw = 0, float scale = 1)
    {
        if (!Known.ContainsKey(name)) throw new ArgumentException($"there is no effect \"{name}\"");
        var p = new Playing { Name = name, At = at, Yaw = yaw, Scale = scale };
        _playing.Add(p);
        return p;
    }

    /// <summary>A projectile flies 28 units a second and follows its target.</summary>
    public void Shoot(string name, Vector3 from, Func<Vector3> target) =>
        _playing.Add(new Playing { Name = name, At = target, From = from, Scale = 1, Flight = MathF.Max((target() - from).Length() / 28, .05f) });

    /// <summary>
    /// An effect that is already over has left the list, and then this does nothing.
    /// </summary>
    public void Stop(object effect) => _playing.Remove((Playing)effect);

    /// <summary>A trail behind a weapon, between two attach points, for some seconds.</summary>
    public void Trail(Actor actor, string tip, string root, float seconds, Vector3 color) => _ribbons.Add(new Ribbon { Actor = actor, Tip = tip, Root = root, Left = seconds, Color = color });

    public void Update(float seconds)
    {
        foreach (var p in _playing) p.Age += seconds;
        // A projectile ends on arrival, whatever time its effect has. Others end after their time,
        // unless that is 0: those stay until Stop or Clear.
        _playing.RemoveAll(p => p.Flight > 0 ? p.Age > p.Flight : Known[p.Name].Time > 0 && p.Age > Known[p.Name].Time);
        foreach (var r in _ribbons)
        {
            r.Left -= seconds;
            for (int i = 0; i < r.Points.Count; i++) r.Points[i] = r.Points[i] with { Age = r.Points[i].Age + seconds };
            // The same .16 divides the age in DrawTrail, so a point is dropped as its freshness
            // reaches 0. The new point comes after the ageing and therefore starts at age 0.
            r.Points.RemoveAll(p => p.Age > .16f);
            if (r.Left > 0) r.Points.Add((r.Actor.Point(r.Tip), r.Actor.Point(r.Root), 0));
        }
        // A ribbon whose time is over stays until its last point has aged out, so the band fades
        // instead of vanishing.
        _ribbons.RemoveAll(r => r.Left <= 0 && r.Points.Count == 0);
    }

    /// <summary>Moves the newest effect on in time, for pictures.</summary>
    public void Age(float seconds) => _playing[^1].Age += seconds;

    public void Clear() { _playing.Clear(); _ribbons.Clear(); }

    void Put(Vector3 p, float u, float v, Vector3 c, float alpha, int shape, float power, float solid)
    {
        // A full array drops further corners silently; as they come in sixes and Most is a
        // multiple of six, no piece is cut in half.
        if (_count >= Most) return;
        static byte B(float f) => (byte)Math.Clamp(f * 255, 0, 255);
        _corners[_count++] = new Corner { At = p, Uv = new(u, v), R = B(c.X), G = B(c.Y), B = B(c.Z), A = B(alpha), Shape = (byte)shape, Power = (byte)Math.Clamp(power * 32, 0, 255), Solid = B(solid) };
    }

    void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 color, float alpha, int shape, float power, float solid, float u0 = 0, float u1 = 1)
    {
        Put(a, u0, 0, color, alpha, shape, power, solid); Put(b, u1, 0, color, alpha, shape, power, solid); Put(c, u1, 1, color, alpha, shape, power, solid);
        Put(a, u0, 0, color, alpha, shape, power, solid); Put(c, u1, 1, color, alpha, shape, power, solid); Put(d, u0, 1, color, alpha, shape, power, solid);
    }

    void Disc(Vector3 at, float size, Vector3 color, float alpha, float power, float solid = 0)
    {
        Vector3 r = _right * size / 2, u = _up * size / 2;
        Quad(at - r - u, at + r - u, at + r + u, at - r + u, color, alpha, 0, power, solid);
    }

    void Spark(Vector3 head, Vector3 tail, float size, Vector3 color, float alpha, float power, float solid)
    {
        // Square to the streak and to the line of sight, so the strip faces the camera. The tiny
        // offset stands in for a direction when head and tail coincide, where a zero vector would
        // normalise to NaN.
        var side = Vector3.Normalize(Vector3.Cross(head - tail + new Vector3(1e-5f), _eye - head)) * size / 2;
        Put(tail - side, 0, 0, color, alpha, 5, power, solid); Put(head - side, 1, 0, color, alpha, 5, power, solid); Put(head + side, 1, 1, color, alpha, 5, power, solid);
        Put(tail - side, 0, 0, color, alpha, 5, power, solid); Put(head + side, 1, 1, color, alpha, 5, power, solid); Put(tail + side, 0, 1, color, alpha, 5, power, solid);
    }

    void Draw(Playing p, Layer l, float age)
    {
        var (life, _) = Known[p.Name];
        bool endless = life == 0 && p.Flight == 0;
        age -= l.Delay;
        // In an effect that ends, a layer's time counts from the effect's start, so the delay is
        // taken off: time .6 and delay .2 leave .4 seconds. The lower bounds keep the divisions by
        // time away from zero.
        float time = endless ? MathF.Max(l.Time, 1) : MathF.Max(l.Time - l.Delay, .01f);
        if (age < 0 || !endless && age > time) return;
        float t = endless ? age / time % 1 : age / time;
        // Fast at first: at t = .5 the value has covered .75 of the way, so 0 to 4 gives 3. The
        // colour runs evenly instead.
        float Now(Vector2 v) => Maths.Lerp(v.X, v.Y, 1 - (1 - t) * (1 - t));
        var color = Vector3.Lerp(l.From, l.To, t);
        // Layers fade by 1 - t * t, which leaves 75% at half time; those of endless effects and
        // projectiles don't.
        float power = Now(l.Power), alpha = Now(l.Alpha) * (endless || p.Flight > 0 ? 1 : 1 - t * t), solid = Now(l.Solid), scale = p.Scale;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, p.Yaw * Maths.Rad);
        var centre = p.At();
        Vector3 way = default;
        // The direction is taken while centre still holds the target, before the next step
        // overwrites it. As the target is asked for at each draw, the path bends after it and
        // reaches it when Age equals Flight.
        if (p.Flight > 0) { way = Vector3.Normalize(centre - p.From); centre = Vector3.Lerp(p.From, centre, Maths.Clamp01(p.Age / p.Flight)); }
        centre += Vector3.Transform(l.At * scale, turn);
        int dice = 0;
        // The counter starts at 0 for each layer, so the same call gets the same number in each
        // frame. A spark must take all its numbers before any continue, or those of the sparks
        // after it would shift.
        float R() => Maths.Hash(dice++, l.Seed);   // the same sparks every frame, without remembering them
        switch (l.Kind)
        {
            case "glow": Disc(centre, Now(l.Size) * scale, color, alpha, power, solid); break;
            case "bolt": Spark(centre, centre - way * Now(l.Length), Now(l.Size), color, alpha, power, solid); break;
            case "gate":
                {
                    // R and Height reach from the centre to the edge: Height 2 makes a gate 4 high
                    // at scale 1.
                    var side = Vector3.Transform(Vector3.UnitX, turn) * Now(l.R) * scale; var up = Vector3.UnitY * Now(l.Height) * scale;
                    Quad(centre - side - up, centre + side - up, centre + side + up, centre - side + up, color, alpha, 3, power, solid);
                    break;
                }
            case "burst":
                for (int i = 0; i < l.Count; i++)
                {
                    // Spread sets how far down the sparks go: y runs from 1 to 1 - 2 * spread, so
                    // .5 gives the upper half and 1 the whole sphere. Beyond 1, y can fall below
                    // -1, and the Max in the next step keeps the root from becoming NaN.
                    float angle = R() * 6.283f, spread = l.Spread, y = 1 - R() * 2 * spread, speed = l.Speed * (.45f + R() * .75f), own = l.Life * (.6f + .4f * R());
                    var dir = new Vector3(MathF.Cos(angle) * MathF.Sqrt(MathF.Max(0, 1 - y * y)), y, MathF.Sin(angle) * MathF.Sqrt(MathF.Max(0, 1 - y * y)));
                    // a is the share of the spark's own life that is over, s the seconds it has
                    // flown: with t = .3, own = .6 and time = 2, a is .5 and s is .6.
                    float a = Math.Min(t / own, 1), s = a * own * time;
                    if (a >= 1) continue;
                    // The spark slows down: at sec = time it has covered 65% of speed * time.
                    // Start sets it off at a distance from the centre.
                    Vector3 At(float sec) => centre + dir * (speed * sec * (1 - .35f * sec / time) + l.Start) * scale - Vector3.UnitY * l.Gravity * sec * sec * .5f;
                    // The tail is where the spark was .055 seconds earlier, but not before its
                    // start. The alpha is taken afresh from the layer, so that a spark fades by
                    // its own life only and not by the layer's as well.
                    Spark(At(s), At(MathF.Max(s - .055f, 0)), Now(l.Size) * scale * (1 - a * .6f), color, (1 - a * a) * Now(l.Alpha), power, solid);
                }
                break;
            case "motes":   // sparks that climb in a column
                for (int i = 0; i < l.Count; i++)
                {
                    // In an endless effect, start spreads the sparks over the column. Otherwise it
                    // delays them: with speed 1 and start 1, a spark sets off at t = 1/3 and
                    // arrives at t = 1.
                    float angle = R() * 6.283f, r = (l.R.X * (.5f + R() * .5f)) * scale, start = R(), speed = .7f + R() * .6f, a = endless ? (t * speed + start) % 1 : Maths.Clamp01(t * 1.5f * speed - start * .5f);
                    if (a <= 0 || a >= 1) continue;
                    angle += a * l.Spin;
                    var at = centre + new Vector3(MathF.Cos(angle) * r, a * l.Height.X * scale, MathF.Sin(angle) * r);
                    // The sine lets a spark grow from nothing and shrink again, so it doesn't pop
                    // in or out.
                    Disc(at, Now(l.Size) * scale * MathF.Sin(a * MathF.PI), color, 1, power, solid);
                }
                break;
            case "ring":
                {
                    // The spin uses the age and not t, so the ring doesn't jump when an endless
                    // layer starts over.
                    float r = Now(l.R) * scale, width = Now(l.Width) * scale, spin = l.Spin * age;
                    int dashes = l.Dashes, n = Math.Max(40, dashes * 6);
                    for (int i = 0; i < n; i++)
                    {
                        // Whole-number division makes the dashes: 10 of them give 60 pieces, where
                        // 0 to 2 yield 0 and are drawn, and 3 to 5 yield 1 and are left out.
                        if (dashes > 0 && i * dashes * 2 / n % 2 == 1) continue;
                        float a0 = spin + i * 6.2832f / n, a1 = spin + (i + 1) * 6.2832f / n;
                        Vector3 d0 = new(MathF.Cos(a0), 0, MathF.Sin(a0)), d1 = new(MathF.Cos(a1), 0, MathF.Sin(a1));
                        // The higher of two heights wins: the ring climbs with the ground, but
                        // sinks at most .4 into a hollow.
                        Vector3 On(Vector3 p) => Ground == null ? p : p with { Y = MathF.Max(p.Y - .4f, Ground(p.X, p.Z) + l.At.Y) };
                        Quad(On(centre + d0 * (r - width)), On(centre + d1 * (r - width)), On(centre + d1 * r), On(centre + d0 * r), color, alpha, 2, power, solid);
                    }
                    break;
                }
            case "shaft":
                for (int i = 0, n = 14; i < n; i++)
                {
                    float r = Now(l.R) * scale, h = Now(l.Height) * scale, a0 = i * 6.2832f / n, a1 = (i + 1) * 6.2832f / n;
                    Vector3 d0 = new(MathF.Cos(a0) * r, 0, MathF.Sin(a0) * r), d1 = new(MathF.Cos(a1) * r, 0, MathF.Sin(a1) * r), up = Vector3.UnitY * h;
                    // With alpha 0 at the top and full at the foot, the pillar fades upwards.
                    Put(centre + d0 + up, .5f, 0, color, 0, 4, power, 0); Put(centre + d1 + up, .5f, 0, color, 0, 4, power, 0); Put(centre + d1, .5f, 1, color, alpha, 4, power, 0);
                    Put(centre + d0 + up, .5f, 0, color, 0, 4, power, 0); Put(centre + d1, .5f, 1, color, alpha, 4, power, 0); Put(centre + d0, .5f, 1, color, alpha, 4, power, 0);
                }
                break;
            case "arc":     // a crescent that sweeps through the air
                {
                    float sweep = Maths.Clamp01(t * 2.4f), r = Now(l.R) * scale, width = Now(l.Width) * scale;
                    var frame = Maths.Turn(new Vector3(l.Tilt.X, p.Yaw, l.Tilt.Y));
                    const int n = 22;
                    // The sweep ends at t = 1 / 2.4, about .42. The tail follows three quarters of
                    // the arc behind the head, so an arc from 0 to 120 degrees comes to rest
                    // between 30 and 120.
                    float first = Maths.Lerp(l.Arc.X, l.Arc.Y, MathF.Max(0, sweep - .75f)), last = Maths.Lerp(l.Arc.X, l.Arc.Y, sweep);
                    for (int i = 0; i < n; i++)
                    {
                        float u0 = (float)i / n, u1 = (i + 1f) / n;
                        Vector3 D(float u, float far) { float a = Maths.Lerp(first, last, u) * Maths.Rad; return centre + Vector3.Transform(new Vector3(MathF.Sin(a), 0, MathF.Cos(a)) * far, frame); }
                        // The width grows with u, so the crescent is pointed at its tail and
                        // widest at its head.
                        Quad(D(u0, r - width * u0), D(u1, r - width * u1), D(u1, r), D(u0, r), color, alpha, 1, power, solid, u0, u1);
                    }
                    break;
                }
            // Read accepts any word, so a wrong one shows only when its layer is first drawn.
            default: throw new InvalidOperationException($"effect {p.Name}: there is no layer \"{l.Kind}\"");
        }
    }

    /// <summary>A smooth band along the outer half of the blade; it narrows and fades with age.</summary>
    void DrawTrail(Ribbon r)
    {
        var p = r.Points;
        (Vector3 Tip, Vector3 Edge, float Fresh) At(int i, float t)
        {
            var (a, b, c, d) = (p[Math.Max(i - 1, 0)], p[i], p[i + 1], p[Math.Min(i + 2, p.Count - 1)]);
            // A Catmull-Rom curve through b at t = 0 and c at t = 1. At the ends of the ribbon,
            // the end point stands in for the missing neighbour.
            Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d) => .5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
            Vector3 tip = Curve(a.Tip, b.Tip, c.Tip, d.Tip), root = Curve(a.Root, b.Root, c.Root, d.Root);
            float fresh = 1 - Maths.Lerp(b.Age, c.Age, t) / .16f;
            // The inner edge moves from 44% of the way to the root when fresh to 10% at the end.
            return (tip, Vector3.Lerp(tip, root, .10f + .34f * fresh), fresh);
        }
        for (int i = 0; i + 1 < p.Count; i++)
            for (int k = 0; k < 4; k++)
            {
                var (a, b) = (At(i, k / 4f), At(i, (k + 1) / 4f));
                Put(a.Edge, a.Fresh, 0, r.Color, .9f, 1, 1.25f, .6f); Put(b.Edge, b.Fresh, 0, r.Color, .9f, 1, 1.25f, .6f); Put(b.Tip, b.Fresh, .97f, r.Color, .9f, 1, 1.25f, .6f);
                Put(a.Edge, a.Fresh, 0, r.Color, .9f, 1, 1.25f, .6f); Put(b.Tip, b.Fresh, .97f, r.Color, .9f, 1, 1.25f, .6f); Put(a.Tip, a.Fresh, .97f, r.Color, .9f, 1, 1.25f, .6f);
            }
    }

    public void Draw(Matrix4x4 view, CameraView camera, float time, List<Actor> actors, Renderer renderer)
    {
        (_count, _right, _up, _eye) = (0, camera.Right, camera.Up, camera.Eye);
        // A soft dark spot keeps feet on the ground where the sun does not reach.
        foreach (var a in actors)
        {
            float r = a.Model.Shadow * a.Stand.Scale;
            if (r <= 0 || (a.Stand.Position - _eye).Length() > 60) continue;
            // The edges tilt with the slope, and .03 lifts the spot off the ground.
            Vector3 x = new(r, a.Slope.X * r, 0), z = new(0, a.Slope.Y * r, r), at = a.Stand.Position + new Vector3(0, .03f, 0);
            Quad(at - x - z, at + x - z, at + x + z, at - x + z, default, .5f, 0, 0, 1);
        }
        // Effects come after the dark spots and before the ribbons, and they are blended in this
        // order.
        foreach (var p in _playing) foreach (var l in Known[p.Name].Layers) Draw(p, l, p.Age);
        foreach (var r in _ribbons) DrawTrail(r);
        if (_count == 0) return;
        fixed (Corner* c = _corners) Rlgl.UpdateVertexBuffer(_buffer, c, _count * sizeof(Corner), 0);
        Rlgl.EnableColorBlend(); Rlgl.SetBlendFactors(1, 0x0303, 0x8006); Rlgl.SetBlendMode(BlendMode.Custom);   // this call also takes the shader away, so it comes first
        // Depth writes are off so that transparent pieces don't hide one another, culling because
        // flat ones are seen from both sides. Both must be on again for what is drawn next.
        Rlgl.DisableDepthMask(); Rlgl.DisableBackfaceCulling();
        _program.Use(); _program.Set("uView", view); _program.Set("uTime", time);
        Rlgl.EnableVertexArray(_array); Rlgl.DrawVertexArray(0, _count);
        renderer.CountCall();
        Rlgl.EnableBackfaceCulling(); Rlgl.EnableDepthMask(); Rlgl.SetBlendMode(BlendMode.Alpha); Rlgl.DisableColorBlend();
    }
}
