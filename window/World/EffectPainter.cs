using System.Runtime.InteropServices;
using Engine.Art;
using Raylib_cs;

namespace Engine.Window;

/// <summary>Effects, trails, shapes on the ground and the dark spots under feet: all that is on screen is one draw call.</summary>
public sealed unsafe class EffectPainter
{
    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    struct Corner { public Vector3 At; public Vector2 Uv; public byte R, G, B, A, Shape, Power, Solid, Phase; }

    const int Most = 24000;
    const float TrailSeconds = .16f;

    readonly Corner[] _corners = new Corner[Most];
    readonly uint _array, _buffer;
    readonly GpuProgram _program;
    int _count;
    float _alpha = 1;   // of the effect that is drawn
    Place? _place;      // rings on the ground follow it
    Vector3 _right, _up, _eye, _hero;

    public EffectPainter(Library library)
    {
        _program = new(library, "fx.vs", "fx.fs");
        _array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_array);
        _buffer = Rlgl.LoadVertexBuffer(null, Most * sizeof(Corner), true);
        void Attribute(uint i, int count, int type, bool normal, int offset) { Rlgl.SetVertexAttribute(i, count, type, normal, sizeof(Corner), offset); Rlgl.EnableVertexAttribute(i); }
        Attribute(0, 3, 0x1406, false, 0); Attribute(1, 2, 0x1406, false, 12); Attribute(2, 4, 0x1401, true, 20); Attribute(3, 4, 0x1401, false, 24);
        Rlgl.DisableVertexArray();
    }

    void Put(Vector3 p, float u, float v, Vector3 c, float alpha, int shape, float power, float solid)
    {
        if (_count >= Most) return;
        static byte B(float f) => (byte)Math.Clamp(f * 255, 0, 255);
        _corners[_count++] = new Corner { At = p, Uv = new(u, v), R = B(c.X), G = B(c.Y), B = B(c.Z), A = B(alpha * _alpha), Shape = (byte)shape, Power = (byte)Math.Clamp(power * 32, 0, 255), Solid = B(solid) };
    }

    void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 color, float alpha, int shape, float power, float solid, float u0 = 0, float u1 = 1)
    {
        Put(a, u0, 0, color, alpha, shape, power, solid); Put(b, u1, 0, color, alpha, shape, power, solid); Put(c, u1, 1, color, alpha, shape, power, solid);
        Put(a, u0, 0, color, alpha, shape, power, solid); Put(c, u1, 1, color, alpha, shape, power, solid); Put(d, u0, 1, color, alpha, shape, power, solid);
    }

    void Disc(Vector3 at, float size, Vector3 color, float alpha, float power, float solid = 0)
    {
        Vector3 r = _right * size / 2, u = _up * size / 2;
        Quad(at - r - u, at + r - u, at + r + u, at - r + u, color, alpha, 0, power, solid);
    }

    void Spark(Vector3 head, Vector3 tail, float size, Vector3 color, float alpha, float power, float solid)
    {
        var side = Vector3.Normalize(Vector3.Cross(head - tail + new Vector3(1e-5f), _eye - head)) * size / 2;
        Put(tail - side, 0, 0, color, alpha, 5, power, solid); Put(head - side, 1, 0, color, alpha, 5, power, solid); Put(head + side, 1, 1, color, alpha, 5, power, solid);
        Put(tail - side, 0, 0, color, alpha, 5, power, solid); Put(head + side, 1, 1, color, alpha, 5, power, solid); Put(tail + side, 0, 1, color, alpha, 5, power, solid);
    }

    void Draw(Effect effect, EffectPlan plan, EffectLayer l)
    {
        // Whatever flies lasts until it arrives.
        bool endless = plan.Time == 0, flies = plan.Layers[0].Kind == "bolt";
        float age = effect.Age - l.Delay, time = endless ? MathF.Max(l.Time, 1) : MathF.Max(l.Time - l.Delay, .01f);
        if (age < 0 || !endless && !flies && age > time) return;
        float t = endless || flies ? age / time % 1 : age / time;
        float Now(Vector2 v) => Maths.Lerp(v.X, v.Y, 1 - (1 - t) * (1 - t));
        var color = Vector3.Lerp(l.From, l.To, t);
        float power = Now(l.Power), alpha = Now(l.Alpha) * (endless || flies ? 1 : 1 - t * t), solid = Now(l.Solid), scale = effect.Node.Scale.Y;
        var way = effect.Node.Forward;
        float yaw = MathF.Atan2(way.X, way.Z) / Maths.Rad;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw * Maths.Rad);
        var move = Vector3.Transform(l.Move * scale, turn);
        if (l.Move != default) way = Vector3.Normalize(move);
        var centre = effect.Node.Position + Vector3.Transform(l.At * scale, turn) + (l.Kind == "volley" ? default : move * t);
        int dice = 0;
        float R() => Maths.Hash(dice++, l.Seed);   // the same sparks every frame, without remembering them
        switch (l.Kind)
        {
            case "glow": Disc(centre, Now(l.Size) * scale, color, alpha, power, solid); break;
            case "bolt": Spark(centre, centre - way * Now(l.Length), Now(l.Size), color, alpha, power, solid); break;
            case "gate":
                {
                    var side = Vector3.Transform(Vector3.UnitX, turn) * Now(l.R) * scale; var up = Vector3.UnitY * Now(l.Height) * scale;
                    alpha *= 1 - .9f * Covers(centre, Vector3.Normalize(way with { Y = 0 }), side.Length(), up.Y);
                    Quad(centre - side - up, centre + side - up, centre + side + up, centre - side + up, color, alpha, 3, power, solid);
                    break;
                }
            case "burst":
                for (int i = 0; i < l.Count; i++)
                {
                    float angle = R() * 6.283f, spread = l.Spread, y = 1 - R() * 2 * spread, speed = l.Speed * (.45f + R() * .75f), own = l.Life * (.6f + .4f * R());
                    var dir = new Vector3(MathF.Cos(angle) * MathF.Sqrt(MathF.Max(0, 1 - y * y)), y, MathF.Sin(angle) * MathF.Sqrt(MathF.Max(0, 1 - y * y)));
                    float a = Math.Min(t / own, 1), s = a * own * time;
                    if (a >= 1) continue;
                    Vector3 At(float sec) => centre + dir * (speed * sec * (1 - .35f * sec / time) + l.Start) * scale - Vector3.UnitY * l.Gravity * sec * sec * .5f;
                    Spark(At(s), At(MathF.Max(s - .055f, 0)), Now(l.Size) * scale * (1 - a * .6f), color, (1 - a * a) * Now(l.Alpha), power, solid);
                }
                break;
            case "motes":   // sparks that climb in a column
                for (int i = 0; i < l.Count; i++)
                {
                    float angle = R() * 6.283f, r = (l.R.X * (.5f + R() * .5f)) * scale, start = R(), speed = .7f + R() * .6f, a = endless ? (t * speed + start) % 1 : Maths.Clamp01(t * 1.5f * speed - start * .5f);
                    if (a <= 0 || a >= 1) continue;
                    angle += a * l.Spin;
                    var at = centre + new Vector3(MathF.Cos(angle) * r, a * l.Height.X * scale, MathF.Sin(angle) * r);
                    Disc(at, Now(l.Size) * scale * MathF.Sin(a * MathF.PI), color, 1, power, solid);
                }
                break;
            case "flakes":  // snow, and leaves that tumble: they fill the air around the middle, but don't follow when it moves
            case "leaves":
                {
                    Vector3 box = new(l.R.X * 2, l.Height.X, l.R.X * 2), half = box / 2;
                    for (int i = 0; i < l.Count; i++)
                    {
                        float own = .7f + R() * .6f, turning = effect.Age * l.Spin * own + i, size = l.Size.X * own;
                        var drift = new Vector3(R(), R(), R()) * box + l.Move * own * effect.Age + new Vector3(MathF.Sin(turning), 0, MathF.Cos(turning * .7f)) * l.Spread - centre;
                        var from = new Vector3(drift.X - MathF.Floor(drift.X / box.X) * box.X, drift.Y - MathF.Floor(drift.Y / box.Y) * box.Y, drift.Z - MathF.Floor(drift.Z / box.Z) * box.Z) - half;
                        float seen = Maths.Clamp01((half.X - MathF.Max(MathF.Abs(from.X), MathF.Abs(from.Z))) / 3) * Maths.Clamp01((centre + from - _eye).Length() / 2 - 1);
                        var paint = Vector3.Lerp(l.From, l.To, R());
                        if (l.Kind == "flakes") { Disc(centre + from, size, paint, alpha * seen, power, solid); continue; }
                        Vector3 side = new Vector3(MathF.Cos(turning), MathF.Sin(turning * 1.3f), MathF.Sin(turning)) * size / 2, up = new Vector3(-MathF.Sin(turning), MathF.Cos(turning * 1.7f), MathF.Cos(turning)) * size * .34f;
                        Quad(centre + from - side, centre + from - up, centre + from + side, centre + from + up, paint, alpha * seen, 6, power, solid);
                    }
                    break;
                }
            case "volley":  // streaks that fly side by side, each in its own moment
                {
                    var side = Vector3.Normalize(Vector3.Cross(way, MathF.Abs(way.Y) > .7f ? Vector3.UnitZ : Vector3.UnitY)); var over = Vector3.Cross(side, way);
                    for (int i = 0; i < l.Count; i++)
                    {
                        float angle = R() * 6.283f, r = l.R.X * MathF.Sqrt(R()) * scale, start = R() * (1 - l.Life), a = (t - start) / l.Life;
                        if (a <= 0 || a >= 1) continue;
                        var head = centre + (side * MathF.Cos(angle) + over * MathF.Sin(angle)) * r + move * a;
                        Spark(head, head - way * l.Length.X * scale * MathF.Min(1, a * 4), Now(l.Size) * scale, color, 1, power, solid);
                    }
                    break;
                }
            case "ring":
                {
                    float r = Now(l.R) * scale, width = Now(l.Width) * scale, spin = l.Spin * age;
                    int dashes = l.Dashes, n = Math.Max(40, dashes * 6);
                    for (int i = 0; i < n; i++)
                    {
                        if (dashes > 0 && i * dashes * 2 / n % 2 == 1) continue;
                        float a0 = spin + i * 6.2832f / n, a1 = spin + (i + 1) * 6.2832f / n;
                        Vector3 d0 = new(MathF.Cos(a0), 0, MathF.Sin(a0)), d1 = new(MathF.Cos(a1), 0, MathF.Sin(a1));
                        Vector3 On(Vector3 p) => _place == null ? p : p with { Y = MathF.Max(p.Y - .4f, _place.At(p.X, p.Z) + l.At.Y) };
                        Quad(On(centre + d0 * (r - width)), On(centre + d1 * (r - width)), On(centre + d1 * r), On(centre + d0 * r), color, alpha, 2, power, solid);
                    }
                    break;
                }
            case "shaft":
                // Who looks from within would see a wall of light.
                float clear = alpha * Maths.Clamp01((new Vector2(centre.X - _eye.X, centre.Z - _eye.Z).Length() - Now(l.R) * scale) / 2 - .25f);
                for (int i = 0, n = 14; i < n; i++)
                {
                    float r = Now(l.R) * scale, h = Now(l.Height) * scale, a0 = i * 6.2832f / n, a1 = (i + 1) * 6.2832f / n;
                    Vector3 d0 = new(MathF.Cos(a0) * r, 0, MathF.Sin(a0) * r), d1 = new(MathF.Cos(a1) * r, 0, MathF.Sin(a1) * r), up = Vector3.UnitY * h;
                    Put(centre + d0 + up, .5f, 0, color, 0, 4, power, 0); Put(centre + d1 + up, .5f, 0, color, 0, 4, power, 0); Put(centre + d1, .5f, 1, color, clear, 4, power, 0);
                    Put(centre + d0 + up, .5f, 0, color, 0, 4, power, 0); Put(centre + d1, .5f, 1, color, clear, 4, power, 0); Put(centre + d0, .5f, 1, color, clear, 4, power, 0);
                }
                break;
            case "arc":     // a crescent that sweeps through the air
                {
                    float sweep = Maths.Clamp01(t * 2.4f), r = Now(l.R) * scale, width = Now(l.Width) * scale;
                    var frame = Maths.Turn(new Vector3(l.Tilt.X, yaw, l.Tilt.Y));
                    float first = Maths.Lerp(l.Arc.X, l.Arc.Y, MathF.Max(0, sweep - .75f)), last = Maths.Lerp(l.Arc.X, l.Arc.Y, sweep);
                    int n = Math.Max(22, (int)(MathF.Abs(last - first) / 8));
                    for (int i = 0; i < n; i++)
                    {
                        float u0 = (float)i / n, u1 = (i + 1f) / n;
                        Vector3 D(float u, float far) { float a = Maths.Lerp(first, last, u) * Maths.Rad; return centre + Vector3.Transform(new Vector3(MathF.Sin(a), 0, MathF.Cos(a)) * far, frame); }
                        Quad(D(u0, r - width * u0), D(u1, r - width * u1), D(u1, r), D(u0, r), color, alpha, 1, power, solid, u0, u1);
                    }
                    break;
                }
            default: throw new InvalidOperationException($"effect {plan.Name}: there is no layer \"{l.Kind}\"");
        }
    }

    /// <summary>How much an upright oval hides the hero: 1 between him and the camera, 0 as soon as the way is free.</summary>
    float Covers(Vector3 centre, Vector3 facing, float halfWidth, float halfHeight)
    {
        var (eye, hero) = (Vector3.Dot(_eye - centre, facing), Vector3.Dot(_hero - centre, facing));
        if (eye * hero >= 0) return 0;
        var off = Vector3.Lerp(_eye, _hero, eye / (eye - hero)) - centre;
        var away = new Vector2((off with { Y = 0 }).Length() / halfWidth, off.Y / halfHeight).Length();
        return Maths.Clamp01((1.7f - away) / .5f) * Maths.Clamp01(MathF.Abs(hero) / .4f);
    }

    /// <summary>A smooth band along the outer half of the blade; it narrows and fades with age.</summary>
    void Draw(Trail r, double now)
    {
        var p = r.Points;
        (Vector3 Tip, Vector3 Edge, float Fresh) At(int i, float t)
        {
            var (a, b, c, d) = (p[Math.Max(i - 1, 0)], p[i], p[i + 1], p[Math.Min(i + 2, p.Count - 1)]);
            Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d) => .5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
            Vector3 tip = Curve(a.Tip, b.Tip, c.Tip, d.Tip), root = Curve(a.Root, b.Root, c.Root, d.Root);
            float fresh = 1 - Maths.Lerp((float)(now - b.At), (float)(now - c.At), t) / TrailSeconds;
            return (tip, Vector3.Lerp(tip, root, .10f + .34f * fresh), fresh);
        }
        for (int i = 0; i + 1 < p.Count; i++)
            for (int k = 0; k < 4; k++)
            {
                var (a, b) = (At(i, k / 4f), At(i, (k + 1) / 4f));
                Put(a.Edge, a.Fresh, 0, r.Color, .9f, 1, 1.25f, .6f); Put(b.Edge, b.Fresh, 0, r.Color, .9f, 1, 1.25f, .6f); Put(b.Tip, b.Fresh, .97f, r.Color, .9f, 1, 1.25f, .6f);
                Put(a.Edge, a.Fresh, 0, r.Color, .9f, 1, 1.25f, .6f); Put(b.Tip, b.Fresh, .97f, r.Color, .9f, 1, 1.25f, .6f); Put(a.Tip, a.Fresh, .97f, r.Color, .9f, 1, 1.25f, .6f);
            }
    }

    /// <summary>A trail remembers where the blade was in the frames before.</summary>
    static void Follow(Trail trail, double now)
    {
        trail.Points.RemoveAll(p => now - p.At > TrailSeconds);
        if (trail.Node.Find<Figure>() is not { } figure || now > trail.Until || trail.Points.Count > 0 && trail.Points[^1].At >= now) return;
        trail.Points.Add((figure.Point(trail.Tip), figure.Point(trail.Root), now));
    }

    // A soft dark spot keeps feet on the ground where the sun does not reach.
    void Shade(Figure f)
    {
        float r = f.Model!.Shadow * f.Stand.Scale * (1 - f.Material.Dissolve);
        var at = f.Node.Position + new Vector3(0, .03f, 0);
        if (!f.OnGround || r <= 0 || (at - _eye).Length() > 60) return;
        Vector3 x = new(r, f.Slope.X * r, 0), z = new(0, f.Slope.Y * r, r);
        Quad(at - x - z, at + x - z, at + x + z, at - x + z, default, .5f, 0, 0, 1);
    }

    /// <summary>Shapes on the ground, in strips that follow it.</summary>
    void Draw(Projector p)
    {
        float size = p.Size * p.Node.Scale.X, from = p.Shape == Shape.Ring ? size * .84f : 0;
        float half = p.Shape == Shape.Sector ? p.Angle / 2 * Maths.Rad : MathF.PI, facing = MathF.Atan2(p.Node.Forward.X, p.Node.Forward.Z);
        var (centre, color) = (p.Node.Position, new Vector3(p.Color.X, p.Color.Y, p.Color.Z));
        int n = Math.Max(8, (int)(half * 12)), rings = p.Shape == Shape.Ring ? 1 : Math.Clamp((int)size, 2, 8);
        Vector3 On(float angle, float r)
        {
            var at = centre + new Vector3(MathF.Sin(angle) * r, 0, MathF.Cos(angle) * r);
            return at with { Y = (_place is null ? centre.Y : MathF.Max(_place.At(at.X, at.Z), centre.Y - .6f)) + .05f };
        }
        for (int i = 0; i < n; i++)
            for (int k = 0; k < rings; k++)
            {
                float a = facing - half + half * 2 * i / n, b = facing - half + half * 2 * (i + 1) / n;
                float r = Maths.Lerp(from, size, (float)k / rings), s = Maths.Lerp(from, size, (k + 1f) / rings);
                Quad(On(a, r), On(b, r), On(b, s), On(a, s), color, p.Color.W * (rings > 1 ? .35f + .4f * k / rings : 1), rings > 1 ? 6 : 2, 1.1f, .6f);
            }
    }

    public void Draw(Matrix4x4 view, CameraView camera, float time, WorldParts parts, List<Figure> figures, Place? place, Func<WorldPart, bool> shown, Renderer renderer, bool clearGround = false)
    {
        (_count, _right, _up, _eye, _hero, _place) = (0, camera.Right, camera.Up, camera.Eye, camera.Focus, place);
        foreach (var f in figures) Shade(f);
        foreach (var p in parts.All<Projector>()) if (shown(p)) Draw(p);
        foreach (var e in parts.All<Effect>())
            if (shown(e) && e.Plan is { } plan)
            {
                _alpha = e.Alpha;
                foreach (var l in plan.Layers) Draw(e, plan, l);
            }
        _alpha = 1;
        foreach (var r in parts.All<Trail>())
        {
            Follow(r, r.App.Now);
            if (shown(r)) Draw(r, r.App.Now);
        }
        if (_count == 0) return;
        fixed (Corner* c = _corners) Rlgl.UpdateVertexBuffer(_buffer, c, _count * sizeof(Corner), 0);
        Rlgl.EnableColorBlend(); Rlgl.SetBlendFactors(1, 0x0303, 0x8006); Rlgl.SetBlendMode(BlendMode.Custom);   // this call also takes the shader away, so it comes first
        Rlgl.DisableDepthMask(); Rlgl.DisableBackfaceCulling();
        _program.Use(); _program.Set("uView", view); _program.Set("uTime", time); _program.Set("uClear", clearGround ? 1f : 0f);
        Rlgl.EnableVertexArray(_array); Rlgl.DrawVertexArray(0, _count);
        renderer.CountCall();
        Rlgl.EnableBackfaceCulling(); Rlgl.EnableDepthMask(); Rlgl.SetBlendMode(BlendMode.Alpha); Rlgl.DisableColorBlend();
    }
}
