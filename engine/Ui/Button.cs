namespace Engine;

public sealed class Button : Control, IPointerClick
{
    public Listeners Clicked { get; } = new();

    /// <summary>Whether a press does anything here. A slot that only shows something doesn't light up under the pointer.</summary>
    internal bool HasEffect => Clicked.Count > 0 || Node.Components.Any(c => c != this && c is IPointerClick or IPointerDown);

    /// <summary>Has the same effect as a tap.</summary>
    public void Click()
    {
        if (Enabled && Reacts) Clicked.Raise();
    }

    void IPointerClick.PointerClick(Pointer pointer) => Click();
}
