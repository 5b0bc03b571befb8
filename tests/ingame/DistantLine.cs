using System.Buffers;
using System.IO.Pipelines;
using ClientCommon.Wire;

namespace Tests.Ingame;

/// <summary>A connection on which everything arrives some frames later, in the same order, as if the server were far away.</summary>
sealed class DistantLine
{
    readonly Way _up, _down;

    public DistantLine()
    {
        (Client, var near) = MemoryPipe.CreatePair();
        (var far, Server) = MemoryPipe.CreatePair();
        (_up, _down) = (new(near.Input, far.Output), new(far.Input, near.Output));
    }

    public MemoryPipe Client { get; }
    public MemoryPipe Server { get; }

    /// <summary>Both are called once per frame.</summary>
    /// <param name="frames">how long a message is on its way</param>
    /// <param name="burst">after how many frames messages are delivered together</param>
    public void CarryUp(int frames, int burst) => _up.Carry(frames, burst);
    public void CarryDown(int frames, int burst) => _down.Carry(frames, burst);

    sealed class Way(PipeReader from, PipeWriter to)
    {
        readonly Queue<(int Frame, byte[]? Bytes)> _sent = [];
        int _frame;
        bool _isClosed;

        public void Carry(int frames, int burst)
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
            if (_frame % burst != 0)
                return;
            for (; _sent.TryPeek(out var first) && _frame - first.Frame >= frames; _sent.Dequeue())
                if (first.Bytes == null)
                    to.Complete();
                else
                    to.WriteAsync(first.Bytes).GetAwaiter().GetResult();
        }
    }
}
