namespace Engine;

/// <summary>
/// The name of an icon, or the reason why a button can't be pressed. A view of the game shows it next to a mouse that rests there. The node
/// becomes a target for the mouse, even if it is only a label.
/// </summary>
public sealed class Tip : Widget, IPointerHandler
{
    public string Text { get; set; } = "";

    /// <summary>The node's tip. If it has none yet, it gets one.</summary>
    public static Tip On(Node node) => node.Find<Tip>() ?? node.Add<Tip>();

    /// <summary>The key that does the same, if it has one of its own.</summary>
    public string? Key => Node.Own<Shortcut>() is { Key: not Engine.Key.None } shortcut ? shortcut.KeyName : null;
}

public static partial class Input
{
    /// <summary>What the mouse rests on, unless a button is down or the player has just pressed it and knows what it is.</summary>
    public static Node? Pointed =>
        IsMouse && Feed.Main is { IsDown: false, Target: { Live: true } over } && Pointer.Named(over) != Feed.Main.Known ? over : null;

    public static Tip? Tip => Pointed?.FindAbove<Tip>();
}
