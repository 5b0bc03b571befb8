/*
 * Writes the letter quest and its rewards. The position of an entry in s_finds becomes the
 * letter's grade, which links the merit rows to the experience rows.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Letters to look for in a neighbouring nation.</summary>
sealed partial class WorldBuilder
{
    void SecretLetter()
    {
        _data.secretLetterQuest = new()
        {
            targetTitleKey = "LETTERS_TITLE",
            targetContentKey = "LETTERS_GOAL",
            requiredHeroLevel = LetterLevel,
            questNpcId = Ids.Npc.Ansel,
            targetNpcId = Ids.Npc.Postman,
            limitCount = 3,
            interactionDuration = 4,
            descriptionKey = "LETTERS_STORY",
            startDialogueKey = "LETTERS_ASK",
            completionDialogueKey = "LETTERS_THANKS",
            completionTextKey = "LETTERS_DONE",
        };
        _data.secretLetterGrades +=
        [
            .. s_finds.Select((find, i) => new WPDSecretLetterGrade { grade = i + 1, exploitPointRewardId = Merit(find.Merit) }),
        ];
        // Crosses the grades with hero levels 1 to LastLevel. Index() counts from 0, so the 1
        // added here keeps the grades equal to those above; the experience depends on both the
        // level and the find's minutes.
        _data.secretLetterQuestRewards +=
        [
            .. from find in s_finds.Index()
            from level in Enumerable.Range(1, LastLevel)
            select new WPDSecretLetterQuestReward
        {
            grade = find.Index + 1, level = level, expRewardId = Exp(Worth(level, find.Item.Minutes)),
        }];
    }
}
