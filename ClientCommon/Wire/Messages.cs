using MemoryPack;

namespace ClientCommon.Wire;

// The messages on the connection, with their fields in wire order. If a message arrives with fewer members,
// the others keep their initial values, so body and extras are never absent.

/// <summary>A command (operation 0) or a client event (operation 1).</summary>
[MemoryPackable]
public partial class C2S_MrvnCommand
{
    public int operationCode;
    public long packetId;
    public int commandName;
    [SuppressDefaultInitialization] public byte[] body = [];
    [SuppressDefaultInitialization] public List<MrvnParam> extras = [];

    public static C2S_MrvnCommand Create(
        int operationCode,
        long packetId,
        int commandName,
        ReadOnlySpan<byte> body,
        List<MrvnParam> extras
    ) =>
        new() { operationCode = operationCode, packetId = packetId, commandName = commandName, body = body.ToArray(), extras = extras };

    [MemoryPackOnDeserialized]
    void Check() => Present.Check(nameof(C2S_MrvnCommand), body, extras);
}

/// <summary>The answer to a command.</summary>
[MemoryPackable]
public partial class S2C_MrvnCommand
{
    public int operationCode;
    public long packetId;
    public int commandName;
    public int returnCode;
    [SuppressDefaultInitialization] public byte[] body = [];
    [SuppressDefaultInitialization] public List<MrvnParam> extras = [];

    [MemoryPackOnDeserialized]
    void Check() => Present.Check(nameof(S2C_MrvnCommand), body, extras);
}

/// <summary>An event that the server sends on its own initiative.</summary>
[MemoryPackable]
public partial class S2C_MrvnEvent
{
    public int operationCode;
    public int eventName;
    [SuppressDefaultInitialization] public byte[] body = [];
    [SuppressDefaultInitialization] public List<MrvnParam> extras = [];

    [MemoryPackOnDeserialized]
    void Check() => Present.Check(nameof(S2C_MrvnEvent), body, extras);
}

/// <summary>The first message on every connection.</summary>
[MemoryPackable]
public partial class S2C_MrvnConnected
{
    public int protocolVersion;
    public long sessionId;
}

/// <summary>The sender's clock, in milliseconds since 1970.</summary>
[MemoryPackable]
public partial class C2S_MrvnPing
{
    public long time;

    public static C2S_MrvnPing Create(long time) => new() { time = time };
}

/// <summary>Returns the time from the ping.</summary>
[MemoryPackable]
public partial class S2C_MrvnPong
{
    public long time;
}

/// <summary>An additional parameter of a message.</summary>
[MemoryPackable]
public partial class MrvnParam
{
    public int code;
    [SuppressDefaultInitialization] public byte[] body = [];

    public static MrvnParam Create(int code, ReadOnlySpan<byte> body) => new() { code = code, body = body.ToArray() };

    [MemoryPackOnDeserialized]
    void Check() => Present.Check(nameof(MrvnParam), body);
}

static class Present
{
    public static void Check(string message, byte[] body)
    {
        if (body == null)
            throw new InvalidDataException($"Null message field: {message}.body");
    }

    public static void Check(string message, byte[] body, List<MrvnParam> extras)
    {
        Check(message, body);
        if (extras == null)
            throw new InvalidDataException($"Null message field: {message}.extras");
        if (extras.Contains(null))
            throw new InvalidDataException($"Null message element: {message}.extras");
    }
}
