/*
 * Takes a hero out of a guild, off a continent or out of a dungeon, and checks which windows and
 * questions are still on the screen afterwards. The tests change the server's side with Game.Run,
 * act on the client with Me.Do, and wait for the two to agree with Until. The small static methods
 * open one window each, and the theory picks them by name. One test also makes the server refuse a
 * command, through a field that Refuse reads and clears.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>Windows, questions and lessons end together with the place that they are about.</summary>
public sealed class LeftBehindTests : BusyHero
{
    /// <summary>
    /// The command to refuse next; the default value refuses nothing. As Refuse clears it, a test
    /// can wait for the default to learn that its command has come.
    /// </summary>
    ClientCommandName _refused;

    protected override Game Open() => new(Setup with { Wild = new(), Before = Refuse });

    void Refuse(ClientCommandName command)
    {
        if (command != _refused)
            return;
        // Cleared before the throw, because nothing after the throw would run. So only one command
        // is refused, and a repeated one passes.
        _refused = default;
        throw new Refusal(Refusal.NotAllowed);
    }

    static void SeeEnvoy() => CsPopupNationTransmission.Open(CsGameData.Instance.GetNpcInfo(Ids.Npc.Selma)!);
    static void BeAsked() => Hub.OnEventConfirm("Shall we go to the island?", "Yes", null, "No", null, true);
    static void BeTold() => Hub.OnEventAlert("You have been expelled.");

    static void Learn() =>
        Popup.Open<CsPopupTutorial>("GUI/Tutorial/PopupTutorial", layer: Scenes.GetNode("PanelToast"))!.SetTutorial(EnTutorialType.Attainment, 1);

    [Fact]
    public void A_hero_hears_nothing_of_his_office_in_a_guild_that_he_has_left()
    {
        Begin(level: 20);
        Game.Run(() => MyHero.Sheet.OwnDia = 1000);
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Until(() => Ask(() => CsGuildManager.Instance.GuildId) != default);
        Me.Do(BeAsked);
        // The question from BeAsked is still open when this arrives, and is closed only after the
        // hero has left the guild. Whatever waited behind it would appear in the 30 steps after
        // the closing.
        Me.Hear(new SEBGuildAppointedEventBody { appointeeId = Me.HeroId, appointerName = "Bo" });
        Steps(3);
        Me.Do(() => CsGuildManager.Instance.SendGuildExit());
        Until(() => Ask(() => CsGuildManager.Instance.GuildId) == default);
        Me.Do(() => Hub.OnEventCommonModalClose());
        Steps(30);
        Assert.False(Ask(() => CsPanelModal.IsAsking));
    }

    [Theory]
    [InlineData(nameof(SeeEnvoy), "PopupList/PopupNationTransmission", false)]
    [InlineData(nameof(BeAsked), "PanelModal/CommonModal", false)]
    [InlineData(nameof(BeTold), "PanelModal/CommonModal", true)]
    [InlineData(nameof(Learn), "PanelToast/PopupTutorial", false)]
    public void Only_messages_follow_the_hero_to_the_next_place(string deed, string window, bool follows)
    {
        Begin(level: 20);
        Until(() => !Ask(() => CsPanelFade.IsDark));
        // Attribute arguments must be constants, so the deeds come as names. Learn is the
        // fallback, which means that a mistyped name would run it too.
        Me.Do(deed switch { nameof(SeeEnvoy) => SeeEnvoy, nameof(BeAsked) => BeAsked, nameof(BeTold) => BeTold, _ => (Action)Learn });
        Steps(3);
        Assert.True(Me.Shown(window));
        Game.Run(() => Game.The<Continents>().Leave(MyHero));
        Me.Do(() => Hub.OnEventReturnScrollUseFinished(Ids.Continent.Brookhollow));
        // The hero still stands in the old place at first. Without this wait the next one would
        // pass at once, and the window would be checked before the journey.
        Until(() => !Me.Stands);
        Until(() => Me.Stands);
        Assert.Equal(follows, Me.Shown(window));
    }

    [Fact]
    public void The_page_of_a_dungeon_opens_once_after_the_run_but_not_after_a_later_journey()
    {
        Begin(level: 30);
        Me.Do(() => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        Until(() => Me.Stands && Ask(() => CsDungeonKind.Now) != null);
        Me.Do(() => CsDungeonKind.Now!.Leave());
        Until(() => Me.Stands && Ask(() => EscapeKey.HasWork), 60);
        Me.Do(() => Hub.OnEventCloseAllPopup());
        _refused = ClientCommandName.PortalExit; // the hero returns to where he came from
        var portal = Data.portals.First(portal => portal.continentId == MyHero.Sheet.ContinentId);
        Game.Run(() => MyHero.Position = new(portal.xPosition, portal.yPosition, portal.zPosition));
        Me.Do(() => CsGameEventToUI.Instance.OnEventPortalEnter(portal.portalId));
        // The default value shows that the exit was asked for and refused. Only from then on does
        // standing mean that he is back where he came from.
        Until(() => _refused == default);
        Until(() => Me.Stands);
        Steps(30);
        Assert.False(Ask(() => EscapeKey.HasWork));
    }

    [Fact]
    public void A_hero_sent_home_before_he_has_arrived_makes_only_one_journey()
    {
        (Data.goldDungeon.startDelayTime, Data.goldDungeon.limitTime, Data.goldDungeon.exitDelayTime) = (0, 1, 0);
        // The data above lets the run start at once, last 1 and end without a delay. With the lag
        // below, it is over while the client is still arriving.
        Begin(level: 30);
        Lag = 60;
        Me.Do(() => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        Until(() => MyHero.Place == null);
        Until(() => MyHero.Place != null && Me.Stands);
        // Waits as long as the lag, so that late messages of a second journey would still be
        // counted as errors.
        Settle(Lag);
        AssertNoErrors();
    }
}
