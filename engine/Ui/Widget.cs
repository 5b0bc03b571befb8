namespace Engine;

/// <summary>Base of the components of UI nodes.</summary>
public abstract class Widget : Component
{
    public Rect Rect => Node.Rect;

    internal override void PutOn(Node node)
    {
        base.PutOn(node);
        if (this is Label label) Rect.Label ??= label;
        else if (this is Image image) Rect.Image ??= image;
        else if (this is Graphic or MeshModifier) Rect.HasMesh = true;
    }

    private protected override void EnabledChanged() => Rect.Redraw();

    // For one-line properties: a new value changes the size, or only the look.
    private protected void Set<T>(ref T field, T value, bool size = false)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (size) Rect.Touch();
        else Rect.Redraw();
    }
}
