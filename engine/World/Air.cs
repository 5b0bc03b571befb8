using Engine.Art;

namespace Engine;

/// <summary>Hour, fog and colour grading of a scene. Anything that is not set follows the landscape at this hour.</summary>
public sealed class Air : WorldPart
{
    public const float Noon = 11;

    /// <summary>A soft wind, which is the default.</summary>
    public static readonly Vector4 Breeze = new(1, .29f, .61f, .15f);

    float _hour = Noon, _moodFrom, _moodTo, _moodSeconds;
    double _moodSince;
    Vector3? _fogColor;
    float? _fogStart, _fogEnd;
    Light? _light;
    string _lightOf = "";

    public static Air? Main => Parts.First<Air>();

    /// <summary>0 to 24. The sun follows.</summary>
    public float Hour
    {
        get => _hour;
        set
        {
            _hour = (value % 24 + 24) % 24;
            _light = null;
        }
    }

    /// <summary>Linear colour.</summary>
    public Vector3 FogColor { get => _fogColor ?? Day?.Horizon ?? Vector3.One; set => _fogColor = value; }

    /// <summary>The distance in metres at which the fog begins. At <see cref="FogEnd"/>, nothing else is visible.</summary>
    public float FogStart { get => _fogStart ?? Day?.Fog.X ?? 60; set => _fogStart = value; }
    public float FogEnd { get => _fogEnd ?? Day?.Fog.Y ?? 260; set => _fogEnd = value; }

    /// <summary>Colour grading by its name in moods.txt, such as "BlackWhite"; empty for none.</summary>
    public string Mood { get; private set; } = "";

    /// <summary>The strength of the mood, 0 to 1.</summary>
    public float MoodAmount { get; set; }

    /// <summary>
    /// The wind in grass, leaves and flags: how differently neighbours move, how often they sway, how fast the wind travels, and how far
    /// everything bends.
    /// </summary>
    public Vector4 Wind { get; set; } = Breeze;

    /// <summary>Tints the clouds; 1 leaves them as they are in the landscape at this hour.</summary>
    public Vector3 CloudTint { get; set; } = Vector3.One;

    /// <summary>Blurs the picture from the edges inwards, 0 to 1, for a dash, a blow or a dream.</summary>
    public float Blur { get; set; }

    /// <summary>Resets sun and fog to those of the landscape at this hour.</summary>
    public void Restore()
    {
        (_fogColor, _fogStart, _fogEnd) = (null, null, null);
        foreach (var sun in Parts.All<Sun>()) sun.Restore();
    }

    /// <summary>Fades to a mood, at full strength or less. Without a name, the current mood fades out.</summary>
    public void BlendTo(string mood, float seconds, float amount = 1)
    {
        if (mood != "" && mood != Mood) (Mood, MoodAmount) = (mood, 0);
        (_moodFrom, _moodTo, _moodSince, _moodSeconds) = (MoodAmount, mood == "" ? 0 : amount, App.Now, seconds);
        if (seconds <= 0) MoodAmount = _moodTo;
    }

    protected internal override void Update()
    {
        if (_moodSeconds <= 0) return;
        var t = Maths.Clamp01((float)(App.Now - _moodSince) / _moodSeconds);
        MoodAmount = Maths.Lerp(_moodFrom, _moodTo, t);
        if (t >= 1) _moodSeconds = 0;
    }

    /// <summary>The light of the landscape that is shown, at noon if there is no air.</summary>
    internal static Light? Today => Main is { } air ? air.Day : DayOf(App.Current, Noon);

    /// <summary>The light of the landscape at this hour.</summary>
    Light? Day
    {
        get
        {
            var land = Parts.First<Landscape>()?.Location ?? "";
            if (_light is null || _lightOf != land) (_light, _lightOf) = (DayOf(App, _hour), land);
            return _light;
        }
    }

    /// <summary>Applies everything that was set here to a light.</summary>
    internal Light Over(Light light)
    {
        var mood = App.Library.Moods.GetValueOrDefault(Mood);
        return light with
        {
            Horizon = _fogColor ?? light.Horizon,
            Wind = Wind,
            Cloud = new(new Vector3(light.Cloud.X, light.Cloud.Y, light.Cloud.Z) * CloudTint, light.Cloud.W),
            Fog = light.Fog with { X = _fogStart ?? light.Fog.X, Y = _fogEnd ?? light.Fog.Y },
            Gain = mood is null ? light.Gain : Vector4.Lerp(light.Gain, mood.Gain, MoodAmount),
            Lift = mood is null ? light.Lift : Vector4.Lerp(light.Lift, mood.Lift, MoodAmount),
        };
    }

    static Light? DayOf(App app, float hour)
    {
        if (Parts.First<Landscape>() is not { Location: not "" } land) return null;
        try { return Light.At(app.Library.Day(land.Location), hour); }
        catch (Exception e)
        {
            if (app.Store.Tell("light " + land.Location)) app.Fail(e, land);
            return null;
        }
    }

    private protected override void Join(WorldParts parts) => parts.All<Air>().Add(this);
    private protected override void Leave(WorldParts parts) => parts.All<Air>().Remove(this);
}
