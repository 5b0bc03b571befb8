using System.IO.Pipelines;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;

namespace ClientCommon.Wire;

/// <summary>
/// A TCP connection as two pipes. The socket is served by other threads, which stop reading while megabytes are waiting for the game.
/// The connection is encrypted if both ends pass a greeting, which is their part of the TLS handshake.
/// </summary>
public sealed class SocketPipe : IDuplexPipe, IDisposable
{
    static readonly PipeOptions s_options = new(
        pauseWriterThreshold: 4 << 20,
        resumeWriterThreshold: 2 << 20,
        useSynchronizationContext: false
    );
    static readonly TimeSpan s_timeToSendTheRest = TimeSpan.FromSeconds(2);

    readonly Pipe _received = new(s_options), _toSend = new(s_options);
    readonly CancellationTokenSource _end = new();
    readonly Action _arrived;
    volatile bool _isConnected;
    volatile int _error;

    SocketPipe(Func<CancellationToken, Task<Socket>> open, Func<SslStream, CancellationToken, Task> greet, Action arrived)
    {
        _arrived = arrived;
        _ = Task.Run(() => RunAsync(open, greet));
    }

    /// <summary>
    /// For a socket accepted by a listener. <paramref name="arrived"/> is called on any thread whenever there is something to take.
    /// </summary>
    public SocketPipe(Socket accepted, Action arrived = null, Func<SslStream, CancellationToken, Task> greet = null)
        : this(_ => Task.FromResult(accepted), greet, arrived) { }

    /// <summary>Returns at once. What is sent in the meantime goes out once the connection is established.</summary>
    public static SocketPipe Connect(IPEndPoint peer) => ConnectWhenFound(() => Task.FromResult(peer));

    /// <summary>The same for a peer whose address is still being looked up.</summary>
    public static SocketPipe ConnectWhenFound(
        Func<Task<IPEndPoint>> find,
        Func<SslStream, CancellationToken, Task> greet = null
    ) => new(async cancel =>
    {
        var peer = await find().WaitAsync(cancel);
        var socket = new Socket(peer.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            await socket.ConnectAsync(peer, cancel);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }, greet, null);

    // If the peer vanishes silently, for example because a cable was pulled, the connection ends within half a minute.
    static void NoticeSilence(Socket socket)
    {
        socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, 10);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, 5);
        const int tcp = 6, userTimeout = 18;
        if (OperatingSystem.IsLinux())
            socket.SetRawSocketOption(tcp, userTimeout, BitConverter.GetBytes(30_000));
    }

    public PipeReader Input => _received.Reader;
    public PipeWriter Output => _toSend.Writer;

    /// <summary>The code of the socket error that ended the connection; 0 if the peer closed it.</summary>
    public int Error => _error;

    async Task RunAsync(Func<CancellationToken, Task<Socket>> open, Func<SslStream, CancellationToken, Task> greet)
    {
        try
        {
            using var socket = await open(_end.Token);
            socket.NoDelay = true;
            NoticeSilence(socket);
            using Stream line = greet == null ? new NetworkStream(socket) : new SslStream(new NetworkStream(socket));
            if (line is SslStream encrypted)
                await greet(encrypted, _end.Token);
            _isConnected = true;
            var receiving = ReceiveAsync(line);
            await SendAsync(line);
            // Closing the socket with unread input could discard the last messages before the peer has read them.
            socket.Shutdown(SocketShutdown.Send);
            await receiving;
        }
        catch (Exception failure)
        {
            Keep(failure);
        }
        EndInput();
    }

    async Task SendAsync(Stream line)
    {
        while (true)
        {
            var read = await _toSend.Reader.ReadAsync(_end.Token);
            foreach (var part in read.Buffer)
                await line.WriteAsync(part, _end.Token);
            _toSend.Reader.AdvanceTo(read.Buffer.End);
            if (read.IsCompleted)
                return;
        }
    }

    async Task ReceiveAsync(Stream line)
    {
        try
        {
            while (await line.ReadAsync(_received.Writer.GetMemory(4096), _end.Token) is > 0 and var count)
            {
                _received.Writer.Advance(count);
                var flush = _received.Writer.FlushAsync();
                _arrived?.Invoke();
                await flush;
            }
        }
        catch (Exception failure)
        {
            Keep(failure);
        }
        EndInput();
    }

    void EndInput()
    {
        _received.Writer.Complete();
        _arrived?.Invoke();
    }

    // The first failure is the cause, later ones are its consequences.
    void Keep(Exception failure)
    {
        if (_error == 0 && failure.GetBaseException() is SocketException known)
            _error = (int)known.SocketErrorCode;
    }

    /// <summary>Called when the user has completed both pipes. Whatever is left to send gets a short while.</summary>
    public void Dispose()
    {
        if (_isConnected)
            _end.CancelAfter(s_timeToSendTheRest);
        else
            _end.Cancel();
    }
}
