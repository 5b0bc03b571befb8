using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using ClientCommon;
using ClientCommon.Wire;
using Microsoft.Data.Sqlite;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>What a game is made of that it doesn't make itself.</summary>
public sealed record GameSetup(Store Store, WPDGameDatas Data)
{
    public Wild Wild { get; init; } = new();
    public Luck Luck { get; init; } = new();
    public IReadOnlyList<Champion> Champions { get; init; } = SampleWorld.Champions.All;

    /// <summary>Whether somebody of the story has this name.</summary>
    public Func<string, bool> IsOfStory { get; init; } = _ => false;
    public TimeProvider Clock { get; init; } = TimeProvider.System;
    public Random Random { get; init; } = new();
    public Action<string> Log { get; init; } = _ => { };

    /// <summary>Hears each time that the store can't write: whatever players do then is taken back.</summary>
    public Action Unsaved { get; init; } = () => { };

    /// <summary>Hears of each command before its rule does, and may refuse it.</summary>
    public Action<ClientCommandName> Before { get; init; } = _ => { };
}

/// <summary>
/// The game server without threads and sockets: whoever owns it calls <see cref="Step"/>, and everything happens there,
/// one thing after the other. Connections are pipes; other threads get in through <see cref="Ask"/>.
/// </summary>
public sealed class Game : IDisposable
{
    /// <summary>Connections on which nobody has logged in: all, and those from one address.</summary>
    const int MostGuests = 500, MostNeighbours = 50;

    /// <summary>Written down in a minute.</summary>
    const int MostRefusals = 1000;

    readonly GameSetup _setup;
    readonly RuleBook _book;
    readonly Schedule _schedule;
    readonly ConcurrentQueue<Action> _asked = new();
    readonly ConcurrentQueue<(MrvnChannel Channel, IPAddress? From)> _arrivals = new();
    readonly List<Session> _sessions = [];
    readonly List<(Session To, ReadOnlyMemory<byte> Frame)> _outbox = [];
    readonly AutoResetEvent _wake = new(false);
    readonly Allowance _refusals;
    long _lastId;

    public Game(GameSetup setup) : this(setup, RuleBook.AllFeatures) { }

    internal Game(GameSetup setup, IEnumerable<Type> features)
    {
        _setup = setup;
        _refusals = new(setup.Clock, MostRefusals, TimeSpan.FromMinutes(1));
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

    /// <summary>Heroes whom nobody plays: they stand in rankings and hold offices that nobody else has.</summary>
    public IReadOnlyList<Champion> Champions => _setup.Champions;
    public bool IsOfStory(string name) => _setup.IsOfStory(name);
    public TimeProvider Clock => _setup.Clock;
    public Random Random => _setup.Random;
    public Store Store => _setup.Store;

    /// <summary>Owns what belongs to nobody.</summary>
    public Owner World { get; }

    /// <summary>All accounts and heroes, in play or not.</summary>
    public People People { get; }

    /// <summary>The heroes in play.</summary>
    public IEnumerable<Hero> Heroes => _sessions.Select(session => session.Hero).OfType<Hero>();

    /// <summary>How many have logged in. Who only keeps a connection open takes nobody's place.</summary>
    public int PlayerCount => _sessions.Count(session => session.Account != null);

    /// <summary>A number for something that exists until the server stops.</summary>
    public long NewId() => ++_lastId;

    internal IEnumerable<Rules> Features => _book.Features;
    public T The<T>() where T : Rules => _book.The<T>();

    /// <summary>A log that can't be written, such as that of a closed terminal, must not end the game.</summary>
    public void Log(string line)
    {
        try
        {
            _setup.Log(line);
        }
        catch (Exception fault) when (fault is not OutOfMemoryException)
        {
            // There is nowhere left to tell it.
        }
    }

    /// <summary>Whoever is refused again and again fills no disk with it.</summary>
    internal void LogRefusal(string line)
    {
        if (_refusals.Take(""))
            Log(line);
    }

    /// <summary>A new connection. It may come from any thread.</summary>
    /// <param name="from">whence it comes, if that is outside</param>
    public void Connect(MrvnChannel channel, IPAddress? from = null)
    {
        _arrivals.Enqueue((channel, from));
        Wake();
    }

    /// <summary>Something has arrived: <see cref="Run(CancellationToken)"/> need not rest any longer.</summary>
    public void Wake() => _wake.Set();

    /// <summary>Does something with the game from another thread: all of it or, when it throws, nothing.</summary>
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

    /// <summary>Handles what has arrived, then the rules whose time has come. A new day comes first: no answer may count for a day that nobody has heard of.</summary>
    public void Step()
    {
        _schedule.BeginDay();
        // What is asked meanwhile comes after the players, and so does what takes longer than one of their turns.
        var turn = Clock.GetTimestamp();
        for (var asked = _asked.Count; asked > 0 && Clock.GetElapsedTime(turn) < Session.LongestTurn && _asked.TryDequeue(out var question); asked--)
            question();
        if (!_asked.IsEmpty)
            Wake();
        while (_arrivals.TryDequeue(out var arrival))
            Admit(arrival.Channel, arrival.From);
        foreach (var session in _sessions.ToArray())
            session.Service();
        _sessions.RemoveAll(session => session.IsClosed);
        _schedule.RunDue();
    }

    /// <summary>Whoever connects and doesn't log in makes room for the next one, first of all from the same address: a machine has only so many connections.</summary>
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

    /// <summary>Steps until told to stop. It rests until something arrives; while somebody plays, timed rules must not wait long.</summary>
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
                // Rules catch their own faults; whatever else happens must not end the world.
                Log($"A step failed: {fault}");
            }
            _wake.WaitOne(_sessions.Count > 0 ? 20 : 200);
        }
    }

    public void Run(Action rule) => Run(() => { rule(); return 0; });

    /// <summary>Runs a rule: what it changed is stored, then what it told leaves. When it throws, neither happens.</summary>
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
                _setup.Unsaved();
            throw;
        }
        finally
        {
            _outbox.Clear();
        }
    }

    /// <summary>Runs a rule that nobody waits for; a failure is logged.</summary>
    internal void Try(string name, Action rule)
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
            Log($"{name} failed: {fault}");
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
        Store.Dispose();
    }
}
