namespace Mrvn;

/// <summary>The picture of an area, clickable everywhere.</summary>
public class CsMapLocation : Component, IPointerClick
{
    /// <summary>Receives the clicked point, measured from the picture's lower left corner.</summary>
    public Action<Vector2>? Clicked { get; set; }

    void IPointerClick.PointerClick(Pointer pointer) => Clicked?.Invoke(Node.Rect.FromScreen(pointer.Position) - Node.Rect.Local.Min);
}
