namespace Mrvn;

// Keeps the hero visible next to a panel that covers part of the world.
public partial class CsInGameCamera
{
    const float c_flBesidePace = 3;

    Node? m_trPanel;

    /// <summary>The angle in radians by which the camera looks past the hero, so that he appears to the left of the panel.</summary>
    float m_flBeside;

    /// <summary>While this panel is open, the hero is centred in the free space to its left.</summary>
    public void ShowBeside(Node trPanel) => m_trPanel = trPanel;

    protected void LookBeside()
    {
        var flTo = m_trPanel != null && m_trPanel.ActiveInTree && m_camera != null ? AngleBeside(m_trPanel, m_camera) : 0;
        m_flBeside = float.Lerp(m_flBeside, flTo, Math.Clamp(c_flBesidePace * Time.Delta, 0, 1));
        if (MathF.Abs(m_flBeside) > 0.001f)
            Node.Rotation = Pose.Yaw(float.RadiansToDegrees(m_flBeside)) * Node.Rotation;
    }

    static float AngleBeside(Node trPanel, Camera camera)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        trPanel.Rect.Corners(corners);
        var (vt2Half, flLeft) = (camera.Pixels / 2, Math.Min(corners[0].X, corners[2].X));
        return MathF.Atan((vt2Half.X - flLeft / 2) / vt2Half.Y * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)));
    }
}
