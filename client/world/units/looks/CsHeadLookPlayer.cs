namespace Mrvn;

/// <summary>
/// Turns a character's head: on a stage towards its camera, in the world towards the player's hero when he is near. The body doesn't move,
/// and nobody looks behind themselves.
/// </summary>
public class CsHeadLookPlayer : Component
{
    const float c_flMultiplier = 0.7f, c_flMostLag = 30, c_flMostBending = 80, c_flBehind = 120, c_flResponsiveness = 4;
    const float c_flReach = 7;

    static readonly Vector3 s_vtEyes = new(0, 1.4f, 0);

    /// <summary>0 leaves the head as it is, 1 turns it fully.</summary>
    readonly float m_flEffect = 1;
    Node? m_trTarget;
    Figure? m_figure;
    float m_flAngleH, m_flAngleV;
    float? m_flRadius;

    protected override void Started()
    {
        m_figure = Find<Figure>();
        m_trTarget = Node.Parent == null ? null : Node.Parent.Find("IntroCamera/CharacterCamera");
    }

    protected override void AfterUpdate()
    {
        if (m_figure == null)
            return;
        var (h, v) = Wanted(m_figure);
        var flPart = Math.Min(1, Time.Delta * c_flResponsiveness);
        m_flAngleH += (h - m_flAngleH) * flPart;
        m_flAngleV += (v - m_flAngleV) * flPart;
        m_figure.Gaze = Math.Abs(m_flAngleH) + Math.Abs(m_flAngleV) < 0.1f ? default : new Vector2(m_flAngleH, m_flAngleV) * m_flEffect;
    }

    (float H, float V) Wanted(Figure figure)
    {
        if (LookAt() is not { } vtTarget)
            return default;
        // Measured from the shoulders, so that a leaning or turning body doesn't change where the character looks.
        var vt = Vector3.Transform(
            vtTarget - (Node.Position + Vector3.UnitY * figure.Height * 0.85f),
            Quaternion.Inverse(figure.Shoulders)
        );
        var h = float.RadiansToDegrees(MathF.Atan2(vt.X, vt.Z));
        var v = float.RadiansToDegrees(MathF.Atan2(vt.Y, new Vector2(vt.X, vt.Z).Length()));
        return (Math.Abs(h) > c_flBehind ? 0 : Bend(h), Bend(v));
    }

    Vector3? LookAt()
    {
        if (m_trTarget != null)
            return m_trTarget.Position;
        var hero = CsGameData.Instance.MyHeroTransform;
        return hero != null && hero != Node && Vector3.Distance(hero.Position, Node.Position) < c_flReach ? hero.Position + s_vtEyes : null;
    }

    /// <summary>Moves the stage's camera. For close-ups, the area of the hero that can be touched is smaller.</summary>
    public void ChangeState(EnCustomState enCustomState, Vector3 vtCamera, Vector3 vtLookAt)
    {
        if (Find<CapsuleCollider>() is { } capsule)
        {
            m_flRadius ??= capsule.Radius;
            capsule.Radius = enCustomState switch
            {
                EnCustomState.Normal => m_flRadius.Value * 1.5f,
                EnCustomState.Far => 1,
                _ => m_flRadius.Value,
            };
        }
        if (m_trTarget == null)
            return;
        m_trTarget.Position = vtCamera;
        m_trTarget.LookAt(vtLookAt);
    }

    /// <summary>The head covers most of the angle, and more if it would otherwise lag too far behind.</summary>
    public static float Bend(float flAngle) =>
        Math.Min(c_flMostBending, Math.Max(Math.Abs(flAngle) * c_flMultiplier, Math.Abs(flAngle) - c_flMostLag)) * Math.Sign(flAngle);
}
