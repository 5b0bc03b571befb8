/*
 * Runs the server inside a test, with a clock and connections that the test controls. A Table
 * opens a Game on a temporary folder and joins Players to it through pairs of pipes in memory. A
 * Player sends a message and steps the game, and Receive then sorts what has come back into the
 * answer and Events. Table.Pass moves the clock and steps the game, while sending a command only
 * steps it. After Restart the earlier Players still refer to the closed game, so a test has to
 * join again.
 */
using System.Net;
using System.Reflection;
using ClientCommon;
using ClientCommon.Wire;
using Microsoft.Data.Sqlite;
using Server;
using WebCommon;

namespace Tests.Server;

/// <summary>A clock that only moves when a test says so.</summary>
public sealed class HandClock : TimeProvider
{
    /// <summary>
    /// The time of day, which starts at noon. Tests count on that for schedules and for midnight.
    /// </summary>
    DateTimeOffset _now = new(2026, 5, 4, 12, 0, 0, TimeSpan.Zero);
    /// <summary>
    /// The time that has really passed. It is kept apart from _now, so that correcting the clock
    /// doesn't touch measured durations.
    /// </summary>
    TimeSpan _passed;

    /// <summary>
    /// Timestamps are the ticks of a TimeSpan, so the frequency must match them for elapsed times
    /// to come out right.
    /// </summary>
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => _passed.Ticks;
    public override DateTimeOffset GetUtcNow() => _now;
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public void Pass(double seconds)
    {
        _passed += TimeSpan.FromSeconds(seconds);
        Correct(seconds);
    }

    /// <summary>Sets the clock without any time passing, as a computer does that has learned the right time.</summary>
    public void Correct(double seconds) => _now += TimeSpan.FromSeconds(seconds);
}

/// <summary>A game without threads and sockets: nothing happens unless a test steps it.</summary>
public abstract class Table : IDisposable
{
    /// <summary>
    /// The private field is found by its name. If it is renamed in Store, GetField returns null and
    /// FillDisk fails.
    /// </summary>
    static readonly FieldInfo s_connection = typeof(Store).GetField("_connection", BindingFlags.NonPublic | BindingFlags.Instance)!;

    protected string Folder { get; } = Directory.CreateTempSubdirectory("morvane").FullName;

    /// <summary>
    /// Calls the subclass's Open. The initialisers of its fields and properties have run by then,
    /// but the body of its constructor has not.
    /// </summary>
    protected Table() => Game = Open();

    protected HandClock Clock { get; } = new();
    protected Game Game { get; private set; }
    protected List<string> Log { get; } = [];

    /// <summary>
    /// The object is kept for the whole test, so what a test changes in it also holds after
    /// Restart.
    /// </summary>
    protected virtual WPDGameDatas Data { get; } = SmallWorld.Build();

    /// <summary>
    /// Each reading makes a new Store on the same folder, and a Random that starts again from the
    /// same seed. It should therefore be read once for each game that is opened.
    /// </summary>
    protected GameSetup Setup =>
        new(new Store(Folder, isLasting: false) { IsWatchful = true }, Data)
        {
            Wild = SmallWorld.Wild,
            Luck = SmallWorld.Luck,
            Champions = [],
            IsOfStory = name => name == "Wren",
            Clock = Clock,
            Random = new Random(7),
            Log = Log.Add,
        };

    protected virtual Game Open() => new(Setup);

    /// <summary>Restarts the game from what it has stored.</summary>
    protected void Restart()
    {
        // The old game is closed first, as the new one opens a store in the same folder.
        Game.Dispose();
        Game = Open();
    }

    /// <summary>A player with a new account, connected to the server.</summary>
    protected Player Join() => Join(NewToken());

    protected Player Join(string token, IPAddress? from = null)
    {
        // One end goes to the game and the other to the player. Nothing is sent yet, so LogIn has
        // to be the next step.
        var (client, server) = MemoryPipe.CreatePair();
        Game.Connect(new MrvnChannel(server, MrvnSide.Server), from);
        return new Player(Game, new MrvnChannel(client, MrvnSide.Client), token);
    }

    protected string NewToken() => Game.Run(() =>
    {
        var (id, secret) = Game.The<Accounts>().Create(Accounts.Guest);
        return Game.The<Accounts>().LogIn(id.ToString(), secret)!.Value.Token;
    });

    /// <summary>A player whose hero is in the world.</summary>
    protected Player Enter(string name, int jobId = 1)
    {
        var player = Join();
        player.LogIn();
        player.Create(name, jobId);
        player.EnterWorld();
        return player;
    }

    /// <summary>Lets nothing be saved, as on a full disk, or everything again.</summary>
    protected void FillDisk(bool isFull)
    {
        using var command = ((SqliteConnection)s_connection.GetValue(Game.Store)!).CreateCommand();
        // SQLite then refuses to write but still reads. The setting belongs to this connection
        // only, so a game opened by Restart can save again.
        command.CommandText = $"PRAGMA query_only={isFull}";
        command.ExecuteNonQuery();
    }

    /// <summary>Long times pass in larger steps than fights.</summary>
    protected void Pass(double seconds)
    {
        // Pass(2) takes steps of a tenth of a second, while an hour takes 3600 steps of one
        // second. Sums of .1 are not exact, so there can be one step more than expected.
        var step = seconds < 600 ? .1 : 1;
        for (var passed = 0.0; passed < seconds; passed += step)
        {
            Clock.Pass(step);
            Game.Step();
        }
    }

    public void Dispose()
    {
        // The game has its store in the folder, so it must be closed before the folder is deleted.
        Game.Dispose();
        Directory.Delete(Folder, true);
        GC.SuppressFinalize(this);
    }
}

/// <summary>The other end of a connection: sends commands, and keeps the events that arrive.</summary>
public sealed class Player(Game game, MrvnChannel channel, string token)
{
    public string Token => token;
    public Guid HeroId { get; private set; }
    public Guid PlaceId { get; set; }
    public List<Body> Events { get; } = [];
    public MrvnChannel Channel => channel;

    /// <summary>Returns the answer to a command that must succeed, or be refused with this code.</summary>
    public T Ask<T>(CommandBody command, int code = 0) where T : ResponseBody
    {
        var (answered, body) = Try<T>(command);
        // The command's name is in both pairs only so that a failure shows which command it was.
        Assert.Equal((command.GetType().Name, code), (command.GetType().Name, answered));
        return body;
    }

    public int CodeOf<T>(CommandBody command) where T : ResponseBody => Try<T>(command).Code;

    public int CodeOf(CommandBody command) => Try(MessageNames.CommandOf(command.GetType()), command.Serialize()).returnCode;

    public (int Code, T Body) Try<T>(CommandBody command) where T : ResponseBody
    {
        var answer = Try(MessageNames.CommandOf(command.GetType()), command.Serialize());
        return (answer.returnCode, Body.DeserializeRaw<T>(answer.body));
    }

    public S2C_MrvnCommand Try(ClientCommandName name, byte[] body)
    {
        channel.Send(C2S_MrvnCommand.Create(0, 0, (int)name, body, []));
        // The answer has to arrive within this single step, or Try throws. The clock doesn't move
        // meanwhile.
        game.Step();
        return Receive() ?? throw new TimeoutException($"{name} got no answer");
    }

    public void Tell(CEBClientEventBody news)
    {
        Post(news);
        game.Step();
    }

    /// <summary>Sends an event, which the game handles in its next step.</summary>
    public void Post(CEBClientEventBody news)
    {
        var name = MessageNames.ClientEventOf(news.GetType());
        channel.Send(C2S_MrvnCommand.Create(1, 0, (int)name, news.Serialize(), []));
    }

    /// <summary>The events of one kind since the last call.</summary>
    public T[] Heard<T>() where T : Body
    {
        // Fetches what is waiting, then returns and forgets the events of this type, while others
        // stay in Events. Two checks of the same event therefore need one call whose result is
        // kept.
        Receive();
        var heard = Events.OfType<T>().ToArray();
        Events.RemoveAll(news => news is T);
        return heard;
    }

    public void LogIn() => Ask<LoginResponseBody>(new LoginCommandBody { virtualGameServerId = 1, accessToken = token });

    public void Create(string name, int jobId = 1)
    {
        // The answer supplies the HeroId that the next two commands need. The hero belongs to
        // nation 1.
        HeroId = Ask<HeroCreateResponseBody>(new HeroCreateCommandBody { jobId = jobId, nationId = 1, customColorHair = 5 }).heroId;
        Ask<HeroNamingTutorialCompleteResponseBody>(new HeroNamingTutorialCompleteCommandBody { heroId = HeroId });
        Ask<HeroNameSetResponseBody>(new HeroNameSetCommandBody { heroId = HeroId, name = name });
    }

    public HeroInitEnterResponseBody EnterWorld(Guid? heroId = null)
    {
        // Another hero of the account can be given here; without one the current hero is used.
        // Logging in has to come before entering, which tells the place that later messages name.
        HeroId = heroId ?? HeroId;
        Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = HeroId });
        var entered = Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        PlaceId = entered.placeInstanceId;
        return entered;
    }

    /// <summary>Moves the hero there, in the time that it needs, unless it falls or is called away.</summary>
    public void Walk(PDVector3 to)
    {
        PDVector3 from;
        // Each round lets at most 2 seconds pass: for a distance of 18 at a speed of 5, the walk
        // needs 3.6 seconds, so the first round passes 2. It ends on arrival, or when a round
        // hasn't moved the hero at all.
        do
        {
            from = Hero.Position;
            Clock.Pass(Math.Min(2, from.DistanceTo(to) / game.The<Movement>().SpeedOf(Hero)));
            Tell(
                game.The<Carts>().IsDriving(Hero)
                    ? new CEBCartMoveEventBody { placeInstanceId = PlaceId, position = to }
                    : new CEBMoveEventBody { heroId = HeroId, placeInstanceId = PlaceId, position = to }
            );
        } while (Hero.Position.DistanceTo(from) > 0 && Hero.Position.DistanceTo(to) > 0);
    }

    public void Hit(long monster, int skillId) => Hit(skillId, new PDMonsterHitTarget(monster));

    /// <summary>One attack, after the skill's cooldown.</summary>
    public void Hit(int skillId, params PDHitTarget[] targets)
    {
        // Only the clock moves here, without a step. A skill that the hero's job doesn't have
        // counts as one without a cooldown.
        Clock.Pass(1 + (game.Data.SkillsOf(Hero.Peek<HeroSheet>().JobId).FirstOrDefault(skill => skill.skillId == skillId)?.coolTime ?? 0));
        // The cast names the first hero among the targets, and the default Guid if there are only
        // monsters.
        var rival = targets.OfType<PDHeroHitTarget>().FirstOrDefault()?.heroId ?? default;
        Tell(new CEBSkillCastEventBody { heroId = HeroId, placeInstanceId = PlaceId, skillId = skillId, targetHeroId = rival });
        Tell(new CEBSkillHitEventBody { heroId = HeroId, placeInstanceId = PlaceId, skillId = skillId, hitId = 1, targets = targets });
    }

    Hero Hero => game.People.Hero(HeroId)!;
    HandClock Clock => (HandClock)game.Clock;

    S2C_MrvnCommand? Receive()
    {
        S2C_MrvnCommand? answer = null;
        // Empties the channel and returns the last answer, or null if there was none. An event's
        // class is found by its name: NationWarStart becomes
        // ClientCommon.SEBNationWarStartEventBody, so each event that is sent needs a class named
        // in this way.
        while (channel.TryReceive(out _, out var message))
            if (message is S2C_MrvnCommand command)
                answer = command;
            else if (message is S2C_MrvnEvent news)
                Events.Add(
                    Body.DeserializeRaw(
                        news.body,
                        typeof(SEBServerEventBody).Assembly.GetType($"ClientCommon.SEB{(ServerEventName)news.eventName}EventBody")!
                    )
                );
        return answer;
    }
}
