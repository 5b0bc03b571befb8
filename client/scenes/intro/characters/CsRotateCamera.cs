namespace Mrvn;

/// <summary>Goes round what it looks at, from the height of the eyes up to a steep view, while the player drags the hero up or down.</summary>
public class CsRotateCamera : Component
{
    const float c_flDegreesPerStep = 10, c_flSteepest = 55, c_flFollowing = 10;

    float m_flCameraRotUp;

    /// <summary>A drag begins: from here on the angle counts that somebody may have given the camera meanwhile.</summary>
    public void Begin() => m_flCameraRotUp = Pitch;

    public void Drag(Vector3 vtCharacter, float flSteps)
    {
        var flPitch = Pitch;
        m_flCameraRotUp = Math.Clamp(m_flCameraRotUp - flSteps * c_flDegreesPerStep, Math.Min(0, flPitch), c_flSteepest);
        var vtWay = vtCharacter - Node.Position;
        var flDistance = new Vector2(vtWay.X, vtWay.Z).Length() / MathF.Cos(float.DegreesToRadians(flPitch));
        var vtCentre = Node.Position + Node.Forward * flDistance;
        Node.Angles = Node.Angles with { X = flPitch + (m_flCameraRotUp - flPitch) * Math.Min(1, c_flFollowing * Time.Delta) };
        Node.Position = vtCentre - Node.Forward * flDistance;
    }

    float Pitch => Node.Angles.X is var flPitch && flPitch > 180 ? flPitch - 360 : flPitch;
}
