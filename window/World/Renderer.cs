/*
 * Draw turns a Picture into an image in the window or in a Target. Collect writes the data of the
 * figures into one texture and groups them into batches by mesh, and the shadow and colour passes
 * then draw from those same batches. The near shadow map is drawn afresh for each picture, while
 * the far one is kept until the place, the sun or the focus has changed enough. DrawWorld fills
 * _image, which may be larger than the output, and Finish blurs parts of it, grades it and leaves
 * the driver in a state raylib can go on with. Passes follow each other through shared GPU state,
 * so their order matters.
 */
using Engine.Art;
using Raylib_cs;

namespace Engine.Window;

/// <summary>Many copies of one mesh that never move, in one draw call.</summary>
public record struct Scatter(GpuMesh Mesh, int Base, int Count, Vector3 Centre, float Radius, float Far, bool Shadow);

/// <summary>
/// Draws pictures of one size. The order is: shadows, things, figures, ground, sky, water, effects, and at the end bloom and colour
/// grading. Plain pictures, for weak machines, have neither shadows nor bloom, and show less of what is far away.
/// </summary>
public sealed class Renderer
{
    /// <summary>
    /// The size of the finished picture; _image can differ from it by the scale given to the
    /// constructor.
    /// </summary>
    readonly int _width, _height;
    /// <summary>
    /// _glow and _softer hold blurs that are half done, _blur and _soft the results that Grade
    /// reads.
    /// </summary>
    readonly Target _image, _shadow, _farShadow, _glow, _blur, _soft, _softer;
    /// <summary>
    /// Made by the first call of GradeSmall, so it stays null where that path isn't taken.
    /// </summary>
    Target? _small;
    readonly Shaders _shaders;
    readonly Meshes _meshes;
    readonly DataTexture _actors = new(128);
    readonly Veil _veil = new();
    readonly Haze _haze = new();
    /// <summary>
    /// Runs of figures with the same mesh. Collect fills the list once per picture, and the shadow,
    /// colour and translucent passes all read it.
    /// </summary>
    readonly List<Batch> _batches = [];
    bool _hasPale;
    /// <summary>
    /// Kept between pictures only to reuse its memory; Collect empties it first.
    /// </summary>
    readonly List<(GpuMesh Mesh, Figure Figure)> _sorted = [];

    /// <summary>
    /// Counted by Put, PutLow and CountCall since the last Draw began, the full-screen passes
    /// included.
    /// </summary>
    public int DrawCalls { get; private set; }
    /// <summary>
    /// Reckoned as two for each batch, not counted while drawing; the additional passes of
    /// translucent figures show up only in DrawCalls.
    /// </summary>
    public int ActorCalls { get; private set; }
    /// <summary>How long the last frame took to write matrices, and to hand everything to the driver.</summary>
    public double CollectMs { get; private set; }
    /// <summary>
    /// Covers shadows, world and effects, but not Finish, which runs after the clock is read.
    /// </summary>
    public double SubmitMs { get; private set; }

    internal bool HasShadows => !_shaders.Plain;

    /// <summary>For measurements: draw calls are only counted, so that nothing but our own work is left.</summary>
    public bool Bare { get; set; }

    /// <summary>
    /// A scale of 2 for a picture of 1280 x 720 gives an _image of 2560 x 1440. The blur targets
    /// depend on the output size alone: 320 x 180 for the glow and 426 x 240 for the soft picture.
    /// Math.Max keeps very small pictures from asking for a target without pixels.
    /// </summary>
    internal Renderer(Shaders shaders, Meshes meshes, int width, int height, float scale = 1, int shadowSize = 2048)
    {
        (_shaders, _meshes, _width, _height) = (shaders, meshes, width, height);
        _image = new Target(Math.Max(1, (int)(width * scale)), Math.Max(1, (int)(height * scale)), color: true, depth: true);
        // Begin binds both shadow textures in plain pictures too, so they must exist, but one
        // pixel is enough.
        if (shaders.Plain) shadowSize = 1;
        _shadow = new Target(shadowSize, shadowSize, color: false, depth: true);
        _farShadow = new Target(shadowSize, shadowSize, color: false, depth: true);
        _glow = new Target(Math.Max(1, width / 4), Math.Max(1, height / 4), color: true, depth: false);
        _blur = new Target(_glow.Width, _glow.Height, color: true, depth: false);
        _soft = new Target(Math.Max(1, width / 3), Math.Max(1, height / 3), color: true, depth: false);
        _softer = new Target(_soft.Width, _soft.Height, color: true, depth: false);
    }

    /// <summary>
    /// Shaders and meshes come from outside and may serve other renderers, so they are left alone
    /// here.
    /// </summary>
    public void Free()
    {
        foreach (var target in new[] { _image, _shadow, _farShadow, _glow, _blur, _soft, _softer }) target.Free();
        _small?.Free();
        Rlgl.UnloadTexture(_actors.Id);
    }

    /// <summary>Draws into the window, or into a picture.</summary>
    public void Draw(Picture picture, Action<Matrix4x4> effects, Target? into = null)
    {
        DrawCalls = 0;
        long start = System.Diagnostics.Stopwatch.GetTimestamp();
        // Flushes what raylib has queued up, which would otherwise be drawn later with the state
        // and target set below.
        Rlgl.DrawRenderBatchActive();
        // Must come before every pass, because the passes read the batches and the texture it
        // uploads.
        Collect(picture);
        ActorCalls = _batches.Count * 2;
        CollectMs = System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        // The opaque passes rely on this state, and the last Finish left depth testing off and
        // blending on.
        Rlgl.EnableDepthTest(); Rlgl.EnableDepthMask(); Rlgl.DisableColorBlend(); Rlgl.EnableBackfaceCulling();
        DrawWorld(picture, HasShadows ? DrawShadows(picture) : default, effects);
        SubmitMs = System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds - CollectMs;
        Finish(picture, into);
    }

    /// <summary>
    /// Gives back only the matrix of the near map; that of the far map stays in _farSun, since it
    /// has to outlive this picture.
    /// </summary>
    Matrix4x4 DrawShadows(Picture picture)
    {
        var sun = DrawNearShadows(picture);
        if (picture.Scenery is { } scenery) DrawFarShadows(scenery, picture);
        return sun;
    }

    Matrix4x4 DrawNearShadows(Picture picture)
    {
        var scenery = picture.Scenery;
        var sun = picture.Light.SunView(picture.Camera, out float reach);
        _shadow.Begin();
        Rlgl.ClearScreenBuffers();
        if (scenery != null)
        {
            Begin(_shaders.GroundDepth, sun, scenery.Places.Id, picture);
            // A stride of 0 is for ground, whose vertices already stand at their final position.
            // Props have a stride of 2, because each copy takes two entries in Places.
            foreach (var s in scenery.Ground) if (IsIn(sun, reach, s)) Put(_shaders.GroundDepth, s, 0);
            Begin(_shaders.PropDepth, sun, scenery.Places.Id, picture);
            foreach (var s in scenery.Props) if (s.Shadow && IsIn(sun, reach, s)) Put(_shaders.PropDepth, s, 2);
        }
        Begin(_shaders.SkinDepth, sun, _actors.Id, picture);
        foreach (var b in _batches) Put(_shaders.SkinDepth, b, b.Stride);
        return sun;
    }

    // In the morning and the evening, things cast shadows into the picture that are farther from the hero than this view reaches.
    static bool IsIn(Matrix4x4 sun, float reach, Scatter s)
    {
        // In the sun's view the map spans -1 to 1, and the radius is turned into that unit by
        // dividing by reach. With a reach of 30 and a radius of 6 the edge is 1.2, so a centre at
        // 1.15 still counts. Depth isn't tested, which keeps things that stand far off towards the
        // sun.
        var (at, edge) = (Vector3.Abs(Vector3.Transform(s.Centre, sun)), 1 + s.Radius / reach);
        return at.X < edge && at.Y < edge;
    }

    /// <summary>
    /// In metres. A fifth of it, 22, is how far the focus may move before the far map is drawn
    /// again.
    /// </summary>
    const float FarReach = 110;

    /// <summary>
    /// Belongs to what is in _farShadow now, so it may only change together with that map.
    /// </summary>
    Matrix4x4 _farSun;
    (Scenery? Scenery, int Version, Vector3 At, Vector3 Sun) _farOf;

    // Things that never move cast long shadows too. These are only drawn again when the hero has moved some distance.
    void DrawFarShadows(Scenery scenery, Picture picture)
    {
        var (at, sun) = (picture.Camera.Focus, picture.Light.SunDir);
        // One failed condition is enough to draw again. Whoever adds or removes something fixed
        // must raise Version, or its shadow stays missing or left behind here.
        if (
            _farOf.Scenery == scenery
            && _farOf.Version == scenery.Version
            && Vector3.Distance(_farOf.At, at) < FarReach * .2f
            && Vector3.Distance(_farOf.Sun, sun) < .01f
        )
            return;
        // The state is stored as it was when the map was drawn, not updated on each picture;
        // otherwise many small steps would never add up to a redraw.
        _farOf = (scenery, scenery.Version, at, sun);
        _farSun = picture.Light.SunView(at, FarReach);
        _farShadow.Begin();
        Rlgl.ClearScreenBuffers();
        Begin(_shaders.GroundDepth, _farSun, scenery.Places.Id, picture);
        foreach (var s in scenery.Ground) Put(_shaders.GroundDepth, s, 0);
        Begin(_shaders.PropDepth, _farSun, scenery.Places.Id, picture);
        // Leaves out what disappears at 90 metres or nearer, to keep this wide map cheap.
        foreach (var s in scenery.Props) if (s.Shadow && s.Far > 90 && Near(s, at, FarReach)) Put(_shaders.PropDepth, s, 2);
    }

    void DrawWorld(Picture picture, Matrix4x4 sun, Action<Matrix4x4> effects)
    {
        var (camera, light, scenery) = (picture.Camera, picture.Light, picture.Scenery);
        var view = camera.Matrix((float)_width / _height);
        _image.Begin();
        // A picture that stands alone keeps an alpha of 0 where nothing is drawn, so its
        // background can stay transparent.
        Rlgl.ClearColor(0, 0, 0, (byte)(picture.Alone ? 0 : 255));
        Rlgl.ClearScreenBuffers();
        if (scenery != null)
        {
            Begin(_shaders.Prop, view, scenery.Places.Id, picture, sun);
            _shaders.Prop.Set("uGround", scenery.Paints);
            _veil.Begin(_shaders.Prop, picture);
            foreach (var s in scenery.Props) if (Visible(s, camera)) Put(_shaders.Prop, s, 2);
            _veil.DrawFeet(this, BeginCut, _shaders.CutProp);
        }
        Begin(_shaders.Skin, view, _actors.Id, picture, sun);
        // A uniform keeps its value between uses of a program, so the 1 that DrawPale leaves
        // behind has to be undone here.
        _shaders.Skin.Set("uPale", 0);
        foreach (var b in _batches) Put(_shaders.Skin, b, b.Stride);
        if (scenery != null)
        {
            // By now things and figures have filled the depth buffer, so ground hidden behind them
            // fails the depth test and costs little.
            Begin(_shaders.Ground, view, scenery.Places.Id, picture, sun);
            _shaders.Ground.Set("uGround", scenery.Paints);
            _shaders.Ground.Set("uPlain", scenery.Plain ? 1f : 0f);
            foreach (var s in scenery.Ground) if (Visible(s, camera)) Put(_shaders.Ground, s, 0);
        }
        if (!picture.Alone) DrawSky(camera, light, picture.Time);
        if (scenery?.Water is { } water)
        {
            Begin(_shaders.Water, view, scenery.Places.Id, picture, sun);
            _shaders.Water.Set("uFlow", new Vector4(picture.Flow, 0, 0));
            water.Draw(_shaders.Water, this);
        }
        if (scenery != null) _veil.Draw(this, BeginCut, _shaders.CutProp);
        // The callback may change the driver's state as it likes; DrawPale sets again what it
        // needs.
        effects(view);
        if (_hasPale) DrawPale(view, picture, sun);

        // Lets the veil start its own program with the matrices of this pass. It uses scenery
        // without a test, so it may only be handed out where scenery isn't null.
        void BeginCut(GpuProgram p) => Begin(p, view, scenery.Places.Id, picture, sun);
    }

    // Translucent figures come after the effects, which would otherwise disappear behind them.
    void DrawPale(Matrix4x4 view, Picture picture, Matrix4x4 sun)
    {
        Begin(_shaders.Skin, view, _actors.Id, picture, sun);
        _shaders.Skin.Set("uPale", 1);
        Rlgl.EnableDepthTest(); Rlgl.EnableDepthMask(); Rlgl.EnableBackfaceCulling();
        foreach (var b in _batches)
        {
            if (!b.IsPale) continue;
            // The first pass writes depth alone, and the second blends colour only onto the
            // nearest surface. Without it, an arm behind the chest would shine through. A batch is
            // drawn whole, including figures in it that aren't translucent themselves.
            Rlgl.ColorMask(false, false, false, false);
            Put(_shaders.Skin, b, b.Stride);
            // Alpha stays masked, so blending doesn't change the alpha already in the image.
            Rlgl.ColorMask(true, true, true, false);
            Rlgl.EnableColorBlend();
            Put(_shaders.Skin, b, b.Stride);
            Rlgl.DisableColorBlend();
        }
        Rlgl.ColorMask(true, true, true, true);
    }

    // The sky is at the far end, so it only fills what is still empty.
    void DrawSky(CameraView camera, Light light, float time)
    {
        var sky = _shaders.Sky;
        sky.Use(); light.Set(sky, camera); sky.Set("uTime", time);
        // Half the height of the view at a distance of 1. A field of view of 45 degrees gives
        // .414, and at 1280 x 720 half the width is .736. The shader gets these as vectors along
        // the camera's axes, from which a ray for each pixel can be put together.
        float up = MathF.Tan(camera.Fov * Maths.Rad / 2);
        sky.Set("uRayX", camera.Right * up * _width / _height); sky.Set("uRayY", camera.Up * up); sky.Set("uRayZ", camera.Forward);
        sky.Set("uCloud", light.Cloud);
        Screen();
    }

    /// <summary>
    /// Base is where the first figure starts in _actors; the others follow at intervals of Stride,
    /// so only figures written one after another can share a batch.
    /// </summary>
    record struct Batch(GpuMesh Mesh, int Base, int Count, int Stride, bool IsPale);

    // The data of a figure besides its bones: colours, and the movement of its pattern.
    const int FigureRows = 5;

    /// <summary>Writes the matrices of all figures; those that share a model become one draw call.</summary>
    void Collect(Picture picture)
    {
        // Throws away the last picture's data; the texture itself is kept.
        _actors.Used = 0;
        _batches.Clear();
        _hasPale = false;
        _sorted.Clear();
        // Figures for which there is no mesh are left out here and appear in no pass.
        foreach (var f in picture.Figures) if (_meshes.Of(f) is { } mesh) _sorted.Add((mesh, f));
        _haze.Begin(picture);
        // Brings figures with the same mesh next to each other, which the merging below depends
        // on, as it only looks at the last batch.
        _sorted.Sort(static (a, b) => a.Mesh.Array.CompareTo(b.Mesh.Array));
        foreach (var (mesh, f) in _sorted)
        {
            // A model with 40 bones needs 5 + 40 * 3 = 125 entries.
            int stride = FigureRows + f.Model!.Rig.Bones.Count * 3;
            // When the texture is full, the remaining figures are missing from this picture,
            // shadows included.
            if (!_actors.HasRoom(stride)) break;
            int first = _actors.Take(stride);
            var stand = picture.Place(f);
            var pale = _haze.Of(f, stand, picture);
            Write(
                f,
                stand,
                pale,
                picture.Alone ? 0 : Vector3.Distance(stand.Position, picture.Camera.Eye),
                _actors.Values.AsSpan(first, stride)
            );
            _hasPale |= pale > 0;
            // One translucent figure marks the whole batch, so DrawPale won't pass it over.
            if (_batches.Count > 0 && _batches[^1].Mesh == mesh)
                _batches[^1] = _batches[^1] with { Count = _batches[^1].Count + 1, IsPale = _batches[^1].IsPale || pale > 0 };
            else _batches.Add(new(mesh, first, 1, stride, pale > 0));
        }
        _actors.Upload();
    }

    /// <summary>
    /// The order of these rows is a contract with the skin shaders, and FigureRows must match their
    /// number. The distance in metres goes to SkeletonFrom, which picks the skeleton whose bones
    /// fill the rest.
    /// </summary>
    static void Write(Figure f, Stand stand, float pale, float metres, Span<Vector4> rows)
    {
        var (p, m) = (f.Palette, f.Material);
        rows[0] = new Vector4(m.Tint, m.Dissolve); rows[1] = new Vector4(m.Glow + m.Flash, pale);
        rows[2] = new Vector4(Maths.Pack(p[1]), Maths.Pack(p[2]), Maths.Pack(p[3]), Maths.Pack(p[4]));
        rows[3] = new Vector4(Maths.Pack(p[5]), Maths.Pack(p[6]), Maths.Pack(p[7]), 0);
        rows[4] = m.Pattern;
        f.SkeletonFrom(metres)!.Write(stand, rows[FigureRows..]);
    }

    void Begin(GpuProgram p, Matrix4x4 view, uint data, Picture picture)
    {
        p.Use(); p.Set("uView", view); p.Set("uData", data, 0); p.Set("uTime", picture.Time); p.Set("uWind", picture.Light.Wind);
    }

    /// <summary>
    /// Adds light and shadows for the colour passes. Slots 0, 1 and 6 are taken here, and 2 to 5 by
    /// the full-screen passes.
    /// </summary>
    void Begin(GpuProgram p, Matrix4x4 view, uint data, Picture picture, Matrix4x4 sun)
    {
        Begin(p, view, data, picture);
        picture.Light.Set(p, picture.Camera);
        p.Set("uSunView", sun); p.Set("uShadow", _shadow.Depth, 1);
        p.Set("uRim", picture.Light.Rim);
        p.Set("uShade", new Vector4(picture.Light.Shadow, picture.Light.ShadowBias.X, picture.Light.ShadowBias.Y, 0));
        // Without scenery the far map isn't drawn and may still show an earlier place, so the
        // shader is told to ignore it.
        p.Set("uFarView", _farSun); p.Set("uFarShadow", _farShadow.Depth, 6); p.Set("uFarUsed", picture.Scenery is null ? 0f : 1f);
    }

    void Put(GpuProgram p, Batch b, int stride) { p.Set("uBase", b.Base); p.Set("uStride", stride); Put(b.Mesh, b.Count); }
    void Put(GpuProgram p, Scatter s, int stride)
    {
        p.Set("uBase", s.Base);
        p.Set("uStride", stride);
        p.Set("uFar", Sight(s.Far));
        Put(s.Mesh, s.Count);
    }

    /// <summary>
    /// Drawing through here, PutLow or CountCall keeps DrawCalls right, even when Bare leaves out
    /// the drawing itself.
    /// </summary>
    internal void Put(GpuMesh mesh, int copies = 1)
    {
        if (!Bare) mesh.Draw(copies);
        DrawCalls++;
    }

    internal void PutLow(GpuMesh mesh)
    {
        if (!Bare) mesh.DrawLow();
        DrawCalls++;
    }

    internal void CountCall() => DrawCalls++;

    /// <summary>How visible an effect is that belongs to a thing of the place or to a figure: it fades together with them.</summary>
    internal float LeftOf(Effect effect)
    {
        if (effect.Node.FindAbove<Landscape>() is not null) return _veil.LeftAt(effect.Node.Position);
        // The walk up the parents is only made when some figure is translucent. The nearest node
        // with such a figure decides: a Pale of .3 leaves .7 of the effect.
        if (_hasPale)
            for (var node = effect.Node; node is not null; node = node.Parent)
                if (node.Find<Figure>() is { Pale: > 0 and var pale }) return 1 - pale;
        return 1;
    }

    /// <summary>
    /// Measured flat on the ground, so height makes no difference.
    /// </summary>
    static bool Near(Scatter s, Vector3 p, float reach) => Vector2.Distance(new(s.Centre.X, s.Centre.Z), new(p.X, p.Z)) < reach + s.Radius;

    /// <summary>
    /// Sight shortens the range in plain pictures: a Far of 60 becomes 30, 120 becomes 90, and 300
    /// stays.
    /// </summary>
    bool Visible(Scatter s, CameraView c) => c.Sees(s.Centre, s.Radius, Sight(s.Far));

    /// <summary>
    /// The distance at which a thing of the place disappears, in metres. In plain pictures, plants and stones do so earlier; houses and
    /// gates are visible from everywhere.
    /// </summary>
    internal float Sight(float far) => !_shaders.Plain ? far : far switch { < 70 => far * .5f, < 200 => MathF.Min(far, 90), _ => far };

    void Screen() => Put(_meshes.Screen);

    /// <summary>
    /// Blurs along one direction, so a full blur takes two calls. Bright must already be in use,
    /// and from and to must differ, since a target can't be read while it is drawn into.
    /// </summary>
    void Blur(Target from, Target to, float x, float y, float threshold)
    {
        to.Begin();
        _shaders.Bright.Set("uImage", from.Color, 2);
        _shaders.Bright.Set("uStep", new Vector4(x / to.Width, y / to.Height, threshold, 0));
        Screen();
    }

    void Finish(Picture picture, Target? into)
    {
        Rlgl.DisableDepthTest();
        // Comes before grading, which reads the blurred pictures.
        if (!_shaders.Plain) Soften(picture);
        if (_shaders.Plain && into is null) GradeSmall(picture);
        else
        {
            Show(into);
            Grade(picture);
        }
        // Raylib's own drawing expects these defaults, so anything drawn after this picture
        // depends on them.
        Rlgl.DisableFramebuffer();
        Rlgl.DisableVertexArray(); Rlgl.DisableShader();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableColorBlend();
    }

    void Show(Target? into)
    {
        // The window has no Begin of its own, so the viewport is set by hand; it would otherwise
        // keep the size of the last target.
        if (into is not null) into.Begin();
        else { Rlgl.DisableFramebuffer(); Rlgl.Viewport(0, 0, _width, _height); }
    }

    // Grading the colours before the picture is enlarged is a quarter of the work.
    void GradeSmall(Picture picture)
    {
        _small ??= new Target(_image.Width, _image.Height, color: true, depth: false, bytes: true);
        _small.Begin();
        Grade(picture);
        Show(null);
        _shaders.Copy.Use();
        _shaders.Copy.Set("uImage", _small.Color, 2);
        Screen();
    }

    void Soften(Picture picture)
    {
        _shaders.Bright.Use();
        // Across into _glow, then down into _blur. Only the first step has a threshold, so just
        // what is brighter than 1.05 glows.
        Blur(_image, _glow, 1, 0, 1.05f); Blur(_glow, _blur, 0, 1, 0);
        if (picture.Lens > 0 || picture.Blur > 0)
        {
            // Two rounds, the second with wider steps, end in _soft. They are skipped when neither
            // Lens nor Blur asks for a soft picture.
            Blur(_image, _softer, 1, 0, 0);
            Blur(_softer, _soft, 0, 1, 0);
            Blur(_soft, _softer, 1.5f, 0, 0);
            Blur(_softer, _soft, 0, 1.5f, 0);
        }
    }

    /// <summary>
    /// Draws into whatever target is current, so Show or Begin has to come first.
    /// </summary>
    void Grade(Picture picture)
    {
        var (light, camera, grade) = (picture.Light, picture.Camera, _shaders.Grade);
        grade.Use();
        grade.Set("uImage", _image.Color, 2);
        grade.Set("uBloom", _blur.Color, 3);
        grade.Set("uSoft", _soft.Color, 4);
        grade.Set("uDepth", _image.Depth, 5);
        grade.Set("uLens", new Vector4(camera.Near, camera.Far, (camera.Focus - camera.Eye).Length(), picture.Lens));
        grade.Set("uGain", light.Gain); grade.Set("uLift", light.Lift);
        grade.Set("uShot", new Vector4(.5f / _width, .5f / _height, picture.Alone ? 0 : light.Vignette, light.Bloom));
        // The third number is 1 when _image is less than 1.4 times as wide as the output: at a
        // scale of 1 it is set, at 2 it isn't.
        grade.Set("uEnd", new Vector4(picture.Blur, picture.Alone ? 1 : 0, _image.Width < _width * 1.4f ? 1 : 0, 0));
        Screen();
    }
}
