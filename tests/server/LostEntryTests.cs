/*
 * Takes heroes into dungeons, cuts them off there and checks what the next login says about plays,
 * stamina and items. A test breaks the connection by logging the same hero in again without a
 * logout, or stops the server with AfterRestart, which returns the player to go on with. Entering
 * takes two steps: the server first calls the hero out of the continent, then the client asks to
 * enter. Time passes only when a test lets it, so each wait is a loop of Pass with a limit or an
 * event that ends it.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>What happens to an entry into a dungeon when the connection breaks in the middle of it, or when the server stops.</summary>
public sealed class LostEntryTests : BraveWorld
{
    (int Plays, int Stamina) Means(Player player)
    {
        // For a hero who is in a dungeon this login is itself the lost connection. The numbers
        // returned are those of the login, before the hero enters the world again.
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        player.PlaceId = player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody()).placeInstanceId;
        return (login.expDungeonDailyPlayCount, login.stamina);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_lost_entry_is_given_back_once_a_day(bool endsServer)
    {
        var player = Veteran("Ayla", level: 25);
        var (_, rested) = Means(player);
        var price = Data.expDungeon.requiredStamina;
        (int, int)[] after = [(0, rested), (1, rested - price)];
        // Both rounds fall on the same day. With 100 stamina and a price of 10, each entry reports
        // 1 play and 90 stamina. The first loss brings back 0 and 100, the second leaves 1 and 90.
        foreach (var expected in after)
        {
            player.Ask<ContinentExitForExpDungeonEnterResponseBody>(new ContinentExitForExpDungeonEnterCommandBody { difficulty = 1 });
            var entry = player.Ask<ExpDungeonEnterResponseBody>(new ExpDungeonEnterCommandBody());
            Assert.Equal((1, rested - price), (entry.playCount, entry.stamina));
            if (endsServer)
                player = AfterRestart(player);
            Assert.Equal(expected, Means(player));
        }
    }

    SoulCoveterEnterResponseBody GoIn(Player player, int code = 0)
    {
        // Waits up to 60 seconds for the call into the dungeon. If none comes, the command is sent
        // all the same, and the answer decides.
        for (var seconds = 0; seconds < 60 && player.Heard<SEBContinentExitForSoulCoveterEnterEventBody>().Length == 0; seconds++)
            Pass(1);
        return player.Ask<SoulCoveterEnterResponseBody>(new SoulCoveterEnterCommandBody(), code);
    }

    [Fact]
    public void A_hero_who_arrives_when_the_others_have_finished_pays_nothing()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        foreach (var player in new[] { ayla, bo })
            player.Ask<SoulCoveterMatchingStartResponseBody>(new SoulCoveterMatchingStartCommandBody { difficulty = 1 });
        GoIn(ayla);
        // Bo has been matched but doesn't enter while Ayla's run goes on until it fails. Both
        // clients ask for the time at each step, so neither is silent for longer than 20 seconds.
        while (ayla.Heard<SEBSoulCoveterFailEventBody>().Length == 0)
        {
            Pass(20);
            foreach (var player in new[] { ayla, bo })
                player.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        }
        GoIn(bo, code: 101);
        Assert.Equal(0, bo.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = bo.HeroId }).weeklySoulCoveterPlayCount);
    }

    /// <summary>The run continues without the hero: whoever returns pays again, and whoever returns too late has lost nothing.</summary>
    [Fact]
    public void A_fallen_hero_who_drops_out_of_a_party_dungeon_is_revived_and_called_back()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        foreach (var player in new[] { ayla, bo })
            player.Ask<SoulCoveterMatchingStartResponseBody>(new SoulCoveterMatchingStartCommandBody { difficulty = 1 });
        GoIn(ayla);
        var paid = GoIn(bo);
        // Set directly, so that the hero is dead at the moment the connection is lost. The login
        // below must find him alive.
        Change(bo, hero => hero.Sheet.Hp = 0);
        var login = bo.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = bo.HeroId });
        // The stamina in the answer to the entry is what was left after paying, so the price is
        // added to get the amount from before: 80 left and a price of 20 make 100.
        Assert.Equal(
            (0, paid.stamina + Data.soulCoveter.requiredStamina, true),
            (login.weeklySoulCoveterPlayCount, login.stamina, login.hp > 0)
        );
        // The hero has to be back in the world before the party's dungeon can call him again.
        bo.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        var again = GoIn(bo);
        // The same place shows that he rejoined the run and didn't start a new one. He has paid
        // once more, but the count is 1 and not 2, because the first entry was given back.
        Assert.Equal((1, paid.stamina, paid.placeInstanceId), (again.playCount, again.stamina, again.placeInstanceId));

        // A hero who has returned doesn't lose the entry either when the server stops.
        login = AfterRestart(bo).Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = bo.HeroId });
        Assert.Equal((0, paid.stamina + Data.soulCoveter.requiredStamina), (login.weeklySoulCoveterPlayCount, login.stamina));
    }

    /// <summary>While a client loads the land behind a gate, its hero can't be sent anywhere.</summary>
    [Fact]
    public void A_hero_who_is_in_a_gate_when_the_others_call_him_back_is_called_again_on_arrival()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        foreach (var player in new[] { ayla, bo })
            player.Ask<SoulCoveterMatchingStartResponseBody>(new SoulCoveterMatchingStartCommandBody { difficulty = 1 });
        GoIn(ayla);
        var entered = GoIn(bo);
        bo.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = bo.HeroId });
        bo.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        // Sends the hero to where he already stands, since only the loading matters here. He stays
        // in the gate until PortalExit.
        Change(bo, hero => Game.The<Continents>().Send(hero, hero.Sheet.ContinentId, hero.Position, 0));
        // Lets the time for calling him back run out while he is still in the gate. Without this
        // wait the call could come after his arrival, and the test would miss its case.
        Pass(Dungeons.SearchTime + 1);
        bo.Ask<PortalExitResponseBody>(new PortalExitCommandBody());
        Assert.Equal(entered.placeInstanceId, GoIn(bo).placeInstanceId);
    }

    /// <summary>An item used instead of an entry is given back like one.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void The_horn_that_opens_the_dragons_nest_is_given_back_too(bool endsServer)
    {
        var player = Veteran("Ayla", level: 30);
        Give(player, (Dungeons.Horn, 1));
        // The horns expected after each loss. The second round is opened with the horn given back
        // in the first, and that one is gone for good.
        foreach (var horns in (int[])[1, 0])
        {
            player.Ask<DragonNestMatchingStartResponseBody>(new DragonNestMatchingStartCommandBody());
            for (var seconds = 0; seconds < 60 && player.Heard<SEBContinentExitForDragonNestEnterEventBody>().Length == 0; seconds++)
                Pass(1);
            // The slot is empty after the entry because the hero had just this one horn.
            Assert.Null(player.Ask<DragonNestEnterResponseBody>(new DragonNestEnterCommandBody()).changedInventorySlot.inventoryObject);
            if (endsServer)
                player = AfterRestart(player);
            Means(player);
            Assert.Equal(horns, Game.The<Inventory>().CountOf(HeroOf(player), Dungeons.Horn));
        }
    }

    /// <summary>Players see it when the run is over.</summary>
    [Fact]
    public void Whoever_comes_back_hears_what_the_relic_has_brought_so_far()
    {
        var player = Veteran("Ayla", level: 30);
        player.Ask<AncientRelicMatchingStartResponseBody>(new AncientRelicMatchingStartCommandBody());
        GoIn();
        PDItemBooty[] won = [];
        for (var seconds = 0; seconds < 100 && won.Length == 0; seconds++)
        {
            // Each monster is hurt by all the life it has left. The copy made by ToArray lets
            // monsters leave the collection while the loop runs over them.
            Change(player, hero =>
                Array.ForEach(hero.Place!.Monsters.Values.ToArray(), monster => Game.The<Monsters>().Hurt(monster, hero, monster.Hp))
            );
            Pass(1);
            won = Told();
        }
        Means(player);
        GoIn();
        // Without this check two empty lists would pass as equal below.
        Assert.NotEmpty(won);
        Assert.Equal(won.Select(booty => (booty.id, booty.count)), Told().Select(booty => (booty.id, booty.count)));

        PDItemBooty[] Told() => [.. player.Heard<SEBAncientRelicStepCompletedEventBody>().SelectMany(step => step.booties)];

        void GoIn()
        {
            for (var seconds = 0; seconds < 60 && player.Heard<SEBContinentExitForAncientRelicEnterEventBody>().Length == 0; seconds++)
                Pass(1);
            player.Ask<AncientRelicEnterResponseBody>(new AncientRelicEnterCommandBody());
        }
    }

    /// <summary>The vault pays for each room at once.</summary>
    [Fact]
    public void An_entry_that_has_already_paid_off_is_not_given_back()
    {
        var player = Veteran("Ayla", level: 25);
        Means(player);
        player.Ask<ContinentExitForGoldDungeonEnterResponseBody>(new ContinentExitForGoldDungeonEnterCommandBody { difficulty = 1 });
        player.Ask<GoldDungeonEnterResponseBody>(new GoldDungeonEnterCommandBody());
        // The entry counts as paid off once the first step is completed, so the connection must
        // not break before that.
        for (var seconds = 0; seconds < 300 && player.Heard<SEBGoldDungeonStepCompletedEventBody>().Length == 0; seconds++)
        {
            Change(player, hero =>
                Array.ForEach(hero.Place!.Monsters.Values.ToArray(), thief => Game.The<Monsters>().Hurt(thief, hero, thief.Hp))
            );
            Pass(1);
        }
        Assert.Equal(1, player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }).goldDungeonDailyPlayCount);
    }

    /// <summary>While the client of a hero who logged out there yesterday is loading, the hero hasn't been in the maze today.</summary>
    [Fact]
    public void Whoever_gives_the_maze_away_while_waking_up_there_stays_outside()
    {
        var player = Veteran("Ayla");
        var task = Data.taskConsignments.Single(row => row.consignmentId == TaskConsignmentFacts.Maze);
        Change(player, hero => hero.Sheet.VipPoint = 1_000_000);
        Give(player, (task.requiredItemId, task.requiredItemCount));
        player.Ask<ContinentExitForUndergroundMazeEnterResponseBody>(new ContinentExitForUndergroundMazeEnterCommandBody { floor = 1 });
        player.Ask<UndergroundMazeEnterResponseBody>(new UndergroundMazeEnterCommandBody());
        player.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        // A whole day passes while the hero is logged out in the maze, so yesterday's visit
        // doesn't count for today.
        Clock.Pass(24 * 3600);
        player = Join(player.Token);
        player.LogIn();
        player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = Game.People.Heroes.Single().Id });
        // Must come between the login and the entry into the world: the hero is still bound for
        // the maze, but not there yet. Giving the task away now makes the entry below end with
        // code 101.
        player.Ask<TaskConsignmentStartResponseBody>(new TaskConsignmentStartCommandBody { consignmentId = task.consignmentId });
        player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody(), code: 101);
    }
}
