namespace Mrvn;

/// <summary>How a run went. A kind fills the sections that it has; the others stay hidden.</summary>
public sealed record CsDungeonResult(bool IsClear)
{
    /// <summary>The word above it all; "Done!" if a kind has no better one.</summary>
    public string? Title { get; init; }
    public string Detail { get; init; } = "";

    /// <summary>Numbers and what they count.</summary>
    public IReadOnlyList<(string Name, string Value)> Lines { get; init; } = [];
    public IReadOnlyList<CsDungeonReward> Rewards { get; init; } = [];

    /// <summary>Nobody expects a reward for it.</summary>
    public bool IsUnpaid { get; init; }
    public IReadOnlyList<CsDungeonPerson> People { get; init; } = [];

    /// <summary>Once there may be more experience, for gems.</summary>
    public CsMoreExp? MoreExp { get; init; }

    /// <summary>Stars of what was fought.</summary>
    public int Grade { get; init; }

    /// <summary>A kind without a last monster or a show that would announce it.</summary>
    public bool IsAtOnce { get; init; }

    /// <summary>Leads on instead of home; without an action there is no such way.</summary>
    public Action? Next { get; init; }
    public bool IsNextOpen { get; init; }

    /// <summary>What the countdown says, with {0}; as a rule that the hero goes back to the road.</summary>
    public string? Countdown { get; init; }
}

/// <summary>Prices of twice and of three times the experience.</summary>
public sealed record CsMoreExp(int Twice, int Thrice, Action<int> Buy);

/// <summary>Somebody in a result: place, points and the invitation are shown where there are some.</summary>
public sealed record CsDungeonPerson(string Name, int JobId, int Rank = 0, int? Points = null, bool IsFriend = false, Action? Invite = null);
