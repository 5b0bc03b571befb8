/*
 * Stands in for the game server by replacing the bootstrap's Connect function. When the client
 * connects, a pair of in-memory pipes is made: one end goes back to the client, the other carries
 * the peer's channel. The test then sends typed messages or raw bytes and collects the client's
 * with Take. Channel and the pipe are null until the client has connected, and a new connection
 * replaces both.
 */
using System.Buffers;
using System.Net;
using ClientCommon;
using ClientCommon.Wire;
using Mrvn.Net;

namespace Mrvn.Tests;

/// <summary>
/// The server's end of the session, in the same process: the test scripts every message. It replaces the socket of the current app.
/// </summary>
sealed class ScriptedPeer
{
    readonly List<object> _received = [];
    MemoryPipe _pipe = null!;

    public ScriptedPeer() => App.Single<MrvnNetBootstrap>().Connect = endPoint =>
    {
        (EndPoint, (var client, _pipe)) = (endPoint, MemoryPipe.CreatePair());
        Channel = new(_pipe, MrvnSide.Server);
        return client;
    };

    public EndPoint? EndPoint { get; private set; }
    public MrvnChannel Channel { get; private set; } = null!;

    public void Greet(int version = MrvnProtocol.Version) =>
        Channel.Send(new S2C_MrvnConnected { protocolVersion = version, sessionId = 77 });

    public void Answer(ClientCommandName name, int nReturnCode, params byte[] body) =>
        Channel.Send(new S2C_MrvnCommand { commandName = (int)name, returnCode = nReturnCode, body = body });

    public void Tell(ServerEventName name, params byte[] body) =>
        Channel.Send(new S2C_MrvnEvent { operationCode = 1, eventName = (int)name, body = body });

    public void SendRaw(string hex)
    {
        // Writes past the channel, so a test can send bytes that no message would produce; spaces
        // in the hex are just for reading.
        _pipe.Output.Write(Convert.FromHexString(hex.Replace(" ", "")));
        // An unfinished flush means the pipe holds too much unread data, and waiting here could
        // block the test.
        if (!_pipe.Output.FlushAsync().IsCompleted) throw new InvalidOperationException("the pipe is full");
    }

    /// <summary>Everything received since the last call.</summary>
    public List<object> Take()
    {
        _received.Clear();
        while (Channel.TryReceive(out _, out var message))
            _received.Add(message);
        // Returns a copy, because the next call clears the list.
        return [.. _received];
    }
}
