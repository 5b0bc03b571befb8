namespace Engine;

/// <summary>Fades a part of a page or disables it.</summary>
public sealed class CanvasGroup : Widget
{
    public float Alpha { get => Rect.Alpha; set => Rect.Alpha = value; }

    /// <summary>When off, no button or other control below reacts, but they still block presses from what lies behind.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>When off, presses pass through to what lies behind.</summary>
    public bool TakesInput { get; set; } = true;
}
