namespace SampleWorld;

/// <summary>The items that gifts, chests and the more distant features need.</summary>
public static class Treats
{
    public const int TackBox = 402;
}
