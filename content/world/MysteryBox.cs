/*
 * Fills the box quest and its rewards by grade from s_finds, where the position in that array plus
 * 1 is the grade, and gets the reward ids from Merit and Exp.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Boxes to search through in neighbouring nations.</summary>
sealed partial class WorldBuilder
{
    void MysteryBox()
    {
        _data.mysteryBoxQuest = new()
        {
            targetTitleKey = "BOX_TITLE",
            targetContentKey = "BOX_GOAL",
            requiredHeroLevel = AbroadLevel,
            questNpcId = Ids.Npc.Bertil,
            targetNpcId = Ids.Npc.Boxes,
            limitCount = 3,
            interactionDuration = 4,
            descriptionKey = "BOX_STORY",
            startDialogueKey = "BOX_ASK",
            completionDialogueKey = "BOX_THANKS",
            completionTextKey = "BOX_DONE",
        };
        _data.mysteryBoxGrades +=
        [
            .. s_finds.Select((find, i) => new WPDMysteryBoxGrade { grade = i + 1, exploitPointRewardId = Merit(find.Merit) }),
        ];
        // Pairs each grade with each level up to LastLevel. Grade 3 comes from index 2, so its
        // experience is worth 4 minutes at the given level.
        _data.mysteryBoxQuestRewards +=
        [
            .. from find in s_finds.Index()
            from level in Enumerable.Range(1, LastLevel)
            select new WPDMysteryBoxQuestReward
        {
            grade = find.Index + 1, level = level, expRewardId = Exp(Worth(level, find.Item.Minutes)),
        }];
    }
}
