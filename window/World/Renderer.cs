using Raylib_cs;

namespace Engine.Art;

/// <summary>Many copies of one mesh that never move, in one draw call.</summary>
public record struct Scatter(GpuMesh Mesh, int Base, int Count, Vector3 Centre, float Radius, float Far, bool Shadow);

public sealed class Renderer
{
    readonly int _width, _height;
    readonly Target _image, _shadow, _glow, _blur, _soft, _softer;
    /// <summary>Sharp distance and depth of the sharp zone for portraits; zero in play.</summary>
    public Vector2 Lens;
    readonly GpuProgram _skin = new("lit.vs", "lit.fs", "SKIN"), _prop = new("lit.vs", "lit.fs", "PROP"), _ground = new("lit.vs", "lit.fs", "GROUND");
    readonly GpuProgram _skinDepth = new("lit.vs", "depth.fs", "SKIN"), _propDepth = new("lit.vs", "depth.fs", "PROP"), _groundDepth = new("lit.vs", "depth.fs", "GROUND");
    readonly GpuProgram _sky = new("screen.vs", "sky.fs"), _bright = new("screen.vs", "bright.fs"), _grade = new("screen.vs", "grade.fs");
    readonly GpuMesh _screen = new([new Vertex { Position = new(-1, -1, 0) }, new Vertex { Position = new(3, -1, 0) }, new Vertex { Position = new(-1, 3, 0) }], [0, 2, 1]);
    readonly DataTexture _actors = new(128);
    readonly List<Batch> _batches = [];
    readonly List<Actor> _sorted = [];
    readonly Dictionary<Model, GpuMesh> _meshes = [];
    public readonly Effects Effects = new();
    public int DrawCalls { get; private set; }
    public int ActorCalls { get; private set; }
    /// <summary>Time of the last frame for writing matrices and for handing everything to the driver.</summary>
    public double CollectMs { get; private set; }
    public double SubmitMs { get; private set; }

    public Renderer(int width, int height, float scale = 1, int shadowSize = 2048)
    {
        (_width, _height) = (width, height);
        _image = new Target((int)(width * scale), (int)(height * scale), true, true);
        _shadow = new Target(shadowSize, shadowSize, false, true);
        _glow = new Target(width / 4, height / 4, true, false);
        _blur = new Target(width / 4, height / 4, true, false);
        _soft = new Target(width / 3, height / 3, true, false);
        _softer = new Target(width / 3, height / 3, true, false);
    }

    public unsafe void Draw(CameraView camera, Light light, Scenery? scenery, List<Actor> actors, float time)
    {
        DrawCalls = 0;
        long start = System.Diagnostics.Stopwatch.GetTimestamp();
        Rlgl.DrawRenderBatchActive();
        var view = camera.Matrix((float)_width / _height);
        var batches = Collect(actors);
        ActorCalls = batches.Count * 2;
        CollectMs = System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds;

        var sun = light.SunView(camera, out float reach);
        _shadow.Begin();
        Rlgl.EnableDepthTest(); Rlgl.EnableDepthMask(); Rlgl.DisableColorBlend(); Rlgl.EnableBackfaceCulling();
        Rlgl.ClearScreenBuffers();
        if (scenery != null)
        {
            Begin(_groundDepth, sun, scenery.Places.Id, time);
            foreach (var s in scenery.Ground) if (Near(s, camera.Target, reach)) Put(_groundDepth, s, 0);
            Begin(_propDepth, sun, scenery.Places.Id, time);
            foreach (var s in scenery.Props) if (s.Shadow && Near(s, camera.Target, reach)) Put(_propDepth, s, 2);
        }
        Begin(_skinDepth, sun, _actors.Id, time);
        foreach (var b in batches) Put(_skinDepth, b, b.Stride);

        _image.Begin();
        Rlgl.ClearColor(0, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
        if (scenery != null)
        {
            Begin(_prop, view, scenery.Places.Id, time, camera, light, sun);
            _prop.Set("uGround", scenery.Paints);
            foreach (var s in scenery.Props) if (Visible(s, camera)) Put(_prop, s, 2);
        }
        Begin(_skin, view, _actors.Id, time, camera, light, sun);
        foreach (var b in batches) Put(_skin, b, b.Stride);
        if (scenery != null)
        {
            Begin(_ground, view, scenery.Places.Id, time, camera, light, sun);
            _ground.Set("uGround", scenery.Paints);
            foreach (var s in scenery.Ground) if (Visible(s, camera)) Put(_ground, s, 0);
        }
        _sky.Use(); light.Set(_sky, camera); _sky.Set("uTime", time);
        float up = MathF.Tan(camera.Fov * Maths.Rad / 2);
        _sky.Set("uRayX", camera.Right * up * _width / _height); _sky.Set("uRayY", camera.Up * up); _sky.Set("uRayZ", camera.Forward);
        _sky.Set("uCloud", light.Cloud);
        Screen();   // lies at the far end, so it fills only what is still empty
        scenery?.Water?.Draw(p => Begin(p, view, scenery.Places.Id, time, camera, light, sun), this);
        Effects.Draw(view, camera, time, actors, this);
        SubmitMs = System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds - CollectMs;
        Finish(light, camera);
    }

    record struct Batch(GpuMesh Mesh, int Base, int Count, int Stride);

    /// <summary>Writes the matrices of all actors; those that share a model become one draw call.</summary>
    List<Batch> Collect(List<Actor> actors)
    {
        _actors.Used = 0;
        _batches.Clear();
        _sorted.Clear(); _sorted.AddRange(actors);
        _sorted.Sort(static (a, b) => a.Model.Id - b.Model.Id);
        foreach (var a in _sorted)
        {
            int stride = 4 + a.Model.Rig.Bones.Count * 3, first = _actors.Take(stride);
            var rows = _actors.Values.AsSpan(first, stride);
            var p = a.Look?.Palette ?? a.Palette ?? a.Model.Palette;
            rows[0] = new Vector4(a.Tint, a.Dissolve); rows[1] = new Vector4(a.Flash, 0);
            rows[2] = new Vector4(Maths.Pack(p[1]), Maths.Pack(p[2]), Maths.Pack(p[3]), Maths.Pack(p[4]));
            rows[3] = new Vector4(Maths.Pack(p[5]), Maths.Pack(p[6]), Maths.Pack(p[7]), 0);
            a.Skeleton.Write(a.Stand, rows[4..]);
            var mesh = MeshOf(a.Model);
            if (_batches.Count > 0 && _batches[^1].Mesh == mesh) _batches[^1] = _batches[^1] with { Count = _batches[^1].Count + 1 };
            else _batches.Add(new(mesh, first, 1, stride));
        }
        _actors.Upload();
        return _batches;
    }

    public GpuMesh MeshOf(Model m) => _meshes.TryGetValue(m, out var mesh) ? mesh : _meshes[m] = new GpuMesh(m.Vertices, m.Indices);

    void Begin(GpuProgram p, Matrix4x4 view, uint data, float time)
    {
        p.Use(); p.Set("uView", view); p.Set("uData", data, 0); p.Set("uTime", time);
    }

    void Begin(GpuProgram p, Matrix4x4 view, uint data, float time, CameraView camera, Light light, Matrix4x4 sun)
    {
        Begin(p, view, data, time);
        light.Set(p, camera); p.Set("uSunView", sun); p.Set("uShadow", _shadow.Depth, 1); p.Set("uRim", light.Rim);
    }

    void Put(GpuProgram p, Batch b, int stride) { p.Set("uBase", b.Base); p.Set("uStride", stride); b.Mesh.Draw(b.Count); DrawCalls++; }
    void Put(GpuProgram p, Scatter s, int stride) { p.Set("uBase", s.Base); p.Set("uStride", stride); p.Set("uFar", s.Far); s.Mesh.Draw(s.Count); DrawCalls++; }

    static bool Near(Scatter s, Vector3 p, float reach) => Vector2.Distance(new(s.Centre.X, s.Centre.Z), new(p.X, p.Z)) < reach + s.Radius;

    static bool Visible(Scatter s, CameraView c)
    {
        var d = s.Centre - c.Eye;
        float ahead = Vector3.Dot(d, c.Forward);
        if (ahead < -s.Radius || d.Length() > s.Far + s.Radius) return false;
        // A cone around the view is enough: what is drawn in vain costs less than a sharper test.
        return MathF.Sqrt(MathF.Max(d.LengthSquared() - ahead * ahead, 0)) < MathF.Max(ahead, 0) * MathF.Tan(c.Fov * Maths.Rad * .5f) * 2.2f + s.Radius * 1.3f;
    }

    void Screen() { _screen.Draw(1); DrawCalls++; }

    void Finish(Light light, CameraView camera)
    {
        Rlgl.DisableDepthTest();
        _bright.Use();
        void Blur(Target from, Target to, float x, float y, float threshold) { to.Begin(); _bright.Set("uImage", from.Color, 2); _bright.Set("uStep", new Vector4(x / to.Width, y / to.Height, threshold, 0)); Screen(); }
        Blur(_image, _glow, 1, 0, 1.05f); Blur(_glow, _blur, 0, 1, 0);
        if (Lens.Y > 0) { Blur(_image, _softer, 1, 0, 0); Blur(_softer, _soft, 0, 1, 0); Blur(_soft, _softer, 1.5f, 0, 0); Blur(_softer, _soft, 0, 1.5f, 0); }
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, _width, _height);
        _grade.Use();
        _grade.Set("uImage", _image.Color, 2); _grade.Set("uBloom", _blur.Color, 3);
        _grade.Set("uSoft", _soft.Color, 4); _grade.Set("uDepth", _image.Depth, 5); _grade.Set("uLens", new Vector4(camera.Near, camera.Far, Lens.X, Lens.Y));
        _grade.Set("uGain", light.Gain); _grade.Set("uLift", light.Lift);
        _grade.Set("uShot", new Vector4(.5f / _width, .5f / _height, light.Vignette, light.Bloom));
        Screen();
        Rlgl.DisableVertexArray(); Rlgl.DisableShader();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableColorBlend();
    }

    public void CountCall() => DrawCalls++;
}
