/*
 * The menu for another hero is reached by touching him in the world or by opening it directly with
 * made-up data. Meet brings in a second player and waits until he is visible, which Open relies on
 * when it touches him. The tests then follow an invitation on both clients, a page whose answer
 * comes late, and a hero of a foreign nation.
 */
using Mrvn;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>From selecting a hero in the world to what can be done with him.</summary>
public sealed class OtherHeroTests : PageTest
{
    const string Deeds = "PopupUserReference/ImageBackground/ButtonList/";

    SceneClient Meet(string name)
    {
        // Returning before Me can see him would make Open fail, as it uses the result of Sees
        // without checking for null.
        var other = Play(name);
        Until(() => Me.Sees(other) != null);
        return other;
    }

    /// <summary>Taps the hero in the world, then his name at the top of the screen.</summary>
    void Open(SceneClient other)
    {
        Me.Do(() => CsTouchInfo.Instance.OnEventClickByTouch(Me.Sees(other)!.Node.Position, Me.Sees(other)!.Node, false));
        Steps(2);
        Tap("PanelTargetGUI/ButtonTargetGUI");
    }

    [Fact]
    public void Inviting_a_hero_founds_the_party_if_necessary()
    {
        var bo = Meet("Bo");
        Open(bo);
        Picture("other-hero");
        Assert.Equal("Bo", Read("PopupUserReference/ImageBackground/TextUserName"));
        Tap(Deeds + "ButtonParty");
        Steps(6);
        // Assert.Single returns the one element, so this checks the number of invitations and the
        // inviter together.
        Assert.Equal("Ayla", Assert.Single(bo.Hero.PartyInvitationList).InviterName);
        Assert.False(Me.Shown("PopupUserReference"));

        Open(bo);
        Tap(Deeds + "ButtonParty");
        // Pressing the button again while the first invitation is pending must not add a second
        // one.
        Assert.Single(bo.Hero.PartyInvitationList);
        bo.Do(() => CsCommandEventManager.Instance.SendPartyInvitationAccept(bo.Hero.PartyInvitationList[0].No));
        Steps(6);
        Assert.False(Me.Shown(Deeds + "ButtonParty")); // he is already in the party
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Assert.False(Me.Shown("PopupUserReference"));
        Assert.Empty(Me.Errors);
    }

    [Theory, InlineData("settings"), InlineData("bag"), InlineData("talk")]
    public void A_page_that_arrives_late_does_not_cover_what_the_player_has_gone_on_to(string what)
    {
        Open(Meet("Bo"));
        // Raised only after the menu is open, so that just the answer to the tap is held back.
        // TapQuickly goes on after 4 steps, and the player opens something else before the page
        // can arrive.
        Lag = 30;
        TapQuickly(Deeds + "ButtonReference");
        if (what == "talk")
            Me.Do(() => CsGameEventToUI.Instance.OnEventArrivalNpcByTouch(SampleWorld.Ids.Npc.Pim));
        else if (what == "bag")
            Me.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Character, EnSubMenu.Inventory, null));
        else
            Me.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Setting, EnSubMenu.BattleSetting, null));
        Settle(9);
        Assert.False(Me.Shown("ViewOtherUsers"));
    }

    [Fact]
    public void Heroes_of_another_nation_cannot_be_invited()
    {
        // No second client is needed, because the reference is built by hand with nation 2. The
        // button is expected to stay visible but disabled.
        Me.Do(() =>
            Hub.OnEventOpenUserReference(new(Guid.NewGuid(), "Cai", nNationId: 2, nJobId: 1, nLevel: 9, nHp: 1, nMaxHp: 1, nRankNo: 0))
        );
        Steps(2);
        Assert.True(Me.Shown(Deeds + "ButtonParty"));
        Assert.False(IsReady(Deeds + "ButtonParty"));
    }
}
