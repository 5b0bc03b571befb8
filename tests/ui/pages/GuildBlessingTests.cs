/*
 * Founds a guild, takes its master to the guild island and buys the blessing from the character
 * there, then checks that experience rises by half until the hour is over. Learn gains experience
 * on the server side and returns what was really credited, so the same call gives 100 without the
 * blessing and 150 with it. AskFinn has to run before the popup's slots can be read or tapped.
 */
using Mrvn;
using Server;

namespace Tests.Views;

/// <summary>The guild master has lanterns lit on the pond for the whole guild.</summary>
public sealed class GuildBlessingTests : PageTest
{
    const string Popup = "Canvas2/PopupList/PopupGuildBlessing",
        First = Popup + "/ImageBackground/GuildBlessingList/GuildBlessing0",
        Second = Popup + "/ImageBackground/GuildBlessingList/GuildBlessing1",
        Talk = "PanelDialog/Frame/";

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.NationId, hero.Sheet.OwnDia) = (20, 1, 350);

    static Hero Of(Game game, Guid id) => game.People.Hero(id)!;

    long Learn(long exp) => Game.Run(() => Game.The<Growth>().Gain(Of(Game, Me.HeroId), exp));

    /// <summary>
    /// Names no client, so it has to be read inside Do of the client that is meant, as with again
    /// and late below.
    /// </summary>
    static bool IsRunning => CsGuildManager.Instance.Guild!.IsBlessingBuffRunning;

    void AskFinn()
    {
        var finn = Me.Do(() =>
            CsGuildManager.GuildTerritory!.GetGuildTerritoryNpc(CsGameConfig.Instance.GuildBlessingGuildTerritoryNpcId)!
        );
        // He stops 2 beside the character, within the distance of 3 that the wait below demands;
        // the dialog is requested once he stands idle there.
        Me.Walk(finn.Position + new Vector3(-2, 0, 0));
        Until(
            () =>
                Me.Do(() =>
                    CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>() is { IsStateIdle: true } player
                    && player.IsTargetInDistance(finn.Position, 3)
                ),
            60
        );
        Me.Do(() => CsGameEventToIngame.Instance.OnEventRequestNpcDialog());
        Until(() => Me.Shown(Talk + "Button0"), 60);
        Tap(Talk + "Button0");
    }

    static bool IsRed(string slot) => Scenes.FindNode(slot + "/ButtonBlessing/TextValue")!.Get<Label>().Color == CsUIData.Instance.ColorRed;

    [Fact]
    public void Lanterns_increase_the_guilds_experience_for_an_hour_once_a_day()
    {
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(6);
        // Read after the founding, so that a price paid for that doesn't enter the sums below.
        var gems = Me.Do(() => Me.Hero.Dia);
        Me.Do(() => CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter());
        Until(() => Me.Stands && Me.Hero.LocationId == 201, 60);
        Steps(30);
        Assert.Equal(100, Learn(100));

        AskFinn();
        Assert.Equal("+50 % experience for an hour", Read(First + "/TextAdditionalExp"));
        Assert.Equal((false, true), Me.Do(() => (IsRed(First), IsRed(Second))));
        Picture("guild-blessing");
        Tap(First + "/ButtonBlessing");
        Assert.Equal((true, gems - 100), Me.Do(() => (IsRunning, Me.Hero.Dia)));
        Assert.Equal(150, Learn(100));

        AskFinn();
        Assert.False(IsReady(First + "/ButtonBlessing"));
        Assert.Equal(
            "The guild has had its blessing for today.",
            Me.Do(() => Tip.On(Scenes.FindNode(First + "/ButtonBlessing")!).Text)
        );
        // This goes past the page and its closed button, so the unchanged gems show that the
        // request itself buys nothing.
        Me.Do(() => CsGuildManager.Instance.SendGuildBlessingBuffStart(2));
        Steps(6);
        Assert.Equal(gems - 100, Me.Do(() => Me.Hero.Dia));

        Assert.Empty(Me.Errors);
        Restart();
        var again = Return(Me);
        Assert.True(again.Do(() => IsRunning));
        // Of the hour's 3600 seconds 3500 pass here, so the blessing still runs but has at most
        // 100 left.
        var late = Return(again, secondsAway: 3500);
        Assert.True(late.Do(() => IsRunning));
        Until(() => !late.Do(() => IsRunning), 120);
        Assert.Equal(100, Learn(100));
    }
}
