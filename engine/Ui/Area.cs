namespace Engine;

/// <summary>A rectangle in units of the page, with y downwards from the upper left, as it is drawn.</summary>
public readonly record struct Area(float Left, float Top, float Right, float Bottom)
{
    public float Width => Right - Left;
    public float Height => Bottom - Top;
    public float MidX => (Left + Right) / 2;
    public float MidY => (Top + Bottom) / 2;

    public static Area At(float left, float top, float width, float height) => new(left, top, left + width, top + height);
    public bool Contains(Vector2 p) => p.X >= Left && p.X < Right && p.Y >= Top && p.Y < Bottom;
}
