namespace Engine;

/// <summary>Paints a shape onto the ground around its node: target rings, the area of a skill, a waypoint.</summary>
public sealed class Projector : WorldPart
{
    public Shape Shape { get; set; }

    /// <summary>Metres from the middle to the rim.</summary>
    public float Size { get; set; } = 1;

    /// <summary>Degrees of a sector, symmetrical to the node's forward axis.</summary>
    public float Angle { get; set; } = 90;

    /// <summary>Its colour is "_TintColor".</summary>
    public Material Material { get; } = new() { Shader = "Projector" };

    /// <summary>Red, green, blue and opacity, 0 to 1.</summary>
    public Vector4 Color { get => Material.Get("_TintColor"); set => Material.Set("_TintColor", value); }

    protected internal override void Created()
    {
        base.Created();
        if (Color == Vector4.One) Color = new(1, .8f, .3f, .9f);
    }

    private protected override void Join(WorldParts parts) => parts.All<Projector>().Add(this);
    private protected override void Leave(WorldParts parts) => parts.All<Projector>().Remove(this);
}
