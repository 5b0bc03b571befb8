namespace Mrvn;

/// <summary>Plays the holy war: hunts any monsters around the hero abroad until the time is up.</summary>
public class CsPlayThemeQuestHolyWar : CsPlayThemeQuest
{
    const float c_flHuntingRange = 50, c_flRing = 30;

    /// <summary>Targets farther away than this are approached first.</summary>
    const float c_flNear = 15;

    static CsHolyWarQuestManager Manager => CsHolyWarQuestManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.HolyWar);

    protected override CsQuestGoal? Goal =>
        Manager.HolyWarQuestState != EnHolyWarQuestState.Accepted
            ? CsQuestGoal.To(Manager.HolyWarQuest.QuestNpcInfo, Manager.HolyWarQuestState)
        : CsQuestGoal.Anywhere(EnWayPointType.Battle, m_csMyHeroInfo!.LocationId, c_flRing) with { Nation = CsQuestGoal.Abroad };

    protected override void Hunt(CsQuestGoal hunt)
    {
        var player = m_csPlayer!;
        var prey = CsMyPlayer.FindTarget(player.Node.Position, c_flHuntingRange, node => node.Tag == "Monster");
        if (prey == null || player.IsTargetInDistance(prey.Position, c_flNear))
            player.PlayBattle(-1, player.Node.Position, c_flNear, -1);
        else if (player.IsStateIdle)
            player.MoveToPos(prey.Position, c_flNear / 2, false);
    }
}
