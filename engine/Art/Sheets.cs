/*
 * Turns "plate" and "leaves" statements into solids for Make, which then applies cuts and
 * roughening. Plate gets a closed 2D outline from OutlineOf, stacks four rings of it along Z,
 * fills the outermost two, joins neighbours with bands and bends the points last. Leaves needs no
 * outline: it walks a spiral over an ellipsoid and adds five points per leaf.
 */
namespace Engine.Art;

// Flat shapes: cut plates, and the leaves of a crown.
public static partial class Shapes
{
    /// <summary>plate: an outline "x y [1 = sharp corner]" cut from a sheet: blades, wings, emblems, roofs. sym mirrors the outline, bend curves it backwards.</summary>
    static Solid Plate(Statement n, Ramp ramp, float detail)
    {
        var outline = OutlineOf(n, detail);
        // Thickness is halved because the plate is centred on Z = 0. The .98 cap keeps the two
        // edge rings apart: by default thick is .015 and bevel .012, so they lie at Z .003 and
        // -.003.
        float thick = n.Num("thick", .03f) / 2, bevel = MathF.Min(n.Num("bevel", thick * .8f), thick * .98f), inset = n.Num("inset", bevel);
        // Finish can only flip a closed surface as a whole, so faces and bands must already wind
        // alike.
        if (Polygon.Area(outline) < 0) outline.Reverse();
        // Band pairs rings by index, so the inset ring must keep the outline's point count and
        // order.
        var small = thick > 0 ? Polygon.Inset(outline, inset) : outline;
        float low = outline.Min(p => p.Y), high = outline.Max(p => p.Y);
        Paint At(Vector2 p, float light) => ramp((p.Y - low) / MathF.Max(high - low, 1e-5f)).Shade(light);
        var s = new Solid { Crease = n.Num("crease", 40) };
        int[] Put(List<Vector2> ps, float z) => ps.Select(p => s.Add(new Vector3(p, z))).ToArray();
        int[] front = Put(small, thick),
            edge0 = Put(outline, thick - bevel),
            edge1 = Put(outline, bevel - thick),
            back = Put(small, -thick);
        foreach (var (a, b, c) in Polygon.Triangles(small))
        {
            Paint pa = At(small[a], 1), pb = At(small[b], 1), pc = At(small[c], 1);
            s.Tri(front[a], front[b], front[c], pa, pb, pc);
            if (thick > 0) s.Tri(back[a], back[c], back[b], pa, pc, pb);
        }
        if (thick == 0) return s; // a blade of grass needs no edge
        float edge = n.Num("edge", 1.18f);
        // Each band runs from the rearward ring to the one in front of it, which keeps the winding
        // the same on all three.
        s.Band(edge0, front, true, k => At(outline[k], edge), k => At(outline[k], edge));
        s.Band(edge1, edge0, true, k => At(outline[k], edge), k => At(outline[k], edge));
        s.Band(back, edge1, true, k => At(outline[k], edge), k => At(outline[k], edge));
        float bend = n.Num("bend"), bow = n.Num("bow");
        // The shift grows with the square of the distance: bend .4 moves a point at X = .5 back by
        // .1 and leaves X = 0 in place.
        if (bend != 0 || bow != 0) s.Move(p => p with { Z = p.Z - bend * p.X * p.X - bow * p.Y * p.Y });
        return s;
    }

    /// <summary>The outline of a plate or decal: an oval, a star (points, outer and inner radius), or the rows, smoothed between corners that are not marked sharp.</summary>
    public static List<Vector2> OutlineOf(Statement n, float detail)
    {
        if (n.Has("star"))
        {
            // Needs three numbers. Even steps take the outer radius, so 5 points give 10 corners,
            // starting with a tip at the top.
            var v = n.List("star");
            return Enumerable
                .Range(0, (int)v[0] * 2)
                .Select(i => new Vector2(MathF.Sin(i * MathF.PI / v[0]), MathF.Cos(i * MathF.PI / v[0])) * v[1 + i % 2])
                .ToList();
        }
        if (n.Has("oval"))
        {
            var size = n.Vec("oval") / 2;
            int count = detail > 1.5f ? 24 : 12;
            return Enumerable
                .Range(0, count)
                .Select(i => new Vector2(MathF.Cos(i * 2 * MathF.PI / count) * size.X, MathF.Sin(i * 2 * MathF.PI / count) * size.Y))
                .ToList();
        }
        var rows = n.Rows.Select(r => r.Numbers()).ToList();
        var points = rows.Select(v => (P: new Vector2(v[0], v[1]), Sharp: v.Length > 2 && v[2] > 0)).ToList();
        // Walking backwards continues the outline from its last row to its first. Points on the
        // axis are not doubled: (0,1), (1,0), (0,-1) gains just (-1,0).
        if (n.Has("sym") && n.Int("sym") > 0)
            for (int i = points.Count - 1; i >= 0; i--)
                if (MathF.Abs(points[i].P.X) > 1e-4f)
                    points.Add((new Vector2(-points[i].P.X, points[i].P.Y), points[i].Sharp));
        int steps = n.Has("smooth") ? Math.Max(1, (int)MathF.Round(n.Int("smooth") * detail)) : 1;
        var result = new List<Vector2>();
        for (int i = 0; i < points.Count; i++)
        {
            var (a, b) = (points[i], points[(i + 1) % points.Count]);
            Vector2 before = a.Sharp ? a.P : points[(i + points.Count - 1) % points.Count].P,
                after = b.Sharp ? b.P : points[(i + 2) % points.Count].P;
            // A sharp end aims straight along its side, so a side between two sharp corners stays
            // straight; a smooth end takes half the step between its neighbours.
            Vector2 ta = a.Sharp ? (b.P - a.P) : (b.P - before) / 2, tb = b.Sharp ? (b.P - a.P) : (after - a.P) / 2;
            for (int k = 0; k < steps; k++)
            {
                float t = (float)k / steps, t2 = t * t, t3 = t2 * t;
                result.Add(a.P * (2 * t3 - 3 * t2 + 1) + ta * (t3 - 2 * t2 + t) + b.P * (3 * t2 - 2 * t3) + tb * (t3 - t2));
            }
        }
        return result;
    }

    /// <summary>leaves: small folded leaves all over an invisible ball. They share its normals, so a crown is lit as one soft mass.</summary>
    static Solid Leaves(Statement n, Ramp ramp, float detail)
    {
        var size = n.Vec("size", Vector3.One) / 2;
        int count = (int)(n.Int("count", 120) * detail);
        float leaf = n.Num("leaf", .25f), up = n.Num("droop", .2f);
        // The seed fixes the crown, but an extra Wild call would change every later leaf.
        var random = new Random(n.Int("seed", 1));
        var s = new Solid { Soft = true };
        for (int i = 0; i < count; i++)
        {
            // Equal steps in height give equal areas of the ball; the half step avoids the poles.
            // With 4 leaves, y is .75, .25, -.25, -.75.
            float y = 1 - 2 * (i + .5f) / count, a = i * 2.399963f, r = MathF.Sqrt(1 - y * y);
            var dir = new Vector3(r * MathF.Cos(a), y, r * MathF.Sin(a));
            float Wild() => (float)random.NextDouble() * 2 - 1;
            var centre = dir * size * (1 + Wild() * .1f);
            // Dividing by size gives the true normal of a stretched ball.
            var normal = Vector3.Normalize(dir / size + new Vector3(Wild(), Wild(), Wild()) * .5f / size.Length());
            var along = Vector3.Cross(normal, Vector3.Normalize(new Vector3(Wild(), Wild() * .5f, Wild())));
            // The cross product vanishes when the random direction nearly matches the normal.
            along = Vector3.Normalize(along.LengthSquared() < 1e-4f ? Vector3.UnitX : along);
            var side = Vector3.Cross(normal, along);
            float k = leaf * (1 + Wild() * .3f);
            var paint = ramp(Maths.Clamp01(dir.Y * .5f + .5f + Wild() * .12f));
            // A leaf is 2k long and 1.1k wide; its stem stays at the centre while sides and tip
            // droop.
            int p0 = s.Add(centre - along * k),
                p1 = s.Add(centre + side * k * .55f - normal * k * up),
                p2 = s.Add(centre + along * k - normal * k * up),
                p3 = s.Add(centre - side * k * .55f - normal * k * up);
            int mid = s.Add(centre + normal * k * .12f);
            var tip = paint.Shade(1.1f);
            s.Tri(p0, p1, mid, paint, paint, paint);
            s.Tri(p1, p2, mid, paint, tip, paint);
            s.Tri(p2, p3, mid, tip, paint, paint);
            s.Tri(p3, p0, mid, paint, paint, paint);
        }
        return s;
    }
}
