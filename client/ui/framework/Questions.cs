namespace Mrvn;

/// <param name="Id">Identifies the question.</param>
/// <param name="End">When the question expires, in real time; 0 for never.</param>
public sealed record Question(object Id, string Text, Action Accept, Action Refuse, float End = 0);

/// <summary>
/// Questions from other players, shown one after another in the dialog of their kind. The caller provides the list of open questions and
/// calls <see cref="Update"/> when it may have changed. The dialog then closes if its question is gone, and the latest remaining one is
/// shown. None is shown over a film or a loading screen, or while the connection is lost.
/// </summary>
/// <param name="bInterrupt">Whether a new question replaces the one being shown.</param>
sealed class Questions(EnTimerModalType enType, Func<IEnumerable<Question>> getOpen, bool bInterrupt)
{
    readonly HashSet<object> m_setAnswered = [];
    object? m_shown;

    public void Update()
    {
        var asked = getOpen().ToList();
        m_setAnswered.IntersectWith(asked.Select(question => question.Id)); // a restarted server reuses ids
        var open =
            CsUIManager.Instance.IsOpen<CsPanelLoading>() || CsIngameData.Instance.Directing || CsSceneMainUI.IsHeroAway
                ? []
                : asked.FindAll(question => !m_setAnswered.Contains(question.Id) && (question.End == 0 || question.End > Time.Real));
        if (!bInterrupt && open.Exists(question => question.Id.Equals(m_shown)))
            return;
        var next = open.LastOrDefault();
        if (Equals(next?.Id, m_shown))
            return;
        m_shown = next?.Id;
        if (next == null)
            CsGameEventUIToUI.Instance.OnEventTimerModalClose(enType);
        else
            CsGameEventUIToUI.Instance.OnEventTimerConfirm(
                enType,
                next.Text,
                () => Answer(next, next.Accept),
                () => Answer(next, next.Refuse),
                next.End
            );
    }

    /// <summary>Asks again about everything that is still open, because an answer that failed may succeed now.</summary>
    public void AskAgain()
    {
        m_setAnswered.Clear();
        Update();
    }

    // The next question waits until the server has received this answer, which may settle the others as well.
    void Answer(Question question, Action answer)
    {
        m_setAnswered.Add(question.Id);
        m_shown = null;
        CsGameEventUIToUI.Instance.OnEventTimerModalClose(enType);
        answer();
    }
}
