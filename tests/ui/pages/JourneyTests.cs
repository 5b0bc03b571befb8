using Mrvn;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Views;

/// <summary>Abroad and back by somebody who takes travellers along.</summary>
public sealed class JourneyTests : PageTest
{
    const string Nations = "PopupNationTransmission/ImageBackground/NationTransmissionList/ButtonNationTransmission";

    protected override WPDGameDatas Data { get; } = WithEnvoy();

    /// <summary>Wren stands where heroes begin, and takes them along.</summary>
    static WPDGameDatas WithEnvoy()
    {
        var (data, wren) = (World.Build(), Ids.Npc.Wren);
        var (config, envoy) = (data.gameConfig, data.npcs.First(npc => npc.npcId == wren));
        (envoy.type, envoy.interactionMaxRange) = ((int)EnNpcType.NationTransmission, 200);
        data.continents.First(continent => continent.continentId == Ids.Continent.Brookhollow).isNationTerritory = true;
        config.nationTransmissionRequiredHeroLevel = 3;
        (config.nationTransmissionExitXPosition, config.nationTransmissionExitYPosition, config.nationTransmissionExitZPosition) = (config.startXPosition, config.startYPosition, config.startZPosition);
        return data;
    }

    void Ask()
    {
        Me.Do(() => CsPopupNationTransmission.Open(CsGameData.Instance.GetNpcInfo(Ids.Npc.Wren)!, CsIngameData.Instance.Scene!));
        Steps(3);
    }

    [Fact]
    public void A_hero_travels_to_the_neighbours_and_home()
    {
        Ask();
        Picture("journey");
        Assert.Equal(("Tidewatch", "Highfell", "-"), (Read(Nations + "0/TextNation"), Read(Nations + "1/TextNation"), Read(Nations + "2/TextNation")));
        Tap(Nations + "0");
        Assert.Equal(1, Me.Hero.InitEntranceLocationParam);         // too young; the other nations are still there
        Assert.True(Me.Shown("PopupNationTransmission"));
        Me.Do(() => Hub.OnEventCommonModalClose());
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Level = 3);
        Me.Do(() => CsGameData.Instance.MyHeroInfo!.Level = 3);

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
}
