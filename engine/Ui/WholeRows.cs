namespace Engine;

/// <summary>
/// On the node of a <see cref="ScrollView"/>, hides rows that are only partly inside its window, so that no line of text is cut in half.
/// </summary>
public sealed class WholeRows : Widget
{
    protected internal override void AfterUpdate()
    {
        if (Node.Walk("Viewport")?.UiOrNull is not { } window || Node.Walk("Viewport/Content") is not { } content) return;
        var (top, bottom) = (window.Arranged.Top - 2, window.Arranged.Bottom + 2);
        foreach (var row in content.Children)
            row.Rect.Alpha = row.Rect.Arranged is var place && place.Top >= top && place.Bottom <= bottom ? 1 : 0;
    }
}
