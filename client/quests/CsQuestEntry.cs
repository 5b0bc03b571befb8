using WebCommon;

namespace Mrvn;

/// <summary>A quest that the hero is on, as boards and lists show it.</summary>
/// <param name="Param">Which of its kind; 0 for kinds with one quest at a time.</param>
/// <param name="Target">What to do next, in a line.</param>
public sealed record CsQuestEntry(int Param, string Title, string Target)
{
    /// <summary>What the board says instead of the target until the player has tapped the quest there.</summary>
    public string? Invitation { get; init; }

    /// <summary>What it is about.</summary>
    public string Description { get; init; } = "";

    /// <summary>All is done, somebody waits for the news.</summary>
    public bool Done { get; init; }

    /// <summary>Seconds that are left; null without a limit.</summary>
    public float? Time { get; init; }

    public bool CanAbandon { get; init; }

    /// <summary>Nobody has asked the hero for it; the player may be busy with something else.</summary>
    public bool CameByItself { get; init; }

    public CsQuestRewards Rewards { get; init; } = new();
}
