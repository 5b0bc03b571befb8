using SkiaSharp;

namespace Engine.Window;

/// <summary>How the area of a node is painted. Colours may fade downwards ("a>b") and be translucent ("a/60").</summary>
sealed record Surface(string Name)
{
    public SKColor[] Fill = [];
    public SKColor Line, Rim, Frame, Glow, Wash;
    public float LineWidth = 1, Shadow, Radius;
    public string Corner = "round";
    public string? Text, Sign;
}
