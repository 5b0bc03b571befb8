namespace Engine;

/// <summary>What a sign is called. A view of the game shows it beside a mouse that rests there.</summary>
public sealed class Tip : Widget
{
    public string Text { get; set; } = "";

    /// <summary>The key that does the same, if there is one.</summary>
    public string? Key => Node.Own<Shortcut>()?.KeyName;
}

public static partial class Input
{
    /// <summary>The tip below a mouse that presses nothing, and has pressed nothing there.</summary>
    public static Tip? Tip => IsMouse && Feed.Main is { IsDown: false, Target: { Live: true } over } && over.FindAbove<Tip>() is var tip && tip != Feed.Main.Known ? tip : null;
}
