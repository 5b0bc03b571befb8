namespace Mrvn;

/// <summary>The result of a run. A kind fills in the sections it has; the others stay hidden.</summary>
public sealed record CsDungeonResult(bool IsClear)
{
    /// <summary>The heading, or "Done!" if a kind has no better one.</summary>
    public string? Title { get; init; }
    public string Detail { get; init; } = "";

    /// <summary>Captions and values.</summary>
    public IReadOnlyList<(string Name, string Value)> Lines { get; init; } = [];
    public IReadOnlyList<CsDungeonReward> Rewards { get; init; } = [];

    /// <summary>Clearing it gives no rewards, so their section is hidden.</summary>
    public bool IsUnpaid { get; init; }
    public IReadOnlyList<CsDungeonPerson> People { get; init; } = [];

    /// <summary>Additional experience that can be bought once, for gems.</summary>
    public CsMoreExp? MoreExp { get; init; }

    /// <summary>The star rating of the creature that was fought.</summary>
    public int Grade { get; init; }

    /// <summary>Shown immediately, for kinds without a last monster or a staged end.</summary>
    public bool IsAtOnce { get; init; }

    /// <summary>Continues instead of going home; without an action there is no such option.</summary>
    public Action? Next { get; init; }
    public bool IsNextOpen { get; init; }

    /// <summary>The text of the countdown, with {0} for the seconds. By default, it says that the hero returns to the continent.</summary>
    public string? Countdown { get; init; }
}

/// <summary>The prices of doubling and tripling the experience.</summary>
public sealed record CsMoreExp(int Twice, int Thrice, Action<int> Buy);

/// <summary>A hero in a result. Rank, points and invitation are only shown if there are any.</summary>
public sealed record CsDungeonPerson(
    string Name,
    int JobId,
    int Rank = 0,
    int? Points = null,
    bool IsFriend = false,
    Action? Invite = null
);
