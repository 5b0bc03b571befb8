namespace Mrvn;

/// <summary>Shows the range of a skill on the ground as a sector of a disc. It can grow from nothing to its full size.</summary>
public class CsSkillAreaDrawer : Component
{
    const float c_flGrowthDelay = 0.1f;

    float m_flDegree = 180;
    float m_flBeginOffsetDegree;
    float m_flRadius = 10;

    /// <summary>The angle of the sector; negative values open in the opposite direction.</summary>
    public float Degree { get => m_flDegree; set => m_flDegree = value; }

    /// <summary>Where the sector starts, counted from the right towards the front.</summary>
    public float BeginOffsetDegree { get => m_flBeginOffsetDegree; set => m_flBeginOffsetDegree = value; }

    public float Radius { get => m_flRadius; set => m_flRadius = value; }

    /// <summary>The length of the pieces an arc would be made of. A projected light doesn't need any.</summary>
    public float IntervalDegree { get; set; } = 5;

    /// <summary>Grows from nothing, slowing down towards the end.</summary>
    public void StartSizeUpRadius(float flRadius, float flDuration, float flSpeed) =>
        Run(SkillAreaRadiusControl(flRadius, flDuration, flSpeed));

    IEnumerator<Wait> SkillAreaRadiusControl(float flRadius, float flDuration, float flSpeed)
    {
        m_flRadius = 0;
        yield return Wait.Seconds(c_flGrowthDelay);
        for (var flTime = 0f; flRadius > m_flRadius; flTime += Time.Delta * flSpeed)
        {
            m_flRadius = flTime >= flDuration ? flRadius : m_flRadius + (flRadius - m_flRadius) * flTime / flDuration;
            yield return Wait.Frame;
        }
    }

    // A projector's sector opens to both sides of its forward axis.
    protected override void AfterUpdate()
    {
        if (Find<Projector>() is not { } projector)
            return;
        (projector.Shape, projector.Size, projector.Angle) = (
            Math.Abs(m_flDegree) >= 360 ? Shape.Disc : Shape.Sector,
            m_flRadius,
            Math.Min(360, Math.Abs(m_flDegree))
        );
        Node.LocalRotation = Pose.Yaw(90 - m_flBeginOffsetDegree - m_flDegree / 2);
    }
}
