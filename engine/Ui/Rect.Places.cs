namespace Engine;

// Converts between the rectangle and the screen. A node is turned and scaled about the middle of its Area together with everything inside,
// so a point passes through every node above on its way to the page.
public sealed partial class Rect
{
    /// <summary>
    /// Lower left, upper left, upper right and lower right corner on the screen, in pixels from the lower left, with rotation and scale
    /// applied.
    /// </summary>
    public void Corners(Span<Vector2> four)
    {
        var a = Arranged;
        four[0] = OnScreen(new(a.Left, a.Bottom));
        four[1] = OnScreen(new(a.Left, a.Top));
        four[2] = OnScreen(new(a.Right, a.Top));
        four[3] = OnScreen(new(a.Right, a.Bottom));
    }

    public bool Contains(Vector2 pixel) => Arranged.Contains(Inwards(Node.App.Screen.ToUnits(pixel)));

    /// <summary>Converts a point of the screen to one relative to this rectangle's pivot, in its own units, y upwards.</summary>
    public Vector2 FromScreen(Vector2 pixel)
    {
        var pivot = PivotPoint;
        var p = Inwards(Node.App.Screen.ToUnits(pixel));
        return new(p.X - pivot.X, pivot.Y - p.Y);
    }

    /// <summary>Converts a point relative to the pivot back to the screen.</summary>
    public Vector2 ToScreen(Vector2 local) => OnScreen(PivotPoint + new Vector2(local.X, -local.Y));

    /// <summary>The rectangle relative to its pivot: lower left and upper right corner, in its own units, y upwards.</summary>
    public (Vector2 Min, Vector2 Max) Local =>
        Size is var size && Pivot is var pivot ? (-pivot * size, (Vector2.One - pivot) * size) : default;

    internal Vector2 PivotOnScreen
    {
        get => OnScreen(PivotPoint);
        set
        {
            var (to, now) = (Node.App.Screen.ToUnits(value), Outwards(PivotPoint));
            if (Node.Outer?.UiOrNull is { } outer) (to, now) = (outer.Inwards(to), outer.Inwards(now));
            Position += new Vector2(to.X - now.X, now.Y - to.Y);
        }
    }

    Vector2 PivotPoint => Arranged is var a ? new(a.Left + a.Width * Pivot.X, a.Bottom - a.Height * Pivot.Y) : default;

    Vector2 OnScreen(Vector2 unit) => Node.App.Screen.ToPixels(Outwards(unit));

    Vector2 Outwards(Vector2 p)
    {
        for (var at = this; at is not null; at = at.Node.Outer?.UiOrNull)
            if (at.IsBent) p = at.Middle + Turned((p - at.Middle) * at._scale, at._turn);
        return p;
    }

    Vector2 Inwards(Vector2 p) => Unbend(Node.Outer?.UiOrNull is { } outer ? outer.Inwards(p) : p);

    /// <summary>Undoes this node's rotation and scale for a point.</summary>
    internal Vector2 Unbend(Vector2 p) => IsBent ? Middle + Turned(p - Middle, -_turn) / Shrink : p;

    internal bool IsBent => _turn != 0 || _scale != 1;

    /// <summary>How it changes the places of points inside it.</summary>
    internal Matrix3x2 Bend => Matrix3x2.CreateScale(_scale, Middle) * Matrix3x2.CreateRotation(_turn * MathF.PI / 180, Middle);
    Vector2 Middle => new(Area.MidX, Area.MidY);

    /// <summary>The scale to divide by, never 0.</summary>
    internal float Shrink => Math.Max(1e-3f, _scale);

    internal static Vector2 Turned(Vector2 way, float degrees) =>
        degrees == 0 ? way : Vector2.Transform(way, Matrix3x2.CreateRotation(degrees * MathF.PI / 180));
}
