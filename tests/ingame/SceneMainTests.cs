/*
 * Drives a playing client through its event hub, its input or its settings, runs the game on by
 * steps, and then reads back the loaded scenes, the visible nodes or recorded events. Each test
 * starts its own client with Play, after changing any Data it depends on, and touches client state
 * inside client.Do. The game is opened with a hook that can refuse one chosen command, which the
 * test of refused entries uses; the last test calls a plain rule without a game.
 */
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using Server;
using Tests.Events;

namespace Tests.Ingame;

/// <summary>The main scene's general tasks: changing places, asking questions, and handling idle players.</summary>
public sealed class SceneMainTests : SceneTest
{
    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    /// <summary>
    /// Leaves out the main UI and nameless scenes, so what remains is the map. Comparing the joined
    /// names with a single name also proves that the previous map has been unloaded.
    /// </summary>
    static string[] Maps => [.. Scenes.All.Select(scene => scene.Name).Where(name => name is not ("" or "MainUI"))];

    /// <summary>
    /// The hook in Open reads this field whenever a command comes in, so a test can change the
    /// refusal while the game runs. xUnit creates a new instance for each case, so no refusal
    /// carries over to another test.
    /// </summary>
    ClientCommandName _refused;

    protected override Game Open() =>
        new(
            Setup with
            {
                Wild = new(),
                Before = command =>
                {
                    if (command == _refused)
                        throw new Refusal(Refusal.NotAllowed);
                },
            }
        );

    /// <summary>
    /// Two requests are made at once and a third follows after 0, 1 or 2 steps, to hit different
    /// moments of the first journey. Cinder is asked for first and Brookhollow last, so only
    /// Brookhollow's map may be loaded, with a single entry answered.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Of_several_requests_to_change_places_the_last_one_counts(int steps)
    {
        var client = Play("Ayla");
        var entered = 0;
        client.Do(() =>
        {
            CsMrvnSession.Instance.EventResContinentEnterForReturnScrollUse += (_, _) => entered++;
            Hub.OnEventReturnScrollUseFinished(SampleWorld.Ids.Continent.Cinder);
            Hub.OnEventReturnScrollUseFinished(SampleWorld.Ids.Continent.Brookhollow);
        });
        Steps(steps);
        client.Do(() => Hub.OnEventReturnScrollUseFinished(SampleWorld.Ids.Continent.Brookhollow));
        Until(() => entered > 0);
        // The wait above ends at the first entry; these extra steps give a superfluous second one
        // time to be counted.
        Steps(30);
        Assert.Equal((1, "Area1_Zarivoz"), (entered, string.Join(" ", client.Do(() => Maps))));
    }

    /// <summary>
    /// The scene name selects the way of failing: Area9_Nowhere is really loaded and cannot be
    /// found, while the other value only leads to the branch that raises the refusal event. Both
    /// must end in the same modal and, after its button, in the hero selection.
    /// </summary>
    [Theory]
    [InlineData("Area9_Nowhere")]
    [InlineData("Area1_Zarivoz")]
    public void A_hero_who_cannot_enter_returns_to_the_hero_selection(string scene)
    {
        var client = Play("Ayla");
        if (scene == "Area9_Nowhere") client.Do(() => Scenes.FindFirst<CsSceneMainUI>()!.LoadSceneByName(scene));
        else client.Do(() => CsGameEventToUI.Instance.OnEventEnterRefused("No room."));
        Until(() => client.Shown("PanelModal/CommonModal/Buttons/Button1"));
        client.Tap("PanelModal/CommonModal/Buttons/Button1");
        Until(() => client.Do(() => Scenes.Find("Init") != null && Scenes.Find("MainUI") == null));
        Assert.Equal(EnIntroShortCutType.CharacterSelect, client.Do(() => CsUIData.Instance.IntroShortCutType));
        // Checked only after MainUI has gone, when its listeners should have gone too. The result
        // is copied to an array inside Do, so the search runs there and not in the assertion.
        Assert.Empty(client.Do(() => LostListeners.Find().ToArray()));
    }

    /// <summary>The server has agreed to the journey, but refuses entry once the place has loaded.</summary>
    [Fact]
    public void A_hero_refused_by_a_place_stays_where_he_was_and_is_told_why()
    {
        var client = Play("Ayla");
        foreach (var (way, command) in new[]
        {
            (EnMyHeroEnterType.InitEnter, ClientCommandName.MainQuestDungeonEnter),
            (EnMyHeroEnterType.Portal, ClientCommandName.CartPortalExit),
            (EnMyHeroEnterType.GuildCallTransmission, ClientCommandName.ContinentEnterForGuildCallTransmission),
            (EnMyHeroEnterType.NationCallTransmission, ClientCommandName.ContinentEnterForNationCallTransmission),
            (EnMyHeroEnterType.NationWarJoin, ClientCommandName.ContinentEnterForNationWarJoin),
            (EnMyHeroEnterType.NationWarTransmission, ClientCommandName.ContinentEnterForNationWarTransmission),
            (EnMyHeroEnterType.NationWarNpcTransmission, ClientCommandName.ContinentEnterForNationWarNpcTransmission),
            (EnMyHeroEnterType.NationWarRevive, ClientCommandName.ContinentEnterForNationWarRevive),
            (EnMyHeroEnterType.NationWarCallTransmission, ClientCommandName.ContinentEnterForNationWarCallTransmission),
        })
        {
            _refused = command;
            // Takes the hero out of his place on the server, as if the journey had been agreed to.
            // The client is then told by hand how it is travelling, and loading the scene sets off
            // the entry command that is refused.
            Game.Run(() => Game.The<Continents>().Leave(Game.People.Hero(client.HeroId)!));
            client.Do(() =>
            {
                client.Hero.LocationId = CsGuildManager.GuildTerritory!.LocationId; // no further away than from the island
                client.Hero.MyHeroEnterType = way;
                if (way == EnMyHeroEnterType.InitEnter) CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.MainQuest;
                // Set in every round, so that the cart of the Portal case does not remain for the
                // ways that follow.
                CsCartManager.Instance.IsMyHeroRidingCart = way == EnMyHeroEnterType.Portal;
                Scenes.FindFirst<CsSceneMainUI>()!.LoadSceneByName("Area3_PalmirGorge");
            });
            // The new map must be seen first. Without this wait, Stands could still be true from
            // the old place and the check below would run before the journey had begun.
            Until(() => client.Do(() => Maps) is ["Area3_PalmirGorge"]);
            Until(() => client.Stands);
            // The command stands on both sides only so that a failure names the case. The map must
            // be the old one again.
            Assert.Equal((command, "Area1_Zarivoz"), (command, string.Join(" ", client.Do(() => Maps))));
            // A refused nation call is the one way here that brings the hero back without a modal.
            Assert.Equal(way != EnMyHeroEnterType.NationCallTransmission, client.Shown("PanelModal/CommonModal"));
            client.Do(() => Hub.OnEventCommonModalClose());
        }
    }

    [Fact]
    public void Alerts_from_all_sources_are_shown_in_the_same_modal()
    {
        var client = Play("Ayla");
        foreach (var (alert, text) in new (Action, string)[]
        {
            (() => Hub.OnEventAlert("Too far away."), "Too far away."),
            (() => CsErrorMessageManager.Instance.OnEventAlert("Too far away."), "Too far away."),
            (() => Hub.OnEventPlayerPrefsKeySet(EnPlayerPrefsKey.BGM, 0), "Setting saved"),
        })
        {
            client.Do(alert);
            Assert.Equal(text, client.Do(() => Scenes.GetNode("PanelModal/CommonModal/TextMessage").Get<Label>().Text));
            client.Do(() => Hub.OnEventCommonModalClose());
            // The first two alerts have the same text, so a modal left open by one would let the
            // next pass unnoticed.
            Assert.False(client.Shown("PanelModal/CommonModal"));
        }
    }

    /// <summary>
    /// The third press matters as well: it shows that closing left the menu able to open again.
    /// </summary>
    [Theory]
    [InlineData(Key.I), InlineData(Key.M)]
    public void The_key_that_opens_a_menu_closes_it_again(Key key)
    {
        var client = Play("Ayla");
        foreach (var isOpen in (bool[])[true, false, true])
        {
            client.App.Input.KeyDown(key);
            client.App.Input.KeyUp(key);
            Until(() => client.Do(() => EscapeKey.HasWork) == isOpen);
            Steps(5);
        }
    }

    [Fact]
    public void The_keys_of_menus_lead_from_one_to_another()
    {
        var client = Play("Ayla");
        client.Do(() => Hub.OnEventSinglePopupOpen(EnMenuId.Retrieval));
        Steps(30);
        foreach (
            var (key, page) in new[]
            {
                (Key.I, "Inventory"),
                (Key.I, null),
                (Key.Escape, "PopupMainMenu"),
                (Key.I, "Inventory"),
                (Key.M, "MapArea"),
                (Key.F1, "BattleSetting"),
                (Key.M, "MapArea"),
                (Key.I, "Inventory"),
                (Key.I, null),
            }
        )
        {
            client.App.Input.KeyDown(key);
            client.App.Input.KeyUp(key);
            Steps(30);
            // Find returns the first visible page in the order of the list, or null if none is
            // shown. PopupMainMenu comes first, so if it stayed open beneath the inventory, it
            // would be found instead and the step would fail.
            Assert.Equal(
                (key, page),
                (key, Array.Find(["PopupMainMenu", "Inventory", "MapArea", "BattleSetting"], client.Shown))
            );
        }

        // A question must be answered first.
        client.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Character, EnSubMenu.CharacterInfo, null));
        Steps(30);
        client.Do(() => Hub.OnEventConfirm("Sure?", "Yes", null, "No", null, true));
        Steps(5);
        client.App.Input.KeyDown(Key.M);
        client.App.Input.KeyUp(Key.M);
        Steps(5);
        Assert.Equal((true, false), (client.Shown("CharacterInfo"), client.Shown("MapArea")));
    }

    [Theory]
    [InlineData("a finger"), InlineData("a letter"), InlineData("the other button"), InlineData("the wheel")]
    public void An_idle_client_saves_power_until_there_is_input(string something)
    {
        // Set before Play, so that the client starts with the short waiting time.
        Data.gameConfig.optimizationModeWaitingTime = 1;
        var client = Play("Ayla");
        var sleeps = new List<bool>();
        client.Do(() => { Hub.OnEventSleepModeReset(); CsGameEventToIngame.Instance.EventSleepMode += sleeps.Add; });
        Until(() => sleeps.Count > 0);
        Assert.Equal(15, client.Do(() => Quality.FrameRate));
        if (something == "a finger") client.Tap("PanelJoystick");
        else if (something == "a letter") client.App.Input.Type("!");
        else if (something == "the wheel") client.App.Input.Wheel(1);
        else client.App.Input.SetButton(PointerButton.Right, true);
        Until(() => sleeps.Count > 1);
        // Exactly two changes are allowed: asleep at 15 frames a second, then awake at 30. The
        // list would also reveal a client that fell asleep again or woke twice.
        Assert.Equal((30, "True False"), (client.Do(() => Quality.FrameRate), string.Join(" ", sleeps)));
    }

    /// <summary>
    /// With a rate of 3000 and a maximum of 1000, health of 300 drinks and 301 does not, so the
    /// rate counts in ten-thousandths and the limit is included. Nobody drinks with the setting at
    /// 0, nor with no health left.
    /// </summary>
    [Theory]
    [InlineData(300, 1, true)]
    [InlineData(301, 1, false)]
    [InlineData(300, 0, false)]
    [InlineData(0, 1, false)]
    public void A_potion_is_used_automatically_when_health_is_low(int hp, int wish, bool drinks)
    {
        Data.gameConfig.hpPotionAutoUseHpRate = 3000;
        Data.menuContents.Single(content => content.contentId == (int)EnMenuContentId.HpPotion).requiredMainQuestNo = 0;
        var client = Play("Ayla");
        var asked = 0;
        client.Do(() =>
        {
            Settings.Set(nameof(EnPlayerPrefsKey.AutoPortion), wish);
            CsMrvnSession.Instance.EventResHpPotionUse += (_, _) => asked++;
            client.Hero.AddInventorySlots(
                [
                    new()
                    {
                        index = 0,
                        inventoryObject = new PDItemInventoryObject { itemId = CsUIData.Instance.HpPotionId, count = 1 },
                    },
                ],
                true,
                false,
                false,
                false
            );
            (client.Hero.MaxHp, client.Hero.Hp) = (1000, hp);
        });
        // A fixed wait instead of Until, because three of the cases expect that nothing happens.
        Settle(40);
        Assert.Equal(drinks, asked > 0);
    }

    /// <summary>
    /// Lists the weekdays on which the choice no longer holds, in enum order from Sunday. The same
    /// weekday counts as a new week: a choice made on Monday lapses only on Monday, one made on
    /// Wednesday holds from Thursday to Saturday, and one made on Sunday holds on no other day.
    /// </summary>
    [Theory]
    [InlineData(DayOfWeek.Monday, "Monday")]
    [InlineData(DayOfWeek.Wednesday, "Sunday Monday Tuesday Wednesday")]
    [InlineData(DayOfWeek.Sunday, "Sunday Monday Tuesday Wednesday Thursday Friday Saturday")]
    public void The_choice_to_fish_with_the_party_is_valid_for_a_week(DayOfWeek chosen, string cleared) =>
        Assert.Equal(cleared, string.Join(" ", Enum.GetValues<DayOfWeek>().Where(now => CsSceneMainUI.IsNewWeek(chosen, now))));
}
