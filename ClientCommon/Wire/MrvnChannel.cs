using System.Buffers;
using System.IO.Pipelines;

namespace ClientCommon.Wire;

/// <summary>Which end of the connection this is: it decides what may come in.</summary>
public enum MrvnSide { Client, Server }

/// <summary>
/// One end of a connection, for the thread that runs the game: sending never waits, and what has arrived is taken one
/// message at a time. Below it lies a socket (<see cref="SocketPipe"/>) or, in tests, memory (<see cref="MemoryPipe"/>).
/// </summary>
public sealed class MrvnChannel(IDuplexPipe pipe, MrvnSide side) : IDisposable
{
    /// <summary>Error codes beside those of the socket.</summary>
    public const int ClosedByPeer = 0, NoFrames = -1, PeerReadsNothing = -2;

    bool _disposed;

    /// <summary>Why the connection is over; null while it lives. It is known once all that arrived before has been taken.</summary>
    public int? Error { get; private set; }

    /// <summary>Fails when the message does not fit a frame. After the end of the connection it does nothing.</summary>
    public void Send(object message) => Send(MrvnFrame.Encode(message));

    /// <summary>Sends a frame that was encoded before.</summary>
    public void Send(ReadOnlyMemory<byte> frame)
    {
        if (_disposed || Error != null)
            return;
        pipe.Output.Write(frame.Span);
        // The pipe asks to wait only when megabytes lie in it.
        if (!pipe.Output.FlushAsync().IsCompleted)
            Error = PeerReadsNothing;
    }

    /// <summary>
    /// Takes the next message. False: nothing more is there. An opcode that the other side never sends gives no message.
    /// A message that cannot be decoded is an exception; the next call goes on behind it.
    /// </summary>
    public bool TryReceive(out ushort opcode, out object message)
    {
        (opcode, message) = (0, null);
        if (_disposed || Error != null || !pipe.Input.TryRead(out var read))
            return false;
        var rest = read.Buffer;
        var seen = rest.End;
        try
        {
            if (!TryCut(ref rest, read.IsCompleted, out opcode, out var bytes))
                return false;
            seen = rest.Start;
            message = side == MrvnSide.Client ? MrvnFrame.DecodeFromServer(opcode, bytes) : MrvnFrame.DecodeFromClient(opcode, bytes);
            return true;
        }
        finally
        {
            pipe.Input.AdvanceTo(rest.Start, seen);
        }
    }

    bool TryCut(ref ReadOnlySequence<byte> rest, bool isLast, out ushort opcode, out ReadOnlySequence<byte> bytes)
    {
        if (MrvnFrame.TryCut(ref rest, out opcode, out bytes, out var isBroken))
            return true;
        Error = isBroken ? NoFrames : isLast ? (pipe as SocketPipe)?.Error ?? ClosedByPeer : null;
        return false;
    }

    /// <summary>What was sent before still goes out.</summary>
    public void Dispose()
    {
        if (_disposed)
            return;
        _disposed = true;
        pipe.Input.Complete();
        pipe.Output.Complete();
        (pipe as IDisposable)?.Dispose();
    }
}
