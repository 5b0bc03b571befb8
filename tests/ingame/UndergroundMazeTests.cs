/*
 * Leads a hero through the underground maze and checks after each change that server and client
 * agree. Enter sets _me and waits on floor 1; StandsOn and IsHome are the two checkpoints to which
 * the journeys return. Stand and Fall change the hero on the server, while portals, buttons and
 * the guide are used through the client. The tests also follow the time left, which must run on
 * across floors and reconnections, start anew at midnight, and send the hero home when it is up.
 */
using ClientCommon;
using Mrvn;
using Server;

namespace Tests.Ingame;

/// <summary>
/// The underground maze with a complete client: entering, using portals and the guide, reviving, leaving, and returning when the day's time
/// is up.
/// </summary>
public sealed class UndergroundMazeTests : SceneTest
{
    const string Page = "Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory";

    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
        // Given but not equipped, so the mount test can equip it inside the maze.
        Game.The<Mounts>().Give(hero, SampleWorld.Ids.Mount.Stag);
    }

    SceneClient _me = null!;
    Hero Hero => Game.People.Hero(_me.HeroId)!;

    void Enter()
    {
        _me = Play("Ayla");
        _me.Do(() => CsDungeonKind.Of(EnDungeon.UndergroundMaze)!.Enter(1));
        StandsOn(1);
    }

    /// <summary>
    /// The server's place, the loaded client and the floor number change at different moments, so
    /// all three are awaited together. Only then do the checks of the dungeon's state, its title
    /// and the hero's position make sense.
    /// </summary>
    void StandsOn(int floor)
    {
        Until(
            () =>
                Hero.Place is { IsContinent: false }
                && _me.Stands
                && _me.Do(() => CsDungeonManager.Instance.UndergroundMazeFloor?.Floor) == floor,
            seconds: 60
        );
        Assert.True(_me.Do(() => CsDungeonManager.Instance.DungeonStart()));
        Assert.Equal(EnDungeon.UndergroundMaze, _me.Do(() => CsUIData.Instance.DungeonInNow));
        Until(() => _me.Do(() => Scenes.FindNode("ToggleDungeonQuest/TextTitle")?.Get<Label>().Text) == "The underground maze");
        // Every entrance leads to the guide in the first room.
        Assert.InRange(System.Numerics.Vector3.Distance(new(0, .5f, -70), _me.Position), 0, 4);
    }

    /// <summary>Tells the server where the hero is standing.</summary>
    void Stand(float x, float z) => Game.Run(() => Hero.Position = new(x, .5f, z));

    void IsHome()
    {
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.Equal(EnDungeon.None, _me.Do(() => CsUIData.Instance.DungeonInNow));
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void A_hero_can_travel_from_floor_to_floor_and_back_home()
    {
        Enter();
        Steps(20);
        // The text has two digits each for minutes and seconds, so an ordinal comparison orders it
        // by time: 09:59 comes before 29:59.
        var clock = _me.Do(TimeLeft);
        // Only the server's position changes, so that the hero is where the portal is used from;
        // the same is done below before speaking to the guide.
        Stand(0, 50);
        _me.Do(() => CsDungeonManager.Instance.StartAutoPlay()); // in auto-battle the hero may step into it
        _me.Do(() => CsDungeonManager.Instance.UndergroundMazePortalEnter(10));
        StandsOn(2);
        Assert.False(_me.Do(() => CsDungeonManager.Instance.Auto)); // the quest board doesn't claim that auto-play continues
        Stand(-6, -70);
        _me.Do(() => CsDungeonManager.Instance.SendUndergroundMazeTransmission(902, 3));
        StandsOn(3);
        Assert.NotEmpty(Hero.Place!.Monsters);
        Assert.True(string.CompareOrdinal(_me.Do(TimeLeft), clock) < 0); // the time doesn't start over on each floor
        _me.Do(() => CsDungeonKind.Now!.Leave());
        IsHome();
        Until(() => _me.Shown(Page + "/DungeonInfo")); // the maze's page opens again
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_hero_who_loses_the_connection_wakes_up_on_the_same_floor(bool restartsClient)
    {
        Enter();
        Steps(20);
        Stand(0, 50);
        _me.Do(() => CsDungeonManager.Instance.UndergroundMazePortalEnter(10));
        StandsOn(2);
        if (restartsClient)
            _me = Return(_me);
        else
        {
            Reconnect(_me);
            // The client still stands on the floor for a moment after the break. Without this wait
            // StandsOn could succeed with the old state.
            Until(() => !_me.Stands);
        }
        StandsOn(2);
        Assert.Equal(Hero.Peek<HeroSheet>().NationId, _me.Hero.InitEntranceLocationParam);
        // The full time is 30:00, so a smaller value than 29:59 shows that the login did not renew
        // it.
        Assert.True(string.CompareOrdinal(_me.Do(TimeLeft), "29:59") < 0);
        _me.Do(() => CsDungeonKind.Now!.Leave());
        IsHome();
    }

    /// <summary>
    /// Both cases leave the floor, one by reviving and one through the guide, and lose the
    /// connection while the hero has no place.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_hero_who_loses_the_connection_between_two_floors_is_still_in_the_maze(bool hasFallen)
    {
        Enter();
        if (hasFallen)
        {
            Fall();
            Until(() => _me.Shown("PopupRevive"));
            _me.Tap("PopupRevive/ImageBackGround/ReviveList/ButtonSaftyRevive");
        }
        else
        {
            Stand(-3, -70);
            _me.Do(() => CsDungeonManager.Instance.SendUndergroundMazeTransmission(901, 3));
        }
        Until(() => Hero.Place == null);
        Reconnect(_me);
        Until(() => !_me.Stands);
        // The guide was asked for floor 3, but a hero who had not arrived there comes back on the
        // first floor.
        StandsOn(1);
        Assert.True(Hero.Sheet.Hp > 0 && !_me.Shown("PopupRevive"));
        _me.Do(() => CsDungeonKind.Now!.Leave());
        IsHome();
    }

    /// <summary>
    /// Reads the client's scene, so it has to run inside Do.
    /// </summary>
    static string TimeLeft() => Scenes.GetNode("PanelMenuTop/Timer/Text").Get<Label>().Text;

    [Fact]
    public void Midnight_renews_the_time_of_a_hero_inside()
    {
        // Passes 43,140 seconds, one minute less than twelve hours, so that midnight comes within
        // the wait below while the hero is inside.
        Clock.Pass(12 * 3600 - 60);
        Enter();
        Until(() => Clock.GetUtcNow().Hour == 0, seconds: 60);
        Until(() => _me.Do(TimeLeft) == "29:59", seconds: 3);
    }

    /// <summary>
    /// With 1 health left and a monster moved onto him, a single attack is enough. With isShown
    /// false it returns earlier, while the client only shows the fall and has not yet marked the
    /// hero as dead.
    /// </summary>
    void Fall(bool isShown = true)
    {
        Game.Run(() =>
        {
            var monster = Hero.Place!.Monsters.Values.First();
            (monster.Position, Hero.Sheet.Hp) = (Hero.Position, 1);
            Game.The<Battle>().Attack(monster, Hero);
        });
        Until(() => _me.Do(() =>
            isShown ? CsIngameData.Instance.MyHeroDead : CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsFalling
        ));
    }

    void Revive()
    {
        Until(() => _me.Shown("PopupRevive"));
        _me.Tap("PopupRevive/ImageBackGround/ReviveList/ButtonSaftyRevive");
        // Waits for the client's health, as the tap only sends the request.
        Until(() => _me.Hero.Hp > 0);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_fallen_hero_who_leaves_can_revive_at_home(bool knowsThatHeHasFallen)
    {
        Enter();
        Fall(knowsThatHeHasFallen);
        // A client that knows of the death uses the exit button; the other calls Leave while the
        // hero is still falling.
        if (knowsThatHeHasFallen)
            _me.Tap("PanelMenuTop/ButtonList/ButtonExit");
        else
            _me.Do(() => CsDungeonKind.Now!.Leave());
        // Leaving doesn't revive him: he arrives home fallen, and the popup must be offered there.
        IsHome();
        Until(() => _me.Shown("PopupRevive"));
        // Unlike after a normal departure, the maze's page must stay closed, since the popup needs
        // an answer.
        Assert.False(_me.Shown(Page));
        Revive();
        IsHome();
        Assert.False(_me.Do(() => CsIngameData.Instance.MyHeroDead));
    }

    [Fact]
    public void A_fallen_hero_wakes_up_beside_the_guide()
    {
        Enter();
        Fall();
        Revive();
        StandsOn(1);
        Assert.False(_me.Shown("PopupRevive"));
        Assert.Empty(_me.Errors);
    }

    /// <summary>An islander who has work for the guild's members has the same number.</summary>
    [Fact]
    public void A_guide_has_no_quest_mark()
    {
        _me = Play("Ayla", equip: hero => hero.Sheet.OwnDia = 1000);
        _me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Until(() => _me.Do(() => CsGuildManager.Instance.Guild != null));
        _me.Do(() => CsDungeonKind.Of(EnDungeon.UndergroundMaze)!.Enter(1));
        StandsOn(1);
        // Makes the guild quest refresh its marks now that the guide is in sight, so that a wrong
        // mark would have appeared before the check.
        _me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.GuildFarm).OnChange());
        Assert.DoesNotContain(_me.Do(() => Scenes.FindFirst<CsPanelHUD>()!.Node.Get("Npc/901/QuestMark").Children), mark => mark.Active);
    }

    [Fact]
    public void A_mount_equipped_in_the_maze_can_be_ridden_there()
    {
        Enter();
        _me.Do(() => CsCommandEventManager.Instance.SendMountEquip(SampleWorld.Ids.Mount.Stag));
        Until(() => _me.Shown("PanelConsumItemMenu/ToggleRide"));
        _me.Tap("PanelConsumItemMenu/ToggleRide");
        Until(() => _me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsTransformationStateMount()));
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void The_page_shows_the_remaining_time_instead_of_entries()
    {
        _me = Play("Ayla");
        _me.Do(() => CsGameEventUIToUI.Instance.OnEventPopupOpen(EnMainMenu.Dungeon, EnSubMenu.TimeLimitDungeon, null));
        Until(() => _me.Shown(Page + "/Scroll View/Viewport/Content/ButtonDungeon0"));
        _me.Tap(Page + "/Scroll View/Viewport/Content/ButtonDungeon0");
        Steps(3);
        // Nothing has been used yet, so the whole half hour is shown.
        Assert.Equal(("Time left", "30:00"), _me.Do(() => (Line("TextInfo"), Line("TextValue"))));
        Assert.False(_me.Shown(Page + "/DungeonInfo/ImageBackground/ButtonStamina")); // this dungeon costs no stamina

        static string Line(string label) =>
            Scenes.GetNode(Page + "/DungeonInfo/ImageBackground/DungeonInfo/InfoList/InfoCount/" + label).Get<Label>().Text;
    }

    [Fact]
    public void Pages_opened_inside_show_the_same_time_left_as_the_clock()
    {
        Enter();
        Steps(600, LongFrame);
        // Turns a text such as 28:30 into 1710 seconds, so that the clock and the page can be
        // subtracted.
        static int Seconds(string time) => (int)TimeSpan.ParseExact(time, @"mm\:ss", null).TotalSeconds;
        var (clock, page) = _me.Do(() => (Seconds(TimeLeft()), Seconds(CsDungeonKind.Of(EnDungeon.UndergroundMaze)!.Count)));
        // At least one of the 30 minutes must have passed, or two clocks that both stand still
        // would agree as well.
        Assert.InRange(clock, 0, 29 * 60);
        Assert.InRange(page - clock, -5, 5); // the clock also runs while a floor loads
    }

    [Fact]
    public void When_the_time_is_up_everyone_returns_home()
    {
        Enter();
        // The limit is lowered while the hero is inside, so his time is up without a wait of half
        // an hour.
        Game.Run(() => Game.Data.Rows.undergroundMaze.limitTime = 1);
        IsHome();
    }

    [Fact]
    public void Whoever_leaves_in_the_moment_when_the_time_is_up_is_not_told_that_this_is_impossible()
    {
        Enter();
        // The delay keeps the client unaware that the server has already sent the hero off, so
        // Leave is called too late.
        Lag = 15;
        Game.Run(() => Game.Data.Rows.undergroundMaze.limitTime = 1);
        Until(() => Game.Run(() => Hero.Place == null));
        _me.Do(() => CsDungeonKind.Now!.Leave());
        IsHome();
        // The late request must end quietly, with the hero at home and no dialog open.
        Assert.False(_me.Do(() => CsPanelModal.IsAsking));
    }
}
