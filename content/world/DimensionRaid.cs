/*
 * Fills the dimension raid quest: its general data, three steps that each lead to another NPC, and
 * rewards for every hero level up to LastLevel.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>A few tasks in foreign lands.</summary>
sealed partial class WorldBuilder
{
    void DimensionRaid()
    {
        _data.dimensionRaidQuest = new()
        {
            contentKey = "RAID_STORY",
            requiredHeroLevel = RaidLevel,
            questNpcId = Ids.Npc.Roan,
            limitCount = 1,
            targetInteractionDuration = 4,
            startDialogueKey = "RAID_ASK",
            completionDialogueKey = "RAID_THANKS",
            completionTextKey = "RAID_DONE",
        };
        // The NPCs are FirstFire and the two ids after it, so these three must stay consecutive.
        // The title is shared, while each step has its own goal text.
        _data.dimensionRaidQuestSteps += [.. Enumerable.Range(1, 3).Select(step => new WPDDimensionRaidQuestStep
        {
            step = step,
            targetTitleKey = "RAID_TITLE",
            targetContentKey = $"RAID_GOAL_{step}",
            targetNpcId = Ids.Npc.FirstFire + step - 1,
            targetInteractionTextKey = "RAID_WORK",
        })];
        // Only the experience depends on the level; merit and the supply box are the same for
        // everyone.
        _data.dimensionRaidQuestRewards += [.. Enumerable.Range(1, LastLevel).Select(level => new WPDDimensionRaidQuestReward
        {
            level = level,
            expRewardId = Exp(Worth(level, 6)),
            exploitPointRewardId = Merit(100),
            itemRewardId = Reward(Ids.Item.SupplyBox, 1),
        })];
    }
}
