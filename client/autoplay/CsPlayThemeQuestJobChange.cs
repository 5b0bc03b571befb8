namespace Mrvn;

/// <summary>Shows the way to the quests for changing to another job. One of them may lead to the guild island.</summary>
public class CsPlayThemeQuestJobChange : CsPlayThemeQuest
{
    const int c_nInteraction = 2;

    /// <summary>The hero has won his trial on the guild island, and hasn't left it since.</summary>
    bool m_bWon;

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

    /// <summary>No path leads off the island, so a hero who has won his trial there rests. The player is told if he asks.</summary>
    protected override void GiveUp()
    {
        if (!m_bWon && CsGuildManager.IsOnIsland && Manager.IsExecuted)
        {
            m_bWon = true;
            m_csPlayer!.SetAutoPlay(null);
        }
        else
            base.GiveUp();
    }

    /// <summary>The way is shown at home, unless the player has already sent the hero somewhere, or others have called him.</summary>
    public override void Uninit()
    {
        var bGoesOn = m_bWon && !m_csPlayer!.IsAutoPlaying && m_csMyHeroInfo!.MyHeroEnterType == EnMyHeroEnterType.PrevContinent;
        base.Uninit();
        if (bGoesOn)
            Kind.Start(0);
    }
}
