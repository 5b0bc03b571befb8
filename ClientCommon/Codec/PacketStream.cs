/*
 * Keeps one message in a byte array, with a single position for reading and writing. Put and Write
 * get their room from Add, which ends the message after the new bytes; Take and Read move over
 * bytes that are already there. A stream for writing rents its array from the shared pool,
 * replaces it when it is full and gives it back in Dispose. The spans handed out point into the
 * current array, so they mustn't be used after it has grown or after Dispose.
 */
using System.Buffers;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace ClientCommon;

/// <summary>
/// A message in memory. <see cref="BinReader"/> and <see cref="BinWriter"/> access its bytes directly, without a stream call for every
/// value.
/// </summary>
public sealed class PacketStream : Stream
{
    const int FirstSize = 1024;

    readonly bool _rented;
    byte[] _data;
    int _at, _length;

    /// <summary>An empty message, for writing.</summary>
    public PacketStream() => (_data, _rented) = (ArrayPool<byte>.Shared.Rent(FirstSize), true);

    /// <summary>A received message, for reading.</summary>
    public PacketStream(byte[] data) => (_data, _length) = (data, data.Length);

    /// <summary>The bytes that haven't been read yet.</summary>
    public ReadOnlySpan<byte> Rest => _data.AsSpan(_at, _length - _at);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ReadOnlySpan<byte> Take(int count)
    {
        // As uint, a negative count becomes huge, so one comparison rejects it too: with 3 bytes
        // left, both 4 and -1 throw.
        if ((uint)count > (uint)(_length - _at))
            throw new EndOfStreamException();
        var next = _data.AsSpan(_at, count);
        _at += count;
        return next;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Put<T>(T value) where T : unmanaged => MemoryMarshal.Write(Add(Unsafe.SizeOf<T>()), in value);

    /// <summary>Makes room for the next bytes, which the caller fills in. The message then ends after them.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Span<byte> Add(int count)
    {
        if (count > _data.Length - _at)
            Grow(count);
        var room = _data.AsSpan(_at, count);
        // Adding after a step back cuts off the rest: 2 bytes added at position 4 of 10 leave a
        // length of 6.
        _length = _at += count;
        return room;
    }

    void Grow(int count)
    {
        if (!_rented)
            throw new NotSupportedException();
        // Doubling keeps copying rare, and the sum covers one large request: 5000 bytes at
        // position 1000 of 1024 ask for 6000.
        var larger = ArrayPool<byte>.Shared.Rent(Math.Max(_at + count, 2 * _data.Length));
        // Bytes after the position needn't move, because Add ends the message after the new ones.
        _data.AsSpan(0, _at).CopyTo(larger);
        ArrayPool<byte>.Shared.Return(_data);
        _data = larger;
    }

    public ReadOnlySpan<byte> Written => _data.AsSpan(0, _length);

    public byte[] ToArray()
    {
        var all = GC.AllocateUninitializedArray<byte>(_length);
        Written.CopyTo(all);
        return all;
    }

    protected override void Dispose(bool disposing)
    {
        // The first call leaves an empty array, so a second one can't return the same array to the
        // pool twice.
        if (_rented && _data.Length > 0)
            ArrayPool<byte>.Shared.Return(_data);
        (_data, _at, _length) = ([], 0, 0);
    }

    public override bool CanRead => true;
    public override bool CanSeek => true;
    public override bool CanWrite => _rented;
    public override long Length => _length;
    public override long Position
    {
        get => _at;
        set => _at = value >= 0 && value <= _length ? (int)value : throw new ArgumentOutOfRangeException(nameof(value));
    }

    public override int Read(Span<byte> buffer)
    {
        // Asking for no more than is left gives 0 at the end, as callers of a Stream expect, where
        // Take would throw.
        var next = Take(Math.Min(buffer.Length, Rest.Length));
        next.CopyTo(buffer);
        return next.Length;
    }

    public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));
    public override void Write(ReadOnlySpan<byte> buffer) => buffer.CopyTo(Add(buffer.Length));
    public override void Write(byte[] buffer, int offset, int count) => Write(buffer.AsSpan(offset, count));
    public override long Seek(long offset, SeekOrigin origin) =>
        Position =
            offset
            + (
                origin == SeekOrigin.Begin ? 0
                : origin == SeekOrigin.End ? _length
                : _at
            );
    public override void SetLength(long value) => throw new NotSupportedException();
    public override void Flush() { }
}
