/*
 * Runs several clients against one game and checks that heroes are matched, enter dungeons, and
 * see the same things there. A test starts players with Play, or PlayInParty for a ready party,
 * gives commands through the client's Do or Tap, and waits with Until for the result, because
 * answers take a number of steps to arrive. HeroOf and Game show the server's side; what is read
 * within Do belongs to that client. Changes to the server's data go through Game.Run, apart from
 * rows that are adjusted before anybody plays.
 */
using Mrvn;
using Server;

namespace Tests.Ingame;

/// <summary>Heroes find each other and enter a dungeon together.</summary>
public sealed class PartyDungeonTests : SceneTest
{
    const string Page = "Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory",
        Window = "Canvas2/PanelDungeon/MatchingState",
        Board = "Canvas/PanelQuest/QuestPartyPanel/";
    /// <summary>
    /// Paths within the page on which a dungeon is chosen. They build on Page, so a change to the
    /// page's place in the tree is made there.
    /// </summary>
    const string Info = Page + "/DungeonInfo/ImageBackground/DungeonInfo/",
        SearchButton = Info + "ButtonChallenge",
        TeamSwitch = Info + "ToggleTeam";

    /// <summary>
    /// Level 30 is what the party list shows in "Lv. 30  Bo", so changing it here affects that test
    /// too.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
        Game.The<Inventory>().Give(hero, SampleWorld.Dungeons.Horn, 1, owned: true, 0);
    }

    /// <summary>
    /// The hero as the server knows him, in contrast to client.Hero. The client must be playing, or
    /// there is nobody to find.
    /// </summary>
    Hero HeroOf(SceneClient client) => Game.People.Hero(client.HeroId)!;
    /// <summary>
    /// The server moves a hero before his client has finished, so both must agree: a place that is
    /// no continent, and a hero who stands in it. A hero between two places has none and counts as
    /// outside.
    /// </summary>
    bool IsInside(SceneClient client) => HeroOf(client).Place is { IsContinent: false } && client.Stands;

    /// <summary>
    /// Opens the dungeon's page without starting a search.
    /// </summary>
    static void Open(SceneClient client, EnDungeon dungeon) => client.Do(() => GoTo.Dungeon(dungeon));
    /// <summary>The short messages that this player sees from now on.</summary>
    static List<string> Toasts(SceneClient client)
    {
        List<string> toasts = [];
        // Messages shown before this call are missing from the list, so it has to be made before
        // the action whose message is expected.
        client.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => toasts.Add(text));
        return toasts;
    }

    /// <summary>
    /// Scenes is static and means the scene of the client whose Do is running. Outside of it, the
    /// text of another player could be read.
    /// </summary>
    static string Text(SceneClient client, string path) => client.Do(() => Scenes.GetNode(path).Get<Label>().Text);

    /// <summary>
    /// Follows one visit from the search to the departure: closing the window keeps the search
    /// alive, the two are matched, both see each other and the hits, and one can leave without
    /// taking the other along.
    /// </summary>
    [Fact]
    public void Two_searching_heroes_meet_and_see_each_others_hits()
    {
        var (ayla, bo) = (Play("Ayla"), Play("Bo"));
        Open(ayla, EnDungeon.SoulCoveter);
        Until(() => ayla.Shown(SearchButton));
        ayla.Tap(SearchButton);
        Until(() => ayla.Shown(Window));
        Assert.Equal("Looking for heroes", Text(ayla, Window + "/ImageBackground/TextState"));

        // The search continues after its window is closed, and the page can show it again.
        ayla.Tap(Window + "/ImageBackground/ButtonClose");
        Steps(5);
        Assert.Equal((false, "Show the search"), (ayla.Shown(Window), Text(ayla, SearchButton + "/Text")));
        ayla.Tap(SearchButton);
        Until(() => ayla.Shown(Window));
        // Bo searches without using the page, since the buttons were tried with Ayla. His search
        // completes the pair.
        bo.Do(() => CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1));
        Until(() => IsInside(ayla) && IsInside(bo), seconds: 40);
        Assert.Same(HeroOf(ayla).Place, HeroOf(bo).Place);
        // The window must close by itself once the dungeon has been entered.
        Assert.False(ayla.Shown(Window));
        Until(() => ayla.Sees(bo) != null && bo.Sees(ayla) != null);

        // The quest board's other tab lists the party members.
        ayla.Tap(Board + "ToggleList/ToggleParty");
        Until(() => ayla.Shown(Board + "Matching/ButtonMatchingList/PartyMember0"));
        Assert.Equal(
            ("Lv. 30  Bo", false),
            (
                Text(ayla, Board + "Matching/ButtonMatchingList/PartyMember0/TextLevelName"),
                ayla.Shown(Board + "Matching/ButtonMatchingList/PartyMember1")
            )
        );

        // The bar next to Bo's name follows his health.
        const string bar = Board + "Matching/ButtonMatchingList/PartyMember0/Slider";
        int BarOfBo() => ayla.Do(() => (int)Scenes.GetNode(bar).Get<Slider>().Value);
        // Two different values are tried, so that a bar which happens to stand at one of them
        // can't pass. The health is changed in Ayla's view of Bo, not on the server.
        foreach (var hp in (int[])[1, 50])
        {
            ayla.Do(() => ayla.Sees(bo)!.Hp = hp);
            Assert.Equal(hp, BarOfBo());
        }

        // The automatic play starts when there is something to fight.
        Until(() => HeroOf(ayla).Place!.Monsters.Count > 0);
        ayla.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        // Ayla fights, but Bo's client is asked. A wounded monster there shows that her hits were
        // passed on to him.
        Until(
            () => bo.Do(() => CsGameData.Instance.ListMonsterObjectInfo.Exists(monster => monster.GetHp() < monster.GetMaxHp())),
            seconds: 40
        );

        // One hero leaves, the other stays.
        bo.Tap(Board + "ToggleList/ToggleParty");
        // Ayla's row must have been there, or its absence after she left would prove nothing.
        Until(() => bo.Shown(Board + "Matching/ButtonMatchingList/PartyMember0"));
        ayla.Do(() => CsDungeonKind.Now!.Leave());
        Until(() => HeroOf(ayla).Place is { IsContinent: true } && ayla.Stands, seconds: 40);
        // The row has to be gone by the time Ayla stands on the continent again; Bo remains
        // inside.
        Assert.Equal((true, false), (IsInside(bo), bo.Shown(Board + "Matching/ButtonMatchingList/PartyMember0")));
        Assert.Empty(ayla.Errors.Concat(bo.Errors));
    }

    [Fact]
    public void A_hero_who_steps_on_a_trap_is_slowed_for_a_while()
    {
        // Steps 0 to 100 keep the trap active from the beginning, so the heroes needn't play up to
        // it. The row is changed before anybody enters.
        var trap = Game.Data.Rows.dragonNestTraps[0];
        (trap.activationStepNo, trap.deactivationStepNo) = (0, 100);
        var (ayla, bo) = (Play("Ayla"), Play("Bo"));
        foreach (var client in (SceneClient[])[ayla, bo])
            client.Do(() => CsDungeonKind.Of(EnDungeon.DragonNest)!.Search(false, 1));
        Until(() => IsInside(ayla) && IsInside(bo) && bo.Sees(ayla) != null, seconds: 60);
        // Takes the speed of Ayla twice: from her own client, and from the figure that Bo sees.
        // Both must slow down and recover together.
        float[] Pace() =>
            [ayla.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().GetHeroMoveSpeed()), bo.Sees(ayla)!.GetHeroMoveSpeed()];
        var (usual, safe) = (Pace(), HeroOf(ayla).Position);
        // She is put on the trap by the server and keeps her old height; only X and Z come from
        // the trap.
        Game.Run(() => HeroOf(ayla).Position = new(trap.xPosition, safe.y, trap.zPosition));
        // The trap halves the speed, and the comparison is exact in both views.
        Until(() => Pace().Zip(usual).All(pace => pace.First == pace.Second * .5f));
        // She leaves the trap before the wait, so that the slowdown can run out.
        Game.Run(() => HeroOf(ayla).Position = safe);
        Until(() => Pace().SequenceEqual(usual));
        Assert.Empty(ayla.Errors.Concat(bo.Errors));
    }

    [Fact]
    public void Heroes_of_a_nation_who_beat_the_dragon_together_can_form_a_party()
    {
        const string row = "Canvas2/PanelDungeon/PopupResult/People/Person";
        var (ayla, bo) = (Play("Ayla"), Play("Bo"));
        foreach (var client in (SceneClient[])[ayla, bo])
            client.Do(() => CsDungeonKind.Of(EnDungeon.DragonNest)!.Search(false, 1));
        Until(() => IsInside(ayla) && IsInside(bo) && bo.Sees(ayla) != null, seconds: 60);
        // The clients are handed the event of the victory directly, so no dragon has to be fought.
        // Cai isn't playing; he stands for a hero of another nation.
        foreach (var client in (SceneClient[])[ayla, bo])
            client.Hear(
                new ClientCommon.SEBDragonNestClearEventBody
                {
                    clearedHeroes =
                    [
                        new() { id = ayla.HeroId, name = "Ayla", nationId = 1, jobId = 1 },
                        new() { id = bo.HeroId, name = "Bo", nationId = 1, jobId = 1 },
                        new() { id = Guid.NewGuid(), name = "Cai", nationId = 2, jobId = 1 },
                    ],
                }
            );
        Until(() => ayla.Shown(row + "0/ButtonTeam"), seconds: 20);
        // Ayla's list leaves out herself: row 0 is Bo, and row 1 is Cai, who is listed but can't
        // be invited because of his nation.
        Assert.Equal((true, false), (ayla.Shown(row + "1"), ayla.Shown(row + "1/ButtonTeam")));
        ayla.Tap(row + "0/ButtonTeam");
        // The invitation has to arrive at Bo's client, which also shows that row 0 was his.
        Until(() => bo.Hero.PartyInvitationList.Count > 0);
        Assert.Empty(ayla.Errors.Concat(bo.Errors));
    }

    (SceneClient Leader, SceneClient Member) PlayInParty()
    {
        // Each command relies on the answer to the one before: an invitation needs the party, and
        // its acceptance needs the number that Bo's client received. The party is ready when
        // Ayla's client counts two members; as long as it knows of no party, the count is null and
        // the wait goes on.
        var (ayla, bo) = (Play("Ayla"), Play("Bo"));
        ayla.Do(() => CsCommandEventManager.Instance.SendPartyCreate());
        Until(() => ayla.Hero.Party != null);
        ayla.Do(() => CsCommandEventManager.Instance.SendPartyInvite(bo.HeroId));
        Until(() => bo.Hero.PartyInvitationList.Count > 0);
        bo.Do(() => CsCommandEventManager.Instance.SendPartyInvitationAccept(CsGameData.Instance.MyHeroInfo!.PartyInvitationList[0].No));
        Until(() => ayla.Do(() => CsGameData.Instance.MyHeroInfo!.Party?.PartyMemberList.Count) == 2);
        return (ayla, bo);
    }

    [Fact]
    public void Nobody_can_follow_the_leader_into_a_dungeon()
    {
        var (ayla, bo) = PlayInParty();
        // Ayla enters without Bo, who stays on the continent as a member of her party.
        ayla.Do(() => CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1));
        Until(() => IsInside(ayla), seconds: 40);
        var told = Toasts(bo);
        bo.Tap(Board + "ToggleList/ToggleParty");
        Until(() => bo.Shown(Board + "Party/ButtonPartyCall"));
        bo.Tap(Board + "Party/ButtonPartyCall");
        Until(() => told.Count > 0);
        // Exactly one message may have come, and it must be this one.
        Assert.Equal("No road leads to where this hero is.", Assert.Single(told));
    }

    /// <summary>Otherwise, he would set out for where he stands until the leader is there.</summary>
    [Fact]
    public void A_member_beside_a_leader_who_is_between_two_places_hears_so_once()
    {
        var (ayla, bo) = PlayInParty();
        // Takes the leader off the continent without bringing her anywhere else, as happens for a
        // moment during a journey.
        Game.Run(() => Game.The<Continents>().Leave(HeroOf(ayla)));
        var told = Toasts(bo);
        bo.Tap(Board + "ToggleList/ToggleParty");
        Until(() => bo.Shown(Board + "Party/ButtonPartyCall"));
        bo.Tap(Board + "Party/ButtonPartyCall");
        // A message that was repeated would show up during these 60 steps.
        Steps(60);
        // Other messages may come as well, but this one must occur exactly once.
        Assert.Single(told, text => text == "This hero is still on the way.");
    }

    [Fact]
    public void The_leaders_call_ends_with_the_party()
    {
        var (ayla, bo) = PlayInParty();
        ayla.Do(() => CsCommandEventManager.Instance.SendPartyCall());
        Until(() => bo.Do(() => CsPanelModal.IsAsking));
        Settle(); // until her own call has been answered, she can't command anything else
        ayla.Do(() => CsCommandEventManager.Instance.SendPartyDisband());
        // The question must disappear from Bo's screen without an answer from him, as there is no
        // longer a leader to follow.
        Until(() => !bo.Do(() => CsPanelModal.IsAsking));
    }

    /// <summary>
    /// A search by a member who doesn't lead concerns him alone: his window opens, and the leader's
    /// stays closed.
    /// </summary>
    [Fact]
    public void A_member_searches_alone()
    {
        var (ayla, bo) = PlayInParty();
        Open(bo, EnDungeon.SoulCoveter);
        Until(() => bo.Shown(SearchButton));
        bo.Tap(SearchButton);
        Until(() => bo.Shown(Window));
        Assert.False(ayla.Shown(Window));
    }

    /// <summary>
    /// The two dungeons differ in how the party is brought along and are used for two ways of
    /// refusing: for one, Bo cancels in the search window; for the other, he leaves the party.
    /// </summary>
    [Theory]
    [InlineData(EnDungeon.SoulCoveter)]
    [InlineData(EnDungeon.DragonNest)]
    public void The_leader_takes_the_party_along_but_stays_if_nobody_comes(EnDungeon dungeon)
    {
        var (ayla, bo) = PlayInParty();
        Open(ayla, dungeon);
        Until(() => ayla.Shown(SearchButton));
        // One of these dungeons has a switch for bringing the party and then doesn't ask.
        if (ayla.Shown(TeamSwitch)) ayla.Tap(TeamSwitch);
        ayla.Tap(SearchButton);
        if (dungeon == EnDungeon.SoulCoveter)
        {
            Until(() => ayla.Shown("Canvas2/PopupList/PartyDungeonModal"));
            // The question gets two steps to settle before its button is tapped.
            Steps(2);
            ayla.Tap("Canvas2/PopupList/PartyDungeonModal/CommonModal/Buttons/Button1");
        }
        // Both windows must be open before Bo refuses, or the wait for them to close could end too
        // early.
        Until(() => ayla.Shown(Window) && bo.Shown(Window));

        // The list is started before the refusal, because the message follows from it.
        var told = Toasts(ayla);
        if (dungeon == EnDungeon.SoulCoveter)
            bo.Tap(Window + "/ImageBackground/ButtonMatcingCahcel");
        else
            bo.Do(() => CsCommandEventManager.Instance.SendPartyExit());
        Until(() => !bo.Shown(Window) && !ayla.Shown(Window));
        // The result is null if neither of the two clients is searching: Ayla's is asked when Bo's
        // has nothing.
        Assert.Null(bo.Do(() => CsDungeonKind.Searched) ?? ayla.Do(() => CsDungeonKind.Searched));
        Assert.Contains("Your party isn't coming. The search has ended.", told);
        // 450 steps leave time for a search that had secretly gone on to move somebody into the
        // dungeon.
        Steps(30 * 15);
        Assert.True(HeroOf(ayla).Place is { IsContinent: true } && HeroOf(bo).Place is { IsContinent: true });
        Assert.Empty(ayla.Errors.Concat(bo.Errors));
    }

    [Fact]
    public void The_ship_admits_only_levels_of_its_difficulties_and_follows_level_changes()
    {
        var ayla = Play("Ayla");
        // The difficulties cover levels 20 to 26, 27, and 29. Level 28 falls into a gap and 30
        // lies above them, so both must be refused although lower and higher bounds exist around
        // 28.
        ayla.Do(() =>
            CsGameData.Instance.TradeShip!.TradeShipDifficultyList.Refill([
                new(
                    new()
                    {
                        difficulty = 1,
                        minHeroLevel = 20,
                        maxHeroLevel = 26,
                    }
                ),
                new(
                    new()
                    {
                        difficulty = 2,
                        minHeroLevel = 27,
                        maxHeroLevel = 27,
                    }
                ),
                new(
                    new()
                    {
                        difficulty = 3,
                        minHeroLevel = 29,
                        maxHeroLevel = 29,
                    }
                ),
            ])
        );
        Open(ayla, EnDungeon.TradeShip);
        Until(() => ayla.Shown(SearchButton));
        // With a matching difficulty the page shows its lowest level, such as 20 for a hero of
        // level 26. Without one it shows 24, which is none of the bounds set above, and the button
        // is locked.
        foreach (
            var (level, from, isOpen) in new[]
            {
                (26, "20", true),
                (27, "27", true),
                (28, "24", false),
                (30, "24", false),
            }
        )
        {
            // The level changes while the page is open, which must update by itself within the 40
            // steps.
            ayla.Do(() => ayla.Hero.Level = level);
            Steps(40);
            Assert.Equal(
                (from, isOpen),
                ayla.Do(() =>
                    (
                        Scenes.GetNode(Info + "InfoList/InfoLevel/TextValue").Get<Label>().Text,
                Scenes.GetNode(SearchButton).Get<Button>().Interactable)));
        }
    }

    [Fact]
    public void Collected_relics_give_the_promised_rewards_one_tap_at_a_time()
    {
        const string shrine = "Canvas2/PopupList/PopupHalidomCollection/ImageBackground/", gift = "/ButtonReceive";
        var ayla = Play("Ayla");
        // The relics 1 to 8 are found on the server, before the collection is opened.
        Game.Run(() =>
        {
            for (var relic = 1; relic <= 8; relic++)
                Game.The<Halidoms>().Find(HeroOf(ayla), relic);
        });
        Settle();
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventOpenPopupHalidomCollection(true));
        // The same reward place occurs twice: after the gold pouches are taken, it offers the
        // potions. A single tap must therefore not hand out both.
        foreach (var (place, item, count) in new[]
        {
            ("FrameContent/ItemHalidomElemental0", SampleWorld.Ids.Item.SupplyBox, 2),
            ("ImageFrameAchievement/ItemHalidomCollectionReward1", SampleWorld.Ids.Item.GoldPouch, 5),
            ("ImageFrameAchievement/ItemHalidomCollectionReward1", SampleWorld.Ids.Item.ExpPotion, 5),
        })
        {
            Until(() => ayla.Shown(shrine + place + gift));
            Steps(10);
            // The number is read before the tap, since the reward is measured as the difference.
            var had = Has();
            ayla.Tap(shrine + place + gift);
            // The count must match exactly; a reward that is too large would let the wait run out.
            Until(() => Has() == had + count);

            int Has() => ayla.Do(() => ayla.Hero.GetItemCount(item));
        }
        Settle();
        // After its second reward the place has nothing left to give, so its button is gone.
        Assert.False(ayla.Shown(shrine + "ImageFrameAchievement/ItemHalidomCollectionReward1" + gift));
        Assert.Empty(ayla.Errors);
    }

    [Fact]
    public void Everybody_is_a_rival_in_the_infinite_war()
    {
        const string board = "Canvas/PanelDungeonQuest/PanelInfiniteWar/ImageBackground/";
        var (ayla, bo) = (Play("Ayla"), Play("Bo"));
        foreach (var client in new[] { ayla, bo })
            client.Do(() => CsDungeonKind.Of(EnDungeon.InfiniteWar)!.Search(false, 0));
        Until(() => IsInside(ayla) && IsInside(bo), seconds: 40);
        // After 30 steps the war must still be waiting: the heroes are inside, but the canvas
        // takes no input yet.
        Steps(30);
        Assert.False(MayAct());
        // The server first has to make the two foes, which one of its features decides. Then
        // Ayla's client must release the controls.
        Until(() => Game.Features.Any(feature => feature.AreFoes(HeroOf(ayla), HeroOf(bo))));
        Until(MayAct);
        // Bo's defeat is announced to the features without a fight, with Ayla as the attacker.
        // Those that don't deal with this place have to cope with the call too.
        Game.Run(() =>
        {
            foreach (var feature in Game.Features)
                feature.Fallen(HeroOf(bo).Place!, bo.HeroId, new ClientCommon.PDHeroAttacker { heroId = ayla.HeroId });
        });
        Until(() => Text(ayla, board + "TextMyPointValue") == "50");
        // The ranking is read from Bo's client, so the points of Ayla must have reached the other
        // player as well.
        Until(() => (Text(bo, board + "RankList/ImageRank0/TextName"), Text(bo, board + "RankList/ImageRank1/TextName")) == ("Ayla", "Bo"));
        Assert.Empty(ayla.Errors.Concat(bo.Errors));

        bool MayAct() => ayla.Do(() => Scenes.GetNode("MainUI/Canvas").Get<Canvas>().TakesInput);
    }

    [Fact]
    public void A_chest_can_be_opened_by_others_after_the_hero_at_it_has_left()
    {
        var (ayla, bo) = (Play("Ayla"), Play("Bo"));
        foreach (var client in new[] { ayla, bo })
            client.Do(() => CsDungeonKind.Of(EnDungeon.RuinsReclaim)!.Search(false, 1));
        Until(() => IsInside(ayla) && IsInside(bo) && bo.Sees(ayla) != null, seconds: 40);
        foreach (var client in new[] { ayla, bo })
            client.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        // Waits for the moment in which Bo is busy at the chest, so that he leaves in the middle
        // of opening it.
        Until(() => DungeonTest.FindsChest(bo) && bo.Do(() => CsDungeonManager.Instance.IsStateinteracting), seconds: 60);
        bo.Do(() => CsDungeonKind.Now!.Leave());
        // Ayla's client must lose sight of the chest and reach step 3. If the chest remained
        // reserved for Bo, she would be stuck in front of it until the time is up.
        Until(() => !DungeonTest.FindsChest(ayla) && ayla.Do(() => CsDungeonManager.Instance.RuinsReclaimStep?.StepNo == 3), seconds: 60);
        Assert.Empty(ayla.Errors.Concat(bo.Errors));
    }

    /// <summary>
    /// With the manual mode set before the automatic play starts, the player keeps steering, but
    /// the path must still get a target. The default value means that no way is shown.
    /// </summary>
    [Fact]
    public void The_ruins_show_the_way_to_a_hero_whom_the_player_steers()
    {
        var ayla = Play("Ayla");
        ayla.Do(() => CsDungeonKind.Of(EnDungeon.RuinsReclaim)!.Search(false, 1));
        Until(() => IsInside(ayla), seconds: 40);
        ayla.Do(() => CsIngameData.Instance.PlayerAutoMode = EnPlayerAutoMode.Manual);
        ayla.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Until(() => ayla.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().DisplayPath!.MoveTarget) != default, seconds: 40);
    }

    /// <summary>
    /// Here the hero walks the whole way: through the gate that ends the first step, onto the trap,
    /// and back.
    /// </summary>
    [Fact]
    public void A_trap_slows_a_hero_down_for_a_while()
    {
        var (ayla, bo) = (Play("Ayla"), Play("Bo"));
        foreach (var client in new[] { ayla, bo })
            client.Do(() => CsDungeonKind.Of(EnDungeon.DragonNest)!.Search(false, 1));
        Until(() => IsInside(ayla) && IsInside(bo) && bo.Sees(ayla) != null, seconds: 40);
        // The usual speed is taken before the walk, as the measure for both the slowdown and the
        // recovery.
        var usual = Speed();
        var gate = Game.Data.Rows.dragonNestSteps[0];
        Until(() => Step() == gate.stepNo);
        // Reaching the target of the first step starts step 2, and the trap is visited after that.
        ayla.Walk(new(gate.targetXPosition, gate.targetYPosition, gate.targetZPosition));
        Until(() => Step() == 2);
        // The place where she stands now is remembered as a spot away from the trap to return to.
        var (start, trap) = (ayla.Position, Game.Data.Rows.dragonNestTraps[0]);
        ayla.Walk(new(trap.xPosition, trap.yPosition, trap.zPosition));
        Until(() => Speed() < usual);
        ayla.Walk(start); // or it would strike her again
        Until(() => Speed() == usual);
        Assert.Empty(ayla.Errors.Concat(bo.Errors));

        // Null before the first step begins, which equals no number, so the waits simply go on.
        int? Step() => ayla.Do(() => CsDungeonManager.Instance.DragonNestStep?.StepNo);
        // Ayla's speed as Bo sees it, so the slowdown must travel from her through the server to
        // the other client.
        float Speed() => bo.Do(() => bo.Sees(ayla)!.GetHeroMoveSpeed());
    }
}
