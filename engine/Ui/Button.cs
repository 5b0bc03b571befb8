namespace Engine;

public sealed class Button : Control, IPointerClick
{
    public Listeners Clicked { get; } = new();

    /// <summary>Whether a press does anything here. A slot that only shows something doesn't light up under the pointer.</summary>
    internal bool HasEffect => Clicked.Count > 0 || Node.Components.Any(c => c != this && c is IPointerClick or IPointerDown);

    /// <summary>Called by a press on it, or on its key, while it isn't interactable: it can tell the player why.</summary>
    public Action? Refused { get; set; }

    /// <summary>Has the same effect as a tap.</summary>
    public void Click()
    {
        if (!Enabled) return;
        if (Reacts) Clicked.Raise();
        else if (!Interactable) Refused?.Invoke();
    }

    void IPointerClick.PointerClick(Pointer pointer) => Click();
}
