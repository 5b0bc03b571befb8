using System.Buffers;
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using MemoryPack;

namespace ClientCommon.Wire;

public static class MrvnProtocol
{
    public const int Version = 1;
    public const int DefaultPort = 4530;
}

/// <summary>The number of each message. An extra parameter never gets a frame of its own.</summary>
public static class Opcode
{
    public const ushort C2S_MrvnCommand = 11901;
    public const ushort S2C_MrvnCommand = 11902;
    public const ushort S2C_MrvnEvent = 11903;
    public const ushort S2C_MrvnConnected = 11904;
    public const ushort C2S_MrvnPing = 11905;
    public const ushort S2C_MrvnPong = 11906;
    public const ushort MrvnParam = 11907;
}

/// <summary>
/// A message on the byte stream: the length of the rest, the opcode (both 16 bits, little-endian), and the message itself.
/// </summary>
public static class MrvnFrame
{
    const int LengthSize = sizeof(ushort);
    const int OpcodeSize = sizeof(ushort);
    public const int MaxMessage = ushort.MaxValue - OpcodeSize;

    /// <summary>Encodes a whole frame. A message for many receivers is only encoded once.</summary>
    public static ReadOnlyMemory<byte> Encode(object message) => message switch
    {
        C2S_MrvnCommand m => Encode(Opcode.C2S_MrvnCommand, m),
        S2C_MrvnCommand m => Encode(Opcode.S2C_MrvnCommand, m),
        S2C_MrvnEvent m => Encode(Opcode.S2C_MrvnEvent, m),
        S2C_MrvnConnected m => Encode(Opcode.S2C_MrvnConnected, m),
        C2S_MrvnPing m => Encode(Opcode.C2S_MrvnPing, m),
        S2C_MrvnPong m => Encode(Opcode.S2C_MrvnPong, m),
        _ => throw new NotSupportedException($"[Qulmar] 未知的发送消息类型: {message.GetType().FullName}"),
    };

    static ReadOnlyMemory<byte> Encode<T>(ushort opcode, T message)
    {
        var frame = new ArrayBufferWriter<byte>(64);
        var head = frame.GetSpan(LengthSize + OpcodeSize);
        BinaryPrimitives.WriteUInt16LittleEndian(head[LengthSize..], opcode);
        frame.Advance(LengthSize + OpcodeSize);
        MemoryPackSerializer.Serialize(frame, message);

        var length = frame.WrittenCount - LengthSize;
        if (length > ushort.MaxValue)
            throw new InvalidDataException($"{typeof(T).Name} takes {length - OpcodeSize} bytes, a frame holds {MaxMessage}.");
        // The writer may have moved to a larger array, so the length goes into the final one.
        MemoryMarshal.TryGetArray(frame.WrittenMemory, out var written);
        BinaryPrimitives.WriteUInt16LittleEndian(written, (ushort)length);
        return frame.WrittenMemory;
    }

    /// <summary>
    /// Cuts the next frame off the input. Returns false if it hasn't arrived completely, or if it is broken because it is too short for an
    /// opcode. Nothing after a broken frame can be trusted.
    /// </summary>
    public static bool TryCut(ref ReadOnlySequence<byte> input, out ushort opcode, out ReadOnlySequence<byte> message, out bool isBroken)
    {
        (opcode, message, isBroken) = (0, default, false);
        var reader = new SequenceReader<byte>(input);
        if (!TryRead(ref reader, out var length))
            return false;
        isBroken = length < OpcodeSize;
        if (isBroken || reader.Remaining < length)
            return false;
        TryRead(ref reader, out opcode);
        message = input.Slice(reader.Position, length - OpcodeSize);
        input = input.Slice(message.End);
        return true;
    }

    static bool TryRead(ref SequenceReader<byte> reader, out ushort value)
    {
        var there = reader.TryReadLittleEndian(out short bits);
        value = (ushort)bits;
        return there;
    }

    /// <summary>Decodes a message for the client; null for an opcode that no server sends.</summary>
    public static object DecodeFromServer(ushort opcode, in ReadOnlySequence<byte> message) => opcode switch
    {
        Opcode.S2C_MrvnCommand => Decode<S2C_MrvnCommand>(message),
        Opcode.S2C_MrvnEvent => Decode<S2C_MrvnEvent>(message),
        Opcode.S2C_MrvnConnected => Decode<S2C_MrvnConnected>(message),
        Opcode.S2C_MrvnPong => Decode<S2C_MrvnPong>(message),
        _ => null,
    };

    /// <summary>Decodes a message for the server; null for an opcode that no client sends.</summary>
    public static object DecodeFromClient(ushort opcode, in ReadOnlySequence<byte> message) => opcode switch
    {
        Opcode.C2S_MrvnCommand => Decode<C2S_MrvnCommand>(message),
        Opcode.C2S_MrvnPing => Decode<C2S_MrvnPing>(message),
        _ => null,
    };

    static T Decode<T>(in ReadOnlySequence<byte> message) where T : class =>
        MemoryPackSerializer.Deserialize<T>(message) ?? throw new InvalidDataException($"Null message: {typeof(T).Name}");
}
