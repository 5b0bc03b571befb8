namespace Mrvn;

/// <param name="Id">What tells it from the others.</param>
/// <param name="End">When nobody waits for the answer any more, in real time; 0 for never.</param>
public sealed record Question(object Id, string Text, Action Accept, Action Refuse, float End = 0);

/// <summary>
/// What other players ask, one after the other in the dialog of its kind. Whoever has the open questions says so by a list and calls
/// <see cref="Update"/> when it may have changed: then the dialog goes when its question is gone, and the latest of the others comes.
/// </summary>
/// <param name="bInterrupt">Whether a new question takes the place of the one that is shown.</param>
sealed class Questions(EnTimerModalType enType, Func<IEnumerable<Question>> getOpen, bool bInterrupt)
{
    readonly HashSet<object> m_setAnswered = [];
    object? m_shown;

    public void Update()
    {
        var asked = getOpen().ToList();
        m_setAnswered.IntersectWith(asked.Select(question => question.Id));        // a server that was started anew counts from the beginning
        var open = asked.FindAll(question => !m_setAnswered.Contains(question.Id) && (question.End == 0 || question.End > Time.Real));
        if (!bInterrupt && open.Exists(question => question.Id.Equals(m_shown)))
            return;
        var next = open.LastOrDefault();
        if (Equals(next?.Id, m_shown))
            return;
        m_shown = next?.Id;
        if (next == null)
            CsGameEventUIToUI.Instance.OnEventTimerModalClose(enType);
        else
            CsGameEventUIToUI.Instance.OnEventTimerConfirm(enType, next.Text, () => Answer(next, next.Accept), () => Answer(next, next.Refuse), next.End);
    }

    // The next one waits until the server has heard this answer: it may settle the others, too.
    void Answer(Question question, Action answer)
    {
        m_setAnswered.Add(question.Id);
        m_shown = null;
        CsGameEventUIToUI.Instance.OnEventTimerModalClose(enType);
        answer();
    }
}
