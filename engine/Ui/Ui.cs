namespace Engine;

/// <summary>What all pages share.</summary>
public static class Ui
{
    /// <summary>The control that was pressed last; set before press handlers run, so that they can ask for it.</summary>
    public static Node? Selected { get => App.Current.Input.Selected; set => App.Current.Input.Selected = value; }

    /// <summary>Pixels that a pointer moves before it drags.</summary>
    public static float DragThreshold { get => App.Current.Input.DragThreshold; set => App.Current.Input.DragThreshold = value; }

    /// <summary>The UI node that a press at this pixel would hit.</summary>
    public static Node? Hit(Vector2 pixel) => App.Current.Input.Hit(pixel);

    /// <summary>True if the node is shown and reacts, and nothing covers its middle.</summary>
    public static bool CanBePressed(Node node)
    {
        if (!node.ActiveInTree || node.Own<Control>() is { Reacts: false }) return false;
        var top = App.Current.Input.Hit(InputFeed.Middle(node));
        while (top is not null && top != node) top = top.Outer;
        return top is not null;
    }
}
