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
            var (screen, flBottom) = (App.Current.Screen, 0f);
            Span<Vector2> corners = stackalloc Vector2[4];
            foreach (var box in Boxes)
            {
                box.Node.Rect.Corners(corners);
                flBottom = Math.Max(flBottom, screen.Units.Y - corners[0].Y / screen.Scale);
            }
            return flBottom;
        }
    }

    protected override void Shown() => Boxes.Add(this);
    protected override void Hidden() => Boxes.Remove(this);
}
