using ClientCommon;

namespace Mrvn;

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
    public bool InteractionButton { get; set; }

    /// <summary>Whose land the work is done in.</summary>
    public virtual int TargetNation => CsQuestGoal.Abroad;

    /// <summary>There is nothing left to do abroad, or the player doesn't want more.</summary>
    public virtual bool GoesHome => m_enState != EnAbroadState.Accepted;

    public bool IsUsedUp => m_enState == EnAbroadState.None && m_nDailyStartCount >= Quest.LimitCount;
    public bool IsOffered => m_enState == EnAbroadState.None && !IsUsedUp && MyHero.Level >= Quest.RequiredHeroLevel;

    protected void OnUpdateState() => EventUpdateState?.Invoke();

    /// <summary>Whether somebody gives the quest, or takes it back, now.</summary>
    protected bool IsQuestNpc(CsNpcInfo? npc, int nNpcId) => m_enState != EnAbroadState.Accepted && npc?.NpcId == nNpcId;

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
