/*
 * Raises the events that the world and the server send to the main screen and compares what its
 * frames and buttons then show. A test first sets the values, on Hero, Data or a manager, and
 * raises the event afterwards, because the panels read the current values when they are notified.
 * Some tests also play the other side: a handler on ToIngame stores the battle mode, and _peer
 * sends server events or receives commands. Labels, sliders and active nodes are read back by
 * their paths in the panel.
 */
using ClientCommon;
using Mrvn;
using WebCommon;

namespace Tests.Views;

/// <summary>What the status frame, the target frame and the action bar show after each event.</summary>
public sealed class HudPanelTests : HudTest
{
    [Fact]
    public void Values_follow_their_events()
    {
        var frame = Panel("Canvas/PanelMyHeroInfo");
        (string Label, string Text, Action Event)[] cases =
        [
            ("MyheroInfo/TextSliderValue", "1,250", () => { (Hero.MaxHp, Hero.Hp) = (5000, 1250); Hub.OnEventHpPotionUse(100); }),
            ("MyheroInfo/TextSliderValue", "0", () => { Hero.Hp = 0; ToUI.OnEventMyHeroInfoUpdate(); }),
            ("MyheroInfo/TextLevel", "Lv. 12", () => { Hero.Level = 12; Hub.OnEventExpAcquisition(500, false); }),
            ("MyheroInfo/TextLevel", "Lv. 13", () => { Hero.Level = 13; Hub.OnEventHeroLogin(); }),
            ("Exp/TextExp", "50 %", () => { Hero.Exp = Hero.RequiredExp / 2; Hub.OnEventRestRewardReceiveFree(false, 0); }),
            ("Exp/TextTime", "10:00", () => { }),
        ];
        // The cases run in order on one screen and keep what earlier ones have set; the last
        // raises no event and just reads the clock.
        foreach (var (label, text, raise) in cases)
        {
            App.Do(raise);
            Assert.Equal(text, Read(frame, label));
        }
        // Half of RequiredExp was set in the fifth case; the 3 is the number of decimals compared.
        Assert.Equal(0.5f, frame.Get<Slider>("Exp/Slider").Fraction, 3);

        // The monster's hit points differ from the hero's own, which he now has back.
        _peer.Tell(
            ServerEventName.MainQuestMonsterTransformationFinished,
            Body.SerializeRaw(
                new SEBMainQuestMonsterTransformationFinishedEventBody
                {
                    maxHP = 5000,
                    hp = 900,
                    removedAbnormalStateEffects = [],
                }
            )
        );
        Steps(1);
        Assert.Equal("900", Read(frame, "MyheroInfo/TextSliderValue"));
    }

    [Fact]
    public void The_clock_turns_with_the_minute_whenever_the_hero_has_come_and_can_be_corrected()
    {
        // 40 and 21 seconds make 61. The minute turns within 21 seconds after the screen has
        // loaded again, which a clock that waited a full minute from loading would miss.
        Until(seconds: 40);
        App.Do(() => Scenes.Load("MainUI"));
        Until(seconds: 21);
        Assert.Equal("10:01", Read(Panel("Canvas/PanelMyHeroInfo"), "Exp/TextTime"));
        App.Do(() => CsGameData.Instance.MyHeroInfo!.TimeOffset += TimeSpan.FromHours(8));
        Until(seconds: 2);
        Assert.Equal("18:00", Read(Panel("Canvas/PanelMyHeroInfo"), "Exp/TextTime"));
    }

    [Theory, InlineData(1), InlineData(2)]
    public void The_banner_of_a_life_covers_no_movement_key(int life)
    {
        App.Do(() => Hub.OnEventOpenPanelBiographyComplete(life));
        Steps(10);
        var keys = Panel("Canvas/PanelJoystick").FindAll<KeyCap>();
        // Corner 0 of the banner serves as its lower edge and corner 1 of a key as its upper one.
        // The banner must begin no lower than the top of the highest key, and within a height of
        // 720.
        Assert.InRange(Edge(Panel("Canvas/PanelBiography/ImageBackground"), 0), keys.Max(key => Edge(key.Node, 1)), 720);

        static float Edge(Node node, int corner)
        {
            var corners = new Vector2[4];
            node.Rect.Corners(corners);
            return corners[corner].Y;
        }
    }

    /// <summary>
    /// WiFi at strength 4 shows ImageWIFI3, while 0 and a strength that is no number show nothing.
    /// LTE needs no strength, and a type without an icon, such as 5G, shows none.
    /// </summary>
    [Theory]
    [
        InlineData("wifi", "4", "ImageWIFI3"),
        InlineData("WIFI", "0", ""),
        InlineData("WIFI", "?", ""),
        InlineData("lte", "", "ImageLTE"),
        InlineData("5G", "3", "")
    ]
    public void At_most_one_network_icon_is_shown(string type, string strength, string shown)
    {
        App.Do(() => Hub.OnEventNetworkStatus(type, strength));
        Assert.Equal(
            shown,
            string.Join(",", Panel("Canvas/PanelMyHeroInfo/Exp/Network").Children.Where(icon => icon.Active).Select(icon => icon.Name))
        );
    }

    [Theory]
    [InlineData("100", "AC", 1f, true, true), InlineData("99.5", "Unplugged", .995f, false, false)]
    public void The_battery_status_is_read_as_the_platform_writes_it(string level, string charge, float bar, bool full, bool charging)
    {
        // The level arrives as text in percent: 99.5 becomes .995 and isn't full yet, 100 becomes
        // 1 and is.
        App.Do(() => Hub.OnEventBatteryStatus(level, charge));
        // A level that is no number must leave the values from the event before untouched.
        App.Do(() => Hub.OnEventBatteryStatus("none", ""));
        var battery = Panel("Canvas/PanelMyHeroInfo/Exp/Battery");
        Assert.Equal(
            (bar, full, charging),
            (battery.Get<Slider>("Slider").Value, battery.Get("ImageFull").Active, battery.Get("ImageCharge").Active)
        );
    }

    /// <summary>The frame shows the new level before anything else is notified.</summary>
    [Fact]
    public void A_new_level_is_shown_before_it_is_announced()
    {
        var heard = new List<string>();
        App.Do(() =>
        {
            Hub.EventCloseAllPopup += () => heard.Add("close");
            // Reads the label inside the handler, at the moment of the announcement; reading it
            // afterwards couldn't tell which came first.
            Hub.EventMyHeroLevelUp += () => heard.Add(Read(Panel("Canvas/PanelMyHeroInfo"), "MyheroInfo/TextLevel"));
            ToIngame.EventMyHeroLevelUp += () => heard.Add("world");
            Hub.EventExpAcuisitionText += exp => heard.Add(exp.ToString());
            Hero.Level = 7;
            Hub.OnEventExpAcquisition(250, true);
        });
        // Keeps "close" just at the very beginning: closing the popups must come first, and
        // further closings in between don't matter.
        Assert.Equal("close,Lv. 7,world,250", string.Join(",", heard.Where((what, i) => what != "close" || i == 0)));
    }

    [Fact]
    public void The_target_frame_appears_and_disappears_with_its_target()
    {
        var panel = Panel("Canvas/PanelTargetGUI");
        var target = new Target(7, Wild, 333, 1000);
        App.Do(() =>
        {
            Data.ListMonsterObjectInfo.Add(target);
            ToUI.OnEventSelectMonsterInfo(7, 1);
        });
        Assert.Equal(
            ($"Lv. {Wild.Level}  {Wild.Name}", "x 1", .333f),
            (
                Read(panel, "ImageMonsterTargetGUI/TextLevelName"),
                Read(panel, "ImageMonsterTargetGUI/SliderHp/Text"),
                panel.Get<Slider>("ImageMonsterTargetGUI/SliderHp").Fraction
            )
        );
        App.Do(() =>
        {
            // Without hit points the count of layers falls to 0, though the target was selected
            // with 1.
            target.Hp = 0;
            ToUI.OnEventSelectInfoUpdate();
        });
        Assert.Equal("x 0", Read(panel, "ImageMonsterTargetGUI/SliderHp/Text"));
        App.Do(() => ToUI.OnEventSelectMonsterInfoStop());
        App.Do(() => ToUI.OnEventSelectMonsterInfo(99, 1));
        Assert.False(panel.Get("ImageMonsterTargetGUI").Active);

        // Targets aren't kept when the hero changes places.
        App.Do(() => ToUI.OnEventSelectMonsterInfo(7, 1));
        Assert.True(panel.Get("ImageMonsterTargetGUI").Active);
        App.Do(() => ToUI.OnEventPlaceLeft());
        Assert.False(panel.Get("ImageMonsterTargetGUI").Active);

        // The boss of a story dungeon stays in the frame while the hero attacks others.
        App.Do(() =>
        {
            CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.Story;
            // The boss stands at 500 / 1000 = .5 and monster 8 at 20 / 100 = .2, so the slider
            // tells which of them is shown.
            target.Hp = 500;
            Data.ListMonsterObjectInfo.Add(new Target(8, Wild, 20, 100));
            ToUI.OnEventCreateBossMonster(7, Wild, 1);
            ToUI.OnEventSelectMonsterInfo(8, 1);
            ToUI.OnEventSelectInfoUpdate();
        });
        Assert.Equal(.5f, panel.Get<Slider>("ImageMonsterTargetGUI/SliderHp").Fraction);
    }

    /// <summary>
    /// With 900 hit points in 3 layers, each layer holds 300. 650 are two full layers and 50 of the
    /// third; 600 are exactly two full ones, shown as "x 2" with 300 and not as "x 3" with 0. The
    /// layer behind belongs to the next lower number, and at 250 there is none left.
    /// </summary>
    [Theory]
    [
        InlineData(900, "x 3", 300, "Fill3", "ImageNextHp2"),
        InlineData(650, "x 3", 50, "Fill3", "ImageNextHp2"),
        InlineData(600, "x 2", 300, "Fill2", "ImageNextHp1"),
        InlineData(250, "x 1", 250, "Fill1", "")
    ]
    public void Strong_monsters_have_several_layers_of_hit_points(int hp, string text, float value, string fill, string next)
    {
        App.Do(() =>
        {
            Data.ListMonsterObjectInfo.Add(new Target(8, Wild, hp, 900));
            ToUI.OnEventSelectMonsterInfo(8, 3);
        });
        var slider = Panel("Canvas/PanelTargetGUI/ImageMonsterTargetGUI/SliderHp").Get<Slider>();
        var behind = slider.Get<Node>("FrameNextHp");
        Assert.Equal(
            (text, value, fill),
            (
                slider.Get<Label>("Text").Text,
                slider.Value,
                string.Join(",", slider.Get<Node>("Fill Area").Children.Where(line => line.Active).Select(line => line.Name))
            )
        );
        Assert.Equal(next, behind.Active ? string.Join(",", behind.Children.Where(line => line.Active).Select(line => line.Name)) : "");
    }

    [Fact]
    public void Three_taps_cycle_through_the_battle_modes()
    {
        var (modes, isDead) = (new List<EnBattleMode>(), false);
        // Plays the world, which accepts the requested mode, or refuses it for a dead hero by
        // storing None.
        App.Do(() => ToIngame.EventAutoBattleStart += mode =>
        {
            modes.Add(mode);
            CsIngameData.Instance.AutoBattleMode = isDead ? EnBattleMode.None : mode;
        });
        var button = Panel("Canvas/PanelConsumItemMenu/ButtonBattle");
        var texts = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            Tap(button);
            texts.Add(Read(button, "Text"));
        }
        Assert.Equal("Auto,Semi-auto,Off", string.Join(",", texts));
        App.Do(() => ToUI.OnEventChangeAutoBattleMode(EnBattleMode.Auto));
        App.Do(() => ToUI.OnEventSceneLoadComplete(true));
        // Three modes come from the taps, where Manual reads as Semi-auto on the button; the
        // fourth, None, comes from the change of scene, which ends the battle mode set just
        // before.
        Assert.Equal(("Auto,Manual,None,None", "Off"), (List(modes), Read(button, "Text")));
        isDead = true;
        // The tap asks for a mode, but the button shows the one that was stored.
        Tap(button);
        Assert.Equal("Off", Read(button, "Text"));
    }

    [Fact]
    public void After_a_reconnect_the_status_frame_shows_the_class_that_the_hero_has_now()
    {
        var emblem = Panel("Canvas/PanelMyHeroInfo/MyheroInfo/ImageEmblem/ImageIcon").Get<Image>();
        App.Do(() =>
        {
            Hero.ChangeJob(Data.JobList.First(job => job.JobId != Hero.JobId).JobId);
            Hub.OnEventHeroLogin();
        });
        Assert.EndsWith($"_{Hero.JobId}", emblem.Sprite!.Location);
    }

    [Fact]
    public void After_a_reconnect_the_potion_button_shows_how_far_the_story_has_come()
    {
        // Quest 1 keeps the potion locked and quest 2 frees it. Both are read on the same screen,
        // so the lock has to follow the login event.
        Assert.Equal([true, false], new[] { 1, 2 }.Select(quest => App.Do(() =>
        {
            CsMainQuestManager.Instance.Init(new() { no = quest });
            Hub.OnEventHeroLogin();
            return Panel("Canvas/PanelConsumItemMenu/ButtonList/ButtonPotion/ImageLock").Active;
        })));
    }

    [Fact]
    public void Potions_are_only_used_when_they_help()
    {
        var toasts = new List<string>();
        // Turns the automatic use off, so that the command at the end can come just from the tap.
        Choose(EnPlayerPrefsKey.AutoPortion, 0);
        App.Do(() => Hub.EventToastMessage += (_, text) => toasts.Add(text));
        var potion = Panel("Canvas/PanelConsumItemMenu/ButtonList/ButtonPotion");
        App.Do(() => (Hero.MaxHp, Hero.Hp) = (1000, 1000));
        Tap(potion);
        Assert.Equal(["You're in perfect health."], toasts);
        App.Do(() => (Hero.Hp, CsUIData.Instance.HpPotionRemainingCoolTime) = (1, Time.Real + 5));
        Steps(1);
        // A step has passed, so a little less than 5 seconds remain; the text rounds up.
        Assert.Equal("5", Read(potion, "TextCooltime"));
        Tap(potion);
        Assert.Empty(Sent());
        Steps(50);
        Assert.Equal("", Read(potion, "TextCooltime"));
        Tap(potion);
        Assert.Equal([ClientCommandName.HpPotionUse], Sent());
    }

    [Fact]
    public void Events_that_begin_at_the_same_time_are_all_announced()
    {
        var bar = Panel("Canvas/PanelChat/PopupMiniChat/ImageSystemWorld");
        App.Do(() =>
        {
            Hub.OnEventScheduleNotice("The giants are back.");
            Hub.OnEventScheduleNotice("A new holy war has begun.");
        });
        // After one notice's time and a second more, both texts must stand in the bar side by
        // side, in the order of their events; the pattern leaves open how many spaces separate
        // them.
        Until(Config.NoticeBoardDisplayDuration + 1);
        Assert.Matches(@"^The giants are back\. +A new holy war has begun\.$", Read(bar, "Scroll View/Viewport/Content/Text"));
        Until(Config.NoticeBoardDisplayDuration);
        Assert.False(bar.Active);
        // After the bar has closed, a new notice must begin without the old texts.
        App.Do(() => Hub.OnEventScheduleNotice("The safe hours begin."));
        Assert.Equal("The safe hours begin.", Read(bar, "Scroll View/Viewport/Content/Text"));
    }
}
