namespace Mrvn;

/// <summary>Shows the way to the quests for changing to another job. One of them may lead to the guild island.</summary>
public class CsPlayThemeQuestJobChange : CsPlayThemeQuest
{
    const int c_nInteraction = 2;

    static CsJobChangeManager Manager => CsJobChangeManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.JobChange);
    public override bool Walks => false;
    protected override bool LeadsAbroad => true;

    protected override CsQuestGoal? Goal => Manager.AcceptedQuest is not { } quest ? CsQuestGoal.To(Manager.OfferedQuest?.QuestNpc)
        : Manager.IsExecuted ? CsQuestGoal.To(quest.QuestNpc, "done")
        : CsQuestKindJobChange.IsOnIsland ? OnIsland(quest)
        : WorkOf(quest) is { } work ? work with { Nation = quest.IsTargetOwnNation ? 0 : CsQuestGoal.Abroad } : null;

    static CsQuestGoal? WorkOf(CsJobChangeQuest quest) => quest.Type == c_nInteraction
        ? CsQuestGoal.Use(
            quest.TargetContinentObject,
            quest.TargetContinent,
            quest.TargetPosition,
            quest.TargetContinentObject?.InteractionMaxRange ?? 0
        )
        : CsQuestGoal.Hunt(quest.TargetMonster, quest.TargetContinent, quest.TargetPosition, quest.TargetRadius);

    static CsQuestGoal? OnIsland(CsJobChangeQuest quest) => CsGameData.Instance.GuildTerritory is not { } island ? null
        : new(
            EnWayPointType.Battle,
            -1,
            island.LocationId,
            quest.TargetGuildTerritoryPosition,
            quest.TargetGuildTerritoryRadius,
            quest.TargetGuildTerritoryRadius
        );

    protected override bool IsPlayedHere => base.IsPlayedHere || CsGuildManager.IsOnIsland;

    /// <summary>No path leads off the island. Whoever has won his trial there is shown the way as soon as he is home.</summary>
    protected override void GiveUp()
    {
        if (CsGuildManager.IsOnIsland && Manager.IsExecuted)
            m_csPlayer!.SetAutoPlay(null, bNotify: false);
        else
            base.GiveUp();
    }
}
