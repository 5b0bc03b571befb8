using WebCommon;

namespace Mrvn;

/// <summary>The amounts that a quest can award; the conversation shows a named row for each.</summary>
public enum EnQuestReward { Exp, Gold, ExploitPoint, GuildMoralPoint, GuildBuildingPoint, GuildFund }

/// <summary>The rewards of a quest.</summary>
public sealed record CsQuestRewards(params IReadOnlyList<(EnQuestReward Kind, long Amount)> Amounts)
{
    /// <summary>The amount depends on how the hero does.</summary>
    public const long Unknown = -1;

    /// <summary>Leaves out experience if the hero can't gain any more.</summary>
    public IReadOnlyList<(EnQuestReward Kind, long Amount)> Amounts { get; init => field = Given(value); } = Given(Amounts);

    static IReadOnlyList<(EnQuestReward Kind, long Amount)> Given(IReadOnlyList<(EnQuestReward Kind, long Amount)> amounts) =>
        CsGameData.Instance.MyHeroInfo is { CanLearn: false } ? [.. amounts.Where(reward => reward.Kind != EnQuestReward.Exp)] : amounts;

    /// <summary>Gear, mounts, cards and items. Leaves out rows that name nothing, because most quests may go without an item.</summary>
    public IReadOnlyList<CsMainQuestReward> Things { get; init => field = [.. value.Where(Exists)]; } = [];

    static bool Exists(CsMainQuestReward reward) => (EnMainQuestRewardType)reward.Type switch
    {
        EnMainQuestRewardType.MainGear => reward.MainGear != null,
        EnMainQuestRewardType.SubGear => reward.SubGear != null,
        EnMainQuestRewardType.Item => reward.Item != null,
        EnMainQuestRewardType.Mount => reward.Mount != null,
        EnMainQuestRewardType.CreatureCard => reward.CreatureCard != null,
        _ => false,
    };

    /// <summary>An item with its count, in the same form.</summary>
    public static CsMainQuestReward Item(CsItemReward? csItemReward) =>
        new(new WPDMainQuestReward { type = (int)EnMainQuestRewardType.Item, itemRewardId = csItemReward?.ItemRewardId ?? 0 });
}
