/*
 * Turns a flat outline into a thin solid that lies on the triangles of other solids. Paint fills
 * the outline with rings or, if its middle does not see all of it, with plain triangles. Both ways
 * send their points through Put, which finds the surface and lifts the point off it by layer, so
 * higher layers lie over lower ones.
 */
namespace Engine.Art;

/// <summary>Paints flat outlines onto curved solids: every point is projected onto the surface along one direction.</summary>
sealed class Decal(List<Solid> ground, Vector3 origin, Vector3 direction, int layer)
{
    /// <summary>Just below zero, as a point on the edge of two triangles would otherwise miss both.</summary>
    const float Outside = -1e-10f;

    /// <summary>
    /// The direction must not be vertical: the cross product would be zero and could not be
    /// normalized.
    /// </summary>
    readonly Vector3 _right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, direction));

    public Solid Paint(List<Vector2> outline, Shapes.Ramp ramp)
    {
        // Both fillings need one winding. This reverses the caller's own list.
        if (Polygon.Area(outline) < 0) outline.Reverse();
        float low = outline.Min(p => p.Y), span = outline.Max(p => p.Y) - low;
        var middle = outline.Aggregate(Vector2.Zero, (a, b) => a + b) / outline.Count;
        var s = new Solid { Crease = 80 };
        Paint At(Vector2 p) => ramp((p.Y - low) / span);
        // One ring per .03 of height, from 1 to 4: a span of .07 gives (int)2.33 + 1 = 3.
        if (Polygon.SeesAll(outline, middle)) Rings(s, outline, middle, Math.Clamp((int)(span / .03f) + 1, 1, 4), At);
        else
        {
            var ring = outline.Select(p => Put(s, p)).ToArray();
            foreach (var (a, b, c) in Polygon.Triangles(outline))
                s.Tri(ring[a], ring[b], ring[c], At(outline[a]), At(outline[b]), At(outline[c]));
        }
        s.Finish(false);
        s.Face(_ => direction);
        return s;
    }

    /// <summary>Fills the outline with rings around its middle, so that it follows the curved surface.</summary>
    void Rings(Solid s, List<Vector2> outline, Vector2 middle, int count, Func<Vector2, Paint> at)
    {
        int centre = Put(s, middle);
        int[] before = [];
        // The last ring is the outline itself; with a count of 3, ring 1 lies a third of the way
        // out.
        Vector2 Point(int k, int ring) => Vector2.Lerp(middle, outline[k], (float)ring / count);
        for (int r = 1; r <= count; r++)
        {
            var ring = outline.Select((_, k) => Put(s, Point(k, r))).ToArray();
            if (r > 1) s.Band(before, ring, true, k => at(Point(k, r - 1)), k => at(Point(k, r)));
            else
                for (int k = 0; k < ring.Length; k++)
                {
                    int l = (k + 1) % ring.Length;
                    s.Tri(centre, ring[k], ring[l], at(middle), at(Point(k, 1)), at(Point(l, 1)));
                }
            before = ring;
        }
    }

    int Put(Solid s, Vector2 p)
    {
        var from = origin + _right * p.X + Vector3.Cross(direction, _right) * p.Y;
        float best = float.MinValue;
        var normal = direction;
        foreach (var g in ground)
            for (int i = 0; i < g.Corners.Count; i += 3)
            {
                Vector3 a = g.Points[g.Corners[i].Point], b = g.Points[g.Corners[i + 1].Point], c = g.Points[g.Corners[i + 2].Point];
                var n = Vector3.Cross(b - a, c - a);
                float slope = Vector3.Dot(n, direction);
                // Skips triangles that face away from the direction or are edge-on, which also
                // avoids dividing by zero.
                if (slope <= 1e-12f) continue;
                float t = Vector3.Dot(a - from, n) / slope;
                var q = from + direction * t;
                // The farthest hit along the direction wins, so the outermost surface is painted.
                // Distances may be negative, as best starts at the lowest float.
                if (
                    t <= best
                    || Vector3.Dot(Vector3.Cross(b - a, q - a), n) < Outside
                    || Vector3.Dot(Vector3.Cross(c - b, q - b), n) < Outside
                    || Vector3.Dot(Vector3.Cross(a - c, q - c), n) < Outside
                )
                    continue;
                best = t; normal = Vector3.Normalize(n);
            }
        // A point that misses every triangle stays where it was, without any lift.
        return s.Add(best == float.MinValue ? from : from + direction * best + normal * (.0012f * layer));
    }
}
