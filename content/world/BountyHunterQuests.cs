/*
 * Turns a short list of monsters and counts into bounty quests and adds the experience for each
 * grade and level. A listed monster serves as a key: its herd in Wildlife.Herds gives the place,
 * and its entry in _data.monsters gives the level. The monsters must therefore be registered
 * before OpenBountyHunterQuests runs.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Bounties, for a quiet day.</summary>
sealed partial class WorldBuilder
{
    /// <summary>The value of a bounty or a daily quest of each grade, in minutes of hunting.</summary>
    static readonly double[] s_gradeMinutes = [4, 5, 6, 8, 10];

    [Feature]
    void OpenBountyHunterQuests()
    {
        (int Monster, int Count)[] wanted =
        [
            (Ids.Monster.GreyBoar, 8),
            (Ids.Monster.MossHulk, 10),
            (Ids.Monster.RubyScarab, 10),
            (Ids.Monster.SandHulk, 12),
            (Ids.Monster.StairCrab, 12),
            (Ids.Monster.BarkHulk, 12),
            (Ids.Monster.IceHulk, 12),
        ];
        // First throws if no herd has the monster, and takes the earliest if several do. Quest ids
        // and text keys follow the position in the list, from 1 to 7.
        _data.bountyHunterQuests +=
        [
            .. wanted.Select((bounty, i) => Bounty(i + 1, Wildlife.Herds.First(herd => herd.MonsterId == bounty.Monster), bounty.Count)),
        ];
        // Grades start at 1 but the array at 0: grade 1 is worth 4 minutes and grade 5 is worth
        // 10. A sixth grade would need a sixth entry in s_gradeMinutes.
        _data.bountyHunterQuestRewards +=
        [
            .. from grade in Enumerable.Range(1, 5)
            from level in Enumerable.Range(1, LastLevel)
            select new WPDBountyHunterQuestReward
        {
            questItemGrade = grade, level = level, expRewardId = Exp(Worth(level, s_gradeMinutes[grade - 1])),
        }];
        (_data.gameConfig.bountyHunterQuestRequiredHeroLevel, _data.gameConfig.bountyHunterQuestMaxCount) = (10, 5);
        // Reads the level back from the config, so it has to come after the assignment above.
        OpenContent(2001, _data.gameConfig.bountyHunterQuestRequiredHeroLevel);
    }

    /// <summary>
    /// The quest record gets a minimum level and an area, not the monster's id.
    /// </summary>
    WPDBountyHunterQuest Bounty(int id, Herd herd, int count) => new()
    {
        questId = id,
        titleKey = $"BOUNTY_NAME_{id}",
        contentKey = $"BOUNTY_TEXT_{id}",
        targetTitleKey = $"BOUNTY_NAME_{id}",
        targetContentKey = "BOUNTY_COUNT",
        descriptionKey = $"BOUNTY_TEXT_{id}",
        targetMonsterMinLevel = _data.monsters.First(monster => monster.monsterId == herd.MonsterId).level,
        targetCount = count,
        targetContinentId = herd.ContinentId,
        targetXPosition = herd.Center.X,
        targetYPosition = herd.Center.Y,
        targetZPosition = herd.Center.Z,
        targetRadius = herd.Radius,
        guideImageName = "frm_guide_npc01",
        guideTitleKey = $"BOUNTY_NAME_{id}",
        startGuideContentKey = $"BOUNTY_TEXT_{id}",
        completionGuideContentKey = "BOUNTY_THANKS",
    };
}
