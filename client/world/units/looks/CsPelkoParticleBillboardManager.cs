/*
 * Rebuilds the node's rotation in each frame in a fixed order: face the main camera, bring the
 * chosen side to the front, level the pitch if wanted, then turn about one local axis. Nothing of
 * the previous rotation survives, so the turn is kept in m_fTotalRotationValue, which Shown sets
 * anew and Update advances in ROTATE mode only.
 */
namespace Mrvn;

/// <summary>Turns one of its sides towards the camera. It can stay upright and rotate about its own axis.</summary>
public class CsPelkoParticleBillboardManager : Component
{
    public enum AXIS_TYPE { AXIS_FORWARD, AXIS_BACK, AXIS_RIGHT, AXIS_LEFT, AXIS_UP, AXIS_DOWN }
    public enum ROTATION { NONE, RND, RNDMINMAX, ROTATE }
    public enum AXIS { X, Y, Z }

    /// <summary>Whether it faces the camera's position; otherwise it is parallel to the picture.</summary>
    readonly bool m_bCameraLookAt;
    readonly bool m_bFixedStand;
    readonly AXIS_TYPE m_FrontAxis;
    readonly ROTATION m_RatationMode;
    readonly AXIS m_RatationAxis = AXIS.Z;

    /// <summary>Degrees per second if it rotates.</summary>
    readonly float m_fRotationValue;
    readonly float m_fRandomValueA = 180;
    readonly float m_fRandomValueB = 180;
    float m_fTotalRotationValue;

    /// <summary>
    /// NONE and ROTATE start at 0. RNDMINMAX varies only if its two bounds differ; with both at 180
    /// it gives 180.
    /// </summary>
    protected override void Shown() => m_fTotalRotationValue = m_RatationMode switch
    {
        ROTATION.RND => Rand.Range(0f, 360f),
        ROTATION.RNDMINMAX => Rand.Range(m_fRandomValueA, m_fRandomValueB),
        _ => 0,
    };

    protected override void Update()
    {
        var camera = Camera.Main;
        if (camera == null)
            return;
        if (m_bCameraLookAt)
            Node.LookAt(camera.Node.Position);
        else
            Node.Rotation = Pose.Look(-camera.Node.Forward);
        Node.Rotation *= Front;
        // Levelled before the turn below, because clearing X afterwards would also wipe out a turn
        // about X.
        if (m_bFixedStand)
            Node.Angles = Node.Angles with { X = 0 };
        // At 90 degrees per second the angle is back at 0 after four seconds.
        if (m_RatationMode == ROTATION.ROTATE)
            m_fTotalRotationValue = (m_fTotalRotationValue + m_fRotationValue * Time.Delta) % 360;
        Node.Rotation *= Pose.Rotation(m_RatationAxis switch
        {
            AXIS.X => new(m_fTotalRotationValue, 0, 0),
            AXIS.Y => new(0, m_fTotalRotationValue, 0),
            _ => new(0, 0, m_fTotalRotationValue),
        });
    }

    Quaternion Front => Pose.Rotation(m_FrontAxis switch
    {
        AXIS_TYPE.AXIS_BACK => new(0, 180, 0),
        AXIS_TYPE.AXIS_RIGHT => new(0, 270, 0),
        AXIS_TYPE.AXIS_LEFT => new(0, 90, 0),
        AXIS_TYPE.AXIS_UP => new(90, 0, 0),
        AXIS_TYPE.AXIS_DOWN => new(270, 0, 0),
        _ => Vector3.Zero,
    });
}
