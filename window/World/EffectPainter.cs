/*
 * Gathers a frame's triangles in one array of corners and sends them to the graphics card in a
 * single draw call. The public Draw resets the count and puts the camera and the place into fields
 * that the drawing methods read, then adds dark spots, ground shapes, effects and trails, in that
 * order. These methods hand their points to Quad, or straight to Put, which packs and appends
 * them. Blending follows the order in the array, so later pieces lie over earlier ones.
 */
using System.Runtime.InteropServices;
using Engine.Art;
using Raylib_cs;

namespace Engine.Window;

/// <summary>Draws effects, trails, shapes on the ground and the dark spots under feet, all in one draw call.</summary>
public sealed unsafe partial class EffectPainter
{
    /// <summary>
    /// One corner takes 28 bytes: 12 for the position, 8 for Uv and 8 single bytes. Pack = 1 keeps
    /// gaps out, and the constructor describes this same layout to the card.
    /// </summary>
    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    struct Corner { public Vector3 At; public Vector2 Uv; public byte R, G, B, A, Form, Power, Solid, Unused; }

    /// <summary>How fx.fs fills a piece.</summary>
    enum Form : byte { Disc, Slash, Band, Gate, Shaft, Spark, Paint, Leaf }

    const int Most = 24000;

    /// <summary>Around a shape on the ground. With more, a huge one alone would need all corners, and seconds to compute.</summary>
    const int MostPieces = 400;

    /// <summary>
    /// The age at which Follow drops a point. Draw divides by it too, so a point's freshness
    /// reaches 0 just when it goes.
    /// </summary>
    const float TrailSeconds = .16f;

    readonly Corner[] _corners = new Corner[Most];
    readonly uint _array, _buffer;
    readonly GpuProgram _program;
    /// <summary>
    /// Set overwrites it for each layer, so its values hold only until the next layer is drawn.
    /// </summary>
    readonly Moment _now = new();
    int _count;
    float _alpha = 1; // of the effect that is drawn
    Place? _place; // rings on the ground follow it
    Vector3 _right, _up, _eye, _hero;

    public EffectPainter(Library library)
    {
        _program = new(library, "fx.vs", "fx.fs");
        _array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_array);
        _buffer = Rlgl.LoadVertexBuffer(null, Most * sizeof(Corner), true);
        const int floats = 0x1406, bytes = 0x1401;
        void Attribute(uint i, int count, int type, string field, bool normal = false)
        {
            Rlgl.SetVertexAttribute(i, count, type, normal, sizeof(Corner), (int)Marshal.OffsetOf<Corner>(field));
            Rlgl.EnableVertexAttribute(i);
        }
        Attribute(0, 3, floats, nameof(Corner.At));
        Attribute(1, 2, floats, nameof(Corner.Uv));
        Attribute(2, 4, bytes, nameof(Corner.R), normal: true);
        Attribute(3, 4, bytes, nameof(Corner.Form));
        Rlgl.DisableVertexArray();
    }

    void Put(Vector3 p, float u, float v, Vector3 c, float alpha, Form form, float power, float solid)
    {
        // When the array is full, further corners are dropped silently. They come in sixes, and
        // Most is a multiple of six, so no piece is cut in half.
        if (_count >= Most) return;
        static byte B(float f) => (byte)Math.Clamp(f * 255, 0, 255);
        // Power is kept in steps of 1/32: 1.25 becomes 40, and values from about 8 on are held at
        // 255.
        _corners[_count++] = new Corner
        {
            At = p,
            Uv = new(u, v),
            R = B(c.X),
            G = B(c.Y),
            B = B(c.Z),
            A = B(alpha * _alpha),
            Form = (byte)form,
            Power = (byte)Math.Clamp(power * 32, 0, 255),
            Solid = B(solid),
        };
    }

    /// <summary>
    /// The corners must go round the piece, because it is split along the line from a to c.
    /// </summary>
    void Quad(
        Vector3 a,
        Vector3 b,
        Vector3 c,
        Vector3 d,
        Vector3 color,
        float alpha,
        Form form,
        float power,
        float solid,
        float u0 = 0,
        float u1 = 1,
        float v0 = 0,
        float v1 = 1
    )
    {
        void Corner(Vector3 at, float u, float v) => Put(at, u, v, color, alpha, form, power, solid);
        Corner(a, u0, v0); Corner(b, u1, v0); Corner(c, u1, v1);
        Corner(a, u0, v0); Corner(c, u1, v1); Corner(d, u0, v1);
    }

    void Disc(Vector3 at, float size, Vector3 color, float alpha, float power, float solid = 0)
    {
        Vector3 r = _right * size / 2, u = _up * size / 2;
        Quad(at - r - u, at + r - u, at + r + u, at - r + u, color, alpha, Form.Disc, power, solid);
    }

    void Spark(Vector3 head, Vector3 tail, float size, Vector3 color, float alpha, float power, float solid)
    {
        // Square to both the streak and the line of sight, so the strip faces the camera. The tiny
        // offset gives a direction when head and tail coincide, as in a burst's first instant; a
        // zero vector would normalise to NaN.
        var side = Vector3.Normalize(Vector3.Cross(head - tail + new Vector3(1e-5f), _eye - head)) * size / 2;
        Quad(tail - side, head - side, head + side, tail + side, color, alpha, Form.Spark, power, solid);
    }

    /// <summary>A smooth band along the outer half of the blade; it narrows and fades with age.</summary>
    void Draw(Trail r, double now)
    {
        var p = r.Points;
        (Vector3 Tip, Vector3 Edge, float Fresh) At(int i, float t)
        {
            var (a, b, c, d) = (p[Math.Max(i - 1, 0)], p[i], p[i + 1], p[Math.Min(i + 2, p.Count - 1)]);
            // A Catmull-Rom curve: it gives b at t = 0 and c at t = 1, so the band passes through
            // the recorded points, while a and d only shape the bend.
            Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
                .5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
            Vector3 tip = Curve(a.Tip, b.Tip, c.Tip, d.Tip), root = Curve(a.Root, b.Root, c.Root, d.Root);
            float fresh = 1 - Maths.Lerp((float)(now - b.At), (float)(now - c.At), t) / TrailSeconds;
            // The inner edge lies 44% of the way from tip to root when fresh, and 10% when the
            // point is about to go.
            return (tip, Vector3.Lerp(tip, root, .10f + .34f * fresh), fresh);
        }
        void Corner(Vector3 at, float fresh, float across) => Put(at, fresh, across, r.Color, .9f, Form.Slash, 1.25f, .6f);
        for (int i = 0; i + 1 < p.Count; i++)
            for (int k = 0; k < 4; k++)
            {
                var (a, b) = (At(i, k / 4f), At(i, (k + 1) / 4f));
                Corner(a.Edge, a.Fresh, 0); Corner(b.Edge, b.Fresh, 0); Corner(b.Tip, b.Fresh, .97f);
                Corner(a.Edge, a.Fresh, 0); Corner(b.Tip, b.Fresh, .97f); Corner(a.Tip, a.Fresh, .97f);
            }
    }

    /// <summary>A trail remembers where the blade was in the frames before.</summary>
    static void Follow(Trail trail, double now)
    {
        // Old points go before the early return, so a trail that is over still fades out. A new
        // one is added only if time has moved on since the last.
        trail.Points.RemoveAll(p => now - p.At > TrailSeconds);
        if (trail.Node.Find<Figure>() is not { } figure || now > trail.Until || trail.Points.Count > 0 && trail.Points[^1].At >= now)
            return;
        trail.Points.Add((figure.Point(trail.Tip), figure.Point(trail.Root), now));
    }

    // Where there is no sun, a soft dark spot makes feet look as if they touch the ground. In plain pictures, it is the only shadow.
    void Shade(Figure f, float alpha)
    {
        float r = f.Model!.Shadow * f.Stand.Scale * (1 - f.Material.Dissolve);
        var at = f.Node.Position + new Vector3(0, .03f, 0);
        if (!f.OnGround || r <= 0 || (at - _eye).Length() > 60) return;
        // The edges tilt with the slope: with r = .5 and Slope.X = .2, the side towards X lies .1
        // higher than the middle.
        Vector3 x = new(r, f.Slope.X * r, 0), z = new(0, f.Slope.Y * r, r);
        Quad(at - x - z, at + x - z, at + x + z, at - x + z, default, alpha, Form.Disc, 0, 1);
    }

    /// <summary>1 where people can walk, 0 on steep rock, which would stretch a shape into tall streaks.</summary>
    internal static float Level(Vector3 a, Vector3 b, Vector3 c) =>
        Maths.Step(.66f, .80f, MathF.Abs(Vector3.Normalize(Vector3.Cross(b - a, c - a)).Y));

    /// <summary>Shapes on the ground, in strips that follow it.</summary>
    void Draw(Projector p)
    {
        var band = p.Shape == Shape.Ring;
        float size = p.Size * p.Node.Scale.X, from = band ? size * .84f : 0;
        float half = p.Shape == Shape.Sector ? p.Angle / 2 * Maths.Rad : MathF.PI, facing = MathF.Atan2(p.Node.Forward.X, p.Node.Forward.Z);
        var (centre, color) = (p.Node.Position, new Vector3(p.Color.X, p.Color.Y, p.Color.Z));
        // The pieces are about as small as those of the ground. Larger ones would hang over its hollows and hide what stands there.
        int n = (int)Math.Clamp(half * MathF.Max(12, size * 2), 8, MostPieces), rings = Math.Clamp((int)(size - from), band ? 1 : 2, 8);
        Vector3 On(float angle, float r)
        {
            var at = centre + new Vector3(MathF.Sin(angle) * r, 0, MathF.Cos(angle) * r);
            // Follows the ground upwards without limit, but downwards only to .6 below the centre.
            // The .05 lifts the shape off the surface.
            return at with { Y = (_place is null ? centre.Y : MathF.Max(_place.At(at.X, at.Z), centre.Y - .6f)) + .05f };
        }
        // A full, filled shape of size 5 gets 37 pieces around (3.14 * 12, cut off) and 5 rings; a
        // Ring of that size is only .8 wide and gets 1.
        for (int i = 0; i < n; i++)
            for (int k = 0; k < rings; k++)
            {
                float a = facing - half + half * 2 * i / n, b = facing - half + half * 2 * (i + 1) / n;
                float r = Maths.Lerp(from, size, (float)k / rings), s = Maths.Lerp(from, size, (k + 1f) / rings);
                var (p0, p1, p2, p3) = (On(a, r), On(b, r), On(b, s), On(a, s));
                // In the innermost ring of a filled shape p0 and p1 coincide, so each triangle
                // takes just one of them, along with the outer edge. The steeper triangle decides.
                var level = MathF.Min(Level(p0, p2, p3), Level(p1, p2, p3));
                Quad(
                    p0,
                    p1,
                    p2,
                    p3,
                    color,
                    p.Color.W * level * (band ? 1 : .35f + .4f * k / rings),
                    band ? Form.Band : Form.Paint,
                    1.1f,
                    1,
                    v0: (float)k / rings, v1: (k + 1f) / rings);
            }
    }

    public void Draw(
        Matrix4x4 view,
        CameraView camera,
        float time,
        WorldParts parts,
        List<Figure> figures,
        Place? place,
        Func<WorldPart, bool> shown,
        Renderer renderer,
        bool clearGround = false
    )
    {
        (_count, _right, _up, _eye, _hero, _place) = (0, camera.Right, camera.Up, camera.Eye, camera.Focus, place);
        foreach (var f in figures) Shade(f, renderer.HasShadows ? .5f : .9f);
        foreach (var p in parts.All<Projector>()) if (shown(p)) Draw(p);
        foreach (var e in parts.All<Effect>())
            if (shown(e) && e.Plan is { } plan)
            {
                // An endless effect is also multiplied by what the renderer returns for it; one
                // that ends uses its own alpha alone.
                _alpha = plan.Time > 0 ? e.Alpha : e.Alpha * renderer.LeftOf(e);
                if (_alpha == 0) continue;
                foreach (var l in plan.Layers) Draw(e, plan, l);
            }
        // Put applies this to trails too, so the last effect's alpha must not linger.
        _alpha = 1;
        foreach (var r in parts.All<Trail>())
        {
            // Even a hidden trail goes on recording, so its band is complete when it is shown
            // again.
            Follow(r, r.App.Now);
            if (shown(r)) Draw(r, r.App.Now);
        }
        if (_count == 0) return;
        fixed (Corner* c = _corners) Rlgl.UpdateVertexBuffer(_buffer, c, _count * sizeof(Corner), 0);
        // Light is added, smoke covers: the factors are one, and one minus the source's alpha. This call also resets the shader, so it
        // comes first.
        const int one = 1, oneLessAlpha = 0x0303, add = 0x8006;
        Rlgl.EnableColorBlend(); Rlgl.SetBlendFactors(one, oneLessAlpha, add); Rlgl.SetBlendMode(BlendMode.Custom);
        // Without depth writes, transparent pieces can't hide one another; without culling, flat
        // ones are seen from both sides.
        Rlgl.DisableDepthMask(); Rlgl.DisableBackfaceCulling();
        _program.Use(); _program.Set("uView", view); _program.Set("uTime", time); _program.Set("uClear", clearGround ? 1f : 0f);
        Rlgl.EnableVertexArray(_array); Rlgl.DrawVertexArray(0, _count);
        renderer.CountCall();
        Rlgl.EnableBackfaceCulling(); Rlgl.EnableDepthMask(); Rlgl.SetBlendMode(BlendMode.Alpha); Rlgl.DisableColorBlend();
    }
}
