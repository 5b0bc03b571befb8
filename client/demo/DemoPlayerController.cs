/*
 * Walks the traveller over the navigation mesh by keys, clicks or SetDestination, and keeps the
 * camera looking at it. Bind supplies the mesh streamer, dialogue, model and camera;
 * PrepareForOpening then puts the agent on the mesh, and walking is impossible until that has
 * succeeded. Update reads the input, and AfterUpdate animates the model and places the camera.
 * Movement and camera control are locked separately, so the guide can allow one without the other.
 */
namespace Morvane.Demo;

/// <summary>Moves the traveller by keys or clicks, and turns the camera around it.</summary>
public sealed class DemoPlayerController : Component
{
    // Set by the scene.
    public Node? m_visual;
    public Camera? m_camera;
    public float m_moveSpeed = 6, m_cameraDistance = 8.5f, m_cameraHeight = 4.2f, m_yaw = 35, m_pitch = 24;

    Agent? m_agent;
    DemoNavStreamer? m_nav;
    DemoDialogPresenter? m_dialog;
    DemoTravelerVisual? m_travelerVisual;
    /// <summary>
    /// m_navigationReady means that the agent has been placed on the mesh. m_hasPrepared allows
    /// later attempts to place it, which must not begin before PrepareForOpening.
    /// </summary>
    bool m_controlEnabled, m_cameraControlEnabled, m_navigationReady, m_hasPrepared;

    public Node? Visual => m_visual;
    public Camera? Camera => m_camera;
    public Agent? Agent => m_agent;
    public bool NavigationReady => m_navigationReady;
    public bool ControlEnabled => m_controlEnabled;
    public float CameraYaw => m_yaw;
    public float CameraDistance => m_cameraDistance;
    public bool DialogPlaying => m_dialog != null && m_dialog.IsPlaying;

    bool CanWalk => m_agent != null && m_agent.Enabled;

    protected override void Created()
    {
        m_agent = Find<Agent>();
        if (m_agent != null)
        {
            // Stays off until Join has found ground for it.
            m_agent.Enabled = false;
            Configure(m_agent);
        }
        m_travelerVisual = m_visual != null ? m_visual.FindBelow<DemoTravelerVisual>() : null;
    }

    public void Bind(DemoNavStreamer nav, DemoDialogPresenter? dialog, Node? visual, Camera? camera)
    {
        // Leaves the previous streamer first, so binding again never subscribes twice.
        if (m_nav != null) m_nav.NavigationUpdated -= OnNavigationUpdated;
        (m_nav, m_dialog, m_visual, m_camera) = (nav, dialog, visual, camera);
        m_nav.NavigationUpdated += OnNavigationUpdated;
    }

    void Configure(Agent agent)
    {
        (agent.Speed, agent.Acceleration, agent.AngularSpeed, agent.StoppingDistance) = (m_moveSpeed, 24, 720, .12f);
        (agent.AutoBrake, agent.TurnsModel) = (true, false);
        ConfigureAgent(agent);
    }

    /// <summary>
    /// Takes the size from the streamer, so that the agent fits the mesh built for it.
    /// </summary>
    void ConfigureAgent(Agent agent)
    {
        if (m_nav != null) (agent.Radius, agent.Height) = (m_nav.AgentRadius, m_nav.AgentHeight);
    }

    public void SetControlEnabled(bool enabled)
    {
        SetMovementEnabled(enabled);
        SetCameraControlEnabled(enabled);
    }

    public void SetMovementEnabled(bool enabled)
    {
        m_controlEnabled = enabled;
        // With the agent off, only the flag changes; Walk clears Stopped later.
        if (CanWalk) m_agent!.Stopped = !enabled;
    }

    public void SetCameraControlEnabled(bool enabled) => m_cameraControlEnabled = enabled;

    protected override void Update()
    {
        // Tries again each frame after a failed join or a teleport without ground.
        if (m_hasPrepared && !m_navigationReady && m_nav != null && m_nav.IsReady) RestoreNavigation();
        // Stands before the walking checks, so the camera can turn without a mesh and during a
        // dialogue.
        if (m_cameraControlEnabled) TurnCamera();
        if (!m_navigationReady || !CanWalk) return;
        if (DialogPlaying)
        {
            m_agent!.Stopped = true;
            // Drops the path as well, so the traveller doesn't walk on to an old destination after
            // the dialogue.
            m_agent.ResetPath();
            return;
        }
        if (!m_controlEnabled) return;
        WalkByKeys();
        if (Input.WasPressed && !Input.OverUi) TrySetClickDestination();
        var velocity = m_agent!.Velocity;
        // Below a speed of about .28 the model keeps its heading, as the direction of so small a
        // velocity means little. At 60 frames per second it turns about 23 % of the remaining way
        // per frame.
        if (m_visual != null && velocity.LengthSquared() > .08f)
            m_visual.Rotation = Quaternion.Slerp(m_visual.Rotation, Pose.Look(velocity with { Y = 0 }), Math.Min(1, 14 * Time.Delta));
    }

    void TurnCamera()
    {
        if (Input.IsHeld(PointerButton.Right))
        {
            m_yaw += 3.2f * Input.Axis("Mouse X");
            m_pitch = Math.Clamp(m_pitch - 2.4f * Input.Axis("Mouse Y"), 8, 62);
        }
        var wheel = Input.Axis("Mouse ScrollWheel");
        // Scrolling by .1 brings the camera from 8.5 to 8.1.
        if (MathF.Abs(wheel) > .001f) m_cameraDistance = Math.Clamp(m_cameraDistance - 4 * wheel, 4.5f, 16);
    }

    void WalkByKeys()
    {
        var way = new Vector3(Input.Axis("Horizontal"), 0, Input.Axis("Vertical"));
        // Without a key held, a destination set by a click stays in force.
        if (way.LengthSquared() < 1e-10f) return;
        // Turned by the camera's yaw, so "forward" follows the view. Normalizing keeps diagonals
        // at the same 2 units, and the point moves ahead each frame while a key is held.
        var to = Node.Position + Vector3.Transform(Vector3.Normalize(way), Pose.Yaw(m_yaw)) * 2;
        Walk(Navigation.Nearest(to, 3, out var ground) ? ground : to);
    }

    // A dialogue or a lock may have stopped the traveller.
    void Walk(Vector3 to)
    {
        m_agent!.Stopped = false;
        m_agent.SetDestination(to);
    }

    void TrySetClickDestination()
    {
        if (m_camera == null) return;
        var ray = m_camera.ToRay(Input.Position);
        // A click is ignored if the ray hits nothing within 300 units or no walkable ground lies
        // within 2.5 of the hit.
        if (Physics.Raycast(ray.Origin, ray.Direction, 300, out var hit) && Navigation.Nearest(hit.Point, 2.5f, out var ground))
            Walk(ground);
    }

    protected override void AfterUpdate()
    {
        var velocity = CanWalk ? m_agent!.Velocity : default;
        if (m_travelerVisual != null) m_travelerVisual.SetMotion(new Vector2(velocity.X, velocity.Z).Length(), Time.Delta);
        if (m_camera == null) return;
        // The camera looks at a point 1.2 above the node, from m_cameraDistance behind and
        // m_cameraHeight above it before pitch and yaw are applied.
        var pivot = Node.Position + new Vector3(0, 1.2f, 0);
        m_camera.Node.Position = Clear(
            pivot,
            pivot + Vector3.Transform(new(0, m_cameraHeight, -m_cameraDistance), Pose.Rotation(new(m_pitch, m_yaw, 0)))
        );
        m_camera.Node.LookAt(pivot);
        m_camera.Focus = pivot;
    }

    // Otherwise a hill behind the traveller would hide everything.
    static Vector3 Clear(Vector3 pivot, Vector3 eye)
    {
        var way = eye - pivot;
        // The ray reaches .6 past the eye, so that obstacles just behind it count too. A hit at 5
        // puts the eye at 4.4; a hit at 1 puts it at 1.5, the least distance allowed.
        return Physics.Raycast(pivot, way, way.Length() + .6f, out var hit)
            ? pivot + Vector3.Normalize(way) * MathF.Max(1.5f, hit.Distance - .6f)
            : eye;
    }

    /// <summary>Moves the traveller somewhere else. If no ground is required, it can walk again as soon as there is some.</summary>
    public bool Teleport(Vector3 position, bool requireNavigation)
    {
        if (requireNavigation)
        {
            // Replaces the position with the ground found, or fails before anything has moved.
            if (!Navigation.Nearest(position, 5, out position)) return false;
        }
        else
        {
            // Makes Update look for ground again, provided PrepareForOpening has run. With the
            // agent off, the node is moved directly below.
            m_navigationReady = false;
            if (m_agent != null) m_agent.Enabled = false;
        }
        if (CanWalk) Attach(position);
        else Node.Position = position;
        return true;
    }

    void Attach(Vector3 position)
    {
        // The agent is off while the node moves, and Warp then sets it to the same place.
        m_agent!.Enabled = false;
        Node.Position = position;
        m_agent.Enabled = true;
        m_agent.Warp(position);
    }

    public bool SetDestination(Vector3 position)
    {
        if (!m_navigationReady || !CanWalk || !Navigation.Nearest(position, 3, out var ground)) return false;
        Walk(ground);
        return true;
    }

    public void PrepareForOpening()
    {
        // Returns without a trace if there is no mesh yet, so this must be called once the
        // streamer is ready, as the director does.
        if (m_nav == null || !m_nav.IsReady) return;
        if (m_agent == null) Configure(m_agent = Node.Add<Agent>());
        ConfigureAgent(m_agent);
        m_hasPrepared = true;
        // Searches only nearby; RestoreNavigation looks up to 24 units away.
        Join(4);
    }

    void RestoreNavigation()
    {
        if (m_nav != null && m_nav.IsReady && m_agent != null) Join(24);
    }

    /// <summary>
    /// Needs m_agent, which both callers make sure of. Without ground in the radius the agent goes
    /// off, and m_navigationReady stays false for the next attempt.
    /// </summary>
    void Join(float radius)
    {
        m_navigationReady = Navigation.Nearest(Node.Position, radius, out var ground);
        if (m_navigationReady) Attach(ground);
        else m_agent!.Enabled = false;
    }

    void OnNavigationUpdated()
    {
        if (m_hasPrepared && !m_navigationReady) RestoreNavigation();
    }

    /// <summary>Turns the camera towards a target, from behind the traveller.</summary>
    public void FocusTarget(Node? target, float duration)
    {
        if (target == null) return;
        // Yaw 0 looks along +Z, and a target straight along +X gives 90 degrees.
        var way = target.Position - Node.Position;
        (m_yaw, m_pitch, m_cameraDistance) = (MathF.Atan2(way.X, way.Z) * 57.29578f, 18, 9.5f);
    }

    protected override void Destroyed()
    {
        // Otherwise the streamer's event would keep calling a destroyed component.
        if (m_nav != null) m_nav.NavigationUpdated -= OnNavigationUpdated;
    }
}
