namespace Mrvn;

/// <summary>The picture of a land, which can be pressed anywhere.</summary>
public class CsMapLocation : Component, IPointerClick
{
    /// <summary>Hears the point, from the picture's lower left corner.</summary>
    public Action<Vector2>? Clicked { get; set; }

    void IPointerClick.PointerClick(Pointer pointer) => Clicked?.Invoke(Node.Rect.FromScreen(pointer.Position) - Node.Rect.Local.Min);
}
