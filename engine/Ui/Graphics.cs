namespace Engine;

/// <summary>
/// A corner of a mesh: its position in units from the pivot with y upwards, its colour, and its texture coordinates, 0 to 1 from the lower
/// left.
/// </summary>
public record struct Vertex(Vector2 Position, Color Color, Vector2 Texture = default);

/// <summary>Triangles on a page.</summary>
public sealed class UiMesh
{
    public List<Vertex> Vertices { get; } = [];

    /// <summary>Three indices into <see cref="Vertices"/> for each triangle.</summary>
    public List<int> Triangles { get; } = [];

    public void AddTriangle(int a, int b, int c) => Triangles.AddRange([a, b, c]);

    /// <summary>Four corners in order around the edge.</summary>
    public void AddQuad(Vertex a, Vertex b, Vertex c, Vertex d)
    {
        var first = Vertices.Count;
        Vertices.AddRange([a, b, c, d]);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first, first + 2, first + 3);
    }

    public void Clear()
    {
        Vertices.Clear();
        Triangles.Clear();
    }

    /// <summary>Three corners for each triangle, to be changed and added again.</summary>
    public List<Vertex> GetTriangles() => Triangles.ConvertAll(i => Vertices[i]);

    public void AddTriangles(List<Vertex> corners)
    {
        foreach (var corner in corners)
        {
            Triangles.Add(Vertices.Count);
            Vertices.Add(corner);
        }
    }
}

/// <summary>A surface that code draws with triangles, such as a veil with a hole.</summary>
public abstract class Graphic : Widget
{
    Color _color = Color.White;

    public Color Color { get => _color; set => Set(ref _color, value); }

    /// <summary>Whether it blocks presses from what lies behind.</summary>
    public bool TakesInput { get; set; } = true;

    /// <summary>Fills the empty mesh. Called before drawing if the size or colour has changed, or after <see cref="Refill"/>.</summary>
    protected internal abstract void Fill(UiMesh mesh);

    /// <summary>To be called when the shape has changed.</summary>
    protected void Refill() => Rect.Redraw();

    /// <summary>The rectangle relative to the pivot, rounded to whole pixels of the screen.</summary>
    protected (Vector2 Min, Vector2 Max) Bounds
    {
        get
        {
            var (min, max) = Rect.Local;
            var scale = App.Screen.Scale;
            return (Snap(min), Snap(max));

            Vector2 Snap(Vector2 p) => new(MathF.Round(p.X * scale) / scale, MathF.Round(p.Y * scale) / scale);
        }
    }
}

/// <summary>
/// Changes the mesh of the graphic, text or picture on its node. A text or picture is passed as one rectangle, of which only the colours
/// count: they are laid over the letters or the surface.
/// </summary>
public abstract class MeshModifier : Widget
{
    protected internal abstract void Modify(UiMesh mesh);
}

/// <summary>A line around the letters of a text, or around the shape of a picture.</summary>
public sealed class Outline : Widget
{
    Color _color = new(0, 0, 0, .8f);
    float _width = 1.5f;

    public Color Color { get => _color; set => Set(ref _color, value); }

    /// <summary>In units, outwards.</summary>
    public float Width { get => _width; set => Set(ref _width, value); }
}

/// <summary>Makes the letters of the text on its node jump in one after the other. Until it is played, the text is simply shown.</summary>
public sealed class TextEffect : Widget
{
    const float Step = .03f, Jump = .18f;

    double _since = double.NegativeInfinity;

    /// <summary>Starts from the beginning.</summary>
    public void Play()
    {
        _since = App.Now;
        Rect.Redraw();
    }

    public bool IsPlaying => App.Now - _since < Jump + Step * (Rect.Label?.Text.Length ?? 0);

    /// <summary>The current size of a letter, 1 when it has arrived, and its opacity, 0 to 1.</summary>
    public (float Scale, float Alpha) Letter(int index)
    {
        var t = (float)Math.Clamp((App.Now - _since - index * Step) / Jump, 0, 1);
        return (1.7f - .7f * Tween.Shape(Ease.OutBack, t), Math.Min(1, t * 2));
    }

    protected internal override void Update()
    {
        if (IsPlaying || _last) Rect.Redraw();
        _last = IsPlaying;
    }

    bool _last;
}

public sealed partial class Rect
{
    UiMesh? _mesh;
    int _meshOf = -1;

    internal bool HasMesh;

    /// <summary>
    /// What the node's <see cref="Graphic"/> and mesh modifiers draw; null for most nodes. On a text or picture it holds
    /// the colours to lay over it.
    /// </summary>
    internal UiMesh? Mesh
    {
        get
        {
            if (!HasMesh) return null;
            Node.App.Arrange();
            if (_mesh is not null && _meshOf == Version) return _mesh;
            _mesh ??= new();
            _mesh.Clear();
            var graphic = Node.Own<Graphic>();
            var modifiers = Node.Components.Where(c => c is MeshModifier { Enabled: true }).ToArray();
            if (graphic is { Enabled: true }) Try(graphic, () => graphic.Fill(_mesh));
            else if (modifiers.Length > 0) FillPlain(_mesh);
            foreach (var c in modifiers) Try(c, () => ((MeshModifier)c).Modify(_mesh));
            _meshOf = Version;
            return _mesh.Vertices.Count > 0 ? _mesh : null;
        }
    }

    void Try(Component owner, Action fill)
    {
        try { fill(); }
        catch (Exception e) { Node.App.Fail(e, owner); }
    }

    void FillPlain(UiMesh mesh)
    {
        var (min, max) = Local;
        var color = Label?.Color ?? Image?.Color ?? Color.White;
        mesh.AddQuad(
            new(min, color, new(0, 0)),
            new(new(min.X, max.Y), color, new(0, 1)),
            new(max, color, new(1, 1)),
            new(new(max.X, min.Y), color, new(1, 0))
        );
    }
}
