namespace Mrvn;

/// <summary>Plays the holy war: abroad whatever lives around the hero will do, until the time is over.</summary>
public class CsPlayThemeQuestHolyWar : CsPlayThemeQuest
{
    const float c_flHuntingRange = 50, c_flRing = 30;

    static CsHolyWarQuestManager Manager => CsHolyWarQuestManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.HolyWar);

    protected override CsQuestGoal? Goal => Manager.HolyWarQuestState != EnHolyWarQuestState.Accepted ? CsQuestGoal.To(Manager.HolyWarQuest.QuestNpcInfo, Manager.HolyWarQuestState)
        : CsQuestGoal.Anywhere(EnWayPointType.Battle, m_csMyHeroInfo!.LocationId, c_flRing) with { Nation = CsQuestGoal.Abroad };

    protected override void Hunt(CsQuestGoal hunt) => m_csPlayer!.PlayBattle(-1, m_csPlayer.Node.Position, c_flHuntingRange, -1);
}
