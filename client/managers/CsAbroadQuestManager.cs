using ClientCommon;

namespace Mrvn;

/// <summary>Progress of a quest abroad. Executed means that it can be turned in, though a better result may still be possible.</summary>
public enum EnAbroadState { None, Accepted, Executed, Completed }

/// <summary>What a quest abroad currently requires, and the texts that describe it.</summary>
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

/// <summary>
/// Base of the abroad quests with a quest giver at home and a target abroad. Only a limited number can be started per day.
/// </summary>
public abstract class CsAbroadQuestManager : CsAbroadWorkManager
{
    protected EnAbroadState m_enState;
    [Daily] protected int m_nDailyStartCount;
    [Daily] protected DateTime m_dtDateStartCount;

    public event Delegate? EventUpdateState;
    public event Delegate<bool>? EventInteractionArea;

    public abstract CsAbroadQuest Quest { get; }
    public EnAbroadState State => m_enState;

    /// <summary>True while the hero is close enough to the target to begin.</summary>
    public bool InteractionButton { get; set; }

    /// <summary>The nation in whose territory the quest takes place.</summary>
    public virtual int TargetNation => CsQuestGoal.Abroad;

    /// <summary>True when there is nothing left to do abroad, or the player is satisfied with the current result.</summary>
    public virtual bool GoesHome => m_enState != EnAbroadState.Accepted;

    public bool IsUsedUp => m_enState == EnAbroadState.None && m_nDailyStartCount >= Quest.LimitCount;
    public bool IsOffered => m_enState == EnAbroadState.None && !IsUsedUp && MyHero.Level >= Quest.RequiredHeroLevel;

    protected override void OnUpdateState() => EventUpdateState?.Invoke();

    /// <summary>Whether this NPC currently offers the quest or takes it back.</summary>
    protected bool IsQuestNpc(CsNpcInfo? npc, int nNpcId) => m_enState != EnAbroadState.Accepted && npc?.NpcId == nNpcId;

    /// <summary>Whether this NPC is the quest's target abroad.</summary>
    public bool CheckInteractionNpc(int nNpcId) => TargetNpc?.NpcId == nNpcId;

    /// <summary>Called when the hero reaches or leaves the quest's target.</summary>
    public void InteractionArea(bool bEnter)
    {
        InteractionButton = bEnter;
        EventInteractionArea?.Invoke(bEnter);
    }

    public abstract void Accept();
    public abstract void Complete();

    protected override bool IsPlayable => !IsUsedUp;
}
