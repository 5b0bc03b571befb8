using ClientCommon;
using ClientCommon.Wire;
using Engine.Art;
using SampleWorld;
using Server;

namespace Bench;

/// <summary>What a crowd costs the server: 200 heroes run criss-cross through a village, and their clients report every step.</summary>
static class Crowd
{
    const int Heroes = 200, StepsPerSecond = 8, Seconds = 20, WarmUp = 5;

    /// <summary>Metres per second, and how many metres they go away from where they have arrived.</summary>
    const float Speed = 5, Around = 30;

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("bench").FullName;
        var (clock, places) = (new HandClock(), Library.OfContent());
        var setup = new GameSetup(new Store(folder, isLasting: false), World.Build())
        {
            Clock = clock,
            Ground = new(places),
            Wild = new() { Herds = [] },
            Champions = [],
        };
        using (var game = new Game(setup))
        {
            var runners = Enumerable.Range(0, Heroes).Select(i => new Runner(game, i, new(places))).ToArray();
            var times = new List<double>();
            for (var step = 0; step < (WarmUp + Seconds) * StepsPerSecond; step++)
            {
                clock.Pass(1.0 / StepsPerSecond);
                Array.ForEach(runners, runner => runner.Step());
                times.Add(Work.Of(game.Step));
                Array.ForEach(runners, runner => runner.Hear());
            }
            var second = times.Skip(WarmUp * StepsPerSecond).Sum() / Seconds;
            Report.Line($"{Heroes} running heroes, a second of the server", "200 ms", Report.Ms(second));
        }
        Directory.Delete(folder, true);
    }

    sealed class HandClock : TimeProvider
    {
        DateTimeOffset _now = new(2026, 5, 4, 12, 0, 0, TimeSpan.Zero);

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;
        public override long GetTimestamp() => _now.Ticks;
        public override DateTimeOffset GetUtcNow() => _now;
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
        public void Pass(double seconds) => _now += TimeSpan.FromSeconds(seconds);
    }

    /// <summary>A player, as far as the server can tell.</summary>
    sealed class Runner
    {
        readonly Random _luck;
        readonly Game _game;
        readonly Ground _ground;
        readonly string _scene;
        readonly MrvnChannel _line;
        readonly Guid _heroId, _placeId;
        readonly PDVector3 _home;
        PDVector3 _at, _goal;

        public Runner(Game game, int no, Ground ground)
        {
            (_game, _ground, _luck) = (game, ground, new(no));
            var (client, server) = MemoryPipe.CreatePair();
            game.Connect(new(server, MrvnSide.Server));
            _line = new(client, MrvnSide.Client);
            var accounts = game.The<Accounts>();
            var (id, secret) = game.Run(() => accounts.Create(Accounts.Guest));
            var token = game.Run(() => accounts.LogIn($"{id}", secret))!.Value.Token;
            Ask<LoginResponseBody>(new LoginCommandBody { virtualGameServerId = 1, accessToken = token });
            var born = new HeroCreateCommandBody { jobId = 1 + no % 4, nationId = 1, customColorHair = 5 };
            _heroId = Ask<HeroCreateResponseBody>(born).heroId;
            Ask<HeroNamingTutorialCompleteResponseBody>(new HeroNamingTutorialCompleteCommandBody { heroId = _heroId });
            var name = $"Run{(char)('a' + no / 26)}{(char)('a' + no % 26)}";
            Ask<HeroNameSetResponseBody>(new HeroNameSetCommandBody { heroId = _heroId, name = name });
            Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = _heroId });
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
}
