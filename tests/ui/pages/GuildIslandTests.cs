/*
 * Plays the guild island's activities, mostly on autoplay: farm work, the altar, the food store
 * and fishing, along with leaving, reviving and slow answers. The tests begin with Found and then
 * GoThere, because the island can be entered only with a guild; Play then starts an activity and
 * Answer or Tap replies to its dialogs. Client state is read through Manager and MyHero inside
 * Me.Do, while Game.Run reaches into the server's side. Several tests raise Lag so that an answer
 * is still outstanding when the player does something else.
 */
using ClientCommon;
using Mrvn;
using Server;

namespace Tests.Views;

/// <summary>The activities on the guild island, played automatically by a hero whose player only says yes.</summary>
public sealed class GuildIslandTests : PageTest
{
    const string Talk = "PanelDialog/Frame/",
        Accept = Talk + "ButtonAccept",
        Pantry = "Canvas2/PopupList/PopupGuildFoodWarehouse/ImageBackground";

    /// <summary>
    /// Manager and MyHero name no client, so they are used inside Me.Do, which decides whose state
    /// they show.
    /// </summary>
    static CsGuildManager Manager => CsGuildManager.Instance;
    static CsMyPlayer MyHero => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.NationId, hero.Sheet.OwnDia, hero.Sheet.Gold) = (20, 1, 1000, 50_000);
        // Twenty pieces for the food store: five deliveries leave the 15 that its test expects.
        Game.The<Inventory>().Give(hero, 701, 20, owned: true, 0);
        // The bait that the fishing test puts to use.
        Game.The<Inventory>().Give(hero, 1401, 1, owned: true, 0);
    }

    void Found()
    {
        Me.Do(() => Manager.SendGuildCreate("Beacon"));
        Steps(6);
    }

    /// <summary>
    /// Needs the guild from Found. It returns when the hero stands in location 201, the island, and
    /// some steps have passed for the scene to come to rest.
    /// </summary>
    void GoThere()
    {
        Me.Do(() => Manager.SendContinentExitForGuildTerritoryEnter());
        Until(() => Me.Stands && Me.Hero.LocationId == 201, 60);
        Steps(30);
    }

    /// <summary>It has a button that ends the mist, so nothing else may be behind it.</summary>
    [Fact]
    public void The_clock_of_the_mist_covers_no_button()
    {
        const string next = "PanelMenuTop/ButtonPreview", clock = "PanelConsumItemMenu/PopupDistortion";
        Found();
        GoThere();
        Assert.Equal((true, false), (Me.Shown(next), Me.Shown(clock)));
        // Set straight on the client's hero, which spares the test from using an item to start the
        // mist.
        Me.Do(() => Me.Hero.RemainingDistortionTime = 300);
        Steps(60);
        Assert.Equal((false, true), (Me.Shown(next), Me.Shown(clock)));
    }

    [Fact]
    public void The_key_of_the_bag_works_here_too()
    {
        Found();
        GoThere();
        Picture("guild-island");
        // The same key opens the bag on the first round and closes it on the second.
        foreach (var isOpen in (bool[])[true, false])
        {
            Me.App.Input.KeyDown(Key.I);
            Me.App.Input.KeyUp(Key.I);
            Steps(10);
            Assert.Equal(isOpen, Me.Shown("Inventory"));
        }
    }

    [Fact]
    public void The_hero_works_on_the_farm_and_is_rewarded()
    {
        Found();
        GoThere();
        Play(EnAutoStateType.GuildFarm);
        Until(() => Me.Shown(Talk + "Button0"), 40);
        Assert.Equal("Work on the farm  0 / 3", Read(Talk + "Button0/Text"));
        Tap(Talk + "Button0");
        Answer(Accept);
        WorkOnTheFarm();
        Picture("guild-farm");
        Answer(Accept);
        // The last value matters as much as the rewards: autoplay must have ended by itself once
        // the work was handed in.
        Assert.Equal(
            (15, 15, 1, false),
            Me.Do(() => (Manager.GuildContributionPoint, Manager.BuildingPoint, Manager.DailyGuildFarmQuestStartCount, Manager.Auto))
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_player_who_declines_the_farm_work_can_ask_for_it_again_until_it_is_done_for_today()
    {
        const string farm = "PanelMenuTop/GuildButtonList/ButtonGuildFarm";
        Found();
        GoThere();
        Tap(farm);
        Answer(Talk + "ButtonCancel");
        Assert.False(Me.Do(() => Manager.Auto));
        Tap(farm);
        Until(() => Me.Shown(Talk + "Button0"));
        // Declining here, at the first question, leaves the work unstarted, so the farm button can
        // be tapped once more.
        Tap(Talk + "ButtonCancel");

        // Puts three starts with today's date on the client, which makes the work count as done
        // without playing it three times.
        Me.Do(() => Manager.SetGuildFarmQuestInfo(null, 3, Me.Hero.CurrentDateTime.Date));
        Tap(farm);
        Assert.Equal(
            (false, "Done for today. There's more tomorrow."),
            (Me.Do(() => Manager.Auto), Me.Do(() => Scenes.GetNode("PanelToast/TextList").Children[^1].Get<Label>("Text").Text))
        );
    }

    [Fact]
    public void Only_fishing_leads_away_from_the_island_other_quests_have_to_wait()
    {
        Found();
        GoThere();
        // Both refusals have to leave autoplay off, hence the check for its cancel button, before
        // fishing is allowed to take the hero away.
        Assert.False(Me.Do(() => GoTo.Go(EnTodayTaskType.GuildMissionQuest)));
        Assert.False(Me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.MainQuest, 0, false)));
        Assert.False(Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"));
        Assert.True(Me.Do(() => GoTo.Go(EnTodayTaskType.FishingQuest)));
        Until(() => Me.Stands && !Me.Do(() => CsGuildManager.IsOnIsland), 30);
    }

    [Fact]
    public void Automatic_work_ends_when_the_hero_leaves_the_island()
    {
        Found();
        GoThere();
        Play(EnAutoStateType.GuildFarm);
        // Autoplay must be seen running first, or the check after the exit would pass without
        // proving anything.
        Until(() => Me.Do(() => Manager.Auto));
        Me.Do(() => Manager.SendGuildTerritoryExit());
        Until(() => Me.Stands && Me.Hero.LocationId != 201, 60);
        Assert.False(Me.Do(() => Manager.Auto));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Gold_spells_and_a_fight_at_the_altar_earn_its_reward()
    {
        Found();
        GoThere();
        Play(EnAutoStateType.GuildAlter);
        Until(() => Me.Shown(Talk + "Button2"), 40);
        Picture("guild-altar");
        Tap(Talk + "Button2");
        // The gift takes 1,000 of the 50,000 gold and brings the first 20 points.
        Assert.Equal((20, 49_000L), Me.Do(() => (Manager.GuildMoralPoint, Me.Hero.Gold)));

        Play(EnAutoStateType.GuildAlter);
        Until(() => Me.Shown(Talk + "Button0"));
        Assert.False(Me.Shown("PanelQuest/ButtonAutoCancel")); // she was already there, and has nobody to fight
        Tap(Talk + "Button0");
        Until(() => Me.Do(() => Manager.IsGuildDefense && Manager.Auto));
        // Single also demands that exactly one monster is there. With 50 health left it falls
        // within the time that the wait allows.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Place!.Monsters.Values.Single().Hp = 50); // this hero has no gear
        Until(() => Me.Do(() => !Manager.IsGuildDefense), 120);
        // The victory adds 40 to the 20 from the gold.
        Assert.Equal(60, Me.Do(() => Manager.GuildMoralPoint));

        // Spells are cast one after another automatically.
        Play(EnAutoStateType.GuildAlter);
        Answer(Talk + "Button1");
        // The spells bring the missing 40 points. Nobody taps between them, so reaching 100 shows
        // that they follow one another.
        Until(() => Me.Do(() => Manager.GuildMoralPoint) == 100, 60);
        Steps(6);
        Assert.Equal((20, 300L, 20), Me.Do(() => (Manager.GuildContributionPoint, Manager.Fund, Manager.BuildingPoint)));
        // The reward has to be asked for; the gift counts as taken only after this request.
        Me.Do(() => Manager.SendGuildAltarRewardReceive());
        Steps(6);
        Assert.True(Me.Do(() => Manager.Gifts.Exists(gift => gift.Helper == EnHelper.GuildAltarReward && gift.State == EnGift.Taken)));
        Assert.Empty(Me.Errors);
    }

    /// <summary>The player looks at the ranking meanwhile, so that another command awaits its response when it happens.</summary>
    void LookAtRankingUntil(Func<bool> happened)
    {
        // With slow answers, and a new request at each look, a ranking request is still open at
        // the moment the awaited thing happens.
        Lag = 60;
        Until(() => Me.Do(() =>
        {
            Manager.SendServerGuildRanking();
            return happened();
        }), 60);
        // Back to quick answers, so that the rest of the test isn't slowed down.
        Lag = 1;
    }

    [Fact]
    public void The_hero_talks_even_if_he_arrives_while_the_player_looks_at_the_ranking()
    {
        Found();
        GoThere();
        var farm = Me.Do(() => CsGameData.Instance.GuildFarmQuest!);
        Play(EnAutoStateType.GuildFarm);
        // Arrival at the farm's character is the critical moment: the dialog has to open although
        // the ranking's answer is still missing.
        LookAtRankingUntil(() => IsAt(farm.QuestGuildTerritoryNpc));
        Answer(Talk + "Button0");
    }

    [Fact]
    public void The_hero_casts_the_next_spell_even_if_the_player_looks_at_the_ranking()
    {
        Found();
        GoThere();
        Play(EnAutoStateType.GuildAlter);
        Answer(Talk + "Button1");
        LookAtRankingUntil(() => Manager.GuildMoralPoint > 0);
        // One point shows that the first spell was credited; a full spirit shows that the
        // following ones weren't dropped.
        Until(() => Me.Do(() => Manager.IsHeroSpiritFull), 60);
    }

    /// <summary>The answer to the next spell, or to the button, comes when the player is already leading the hero away.</summary>
    [Theory]
    [InlineData("casts spells", false), InlineData("works on the farm", false)]
    [InlineData("casts spells", true), InlineData("works on the farm", true)]
    public void A_hero_is_not_held_by_work_that_the_player_leaves(string during, bool byClick)
    {
        const int far = 12;
        Found();
        GoThere();
        Play(during == "casts spells" ? EnAutoStateType.GuildAlter : EnAutoStateType.GuildFarm);
        Answer(Talk + (during == "casts spells" ? "Button1" : "Button0"));
        if (during == "works on the farm")
        {
            Answer(Accept);
            WorkOnTheFarm();
        }
        // The hero must really be at work before he is led away, or there would be nothing that
        // could hold him.
        Until(() => Me.Do(() => Manager.Interaction), 40);
        if (during == "casts spells")
        {
            // Raised while the first spell is running, so the request for the next one is answered
            // late.
            Lag = far;
            Until(() => Me.Do(() => Manager.GuildMoralPoint) > 0); // the next spell follows by itself
        }
        else
        {
            // Farm work is started by the button in this case, so autoplay and the running work
            // are ended first and given time to settle.
            Me.Do(() => MyHero.SetAutoPlay(null));
            Me.Do(() => MyHero.ChangeState(CsHero.EnState.Idle));
            Settle(30);
            Lag = far;
            Me.Tap("PanelSkill/ButtonNpcInteraction");
            // Two steps are fewer than the lag of 12, so the player moves on before the answer to
            // the button is there.
            Steps(2);
        }
        // Touch and keyboard are two ways to steer the hero, and a late answer must stop neither.
        if (byClick)
            Me.Do(() => MyHero.MoveByTouch(MyHero.Node.Position + new System.Numerics.Vector3(-6, 0, 4), .3f, false));
        else
            Me.App.Input.KeyDown(Key.S);
        // Time for the late answer to come in. If it held the hero, he would now be interacting
        // instead of moving.
        Settle(15);
        Assert.Equal((true, false), Me.Do(() => (MyHero.IsStateKindOfMove(), Manager.Interaction)));
    }

    [Fact]
    public void A_hero_who_is_still_walking_stops_for_work_that_the_player_asks_for()
    {
        Found();
        GoThere();
        Play(EnAutoStateType.GuildFarm);
        Answer(Talk + "Button0");
        Answer(Accept);
        WorkOnTheFarm();
        Me.Do(() => MyHero.SetAutoPlay(null));
        // Autoplay is off, so this walk is the player's own and the button below has to interrupt
        // it.
        Me.Do(() => MyHero.MoveByTouch(MyHero.Node.Position + new System.Numerics.Vector3(-6, 0, 4), .3f, false));
        Settle(3);
        Me.Tap("PanelSkill/ButtonNpcInteraction");
        Settle(3);
        Assert.Equal((CsHero.EnState.Interaction, true), Me.Do(() => (MyHero.State, Manager.Interaction)));
    }

    [Fact]
    public void A_hero_who_loses_the_connection_while_he_revives_is_still_on_the_island()
    {
        Found();
        GoThere();
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Hp = 0);
        // The server's hero has no health left, but the client learns of it through an event, so
        // one is handed to it here.
        Me.Hear(new SEBHeroHitEventBody { heroId = Me.HeroId, hitResult = new() { attacker = new PDMonsterAttacker() } });
        Until(() => Me.Shown("PopupRevive"));
        Me.Tap("PopupRevive/ImageBackGround/ReviveList/ButtonSaftyRevive");
        // At this moment the hero has left his old place and not yet entered the next; the
        // connection is lost right in between.
        Until(() => Game.Run(() => Game.People.Hero(Me.HeroId)!.Place == null));
        Reconnect(Me);
        // The wait for him to vanish comes first, because the old scene could otherwise satisfy
        // the next wait at once.
        Until(() => !Me.Stands);
        Until(() => Me.Stands, 60);
        Assert.Equal((true, true, false), (Me.Do(() => CsGuildManager.IsOnIsland), Me.Hero.Hp > 0, Me.Shown("PopupRevive")));
    }

    [Fact]
    public void The_food_store_accepts_five_deliveries_a_day()
    {
        Found();
        GoThere();
        Play(EnAutoStateType.GuildFoodWareHouse);
        Answer(Talk + "Button0");
        for (var i = 0; i < 5; i++)
            Tap(Pantry + "/ImageBackground/Viewport/Content/GuildFoodWarehouseItem0/ButtonStock");
        Picture("guild-pantry");
        // Five deliveries fill 50 of 100, which is 10 for each, so the store can't be collected
        // from yet.
        Assert.Equal(("Deliveries left today 0 / 5", "50 / 100", false, 15),
            (
                Read(Pantry + "/TextDailyCount"),
                Read(Pantry + "/SliderExpGuage/Text"),
                IsReady(Pantry + "/ButtonCollect"),
                Me.Do(() => Me.Hero.GetItemCount(701))
            )
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_hero_who_is_led_to_the_pond_with_bait_in_use_fishes_there()
    {
        Found();
        GoThere();
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(1401)!.Index, 1));
        Answer("CommonModal/Buttons/Button1"); // there is no water here
        Until(() => Me.Do(() => CsFishingQuestManager.Instance.CastingCount) == 1, 30);
        var water = Me.Do(() => CsFishingQuestManager.Instance.FishingZones[0].Node.Position);
        // A line from the hero to the water has to meet an edge less than 3.5 away: he stands at
        // the shore, not somewhere inland.
        Assert.True(Me.Do(() => Engine.Navigation.Raycast(Me.Position, water, out var edge) && Vector3.Distance(Me.Position, edge) < 3.5f));
        Assert.Empty(Me.Errors);
    }
}
