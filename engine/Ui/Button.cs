namespace Engine;

public sealed class Button : Control, IPointerClick
{
    public Listeners Clicked { get; } = new();

    /// <summary>Has the same effect as a tap.</summary>
    public void Click()
    {
        if (Reacts && Enabled) Clicked.Raise();
    }

    void IPointerClick.PointerClick(Pointer pointer) => Click();
}
