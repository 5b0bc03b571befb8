namespace Engine.Art;

/// <summary>
/// A shape while it is being built: points, and triangles whose corners carry the paint. Which way the triangles face is decided at the end
/// from the enclosed volume, so makers need not care.
/// </summary>
public sealed class Solid
{
    public readonly List<Vector3> Points = [];
    public readonly List<(int Point, Paint Paint)> Corners = [];
    /// <summary>Faces that meet at a sharper angle than this keep a visible edge.</summary>
    public float Crease = 55;
    /// <summary>Loose leaves: lit like one ball and seen from both sides.</summary>
    public bool Soft;
    /// <summary>Grass: lit like the ground it stands on, seen from both sides.</summary>
    public bool Flat;

    public int Add(Vector3 p) { Points.Add(p); return Points.Count - 1; }

    public void Tri(int a, int b, int c, Paint pa, Paint pb, Paint pc)
    {
        Corners.Add((a, pa)); Corners.Add((b, pb)); Corners.Add((c, pc));
    }

    public void Quad(int a, int b, int c, int d, Paint pa, Paint pb, Paint pc, Paint pd)
    {
        Tri(a, b, c, pa, pb, pc); Tri(a, c, d, pa, pc, pd);
    }

    /// <summary>Stretches a surface over rings of equally many points.</summary>
    public int[][] Skin(IReadOnlyList<Vector3[]> rings, bool closed, Func<int, int, Paint> paint)
    {
        var id = rings.Select(r => r.Select(Add).ToArray()).ToArray();
        for (int i = 0; i + 1 < id.Length; i++) Band(id[i], id[i + 1], closed, k => paint(i, k), k => paint(i + 1, k));
        return id;
    }

    public void Band(int[] a, int[] b, bool closed, Func<int, Paint> pa, Func<int, Paint> pb)
    {
        int n = a.Length;
        for (int k = 0; k < (closed ? n : n - 1); k++)
        {
            int l = (k + 1) % n;
            Quad(a[k], a[l], b[l], b[k], pa(k), pa(l), pb(l), pb(k));
        }
    }

    public void Fan(int[] ring, bool turned, Func<int, Paint> paint)
    {
        var mid = Vector3.Zero;
        foreach (var i in ring) mid += Points[i];
        int c = Add(mid / ring.Length);
        for (int k = 0; k < ring.Length; k++)
        {
            int l = (k + 1) % ring.Length;
            if (turned) Tri(c, ring[l], ring[k], paint(k), paint(l), paint(k));
            else Tri(c, ring[k], ring[l], paint(k), paint(k), paint(l));
        }
    }

    public void Move(Func<Vector3, Vector3> f)
    {
        for (int i = 0; i < Points.Count; i++) Points[i] = f(Points[i]);
    }

    public Solid Copy()
    {
        var s = new Solid { Crease = Crease, Soft = Soft, Flat = Flat };
        s.Points.AddRange(Points); s.Corners.AddRange(Corners);
        return s;
    }

    /// <summary>The same shape for the other side of the body.</summary>
    public Solid Twin()
    {
        var s = Copy();
        s.Move(p => p with { X = -p.X });
        for (int i = 0; i < s.Corners.Count; i += 3) (s.Corners[i + 1], s.Corners[i + 2]) = (s.Corners[i + 2], s.Corners[i + 1]);
        return s;
    }

    /// <summary>Makes a part a little lighter at its top, as if painted by hand.</summary>
    public void ShadeByHeight(float bottom, float top)
    {
        float low = Points.Min(p => p.Y), span = MathF.Max(Points.Max(p => p.Y) - low, 1e-4f);
        for (int i = 0; i < Corners.Count; i++)
            Corners[i] = (Corners[i].Point, Corners[i].Paint.Shade(Maths.Lerp(bottom, top, (Points[Corners[i].Point].Y - low) / span)));
    }

    /// <summary>Makes each triangle face a direction, which may depend on where it is.</summary>
    public void Face(Func<Vector3, Vector3> outwards)
    {
        for (int i = 0; i < Corners.Count; i += 3)
        {
            Vector3 a = Points[Corners[i].Point], b = Points[Corners[i + 1].Point], c = Points[Corners[i + 2].Point];
            if (Vector3.Dot(Vector3.Cross(b - a, c - a), outwards((a + b + c) / 3)) < 0)
                (Corners[i + 1], Corners[i + 2]) = (Corners[i + 2], Corners[i + 1]);
        }
    }

    /// <summary>Merges equal points, drops empty triangles and turns a closed surface outwards.</summary>
    public void Finish(bool closed = true)
    {
        var map = new int[Points.Count];
        var seen = new Dictionary<(int, int, int), int>(Points.Count);
        for (int i = 0; i < Points.Count; i++)
        {
            var p = Points[i];
            var key = ((int)MathF.Round(p.X * 2e4f), (int)MathF.Round(p.Y * 2e4f), (int)MathF.Round(p.Z * 2e4f));
            if (!seen.TryGetValue(key, out map[i])) seen[key] = map[i] = i;
        }
        float volume = 0;
        int w = 0;
        for (int i = 0; i < Corners.Count; i += 3)
        {
            int a = map[Corners[i].Point], b = map[Corners[i + 1].Point], c = map[Corners[i + 2].Point];
            if (a == b || b == c || c == a) continue;
            volume += Vector3.Dot(Points[a], Vector3.Cross(Points[b], Points[c]));
            Corners[w++] = (a, Corners[i].Paint); Corners[w++] = (b, Corners[i + 1].Paint); Corners[w++] = (c, Corners[i + 2].Paint);
        }
        Corners.RemoveRange(w, Corners.Count - w);
        if (closed && !Soft && !Flat && volume < 0)
            for (int i = 0; i < w; i += 3) (Corners[i + 1], Corners[i + 2]) = (Corners[i + 2], Corners[i + 1]);
    }

    /// <summary>One normal per corner. Faces that meet at less than the crease angle are smoothed together, large faces count more.</summary>
    public Vector3[] Normals()
    {
        if (Flat) return Enumerable.Repeat(Vector3.UnitY, Corners.Count).ToArray();
        if (Soft)
        {
            var mid = Points.Aggregate(Vector3.Zero, (a, b) => a + b) / Points.Count;
            return Corners.Select(c => Vector3.Normalize(Points[c.Point] - mid)).ToArray();
        }
        int faces = Corners.Count / 3;
        var area = new Vector3[faces];
        var unit = new Vector3[faces];
        var first = new int[Points.Count];
        var next = new int[Corners.Count];
        Array.Fill(first, -1);
        for (int f = 0; f < faces; f++)
        {
            Vector3 a = Points[Corners[f * 3].Point], b = Points[Corners[f * 3 + 1].Point], c = Points[Corners[f * 3 + 2].Point];
            area[f] = Vector3.Cross(b - a, c - a);
            float len = area[f].Length();
            unit[f] = len > 1e-12f ? area[f] / len : Vector3.UnitY;
            for (int k = 0; k < 3; k++) { int p = Corners[f * 3 + k].Point; next[f * 3 + k] = first[p]; first[p] = f * 3 + k; }
        }
        float limit = MathF.Cos(Crease * Maths.Rad);
        var result = new Vector3[Corners.Count];
        for (int i = 0; i < Corners.Count; i++)
        {
            var sum = Vector3.Zero;
            for (int c = first[Corners[i].Point]; c >= 0; c = next[c])
                if (Vector3.Dot(unit[c / 3], unit[i / 3]) >= limit)
                    sum += area[c / 3];
            float len = sum.Length();
            result[i] = len > 1e-12f ? sum / len : unit[i / 3];
        }
        return result;
    }

    /// <summary>
    /// How far each point sticks out of (+) or lies below (-) its neighbours. Edges are painted lighter and hollows darker.
    /// </summary>
    public float[] Edges()
    {
        var result = new float[Points.Count];
        if (Soft || Flat) return result;
        var sum = new Vector3[Points.Count];
        var normal = new Vector3[Points.Count];
        var length = new float[Points.Count];
        var count = new int[Points.Count];
        for (int i = 0; i < Corners.Count; i += 3)
        {
            int a = Corners[i].Point, b = Corners[i + 1].Point, c = Corners[i + 2].Point;
            var n = Vector3.Cross(Points[b] - Points[a], Points[c] - Points[a]);
            n /= MathF.Max(n.Length(), 1e-9f);
            foreach (var (p, q) in new[] { (a, b), (b, c), (c, a) })
            {
                float d = (Points[q] - Points[p]).Length();
                sum[p] += Points[q]; sum[q] += Points[p]; length[p] += d; length[q] += d; count[p]++; count[q]++;
                normal[p] += n;
            }
        }
        for (int i = 0; i < result.Length; i++)
            if (count[i] > 0 && length[i] > 0)
                result[i] =
                    Vector3.Dot(Points[i] - sum[i] / count[i], Vector3.Normalize(normal[i] + new Vector3(0, 1e-7f, 0)))
                        / (length[i] / count[i])
                        * .55f
                    - .05f;
        return result;
    }
}
