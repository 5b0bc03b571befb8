/*
 * Presents the payload of a protected container as a plain, seekable, read-only stream. The
 * constructor checks the header and takes the salt, the key and the payload's length from it and
 * the configuration. After that, each read goes through Read(Span), which places the inner stream,
 * reads, and decrypts in the caller's buffer. Positions count from the start of the payload, not
 * of the file. Calls must not overlap, because they share _position and the inner stream's
 * position.
 */
namespace Mrvn;

/// <summary>Reads the bundle in a protected container, in any order, without holding it in memory.</summary>
public sealed class AssetCryptoStream : Stream
{
    readonly Stream _inner;
    readonly uint _salt;
    readonly uint[] _key;
    readonly long _payloadLength;
    readonly long _payloadStart = AssetCryptoTransform.HeaderSize;
    long _position;
    bool _disposed;

    /// <param name="inner">The container from its first byte. It is closed together with this stream.</param>
    public AssetCryptoStream(Stream inner)
    {
        // If the constructor throws, the inner stream stays open and is still the caller's to
        // close.
        ArgumentNullException.ThrowIfNull(inner);
        if (!inner.CanRead || !inner.CanSeek)
            throw new ArgumentException("加密资源流必须可读可 Seek", nameof(inner));
        var header = new byte[AssetCryptoTransform.HeaderSize];
        // This reads from the current position but later reads use absolute ones, so the container
        // must begin at position 0.
        if (inner.ReadAtLeast(header, header.Length, throwOnEndOfStream: false) < header.Length)
            throw new InvalidDataException("加密资源文件过短，无法读取容器头");
        // The file may be longer than header and payload; the rest is ignored. A missing key also
        // fails here, before GetDerivedKey is asked for it.
        if (!AssetCryptoTransform.ValidateHeader(header, 0, header.Length, requireExactLength: false))
            throw new InvalidDataException("资源容器头校验失败（可能被篡改或算法/密钥不匹配）");
        (_inner, _salt, _key) = (inner, AssetCryptoTransform.GetSalt(header, 0), AssetCryptoConfig.GetDerivedKey());
        _payloadLength = AssetCryptoTransform.GetPayloadLength(header, 0);
        if (inner.Length < _payloadStart + _payloadLength)
            throw new InvalidDataException("资源容器正文长度超出文件范围");
    }

    public override bool CanRead => !_disposed;
    public override bool CanSeek => !_disposed;
    public override bool CanWrite => false; // packed bundles are read-only

    public override long Length
    {
        get
        {
            ThrowIfDisposed();
            return _payloadLength;
        }
    }

    public override long Position
    {
        get
        {
            ThrowIfDisposed();
            return _position;
        }
        set
        {
            ThrowIfDisposed();
            ArgumentOutOfRangeException.ThrowIfNegative(value);
            _position = value;
        }
    }

    void ThrowIfDisposed() => ObjectDisposedException.ThrowIf(_disposed, this);

    public override int Read(byte[] buffer, int offset, int count)
    {
        ThrowIfDisposed();
        ValidateBufferArguments(buffer, offset, count);
        return Read(buffer.AsSpan(offset, count));
    }

    public override int Read(Span<byte> buffer)
    {
        ThrowIfDisposed();
        // With a payload of 100 bytes, a position of 90 and a buffer of 32, 10 bytes are wanted.
        // At position 120 the difference is negative and becomes 0, which means the end.
        var nWanted = (int)Math.Min(buffer.Length, Math.Max(0, _payloadLength - _position));
        if (nWanted == 0)
            return 0;
        _inner.Position = _payloadStart + _position;
        var nRead = _inner.ReadAtLeast(buffer[..nWanted], nWanted, throwOnEndOfStream: false);
        // The key byte depends on the payload position, so this must come before _position moves
        // on. If the file ended early, only the bytes really read are decrypted.
        AssetCryptoTransform.Apply(buffer[..nRead], _key, _salt, _position);
        _position += nRead;
        return nRead;
    }

    public override int ReadByte()
    {
        Span<byte> one = [0];
        return Read(one) == 0 ? -1 : one[0];
    }

    public override Task<int> ReadAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken) =>
        ReadAsync(buffer.AsMemory(offset, count), cancellationToken).AsTask();

    /// <summary>
    /// The work is done before this returns. Errors are still handed over in the task, as callers
    /// of an async method expect.
    /// </summary>
    public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
    {
        if (cancellationToken.IsCancellationRequested)
            return ValueTask.FromCanceled<int>(cancellationToken);
        try { return new(Read(buffer.Span)); }
        catch (Exception e) { return ValueTask.FromException<int>(e); }
    }

    public override long Seek(long offset, SeekOrigin origin)
    {
        ThrowIfDisposed();
        // The switch binds tighter than the plus, so it picks the base to which offset is added. A
        // target past the end is allowed, and reads there return 0.
        var lTarget = offset + origin switch
        {
            SeekOrigin.Begin => 0,
            SeekOrigin.Current => _position,
            SeekOrigin.End => _payloadLength,
            _ => throw new ArgumentOutOfRangeException(nameof(origin)),
        };
        return _position = lTarget >= 0 ? lTarget : throw new IOException("Seek 到负位置");
    }

    public override void Flush() { } // nothing is ever written
    public override void SetLength(long value) => throw new NotSupportedException("加密资源流只读");
    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException("加密资源流只读");

    protected override void Dispose(bool disposing)
    {
        // The inner stream is closed only by the first explicit call, so disposing twice does no
        // harm.
        if (!_disposed && disposing)
            _inner.Dispose();
        _disposed = true;
        base.Dispose(disposing);
    }
}
