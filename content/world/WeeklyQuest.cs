/*
 * Builds the weekly quest: its main row, the rewards by round and level, the prizes for all ten
 * rounds, and the missions. WeeklyQuest writes the main row first because the reward rows read
 * their round count and factor from it. Round then adds one mission at a time, with GoalOf
 * supplying the place.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>What rounds of the weekly quest ask for and cost.</summary>
public static class WeeklyQuestFacts
{
    public const int Level = 17;

    /// <summary>Finishes a round of the weekly quest at once.</summary>
    public const int Ticket = 3691;
}

/// <summary>The ten rounds of the week.</summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// These go into the mission's type field, and Round also picks the goal text by them.
    /// </summary>
    const int RoundWalk = 1, RoundHunt = 2, RoundTouch = 3;

    [Feature]
    void WeeklyQuest()
    {
        Item(WeeklyQuestFacts.Ticket, 36, grade: 4, price: 30);
        _data.weeklyQuest = new()
        {
            titleKey = "WEEKLY_TITLE",
            roundCount = 10,
            requiredHeroLevel = WeeklyQuestFacts.Level,
            roundRefreshRequiredGold = 500,
            roundImmediateCompletionRequiredItemId = WeeklyQuestFacts.Ticket,
            tenRoundCompletionRequiredVipLevel = 1,
            tenRoundCompletionRewardFactor = 1.5f,
        };
        // One row for each pair of round and level. Only a round that divides by 10 gets the
        // factor of 1.5, so with ten rounds that is the last. The cast cuts off fractions: a worth
        // of 101 would become 151, not 151.5.
        _data.weeklyQuestRoundRewards +=
        [
            .. from round in Enumerable.Range(1, _data.weeklyQuest.roundCount)
            from level in Enumerable.Range(1, LastLevel)
            let factor = round % 10 == 0 ? _data.weeklyQuest.tenRoundCompletionRewardFactor : 1
            select new WPDWeeklyQuestRoundReward
        {
            roundNo = round,
            level = level,
            expRewardId = Exp((long)(Worth(level, 6) * factor)),
            goldRewardId = Gold((long)(Purse(level, 5) * factor)),
        }];
        (int Item, int Count)[] prizes = [(Ids.Item.WeaponBox, 1), (Ids.Item.DiaPouch, 3), (WeeklyQuestFacts.Ticket, 2)];
        // The ticket is also a prize, so finishing the ten rounds gives back two of what skips
        // one.
        _data.weeklyQuestTenRoundRewards +=
        [
            .. prizes.Select(
                (prize, i) => new WPDWeeklyQuestTenRoundReward { rewardNo = i + 1, itemRewardId = Reward(prize.Item, prize.Count) }
            ),
        ];

        // The ids must differ, since they name the mission and pick its texts: id 1 reads
        // WEEKLY_NAME_1 and WEEKLY_TEXT_1.
        Round(1, RoundWalk, npc: Ids.Npc.Maud);
        Round(2, RoundWalk, npc: Ids.Npc.Teodric);
        Round(3, RoundWalk, npc: Ids.Npc.Nell);
        Round(4, RoundHunt, monster: Ids.Monster.WreckHulk, count: 8);
        Round(5, RoundHunt, monster: Ids.Monster.LeafBoar, count: 14);
        Round(6, RoundHunt, monster: Ids.Monster.BarkHulk, count: 10);
        Round(7, RoundTouch, thing: Ids.Object.PathLamp, count: 4);
        Round(8, RoundTouch, thing: Ids.Object.Mushroom, count: 3);
        Round(9, RoundTouch, thing: Ids.Object.Herb, count: 5);
    }

    /// <summary>
    /// Callers name just one of npc, monster and thing, the one that fits the type; the others stay
    /// 0 and are stored as such. A walk leaves count at 1.
    /// </summary>
    void Round(int id, int type, int npc = 0, int monster = 0, int thing = 0, int count = 1)
    {
        // The place isn't given by the caller but found from the target.
        var (continent, target, radius) = GoalOf(npc, monster, thing);
        // Missions are open to the whole range of levels; the quest's own required level is what
        // holds heroes back. A walk has a goal text of its own, while hunts and gathering share
        // one each.
        _data.weeklyQuestMissions += [new()
        {
            missionId = id,
            minHeroLevel = 1,
            maxHeroLevel = LastLevel,
            titleKey = $"WEEKLY_NAME_{id}",
            targetTitleKey = "WEEKLY_ROUND",
            type = type,
            targetContentKey = type switch
            {
                RoundWalk => $"WEEKLY_GOAL_{id}",
                RoundHunt => "ERRAND_HUNT",
                _ => "ERRAND_GATHER",
            },
            targetDescriptionKey = $"WEEKLY_TEXT_{id}",
            targetContinentId = continent,
            targetXPosition = target.X,
            targetYPosition = target.Y,
            targetZPosition = target.Z,
            targetRadius = radius,
            targetMonsterId = monster,
            targetContinentObjectId = thing,
            targetCount = count,
        }];
    }
}
