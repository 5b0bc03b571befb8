using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using ClientCommon;
using ClientCommon.Wire;
using Microsoft.Data.Sqlite;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Everything that a game needs from outside.</summary>
public sealed record GameSetup(Store Store, WPDGameDatas Data)
{
    public Wild Wild { get; init; } = new();
    public Luck Luck { get; init; } = new();
    public IReadOnlyList<Champion> Champions { get; init; } = SampleWorld.Champions.All;

    /// <summary>Without it, monsters that the server moves go straight through everything.</summary>
    public Ground? Ground { get; init; }

    /// <summary>Whether a character of the story has this name.</summary>
    public Func<string, bool> IsOfStory { get; init; } = _ => false;

    /// <summary>The most players who can be logged in at the same time.</summary>
    public int MostPlayers { get; init; } = 2000;
    public TimeProvider Clock { get; init; } = TimeProvider.System;
    public Random Random { get; init; } = new();
    public Action<string> Log { get; init; } = _ => { };

    /// <summary>
    /// Called each time the store can't write, with whether a player waits for the answer. The changes of the rule that was running are
    /// rolled back.
    /// </summary>
    public Action<bool> Unsaved { get; init; } = _ => { };

    /// <summary>Called before the rule of each command, and may refuse the command.</summary>
    public Action<ClientCommandName> Before { get; init; } = _ => { };
}

/// <summary>
/// The game server without threads or sockets. Its owner calls <see cref="Step"/>, and everything happens there, one thing after
/// another. Connections are pipes; other threads use <see cref="Ask"/>.
/// </summary>
public sealed class Game : IDisposable
{
    /// <summary>The most connections without a login: in total, and from one address.</summary>
    const int MostGuests = 500, MostNeighbours = 50;

    /// <summary>The most refusals logged per minute, and the most failures of one rule.</summary>
    const int MostRefusals = 1000, MostFaults = 10;

    readonly GameSetup _setup;
    readonly RuleBook _book;
    readonly Schedule _schedule;
    readonly ConcurrentQueue<Action> _asked = new();
    readonly ConcurrentQueue<(MrvnChannel Channel, IPAddress? From)> _arrivals = new();
    readonly List<Session> _sessions = [];
    readonly List<(Session To, ReadOnlyMemory<byte> Frame)> _outbox = [];
    readonly AutoResetEvent _wake = new(false);
    readonly Allowance _refusals, _faults;
    long _lastId;

    public Game(GameSetup setup) : this(setup, RuleBook.AllFeatures) { }

    internal Game(GameSetup setup, IEnumerable<Type> features)
    {
        _setup = setup;
        _refusals = new(setup.Clock, MostRefusals, TimeSpan.FromMinutes(1));
        _faults = new(setup.Clock, MostFaults, TimeSpan.FromMinutes(1));
        Store.Log = Log;
        Data = new Tables(setup.Data);
        World = new Owner(Store, "world") { BeginsAnew = true };
        People = new People(Store);
        _book = new RuleBook(this, features);
        _schedule = new Schedule(this, _book);
        foreach (var feature in _book.Features)
            Run(feature.Start);
    }

    public Tables Data { get; }
    public Wild Wild => _setup.Wild;
    public Luck Luck => _setup.Luck;

    /// <summary>Heroes played by the server. They appear in rankings and fill offices that no player holds.</summary>
    public IReadOnlyList<Champion> Champions => _setup.Champions;
    public bool IsOfStory(string name) => _setup.IsOfStory(name);
    public Ground? Ground => _setup.Ground;
    public TimeProvider Clock => _setup.Clock;
    public Random Random => _setup.Random;
    public Store Store => _setup.Store;

    /// <summary>Owns the state that belongs to no player or guild.</summary>
    public Owner World { get; }

    /// <summary>All accounts and heroes, in play or not.</summary>
    public People People { get; }

    /// <summary>The heroes in play.</summary>
    public IEnumerable<Hero> Heroes => _sessions.Select(session => session.Hero).OfType<Hero>();

    /// <summary>The number of players logged in. Connections without a login don't count towards the server's limit.</summary>
    public int PlayerCount => _sessions.Count(session => session is { Account: not null, IsClosed: false });
    public bool IsFull => PlayerCount >= _setup.MostPlayers;

    /// <summary>A new id for something that exists only until the server stops.</summary>
    public long NewId() => ++_lastId;

    internal Rules[] Features => _book.Features;
    public T The<T>() where T : Rules => _book.The<T>();

    /// <summary>A log that can't be written, such as one to a closed terminal, must not stop the game.</summary>
    public void Log(string line)
    {
        try
        {
            _setup.Log(line);
        }
        catch (Exception fault) when (fault is not OutOfMemoryException)
        {
            // There is nowhere left to report this.
        }
    }

    /// <summary>Logs a refusal. Their number per minute is limited, so that a client can't fill the disk with them.</summary>
    internal void LogRefusal(string line)
    {
        if (_refusals.Take(""))
            Log(line);
    }

    /// <summary>Logs a failure. Its trace is long, and on a full disk, for example, the same rule fails again and again.</summary>
    internal void LogFault(string name, Exception fault)
    {
        if (_faults.Take(name))
            Log($"{name} failed: {fault}");
    }

    /// <summary>Adds a new connection. May be called from any thread.</summary>
    /// <param name="from">the remote address, or null for a client on this machine</param>
    public void Connect(MrvnChannel channel, IPAddress? from = null)
    {
        _arrivals.Enqueue((channel, from));
        Wake();
    }

    /// <summary>Something has arrived: <see cref="Run(CancellationToken)"/> stops waiting.</summary>
    public void Wake() => _wake.Set();

    /// <summary>Lets another thread run a function on the game's thread. If it throws, its changes are rolled back.</summary>
    public Task<T> Ask<T>(Func<T> question)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        _asked.Enqueue(() =>
        {
            try
            {
                answer.SetResult(Run(question));
            }
            catch (Exception fault)
            {
                answer.SetException(fault);
            }
        });
        Wake();
        return answer.Task;
    }

    /// <summary>
    /// Handles everything that has arrived, then runs the rules that are due. A new day begins first, so that no answer counts for a day
    /// that clients haven't been told about.
    /// </summary>
    public void Step()
    {
        _schedule.BeginDay();
        // Questions that come in meanwhile wait until the players have been served, and so do those that would take longer than one
        // player's turn.
        var turn = Clock.GetTimestamp();
        for (
            var asked = _asked.Count;
            asked > 0 && Clock.GetElapsedTime(turn) < Session.LongestTurn && _asked.TryDequeue(out var question);
            asked--
        )
            question();
        if (!_asked.IsEmpty)
            Wake();
        while (_arrivals.TryDequeue(out var arrival))
            Admit(arrival.Channel, arrival.From);
        foreach (var session in _sessions.ToArray())
            session.Service();
        _sessions.RemoveAll(session => session.IsClosed);
        _schedule.RunDue(turn);
    }

    /// <summary>
    /// Adds a session. If too many connections have no login, the oldest one is closed, preferably one from the same address, because a
    /// machine can only handle so many.
    /// </summary>
    void Admit(MrvnChannel channel, IPAddress? from)
    {
        _sessions.Add(new Session(this, channel) { From = from });
        var guests = _sessions.FindAll(session => session is { Account: null, IsClosed: false });
        var neighbours = from == null ? [] : guests.FindAll(guest => from.Equals(guest.From));
        if (neighbours.Count > MostNeighbours)
            neighbours[0].Close();
        else if (guests.Count > MostGuests)
            guests[0].Close();
    }

    /// <summary>
    /// Steps until told to stop. In between it waits for something to arrive, but only briefly while clients are connected, because timed
    /// rules must run.
    /// </summary>
    public void Run(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            try
            {
                Step();
            }
            catch (Exception fault)
            {
                // Rules catch their own exceptions. Any other one must not stop the server either.
                LogFault("A step", fault);
            }
            _wake.WaitOne(_sessions.Count > 0 ? 20 : 200);
        }
    }

    public void Run(Action rule) => Run(() => { rule(); return 0; });

    /// <summary>
    /// Runs a rule, stores its changes, then sends its answer and its events. If the rule throws, nothing is stored or sent.
    /// </summary>
    public T Run<T>(Func<T> rule, Action<T>? answer = null)
    {
        try
        {
            var result = rule();
            Store.Commit();
            answer?.Invoke(result);
            foreach (var (to, frame) in _outbox)
                to.Send(frame);
            return result;
        }
        catch (Exception fault)
        {
            Store.Rollback();
            if (fault is SqliteException)
                _setup.Unsaved(answer != null);
            throw;
        }
        finally
        {
            _outbox.Clear();
        }
    }

    /// <summary>Runs a rule that nobody waits for. Failures are logged.</summary>
    internal void Try(string name, Action rule) => Try(name, () => { rule(); return 0; });

    internal void Try<T>(string name, Func<T> rule)
    {
        try
        {
            Run(rule);
        }
        catch (Refusal refusal)
        {
            LogRefusal($"{name} {refusal.Message}");
        }
        catch (Exception fault)
        {
            LogFault(name, fault);
        }
    }

    internal void Hear(ClientCommandName command) => _setup.Before(command);
    internal Rule? RuleOf(ClientCommandName command) => _book.CommandOf(command);
    internal Rule? RuleOf(ClientEventName news) => _book.EventOf(news);

    internal void Tell(IEnumerable<Hero> heroes, Body news)
    {
        ReadOnlyMemory<byte> frame = default;
        foreach (var hero in heroes)
            if (hero.Session is { } session)
                _outbox.Add((session, frame.IsEmpty ? frame = FrameOf(news) : frame));
    }

    internal static ReadOnlyMemory<byte> FrameOf(Body news) => MrvnFrame.Encode(new S2C_MrvnEvent
    {
        operationCode = (int)OperationRequestCode.Event,
        eventName = (int)Bodies.NameOf(news),
        body = news.Written(),
    });

    public void Dispose()
    {
        foreach (var session in _sessions)
            session.Close();
        Try(nameof(Watch), KeepTime);
        Store.Dispose();
    }

    /// <summary>Stores the time for <see cref="LastTimeIn"/>.</summary>
    internal void KeepTime() => World.State<Watch>().Stopped = Clock.GetLocalNow();

    /// <summary>The game's time when it was last closed with this store. After a crash, the last time that was kept.</summary>
    internal static DateTimeOffset LastTimeIn(Store store) => new Owner(store, "world").Peek<Watch>().Stopped;

    sealed class Watch
    {
        public DateTimeOffset Stopped;
    }
}
