/*
 * Keeps a hero's weekly series of rounds in its Road state. Login, a level-up and the midnight
 * hook all go through Renew, which starts a series if none is stored for this week. Begin draws
 * the mission of a round, and Finish pays for it and begins the next. A round gets to Finish
 * through Progress, through the client's report of an arrival, or through tickets. Each round has
 * its own id, and RoundOf refuses commands that carry an older one.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The weekly quest: a series of rounds, each with a random mission. Kills and interactions complete a round automatically; arrivals are
/// reported by the client. Every tenth round also brings presents. On Monday the series starts again.
/// </summary>
sealed class WeeklyQuests : Errands<WPDWeeklyQuestMission>
{
    /// <summary>
    /// Mission types. Every other value is handled as a mission to touch objects.
    /// </summary>
    const int Walk = 1, Hunt = 2;
    /// <summary>
    /// A round whose number divides by this brings presents, and the ten-round command completes
    /// rounds up to the next such number.
    /// </summary>
    const int Block = 10;

    /// <summary>Clients report their position only a few times a second, so it may differ by this much.</summary>
    const float Tolerance = 2;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // The login response carries the quest, so a new one needs no event here.
        Renew(hero);
        login.weeklyQuest = hero.Peek<Road>().Quest;
    }

    public override void LevelUp(Hero hero) => TellIfNew(hero);

    /// <summary>
    /// On days when the stored date still equals ThisMonday, Renew returns false and nothing is
    /// told.
    /// </summary>
    [Midnight]
    void BeginWeek(Hero hero) => TellIfNew(hero);

    void TellIfNew(Hero hero)
    {
        if (Renew(hero))
            Tell(hero, new SEBWeeklyQuestCreatedEventBody { quest = hero.Peek<Road>().Quest });
    }

    bool Renew(Hero hero)
    {
        var monday = ThisMonday;
        // The rule row is tested first because the next condition reads it. A hero with no mission
        // open to its level gets no quest at all, so Begin has something to draw from. It is asked
        // again at each level-up.
        if (
            Data.Rows.weeklyQuest is not { roundCount: > 0 } rule
            || hero.Peek<HeroSheet>().Level < rule.requiredHeroLevel
            || hero.Peek<Road>().Quest?.weekStartDate == monday
            || MissionsFor(hero) is []
        )
            return false;
        // The new object drops last week's progress and mission, so the first draw of a week isn't
        // compared with the last one of the week before.
        hero.State<Road>().Quest = new() { weekStartDate = monday };
        Begin(hero, 1);
        return true;
    }

    /// <summary>Draws a different mission than the last one.</summary>
    void Begin(Hero hero, int round)
    {
        // The right side is worked out in full before anything is assigned, so the draw still
        // compares with the old mission id. The new round id makes commands for the previous round
        // fail in RoundOf.
        var quest = hero.State<Road>().Quest!;
        (quest.roundNo, quest.roundId, quest.roundMissionId) = (
            round,
            Guid.NewGuid(),
            PickFresh(MissionsFor(hero), mission => mission.missionId != quest.roundMissionId).missionId
        );
        (quest.isRoundAccepted, quest.roundProgressCount) = (false, 0);
    }

    /// <summary>The missions for the hero's level. If there are none, easier ones must do, or the series could not go on.</summary>
    WPDWeeklyQuestMission[] MissionsFor(Hero hero)
    {
        var level = hero.Peek<HeroSheet>().Level;
        WPDWeeklyQuestMission[] open = [.. (Data.Rows.weeklyQuestMissions ?? []).Where(mission => mission.minHeroLevel <= level)];
        // With missions for levels 1-20 and 30-40, a hero of level 50 fits neither and gets both
        // to draw from. The result is empty only if every mission starts above the hero's level.
        return Array.FindAll(open, mission => level <= mission.maxHeroLevel) is { Length: > 0 } fitting ? fitting : open;
    }

    void WeeklyQuestRoundAccept(Hero hero, WeeklyQuestRoundAcceptCommandBody command)
    {
        var quest = RoundOf(hero, command.roundId);
        Require(!quest.isRoundAccepted, 102);
        // Only from now on does ErrandsOf name the mission, so earlier kills don't count.
        quest.isRoundAccepted = true;
    }

    WeeklyQuestRoundRefreshResponseBody WeeklyQuestRoundRefresh(Hero hero, WeeklyQuestRoundRefreshCommandBody command)
    {
        var quest = RoundOf(hero, command.roundId);
        Require(!quest.isRoundAccepted, 102);
        // Payment comes before the draw, so if PayGold refuses, the round keeps its mission. The
        // round number stays, but its id changes.
        hero.Sheet.PayGold(Data.Rows.weeklyQuest.roundRefreshRequiredGold, 103);
        Begin(hero, quest.roundNo);
        return new() { gold = hero.Sheet.Gold, newRoundId = quest.roundId, newRoundMissionId = quest.roundMissionId };
    }

    WeeklyQuestRoundImmediatlyCompleteResponseBody WeeklyQuestRoundImmediatlyComplete(
        Hero hero,
        WeeklyQuestRoundImmediatlyCompleteCommandBody command
    )
    {
        Require(RoundOf(hero, command.roundId).isRoundAccepted, 102);
        // The ticket is taken while the arguments are evaluated, thus before Finish pays anything.
        return Finish(hero, TakeTickets(hero, 1)).CopyTo(new WeeklyQuestRoundImmediatlyCompleteResponseBody());
    }

    WeeklyQuestTenRoundImmediatlyCompleteResponseBody WeeklyQuestTenRoundImmediatlyComplete(
        Hero hero,
        WeeklyQuestTenRoundImmediatlyCompleteCommandBody command
    )
    {
        // Rounds left in the block, this one included: round 1 gives 10 - 0 = 10, round 7 gives 10
        // - 6 = 4 (7 to 10), and round 10 gives 1. Each costs a ticket.
        var left = Block - (RoundOf(hero, command.roundId).roundNo - 1) % Block;
        Require(VipOf(hero).vipLevel >= Data.Rows.weeklyQuest.tenRoundCompletionRequiredVipLevel, 102);
        return Finish(hero, TakeTickets(hero, left), left).CopyTo(new WeeklyQuestTenRoundImmediatlyCompleteResponseBody());
    }

    PDInventorySlot[] TakeTickets(Hero hero, int count) =>
        The<Inventory>().Take(hero, Data.Rows.weeklyQuest.roundImmediateCompletionRequiredItemId, count, 103);

    WeeklyQuestRoundMoveMissionCompleteResponseBody WeeklyQuestRoundMoveMissionComplete(
        Hero hero,
        WeeklyQuestRoundMoveMissionCompleteCommandBody command
    )
    {
        var quest = RoundOf(hero, command.roundId);
        Require(quest.isRoundAccepted && MissionOf(quest) is { type: Walk }, 102);
        var mission = MissionOf(quest)!;
        // The target takes the hero's own height, so only the horizontal distance counts. With a
        // radius of 5, up to 7 is accepted. A hero without a place matches no continent and is
        // refused.
        Require(hero.Place?.ContinentId == mission.targetContinentId
            && hero.Position.DistanceTo(new(mission.targetXPosition, hero.Position.y, mission.targetZPosition))
                <= mission.targetRadius + Tolerance,
        103
    );
        return Finish(hero, []).CopyTo(new WeeklyQuestRoundMoveMissionCompleteResponseBody());
    }

    /// <summary>
    /// Walks are left out because the client reports them. A round not yet accepted, or one whose
    /// mission has no row, yields no errand.
    /// </summary>
    protected override IEnumerable<(WPDWeeklyQuestMission, Errand)> ErrandsOf(Hero hero) =>
        hero.Peek<Road>().Quest is { isRoundAccepted: true } quest && MissionOf(quest) is { type: not Walk } mission
            ? [(mission, mission.type == Hunt ? Errand.Kill(mission.targetMonsterId) : Errand.Touch(mission.targetContinentObjectId))] : [];

    protected override void Progress(Hero hero, WPDWeeklyQuestMission mission)
    {
        var quest = hero.State<Road>().Quest!;
        // With a target of 3, the first two calls report 1 and 2, and the third finishes the
        // round. Begin then sets the count back to 0.
        if (++quest.roundProgressCount < mission.targetCount)
            Tell(
                hero,
                new SEBWeeklyQuestRoundProgressCountUpdatedEventBody
                {
                    roundId = quest.roundId,
                    roundProgressCount = quest.roundProgressCount,
                }
            );
        else
            Tell(hero, Finish(hero, []));
    }

    /// <summary>Pays for one round, or for several in a row, and leads on to the next.</summary>
    SEBWeeklyQuestRoundCompletedEventBody Finish(Hero hero, PDInventorySlot[] spent, int rounds = 1)
    {
        var (quest, sheet, gained) = (hero.State<Road>().Quest!, hero.Sheet, 0L);
        var slots = spent;
        // The quest's round number stays put until Begin below, so the bounds hold: 4 rounds from
        // 7 run through 7, 8, 9 and 10, with presents once.
        for (var round = quest.roundNo; round < quest.roundNo + rounds; round++)
        {
            // The level is read anew for each round, so a level gained on the way selects the
            // reward row of the next. A missing row leads to reward id 0.
            var reward = Data.One(Data.Rows.weeklyQuestRoundRewards, row => (row.roundNo, row.level), (round, sheet.Level));
            sheet.Gold += Data.GoldReward(reward?.goldRewardId ?? 0);
            gained += The<Growth>().Gain(hero, Data.ExpReward(reward?.expRewardId ?? 0));
            if (round % Block == 0)
                slots =
                [
                    .. slots,
                    .. The<Mails>().Hand(hero, (Data.Rows.weeklyQuestTenRoundRewards ?? []).Select(prize => prize.itemRewardId)),
                ];
            Count(hero, Deed.WeeklyQuest);
        }
        // This must precede the answer, whose next-round fields are read from the same quest
        // object. After the last round the number exceeds roundCount, so RoundOf refuses it and
        // the series rests until a new week.
        Begin(hero, quest.roundNo + rounds);
        return new()
        {
            gold = sheet.Gold,
            maxGold = sheet.MaxGold,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            changedInventorySlots = The<Inventory>().Current(hero, slots),
            nextRoundNo = quest.roundNo,
            nextRoundId = quest.roundId,
            nextRoundMissionId = quest.roundMissionId,
        };
    }

    /// <summary>The round that the player is looking at, if it is still open.</summary>
    PDHeroWeeklyQuest RoundOf(Hero hero, Guid roundId) =>
        hero.State<Road>().Quest is { } quest && quest.roundId == roundId && quest.roundNo <= Data.Rows.weeklyQuest.roundCount
            ? quest
            : throw Refuse(101);

    /// <summary>
    /// Null if the mission's row isn't in the data, which callers must expect.
    /// </summary>
    WPDWeeklyQuestMission? MissionOf(PDHeroWeeklyQuest quest) =>
        Data.One(Data.Rows.weeklyQuestMissions, row => row.missionId, quest.roundMissionId);

    /// <summary>
    /// Quest is null until Renew first succeeds for the hero.
    /// </summary>
    sealed class Road
    {
        public PDHeroWeeklyQuest? Quest;
    }
}
