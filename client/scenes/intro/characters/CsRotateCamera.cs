namespace Mrvn;

/// <summary>Circles round its target while the player drags the hero up or down, from eye level to a steep view from above.</summary>
public class CsRotateCamera : Component
{
    const float c_flDegreesPerStep = 10, c_flSteepest = 55, c_flFollowing = 10, c_flZoomDistance = 1.5f;

    Node? m_trTarget;
    float m_flCameraRotUp, m_flFarDistance;

    protected override void Started()
    {
        var trStage = Node.Parent == null ? null : Node.Parent.Parent;
        m_trTarget = trStage == null ? null : trStage.Find("Character");
        m_flFarDistance = Distance;
    }

    /// <summary>The distance between the camera and the point it circles, which is straight above or below the hero.</summary>
    public float Distance
    {
        get
        {
            if (m_trTarget == null)
                return 0;
            var (vtWay, vtAhead) = (m_trTarget.Position - Node.Position, Node.Forward);
            return (vtWay.X * vtAhead.X + vtWay.Z * vtAhead.Z) / (1 - vtAhead.Y * vtAhead.Y);
        }
        set => Node.Position += Node.Forward * (Distance - value);
    }

    /// <summary>Moves close to the hero without changing the viewing direction.</summary>
    public void ZoomCamera() => Distance = c_flZoomDistance;

    /// <summary>Returns to the camera's initial distance.</summary>
    public void ResetCamera() => Distance = m_flFarDistance;

    /// <summary>Starts a drag from the camera's current angle, which may have been changed since the last one.</summary>
    public void Begin() => m_flCameraRotUp = Pitch;

    public void Drag(float flSteps)
    {
        var (flPitch, flDistance) = (Pitch, Distance);
        m_flCameraRotUp = Math.Clamp(m_flCameraRotUp - flSteps * c_flDegreesPerStep, Math.Min(0, flPitch), c_flSteepest);
        var vtCentre = Node.Position + Node.Forward * flDistance;
        Node.Angles = Node.Angles with { X = flPitch + (m_flCameraRotUp - flPitch) * Math.Min(1, c_flFollowing * Time.Delta) };
        Node.Position = vtCentre - Node.Forward * flDistance;
    }

    float Pitch => Node.Angles.X is var flPitch && flPitch > 180 ? flPitch - 360 : flPitch;
}
