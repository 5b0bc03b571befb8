/*
 * Leads a new player through the guide as a state machine, from waiting for the world to
 * completion or skipping. Begin starts it, Update checks each frame whether the current step is
 * fulfilled, and the end of the dialogue leads from Opening to Move. The Enter methods set the
 * state first, then the player's controls and the HUD. Interact ends by key or by button, both
 * only within range of the target, and SkipGuide ends the guide from any running state.
 */
using Mrvn;

namespace Morvane.Demo;

/// <summary>
/// The order matters: IsRunning covers everything strictly between None and Completed, so a further
/// step has to stand before Completed.
/// </summary>
public enum DemoGuideState { None, WaitingWorld, Opening, Move, Camera, Interact, Completed, Skipped }

/// <summary>The first steps of a new player: a welcome, walking, looking around, and a place to reach.</summary>
public sealed class DemoGuideDirector : Component
{
    static CsLogScope s_Log => CsLog.WithTag("DemoGuide");
    /// <summary>
    /// As many as the 3 x 3 block that DemoNavStreamer builds its mesh from.
    /// </summary>
    const int Chunks = 9;
    const float Patience = 30;

    // Set by the scene.
    public DemoWorld? m_world;
    public DemoNavStreamer? m_nav;
    public DemoPlayerController? m_player;
    public DemoDialogPresenter? m_dialog;
    public DemoGuideHud? m_hud;
    public DemoWorldTarget? m_target;
    public Node? m_focusTarget;
    public string m_waitingObjective = "", m_moveObjective = "", m_cameraObjective = "", m_interactObjective = "", m_interactPrompt = "";
    public string m_completeTitle = "", m_completeMessage = "", m_skipTitle = "", m_skipMessage = "";
    public string[] m_openingLines = [];
    public float m_requiredMoveDistance = 6, m_requiredCameraYaw = .45f, m_requiredCameraZoom = 1;

    DemoGuideState m_state;
    Vector3 m_moveStart;
    float m_cameraStartYaw, m_cameraStartDistance, m_waitElapsed;
    Routine? m_opening;

    public DemoGuideState State => m_state;
    public bool IsRunning => m_state is > DemoGuideState.None and < DemoGuideState.Completed;

    public void Begin()
    {
        // Works once: no method leads back to None, so a completed or skipped guide stays ended.
        if (m_state != DemoGuideState.None) return;
        (m_state, m_waitElapsed) = (DemoGuideState.WaitingWorld, 0);
        LockPlayer();
        if (m_hud == null) return;
        m_hud.SetObjective(m_waitingObjective);
        m_hud.SetInteractionText(m_interactPrompt);
        m_hud.SetInteractionVisible(false);
        m_hud.SetTargetVisible(false);
    }

    protected override void Update()
    {
        switch (m_state)
        {
            case DemoGuideState.WaitingWorld: WaitForWorld(); break;
            // Measures the straight line from where the step began, so walking in a circle doesn't
            // fulfil it.
            case DemoGuideState.Move
                when m_player != null && Vector3.Distance(m_moveStart, m_player.Node.Position) >= m_requiredMoveDistance:
                EnterCamera();
                break;
            case DemoGuideState.Camera when m_player != null && HasLookedAround(m_player): EnterInteract(); break;
            case DemoGuideState.Interact when m_player != null && m_target != null: LeadTo(m_target, m_player); break;
        }
    }

    void WaitForWorld()
    {
        m_waitElapsed += Time.RealDelta;
        // Needs both: the mesh carries the player, and the chunks are the ground around it.
        if (m_nav != null && m_nav.IsReady && m_world != null && m_world.ActiveChunkCount >= Chunks) EnterOpening();
        else if (m_waitElapsed > Patience)
        {
            // Running out of patience only logs a warning and restarts the count. The guide keeps
            // waiting, and the warning returns after another 30 seconds.
            m_waitElapsed = 0;
            s_Log.W("等待初始地形与 NavMesh 超时。");
        }
    }

    /// <summary>
    /// Turning and zooming are both required, each compared with its value at the start of the
    /// step. Zooming counts in either direction: from 9.5, a distance of 8.5 or 10.5 meets the
    /// default of 1.
    /// </summary>
    bool HasLookedAround(DemoPlayerController player) =>
        MathF.Abs(Pose.Between(m_cameraStartYaw, player.CameraYaw)) >= m_requiredCameraYaw
        && MathF.Abs(m_cameraStartDistance - player.CameraDistance) >= m_requiredCameraZoom;

    void LeadTo(DemoWorldTarget target, DemoPlayerController player)
    {
        var position = player.Node.Position;
        var inRange = target.IsInRange(position);
        if (m_hud != null)
        {
            m_hud.SetInteractionVisible(inRange);
            m_hud.UpdateTarget(target, player.Camera, position);
        }
        if (inRange && Input.WasHit(Key.E)) CompleteGuide(skipped: false);
    }

    void LockPlayer()
    {
        if (m_player != null) m_player.SetControlEnabled(false);
    }

    void EnterOpening()
    {
        m_state = DemoGuideState.Opening;
        LockPlayer();
        if (m_player != null)
        {
            // Comes before FocusTarget, because joining the mesh can move the traveller and the
            // view is aimed from its position.
            m_player.PrepareForOpening();
            m_player.FocusTarget(m_focusTarget, .35f);
        }
        if (m_hud != null) m_hud.SetObjective("");
        m_opening = Run(PlayOpening());
    }

    IEnumerator<Wait> PlayOpening()
    {
        yield return Wait.RealSeconds(.35f);
        yield return Wait.RealSeconds(.65f);
        // The guide may have been skipped during the waits, so the state is checked again.
        if (m_state == DemoGuideState.Opening && m_dialog != null)
            m_dialog.Show(m_openingLines, () =>
            {
                // SkipGuide completes a running dialogue too; without this check, that could
                // replace Skipped with Move.
                if (m_state == DemoGuideState.Opening) EnterMove();
            });
    }

    void EnterMove()
    {
        m_state = DemoGuideState.Move;
        if (m_player != null)
        {
            m_player.SetMovementEnabled(true);
            m_player.SetCameraControlEnabled(false);
            // Taken on entering, so earlier movement doesn't count towards the distance.
            m_moveStart = m_player.Node.Position;
        }
        if (m_hud != null) m_hud.SetObjective(m_moveObjective);
    }

    void EnterCamera()
    {
        // Only Update calls this, after checking that the player exists; EnterInteract relies on
        // the same check.
        m_state = DemoGuideState.Camera;
        (m_cameraStartYaw, m_cameraStartDistance) = (m_player!.CameraYaw, m_player.CameraDistance);
        m_player.SetMovementEnabled(false);
        m_player.SetCameraControlEnabled(true);
        if (m_hud != null) m_hud.SetObjective(m_cameraObjective);
    }

    void EnterInteract()
    {
        m_state = DemoGuideState.Interact;
        m_player!.SetControlEnabled(true);
        if (m_hud == null) return;
        m_hud.SetObjective(m_interactObjective);
        m_hud.SetInteractionVisible(false);
        // LeadTo moves the marker from the next frame on, and shows the prompt once the player is
        // in range.
        m_hud.SetTargetVisible(true);
    }

    public void OnInteractClicked()
    {
        // A click can arrive in any state, so this repeats the conditions that LeadTo checks for
        // the key.
        if (m_state == DemoGuideState.Interact && m_player != null && m_target != null && m_target.IsInRange(m_player.Node.Position))
            CompleteGuide(skipped: false);
    }

    void CompleteGuide(bool skipped)
    {
        m_state = skipped ? DemoGuideState.Skipped : DemoGuideState.Completed;
        LockPlayer();
        if (m_hud != null) m_hud.ShowComplete(skipped ? m_skipTitle : m_completeTitle, skipped ? m_skipMessage : m_completeMessage);
    }

    public void SkipGuide()
    {
        if (!IsRunning) return;
        // Set first, so that the end of the dialogue doesn't start the next step.
        m_state = DemoGuideState.Skipped;
        Stop(m_opening);
        if (m_dialog != null && m_dialog.IsPlaying) m_dialog.Complete();
        CompleteGuide(skipped: true);
    }
}
