/*
 * Checks what heroes do together and what the others hear of it: parties, searches for a dungeon,
 * shared kills, chat, offices, merit and rankings. The tests bring players into the world with
 * Enter or Veteran, make requests with Ask, and read with Heard the events that have reached a
 * client. Heard takes away what it returns, so a check sees only what came since the last one, and
 * a bare call clears the list. Pass lets time go by for whatever expires or is sent later. A code
 * in a request is the refusal that the test expects.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>Heroes among each other: parties, chat, rankings and the offices of a nation.</summary>
public sealed class CompanyTests : BraveWorld
{
    /// <summary>
    /// The types of chat messages. World uses up a Speaker, Party needs a party and Whisper a
    /// target.
    /// </summary>
    const int Nation = 1, World = 3, Party = 4, Whisper = 6;

    [Fact]
    public void Two_heroes_form_a_party_and_can_still_chat_after_one_of_them_reconnects()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        Assert.Equal(
            "Bo",
            Assert.Single(ayla.Ask<PartySurroundingHeroListResponseBody>(new PartySurroundingHeroListCommandBody()).heroes).name
        );
        ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        // Serves as a probe for whether they are in one party: Bo is in the world all the time,
        // but a stranger is told that he isn't logged in.
        bool IsToldWhereHeIs() => ayla.Ask<HeroPositionResponseBody>(new HeroPositionCommandBody { heroId = bo.HeroId }).isLoggedIn;
        Assert.False(IsToldWhereHeIs());
        Form(ayla, bo);
        Assert.True(IsToldWhereHeIs());
        Assert.Equal(bo.HeroId, Assert.Single(ayla.Heard<SEBPartyMemberEnterEventBody>()).member.id);
        Assert.Equal(["hello", "hello"], Say(ayla, Party, "hello", ayla, bo));

        bo.Channel.Dispose();
        Pass(2);
        // The list may hold several updates, some from before he left, so it is enough that one of
        // them shows him as gone.
        Assert.Contains(ayla.Heard<SEBPartyMembersUpdatedEventBody>(), news =>
            news.members.Any(member => member.id == bo.HeroId && !member.isLoggedIn)
        );
        bo = Back(bo);
        // The login itself has to bring the party, since his new client knows nothing of it.
        Assert.Equal(2, bo.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = bo.HeroId }).party.members.Length);
        Assert.Equal(["back", "back"], Say(bo, Party, "back", ayla, bo));

        // The party survives a restart, but a member who stays away is removed.
        ayla = AfterRestart(ayla);
        // Bo doesn't come back after this restart. After 50 seconds he must still be a member, and
        // after another 6 * 50 = 300 he must be out.
        Pass(50);
        Assert.Equal(2, ayla.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = ayla.HeroId }).party.members.Length);
        for (var minute = 0; minute < 6; minute++)
        {
            Pass(50);
            // Ayla makes a request in each round, as only Bo is meant to stay away.
            ayla.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        }
        Assert.Equal(bo.HeroId, Assert.Single(ayla.Heard<SEBPartyMemberExitEventBody>()).memberId);
    }

    [Theory, InlineData("a level with wings"), InlineData("a quest for a mount")]
    public void A_friend_hears_how_tough_a_hero_has_become_with(string what)
    {
        // One level below the wings, so that the next level brings them. The hero is kept from
        // inside the change, to be compared with the news at the end.
        var (ayla, bo, hero) = (Veteran("Ayla", Data.gameConfig.wingOpenRequiredHeroLevel - 1), Veteran("Bo"), null as Hero);
        // Exactly the experience that this level needs, so she rises by one level.
        if (what == "a level with wings")
            Change(ayla, one => Game.The<Growth>().GainInBattle(hero = one, Game.Data.Level(one.Sheet.Level)!.nextLevelUpExp));
        else
        {
            // Takes the first quest that rewards a mount and fulfils what its completion asks for:
            // it is the current one, its count is reached, and the hero stands beside the right
            // person.
            var quest = Game.Data.MainQuest(Data.mainQuestRewards.First(reward => reward.mountId > 0).mainQuestNo)!;
            var npc = Game.Data.Npc(quest.completionNpcId)!;
            Change(ayla, one =>
            {
                (one.State<MainQuests.Story>().No, one.State<MainQuests.Story>().Progress) = (quest.mainQuestNo, quest.targetCount);
                (hero = one).Position = new(npc.xPosition, npc.yPosition, npc.zPosition);
            });
            ayla.Ask<MainQuestCompleteResponseBody>(new MainQuestCompleteCommandBody { mainQuestNo = quest.mainQuestNo });
        }
        // Several messages may report her health, and Bo's client ends up with what the last one
        // says. Anything else becomes (0, 0) and is skipped, and Last throws if nothing is left.
        var told = bo.Heard<Body>().Select(news => news switch
        {
            SEBHeroLevelUpEventBody risen => (risen.maxHp, risen.hp),
            SEBHeroMaxHpChangedEventBody changed => (changed.maxHp, changed.hp),
            _ => default,
        }).Last(one => one != default);
        // Growth works out the maximum afresh, so the test fails if the news went out before the
        // wings or the mount were counted.
        Assert.Equal((Game.Run(() => Game.The<Growth>().MaxHpOf(hero!)), hero!.Sheet.Hp), told);
    }

    /// <summary>Whoever sees a friend vanish in a gate wants to follow at once.</summary>
    [Fact]
    public void A_party_hears_where_a_member_is_going_while_his_client_loads_the_next_land()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        Form(ayla, bo);
        // Only begins the journey. Bo arrives with his PortalExit below, and until then his client
        // is loading.
        Change(bo, hero => Game.The<Continents>().Send(hero, Ids.Continent.CandleBay, new(3, 0, 4), 0));
        (bool, int, float, float) Whereabouts()
        {
            var answer = ayla.Ask<HeroPositionResponseBody>(new HeroPositionCommandBody { heroId = bo.HeroId });
            return (answer.isLoggedIn, answer.locationId, answer.position.x, answer.position.z);
        }
        // Already the destination, (3, 0, 4), although he hasn't arrived. The arrival must not
        // change the answer.
        Assert.Equal((true, Ids.Continent.CandleBay, 3, 4), Whereabouts());
        bo.Ask<PortalExitResponseBody>(new PortalExitCommandBody());
        Assert.Equal((true, Ids.Continent.CandleBay, 3, 4), Whereabouts());
    }

    [Fact]
    public void A_party_has_one_master_at_a_time()
    {
        var (ayla, bo, cai) = (Enter("Ayla"), Enter("Bo"), Enter("Cai"));
        ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        Form(ayla, bo);
        var party = Assert.Single(cai.Ask<PartySurroundingPartyListResponseBody>(new PartySurroundingPartyListCommandBody()).parties);
        var application = cai.Ask<PartyApplyResponseBody>(new PartyApplyCommandBody { partyId = party.id }).app;
        // A second application to the same party is refused while the first is open.
        cai.Ask<PartyApplyResponseBody>(new PartyApplyCommandBody { partyId = party.id }, code: 104);
        // Bo is a member but not the master, so he can't let anybody in. The refusal must leave
        // the application open for Ayla.
        bo.Ask<PartyApplicationAcceptResponseBody>(new PartyApplicationAcceptCommandBody { applicationNo = application.no }, code: 102);
        ayla.Ask<PartyApplicationAcceptResponseBody>(new PartyApplicationAcceptCommandBody { applicationNo = application.no });
        Assert.Equal(3, Assert.Single(cai.Heard<SEBPartyApplicationAcceptedEventBody>()).party.members.Length);

        // Calling the party is for the master too, and not twice in a row.
        bo.Ask<PartyCallResponseBody>(new PartyCallCommandBody(), code: 102);
        ayla.Ask<PartyCallResponseBody>(new PartyCallCommandBody());
        ayla.Ask<PartyCallResponseBody>(new PartyCallCommandBody(), code: 103);
        Assert.Equal(Ids.Continent.Brookhollow, Assert.Single(cai.Heard<SEBPartyCallEventBody>()).continentId);

        // When the master leaves, the party goes on under Bo. That he can banish Cai and disband
        // the party shows that he has the rights as well as the title.
        ayla.Ask<PartyExitResponseBody>(new PartyExitCommandBody());
        Assert.Equal(bo.HeroId, Assert.Single(cai.Heard<SEBPartyMasterChangedEventBody>()).masterId);
        bo.Ask<PartyMemberBanishResponseBody>(new PartyMemberBanishCommandBody { targetMemberId = cai.HeroId });
        Assert.Single(cai.Heard<SEBPartyBanishedEventBody>());
        bo.Ask<PartyDisbandResponseBody>(new PartyDisbandCommandBody());
        // With the party gone, there is nothing left to leave.
        bo.Ask<PartyExitResponseBody>(new PartyExitCommandBody(), code: 101);
    }

    [Theory]
    [InlineData(false, false), InlineData(false, true), InlineData(true, false), InlineData(true, true)]
    public void Heroes_who_ask_each_other_form_a_party_without_an_answer(bool firstApplies, bool secondApplies)
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        // Each of them already leads a party of one, so one party has to give way when they agree.
        var parties = new[] { ayla, bo }.ToDictionary(
            player => player,
            player => player.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody()).party.id
        );
        Approach(ayla, bo, firstApplies);
        Approach(bo, ayla, secondApplies);
        // The second request decides who moves. If Bo applies, he joins Ayla's party, and if he
        // invites her, she joins his. What the first request was makes no difference.
        var joined = secondApplies ? bo : ayla;
        // The one who moves hears of an accepted application in all four cases, even if both have
        // sent invitations.
        Assert.Equal(2, Assert.Single(joined.Heard<SEBPartyApplicationAcceptedEventBody>()).party.members.Length);
        Assert.Equal(["hello", "hello"], Say(ayla, Party, "hello", ayla, bo));

        void Approach(Player player, Player other, bool applies)
        {
            if (applies)
                player.Ask<PartyApplyResponseBody>(new PartyApplyCommandBody { partyId = parties[other] });
            else
                player.Ask<PartyInviteResponseBody>(new PartyInviteCommandBody { targetHeroId = other.HeroId });
        }
    }

    /// <summary>Friends who have agreed on a dungeon press the button at the same time, before either sees the other's search.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_leader_and_a_member_who_search_at_the_same_time_enter_together(bool leaderFirst)
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        Form(ayla, bo);
        // Only Ayla searches for the party; Bo presses the button for himself. Both orders are
        // tried, as neither search may push the other out.
        foreach (var player in leaderFirst ? new[] { ayla, bo } : [bo, ayla])
            player.Ask<SoulCoveterMatchingStartResponseBody>(
                new SoulCoveterMatchingStartCommandBody { isPartyEntrance = player == ayla, difficulty = 1 }
            );
        Pass(30);
        // Select is lazy: the requests to enter go out when Assert.Single runs through the places.
        // They may be run through only once, or both players would ask to enter again.
        var places = new[] { ayla, bo }.Select(player =>
            player.Ask<SoulCoveterEnterResponseBody>(new SoulCoveterEnterCommandBody()).placeInstanceId
        );
        Assert.Single(places.Distinct());
        Assert.Empty(new[] { ayla, bo }.SelectMany(player => player.Heard<SEBSoulCoveterMatchingRoomBanishedEventBody>()));
    }

    /// <summary>The steps before the portal are reported while its answer is still on the way.</summary>
    [Fact]
    public void Companions_see_a_hero_where_a_portal_or_a_revival_has_put_it()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        foreach (var player in new[] { ayla, bo })
            player.Ask<RuinsReclaimMatchingStartResponseBody>(new RuinsReclaimMatchingStartCommandBody());
        Pass(30);
        // The place is kept in the player because reports of movement have to name it.
        foreach (var player in new[] { ayla, bo })
            player.PlaceId = player.Ask<RuinsReclaimEnterResponseBody>(new RuinsReclaimEnterCommandBody()).placeInstanceId;
        Pass(10);
        var portal = Data.ruinsReclaimPortals[0];
        var door = new PDVector3(portal.xPosition, portal.yPosition, portal.zPosition);
        // Reports a position without waiting for anything, as a client does that hasn't yet
        // received the answer about its new place.
        void Report(PDVector3 at) =>
            ayla.Tell(new CEBMoveEventBody { heroId = ayla.HeroId, placeInstanceId = ayla.PlaceId, position = at });
        ayla.Walk(door);
        // Clears the steps to the portal, so that the next check sees only what follows it.
        bo.Heard<SEBHeroMoveEventBody>();
        var exit = ayla.Ask<RuinsReclaimPortalEnterResponseBody>(new RuinsReclaimPortalEnterCommandBody { portalId = 1 }).position;
        Report(door);
        // The late report names the side of the portal that she has left. If it were passed on, Bo
        // would see her jump back.
        Assert.Empty(bo.Heard<SEBHeroMoveEventBody>());
        // Once she walks from the exit, her reports count again.
        ayla.Walk(exit);
        Assert.Equal(exit, Assert.Single(bo.Heard<SEBHeroMoveEventBody>()).position);

        // Her last report is ahead of the clock, and she falls on the way there.
        Report(exit with { x = exit.x + 100 });
        Change(ayla, hero => hero.Sheet.Hp = 0);
        Pass(20);
        var up = ayla.Ask<RuinsReclaimReviveResponseBody>(new RuinsReclaimReviveCommandBody()).position;
        // Makes sure that the revival has moved her, as the checks after it would prove little
        // otherwise.
        Assert.NotEqual(exit, up);
        Assert.Equal(up, Assert.Single(bo.Heard<SEBHeroRevivedEventBody>()).position);
        // The report from before her fall pointed 100 further on. Time passes to show that it no
        // longer pulls her away from where she got up.
        Pass(3);
        Assert.Equal(up, HeroOf(ayla).Position);
        ayla.Walk(exit);
        // Walking may be reported in several steps, so only the last one has to be the goal.
        Assert.Equal(exit, bo.Heard<SEBHeroMoveEventBody>()[^1].position);
    }

    /// <summary>Strangers who fight side by side, as in a dungeon for which they searched alone, don't compete for the last blow.</summary>
    [Theory]
    [InlineData(true, false), InlineData(false, false), InlineData(false, true)]
    public void Everybody_who_helps_to_kill_a_monster_has_killed_it(bool inParty, bool byChampion)
    {
        // Five parts: Ayla and Bo fight to the end, Cai only watches, Dana strikes and leaves the
        // land, and Eli strikes and goes 100 away.
        var (ayla, bo, watcher, deserter, passerBy) = (Veteran("Ayla"), Veteran("Bo"), Veteran("Cai"), Veteran("Dana"), Veteran("Eli"));
        if (inParty)
        {
            ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
            Form(ayla, bo);
        }
        // Placed where Ayla stands, under an id that the tests choose themselves.
        var monster = Game.Run(() =>
        {
            var (place, tyrant) = (HeroOf(ayla).Place!, Game.Data.Monster(Ids.Monster.OldTyrant)!);
            return place.Monsters[500] = new(500, tyrant, place, HeroOf(ayla).Position);
        });
        deserter.Hit(500, skillId: 1);
        Change(deserter, hero => Game.The<Continents>().Send(hero, Ids.Continent.CandleBay, default, 0));
        passerBy.Hit(500, skillId: 1);
        Change(passerBy, hero => hero.Position = hero.Position with { x = hero.Position.x + 100 });
        ayla.Hit(500, skillId: 1);
        bo.Hit(500, skillId: 1);
        // After four blows the monster must be hurt but alive, or the kill would have come before
        // the part that is tested.
        Assert.InRange(monster.Hp, 1, monster.MaxHp - 1);
        // The next blow kills, whatever its strength.
        monster.Hp = 1;
        // Without a hero as the source, no player strikes the last blow, and those who have helped
        // must still get the kill.
        if (byChampion)
            Game.Run(() => Game.The<Monsters>().Hurt(monster, null, 1));
        else
            bo.Hit(500, skillId: 1);
        // The kill counts once each for Ayla and Bo, in a party or not. One earlier blow isn't
        // enough for those who are gone or far away at the end.
        Assert.Equal(
            [1, 1, 0, 0, 0],
            new[] { ayla, bo, watcher, deserter, passerBy }.Select(player =>
                player.Heard<SEBAccMonsterKillCountUpdatedEventBody>().Length
            )
        );
    }

    /// <summary>Both have helped to kill every monster, but only one of them can get the prize for it.</summary>
    [Fact]
    public void The_ruins_thank_the_hero_who_has_brought_down_most_monsters()
    {
        var players = new[] { Veteran("Ayla"), Veteran("Bo") };
        Data.ruinsReclaimSteps[1].type = Data.ruinsReclaimSteps[0].type; // no chests, just a walk
        Array.ForEach(players, player =>
            player.Ask<RuinsReclaimMatchingStartResponseBody>(new RuinsReclaimMatchingStartCommandBody())
        );
        Pass(30);
        Array.ForEach(players, player => player.Ask<RuinsReclaimEnterResponseBody>(new RuinsReclaimEnterCommandBody()));
        SEBRuinsReclaimClearEventBody[] ends = [];
        // Plays one second per turn until the end is announced. After 60 turns it gives up, and
        // Assert.Single fails on the empty list.
        for (var seconds = 0; seconds < 60 && ends.Length == 0; seconds++)
        {
            Game.Run(() =>
            {
                var (ayla, bo) = (HeroOf(players[0]), HeroOf(players[1]));
                // Visits both goals in each turn, so it doesn't matter which of the two steps is
                // under way.
                foreach (var goal in Data.ruinsReclaimSteps[..2])
                {
                    ayla.Position = new(goal.targetXPosition, goal.targetYPosition, goal.targetZPosition);
                    Game.The<RuinsReclaim>().Moved(ayla);
                }
                // A copy, since kills change the collection while the loop runs.
                foreach (var monster in ayla.Place!.Monsters.Values.ToArray())
                {
                    // Ayla scratches each monster first, and Bo takes whatever health is left
                    // then. Both have helped, but the last blow is his.
                    Game.The<Monsters>().Hurt(monster, ayla, 1);
                    Game.The<Monsters>().Hurt(monster, bo, monster.Hp);
                }
            });
            Pass(1);
            ends = players[0].Heard<SEBRuinsReclaimClearEventBody>();
        }
        Assert.Equal("Bo", Assert.Single(ends).monsterTerminatorHeroName);
    }

    [Fact]
    public void A_leader_starts_no_search_for_a_party_that_cant_come()
    {
        var ayla = Veteran("Ayla");
        ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        // Enter gives no level, unlike Veteran, so Bo isn't ready for this dungeon.
        Form(ayla, Enter("Bo")); // a beginner
        // Refused at the start, although Ayla herself could go: the whole party has to qualify.
        ayla.Ask<SoulCoveterMatchingStartResponseBody>(
            new SoulCoveterMatchingStartCommandBody { isPartyEntrance = true, difficulty = 1 },
            code: 102
        );
    }

    [Fact]
    public void Joining_a_party_ends_open_applications_to_others()
    {
        var (ayla, bo, cai) = (Enter("Ayla"), Enter("Bo"), Enter("Cai"));
        var party = ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody()).party;
        bo.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        // Cai asks to join Ayla's party and then accepts Bo's invitation, which leaves the
        // application without a purpose.
        var application = cai.Ask<PartyApplyResponseBody>(new PartyApplyCommandBody { partyId = party.id }).app;
        Form(bo, cai);
        // The end of the application is announced a moment later, not in the answer to Cai.
        Pass(1.1);
        Assert.Equal(application.no, Assert.Single(ayla.Heard<SEBPartyApplicationLifetimeEndedEventBody>()).applicationNo);
    }

    [Fact]
    public void A_party_whose_master_was_deleted_is_no_longer_listed()
    {
        var (ayla, bo, cai) = (Enter("Ayla"), Enter("Bo"), Enter("Cai"));
        ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        Form(ayla, bo);
        // The hero leaves the world before it is deleted.
        ayla.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        ayla.Ask<HeroDeleteResponseBody>(new HeroDeleteCommandBody { heroId = ayla.HeroId });
        // For a moment the party has no master who could be shown, so the list must leave it out
        // and not fail.
        Assert.Empty(cai.Ask<PartySurroundingPartyListResponseBody>(new PartySurroundingPartyListCommandBody()).parties);
        Pass(6);
        // A few seconds later Bo has taken over, and the party is back in the list.
        Assert.Equal(
            bo.HeroId,
            Assert.Single(cai.Ask<PartySurroundingPartyListResponseBody>(new PartySurroundingPartyListCommandBody()).parties).master.id
        );
    }

    [Fact]
    public void An_unanswered_invitation_expires_on_both_sides()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        var invitation = ayla.Ask<PartyInviteResponseBody>(new PartyInviteCommandBody { targetHeroId = bo.HeroId }).invitation;
        // The invitation has run out by now. Both sides have to hear it, as both clients show it.
        Pass(31);
        Assert.Equal(
            (1, 1),
            (ayla.Heard<SEBPartyInvitationLifetimeEndedEventBody>().Length, bo.Heard<SEBPartyInvitationLifetimeEndedEventBody>().Length)
        );
        // Accepting too late is refused, even if the client still offers it.
        bo.Ask<PartyInvitationAcceptResponseBody>(new PartyInvitationAcceptCommandBody { invitationNo = invitation.no }, code: 102);
    }

    [Fact]
    public void A_hero_who_was_offline_can_be_invited_again()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        ayla.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = "Lamps" });
        Invite();
        // A new player object with an empty list, so the counts below leave out the first
        // invitations.
        bo = Back(bo);
        Pass(1.1);
        // Must not be refused because of the first pair, which nobody has answered.
        Invite();
        Assert.Equal(
            (1, 1),
            (bo.Heard<SEBPartyInvitationArrivedEventBody>().Length, bo.Heard<SEBGuildInvitationArrivedEventBody>().Length)
        );

        void Invite()
        {
            ayla.Ask<PartyInviteResponseBody>(new PartyInviteCommandBody { targetHeroId = bo.HeroId });
            ayla.Ask<GuildInviteResponseBody>(new GuildInviteCommandBody { heroId = bo.HeroId });
        }
    }

    [Fact]
    public void Chat_messages_reach_the_right_players()
    {
        var (ayla, bo, cai) = (Enter("Ayla"), Enter("Bo"), Enter("Cai"));
        // In another nation, Cai must not get the message to Ayla's nation, which Say returns as
        // "".
        Change(cai, hero => hero.Sheet.NationId = 2);
        Assert.Equal(["hi", "hi", ""], Say(ayla, Nation, "hi", ayla, bo, cai));
        ayla.Ask<ChattingMessageSendResponseBody>(new ChattingMessageSendCommandBody { type = Nation, messages = ["too soon"] }, code: 102);
        Pass(1.2); // the client has waited for two seconds, but the first message took longer on its way
        // Nothing readable is left here: a carriage return, a null character and the mark that
        // turns the direction of writing.
        ayla.Ask<ChattingMessageSendResponseBody>(
            new ChattingMessageSendCommandBody { type = Nation, messages = ["\r\0\u202e"] },
            code: 101
        );
        // Without a Speaker in the bag, the world can't be reached. With one, all nations hear the
        // message and the item is used up.
        ayla.Ask<ChattingMessageSendResponseBody>(new ChattingMessageSendCommandBody { type = World, messages = ["no horn"] }, code: 106);
        Give(ayla, (Ids.Item.Speaker, 1));
        Assert.Equal(["all", "all", "all"], Say(ayla, World, "all", ayla, bo, cai));
        Assert.Equal(0, CountOf(ayla, Ids.Item.Speaker));
        Pass(2);
        ayla.Ask<ChattingMessageSendResponseBody>(new ChattingMessageSendCommandBody { type = Party, messages = ["alone"] }, code: 104);
        // A whisper to a hero who doesn't exist.
        ayla.Ask<ChattingMessageSendResponseBody>(
            new ChattingMessageSendCommandBody
            {
                type = Whisper,
                messages = ["?"],
                targetHeroId = Guid.NewGuid(),
            },
            code: 105
        );

        // Nobody can show off gear that belongs to somebody else.
        var gear = Game.Run(() => Game.The<MainGears>().Give(HeroOf(bo), 1101, owned: true, 0).Gear);
        // The gear is Bo's. Any refusal will do, so the test asks for the code and doesn't name
        // one.
        Assert.NotEqual(
            0,
            ayla.CodeOf<ChattingMessageSendResponseBody>(
                new ChattingMessageSendCommandBody
                {
                    type = Nation,
                    messages = ["mine"],
                    link = new PDMainGearChattingLink { gear = gear },
                }
            )
        );
    }

    [Fact]
    public void The_most_generous_hero_rules_the_nation_and_fills_its_offices()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        Change(ayla, hero => hero.Sheet.ExploitPoint = 300); // the next gift makes her the ruler
        var given = ayla.Ask<NationDonateResponseBody>(new NationDonateCommandBody { entryId = 2 });
        // The gift brings 60 points of merit and puts 900 into the nation's fund.
        Assert.Equal((60, 900L), (given.acquiredExploitPoint, given.nationFund));
        Assert.Equal(ayla.HeroId, Assert.Single(bo.Heard<SEBNationNoblesseAppointmentEventBody>()).heroId);
        // Only the ruler can appoint, so Bo can't give himself the office.
        bo.Ask<NationNoblesseAppointResponseBody>(
            new NationNoblesseAppointCommandBody { targetNoblesseId = 2, targetHeroId = bo.HeroId },
            code: 101
        );
        // The search doesn't care about capitals: "bo" finds Bo.
        var found = Assert.Single(ayla.Ask<HeroSearchResponseBody>(new HeroSearchCommandBody { searchName = "bo" }).heroes);
        ayla.Ask<NationNoblesseAppointResponseBody>(
            new NationNoblesseAppointCommandBody { targetNoblesseId = 2, targetHeroId = found.heroId }
        );

        Give(bo, (Ids.Item.NationHorn, 1));
        // Away from the start, so that it shows later whether Ayla has come to him: she must land
        // within 4 of x = 30.
        bo.Walk(new(30, 0, 0));
        bo.Ask<NationCallResponseBody>(new NationCallCommandBody { slotIndex = SlotOf(bo, Ids.Item.NationHorn) });
        var call = Assert.Single(ayla.Heard<SEBNationCallEventBody>()).call;
        var follow = new NationCallTransmissionCommandBody { callId = call.id };
        var hunter = Game.People.Hero(ayla.HeroId)!;
        // A fight together with a remembered hero as the opponent counts as an attack by a player,
        // which forbids following the call.
        Game.Run(() =>
        {
            Game.The<Battle>().StartFight(hunter);
            Game.The<Pvp>().Remember(hunter, bo.HeroId);
        });
        ayla.Ask<NationCallTransmissionResponseBody>(follow, code: 104);
        Pass(9);
        Assert.False(Game.Run(() => Game.The<Pvp>().IsUnderAttack(hunter))); // the fight is over
        Pass(2);
        // The same fight, but with no player remembered from the last seconds, so it doesn't hold
        // her back.
        Game.Run(() => Game.The<Battle>().StartFight(hunter)); // with a monster
        // Only grants the journey; the request after it enters the land and tells where she has
        // arrived.
        ayla.Ask<NationCallTransmissionResponseBody>(follow);
        Assert.InRange(
            ayla.Ask<ContinentEnterForNationCallTransmissionResponseBody>(
                new ContinentEnterForNationCallTransmissionCommandBody()
            ).entranceInfo.position.x,
            26,
            34
        );

        // An office can only be filled once a day, which a new login is told.
        ayla.Ask<NationNoblesseDismissResponseBody>(new NationNoblesseDismissCommandBody { targetNoblesseId = 2 });
        ayla.Ask<NationNoblesseAppointResponseBody>(
            new NationNoblesseAppointCommandBody { targetNoblesseId = 2, targetHeroId = bo.HeroId },
            code: 101
        );
        ayla = AfterRestart(ayla);
        var login = ayla.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = ayla.HeroId });
        var nation = login.nationInsts[0];
        // The date of the appointment stays although the office is vacant again, so the client can
        // tell that it is closed for today.
        Assert.Equal(login.date.Date, nation.noblesseInsts[1].appointmentDate.Date);
        Assert.Equal(
            (900L, "Ayla", "", ""),
            (nation.fund, nation.noblesseInsts[0].heroName, nation.noblesseInsts[1].heroName, nation.noblesseInsts[2].heroName)
        );
    }

    [Fact]
    public void Deleting_a_hero_frees_its_office()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        Change(ayla, hero => hero.Sheet.ExploitPoint = 300); // the next gift makes her the ruler
        ayla.Ask<NationDonateResponseBody>(new NationDonateCommandBody { entryId = 2 });
        ayla.Ask<NationNoblesseAppointResponseBody>(
            new NationNoblesseAppointCommandBody { targetNoblesseId = 2, targetHeroId = bo.HeroId }
        );
        bo.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        bo.Ask<HeroDeleteResponseBody>(new HeroDeleteCommandBody { heroId = bo.HeroId });
        // Ayla didn't dismiss anybody herself, so the news can only come from the deletion.
        Assert.Equal(2, Assert.Single(ayla.Heard<SEBNationNoblesseDismissalEventBody>()).noblesseId);
    }

    [Fact]
    public void Ribbons_that_would_give_more_merit_than_a_day_allows_stay_in_the_bag()
    {
        var player = Veteran("Ayla");
        Give(player, (Ids.Item.MeritRibbon, 100));
        var use = new ExploitPointItemUseCommandBody { slotIndex = SlotOf(player, Ids.Item.MeritRibbon), useCount = 100 };
        // The limit for a player without VIP levels, which is the first row.
        var most = Data.vipLevels[0].dailyMaxExploitPoint;
        Assert.Equal(most, player.Ask<ExploitPointItemUseResponseBody>(use).dailyExploitPoint);
        // A ribbon gives 30 points, and the last one may count in part. With a limit of 100, four
        // would be used, as 100 / 30.0 is 3.33, and 96 would stay. Dividing by 30 as an integer
        // would round down first.
        Assert.Equal(100 - Math.Ceiling(most / 30.0), CountOf(player, Ids.Item.MeritRibbon));
    }

    [Fact]
    public void Merit_earns_a_rank_and_a_place_in_the_rankings()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo", level: 12));
        ayla.Ask<RankAcquireResponseBody>(new RankAcquireCommandBody { targetRankNo = 1 });
        // The first rank is free, the second needs merit, which the ribbons bring: 10 * 30 = 300.
        ayla.Ask<RankAcquireResponseBody>(new RankAcquireCommandBody { targetRankNo = 2 }, code: 101);
        Give(ayla, (Ids.Item.MeritRibbon, 10), (Ids.Item.SpiritPebble, 2), (Ids.Item.HonourMedal, 2));
        ayla.Ask<ExploitPointItemUseResponseBody>(
            new ExploitPointItemUseCommandBody { slotIndex = SlotOf(ayla, Ids.Item.MeritRibbon), useCount = 10 }
        );
        // The reward of a rank can be had once. After the next rank there is a new one.
        ayla.Ask<RankRewardReceiveResponseBody>(new RankRewardReceiveCommandBody());
        ayla.Ask<RankRewardReceiveResponseBody>(new RankRewardReceiveCommandBody(), code: 101);
        ayla.Ask<RankAcquireResponseBody>(new RankAcquireCommandBody { targetRankNo = 2 });
        ayla.Ask<RankRewardReceiveResponseBody>(new RankRewardReceiveCommandBody());
        ayla.Ask<SpiritStoneItemUseResponseBody>(
            new SpiritStoneItemUseCommandBody { slotIndex = SlotOf(ayla, Ids.Item.SpiritPebble), useCount = 2 }
        );
        Assert.Equal(
            5,
            ayla.Ask<RankPassiveSkillLevelUpResponseBody>(new RankPassiveSkillLevelUpCommandBody { targetSkillId = 2 }).spiritStone
        );
        ayla.Ask<HonorPointItemUseResponseBody>(
            new HonorPointItemUseCommandBody { slotIndex = SlotOf(ayla, Ids.Item.HonourMedal), useCount = 2 }
        );
        Assert.Equal(
            20,
            ayla.Ask<HonorShopProductBuyResponseBody>(new HonorShopProductBuyCommandBody { productId = 2, count = 1 }).honorPoint
        );
        Assert.Equal(1, ayla.Ask<HeroAttrPotionUseResponseBody>(new HeroAttrPotionUseCommandBody { potionAttrId = 1 }).potionAttrCount);

        var ranking = bo.Ask<ServerBattlePowerRankingResponseBody>(new ServerBattlePowerRankingCommandBody());
        // Battle power puts Ayla first at level 30 and Bo second at level 12.
        Assert.Equal((2, "Ayla, Bo"), (ranking.myRanking.ranking, string.Join(", ", ranking.rankings.Select(row => row.name))));
        // Bo has no merit, so he has no place of his own in this ranking.
        Assert.Null(bo.Ask<NationExploitPointRankingResponseBody>(new NationExploitPointRankingCommandBody()).myRanking);
        // There is no reward to collect at first. Half a day later there is, and it must survive
        // the restart.
        bo.Ask<ServerLevelRankingRewardReceiveResponseBody>(new ServerLevelRankingRewardReceiveCommandBody(), code: Refusal.NotAllowed);
        Clock.Pass(12 * 3600);
        bo = AfterRestart(bo);
        Assert.Equal(
            1,
            bo.Ask<ServerLevelRankingRewardReceiveResponseBody>(new ServerLevelRankingRewardReceiveCommandBody()).rewardedRankingNo
        );
    }

    /// <summary>
    /// Connects the same account and hero again while the server goes on, unlike AfterRestart.
    /// Callers have to go on with the player it returns, since the old one no longer gets the news.
    /// </summary>
    Player Back(Player player)
    {
        var again = Join(player.Token);
        again.LogIn();
        again.EnterWorld(player.HeroId);
        return again;
    }

    /// <summary>
    /// Brings the guest into the master's party, which must exist already. It reads the events on
    /// both sides, so the guest may have no other unread invitation, and later checks don't find
    /// these events.
    /// </summary>
    static void Form(Player master, Player guest)
    {
        master.Ask<PartyInviteResponseBody>(new PartyInviteCommandBody { targetHeroId = guest.HeroId });
        var invitation = Assert.Single(guest.Heard<SEBPartyInvitationArrivedEventBody>()).invitation;
        guest.Ask<PartyInvitationAcceptResponseBody>(new PartyInvitationAcceptCommandBody { invitationNo = invitation.no });
        Assert.Equal(invitation.no, Assert.Single(master.Heard<SEBPartyInvitationAcceptedEventBody>()).invitationNo);
    }

    /// <summary>What each of the listeners receives.</summary>
    static string[] Say(Player speaker, int type, string text, params Player[] listeners)
    {
        speaker.Ask<ChattingMessageSendResponseBody>(new ChattingMessageSendCommandBody { type = type, messages = [text] });
        // One entry for each listener in the order given, or "" if nothing came. SingleOrDefault
        // throws on a second message, so nobody may have unread chat from before.
        return listeners
            .Select(listener => listener.Heard<SEBChattingMessageReceivedEventBody>().SingleOrDefault()?.messages[0] ?? "")
            .ToArray();
    }
}
