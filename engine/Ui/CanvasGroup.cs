namespace Engine;

/// <summary>Dims a part of a page or takes it out of play.</summary>
public sealed class CanvasGroup : Widget
{
    public float Alpha { get => Rect.Alpha; set => Rect.Alpha = value; }

    /// <summary>Off, no button or other control below reacts; they still keep presses from what lies behind.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Off, presses go through to what lies behind.</summary>
    public bool TakesInput { get; set; } = true;
}
