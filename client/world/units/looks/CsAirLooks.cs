namespace Mrvn;

// Wind, clouds and other effects in the air.

/// <summary>The wind of a place, which moves grass, leaves and flags.</summary>
public class CustomWind : Component
{
    readonly float displacement = 1;
    readonly float shakeTime = 0.29f;
    readonly float shakeWindSpeed = 0.61f;
    readonly float shakeBending = 0.15f;

    protected override void Update()
    {
        if (Air.Main is var air && air != null)
            air.Wind = new(displacement, shakeTime, shakeWindSpeed, shakeBending);
    }
}

/// <summary>Clouds coloured by the time of day: white at noon, warm towards the evening, dark at night.</summary>
public class cloudCycle : Component
{
    float m_flHour = -1;

    protected override void Update()
    {
        var air = Air.Main;
        if (air == null || air.Hour == m_flHour)
            return;
        m_flHour = air.Hour;
        air.CloudTint = cloudSlider(m_flHour / 24);
    }

    /// <summary>The value runs from 0 to 1, from midnight to midnight.</summary>
    public static Vector3 cloudSlider(float flValue)
    {
        var t = (2 * flValue - 0.3f) * 1.4f;
        if (flValue > 0.5f)
            t += (1 - t) * 2.2f;
        return 2 * Vector3.Clamp(new Vector3(1.2f, 1.1f, 1) * t, default, new(0.5f));
    }
}

/// <summary>A light that flickers.</summary>
public class AlphaBehaviour : Component
{
    const float c_flPace = 7;

    readonly float MinAlpha = 0.5f;
    readonly float MaxAlpha = 1;
    float m_flFrom = 1, m_flTo = 1, m_flPart = 1;

    protected override void Update()
    {
        if ((m_flPart += Time.Delta * c_flPace) >= 1)
            (m_flFrom, m_flTo, m_flPart) = (m_flTo, Rand.Range(MinAlpha, MaxAlpha), 0);
        if (Find<Effect>() is { } effect)
            effect.Alpha = float.Lerp(m_flFrom, m_flTo, m_flPart);
    }
}

/// <summary>Grass that rustles and scatters blades when someone walks through it.</summary>
public class GrassChopCollider : CsBaseArea
{
    const float c_flChopTime = 0.3f;

    readonly Template? Chips;
    readonly string Chop = "";
    readonly float Remove_after = 3;
    float timer;
    Vector3 m_vtLast;

    protected override void StayAction(Collider other)
    {
        var vtAt = other.Node.Position;
        if (Time.Now < timer || vtAt.Near(m_vtLast))
            return;
        (timer, m_vtLast) = (Time.Now + c_flChopTime, vtAt);
        if (Chop != "" && CsIngameData.Instance.EffectSound && Find<SoundSource>() is { } Basher)
            Basher.PlayOnce(CsIngameData.Instance.LoadAsset<Sound>(Chop));
        Chips?.Create(Node, "Chips", at: vtAt).Destroy(Remove_after);
    }
}
