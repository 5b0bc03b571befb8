/*
 * Plays the daily quest board and the weekly quest through client commands and checks the answers,
 * the gold and the refusal codes. A test takes a veteran from the shared world, reads the current
 * quests through LogIn, and then sends accept, refresh, complete or abandon commands in an order
 * that matters, because the outcome of one step is the starting point of the next. Moving Clock
 * stands for waiting, so that hours, a day or a week go by at once. A code passed to Ask is the
 * refusal which that command must get.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>What the daily board and the weekly quest allow, and what they cost.</summary>
public sealed class ErrandTests : BraveWorld
{
    /// <summary>
    /// With an empty list of herds no wild monsters take part while the tests let hours and days go
    /// by.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    /// <summary>
    /// Both requests are needed: the first answer carries the quests, the second puts the hero into
    /// the world and yields the PlaceId. The tests call this again whenever they need the board as
    /// it is now, because quest ids change when quests are replaced.
    /// </summary>
    static HeroLoginResponseBody LogIn(Player player)
    {
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        player.PlaceId = player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody()).placeInstanceId;
        return login;
    }

    /// <summary>
    /// One long story about a single hero, in which the count of accepted quests runs on from the
    /// first step to the last. Adding or removing an accept anywhere shifts the point at which the
    /// daily limit is reached.
    /// </summary>
    [Fact]
    public void The_daily_board_is_always_full_and_waiting_lowers_the_price()
    {
        var player = Veteran("Ayla", level: 20);
        var quests = LogIn(player).dailyQuests;
        Assert.Equal((3, 3), (quests.Length, quests.Select(quest => quest.missionId).Distinct().Count()));
        var first = new DailyQuestAcceptCommandBody { questId = quests[0].id };
        // Order decides the code: a quest not yet accepted can't be completed (101), the same
        // quest accepted but unfinished gives 102, and accepting it twice gives 101.
        player.Ask<DailyQuestCompleteResponseBody>(new DailyQuestCompleteCommandBody { questId = quests[0].id }, code: 101);
        Assert.Equal(1, player.Ask<DailyQuestAcceptResponseBody>(first).dailyQuestAcceptionCount);
        player.Ask<DailyQuestAcceptResponseBody>(first, code: 101);
        player.Ask<DailyQuestCompleteResponseBody>(new DailyQuestCompleteCommandBody { questId = quests[0].id }, code: 102);

        // Two refreshes are free, then they cost gold. Accepted quests stay.
        var gold = HeroOf(player).Sheet.Gold;
        var others = Enumerable
            .Range(0, 3)
            .Select(_ => player.Ask<DailyQuestRefreshResponseBody>(new DailyQuestRefreshCommandBody()))
            .ToArray();
        // Slot 0 holds the accepted quest, so a refresh replaces just the slots 1 and 2.
        Assert.All(others, answer => Assert.Equal([1, 2], answer.addedDailyQuests.Select(quest => quest.slotIndex)));
        // Of the three refreshes only the third is paid, so the price is subtracted once, and the
        // count of free ones stays at 2.
        Assert.Equal((2, gold - Data.dailyQuest.refreshRequiredGold), (others[2].dailyQuestFreeRefreshCount, others[2].gold));

        // After half of the time it costs half of the price.
        var grade = Data.dailyQuestGrades.First(row =>
            row.grade == Data.dailyQuestMissions.First(mission => mission.missionId == quests[0].missionId).grade
        );
        // The required time is in minutes, so 30 seconds for each of them make one half: 60
        // minutes would give 1800 seconds.
        Clock.Pass(grade.autoCompletionRequiredTime * 30 + 1); // the minute that has begun counts
        var paid =
            others[2].gold
            - player
                .Ask<DailyQuestMissionImmediatlyCompleteResponseBody>(
                    new DailyQuestMissionImmediatlyCompleteCommandBody { questId = quests[0].id }
                )
                .gold;
        Assert.Equal(grade.immediateCompletionRequiredGold / 2, paid);
        var done = player.Ask<DailyQuestCompleteResponseBody>(new DailyQuestCompleteCommandBody { questId = quests[0].id });
        // The successor takes over the slot of the completed quest, here 0, and has to be accepted
        // anew.
        Assert.Equal((0, grade.rewardVipPoint, false), (done.addedDailyQuest.slotIndex, done.vipPoint, done.addedDailyQuest.isAccepted));
        Assert.True(done.acquiredExp > 0 && done.changedInventorySlot.Length > 0);

        player.Ask<DailyQuestAcceptResponseBody>(new DailyQuestAcceptCommandBody { questId = done.addedDailyQuest.id });
        // Waiting alone finishes a quest, without payment, and the time of acceptance must outlive
        // the restart for this to work.
        Clock.Pass(100 * 60);
        player = AfterRestart(player);
        player.Ask<DailyQuestCompleteResponseBody>(new DailyQuestCompleteCommandBody { questId = done.addedDailyQuest.id });

        // Two quests have been accepted so far, hence the start at 2. Abandoning gives no
        // acceptance back: with a playCount of 5 the loop runs for 2, 3 and 4, and then the day is
        // used up.
        for (var taken = 2; taken < Data.dailyQuest.playCount; taken++)
        {
            var next = LogIn(player).dailyQuests.First(quest => !quest.isAccepted).id;
            player.Ask<DailyQuestAcceptResponseBody>(new DailyQuestAcceptCommandBody { questId = next });
            player.Ask<DailyQuestAbandonResponseBody>(new DailyQuestAbandonCommandBody { questId = next });
        }
        var more = new DailyQuestAcceptCommandBody { questId = LogIn(player).dailyQuests[0].id };
        player.Ask<DailyQuestAcceptResponseBody>(more, code: 101);
        player.Ask<DailyQuestRefreshResponseBody>(new DailyQuestRefreshCommandBody(), code: 101);
        // A day later the very quest that was refused can be accepted, so the limit is counted by
        // day.
        Clock.Pass(24 * 3600);
        player.Ask<DailyQuestAcceptResponseBody>(more);
    }

    [Fact]
    public void A_legendary_daily_quest_can_come_up_while_others_are_accepted()
    {
        // The gold pays for the refreshes beyond the free ones, of which there may be hundreds.
        var player = Veteran("Ayla", level: Data.dailyQuest.requiredHeroLevel, gold: 10_000_000);
        var offered = LogIn(player).dailyQuests;
        for (var accepted = 0; accepted < Data.dailyQuest.slotCount; accepted++)
        {
            for (var draws = 0; !Array.Exists(offered, IsLegendary); draws++)
            {
                // Draws are random, so this bound turns an endless search into a failed test.
                Assert.InRange(draws, 0, 2000);
                offered = player.Ask<DailyQuestRefreshResponseBody>(new DailyQuestRefreshCommandBody()).addedDailyQuests;
            }
            var best = Array.Find(offered, IsLegendary)!;
            player.Ask<DailyQuestAcceptResponseBody>(new DailyQuestAcceptCommandBody { questId = best.id });
            // One draw may bring several legendary quests. The rest of the offer is kept, so that
            // the next round can take one from it before it refreshes again.
            offered = [.. offered.Where(quest => quest != best)];
        }

        // Grades count from 1, so the highest grade equals the number of grades.
        bool IsLegendary(PDHeroDailyQuest quest) =>
            Data.dailyQuestMissions.First(mission => mission.missionId == quest.missionId).grade == Data.dailyQuestGrades.Length;
    }

    [Fact]
    public void Heroes_for_whom_there_are_no_missions_can_play_all_the_same()
    {
        var player = Veteran("Ayla", level: 20);
        // Kept aside because the tables are emptied next, and the second half of the test needs
        // the weekly missions again.
        var missions = Data.weeklyQuestMissions;
        (Data.dailyQuestMissions, Data.weeklyQuestMissions) = ([], []);
        var login = LogIn(player);
        Assert.Equal((0, null), (login.dailyQuests.Length, login.weeklyQuest));

        // Those who have outgrown all missions get the easier ones.
        Data.weeklyQuestMissions = missions;
        // The hero is at level 20, so a maximum of 19 puts it above the range of all the missions.
        Array.ForEach(missions, mission => mission.maxHeroLevel = 19);
        Assert.Equal(1, LogIn(player).weeklyQuest.roundNo);
    }

    [Fact]
    public void The_weekly_quest_has_ten_rounds_and_the_tenth_pays_more()
    {
        // Veterans own 1,000,000 gold unless told otherwise, which the check after the refresh
        // relies on.
        var player = Veteran("Ayla", level: 20);
        Give(player, (WeeklyQuestFacts.Ticket, 12));
        var round = LogIn(player).weeklyQuest;
        player.Ask<WeeklyQuestRoundImmediatlyCompleteResponseBody>(
            new WeeklyQuestRoundImmediatlyCompleteCommandBody { roundId = round.roundId },
            code: 102
        );
        // A refresh draws a different mission and also gives the round a new id, which is why the
        // old id is refused with 101 afterwards.
        var other = player.Ask<WeeklyQuestRoundRefreshResponseBody>(new WeeklyQuestRoundRefreshCommandBody { roundId = round.roundId });
        Assert.NotEqual(round.roundMissionId, other.newRoundMissionId);
        Assert.Equal(1_000_000 - Data.weeklyQuest.roundRefreshRequiredGold, other.gold);
        player.Ask<WeeklyQuestRoundAcceptResponseBody>(new WeeklyQuestRoundAcceptCommandBody { roundId = round.roundId }, code: 101);
        player.Ask<WeeklyQuestRoundAcceptResponseBody>(new WeeklyQuestRoundAcceptCommandBody { roundId = other.newRoundId });
        var second = player.Ask<WeeklyQuestRoundImmediatlyCompleteResponseBody>(
            new WeeklyQuestRoundImmediatlyCompleteCommandBody { roundId = other.newRoundId }
        );
        Assert.Equal(2, second.nextRoundNo);

        var all = new WeeklyQuestTenRoundImmediatlyCompleteCommandBody { roundId = second.nextRoundId };
        player.Ask<WeeklyQuestTenRoundImmediatlyCompleteResponseBody>(all, code: 102);
        // The VIP points make the difference between the refusal with 102 and the success of the
        // same command.
        Change(player, hero => hero.Sheet.VipPoint = 100);
        var end = player.Ask<WeeklyQuestTenRoundImmediatlyCompleteResponseBody>(all);
        Assert.Equal(11, end.nextRoundNo);
        // Rounds 2 to 10 are completed at once. Eight of them pay what the first one paid and the
        // tenth pays one and a half times that, 8 + 1.5 = 9.5. The tolerance of 5 absorbs
        // rounding.
        Assert.Equal((long)(9.5 * (second.gold - other.gold)), end.gold - second.gold, 5.0);
        // At one ticket a round, 1 + 9 of the 12 are spent and 2 remain. The other 2 come on top.
        Assert.Equal(2 + 2, CountOf(player, WeeklyQuestFacts.Ticket));
        player.Ask<WeeklyQuestRoundAcceptResponseBody>(new WeeklyQuestRoundAcceptCommandBody { roundId = end.nextRoundId }, code: 101);

        Clock.Pass(7 * 24 * 3600);
        // The clock alone changes nothing for a player who is online. The game has to run for a
        // moment before it announces the new quest.
        Pass(1);
        Assert.Equal(1, player.Heard<SEBWeeklyQuestCreatedEventBody>().Last().quest.roundNo);
    }
}
