/*
 * Plays through the rules of guilds with the messages a client would send: joining, ranks,
 * donations, goals, missions, the guild's island and the end of a guild. A test founds a guild
 * with Founder, adds members made by Compatriot with the two-argument Join, then sends commands
 * with Ask and compares answers, events and refusal codes. Where messages don't show or allow
 * enough, it reaches into the server's objects through Game.Run or Change. AfterRestart and After
 * return the player to go on with, so their result has to be assigned before that player asks for
 * anything again.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>A guild from its founding to its end.</summary>
public sealed class GuildTests : BraveWorld
{
    Player Founder(string name, string guild)
    {
        var player = Compatriot(name);
        player.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = guild });
        return player;
    }

    /// <summary>
    /// Puts the heroes into the same nation, number 1, and gives them money, so that neither nation
    /// nor poverty gets in the way of what a test is about.
    /// </summary>
    Player Compatriot(string name)
    {
        var player = Veteran(name);
        Change(player, hero => (hero.Sheet.NationId, hero.Sheet.OwnDia, hero.Sheet.Gold) = (1, 1000, 1_000_000));
        return player;
    }

    /// <summary>
    /// Takes the first guild in the list, so it is only good for tests with a single guild, and it
    /// throws once that guild has ended.
    /// </summary>
    static Guid GuildIdOf(Player player) => player.Ask<GuildListResponseBody>(new GuildListCommandBody()).guilds[0].id;

    /// <summary>Applies to a guild and is accepted.</summary>
    static void Join(Player player, Player master)
    {
        // The id of the application is only known from the answer to the applicant; the master
        // needs it to accept.
        var application = player.Ask<GuildApplyResponseBody>(new GuildApplyCommandBody { guildId = GuildIdOf(player) }).application;
        master.Ask<GuildApplicationAcceptResponseBody>(new GuildApplicationAcceptCommandBody { applicationId = application.id });
    }

    /// <summary>
    /// The order of the answer matters to the tests: they expect the master first.
    /// </summary>
    static PDGuildMember[] Members(Player player) =>
        player.Ask<GuildMemberTabInfoResponseBody>(new GuildMemberTabInfoCommandBody()).members;

    [Fact]
    public void Applications_survive_a_restart_and_guild_names_are_unique()
    {
        // Bo's refusals come from three different rules: a name that differs from Beacon only in
        // case (103), a name with a space (101) and a second application to the same guild (108).
        var (ayla, bo) = (Founder("Ayla", "Beacon"), Compatriot("Bo"));
        bo.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = "beacon" }, code: 103);
        bo.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = "a b" }, code: 101);
        bo.Ask<GuildApplyResponseBody>(new GuildApplyCommandBody { guildId = GuildIdOf(bo) });
        bo.Ask<GuildApplyResponseBody>(new GuildApplyCommandBody { guildId = GuildIdOf(bo) }, code: 108);
        // Only the application, not a membership, exists at this moment. Accepting it afterwards
        // by the id from the new list shows that it was stored.
        ayla = AfterRestart(ayla);
        var waiting = Assert.Single(ayla.Ask<GuildApplicationListResponseBody>(new GuildApplicationListCommandBody()).applications);
        ayla.Ask<GuildApplicationAcceptResponseBody>(new GuildApplicationAcceptCommandBody { applicationId = waiting.id });
        Assert.Equal(["Ayla", "Bo"], Members(ayla).Select(member => member.name));
        Assert.Empty(ayla.Ask<GuildApplicationListResponseBody>(new GuildApplicationListCommandBody()).applications);
    }

    /// <summary>
    /// Bo and Cai are both in Ayla's guild and nation and differ in their level, so whatever Cai
    /// doesn't hear is due to the land's required level.
    /// </summary>
    [Fact]
    public void Calls_only_reach_heroes_who_may_enter_the_land()
    {
        const int horn = 2301;
        var (ayla, bo, cai) = (Founder("Ayla", "Beacon"), Compatriot("Bo"), Compatriot("Cai"));
        Join(bo, ayla);
        Join(cai, ayla);
        var land = Data.continents.First(land => land.continentId == Ids.Continent.CandleBay);
        // One level below the limit, the highest level that must still be kept out.
        Change(cai, hero => hero.Sheet.Level = land.requiredHeroLevel - 1);
        Change(ayla, hero =>
        {
            hero.Sheet.ExploitPoint = 300; // the next gift makes her the ruler
            // Both steps are needed: Send only starts the journey, and Arrive completes it without
            // a client that has to load the land.
            Game.The<Continents>().Send(hero, land.continentId, new(0, 0, 0), 0);
            Game.The<Continents>().Arrive(hero);
        });
        ayla.Ask<NationDonateResponseBody>(new NationDonateCommandBody { entryId = 2 });
        Give(ayla, (horn, 1), (Ids.Item.NationHorn, 1));
        // The slot is looked up just before each call, since it depends on what the bag holds
        // then.
        ayla.Ask<GuildCallResponseBody>(new GuildCallCommandBody { slotIndex = SlotOf(ayla, horn) });
        ayla.Ask<NationCallResponseBody>(new NationCallCommandBody { slotIndex = SlotOf(ayla, Ids.Item.NationHorn) });
        Assert.Equal((1, 1), (bo.Heard<SEBGuildCallEventBody>().Count(), bo.Heard<SEBNationCallEventBody>().Count()));
        Assert.Equal((0, 0), (cai.Heard<SEBGuildCallEventBody>().Count(), cai.Heard<SEBNationCallEventBody>().Count()));
    }

    /// <summary>An answer that doesn't fit into one frame is none at all.</summary>
    [Fact]
    public void Where_there_are_many_guilds_the_largest_are_listed()
    {
        Game.Run(() =>
        {
            // Writes the guilds straight into the store, as founding 400 of them by message would
            // need 400 heroes. The notices alone have 400 * 100 = 40,000 characters, which makes
            // the full list far too long.
            var register = new GuildRegister(Game.Store);
            for (var i = 0; i < 400; i++)
            {
                var sheet = register.Add().Sheet;
                (sheet.Name, sheet.NationId, sheet.Notice) = ($"길길길길길{i}", 1, new('길', 100));
            }
        });
        var guilds = Founder("Ayla", "Beacon").Ask<GuildListResponseBody>(new GuildListCommandBody()).guilds;
        // Of 401 guilds 350 are listed. Beacon was added last and still comes first, so the list
        // isn't in the order of founding.
        Assert.Equal(("Beacon", 350), (guilds[0].name, guilds.Length));
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void Whoever_applies_and_is_invited_joins_without_an_answer(bool appliesFirst)
    {
        var (ayla, bo) = (Founder("Ayla", "Beacon"), Compatriot("Bo"));
        // Runs both steps in either order: true applies and then invites, false invites and then
        // applies. Nobody sends an accepting command; the second step has to complete the first.
        foreach (var applies in new[] { appliesFirst, !appliesFirst })
            if (applies)
                bo.Ask<GuildApplyResponseBody>(new GuildApplyCommandBody { guildId = GuildIdOf(bo) });
            else
                ayla.Ask<GuildInviteResponseBody>(new GuildInviteCommandBody { heroId = bo.HeroId });
        Assert.Equal("Beacon", Assert.Single(bo.Heard<SEBGuildApplicationAcceptedEventBody>()).guild.name);
        Assert.Equal(["Ayla", "Bo"], Members(ayla).Select(member => member.name));
    }

    /// <summary>
    /// The fates are also the names of the moments at which Expel may act, so a text here must
    /// match one in the body exactly. The first matches none, and Bo stays a member.
    /// </summary>
    [Theory]
    [InlineData("still a member", true)]
    [InlineData("expelled while away", false)]
    [InlineData("expelled while the island is loading", false)]
    public void Members_return_to_the_island_even_after_a_restart_of_the_server(string bosFate, bool returns)
    {
        var (ayla, bo) = (Founder("Ayla", "Beacon"), Compatriot("Bo"));
        Join(bo, ayla);
        // Going to the island takes two commands, leaving the continent and entering the
        // territory. The position from the second is what the return is measured by.
        bo.Ask<ContinentExitForGuildTerritoryEnterResponseBody>(new ContinentExitForGuildTerritoryEnterCommandBody());
        var spot = bo.Ask<GuildTerritoryEnterResponseBody>(new GuildTerritoryEnterCommandBody()).position;
        ayla = AfterRestart(ayla);
        // Called at both moments, but it acts only at the one that Bo's fate names.
        void Expel(string when)
        {
            if (bosFate == when)
                ayla.Ask<GuildMemberBanishResponseBody>(new GuildMemberBanishCommandBody { targetMemberId = bo.HeroId });
        }
        Expel("expelled while away");
        // With a token instead of two players this is the inherited Join, which connects Bo anew.
        // From here on again speaks for him, and bo only serves to find his hero.
        var again = Join(bo.Token);
        again.LogIn();
        var login = again.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = bo.HeroId });
        var island = Data.guildTerritory.locationId;
        // The login decides where to load. If he is expelled after it, the answer has already
        // named the island, so this is true for two of the three fates.
        Assert.Equal(bosFate != "expelled while away", login.initEntranceLocationId == island);
        Expel("expelled while the island is loading");
        var (code, entrance) = again.Try<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        // Expelled during loading, he is refused at the entrance with 101 and has to ask for his
        // previous continent instead. Expelled earlier, he was sent to a continent from the start
        // and enters without a refusal.
        Assert.Equal(bosFate == "expelled while the island is loading" ? 101 : 0, code);
        if (code != 0)
            again.Ask<PrevContinentEnterResponseBody>(new PrevContinentEnterCommandBody());
        // Compares both facts at once: he is either on the island or on a continent.
        Assert.Equal((returns, !returns), (HeroOf(bo).Place!.LocationId == island, HeroOf(bo).Place!.IsContinent));
        if (returns)
            Assert.Equal(spot, entrance.position);
    }

    [Fact]
    public void Ranks_determine_what_members_may_do_and_the_last_member_ends_the_guild()
    {
        var (ayla, bo, cai) = (Founder("Ayla", "Beacon"), Compatriot("Bo"), Compatriot("Cai"));
        Join(bo, ayla);
        Join(cai, ayla);
        // Grades run from 1, the master, to 4, which a new member gets. Bo still has 4 and may
        // neither banish nor appoint.
        bo.Ask<GuildMemberBanishResponseBody>(new GuildMemberBanishCommandBody { targetMemberId = cai.HeroId }, code: 103);
        bo.Ask<GuildAppointResponseBody>(new GuildAppointCommandBody { targetMemberId = cai.HeroId, targetMemberGrade = 3 }, code: 103);
        ayla.Ask<GuildAppointResponseBody>(new GuildAppointCommandBody { targetMemberId = bo.HeroId, targetMemberGrade = 2 });
        // Even with grade 2 he can't make someone master by appointment, nor banish the master.
        bo.Ask<GuildAppointResponseBody>(new GuildAppointCommandBody { targetMemberId = cai.HeroId, targetMemberGrade = 1 }, code: 104);
        bo.Ask<GuildMemberBanishResponseBody>(new GuildMemberBanishCommandBody { targetMemberId = ayla.HeroId }, code: 103);

        // A master with other members can't just leave. She has to hand over the guild first,
        // which leaves her with grade 2.
        ayla.Ask<GuildExitResponseBody>(new GuildExitCommandBody(), code: 102);
        Assert.Equal(
            2,
            ayla.Ask<GuildMasterTransferResponseBody>(new GuildMasterTransferCommandBody { targetMemberId = bo.HeroId }).memberGrade
        );
        ayla.Ask<GuildExitResponseBody>(new GuildExitCommandBody());
        // The same command that was refused above works now that Bo is the master. It also leaves
        // him as the last member.
        bo.Ask<GuildMemberBanishResponseBody>(new GuildMemberBanishCommandBody { targetMemberId = cai.HeroId });
        // She has to wait before she can join again.
        ayla.Ask<GuildApplyResponseBody>(new GuildApplyCommandBody { guildId = GuildIdOf(ayla) }, code: 107);
        // This has to come after Ayla's refused application, which reads the id of the guild from
        // the list. The restart below shows that the guild is gone from the store too.
        bo.Ask<GuildExitResponseBody>(new GuildExitCommandBody());
        Assert.Empty(bo.Ask<GuildListResponseBody>(new GuildListCommandBody()).guilds);
        Assert.Empty(AfterRestart(bo).Ask<GuildListResponseBody>(new GuildListCommandBody()).guilds);
    }

    /// <summary>
    /// An applicant and an invited hero aren't members, so Ayla is alone and may leave although she
    /// is the master. Both have to be told that their waiting is over.
    /// </summary>
    [Fact]
    public void Nobody_waits_for_a_guild_that_has_ended()
    {
        var (ayla, bo, cai) = (Founder("Ayla", "Beacon"), Compatriot("Bo"), Compatriot("Cai"));
        var open = bo.Ask<GuildApplyResponseBody>(new GuildApplyCommandBody { guildId = GuildIdOf(bo) }).application.id;
        ayla.Ask<GuildInviteResponseBody>(new GuildInviteCommandBody { heroId = cai.HeroId });
        ayla.Ask<GuildExitResponseBody>(new GuildExitCommandBody());
        // Gives the server time to send the news, which isn't part of the answer to Ayla.
        Pass(2);
        Assert.Equal(open, Assert.Single(bo.Heard<SEBGuildApplicationRefusedEventBody>()).applicationId);
        Assert.Single(cai.Heard<SEBGuildInvitationLifetimeEndedEventBody>());
    }

    /// <summary>
    /// Bo joined before Cai, but Cai has the better grade, 3 against 4. So the result shows that
    /// rank decides and not the time of joining.
    /// </summary>
    [Fact]
    public void The_next_in_rank_replaces_a_deleted_master()
    {
        var (ayla, bo, cai) = (Founder("Ayla", "Beacon"), Compatriot("Bo"), Compatriot("Cai"));
        Join(bo, ayla);
        Join(cai, ayla);
        ayla.Ask<GuildAppointResponseBody>(new GuildAppointCommandBody { targetMemberId = cai.HeroId, targetMemberGrade = 3 });
        // The hero is logged out first, since deleting happens outside the game.
        ayla.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        ayla.Ask<HeroDeleteResponseBody>(new HeroDeleteCommandBody { heroId = ayla.HeroId });
        Assert.Equal([("Cai", 1), ("Bo", 4)], Members(bo).Select(member => (member.name, member.memberGrade)));
    }

    /// <summary>
    /// Checks both sides of the limit of seven days: after 6 she is still the master, after 6 + 2 =
    /// 8 she is an ordinary member with grade 4. Only Bo is logged in again in between, so her
    /// absence isn't interrupted.
    /// </summary>
    [Fact]
    public void A_master_who_is_away_for_a_week_is_replaced()
    {
        var (ayla, bo) = (Founder("Ayla", "Beacon"), Compatriot("Bo"));
        Join(bo, ayla);
        ayla.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        bo = After(6, bo);
        Assert.Equal("Ayla", Members(bo)[0].name);
        bo = After(2, bo);
        Assert.Equal([("Bo", 1), ("Ayla", 4)], Members(bo).Select(member => (member.name, member.memberGrade)));
    }

    /// <summary>
    /// Moves the clock by whole days of 86,400 seconds and lets the game take one step, so that it
    /// notices the new time before the restart. Other players need a login of their own before they
    /// can ask again.
    /// </summary>
    Player After(int days, Player player)
    {
        Clock.Pass(days * 86400);
        Game.Step();
        return AfterRestart(player);
    }

    [Fact]
    public void Donations_pay_for_skills_and_the_laboratory_limits_their_effect()
    {
        var ayla = Founder("Ayla", "Beacon");
        // Reads the variable ayla at each call, so it still finds the right hero after the restart
        // below.
        int MaxHp() => Game.Run(() => Game.The<Growth>().MaxHpOf(HeroOf(ayla)));
        var before = MaxHp();
        ayla.Ask<GuildSkillLevelUpResponseBody>(new GuildSkillLevelUpCommandBody { skillId = 1 }, code: 103);
        // The var pattern matches whatever it gets and only gives the answer a name within the
        // expression; the default branch is there for the compiler.
        Assert.Equal(
            (100, 1000L),
            ayla.Ask<GuildDonateResponseBody>(new GuildDonateCommandBody { entryId = 3 }) is var gift
                ? (gift.contributionPoint, gift.fund)
                : default
        );
        // The skill was refused with 103 before the donation. The gift of 100 points makes the
        // difference, and the answer must show 50 more health.
        Assert.Equal(before + 50, ayla.Ask<GuildSkillLevelUpResponseBody>(new GuildSkillLevelUpCommandBody { skillId = 1 }).maxHp);
        // Higher than the hall.
        ayla.Ask<GuildBuildingLevelUpResponseBody>(new GuildBuildingLevelUpCommandBody { buildingId = 2 }, code: 105);
        // The fund of 1000 isn't enough for the hall. Only after the reward of 150 below does the
        // same command succeed, and it uses up the whole fund.
        ayla.Ask<GuildBuildingLevelUpResponseBody>(new GuildBuildingLevelUpCommandBody { buildingId = 1 }, code: 106);
        Game.Run(() => Game.The<Guilds>().Reward(HeroOf(ayla), 0, 0, 150));
        Assert.Equal(
            (2, 0L),
            ayla.Ask<GuildBuildingLevelUpResponseBody>(new GuildBuildingLevelUpCommandBody { buildingId = 1 }) is var hall
                ? (hall.level, hall.fund)
                : default
        );
        // Other features may have made the hero stronger by now. Only the bonus of the guild skill has to go with the guild.
        ayla = AfterRestart(ayla);
        // Measured again after the restart, which also shows below that the bonus of 50 was
        // loaded: leaving the guild has to take away just that much.
        var taught = MaxHp();
        ayla.Ask<GuildDailyRewardReceiveResponseBody>(new GuildDailyRewardReceiveCommandBody());
        ayla.Ask<GuildDailyRewardReceiveResponseBody>(new GuildDailyRewardReceiveCommandBody(), code: 102);
        ayla.Ask<GuildExitResponseBody>(new GuildExitCommandBody());
        Assert.Equal(taught - 50, MaxHp());
    }

    [Fact]
    public void The_weekly_goal_is_the_one_chosen_on_Monday_or_else_the_first()
    {
        var (ayla, bo) = (Founder("Ayla", "Beacon"), Compatriot("Bo"));
        Join(bo, ayla);
        // Days to the next Monday, with Sunday as 0: a Sunday gives 8 % 7 = 1, a Tuesday 6 % 7 =
        // 6. A Monday gives 0 and becomes 7, so that a new week begins in any case.
        ayla = After((8 - (int)Clock.GetLocalNow().DayOfWeek) % 7 is > 0 and var days ? days : 7, ayla);
        // 0 means that no goal has been chosen yet. The choice below is final for the week: the
        // second is refused with 102.
        Assert.Equal(0, PlanOf(ayla).weeklyObjectiveId);
        ayla.Ask<GuildWeeklyObjectiveSetResponseBody>(new GuildWeeklyObjectiveSetCommandBody { objectiveId = 1 });
        ayla.Ask<GuildWeeklyObjectiveSetResponseBody>(new GuildWeeklyObjectiveSetCommandBody { objectiveId = 2 }, code: 102);

        // Both help on Monday, and one of them again on Tuesday: three times, as the first goal demands.
        Help(ayla);
        // Ayla's second help on the same day must not count. Two members make (2, 2), one short of
        // the three needed, hence the refusal with 103.
        Help(ayla);
        Help(bo);
        ayla.Ask<GuildWeeklyObjectiveRewardReceiveResponseBody>(new GuildWeeklyObjectiveRewardReceiveCommandBody(), code: 103);
        Assert.Equal(
            (2, 2),
            PlanOf(ayla) is var monday ? (monday.dailyObjectiveCompletionMemberCount, monday.weeklyObjectiveCompletionMemberCount) : default
        );
        // A new day resets the daily count but not the weekly one: 1 today, 2 + 1 = 3 this week.
        ayla = After(1, ayla);
        Help(ayla);
        Assert.Equal(
            (1, 3),
            PlanOf(ayla) is var tuesday
                ? (tuesday.dailyObjectiveCompletionMemberCount, tuesday.weeklyObjectiveCompletionMemberCount)
                : default
        );
        var taken = ayla.Ask<GuildWeeklyObjectiveRewardReceiveResponseBody>(new GuildWeeklyObjectiveRewardReceiveCommandBody());
        Assert.Equal(PlanOf(ayla).weeklyObjectiveDate, taken.rewardReceivedDate);
        ayla.Ask<GuildWeeklyObjectiveRewardReceiveResponseBody>(new GuildWeeklyObjectiveRewardReceiveCommandBody(), code: 104);

        // From Tuesday to the next Tuesday. Nobody chose on the Monday in between, so the first
        // goal applies and its count starts at 0.
        ayla = After(7, ayla);
        Assert.Equal((1, 0), PlanOf(ayla) is var next ? (next.weeklyObjectiveId, next.weeklyObjectiveCompletionMemberCount) : default);
    }

    /// <summary>
    /// Lets the server describe the guild's goals into an empty record, without a message. The hero
    /// must be in a guild.
    /// </summary>
    PDGuild PlanOf(Player player) => Game.Run(() =>
    {
        var record = new PDGuild();
        Game.The<GuildObjectives>().Describe(Game.The<Guilds>().GuildOf(HeroOf(player))!, record);
        return record;
    });

    /// <summary>The hero does whatever the guild's goal for today is.</summary>
    void Help(Player player)
    {
        // Goes from today's content to its task and from there to the deed that counts for it.
        // Single throws if a table has no such row or several, rather than letting a test go on
        // with the wrong deed.
        var task = Game.Data.Rows.guildContents.Single(row => row.guildContentId == PlanOf(player).dailyObjectiveContentId).taskId;
        Game.Run(() =>
            Game.The<GuildObjectives>().Did(HeroOf(player), SampleWorld.DeedTable.Numbers.Single(row => row.TodayTask == task).Deed, 1)
        );
    }

    [Fact]
    public void The_only_mission_of_a_world_is_given_again()
    {
        // With one mission left, a choice that avoids the mission just completed would find
        // nothing. The next mission must therefore be the same one again.
        Data.guildMissions = [Data.guildMissions[0]];
        var (ayla, mission) = (Founder("Ayla", "Beacon"), Data.guildMissions[0]);
        GoTo(ayla, Data.guildMissionQuest.startNpcId);
        ayla.Ask<GuildMissionQuestAcceptResponseBody>(new GuildMissionQuestAcceptCommandBody());
        GoTo(ayla, mission.targetNpcId);
        ayla.Ask<GuildMissionTargetNpcInteractResponseBody>(new GuildMissionTargetNpcInteractCommandBody());
        var news = Assert.Single(ayla.Heard<SEBGuildMissionCompletedEventBody>());
        Assert.Equal((1, mission.missionId), (news.completedMissionCount, news.nextMission.missionId));
    }

    [Fact]
    public void A_mission_whose_monster_was_lost_in_a_crash_can_be_replaced()
    {
        // Only missions that summon a monster can lose it, so the others are taken out before the
        // quest is accepted.
        Data.guildMissions = [Data.guildMissions.First(mission => mission.targetSummonMonsterArrangeId > 0)];
        var ayla = Founder("Ayla", "Beacon");
        GoTo(ayla, Data.guildMissionQuest.startNpcId);
        ayla.Ask<GuildMissionQuestAcceptResponseBody>(new GuildMissionQuestAcceptCommandBody());
        FillDisk(true); // so that the server can't log her out
        ayla = AfterRestart(ayla);
        GoTo(ayla, Data.guildMissionQuest.startNpcId);
        // The quest itself is still there after the restart, so this asks for a mission only. An
        // id other than 0 shows that a new monster was summoned.
        Assert.NotEqual(0, ayla.Ask<GuildMissionAcceptResponseBody>(new GuildMissionAcceptCommandBody()).mission.monsterInstanceId);
    }

    /// <summary>
    /// Changes the position but not the place, so the hero must already be in the land of that
    /// character. An unknown id throws.
    /// </summary>
    void GoTo(Player player, int npcId) => Change(player, hero =>
    {
        var npc = Game.Data.Npc(npcId)!;
        hero.Position = new(npc.xPosition, npc.yPosition, npc.zPosition);
    });

    [Fact]
    public void Leaving_a_guild_ends_all_work_for_it()
    {
        var (ayla, bo) = (Founder("Ayla", "Beacon"), Compatriot("Bo"));
        Join(bo, ayla);
        GoTo(bo, Data.guildMissionQuest.startNpcId);
        // The quest must really be under way, or the refusals after leaving would prove little.
        // Accepting it twice is refused with 102.
        Assert.NotNull(bo.Ask<GuildMissionQuestAcceptResponseBody>(new GuildMissionQuestAcceptCommandBody()).quest.currentMission);
        bo.Ask<GuildMissionQuestAcceptResponseBody>(new GuildMissionQuestAcceptCommandBody(), code: 102);
        bo.Ask<GuildExitResponseBody>(new GuildExitCommandBody());
        // Mission, hunting quest and food warehouse each have to check the membership and refuse
        // with 101.
        bo.Ask<GuildMissionAcceptResponseBody>(new GuildMissionAcceptCommandBody(), code: 101);
        bo.Ask<GuildHuntingQuestAcceptResponseBody>(new GuildHuntingQuestAcceptCommandBody(), code: 101);
        bo.Ask<GuildFoodWarehouseInfoResponseBody>(new GuildFoodWarehouseInfoCommandBody(), code: 101);
    }

    /// <summary>He could neither go on with it nor give it up.</summary>
    [Theory]
    [InlineData("leaves"), InlineData("is banished"), InlineData("has left before the server restarts")]
    public void Whoever_loses_the_guild_can_take_the_trial_on_its_island_again_elsewhere(string how)
    {
        var (ayla, bo) = (Founder("Ayla", "Beacon"), Compatriot("Bo"));
        Join(bo, ayla);
        // Puts Bo right before the third quest: the second is marked as done, and index 2 below is
        // quest number 3.
        Change(bo, hero => (hero.State<JobChanges.Road>().No, hero.State<JobChanges.Road>().Status) = (2, 1));
        GoTo(bo, Data.jobChangeQuests[2].questNpcId);
        JobChangeQuestAcceptCommandBody Trial(int difficulty) => new() { questNo = 3, difficulty = difficulty };
        var trial = bo.Ask<JobChangeQuestAcceptResponseBody>(Trial(JobChangeFacts.OnIsland)).quest;
        // As long as he is a member, time alone must not end the trial. Without this check the
        // failure below could have another cause.
        Pass(2);
        Assert.Empty(bo.Heard<SEBJobChangeQuestFailedEventBody>());

        if (how == "is banished")
            ayla.Ask<GuildMemberBanishResponseBody>(new GuildMemberBanishCommandBody { targetMemberId = bo.HeroId });
        else
            bo.Ask<GuildExitResponseBody>(new GuildExitCommandBody());
        // Restarts before time passes, so the running server gets no chance to end the trial and
        // it has to happen after loading.
        if (how == "has left before the server restarts")
            bo = AfterRestart(bo);
        Pass(2);
        Assert.Equal(trial.instanceId, Assert.Single(bo.Heard<SEBJobChangeQuestFailedEventBody>()).instanceId);
        // The island is closed to him now (104), but the other kind of the same quest must be
        // open, which it would not be if the old trial still counted.
        bo.Ask<JobChangeQuestAcceptResponseBody>(Trial(JobChangeFacts.OnIsland), code: 104);
        bo.Ask<JobChangeQuestAcceptResponseBody>(Trial(JobChangeFacts.Alone));
    }
}
