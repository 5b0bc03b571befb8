namespace Engine;

/// <summary>The name of an icon. A view of the game shows it next to a mouse that rests there.</summary>
public sealed class Tip : Widget
{
    public string Text { get; set; } = "";

    /// <summary>The node's tip. If it has none yet, it gets one.</summary>
    public static Tip On(Node node) => node.Find<Tip>() ?? node.Add<Tip>();

    /// <summary>The key that does the same, if there is one.</summary>
    public string? Key => Node.Own<Shortcut>()?.KeyName;
}

public static partial class Input
{
    /// <summary>The tip under the mouse, unless a button is down or something was pressed there.</summary>
    public static Tip? Tip =>
        IsMouse && Feed.Main is { IsDown: false, Target: { Live: true } over } && over.FindAbove<Tip>() is var tip && tip != Feed.Main.Known
            ? tip
            : null;
}
