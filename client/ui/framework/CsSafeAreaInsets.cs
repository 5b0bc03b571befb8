namespace Mrvn;

/// <summary>How far the usable part of the screen lies in from each edge, in pixels.</summary>
public readonly record struct CsSafeAreaInsets(int Left, int Bottom, int Right, int Top)
{
    // From here on a screen is so long that its corners or a notch cost room.
    const float c_flLongAspect = 1.9f, c_flWideAspect = 2.05f;

    public static CsSafeAreaInsets Zero => default;     // a screen without a notch

    public bool IsZero => this == Zero;

    public bool IsSameAs(CsSafeAreaInsets other) => this == other;

    public override string ToString() => $"({Left},{Bottom},{Right},{Top})";

    static Vector2 Pixels => App.Current.Screen.Pixels;

    /// <summary>The longer side of the screen divided by the shorter one.</summary>
    public static float Aspect => Pixels is { X: >= 1, Y: >= 1 } p ? Math.Max(p.X, p.Y) / Math.Min(p.X, p.Y) : 1;

    public static bool IsWideAspect => Aspect >= c_flWideAspect;

    /// <summary>A notch of this depth at the upper edge of a screen held upright. Lying, either side may have it.</summary>
    public static CsSafeAreaInsets FromPortraitDepth(int nDepth) =>
        nDepth < 1 ? Zero : Pixels.X < Pixels.Y ? new(0, 0, 0, nDepth) : new(nDepth, 0, nDepth, 0);

    /// <summary>A guess from the screen's shape.</summary>
    public static CsSafeAreaInsets Fallback()
    {
        if (Aspect < c_flLongAspect)
            return Zero;
        var notch = IsWideAspect ? FromPortraitDepth((int)MathF.Round(.065f * Math.Min(Pixels.X, Pixels.Y))) : Zero;
        return notch with { Bottom = (int)MathF.Round(.025f * Pixels.Y) };
    }
}
