using Engine.Art;

namespace Engine;

/// <summary>
/// The main light of a scene, which shines along its node's forward axis. It starts with the landscape's light at the hour of the <see
/// cref="Air"/>.
/// </summary>
public sealed class Sun : WorldPart
{
    public static Sun? Main => Parts.First<Sun>();

    /// <summary>Linear colour, 1 is full.</summary>
    public Vector3 Color { get; set; } = Vector3.One;

    public float Intensity { get; set; } = 1.4f;

    /// <summary>0 is no shadow, 1 the full one.</summary>
    public float ShadowStrength { get; set; } = 1;

    /// <summary>How far shadows are offset from what casts them: towards the sun and along the surface normal.</summary>
    public float ShadowBias { get; set; } = Light.UsualBias.X;
    public float ShadowNormalBias { get; set; } = Light.UsualBias.Y;

    /// <summary>Keeps its own colour and direction at any hour.</summary>
    public bool IsOwn { get; set; }

    protected internal override void Created()
    {
        base.Created();
        Adopt(Air.DayOf(App, Air.Main?.Hour ?? Air.Noon));
    }

    internal void Adopt(Light? light)
    {
        if (light is null || IsOwn) return;
        Intensity = MathF.Max(light.Sun.X, MathF.Max(light.Sun.Y, light.Sun.Z));
        Color = light.Sun / MathF.Max(Intensity, .001f);
        Node.Rotation = Pose.Look(-light.SunDir);
    }

    private protected override void Join(WorldParts parts) => parts.All<Sun>().Add(this);
    private protected override void Leave(WorldParts parts) => parts.All<Sun>().Remove(this);
}
