namespace Mrvn;

/// <summary>
/// Belongs to a question, and gives the player's answer as soon as no command is pending: until then, what it sends might be dropped, and
/// nobody can press the buttons of a question that has closed. So the question stays open, and may still be withdrawn.
/// </summary>
public sealed class PendingAnswer : Component
{
    /// <summary>A server that has stopped answering mustn't keep the player from leaving the game.</summary>
    const float c_flPatience = 3;

    readonly Listeners m_answer = new();
    Routine? m_giving;

    /// <summary>If the player changes his mind meanwhile, or presses again, only his last answer counts.</summary>
    public void Give(params ReadOnlySpan<Action?> answer)
    {
        m_answer.Set(answer);
        if (m_giving is null or { IsDone: true })
            m_giving = Run(GiveWhenFree());
    }

    /// <summary>Another question takes the place of the one that was answered.</summary>
    public void Forget() => Stop(m_giving);

    IEnumerator<Wait> GiveWhenFree()
    {
        // A response may change what the question is about. The page shows that at the end of the frame, and withdraws the question in the
        // next one.
        const int nEnough = 2;
        var (flUntil, nFree) = (Time.Real + c_flPatience, CsManager.IsAnyWaiting ? 0 : nEnough);
        while (nFree < nEnough && Time.Real < flUntil)
        {
            yield return Wait.Frame;
            nFree = CsManager.IsAnyWaiting ? 0 : nFree + 1;
        }
        m_answer.Raise();
    }
}
