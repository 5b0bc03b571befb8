/*
 * Answers three questions about balls, capsules and turned boxes: do two overlap, is a point
 * inside, and where does a ray first hit. A ball is a capsule whose line has no length, so round
 * shapes share one path and boxes take another, chosen by _box. The factories fill the fields that
 * their shape needs and leave the rest zero. Overlap rejects pairs by their upright bounds before
 * it turns to the exact tests.
 */
namespace Engine.Space;

/// <summary>A volume in the world: everything within a radius of a point, a line or a box.</summary>
struct Solid
{
    /// <summary>
    /// Low and High are the corners of the upright bounds. Only the factories compute them, so a
    /// changed At needs a newly made solid.
    /// </summary>
    public Vector3 At, Low, High;
    /// <summary>From the middle to the upper end of a capsule's line.</summary>
    Vector3 _up, _half, _x, _y, _z;
    float _radius;
    bool _box;

    public static Solid Ball(Vector3 at, float radius) => Capsule(at, default, radius);

    public static Solid Capsule(Vector3 at, Vector3 up, float radius)
    {
        var reach = Vector3.Abs(up) + new Vector3(radius);
        return new() { At = at, _up = up, _radius = radius, Low = at - reach, High = at + reach };
    }

    /// <summary>
    /// The turn must have length 1, because ToLocal and Reach rely on unit axes at right angles.
    /// </summary>
    public static Solid Box(Vector3 at, Vector3 half, Quaternion turn)
    {
        Vector3 x = Vector3.Transform(Vector3.UnitX, turn),
            y = Vector3.Transform(Vector3.UnitY, turn),
            z = Vector3.Transform(Vector3.UnitZ, turn);
        // Each turned side adds its share to the bounds: half sizes of 1 turned by 45° about y
        // reach 1.41 in x and z, and 1 in y.
        var reach = Vector3.Abs(x) * half.X + Vector3.Abs(y) * half.Y + Vector3.Abs(z) * half.Z;
        return new() { At = at, _half = half, _x = x, _y = y, _z = z, _box = true, Low = at - reach, High = at + reach };
    }

    public static bool Overlap(in Solid a, in Solid b)
    {
        if (
            a.Low.X > b.High.X
            || a.Low.Y > b.High.Y
            || a.Low.Z > b.High.Z
            || b.Low.X > a.High.X
            || b.Low.Y > a.High.Y
            || b.Low.Z > a.High.Z
        )
            return false;
        if (a._box && b._box) return BoxesTouch(a, b);
        if (a._box) return b.DistanceToBox(a) <= b._radius;
        if (b._box) return a.DistanceToBox(b) <= a._radius;
        float reach = a._radius + b._radius;
        return LineDistanceSquared(a, b) <= reach * reach;
    }

    readonly Vector3 ToLocal(Vector3 p) { p -= At; return new(Vector3.Dot(p, _x), Vector3.Dot(p, _y), Vector3.Dot(p, _z)); }

    /// <summary>
    /// Zero inside and on the surface. For p (3, 0, 5) and half sizes of 1, (2, 0, 4) sticks out,
    /// which gives 20.
    /// </summary>
    static float OutsideSquared(Vector3 p, Vector3 half) => Vector3.Max(Vector3.Abs(p) - half, Vector3.Zero).LengthSquared();

    /// <summary>The distance to a box has only one minimum along a line, so halving the range finds it.</summary>
    readonly float DistanceToBox(in Solid box)
    {
        Vector3 a = box.ToLocal(At - _up), b = box.ToLocal(At + _up);
        if (_up == default) return MathF.Sqrt(OutsideSquared(a, box._half));
        float low = 0, high = 1;
        // Each round keeps 55% of the range, so 24 leave less than a millionth of the line.
        for (int i = 0; i < 24; i++)
        {
            float left = low + (high - low) * .45f, right = low + (high - low) * .55f;
            if (OutsideSquared(Vector3.Lerp(a, b, left), box._half) <= OutsideSquared(Vector3.Lerp(a, b, right), box._half))
                high = right;
            else
                low = left;
        }
        return MathF.Sqrt(OutsideSquared(Vector3.Lerp(a, b, (low + high) / 2), box._half));
    }

    /// <summary>The distance between two lines, each given by its middle and half its length.</summary>
    static float LineDistanceSquared(in Solid a, in Solid b)
    {
        var apart = a.At - b.At;
        float aa = a._up.LengthSquared(),
            bb = b._up.LengthSquared(),
            ab = Vector3.Dot(a._up, b._up),
            da = Vector3.Dot(a._up, apart),
            db = Vector3.Dot(b._up, apart);
        // s and t run from -1 to 1 along each line. With parallel lines or a ball flat is about 0,
        // so s starts at the middle.
        float flat = aa * bb - ab * ab, s = flat > 1e-9f ? Math.Clamp((ab * db - bb * da) / flat, -1, 1) : 0;
        float t = bb > 0 ? Math.Clamp((ab * s + db) / bb, -1, 1) : 0;
        // Clamping t may have moved the best s, so it is solved again. For up (0, 1, 0) at the
        // origin and a point at (2, 3, 0), s goes from 0 to 1, and the result is 8.
        if (aa > 0) s = Math.Clamp((ab * t - da) / aa, -1, 1);
        return (apart + a._up * s - b._up * t).LengthSquared();
    }

    /// <summary>Two boxes are apart if a plane fits between them; only 15 directions can matter.</summary>
    static bool BoxesTouch(in Solid a, in Solid b)
    {
        ReadOnlySpan<Vector3> x = [a._x, a._y, a._z], y = [b._x, b._y, b._z];
        foreach (var axis in x) if (Apart(a, b, axis)) return false;
        foreach (var axis in y) if (Apart(a, b, axis)) return false;
        foreach (var i in x) foreach (var k in y) if (Apart(a, b, Vector3.Cross(i, k))) return false;
        return true;
    }

    /// <summary>
    /// Both sides grow with the axis, so it needs no unit length. Nearly parallel edges give a
    /// cross product close to zero, whose direction is only rounding noise, so it is skipped.
    /// </summary>
    static bool Apart(in Solid a, in Solid b, Vector3 axis) =>
        axis.LengthSquared() > 1e-6f && MathF.Abs(Vector3.Dot(a.At - b.At, axis)) > a.Reach(axis) + b.Reach(axis);

    readonly float Reach(Vector3 axis) =>
        MathF.Abs(Vector3.Dot(_x, axis)) * _half.X
        + MathF.Abs(Vector3.Dot(_y, axis)) * _half.Y
        + MathF.Abs(Vector3.Dot(_z, axis)) * _half.Z;

    public readonly bool Contains(Vector3 p) =>
        _box ? OutsideSquared(ToLocal(p), _half) == 0 : LineDistanceSquared(this, Ball(p, 0)) <= _radius * _radius;

    /// <summary>Distance along a ray to the surface. A ray that starts inside does not hit.</summary>
    public readonly bool Ray(Vector3 from, Vector3 way, out float far)
    {
        if (_box) return RayBox(from, way, out far);
        far = float.MaxValue;
        if (Contains(from)) return false;
        bool hit = RayBall(from - At - _up, way, ref far);
        // A ball must leave here, since normalizing a zero line gives NaN.
        if (_up == default) return hit;
        hit |= RayBall(from - At + _up, way, ref far);
        // The side: where the ray, seen along the line, comes within the radius.
        var axis = Vector3.Normalize(_up);
        Vector3 start = from - At, flatStart = start - axis * Vector3.Dot(start, axis), flatWay = way - axis * Vector3.Dot(way, axis);
        float a = flatWay.LengthSquared(),
            b = Vector3.Dot(flatStart, flatWay),
            root = b * b - a * (flatStart.LengthSquared() - _radius * _radius);
        // A ray along the line can only meet the round ends.
        if (a < 1e-12f || root < 0) return hit;
        float t = (-b - MathF.Sqrt(root)) / a;
        // The side counts only between the two ends and only if it is nearer than an end already
        // hit.
        if (t < 0 || t >= far || MathF.Abs(Vector3.Dot(start + way * t, axis)) > _up.Length()) return hit;
        far = t;
        return true;
    }

    readonly bool RayBall(Vector3 from, Vector3 way, ref float far)
    {
        // Expects way to have length 1, as the square of its length is left out of the equation.
        // Max keeps NaN out of the root until the miss is rejected below.
        float b = Vector3.Dot(from, way), root = b * b - from.LengthSquared() + _radius * _radius, t = -b - MathF.Sqrt(MathF.Max(root, 0));
        if (root < 0 || t < 0 || t >= far) return false;
        far = t;
        return true;
    }

    readonly bool RayBox(Vector3 from, Vector3 way, out float far)
    {
        Vector3 start = ToLocal(from), step = new(Vector3.Dot(way, _x), Vector3.Dot(way, _y), Vector3.Dot(way, _z));
        float enter = float.MinValue, leave = float.MaxValue;
        for (int i = 0; i < 3; i++)
        {
            // A ray parallel to these two faces either misses the box or isn't limited by them;
            // dividing would fail.
            if (MathF.Abs(step[i]) < 1e-9f) { if (MathF.Abs(start[i]) > _half[i]) { far = 0; return false; } continue; }
            float a = (-_half[i] - start[i]) / step[i], b = (_half[i] - start[i]) / step[i];
            (enter, leave) = (MathF.Max(enter, MathF.Min(a, b)), MathF.Min(leave, MathF.Max(a, b)));
        }
        far = enter;
        // The ray is inside the box only while it is between all three pairs of faces, from the
        // last entry to the first exit. A negative entry means that it starts inside or has the
        // box behind it.
        return enter >= 0 && enter <= leave;
    }
}
