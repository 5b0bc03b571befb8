/*
 * One client looks at the hero of another through the same view, reached by a direct request or
 * from the field of honour. Prepare gives the heroes a level, a rank and a sword, which Bran puts
 * on before he is viewed. The tests check what the view shows, what it leaves out for a rival, and
 * that it disappears together with the menu beneath it when the viewer's hero falls.
 */
using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>Another player's hero, as shown to somebody who looks him up.</summary>
public sealed class OtherUsersTests : PageTest
{
    const string Page = "ViewOtherUsers/", Weapon = Page + "Equipment/ItemList/Equip4/ItemSlot";
    const int Sword = 1104;

    /// <summary>
    /// Bran depends on this as well: First throws in the test below if his gear list has no sword.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.RankNo) = (30, 1);
        Game.The<MainGears>().Give(hero, Sword, owned: true, 0);
    }

    [Fact]
    public void His_gear_can_be_viewed_but_not_used()
    {
        var other = Play("Bran");
        // Equipping takes the id of this particular piece, not the number of its kind, so Bran's
        // own client has to look it up first.
        other.Do(() =>
            CsCommandEventManager.Instance.SendMainGearEquip(
                CsGameData.Instance.MyHeroInfo!.HeroMainGearList.First(gear => gear.MainGear.MainGearId == Sword).Id
            )
        );
        Steps(6);
        Me.Do(() => CsCommandEventManager.Instance.SendHeroInfo(other.HeroId));
        Steps(20);
        Picture("other-hero");
        Assert.Contains("Bran", Read(Page + "Equipment/OtherUsers/TextLevelName"));
        // Read returns "-" for a missing label, so this also fails if the attribute row isn't
        // there.
        Assert.NotEqual("-", Read(Page + "CharacterInfo/AttrList/Viewport/Content/Attr0/TextAttrValue"));
        Assert.True(Me.Shown(Page + "Equipment/3DCharacter/Character1"));
        Tap(Weapon);
        Picture("other-hero-sword");
        // The details open, but without the back button.
        Assert.Equal(
            (true, false),
            (Me.Shown("PopupItemInfoLeft/ImageBackground"), Me.Shown("PopupItemInfoLeft/ImageBackground/ImageButtonBack"))
        );
        Tap("PopupItemInfoLeft/ImageBackground/ButtonClose");
        // Tapping the same slot after closing must open the details again, so the first tap may
        // not leave it selected in a way that blocks the second.
        Tap(Weapon);
        Assert.True(Me.Shown("PopupItemInfoLeft"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void No_menu_is_left_when_the_hero_falls_while_the_player_looks_at_somebody()
    {
        var other = Play("Bran");
        // The party page is opened first so that there is a menu beneath the view. Both have to be
        // gone at the end.
        Open(EnMainMenu.Party);
        Me.Do(() => CsCommandEventManager.Instance.SendHeroInfo(other.HeroId));
        Until(() => Me.Shown(Page + "Equipment"));
        // Raises the event directly, so no fight has to be staged.
        Me.Do(() => CsGameEventToUI.Instance.OnEventHeroDead(null));
        Settle(3);
        Assert.Equal((false, false), (Me.Shown(Page + "Equipment"), Me.Shown("SurroundingHero")));
    }

    [Fact]
    public void The_field_of_honour_shows_a_rival_with_his_rank_but_without_ways_to_reach_him()
    {
        Play("Bran").Do(() => CsDungeonManager.Instance.SendFieldOfHonorInfo()); // the first to come is the one to beat
        Settle(5);
        Me.Do(() => GoTo.Dungeon(EnDungeon.FieldOfHonor));
        // Answer waits up to 90 seconds for the button, as the dungeon page has to load its list
        // first.
        Answer("DungeonInfo/ImageBackground/BattleList/BattleTarget0/ButtonHefoInfo");
        Until(() => Me.Shown(Page + "Equipment"));
        Picture("other-rival");
        Assert.Equal("Newcomer", Read(Page + "CharacterInfo/InfoList/ImageClass/TextValue"));
        Assert.Equal((false, false), (Me.Shown(Page + "CharacterInfo/ButtonFriend"), Me.Shown(Page + "CharacterInfo/ButtonOneToOne")));
    }
}
