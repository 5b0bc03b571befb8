namespace Mrvn;

/// <summary>
/// Marks a box in a template that stays at the top of the screen for a while, such as a countdown: <c>class=CsTopBox</c>. Texts are shown
/// below it.
/// </summary>
public class CsTopBox : Component
{
    sealed class Open
    {
        public readonly List<CsTopBox> Boxes = [];
    }

    static List<CsTopBox> Boxes => App.Single<Open>().Boxes;

    public static bool IsAny => Boxes.Count > 0;

    /// <summary>The lower edge of the lowest box, in units from the top of the screen. 0 if there is none.</summary>
    public static float Bottom
    {
        get
        {
            var flBottom = 0f;
            foreach (var box in Boxes)
                flBottom = Math.Max(flBottom, BottomOf(box.Node));
            return flBottom;
        }
    }

    /// <summary>The lower edge of any box that is shown.</summary>
    public static float BottomOf(Node box)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        box.Rect.Corners(corners);
        return box.App.Screen.Units.Y - corners[0].Y / box.App.Screen.Scale;
    }

    protected override void Shown() => Boxes.Add(this);
    protected override void Hidden() => Boxes.Remove(this);
}
