/*
 * Climbs the artifact tower with a client and checks that client and server agree after each
 * change of floor. Enter and Win bring the hero to the result panel, from where he goes on,
 * leaves, or waits for the next floor to open by itself. Two tests raise Lag so that the player's
 * tap crosses the server's own move, which shows as a hero whose Place is null. The last test
 * resets the finished tower and sweeps it.
 */
using ClientCommon;
using Mrvn;
using Server;
using Tests.Events;

namespace Tests.Ingame;

/// <summary>The artifact tower, floor by floor.</summary>
public sealed class TowerTests : DungeonTest
{
    [Fact]
    public void The_tower_leads_on_from_floor_to_floor()
    {
        Enter(EnDungeon.ArtifactRoom, 1);
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Win();
        Me.Tap(Result + "/ButtonNext");
        IsOn(2);
        // The monsters must be there before Auto is read, so the check covers a floor on which the
        // fight can begin.
        Until(() => Hero.Place!.Monsters.Count > 0);
        Assert.False(Me.Do(() => CsDungeonManager.Instance.Auto), "auto-play ends with the floor");
        Assert.EndsWith("2", Me.Do(() => Scenes.FindNode("PanelMiniMap/ImageName/TextName")!.Get<Label>().Text));
        Win();
        // A player who just waits is moved on as well.
        IsOn(3);
        Me.Do(() => CsDungeonKind.Now!.Leave());
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        // Two floors were won and the third was left unfinished, so both numbers are 3.
        Assert.Equal(
            (3, 3),
            Me.Do(() =>
                (CsGameData.Instance.ArtifactRoom!.ArtifactRoomCurrentFloor, CsGameData.Instance.ArtifactRoom.ArtifactRoomBestFloor)
            )
        );

        // Waits until the result panel is gone and both sides have the hero on the floor, then
        // checks that he can leave it and that no error was reported.
        void IsOn(int floor)
        {
            Until(
                () =>
                    !Me.Shown(Result)
                    && Me.Stands
                    && Hero.Place is { IsContinent: false }
                    && Me.Do(() => CsDungeonManager.Instance.ArtifactRoomFloor?.Floor) == floor,
                seconds: 60
            );
            Assert.True(Me.Do(() => Scenes.GetNode("PanelMenuTop/ButtonList/ButtonExit").Get<Button>().Interactable));
            Assert.Empty(Me.Errors);
        }
    }

    [Fact]
    public void Automatic_play_ends_if_the_next_floor_refuses_the_hero()
    {
        Enter(EnDungeon.ArtifactRoom, 1);
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Win();
        // Set only after the first floor has been won, so that the refusal meets the entry to the
        // second floor and not the first.
        Refused = ClientCommandName.ArtifactRoomEnter;
        Me.Tap(Result + "/ButtonNext");
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        Assert.False(Me.Do(() => CsDungeonManager.Instance.Auto), "auto-play would not start in the next dungeon");
    }

    [Fact]
    public void A_player_who_leaves_the_tower_just_as_the_next_floor_opens_goes_home()
    {
        Enter(EnDungeon.ArtifactRoom, 1);
        Win();
        // Raised after the win, so the client learns late that the server has already taken the
        // hero off the floor. The result panel's buttons can still be tapped in that time.
        Lag = 15;
        Until(() => Game.Run(() => Hero.Place == null), seconds: 60);
        Me.Tap(Result + "/ButtonExit");
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        // A late exit must not leave a question open on the screen.
        Assert.False(Me.Do(() => CsPanelModal.IsAsking));
    }

    [Fact]
    public void A_player_who_climbs_on_just_as_the_next_floor_opens_by_itself_gets_there()
    {
        Enter(EnDungeon.ArtifactRoom, 1);
        Win();
        Lag = 15;
        Until(() => Game.Run(() => Hero.Place == null), seconds: 60);
        // The tap asks for a floor to which the server is already moving the hero; he must arrive
        // in the tower and not on the continent.
        Me.Tap(Result + "/ButtonNext");
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands, seconds: 60);
    }

    [Fact]
    public void After_the_last_floor_the_tower_can_be_swept()
    {
        // Must be set before Enter, which goes straight to floor 10.
        Floor = 10;
        Enter(EnDungeon.ArtifactRoom, 10);
        Win();
        Me.Do(() => CsDungeonKind.Now!.Leave());
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        // The sweep starts from floor 1, so the finished tower is reset first.
        Me.Do(() => CsDungeonManager.Instance.SendArtifactRoomInit());
        Until(() => Tower(Me).ArtifactRoomCurrentFloor == 1);
        Me.Do(() => CsDungeonManager.Instance.SendArtifactRoomSweep());
        Until(() => Tower(Me).ArtifactRoomSweepProgressFloor == 1);
        // Moving the start back to 1970 makes the climb long overdue, so the progress goes from 1
        // to 10 without a wait.
        Game.Run(() => Hero.State<ArtifactRoom.Tower>().ClimbsSince = DateTimeOffset.UnixEpoch);
        Until(() => Tower(Me).ArtifactRoomSweepProgressFloor == 10);
        Me.Do(() => CsDungeonManager.Instance.SendArtifactRoomSweepComplete());
        // Completing the sweep puts the current floor one past the tenth.
        Until(() => Tower(Me).ArtifactRoomCurrentFloor == 11);
        Assert.Empty(Me.Errors);

        static CsArtifactRoom Tower(SceneClient client) => client.Do(() => CsGameData.Instance.ArtifactRoom!);
    }
}
