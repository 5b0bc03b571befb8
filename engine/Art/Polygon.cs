/*
 * Measures, insets and triangulates flat outlines, given as corner lists whose last corner joins
 * the first. The signs assume counter-clockwise order with x to the right and y up: only then is
 * Area positive and does Inset move inwards. The methods share no state and leave the given list
 * unchanged.
 */
namespace Engine.Art;

public static class Polygon
{
    /// <summary>
    /// Sums the cross products of neighbouring corners; clockwise outlines give a negative area.
    /// </summary>
    public static float Area(List<Vector2> p)
    {
        float sum = 0;
        for (int i = 0; i < p.Count; i++) { var (a, b) = (p[i], p[(i + 1) % p.Count]); sum += a.X * b.Y - b.X * a.Y; }
        return sum / 2;
    }

    /// <summary>Whether every corner can be joined to a point without leaving the outline.</summary>
    public static bool SeesAll(List<Vector2> p, Vector2 from)
    {
        for (int i = 0; i < p.Count; i++)
        {
            Vector2 a = p[i] - from,
                b = p[(i + 1) % p.Count] - from;
            // The point must lie strictly left of each edge, so one on an edge fails, as does a
            // clockwise outline.
            if (a.X * b.Y - a.Y * b.X <= 0)
                return false;
        }
        return true;
    }

    /// <summary>
    /// Moves each corner along the average normal of its two edges. Neighbouring corners must
    /// differ, or an edge has no direction.
    /// </summary>
    public static List<Vector2> Inset(List<Vector2> p, float by)
    {
        var result = new List<Vector2>();
        for (int i = 0; i < p.Count; i++)
        {
            Vector2 a = p[(i + p.Count - 1) % p.Count], b = p[i], c = p[(i + 1) % p.Count];
            Vector2 u = Vector2.Normalize(b - a), v = Vector2.Normalize(c - b), n = new Vector2(-u.Y - v.Y, u.X + v.X);
            float len = n.Length();
            // Where the outline doubles back the two normals cancel out, so the first edge's
            // normal is used.
            n = len > 1e-3f ? n / len : new Vector2(-u.Y, u.X);
            // Moving a corner further keeps the edges at the wanted distance: a right angle needs
            // 1 / .707 = 1.41 times as much. The .45 limits spikes at sharp corners.
            float stretch = 1 / MathF.Max(.45f, n.X * -u.Y + n.Y * u.X);
            result.Add(b + n * MathF.Min(by * stretch, MathF.Min((b - a).Length(), (c - b).Length()) * .9f + by * .2f));
        }
        return result;
    }

    /// <summary>Ear clipping; expects a counter-clockwise outline.</summary>
    public static List<(int, int, int)> Triangles(List<Vector2> p)
    {
        var result = new List<(int, int, int)>();
        var left = Enumerable.Range(0, p.Count).ToList();
        static float Cross(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        while (left.Count > 3)
        {
            int best = -1; float size = float.MinValue;
            for (int i = 0; i < left.Count; i++)
            {
                int a = left[(i + left.Count - 1) % left.Count], b = left[i], c = left[(i + 1) % left.Count];
                float area = Cross(p[a], p[b], p[c]);
                // Corners that are straight or bend inwards can't be cut off.
                if (area <= 0) continue;
                bool free = true;
                foreach (int o in left)
                    if (
                        o != a
                        && o != b
                        && o != c
                        && Cross(p[a], p[b], p[o]) >= 0
                        && Cross(p[b], p[c], p[o]) >= 0
                        && Cross(p[c], p[a], p[o]) >= 0
                    )
                    {
                        free = false;
                        break;
                    }
                // Prefer compact ears: long slivers shade badly.
                float fit = area / ((p[a] - p[c]).LengthSquared() + 1e-6f);
                if (free && fit > size) { size = fit; best = i; }
            }
            // Without a valid ear, as in a crossing outline, cutting the first corner still lets
            // the loop end.
            if (best < 0) best = 0;
            result.Add((left[(best + left.Count - 1) % left.Count], left[best], left[(best + 1) % left.Count]));
            left.RemoveAt(best);
        }
        // Fewer than three corners give no triangles; otherwise there are two fewer than corners,
        // as indices into p.
        if (left.Count == 3) result.Add((left[0], left[1], left[2]));
        return result;
    }
}
