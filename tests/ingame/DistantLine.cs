using System.Buffers;
using System.IO.Pipelines;
using ClientCommon.Wire;

namespace Tests.Ingame;

/// <summary>A connection on which everything arrives some frames later, in the same order, as if the server were far away.</summary>
sealed class DistantLine
{
    /// <summary>A bad line holds messages back and delivers them together, every so many frames.</summary>
    public static readonly int Burst = int.TryParse(Environment.GetEnvironmentVariable("BURST"), out var frames) ? frames : 1;

    readonly Way _up, _down;

    public DistantLine()
    {
        (Client, var near) = MemoryPipe.CreatePair();
        (var far, Server) = MemoryPipe.CreatePair();
        (_up, _down) = (new(near.Input, far.Output), new(far.Input, near.Output));
    }

    public MemoryPipe Client { get; }
    public MemoryPipe Server { get; }

    /// <summary>Both are called once per frame, with the frames that a message is on its way.</summary>
    public void CarryUp(int frames) => _up.Carry(frames);
    public void CarryDown(int frames) => _down.Carry(frames);

    sealed class Way(PipeReader from, PipeWriter to)
    {
        readonly Queue<(int Frame, byte[]? Bytes)> _sent = [];
        int _frame;
        bool _isClosed;

        public void Carry(int frames)
        {
            _frame++;
            if (!_isClosed && from.TryRead(out var read))
            {
                if (!read.Buffer.IsEmpty)
                    _sent.Enqueue((_frame, read.Buffer.ToArray()));
                from.AdvanceTo(read.Buffer.End);
                if (_isClosed = read.IsCompleted)
                    _sent.Enqueue((_frame, null));
            }
            if (_frame % Burst != 0)
                return;
            for (; _sent.TryPeek(out var first) && _frame - first.Frame >= frames; _sent.Dequeue())
                if (first.Bytes == null)
                    to.Complete();
                else
                    to.WriteAsync(first.Bytes).GetAwaiter().GetResult();
        }
    }
}
