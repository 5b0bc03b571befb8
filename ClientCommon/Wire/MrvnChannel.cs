using System.Buffers;
using System.IO.Pipelines;

namespace ClientCommon.Wire;

/// <summary>Which end of the connection this is. It decides which messages may arrive.</summary>
public enum MrvnSide { Client, Server }

/// <summary>
/// One end of a connection, for use by the game's thread: sending never blocks, and received messages are taken one at a time. Underneath
/// is a socket (<see cref="SocketPipe"/>) or, in tests, memory (<see cref="MemoryPipe"/>).
/// </summary>
public sealed class MrvnChannel(IDuplexPipe pipe, MrvnSide side) : IDisposable
{
    /// <summary>Error codes in addition to those of the socket.</summary>
    public const int ClosedByPeer = 0, NoFrames = -1, PeerReadsNothing = -2;

    bool _disposed;

    /// <summary>
    /// Why the connection has ended, or null while it is alive. Only set after everything that arrived before has been taken.
    /// </summary>
    public int? Error { get; private set; }

    /// <summary>Throws if the message doesn't fit into a frame. Does nothing after the connection has ended.</summary>
    public void Send(object message) => Send(MrvnFrame.Encode(message));

    /// <summary>Sends a frame that has already been encoded.</summary>
    public void Send(ReadOnlyMemory<byte> frame)
    {
        if (_disposed || Error != null)
            return;
        pipe.Output.Write(frame.Span);
        // The pipe only asks to wait if megabytes are queued in it.
        if (!pipe.Output.FlushAsync().IsCompleted)
            Error = PeerReadsNothing;
    }

    /// <summary>
    /// Takes the next message, or returns false if there is none. An opcode that the other side never sends gives a null message. A message
    /// that can't be decoded throws; the next call continues after it.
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

    /// <summary>Closes the connection. What was already sent still goes out.</summary>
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
