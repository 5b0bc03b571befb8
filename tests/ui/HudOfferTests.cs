/*
 * Checks which action buttons the hero gets and what they do, along with the progress bar, carts,
 * transformations, party calls and finds. The tests act through ToUI, Hub and the managers inside
 * App.Do, let time pass with Steps or Until, and then read the panels or CsOffers.Instance.Offer.
 * _peer plays the server: Answer replies to a command and Tell sends an event, while Sent lists
 * the commands that the client has sent since it was last called.
 */
using ClientCommon;
using Mrvn;
using WebCommon;

namespace Tests.Views;

/// <summary>What the hero can do nearby, the progress bar of what he is doing, and the buttons for carts and transformations.</summary>
public sealed class HudOfferTests : HudTest
{
    static Node Slot(string name) => Panel("Canvas/PanelSkill/" + name);
    static Node Gauge => Panel("Canvas/PanelInteraction/InteractionSlider");
    static CsContinentObjectManager Things => CsContinentObjectManager.Instance;

    /// <summary>
    /// Lists the visible buttons in the order of the tree, so ButtonSkill0 and ButtonSkill3 give
    /// "Skill0 Skill3". ActiveInTree also leaves out a button whose parent is hidden.
    /// </summary>
    static string Shown() =>
        string.Join(
            " ",
            Panel("Canvas/PanelSkill")
                .Children.Where(button => button.ActiveInTree && button.Find<Button>() != null)
                .Select(button => button.Name.Replace("Button", ""))
        );

    [Fact]
    public void The_button_offers_the_latest_interaction_and_then_falls_back_to_earlier_ones()
    {
        var seen = new List<EnInteraction>();
        // Called after each event within one App.Do, so it sees the offer before the HUD has taken
        // a step. No offer is recorded as 0.
        void Look() => seen.Add(CsOffers.Instance.Offer?.Interaction ?? 0);
        App.Do(() =>
        {
            // NPC 7 offers a talk, object 1 takes over because it came later, then NPC 8 does.
            // Leaving 7 changes nothing while 8 is near, leaving 8 brings the object back, and
            // leaving the object too ends the offers.
            ToUI.OnEventNpcInteractionArea(true, 7); Look();
            Things.ContinentObjectInteractionAble(true, 1, 1); Look();
            ToUI.OnEventNpcInteractionArea(true, 8); Look();
            ToUI.OnEventNpcInteractionArea(false, 7); Look(); // another NPC is still there
            ToUI.OnEventNpcInteractionArea(false, 8); Look();
            CsMysteryBoxQuestManager.Instance.InteractionArea(true); Look(); // no quest needs it
            Things.ContinentObjectInteractionAble(false, 1, 1); Look();
        });
        Assert.Equal(
            [
                EnInteraction.NpcDialog,
                EnInteraction.MainQuest,
                EnInteraction.NpcDialog,
                EnInteraction.NpcDialog,
                EnInteraction.MainQuest,
                EnInteraction.MainQuest,
                EnInteraction.None,
            ],
            seen
        );
        Steps(1);
        Assert.False(Slot("ButtonNpcInteraction").Active);
    }

    [Fact]
    public void An_impatient_second_press_does_not_interrupt_what_the_first_has_started()
    {
        var talks = 0;
        App.Do(() =>
        {
            ToIngame.EventRequestNpcDialog += () => talks++;
            ToUI.OnEventNpcInteractionArea(true, 7);
            // Coming later, the object is what the first press acts on, with the talk waiting
            // behind it.
            Things.ContinentObjectInteractionAble(true, 1, 1);
        });
        Tap(Slot("ButtonNpcInteraction"));
        // Starts the interaction in place of the world and lets the server accept it, so that it
        // is running when the second press comes.
        App.Do(() => Things.Interaction(1, EnInteractionQuestType.Main, Data.GetContinentObject(SampleWorld.Ids.Object.Beacon)!));
        _peer.Answer(ClientCommandName.ContinentObjectInteractionStart, 0);
        Steps(1);
        // The offer has already gone back to the talk, so the second press would start it and
        // break off the beacon.
        Assert.Equal(EnInteraction.NpcDialog, CsOffers.Instance.Offer?.Interaction);
        Tap(Slot("ButtonNpcInteraction"));
        Assert.Equal(0, talks);
        // Once nothing is running, the same press does talk, which shows that the running
        // interaction was what held it back.
        App.Do(Things.TryContinentObjectInteractionCancel);
        Tap(Slot("ButtonNpcInteraction"));
        Assert.Equal(1, talks);
    }

    [Fact]
    public void Only_the_first_herb_of_the_main_quest_starts_a_lesson()
    {
        var asked = new List<int>();
        Hub.EventReferenceTutorial += _ => asked.Add(CsMainQuestManager.Instance.MainQuest!.MainQuestNo);
        App.Do(() =>
        {
            // Goes through the quests in reverse, so that being the first object reached isn't
            // enough for a lesson; the quest has to be number 3.
            foreach (var quest in Data.MainQuestList.Where(quest => quest.TargetContinentObject != null).Reverse())
            {
                CsMainQuestManager.Instance.Init(new() { no = quest.GetMainQuestNo() });
                Things.ContinentObjectInteractionAble(true, quest.TargetContinentObject!.ObjectId, 1);
                Things.ContinentObjectInteractionAble(false, quest.TargetContinentObject.ObjectId, 1);
            }
        });
        Assert.Equal([3], asked);
    }

    [Fact]
    public void Abandoning_the_guild_mission_beside_the_spirit_removes_its_interaction()
    {
        var (manager, seen) = (CsGuildManager.Instance, new List<EnInteraction>());
        App.Do(() =>
        {
            var spirit = CsGuildManager.GuildMissionQuest!.GuildMissionList.First(mission =>
                mission.Type == (int)EnMissionType.GuildSpirit
            );
            manager.SetGuildMission(new() { currentMission = new() { missionId = spirit.MissionId } });
            manager.GuildSpiritArea(true);
            seen.Add(CsOffers.Instance.Offer?.Interaction ?? 0);
            // The mission is gone before the area is left, so removing the offer must not depend
            // on a current mission.
            manager.SetGuildMission(new());
            manager.GuildSpiritArea(false);
            seen.Add(CsOffers.Instance.Offer?.Interaction ?? 0);
        });
        Assert.Equal([EnInteraction.GuildMission, EnInteraction.None], seen);
    }

    [Fact]
    public void The_progress_bar_fills_and_disappears_on_its_own()
    {
        App.Do(() =>
        {
            // The cast ends 5 seconds from now, so after 2 of them the bar stands at 2 / 5: 40 %
            // and .4.
            CsUIData.Instance.ReturnScrollRemainingCastTime = Time.Real + 5;
            Hub.OnEventReturnScrollUseStart();
        });
        Until(2);
        Assert.Equal(
            ("Going home", "40 %", .4f),
            (Read(Gauge, "TextState"), Read(Gauge, "TextPercent"), MathF.Round(Gauge.Get<Image>("ImageGuage").Fill, 2))
        );
        Picture("gauge");
        // 2 and 3.2 seconds make 5.2, just past the end of the cast.
        Until(3.2f); // no answer comes
        Assert.False(Gauge.Active);

        App.Do(Hub.OnEventGroggyMonsterItemStealStart);
        Steps(1);
        Assert.True(Gauge.Active);
        _peer.Take();
        App.Do(ToUI.OnEventGroggyMonsterItemStealCancel); // the hero walks away, and the server must be told
        Steps(1);
        Assert.False(Gauge.Active);
    }

    [Fact]
    public void On_a_cart_the_hero_has_its_buttons_and_can_only_talk()
    {
        var toasts = new List<string>();
        var own = Shown();
        App.Do(() =>
        {
            Hub.EventToastMessage += (_, text) => toasts.Add(text);
            // Adds a cart quest to the shared quest list, from which Init takes it by its number
            // 900.
            CsGameData.Instance.MainQuestList.Add(
                new(
                    new WPDMainQuest
                    {
                        mainQuestNo = 900,
                        type = (int)EnMainQuestType.Cart,
                        targetCount = 1,
                    }
                )
            );
            CsMainQuestManager.Instance.Init(new() { no = 900 });
            ToUI.OnEventSceneLoadComplete(false);
        });
        Assert.Equal(own + " CartGetOn", Shown());
        App.Do(() =>
        {
            Hero.CartInstance = new PDMainQuestCartInstance();
            CsCartManager.Instance.IsMyHeroRidingCart = true;
            CsCartManager.Instance.RemoveMyCart(); // any cart event
            Things.ContinentObjectInteractionAble(true, 1, 1);
        });
        App.Do(() =>
        {
            Hero.EquippedMountId = SampleWorld.Ids.Mount.SnowStag; // on a long drive there is time for the menus
            Hub.OnEventMountEquip();
        });
        Until(2); // the screen fades in
        Picture("cart");
        Assert.False(Panel("Canvas/PanelConsumItemMenu/ToggleRide").Active);
        Assert.Equal("CartAccelerate CartGetOff NpcInteraction", Shown());
        Tap(Slot("ButtonNpcInteraction"));
        Assert.Equal(["Get off the cart first."], toasts);

        // Called to empty the list, so that the check below sees just the command from the Space
        // key.
        Sent();
        App.Do(() => Hero.CartInstance = new PDMainQuestCartInstance());
        App.Input.KeyDown(Key.Space);
        App.Input.KeyUp(Key.Space);
        Steps(1);
        Assert.Equal([ClientCommandName.CartAccelerate], Sent());
    }

    [Fact]
    public void A_transformed_hero_has_the_monsters_skills_and_then_gets_his_own_back()
    {
        var own = Shown();
        var used = new List<int>();
        var beast = Data.MonsterInfoList.First(monster => monster.MonsterOwnSkillList.Count > 1);
        App.Do(() =>
        {
            ToIngame.EventUseTransformationMonsterSkillCast += skill => { used.Add(skill.SkillId); return true; };
            ToUI.OnEventTameButton(true);
        });
        Assert.Equal("Skill0", Shown());
        App.Do(() => ToUI.OnEventTameButton(false));
        Assert.Equal(own, Shown());

        App.Do(() =>
        {
            CsMainQuestManager.Instance.Init(null);
            // Starts the cooldown of the hero's own skill 3. The monster's button in the same
            // place must show no cooldown, and after the transformation the hero's must still be
            // running.
            ToUI.OnEventConfirmUseSkill(true, 3);
        });
        _peer.Answer(
            ClientCommandName.MainQuestAccept,
            0,
            Body.SerializeRaw(
                new MainQuestAcceptResponseBody
                {
                    transformationMonsterId = beast.MonsterId,
                    hp = 1,
                    maxHP = 1,
                }
            )
        );
        Steps(2);
        Assert.Equal(("Skill0 Skill3", ""), (Shown(), Read(Slot("ButtonSkill3"), "TextCoolTime")));
        Tap(Slot("ButtonSkill0"));
        Assert.Equal([beast.MonsterOwnSkillList[0].SkillId], used);
        App.Do(() => ToUI.OnEventHeroDead("Moss Hulk"));
        Steps(1);
        Assert.Equal(own, Shown());
        Assert.NotEqual("", Read(Slot("ButtonSkill3"), "TextCoolTime"));
    }

    [Fact]
    public void The_next_bait_is_used_even_if_another_command_was_pending()
    {
        App.Do(() =>
        {
            var bait = new CsInventoryObjectItem((int)EnInventoryObjectType.Item, SampleWorld.Ids.Item.Bait, true, 1);
            Hero.AddInventorySlot(new CsInventorySlot(300, bait));
            CsFishingQuestManager.Instance.Init(null, 0, Hero.CurrentDateTime);
            // Leaves a command waiting for its answer at the moment when the bait runs out.
            CsCommandEventManager.Instance.SendMailDeleteAll();
        });
        // The count has reached CastingCount, so this was the last cast with the current bait and
        // the next one is due.
        var lastCast = new SEBFishingCastingCompletedEventBody { castingCount = Data.FishingQuest!.CastingCount, level = Hero.Level };
        _peer.Tell(ServerEventName.FishingCastingCompleted, Body.SerializeRaw(lastCast));
        Steps(1);
        Assert.Equal([ClientCommandName.MailDeleteAll], Sent());
        // An answer other than 0 must let the waiting bait command go out as well.
        _peer.Answer(ClientCommandName.MailDeleteAll, 101);
        Steps(1);
        Assert.Equal([ClientCommandName.FishingBaitUse], Sent());
    }

    /// <summary>On the way to another place there is no hero who could follow it, even if the player always lets him go.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_call_from_the_party_waits_until_the_hero_has_arrived(bool goesAtOnce)
    {
        App.Do(() =>
        {
            Settings.Set(CsConfiguration.Instance.PlayerPrefsKeyCallAutoAccept, goesAtOnce ? 1 : 0);
            Hero.Party = new(new() { id = Guid.NewGuid() });
            // An active loading panel is what marks the hero as on his way.
            Panel("Canvas3/PanelLoading").Active = true;
        });
        for (var calls = 0; calls < 2; calls++)
            _peer.Tell(ServerEventName.PartyCall, Body.SerializeRaw(new SEBPartyCallEventBody { continentId = 1, nationId = 1 }));
        Until(2);
        Assert.False(Panel("Canvas3/PanelModal").Active);
        App.Do(() => Panel("Canvas3/PanelLoading").Active = false);
        Until(2);
        // Both cases expect the question, so a call that had to wait isn't accepted by itself even
        // with the setting on.
        Assert.Equal(CsConfiguration.Instance.GetString("A36_TXT_03004"), Question);
        Tap(Panel("Canvas3/PanelModal/CommonModal/Buttons/Button2"));
        Until(1);
        Assert.False(Panel("Canvas3/PanelModal").Active); // only the latest call counts
    }

    [Fact]
    public void The_question_about_a_find_does_not_come_back_after_the_player_has_asked_for_it_and_closed_it()
    {
        FindPoorBox();
        App.Do(() => CsQuestKinds.Instance.Get(EnQuestType.MysteryBox).Start(0));
        Until(2);
        Assert.StartsWith("Boxes so far: 1.", Question);
        App.Input.KeyDown(Key.Escape);
        App.Input.KeyUp(Key.Escape);
        // Three more seconds give the find's own question time to appear, if it were still due.
        Until(3);
        Assert.False(App.Do(() => CsPanelModal.IsAsking));
    }

    /// <summary>It mustn't touch the question whether to reconnect either: without an answer to that, the game can't go on.</summary>
    [Fact]
    public void A_find_just_before_the_connection_is_lost_raises_no_question()
    {
        FindPoorBox();
        _peer.Channel.Dispose();
        Until(3);
        // Escape goes to the question on top. If the find had raised one, this would close that
        // one and leave the question about reconnecting, and MainUI would still be there.
        App.Input.KeyDown(Key.Escape);
        App.Input.KeyUp(Key.Escape);
        Until(3);
        Assert.Null(Scenes.Find("MainUI")); // the player has given up
    }

    static string Question => Read(Panel("Canvas3/PanelModal"), "CommonModal/TextMessage");

    /// <summary>The hero has searched by himself.</summary>
    void FindPoorBox()
    {
        App.Do(() =>
        {
            CsMysteryBoxQuestManager.Instance.Init(new(), 1, Hero.CurrentDateTime);
            CsMysteryBoxQuestManager.Instance.StartAutoPlay();
        });
        var find = new SEBMysteryBoxPickCompletedEventBody { pickCount = 1, pickedBoxGrade = 2 };
        _peer.Tell(ServerEventName.MysteryBoxPickCompleted, Body.SerializeRaw(find));
        // A single step handles the event and returns before the find's delayed question, which
        // leaves the callers time to act first.
        Steps(1);
    }
}
