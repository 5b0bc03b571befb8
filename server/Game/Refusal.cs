using ClientCommon;

namespace Server;

/// <summary>A command that is not carried out. The code tells the client why.</summary>
public sealed class Refusal(int code) : Exception($"refused with {code}")
{
    /// <summary>General reasons. Those of single commands begin at 101.</summary>
    public const int NoRule = 1, NotAllowed = 2, Unreadable = 3, Fault = 4;

    public int Code => code;
}
