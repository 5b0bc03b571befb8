namespace Engine;

/// <summary>
/// A layer of the screen, or of name plates in the world. Code that expects a reference resolution should use <see cref="Units"/>, which is
/// right for every shape of window and every zoom.
/// </summary>
public sealed class Canvas : Widget
{
    /// <summary>When off, presses pass through the whole layer.</summary>
    public bool TakesInput { get; set; } = true;

    /// <summary>Pixels per unit.</summary>
    public float Scale => App.Screen.Scale;

    public Vector2 Pixels => Rect.Size * Scale;

    /// <summary>Its size in units, see <see cref="Screen.Zoom"/>.</summary>
    public Vector2 Units => Rect.Size;

    /// <summary>
    /// The nodes below hang over points of the world: give them a <see cref="Node.Position"/> in metres, and they follow the camera. They
    /// become smaller with distance; to keep them readable, scale them up accordingly.
    /// </summary>
    public bool InWorld { get => Rect.InWorld; set => Rect.InWorld = value; }

    /// <summary>The distance in metres at which a plate of scale 1 has its natural size.</summary>
    public float NaturalDistance { get; set; } = 10;

    /// <summary>Plates that the camera passes closely don't grow beyond this scale.</summary>
    public float LargestScale { get; set; } = float.PositiveInfinity;
}

public sealed partial class Rect
{
    /// <summary>A node that hangs over a point of the world.</summary>
    internal sealed class WorldPlate(Canvas canvas)
    {
        public readonly Canvas Canvas = canvas;
        public Vector3 At;
        public float Scale = 1;

        /// <summary>Where <see cref="At"/> appears on the page.</summary>
        public Vector2 Spot;
    }

    /// <summary>True for the node of a canvas whose children hang in the world; see <see cref="Canvas.InWorld"/>.</summary>
    internal bool InWorld;

    internal WorldPlate? Plate;

    /// <summary>Behind the camera, so it is not shown.</summary>
    internal bool Behind;

    /// <summary>Distance from the camera in metres, 0 for nodes on a page. Where plates overlap, the nearer one belongs in front.</summary>
    public float Depth { get; private set; }

    // The canvas itself may be given a position in the world, but the nodes that hang there don't follow it.
    Vector3 _pagePoint;

    internal Vector3? PointInWorld => InWorld ? _pagePoint : Plate?.At;

    /// <summary>
    /// Hangs the node over a point of the world if its canvas is in the world; otherwise moves its pivot to a pixel of the screen.
    /// </summary>
    internal void StandAt(Vector3 point)
    {
        if (!HangOver(point)) PivotOnScreen = new(point.X, point.Y);
    }

    bool HangOver(Vector3 point)
    {
        if (InWorld)
        {
            _pagePoint = point;
            return true;
        }
        if (Plate is null)
        {
            if (Node.Outer?.FindAbove<Canvas>() is not { InWorld: true } canvas) return false;
            Plate = new(canvas) { Scale = Scale };
            Node.App.Plates.Add(this);
        }
        Plate.At = point;
        return true;
    }

    internal void Follow(Func<Vector3, Vector3>? project)
    {
        var seen = project?.Invoke(Plate!.At) ?? default;
        Depth = seen.Z;
        var behind = seen.Z < .1f;
        if (behind != Behind)
        {
            Behind = behind;
            Shift();
        }
        if (behind) return;
        var scale = Math.Min(Plate!.Scale * Plate.Canvas.NaturalDistance / seen.Z, Plate.Canvas.LargestScale);
        var spot = Node.App.Screen.ToUnits(new(seen.X, seen.Y));
        if (spot == Plate.Spot && scale == _scale) return;
        (Plate.Spot, _scale) = (spot, scale);
        Shift();
    }
}

public sealed partial class App
{
    internal readonly List<Rect> Plates = [];

    /// <summary>Makes name plates follow their units and the camera, once both have moved.</summary>
    void MovePlates()
    {
        Plates.RemoveAll(static p => p.Gone);
        foreach (var plate in Plates)
            if (plate.Node.Live) plate.Follow(Screen.Project);
    }
}
