/*
 * Plays wars between nations from the declaration to the reward, by sending a client's commands
 * and checking the answers and events that come back. The data schedules a war one minute after
 * the clock starts, so a test gathers its heroes, declares, and calls Wait(62) to cross the
 * beginning. GoToWar then brings a hero to the battlefield, where Take or a direct call of Hurt
 * brings down the monsters that hold the posts. Holder finds these monsters through the hero in
 * _ayla, so a test sets that field before it touches a post.
 */
using ClientCommon;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Server;

/// <summary>A war between nations: declared, fought with and without players, and rewarded.</summary>
public sealed class NationWarTests : BraveWorld
{
    /// <summary>
    /// Own is the nation that Player.Create gives to a new hero, so a veteran belongs to it until a
    /// test changes his sheet.
    /// </summary>
    const int Own = 1, Foe = 2;

    /// <summary>
    /// This is initialised before the base constructor runs, which calls Open and there reads Data
    /// through Setup. Setting the schedule in a constructor of this class would be too late.
    /// </summary>
    protected override WPDGameDatas Data { get; } = Soon();
    /// <summary>
    /// Setup leaves the champions out. They are needed here because one of them is the second
    /// caller in the test about calls to the front.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] }, Champions = Champions.All });

    /// <summary>The tests start at noon, and the war a minute later.</summary>
    static WPDGameDatas Soon()
    {
        var data = World.Build();
        // The instant has to be the one at which HandClock starts. The war then begins at second
        // 60, so Wait(62) has just passed it and Wait(58) has not.
        NationWars.Schedule(data.nationWar, new(2026, 5, 4, 12, 0, 0, TimeSpan.Zero), minutes: 1);
        return data;
    }

    /// <summary>
    /// Moves a veteran to the nation and donates five times before anything is declared. After the
    /// first declaration the answer reports a nation fund of 6500.
    /// </summary>
    Player Ruler(string name, int nation)
    {
        var player = Veteran(name);
        Change(player, hero => hero.Sheet.NationId = nation);
        for (var i = 0; i < 5; i++)
            player.Ask<NationDonateResponseBody>(new NationDonateCommandBody { entryId = 3 });
        return player;
    }

    /// <summary>
    /// Finds the monster by the arrangeId in the record that clients see, within the place of the
    /// hero in _ayla. First throws if the post has no holder there, for example before the war
    /// begins. The search is made anew on each call, so it gives whoever holds the post now.
    /// </summary>
    Monster Holder(int post) =>
        HeroOf(_ayla!)
            .Place!.Monsters.Values.First(monster => monster.Seen() is PDNationWarMonsterInstance record && record.arrangeId == post);

    /// <summary>
    /// The hero in whose place Holder looks, and who strikes in Take. Where the defenders are
    /// tested it is Cai. Tests that touch no post may leave it null.
    /// </summary>
    Player? _ayla;

    /// <summary>A client that is silent for a minute would be disconnected.</summary>
    void Wait(int seconds, params Player[] players)
    {
        // Splits the time into stretches of at most 30 seconds, and lets the players send a
        // command after each. Wait(62) makes 30, 30 and 2. A player who is to stay connected has
        // to be in the list.
        for (; seconds > 0; seconds -= 30)
        {
            Pass(Math.Min(30, seconds));
            foreach (var player in players)
                player.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        }
    }

    /// <summary>Takes a post: its health is reduced so far that the next hit ends it.</summary>
    void Take(int post)
    {
        var holder = Holder(post);
        Change(_ayla!, hero => hero.Position = holder.Position);
        // Strikes the same monster until its health is gone, as a single hit may take nothing. The
        // tests take post 1 after posts 2 and 3, because the commander can hardly be hurt while
        // both wizards stand.
        for (holder.Hp = 1; holder.Hp > 0;)
            _ayla!.Hit(holder.InstanceId, 1);
    }

    /// <summary>
    /// Follows one war from the refusals before it to its history, and then a second one. The steps
    /// share one game, so each relies on the state that the earlier ones have left.
    /// </summary>
    [Fact]
    public void Attackers_win_by_beating_the_commander_and_are_rewarded()
    {
        var (ayla, bo) = (_ayla = Ruler("Ayla", Own), Ruler("Bo", Foe));
        // This refused attempt must not be counted: the weekly count is 1 after the next
        // declaration.
        ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Own }, code: 103);
        var declared = ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Foe });
        Assert.Equal((1, 6500L, 0), (declared.weeklyNationWarDeclarationCount, declared.nationFund, declared.declaration.status));
        Assert.Equal(
            declared.declaration.declarationId,
            Assert.Single(bo.Heard<SEBNationWarDeclarationEventBody>()).nationWarDeclaration.declarationId
        );
        // The declarer has the answer to her command, so the event is not sent to her as well.
        Assert.Empty(ayla.Heard<SEBNationWarDeclarationEventBody>());
        ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = 3 }, code: 104);
        // An alliance with the enemy is refused in either case. Only the code depends on which
        // nation is the strongest, so that is read from the game.
        bo.Ask<NationAllianceApplyResponseBody>(
            new NationAllianceApplyCommandBody { targetNationId = Own },
            code: Game.The<Nations>().Strongest == Own ? 104 : 108
        );
        // A declared war can't be joined before it has begun.
        ayla.Ask<NationWarJoinResponseBody>(new NationWarJoinCommandBody(), code: 101);

        Wait(62, ayla, bo);
        Assert.Single(ayla.Heard<SEBNationWarStartEventBody>());
        Assert.Equal(Foe, ayla.Ask<NationWarJoinResponseBody>(new NationWarJoinCommandBody()).targetNationId);
        var entered = ayla.Ask<ContinentEnterForNationWarJoinResponseBody>(new ContinentEnterForNationWarJoinCommandBody()).entranceInfo;
        // The messages that Hit sends name the place, and they take it from PlaceId.
        ayla.PlaceId = entered.placeInstanceId;
        Assert.Contains(entered.monsters, monster => monster is PDNationWarMonsterInstance { nationId: Foe });
        Assert.Equal(7, ayla.Ask<NationWarInfoResponseBody>(new NationWarInfoCommandBody()).monsterInsts.Length);

        // With both wizards at his side, nothing hurts the commander.
        var commander = Holder(1);
        Change(ayla, hero => hero.Position = commander.Position);
        var before = commander.Hp;
        ayla.Hit(commander.InstanceId, 1);
        Assert.InRange(before - commander.Hp, 0, 1);

        Take(2);
        Assert.Equal(Own, Holder(2).Seen().nationId); // it serves the victors now
        Take(3);
        Take(1);
        // Lets the game take some steps, so that the end of the war is dealt with before the
        // events are read.
        Pass(2);
        Assert.Equal(Own, Assert.Single(ayla.Heard<SEBNationWarFinishedEventBody>()).winNationId);
        var prize = Assert.Single(ayla.Heard<SEBNationWarWinEventBody>());
        Assert.True(
            prize is { joinAcquiredExploitPoint: 200, objectiveAchievementAcquiredExploitPoint: > 0 },
            $"{prize.joinAcquiredExploitPoint}"
        );
        Assert.NotEmpty(prize.changedInventorySlots);
        Assert.Empty(bo.Heard<SEBNationWarLoseEventBody>()); // he wasn't there
        var result = ayla.Ask<NationWarResultResponseBody>(new NationWarResultCommandBody());
        // The three kills are the holders of posts 2, 3 and 1. The earlier hit on the protected
        // commander adds nothing.
        Assert.Equal((Own, 3), (result.winNationId, result.myKillCount));
        Assert.Contains(result.offenseNationRankings, row => row.heroId == ayla.HeroId && row.killCount == 3);
        Assert.Equal(Own, Assert.Single(ayla.Ask<NationWarHistoryResponseBody>(new NationWarHistoryCommandBody()).histories).winNationId);
        Assert.DoesNotContain(HeroOf(ayla).Place!.Monsters.Values, monster => monster.Seen() is PDNationWarMonsterInstance);

        // The next war resets the victors' deeds, while the defeated can still read about theirs.
        NationWars.Schedule(Data.nationWar, Clock.GetUtcNow(), minutes: 1);
        // Ayla's nation turns to nation 3 this time, which leaves Bo's out of the new declaration.
        // His login can therefore still list the first one, while her part in the old war is reset
        // to false and 0.
        ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = 3 });
        Wait(62, ayla, bo);
        // Logging in again returns the state of the war as a freshly started client would get it.
        var (victor, defeated) = (Login(ayla), Login(bo));
        Assert.Equal((false, 0), (victor.nationWarJoined, victor.nationWarKillCount));
        Assert.Contains(defeated.nationWarDeclarations, war => war.declarationId == declared.declaration.declarationId);

        static HeroLoginResponseBody Login(Player player) =>
            player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
    }

    /// <summary>
    /// The ranking of a war with some 1500 heroes on one side has to fit into a single answer, and
    /// Ayla must be found in it.
    /// </summary>
    [Fact]
    public void The_result_of_a_war_of_thousands_can_be_read()
    {
        var ayla = _ayla = Ruler("Ayla", Own);
        ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Foe });
        Wait(62, ayla);
        ayla.Ask<NationWarJoinResponseBody>(new NationWarJoinCommandBody());
        ayla.Ask<ContinentEnterForNationWarJoinResponseBody>(new ContinentEnterForNationWarJoinCommandBody());
        Change(ayla, leader =>
        {
            for (var i = 0; i < 1500; i++)
            {
                // The soldiers have no connection and send no command to join; they are simply put
                // where the leader is. Place and the place's list of heroes are both set, so that
                // the two agree.
                var hero = Game.People.AddHero();
                (hero.Sheet.Name, hero.Sheet.Level, hero.Sheet.NationId, hero.Place) = ($"Soldier{i}", 30, Own, leader.Place);
                leader.Place!.Heroes.Add(hero);
            }
        });
        Pass(1.5);
        // The blow is large enough to fell the commander at once, so posts 2 and 3 need not be
        // taken first.
        Game.Run(() => Game.The<Monsters>().Hurt(Holder(1), HeroOf(ayla), int.MaxValue));
        Pass(1.5);
        var result = ayla.Ask<NationWarResultResponseBody>(new NationWarResultCommandBody());
        Assert.Contains(result.offenseNationRankings, row => row.heroId == ayla.HeroId);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Defenders_who_stand_by_lose_and_those_who_beat_the_squads_win(bool defends)
    {
        // Cai declares nothing and never sends a command to join. He is a defender because the
        // attacked nation is his own, and the battlefield is the place where he already stands.
        var cai = _ayla = Veteran("Cai");
        Wait(62, cai);
        Assert.Equal(Own, Assert.Single(cai.Heard<SEBNationWarDeclarationEventBody>()).nationWarDeclaration.targetNationId);
        // Makes at most 121 rounds of ten seconds, and stops when the end of the war is heard.
        // Heard removes that event from the list, so the checks below look at the events for
        // winning and losing instead.
        for (var second = 0; second < 1210 && cai.Heard<SEBNationWarFinishedEventBody>() is []; second += 10)
        {
            Wait(10, cai);
            // A defender fells the soldiers of kinds 2 and 3 in each round, while the filter lets
            // nobody through if defends is false. ToArray takes the list first, so that a fall
            // during the loop can't disturb the enumeration.
            foreach (
                var soldier in HeroOf(cai)
                    .Place!.Monsters.Values.Where(monster =>
                        defends
                        && (monster.Row.monsterId == NationWarFacts.Soldier(2) || monster.Row.monsterId == NationWarFacts.Soldier(3))
                    )
                    .ToArray()
            )
                Game.Run(() => Game.The<Monsters>().Hurt(soldier, HeroOf(cai), soldier.Hp));
        }
        // The expected pair is (1, 0) for a defender and (0, 1) for a bystander, so just one of
        // the two events may come, and only once.
        Assert.Equal(
            (defends ? 1 : 0, defends ? 0 : 1),
            (cai.Heard<SEBNationWarWinEventBody>().Length, cai.Heard<SEBNationWarLoseEventBody>().Length)
        );
        Assert.Equal(defends, cai.Ask<NationWarResultResponseBody>(new NationWarResultCommandBody()).winNationId == Own);
    }

    [Fact]
    public void The_guide_at_the_fallen_wall_leads_defenders_on_too()
    {
        var cai = _ayla = Veteran("Cai");
        Wait(62, cai);
        var wall = Holder(7);
        Change(cai, hero => hero.Position = wall.Position);
        var way = new NationWarNpcTransmissionCommandBody { npcId = NationWarFacts.Guide, transmissionExitNo = 1 };
        // The guide refuses while the wall stands. The same command is sent again below, so the
        // fall of the wall is all that differs between the two answers.
        cai.Ask<NationWarNpcTransmissionResponseBody>(way, code: 103);
        // Hurt brings the wall down directly, so the test needs no attacker.
        Game.Run(() => Game.The<Monsters>().Hurt(wall, HeroOf(cai), wall.Hp));
        Assert.Equal(Own, cai.Ask<NationWarNpcTransmissionResponseBody>(way).targetNationId);
    }

    /// <summary>Ayla's nation attacks, and she takes part.</summary>
    Player Attack(params Player[] others)
    {
        var ayla = _ayla = Ruler("Ayla", Own);
        ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Foe });
        // The others are only kept connected until the war has begun. A test that wants them on
        // the battlefield calls GoToWar for them.
        Wait(62, [ayla, .. others]);
        GoToWar(ayla);
        return ayla;
    }

    /// <summary>
    /// Joining and entering are two commands, in this order, and the second one answers with the
    /// place. It is stored because attacks have to name it. Attackers and defenders both go this
    /// way.
    /// </summary>
    static void GoToWar(Player player)
    {
        player.Ask<NationWarJoinResponseBody>(new NationWarJoinCommandBody());
        player.PlaceId = player.Ask<ContinentEnterForNationWarJoinResponseBody>(
            new ContinentEnterForNationWarJoinCommandBody()
        ).entranceInfo.placeInstanceId;
    }

    [Fact]
    public void A_war_begins_and_ends_only_once_even_if_nothing_can_be_saved_at_first()
    {
        var ayla = _ayla = Ruler("Ayla", Own);
        ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Foe });
        Wait(58, ayla);
        // The disk is full from second 58 to about 63, so the beginning of the war at second 60
        // falls into the time when nothing can be saved.
        WaitForDisk();
        GoToWar(ayla);
        // Exactly seven holders show that a beginning that couldn't be saved has left no extra
        // ones behind.
        Assert.Equal(7, HeroOf(ayla).Place!.Monsters.Values.Count(one => one.Seen() is PDNationWarMonsterInstance { arrangeId: > 0 }));
        Take(2);
        Take(3);
        Take(1);
        // The disk is full again straight after the commander's fall, so that the end of the war
        // meets it too. The victory must still be told only once.
        WaitForDisk();
        Assert.Single(ayla.Heard<SEBNationWarWinEventBody>());

        void WaitForDisk()
        {
            FillDisk(true);
            Pass(5);
            FillDisk(false);
            Pass(2);
        }
    }

    /// <summary>The clock jumps when the computer wakes up. Until the war's usual end it would last half a day.</summary>
    [Fact]
    public void A_war_that_the_computer_has_slept_through_takes_place_on_the_next_day()
    {
        var ayla = _ayla = Ruler("Ayla", Own);
        ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Foe });
        // Correct moves the time of day without any time passing for the connection. Noon and 20
        // hours make 8:00 on the next day, long after the planned beginning.
        Clock.Correct(20 * 3600);
        Wait(10, ayla);
        Assert.Empty(ayla.Heard<SEBNationWarStartEventBody>());
        // Four more hours make it noon again, and the wait crosses the same minute as it would
        // have on the first day. Ayla doesn't declare again, so the old declaration still holds.
        Clock.Correct(4 * 3600);
        Wait(62, ayla);
        Assert.Single(ayla.Heard<SEBNationWarStartEventBody>());
    }

    [Fact]
    public void The_commander_counts_for_the_hero_who_strikes_the_last_blow()
    {
        var cai = Veteran("Cai");
        var ayla = Attack(cai);
        GoToWar(cai);
        // The two are in one party, and Cai wounds the commander first. The deed could thus be
        // credited to the party or to the first to strike, but only Ayla's last blow may count.
        foreach (var player in new[] { cai, ayla })
            Change(player, hero => hero.Sheet.PartyId = ayla.HeroId);
        var (commander, wars) = (Holder(1), Game.The<NationWars>());
        Game.Run(() => Game.The<Monsters>().Hurt(commander, HeroOf(cai), 1));
        Game.Run(() => Game.The<Monsters>().Hurt(commander, HeroOf(ayla), commander.Hp));
        Assert.Equal((0, 1), (wars.AllDeedsOf(HeroOf(cai)).Commanders, wars.AllDeedsOf(HeroOf(ayla)).Commanders));
    }

    [Fact]
    public void Heroes_travel_to_their_nations_posts_for_free_and_then_for_gems()
    {
        var ayla = Attack();
        Take(2);
        Change(ayla, hero => hero.Sheet.OwnDia = 15);
        // Post 3 has not been taken, so the way there is refused.
        ayla.Ask<NationWarTransmissionResponseBody>(new NationWarTransmissionCommandBody { targetAreaMonsterArrangeId = 3 }, code: 105);
        // Each row is the state after one journey. Three are free, the fourth costs 5 gems (from
        // 15 to 10) and the fifth costs 10 (from 10 to 0).
        foreach (var (free, paid, gems) in new[] { (1, 0, 15), (2, 0, 15), (3, 0, 15), (3, 1, 10), (3, 2, 0) })
        {
            Assert.Equal(
                Foe,
                ayla.Ask<NationWarTransmissionResponseBody>(
                    new NationWarTransmissionCommandBody { targetAreaMonsterArrangeId = 2 }
                ).targetNationId
            );
            // A journey takes two commands, and the counts come with the answer to the second.
            var there = ayla.Ask<ContinentEnterForNationWarTransmissionResponseBody>(
                new ContinentEnterForNationWarTransmissionCommandBody()
            );
            Assert.Equal((free, paid, gems), (there.nationWarFreeTransmissionCount, there.nationWarPaidTransmissionCount, there.ownDIa));
            Assert.InRange(there.entranceInfo.position.DistanceTo(Holder(2).Position), 0, 6);
        }
        // OwnDia is at 0 after the fifth journey. With UnOwnDia cleared as well, nothing is left
        // to pay for a sixth.
        Change(ayla, hero => hero.Sheet.UnOwnDia = 0);
        ayla.Ask<NationWarTransmissionResponseBody>(new NationWarTransmissionCommandBody { targetAreaMonsterArrangeId = 2 }, code: 106);
    }

    [Fact]
    public void Absent_heroes_are_called_to_the_front_and_those_who_leave_early_are_paid_by_mail()
    {
        var cai = Veteran("Cai");
        var ayla = Attack(cai);
        cai.Ask<NationWarCallTransmissionResponseBody>(new NationWarCallTransmissionCommandBody(), code: 102); // nobody is calling
        ayla.Ask<NationWarCallResponseBody>(new NationWarCallCommandBody());
        // A second call straight after the first is refused.
        ayla.Ask<NationWarCallResponseBody>(new NationWarCallCommandBody(), code: 105);
        Assert.Equal("Ayla", Assert.Single(cai.Heard<SEBNationWarCallEventBody>()).callerName);

        // He doesn't go. Later a champion calls, to the post that the nation is attacking by then.
        Wait(95, ayla, cai);
        // Ayla's call was removed from the list when it was checked above, so the single event
        // here is the champion's.
        var call = Assert.Single(cai.Heard<SEBNationWarCallEventBody>());
        Assert.Contains(Champions.All, champion => champion.Id == call.callerId && champion.NationId == Own);
        cai.Ask<NationWarCallTransmissionResponseBody>(new NationWarCallTransmissionCommandBody());
        var there = cai.Ask<ContinentEnterForNationWarCallTransmissionResponseBody>(
            new ContinentEnterForNationWarCallTransmissionCommandBody()
        ).entranceInfo;
        Assert.InRange(there.position.DistanceTo(Holder(6).Position), 0, 5);
        Wait(2, ayla, cai);
        // Closing the channel is how Cai leaves early. From here on he is not passed to Wait, as
        // he can't send anything.
        cai.Channel.Dispose();

        Take(2);
        Take(3);
        Take(1);
        Wait(2, ayla);
        // The token belongs to the account, so a new connection that uses it reaches the same
        // hero.
        var returned = Join(cai.Token);
        returned.LogIn();
        var login = returned.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = cai.HeroId });
        Assert.Contains(login.mails, mail =>
            mail.title == "WAR_MAIL_TITLE" && mail.content == "WAR_MAIL_WON" && mail.attachments.Length == 2
        );
        // He counts as one who took part and won, although he was gone when the commander fell.
        Assert.Equal((true, 1), (login.nationWarJoined, login.accNationWarWinCount));
    }

    /// <summary>What the client has heard during the war is what it hears after a new login.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_victory_counts_even_in_the_moment_of_the_arrival(bool isUndoneFirst)
    {
        var (ayla, bo) = (Ruler("Ayla", Own), Ruler("Bo", Foe));
        ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Foe });
        Wait(62, ayla, bo);
        GoToWar(bo);
        Wait(2, ayla, bo);
        // There is no Wait between her arrival and the victory, so the game has had only the steps
        // of her two commands to take note of her.
        GoToWar(ayla);
        // A victory that is followed by a refusal within the same Run must leave no trace. The
        // second one is then told once, with a count of 1 and not 2.
        if (isUndoneFirst)
            Assert.Throws<Refusal>(() => Game.Run(() =>
            {
                Win();
                throw new Refusal(Refusal.Fault);
            }));
        Game.Run(Win);
        Wait(2, ayla, bo);
        var told = Assert.Single(ayla.Heard<SEBNationWarKillCountUpdatedEventBody>()).killCount;
        var login = ayla.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = ayla.HeroId });
        Assert.Equal((1, 1), (told, login.nationWarKillCount));

        // Reports Bo's fall with Ayla as the attacker, without any fight.
        void Win() =>
            Game.The<Battle>().TellFall(HeroOf(bo).Place!, bo.HeroId, new PDHeroAttacker { heroId = ayla.HeroId, nationId = Own });
    }

    [Fact]
    public void Beside_people_a_defender_is_safe_from_strangers_to_the_war_but_not_from_the_enemy()
    {
        var (enemy, bo, stranger) = (Ruler("Ayla", Foe), Veteran("Bo"), Veteran("Cai"));
        // Nation 3 has no part in the war between the other two.
        Change(stranger, hero => hero.Sheet.NationId = 3);
        enemy.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Own });
        Wait(62, enemy, bo, stranger);
        foreach (var player in new[] { enemy, bo, stranger })
            Change(player, hero => hero.Position = new(3, .8f, -19)); // beside Wren
        Pass(2);
        // Only the enemy's hit may hurt Bo. Heard empties his list after each hit, so Single sees
        // the current rival's alone.
        Assert.Equal([false, true], new[] { stranger, enemy }.Select(Hurts));

        bool Hurts(Player rival)
        {
            rival.Hit(1, new PDHeroHitTarget(bo.HeroId));
            return !Assert.Single(bo.Heard<SEBHeroHitEventBody>()).hitResult.isImmortal;
        }
    }

    /// <summary>A client could keep its protection by not saying at whom it aims.</summary>
    [Fact]
    public void Whoever_is_left_alone_by_strangers_to_the_war_cannot_hurt_them_in_secret()
    {
        var (enemy, bo, stranger) = (Ruler("Ayla", Foe), Veteran("Bo"), Veteran("Cai"));
        Change(stranger, hero => hero.Sheet.NationId = 3);
        // Two defeats of Bo by the stranger are recorded beforehand. That sets this pair apart
        // from the one in the test above.
        for (var defeats = 0; defeats < 2; defeats++)
            Change(bo, hero => Game.The<Pvp>().Lose(hero, HeroOf(stranger)));
        enemy.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Own });
        Wait(62, enemy, bo, stranger);
        foreach (var player in new[] { bo, stranger })
            Change(player, hero => hero.Position = new(60, .8f, -50)); // far from people
        Pass(2);
        var hit = new PDHeroHitTarget(stranger.HeroId);
        // The cast names no target, while the hit that follows names the stranger. Such a hit must
        // do no harm.
        bo.Tell(new CEBSkillCastEventBody { heroId = bo.HeroId, placeInstanceId = bo.PlaceId, skillId = 1 });
        bo.Tell(new CEBSkillHitEventBody { heroId = bo.HeroId, placeInstanceId = bo.PlaceId, skillId = 1, hitId = 1, targets = [hit] });
        Assert.True(Assert.Single(stranger.Heard<SEBHeroHitEventBody>()).hitResult.isImmortal);
        // Player.Hit names the stranger in the cast already, so this time the blow does hurt.
        bo.Hit(1, hit);
        Assert.False(Assert.Single(stranger.Heard<SEBHeroHitEventBody>()).hitResult.isImmortal);
    }

    [Fact]
    public void A_war_cut_short_by_a_restart_pays_nothing()
    {
        var ayla = Ruler("Ayla", Own);
        ayla.Ask<NationWarDeclarationResponseBody>(new NationWarDeclarationCommandBody { targetNationId = Foe });
        // The restart comes about ten seconds after the war has begun.
        Wait(70, ayla);
        ayla = AfterRestart(ayla);
        // The unfinished war stands in the history as won by the attacked nation. There is neither
        // a result to read nor a war to join, so both are refused.
        Assert.Equal(Foe, Assert.Single(ayla.Ask<NationWarHistoryResponseBody>(new NationWarHistoryCommandBody()).histories).winNationId);
        ayla.Ask<NationWarResultResponseBody>(new NationWarResultCommandBody(), code: 101);
        ayla.Ask<NationWarJoinResponseBody>(new NationWarJoinCommandBody(), code: 101);
    }
}
