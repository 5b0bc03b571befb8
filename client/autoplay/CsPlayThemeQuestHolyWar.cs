/*
 * Sends the hero to the quest NPC until the war is accepted, then lets him fight wherever he
 * stands abroad.
 */
namespace Mrvn;

/// <summary>Plays the holy war: fights enemy heroes and any monsters around the hero abroad until the time is up.</summary>
public class CsPlayThemeQuestHolyWar : CsPlayThemeQuest
{
    const float c_flHuntingRange = 50, c_flRing = 30;

    static CsHolyWarQuestManager Manager => CsHolyWarQuestManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.HolyWar);

    protected override CsQuestGoal? Goal =>
        Manager.HolyWarQuestState != EnHolyWarQuestState.Accepted
            ? CsQuestGoal.To(Manager.HolyWarQuest.QuestNpcInfo, Manager.HolyWarQuestState)
        : CsQuestGoal.Anywhere(EnWayPointType.Battle, m_csMyHeroInfo!.LocationId, c_flRing) with { Nation = CsQuestGoal.Abroad };

    /// <summary>
    /// An enemy already targeted and attackable is fought first. Otherwise an enemy hero is looked
    /// for, and only if none is found does the best prey within 50 of the hero become the target.
    /// </summary>
    protected override void Hunt(CsQuestGoal hunt)
    {
        var player = m_csPlayer!;
        if (player.IsTargetEnemy && player.CheckEnemyHeroAttackAble())
            player.PlayBattle();
        else if (!player.ChangeTargetAutoToEnemy())
            player.SelectTargetEnemy(player.FindBestPrey(player.Node.Position, player.Node.Position, c_flHuntingRange), true);
    }
}
