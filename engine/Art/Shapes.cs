namespace Engine.Art;

/// <summary>Makes the solids that model files are composed of. Each maker reads its own settings from the statement.</summary>
public static partial class Shapes
{
    /// <summary>Looks paint up by name; t runs from 0 at the start of a shape to 1 at its end.</summary>
    public delegate Paint Ramp(float t);

    public static Solid Make(Statement n, Func<string, Ramp> paint, float detail)
    {
        var ramp = paint(n.Text("color", "body"));
        var solid = n.Verb switch
        {
            "ball" => Ball(n, ramp, detail),
            "box" => Box(n, ramp),
            "loft" => Loft(n, ramp, paint, detail),
            "tube" => Tube(n, ramp, detail),
            "locks" => Locks(n, ramp, detail),
            "plate" => Plate(n, ramp, detail),
            "leaves" => Leaves(n, ramp, detail),
            _ => throw n.Fault($"there is no shape \"{n.Verb}\""),
        };
        solid.Crease = n.Num("crease", solid.Crease);
        solid.Flat = n.Has("flatlit");
        if (n.Has("cut")) Chisel(solid, n.Int("cut"), n.Int("seed"), n.Num("depth", .25f));
        if (n.Has("rough")) Roughen(solid, n.Num("rough"), n.Num("grain", 3), n.Int("seed"));
        return solid;
    }

    /// <summary>How far a mesh may stray from the true curve. World quality has to hold from some metres away, the close-up from one.</summary>
    static float Slack(float detail) => .0036f / (detail * detail);

    /// <summary>As many sides as a round part of this radius needs. A small sides= (a square post) is taken as it is.</summary>
    static int Sides(Statement n, float radius, float detail)
    {
        if (n.Has("sides")) return n.Int("sides") < 9 ? n.Int("sides") : Math.Max(8, (int)(n.Int("sides") * (.5f + detail * .25f)));
        float slack = Slack(detail) * MathF.Max(1, radius / .3f);
        return Math.Clamp(
            (int)MathF.Round(MathF.PI / MathF.Sqrt(2 * slack / MathF.Max(radius, .001f)) / 2) * 2,
            6,
            detail > 1.5f ? 32 : 20
        );
    }

    /// <summary>Point on a rounded outline: q 1 diamond, 2 ellipse, 4 and more a box with round corners.</summary>
    static (float X, float Z) Outline(float angle, float q)
    {
        float s = MathF.Sin(angle), c = MathF.Cos(angle);
        if (q == 2) return (s, c);
        return (MathF.CopySign(MathF.Pow(MathF.Abs(s), 2 / q), s), MathF.CopySign(MathF.Pow(MathF.Abs(c), 2 / q), c));
    }

    /// <summary>ball size=w,h,d q=roundness taper=top width: spheres, eggs, cushions and rounded boxes.</summary>
    static Solid Ball(Statement n, Ramp ramp, float detail)
    {
        var size = n.Vec("size", Vector3.One) / 2;
        float q = n.Num("q", 2), taper = n.Num("taper", 1);
        int sides = Sides(n, MathF.Max(size.X, MathF.Max(size.Y, size.Z)), detail), rings = Math.Max(4, sides * 5 / 8);
        var s = new Solid { Crease = 70 };
        var all = new List<Vector3[]>();
        for (int i = 0; i <= rings; i++)
        {
            var (r, y) = Outline(MathF.PI * (1 - (float)i / rings), q);
            float w = Maths.Lerp(1, taper, (y + 1) / 2);
            all.Add(Enumerable.Range(0, sides).Select(k =>
            {
                var (x, z) = Outline(2 * MathF.PI * k / sides, q);
                return new Vector3(x * MathF.Max(r, 0) * w, y, z * MathF.Max(r, 0) * w) * size;
            }).ToArray());
        }
        s.Skin(all, true, (i, _) => ramp((float)i / rings));
        return s;
    }

    /// <summary>box size=w,h,d bevel=b taper=x,z (size of the top): planks, bricks, crates. Bevels catch the light, so they are painted a little lighter.</summary>
    static Solid Box(Statement n, Ramp ramp)
    {
        var size = n.Vec("size", Vector3.One) / 2;
        var top = n.Vec("taper", Vector3.One);
        if (n.List("taper").Length == 2) top = new Vector3(n.List("taper")[0], 1, n.List("taper")[1]);
        float b = MathF.Min(
            n.Num("bevel", MathF.Min(size.X, MathF.Min(size.Y, size.Z)) * .25f),
            MathF.Min(size.X, MathF.Min(size.Y, size.Z)) * .9f
        );
        var s = new Solid { Crease = 50 };
        int[,,,] id = new int[2, 2, 2, 3];
        for (int x = 0; x < 2; x++) for (int y = 0; y < 2; y++) for (int z = 0; z < 2; z++) for (int axis = 0; axis < 3; axis++)
        {
            var p = new Vector3(x * 2 - 1, y * 2 - 1, z * 2 - 1) * (size - new Vector3(b));
            if (axis == 0) p.X += (x * 2 - 1) * b; else if (axis == 1) p.Y += (y * 2 - 1) * b; else p.Z += (z * 2 - 1) * b;
            float t = p.Y / size.Y / 2 + .5f;
            id[x, y, z, axis] = s.Add(new Vector3(p.X * Maths.Lerp(1, top.X, t), p.Y, p.Z * Maths.Lerp(1, top.Z, t)));
        }
        Paint At(int i, float light) => ramp(s.Points[i].Y / size.Y / 2 + .5f).Shade(light);
        void Face(int a, int b2, int c, int d, float light) => s.Quad(a, b2, c, d, At(a, light), At(b2, light), At(c, light), At(d, light));
        const float edge = 1.14f;
        for (int i = 0; i < 2; i++)
        {
            Face(id[i, 0, 0, 0], id[i, 1, 0, 0], id[i, 1, 1, 0], id[i, 0, 1, 0], 1);
            Face(id[0, i, 0, 1], id[1, i, 0, 1], id[1, i, 1, 1], id[0, i, 1, 1], 1);
            Face(id[0, 0, i, 2], id[1, 0, i, 2], id[1, 1, i, 2], id[0, 1, i, 2], 1);
            for (int j = 0; j < 2; j++)
            {
                Face(id[i, j, 0, 0], id[i, j, 1, 0], id[i, j, 1, 1], id[i, j, 0, 1], edge);
                Face(id[i, 0, j, 0], id[i, 1, j, 0], id[i, 1, j, 2], id[i, 0, j, 2], edge);
                Face(id[0, i, j, 1], id[1, i, j, 1], id[1, i, j, 2], id[0, i, j, 2], edge);
                for (int k = 0; k < 2; k++)
                    s.Tri(
                        id[i, j, k, 0],
                        id[i, j, k, 1],
                        id[i, j, k, 2],
                        At(id[i, j, k, 0], edge),
                        At(id[i, j, k, 1], edge),
                        At(id[i, j, k, 2], edge)
                    );
            }
        }
        s.Face(p => p); // box faces have no common direction
        return s;
    }

    /// <summary>Cuts a shape with random planes: hewn stone, crystals, ice.</summary>
    static void Chisel(Solid s, int cuts, int seed, float depth)
    {
        var random = new Random(seed * 7919 + 13);
        float Wild() => (float)random.NextDouble() * 2 - 1;
        for (int i = 0; i < cuts; i++)
        {
            var normal = Vector3.Normalize(new Vector3(Wild(), Wild() * .8f, Wild()));
            float far = s.Points.Max(p => Vector3.Dot(p, normal));
            float limit = far * (1 - depth * (.35f + .65f * (float)random.NextDouble()));
            s.Move(p => { float over = Vector3.Dot(p, normal) - limit; return over > 0 ? p - normal * over : p; });
        }
    }

    static void Roughen(Solid s, float amount, float grain, int seed) => s.Move(p => p + new Vector3(
        Maths.Noise(p.Y * grain + 9, p.Z * grain, seed) - .5f,
        Maths.Noise(p.X * grain + 5, p.Z * grain, seed + 1) - .5f,
        Maths.Noise(p.X * grain, p.Y * grain + 7, seed + 2) - .5f
    )
        * 2
        * amount
);

    /// <summary>
    /// Inserts rows where the smooth curve through the given ones needs them. Also returns the row from which each new one comes.
    /// </summary>
    static (List<float[]> Rows, List<int> Source) Resample(List<float[]> rows, float slack, bool byFirst)
    {
        var result = new List<float[]>();
        var source = new List<int>();
        float Gap(int a, int b) => byFirst
            ? MathF.Max(MathF.Abs(rows[a][0] - rows[b][0]) + MathF.Abs(rows[a][1] - rows[b][1]) * .5f, 1e-4f)
            : MathF.Max(new Vector3(rows[a][0] - rows[b][0], rows[a][1] - rows[b][1], rows[a][2] - rows[b][2]).Length(), 1e-4f);
        for (int i = 0; i + 1 < rows.Count; i++)
        {
            float gap = Gap(i, i + 1);
            float[] At(float t)
            {
                float t2 = t * t, t3 = t2 * t;
                var row = new float[rows[i].Length];
                for (int c = 0; c < row.Length; c++)
                {
                    float a = rows[i][c], b = rows[i + 1][c];
                    float ta = i > 0 ? (b - rows[i - 1][c]) / (gap + Gap(i - 1, i)) * gap : b - a;
                    float tb = i + 2 < rows.Count ? (rows[i + 2][c] - a) / (gap + Gap(i + 1, i + 2)) * gap : b - a;
                    row[c] = a * (2 * t3 - 3 * t2 + 1) + ta * (t3 - 2 * t2 + t) + b * (3 * t2 - 2 * t3) + tb * (t3 - t2);
                }
                return row;
            }
            float stray = 0;
            foreach (float t in new[] { .25f, .5f, .75f })
            {
                var r = At(t);
                for (int c = 0; c < r.Length; c++)
                    stray = MathF.Max(
                        stray,
                        MathF.Abs(r[c] - Maths.Lerp(rows[i][c], rows[i + 1][c], t)) * (byFirst && c is 1 or 2 ? .5f : 1)
                    );
            }
            int steps = Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(stray / slack)), 1, 6);
            for (int k = 0; k < steps; k++) { result.Add(At((float)k / steps)); source.Add(i); }
        }
        result.Add(rows[^1]); source.Add(Math.Max(0, rows.Count - 2));
        return (result, source);
    }
}
