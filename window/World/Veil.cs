using Engine.Art;
using Raylib_cs;

namespace Engine.Window;

/// <summary>A tree, a house or a fence: the position of its rows among those of its place, and the box that it fills.</summary>
record struct Standing(GpuMesh Mesh, int Base, float Far, Vector3 At, float Yaw, Vector3 Low, Vector3 High)
{
    /// <summary>The shape of a portal, whose box also contains the opening.</summary>
    public Art.Mesh? Hollow { get; init; }

    /// <summary>For a building, whose foot stays: the height of the ground around it, at its highest point.</summary>
    public float? Ground { get; init; }

    /// <summary>
    /// Limits for a thing right in front of the camera, in metres: its size, its height if it is slender, and its distance.
    /// </summary>
    const float Small = 6, Tallest = 16, AtEye = 2.6f;

    /// <summary>The share of the way to the hero on which a thing can hide him.</summary>
    const float End = .94f;

    /// <summary>What is this near to the way to the hero, in metres, may soon hide him again.</summary>
    const float Near = 1.5f;

    /// <summary>How far a thing can fade. It is invisible from 1.</summary>
    public const float Gone = 3;

    /// <summary>
    /// From this near, in metres, the single colour of a fading thing would fill the picture for a moment. So it skips the steps before
    /// this one.
    /// </summary>
    const float PaleAtEye = .75f, AroundEye = 3;

    public bool IsBetween(Vector3 eye, Vector3 hero)
    {
        var way = hero - eye;
        if (Vector3.Distance(eye, At) > way.Length() + Vector3.Distance(Low, High)) return false;
        var (from, to) = (ToBox(eye - At), ToBox(way));
        return Hides(from, to) || IsAtEye(from);
    }

    /// <summary>
    /// How far it has faded after a step: 0 is not at all, 1 is invisible. Higher values keep it away a little longer, so that nothing
    /// flickers while the hero moves behind it, but only where it may soon be in the way again: not after the camera has turned round.
    /// </summary>
    public float Fade(float pale, float step, Vector3 eye, Vector3 hero)
    {
        var hides = IsBetween(eye, hero);
        if (hides) pale += step;
        else
        {
            var around = this with { Low = Low - new Vector3(Near), High = High + new Vector3(Near), Hollow = null };
            pale = (around.IsBetween(eye, hero) ? pale : MathF.Min(pale, 1)) - step;
        }
        if (pale < PaleAtEye && DistanceTo(eye) < AroundEye) return hides ? PaleAtEye : 0;
        return Math.Clamp(pale, 0, Gone);
    }

    float DistanceTo(Vector3 eye)
    {
        var at = ToBox(eye - At);
        return Vector3.Distance(Vector3.Clamp(at, Low, High), at);
    }

    // The edge of the picture would cut off a lamp, a fire or a treetop right in front of the camera, and half of it would hang in the air.
    // Houses may stay there.
    bool IsAtEye(Vector3 eye) =>
        (High.Y < Small || High.Y < Tallest && High.Y > 1.3f * (High.X - Low.X))
        && High.X - Low.X < Small
        && Vector3.Distance(Vector3.Clamp(eye, Low, High), eye) < AtEye;

    bool Hides(Vector3 from, Vector3 way)
    {
        if (!Hides(Low, High, from, way)) return false;
        if (Hollow is not { } shape) return true;
        var size = (High - Low) / (shape.High - shape.Low);
        return shape.Crosses(from / size, way * End / size);
    }

    /// <summary>Whether the box is on the way, and not only at its very end.</summary>
    public static bool Hides(Vector3 low, Vector3 high, Vector3 from, Vector3 way)
    {
        var (enter, leave) = (0f, End);
        for (var i = 0; i < 3; i++)
            if (MathF.Abs(way[i]) < 1e-5f) { if (from[i] < low[i] || from[i] > high[i]) return false; }
            else
            {
                var (a, b) = ((low[i] - from[i]) / way[i], (high[i] - from[i]) / way[i]);
                (enter, leave) = (MathF.Max(enter, MathF.Min(a, b)), MathF.Min(leave, MathF.Max(a, b)));
            }
        return enter < leave;
    }

    readonly Vector3 ToBox(Vector3 v)
    {
        var (sin, cos) = MathF.SinCos(Yaw * Maths.Rad);
        return new(v.X * cos - v.Z * sin, v.Y, v.Z * cos + v.X * sin);
    }
}

/// <summary>
/// Fades out things between the camera and the hero, each in one colour, and fades them in again when the view is clear. Their shadows and
/// the feet of buildings stay, so that players know what stands there and where its walls are. A portal keeps its colours and its light:
/// its few large stones would be a flat patch without them.
/// </summary>
sealed class Veil
{
    const int Most = 16; // as many as the shader can skip: in a wood, there are that many treetops around the camera
    const float Seconds = .35f;

    /// <summary>
    /// Metres above the ground that stay: less than a hero's knees, and than the distance between the ground and the camera. It isn't a
    /// round number, as models have faces at such heights, which would flicker.
    /// </summary>
    const float Foot = .33f;

    /// <summary>Metres above a thing where its own shadow doesn't reach.</summary>
    const float Above = .3f;

    readonly Dictionary<Standing, float> _pale = [];
    readonly Vector4[] _skipped = new Vector4[Most / 4];
    Scenery? _scenery;
    float _time;

    /// <summary>Tells the shader which things are drawn later.</summary>
    public void Begin(GpuProgram prop, Picture picture)
    {
        var isNew = _scenery != picture.Scenery;
        if (isNew) _pale.Clear();
        var step = (picture.Time - _time) / Seconds;
        (_scenery, _time) = (picture.Scenery, picture.Time);
        if (isNew || step is < 0 or > Standing.Gone) step = Standing.Gone;
        var (eye, hero) = (picture.Camera.Eye, picture.Camera.Focus);
        foreach (var thing in _scenery!.Standing)
            if (_pale.Count < Most && thing.IsBetween(eye, hero)) _pale.TryAdd(thing, 0);
        foreach (var (thing, pale) in _pale.ToArray())
            if (thing.Fade(pale, step, eye, hero) is > 0 and var now) _pale[thing] = now;
            else _pale.Remove(thing);
        foreach (var (i, thing) in _pale.Keys.Index()) _skipped[i / 4][i % 4] = thing.Base;
        prop.Set("uSkipped", _skipped);
        prop.Set("uSkips", _pale.Count);
    }

    /// <summary>Draws what stays of them, open at the top, together with the things that haven't faded.</summary>
    public void DrawFeet(Renderer renderer, Action<GpuProgram> begin, GpuProgram prop)
    {
        if (_pale.Count == 0) return;
        begin(prop);
        prop.Set("uGround", _scenery!.Paints);
        prop.Set("uStride", 2);
        prop.Set("uAlpha", 1f);
        prop.Set("uEven", Vector4.Zero);
        Rlgl.DisableBackfaceCulling();
        foreach (var thing in _pale.Keys)
        {
            if (thing.Ground is null) continue;
            Choose(renderer, prop, thing, leftOut: 1);
            renderer.PutLow(thing.Mesh);
        }
        Rlgl.EnableBackfaceCulling();
    }

    static void Choose(Renderer renderer, GpuProgram prop, Standing thing, float leftOut)
    {
        prop.Set("uBase", thing.Base);
        prop.Set("uFar", renderer.Sight(thing.Far));
        prop.Set("uCut", thing.Ground is { } ground ? new Vector2(ground + Foot, leftOut) : default);
    }

    /// <summary>
    /// The visible share of the thing at exactly this point: its fire and its light fade with it. Only the swirl of a portal stays, or
    /// players would look for the portal.
    /// </summary>
    public float LeftAt(Vector3 at)
    {
        foreach (var (thing, pale) in _pale)
            if (thing.Hollow is null && Vector3.DistanceSquared(thing.At, at) < .01f) return 1 - MathF.Min(1, pale);
        return 1;
    }

    /// <summary>Draws the rest of them over the finished world: first only their depth, so that just their front is visible.</summary>
    public void Draw(Renderer renderer, Action<GpuProgram> begin, GpuProgram prop)
    {
        if (_pale.Count == 0) return;
        begin(prop);
        prop.Set("uGround", _scenery!.Paints);
        prop.Set("uStride", 2);
        foreach (var (thing, pale) in _pale)
        {
            if (pale >= 1) continue;
            Choose(renderer, prop, thing, leftOut: -1);
            prop.Set("uAlpha", 1 - pale);
            prop.Set("uTop", thing.At + new Vector3(0, thing.High.Y + Above, 0));
            prop.Set("uEven", new Vector4(thing.Mesh.Color, thing.Hollow is null ? MathF.Min(1, pale * 3) : 0));
            Rlgl.ColorMask(false, false, false, false);
            renderer.Put(thing.Mesh);
            Rlgl.ColorMask(true, true, true, false);
            Rlgl.EnableColorBlend();
            renderer.Put(thing.Mesh);
            Rlgl.DisableColorBlend();
        }
        Rlgl.ColorMask(true, true, true, true);
    }
}
