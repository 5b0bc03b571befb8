/*
 * Crashes the server at awkward moments and checks where the hero is afterwards. Positions are
 * noted from time to time, while gold and journeys have to survive at once, and the tests tell the
 * two apart by changing both shortly before the crash. AfterCrash simulates the failure with a
 * full disk and a restart, and returns the player to go on with. Open can slip prepared files
 * under the next server, which is how a half-written journal is tested.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>Where heroes are after the server has crashed: at most ten seconds behind.</summary>
public sealed class WhereaboutsTests : BraveWorld
{
    /// <summary>Files to go on with after the next restart, instead of what the server has left.</summary>
    readonly Dictionary<string, byte[]> _files = [];

    /// <summary>
    /// The files must be in place before the base class opens the game, which reads them. Entries
    /// are not removed, so each later restart would write them again; with no entries the server's
    /// own files stay.
    /// </summary>
    protected override Game Open()
    {
        foreach (var (file, content) in _files ?? [])
            File.WriteAllBytes(file, content);
        return base.Open();
    }

    /// <summary>Nobody is logged out when a server crashes; here it can't save anything any more.</summary>
    Player AfterCrash(Player player)
    {
        // The disk has to be full before the restart, or the closing server could still save. The
        // hero is then found with Single, so this works only in a world with exactly one hero.
        FillDisk(true);
        Restart();
        player = Join(player.Token);
        player.LogIn();
        player.EnterWorld(Game.People.Heroes.Single().Id);
        return player;
    }

    [Theory]
    [InlineData("on a continent"), InlineData("driving"), InlineData("in the maze"), InlineData("fallen in the maze")]
    public void A_crash_costs_a_hero_his_last_steps_and_nothing_else(string where)
    {
        var player = Veteran("Ayla");
        if (where.Contains("maze"))
            EnterMaze(player);
        if (where == "driving")
            Change(player, hero => Game.The<Carts>().HandOver(hero, Ids.Cart.Supper, PDCartInstance.kType_MainQuest));
        var start = HeroOf(player).Position;
        player.Walk(start with { x = start.x + 20 });
        var (noted, place) = (HeroOf(player).Position, HeroOf(player).Place!.Scene);
        Assert.True(noted.DistanceTo(start) > 10);
        // Ten seconds are enough for the position to be noted once.
        Pass(10);
        // Moves the hero back right before the crash. The gold must survive, the move must not: he
        // is expected at the noted position, with 77 gold.
        Change(player, hero => (hero.Position, hero.Sheet.Gold) = (start, 77));
        if (where.StartsWith("fallen"))
            Change(player, hero => hero.Sheet.Hp = 0);

        player = AfterCrash(player);
        var hero = HeroOf(player);
        Assert.Equal((place, 77), (hero.Place!.Scene, hero.Sheet.Gold));
        // A fallen hero starts again near the entrance. Two points in the same circle lie at most
        // a diameter apart, hence twice the start radius.
        if (where.StartsWith("fallen"))
            Assert.InRange(hero.Position.DistanceTo(start), 0, 2 * Data.undergroundMaze.startRadius); // no free revival on the spot
        else
            Assert.Equal(noted, hero.Position);
        if (where == "driving")
            Assert.Equal((Ids.Cart.Supper, noted), (hero.Peek<Carts.Yard>().CartId, hero.Peek<Carts.Yard>().Position));
    }

    /// <summary>
    /// Takes two commands, leaving the continent and arriving, and the player object must then be
    /// told the new place by hand.
    /// </summary>
    static void EnterMaze(Player player)
    {
        player.Ask<ContinentExitForUndergroundMazeEnterResponseBody>(new ContinentExitForUndergroundMazeEnterCommandBody { floor = 1 });
        player.PlaceId = player.Ask<UndergroundMazeEnterResponseBody>(new UndergroundMazeEnterCommandBody()).placeInstanceId;
    }

    [Fact]
    public void A_crash_costs_only_the_last_seconds_of_the_time_in_the_maze_and_a_logout_none()
    {
        var player = Veteran("Ayla");
        EnterMaze(player);
        Pass(25);
        var spent = Spent();
        player = AfterCrash(player);
        Assert.InRange(Spent(), spent - 10, spent);
        Pass(5);
        spent = Spent();
        player.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        // 25 seconds, less up to 10 lost in the crash, plus 5 more: between 20 and 30.
        Assert.InRange(spent, 20, 30);
        Assert.Equal(spent, Spent());

        // Asks Game anew on each call, because a restart replaces it.
        int Spent() => Game.The<UndergroundMaze>().SecondsOf(Game.People.Heroes.Single());
    }

    [Theory, InlineData(false, false), InlineData(false, true), InlineData(true, false), InlineData(true, true)]
    public void A_journey_just_before_a_crash_counts(bool isFromMaze, bool hasArrived)
    {
        var player = Veteran("Ayla");
        if (isFromMaze)
            EnterMaze(player);
        // The crash follows the journey at once, with no time for a regular note, so the journey
        // itself must be saved.
        Pass(6);
        Change(player, hero => Game.The<Continents>().Send(hero, Ids.Continent.Cinder, new(5, 0, 7), 0));
        if (hasArrived)
            player.Ask<PortalExitResponseBody>(new PortalExitCommandBody());
        // The second crash shows that the first return did not spoil what was saved.
        for (var crashes = 0; crashes < 2; crashes++)
        {
            player = AfterCrash(player);
            Assert.Equal((Ids.Continent.Cinder, new PDVector3(5, 0, 7)), (HeroOf(player).Place!.ContinentId, HeroOf(player).Position));
        }
    }

    /// <summary>
    /// The server keeps running here; only the logout falls into the time when the disk is full.
    /// </summary>
    [Fact]
    public void A_hero_whose_logout_could_not_be_saved_returns_to_where_he_was()
    {
        var player = Veteran("Ayla");
        player.Walk(new(20, 0, 20));
        var last = HeroOf(player).Position;
        Pass(6);
        FillDisk(true);
        player.Channel.Dispose();
        Pass(6);
        FillDisk(false);
        Pass(6);
        player = Join(player.Token);
        player.LogIn();
        player.EnterWorld(Game.People.Heroes.Single().Id);
        Assert.Equal(last, HeroOf(player).Position);
    }

    /// <summary>The power fails while the file is being written.</summary>
    [Fact]
    public void Half_a_note_does_not_count()
    {
        var (player, journal) = (Veteran("Ayla"), Path.Combine(Folder, "game.db-wal"));
        player.Walk(new(10, 0, 10));
        var noted = Save();
        var whole = new FileInfo(journal).Length;
        player.Walk(new(20, 0, 10));
        Assert.NotEqual(noted, Save());
        var all = ReadAll(journal);
        // Makes sure that the second note was appended to the journal, since only then is there a
        // tail to cut.
        Assert.True(all.Length > whole);
        // Keeps the first note and half of the second: with 1000 bytes before and 1400 after, 1200
        // remain. The database is copied along with it, because SQLite may move the journal's
        // content there on closing.
        _files[journal] = all[..((int)whole + (all.Length - (int)whole) / 2)];
        _files[Path.Combine(Folder, "game.db")] = ReadAll(Path.Combine(Folder, "game.db"));
        player = AfterRestart(player);
        Assert.Equal(noted, HeroOf(player).Position);

        PDVector3 Save()
        {
            Change(player, Game.The<Whereabouts>().Note);
            Game.Run(Game.The<Whereabouts>().Save);
            return HeroOf(player).Position;
        }
    }

    static byte[] ReadAll(string file)
    {
        // The running server has the file open for writing, so the sharing mode must allow that.
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var all = new byte[stream.Length];
        stream.ReadExactly(all);
        return all;
    }

    [Fact]
    public void A_hero_whose_logout_cannot_be_saved_is_gone_for_the_others()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        FillDisk(true);
        bo.Channel.Dispose();
        Pass(1);
        Assert.Equal([bo.HeroId], ayla.Heard<SEBInterestTargetChangeEventBody>().SelectMany(change => change.removedHeroes));
        FillDisk(false);
    }
}
