/*
 * Plays what heroes do besides waging war, such as hunting for bounties, fishing and resting,
 * through the commands and events of a Player. Time is the main tool: Pass takes the game through
 * short spans step by step, while Clock.Pass leaps over hours without a step. A restart shows what
 * has really been saved, because the new game starts from the same folder and the same Data.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>Bounties, fishing and other pastimes, and what they give.</summary>
public sealed class PastimeTests : BraveWorld
{
    protected override Game Open() => new(Setup with { Wild = new() });

    [Fact]
    public void A_bounty_is_hunted_and_counted_and_missed_ones_are_made_up_for_the_next_day()
    {
        var player = Veteran("Ayla", level: 20);
        Give(player, (Ids.Item.BountyNotice, 6));
        var use = new BountyHunterQuestScrollUseCommandBody { slotIndex = SlotOf(player, Ids.Item.BountyNotice) };
        var quest = player.Ask<BountyHunterQuestScrollUseResponseBody>(use).quest;
        // A second notice is refused while a bounty is still open.
        player.Ask<BountyHunterQuestScrollUseResponseBody>(use, code: 101);
        var row = Data.bountyHunterQuests.First(row => row.questId == quest.questId);
        player.Ask<BountyHunterQuestCompleteResponseBody>(new BountyHunterQuestCompleteCommandBody(), code: Refusal.NotAllowed);
        var prey = Data.monsters.First(monster => monster.level >= row.targetMonsterMinLevel);
        // The kills are reported directly, with monsters that are never added to the place. There
        // are two more than the bounty asks for, and the last progress must still be targetCount.
        Change(player, hero =>
        {
            hero.Place = Game.The<Continents>().PlaceOf(row.targetContinentId, hero.Sheet.NationId);
            for (var kills = 0; kills < row.targetCount + 2; kills++)
                Game.The<BountyHunterQuests>().Killed(hero, new Monster(kills, prey, hero.Place!, default));
        });
        Assert.Equal(row.targetCount, player.Heard<SEBBountyHunterQuestUpdatedEventBody>().Last().progressCount);
        Assert.True(player.Ask<BountyHunterQuestCompleteResponseBody>(new BountyHunterQuestCompleteCommandBody()).acquiredExp > 0);
        // The pattern with var matches whatever Single returns. It only gives the event a name, so
        // that both numbers are compared in one assertion.
        Assert.Equal(
            (1, 10),
            Assert.Single(player.Heard<SEBTodayTaskUpdatedEventBody>()) is var task
                ? (task.progressCount, task.achievementDailyPoint)
                : default
        );

        // The day passes without a step, and it is the restarted game that finds a new date.
        Clock.Pass(24 * 3600);
        player = AfterRestart(player);
        // The refusal is part of the expected sequence, so CodeOf is used, which accepts any code.
        // Four requests succeed and the fifth is refused.
        Assert.Equal(
            [0, 0, 0, 0, 101],
            Enumerable
                .Range(0, 5)
                .Select(_ => player.CodeOf<RetrieveGoldResponseBody>(new RetrieveGoldCommandBody { retrievalId = 4 }))
                .ToArray()
        );
        var all = player.Ask<RetrieveDiaAllResponseBody>(new RetrieveDiaAllCommandBody());
        Assert.Equal(5, all.retrievals.Single(count => count.retrievalId == 7).count);
        Assert.InRange(all.ownDia, 1, 999);
    }

    [Fact]
    public void Bounties_are_on_monsters_that_heroes_of_that_level_can_hunt()
    {
        var player = Veteran("Ayla", level: 15);
        Give(player, (Ids.Item.BountyNotice, 5));
        for (var notice = 0; notice < 5; notice++)
        {
            var use = new BountyHunterQuestScrollUseCommandBody { slotIndex = SlotOf(player, Ids.Item.BountyNotice) };
            var quest = player.Ask<BountyHunterQuestScrollUseResponseBody>(use).quest;
            Assert.InRange(Data.bountyHunterQuests.First(row => row.questId == quest.questId).targetMonsterMinLevel, 9, 15);
            // Without this the next notice would be refused, as a bounty would still be open.
            player.Ask<BountyHunterQuestAbandonResponseBody>(new BountyHunterQuestAbandonCommandBody());
        }
    }

    /// <summary>It earns gifts. Nobody is logged out when a server crashes; here it can't save anything any more.</summary>
    [Fact]
    public void The_time_played_today_outlives_a_crash()
    {
        var player = Veteran("Ayla");
        // Stretches of 59 seconds keep each silence below the minute after which a client is
        // disconnected. Ten of them make 590 seconds of play.
        for (var minutes = 0; minutes < 10; minutes++)
        {
            Pass(59);
            player.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        }
        FillDisk(true);
        // The old game can't save anything as it closes. The new one has its own connection to the
        // database, where writing is possible again.
        Restart();
        Clock.Pass(3600);
        player = AfterRestart(player); // it has been running without him in between
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        // At most one stretch may be lost, which leaves 9 * 59 = 531 seconds. The upper bound of
        // 600 shows that the hour without the player is not counted.
        Assert.InRange(login.dailyAccessTime, 9 * 59, 10 * 60);
    }

    [Fact]
    public void Heroes_also_rest_after_a_crash()
    {
        var player = Veteran("Ayla", level: 20);
        Pass(59);
        player.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        Pass(2);
        // From here on nothing can be saved, so the start of the rest can only come from what was
        // stored during the first 61 seconds. The expected 6 * 60 = 360 is not a count of all
        // eight hours.
        FillDisk(true);
        Clock.Pass(8 * 3600);
        player = AfterRestart(player);
        Assert.Equal(6 * 60, player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }).restTime);
    }

    [Fact]
    public void Bait_lasts_for_a_few_casts_by_the_water()
    {
        var (player, friend, water) = (Veteran("Ayla", level: 10), Enter("Bo"), Data.fishingQuestSpots[0]);
        Give(player, (Ids.Item.Bait, 2));
        var use = new FishingBaitUseCommandBody { slotIndex = SlotOf(player, Ids.Item.Bait) };
        player.Ask<FishingBaitUseResponseBody>(use);
        // The first bait is still in use, so the second is refused.
        player.Ask<FishingBaitUseResponseBody>(use, code: 101);
        // The hero is not at the water yet.
        player.Ask<FishingStartResponseBody>(new FishingStartCommandBody { spotId = 1 }, code: 101);
        player.Walk(new(water.xPosition, water.yPosition, water.zPosition));
        player.Ask<FishingStartResponseBody>(new FishingStartCommandBody { spotId = 1 });
        Pass(10);
        // Ten seconds are enough for one cast, and walking away then cancels the fishing.
        player.Walk(new(water.xPosition + 5, water.yPosition, water.zPosition));
        Assert.Equal(
            (1, 1),
            (player.Heard<SEBFishingCastingCompletedEventBody>().Length, player.Heard<SEBFishingCanceledEventBody>().Length)
        );

        // No new bait is needed after the cancelled attempt, as the first one still has casts
        // left. A distance of 5 from the spot is still near enough to start.
        player.Ask<FishingStartResponseBody>(new FishingStartCommandBody { spotId = 1 });
        Pass(45);
        Assert.Equal(Data.fishingQuest.castingCount, player.Heard<SEBFishingCastingCompletedEventBody>().Last().castingCount);
        Assert.Equal(
            (2, 1, 1),
            (
                friend.Heard<SEBHeroFishingStartedEventBody>().Length,
                friend.Heard<SEBHeroFishingCanceledEventBody>().Length,
                friend.Heard<SEBHeroFishingCompletedEventBody>().Length
            )
        );
        // The same slot still holds the second bait, which is accepted now that the casts of the
        // first are used up.
        player.Ask<FishingBaitUseResponseBody>(use);
    }

    [Fact]
    public void A_new_opponent_waits_at_the_proof_of_valour_every_midnight()
    {
        var player = Veteran("Ayla");
        var before = player
            .Ask<ProofOfValorRefreshResponseBody>(new ProofOfValorRefreshCommandBody())
            .heroProofOfValorInst.bossMonsterArrangeId;
        Pass(2);
        Assert.Empty(player.Heard<SEBProofOfValorRefreshedEventBody>());
        // Twelve hours from noon lead just past midnight. The command that follows is sent before
        // the game's next step, so the game hears from the player as soon as it runs again.
        Clock.Pass(12 * 3600);
        player.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        Pass(2);
        Assert.NotEqual(before, Assert.Single(player.Heard<SEBProofOfValorRefreshedEventBody>()).heroProofOfValorInst.bossMonsterArrangeId);
    }

    [Fact]
    public void The_only_opponent_at_the_proof_of_valour_stays()
    {
        // There is no other opponent to change to. Ask expects success, so the refresh must still
        // be answered.
        Data.proofOfValorBossMonsterArranges = [Data.proofOfValorBossMonsterArranges[0]];
        var player = Veteran("Ayla");
        player.Ask<ProofOfValorRefreshResponseBody>(new ProofOfValorRefreshCommandBody());
    }

    [Fact]
    public void Disconnecting_during_a_proof_of_valour_changes_the_opponent()
    {
        var player = Veteran("Ayla");
        // Logging in again on the open connection stands for the return after a disconnection. The
        // hero also enters the world, so that the next exit starts from there.
        int OpponentAfterReturn()
        {
            var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
            player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
            return login.heroProofOfValorInstance.bossMonsterArrangeId;
        }

        var opponent = OpponentAfterReturn();
        player.Ask<ContinentExitForProofOfValorEnterResponseBody>(new ContinentExitForProofOfValorEnterCommandBody());
        Assert.Equal(opponent, OpponentAfterReturn()); // the hero was never there, so nothing was charged
        player.Ask<ContinentExitForProofOfValorEnterResponseBody>(new ContinentExitForProofOfValorEnterCommandBody());
        player.Ask<ProofOfValorEnterResponseBody>(new ProofOfValorEnterCommandBody());
        // This time the hero had entered the proof, so his return brings another opponent.
        Assert.NotEqual(opponent, OpponentAfterReturn());
    }

    [Fact]
    public void A_daily_quest_that_an_update_has_removed_makes_room_for_another()
    {
        var player = Veteran("Ayla");
        HeroDailyQuests(out var before);
        player.Ask<DailyQuestAcceptResponseBody>(new DailyQuestAcceptCommandBody { questId = before[0].id });
        // Setup hands this same Data to the restarted game, so the mission is gone while the
        // accepted quest is still stored.
        Data.dailyQuestMissions = [.. Data.dailyQuestMissions.Where(mission => mission.missionId != before[0].missionId)];
        player = AfterRestart(player);
        HeroDailyQuests(out var after);
        Assert.Equal(before.Length, after.Length);
        Assert.DoesNotContain(after, quest => quest.missionId == before[0].missionId);
        player.Walk(new(1, 0, 1)); // every step asks all quests
        Assert.Equal(1, HeroOf(player).Position.x);

        // The local function reads the variable player when it is called, so after the restart it
        // asks the new one. It also stores the place that Walk has to name.
        void HeroDailyQuests(out PDHeroDailyQuest[] quests)
        {
            quests = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }).dailyQuests;
            player.PlaceId = player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody()).placeInstanceId;
        }
    }

    [Fact]
    public void Heroes_who_hunt_automatically_are_safe_at_the_safe_hours()
    {
        (Data.safeTimeEvent.requiredAutoDuration, Data.safeTimeEvent.startTime, Data.safeTimeEvent.endTime) = (
            10,
            12 * 3600,
            12 * 3600 + 20
        );
        // The clock starts at noon and entering takes no time, so the safe hours are the first 20
        // seconds. After 8 seconds the required 10 are not reached, after 12 they are, and after
        // 22 the safe hours are over.
        var (player, friend) = (Enter("Ayla"), Enter("Bo"));
        player.Tell(new CEBAutoHuntStartEventBody());
        Pass(8);
        Assert.Empty(friend.Heard<SEBHeroSafeModeStartedEventBody>());
        Pass(4);
        Assert.Single(friend.Heard<SEBHeroSafeModeStartedEventBody>());
        Pass(10);
        Assert.Single(friend.Heard<SEBHeroSafeModeEndedEventBody>());
    }
}
