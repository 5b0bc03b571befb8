namespace Engine.Art;

/// <summary>Joins the solids of a model into one vertex list: normals, bone weights and contact shadows.</summary>
static class MeshMaker
{
    public static Mesh Make(Model model, List<(Solid Solid, int[] Bones, float Sway, int Layer)> pieces)
    {
        var rig = model.Rig;
        var vertices = new List<MeshVertex>();
        var spread = new List<Vector3>();
        var casts = new List<bool>();
        var indices = new List<ushort>();
        foreach (var (solid, bones, sway, layer) in pieces)
        {
            var normals = solid.Normals();
            var worn = solid.Edges();
            var apart = rig.ApartFor(bones[0]);
            // Rivets, noses and painted features are too small to shade what is around them.
            bool large = layer == 0 && (solid.Points.Aggregate(Vector3.Max) - solid.Points.Aggregate(Vector3.Min)).Length() > .08f;
            var known = new Dictionary<(int, uint, Paint), ushort>();
            for (int i = 0; i < solid.Corners.Count; i++)
            {
                var (point, paint) = solid.Corners[i];
                uint normal = MeshVertex.PackNormal(normals[i]);
                if (!known.TryGetValue((point, normal, paint), out var index))
                {
                    if (vertices.Count > 65000) throw new InvalidOperationException($"{model.Name} has more than 65000 vertices");
                    known[(point, normal, paint)] = index = (ushort)vertices.Count;
                    var p = solid.Points[point];
                    var (b, w) = Weights(rig, bones, p);
                    paint = paint.Shade(1 + Math.Clamp(worn[point], -.10f, .16f));
                    // Shades may go over 1 (a slot colour made lighter), so colours are stored at half strength.
                    static byte Half(float f) => (byte)Math.Clamp(f * 127.5f + .5f, 0, 255);
                    vertices.Add(new MeshVertex
                    {
                        Position = p,
                        Normal = normal,
                        R = Half(paint.Rgb.X),
                        G = Half(paint.Rgb.Y),
                        B = Half(paint.Rgb.Z),
                        Shade = 255,
                        Slot = (byte)(paint.Slot | Math.Min(layer, 15) << 4),
                        Gloss = paint.Gloss,
                        Glow = paint.Glow,
                        Sway = (byte)Math.Clamp(sway * 255 * (sway > 0 ? Maths.Clamp01(p.Y * .5f) : 1), 0, 255),
                        Bones = b,
                        Weights = w,
                    });
                    spread.Add(p + apart); casts.Add(large);
                }
                indices.Add(index);
            }
            if (solid.Soft || solid.Flat)
                for (int i = indices.Count - solid.Corners.Count, end = indices.Count; i < end; i += 3) { indices.Add(indices[i]); indices.Add(indices[i + 2]); indices.Add(indices[i + 1]); }
        }
        if (vertices.Count == 0) return new([], []);
        var mesh = new Mesh([.. vertices], [.. indices])
        {
            Low = vertices.Aggregate(new Vector3(9999), (a, v) => Vector3.Min(a, v.Position)),
            High = vertices.Aggregate(new Vector3(-9999), (a, v) => Vector3.Max(a, v.Position)),
        };
        ContactShadow.Paint(mesh, spread, casts);
        return mesh;
    }

    static (uint, uint) Weights(Rig rig, int[] bones, Vector3 p)
    {
        if (bones.Length == 1) return ((uint)bones[0], 255);
        Span<float> w = stackalloc float[bones.Length];
        for (int i = 0; i < bones.Length; i++) { float d = rig.DistanceTo(bones[i], p) + .012f; w[i] = 1 / (d * d * d); }
        uint ids = 0, packed = 0, left = 255;
        float sum = 0;
        Span<int> best = [-1, -1, -1];
        for (int k = 0; k < 3; k++)
        {
            for (int i = 0; i < w.Length; i++) if (!best[..k].Contains(i) && (best[k] < 0 || w[i] > w[best[k]])) best[k] = i;
            if (best[k] >= 0) sum += w[best[k]];
        }
        for (int k = 2; k >= 0; k--)
        {
            if (best[k] < 0) continue;
            uint share = k == 0 ? left : (uint)(w[best[k]] / sum * 255);
            left -= share;
            ids |= (uint)bones[best[k]] << 8 * k;
            packed |= share << 8 * k;
        }
        return (ids, packed);
    }
}

/// <summary>Darkens creases and places that other parts cover. Rays run through a coarse grid of the model, which takes a few milliseconds.</summary>
static class ContactShadow
{
    const int Cells = 56, Rays = 14;
    static readonly Vector3[] Directions = Enumerable.Range(0, Rays).Select(i =>
    {
        float y = 1 - 2 * (i + .5f) / Rays, a = i * 2.399963f, r = MathF.Sqrt(1 - y * y);
        return new Vector3(r * MathF.Cos(a), y, r * MathF.Sin(a));
    }).ToArray();

    public static void Paint(Mesh m, List<Vector3> points, List<bool> casts)
    {
        var v = m.Vertices;
        Vector3 low = new(9999), high = new(-9999);
        foreach (var p in points) { low = Vector3.Min(low, p); high = Vector3.Max(high, p); }
        var size = high - low;
        float cell = MathF.Max(size.X, MathF.Max(size.Y, size.Z)) / (Cells - 4);
        if (cell <= 0) return;
        low -= new Vector3(cell * 2);
        var full = new bool[Cells * Cells * Cells];
        int At(Vector3 p)
        {
            var q = (p - low) / cell;
            int x = (int)q.X, y = (int)q.Y, z = (int)q.Z;
            return x < 0 || y < 0 || z < 0 || x >= Cells || y >= Cells || z >= Cells ? -1 : (y * Cells + z) * Cells + x;
        }
        for (int i = 0; i < m.Indices.Length; i += 3)
        {
            if (!casts[m.Indices[i]]) continue;
            Vector3 a = points[m.Indices[i]], b = points[m.Indices[i + 1]], c = points[m.Indices[i + 2]];
            int steps = Math.Clamp((int)(MathF.Max((b - a).Length(), (c - a).Length()) / cell) + 1, 1, 40);
            for (int s = 0; s <= steps; s++) for (int t = 0; t <= steps - s; t++)
            {
                int at = At(a + (b - a) * s / steps + (c - a) * t / steps);
                if (at >= 0) full[at] = true;
            }
        }
        for (int i = 0; i < v.Length; i++)
        {
            uint packed = v[i].Normal;
            static float U(uint bits) => ((int)(bits << 22) >> 22) / 511f;
            var n = new Vector3(U(packed), U(packed >> 10), U(packed >> 20));
            float dark = 0, all = 0;
            foreach (var d in Directions)
            {
                float facing = Vector3.Dot(d, n);
                if (facing < .15f) continue;
                all += facing;
                var p = points[i] + n * cell * 1.6f;
                for (int s = 0; s < 7; s++)
                {
                    p += d * cell * 1.1f;
                    if (p.Y < 0 && low.Y > -cell * 4) { dark += facing * (1 - s / 7f) * .7f; break; }
                    int at = At(p);
                    if (at >= 0 && full[at]) { dark += facing * (1 - s / 8f); break; }
                }
            }
            float open = all > 0 ? 1 - dark / all : 1;
            v[i].Shade = (byte)(255 * Math.Clamp(.25f + .75f * MathF.Pow(open, 1.1f) * 1.12f, 0, 1));
        }
    }
}
