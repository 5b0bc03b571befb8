/*
 * Writes the tables of the shouting quest into _data: one quest row, three steps in TallowCross
 * and a reward row for each hero level. The steps pay items one by one, while experience and merit
 * come from the reward rows.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>A dare: shouting in foreign lands.</summary>
sealed partial class WorldBuilder
{
    void TrueHero()
    {
        _data.trueHeroQuest = new()
        {
            nameKey = "TRUEHERO_NAME",
            descriptionKey = "TRUEHERO_STORY",
            targetTitleKey = "TRUEHERO_TITLE",
            targetContentKey = "TRUEHERO_WAIT",
            requiredHeroLevel = TrueHeroLevel,
            questNpcId = Ids.Npc.Elske,
            startDialogueKey = "TRUEHERO_ASK",
            completionDialogueKey = "TRUEHERO_THANKS",
            completionTextKey = "TRUEHERO_DONE",
            targetObjectTemplateName = "",
            targetObjectInteractionDuration = 3,
            targetObjectInteractionMaxRange = 4,
            targetObjectScale = 1,
            targetObjectHeight = 1,
            targetObjectRadius = 1,
            targetObjectInteractionTextKey = "TRUEHERO_WORK",
            chattingMessageKey = "TRUEHERO_SHOUT",
        };
        (Spot At, int Item, int Count)[] places =
        [
            (new(0, 1, -9), Ids.Item.GoldPouch, 1),
            (new(0, 1, 18), Ids.Item.GoldPouch, 2),
            (new(-6, 1, 49), Ids.Item.DiaPouch, 1),
        ];
        // Step numbers and text keys both come from the position in the array, counted from 1, so
        // moving a place also moves its text: the third place is step 3 with TRUEHERO_GOAL_3. The
        // waiting time of 30 is the same for the three steps; only place and item reward differ.
        _data.trueHeroQuestSteps += [.. places.Select((place, i) => new WPDTrueHeroQuestStep
        {
            stepNo = i + 1,
            targetContentKey = $"TRUEHERO_GOAL_{i + 1}",
            targetContinentId = Ids.Continent.TallowCross,
            targetObjectXPosition = place.At.X,
            targetObjectYPosition = place.At.Y,
            targetObjectZPosition = place.At.Z,
            objectiveWaitingTime = 30, itemRewardId = Reward(place.Item, place.Count),
        })];
        // Experience is worked out from the hero's level, but the 150 merit is the same from level
        // 1 to LastLevel.
        _data.trueHeroQuestRewards +=
        [
            .. Enumerable
                .Range(1, LastLevel)
                .Select(level => new WPDTrueHeroQuestReward
                {
                    level = level,
                    expRewardId = Exp(Worth(level, 8)),
                    exploitPointRewardId = Merit(150),
                }),
        ];
    }
}
