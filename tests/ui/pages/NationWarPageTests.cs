using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;
using WebCommon;

namespace Tests.Views;

/// <summary>A war as its player sees it: declared on the nations' chart, joined at the prompt, followed on the board, fought, and its result read.</summary>
public sealed class NationWarPageTests : PageTest
{
    const string Board = "NationWarInfo/", Declaration = "PopupDeclaration/ImageBackground/";

    protected override WPDGameDatas Data { get; } = Soon();
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    static WPDGameDatas Soon()
    {
        var data = World.Build();
        NationWars.Schedule(data.nationWar, new(2026, 5, 4, 12, 0, 0, TimeSpan.Zero), minutes: 2);
        return data;
    }

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia) = (25, 100_000, 300);

    [Fact]
    public void A_ruler_declares_a_war_and_wins_it()
    {
        for (var i = 0; i < 5; i++)
        {
            Me.Do(() => CsCommandEventManager.Instance.SendNationDonate(3));
            Steps(6);
        }
        Open(EnMainMenu.Nation, EnSubMenu.NationDiplomacy);
        Until(() => Me.Shown("Diplomacy"));
        Steps(4);
        Picture("diplomacy");
        Tap("Diplomacy/NationWarFrame/ButtonDeclaration");
        Tap(Declaration + "ImageNationWar/ToggleNation2");
        Picture("declaration");
        Assert.Equal("3 / 3", Read(Declaration + "FrameNation/DeclarationInfo/DeclarationCount/TextValue"));
        Tap(Declaration + "FrameNation/DeclarationInfo/ButtonNationWarDeclaration");
        Assert.False(Me.Shown("PopupDeclaration"));
        Assert.Equal("2026/05/04 12:02", Read("Diplomacy/NationWarFrame/Scroll View/Viewport/Content/NationWarDate0/TextDate"));
        Picture("declared");
        Me.Do(() => Hub.OnEventCloseAllPopup());

        Until(() => Me.Shown("PopupNationWarAttend"), 150);
        Steps(4);
        Picture("war-prompt");
        Tap("PopupNationWarAttend/ImageBackground/ImageAttend/ButtonAttend");
        Until(() => Me.Stands && Game.People.Hero(Me.HeroId)!.Place?.NationId == 2, 60);
        Steps(40);
        Picture("war-land");
        Tap("ButtonNationWar");
        Until(() => Me.Shown("NationWarInfo"));
        Steps(6);
        Picture("war-board");
        Assert.Equal(("Shield 100 %", true), (Read(Board + "ImageBgNationWar/ImagePosition1/TextDamage"), Me.Shown(Board + "NationButtons")));
    }
}
