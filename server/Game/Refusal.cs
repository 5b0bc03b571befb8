using ClientCommon;

namespace Server;

/// <summary>Thrown when a command is refused. The code tells the client why.</summary>
public sealed class Refusal(int code) : Exception($"refused with {code}")
{
    /// <summary>Reasons shared by all commands. Those of a single command start at 101.</summary>
    public const int NoRule = 1, NotAllowed = 2, Unreadable = 3, Fault = 4;

    public int Code => code;
}
