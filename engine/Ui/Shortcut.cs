namespace Engine;

/// <summary>
/// A key that presses the button or toggle as a finger would: only if it could be pressed now, and never while the player is typing.
/// </summary>
public sealed class Shortcut : Widget
{
    public Key Key { get; set; }

    /// <summary>Other keys that do the same, but aren't shown on the button.</summary>
    public Key[] Also { get; set; } = [];

    /// <summary>The key's label on the keyboard.</summary>
    public string KeyName => Key switch
    {
        >= Key.Digit0 and <= Key.Digit9 => $"{Key - Key.Digit0}",
        Key.Escape => "Esc",
        _ => Key.ToString(),
    };

    /// <summary>
    /// Asked when the key is hit while something covers the button. True if that has made way, and the key may press the button after all.
    /// </summary>
    public Func<bool>? Uncover { get; set; }

    /// <summary>True while the key triggers the button, for listeners that treat a key differently from a press.</summary>
    public bool IsPressing { get; private set; }

    protected internal override void Update()
    {
        var key = Input.WasHit(Key) ? Key : Array.Find(Also, Input.WasHit);
        if (!Input.WasHit(key) || App.Input.IsWriting) return;
        if (Ui.CanBePressed(Node) || Uncover?.Invoke() == true && Ui.CanBePressed(Node)) Press(key);
    }

    internal bool Has(Key key) => key == Key || Also.Contains(key);

    internal void Press(Key key)
    {
        if (!Input.Take(key) || App.Input.IsDone(Node)) return;
        App.Input.PressedLast = this;
        Node.Get<Control>().ShowKeyPress();
        IsPressing = true;
        App.Input.Click(Node, Node.Own<Toggle>() is { } toggle ? toggle.Click : Node.Get<Button>().Click);
        IsPressing = false;
        App.Input.TellPressedByKey(Node);
    }
}

/// <summary>In a window, Enter presses the button that stands out, if there is exactly one that can be pressed now.</summary>
public sealed class EnterKey : Widget
{
    /// <summary>The style of such buttons.</summary>
    public string? Look { get; set; }

    Node? Only =>
        Node.FindAll<Button>(hidden: false).FindAll(button => button.Rect.Look == Look && Ui.CanBePressed(button.Node)) is [var only]
            ? only.Node
            : null;

    protected internal override void Update()
    {
        if (!Input.WasHit(Key.Enter) || App.Input.IsWriting || Only is not { } only) return;
        // If two windows are side by side, nobody knows which one the player means.
        if (Scenes.FindAll<EnterKey>().TrueForAll(window => window.Only is not { } other || other == only))
            (only.Own<Shortcut>() ?? only.Add<Shortcut>()).Press(Key.Enter);
    }
}

/// <summary>
/// Shows the key of its button, or a letter of its own, if the player has a keyboard. Also shows a whole part of a page only then.
/// </summary>
public sealed class KeyCap : Widget
{
    protected internal override void Update()
    {
        var (key, label) = (Node.FindAbove<Shortcut>(), Node.Own<Label>());
        if (key is not null && label is not null) label.Text = key.KeyName;
        var isEmpty = label is { Text: "" };
        Rect.Alpha = Input.HasKeyboard && !isEmpty && key?.Node.Own<Control>() is null or { Reacts: true } ? 1 : 0;
    }
}

public sealed partial class InputFeed
{
    /// <summary>Raised when keys have done what a press on this node would do, for code that waits for such a press.</summary>
    public event Action<Node>? PressedByKey;

    public void TellPressedByKey(Node node) => PressedByKey?.Invoke(node);
}
