/*
 * Counts what heroes do toward daily missions and stepwise series, and hands out the rewards. Did
 * looks up which missions a deed belongs to and raises their counts; the two receive commands
 * check those counts and pay. Everything is kept in one List per hero, whose missions should be
 * reached through ListOf and SeriesOf, because these draw the day's missions and add or drop
 * series as they are read.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Missions: a few new ones every day, and longer series in steps.</summary>
sealed class Missions : Rules
{
    /// <summary>
    /// Used when the configured count is zero or less.
    /// </summary>
    const int UsualCount = 3;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var list = ListOf(hero);
        (login.todayMissions, login.todayMissionTutorialStarted) = (list.Today.ToArray(), list.IsTutorialStarted);
        login.seriesMissions = SeriesOf(hero).ToArray();
    }

    /// <summary>
    /// Monsters calls this for each helper in a fight, so a shared kill counts for all of them and
    /// not just for the slayer.
    /// </summary>
    public override void Killed(Hero hero, Monster monster) => Count(hero, Deed.Kill);
    public override void Interacted(Hero hero, int objectId) => Count(hero, Deed.Gather);

    /// <summary>
    /// One deed can advance a daily mission and a series at once. A number of 0 in the table means
    /// that the deed belongs to none.
    /// </summary>
    public override void Did(Hero hero, Deed deed, int count)
    {
        var numbers = DeedTable.Of(deed);
        if (
            numbers.TodayMission > 0
            && ListOf(hero).Today.Find(mission => mission.missionId == numbers.TodayMission) is { rewardReceived: false } today
        )
        {
            // Counts may run past the target, and they stop only when the reward has been
            // received.
            today.progressCount += count;
            Tell(hero, new SEBTodayMissionUpdatedEventBody { missionId = today.missionId, progressCount = today.progressCount });
        }
        if (numbers.Series > 0 && SeriesOf(hero).Find(mission => mission.missionId == numbers.Series) is { } series)
        {
            // The count carries on from step to step, so step targets are totals: with targets of
            // 10 and 30, the second step needs 20 more.
            series.progressCount += count;
            Tell(hero, new SEBSeriesMissionUpdatedEventBody { missionId = series.missionId, progressCount = series.progressCount });
        }
    }

    /// <summary>
    /// Counts the tutorial once per hero. The flag outlasts the day, since ListOf replaces only Day
    /// and Today.
    /// </summary>
    void TodayMissionTutorialStart(Hero hero)
    {
        if (ListOf(hero).IsTutorialStarted)
            return;
        ListOf(hero).IsTutorialStarted = true;
        Count(hero, Deed.Tutorial);
    }

    TodayMissionRewardReceiveResponseBody TodayMissionRewardReceive(Hero hero, TodayMissionRewardReceiveCommandBody command)
    {
        var mission = ListOf(hero).Today.Find(mission => mission.missionId == command.missionId);
        // The date is checked because the same mission can be drawn again on another day. If the
        // mission has no row, the comparison with null is false and the claim is refused.
        Require(
            command.date.Date == Today
                && mission is { rewardReceived: false }
                && mission.progressCount >= Data.One(Data.Rows.todayMissions, row => row.missionId, mission.missionId)?.targetCount,
            101
        );
        mission.rewardReceived = true;
        return new()
        {
            changedInventorySlots = The<Mails>()
                .Hand(
                    hero,
                    Data.Many(Data.Rows.todayMissionRewards, row => row.missionId, mission.missionId).Select(row => row.itemRewardId)
                ),
        };
    }

    SeriesMissionRewardReceiveResponseBody SeriesMissionRewardReceive(Hero hero, SeriesMissionRewardReceiveCommandBody command)
    {
        var mission = SeriesOf(hero).Find(mission => mission.missionId == command.missionId);
        // The step must be the current one, so a repeated request for step 1 is refused once the
        // mission stands at 2.
        Require(
            mission != null && mission.currentStep == command.step && mission.progressCount >= StepOf(mission, 0)?.targetCount,
            Refusal.NotAllowed
        );
        var slots = The<Mails>()
            .Hand(
                hero,
                Data.Many(Data.Rows.seriesMissionStepRewards, row => (row.missionId, row.step), (mission.missionId, mission.currentStep))
                    .Select(row => row.itemRewardId)
            );
        // Looks one step ahead, so it has to run before currentStep is raised. A series without a
        // next step goes into Finished, and SeriesOf drops it at the next reading.
        if (StepOf(mission, 1) == null)
            hero.State<List>().Finished.Add(mission.missionId);
        mission.currentStep++;
        return new() { changedInventorySlots = slots };
    }

    /// <summary>
    /// ListOf sees that the day has changed and draws the new missions while this message is being
    /// built.
    /// </summary>
    [Midnight]
    void Renew(Hero hero) => Tell(hero, new SEBTodayMissionListChangedEventBody { date = Today, missions = ListOf(hero).Today.ToArray() });

    /// <summary>
    /// Returns the current step for 0 and the next for 1, or null beyond the last.
    /// </summary>
    WPDSeriesMissionStep? StepOf(PDHeroSeriesMission mission, int ahead) =>
        Data.One(Data.Rows.seriesMissionSteps, row => (row.missionId, row.step), (mission.missionId, mission.currentStep + ahead));

    /// <summary>The hero's missions. Each day brings new ones.</summary>
    List ListOf(Hero hero)
    {
        var list = hero.State<List>();
        if (list.Day == Today)
            return list;
        var (all, count) = (
            (Data.Rows.todayMissions ?? []).Where(row => CanDo(hero, row)).ToArray(),
            Data.Config.todayMissionCount > 0 ? Data.Config.todayMissionCount : UsualCount
        );
        // Shuffling and then taking the first few gives a random choice without repeating a row;
        // with too few candidates the list is simply shorter. Yesterday's missions are dropped,
        // received or not.
        Random.Shuffle(all);
        (list.Day, list.Today) = (Today, all.Take(count).Select(row => new PDHeroTodayMission { missionId = row.missionId }).ToList());
        return list;
    }

    /// <summary>
    /// Follows the mission to its deed and on to the menu content that this opens. Without such
    /// content the mission is open to everyone; otherwise the content's level and quest are
    /// required.
    /// </summary>
    bool CanDo(Hero hero, WPDTodayMission mission) =>
        Data.One(
            Data.Rows.menuContents,
            row => row.contentId,
            DeedTable.Numbers.FirstOrDefault(deed => deed.TodayMission == mission.missionId)?.Opens ?? 0
        )
            is not { } content
        || hero.Sheet.Level >= content.requiredHeroLevel && The<MainQuests>().HasCompleted(hero, content.requiredMainQuestNo);

    /// <summary>All series that the hero hasn't finished, including those added to the game later.</summary>
    List<PDHeroSeriesMission> SeriesOf(Hero hero)
    {
        // Returns the stored list itself, so changes that callers make to its missions are kept.
        var list = hero.State<List>();
        list.Series.RemoveAll(mission => list.Finished.Contains(mission.missionId));
        list.Series.AddRange(
            (Data.Rows.seriesMissions ?? [])
                .Where(row => !list.Finished.Contains(row.missionId) && !list.Series.Exists(mission => mission.missionId == row.missionId))
            .Select(row => new PDHeroSeriesMission { missionId = row.missionId, currentStep = 1 }));
        return list.Series;
    }

    sealed class List
    {
        /// <summary>
        /// Still the default date for a new hero, which differs from today and so brings the first
        /// draw.
        /// </summary>
        public DateTime Day;
        public List<PDHeroTodayMission> Today = [];
        public List<PDHeroSeriesMission> Series = [];
        public List<int> Finished = [];
        public bool IsTutorialStarted;
    }
}
