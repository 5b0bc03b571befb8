/*
 * Builds a landscape by running the lines of a place in order over a square grid of corners, then
 * answers questions about it: height, normal, walkability, openness to the sky. The statements
 * that shape the ground go through Each and change Height and Paint in place, so each works on
 * what the ones before it left. Things take their height from the ground at the moment they are
 * added, which is why shaping belongs before placing. Add also records blocks, walls, shade and
 * occupied corners, and Scatter and Walkable consult these.
 */
using Engine.Space;

namespace Engine.Art;

/// <summary>
/// A place: ground painted by statements that are run in order, things scattered on it, light for the hours of the day. x and z run from
/// -size/2 to size/2. Heights and walkability are available without a window.
/// </summary>
public sealed class Place
{
    public readonly string Name;
    /// <summary>
    /// The number of squares along one side; there is one more corner than that, see Row.
    /// </summary>
    public readonly int Size;
    /// <summary>
    /// One height per corner, at index z * Row + x counted from the corner with the lowest x and z.
    /// Paint, _open and _taken use the same index.
    /// </summary>
    public readonly float[] Height;
    /// <summary>The shares of materials 1-3 at each corner; the rest is material 0. Steep ground turns to rock automatically.</summary>
    public readonly Vector3[] Paint;
    /// <summary>Nothing large is scattered this close to a mark, to leave room for people, fights and a view.</summary>
    const float Room = 5;

    /// <summary>
    /// The share of skylight that reaches a corner: 1 is open, and things standing near reduce it.
    /// </summary>
    readonly float[] _open;
    readonly bool[] _taken; // something stands here, so no grass grows
    public List<Light> Day => _library.Day(Name);
    /// <summary>
    /// Two colors per material, at twice its number and the one after, stored as linear light.
    /// </summary>
    public readonly Vector4[] Paints = Enumerable.Repeat(new Vector4(.3f, .3f, .3f, 1), 12).ToArray();
    public readonly List<(Model Model, Vector3 At, float Yaw, float Scale, float Stretch, Vector3 Tint)> Things = [];
    /// <summary>
    /// Circles on the ground, with z in the Y of the vector. Walkable and Scatter keep away from
    /// them.
    /// </summary>
    public readonly List<(Vector2 At, float Radius)> Blocks = [];

    /// <summary>Lines on the ground that nobody can cross. Unlike <see cref="Blocks"/>, they don't keep plants away.</summary>
    public readonly List<(Vector2 From, Vector2 To)> Walls = [];
    /// <summary>
    /// The initial value lies so deep that checks against the water pass wherever there is none.
    /// </summary>
    public float WaterLevel = -999;
    public Vector3 WaterColor = new(.2f, .5f, .55f);

    /// <summary>Spots that have a name: where people stand, monsters roam, or the view is best.</summary>
    public readonly List<Mark> Marks = [];

    /// <summary>The effect that falls or drifts all around; empty if the air is clear.</summary>
    public string Weather = "";

    /// <summary>
    /// Holds x and z in X and Y, as written. Start looks the height up when asked, so the statement
    /// may come before those that shape the ground.
    /// </summary>
    Vector3 _start;
    public Vector3 Start => On(_start.X, _start.Y);

    int Row => Size + 1;

    readonly Library _library;
    /// <summary>
    /// Replacements for model names, which Add applies to whatever is put, lined up or scattered.
    /// </summary>
    readonly Dictionary<string, string> _instead = [];

    internal Place(Library library, string name)
    {
        (_library, Name) = (library, name);
        var lines = library.PlaceLines(name);
        // Gathered before anything runs, as the replacements must be known when the first thing is
        // placed.
        foreach (var like in lines.Where(n => n.Verb == "like"))
            foreach (var pair in like.Text("instead").Split(',', StringSplitOptions.RemoveEmptyEntries).Select(pair => pair.Split(':')))
                _instead[pair[0]] = pair.Length == 2 ? pair[1] : throw like.Fault($"\"{pair[0]}\" needs a replacement: a:b");
        // The first line is the head of the place and isn't run as a statement.
        Size = lines[0].Int("size", 200);
        lines[0].Done();
        Height = new float[Row * Row];
        Paint = new Vector3[Row * Row];
        _open = Enumerable.Repeat(1f, Row * Row).ToArray();
        _taken = new bool[Row * Row];
        foreach (var n in lines.Skip(1)) if (n.Verb != "light") { Run(n); n.Done(); }
    }

    void Run(Statement n)
    {
        switch (n.Verb)
        {
            case "colors":
                // Material 2, for example, fills the entries 4 and 5.
                int m = (int)n.Number(n.Word(0)) * 2;
                for (int i = 0; i < 2; i++)
                {
                    var c = Maths.Hex(n.Word(1 + i));
                    // Goes from screen values to linear light; GroundTint takes the way back.
                    Paints[m + i] = new(MathF.Pow(c.X, 2.2f), MathF.Pow(c.Y, 2.2f), MathF.Pow(c.Z, 2.2f), 1);
                }
                break;
            case "waves": Waves(n.Num("grain", .02f), n.Num("height", 3), n.Int("seed")); break;
            case "rim": Rim(n.Num("from", 70), n.Num("to", 98), n.Num("height", 16)); break;
            case "floor": Floor(n.Number(n.Word(0))); break;
            case "hill": Hill(n); break;
            case "way": Way(n); break;
            case "cliffs": Cliffs(n); break;
            case "soften": for (int k = 0; k < n.Number(n.Word(0)); k++) Soften(); break;
            case "spots": Spots(n.Int("paint", 1), n.Num("from", .6f), n.Num("grain", .06f), n.Num("amount", 1), n.Int("seed")); break;
            case "water":
                WaterLevel = n.Num("level");
                WaterColor = Maths.Hex(n.Text("color", "4a9a9a"));
                // Needs the water level set just above.
                Shore(n.Int("shore", 3), n.Num("beach", .5f));
                break;
            case "mark": Marks.Add(new(n.Word(0), new(n.Vector(n.Word(1)).X, n.Vector(n.Word(1)).Y), n.Num("yaw"), n.Num("r"))); break;
            case "weather": Weather = n.Word(0); break;
            // The constructor has dealt with it.
            case "like": break;
            case "start": _start = n.Vector(n.Word(0)); break;
            case "put": Put(n, n.Word(0), n.Vector(n.Word(1)), n.Num("yaw"), n.Num("size", 1)); break;
            case "walls":
                var at = n.Vector(n.Word(1));
                AddWalls(_library.Model(n.Word(0)), new(at.X, at.Y), n.Num("yaw"), n.Num("size", 1));
                break;
            case "row": Line(n); break;
            case "scatter": Scatter(n); break;
            default: throw n.Fault($"unknown statement \"{n.Verb}\"");
        }
    }

    /// <summary>
    /// Calls f for every corner with its position and index. At size 200 the first corner is at
    /// -100,-100, and the middle, 0,0, has index 100 * 201 + 100 = 20200.
    /// </summary>
    void Each(Action<float, float, int> f)
    {
        for (int z = 0; z < Row; z++)
            for (int x = 0; x < Row; x++)
                f(x - Size / 2, z - Size / 2, z * Row + x);
    }

    /// <summary>
    /// Noise of .5 leaves the ground as it is. With height 3, a value of .75 raises it by 1.5 and
    /// .25 lowers it by as much.
    /// </summary>
    void Waves(float grain, float height, int seed) =>
        Each((x, z, i) => Height[i] += (Maths.Fractal(x * grain + 50, z * grain + 50, 4, seed) - .5f) * 2 * height);

    /// <summary>Hills all around, which hide the edge of the land from those in it.</summary>
    void Rim(float from, float to, float height) => Each((x, z, i) =>
    {
        // Mixes the distance to a square with that to a circle, so the hills follow the edge with
        // rounded corners: 80,0 counts as 80, but 80,80 as about 95. The noise makes the line
        // irregular.
        float far = MathF.Max(MathF.Abs(x), MathF.Abs(z)) * .55f + new Vector2(x, z).Length() * .45f;
        Height[i] += Maths.Step(from, to, far + (Maths.Noise(x * .06f + 9, z * .06f + 9, 4) - .5f) * 14) * height;
    });

    /// <summary>Raises hollows to about this height.</summary>
    void Floor(float level) =>
        Each(
            (_, _, i) =>
            {
                // Ground more than 1 above the level stays. Below that the curve flattens out
                // towards the level without passing it: for level 0, height 3 stays 3, 0 becomes
                // .37 and -5 becomes .002. At exactly 1 both halves meet without a kink.
                float over = Height[i] - level;
                Height[i] = level + (over > 1 ? over : MathF.Exp(over - 1));
            }
        );

    void Spots(int paint, float from, float grain, float amount, int seed) =>
        Each((x, z, i) => Lay(i, paint, Maths.Step(from, from + .12f, Maths.Fractal(x * grain + 20, z * grain + 20, 3, seed)) * amount));

    /// <summary>
    /// The limits run from high to low, so the paint gets stronger as the ground sinks from the top
    /// of the beach to just above the water.
    /// </summary>
    void Shore(int paint, float beach) => Each((_, _, i) => Lay(i, paint, Maths.Step(WaterLevel + beach, WaterLevel + .05f, Height[i])));

    /// <summary>
    /// Shrinks all shares before adding the new one, so their sum doesn't exceed 1 for amounts up
    /// to 1: 1,0,0 with a quarter of paint 2 becomes .75,.25,0. Paint 0 has no entry of its own and
    /// gains by the shrinking alone.
    /// </summary>
    void Lay(int i, int paint, float amount)
    {
        if (amount <= 0) return;
        var p = Paint[i] * (1 - amount);
        if (paint > 0) p[paint - 1] += amount;
        Paint[i] = p;
    }

    /// <summary>
    /// With a level the ground is drawn to that height, whether it was above or below; without one,
    /// height is added to it. flat is the share of the radius that gets the full effect: r=10
    /// flat=.5 is full up to 5 and fades out at 10.
    /// </summary>
    void Hill(Statement n)
    {
        var c = n.Vector(n.Word(0));
        float r = n.Num("r", 10), height = n.Num("height"), flat = n.Num("flat", 0);
        float level = n.Has("level") ? n.Num("level") : float.NaN;
        // Here -1 means no paint, since 0 is a material too.
        int paint = n.Int("paint", -1);
        Each((x, z, i) =>
        {
            float k = Maths.Step(r, r * flat, new Vector2(x - c.X, z - c.Y).Length());
            Height[i] = float.IsNaN(level) ? Height[i] + height * k : Maths.Lerp(Height[i], level, k);
            if (paint >= 0) Lay(i, paint, k);
        });
    }

    /// <summary>
    /// Lays a smooth curve through all points in the rows, with a point about every 1.5 units and
    /// at least two steps per section. The first and last points stand in for their missing
    /// neighbours. At least one row is needed.
    /// </summary>
    static List<Vector2> Curve(Statement n)
    {
        var p = n.Rows.Select(r => { var v = r.Numbers(); return new Vector2(v[0], v[1]); }).ToList();
        var result = new List<Vector2>();
        for (int i = 0; i + 1 < p.Count; i++)
        {
            Vector2 a = p[Math.Max(i - 1, 0)], b = p[i], c = p[i + 1], d = p[Math.Min(i + 2, p.Count - 1)];
            int steps = Math.Max(2, (int)((c - b).Length() / 1.5f));
            for (int k = 0; k < steps; k++)
            {
                float t = (float)k / steps;
                result.Add(.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t));
            }
        }
        // Each section leaves out its end, which is the start of the next, so the very last point
        // has to be added here.
        result.Add(p[^1]);
        return result;
    }

    /// <summary>
    /// Along is the number of a section plus the way through it: 3.25 is a quarter of the way from
    /// point 3 to point 4. Way uses it to blend the levels of those two.
    /// </summary>
    static (float Far, float Along) Nearest(List<Vector2> curve, Vector2 p)
    {
        float best = float.MaxValue, along = 0;
        for (int i = 0; i + 1 < curve.Count; i++)
        {
            Vector2 a = curve[i], d = curve[i + 1] - a;
            // The lower limit avoids a division by zero if two points coincide. Distances are
            // compared squared, and the root is taken once at the end.
            float t = Maths.Clamp01(Vector2.Dot(p - a, d) / MathF.Max(d.LengthSquared(), 1e-6f)), far = (p - a - d * t).LengthSquared();
            if (far < best) { best = far; along = i + t; }
        }
        return (MathF.Sqrt(best), along);
    }

    /// <summary>way: a path or a river. It is level across its width, so nobody walks on a slant; depth sinks it into the ground.</summary>
    void Way(Statement n)
    {
        var curve = Curve(n);
        float width = n.Num("width", 3) / 2, soft = n.Num("soft", 3), depth = n.Num("depth", .12f);
        // The heights along the way are taken before the ground below is changed. The rounds that
        // follow even out bumps, while both ends keep their height to fit the ground there.
        var levels = curve.Select(p => At(p.X, p.Y)).ToArray();
        for (int k = 0; k < 12; k++)
            for (int i = 1; i + 1 < levels.Length; i++)
                levels[i] = (levels[i - 1] + levels[i] * 2 + levels[i + 1]) / 4;
        bool river = n.Has("level");
        float water = n.Num("level");
        int paint = n.Int("paint", 1);
        Each((x, z, i) =>
        {
            var (far, along) = Nearest(curve, new(x, z));
            if (far > width + soft + 1) return;
            // At the end of the curve along equals the last index, so b must not go beyond it.
            int a = (int)along, b = Math.Min(a + 1, levels.Length - 1);
            float level = river ? water : Maths.Lerp(levels[a], levels[b], along - a);
            // Fully level up to nine tenths of the half width, then fading into the old ground
            // over soft. With width=3 soft=3 that is up to 1.35 from the middle, with no change
            // from 4.5 on. The sinking by depth is full in the inner half.
            Height[i] = Maths.Lerp(
                Height[i],
                level - depth * Maths.Step(width, width * .5f, far),
                Maths.Step(width + soft, width * .9f, far)
            );
            // Noise frays the edge of the paint; the ground was shaped with the plain distance.
            float edge = far + (Maths.Noise(x * .35f + 40, z * .35f + 40) - .5f) * 1.2f;
            Lay(i, paint, Maths.Step(width + .9f, width - .5f, edge));
        });
    }

    /// <summary>cliffs: everything farther than width from the curve rises in steps, which makes a gorge.</summary>
    void Cliffs(Statement n)
    {
        var curve = Curve(n);
        float width = n.Num("width", 24) / 2, height = n.Num("height", 20), step = n.Num("step", 7), run = n.Num("run", 8);
        Each((x, z, i) =>
        {
            // The distance beyond the foot of the cliffs, moved in and out by noise; negative
            // inside the gorge.
            float far = Nearest(curve, new(x, z)).Far + (Maths.Fractal(x * .045f + 30, z * .045f + 30, 3, 5) - .5f) * 17 - width;
            // The floor rises by .7 over the last 6 units, which is where the cliff formula
            // starts, so both meet at the foot.
            if (far <= 0) { Height[i] += Maths.Step(-6, 0, far) * .7f; return; }
            // Each run climbs one step in its first three tenths and is a ledge after that. With
            // the usual values, far = 20 gives level 2.5: floor 2 and a full rise make 21, capped
            // at 20, plus .7 and .4.
            float level = far / run, floor = MathF.Floor(level), rise = Maths.Step(.0f, .30f, level - floor);
            Height[i] += MathF.Min((floor + rise) * step, height) + .7f + Maths.Clamp01(level - floor) * .8f;
        });
    }

    void Soften()
    {
        // Reads from a copy, so that corners already softened don't influence the next ones. The
        // outer corners lack a neighbour and stay as they are.
        var old = (float[])Height.Clone();
        for (int z = 1; z < Size; z++) for (int x = 1; x < Size; x++)
        {
            int i = z * Row + x;
            Height[i] = old[i] * .5f + (old[i - 1] + old[i + 1] + old[i - Row] + old[i + Row]) * .125f;
        }
    }

    /// <summary>Each square is split along its flatter diagonal; otherwise cliffs would look like saws.</summary>
    public bool Falls(int corner) => Terrain.FoldsUp(Height, Row, corner);

    /// <summary>How high the ground is. Beyond the edge, which nobody crosses, it goes on as it was there, with new hills.</summary>
    public float At(float x, float z)
    {
        float far = MathF.Max(MathF.Abs(x), MathF.Abs(z)) / (Size / 2);
        if (far > 1)
        {
            // Pulls the point back to the edge along the line to the middle: at size 200, 150,0
            // takes the height at 100,0. Hills grow with the distance, but not where the edge is
            // at or under water, so a sea goes on flat.
            float edge = At(x / far, z / far), hills = Maths.Step(1, 1.6f, far) * Maths.Step(WaterLevel + .5f, WaterLevel + 4, edge);
            return edge + hills * (Maths.Fractal(x * .02f + 50, z * .02f + 50, 3, Size) - .35f) * 20;
        }
        // Staying just below Size keeps the square's far corners inside the grid.
        float fx = Math.Clamp(x + Size / 2, 0, Size - .001f), fz = Math.Clamp(z + Size / 2, 0, Size - .001f);
        int ix = (int)fx, iz = (int)fz;
        // The same two triangles as in the mesh; otherwise feet would float over every fold.
        return Terrain.HeightIn(Height, Row, iz * Row + ix, fx - ix, fz - iz);
    }

    public Vector3 On(float x, float z, float up = 0) => new(x, At(x, z) + up, z);
    /// <summary>
    /// Compares heights 1.6 apart in both directions, so folds smaller than that are smoothed over.
    /// </summary>
    public Vector3 Normal(float x, float z) =>
        Vector3.Normalize(new(At(x - .8f, z) - At(x + .8f, z), 1.6f, At(x, z - .8f) - At(x, z + .8f)));

    /// <summary>
    /// Stays 2 inside the edge, allows slopes up to about 42 degrees and wading up to .35 deep.
    /// Blocks and walls are widened by about half a unit, because a person has a width while the
    /// point has none.
    /// </summary>
    public bool Walkable(float x, float z) =>
        MathF.Abs(x) < Size / 2 - 2
        && MathF.Abs(z) < Size / 2 - 2
        && Normal(x, z).Y > .74f
        && At(x, z) > WaterLevel - .35f
        && !Blocks.Exists(b => (b.At - new Vector2(x, z)).LengthSquared() < (b.Radius + .45f) * (b.Radius + .45f))
        && !Walls.Exists(wall => Nearest([wall.From, wall.To], new(x, z)).Far < .5f);

    /// <summary>
    /// Places one thing and records its effects on the surroundings. at holds x and z, and sink
    /// lowers the thing below the ground.
    /// </summary>
    void Add(string model, Vector2 at, float yaw, float size, float stretch, Vector3 tint, float sink = 0)
    {
        var m = _library.Model(_instead.GetValueOrDefault(model, model));
        Things.Add((m, On(at.X, at.Y, -sink), yaw, size * m.Scale, stretch, tint));
        if (m.Block > 0) Blocks.Add((at, m.Block * size * m.Scale));
        AddWalls(m, at, yaw, size);
        // The ground under a thing receives less skylight.
        float r = m.Shade * size * m.Scale;
        if (r <= 0) return;
        for (int z = (int)MathF.Floor(at.Y - r); z <= at.Y + r; z++) for (int x = (int)MathF.Floor(at.X - r); x <= at.X + r; x++)
        {
            int ix = x + Size / 2, iz = z + Size / 2;
            if (ix < 0 || iz < 0 || ix > Size || iz > Size) continue;
            float k = 1 - (new Vector2(x, z) - at).Length() / r;
            // Multiplied, so the shade of several things near a corner builds up.
            if (k > 0) _open[iz * Row + ix] *= 1 - .42f * Maths.Smooth(k);
            if ((new Vector2(x, z) - at).Length() < m.Block * size * m.Scale + .3f) _taken[iz * Row + ix] = true;
        }
    }

    /// <summary>
    /// Turns and sizes a model's walls like the model itself and moves them to its spot.
    /// </summary>
    void AddWalls(Model model, Vector2 at, float yaw, float size)
    {
        foreach (var (from, to) in model.Walls) Walls.Add((Put(from), Put(to)));

        Vector2 Put(Vector2 corner)
        {
            var turned = Vector3.Transform(new Vector3(corner.X, 0, corner.Y), Pose.Yaw(yaw)) * size * model.Scale;
            return at + new Vector2(turned.X, turned.Z);
        }
    }

    // With a level, as for a pier, the height of the ground below doesn't matter.
    void Put(Statement n, string model, Vector3 at, float yaw, float size) =>
        Add(model, new(at.X, at.Y), yaw, size, 1, new(.5f), n.Has("level") ? At(at.X, at.Y) - n.Num("level") : n.Num("sink"));

    /// <summary>
    /// Sets things at equal distances along a curve, each turned to face along it. step must be
    /// above 0, or the inner loop would not end.
    /// </summary>
    void Line(Statement n)
    {
        var curve = Curve(n);
        float step = n.Num("step", 2), gone = 0;
        for (int i = 0; i + 1 < curve.Count; i++)
        {
            var d = curve[i + 1] - curve[i];
            for (; gone < d.Length(); gone += step)
            {
                var p = curve[i] + Vector2.Normalize(d) * gone;
                Add(n.Word(0), p, MathF.Atan2(d.X, d.Y) / Maths.Rad + n.Num("yaw"), n.Num("size", 1), 1, new(.5f));
            }
            // Carries the remainder into the next section, so that spacing doesn't restart at each
            // point. With step 2 and sections of 1.5, the first thing stands at 0 and the next at
            // .5 in the second section, which is 2 along the curve.
            gone -= d.Length();
        }
    }

    /// <summary>
    /// scatter MODEL,MODEL count= size=from,to slope=least upright on=paint off=paint near=x,z,r apart=d: scattered at random, always the
    /// same for one seed.
    /// </summary>
    void Scatter(Statement n)
    {
        // The order and number of draws from this generator are part of the result: one more or
        // one less moves everything that the statement scatters after it.
        var random = new Random(n.Int("seed", 1) * 31 + n.Word(0).Length);
        var models = n.Word(0).Split(',');
        var size = n.Has("size") ? n.List("size") : [.85f, 1.2f];
        var near = n.List("near");
        float apart = n.Num("apart"),
            slope = n.Num("slope", .88f),
            steepest = n.Num("steepest", 1),
            clump = n.Num("clump"),
            from = n.Num("above", -999),
            to = n.Num("below", 999),
            sink = n.Num("sink");
        int count = n.Int("count", 10), on = n.Int("on", -1), off = n.Int("off", -1);
        bool ground = n.Has("ground"), floats = n.Has("floats");
        int seed = n.Int("seed");
        var taken = apart > 0 ? new List<Vector2>() : null;
        // Gives up after 30 tries per thing, so crowded or steep ground may get fewer than count.
        for (int i = 0, tries = 0; i < count && tries < count * 30; tries++)
        {
            float R() => (float)random.NextDouble();
            var p =
                near.Length == 3
                    ? new Vector2(near[0], near[1])
                        + Vector2.Transform(Vector2.UnitX, Matrix3x2.CreateRotation(R() * 6.283f)) * MathF.Sqrt(R()) * near[2]
                : (new Vector2(R(), R()) - new Vector2(.5f)) * (Size - 6);
            if (MathF.Abs(p.X) > Size / 2 - 2 || MathF.Abs(p.Y) > Size / 2 - 2) continue;
            // The index of the nearest corner, by rounding.
            int c = (int)(p.Y + Size / 2 + .5f) * Row + (int)(p.X + Size / 2 + .5f);
            float h = At(p.X, p.Y), up = Normal(p.X, p.Y).Y;
            // Unless above is given, things keep at least .1 over the water. With it they may
            // stand up to 9 below the surface, as water plants do.
            if (up < slope || up > steepest || h < from || h > to || h < WaterLevel + (from < -900 ? .1f : -9)) continue;
            if (on >= 0 && Weight(c, on) < .6f || off >= 0 && Touches(p, off, apart * .5f)) continue;
            if (clump > 0 && Maths.Fractal(p.X * .07f + 70, p.Y * .07f + 70, 2, seed) < clump) continue;
            // A distance of apart marks something large; small things such as grass may grow at
            // marks.
            if (apart > 0 && Marks.Exists(m => (m.At - p).Length() < m.Radius + Room)) continue;
            if (_taken[c] || apart > 0 && Blocks.Exists(b => (b.At - p).Length() < b.Radius + apart * .5f)) continue;
            // The last check, so that just the spots really used are remembered.
            if (taken != null) { if (taken.Exists(t => (t - p).Length() < apart)) continue; taken.Add(p); }
            var tint = ground ? GroundTint(p, c) : new Vector3(.5f) * (Vector3.One + (R() - .5f) * new Vector3(.16f, .10f, .16f));
            Add(
                models[random.Next(models.Length)],
                p,
                R() * 360,
                Maths.Lerp(size[0], size[1], R()),
                .9f + R() * .2f,
                tint,
                floats ? h - WaterLevel : sink
            );
            i++;
        }
    }

    float Weight(int corner, int paint) => paint == 0 ? 1 - Paint[corner].X - Paint[corner].Y - Paint[corner].Z : Paint[corner][paint - 1];

    /// <summary>Whether something with this reach would stand on a paint, or hang over it like the branches of a tree.</summary>
    bool Touches(Vector2 at, int paint, float reach)
    {
        // Checks the middle and, if there is a reach, eight points around it. Points beyond the
        // edge count as the nearest corner.
        for (int i = 0; i <= (reach > 0 ? 8 : 0); i++)
        {
            var p = i == 0 ? at : at + new Vector2(MathF.Cos(i * MathF.PI / 4), MathF.Sin(i * MathF.PI / 4)) * reach;
            int x = Math.Clamp((int)(p.X + Size / 2 + .5f), 0, Size), z = Math.Clamp((int)(p.Y + Size / 2 + .5f), 0, Size);
            if (Weight(z * Row + x, paint) > .12f) return true;
        }
        return false;
    }

    /// <summary>Grass takes the colour of the ground below it, so that its base blends in.</summary>
    Vector3 GroundTint(Vector2 p, int corner)
    {
        float k = Maths.Step(.32f, .68f, Maths.Cloudy(p * .11f) * .6f + Maths.Cloudy(p * .55f + new Vector2(3.1f)) * .4f);
        var paint = Paint[corner];
        // A material needs more than half the share to set the color; without such a one, material
        // 0 does.
        int m = paint.X > .5f ? 2 : paint.Y > .5f ? 4 : paint.Z > .5f ? 6 : 0;
        var c = Vector4.Lerp(Paints[m], Paints[m + 1], k);
        // Back from linear light to screen values, then halved, because .5 is the plain tint that
        // put and row use.
        static float Screen(float f) => MathF.Pow(f, 1 / 2.2f) * .5f;
        return new(Screen(c.X), Screen(c.Y), Screen(c.Z));
    }

    public float Open(int corner) => _open[corner];
}
