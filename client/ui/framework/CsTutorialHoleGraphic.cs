/*
 * Covers its bounds with a translucent mesh that leaves out a rectangle or an ellipse. SetHole,
 * ClearHole and the tween started by OpenHoleAnimated change the stored hole and then call Refill,
 * since the mesh is built from these fields in Fill. Fill chooses between one plain quad, four
 * quads around a rectangle and a ring around an ellipse. The quads all get their colour and
 * texture coordinates from Vert. A running tween is killed before another opening starts, when the
 * hole is cleared and on destruction.
 */
namespace Mrvn;

/// <summary>The dark overlay of a tutorial, with a hole around the control to press. The hole starts large and closes in on it.</summary>
public class CsTutorialHoleGraphic : Graphic
{
    public const float HOLE_OPEN_START_SIZE = 500, HOLE_OPEN_DURATION = .3f;

    static readonly Color s_colorVeil = new(.03f, .05f, .07f, .74f);

    const int c_nFewestSegments = 8, c_nMostSegments = 64;

    Vector2 m_vt2HoleCenter;
    Vector2 m_vt2HoleSize = new(100);
    bool m_bCircle;
    bool m_bHoleEnabled;
    int m_nCircleSegments = 36;
    Tween? m_tweenHole;

    protected override void Created() => Color = s_colorVeil;
    protected override void Destroyed() => m_tweenHole?.Kill();

    /// <summary>Centre and size are in units, relative to the pivot.</summary>
    public void SetHole(Vector2 vt2Center, Vector2 vt2Size, bool bCircle)
    {
        (m_vt2HoleCenter, m_bCircle, m_bHoleEnabled) = (vt2Center, bCircle, true);
        // A size of zero becomes 1, which Fill draws as no hole at all.
        Resize(Vector2.Max(Vector2.One, vt2Size));
    }

    public void ClearHole()
    {
        if (!m_bHoleEnabled)
            return;
        // A tween left running would go on refilling the mesh through Resize.
        m_tweenHole?.Kill();
        m_bHoleEnabled = false;
        Refill();
    }

    public void OpenHoleAnimated(Vector2 vt2Center, Vector2 vt2Size, bool bCircle, float flDuration = HOLE_OPEN_DURATION)
    {
        // Two tweens would both write the size.
        m_tweenHole?.Kill();
        // Must come before the tween is created, which takes its start value from m_vt2HoleSize.
        // The hole is thus already at 500 x 500 when the tween begins.
        SetHole(vt2Center, new(HOLE_OPEN_START_SIZE), bCircle);
        m_tweenHole = Tween.Value(this, m_vt2HoleSize, Vector2.Max(Vector2.One, vt2Size), flDuration, Resize);
    }

    void Resize(Vector2 vt2Size)
    {
        m_vt2HoleSize = vt2Size;
        Refill();
    }

    protected override void Fill(UiMesh mesh)
    {
        var area = new Area(Bounds.Min, Bounds.Max);
        if (!m_bHoleEnabled || m_vt2HoleSize.X <= 1 || m_vt2HoleSize.Y <= 1)
            AddQuad(mesh, area.Min, area.Max, area);
        else if (m_bCircle)
            BuildCircleHole(mesh, area, Vector2.Clamp(m_vt2HoleCenter, area.Min, area.Max));
        else
            BuildRectHole(mesh, area, Vector2.Clamp(m_vt2HoleCenter, area.Min, area.Max));
    }

    /// <summary>Lower left and upper right corners.</summary>
    readonly record struct Area(Vector2 Min, Vector2 Max);

    // Four rectangles around the hole.
    void BuildRectHole(UiMesh mesh, Area area, Vector2 center)
    {
        // A hole that crosses the border is cut off there, which keeps the quads from turning
        // inside out. In an area from -640 to 640, a hole 200 wide at 600 runs from 500 to 640,
        // and the strip on its right has no width.
        var low = Vector2.Clamp(center - m_vt2HoleSize / 2, area.Min, area.Max);
        var high = Vector2.Clamp(center + m_vt2HoleSize / 2, area.Min, area.Max);
        // Less than one unit of the hole is left inside the area.
        if (high.X - low.X < 1 || high.Y - low.Y < 1)
        {
            AddQuad(mesh, area.Min, area.Max, area);
            return;
        }
        // The lower and upper strips take the full width, the side strips only the height between
        // them. Overlapping quads would look darker, because the veil is translucent.
        AddQuad(mesh, area.Min, new(area.Max.X, low.Y), area);
        AddQuad(mesh, new(area.Min.X, high.Y), area.Max, area);
        AddQuad(mesh, new(area.Min.X, low.Y), new(low.X, high.Y), area);
        AddQuad(mesh, new(high.X, low.Y), new(area.Max.X, high.Y), area);
    }

    // A ring of quads from the ellipse to the border. The border's corners are among the ring's points.
    void BuildCircleHole(UiMesh mesh, Area area, Vector2 center)
    {
        var angles = Angles(area, center);
        var (inner, outer) = Spoke(angles[0]);
        // Runs one step beyond the last angle and returns to the first plus a full turn, which
        // closes the ring. 36 segments and 4 corners make 40 quads.
        for (var i = 1; i <= angles.Count; i++)
        {
            var (nextInner, nextOuter) = Spoke(i < angles.Count ? angles[i] : angles[0] + MathF.Tau);
            AddQuadByCorners(mesh, inner, outer, nextOuter, nextInner, area);
            (inner, outer) = (nextInner, nextOuter);
        }

        (Vector2 Inner, Vector2 Outer) Spoke(float flAngle)
        {
            var way = new Vector2(MathF.Cos(flAngle), MathF.Sin(flAngle));
            // The inner point is scaled by half the size on each axis, the outer one follows the
            // true direction. For a 200 x 100 hole at 45 degrees the inner point is about (71, 35)
            // from the centre.
            return (center + m_vt2HoleSize / 2 * way, RayToRect(center, way, area));
        }
    }

    List<float> Angles(Area area, Vector2 center)
    {
        var nSegments = Math.Clamp(m_nCircleSegments, c_nFewestSegments, c_nMostSegments);
        var angles = Enumerable.Range(0, nSegments).Select(i => MathF.Tau * i / nSegments).ToList();
        // Without points at the corners, the ring's straight outer edges would cut them off.
        foreach (var corner in (ReadOnlySpan<Vector2>)[area.Min, new(area.Max.X, area.Min.Y), area.Max, new(area.Min.X, area.Max.Y)])
            AddCornerAngle(angles, corner - center);
        // The corner angles were added at the end; the ring needs its points in order around the
        // centre.
        angles.Sort();
        return angles;
    }

    static void AddCornerAngle(List<float> angles, Vector2 way)
    {
        var flAngle = MathF.Atan2(way.Y, way.X);
        // Atan2 gives -π to π, but the other angles run from 0 to a full turn. The lower left
        // corner of a centred square changes from -135 to 225 degrees.
        angles.Add(flAngle < 0 ? flAngle + MathF.Tau : flAngle);
    }

    /// <summary>Where a ray from inside the area meets its border.</summary>
    static Vector2 RayToRect(Vector2 origin, Vector2 way, Area area)
    {
        // The ray leaves the area at whichever border it reaches first, vertical or horizontal.
        var flNearest = Math.Min(Reach(way.X, origin.X, area.Min.X, area.Max.X), Reach(way.Y, origin.Y, area.Min.Y, area.Max.Y));
        // Falls back to the origin if neither axis has a direction or the origin lies beyond the
        // border. Fill clamps the centre to prevent the latter.
        return flNearest < 0 || float.IsInfinity(flNearest) ? origin : origin + flNearest * way;

        // The distance to the border ahead on one axis: from 0 to 100 with a component of 0.5 it
        // is 200. A component near zero gives infinity instead of a division by zero, so the other
        // axis decides.
        static float Reach(float flWay, float flFrom, float flMin, float flMax) =>
            MathF.Abs(flWay) < 1e-6f ? float.PositiveInfinity : ((flWay > 0 ? flMax : flMin) - flFrom) / flWay;
    }

    void AddQuad(UiMesh mesh, Vector2 min, Vector2 max, Area area) =>
        AddQuadByCorners(mesh, min, new(min.X, max.Y), max, new(max.X, min.Y), area);

    void AddQuadByCorners(UiMesh mesh, Vector2 a, Vector2 b, Vector2 c, Vector2 d, Area area) =>
        mesh.AddQuad(Vert(a, area), Vert(b, area), Vert(c, area), Vert(d, area));

    Vertex Vert(Vector2 at, Area area)
    {
        var size = area.Max - area.Min;
        // Texture coordinates run from 0 to 1 across the whole area, not across each quad. An area
        // without width or height gets 0 there.
        return new(at, Color, new(size.X > 1e-4f ? (at.X - area.Min.X) / size.X : 0, size.Y > 1e-4f ? (at.Y - area.Min.Y) / size.Y : 0));
    }
}
