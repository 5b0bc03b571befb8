/*
 * Sends a hero to another nation and home again through the envoy's list, and once through a party
 * call. Prepare leaves the hero one level short, so the refusal can be tested first; both tests
 * then raise the level on server and client alike. Ask puts the hero beside the envoy and opens
 * the list, and it is needed again after each journey. Arrival counts only when the client's hero
 * stands and the server agrees on the nation.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>Travelling to other nations and back with the envoy.</summary>
public sealed class JourneyTests : PageTest
{
    /// <summary>
    /// The row's index is appended. Rows hold only the other nations, so the same index means
    /// another nation after a journey.
    /// </summary>
    const string Nations = "PopupNationTransmission/ImageBackground/NationTransmissionList/ButtonNationTransmission";

    /// <summary>Starts beside the envoy, one level too low to travel.</summary>
    protected override void Prepare(Hero hero)
    {
        // Taken from the game data, so a single level more is always exactly enough.
        hero.Sheet.Level = Data.gameConfig.nationTransmissionRequiredHeroLevel - 1;
        var envoy = Data.npcs.First(npc => npc.npcId == Ids.Npc.Selma);
        Game.The<Continents>().Send(hero, envoy.continentId, new(envoy.xPosition, envoy.yPosition, envoy.zPosition - 2), 0);
    }

    void Ask()
    {
        var envoy = Data.npcs.First(npc => npc.npcId == Ids.Npc.Selma);
        // The position is set on the server because the hero may have arrived somewhere else; the
        // popup is then opened directly, without a conversation.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Position = new(envoy.xPosition, envoy.yPosition, envoy.zPosition - 2));
        Me.Do(() => CsPopupNationTransmission.Open(CsGameData.Instance.GetNpcInfo(Ids.Npc.Selma)!));
        Steps(3);
    }

    [Fact]
    public void A_hero_travels_to_other_nations_and_back()
    {
        Ask();
        Picture("journey");
        Assert.Equal(
            ("Tidewatch", "Highfell", "-"),
            (Read(Nations + "0/TextNation"), Read(Nations + "1/TextNation"), Read(Nations + "2/TextNation"))
        );
        Tap(Nations + "0");
        Assert.Equal(1, Me.Hero.InitEntranceLocationParam); // his level is too low; the other nations remain on offer
        Assert.True(Me.Shown("PopupNationTransmission"));
        Me.Do(() => Hub.OnEventCommonModalClose());
        // Server and client each keep their own level, so both are raised.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Level++);
        Me.Do(() => CsGameData.Instance.MyHeroInfo!.Level++);

        // Row 0 is used both times. From nation 1 it leads to nation 2, and from there back to
        // nation 1.
        foreach (var (button, nation) in new[] { (0, 2), (0, 1) })
        {
            Tap(Nations + button);
            Until(() => Me.Stands && Game.People.Hero(Me.HeroId)!.Place?.NationId == nation, 60);
            Assert.Equal((nation, false), (Me.Hero.InitEntranceLocationParam, Me.Shown("PopupNationTransmission")));
            Ask();
        }
        Assert.Equal("Tidewatch", Read(Nations + "0/TextNation"));
        Assert.Empty(Me.Errors);
    }

    /// <summary>The party leader calls from another nation. The envoy is only a stop on the way.</summary>
    [Fact]
    public void A_party_call_from_another_nation_leads_through_the_envoy()
    {
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Level++);
        Me.Do(() => CsGameData.Instance.MyHeroInfo!.Level++);
        Me.Do(() => CsGameEventToIngame.Instance.OnEventPartyCalled(Ids.Continent.TallowCross, 2, new(0, 1, 10)));
        // The hero already stands before the call takes effect, and the envoy is a stop on the
        // way. Only nation and distance together prove that the leader's spot was reached.
        Until(() => Me.Stands && Game.People.Hero(Me.HeroId)!.Place?.NationId == 2 && Vector3.Distance(Me.Position, new(0, 1, 10)) < 4, 90);
        Assert.Empty(Me.Errors);
    }
}
