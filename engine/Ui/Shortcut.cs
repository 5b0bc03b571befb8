namespace Engine;

/// <summary>A key that presses the button or toggle as a finger would: only one that can be reached hears it, and never while the player writes.</summary>
public sealed class Shortcut : Widget
{
    public Key Key { get; set; }

    /// <summary>Does the same, but the button doesn't name it.</summary>
    public Key Also { get; set; }

    /// <summary>As it is written on the keyboard.</summary>
    public string KeyName => Key switch
    {
        >= Key.Digit0 and <= Key.Digit9 => $"{Key - Key.Digit0}",
        Key.Escape => "Esc",
        _ => Key.ToString(),
    };

    /// <summary>True while the button hears of it, for whoever does something else than at a press.</summary>
    public bool IsPressing { get; private set; }

    protected internal override void Update()
    {
        var key = Input.WasHit(Key) ? Key : Also;
        if (!Input.WasHit(key) || App.Input.IsWriting || !Ui.CanBePressed(Node) || !Input.Take(key)) return;
        (IsPressing, App.Input.LastShortcut) = (true, key);
        if (Node.Own<Toggle>() is { } toggle) toggle.Click();
        else Node.Get<Button>().Click();
        IsPressing = false;
        App.Input.TellPressedByKey(Node);
    }
}

/// <summary>Shows the key of the button on which it stands, or a letter of its own, to whoever has a keyboard.</summary>
public sealed class KeyCap : Widget
{
    protected internal override void Update()
    {
        var key = Node.FindAbove<Shortcut>();
        Rect.Alpha = Input.HasKeyboard && key?.Node.Own<Control>() is null or { Reacts: true } ? 1 : 0;
        if (key is not null) Node.Get<Label>().Text = key.KeyName;
    }
}

public sealed partial class InputFeed
{
    /// <summary>The key that has pressed a button; None if a finger was the last to press something.</summary>
    public Key LastShortcut { get; internal set; }

    /// <summary>Keys have done to this node what a finger would: for whoever waits for a press on it.</summary>
    public event Action<Node>? PressedByKey;

    public void TellPressedByKey(Node node) => PressedByKey?.Invoke(node);
}
