using Engine.Art;

namespace Engine;

/// <summary>
/// The main light of a scene, which shines along its node's forward axis. It takes the landscape's light at the hour of the <see
/// cref="Air"/> and keeps what is set afterwards until that light changes.
/// </summary>
public sealed class Sun : WorldPart
{
    (Vector3 Light, Vector3 Direction) _taken;

    // When a sun is created, another scene's landscape may still be shown, so the light is only taken when somebody looks.
    public static Sun? Main
    {
        get
        {
            var sun = Parts.First<Sun>();
            if (sun is { IsOwn: false } && Air.Today is { } today) sun.Take(today);
            return sun;
        }
    }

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

    /// <summary>Gives up everything that was set here.</summary>
    internal void Restore() =>
        (_taken, ShadowStrength, ShadowBias, ShadowNormalBias) = (default, 1, Light.UsualBias.X, Light.UsualBias.Y);

    void Take(Light light)
    {
        if (_taken == (light.Sun, light.SunDir)) return;
        _taken = (light.Sun, light.SunDir);
        Intensity = MathF.Max(light.Sun.X, MathF.Max(light.Sun.Y, light.Sun.Z));
        Color = light.Sun / MathF.Max(Intensity, .001f);
        Node.Rotation = Pose.Look(-light.SunDir);
    }

    private protected override void Join(WorldParts parts) => parts.All<Sun>().Add(this);
    private protected override void Leave(WorldParts parts) => parts.All<Sun>().Remove(this);
}
