namespace Engine.Art;

/// <summary>One layer of an effect. Numbers with two values change from X to Y over its life.</summary>
public sealed class EffectLayer
{
    public string Kind = "";
    public Vector3 At, From, To;

    /// <summary>How far it moves during its life; z is forward.</summary>
    public Vector3 Move;
    public Vector2 Size, R, Width, Height, Power, Solid, Alpha, Length, Arc, Tilt;
    public float Delay, Time, Speed, Gravity, Spread, Start, Spin, Life;
    public int Count, Dashes, Seed;

    internal EffectLayer Copy(Vector3[] colors, float size, float up)
    {
        var copy = (EffectLayer)MemberwiseClone();
        if (colors.Length > 0 && MathF.Min(From.X, MathF.Min(From.Y, From.Z)) < .7f) (copy.From, copy.To) = (colors[0], colors[^1]);
        (copy.At, copy.Move) = (At * size + new Vector3(0, up, 0), Move * size);
        (copy.Size, copy.R, copy.Width, copy.Height, copy.Length, copy.Speed) = (
            Size * size,
            R * size,
            Width * size,
            Height * size,
            Length * size,
            Speed * size
        );
        return copy;
    }
}

/// <summary>
/// A short visual effect: slashes, sparks, rings, shafts of light. Every layer is computed from its age alone, so nothing is simulated or
/// stored.
/// </summary>
/// <param name="Time">Seconds; 0 runs until it is stopped.</param>
public sealed record EffectPlan(string Name, float Time, IReadOnlyList<EffectLayer> Layers)
{
    internal static IReadOnlyDictionary<string, EffectPlan> Read(IEnumerable<Statement> lines)
    {
        var all = new Dictionary<string, EffectPlan>(StringComparer.OrdinalIgnoreCase);
        foreach (var n in lines)
        {
            if (n.Verb == "like") { Like(n, all); continue; }
            float time = n.Num("time");
            all[n.Word(0)] = new(n.Word(0), time, n.Rows.Select((r, i) => Layer(r, i, time)).ToArray());
            n.Done();
        }
        return all;
    }

    // "like Gaia_Hit hit color=80c0ff,2060ff size=1.3": the same effect in other colours; nearly white layers keep theirs.
    static void Like(Statement n, Dictionary<string, EffectPlan> all)
    {
        var other = all.GetValueOrDefault(n.Word(1)) ?? throw n.Fault($"there is no effect \"{n.Word(1)}\" above this line");
        var colors = n.Text("color", "").Split(',', StringSplitOptions.RemoveEmptyEntries).Select(Maths.Hex).ToArray();
        var (size, up) = (n.Num("size", 1), n.Num("up"));
        all[n.Word(0)] = other with
        {
            Name = n.Word(0),
            Layers = other.Layers.Select(l => l.Copy(colors, size, up)).ToArray(),
        };
        n.Done();
    }

    static EffectLayer Layer(Statement r, int index, float time)
    {
        Vector2 Two(string key, float missing) => r.List(key) is { Length: > 0 } v ? new(v[0], v[^1]) : new(missing);
        var colors = r.Text("color", "ffffff").Split(',').Select(Maths.Hex).ToArray();
        return new()
        {
            Kind = r.Verb,
            At = r.Vec("at"),
            Move = r.Vec("move"),
            From = colors[0],
            To = colors[^1],
            Delay = r.Num("delay"),
            Time = r.Num("time", time),
            Seed = index * 97 + r.Verb.Length,
            Size = Two("size", .15f),
            R = Two("r", 1),
            Width = Two("width", .2f),
            Height = Two("height", 2),
            Power = Two("power", 1.6f),
            Solid = Two("solid", 0),
            Alpha = Two("alpha", 1),
            Length = Two("length", 1.2f),
            Arc = Two("arc", 0),
            Tilt = r.List("tilt") is { Length: 2 } t ? new(t[0], t[1]) : default,
            Speed = r.Num("speed", 3),
            Gravity = r.Num("gravity", 4),
            Spread = r.Num("spread", 1),
            Start = r.Num("from"),
            Spin = r.Num("spin"),
            Life = r.Num("life", 1),
            Count = r.Int("count", 12),
            Dashes = r.Int("dashes"),
        };
    }
}
