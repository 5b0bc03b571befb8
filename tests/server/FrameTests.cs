/*
 * Runs a whole game with one extra rule class, Lamps, and checks what the framework does around
 * rules: undoing failed commands, answering, matching rules to messages, timing and storing. Tests
 * choose what Lamps does through the number in TestCommandBody and through its Clean and Wake
 * delegates, then move Clock by hand and let the game step. Lamps counts timer calls in plain
 * fields and a hero's changes in the stored Lit, so undoing and saving show in Lit. Heard hands
 * over the events received since it was last called, which is why its result is sometimes dropped.
 */
using ClientCommon;
using Microsoft.Data.Sqlite;
using Server;
using WebCommon;

namespace Tests.Server;

/// <summary>What the framework guarantees to every feature.</summary>
public sealed class FrameTests : Table
{
    /// <summary>
    /// Counts calls of the Unsaved callback. Two of the commands in the first test end in a fault
    /// but the count reaches just 1, so a broken rule and a failed save are told apart.
    /// </summary>
    int _unsaved;

    protected override Game Open() => new(Setup with { Unsaved = _ => _unsaved++ }, [.. RuleBook.AllFeatures, typeof(Lamps)]);

    [Fact]
    public void Refused_and_failed_commands_change_nothing_and_send_no_events()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        ayla.Heard<SEBNoticeEventBody>();
        // Each row is the number sent, the expected code and the hero's count afterwards. The rule
        // raises the count before it refuses or throws, so the 1 in rows two to four shows the
        // undoing, and the last row reaches 2 rather than 5.
        foreach (var (cost, code, lit) in new[] { (1, 0, 1), (2, 101, 1), (3, Refusal.Fault, 1), (4, Refusal.Fault, 1), (1, 0, 2) })
        {
            Assert.Equal(code, bo.CodeOf<TestResponseBody>(new TestCommandBody { no = cost }));
            Assert.Equal(lit, Game.People.Hero(bo.HeroId)!.Peek<Lamps.Lit>().Count);
        }
        // The notice is told before the rule can fail, yet Ayla hears two for five commands:
        // events leave only with a command that succeeds.
        Assert.Equal((2, 1), (ayla.Heard<SEBNoticeEventBody>().Length, _unsaved));

        Restart();
        Assert.Equal(2, Game.People.Hero(bo.HeroId)!.Peek<Lamps.Lit>().Count);
    }

    [Fact]
    public void A_client_cannot_fill_the_log_with_failures()
    {
        var player = Enter("Ayla");
        for (var i = 0; i < 50; i++)
            player.CodeOf<TestResponseBody>(new TestCommandBody { no = 3 });
        Assert.Equal(10, Log.Count(line => line.StartsWith("Test failed")));
    }

    [Fact]
    public void Every_command_is_answered_with_a_body_that_can_be_read()
    {
        var player = Enter("Ayla");
        // HeroLogout would end the stay in the world that the commands after it share.
        var names = Enum.GetValues<ClientCommandName>().Except([ClientCommandName.None, ClientCommandName.HeroLogout]).ToArray();
        foreach (var name in names)
        {
            // The empty body makes many commands fail or be refused, which is fine here: the
            // answer must still carry the command's name and a readable body.
            var answer = player.Try(name, []);
            Assert.Equal((int)name, answer.commandName);
            if (Bodies.ResponseOf(name.ToString()) is { } type)
                Body.DeserializeRaw(answer.body, type);
        }
        // Without this, an enum that had lost its values would let the loop pass without testing
        // anything.
        Assert.True(names.Length > 500);
    }

    /// <summary>A rule with a misspelt name leaves its message without a rule, which shows here.</summary>
    [Fact]
    public void Every_message_has_a_rule()
    {
        // The lists are exact, so giving one of these messages a rule fails the test too. Order
        // sorts by number, and the expected names have to stand in that order.
        Assert.Equal(
            [ClientCommandName.None, ClientCommandName.Test2, ClientCommandName.ContinentEnterForContinentBanished],
            Enum.GetValues<ClientCommandName>().Where(name => Game.RuleOf(name) == null).Order()
        );
        Assert.Equal([ClientEventName.None], Enum.GetValues<ClientEventName>().Where(name => Game.RuleOf(name) == null));
    }

    [Fact]
    public void A_rule_that_does_not_fit_its_message_is_reported_at_the_start()
    {
        Assert.Contains(
            "Crooked.MountGetOff",
            Assert.Throws<InvalidOperationException>(() => new RuleBook(Game, [typeof(Crooked)])).Message
        );
        Assert.Contains("Swapped.SkillCast", Assert.Throws<InvalidOperationException>(() => new RuleBook(Game, [typeof(Swapped)])).Message);
    }

    /// <summary>
    /// The method is named after one message but takes the body of another.
    /// </summary>
    sealed class Crooked : Rules
    {
        public void MountGetOff(Hero hero, CEBMoveEventBody off) { }
    }

    /// <summary>
    /// Here the body is the right one, but it comes before the hero.
    /// </summary>
    sealed class Swapped : Rules
    {
        public void SkillCast(CEBSkillCastEventBody cast, Hero hero) { }
    }

    [Fact]
    public void Timed_rules_run_on_the_games_clock()
    {
        // Midnight is 12 hours after the start of the tests' clock, so this stops five seconds
        // short. The next waits add up to 3.15 seconds, still the old day, and the last one to
        // 6.15, the new day.
        Clock.Pass(12 * 3600 - 5);
        Pass(.1);
        var (player, ticks) = (Enter("Ayla"), Game.The<Lamps>().Ticks);
        Pass(3.05);
        Assert.Equal((3, 0), (Game.The<Lamps>().Ticks - ticks, Game.The<Lamps>().Days));
        Pass(3);
        Assert.Equal(1, Game.The<Lamps>().Days);
        Assert.Single(player.Heard<SEBDateChangedEventBody>());
    }

    [Fact]
    public void Timed_rules_let_players_through_and_go_on_with_the_heroes_who_are_still_there()
    {
        var (ayla, bo, cid) = (Enter("Ayla"), Enter("Bo"), Enter("Cid"));
        var cleaned = new List<Guid>();
        // Cleaning one hero costs .01 seconds of game time. That uses up what a step grants to
        // timed rules, so the first step ends after Ayla. Bo leaves before his turn, and later
        // steps go on with Cid.
        Game.The<Lamps>().Clean = hero =>
        {
            Clock.Pass(.01);
            cleaned.Add(hero.Id);
        };
        Clock.Pass(1);
        Game.Step();
        Assert.Equal([ayla.HeroId], cleaned);
        bo.Channel.Dispose();
        for (var steps = 0; steps < 5; steps++)
            Game.Step();
        Assert.Equal([ayla.HeroId, cid.HeroId], cleaned);

        cleaned.Clear();
        Clock.Pass(1);
        ayla.Ask<TestResponseBody>(new TestCommandBody { no = Lamps.Slow }); // the rules may take as long as the players did
        Assert.Equal(2, cleaned.Count);

        cleaned.Clear();
        // Waking now costs .03 seconds per hero, and the corrected clock makes midnight due in the
        // same step as the cleaning. Just one hero is cleaned before the step gives way to the
        // players.
        Game.The<Lamps>().Wake = _ => Clock.Pass(.03);
        Clock.Pass(1);
        Clock.Correct(12 * 3600);
        Game.Step(); // players have waited long enough while the day began
        Assert.Single(cleaned);
    }

    [Fact]
    public void A_hero_whose_day_cannot_begin_does_not_stop_the_others()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        // The count goes up before the exception, so Ayla's 0 shows that her change was undone
        // while Bo's was kept.
        Game.The<Lamps>().Wake = hero =>
        {
            hero.State<Lamps.Lit>().Count++;
            if (hero.Id == ayla.HeroId)
                throw new InvalidOperationException("still asleep");
        };
        Clock.Pass(12 * 3600);
        bo.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        Assert.Equal((0, 1), (Lit(ayla), Lit(bo)));

        int Lit(Player player) => Game.People.Hero(player.HeroId)!.Peek<Lamps.Lit>().Count;
    }

    [Fact]
    public void A_day_begins_once_and_as_soon_as_it_can_be_saved()
    {
        Pass(.1);
        Clock.Pass(12 * 3600);
        Game.World.State<Lamps.Lit>().Oil = double.NaN; // can't be saved, like anything on a full disk
        // The test never repairs Oil itself. The day must not count as begun while saving fails,
        // and must begin within the following ten seconds, once.
        Pass(5);
        Assert.Equal(0, Game.The<Lamps>().Days);
        Pass(10);
        Assert.Equal(1, Game.The<Lamps>().Days);
    }

    [Fact]
    public void Time_never_goes_back_when_the_computer_corrects_its_clock()
    {
        var clock = new SteadyClock(Clock);
        var start = clock.GetUtcNow();
        // An hour back followed by five seconds gives exactly 5. The two hours forward then put
        // the computer's clock ahead again, and from there both show the same time.
        Clock.Correct(-3600);
        Clock.Pass(5);
        Assert.Equal(5, (clock.GetUtcNow() - start).TotalSeconds);
        Clock.Correct(2 * 3600);
        Assert.Equal(Clock.GetUtcNow(), clock.GetUtcNow());
    }

    /// <summary>What is stored goes by the server's time. Only a wrong date is forgotten.</summary>
    [Theory, InlineData(-3600, 0), InlineData(3600, 3600), InlineData(-7 * 24 * 3600, -7 * 24 * 3600)]
    public void Time_does_not_go_back_while_the_server_is_off_either(int corrected, int expected)
    {
        // An hour back is held at the last stored time (0), an hour forward is followed (3600),
        // and a week back is believed as it is (-604800).
        var before = Clock.GetUtcNow();
        Restart();
        Clock.Correct(corrected);
        Assert.Equal(expected, (new SteadyClock(Clock, Game.LastTimeIn(Game.Store)).GetUtcNow() - before).TotalSeconds);
    }

    [Fact]
    public void Old_saves_load_and_records_of_a_family_keep_their_class()
    {
        var old = new Owner(Game.Store, "hero:old");
        Game.Run(() => old.State<Before.Room.Chest>().Things.Add(new PDItemInventoryObject { itemId = 5, count = 2 }));
        // A second Owner with the same key has to read from the store. Size is missing there and
        // keeps its default of 7.
        var chest = new Owner(Game.Store, "hero:old").Peek<Now.Hall.Trunk>();
        Assert.Equal((5, 7), (((PDItemInventoryObject)chest.Things[0]).itemId, chest.Size));
    }

    // In the store, a class has its own name and that of the class around it, or the names that both once had.
    static class Before
    {
        public static class Room
        {
            public sealed class Chest
            {
                public List<PDInventoryObject> Things = [];
            }
        }
    }

    static class Now
    {
        /// <summary>
        /// Both attributes are needed, since the stored name is made of the outer and the inner
        /// class: here Room and Chest.
        /// </summary>
        [StoredAs("Room")]
        public static class Hall
        {
            [StoredAs("Chest")]
            public sealed class Trunk
            {
                public List<PDInventoryObject> Things = [];
                public int Size = 7;
            }
        }
    }
}

/// <summary>A small feature for these tests.</summary>
sealed class Lamps : Rules
{
    public const int Slow = 5;
    public int Ticks, Days;

    /// <summary>
    /// The change and the notice come first on purpose, so that each way of failing below has
    /// something to undo.
    /// </summary>
    void Test(Hero hero, TestCommandBody command)
    {
        hero.State<Lit>().Count++;
        Tell(All, new SEBNoticeEventBody { content = "light" });
        Require(command.no != 2, 101);
        if (command.no == 3)
            throw new InvalidOperationException("broken");
        if (command.no == Slow)
            ((HandClock)Game.Clock).Pass(.03);
        if (command.no == 4)
            throw new SqliteException("the disk is full", 13);
    }

    [Every(1)]
    void Tick() => Ticks++;

    public Action<Hero> Clean = _ => { }, Wake = _ => { };

    [Midnight]
    void WakeUp(Hero hero) => Wake(hero);

    /// <summary>
    /// With a Hero parameter a timed rule runs once for each hero in the game; without one, as in
    /// Tick, once for the game.
    /// </summary>
    [Every(1)]
    void CleanFor(Hero hero) => Clean(hero);

    [Midnight]
    void Dawn() => Days++;

    public sealed class Lit
    {
        public int Count;
        public double Oil;
    }
}
