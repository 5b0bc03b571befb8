namespace Mrvn;

/// <summary>
/// Base of the managers of quests that the hero can play by itself: who switches that on and off, and who hears of it. Failures
/// are told by <see cref="CsErrorMessageManager"/>; a kind of quest whose failures take the other way overrides Alert.
/// </summary>
public abstract class CsQuestManager : CsManager
{
    protected bool m_bAuto;

    /// <summary>The hero plays this kind of quest by itself.</summary>
    public bool Auto => m_bAuto;

    public event Delegate? EventStartAutoPlay;

    /// <summary>With whoever stopped it: a theme does not answer to itself.</summary>
    public event Delegate<object>? EventStopAutoPlay;

    /// <summary>
    /// Something of these quests may have changed: after every answer and event. Board, marks, lists and the playing hero hear this one; what a
    /// kind tells of its single steps is for whoever needs just that.
    /// </summary>
    public event Delegate? EventChanged;

    /// <summary>There is a quest to play.</summary>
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

    /// <summary>The next step of the quest, if the hero need not go anywhere for it.</summary>
    protected virtual void OnAutoPlayStarting() { }

    protected override void Heard() => EventChanged?.Invoke();

    protected override void Alert(string strMessage) => CsErrorMessageManager.Instance.OnEventAlert(strMessage);

    /// <summary>Whether a quest was completed. The known refusals are shown by the quest board, which also stops the hero.</summary>
    protected bool WasCompleted(int nReturnCode, string strKey, int nKnown)
    {
        if (nReturnCode <= 100 || nReturnCode > 100 + nKnown)
            return Succeeded(nReturnCode, strKey, nKnown);
        CsGameEventUIToUI.Instance.OnEventQuestCompltedError(FailureText(nReturnCode, strKey, nKnown)!);
        return false;
    }
}

/// <summary>The same where a hero has several quests at a time: it plays one of them.</summary>
public abstract class CsQuestManager<TKey> : CsQuestManager where TKey : struct
{
    /// <summary>The quest that is played; still there when its end is told.</summary>
    protected TKey m_autoKey;

    /// <summary>Plays this one, and leaves another one for it. If there is nothing to play in it, the other one goes on.</summary>
    public void StartAutoPlay(TKey key)
    {
        if (WaitResponse)
            return;
        (var before, m_autoKey) = (m_autoKey, key);
        if (!IsPlayable)
            m_autoKey = before;
        else if (m_bAuto)
            Heard();
        else
            StartAutoPlay();
    }
}
