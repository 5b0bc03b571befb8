/*
 * Plays through what a hero does at herbs, wells and people: the offer of a button, the work with
 * its progress bar, and talks. Most tests start a client with the third main quest, walk to its
 * target and wait until the button is shown and the hero stands idle. They then press, tap, walk
 * off or start automatic play, and watch the client's bar, the hero's state and the quest's
 * progress. Lag delays the server's answers, which opens the gap between a press and the start of
 * the work. Hit and Agree are the shared means of pressing keys and clicking through a
 * conversation.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>Things the player does by hand: the interaction button, the progress bar, and conversations.</summary>
public sealed class InteractionRoadTests : SceneTest
{
    const string Button = "PanelSkill/ButtonNpcInteraction", Gauge = "PanelInteraction/InteractionSlider";

    /// <summary>
    /// Presses and releases without a step in between, so the game has to notice a key that is
    /// already up again when the next picture is drawn.
    /// </summary>
    static void Hit(SceneClient client, Key key)
    {
        client.App.Input.KeyDown(key);
        client.App.Input.KeyUp(key);
    }

    /// <summary>The nearest point to the middle of a well may be on its other side.</summary>
    [Fact]
    public void Others_see_a_hero_draw_water_where_she_stands()
    {
        // The id of the side quest, which both heroes have in their books. Only Ayla starts it,
        // and Bo just watches.
        const int drink = 37;
        var (ayla, bo) = (At("Ayla", 2, 32), At("Bo", -9, 46));
        ayla.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.SubQuest, drink, false));
        for (var well = 0; well < 3; well++)
        {
            Until(() => IsSeenAtWork());
            // Gives Bo's copy of the hero time to catch up with her last steps before the two
            // positions are compared. They may differ by .7 at most.
            Steps(45);
            Assert.InRange(Vector3.Distance(ayla.Position, bo.Do(() => bo.Sees(ayla)!.Node.Position)), 0, .7f);
            Until(() => !IsSeenAtWork());
        }

        // Bo may not see her at all, and then the comparison is simply false.
        bool IsSeenAtWork() => bo.Sees(ayla)?.State == CsHero.EnState.Interaction;
        SceneClient At(string name, float x, float z) => Play(name, equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.Position) = (30, Ids.Continent.Cinder, new(x, 0, z));
            hero.State<SubQuests.Book>().Quests[drink] = new() { questId = drink };
        });
    }

    /// <summary>
    /// Both cases press E while the hero isn't quite at rest, just after a blow or while W is still
    /// down. The press has to count all the same.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_herb_is_picked_with_the_button_next_to_the_attack(bool strikes)
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 3);
        var herb = client.Do(() => CsGameData.Instance.MainQuestList.Find(quest => quest.MainQuestNo == 3)!.TargetPosition);
        client.Walk(herb);
        Until(() => client.Shown(Button), 60);
        Until(() => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle));
        Assert.True(client.Shown("PanelSkill/ButtonSkill0"));
        if (strikes)
            Hit(client, Key.Space); // the last blow isn't over yet
        else
            client.App.Input.KeyDown(Key.W); // a player in a hurry lets go of it later
        Steps(2);
        Hit(client, Key.E);
        Until(() => client.Shown(Gauge));
        // The bar takes the place of the button, so the two are never offered together.
        Assert.False(client.Shown(Button));
        Assert.Equal("Picking", client.Do(() => Scenes.GetNode(Gauge).Get<Label>("TextState").Text));
        Until(() => client.Do(() => CsMainQuestManager.Instance.ProgressCount) == 1);
        Until(() => !client.Shown(Gauge));
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    /// <summary>The player has pressed the button for the herb during a blow, but goes on fighting.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_herb_does_not_end_a_fight_that_the_player_goes_on_with(bool clicks)
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 3);
        client.Walk(client.Do(() => CsGameData.Instance.MainQuestList.Find(quest => quest.MainQuestNo == 3)!.TargetPosition));
        Until(() => client.Shown(Button) && client.Do(() => CsMyPlayer.Is(hero => hero.IsStateIdle)), 60);
        // The order makes the case: the blow must have begun before E is pressed, and the attack
        // goes on 8 steps later, before the herb has had its turn.
        Hit(client, Key.Space);
        Until(() => client.Do(() => CsMyPlayer.Is(hero => hero.SkillStatus.IsStatusAnim)));
        Hit(client, Key.E);
        Steps(8);
        if (clicks)
            client.Tap("PanelSkill/ButtonSkill0");
        else
            client.App.Input.KeyDown(Key.Space);
        Steps(120);
        // Does nothing after a tap, when the key was never down. The 105 steps that follow give a
        // forgotten herb time to begin, and neither bar nor progress may appear.
        client.App.Input.KeyUp(Key.Space);
        Steps(105);
        Assert.Equal((false, 0), (client.Shown(Gauge), client.Do(() => CsMainQuestManager.Instance.ProgressCount)));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_tapped_herb_is_picked_however_often_it_is_tapped(bool mounted)
    {
        var client = Play("Ayla", equip: hero =>
        {
            hero.State<MainQuests.Story>().No = 3;
            Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
        });
        client.Walk(client.Do(() => CsGameData.Instance.MainQuestList.Find(quest => quest.MainQuestNo == 3)!.TargetPosition));
        Until(() => client.Shown(Button) && client.Do(() => CsMyPlayer.Is(hero => hero.IsStateIdle)), 60);
        // Each request waits for its effect, because the hero can only get on a mount that the
        // server has already equipped.
        if (mounted)
        {
            client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
            Until(() => client.Hero.EquippedMountId == Ids.Mount.Stag);
            client.Do(() => CsCommandEventManager.Instance.SendMountGetOn());
            Until(() => client.Do(() => CsMyPlayer.Is(hero => hero.IsTransformationStateMount())));
        }
        // Looked up while the button is offered, so the id belongs to the herb in reach. Tap then
        // passes its node as the thing that was touched.
        var herb = client.Do(() => client.Place.GetInteractionObject(CsContinentObjectManager.Instance.InteractionObjectId)!.Node);
        Tap();
        Until(() => client.Shown(Gauge), 10);
        // The second tap comes while the bar is filling. It must neither stop the work nor start
        // it over.
        Tap();
        Steps(10);
        Assert.True(client.Shown(Gauge));
        Until(() => client.Do(() => CsMainQuestManager.Instance.ProgressCount) == 1);

        void Tap() => client.Do(() => CsTouchInfo.Instance.OnEventClickByTouch(default, herb, false));
    }

    /// <summary>The button appears a moment before he is there. From afar, he has set out for the middle of the herbs.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_hero_whom_a_quest_leads_to_a_herb_goes_on_with_it_although_the_player_presses_the_button(bool isFromAfar)
    {
        var client = Play("Ayla", equip: hero =>
        {
            hero.State<MainQuests.Story>().No = 3;
            if (isFromAfar) (hero.Sheet.ContinentId, hero.Sheet.Position) = (Ids.Continent.Brookhollow, new(44, 1.2f, 36));
        });
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => client.Do(() => CsOffers.Instance.Offer is CsOfferContinentObject), 60);
        // Makes sure that the offer came while he was still on his way, since that is the moment
        // this test is about.
        Assert.False(client.Do(() => CsMyPlayer.Is(hero => hero.IsStateIdle)));
        Hit(client, Key.E);
        // Two herbs, not one: the second shows that the key press hasn't ended automatic play.
        Until(() => client.Do(() => CsMainQuestManager.Instance.ProgressCount) == 2, 60);
        Assert.Empty(client.Errors);
    }

    /// <summary>The server is far away, and the player presses the key again while it hasn't answered yet.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_second_press_does_not_interrupt_the_work_at_a_herb(bool isForQuest)
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 3);
        client.Walk(client.Do(() => CsGameData.Instance.MainQuestList.Find(quest => quest.MainQuestNo == 3)!.TargetPosition));
        Until(() => client.Shown(Button) && client.Do(() => CsMyPlayer.Is(hero => hero.IsStateIdle)), 60);
        // Set only after the walk, so that just the answer to the interaction is delayed and not
        // the way there.
        Lag = 20;
        if (isForQuest)
            client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        else
            Hit(client, Key.E);
        // The hero takes up the pose before the server answers, and the second press falls into
        // this gap.
        Until(() => client.Do(() => CsMyPlayer.Is(hero => hero.State == CsHero.EnState.Interaction)));
        Steps(5);
        Hit(client, Key.E);
        // Looked at after each single step, so that even a short interruption is found. The
        // message gives the step in which it happened.
        for (var i = 0; i < 60; i++)
        {
            Steps(1);
            Assert.True(client.Do(() => CsMyPlayer.Is(hero => hero.State == CsHero.EnState.Interaction)), $"{i}");
        }
        Assert.Equal(isForQuest, client.Do(() => CsMainQuestManager.Instance.Auto));
    }

    [Fact]
    public void A_hero_who_mounts_before_his_work_begins_leaves_it()
    {
        var client = Play("Ayla", equip: hero =>
        {
            hero.State<MainQuests.Story>().No = 3;
            Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
            hero.State<Mounts.Stable>().Equipped = Ids.Mount.Stag;
        });
        client.Walk(client.Do(() => CsGameData.Instance.MainQuestList.Find(quest => quest.MainQuestNo == 3)!.TargetPosition));
        Until(() => client.Shown(Button) && client.Do(() => CsMyPlayer.Is(hero => hero.IsStateIdle)), 60);
        Hit(client, Key.E);
        // Three steps are enough for the press to be noticed but come before the work begins.
        Steps(3);
        client.Do(() => CsCommandEventManager.Instance.SendMountGetOn());
        Until(() => client.Do(() => CsMyPlayer.Is(hero => hero.IsTransformationStateMount())));
        // Time for a late start of the work, which would show the bar or take the hero out of the
        // idle state.
        Steps(60);
        Assert.False(client.Shown(Gauge));
        Assert.True(client.Do(() => CsMyPlayer.Is(hero => hero.IsTransformationStateMount() && hero.IsStateIdle)));
    }

    [Fact]
    public void A_well_stays_where_it_is_and_gives_water_again_later()
    {
        var quest = Data.mainQuests.First(quest => quest.targetContinentObjectId == Ids.Object.Waterhole);
        // He is placed 1.4 beside the middle of the well along z, so the button comes up without a
        // walk.
        var place = Data.continentObjectArranges.First(place => place.objectId == Ids.Object.Waterhole);
        var client = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (quest.requiredHeroLevel, quest.mainQuestNo);
            (hero.Sheet.ContinentId, hero.Sheet.Position) = (place.continentId, new(place.xPosition, place.yPosition, place.zPosition + 1.4f));
        });
        Until(() => client.Shown(Button), 60);
        var well = client.Do(() => client.Place.GetInteractionObject(CsContinentObjectManager.Instance.InteractionObjectId)!.Node);
        Hit(client, Key.E);
        Until(() => client.Do(() => CsMainQuestManager.Instance.ProgressCount) == 1, 10);
        Steps(60);
        // After the drink the well must still exist but offer nothing. The button returns later
        // without the hero having moved.
        Assert.Equal((true, false), (client.Do(() => well != null), client.Shown(Button)));
        Until(() => client.Shown(Button), 20);
    }

    /// <summary>Nobody can stand where the player has clicked.</summary>
    [Fact]
    public void A_click_on_the_village_well_leads_to_its_edge()
    {
        var client = Play("Ayla", equip: hero => (hero.Sheet.ContinentId, hero.Sheet.Position) = (Ids.Continent.Brookhollow, new(3.5f, 1.2f, -1)));
        client.App.Input.IsMouse = true;
        // The point lies about 6 from the hero, inside the well. He has to set out for it and then
        // be idle within 2 seconds, where a hero who insisted on the exact point would go on
        // running.
        client.Do(() => CsTouchInfo.Instance.OnEventClickByTouch(new(3.6f, 2, 5), new("ground") { Tag = "NavMesh" }, false));
        Until(() => client.Do(() => CsMyPlayer.Is(hero => hero.State == CsHero.EnState.MoveByTouch)));
        Until(() => client.Do(() => CsMyPlayer.Is(hero => hero.IsStateIdle)), seconds: 2);
    }

    [Fact]
    public void A_hero_who_touches_a_herb_picks_it_although_somebody_to_talk_to_is_near()
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 3);
        var rudd = client.Do(() => CsGameData.Instance.FishingQuest!.NpcInfo.Position);
        // Of the objects that the quest wants, the one nearest to the NPC is taken, because there
        // both offers compete.
        var herb = client.Do(() => CsGameData.Instance.ContinentList.SelectMany(land => land.ContinentObjectArrangeList)
            .Where(place => place.ObjectId == CsMainQuestManager.Instance.MainQuest!.TargetContinentObject!.ObjectId)
            .Select(place => place.Position).MinBy(place => Vector3.Distance(place, rudd)));
        // The same two neighbours are visited in turn. Beside the herb the quest must win, and
        // beside the NPC the talk, so neither kind simply has priority.
        foreach (var (to, offered) in ((Vector3, EnInteraction)[])[(herb, EnInteraction.MainQuest), (rudd, EnInteraction.NpcDialog)])
        {
            client.Walk(to);
            Until(() => client.Do(() => CsOffers.Instance.Offer != null), 60);
            Until(() => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle));
            Assert.Equal(offered, client.Do(() => CsOffers.Instance.Offer!.Interaction));
        }
    }

    /// <summary>The button of a large thing already appears there.</summary>
    [Fact]
    public void A_hero_who_stands_a_step_too_far_from_a_herb_takes_that_step()
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 3);
        var start = client.Position;
        client.Walk(client.Do(() => CsGameData.Instance.MainQuestList.Find(quest => quest.MainQuestNo == 3)!.TargetPosition));
        Until(() => client.Do(() => CsContinentObjectManager.Instance.IsInteractionStateViewButton), 60);
        // Kept from the moment it is offered, since its own InteractionMaxRange tells below when
        // the hero has gone too far.
        var herb = client.Do(() => client.Place.GetInteractionObject(CsContinentObjectManager.Instance.InteractionObjectId)!);
        Until(() => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle));
        // Walks back towards the start and stops at the first position beyond the range. There the
        // button is still offered, although the work can't begin yet.
        client.Walk(start);
        Until(() => client.Do(() => Vector3.Distance(client.Position, herb.Node.Position) > herb.ContinentObject!.InteractionMaxRange));
        client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().ChangeState(CsHero.EnState.Idle));
        Steps(10);
        client.Do(() =>
        {
            Assert.True(CsContinentObjectManager.Instance.IsInteractionStateViewButton);
            CsContinentObjectManager.Instance.ContinentObjectInteractionStart(); // the button does that
        });
        // Can only come true if the hero closes the gap by himself, because the test doesn't walk
        // him any further.
        Until(() => client.Do(() => CsContinentObjectManager.Instance.Isinteracting));
    }

    [Fact]
    public void A_hero_who_leaves_a_herb_before_the_server_answers_keeps_walking()
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 3);
        client.Walk(client.Do(() => CsGameData.Instance.MainQuestList.Find(quest => quest.MainQuestNo == 3)!.TargetPosition));
        Until(() => client.Shown(Button) && client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle), 60);
        Lag = 20;
        Hit(client, Key.E);
        // The client shows him at work before the delayed answer arrives, and he leaves during
        // that time.
        Until(() => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().State) == CsHero.EnState.Interaction);
        var place = client.Position;
        client.Walk(place + new Vector3(0, 0, -6));
        // He is sent 6 away and must get past 5. An answer that held him at the herb would keep
        // this from coming true.
        Until(() => Vector3.Distance(place, client.Position) > 5);
        Assert.False(client.Shown(Gauge));
    }

    [Fact]
    public void On_automatic_play_nobody_is_told_that_another_hero_was_quicker_at_a_herb()
    {
        var told = new List<string>();
        // Both heroes have the same quest and go for the same herbs, so they are bound to get in
        // each other's way.
        var heroes = Array.ConvertAll(["Ayla", "Bo"], name => Play(name, equip: hero => hero.State<MainQuests.Story>().No = 3));
        foreach (var hero in heroes)
            hero.Do(() =>
            {
                CsErrorMessageManager.Instance.EventAlert += told.Add;
                CsMainQuestManager.Instance.StartAutoPlay();
            });
        // Both must finish, so the list can't be empty merely because one of them stood still.
        Until(() => Array.TrueForAll(heroes, hero => hero.Do(() => CsMainQuestManager.Instance.IsExecuted)), 120);
        Assert.Empty(told);
    }

    [Fact]
    public void The_story_waits_while_the_inventory_is_open()
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 3);
        var told = new List<string>();
        client.Do(() =>
        {
            CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text);
            CsMainQuestManager.Instance.StartAutoPlay();
            // The inventory opens after automatic play has started, so the quest still leads the
            // hero to the herb but has to wait there.
            CsGameEventUIToUI.Instance.OnEventPopupOpen(EnMainMenu.Character, EnSubMenu.Inventory, null);
        });
        Until(() => client.Shown(Button) && client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle), 60);
        Steps(60);
        Assert.False(client.Shown(Gauge));
        // The hint must appear exactly once, however long the wait.
        Assert.Single(told, text => text == "The quest goes on when you close this.");
        client.Do(() =>
        {
            // Closing the inventory lets the quest go on. The attainment panel opens at once in
            // its place, so progress also shows that this one doesn't count as an obstacle.
            CsGameEventUIToUI.Instance.OnEventCloseAllPopup();
            CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment(); // a small card doesn't hold up anything
        });
        Until(() => client.Do(() => CsMainQuestManager.Instance.ProgressCount) == 1);
    }

    [Fact]
    public void An_NPC_without_a_quest_still_has_something_to_say()
    {
        var client = Play("Ayla");
        var bram = client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Bram)!);
        client.Walk(bram.Position + new Vector3(-2, 0, 0));
        Until(() => client.Shown(Button), 60);
        Until(() => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle));
        Assert.Equal("GUI/MainUI/ico_speak", client.Do(() => CsOffers.Instance.Offer!.Icon));
        Hit(client, Key.E);
        Until(() => client.Shown("PanelDialog/Frame/ButtonCancel"));
        Assert.Equal(
            ("Bram", bram.Dialogue),
            client.Do(() =>
                (
                    Scenes.GetNode("PanelDialog/Frame/TextNpcName").Get<Label>().Text,
                    Scenes.GetNode("PanelDialog/Frame/TextNpcDialog").Get<Label>().Text
                )
            )
        );
        // Space closes the conversation, and the button must be back before the presses below
        // begin.
        Hit(client, Key.Space);
        Until(() => !client.Shown("PanelDialog/Frame") && client.Shown(Button));
        // Pairs of the pause between presses and the length of a picture, both in seconds. The
        // last two have slow pictures, so that a press may be noticed later than it was due.
        foreach (var (pause, frame) in ((float, float)[])[(.3f, Frame), (.4f, Frame), (.5f, Frame), (.7f, Frame), (.5f, .3f), (.7f, .55f)])
        {
            var (time, next) = (0f, 0f);
            // Counts eight presses, while time moves on by one picture per round. With a pause of
            // .5 and pictures of .3, presses fall at 0, .6, 1.2 and 1.5, the first pictures at or
            // after 0, .5, 1 and 1.5.
            for (var i = 0; i < 8; time += frame)
            {
                for (; next <= time; next += pause, i++) Hit(client, Key.E); // on and on, more often than it takes
                Steps(1, frame);
                Assert.False(client.Shown("PanelDialog/Frame"), $"every {pause} s, {frame} s a picture");
            }
        }
        // Turns 1.1 seconds into steps. That is longer than the longest pause above, .7, and after
        // such a silence a single press must open the conversation again.
        Steps((int)(1.1f / Frame));
        Hit(client, Key.E);
        Until(() => client.Shown("PanelDialog/Frame"), 5);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    /// <summary>Everything by hand: turning in a quest, and being offered the next one by the same NPC in the same conversation.</summary>
    [Fact]
    public void The_next_quest_is_offered_in_the_same_conversation()
    {
        // Pairs each quest with its successor and takes the first pair in which one NPC ends the
        // one and starts the other. An id of 0 is left out, as two zeros would match without any
        // NPC. The level limit fits the hero below, who is level 5.
        var (one, next) = Data
            .mainQuests.Zip(Data.mainQuests.Skip(1))
            .First(pair =>
                pair.First.completionNpcId != 0
                && pair.First.completionNpcId == pair.Second.startNpcId
                && pair.Second.requiredHeroLevel <= 5
            );
        // The progress equals the target count, so the first quest is finished but not yet turned
        // in.
        var client = Play("Ayla", equip: hero =>
        {
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().Progress) = (one.mainQuestNo, one.targetCount);
            hero.Sheet.Level = 5;
        });
        var npc = client.Do(() => CsGameData.Instance.GetNpcInfo(one.completionNpcId)!);
        client.Walk(npc.Position + new Vector3(-2, 0, 0));
        Until(() => client.Shown(Button) && client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle), 60);
        Hit(client, Key.E);
        Agree(client);
        Until(() => client.Do(() => CsMainQuestManager.Instance.MainQuest!.MainQuestNo) == next.mainQuestNo);

        // After declining, the player isn't asked again, whatever else happens, but can talk to the NPC at any time.
        HearOut(client);
        // Escape declines the new quest. SetNextToast then gives the game an occasion to bring it
        // up again, and for 60 steps it must not do so.
        Hit(client, Key.Escape);
        Until(() => !client.Shown("PanelDialog/Frame"));
        client.Do(() => CsOpenToastManager.Instance.SetNextToast());
        Steps(60);
        Assert.False(client.Shown("PanelDialog/Frame"));
        Hit(client, Key.E);
        Agree(client);
        Until(() => client.Do(() => CsMainQuestManager.Instance.IsAccepted));
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    /// <summary>The hero stands where the giver of the next quest would be, but in another land.</summary>
    [Fact]
    public void Nobody_offers_a_quest_from_afar()
    {
        // Both quests belong to the same NPC, the first ending and the second starting with her.
        var (one, next) = Data
            .mainQuests.Zip(Data.mainQuests.Skip(1))
            .First(pair => pair.First.completionNpcId == Ids.Npc.Selma && pair.Second.startNpcId == Ids.Npc.Selma);
        // The first quest is completed and the level suffices, so the other land is all that keeps
        // the next quest from being offered.
        var client = Play("Ayla", equip: hero =>
        {
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (one.mainQuestNo, true);
            hero.Sheet.Level = next.requiredHeroLevel;
        });
        var there = client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Selma)!.Position);
        client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<Agent>().Warp(there));
        // Checks that the hero really got to the spot. Had the warp failed, the missing offer
        // would prove nothing.
        Assert.InRange(Vector3.Distance(there, client.Position), 0, 2);
        client.Do(() => CsOpenToastManager.Instance.SetNextToast());
        Steps(60);
        Assert.False(client.Shown("PanelDialog/Frame"));
    }

    /// <summary>
    /// Presses E on each poll until the dialog is gone, however many pages it has. It waits for the
    /// dialog first, because otherwise the loop could end at once, before the conversation has
    /// opened.
    /// </summary>
    void Agree(SceneClient client)
    {
        Until(() => client.Shown("PanelDialog/Frame"));
        Until(() =>
        {
            Hit(client, Key.E);
            return !client.Shown("PanelDialog/Frame");
        });
    }
}
