using Engine.Art;

namespace Engine.Window;

/// <summary>What one picture shows.</summary>
public sealed record Picture(CameraView Camera, Light Light, float Time)
{
    public Scenery? Scenery { get; init; }
    public List<Figure> Figures { get; init; } = [];

    /// <summary>Metres of the sharp zone around the focus; 0 is sharp everywhere.</summary>
    public float Lens { get; init; }

    /// <summary>How blurred the picture is from its edges inwards.</summary>
    public float Blur { get; init; }

    /// <summary>How far the waves of the water have moved, in metres.</summary>
    public Vector2 Flow { get; init; }

    /// <summary>Draws only the figures, on a transparent background, for pictures inside pages.</summary>
    public bool Alone { get; init; }

    /// <summary>The node that defines the origin and the length of a metre, for figures that a page has placed in its own units.</summary>
    public Node? Measure { get; init; }

    internal Stand Place(Figure figure)
    {
        var stand = figure.Stand;
        return Measure is not { } node
            ? stand
            : new(Vector3.Transform(node.ToLocal(stand.Position), node.Rotation), stand.Turn, stand.Scale / node.Scale.Y);
    }
}
