using Engine.Art;
using SkiaSharp;

namespace Engine.Window;

/// <summary>
/// Models inside pages. Figures below a "stage" of a page, on the layer "UIChar", are drawn into a picture as wide as the stage; the page
/// paints that picture in its own order. The camera below the stage, if there is one, gives the angle and can be switched off.
/// </summary>
sealed class StageViews(ShaderChoice shaders, Meshes meshes, EffectPainter effects)
{
    sealed class View(Shaders shaders, Renderer renderer, Target target, Vector2 size)
    {
        public readonly Shaders Shaders = shaders;
        public readonly Renderer Renderer = renderer;
        public readonly Target Target = target;
        public readonly Vector2 Size = size;
        public int Frame;
        public SKImage? Image;

        public void Free()
        {
            Image?.Dispose();
            Renderer.Free();
            Target.Free();
        }
    }

    const float Room = 1.12f;

    /// <summary>No picture has more pixels than this in a row or column.</summary>
    const float Finest = 2048;

    /// <summary>Jumping figures may leave the stage at the top, by this part of its height.</summary>
    const float Jump = .4f;

    /// <summary>How much higher the picture must be for somebody who sits on an animal.</summary>
    const float WithRider = 1.5f;

    readonly Dictionary<Node, View> _views = [];
    readonly Dictionary<Node, List<Figure>> _casts = [];

    /// <summary>The part of a page that the models on a stage may cover.</summary>
    public static SKRect Reach(SKRect stage) => stage with { Top = stage.Top - stage.Height * Jump };

    /// <summary>The picture of a stage for a painter on the same graphics context; null while there is nothing on it.</summary>
    public SKImage? Picture(Node stage, GRContext gpu)
    {
        if (!_views.TryGetValue(stage, out var view) || view.Frame != stage.App.Frame) return null;
        var info = new GRGlTextureInfo(0x0DE1, view.Target.Color, 0x8058);
        return view.Image ??= SKImage.FromTexture(
            gpu,
            new GRBackendTexture(view.Target.Width, view.Target.Height, false, info),
            GRSurfaceOrigin.BottomLeft,
            SKColorType.Rgba8888,
            SKAlphaType.Premul
        );
    }

    public void Draw(App app, WorldParts parts)
    {
        Gather(parts);
        foreach (var (stage, cast) in _casts) Draw(app, parts, stage, cast);
        foreach (var (stage, view) in _views.ToArray())
            if (view.Frame < app.Frame - 60)
            {
                view.Free();
                _views.Remove(stage);
            }
    }

    void Gather(WorldParts parts)
    {
        _casts.Clear();
        foreach (var figure in parts.All<Figure>())
            if (StageOf(figure.Node) is { } stage && figure.Enabled && figure.HasBody && figure.Model is not null)
                if (_casts.TryGetValue(stage, out var cast)) cast.Add(figure);
                else _casts[stage] = [figure];
    }

    static Node? StageOf(Node node)
    {
        for (var at = node.Outer; at is not null; at = at.Outer)
            if (at.UiOrNull is { } rect) return rect.Kind == "stage" ? at : null;
        return null;
    }

    void Draw(App app, WorldParts parts, Node stage, List<Figure> cast)
    {
        var camera = stage.FindBelow<Camera>();
        if (camera is { Enabled: false } or { Node.ActiveInTree: false }) return;
        // Pages place models in their own large units; the first one is the measure for all.
        var first = cast[0];
        if (!meshes.Wait && !first.Model!.IsReady())
        {
            if (_views.TryGetValue(stage, out var last)) last.Frame = app.Frame; // its picture stays until then
            return;
        }
        if (first.Model!.Shape is not { } mesh)
        {
            meshes.Of(first); // reports why
            return;
        }
        var size = stage.Rect.Size * new Vector2(1, 1 + Jump) * app.Screen.Scale;
        size = Vector2.Max(size * MathF.Min(1, Finest / MathF.Max(size.X, size.Y)), new(16));
        // Only now, because a new picture shows whatever the graphics card had in that memory.
        var view = ViewOf(stage, new(MathF.Round(size.X), MathF.Round(size.Y)));
        view.Frame = app.Frame;
        var picture = new Picture(
            Portrait(
                mesh,
                first,
                size.X / size.Y * (1 + Jump),
                camera?.FieldOfView ?? 20,
                cast.Exists(figure => figure.Seat is { Gone: false }) ? WithRider : 1
            ),
            WorldView.Studio, (float)(app.Now % 3600))
        {
            Figures = cast,
            Alone = true,
            Measure = first.Node,
        };
        view.Renderer.Draw(picture, matrix => DrawEffects(parts, stage, picture, matrix, view.Renderer), view.Target);
        stage.Rect.Redraw(); // it is alive, so the page must not keep an old picture
    }

    // Effects only know their position on the page, so the camera is moved there.
    void DrawEffects(WorldParts parts, Node stage, Picture picture, Matrix4x4 matrix, Renderer renderer)
    {
        var (at, scale, camera) = (picture.Measure!.Position, picture.Measure.Scale.Y, picture.Camera);
        var toStage = Matrix4x4.CreateTranslation(-at) * Matrix4x4.CreateScale(1 / scale);
        effects.Draw(toStage * matrix, camera with { Eye = camera.Eye * scale + at, Target = camera.Target * scale + at }, picture.Time,
            parts, [], null, part => part.Enabled && StageOf(part.Node) == stage, renderer, clearGround: true);
    }

    // The whole figure with a little space around it. A weapon that is held out may extend beyond the picture, but wing tips may not.
    static CameraView Portrait(Art.Mesh mesh, Figure figure, float aspect, float fov, float higher)
    {
        float scale = figure.Model!.Scale, height = mesh.High.Y * scale * higher, width = (mesh.High.X - mesh.Low.X) * scale;
        if (figure.OnGround) width = MathF.Min(width, height * 1.5f);
        var half = MathF.Max(height, width / aspect) * Room / 2;
        var slope = MathF.Tan(fov * Maths.Rad / 2);
        return new(new(0, height * .54f, -half / slope), new(0, height * .5f, 0), 2 * MathF.Atan(slope * (1 + Jump)) / Maths.Rad)
        {
            Shift = -Jump / (1 + Jump), // all the additional space is above the stage
        };
    }

    View ViewOf(Node stage, Vector2 size)
    {
        if (_views.TryGetValue(stage, out var known))
        {
            if (known.Size == size && known.Shaders == shaders.Now) return known;
            known.Free();
        }
        var (w, h, now) = ((int)size.X, (int)size.Y, shaders.Now);
        return _views[stage] = new(
            now,
            new(now, meshes, w, h, now.Plain ? 1 : 2, 1024),
            new(w, h, color: true, depth: false, bytes: true),
            size
        );
    }
}
