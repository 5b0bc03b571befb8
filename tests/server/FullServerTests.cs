/*
 * Checks with room for two players that a third login is refused with 106, and that a returning or
 * leaving player frees the place.
 */
using ClientCommon;
using Server;

namespace Tests.Server;

public sealed class FullServerTests : Table
{
    protected override Game Open() => new(Setup with { MostPlayers = 2 });

    [Fact]
    public void A_player_whose_connection_broke_unnoticed_can_return_to_a_full_server()
    {
        var (ayla, _, stranger) = (Enter("Ayla"), Enter("Bo"), Join());
        var login = new LoginCommandBody { virtualGameServerId = 1, accessToken = stranger.Token };
        Assert.Equal(106, stranger.CodeOf<LoginResponseBody>(login));

        // Ayla's first connection is still open when her token joins again. The login has to take
        // over her place, or it would be refused as a third player.
        var returned = Join(ayla.Token);
        returned.LogIn();
        returned.EnterWorld(ayla.HeroId);
        Assert.Equal(2, Game.PlayerCount);
        Assert.Equal(106, stranger.CodeOf<LoginResponseBody>(login));
    }

    [Fact]
    public void A_place_on_a_full_server_is_free_as_soon_as_a_player_has_left()
    {
        var (ayla, _, stranger) = (Enter("Ayla"), Enter("Bo"), Join());
        ayla.Channel.Dispose();
        stranger.LogIn(); // in the same step in which the server notices
        Assert.Equal(2, Game.PlayerCount);
    }
}
