namespace Mrvn;

/// <summary>The picture of an area, clickable everywhere. Somebody who drags it wants to move the map, and not the hero.</summary>
public class CsMapLocation : Component, IPointerClick, IDrag
{
    /// <summary>Receives the clicked point, measured from the picture's lower left corner.</summary>
    public Action<Vector2>? Clicked { get; set; }

    void IPointerClick.PointerClick(Pointer pointer)
    {
        if (!pointer.IsDragging)
            Clicked?.Invoke(Node.Rect.FromScreen(pointer.Position) - Node.Rect.Local.Min);
    }

    void IDrag.Drag(Pointer pointer) { } // the whole map is always visible
}
