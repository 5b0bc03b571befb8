/*
 * Pins down the binary message format byte by byte, then sends messages between two channels over
 * a loopback socket. The encoding tests compare MrvnFrame's output with hex text, and the decoding
 * tests feed it short or damaged input. The socket tests poll both ends through Next, which relies
 * on a channel reporting its Error only once the received messages have been taken.
 */
using System.Buffers;
using System.Net;
using System.Net.Sockets;
using ClientCommon.Wire;
using Mrvn.Net;
using Server;
using Tests.Boot;

namespace Mrvn.Tests;

public class FrameTests
{
    /// <summary>
    /// A frame is a 16-bit length, a 16-bit opcode, a member count and the members, with numbers in
    /// little-endian order. The length leaves out its own two bytes: the ping has 2 for the opcode,
    /// 1 for the count and 8 for the time, which makes 11, or 0b00. Spaces in the hex are only for
    /// reading.
    /// </summary>
    public static TheoryData<object, string> Examples => new()
    {
        { C2S_MrvnCommand.Create(0, 0, 4, [], []), "1b007d2e050000000000000000000000000400000000000000 00000000" },
        { C2S_MrvnCommand.Create(1, 0, 3, [0xab, 0xcd], []), "1d007d2e05010000000000000000000000030000000200 0000abcd00000000" },
        { C2S_MrvnPing.Create(1_700_000_000_000), "0b00812e010068e5cf8b010000" },
        { new S2C_MrvnEvent { operationCode = 1, eventName = 7, extras = [MrvnParam.Create(9, [1]), MrvnParam.Create(8, [])] },
            "2600 7f2e 04 01000000 07000000 00000000 02000000 02 09000000 01000000 01 02 08000000 00000000" },
    };

    [Theory, MemberData(nameof(Examples))]
    public void Each_message_is_encoded_as_expected(object message, string hex) =>
        Assert.Equal(hex.Replace(" ", ""), Convert.ToHexStringLower(MrvnFrame.Encode(message).Span));

    [Fact]
    public void Members_that_were_not_sent_keep_their_default_values()
    {
        // The leading 04 says that four members follow, so decoding stops after returnCode
        // (ffffffff is -1), and body and extras must come out empty rather than null.
        var response = Assert.IsType<S2C_MrvnCommand>(Decode(Opcode.S2C_MrvnCommand, "04 00000000 0500000000000000 04000000 ffffffff"));
        Assert.Equal(
            (5, 4, -1, 0, 0),
            (response.packetId, response.commandName, response.returnCode, response.body.Length, response.extras.Count)
        );
    }

    /// <summary>
    /// The rows are, in order: a count of 7 where six members are known, a null body, null extras,
    /// a null element, a null body inside an element, a length beyond the data, and a null message.
    /// An empty expected text matches whatever the exception says, so those rows only demand that
    /// decoding throws.
    /// </summary>
    [Theory]
    [InlineData(Opcode.S2C_MrvnCommand, "07 00000000 0500000000000000 04000000 ffffffff 00000000 00000000 00", "")]
    [InlineData(Opcode.S2C_MrvnEvent, "04 01000000 07000000 ffffffff 00000000", "Null message field: S2C_MrvnEvent.body")]
    [InlineData(Opcode.S2C_MrvnEvent, "04 01000000 07000000 00000000 ffffffff", "Null message field: S2C_MrvnEvent.extras")]
    [InlineData(Opcode.S2C_MrvnEvent, "04 01000000 07000000 00000000 01000000 ff", "Null message element: S2C_MrvnEvent.extras")]
    [InlineData(Opcode.S2C_MrvnEvent, "04 01000000 07000000 00000000 01000000 02 00000000 ffffffff", "Null message field: MrvnParam.body")]
    [InlineData(Opcode.S2C_MrvnEvent, "04 01000000 07000000 ffffff7f", "")]
    [InlineData(Opcode.S2C_MrvnPong, "ff", "")]
    public void A_damaged_message_is_refused(ushort opcode, string hex, string expected) =>
        Assert.Contains(expected, Assert.ThrowsAny<Exception>(() => Decode(opcode, hex)).Message);

    static object Decode(ushort opcode, string hex) =>
        MrvnFrame.DecodeFromServer(opcode, new ReadOnlySequence<byte>(Convert.FromHexString(hex.Replace(" ", ""))));

    [Fact]
    public void The_largest_message_fills_its_frame_and_a_larger_one_fails()
    {
        // Besides its body this event takes 17 bytes: 1 for the count and four 4-byte numbers.
        // Together with the opcode it reaches 65535, the highest value of the 16-bit length, so
        // one more byte must throw instead of wrapping around.
        var fits = new S2C_MrvnEvent { body = new byte[MrvnFrame.MaxMessage - 17] };
        Assert.Equal([0xff, 0xff], MrvnFrame.Encode(fits)[..2].ToArray());
        Assert.Throws<InvalidDataException>(() => MrvnFrame.Encode(new S2C_MrvnEvent { body = new byte[fits.body.Length + 1] }));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Messages_cross_a_real_socket_in_order_and_its_closing_is_reported(bool isEncrypted)
    {
        using var folder = new TempFolder();
        using var certificate = new Certificate(folder);
        var key = new ServerKey();
        if (isEncrypted)
            key.ReadFrom($"https://{certificate.Key}@localhost");
        // Port 0 lets the system pick a free port, which is read back for the client's address.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var name = new DnsEndPoint("localhost", ((IPEndPoint)listener.LocalEndpoint).Port);
        using var client = new MrvnChannel(
            SocketPipe.ConnectWhenFound(() => CsNetSession.Find(name), key.GreetingFor(name.Host)),
            MrvnSide.Client
        );
        // Sent before the server has accepted the connection, so the channel must hold the message
        // until it can go out.
        client.Send(C2S_MrvnPing.Create(1));
        var accepted = new SocketPipe(await listener.AcceptSocketAsync(), greet: isEncrypted ? certificate.Greet : null);
        using var server = new MrvnChannel(accepted, MrvnSide.Server);
        Assert.Equal(1, Assert.IsType<C2S_MrvnPing>(await Next(server)).time);

        var big = new byte[10_000];
        for (var i = 0; i < 200; i++)
            server.Send(new S2C_MrvnEvent { eventName = i, body = big });
        // Disposing straight after queuing 2,000,000 bytes checks that closing still delivers what
        // was sent earlier.
        server.Dispose();
        for (var i = 0; i < 200; i++)
            Assert.Equal(i, Assert.IsType<S2C_MrvnEvent>(await Next(client)).eventName);
        Assert.Null(await Next(client));
        Assert.Equal(MrvnChannel.ClosedByPeer, client.Error);
    }

    [Fact]
    public async Task A_failed_connection_reports_the_reason()
    {
        // Relies on nothing listening on port 1 of this machine.
        using var client = new MrvnChannel(SocketPipe.Connect(new(IPAddress.Loopback, 1)), MrvnSide.Client);
        Assert.Null(await Next(client));
        Assert.Equal((int)SocketError.ConnectionRefused, client.Error);
    }

    static async Task<object?> Next(MrvnChannel channel)
    {
        // Waits without a time limit until a message or an error arrives; null means that the
        // channel has ended.
        while (channel.Error == null)
        {
            if (channel.TryReceive(out _, out var message))
                return message;
            await Task.Delay(1);
        }
        return null;
    }
}
