namespace Mrvn;

/// <summary>
/// Base of the managers of quests that can be played automatically. It switches auto-play on and off and tells listeners. Failures are
/// shown by <see cref="CsErrorMessageManager"/>; quests that report them elsewhere override Alert.
/// </summary>
public abstract class CsQuestManager : CsManager
{
    protected bool m_bAuto;

    /// <summary>Whether the hero is playing this kind of quest automatically.</summary>
    public bool Auto => m_bAuto;

    public event Delegate? EventStartAutoPlay;

    /// <summary>Passes the caller, so that an auto-play theme can ignore a stop that it requested itself.</summary>
    public event Delegate<object>? EventStopAutoPlay;

    /// <summary>
    /// Something about these quests may have changed. Raised after every response and server event. The quest board, markers, lists and
    /// auto-play listen to this; the events for single steps are for listeners that need just those.
    /// </summary>
    public event Delegate? EventChanged;

    /// <summary>Whether there is a quest to play.</summary>
    protected abstract bool IsPlayable { get; }

    public void StartAutoPlay()
    {
        if (WaitResponse || m_bAuto || !IsPlayable)
            return;
        m_bAuto = true;
        OnAutoPlayStarting();
        EventStartAutoPlay?.Invoke();
    }

    public void StopAutoPlay(object objCaller)
    {
        if (!m_bAuto)
            return;
        m_bAuto = false;
        EventStopAutoPlay?.Invoke(objCaller);
    }

    /// <summary>Takes the quest's next step if the hero doesn't need to go anywhere for it.</summary>
    protected virtual void OnAutoPlayStarting() { }

    protected override void Heard() => EventChanged?.Invoke();

    protected override void Alert(string strMessage) => CsErrorMessageManager.Instance.OnEventAlert(strMessage);

    /// <summary>Whether a quest was completed. The quest board shows the known refusals and stops auto-play.</summary>
    protected bool WasCompleted(int nReturnCode, string strKey, int nKnown)
    {
        if (nReturnCode <= 100 || nReturnCode > 100 + nKnown)
            return Succeeded(nReturnCode, strKey, nKnown);
        CsGameEventUIToUI.Instance.OnEventQuestCompltedError(FailureText(nReturnCode, strKey, nKnown)!);
        return false;
    }
}

/// <summary>For kinds of quests of which a hero can have several at a time. Auto-play follows one of them.</summary>
public abstract class CsQuestManager<TKey> : CsQuestManager where TKey : struct
{
    /// <summary>The quest being played. Still set when its end is announced.</summary>
    protected TKey m_autoKey;

    /// <summary>Switches auto-play to this quest. If there is nothing to play in it, the previous one continues.</summary>
    public void StartAutoPlay(TKey key)
    {
        if (WaitResponse)
            return;
        (var before, m_autoKey) = (m_autoKey, key);
        if (!IsPlayable)
            m_autoKey = before;
        else if (m_bAuto)
        {
            OnAutoPlayStarting();
            Heard();
        }
        else
            StartAutoPlay();
    }
}
