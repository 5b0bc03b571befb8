/*
 * Turns the hero with horizontal mouse movement and passes vertical movement to CsRotateCamera on
 * the stage's camera. A press casts a ray to decide whether the drag belongs to the hero;
 * m_bTrueZone keeps that answer until release. Camera and timeline are looked up under the parent
 * node.
 */
namespace Mrvn;

/// <summary>Lets the player rotate a hero by dragging. The drag must start on the hero.</summary>
public class CsRotateCharacter : Component
{
    /// <summary>
    /// The negative sign turns the hero against the axis: a movement of 2 changes his yaw by -16
    /// degrees.
    /// </summary>
    const float c_flDegreesPerStep = -8, c_flReach = 100;

    bool m_bTrueZone;
    Camera? m_camera;
    CsIntroCharacterTimeline? m_csIntroCharacterTimeline;
    Node? m_trParent;

    protected override void Created()
    {
        m_trParent = Node.Parent;
        SetCharacterCamera();
        SetTimeline();
    }

    protected override void Shown()
    {
        if (m_camera == null)
            SetCharacterCamera();
        else if (m_csIntroCharacterTimeline == null)
            SetTimeline();
    }

    void SetCharacterCamera() => m_camera = m_trParent == null ? null : m_trParent.Find<Camera>("IntroCamera/CharacterCamera");
    void SetTimeline() => m_csIntroCharacterTimeline = m_trParent == null ? null : m_trParent.Find<CsIntroCharacterTimeline>();

    protected override void Update()
    {
        // Without a camera no ray can be cast, so the lookup is repeated on later frames until it
        // succeeds.
        if (m_camera == null)
        {
            SetCharacterCamera();
            return;
        }
        // During a scene the timeline sets the hero's yaw itself and would overwrite the drag.
        if (m_csIntroCharacterTimeline != null && m_csIntroCharacterTimeline.IsPlaying)
            return;
        if (Input.WasPressed)
            LookWhatIsPressed();
        if (!Input.IsDown)
            m_bTrueZone = false;
        else if (m_bTrueZone)
        {
            Turn(Input.Axis("Mouse X"));
            if (m_camera.Find<CsRotateCamera>() is { } orbit)
                orbit.Drag(Input.Axis("Mouse Y"));
        }
    }

    void LookWhatIsPressed()
    {
        var ray = m_camera!.ToRay(Input.Position);
        // A drag on a slider in front of the hero is meant for the slider.
        if (Input.OverUi)
            m_bTrueZone = false;
        else if (Physics.Raycast(ray.Origin, ray.Direction, c_flReach, out var hit))
            m_bTrueZone = hit.Node.Tag == "Player";
        // Begin takes the camera's current pitch, from which the following Drag calls continue.
        if (m_bTrueZone && m_camera!.Find<CsRotateCamera>() is { } orbit)
            orbit.Begin();
    }

    void Turn(float flSteps) => Node.Rotation = Pose.Yaw(Node.Angles.Y + flSteps * c_flDegreesPerStep);
}
