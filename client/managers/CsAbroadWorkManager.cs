using ClientCommon;

namespace Mrvn;

/// <summary>
/// Base of the quests for which the hero does something abroad that takes a while. The server says when it is over; whoever goes away breaks it off.
/// The player begins it by the button, or the hero who plays by itself.
/// </summary>
public abstract class CsAbroadWorkManager : CsQuestManager
{
    /// <summary>As far as the server has said.</summary>
    protected bool m_bWorking;

    // The hero who plays hears of his work here. The kinds have names of their own for the same.
    public event Delegate? EventWorkAsked;
    public event Delegate? EventWorkBegun;
    public event Delegate? EventWorkFinished;
    public event Delegate? EventWorkCanceled;

    /// <summary>The hero itself has stopped.</summary>
    public event Delegate? EventWorkGivenUp;

    /// <summary>With whom it is done; none where it is done with a place.</summary>
    public virtual CsNpcInfo? TargetNpc => null;

    /// <summary>Somebody wants the hero to begin.</summary>
    public void Ask() => EventWorkAsked?.Invoke();

    /// <summary>The hero is ready: the server decides.</summary>
    public abstract void InteractionStart();

    protected virtual void OnWorkBegun()
    {
        m_bWorking = true;
        EventWorkBegun?.Invoke();
    }

    protected void OnWorkFinished() => EventWorkFinished?.Invoke();
    protected void OnWorkCanceled() => EventWorkCanceled?.Invoke();

    /// <summary>Whoever is refused doesn't ask again at once.</summary>
    protected void OnWorkRefused()
    {
        StopAutoPlay(this);
        OnWorkCanceled();
    }

    protected void GiveUp(CEBClientEventBody body)
    {
        m_bWorking = false;
        Tell(body);
        EventWorkGivenUp?.Invoke();
    }
}
