using Mrvn;
using Server;

namespace Tests.Ingame;

/// <summary>The underground maze with a whole client: in, through a portal, with the guide, back to life, out again, and home when the day's time is over.</summary>
public sealed class UndergroundMazeTests : SceneTest
{
    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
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

    void StandsOn(int floor)
    {
        Until(() => Hero.Place is { IsContinent: false } && _me.Stands && _me.Do(() => CsDungeonManager.Instance.UndergroundMazeFloor?.Floor) == floor, seconds: 60);
        Assert.True(_me.Do(() => CsDungeonManager.Instance.DungeonStart()));
        Assert.Equal(EnDungeon.UndergroundMaze, _me.Do(() => CsUIData.Instance.DungeonInNow));
        Until(() => _me.Do(() => Scenes.FindNode("ToggleDungeonQuest/TextTitle")?.Get<Label>().Text) == "The underground maze");
        // Every way leads into the first room, to its guide.
        Assert.InRange(System.Numerics.Vector3.Distance(new(0, .5f, -70), _me.Position), 0, 4);
    }

    /// <summary>The server takes his word for where he stands.</summary>
    void Stand(float x, float z) => Game.Run(() => Hero.Position = new(x, .5f, z));

    void IsHome()
    {
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.Equal(EnDungeon.None, _me.Do(() => CsUIData.Instance.DungeonInNow));
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void A_hero_wanders_from_floor_to_floor_and_home()
    {
        Enter();
        Steps(20);
        var clock = _me.Do(TimeLeft);
        Stand(0, 50);
        _me.Do(() => CsDungeonManager.Instance.StartAutoPlay());         // whoever hunts by himself may step into it
        _me.Do(() => CsDungeonManager.Instance.UndergroundMazePortalEnter(10));
        StandsOn(2);
        Assert.False(_me.Do(() => CsDungeonManager.Instance.Auto));      // nor does the board say that he goes on
        Stand(-6, -70);
        _me.Do(() => CsDungeonManager.Instance.SendUndergroundMazeTransmission(902, 3));
        StandsOn(3);
        Assert.NotEmpty(Hero.Place!.Monsters);
        Assert.True(string.CompareOrdinal(_me.Do(TimeLeft), clock) < 0);    // it doesn't begin anew on every floor
        _me.Do(() => CsDungeonKind.Now!.Leave());
        IsHome();
    }

    static string TimeLeft() => Scenes.GetNode("PanelMenuTop/Timer/Text").Get<Label>().Text;

    [Fact]
    public void Midnight_gives_a_new_day_to_whoever_is_inside()
    {
        Clock.Pass(12 * 3600 - 60);
        Enter();
        Until(() => Clock.GetUtcNow().Hour == 0, seconds: 60);
        Steps(20);
        Assert.Equal("29:59", _me.Do(TimeLeft));
    }

    [Fact]
    public void Who_saddles_his_mount_in_the_maze_can_ride_there()
    {
        Enter();
        _me.Do(() => CsCommandEventManager.Instance.SendMountEquip(SampleWorld.Ids.Mount.Stag));
        Until(() => _me.Shown("PanelConsumItemMenu/ToggleRide"));
        _me.Tap("PanelConsumItemMenu/ToggleRide");
        Until(() => _me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsTransformationStateMount()));
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void The_page_counts_the_time_that_is_left_and_no_entries()
    {
        const string page = "Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory";
        _me = Play("Ayla");
        _me.Do(() => CsGameEventUIToUI.Instance.OnEventPopupOpen(EnMainMenu.Dungeon, EnSubMenu.TimeLimitDungeon, null));
        Until(() => _me.Shown(page + "/Scroll View/Viewport/Content/ButtonDungeon0"));
        _me.Tap(page + "/Scroll View/Viewport/Content/ButtonDungeon0");
        Steps(3);
        Assert.Equal(("Time left", "30:00"), _me.Do(() => (Line("TextInfo"), Line("TextValue"))));
        Assert.False(_me.Shown(page + "/DungeonInfo/ImageBackground/ButtonStamina"));      // it takes none

        static string Line(string label) => Scenes.GetNode(page + "/DungeonInfo/ImageBackground/DungeonInfo/InfoList/InfoCount/" + label).Get<Label>().Text;
    }

    [Fact]
    public void When_the_lamp_burns_out_everybody_goes_home()
    {
        Enter();
        Game.Run(() => Game.Data.Rows.undergroundMaze.limitTime = 1);
        IsHome();
    }
}
