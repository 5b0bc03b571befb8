using Engine.Art;

namespace Engine;

/// <summary>Plays an effect of effects.txt where its node is, from the moment the node is shown.</summary>
public sealed class Effect : WorldPart
{
    double _since;

    /// <summary>The name in effects.txt.</summary>
    public string Name { get; set; } = "";

    /// <summary>Opacity, 0 to 1.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Seconds since its beginning. Setting it starts the effect later or in the middle.</summary>
    public float Age { get => (float)(App.Now - _since); set => _since = App.Now - value; }

    /// <summary>Null if there is no such effect. This isn't logged, because missing sparks do no harm.</summary>
    internal EffectPlan? Plan => App.Library.Effects.GetValueOrDefault(Name);

    /// <summary>
    /// Plays an effect at a point, optionally attached to a parent, and removes it afterwards. By default, it lasts as long as the effect
    /// takes.
    /// </summary>
    public static Node Play(string name, Vector3 at, Node? parent = null, float yaw = 0, float seconds = 0)
    {
        var node = new Node(name, parent) { Position = at, Rotation = Pose.Yaw(yaw) };
        var effect = node.Add<Effect>();
        effect.Name = name;
        if (seconds <= 0) seconds = effect.Plan?.Time ?? .01f;
        if (seconds > 0) node.Destroy(seconds);
        return node;
    }

    protected internal override void Shown()
    {
        _since = App.Now;
        base.Shown();
    }

    private protected override void Join(WorldParts parts) => parts.All<Effect>().Add(this);
    private protected override void Leave(WorldParts parts) => parts.All<Effect>().Remove(this);
}

/// <summary>A band of light behind a weapon, between two attach points of the figure on the same node.</summary>
public sealed class Trail : WorldPart
{
    internal readonly List<(Vector3 Tip, Vector3 Root, double At)> Points = [];

    public string Tip { get; set; } = "Tip";
    public string Root { get; set; } = "Edge";
    public Vector3 Color { get; set; } = Maths.Hex("4fb0ff");

    /// <summary>Ends at this value of <see cref="Time.Now"/>.</summary>
    public double Until { get; set; } = double.MaxValue;

    private protected override void Join(WorldParts parts) => parts.All<Trail>().Add(this);
    private protected override void Leave(WorldParts parts) => parts.All<Trail>().Remove(this);
}
