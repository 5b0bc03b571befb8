namespace Mrvn;

/// <summary>Where a hero walks. Each walk has a new one.</summary>
/// <param name="StopRange">How near he goes.</param>
/// <param name="StopRangeOnFoot">How near he goes if he isn't riding, where that differs.</param>
/// <param name="Target">Whom or what the player has sent him to.</param>
public sealed record CsWalk(Vector3 Position, float StopRange, float? StopRangeOnFoot = null, Node? Target = null)
{
    /// <summary>How far inside a person's range a hero on foot stops to talk.</summary>
    const float c_flInsideNpcRange = 1.5f;

    /// <summary>To talk. On foot, the hero walks up closer to people.</summary>
    public static CsWalk ToNpc(Vector3 vtPos, float flTalkRange, float flStopRange, Node? trNpc = null) =>
        new(vtPos, flStopRange, flTalkRange - c_flInsideNpcRange, trNpc);

    public float GetStopRange(bool bOnFoot) => bOnFoot && StopRangeOnFoot is { } flOnFoot ? flOnFoot : StopRange;
}
