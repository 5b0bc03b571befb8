namespace Engine;

/// <summary>Base of everything that the player can press.</summary>
public abstract class Control : Widget, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    /// <summary>For how many seconds a press by key is seen. A finger stays longer.</summary>
    const float KeyPress = .12f;

    bool _interactable = true;
    DelayedCall? _keyPress;

    /// <summary>
    /// When off, it looks disabled and does nothing, but still takes the press. With <c>Enabled</c> off, the press goes to its parent.
    /// </summary>
    public bool Interactable { get => _interactable; set => Set(ref _interactable, value); }

    /// <summary>See <see cref="Rect.Meaning"/>.</summary>
    public object? Meaning { get => Rect.Meaning; set => Rect.Meaning = value; }

    /// <summary>
    /// Whether nobody wants to press it by accident, because it pays without a question. After it has appeared or begun to, a press only
    /// counts once the player must have noticed.
    /// </summary>
    public bool Careful { get; set => Set(ref field, value); }

    /// <summary>
    /// Each press adds a bit of the same, so the player may press it quickly many times, even if that pays. See <see
    /// cref="InputFeed.Commit"/>.
    /// </summary>
    public bool Repeats { get; set; }

    /// <summary>Whether it looks different while a pointer is over it or presses it.</summary>
    public bool ShowsPress { get; set; } = true;

    public bool IsPressed { get; private set; }
    public bool IsOver { get; private set; }

    /// <summary>True if neither its own switch nor a group above disables it.</summary>
    internal bool Reacts
    {
        get
        {
            if (!_interactable) return false;
            for (var at = Node; at is not null; at = at.Outer)
                if (at.Own<CanvasGroup>() is { Enabled: true, Interactable: false }) return false;
            return true;
        }
    }

    private protected virtual void Press(Pointer pointer) { }

    internal void ShowKeyPress()
    {
        Show(Reacts);
        _keyPress = After(KeyPress, () => Show(false));
    }

    void Show(bool pressed)
    {
        _keyPress?.Cancel(); // the end of one press doesn't hide the next
        IsPressed = pressed;
        Rect.Redraw();
    }

    void IPointerDown.PointerDown(Pointer pointer)
    {
        Show(Reacts);
        if (IsPressed) Press(pointer);
    }

    void IPointerUp.PointerUp(Pointer pointer) => Show(false);
    void IPointerEnter.PointerEnter(Pointer pointer) { IsOver = true; Rect.Redraw(); }
    void IPointerExit.PointerExit(Pointer pointer) { IsOver = false; Rect.Redraw(); }

    protected internal override void Hidden() => IsPressed = IsOver = false;
}
