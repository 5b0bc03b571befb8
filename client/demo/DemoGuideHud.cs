/*
 * Shows the guide's objective, target marker and result, and forwards button clicks to the
 * director and the bootstrap. Created binds the buttons and hides the prompt, marker and result;
 * after that the director calls in as its steps change, and calls UpdateTarget in each frame of
 * the Interact step. Labels, nodes and buttons that the scene leaves unset are skipped.
 */
namespace Morvane.Demo;

/// <summary>What the guide shows: the objective, the way there, and the result.</summary>
public sealed class DemoGuideHud : Component
{
    const float Rim = 42;

    // Set by the scene.
    public DemoGuideDirector? m_director;
    public DemoBootstrap? m_bootstrap;
    public Label? m_objective, m_interactText, m_targetDistance, m_completeTitle, m_completeMessage;
    public Node? m_objectivePanel, m_interactPrompt, m_targetMarker, m_completePanel;
    public Button? m_interactButton, m_skipButton, m_restartButton, m_returnButton;

    /// <summary>
    /// The distance last written. No real distance is -1, so the first one always reaches the
    /// label.
    /// </summary>
    int m_metres = -1;

    protected override void Created()
    {
        if (m_director != null)
        {
            BindButton(m_interactButton, m_director.OnInteractClicked);
            BindButton(m_skipButton, m_director.SkipGuide);
        }
        if (m_bootstrap != null)
        {
            BindButton(m_restartButton, m_bootstrap.RestartDemo);
            BindButton(m_returnButton, m_bootstrap.ReturnToInit);
        }
        SetInteractionVisible(false);
        SetTargetVisible(false);
        Show(m_completePanel, false);
    }

    static void BindButton(Button? button, Action action)
    {
        if (button != null) button.Clicked.Set(action);
    }

    static void Show(Node? node, bool visible)
    {
        if (node != null) node.Active = visible;
    }

    static void Write(Label? label, string text)
    {
        if (label != null) label.Text = text;
    }

    public void SetObjective(string text)
    {
        Write(m_objective, text);
        // An empty text hides the whole panel, which is how the director clears the objective
        // during the opening.
        Show(m_objectivePanel, text != "");
    }

    public void SetInteractionText(string text) => Write(m_interactText, text);
    public void SetInteractionVisible(bool visible) => Show(m_interactPrompt, visible);
    public void SetTargetVisible(bool visible) => Show(m_targetMarker, visible);

    /// <summary>Places the marker over the target, or at the edge of the screen if the target is out of sight.</summary>
    public void UpdateTarget(DemoWorldTarget? target, Camera? camera, Vector3 player)
    {
        if (target == null || camera == null || m_targetMarker == null) return;
        m_targetMarker.Position = new(Place(camera.ToScreen(target.MarkerPosition), camera.Pixels), 0);
        // Halves round up, so 2.5 shows as 3 rather than the 2 of MathF.Round's default.
        var metres = (int)MathF.Round(Vector3.Distance(player, target.Node.Position), MidpointRounding.AwayFromZero);
        // Avoids building a new string in frames where the rounded value stays the same.
        if (metres == m_metres) return;
        m_metres = metres;
        Write(m_targetDistance, $"{metres}m");
    }

    /// <summary>
    /// In front of the camera, the point is kept 42 pixels from every edge: on a screen 1920 wide,
    /// x = 1900 becomes 1878. Behind it, the projected point gives no usable direction, so the
    /// marker goes to the middle at y = 42.
    /// </summary>
    internal static Vector2 Place(Vector3 at, Vector2 screen) => at.Z > 0
        ? new(MathF.Max(Rim, MathF.Min(at.X, screen.X - Rim)), MathF.Max(Rim, MathF.Min(at.Y, screen.Y - Rim)))
        : new(screen.X / 2, Rim);

    public void ShowComplete(string title, string message)
    {
        SetInteractionVisible(false);
        SetTargetVisible(false);
        SetObjective("");
        // Nothing is left to skip once the result is shown.
        if (m_skipButton != null) m_skipButton.Node.Active = false;
        Write(m_completeTitle, title);
        Write(m_completeMessage, message);
        Show(m_completePanel, true);
    }
}
