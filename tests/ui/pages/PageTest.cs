using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>
/// Pages as the player has them: he taps, the real server answers, the page is drawn again. Override Prepare to give the hero what
/// the page is about.
/// </summary>
public abstract class PageTest : SceneTest
{
    protected static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    /// <summary>The player. After a restart of his machine it is another client: Me = Return(Me).</summary>
    protected SceneClient Me { get; set; }

    /// <summary>Like everybody, she has some gear in the bag, behind what the page is about.</summary>
    protected PageTest() => Me = Play("Ayla", equip: hero =>
    {
        Game.The<MainGears>().Give(hero, 1101, owned: true, 0);
        Game.The<MountGears>().Give(hero, 101, owned: true, 0);
    });

    protected void Open(EnMainMenu menu, EnSubMenu tab = EnSubMenu.Default)
    {
        Me.Do(() => Hub.OnEventPopupOpen(menu, tab, null));
        Steps(4);
    }

    /// <summary>A tap on something that is seen, and time for the server's answer.</summary>
    protected void Tap(string path)
    {
        Me.Tap(path);
        Steps(6);
    }

    /// <summary>Listens to the end, or waits until the hero is there, and presses a button.</summary>
    protected void Answer(string button, float seconds = 90)
    {
        Until(() => Me.Shown(button), seconds);
        Tap(button);
    }

    /// <summary>The hero does by itself what a quest asks for.</summary>
    protected void Play(EnAutoStateType state) => Me.Do(() => Hub.OnEventAutoQuestStart(state, 0));

    /// <summary>What a label says; "-" if it is hidden.</summary>
    protected string Read(string path) => Me.Do(() => Scenes.FindNode(path)?.Find<Label>()?.Text ?? "-");

    /// <summary>For the eye, see <see cref="UiTest.Picture(App, string)"/>.</summary>
    protected void Picture(string name) => Picture(Me, name);

    /// <summary>The same as another player sees it.</summary>
    protected void Picture(SceneClient client, string name)
    {
        if (Environment.GetEnvironmentVariable("PICTURES") != null) Steps(90);      // the place fades in
        UiTest.Picture(client.App, name);
    }

    /// <summary>The client reckons its battle power from what it was told; a new login would bring the server's. The main screen shows it as well.</summary>
    protected void IsAsStrongAsTheServerSays()
    {
        var power = Game.Run(() => Game.The<Growth>().BattlePowerOf(Game.People.Hero(Me.HeroId)!));
        Assert.Equal((power, power.ToString("#,##0")), (Me.Do(() => Me.Hero.BattlePower), Read("PanelMyHeroInfo/MyheroInfo/TextBattlePower")));
    }

    protected void ScrollDown(string view)
    {
        Me.Do(() => Scenes.GetNode(view).Get<ScrollView>().Vertical = 0);
        Assert.Equal(0, ScrolledTo(view));
    }

    /// <summary>1 is the top.</summary>
    protected float ScrolledTo(string view) => Me.Do(() => Scenes.GetNode(view).Get<ScrollView>().Vertical);

    protected bool IsReady(string button) => Me.Do(() => Scenes.FindNode(button)?.Find<Button>()?.Interactable == true);
}
