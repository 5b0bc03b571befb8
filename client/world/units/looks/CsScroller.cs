namespace Mrvn;

/// <summary>Scrolls the texture of its node, for example light running through an object or waves on a landscape's water.</summary>
public abstract class CsScroller : Component
{
    protected Vector2 uvOffset;

    protected void Push(Vector2 vtWay)
    {
        uvOffset += vtWay;
        if (Find<Figure>() is { } figure)
            figure.Material.Set("_MainTex", new Vector4(uvOffset, 0, 0));
        else if (Find<Landscape>() is { } land)
            land.Flow = uvOffset;
    }
}

/// <summary>Scrolls at a constant speed.</summary>
public class ScrollUv : CsScroller
{
    readonly float scrollX;
    readonly float scrollY;

    protected override void Update() => Push(new Vector2(scrollX, scrollY) * Time.Delta);
}

/// <summary>Scrolls upwards by default, like flames.</summary>
public class AnimatedUVs : CsScroller
{
    readonly float speedx;
    readonly float speedY = 0.5f;

    protected override void Update() => Push(new Vector2(speedx, speedY) * Time.Delta);
}

/// <summary>For portals: scrolls by the same step in each frame, at most 60 times per second.</summary>
public class CsPortalUV : CsScroller
{
    readonly float m_flXSpeed;
    readonly float m_flYSpeed;

    protected override void Update() => Push(new Vector2(m_flXSpeed, m_flYSpeed) * App.PhysicsStep * Time.BeatShare);
}

/// <summary>Lets water flow in one direction, starting over whenever the water comes into view.</summary>
public class CsWaterUVScroller : CsScroller
{
    readonly float m_flSpeedX;
    readonly float m_flSpeedY = 0.5f;

    protected override void Shown()
    {
        uvOffset = default;
        Push(default);
    }

    protected override void Update() => Push(new Vector2(m_flSpeedX, m_flSpeedY) * Time.Delta);
}

/// <summary>Can also make its light pulse.</summary>
public class ScrollBehaviour : CsScroller
{
    readonly Vector2 uvAnimationRate = new(1, 0);
    readonly bool AlphaAnim;
    readonly float maxIntensity = 1;
    readonly float minIntensity;
    readonly float pulseSpeed = 1;
    float targetIntensity = 1;

    protected override void AfterUpdate()
    {
        Push(uvAnimationRate * Time.Delta);
        if (AlphaAnim && Find<Effect>() is { } effect)
            effect.Alpha = AlphaBehavior(effect.Alpha, Time.Delta * pulseSpeed);
    }

    float AlphaBehavior(float flAlpha, float flStep)
    {
        var currentIntensity = flAlpha + Math.Clamp(targetIntensity - flAlpha, -flStep, flStep);
        if (currentIntensity >= maxIntensity)
            targetIntensity = minIntensity;
        else if (currentIntensity <= minIntensity)
            targetIntensity = maxIntensity;
        return Math.Clamp(currentIntensity, minIntensity, maxIntensity);
    }
}

/// <summary>Can also scroll through the texture just once and then stop.</summary>
public class CsPelkoParticleUVAniManager : CsScroller
{
    readonly float m_fScrollSpeedX;
    readonly float m_fScrollSpeedY;

    /// <summary>The initial offset.</summary>
    readonly float m_fOffsetX;
    readonly float m_fOffsetY;
    readonly bool m_bRepeat = true;

    protected override void Shown() => uvOffset = new(m_fOffsetX, m_fOffsetY);

    protected override void Update()
    {
        Push(new Vector2(m_fScrollSpeedX, m_fScrollSpeedY) * Time.Delta);
        if (m_bRepeat || Math.Max(Math.Abs(uvOffset.X), Math.Abs(uvOffset.Y)) < 1)
            return;
        Push(-uvOffset);
        Enabled = false;
    }
}
