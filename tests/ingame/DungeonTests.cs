/*
 * Plays dungeon runs with a client and the server side by side, and compares what the player sees
 * with what the server holds. A test enters a dungeon with Enter, or logs in with Play and assigns
 * Me where something must be prepared before the arrival. It then waits with Until or Steps and
 * acts through Me.Do on the client or Game.Run on the server. Hero is the hero as the server knows
 * him, while Me.Hero is the client's idea of him, so an assertion often needs both. Time passes
 * during the waits, so the order of reading a value, waiting and acting matters.
 */
using ClientCommon;
using Mrvn;
using Server;
using Tests.Events;

namespace Tests.Ingame;

/// <summary>Every kind of dungeon from its card to its result and home again, and what is special about some.</summary>
public sealed class DungeonTests : DungeonTest
{
    /// <summary>Elements that the results of some kinds show besides items.</summary>
    static readonly Dictionary<EnDungeon, string> s_named = new()
    {
        [EnDungeon.OsirisRoom] = "Lines/ResultLine2",
        [EnDungeon.InfiniteWar] = "Lines/ResultLine0",
        [EnDungeon.FearAltar] = Prize + "Exp",
        [EnDungeon.ProofOfValor] = Prize + "Card",
        [EnDungeon.TradeShip] = Prize + "Gold",
        [EnDungeon.AnkouTomb] = Prize + "Gold",
        [EnDungeon.EliteDungeon] = "GradeList",
    };

    /// <summary>
    /// The client keeps its counters up to date from what it hears during the run. A new login
    /// receives them afresh, so any difference between the two reveals a wrong count on the client.
    /// </summary>
    [Theory, MemberData(nameof(Kinds))]
    public void Every_dungeon_can_be_won_and_left_and_its_counters_match_a_new_login(EnDungeon dungeon, int stage)
    {
        const int whetstone = SampleWorld.Ids.Item.Whetstone;
        Enter(dungeon, stage);
        // The coordinates are copied, so the expected place of return stays as it is now, whatever
        // happens to the sheet during the fight.
        var road = new Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        // Read after entering and before winning, so that the difference below holds what the run
        // itself paid.
        var purse = Hero.Sheet.Gold;
        Win();
        Steps(20);
        // Pictures are taken on request: the variable has to exist, its content is not looked at.
        if (Environment.GetEnvironmentVariable("PICTURES") != null)
            Views.UiTest.Picture(Me.App, $"result-{dungeon}");
        // Kinds without an entry in the table skip this check, so a kind with a special element in
        // its result has to be added there.
        if (s_named.TryGetValue(dungeon, out var strNamed))
            Assert.True(Me.Shown($"{Result}/{strNamed}"), strNamed);
        if (Me.Shown(Result))
        {
            // A hidden gold element counts as 0. A run that pays 500 without showing it therefore
            // fails with 500 against 0, just as one that shows a wrong amount does.
            Assert.Equal(Hero.Sheet.Gold - purse, Me.Shown($"{Result}/{Prize}Gold") ? Won("Gold") : 0);
            // The loot event is raised by hand while the result is open, and the steps after it
            // give a popup the time to appear before its absence is checked.
            Me.Do(() => CsGameEventUIToUI.Instance.OnEventDropObjectLooted([new CsDropObjectItem(2, whetstone, true, 1)], []));
            Steps(5);
            Assert.False(Me.Shown("PopupDropObject"), "Loot covers the result");
        }
        LeaveResult();
        IsHome(road);
        // Kinds whose card belongs to a tab must bring the player back to the open page of that
        // dungeon. For those with the default tab, there is no page to wait for.
        if (Me.Do(() => CardOf(dungeon).Tab) != EnSubMenu.Default)
            Until(() => Me.Shown("Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory/DungeonInfo"));
        // Taken from the first client before anyone logs in anew, so the values are those that it
        // worked out during the run.
        var (row, hero) = Known(Me, dungeon);
        var again = LogInAnew(Me);
        Assert.Equal((row, hero), Known(again, dungeon));
    }

    (string Row, (int, int, long) Hero) Known(SceneClient client, EnDungeon dungeon)
    {
        // The hero's rank arrives with the arena's page.
        client.Do(() => CsDungeonManager.Instance.SendFieldOfHonorInfo());
        // The answer must be in before the row is read, or the two clients could differ just
        // because one of them was asked too early.
        Settle();
        // Facts with "Date" in their key are left out. A card without a row gives an empty text,
        // and then stamina, free sweeps and experience are what is compared.
        return client.Do(() =>
        (
            string.Join(
                "\n",
                (CardOf(dungeon).Row is { } row ? Memory.Of(row) : [])
                    .Where(fact => !fact.Key.Contains("Date"))
                    .Select(fact => $"{fact.Key}: {fact.Value}")
            ),
            (client.Hero.Stamina, client.Hero.FreeSweepDailyCount, client.Hero.Exp)));
    }

    /// <summary>The amount of gold or experience shown in the result.</summary>
    long Won(string value) =>
        Me.Do(() =>
            long.Parse(
                Scenes.GetNode($"{Result}/{Prize}{value}/TextCount").Get<Label>().Text,
                System.Globalization.NumberStyles.AllowThousands,
                System.Globalization.CultureInfo.InvariantCulture
            )
        );

    [Theory, MemberData(nameof(Kinds))]
    public void A_hero_who_gives_up_returns_to_where_he_came_from(EnDungeon dungeon, int stage)
    {
        Enter(dungeon, stage);
        var road = new Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        // Auto-play is on when the hero leaves, otherwise the last assertion would hold without
        // anything having been switched off.
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Me.Do(() => CsDungeonKind.Now!.Leave());
        IsHome(road);
        NothingIsLeft();
        Assert.False(Me.Do(() => CsDungeonManager.Instance.Auto), "auto-play would not start in the next dungeon");
    }

    [Fact]
    public void Each_wave_of_the_gold_dungeon_has_its_own_message()
    {
        Enter(EnDungeon.GoldDungeon, 1);
        // The dialog is read in every round of the wait and the same text is met many times, hence
        // a set.
        var said = new HashSet<string>();
        Until(() =>
        {
            GoToThem();
            Game.Run(() =>
            {
                // The loop runs over a copy, because a blow as strong as the remaining health can
                // take the thief out of the collection.
                foreach (var thief in Hero.Place!.Monsters.Values.ToArray())
                    Game.The<Monsters>().Hurt(thief, Hero, thief.Hp);
            });
            if (Me.Shown("PanelQuest/ImageDungeonNpcDialog"))
                said.Add(Me.Do(() => Scenes.GetNode("PanelQuest/ImageDungeonNpcDialog/TextDialog").Get<Label>().Text));
            return Me.Shown(Result);
        }, seconds: 120);
        // The expected texts are not made distinct, but the collected ones are. Two waves sharing
        // a text would give two entries against one and fail, which is how the test demands a
        // message of its own for each wave. Sorting makes the order of appearance irrelevant.
        Assert.Equal(
            Me.Do(() =>
                CsGameData
                    .Instance.GoldDungeon!.GoldDungeonDifficultyList[0]
                    .GoldDungeonStepList[0]
                    .GoldDungeonStepWaveList.Select(wave => wave.GuideContent)
                    .Order()
                    .ToArray()
            ),
            said.Order()
        );
    }

    [Fact]
    public void Messages_of_a_step_that_is_over_are_not_shown_any_more()
    {
        const string message = "PanelQuest/ImageDungeonNpcDialog";
        foreach (var guide in Data.storyDungeonGuides.Where(guide => guide.step == 2))
            (guide.step, guide.no) = (1, 2); // now the first step has two messages, and the second none
        Enter(EnDungeon.StoryDungeon, 1);
        Until(() => Me.Shown(message));
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        // The first step has to be over while its message may still be on the screen. Auto-play is
        // stopped right after that, so that the hero does not run through the second step as well.
        Until(() => Me.Do(() => CsDungeonManager.Instance.StoryDungeonStep!.Step) == 2);
        Me.Do(() => CsDungeonManager.Instance.StopAutoPlay(this));
        Until(() => !Me.Shown(message));
        // The message is looked for over 6 x 30 = 180 steps, so one that comes back late is
        // caught, too.
        for (var seconds = 0; seconds < 6; seconds++)
        {
            Steps(30);
            Assert.True(IsUnhurt() && !Me.Shown(message));
        }
    }

    /// <summary>
    /// From automatic fighting, the cancel button is expected to stop the hero with one press, and
    /// the battle button with two.
    /// </summary>
    [Theory, InlineData("Canvas/PanelQuest/ButtonAutoCancel", 1), InlineData("Canvas/PanelConsumItemMenu/ButtonBattle", 2)]
    public void A_hero_whom_the_dungeon_leads_goes_to_the_next_monsters_until_he_is_stopped(string button, int presses)
    {
        Enter(EnDungeon.StoryDungeon, 1);
        // The tap must wait until the dungeon has started, no scene is being directed and the hero
        // is idle, so that it meets a hero who is free to set off.
        Until(() => Me.Do(() =>
            CsDungeonManager.Instance.DungeonStart()
            && !CsIngameData.Instance.Directing
            && CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle
        ));
        Me.Tap("PanelDungeonQuest/ToggleDungeonQuest");
        // A monster with less than its full health proves that the hero has arrived and struck.
        Until(() => Hero.Place!.Monsters.Values.Any(monster => monster.Hp < monster.MaxHp), seconds: 60);
        Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().ResetBattleMode()); // as if the hero had opened a chest
        Assert.True(Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"));
        // Nothing in the test sets the mode again after the reset, so it must be auto-play that
        // brings the automatic fighting back.
        Until(() => Me.Do(() => CsIngameData.Instance.AutoBattleMode) == EnBattleMode.Auto);
        for (var i = 0; i < presses; i++)
        {
            Me.Tap(button);
            Steps(20);
        }
        // Both have to be off: a hero who merely stopped fighting would still be led to the next
        // monsters.
        Assert.Equal(
            (EnBattleMode.None, false),
            Me.Do(() => (CsIngameData.Instance.AutoBattleMode, CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying))
        );
    }

    [Fact]
    public void A_hero_who_dashes_onto_a_box_can_take_it()
    {
        // The distance by which the server's idea of the hero is behind the client's, as in the
        // middle of a dash.
        const float dash = 6;
        Enter(EnDungeon.ProofOfValor, 1);
        CsBuffBoxArea? box = null;
        Until(() => IsUnhurt() && Me.Do(() => (box = Scenes.FindFirst<CsBuffBoxArea>()) != null), seconds: 60);
        var at = Me.Do(() => box!.Node.Position);
        // The server's hero is put 6 beside the box and the client's right onto it. Taking the box
        // thus works only if the server accepts such a gap.
        Game.Run(() => Hero.Position = new(at.X + dash, Hero.Position.y, at.Z));
        Me.Do(() => CsGameData.Instance.MyHeroTransform!.Position = at);
        // The variable is not assigned again, so this wait relies on a destroyed component being
        // equal to null.
        Until(() => Me.Do(() => box == null));
        Assert.False(Me.Do(() => CsPanelModal.IsAsking), "a message box covers the fight");
    }

    [Fact]
    public void A_well_in_the_ruins_is_only_offered_to_a_hero_who_is_cursed()
    {
        Enter(EnDungeon.RuinsReclaim, 1);
        // The hero has to fight his way to the first wave, which is why this wait is allowed 120
        // seconds.
        Until(() =>
        {
            GoToThem();
            return IsUnhurt() && Me.Do(() => CsDungeonManager.Instance.RuinsReclaimStepWave != null);
        }, seconds: 120);
        Me.Do(() => CsDungeonManager.Instance.StopAutoPlay(this));
        CsRuinsReclaimObject? well = null;
        Until(() => IsUnhurt() && Me.Do(() => (well = Scenes.FindFirst<CsRuinsReclaimObject>()) != null), seconds: 40);
        // The hero stands 1.5 away from the well, within reach. If nothing is offered here, the
        // missing curse is the reason and not the distance, as the same spot has to bring the
        // offer once he is cursed.
        Me.Do(() => CsGameData.Instance.MyHeroTransform!.Position = well!.Node.Position + new Vector3(0, 0, -1.5f));
        Assert.False(IsOffered());
        Me.Hear(new SEBRuinsReclaimMonsterTransformationStartEventBody { transformationMonsterId = SampleWorld.Ids.Monster.DewSlime });
        Assert.True(IsOffered());

        // The curse ends just as the player presses the button.
        Me.Do(() => CsDungeonManager.Instance.DugeonObjectInteractionStart());
        // Makes sure that the request is still unanswered when the curse ends, which is the
        // overlap to be tested.
        Assert.True(Me.Do(() => CsDungeonManager.Instance.WaitResponse));
        Me.Hear(new SEBRuinsReclaimMonsterTransformationFinishedEventBody());
        Assert.False(IsOffered());
        Assert.False(Me.Do(() => CsPanelModal.IsAsking), "the player is told that only the cursed need a well");

        bool IsOffered()
        {
            // The offer is not renewed at once after an event or a change of position, so some
            // steps pass before it is read.
            Steps(30);
            return Me.Do(() => CsOffers.Instance.Offer is CsOfferDungeon);
        }
    }

    /// <summary>The bar would show the old health until the next blow, and whoever has fallen would fight on.</summary>
    [Fact]
    public void A_curse_undoes_no_blow_that_is_still_to_be_seen()
    {
        Enter(EnDungeon.RuinsReclaim, 1);
        // The moment of the blow, taken before the curse. The steps that follow make the curse the
        // later of the two.
        var told = Me.Do(() => Time.Now);
        Steps(3);
        Me.Hear(new SEBRuinsReclaimMonsterTransformationStartEventBody { transformationMonsterId = SampleWorld.Ids.Monster.DewSlime });
        // The blow arrives after the curse but carries the earlier time. Its 7 health points must
        // still be what the hero has in the end.
        Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AttackByHit(new() { hp = 7 }, told, null, false, false));
        Assert.Equal(7, Me.Hero.Hp);
    }

    /// <summary>
    /// Pairs each dungeon with the event that begins its fight, so that the test can deliver the
    /// right one itself.
    /// </summary>
    public static TheoryData<EnDungeon, SEBServerEventBody> Duels => new()
    {
        { EnDungeon.EliteDungeon, new SEBEliteDungeonStartEventBody() },
        { EnDungeon.ProofOfValor, new SEBProofOfValorStartEventBody() },
    };

    /// <summary>After a pause, such as a window being moved, a computer hears everything at once.</summary>
    [Theory, MemberData(nameof(Duels))]
    public void A_beast_can_be_hit_even_if_its_fight_begins_at_the_moment_of_arrival(EnDungeon dungeon, SEBServerEventBody start)
    {
        // Logs in without entering, because the handler below must be in place before the hero
        // arrives.
        Me = Play("Ayla");
        var begun = false;
        // The start is delivered from within the arrival event, so no step of the scene lies
        // between the two.
        Me.Do(() => CsDungeonManager.Instance.EventDungeonArrived += () =>
        {
            SceneClient.Deliver(start);
            begun = true;
        });
        Me.Do(() => CardOf(dungeon).Enter(1));
        CsMonster? beast = null;
        // The flag is checked first, so a beast that is found before the start was delivered does
        // not end the wait.
        Until(() => begun && (beast = Me.Do(() => Scenes.FindNode("Monster")?.FindAll<CsMonster>().FirstOrDefault())) != null, seconds: 40);
        Assert.True(Me.Do(() => beast!.Find<CapsuleCollider>()!.Enabled));
    }

    /// <summary>
    /// Level 25 is tried with a victory and a defeat, as both must offer the gems. Level 30 is the
    /// maximum and must not.
    /// </summary>
    [Theory, InlineData(25, true), InlineData(25, false), InlineData(30, true)]
    public void Gems_triple_the_experience_once_and_only_below_the_maximum_level(int level, bool wins)
    {
        Level = level;
        // For a defeat, the time limit is cut to 5 beyond the start delay, so a delay of 10 gives
        // a limit of 15. This happens before the hero enters, so that the run begins with it.
        if (!wins)
            Game.Run(() => Game.Data.Rows.tradeShip.limitTime = Game.Data.Rows.tradeShip.startDelayTime + 5);
        Enter(EnDungeon.TradeShip, 1);
        if (wins)
            Win();
        else
            LoseAfterOneBlow();
        Steps(20);
        const string offer = Result + "/MoreExp";
        // The experience must be shown at both levels, the offer below 30 alone: level 25 expects
        // (true, true) and level 30 (false, true).
        Assert.Equal((level < 30, true), (Me.Shown(offer), Me.Shown($"{Result}/{Prize}Exp")));
        if (level == 30)
            return;
        Assert.Equal("x 3", Me.Do(() => Scenes.GetNode(offer + "/ToggleList/Toggle2/Text").Get<Label>().Text));
        // Both are read before the purchase, since the label shows the tripled amount afterwards
        // and the gems are gone.
        var (once, gems) = (Won("Exp"), Hero.Sheet.UnOwnDia);
        Me.Tap(offer + "/ToggleList/Toggle2");
        Steps(3);
        Me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => !Me.Shown(offer));
        // With 1,200 shown before, 3,600 must be shown now. The gems are checked on the server,
        // which must have taken the price exactly once.
        Assert.Equal((once * 3, gems - Game.Data.Rows.tradeShip.exp3xRewardRequiredUnOwnDia), (Won("Exp"), Hero.Sheet.UnOwnDia));
        Assert.Empty(Me.Errors);

        void LoseAfterOneBlow()
        {
            Until(() => Hero.Place!.Monsters.Count > 0);
            Game.Run(() =>
            {
                // One raider falls, so that a lost run has some experience, too: three times 0
                // would still be 0 and prove nothing. The filter passes over monsters that this
                // hero cannot hurt at the moment.
                var raider = Hero.Place!.Monsters.Values.First(monster => monster.CanBeHurtBy(Hero));
                Game.The<Monsters>().Hurt(raider, Hero, raider.Hp);
            });
            Until(() => Me.Shown(Result));
        }
    }

    [Fact]
    public void The_result_shows_only_this_dungeons_gold_even_after_a_sweep_during_the_search()
    {
        Enter(EnDungeon.TradeShip, 1, whileSearching: () => CsDungeonManager.Instance.SendGoldDungeonSweep(2));
        // Read after the sweep that was sent during the search, so its gold is not part of the
        // expected difference. A result that added it would show too much.
        var before = Hero.Sheet.Gold;
        Win();
        Steps(20);
        Assert.Equal(Hero.Sheet.Gold - before, Won("Gold"));
    }

    /// <summary>Otherwise thieves get away while the player sees them far from the way out.</summary>
    [Theory, InlineData(EnDungeon.GoldDungeon), InlineData(EnDungeon.OsirisRoom)]
    public void Monsters_that_walk_to_a_goal_are_seen_where_they_are(EnDungeon dungeon)
    {
        Enter(dungeon, 1);
        Until(() => IsUnhurt() && Hero.Place!.Monsters.Values.Any(monster => monster.Goal != null), seconds: 60);
        // One walker is chosen on the server and followed by its id on both sides. The client must
        // show it exactly once, or Single throws.
        var walker = Hero.Place!.Monsters.Values.First(monster => monster.Goal != null);
        Settle(5);
        var seen = Me.Do(() => CsIngameData.Instance.Scene!.Node.FindAll<CsMonster>().Single(one => one.InstanceId == walker.InstanceId));
        var farthest = 0f;
        // Follows the walker until the server no longer has it, and keeps the largest gap met on
        // the way, so a short lapse counts as well.
        while (IsUnhurt() && Hero.Place.Monsters.ContainsKey(walker.InstanceId))
        {
            var (at, shown) = (walker.Position, Me.Do(() => seen.Node.Position));
            // Height is ignored: the two sides are compared on the ground, by x and z.
            farthest = Math.Max(farthest, Vector2.Distance(new(at.x, at.z), new(shown.X, shown.Z)));
            Steps(3);
        }
        // The lower bound fails a run in which nothing was compared or nothing moved. The upper
        // one grows with the delay of the connection: if (Lag + Burst) * Frame is 0.25, it is 1.5
        // + 0.5 = 2.
        Assert.InRange(farthest, .1f, 1.5f + 2 * (Lag + Burst) * Frame);
    }

    [Fact]
    public void A_blessing_bought_inside_ends_with_the_run()
    {
        const string button = "PanelMenuTop/ButtonMoneyBuff", popup = "PopupDungeonBuff/ImageBackground/";
        Enter(EnDungeon.OsirisRoom, 1);
        // Server and client both get the same purse, so that both must arrive at 200 after paying
        // 800 for the first blessing.
        Game.Run(() => (Hero.Sheet.Gold, Hero.Sheet.OwnDia) = (1000, 100));
        Me.Do(() => (Me.Hero.Gold, Me.Hero.OwnDia) = (1000, 100));
        var before = Strength();
        Until(() => Me.Shown(button));
        Buy(gems: false);
        Until(() => Strength() > before);
        Settle();
        Assert.Equal((200, 200), (Hero.Sheet.Gold, Me.Hero.Gold));
        // Two texts are accepted, as the clock runs on while the test waits.
        Until(() => Me.Do(() => Scenes.FindNode(button + "/Text")!.Get<Label>().Text) is "01:57" or "01:58");

        // Buying another blessing replaces this one, after a confirmation.
        var first = Strength();
        Buy(gems: true);
        Me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => Strength() > first);
        Win();
        Steps(10);
        // The strength is the server's and must be back at its value from before the first
        // purchase, while the client must have forgotten the blessing as well.
        Assert.Equal((before, false), (Strength(), Me.Do(() => CsDungeonManager.Instance.IsBlessed)));
        Assert.Empty(Me.Errors);

        int Strength() => Game.Run(() => Game.The<Growth>().AttrsOf(Hero)[2]);

        void Buy(bool gems)
        {
            Me.Tap(button);
            Until(() => Me.Shown("PopupDungeonBuff"));
            // Without gems, the popup's own selection is bought. With them, the second entry is
            // chosen first.
            if (gems)
                Me.Tap(popup + "BuffList/Toggle1");
            Steps(2);
            if (Environment.GetEnvironmentVariable("PICTURES") != null)
                Views.UiTest.Picture(Me.App, "blessing");
            Me.Tap(popup + "ButtonApply");
            Steps(2);
        }
    }

    [Fact]
    public void In_a_story_dungeon_the_camera_comes_closer_while_the_player_runs()
    {
        Enter(EnDungeon.StoryDungeon, 1);
        bool IsClose() => Me.Do(() => CsIngameData.Instance.InGameDungeonCamera!.IsAcceleartionCameraPlay());
        // The key stays down during the first wait, as the camera must come closer while the hero
        // is running and go back once he stops.
        Me.App.Input.KeyDown(Key.W);
        Until(IsClose);
        Me.App.Input.KeyUp(Key.W);
        Until(() => !IsClose());
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void On_a_higher_difficulty_the_hero_rides_a_tamed_monster_through_a_room()
    {
        Me = Play("Ayla");
        // The record of a completed first difficulty is written before the request to enter, which
        // asks for the second difficulty of the second dungeon.
        Game.Run(() => Hero.State<Runs.Records>().Kinds["StoryDungeon2"] = new() { Cleared = { [1] = 1 } });
        Me.Do(() => CsDungeonManager.Instance.SendContinentExitForStoryDungeonEnter(2, 2));
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands, seconds: 40);
        // Clears one group of monsters after another until the button for the mount appears.
        Until(() =>
        {
            GoToThem();
            KillAll();
            return Me.Shown("MonsterTame/ButtonMount");
        }, seconds: 120);
        // A single press is enough, even from far away, but not during an attack.
        Until(() => Me.Do(() => !CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().SkillStatus.IsStatusPlayAnim));
        Me.App.Input.KeyDown(Key.E);
        Me.App.Input.KeyUp(Key.E);
        Until(() => Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsTransformationStateTame()), seconds: 25);

        // The mount fights for the hero, automatically and while the attack key is held, and leaves before the last door.
        Until(() => Hero.Place!.Monsters.Count > 0, seconds: 30);
        var all = Hero.Place!.Monsters.Values.Sum(monster => monster.Hp);
        // Auto-play is started anew in every round, so the wait does not depend on a single start
        // being enough.
        Until(() =>
        {
            Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
            return HasStruck();
        }, seconds: 60);
        var (name, head) = Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>() is var hero
            ? (hero.PlateHeight, hero.Form!.Find<Figure>()!.Height)
            : default);
        // The name must float above the head of the mount's figure, by at most 1.
        Assert.InRange(name, head, head + 1);
        Me.Do(() => CsDungeonManager.Instance.StopAutoPlay(this));
        Steps(60);
        // Called for its effect and not its answer: it takes the present health as the new basis,
        // so blows of auto-play that landed during the 60 steps are not credited to the attack
        // key.
        HasStruck();
        Me.App.Input.KeyDown(Key.Space);
        for (var blows = 0; blows < 3; blows++)
            Until(HasStruck);
        Me.App.Input.KeyUp(Key.Space);
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());

        // Compares the monsters' total health with that of the last call and remembers the new
        // one. From 900 to 850 it answers true, and false if asked again at 850. Newcomers that
        // raise the total to 1000 give false and a new basis of 1000.
        bool HasStruck()
        {
            var (before, left) = (all, Hero.Place!.Monsters.Values.Sum(monster => monster.Hp));
            all = left;
            return left < before;
        }

        // Automatic play continues without it.
        KillAll();
        Until(() => Me.Do(() => !CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsTransformationStateTame()));
        Assert.True(Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AutoPlay is CsPlayThemeDungeonStory));
        Win();
        Steps(60);
        // A positive product means that the camera is in front of the hero and sees his face.
        Assert.True(Me.Do(() =>
        {
            var hero = CsGameData.Instance.MyHeroTransform!;
            return Vector3.Dot(hero.Forward, Camera.Main!.Node.Position - hero.Position) > 0;
        }), "The camera shows the victor's back.");
        // Each story dungeon has its own counters.
        Assert.Equal(
            [(0, 0), (1, 2)],
            Me.Do(() => CsGameData.Instance.StoryDungeonList.Select(tale => (tale.PlayCount, tale.ClearMaxDifficulty)).ToArray())
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_entrance_of_a_boss_does_not_change_how_the_player_wants_to_fight()
    {
        ReachBoss();
        Me.Do(() =>
        {
            CsDungeonManager.Instance.StopAutoPlay(this);
            CsMyPlayer.Begin(CsFight.None.Switch(EnBattleMode.Auto));
        });
        KillAll();
        // Two waits are needed. Without the first, the second would be over before the entrance
        // has even begun.
        Until(() => Me.Do(() => CsIngameData.Instance.Directing));
        Until(() => Me.Do(() => !CsIngameData.Instance.Directing));
        Assert.Equal(EnBattleMode.Auto, Me.Do(() => CsIngameData.Instance.AutoBattleMode));
    }

    [Fact]
    public void The_name_of_a_boss_replaces_the_main_screen_until_it_is_skipped()
    {
        Enter(EnDungeon.ExpDungeon, 1);
        // The event is raised by hand, so no boss has to be reached for this.
        Me.Do(() => CsGameEventToUI.Instance.OnEventBossAppear("Old Tyrant", true));
        Assert.Equal((true, 0), Seen());
        Me.Tap("Canvas2/PanelDungeon/PopupBoss/ButtonSkip");
        Steps(3);
        Assert.Equal((false, 1), Seen());

        (bool Name, float Screen) Seen() => (Me.Shown("PopupBoss"), Me.Do(() => Scenes.GetNode("Canvas").Rect.Alpha));
    }

    /// <summary>Otherwise the quest board would claim that auto-play is on while the hero stands still.</summary>
    [Fact]
    public void Choosing_a_dungeon_stops_auto_play_of_the_story()
    {
        Me = Play("Ayla");
        Me.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        // The hero must really be following the story first, otherwise the final check would be
        // true from the start.
        Until(() => Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AutoPlay is CsPlayThemeQuestMain));
        Me.Do(() => CardOf(EnDungeon.ExpDungeon).Enter(1));
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands, seconds: 40);
        Assert.False(Me.Do(() => CsMainQuestManager.Instance.Auto));
    }

    /// <summary>The map can be opened in a dungeon, and the party may call.</summary>
    [Fact]
    public void Choosing_a_place_outside_leaves_auto_play_in_the_dungeon_on()
    {
        Enter(EnDungeon.ExpDungeon, 1);
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Steps(30);
        // False means that the move was refused.
        Assert.False(Me.Do(() => CsGameEventToIngame.Instance.OnEventMapMove(1, Me.Hero.Nation!.NationId, new(5, 0, 5), 0)));
        string? told = null;
        // Subscribed after the attempt with the map, so the text can only come from something
        // later, such as the party's call.
        Me.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told = text);
        Me.Do(() => CsGameEventToIngame.Instance.OnEventPartyCalled(1, Me.Hero.Nation!.NationId, new(5, 0, 5)));
        Assert.Equal("Finish the dungeon first.", told);
        Assert.True(Me.Do(() => CsDungeonManager.Instance.Auto));
    }

    /// <summary>The whole process as a player experiences it, while auto-play does the fighting.</summary>
    [Fact]
    public void Auto_play_leads_from_the_card_to_the_result_and_back_to_the_open_page()
    {
        const string page = "Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory";
        Me = Play("Ayla");
        Me.Do(() => CsGameEventUIToUI.Instance.OnEventPopupOpen(EnMainMenu.Dungeon, EnSubMenu.IndividualDungeon, null));
        Until(() => Me.Shown(page + "/Scroll View/Viewport/Content/ButtonDungeon0"));
        Me.Tap(page + "/Scroll View/Viewport/Content/ButtonDungeon0");
        Steps(3);
        Me.Tap(page + "/DungeonInfo/ImageBackground/Scroll View/Viewport/Content/ToggleDungeonStep0");
        Steps(3);
        Me.Tap(page + "/DungeonInfo/ImageBackground/DungeonInfo/ButtonChallenge");
        // The toggle may not exist yet. A missing node gives null, which is not equal to true, and
        // the wait goes on.
        Until(
            () => Me.Do(() => Scenes.FindNode("Canvas/PanelDungeonQuest/ToggleDungeonQuest")?.Get<Toggle>().Interactable == true),
            seconds: 60
        );
        Me.Tap("Canvas/PanelDungeonQuest/ToggleDungeonQuest");
        var all = Hero.Place!.Monsters.Count;
        // A falling number of monsters shows that auto-play defeats them by itself. Win then
        // shortens the rest.
        Until(() => Hero.Place!.Monsters.Count < all, seconds: 60);
        Win();
        Me.Tap(Result + "/ButtonExit");
        Until(() => Me.Stands && Me.Shown(page + "/DungeonInfo"), seconds: 30);
        Steps(3);
        // The label counts down: one of two entries is left after the victory, and the sweep below
        // uses up the other, giving "0 / 2".
        Assert.Equal("1 / 2", Count());

        // A completed difficulty can be swept the next time.
        Me.Tap(page + "/DungeonInfo/ImageBackground/Scroll View/Viewport/Content/ToggleDungeonStep0");
        Steps(3);
        Me.Tap(page + "/DungeonInfo/ImageBackground/DungeonInfo/ButtonSweep");
        Steps(3);
        Me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => Count() == "0 / 2");

        // Escape leads back to the cards.
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Assert.Equal((false, true), (Me.Shown(page + "/DungeonInfo"), Me.Shown(page + "/Scroll View")));

        string Count() =>
            Me.Do(() => Scenes.GetNode(page + "/DungeonInfo/ImageBackground/DungeonInfo/InfoList/InfoCount/TextValue").Get<Label>().Text);
        Assert.Empty(Me.Errors);
    }
}
