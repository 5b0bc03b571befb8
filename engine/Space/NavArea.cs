using Engine.Space;

namespace Engine;

/// <summary>Kinds of ground, 0 to 31, as bits of an area mask.</summary>
public static class NavArea
{
    public const int Walkable = 0, All = -1;

    /// <summary>As the area of an <see cref="AreaSource"/>: nobody can walk here.</summary>
    public const int Nothing = -1;
}
