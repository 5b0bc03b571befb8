/*
 * Checks the ways onto the guild island and off it: the normal exit, a guild call, leaving the
 * guild, a party call and a new login. GoThere sends the travel request and waits, whereas GoHome
 * only waits, so a test has to cause the departure itself first. Two tests add Bo as a second
 * client. The managers are reached through the same static names for both, and the client whose Do
 * is used decides whose state is meant.
 */
using ClientCommon;
using Mrvn;
using Server;

namespace Tests.Views;

/// <summary>Two members meet on the guild island, and both find their way home.</summary>
public sealed class GuildTerritoryTests : PageTest
{
    const int Island = 201;

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.NationId, hero.Sheet.OwnDia) = (30, 1, 1000);

    /// <summary>
    /// The location alone isn't enough: the hero must also stand there, so one who is still
    /// arriving doesn't count yet.
    /// </summary>
    static bool IsOnIsland(Tests.Ingame.SceneClient client) => client.Stands && client.Hero.LocationId == Island;

    void GoThere(Tests.Ingame.SceneClient client)
    {
        client.Do(() => CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter());
        Until(() => IsOnIsland(client), 60);
        Steps(30);
    }

    /// <summary>
    /// Any location other than the island satisfies this. Tests that care about the exact place
    /// compare it with `home` afterwards.
    /// </summary>
    void GoHome(Tests.Ingame.SceneClient client) => Until(() => client.Stands && client.Hero.LocationId != Island, 60);

    [Fact]
    public void A_call_is_over_once_the_hero_has_left_the_guild()
    {
        const string call = "PanelTimerModal/GuildModal";
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(9);
        Me.Hear(new SEBGuildCallEventBody { call = new() { id = 7, callerName = "Bo", callerMemberGrade = 2 } });
        Steps(2);
        Assert.True(Me.Shown(call));
        Me.Do(() => CsGuildManager.Instance.SendGuildExit());
        Steps(9);
        Assert.False(Me.Shown(call));
        // Joining another guild must not bring the old call back. This would catch a call that was
        // merely hidden on leaving and not dropped.
        Me.Hear(new SEBGuildApplicationAcceptedEventBody { guild = new() { id = Guid.NewGuid(), name = "Lamp" }, memberGrade = 4 });
        Steps(2);
        Assert.False(Me.Shown(call));
    }

    [Fact]
    public void Members_meet_on_the_island_revive_there_and_return_home()
    {
        var home = Me.Hero.LocationId;
        // This invitation is made up for the client and has a random id. It serves only to have
        // something on show that founding a guild must clear away.
        Me.Hear(new SEBGuildInvitationArrivedEventBody { invitation = new() { id = Guid.NewGuid() } });
        Steps(6);
        Assert.True(Me.Shown("PanelTimerModal/GuildModal"));
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(6);
        Assert.False(Me.Shown("PanelTimerModal/GuildModal")); // invitations are dropped once the hero has a guild
        var bo = Play("Bo");
        Me.Do(() => CsGuildManager.Instance.SendGuildInvite(bo.HeroId));
        Steps(6);
        // Index 0 throws if the invitation hasn't arrived, hence the steps before it. Bo must have
        // joined before he can travel to the guild's island.
        bo.Do(() => CsGuildManager.Instance.SendGuildInvitationAccept(CsGuildManager.Instance.HeroGuildInvitationList[0].Id));
        Steps(6);
        GoThere(Me);
        GoThere(bo);
        Picture("guild-land");
        // Asks the server whether both stand in the same place. Each client knowing the right
        // location number wouldn't show that they meet.
        Assert.Contains(Game.People.Hero(bo.HeroId)!, Game.People.Hero(Me.HeroId)!.Place!.Heroes);

        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Hp = 0);
        // The death is staged on both sides, with no hit points on the server and the dead flag in
        // the client, because no fight tells the client about it.
        Me.Do(() => CsIngameData.Instance.MyHeroDead = true);
        Me.Do(() => CsGuildManager.Instance.SendGuildTerritoryRevive());
        // The hero is on the island already, so without these steps the condition below could hold
        // before the revival has even begun.
        Steps(10);
        Until(() => IsOnIsland(Me) && Me.Hero.Hp > 0, 60);

        Me.Do(() => CsGuildManager.Instance.SendGuildTerritoryExit());
        GoHome(Me);
        Assert.Equal(home, Me.Hero.LocationId);

        // The guild horn calls Bo from the island to the caller.
        Game.Run(() => Game.The<Inventory>().Give(Game.People.Hero(Me.HeroId)!, 2301, 1, owned: true, 0));
        // The call is sent with the number of an inventory slot, not an item id, so the server is
        // asked where the horn has ended up.
        var slot = Game.Run(() =>
            Game.The<Inventory>()
                .Find(Game.People.Hero(Me.HeroId)!, thing => thing is ClientCommon.PDItemInventoryObject { itemId: 2301 })!
                .index
        );
        Me.Do(() => CsGuildManager.Instance.SendGuildCall(slot));
        Steps(10);
        bo.Tap("GuildModal/Buttons/Button1");
        GoHome(bo);
        Assert.InRange(Game.People.Hero(bo.HeroId)!.Position.DistanceTo(Game.People.Hero(Me.HeroId)!.Position), 0, 6);

        GoThere(bo);
        // Bo leaves the guild with its building page open. He must be taken home, and the page
        // must go too: EscapeKey.HasWork being false means that nothing is left for Escape to
        // close.
        bo.Do(() => CsGameEventUIToUI.Instance.OnEventPopupOpen(EnMainMenu.Guild, EnSubMenu.GuildBuilding, null));
        Until(() => bo.Do(() => CsUIManager.Instance.IsOpen<CsPopupGuildBuilding>()));
        bo.Do(() => CsGuildManager.Instance.SendGuildExit());
        GoHome(bo);
        Assert.False(bo.Do(() => EscapeKey.HasWork));
        Assert.Empty(Me.Errors);
        Assert.Empty(bo.Errors);
    }

    [Fact]
    public void A_party_call_takes_the_hero_off_the_island_and_on_to_the_caller()
    {
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(6);
        GoThere(Me);
        var bo = Play("Bo");
        bo.Do(() => CsCommandEventManager.Instance.Invite(Me.HeroId));
        Until(() => Me.Shown("PanelTimerModal/PartyModal"));
        Tap("PanelTimerModal/PartyModal/Buttons/Button1");
        // Bo moves 12 away from where he started. A hero who merely came out at that starting
        // point would be about 12 from him and miss the limit of 4 below.
        bo.Walk(bo.Do(() => CsGameData.Instance.MyHeroTransform!.Position) + new System.Numerics.Vector3(12, 0, 0));
        Steps(150);
        bo.Do(() => CsCommandEventManager.Instance.SendPartyCall());
        Answer("PanelModal/CommonModal/Buttons/Button1");
        // The journey has two stages: first off the island, then on to Bo. Waiting for each in
        // turn shows which one failed.
        GoHome(Me);
        Until(() => Game.People.Hero(Me.HeroId)!.Position.DistanceTo(Game.People.Hero(bo.HeroId)!.Position) < 4, 60);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_hero_who_logs_out_on_the_island_wakes_up_there_and_finds_the_way_home()
    {
        var home = Me.Hero.LocationId;
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(6);
        GoThere(Me);
        // Moves 3 away from the arrival point before logging out. A login that put the hero back
        // there would be about 3 off and fail the tolerance of 1 below.
        Me.Walk(Me.Position + new System.Numerics.Vector3(3, 0, 0));
        Steps(90);
        var spot = Me.Position;
        Me = Return(Me);
        Assert.True(IsOnIsland(Me));
        Assert.InRange(System.Numerics.Vector3.Distance(spot, Me.Position), 0, 1);
        Picture("guild-land-again");
        Me.Do(() => CsGuildManager.Instance.SendGuildTerritoryExit());
        GoHome(Me);
        Assert.Equal(home, Me.Hero.LocationId);
        // Logs in once more, to show that the return home was stored and not just shown.
        Me = Return(Me);
        Assert.Equal(home, Me.Hero.LocationId);
        Assert.Empty(Me.Errors);
    }
}
