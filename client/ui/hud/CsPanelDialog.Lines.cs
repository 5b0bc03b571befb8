/*
 * Shows one line of a conversation at a time, as spoken by an NPC or by the hero, and types it out
 * letter by letter. UpdateDialogText picks the speaker and hands the text to StartTypewriter,
 * which first ends any line still being typed. The token source in m_csTypewriterToken marks the
 * current run: whoever clears it takes over the duty of finishing the line. Each finished line
 * leads to OnTypewriterFinished, which shows either the arrow or the answer buttons.
 */
using System.Text;

namespace Mrvn;

// The current speaker, and the typewriter effect of the lines.
public partial class CsPanelDialog
{
    const float TYPEWRITER_INTERVAL = 0.035f;
    const float TYPEWRITER_PAUSE = 0.18f;
    const string TYPEWRITER_PAUSE_CHARS = "，。！？、；：,.!?;:\n";

    Label? m_textNpcName;
    Label? m_textNpcDialog;
    Node? m_trImageNextRight;
    Label? m_textHeroName;
    Label? m_textHeroDialog;
    Node? m_trImageNextLeft;

    /// <summary>State of the line that is being typed.</summary>
    CancellationTokenSource? m_csTypewriterToken;
    /// <summary>
    /// Kept after the typing ends, because CompleteTypewriter needs the label and the full text to
    /// show the rest of the line.
    /// </summary>
    Label? m_textTypeTarget;
    string m_strTypeFullText = "";
    Node? m_trTypeNextArrow;

    /// <summary>This is the last line, so the answer buttons follow it.</summary>
    bool m_bTypeEndButtonsPending;

    /// <summary>
    /// Stays true through the pause after the last letter, until the run clears its token.
    /// </summary>
    bool IsTyping => m_csTypewriterToken != null;

    void BindSpeakers()
    {
        (m_textNpcName, m_textNpcDialog, m_trImageNextRight) = (
            GetLabel("TextNpcName"),
            GetLabel("TextNpcDialog"),
            GetRef("ImageNextRight")
        );
        (m_textHeroName, m_textHeroDialog, m_trImageNextLeft) = (
            GetLabel("TextHeroName"),
            GetLabel("TextHeroDialog"),
            GetRef("ImageNextLeft")
        );
        BindStages();
    }

    void UpdateDialogText(StDialog line)
    {
        // NPCs of guilds and wars are in separate tables.
        var strName = m_csNpcTalk?.Name
            ?? CsGameData.Instance.GetNpcInfo(line.NpcId)?.Name
            ?? CsGameData.Instance.GetGuildTerritoryNpc(line.NpcId)?.Name;
        // Without a name, id 0 means the hero is speaking. Any other id is an unknown NPC, and the
        // panel is left as it was.
        if (strName == null && line.NpcId != 0)
            return;
        // Must come before a model is loaded, since it hides both stages.
        ShowSpeaker(bNpc: strName != null);
        if (strName != null)
        {
            LoadNpcModel(line.NpcId);
            SetName(m_textNpcName, strName);
            StartTypewriter(m_textNpcDialog, line.Dialog, m_trImageNextRight);
        }
        else
        {
            LoadHeroModel();
            SetName(m_textHeroName, CsGameData.Instance.MyHeroInfo!.Name);
            StartTypewriter(m_textHeroDialog, line.Dialog, m_trImageNextLeft);
        }
    }

    static void SetName(Label? label, string? strName)
    {
        if (label != null)
            label.Text = strName ?? "";
    }

    void ShowSpeaker(bool bNpc)
    {
        OffModels();
        Show(m_textNpcName, bNpc);
        Show(m_textNpcDialog, bNpc);
        Show(m_textHeroName, !bNpc);
        Show(m_textHeroDialog, !bNpc);
        Show(m_trImageNextRight, false);
        Show(m_trImageNextLeft, false);
    }

    void StartTypewriter(Label? label, string? strText, Node? trNextArrow)
    {
        StopTypewriter();
        (m_textTypeTarget, m_strTypeFullText, m_trTypeNextArrow) = (label, strText ?? "", trNextArrow);
        if (label != null)
            label.Whole = m_strTypeFullText; // so that no word that has begun moves to the next line
        // Text with markup is shown at once, as typing it would display half-written tags. An
        // empty line has nothing to type, but still has to reach OnTypewriterFinished so that the
        // conversation can go on.
        if (label != null && m_strTypeFullText != "" && !m_strTypeFullText.Contains('<'))
        {
            // Linked to the panel's lifetime, so the typing also ends when that is cancelled.
            m_csTypewriterToken = CancellationTokenSource.CreateLinkedTokenSource(m_csLifetime.Token);
            TypewriterAsync(label, m_strTypeFullText, m_csTypewriterToken).Forget();
        }
        else
        {
            ShowWholeLine();
            OnTypewriterFinished();
        }
    }

    /// <summary>
    /// The length of the shown text is also the index of the next letter. For "Hi, you" the letters
    /// H, i and the comma are due at 0, 0.035 and 0.07 seconds, and the space only at 0.25, after
    /// the pause.
    /// </summary>
    async Task TypewriterAsync(Label label, string strText, CancellationTokenSource csToken)
    {
        var shown = new StringBuilder(strText.Length);
        var dNext = CsTimer.Now(CsTimerClock.Scaled);
        while (shown.Length < strText.Length && label != null)
        {
            var c = strText[shown.Length];
            // Don't split a surrogate pair.
            shown.Append(strText, shown.Length, char.IsSurrogatePair(strText, shown.Length) ? 2 : 1);
            label.Text = shown.ToString();
            // Counted from when this letter was due, so that long frames show several letters instead of slowing down the text.
            dNext += TYPEWRITER_PAUSE_CHARS.Contains(c) ? TYPEWRITER_PAUSE : TYPEWRITER_INTERVAL;
            await CsTimer.DelayTill(CsTimerClock.Scaled, dNext, csToken.Token);
        }
        // Another line, or CompleteTypewriter, may have taken over during the last wait. Finishing
        // here as well would show the arrow or buttons for the wrong line.
        if (csToken != m_csTypewriterToken)
            return;
        m_csTypewriterToken = null;
        OnTypewriterFinished();
    }

    void OnTypewriterFinished()
    {
        if (!m_bTypeEndButtonsPending)
        {
            Show(m_trTypeNextArrow, true);
            return;
        }
        // Cleared first, so that the buttons follow just this one line.
        m_bTypeEndButtonsPending = false;
        ShowEndButtons();
    }

    /// <summary>
    /// Uses CancelTypewriter rather than StopTypewriter, which would forget the text still to be
    /// shown. The cancelled run no longer owns the token, so the line is finished here.
    /// </summary>
    void CompleteTypewriter()
    {
        CancelTypewriter();
        ShowWholeLine();
        OnTypewriterFinished();
    }

    void StopTypewriter()
    {
        CancelTypewriter();
        (m_textTypeTarget, m_strTypeFullText, m_trTypeNextArrow) = (null, "", null);
    }

    void CancelTypewriter()
    {
        // The field is cleared before cancelling because Cancel can resume the waiting run at
        // once, and that run must already see that it has been replaced.
        var csToken = m_csTypewriterToken;
        m_csTypewriterToken = null;
        csToken?.Cancel();
    }

    void ShowWholeLine()
    {
        if (m_textTypeTarget != null)
            m_textTypeTarget.Text = m_strTypeFullText;
    }
}
