using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>An office holder blows the horn, and the nation joins him.</summary>
public sealed class NationCallTests : PageTest
{
    const string Call = "PanelTimerModal/NationModal";
    static readonly Vector3 s_mill = new(-40, 4.1f, 30);

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.ExploitPoint) = (30, 100_000, 300);

    /// <summary>A ruler with four horns, far away from everybody.</summary>
    SceneClient Ruler(string name)
    {
        var ruler = Play(name, equip: hero =>
        {
            Game.The<Continents>().Send(hero, Ids.Continent.Brookhollow, new(s_mill.X, s_mill.Y, s_mill.Z), 0);
            Game.The<Inventory>().Give(hero, Ids.Item.NationHorn, 4, owned: true, 0);
        });
        ruler.Do(() => CsCommandEventManager.Instance.SendNationDonate(2));
        Settle(5);
        return ruler;
    }

    void Blow(SceneClient ruler)
    {
        var slot = Game.Run(() =>
            Game.The<Inventory>()
                .Find(Game.People.Hero(ruler.HeroId)!, thing => thing is PDItemInventoryObject { itemId: Ids.Item.NationHorn })!
                .index
        );
        ruler.Do(() => CsCommandEventManager.Instance.SendNationCall(slot));
        Settle(5);
    }

    [Fact]
    public void A_hero_who_follows_the_call_appears_beside_the_caller()
    {
        var bo = Ruler("Bo");
        Assert.Equal("Bo is now Ruler.", Me.Do(() => Scenes.GetNode("PanelToast/TextList").Children[0].Get<Label>("Text").Text));
        // A war that hasn't started yet or is already over doesn't prevent a call.
        bo.Hear(
            new SEBNationWarDeclarationEventBody
            {
                nationWarDeclaration = new()
                {
                    declarationId = Guid.NewGuid(),
                    nationId = 1,
                    targetNationId = 2,
                    time = new(2026, 5, 5, 0, 0, 0, TimeSpan.Zero),
                },
            }
        );
        Assert.Null(bo.Do(() => Mrvn.ItemUse.WhyNot(CsGameData.Instance.GetItem(Ids.Item.NationHorn)!)));
        Blow(bo);
        Picture("nation-call");
        Assert.StartsWith("Ruler Bo", Read(Call + "/TextMessage"));

        // If the hero can no longer follow, the dialog still closes, and later calls aren't shown.
        Me.Do(() => Me.Hero.Level = 5);
        Tap(Call + "/Buttons/Button1");
        Assert.False(Me.Shown(Call));
        Blow(bo);
        Assert.False(Me.Shown(Call));

        // The call finds the player reading. Neither that page nor the menu behind it may cover the place where the hero arrives.
        Me.Do(() => Me.Hero.Level = 30);
        Open(EnMainMenu.Party);
        Me.Do(() => CsCommandEventManager.Instance.SendHeroInfo(bo.HeroId));
        Until(() => Me.Shown("ViewOtherUsers"));
        Blow(bo);
        Tap(Call + "/Buttons/Button1");
        Until(() => Me.Stands && Vector3.Distance(Me.Position, s_mill) < 6, 60);
        Assert.Null(Me.Do(() => Scenes.FindFirst<CsPopupMain>()));

        // A call also reaches heroes in the underground maze and takes them out of it.
        Me.Do(() => CsDungeonKind.Of(EnDungeon.UndergroundMaze)!.Enter(1));
        Until(() => Me.Stands && Me.Do(() => CsDungeonManager.Instance.DungeonStart()), 60);
        Blow(bo);
        Until(() => Me.Shown(Call)); // not over the loading screen
        Tap(Call + "/Buttons/Button1");
        Until(() => Me.Stands && Vector3.Distance(Me.Position, s_mill) < 6, 60);
        Assert.Equal(EnDungeon.None, Me.Do(() => CsUIData.Instance.DungeonInNow));
        Assert.True(Me.Shown("PanelMenuTop/ButtonHelper"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Calls_are_shown_in_order_but_war_calls_come_first()
    {
        Me.Hear(new SEBNationCallEventBody { call = new() { id = 1, callerName = "Bo" } });
        Me.Hear(new SEBNationCallEventBody { call = new() { id = 2, callerName = "Cy" } });
        Steps(2);
        Assert.Contains("Bo", Read(Call + "/TextMessage"));
        Me.Hear(new SEBNationWarCallEventBody { callerName = "Dot" });
        Steps(2);
        foreach (var caller in new[] { "Dot", "Bo", "Cy" })
        {
            Assert.Contains(caller, Read(Call + "/TextMessage"));
            Tap(Call + "/Buttons/Button2");
        }
        Assert.False(Me.Shown(Call));
    }
}
