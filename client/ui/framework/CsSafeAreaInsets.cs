namespace Mrvn;

/// <summary>Distance in pixels from each screen edge to the usable area.</summary>
public readonly record struct CsSafeAreaInsets(int Left, int Bottom, int Right, int Top)
{
    // Screens longer than this have rounded corners or a notch.
    const float c_flLongAspect = 1.9f, c_flWideAspect = 2.05f;

    public static CsSafeAreaInsets Zero => default; // no notch

    public bool IsZero => this == Zero;

    public bool IsSameAs(CsSafeAreaInsets other) => this == other;

    public override string ToString() => $"({Left},{Bottom},{Right},{Top})";

    static Vector2 Pixels => App.Current.Screen.Pixels;

    /// <summary>The longer side of the screen divided by the shorter one.</summary>
    public static float Aspect => Pixels is { X: >= 1, Y: >= 1 } p ? Math.Max(p.X, p.Y) / Math.Min(p.X, p.Y) : 1;

    public static bool IsWideAspect => Aspect >= c_flWideAspect;

    /// <summary>For a notch of this depth at the top of an upright screen. In landscape it may be on either side.</summary>
    public static CsSafeAreaInsets FromPortraitDepth(int nDepth) =>
        nDepth < 1 ? Zero : Pixels.X < Pixels.Y ? new(0, 0, 0, nDepth) : new(nDepth, 0, nDepth, 0);

    /// <summary>Guesses the insets from the screen's aspect ratio.</summary>
    public static CsSafeAreaInsets Fallback()
    {
        if (Aspect < c_flLongAspect)
            return Zero;
        var notch = IsWideAspect ? FromPortraitDepth((int)MathF.Round(.065f * Math.Min(Pixels.X, Pixels.Y))) : Zero;
        return notch with { Bottom = (int)MathF.Round(.025f * Pixels.Y) };
    }
}
