using Engine.Art;

namespace Engine.Window;

/// <summary>Draws the layers of an effect as they look at this moment, with one method for each kind of layer.</summary>
public sealed partial class EffectPainter
{
    const float Circle = 2 * MathF.PI;

    /// <summary>The layers of effects.txt by their word.</summary>
    static readonly Dictionary<string, Action<EffectPainter, Moment>> s_kinds = new()
    {
        ["glow"] = (painter, now) => painter.Disc(now.Centre, now.Size, now.Color, now.Alpha, now.Power, now.Solid),
        ["bolt"] = (painter, now) =>
            painter.Spark(
                now.Centre,
                now.Centre - now.Way * now.Of(now.Layer.Length),
                now.Of(now.Layer.Size),
                now.Color,
                now.Alpha,
                now.Power,
                now.Solid
            ),
        ["gate"] = (painter, now) => painter.Gate(now),
        ["burst"] = (painter, now) => painter.Burst(now),
        ["motes"] = (painter, now) => painter.Motes(now),
        ["flakes"] = (painter, now) => painter.Fall(now, tumbling: false),
        ["leaves"] = (painter, now) => painter.Fall(now, tumbling: true),
        ["volley"] = (painter, now) => painter.Volley(now),
        ["ring"] = (painter, now) => painter.Ring(now),
        ["shaft"] = (painter, now) => painter.Shaft(now),
        ["arc"] = (painter, now) => painter.Arc(now),
    };

    void Draw(Effect effect, EffectPlan plan, EffectLayer layer)
    {
        if (!s_kinds.TryGetValue(layer.Kind, out var draw))
        {
            // The rest of the world is still worth seeing.
            var fault = $"effect {plan.Name}: there is no layer \"{layer.Kind}\"";
            if (effect.App.Store.Tell(fault)) effect.App.Write(LogLevel.Error, fault, effect);
        }
        else if (_now.Set(effect, plan, layer)) draw(this, _now);
    }

    /// <summary>
    /// A layer at one moment: its position, and its values between the first and the last ones. A single object serves all layers in every
    /// frame.
    /// </summary>
    sealed class Moment
    {
        int _dice;

        public EffectLayer Layer = null!;

        /// <summary>Seconds since the effect began, and since the layer did.</summary>
        public float EffectAge, Age;

        /// <summary>How long the layer takes, and how much of that is over, 0 to 1.</summary>
        public float Time, Done;

        public bool IsEndless;
        public float Scale, Yaw, Power, Alpha, Solid;
        public Vector3 Color, Centre, Way, Move;
        public Quaternion Turn;

        public float Size => Of(Layer.Size) * Scale;

        /// <summary>A value that runs from x to y, fast at first.</summary>
        public float Of(Vector2 value) => Maths.Lerp(value.X, value.Y, 1 - (1 - Done) * (1 - Done));

        /// <summary>A pseudo-random number from 0 to 1, so that the sparks are the same in every frame without being stored.</summary>
        public float Roll() => Maths.Hash(_dice++, Layer.Seed);

        /// <summary>False before the layer begins and after its end.</summary>
        public bool Set(Effect effect, EffectPlan plan, EffectLayer layer)
        {
            // A flying effect lasts until it arrives.
            var flies = plan.Layers[0].Kind == "bolt";
            (Layer, IsEndless, EffectAge, Age, _dice) = (layer, plan.Time == 0, effect.Age, effect.Age - layer.Delay, 0);
            Time = IsEndless ? MathF.Max(layer.Time, 1) : MathF.Max(layer.Time - layer.Delay, .01f);
            if (Age < 0 || !IsEndless && !flies && Age > Time) return false;
            Done = IsEndless || flies ? Age / Time % 1 : Age / Time;
            (Color, Power, Solid) = (Vector3.Lerp(layer.From, layer.To, Done), Of(layer.Power), Of(layer.Solid));
            Alpha = Of(layer.Alpha) * (IsEndless || flies ? 1 : 1 - Done * Done);
            Place(effect.Node);
            return true;
        }

        void Place(Node node)
        {
            Scale = node.Scale.Y;
            Way = node.Forward;
            Yaw = MathF.Atan2(Way.X, Way.Z) / Maths.Rad;
            Turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Yaw * Maths.Rad);
            Move = Vector3.Transform(Layer.Move * Scale, Turn);
            if (Layer.Move != default) Way = Vector3.Normalize(Move);
            // The streaks of a volley move separately.
            Centre = node.Position + Vector3.Transform(Layer.At * Scale, Turn) + (Layer.Kind == "volley" ? default : Move * Done);
        }
    }

    void Gate(Moment now)
    {
        var side = Vector3.Transform(Vector3.UnitX, now.Turn) * now.Of(now.Layer.R) * now.Scale;
        var up = Vector3.UnitY * now.Of(now.Layer.Height) * now.Scale;
        var centre = now.Centre;
        var alpha = now.Alpha * (1 - .9f * Covers(centre, Vector3.Transform(Vector3.UnitZ, now.Turn), side.Length(), up.Y));
        Quad(
            centre - side - up,
            centre + side - up,
            centre + side + up,
            centre - side + up,
            now.Color,
            alpha,
            Form.Gate,
            now.Power,
            now.Solid
        );
    }

    /// <summary>How much an upright oval hides the hero: 1 between him and the camera, 0 as soon as the view is clear.</summary>
    float Covers(Vector3 centre, Vector3 facing, float halfWidth, float halfHeight)
    {
        var (eye, hero) = (Vector3.Dot(_eye - centre, facing), Vector3.Dot(_hero - centre, facing));
        if (eye * hero >= 0) return 0;
        var off = Vector3.Lerp(_eye, _hero, eye / (eye - hero)) - centre;
        var away = new Vector2((off with { Y = 0 }).Length() / halfWidth, off.Y / halfHeight).Length();
        return Maths.Clamp01((1.7f - away) / .5f) * Maths.Clamp01(MathF.Abs(hero) / .4f);
    }

    /// <summary>Sparks that fly apart and fall.</summary>
    void Burst(Moment now)
    {
        const float slowing = .35f, tail = .055f;
        var layer = now.Layer;
        for (int i = 0; i < layer.Count; i++)
        {
            float angle = now.Roll() * Circle, y = 1 - now.Roll() * 2 * layer.Spread, across = MathF.Sqrt(MathF.Max(0, 1 - y * y));
            float speed = layer.Speed * (.45f + now.Roll() * .75f), life = layer.Life * (.6f + .4f * now.Roll());
            var way = new Vector3(MathF.Cos(angle) * across, y, MathF.Sin(angle) * across);
            float done = Math.Min(now.Done / life, 1), seconds = done * life * now.Time;
            if (done >= 1) continue;
            Vector3 At(float s) =>
                now.Centre
                + way * (speed * s * (1 - slowing * s / now.Time) + layer.Start) * now.Scale
                - Vector3.UnitY * layer.Gravity * s * s * .5f;
            Spark(
                At(seconds),
                At(MathF.Max(seconds - tail, 0)),
                now.Size * (1 - done * .6f),
                now.Color,
                (1 - done * done) * now.Of(layer.Alpha),
                now.Power,
                now.Solid
            );
        }
    }

    /// <summary>Sparks that climb in a column.</summary>
    void Motes(Moment now)
    {
        var layer = now.Layer;
        for (int i = 0; i < layer.Count; i++)
        {
            float angle = now.Roll() * Circle,
                r = layer.R.X * (.5f + now.Roll() * .5f) * now.Scale,
                start = now.Roll(),
                speed = .7f + now.Roll() * .6f;
            float done = now.IsEndless ? (now.Done * speed + start) % 1 : Maths.Clamp01(now.Done * 1.5f * speed - start * .5f);
            if (done <= 0 || done >= 1) continue;
            angle += done * layer.Spin;
            var at = now.Centre + new Vector3(MathF.Cos(angle) * r, done * layer.Height.X * now.Scale, MathF.Sin(angle) * r);
            Disc(at, now.Size * MathF.Sin(done * MathF.PI), now.Color, 1, now.Power, now.Solid);
        }
    }

    /// <summary>Snow or tumbling leaves: they fill the air around the middle, but don't follow when it moves.</summary>
    void Fall(Moment now, bool tumbling)
    {
        var (layer, centre) = (now.Layer, now.Centre);
        Vector3 box = new(layer.R.X * 2, layer.Height.X, layer.R.X * 2), half = box / 2;
        for (int i = 0; i < layer.Count; i++)
        {
            float own = .7f + now.Roll() * .6f, turning = now.EffectAge * layer.Spin * own + i, size = layer.Size.X * own;
            var drift = new Vector3(now.Roll(), now.Roll(), now.Roll()) * box + layer.Move * own * now.EffectAge;
            drift += new Vector3(MathF.Sin(turning), 0, MathF.Cos(turning * .7f)) * layer.Spread - centre;
            var at = centre + Wrapped(drift, box) - half;
            var color = Vector3.Lerp(layer.From, layer.To, now.Roll());
            var alpha = now.Alpha * Seen(at, at - centre, half);
            if (tumbling) Leaf(at, turning, size, color, alpha, now.Power, now.Solid);
            else Disc(at, size, color, alpha, now.Power, now.Solid);
        }
    }

    /// <summary>What leaves the box on one side returns on the other.</summary>
    static Vector3 Wrapped(Vector3 p, Vector3 box) =>
        new(p.X - MathF.Floor(p.X / box.X) * box.X, p.Y - MathF.Floor(p.Y / box.Y) * box.Y, p.Z - MathF.Floor(p.Z / box.Z) * box.Z);

    /// <summary>Flakes fade at the edges of the box and right in front of the camera.</summary>
    float Seen(Vector3 at, Vector3 fromCentre, Vector3 half) =>
        Maths.Clamp01((half.X - MathF.Max(MathF.Abs(fromCentre.X), MathF.Abs(fromCentre.Z))) / 3)
        * Maths.Clamp01((at - _eye).Length() / 2 - 1);

    void Leaf(Vector3 at, float turning, float size, Vector3 color, float alpha, float power, float solid)
    {
        var side = new Vector3(MathF.Cos(turning), MathF.Sin(turning * 1.3f), MathF.Sin(turning)) * size / 2;
        var up = new Vector3(-MathF.Sin(turning), MathF.Cos(turning * 1.7f), MathF.Cos(turning)) * size * .3f;
        Quad(at - side - up, at + side - up, at + side + up, at - side + up, color, alpha, Form.Leaf, power, solid);
    }

    /// <summary>Streaks that fly side by side, each at its own time.</summary>
    void Volley(Moment now)
    {
        var (layer, way) = (now.Layer, now.Way);
        var side = Vector3.Normalize(Vector3.Cross(way, MathF.Abs(way.Y) > .7f ? Vector3.UnitZ : Vector3.UnitY));
        var over = Vector3.Cross(side, way);
        for (int i = 0; i < layer.Count; i++)
        {
            float angle = now.Roll() * Circle, r = layer.R.X * MathF.Sqrt(now.Roll()) * now.Scale, start = now.Roll() * (1 - layer.Life);
            float done = (now.Done - start) / layer.Life;
            if (done <= 0 || done >= 1) continue;
            var head = now.Centre + (side * MathF.Cos(angle) + over * MathF.Sin(angle)) * r + now.Move * done;
            Spark(head, head - way * layer.Length.X * now.Scale * MathF.Min(1, done * 4), now.Size, now.Color, 1, now.Power, now.Solid);
        }
    }

    /// <summary>A band on the ground, whole or in dashes.</summary>
    void Ring(Moment now)
    {
        var layer = now.Layer;
        float r = now.Of(layer.R) * now.Scale, inner = r - now.Of(layer.Width) * now.Scale, spin = layer.Spin * now.Age;
        int dashes = layer.Dashes, pieces = Math.Max(40, dashes * 6);
        Vector3 On(float angle, float far)
        {
            var p = now.Centre + new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * far;
            return _place == null ? p : p with { Y = MathF.Max(p.Y - .4f, _place.At(p.X, p.Z) + layer.At.Y) };
        }
        for (int i = 0; i < pieces; i++)
        {
            var isGap = dashes > 0 && i * dashes * 2 / pieces % 2 == 1;
            if (isGap) continue;
            float a = spin + i * Circle / pieces, b = spin + (i + 1) * Circle / pieces;
            Quad(On(a, inner), On(b, inner), On(b, r), On(a, r), now.Color, now.Alpha, Form.Band, now.Power, now.Solid);
        }
    }

    /// <summary>A pillar of light, strongest near its base. It fades towards its outline, or it would look like a glass.</summary>
    void Shaft(Moment now)
    {
        const int sides = 24;
        float r = now.Of(now.Layer.R) * now.Scale;
        var (centre, up) = (now.Centre, Vector3.UnitY * now.Of(now.Layer.Height) * now.Scale);
        // Seen from inside, it would be a wall of light.
        float alpha = now.Alpha * Maths.Clamp01((new Vector2(centre.X - _eye.X, centre.Z - _eye.Z).Length() - r) / 2 - .25f);
        if (alpha == 0) return;
        void Corner(int i, bool atFoot)
        {
            var (sin, cos) = MathF.SinCos(i * Circle / sides);
            var foot = centre + new Vector3(cos, 0, sin) * r;
            var facing = Vector2.Dot(new(cos, sin), Vector2.Normalize(new(_eye.X - foot.X, _eye.Z - foot.Z)));
            if (atFoot) Put(foot, facing, 1, now.Color, alpha, Form.Shaft, now.Power, 0);
            else Put(foot + up, facing, 0, now.Color, 0, Form.Shaft, now.Power, 0);
        }
        for (int i = 0; i < sides; i++)
        {
            Corner(i, false); Corner(i + 1, false); Corner(i + 1, true);
            Corner(i, false); Corner(i + 1, true); Corner(i, true);
        }
    }

    /// <summary>A crescent that sweeps through the air.</summary>
    void Arc(Moment now)
    {
        var layer = now.Layer;
        float sweep = Maths.Clamp01(now.Done * 2.4f), r = now.Of(layer.R) * now.Scale, width = now.Of(layer.Width) * now.Scale;
        float first = Maths.Lerp(layer.Arc.X, layer.Arc.Y, MathF.Max(0, sweep - .75f)), last = Maths.Lerp(layer.Arc.X, layer.Arc.Y, sweep);
        var frame = Maths.Turn(new Vector3(layer.Tilt.X, now.Yaw, layer.Tilt.Y));
        Vector3 At(float u, float far)
        {
            float angle = Maths.Lerp(first, last, u) * Maths.Rad;
            return now.Centre + Vector3.Transform(new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * far, frame);
        }
        int pieces = Math.Max(22, (int)(MathF.Abs(last - first) / 8));
        for (int i = 0; i < pieces; i++)
        {
            float u = (float)i / pieces, v = (i + 1f) / pieces;
            Quad(
                At(u, r - width * u),
                At(v, r - width * v),
                At(v, r),
                At(u, r),
                now.Color,
                now.Alpha,
                Form.Slash,
                now.Power,
                now.Solid,
                u,
                v
            );
        }
    }
}
