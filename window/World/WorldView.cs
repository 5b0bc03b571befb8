using Engine.Art;

namespace Engine.Window;

/// <summary>
/// Draws the world of an app as its main camera sees it: landscape, figures and effects. One line puts it into the window: <c>window.World
/// = new WorldView(app).Draw</c>.
/// </summary>
public sealed class WorldView(App app)
{
    // The latest one is at the end.
    readonly List<Scenery> _sceneries = [];
    readonly List<Figure> _figures = [];
    ShaderChoice? _shaders;
    Meshes? _meshes;
    EffectPainter? _effects;
    StageViews? _stages;
    Renderer? _renderer;
    Patchwork? _patchwork;
    (int Width, int Height, float Sharpness) _size;
    (Place? Place, Task Work) _preparing = (null, Task.CompletedTask);

    /// <summary>For pictures: waits for everything instead of showing it once it is ready.</summary>
    public bool Wait { get; init; }

    public int DrawCalls => _renderer?.DrawCalls ?? 0;
    public Renderer? Renderer => _renderer;
    /// <summary>Number and bytes of the models on the graphics card, for measurements.</summary>
    public (int Count, long Bytes) Meshes => (_meshes?.Count ?? 0, _meshes?.Bytes ?? 0);

    /// <summary>Paints the world into the window. Without a camera it leaves everything as it is.</summary>
    public void Draw(int width, int height) => app.Do(() =>
    {
        Prepare(width, height);
        var parts = App.Single<WorldParts>();
        _stages!.Draw(app, parts);
        if (Camera.Main is { } camera) Draw(parts, camera);
    });

    void Draw(WorldParts parts, Camera camera)
    {
        var place = Landscape(parts);
        var patched = parts.All<Patch>().Count > 0;
        Cast(parts, camera);
        var view = camera.View;
        var picture = new Picture(view, Light(parts), (float)(Time.ExactNow % 3600))
        {
            Scenery = place is null ? null : patched ? Patches(place, parts.All<Patch>()) : Scenery(place),
            Figures = _figures,
            Lens = camera.Lens,
            Flow = parts.First<Landscape>()?.Flow ?? default,
            Blur = Air.Main?.Blur ?? 0,
        };
        _renderer!.Draw(picture, matrix =>
            _effects!.Draw(matrix, view, picture.Time, parts, _figures, patched ? null : place, p => Shown(p, camera, view), _renderer)
        );
    }

    /// <summary>Pixels in a row or column: many graphics cards can't draw larger pictures.</summary>
    const float Largest = 8192;

    void Prepare(int width, int height)
    {
        _shaders ??= new(app.Library);
        _meshes ??= new() { Wait = Wait };
        _effects ??= new(app.Library);
        _stages ??= new(_shaders, _meshes, _effects);
        var size = (width, height, Quality.Sharpness);
        if (_renderer is not null && _size == size) return;
        _renderer?.Free();
        _renderer = null; // even if no other one can be made
        var sharpness = MathF.Min(Quality.Sharpness, Largest / Math.Max(width, height));
        (_renderer, _size) = (new(_shaders.Now, _meshes, width, height, sharpness), size);
    }

    /// <summary>The models on a stage of a page, for its painter; null until the world has been drawn once.</summary>
    public SkiaSharp.SKImage? StagePicture(Node stage, SkiaSharp.GRContext gpu) => _stages?.Picture(stage, gpu);

    Place? Landscape(WorldParts parts)
    {
        var land = parts.First<Landscape>();
        return Wait ? land?.Place : land?.PlaceIfReady;
    }

    // The models of a place are built on other threads first, so that the window never freezes for a second.
    Scenery? Scenery(Place place)
    {
        if (_sceneries is [.., var shown] && shown.Place == place) return shown;
        var scenery = _sceneries.Find(known => known.Place == place);
        if (scenery is null && !Wait)
        {
            if (_preparing.Place != place) _preparing = (place, Task.Run(() => Prepare(place)));
            if (!_preparing.Work.IsCompleted) return null;
            _preparing = (null, Task.CompletedTask);
        }
        Enter(scenery ??= new(place, _meshes!));
        return scenery;
    }

    static void Prepare(Place place) => Parallel.ForEach(place.Things.Select(t => t.Model).Distinct(), m => _ = m.Shape);

    // The last places stay, so that going back to one is quick.
    void Enter(Scenery scenery)
    {
        _sceneries.Remove(scenery);
        _sceneries.Add(scenery);
        if (_sceneries.Count > Library.KeptPlaces)
        {
            _sceneries[0].Free();
            _sceneries.RemoveAt(0);
        }
        _meshes!.EnterPlace(_sceneries.SelectMany(kept => kept.Place.Things, (_, thing) => thing.Model));
        app.Library.EnterPlace();
    }

    Scenery Patches(Place place, List<Patch> patches)
    {
        if (_patchwork is { } old && old.Place != place)
        {
            old.Free();
            _patchwork = null;
        }
        return (_patchwork ??= new(place)).Update(patches);
    }

    void Cast(WorldParts parts, Camera camera)
    {
        var view = camera.View;
        _figures.Clear();
        foreach (var figure in parts.All<Figure>())
            if (figure.HasBody && figure.Model is not null && Shown(figure, camera, view)) _figures.Add(figure);
    }

    /// <summary>
    /// Metres. Taller figures are visible from farther away; otherwise a giant would disappear when the camera moves back from him.
    /// </summary>
    const float Person = 2;

    // Things just outside the picture still cast shadows into it.
    static bool Shown(WorldPart part, Camera camera, CameraView view)
    {
        var node = part.Node;
        if (!part.Enabled || !camera.Shows(node.Layer)) return false;
        var (at, far) = (node.Position, camera.LayerDistances[node.Layer]);
        if (part is Figure figure) far *= MathF.Max(1, figure.Height / Person);
        if (far > 0 && Vector3.DistanceSquared(at, view.Eye) > far * far) return false;
        return view.Sees(at, 4 + 2 * node.Scale.Y, camera.Far);
    }

    static Light Light(WorldParts parts)
    {
        var (air, sun) = (Air.Main, Sun.Main);
        var light = Air.Today ?? Studio;
        if (sun != null)
            light = light with
            {
                Sun = sun.Color * sun.Intensity,
                SunDir = -sun.Node.Forward,
                Shadow = sun.ShadowStrength,
                ShadowBias = new(sun.ShadowBias, sun.ShadowNormalBias),
            };
        if (air != null) light = air.Over(light);
        if (Quality.ShadowDistance != light.Reach) light = light with { Reach = Quality.ShadowDistance };
        return light;
    }

    /// <summary>For scenes without a landscape: soft light in front of a dark wall.</summary>
    internal static readonly Light Studio = new()
    {
        Zenith = new(.05f, .09f, .13f),
        Horizon = new(.16f, .22f, .26f),
        Glow = default,
        Cloud = default,
        Bloom = .2f,
    };
}
