/*
 * Lists the hero's unfinished series missions with their progress, rewards and claim action. Draw
 * picks and sorts them, StateOf decides whether the current step can be claimed, and DrawMission
 * hands the row to Gift.Draw. A claim just sends a request; the list changes when one of the
 * events on Draw arrives.
 */
namespace Mrvn;

/// <summary>Long missions with several steps. Claiming a reward starts the next step; the last one ends the mission.</summary>
public class CsSeriesMissionList : CsPopupSub
{
    Template m_goMissionItem;

    protected override void InitializeUI()
    {
        GetLabel("TextInfo").Text = Text("A37_TXT_00007");
        GetLabel("TextAllMissionClear").Text = Text("A37_TXT_01009");
    }

    [Hears("EventSeriesMissionRewardReceive", "EventSeriesMissionUpdated")]
    protected override void Draw()
    {
        // A mission without a current step is left out, and this must happen before sorting:
        // StateOf and DrawMission read the step without a null test. OrderBy follows the numeric
        // order of EnGift's values.
        var missions = MyHero
            .HeroSeriesMissionList.Where(mission => mission.SeriesMissionStep != null)
            .OrderBy(StateOf)
            .ThenBy(mission => mission.SeriesMission.SortNo)
            .ToList();
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goMissionItem, missions, DrawMission);
        Get<Node>("TextAllMissionClear").Active = missions.Count == 0;
    }

    static EnGift StateOf(CsHeroSeriesMission mission) =>
        mission.ProgressCount >= mission.SeriesMissionStep!.TargetCount ? EnGift.Ready : EnGift.Later;

    static void DrawMission(Node row, CsHeroSeriesMission hero)
    {
        var (mission, step) = (hero.SeriesMission, hero.SeriesMissionStep!);
        Gift.Draw(row, Text("A37_TXT_01004", mission.Name, step.Step, mission.Description), hero.ProgressCount, step.TargetCount,
            step.SeriesMissionStepRewardList.Select(reward => reward.ItemReward), StateOf(hero),
            () => CsCommandEventManager.Instance.SendSeriesMissionRewardReceive(mission.MissionId, step.Step));
    }
}
