using Mrvn;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>From a hero who stands there to what can be done with him.</summary>
public sealed class OtherHeroTests : PageTest
{
    const string Deeds = "PopupUserReference/ImageBackground/ButtonList/";

    SceneClient Meet(string name)
    {
        var other = Play(name);
        Until(() => Me.Sees(other) != null);
        return other;
    }

    /// <summary>A tap on the hero in the world, then one on his name at the top.</summary>
    void Open(SceneClient other)
    {
        Me.Do(() => CsTouchInfo.Instance.OnEventClickByTouch(Me.Sees(other)!.Node.Position, Me.Sees(other)!.Node, false));
        Steps(2);
        Tap("PanelTargetGUI/ButtonTargetGUI");
    }

    [Fact]
    public void Somebody_is_invited_into_a_party_that_does_not_exist_yet()
    {
        var bo = Meet("Bo");
        Open(bo);
        Picture("other-hero");
        Assert.Equal("Bo", Read("PopupUserReference/ImageBackground/TextUserName"));
        Tap(Deeds + "ButtonParty");
        Steps(6);
        Assert.Equal("Ayla", Assert.Single(bo.Hero.PartyInvitationList).InviterName);
        Assert.False(Me.Shown("PopupUserReference"));

        Open(bo);
        Tap(Deeds + "ButtonParty");
        Assert.Single(bo.Hero.PartyInvitationList);
        bo.Do(() => CsCommandEventManager.Instance.SendPartyInvitationAccept(bo.Hero.PartyInvitationList[0].No));
        Steps(6);
        Assert.False(Me.Shown(Deeds + "ButtonParty"));      // he travels with her already
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Assert.False(Me.Shown("PopupUserReference"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Who_is_of_another_nation_cannot_be_invited()
    {
        Me.Do(() => Hub.OnEventOpenUserReference(new(Guid.NewGuid(), "Cai", nNationId: 2, nJobId: 1, nLevel: 9, nHp: 1, nMaxHp: 1, nRankNo: 0)));
        Steps(2);
        Assert.True(Me.Shown(Deeds + "ButtonParty"));
        Assert.False(IsReady(Deeds + "ButtonParty"));
    }
}
