/*
 * Shows today's missions and counts down to midnight. StateOf gives each mission one of three
 * states; Draw collects the missions of each state through InState and joins them, so claimable
 * ones come first and claimed ones last. DrawMission fills a row and supplies the claim request.
 */
namespace Mrvn;

/// <summary>The daily missions, which change at midnight.</summary>
public class CsTodayMissionList : CsPopupSub
{
    Template m_goMissionItem;

    protected override void InitializeUI() => GetLabel("TextRemainingTime").Text = Text("A37_TXT_00005");

    [Hears("EventTodayMissionRewardReceive", "EventTodayMissionListChanged", "EventTodayMissionUpdated", "EventDateChanged")]
    protected override void Draw()
    {
        // Sets the timer at once, without waiting for the next tick.
        EverySecond();
        // Enumerable.Reverse is called by name because List has its own Reverse, which turns the
        // list in place and returns nothing.
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            m_goMissionItem,
            Enumerable.Reverse(InState(EnGift.Ready)).Concat(InState(EnGift.Later)).Concat(InState(EnGift.Taken)),
            DrawMission
        );
    }

    static List<CsHeroTodayMission> InState(EnGift enGift) => MyHero.HeroTodayMissionList.FindAll(mission => StateOf(mission) == enGift);

    /// <summary>
    /// At 22:30:00 this gives 5,400 seconds.
    /// </summary>
    protected override void EverySecond() =>
        GetLabel("TextTimer").Text = Times.Clock((MyHero.CurrentDateTime.Date.AddDays(1) - MyHero.CurrentDateTime).TotalSeconds);

    /// <summary>The tutorial mission has no target: it is done as soon as it appears.</summary>
    static bool IsDone(CsHeroTodayMission mission) =>
        mission.TodayMission.TodayMissionType == EnTodayMissionType.Tutorial || mission.ProgressCount >= mission.TodayMission.TargetCount;

    /// <summary>
    /// The claimed flag is tested first, since a claimed mission would also pass IsDone.
    /// </summary>
    static EnGift StateOf(CsHeroTodayMission mission) =>
        mission.RewardReceived ? EnGift.Taken
        : IsDone(mission) ? EnGift.Ready
        : EnGift.Later;

    static void DrawMission(Node row, CsHeroTodayMission hero)
    {
        var mission = hero.TodayMission;
        // A done mission shows its target as progress: 7 of 5 appears as 5, and the tutorial as
        // full.
        Gift.Draw(
            row,
            Text("A37_TXT_01005", mission.Name, mission.TargetCount),
            IsDone(hero) ? mission.TargetCount : hero.ProgressCount,
            mission.TargetCount,
            mission.TodayMissionRewardList.Select(reward => reward.ItemReward), StateOf(hero),
            () => CsCommandEventManager.Instance.SendTodayMissionRewardReceive(hero.Date, mission.MissionId));
    }
}
