namespace Engine;

/// <summary>A rectangle in units of the page, with y downwards from the upper left, as it is drawn.</summary>
public readonly record struct Area(float Left, float Top, float Right, float Bottom)
{
    public float Width => Right - Left;
    public float Height => Bottom - Top;
    public float MidX => (Left + Right) / 2;
    public float MidY => (Top + Bottom) / 2;

    public static Area At(float left, float top, float width, float height) => new(left, top, left + width, top + height);

    /// <summary>What both have in common. If that's nothing, its width or height isn't positive.</summary>
    internal Area And(Area other) =>
        new(Math.Max(Left, other.Left), Math.Max(Top, other.Top), Math.Min(Right, other.Right), Math.Min(Bottom, other.Bottom));

    /// <summary>The rectangle around it after it has been turned or scaled.</summary>
    internal Area Through(Matrix3x2 bend)
    {
        if (bend.IsIdentity) return this;
        var (a, b) = (Vector2.Transform(new(Left, Top), bend), Vector2.Transform(new(Right, Top), bend));
        var (c, d) = (Vector2.Transform(new(Right, Bottom), bend), Vector2.Transform(new(Left, Bottom), bend));
        var (min, max) = (Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        return new(min.X, min.Y, max.X, max.Y);
    }

    public bool Contains(Vector2 p) => p.X >= Left && p.X < Right && p.Y >= Top && p.Y < Bottom;
}
