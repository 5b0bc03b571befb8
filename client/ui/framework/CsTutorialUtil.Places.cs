namespace Mrvn;

// Where a target is on the overlay. Local points are in units from the overlay's pivot, y upwards.
public static partial class CsTutorialUtil
{
    /// <summary>The page size for which the steps were written.</summary>
    public const float REFERENCE_WIDTH = 1280, REFERENCE_HEIGHT = 720;

    /// <summary>Padding around a target on each side.</summary>
    public const float TARGET_PADDING = 5;

    public const float ARROW_SPRITE_HEIGHT = 80;

    /// <summary>Scales the numbers of a step to this page.</summary>
    public static Vector2 GetCoordinateScale(Canvas? canvas) =>
        canvas != null && canvas.Scale > 0 ? canvas.Units / new Vector2(REFERENCE_WIDTH, REFERENCE_HEIGHT) : Vector2.One;

    /// <summary>The bounding box of a rectangle, even if it is rotated or scaled.</summary>
    public static bool TryGetTargetLocalRect(Rect? rtOverlay, Rect? rtTarget, out Vector2 vt2Center, out Vector2 vt2Size)
    {
        vt2Center = vt2Size = default;
        if (rtOverlay == null || rtTarget == null)
            return false;
        var (min, max) = BoxOf(rtTarget, rtOverlay.FromScreen);
        (vt2Center, vt2Size) = ((min + max) / 2, max - min);
        return true;
    }

    static (Vector2 Min, Vector2 Max) BoxOf(Rect rtTarget, Func<Vector2, Vector2> place)
    {
        var corners = new Vector2[4];
        rtTarget.Corners(corners);
        var places = corners.Select(place).ToArray();
        return (places.Aggregate(Vector2.Min), places.Aggregate(Vector2.Max));
    }

    /// <summary>The position of any node, including nodes in the 3D world. False if it is behind the camera.</summary>
    public static bool TryGetTargetLocalPoint(Rect? rtOverlay, Node? target, out Vector2 vt2Point)
    {
        vt2Point = default;
        if (rtOverlay == null || target == null)
            return false;
        var at = target.Position;
        if (!target.IsUi && Camera.Main is var camera && camera != null && (at = camera.ToScreen(at)).Z <= 0)
            return false;
        vt2Point = rtOverlay.FromScreen(new(at.X, at.Y));
        return true;
    }

    /// <summary>
    /// Where the arrow of a step goes: at its own offset from the target or, without one, just outside the highlight (below it if the arrow
    /// isn't rotated).
    /// </summary>
    public static Vector2 GetArrowPosition(Vector2 vt2Center, Vector2 vt2HighlightSize, Vector2 vt2Offset, float flAngle)
    {
        if (vt2Offset.Length() > 8 * float.Epsilon)
            return vt2Center + vt2Offset;
        var (flSin, flCos) = MathF.SinCos(flAngle * MathF.PI / 180);
        return vt2Center - (ARROW_SPRITE_HEIGHT + Math.Max(vt2HighlightSize.X, vt2HighlightSize.Y) / 2) * new Vector2(-flSin, flCos);
    }
}
