namespace Engine.Art;

// Shapes along a curve: limbs, horns, tails, ropes and hair.
public static partial class Shapes
{
    /// <summary>
    /// tube: rows "x y z radius" along a curve: limbs, horns, tails, ropes, locks of hair. Ends are round, or pointed where the radius is
    /// 0. flat=.4 flattens it; from=x,y,z is the centre that the flat side faces (a lock lies on the head).
    /// </summary>
    static Solid Tube(Statement n, Ramp ramp, float detail)
    {
        var rows = n.Rows.Select(r => r.Numbers() is { Length: >= 4 } v ? v[..4] : throw r.Fault("a tube row is x y z radius")).ToList();
        if (rows.Count < 2) throw n.Fault("a tube needs two rows");
        var s = new Solid();
        Bend(s, rows, n, ramp, detail);
        return s;
    }

    /// <summary>
    /// locks: hair between two guides. Rows are "angle y distance radius" around the head (0 front, 90 right, 180 back); the first half of
    /// the rows is the first lock, the second half the last one, count= locks are laid between them, wild= makes them uneven.
    /// With xyz=1 the rows are plain "x y z radius" (hair combed straight back).
    /// </summary>
    static Solid Locks(Statement n, Ramp ramp, float detail)
    {
        var rows = n
            .Rows.Select(r => r.Numbers() is { Length: >= 4 } v ? v : throw r.Fault("a lock row is angle y distance radius"))
            .ToList();
        int count = n.Int("count", 1), half = count == 1 ? rows.Count : rows.Count / 2;
        float wild = n.Num("wild");
        bool plain = n.Has("xyz");
        var random = new Random(n.Int("seed", 5));
        float Wild() => ((float)random.NextDouble() * 2 - 1) * wild;
        var s = new Solid();
        for (int i = 0; i < count; i++)
        {
            float t = count == 1 ? 0 : (float)i / (count - 1), lean = Wild() * 25, longer = 1 + Wild(), wider = 1 + Wild() * .6f;
            var path = new List<float[]>();
            for (int k = 0; k < half; k++)
            {
                float[] a = rows[k], b = count == 1 ? a : rows[half + k];
                float angle = (Maths.Lerp(a[0], b[0], t) + lean * k / half) * Maths.Rad, far = Maths.Lerp(a[2], b[2], t);
                float top = Maths.Lerp(rows[0][1], rows[count == 1 ? 0 : half][1], t);
                float y = top + (Maths.Lerp(a[1], b[1], t) - top) * longer, r = Maths.Lerp(a[3], b[3], t) * wider;
                if (plain)
                    path.Add([Maths.Lerp(a[0], b[0], t) + lean * .001f * k, y, Maths.Lerp(a[2], b[2], t) * (k == 0 ? 1 : longer), r]);
                else path.Add([MathF.Sin(angle) * far, y, MathF.Cos(angle) * far, r]);
            }
            Bend(s, path, n, ramp, detail);
        }
        return s;
    }

    static void Bend(Solid s, List<float[]> rows, Statement n, Ramp ramp, float detail)
    {
        var (path, _) = Resample(rows, n.Int("smooth", 1) == 0 ? 9 : Slack(detail) * 1.3f, false);
        int sides = Sides(n, rows.Max(r => r[3]), detail);
        float flat = n.Num("flat", 1), q = n.Num("q", 2), spin = n.Num("spin") * Maths.Rad;
        s.Crease = q < 1.6f ? 35 : 65;
        var points = path.Select(r => new Vector3(r[0], r[1], r[2])).ToList();
        Vector3 Tangent(int i) =>
            Vector3.Normalize(points[Math.Min(i + 1, points.Count - 1)] - points[Math.Max(i - 1, 0)] + new Vector3(1e-7f, 0, 0));
        var normal = Vector3.Zero;
        var all = new List<Vector3[]>();

        Vector3[] Ring(Vector3 centre, Vector3 t, Vector3 up, float r)
        {
            var side = Vector3.Cross(up, t);
            return Enumerable.Range(0, sides).Select(k =>
            {
                var (x, z) = Outline(spin + 2 * MathF.PI * k / sides, q);
                return centre + (side * x + up * z * flat) * r;
            }).ToArray();
        }

        for (int i = 0; i < points.Count; i++)
        {
            var t = Tangent(i);
            var wish =
                n.Has("from") ? points[i] - n.Vec("from")
                : i == 0 ? n.Vec("up", MathF.Abs(t.Z) > .8f ? Vector3.UnitY : Vector3.UnitZ)
                : normal;
            normal = Vector3.Normalize(wish - t * Vector3.Dot(wish, t));
            float r = MathF.Max(path[i][3], 0);
            void Round(float sign, float first, float second)
            {
                if (r > 1e-4f)
                    foreach (float a in new[] { first * Maths.Rad, second * Maths.Rad })
                        all.Add(Ring(points[i] + t * (sign * r * flat * MathF.Sin(a)), t, normal, r * MathF.Cos(a)));
            }
            if (i == 0) Round(-1, 80, 45);
            all.Add(Ring(points[i], t, normal, r));
            if (i == points.Count - 1) Round(1, 45, 80);
        }
        var id = s.Skin(all, true, (i, _) => ramp((float)i / (all.Count - 1)));
        s.Fan(id[0], true, _ => ramp(0));
        s.Fan(id[^1], false, _ => ramp(1));
    }
}
