/*
 * Plays a list of lines, one at a time. Show starts the first; a line ends when the Typewriter
 * routine has typed it or when Advance cuts it short, and both go through FinishTyping. The next
 * Advance begins another line or calls Complete, the common end that hides the panel and reports
 * back.
 */
namespace Morvane.Demo;

/// <summary>Shows lines of dialogue in a panel, typed letter by letter.</summary>
public sealed class DemoDialogPresenter : Component
{
    // Set by the scene.
    public Node? m_panel, m_continueHint;
    public Label? m_speaker, m_body;
    public Button? m_next, m_skip;

    string[] m_lines = [];
    Action? m_onComplete;
    Routine? m_typewriter;
    int m_lineIndex, m_visibleCharacters;
    bool m_typing;

    public bool IsPlaying { get; private set; }

    protected override void Created()
    {
        if (m_next != null) m_next.Clicked.Set(Advance);
        if (m_skip != null) m_skip.Clicked.Set(Skip);
        SetPanelVisible(false);
    }

    public void Show(string[]? lines, Action? onComplete)
    {
        // Ends the typing of an earlier dialogue, whose callback is replaced without being called.
        Stop(m_typewriter);
        m_onComplete = onComplete;
        // With nothing to show, the callback runs before Show returns.
        if (lines is not { Length: > 0 })
        {
            Complete();
            return;
        }
        (m_lines, m_lineIndex, IsPlaying) = (lines, 0, true);
        SetPanelVisible(true);
        BeginLine();
    }

    void SetPanelVisible(bool visible)
    {
        if (m_panel != null) m_panel.Active = visible;
    }

    void BeginLine()
    {
        (m_visibleCharacters, m_typing) = (0, true);
        Say("");
        if (m_continueHint != null) m_continueHint.Active = false;
        m_typewriter = Run(Typewriter());
    }

    void Say(string text)
    {
        if (m_body != null) m_body.Text = text;
    }

    IEnumerator<Wait> Typewriter()
    {
        // An empty line skips the loop and is finished directly. "Hi" shows "H", then "Hi", with a
        // wait of .035 s after each.
        for (var line = m_lines[m_lineIndex]; m_visibleCharacters < line.Length;)
        {
            Say(line[..++m_visibleCharacters]);
            yield return Wait.RealSeconds(.035f);
        }
        FinishTyping();
    }

    void FinishTyping()
    {
        (m_typewriter, m_typing) = (null, false);
        Say(m_lines[m_lineIndex]);
        if (m_continueHint != null) m_continueHint.Active = true;
    }

    /// <summary>Completes the line being typed, or moves on to the next one.</summary>
    public void Advance()
    {
        if (!IsPlaying) return;
        if (m_typing)
        {
            // Has to come first, or the routine would put a shorter text over the full line.
            Stop(m_typewriter);
            FinishTyping();
        }
        else if (++m_lineIndex < m_lines.Length) BeginLine();
        else Complete();
    }

    /// <summary>
    /// Drops the remaining lines, but the callback still runs.
    /// </summary>
    public void Skip() => Complete();

    public void Complete()
    {
        Stop(m_typewriter);
        (m_typewriter, m_typing, IsPlaying) = (null, false, false);
        SetPanelVisible(false);
        var done = m_onComplete;
        // Cleared before the call, so that the callback runs once only and may itself call Show
        // with a new one.
        m_onComplete = null;
        done?.Invoke();
    }

    /// <summary>
    /// Keeps a later Complete from calling back into the scene.
    /// </summary>
    protected override void Destroyed() => m_onComplete = null;
}
