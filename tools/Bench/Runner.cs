using System.Diagnostics;
using ClientCommon;
using ClientCommon.Wire;
using SampleWorld;
using Server;

namespace Bench;

/// <summary>A clock that only moves when a measurement says so, or while the server works.</summary>
sealed class HandClock : TimeProvider
{
    DateTimeOffset _now = new(2026, 5, 4, 12, 0, 0, TimeSpan.Zero);
    double _worked;
    long? _readAt;

    public double Seconds => (double)GetTimestamp() / TimeSpan.TicksPerSecond;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override DateTimeOffset GetUtcNow() => _now;

    /// <summary>Rules ask so often that it would take longer to read the time of the work than to do it.</summary>
    public override long GetTimestamp()
    {
        const double rarely = .1;
        if (_readAt is { } last && Stopwatch.GetElapsedTime(last).TotalMilliseconds > rarely)
            Read();
        return _now.Ticks;
    }

    void Read()
    {
        var worked = Work.Ms;
        _now = _now.AddMilliseconds(worked - _worked);
        (_worked, _readAt) = (worked, Stopwatch.GetTimestamp());
    }
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    public void Pass(double seconds) => _now += TimeSpan.FromSeconds(seconds);

    /// <summary>Lets the time pass that some work takes, and returns it in milliseconds.</summary>
    public double During(Action work)
    {
        var start = _worked = Work.Ms;
        Read();
        work();
        Read();
        _readAt = null;
        return _worked - start;
    }
}

/// <summary>A player who runs criss-cross around one spot and reports every step, as far as the server can tell.</summary>
sealed class Runner
{
    public const int StepsPerSecond = 8;

    /// <summary>Metres per second, and how many metres the hero goes away from where it has arrived.</summary>
    const float Speed = 5, Around = 30;

    readonly Random _luck;
    readonly Game _game;
    readonly Ground _ground;
    readonly string _scene;
    readonly MrvnChannel _line;
    readonly Guid _heroId, _placeId;
    readonly PDVector3 _home;
    PDVector3 _at, _goal;

    /// <param name="home">where it runs; without one, where new heroes start</param>
    public Runner(Game game, int no, Ground ground, (int ContinentId, PDVector3 At)? home = null)
    {
        (_game, _ground, _luck) = (game, ground, new(no));
        var (client, server) = MemoryPipe.CreatePair();
        game.Connect(new(server, MrvnSide.Server));
        _line = new(client, MrvnSide.Client);
        var accounts = game.The<Accounts>();
        var (id, secret) = game.Run(() => accounts.Create(Accounts.Guest));
        var token = game.Run(() => accounts.LogIn($"{id}", secret))!.Value.Token;
        Ask<LoginResponseBody>(new LoginCommandBody { virtualGameServerId = 1, accessToken = token });
        var born = new HeroCreateCommandBody { jobId = 1 + no % 4, nationId = 1 + no % 3, customColorHair = 5 };
        _heroId = Ask<HeroCreateResponseBody>(born).heroId;
        Ask<HeroNamingTutorialCompleteResponseBody>(new HeroNamingTutorialCompleteCommandBody { heroId = _heroId });
        var name = $"Run{(char)('a' + no / 676)}{(char)('a' + no / 26 % 26)}{(char)('a' + no % 26)}";
        Ask<HeroNameSetResponseBody>(new HeroNameSetCommandBody { heroId = _heroId, name = name });
        Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = _heroId });
        if (home is var (continentId, at))
            game.Run(() => game.The<Continents>().Send(game.People.Hero(_heroId)!, continentId, at, 0));
        var entered = Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        _placeId = entered.placeInstanceId;
        _at = _goal = _home = entered.position;
        _scene = game.People.Hero(_heroId)!.Place!.Scene!;
    }

    T Ask<T>(CommandBody command) where T : ResponseBody
    {
        _line.Send(C2S_MrvnCommand.Create(0, 0, (int)MessageNames.CommandOf(command.GetType()), command.Serialize(), []));
        _game.Step();
        while (_line.TryReceive(out _, out var message))
            if (message is S2C_MrvnCommand { returnCode: 0 } answer)
                return Body.DeserializeRaw<T>(answer.body);
        throw new InvalidOperationException($"{command.GetType().Name} was refused");
    }

    /// <summary>Runs on, around the houses, and reports it.</summary>
    public void Step()
    {
        if (_ground.Walk(_at, _goal, _scene, Speed / StepsPerSecond) is not var (at, _, isThere))
            return; // the ground is still being worked out
        (_at, _goal) = (at, isThere ? _luck.Near(_home, Around) : _goal);
        var report = new CEBMoveEventBody { heroId = _heroId, placeInstanceId = _placeId, position = _at };
        _line.Send(C2S_MrvnCommand.Create(1, 0, (int)ClientEventName.Move, report.Serialize(), []));
    }

    public void Hear()
    {
        while (_line.TryReceive(out _, out _)) { }
    }
}
