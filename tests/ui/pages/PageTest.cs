using ClientCommon;
using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>
/// Pages from the player's point of view: a tap, an answer from the real server, a redraw. Override Prepare to give the hero whatever the
/// page needs.
/// </summary>
public abstract class PageTest : SceneTest
{
    protected static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    /// <summary>The player. After a restart this is a different client: Me = Return(Me).</summary>
    protected SceneClient Me { get; set; }

    /// <summary>She has some gear in the bag like every hero, after the items given in Prepare.</summary>
    protected PageTest() => Me = Play("Ayla", equip: hero =>
    {
        Game.The<MainGears>().Give(hero, 1101, owned: true, 0);
        Game.The<MountGears>().Give(hero, 101, owned: true, 0);
    });

    protected void Open(EnMainMenu menu, EnSubMenu tab = EnSubMenu.Default)
    {
        Me.Do(() => Hub.OnEventPopupOpen(menu, tab, null));
        Settle(3);
    }

    /// <summary>
    /// Taps something visible and allows time for the server's answer, and for the player to see it. Questions are always answered while
    /// other commands are pending: whatever an answer does must not be lost.
    /// </summary>
    protected void Tap(string path)
    {
        if (path.Contains("Modal/Buttons/Button") || path.StartsWith("PanelDialog/"))
        {
            KeepBusy();
            Me.Tap(path);
            Settle(2);
        }
        else
            Me.Tap(path);
        Settle(9);
    }

    /// <summary>Every manager asks the server something, and drops all other commands until it has answered.</summary>
    protected void KeepBusy() => Me.Do(() => App.Single<CsManager.All>().Managers.ForEach(manager =>
        manager.Command<GetTimeResponseBody>(new GetTimeCommandBody(), (_, _) => { })
    ));

    /// <summary>The same before the player can have seen what is there now.</summary>
    protected void TapTooSoon(string path)
    {
        Me.Do(() => Me.App.Input.Tap(Scenes.GetNode(path), isSeen: false));
        Settle(9);
    }

    /// <summary>Taps it and goes on before the server has answered.</summary>
    protected void TapQuickly(string path)
    {
        Me.Tap(path);
        Steps(4);
    }

    /// <summary>Waits until the button appears, as NPCs may have to talk or the hero to arrive first, and then presses it.</summary>
    protected void Answer(string button, float seconds = 90)
    {
        Until(() => Me.Shown(button), seconds);
        Tap(button);
    }

    /// <summary>Starts automatic play for a quest.</summary>
    protected void Play(EnAutoStateType state) => Me.Do(() => Hub.OnEventAutoQuestStart(state, 0));

    protected static bool IsAt(CsGuildTerritoryNpc? npc) =>
        CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>() is { IsStateIdle: true } player
        && player.IsTargetInDistance(npc!.Position, npc.InteractionMaxRange);

    /// <summary>Auto-play leads the hero to the bed in the guild's field. The player lets him begin.</summary>
    protected void WorkOnTheFarm()
    {
        var bed = Me.Do(() => CsGameData.Instance.GuildFarmQuest!.TargetGuildTerritoryNpc);
        Until(() => Me.Do(() => IsAt(bed) && CsOffers.Instance.Offer is CsOfferGuildFarm), 40);
        Tap("PanelSkill/ButtonNpcInteraction");
        Until(() => Me.Do(() => CsGuildManager.Instance.Interaction));
    }

    /// <summary>The text of a label, or "-" if it is missing.</summary>
    protected string Read(string path) => Me.Do(() => Scenes.FindNode(path)?.Find<Label>()?.Text ?? "-");

    /// <summary>For visual checks, see <see cref="UiTest.Picture(App, string)"/>.</summary>
    protected void Picture(string name) => Picture(Me, name);

    /// <summary>The same for another player's screen.</summary>
    protected void Picture(SceneClient client, string name)
    {
        if (Environment.GetEnvironmentVariable("PICTURES") != null) Steps(90); // the screen fades in
        UiTest.Picture(client.App, name);
    }

    /// <summary>
    /// The client calculates its battle power itself, while a new login would take the server's value, so both must agree. The main screen
    /// must show the same number.
    /// </summary>
    protected void IsAsStrongAsTheServerSays()
    {
        Settle(); // the reward of a goal may be on its way
        var power = Game.Run(() => Game.The<Growth>().BattlePowerOf(Game.People.Hero(Me.HeroId)!));
        Assert.Equal(
            (power, power.ToString("#,##0")),
            (Me.Do(() => Me.Hero.BattlePower), Read("PanelMyHeroInfo/MyheroInfo/TextBattlePower"))
        );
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
