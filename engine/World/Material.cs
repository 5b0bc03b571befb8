namespace Engine;

/// <summary>
/// The surface of one figure as changed by game code: values by the names of its shader. Each figure has its own, so a change never affects
/// others of the same model.
/// </summary>
public sealed class Material
{
    /// <summary>The shader of heroes, monsters and all other figures.</summary>
    public const string FigureShader = "Figure";

    readonly Dictionary<string, Vector4> _values = new()
    {
        ["_DissolveAmount"] = default,
        ["_GlowColor"] = new(1, 0, 0, 1),
        ["_envmapintensity"] = default,
        ["_Color"] = Vector4.One,
        ["_TintColor"] = Vector4.One,
        ["_EmissionColor"] = default,
    };

    public string Shader { get; init; } = FigureShader;

    public float GetFloat(string name) => _values.GetValueOrDefault(name).X;

    /// <summary>A colour or vector. Names that the shader does not know are stored too.</summary>
    public Vector4 Get(string name) => _values.GetValueOrDefault(name);

    public void Set(string name, float value) => _values[name] = new(value, 0, 0, 0);
    public void Set(string name, Vector4 value) => _values[name] = value;

    /// <summary>X and Y are the offset of the pattern. If W is 1, nothing is drawn above the height Z.</summary>
    internal Vector4 Pattern =>
        GetFloat("CLIP_ONE") > 0 ? Get("_MainTex") with { Z = Get("_planePos").Y, W = 1 } : Get("_MainTex") with { Z = 0, W = 0 };

    internal float Dissolve => GetFloat("_DissolveAmount");
    internal Vector3 Tint => Rgb("_Color") * Rgb("_TintColor");

    /// <summary>The light that it always emits.</summary>
    internal Vector3 Glow => Rgb("_EmissionColor");

    /// <summary>The light of a hit. Intensities go up to 100, but a stronger one than this would only burn out.</summary>
    internal Vector3 Flash => Rgb("_GlowColor") * Math.Min(GetFloat("_envmapintensity") / 100, 1) * .7f;

    Vector3 Rgb(string name) => Get(name) is var v ? new(v.X, v.Y, v.Z) : default;
}
