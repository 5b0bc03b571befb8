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

/// <summary>A talk that ends with the player's answer.</summary>
/// <param name="Accept">What happens when the player agrees.</param>
public sealed record CsQuestTalk(IReadOnlyList<StDialog> Lines, CsQuestRewards Rewards, Action Accept)
{
    public required string Title { get; init; }

    /// <summary>The quest is handed in: there is nothing to refuse.</summary>
    public bool Done { get; init; }
}

/// <summary>The amounts that a quest can bring; the talk has a row for each, with its name.</summary>
public enum EnQuestReward { Exp, Gold, ExploitPoint, GuildMoralPoint, GuildBuildingPoint, GuildFund }

/// <summary>What a quest brings.</summary>
public sealed record CsQuestRewards(params IReadOnlyList<(EnQuestReward Kind, long Amount)> Amounts)
{
    /// <summary>It depends on what the hero will do.</summary>
    public const long Unknown = -1;

    /// <summary>Gear, mounts, cards and items.</summary>
    public IReadOnlyList<CsMainQuestReward> Things { get; init; } = [];

    /// <summary>So many of an item, as a thing.</summary>
    public static CsMainQuestReward Item(CsItemReward csItemReward) =>
        new(new WPDMainQuestReward { type = (int)EnMainQuestRewardType.Item, itemRewardId = csItemReward.ItemRewardId });
}
