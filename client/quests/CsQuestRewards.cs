using WebCommon;

namespace Mrvn;

/// <summary>The amounts that a quest can bring; the talk has a row for each, with its name.</summary>
public enum EnQuestReward { Exp, Gold, ExploitPoint, GuildMoralPoint, GuildBuildingPoint, GuildFund }

/// <summary>What a quest brings.</summary>
public sealed record CsQuestRewards(params IReadOnlyList<(EnQuestReward Kind, long Amount)> Amounts)
{
    /// <summary>It depends on what the hero will do.</summary>
    public const long Unknown = -1;

    /// <summary>Without experience where the hero has nothing left to learn.</summary>
    public IReadOnlyList<(EnQuestReward Kind, long Amount)> Amounts { get; init => field = Given(value); } = Given(Amounts);

    static IReadOnlyList<(EnQuestReward Kind, long Amount)> Given(IReadOnlyList<(EnQuestReward Kind, long Amount)> amounts) =>
        CsGameData.Instance.MyHeroInfo is { CanLearn: false } ? [.. amounts.Where(reward => reward.Kind != EnQuestReward.Exp)] : amounts;

    /// <summary>Gear, mounts, cards and items.</summary>
    public IReadOnlyList<CsMainQuestReward> Things { get; init; } = [];

    /// <summary>So many of an item, as a thing.</summary>
    public static CsMainQuestReward Item(CsItemReward? csItemReward) =>
        new(new WPDMainQuestReward { type = (int)EnMainQuestRewardType.Item, itemRewardId = csItemReward?.ItemRewardId ?? 0 });
}
