using System.Net;
using ClientCommon;
using ClientCommon.Wire;

namespace Server;

/// <summary>One connection of a client: reads its messages, finds the rule, sends the answer.</summary>
public sealed class Session
{
    /// <summary>
    /// The most messages handled per step, and the longest time spent on them, so that no client keeps the others waiting.
    /// </summary>
    const int MessagesPerStep = 100;
    internal static readonly TimeSpan LongestTurn = TimeSpan.FromMilliseconds(5);

    /// <summary>
    /// Client events handled per second. They report on a client's hero and the monsters it leads, and are passed on to others. A whole
    /// herd doesn't need more; a client that sends more has to wait.
    /// </summary>
    const int MostNews = 500;

    /// <summary>A live client sends a ping every few seconds, but none while it loads a scene.</summary>
    internal static readonly TimeSpan LongestSilence = TimeSpan.FromMinutes(1);

    /// <summary>
    /// How long a connection may stay without a login. Clients log in as soon as they are connected, and disconnect when told that their
    /// account has logged in elsewhere.
    /// </summary>
    static readonly TimeSpan LongestVisit = TimeSpan.FromSeconds(30);

    readonly Game _game;
    readonly MrvnChannel _channel;
    readonly Pace _news = new();
    long _guestSince;
    long _lastHeard;

    public Session(Game game, MrvnChannel channel)
    {
        (_game, _channel, Id) = (game, channel, game.NewId());
        _guestSince = _lastHeard = game.Clock.GetTimestamp();
        _channel.Send(new S2C_MrvnConnected { protocolVersion = MrvnProtocol.Version, sessionId = Id });
    }

    public long Id { get; }
    public IPAddress? From { get; init; }
    public Account? Account { get; set; }
    public Hero? Hero { get; set; }
    public bool IsClosed { get; private set; }

    public void Send(ReadOnlyMemory<byte> frame) => _channel.Send(frame);

    public void Service()
    {
        var turn = _game.Clock.GetTimestamp();
        for (var handled = 0; !IsClosed && _news.Allows(0, _game.Clock.GetUtcNow()) && TryHandleNext();)
            if (++handled == MessagesPerStep || _game.Clock.GetElapsedTime(turn) >= LongestTurn)
            {
                // The rest is handled as soon as the others have had their turn.
                _game.Wake();
                break;
            }
        if (
            _channel.Error != null
            || _game.Clock.GetElapsedTime(_lastHeard) > LongestSilence
            || Account == null && _game.Clock.GetElapsedTime(_guestSince) > LongestVisit
        )
            Close();
    }

    public void Close()
    {
        if (IsClosed)
            return;
        IsClosed = true;
        _game.Try("Logout", Leave);
        if (Account?.Session == this)
            Account.Session = null;
        _channel.Dispose();
    }

    /// <summary>
    /// The account continues on another connection. This one stays open without a login, because a client that is cut off at once never
    /// learns why.
    /// </summary>
    public void LogOut()
    {
        Leave();
        (Account, _guestSince) = (null, _game.Clock.GetTimestamp());
    }

    /// <summary>Takes the hero out of the game, as part of the running rule.</summary>
    public void Leave()
    {
        if (Hero is not { } hero)
            return;
        try
        {
            foreach (var feature in _game.Features)
                feature.Logout(hero);
        }
        finally
        {
            hero.EndMoments();
            (hero.Session, Hero) = (null, null);
        }
    }

    bool TryHandleNext()
    {
        try
        {
            if (!_channel.TryReceive(out _, out var message))
                return false;
            _lastHeard = _game.Clock.GetTimestamp();
            if (message is C2S_MrvnPing ping)
                _channel.Send(new S2C_MrvnPong { time = ping.time });
            else if (message is C2S_MrvnCommand { operationCode: (int)OperationRequestCode.Event } news)
                Handle((ClientEventName)news.commandName, news.body);
            else if (message is C2S_MrvnCommand command)
                Answer(command);
        }
        catch (Exception fault) when (fault is not OutOfMemoryException)
        {
            _game.LogRefusal($"Session {Id}: a message was dropped: {fault.Message}");
        }
        return true;
    }

    void Handle(ClientEventName name, byte[] body)
    {
        _news.Allows(1.0 / MostNews, _game.Clock.GetUtcNow(), double.MaxValue);
        // After a reconnection a client still sends events for the place that its hero has left. They aren't worth a log line.
        if (_game.RuleOf(name) is { } rule && (Hero != null || !rule.IsForHeroes))
            _game.Try(rule.Name, () => rule.Run(rule.ActorIn(this), rule.Read(body)));
    }

    void Answer(C2S_MrvnCommand command)
    {
        var name = (ClientCommandName)command.commandName;
        try
        {
            var rule = _game.RuleOf(name) ?? throw new Refusal(Refusal.NoRule);
            _game.Hear(name);
            _game.Run(() => FrameOf(command, 0, rule.Run(rule.ActorIn(this), rule.Read(command.body))), Send);
        }
        catch (Refusal refusal)
        {
            _game.LogRefusal($"{name} {refusal.Message}{(refusal.Code == Refusal.NoRule ? ": it has no rule yet" : "")}");
            Send(FrameOf(command, refusal.Code, null));
        }
        catch (Exception fault)
        {
            _game.LogFault($"{name}", fault);
            Send(FrameOf(command, Refusal.Fault, null));
        }
    }

    /// <summary>An answer without a body of its own carries the default one, which the client can always read.</summary>
    static ReadOnlyMemory<byte> FrameOf(C2S_MrvnCommand command, int returnCode, object? result)
    {
        var body = result as ResponseBody;
        if (body == null && Bodies.ResponseOf(((ClientCommandName)command.commandName).ToString()) is { } type)
            body = (result ?? new object()).CopyTo((ResponseBody)Activator.CreateInstance(type)!);
        return MrvnFrame.Encode(new S2C_MrvnCommand
        {
            operationCode = command.operationCode,
            packetId = command.packetId,
            commandName = command.commandName,
            returnCode = returnCode,
            body = body == null ? [] : body.Written(),
        });
    }
}
