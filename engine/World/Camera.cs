using Engine.Art;

namespace Engine;

public readonly record struct Ray(Vector3 Origin, Vector3 Direction);

/// <summary>Looks along its node's forward axis. Screen points are pixels from the lower left, with the depth in metres as Z.</summary>
public sealed class Camera : WorldPart
{
    int? _mask;

    /// <summary>The camera that shows the world: the one with the tag "MainCamera", otherwise the first enabled one.</summary>
    public static Camera? Main
    {
        get
        {
            Camera? first = null;
            foreach (var camera in Parts.All<Camera>())
                if (!camera.Enabled || camera.Picture != "") continue;
                else if (camera.Node.Tag == "MainCamera") return camera;
                else first ??= camera;
            return first;
        }
    }

    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView { get; set; } = 45;

    public float Near { get; set; } = .3f;
    public float Far { get; set; } = 420;

    /// <summary>One bit for each layer that is drawn. By default, models of pages, on the layer "UIChar", are left out.</summary>
    public int Mask { get => _mask ?? ~Bit("UIChar"); set => _mask = value; }

    /// <summary>The distance at which the nodes of each layer disappear; 0 means <see cref="Far"/>.</summary>
    public float[] LayerDistances { get; set; } = new float[32];

    /// <summary>Name of the picture that a page shows; empty for a camera that fills the window.</summary>
    public string Picture { get; set; } = "";

    /// <summary>
    /// The subject of the picture: shadows are sharpest there, and things between it and the camera fade away. By default, it is the
    /// player's hero.
    /// </summary>
    public Vector3? Focus { get; set; }

    /// <summary>Portraits: metres of the sharp zone around the focus; 0 is sharp everywhere.</summary>
    public float Lens { get; set; }

    int Bit(string layer) => App.Options.Layers.IndexOf(layer) is >= 0 and var at ? 1 << at : 0;

    public Vector2 Pixels => App.Screen.Pixels;

    public bool Shows(int layer) => (Mask & 1 << layer) != 0;

    CameraView Bare => new(Node.Position, Node.Position + Node.Forward * 10, FieldOfView, Near, Far);

    internal CameraView View
    {
        get
        {
            var (at, forward) = (Node.Position, Node.Forward);
            return new(at, at + forward * 10, FieldOfView, Near, Far) { Focus = Focus ?? Hero() ?? Seen(at, forward) ?? at + forward * 10 };
        }
    }

    // The nearest figure in the middle of the picture.
    static Vector3? Seen(Vector3 eye, Vector3 forward)
    {
        float best = 30;
        foreach (var figure in Parts.All<Figure>())
        {
            var way = figure.Node.Position + Vector3.UnitY - eye;
            var ahead = Vector3.Dot(way, forward);
            if (ahead > .3f && ahead < best && (way - forward * ahead).Length() < 1.5f) best = ahead;
        }
        return best < 30 ? eye + forward * best : null;
    }

    static Vector3? Hero()
    {
        foreach (var figure in Parts.All<Figure>())
            if (figure.Node.Tag == "Player") return figure.Node.Position + new Vector3(0, 1.1f, 0);
        return null;
    }

    /// <summary>A point of the world on the screen. Behind the camera, the depth is negative.</summary>
    public Vector3 ToScreen(Vector3 world)
    {
        var (view, pixels) = (Bare, Pixels);
        var way = world - view.Eye;
        var depth = Vector3.Dot(way, view.Forward);
        var scale = pixels.Y / 2 / MathF.Tan(FieldOfView * Maths.Rad / 2) / (MathF.Abs(depth) < 1e-4f ? 1e-4f : depth);
        return new(pixels.X / 2 + Vector3.Dot(way, view.Right) * scale, pixels.Y / 2 + Vector3.Dot(way, view.Up) * scale, depth);
    }

    /// <summary>The ray from the camera through a pixel.</summary>
    public Ray ToRay(Vector2 pixel)
    {
        var (view, pixels) = (Bare, Pixels);
        var unit = MathF.Tan(FieldOfView * Maths.Rad / 2) / (pixels.Y / 2);
        var way = view.Forward + view.Right * (pixel.X - pixels.X / 2) * unit + view.Up * (pixel.Y - pixels.Y / 2) * unit;
        return new(view.Eye, Vector3.Normalize(way));
    }

    /// <summary>The six sides of the visible space; normals point inwards.</summary>
    public Plane[] Planes
    {
        get
        {
            var view = View;
            var up = MathF.Tan(FieldOfView * Maths.Rad / 2);
            var side = up * Pixels.X / Pixels.Y;
            Plane Through(Vector3 point, Vector3 normal) => new(Vector3.Normalize(normal), -Vector3.Dot(point, Vector3.Normalize(normal)));
            return
            [
                Through(view.Eye, view.Right + view.Forward * side), Through(view.Eye, view.Forward * side - view.Right),
                Through(view.Eye, view.Up + view.Forward * up), Through(view.Eye, view.Forward * up - view.Up),
                Through(view.Eye + view.Forward * Near, view.Forward), Through(view.Eye + view.Forward * Far, -view.Forward),
            ];
        }
    }

    private protected override void Join(WorldParts parts)
    {
        parts.All<Camera>().Add(this);
        App.Screen.Project ??= static point => Main is var camera && camera != null ? camera.ToScreen(point) : default;
    }

    private protected override void Leave(WorldParts parts) => parts.All<Camera>().Remove(this);
}
