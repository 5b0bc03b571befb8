using Mrvn;

namespace Tests.Ingame;

/// <summary>
/// What has appeared since a moment, and lies over something else that can be pressed or over the name of the target. What fills the whole
/// screen may do so: it is the player's turn to answer it. So may notices, which soon go away and let presses through.
/// </summary>
sealed class Overlay
{
    readonly record struct Place(Vector2 Min, Vector2 Max)
    {
        public bool Meets(Place other) =>
            Vector2.Min(Max, other.Max) - Vector2.Max(Min, other.Min) is { X: > Touch, Y: > Touch };
    }

    /// <summary>The shadows and rounded corners of two things may touch, in pixels.</summary>
    const float Touch = 4;

    readonly Engine.Window.Pages _pages;
    readonly HashSet<Node> _known, _free;

    public Overlay(SceneClient client)
    {
        _pages = client.Pages;
        _known = [.. Drawn()];
        _free = [.. _known.Where(IsFree)];
    }

    /// <summary>Everything that can be seen, in painting order.</summary>
    IEnumerable<Node> Drawn() =>
        Scenes.GetNode("MainUI").FindAll<Widget>(hidden: false).Select(widget => widget.Node).Distinct()
            .Where(node => !node.Path.Contains("PanelToast") && !node.Path.Contains("AreaToast"))
            .Where(node => _pages.Theme.IsSeen(node) && AlphaOf(node) > .2f);

    static float AlphaOf(Node? node) => node is not { IsUi: true } ? 1 : node.Rect.Alpha * AlphaOf(node.Parent);

    static bool IsFree(Node node) => node.Find<Control>() != null && Ui.CanBePressed(node);

    public IEnumerable<string> Faults()
    {
        var drawn = Drawn().Select(node => (Node: node, Place: PlaceOf(node))).ToArray();
        foreach (var (i, (node, place)) in drawn.Index())
        {
            var isFree = IsFree(node);
            if (_free.Contains(node) && !isFree && Ui.Hit(InputFeed.Middle(node)) is { } top && IsBeside(top, node) && !FillsScreen(top))
                yield return $"{NameOf(top)} blocks {node.Path}";
            if (isFree || node == NameOfTarget)
                foreach (var (other, on) in drawn.Skip(i + 1))
                    if (!_known.Contains(other) && IsBeside(other, node) && on.Meets(place) && !FillsScreen(other))
                        yield return $"{NameOf(other)} lies on {node.Path}";
        }
    }

    /// <summary>Null while a menu covers it.</summary>
    static Node? NameOfTarget =>
        Scenes.FindFirst<MenuFrame>() == null ? Scenes.FindNode("PanelTargetGUI/ImageMonsterTargetGUI/TextLevelName") : null;

    /// <summary>The parts of one panel are arranged by its template.</summary>
    static bool IsBeside(Node one, Node other) => PanelOf(one) != PanelOf(other);

    static Node PanelOf(Node node) => node.Parent?.Parent?.Parent == null ? node : PanelOf(node.Parent);

    static string NameOf(Node node) => string.Join('/', node.Path.Split('/').Skip(2).Take(2));

    /// <summary>Whether a press in any corner of the screen hits the same panel.</summary>
    static bool FillsScreen(Node node) =>
        Array.TrueForAll([new(2), App.Current.Screen.Pixels - new Vector2(2)], corner => Ui.Hit(corner) is { } top && !IsBeside(top, node));

    /// <summary>In pixels, without what a list or the round map cuts off.</summary>
    static Place PlaceOf(Node node)
    {
        var place = CornersOf(node);
        for (var at = node.Parent; at is { IsUi: true }; at = at.Parent)
            if (at.Name is "Viewport" or "ImageMask" && CornersOf(at) is var hole)
                place = new(Vector2.Max(place.Min, hole.Min), Vector2.Min(place.Max, hole.Max));
        return place;
    }

    static Place CornersOf(Node node)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        node.Rect.Corners(corners);
        return new(corners[0], corners[2]);
    }
}
