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

/// <summary>How far the hero is. Executed: it could be handed in, and could be better.</summary>
public enum EnAbroadState { None, Accepted, Executed, Completed }

/// <summary>What a quest abroad asks for now, and in which words.</summary>
public sealed record CsAbroadQuest(int RequiredHeroLevel, int LimitCount, CsNpcInfo? QuestNpc)
{
    public required string Title { get; init; }
    public required string Goal { get; init; }
    public required string Description { get; init; }
    public required string StartDialogue { get; init; }
    public required string CompletionDialogue { get; init; }
    public required string CompletionText { get; init; }
    public required CsQuestRewards Rewards { get; init; }
}

/// <summary>The same with somebody who gives the quest at home, and somebody abroad who has what it wants. So many may be begun a day.</summary>
public abstract class CsAbroadQuestManager : CsAbroadWorkManager
{
    protected EnAbroadState m_enState;
    [Daily] protected int m_nDailyStartCount;
    [Daily] protected DateTime m_dtDateStartCount;

    public event Delegate? EventUpdateState;
    public event Delegate<bool>? EventInteractionArea;

    public abstract CsAbroadQuest Quest { get; }
    public EnAbroadState State => m_enState;

    /// <summary>The hero stands where it can begin.</summary>
    public bool InteractionButton { get; private set; }

    /// <summary>Whose land the work is done in.</summary>
    public virtual int TargetNation => CsQuestGoal.Abroad;

    /// <summary>There is nothing left to do abroad, or the player doesn't want more.</summary>
    public virtual bool GoesHome => m_enState != EnAbroadState.Accepted;

    public bool IsUsedUp => m_enState == EnAbroadState.None && m_nDailyStartCount >= Quest.LimitCount;
    public bool IsOffered => m_enState == EnAbroadState.None && !IsUsedUp && MyHero.Level >= Quest.RequiredHeroLevel;

    protected void Begin(int nDailyStartCount, DateTime dtDate)
    {
        Subscribe();
        (m_nDailyStartCount, m_dtDateStartCount) = (nDailyStartCount, dtDate);
    }

    protected void OnUpdateState() => EventUpdateState?.Invoke();

    /// <summary>Whether somebody is whom the quest leads to abroad.</summary>
    public bool CheckInteractionNpc(int nNpcId) => TargetNpc?.NpcId == nNpcId;

    /// <summary>The hero has come to the quest's target, or has left it.</summary>
    public void InteractionArea(bool bEnter)
    {
        InteractionButton = bEnter;
        EventInteractionArea?.Invoke(bEnter);
    }

    public abstract void Accept();
    public abstract void Complete();

    protected override bool IsPlayable => !IsUsedUp;
}
