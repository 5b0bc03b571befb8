using WebCommon;

namespace Mrvn;

/// <summary>A quest in progress, as boards and lists show it.</summary>
/// <param name="Param">Which quest of its kind; 0 for kinds with one quest at a time.</param>
/// <param name="Target">What to do next, in one line.</param>
public sealed record CsQuestEntry(int Param, string Title, string Target)
{
    /// <summary>What the board shows instead of the target until the player has tapped the quest there.</summary>
    public string? Invitation { get; init; }

    /// <summary>Its name in the quest list, if the board's title says something else.</summary>
    public string? Name { get; init; }

    /// <summary>The goal on the quest page, if that isn't the next step.</summary>
    public string? Goal { get; init; }

    /// <summary>What the quest page tells about it.</summary>
    public string Description { get; init; } = "";

    /// <summary>Everything is done, and an NPC awaits the hero's return.</summary>
    public bool Done { get; init; }

    /// <summary>Completed: the board shows it before the others.</summary>
    public bool ComesFirst { get; init; }

    /// <summary>False before the hero has begun it: then only its own page shows it.</summary>
    public bool IsOnBoard { get; init; } = true;

    /// <summary>Seconds left; null without a time limit.</summary>
    public float? Time { get; init; }

    public bool CanAbandon { get; init; }

    public CsQuestRewards Rewards { get; init; } = new();
}
