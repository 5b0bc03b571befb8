namespace Mrvn;

/// <summary>Lets the player rotate the hero shown on a page by dragging.</summary>
public class CsUICharcterRotate : Component
{
    const float c_flReach = 1000, c_flDegreesPerStep = -6, c_flFollowing = 30;

    Camera? m_camera;
    float m_flYDeg = -180;
    bool m_bTrueZone;

    /// <summary>The camera that shows the hero on the page.</summary>
    public Camera? UICamera { set => m_camera = value; }

    protected override void Update()
    {
        if (m_camera == null)
            return;
        if (Input.WasPressed && Hit(out var hit))
            m_bTrueZone = hit.Node == Node;
        if (!Input.IsDown)
            m_bTrueZone = false;
        else if (m_bTrueZone)
            Turn();
    }

    bool Hit(out RayHit hit)
    {
        var ray = m_camera!.ToRay(OnCamera(m_camera, Input.Position));
        return Physics.Raycast(ray.Origin, ray.Direction, c_flReach, out hit);
    }

    // On a page, the camera renders into its stage image rather than the whole window.
    static Vector2 OnCamera(Camera camera, Vector2 vtPixel)
    {
        if (camera.Node.FindAbove<Image>() is not { } stage)
            return vtPixel;
        var (min, max) = stage.Rect.Local;
        return camera.Pixels / 2 + (stage.Rect.FromScreen(vtPixel) - (min + max) / 2) * camera.Pixels.Y / (max.Y - min.Y);
    }

    void Turn()
    {
        m_flYDeg += Input.Axis("Mouse X") * c_flDegreesPerStep;
        Node.Rotation = Quaternion.Slerp(Node.Rotation, Pose.Yaw(m_flYDeg), Math.Min(1, Time.Delta * c_flFollowing));
    }
}
