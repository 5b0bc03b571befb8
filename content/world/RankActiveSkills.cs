/*
 * Builds the tables for two castable rank skills from one small array, where a skill's position
 * fixes its id, its text keys and the state it lays on its hero. State rows and their strength per
 * level are added first, then the skills that name those states, and last the upgrade prices,
 * which are made by reading the skill table back and so must come after it.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>Skills of a rank that a hero casts: one gives back much health and needs a long rest, the other little and often.</summary>
    [Feature]
    void OpenRankSkills()
    {
        const int Levels = 5, OnHimself = 2, FirstState = 201;
        (int Rank, float Pause, int Health, int More)[] skills = [(1, 120, 15, 3), (3, 45, 7, 1)];

        _data.abnormalStates += [.. skills.Select((_, i) => new WPDAbnormalState { abnormalStateId = FirstState + i, nameKey = $"RANKCAST_NAME_{i + 1}", descriptionKey = $"RANKCAST_DESC_{i + 1}" })];
        // The strength grows in a straight line from level 1: the first skill starts at 100 * 15 =
        // 1500 and reaches 100 * (15 + 3 * 4) = 2700 at level 5.
        _data.abnormalStateRankSkillLevels += [.. from i in Enumerable.Range(0, skills.Length) from level in Enumerable.Range(1, Levels) let skill = skills[i] select new WPDAbnormalStateRankSkillLevel
        {
            abnormalStateId = FirstState + i, skillLevel = level, value1 = 100 * (skill.Health + skill.More * (level - 1)),
        }];
        _data.rankActiveSkills += [.. skills.Select((skill, i) => new WPDRankActiveSkill
        {
            skillId = i + 1, requiredRankNo = skill.Rank, nameKey = $"RANKCAST_NAME_{i + 1}", descriptionKey = $"RANKCAST_DESC_{i + 1}", imageName = $"ico_rank_active_{i + 1}",
            type = OnHimself, coolTime = skill.Pause, abnormalStateId = FirstState + i, sortNo = i + 1,
        })];
        _data.rankActiveSkillLevels += [.. from skill in _data.rankActiveSkills from level in Enumerable.Range(1, Levels) select new WPDRankActiveSkillLevel
        {
            skillId = skill.skillId, level = level, effectDescriptionKey = $"RANKCAST_EFFECT_{skill.skillId}{level}",
            nextLevelUpRequiredGold = 400L * level, nextLevelUpRequiredItemId = Ids.Item.SkillPage, nextLevelUpRequiredItemCount = 2 * level,
        }];
    }
}
