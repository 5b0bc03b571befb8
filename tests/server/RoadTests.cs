/*
 * Drives a running game server from the client's side. A test joins a player, logs in and creates
 * or enters a hero, and Enter does all of this at once; commands then go out through Ask or
 * CodeOf, which wait for an answer, and through Tell, which doesn't. Pass lets game time go by, so
 * that timed work such as looking around, respawning and skills happens before the next check.
 * Heard hands over the events of one type and uses them up, so each check counts only what came
 * since the last one. Where a client couldn't arrange a situation, tests reach into the server's
 * state, usually inside Game.Run.
 */
using ClientCommon;
using Server;

namespace Tests.Server;

/// <summary>From the login through fights and quests, as seen by a client.</summary>
public sealed class RoadTests : Table
{
    [Fact]
    public void A_new_player_gets_a_named_hero_that_is_there_after_a_restart()
    {
        var player = Join();
        // The order of these steps matters: the lobby is closed before the login, and a second
        // login on the same connection gets 101 although its token is valid.
        Assert.Equal(Refusal.NotAllowed, player.CodeOf<LobbyInfoResponseBody>(new LobbyInfoCommandBody()));
        player.LogIn();
        Assert.Equal(101, player.CodeOf<LoginResponseBody>(new LoginCommandBody { virtualGameServerId = 1, accessToken = player.Token }));
        Assert.Empty(player.Ask<LobbyInfoResponseBody>(new LobbyInfoCommandBody()).heroes);
        player.Create("Ayla");

        // A friend who starts now is recommended the same nation.
        var friend = Join();
        friend.LogIn();
        Assert.Equal(1, friend.Ask<LobbyInfoResponseBody>(new LobbyInfoCommandBody()).heroCreationDefaultNationId);

        // Everything asserted about Ayla from here on must come from what was stored, since the
        // old connection is replaced by a new one that shares only the token.
        Restart();
        player = Join(player.Token);
        player.LogIn();
        var hero = Assert.Single(player.Ask<LobbyInfoResponseBody>(new LobbyInfoCommandBody()).heroes);
        Assert.Equal(("Ayla", 1, 5, true), (hero.name, hero.level, hero.customColorHair, hero.namingTutorialCompleted));

        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = hero.id });
        Assert.Equal((200, 200, 1, 1), (login.maxHP, login.hp, login.initEntranceLocationId, login.initEntranceLocationParam));
        // Reflection covers the array fields of the answer, including ones added later: an empty
        // list has to arrive as an empty array, not as null.
        Assert.DoesNotContain(typeof(HeroLoginResponseBody).GetFields(), field => field.FieldType.IsArray && field.GetValue(login) == null);
        Assert.Equal(hero.id, player.Ask<LobbyInfoResponseBody>(new LobbyInfoCommandBody()).lastHeroId);
    }

    /// <summary>
    /// InsteadOf offers an account and a secret to a client whose own account is unknown. It
    /// returns null if there is nothing to replace, which is the case for null here and for an id
    /// that exists.
    /// </summary>
    [Fact]
    public void A_player_without_settings_is_led_back_to_his_own_heroes()
    {
        var accounts = Game.The<Accounts>();
        Assert.Null(Game.Run(() => accounts.InsteadOf(null)));
        var own = Enter("Ayla");
        // The second sets the two accounts apart in time. Ayla's is still the one offered although
        // Bram's hero entered later.
        Pass(1);
        var friend = Enter("Bram");
        Assert.Equal(own.HeroId, HeroOfLost());

        // Bram's account exists, so nothing is offered, but the question itself has an effect: the
        // next lost client is given Bram's account instead of Ayla's.
        Assert.Null(Game.Run(() => accounts.InsteadOf($"{accounts.OwnerOf(friend.Token)!.Id}")));
        Assert.Equal(friend.HeroId, HeroOfLost());

        // Asks with a fresh random id that no account has, proves that the offered id and secret
        // really log in, and returns the only hero of that account. Single fails if the account
        // has none or several.
        Guid HeroOfLost()
        {
            var (id, secret) = Game.Run(() => accounts.InsteadOf($"{Guid.NewGuid()}"))!.Value;
            Assert.NotNull(Game.Run(() => accounts.LogIn($"{id}", secret)));
            return Assert.Single(Game.People.Account(id)!.Peek<AccountSheet>().Heroes);
        }
    }

    [Fact]
    public void Names_and_looks_are_checked()
    {
        Enter("Ayla");
        var player = Join();
        player.LogIn();
        // The head size is tested on both sides of its limit: 201 is refused and 200 accepted.
        Assert.NotEqual(
            0,
            player.CodeOf<HeroCreateResponseBody>(
                new HeroCreateCommandBody
                {
                    jobId = 1,
                    nationId = 1,
                    customBodyHeadSize = 201,
                }
            )
        );
        var id = player.Ask<HeroCreateResponseBody>(new HeroCreateCommandBody { jobId = 1, nationId = 1, customBodyHeadSize = 200 }).heroId;
        // A hero exists as soon as it is created but can't enter without a name, hence 102 before
        // any name is set.
        Assert.Equal(102, player.CodeOf<HeroLoginResponseBody>(new HeroLoginCommandBody { id = id }));
        // The rows run in order against one hero, so order matters. One letter, a space, nine
        // letters and null break the form (101); "ayla" differs from the existing "Ayla" only in
        // case and still counts as taken (104). "Bo" succeeds, and therefore "Bob", which is just
        // as well formed, gets 103: a name can be set once.
        foreach (
            var (name, code) in new[]
            {
                ("A", 101),
                ("Ab cd", 101),
                ("Ninechars", 101),
                (null, 101),
                ("ayla", 104),
                ("Wren", 104),
                ("Bo", 0),
                ("Bob", 103),
            }
        )
            Assert.Equal(code, player.CodeOf<HeroNameSetResponseBody>(new HeroNameSetCommandBody { heroId = id, name = name }));
    }

    [Theory]
    [InlineData(2, "", 102)]
    [InlineData(1, "nonsense", 104)]
    [InlineData(1, "known", 105)]
    public void Wrong_tokens_are_refused(int server, string token, int code)
    {
        var player = Join();
        // For "known" the last character of a real token is swapped: 'a' becomes 'b' and anything
        // else becomes 'a'. The result always differs from the real token in exactly one place and
        // keeps its length, so it tests the comparison and not the format, which "nonsense" covers
        // with 104.
        var given = token == "known" ? player.Token[..^1] + (player.Token[^1] == 'a' ? 'b' : 'a') : token;
        Assert.Equal(code, player.CodeOf<LoginResponseBody>(new LoginCommandBody { virtualGameServerId = server, accessToken = given }));
    }

    [Fact]
    public void Players_cannot_touch_the_heroes_of_others()
    {
        // The thief is logged in, so the refusals come from the ownership of the hero and not from
        // a missing login.
        var (ayla, thief) = (Enter("Ayla"), Join());
        thief.LogIn();
        Assert.Equal(101, thief.CodeOf<HeroLoginResponseBody>(new HeroLoginCommandBody { id = ayla.HeroId }));
        Assert.Equal(101, thief.CodeOf<HeroDeleteResponseBody>(new HeroDeleteCommandBody { heroId = ayla.HeroId }));
    }

    [Fact]
    public void Two_heroes_see_each_other_arrive_walk_and_leave()
    {
        // Ayla has to enter first, because only heroes already in the place hear of an arrival.
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        Assert.Equal("Bo", Assert.Single(ayla.Heard<SEBHeroEnterEventBody>()).hero.name);
        bo.Walk(new(3, 0, 4));
        Assert.Equal((bo.HeroId, 4f), Assert.Single(ayla.Heard<SEBHeroMoveEventBody>().Select(move => (move.heroId, move.position.z))));

        // At 90 away Bo is out of Ayla's sight. Sight is renewed as time passes and not by the
        // walk itself, so half a second goes by before each check.
        bo.Walk(new(-90, 0, 0));
        Pass(.5);
        Assert.Contains(ayla.Heard<SEBInterestTargetChangeEventBody>(), change => change.removedHeroes.Contains(bo.HeroId));
        bo.Walk(new(0, 0, 0));
        Pass(.5);
        Assert.Contains(ayla.Heard<SEBInterestTargetChangeEventBody>(), change => change.addedHeroes.Any(hero => hero.name == "Bo"));

        bo.Channel.Dispose();
        Pass(.2);
        Assert.Equal(bo.HeroId, Assert.Single(ayla.Heard<SEBHeroExitEventBody>()).heroId);
    }

    /// <summary>On a busy server the heroes take their turns in several steps, and walk on in between.</summary>
    [Fact]
    public void Whoever_sees_a_hero_is_told_when_it_gets_up_or_leaves_even_if_it_does_not_see_them()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        var (watcher, hero) = (Game.People.Hero(ayla.HeroId)!, Game.People.Hero(bo.HeroId)!);
        bo.Walk(new(-90, 0, 0));
        Pass(.5);
        // Makes the sight one-sided. At 59 only the watcher looks around, so Ayla sees Bo while Bo
        // hasn't looked yet. At 65 Ayla keeps the hero she already sees, but Bo is too far away to
        // begin seeing her. The position is set directly because a walk would go through the usual
        // handling.
        hero.Position = new(-59, 0, 0);
        hero.Place!.LookAround(watcher);
        hero.Position = new(-65, 0, 0);
        Pass(.5);
        // The revival must reach those who see the hero. Had it gone to those whom the hero sees,
        // Ayla would have heard nothing.
        Game.Run(() => Game.The<Revival>().ShowRevived(hero));
        Assert.Equal(bo.HeroId, Assert.Single(ayla.Heard<SEBHeroRevivedEventBody>()).heroId);
        // Uses up earlier exits, so that the Single below counts only the one caused by the lost
        // connection.
        ayla.Heard<SEBHeroExitEventBody>();
        bo.Channel.Dispose();
        Pass(.2);
        Assert.Equal(bo.HeroId, Assert.Single(ayla.Heard<SEBHeroExitEventBody>()).heroId);
    }

    [Fact]
    public void A_monster_whose_death_cannot_be_saved_disappears_all_the_same()
    {
        var player = Enter("Ayla");
        player.Walk(new(10, 0, 0));
        Pass(.5);
        var prey = Nearest(player);
        // Drops the sight changes from the walk; otherwise monsters that went out of view on the
        // way would spoil the exact comparison at the end.
        player.Heard<SEBInterestTargetChangeEventBody>();
        // From here on saving fails. The monster must still go from full health to zero and be
        // removed once for the client, with no other monster removed along with it.
        FillDisk(true);
        while (prey.Hp > 0)
            player.Hit(prey.InstanceId, skillId: 1);
        Pass(1);
        Assert.Equal([prey.InstanceId], player.Heard<SEBInterestTargetChangeEventBody>().SelectMany(change => change.removedMonsterInsts));
    }

    [Fact]
    public void A_monster_that_has_come_unannounced_is_seen_soon()
    {
        var player = Enter("Ayla");
        var place = Game.Heroes.Single().Place!;
        var monster = new Monster(Game.NewId(), Data.monsters[0], place, new(9, 0, 0));
        // The action fails after the monster was put in the place, and Game.Run passes the
        // exception on. The monster stays there although its announcement was cut off, so the
        // regular look around has to bring it to the client.
        Assert.Throws<IOException>(() => Game.Run(() =>
        {
            place.Monsters[monster.InstanceId] = monster;
            place.Notice(monster);
            throw new IOException("The disk is full.");
        }));
        Pass(.5);
        var seen = player.Heard<SEBInterestTargetChangeEventBody>().SelectMany(change => change.addedMonsterInsts);
        Assert.Contains(monster.InstanceId, seen.Select(one => one.instanceId));
    }

    [Fact]
    public void A_herb_that_somebody_takes_is_gone_for_everybody_until_it_grows_again()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        ayla.Walk(new(-9, 0, 0));
        // Single relies on the place holding exactly one object. The id must be read before the
        // gathering, while the herb is still there.
        var herb = Game.Heroes.First().Place!.Objects.Keys.Single();
        ayla.Ask<ContinentObjectInteractionStartResponseBody>(new ContinentObjectInteractionStartCommandBody { instanceId = herb });
        // Gathering is over within 2.5 seconds, and the herb is back within another 6. Bo's events
        // are read in between, so the later check sees only the regrowth and not the herb's first
        // appearance.
        Pass(2.5);
        Assert.Equal([herb], bo.Heard<SEBInterestTargetChangeEventBody>().SelectMany(change => change.removedContinentObjectInsts));
        Pass(6);
        Assert.Single(bo.Heard<SEBInterestTargetChangeEventBody>().SelectMany(change => change.addedContinentObjectInsts));
    }

    [Fact]
    public void A_second_login_replaces_the_first()
    {
        var first = Enter("Ayla");
        // The same token on a new connection takes over the account. The old connection is told so
        // and refused at once, while the hero stays single in the game and obeys the new one.
        var second = Join(first.Token);
        second.LogIn();
        second.EnterWorld(first.HeroId);
        Pass(.1);
        Assert.Single(first.Heard<SEBAccountLoginDuplicatedEventBody>());
        Assert.Equal(Refusal.NotAllowed, first.CodeOf<LobbyInfoResponseBody>(new LobbyInfoCommandBody()));
        second.Walk(new(1, 0, 0));
        Assert.Equal(1, Game.Heroes.Single().Position.x);
        // The replaced connection isn't cut immediately; after 31 seconds it must be closed from
        // the server's side, which shows as an Error on the channel.
        Pass(31);
        first.Heard<SEBNoticeEventBody>();
        Assert.NotNull(first.Channel.Error);
    }

    [Fact]
    public void A_client_that_sends_garbage_or_nothing_for_a_minute_is_disconnected()
    {
        // Four clients, four fates: Ayla is thrown out for her bytes, Bo's bytes are survived, Cai
        // has a hero but stays silent, and the last one never logs in.
        var (ayla, bo, cai, idle) = (Enter("Ayla"), Enter("Bo"), Enter("Cai"), Join());
        ayla.Channel.Send(new byte[] { 0, 0, 1, 2, 3 });
        bo.Channel.Send(new byte[] { 3, 0, 0x7d, 0x2e, 9 });
        Pass(.1);
        Assert.Equal(2, Game.PlayerCount);
        Pass(58);
        // Bo speaks 58.1 seconds after the start. Four seconds later, at 62.1, Cai and the idle
        // client have been silent for more than a minute, but Bo for only 4 seconds, so his is the
        // only hero left.
        bo.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        Pass(4);
        Assert.Equal(bo.HeroId, Assert.Single(Game.Heroes).Id);
        Assert.NotNull(cai.Channel);
        idle.Heard<SEBNoticeEventBody>();
        Assert.NotNull(idle.Channel.Error);
    }

    [Fact]
    public void The_first_quests_lead_through_walking_fighting_and_gathering()
    {
        var player = Enter("Ayla");
        // Accepting depends on where the hero stands: 103 at the starting point, success at 19.
        // The walk to 30 then fulfils the quest, which could not be completed before (102) and
        // can't be completed twice (101).
        Assert.Equal(103, player.CodeOf<MainQuestAcceptResponseBody>(new MainQuestAcceptCommandBody { mainQuestNo = 1 }));
        player.Walk(new(19, 0, 0));
        player.Ask<MainQuestAcceptResponseBody>(new MainQuestAcceptCommandBody { mainQuestNo = 1 });
        Assert.Equal(102, player.CodeOf<MainQuestCompleteResponseBody>(new MainQuestCompleteCommandBody { mainQuestNo = 1 }));
        player.Walk(new(30, 0, 0));
        Assert.Equal(1, Assert.Single(player.Heard<SEBMainQuestUpdatedEventBody>()).progressCount);

        var reward = player.Ask<MainQuestCompleteResponseBody>(new MainQuestCompleteCommandBody { mainQuestNo = 1 });
        Assert.Equal((2, 20, 300, 30), (reward.level, reward.exp, reward.maxHp, reward.gold));
        // The cast gives null for a slot that holds something other than counted items, which is
        // how the gear shows up; the other two slots hold 20 and 5 pieces.
        Assert.Equal([null, 20, 5], reward.changedInventorySlots.Select(slot => (slot.inventoryObject as PDItemInventoryObject)?.count));
        Assert.Equal(101, player.CodeOf<MainQuestCompleteResponseBody>(new MainQuestCompleteCommandBody { mainQuestNo = 1 }));

        // Equipping takes the gear out of the bag. Of the three slots filled by the reward two
        // remain, which is the number checked after the restart.
        player.Ask<MainGearEquipResponseBody>(new MainGearEquipCommandBody { heroMainGearId = reward.rewardMainGears[0].id });
        player.Ask<MainQuestAcceptResponseBody>(new MainQuestAcceptCommandBody { mainQuestNo = 2 });
        for (var kills = 1; kills <= 2; kills++)
        {
            Kill(player);
            Assert.Equal(kills, player.Heard<SEBMainQuestUpdatedEventBody>().Last().progressCount);
        }
        player.Ask<MainQuestCompleteResponseBody>(new MainQuestCompleteCommandBody { mainQuestNo = 2 });

        player.Ask<MainQuestAcceptResponseBody>(new MainQuestAcceptCommandBody { mainQuestNo = 3 });
        player.Walk(new(-9, 0, 0));
        var herb = Game.Heroes.Single().Place!.Objects.Keys.Single();
        player.Ask<ContinentObjectInteractionStartResponseBody>(new ContinentObjectInteractionStartCommandBody { instanceId = herb });
        Pass(2.5);
        Assert.Single(player.Heard<SEBHeroContinentObjectInteractionFinishedEventBody>());
        Assert.Single(player.Heard<SEBMainQuestUpdatedEventBody>());

        // The third quest has its progress but was never completed by command, so after the
        // restart it must still be the current one, with a count of 1.
        Restart();
        player = Join(player.Token);
        player.LogIn();
        var hero = player.Ask<LobbyInfoResponseBody>(new LobbyInfoCommandBody()).heroes.Single();
        Assert.Equal(SmallWorld.Sword, hero.equippedWeapon.mainGearId);
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = hero.id });
        Assert.Equal((3, 1), (login.currentMainQuest.no, login.currentMainQuest.progressCount));
        Assert.Equal(2, login.placedInventorySlots.Length);
    }

    [Fact]
    public void A_quest_leads_through_a_dungeon_and_back()
    {
        var player = Enter("Ayla");
        Assert.Equal(
            101,
            player.CodeOf<ContinentExitForMainQuestDungeonEnterResponseBody>(new ContinentExitForMainQuestDungeonEnterCommandBody())
        );
        // Skips the first three quests by writing the story's state directly; quest 4 can only
        // follow a completed quest 3.
        Game.Run(() => Game.Heroes.Single().State<MainQuests.Story>().No = 3);
        Game.Run(() => Game.Heroes.Single().State<MainQuests.Story>().IsCompleted = true);
        player.Ask<MainQuestAcceptResponseBody>(new MainQuestAcceptCommandBody { mainQuestNo = 4 });
        player.Ask<ContinentExitForMainQuestDungeonEnterResponseBody>(new ContinentExitForMainQuestDungeonEnterCommandBody());
        // Changing places takes two commands, one to leave and one to arrive. The new place id has
        // to be kept, because the player's later messages refer to the place.
        player.PlaceId = player.Ask<MainQuestDungeonEnterResponseBody>(new MainQuestDungeonEnterCommandBody()).placeInstanceId;

        Pass(1.5);
        Assert.Empty(Assert.Single(player.Heard<SEBMainQuestDungeonStepStartEventBody>()).monsterInsts);
        // The first step has no monsters and is completed by reaching a spot. Only after that, and
        // a further wait, does the second step bring monsters.
        player.Walk(new(495, 0, 0));
        Assert.Equal(30, Assert.Single(player.Heard<SEBMainQuestDungeonStepCompletedEventBody>()).gold);
        Pass(1.5);
        foreach (var monster in Assert.Single(player.Heard<SEBMainQuestDungeonStepStartEventBody>()).monsterInsts)
        {
            // In a dungeon everybody sees everything.
            player.Hit(monster.instanceId, skillId: 1);
            player.Walk(new(monster.position.x - 10, 0, 0));
            Kill(player, monster.instanceId);
        }
        Assert.Single(player.Heard<SEBMainQuestDungeonClearEventBody>());
        Assert.Single(player.Heard<SEBMainQuestUpdatedEventBody>());

        // After the clearing the hero is sent out without asking, within 6 seconds. He returns to
        // x = 0, where he stood when he left, not to where he walked in the dungeon.
        Pass(6);
        Assert.Equal(SmallWorld.Home, Assert.Single(player.Heard<SEBMainQuestDungeonBanishedEventBody>()).previousContinentId);
        Assert.Equal(0, player.Ask<PrevContinentEnterResponseBody>(new PrevContinentEnterCommandBody()).entranceInfo.position.x);
    }

    [Fact]
    public void A_monster_that_notices_a_hero_chases_hits_and_kills_it()
    {
        var player = Enter("Ayla");
        var monster = Nearest(player);
        // Standing on the monster is enough to be noticed; the hero never strikes. The monster
        // then has to take him as its target and use its skill within a second.
        player.Walk(monster.Position);
        Pass(1);
        Assert.Contains(player.Heard<SEBMonsterOwnershipChangeEventBody>(), change =>
            change.ownerId == player.HeroId && change.ownerType == MonsterOwnerType.Target
        );
        Assert.NotEmpty(player.Heard<SEBMonsterSkillCastEventBody>());

        Pass(10);
        var hits = player.Heard<SEBHeroHitEventBody>();
        Assert.Equal(0, hits.Last().hitResult.hp);
        Assert.All(hits, hit => Assert.Equal((7, 1), (hit.hitResult.skillId, hit.hitResult.hitId)));

        Assert.Equal(200, player.Ask<ImmediateReviveResponseBody>(new ImmediateReviveCommandBody()).hp);
        // The revived hero stands beside the same monster and dies again within these 10 seconds.
        // The second immediate revival is refused with 102, which leaves him dead for the next
        // steps.
        Pass(10);
        Assert.Equal(102, player.CodeOf<ImmediateReviveResponseBody>(new ImmediateReviveCommandBody()));

        // A dead hero may still gain experience. He reaches level 2, but his health must stay 0,
        // since a level must not work as a revival.
        Game.Run(() => Game.The<Growth>().GainInBattle(Game.People.Hero(player.HeroId)!, 1_000));
        Assert.Equal((2, 0), player.Heard<SEBExpAcquisitionEventBody>().Select(news => (news.level, news.hp)).Last());
        // The way back to safety has two steps like any change of place: first the revival is
        // granted, then the hero enters and has health again.
        player.Ask<ContinentSaftyReviveResponseBody>(new ContinentSaftyReviveCommandBody());
        Assert.True(player.Ask<ContinentEnterForSaftyRevivalResponseBody>(new ContinentEnterForSaftyRevivalCommandBody()).hp > 0);
    }

    [Fact]
    public void A_monster_gives_up_far_from_home_and_recovers_there()
    {
        var player = Enter("Ayla");
        var monster = Nearest(player);
        player.Walk(new(monster.Home.x, 0, monster.Home.z + 3));
        player.Hit(monster.InstanceId, skillId: 1);
        Pass(.5);
        Assert.Equal((MonsterOwnerType.Target, true), (monster.OwnerType, monster.Hp < monster.Row.maxHp));

        // The client of the targeted hero reports the monster's movement, and the server checks
        // it. A leap of 90 leaves the monster at home, while the 8 of the next report are
        // accepted.
        player.Tell(
            new CEBMonsterMoveEventBody { instanceId = monster.InstanceId, position = new(monster.Home.x - 90, 0, monster.Home.z) }
        );
        Assert.Equal(monster.Home, monster.Position); // nothing is that fast
        player.Tell(new CEBMonsterMoveEventBody { instanceId = monster.InstanceId, position = new(monster.Home.x - 8, 0, monster.Home.z) });
        player.Walk(new(5, 0, 0));
        Pass(.5);
        Assert.Contains(player.Heard<SEBMonsterReturnModeChangedEventBody>(), change =>
            change.instanceId == monster.InstanceId && change.isReturnMode
        );
        // One second into the return the monster is still under way, between .5 and 6.5 from home
        // after starting 8 away. Two seconds later it must be home with full health and no target.
        Pass(1);
        Assert.InRange(monster.Seen().position.DistanceTo(monster.Home), .5f, 6.5f); // whoever comes by sees it on its way
        Pass(2);
        Assert.Contains(player.Heard<SEBMonsterReturnModeChangedEventBody>(), change =>
            change.instanceId == monster.InstanceId && !change.isReturnMode
        );
        Assert.Equal((monster.Home, monster.Row.maxHp, MonsterOwnerType.Controller), (monster.Position, monster.Hp, monster.OwnerType));
    }

    [Fact]
    public void Hits_earn_the_lak_that_the_special_skill_uses()
    {
        var player = Enter("Ayla");
        var monster = Nearest(player).InstanceId;
        // Skill 1 deals damage and adds 2 lak; skill 2 needs 4 and uses it all. So skill 2 fails
        // at 0 and again at 2, then works at 4 and leaves 0. Skill 7 has no effect for this hero.
        // Each row builds on the lak left by the one before.
        foreach (
            var (skill, damage, lak) in new[] { (2, false, 0), (1, true, 2), (2, false, 2), (1, true, 4), (2, true, 0), (7, false, 0) }
        )
        {
            player.Hit(monster, skill);
            Assert.Equal(damage, player.Heard<SEBMonsterHitEventBody>().Length > 0);
            Assert.Equal(lak, Game.People.Hero(player.HeroId)!.Peek<Battle.Spirit>().Lak);
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_dazed_monster_can_be_robbed_even_with_a_full_bag(bool isFull)
    {
        var player = Enter("Ayla");
        if (isFull)
            Game.Run(() =>
            {
                // Fills each slot with a full stack, not a single potion. Otherwise the stolen
                // potions could join an existing stack and the bag would not really be full.
                var (bag, hero) = (Game.The<Inventory>(), Game.People.Hero(player.HeroId)!);
                while (bag.FreeSlotsOf(hero) > 0)
                    bag.Give(hero, SmallWorld.Potion, Game.Data.StackOf(SmallWorld.Potion), owned: true, 0);
            });
        var monster = Nearest(player);
        player.Walk(new(monster.Position.x - 2, 0, monster.Position.z));
        var steal = new GroggyMonsterItemStealStartCommandBody { targetMonsterInstanceId = monster.InstanceId };
        for (var hits = 1; hits <= 2; hits++)
        {
            // The theft is refused with 101 as long as the monster isn't dazed, which is checked
            // before both blows.
            player.Ask<GroggyMonsterItemStealStartResponseBody>(steal, code: 101);
            player.Tell(new CEBJobCommonSkillCastEventBody { placeInstanceId = player.PlaceId, skillId = 2 });
            player.Tell(
                new CEBJobCommonSkillHitEventBody
                {
                    placeInstanceId = player.PlaceId,
                    skillId = 2,
                    targetMonsterInstanceId = monster.InstanceId,
                }
            );
            // The same hit is reported twice for one cast but must count once: there is a single
            // event, with 40 mental strength left after the first round and 0 after the second.
            player.Tell(
                new CEBJobCommonSkillHitEventBody
                {
                    placeInstanceId = player.PlaceId,
                    skillId = 2,
                    targetMonsterInstanceId = monster.InstanceId,
                }
            );
            Assert.Equal(hits == 1 ? 40 : 0, Assert.Single(player.Heard<SEBMonsterMentalHitEventBody>()).mentalStrength);
            Pass(1);
        }
        player.Ask<GroggyMonsterItemStealStartResponseBody>(steal);
        Pass(2.5);
        // The pattern with var always matches and merely names the booty so that two of its fields
        // can be compared.
        Assert.Equal(
            (SmallWorld.Potion, 25),
            Assert.Single(player.Heard<SEBGroggyMonsterItemStealFinishedEventBody>()).booty is var booty ? (booty.id, booty.count) : default
        );
        Assert.Contains(player.Heard<SEBMonsterRemovedEventBody>(), news => news.monsterInstanceId == monster.InstanceId);
        // With a full bag the 25 potions come by mail instead of being lost; with room in the bag
        // no mail may be sent.
        Assert.Equal(isFull ? [25] : [], player.Heard<SEBNewMailEventBody>().Select(news => news.mail.attachments.Single().itemCount));
    }

    /// <summary>Dazed monsters disappear, and the quest would never hear of its end.</summary>
    [Fact]
    public void A_monster_that_a_quest_waits_for_cannot_be_dazed()
    {
        var player = Enter("Ayla");
        var (hero, row) = (Game.People.Hero(player.HeroId)!, Nearest(player).Row);
        const MonsterInstanceType prey = MonsterInstanceType.GuildMissionQuestMonster;
        var monster = Game.Run(() =>
            Game.The<Quarries>().Release(Game.The<GuildMissions>(), hero, row.monsterId, hero.Position, prey, 60, _ => { }).Monster
        );
        // The same two rounds that daze an ordinary monster in the theft test. The species does
        // allow it, as tamingEnabled shows, so it is the kind of this one monster that prevents
        // it, and clients see a maximum mental strength of 0.
        for (var hits = 1; hits <= 2; hits++)
        {
            player.Tell(new CEBJobCommonSkillCastEventBody { placeInstanceId = player.PlaceId, skillId = 2 });
            player.Tell(
                new CEBJobCommonSkillHitEventBody
                {
                    placeInstanceId = player.PlaceId,
                    skillId = 2,
                    targetMonsterInstanceId = monster.InstanceId,
                }
            );
            Pass(1);
        }
        Assert.True(row.tamingEnabled);
        Assert.Null(monster.DazedBy);
        Assert.Equal(0, monster.Seen().maxMentalStrength);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_theft_fails_if_the_monster_is_killed_or_the_thief_leaves_the_game(bool isKilled)
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        var monster = Nearest(ayla);
        ayla.Walk(new(monster.Position.x - 2, 0, monster.Position.z));
        // Dazes the monster directly for 10 seconds, longer than the theft takes, so the theft
        // can't fail just because the daze runs out.
        Game.Run(() => (monster.DazedBy, monster.DazedUntil) = (Game.People.Hero(ayla.HeroId), Clock.GetUtcNow().AddSeconds(10)));
        ayla.Ask<GroggyMonsterItemStealStartResponseBody>(
            new GroggyMonsterItemStealStartCommandBody { targetMonsterInstanceId = monster.InstanceId }
        );
        if (isKilled)
            Game.Run(() => Game.The<Monsters>().Hurt(monster, Game.People.Hero(bo.HeroId)!, monster.Hp));
        else
            ayla.EnterWorld();
        Pass(2.5);
        // The thief is told of the cancellation if the monster dies, but not after entering the
        // world anew. In neither case may the theft finish, though 2.5 seconds would have been
        // enough.
        Assert.Equal(isKilled ? 1 : 0, ayla.Heard<SEBGroggyMonsterItemStealCancelEventBody>().Length);
        Assert.Empty(ayla.Heard<SEBGroggyMonsterItemStealFinishedEventBody>());
    }

    [Fact]
    public void A_hero_who_keeps_running_gets_faster_until_the_next_stop()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        ayla.Tell(new CEBMoveStartEventBody { heroId = ayla.HeroId, placeInstanceId = ayla.PlaceId });
        // Three seconds of running are enough to speed up. The runner hears of it once, and the
        // onlooker hears of the start and of the end at the stop.
        Pass(3);
        ayla.Tell(new CEBMoveEndEventBody { heroId = ayla.HeroId, placeInstanceId = ayla.PlaceId });
        Assert.Single(ayla.Heard<SEBAccelerationStartedEventBody>());
        Assert.Equal(
            (1, 1),
            (bo.Heard<SEBHeroAccelerationStartedEventBody>().Length, bo.Heard<SEBHeroAccelerationEndedEventBody>().Length)
        );
    }

    [Fact]
    public void A_hero_called_away_from_a_run_or_a_fight_arrives_at_rest()
    {
        var ayla = Enter("Ayla");
        var hero = Game.People.Hero(ayla.HeroId)!;
        Kill(ayla);
        ayla.Tell(new CEBMoveStartEventBody { heroId = ayla.HeroId, placeInstanceId = ayla.PlaceId });
        Pass(1);
        // Confirms the starting point: without a foe here, the check after the journey would prove
        // nothing.
        Assert.True(Game.The<Battle>().HasFoe(hero));
        Game.Run(() => Game.The<Continents>().SendToSafety(hero));
        ayla.Ask<PortalExitResponseBody>(new PortalExitCommandBody());
        Assert.False(Game.The<Battle>().IsFighting(hero));
        // Longer than the 3 seconds that suffice for speeding up, so a run that had survived the
        // journey would show itself by now.
        Pass(5);
        Assert.Empty(ayla.Heard<SEBAccelerationStartedEventBody>());
    }

    [Fact]
    public void A_portal_only_takes_heroes_who_stand_in_it_and_have_the_level()
    {
        var player = Enter("Ayla");
        // Each refusal isolates one condition: 102 while the hero stands elsewhere, then 103 in
        // the portal at level 1. Only with both met does he pass.
        Assert.Equal(102, player.CodeOf<PortalEnterResponseBody>(new PortalEnterCommandBody { portalId = 1 }));
        Game.Run(() => Game.Heroes.Single().Sheet.Hp = 1_000_000); // the slimes on the way bite
        player.Walk(new(100, 0, 0));
        Assert.Equal(103, player.CodeOf<PortalEnterResponseBody>(new PortalEnterCommandBody { portalId = 1 }));
        Game.Run(() => Game.Heroes.Single().Sheet.Level = 2);
        player.Ask<PortalEnterResponseBody>(new PortalEnterCommandBody { portalId = 1 });
        var entrance = player.Ask<PortalExitResponseBody>(new PortalExitCommandBody()).entranceInfo;
        Assert.Equal((SmallWorld.Abroad, 7f), (entrance.continentId, entrance.position.x));
    }

    Monster Nearest(Player player)
    {
        // Reads the server's own objects, so the returned monster is live and its health and
        // position keep changing. The place must hold at least one monster, since MinBy gives null
        // for none.
        var hero = Game.People.Hero(player.HeroId)!;
        return hero.Place!.Monsters.Values.MinBy(monster => monster.Position.DistanceTo(hero.Position))!;
    }

    /// <summary>Hits the nearest monster until it falls, from a distance at which no other one notices the hero.</summary>
    void Kill(Player player)
    {
        player.Walk(new(10, 0, 0));
        Pass(.5);
        Kill(player, Nearest(player).InstanceId);
    }

    static void Kill(Player player, long monster)
    {
        // Ten hits at most, so a monster that can't be hurt fails the test instead of hanging it.
        // Reading the hit events uses them up; callers can't look at them afterwards.
        for (var hits = 0; hits < 10; hits++)
        {
            player.Hit(monster, skillId: 1);
            if (player.Heard<SEBMonsterHitEventBody>().Any(hit => hit.hitResult.hp == 0))
                return;
        }
        Assert.Fail("It doesn't fall.");
    }
}
