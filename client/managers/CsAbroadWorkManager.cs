using ClientCommon;

namespace Mrvn;

/// <summary>
/// Base of the quests for which the hero does something abroad that takes a while. The server decides when the work is finished; walking
/// away cancels it. It is started by the player's button or by auto-play.
/// </summary>
public abstract class CsAbroadWorkManager : CsQuestManager
{
    /// <summary>As last reported by the server.</summary>
    protected bool m_bWorking;

    // Auto-play listens to these. Each kind of quest raises its own, differently named events as well.
    public event Delegate? EventWorkAsked;
    public event Delegate? EventWorkBegun;
    public event Delegate? EventWorkFinished;
    public event Delegate? EventWorkCanceled;

    /// <summary>The player's hero stopped the work.</summary>
    public event Delegate? EventWorkGivenUp;

    /// <summary>The NPC to interact with; null if the target is a place.</summary>
    public virtual CsNpcInfo? TargetNpc => null;

    /// <summary>Asks the hero to begin.</summary>
    public void Ask() => EventWorkAsked?.Invoke();

    /// <summary>Called when the hero is in position. The server decides whether the work begins.</summary>
    public abstract void InteractionStart();

    protected virtual void OnWorkBegun()
    {
        m_bWorking = true;
        EventWorkBegun?.Invoke();
    }

    protected void OnWorkFinished()
    {
        m_bWorking = false;
        EventWorkFinished?.Invoke();
    }

    /// <summary>If the hero had already given up, the server only confirms it, and the next attempt may have begun.</summary>
    protected void OnWorkCanceled()
    {
        if (!m_bWorking)
            return;
        m_bWorking = false;
        OnUpdateState();
        EventWorkCanceled?.Invoke();
    }

    protected virtual void OnUpdateState() { }

    /// <summary>Also stops auto-play, so that it doesn't immediately ask again.</summary>
    protected void OnWorkRefused()
    {
        StopAutoPlay(this);
        EventWorkCanceled?.Invoke();
    }

    protected void GiveUp(CEBClientEventBody body)
    {
        m_bWorking = false;
        Tell(body);
        EventWorkGivenUp?.Invoke();
    }
}
