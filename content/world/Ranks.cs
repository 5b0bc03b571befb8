/*
 * Fills the tables for rank skills and for the level ranking's rewards. Short tuple arrays hold
 * the design numbers, and a row's position in them becomes its skill id. Later tables are made by
 * reading earlier ones in _data back, so the order of the statements matters: skills come before
 * their levels, and levels before the attribute values worked out from them.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>The permanent bonuses of the ranks, and the rewards for places in the level ranking.</summary>
    [Feature]
    void Ranks()
    {
        _data.gameConfig.rankOpenRequiredMainQuestNo = 11;
        // The ranges join without gap or overlap (1, 2 to 3, 4 to 10, 11 to 50), so a place up to
        // 50 matches exactly one row. Keep that when a limit moves: lowRanking is the larger
        // number.
        _data.levelRankingRewards +=
        [
            new()
            {
                highRanking = 1,
                lowRanking = 1,
                itemRewardId = Reward(Ids.Item.DiaPouch, 5),
            },
            new()
            {
                highRanking = 2,
                lowRanking = 3,
                itemRewardId = Reward(Ids.Item.DiaPouch, 3),
            },
            new()
            {
                highRanking = 4,
                lowRanking = 10,
                itemRewardId = Reward(Ids.Item.SupplyBox, 2),
            },
            new()
            {
                highRanking = 11,
                lowRanking = 50,
                itemRewardId = Reward(Ids.Item.SupplyBox, 1),
            },
        ];

        (int Attr, int Amount)[] lessons = [(Ids.Attr.MaxHp, 60), (Ids.Attr.Attack, 4), (Ids.Attr.PhysicalDefense, 4)];
        // The position also sets the rank that opens the skill: the second lesson, Attack, becomes
        // skill 2 and needs rank 2.
        _data.rankPassiveSkills += [.. lessons.Select((_, i) => new WPDRankPassiveSkill
        {
            skillId = i + 1,
            requiredRankNo = i + 1,
            nameKey = $"RANKSKILL_NAME_{i + 1}",
            descriptionKey = $"RANKSKILL_DESC_{i + 1}",
            imageName = $"ico_rank_passive_{i + 1}",
            sortNo = i + 1,
        })];
        _data.rankPassiveSkillAttrs +=
        [
            .. lessons.Select((lesson, i) => new WPDRankPassiveSkillAttr { skillId = i + 1, attrId = lesson.Attr }),
        ];
        // Pairs the skills added above with levels 1 to 10, which gives 30 rows here. The price
        // rises evenly, from 300 gold and 5 spirit stones at level 1 to 3000 and 50 at level 10.
        _data.rankPassiveSkillLevels +=
        [
            .. from skill in _data.rankPassiveSkills
            from level in Enumerable.Range(1, 10)
            select new WPDRankPassiveSkillLevel
        {
            skillId = skill.skillId,
            level = level,
            effectDescriptionKey = $"RANKSKILL_EFFECT_{skill.skillId}",
            nextLevelUpRequiredGold = 300L * level,
            nextLevelUpRequiredSpiritStone = 5 * level,
        }];
        // Skill ids start at 1, so skillId - 1 leads back to the lesson; an id beyond the array
        // would throw. Skill 2 at level 10 gives 4 * 10 = 40 attack.
        _data.rankPassiveSkillAttrLevels += [.. _data.rankPassiveSkillLevels.Select(level => new WPDRankPassiveSkillAttrLevel
        {
            skillId = level.skillId,
            level = level.level,
            attrId = lessons[level.skillId - 1].Attr,
            attrValueId = Value(lessons[level.skillId - 1].Amount * level.level),
        })];
    }

    /// <summary>
    /// The skills that heroes of a rank can cast: one restores a lot of health and has a long cooldown, one a little and often, one is a
    /// shield that takes the next blows, and one makes its hero run faster. Shares of the health or speed are in percent.
    /// </summary>
    [Feature]
    void OpenRankSkills()
    {
        const int Levels = 5, OnHimself = 2, FirstState = 201, Shield = 10, WindWalk = 11;
        (int Rank, float Pause, int Share, int More, int State, int Seconds)[] skills =
            [(1, 120, 15, 3, FirstState, 0), (3, 45, 7, 1, FirstState + 1, 0), (2, 80, 10, 2, Shield, 12), (4, 60, 30, 5, WindWalk, 8)];

        _data.abnormalStates +=
        [
            .. skills.Select(
                (skill, i) =>
                    new WPDAbnormalState
                    {
                        abnormalStateId = skill.State,
                        nameKey = $"RANKCAST_NAME_{i + 1}",
                        descriptionKey = $"RANKCAST_DESC_{i + 1}",
                    }
            ),
        ];
        // Percentages are stored times 100: the shield at level 5 gets 100 * (10 + 2 * 4) = 1800,
        // which is 18 percent. The two healing skills have a duration of 0.
        _data.abnormalStateRankSkillLevels +=
        [
            .. from skill in skills
            from level in Enumerable.Range(1, Levels)
            select new WPDAbnormalStateRankSkillLevel
        {
            abnormalStateId = skill.State,
            skillLevel = level,
            duration = skill.Seconds,
            value1 = 100 * (skill.Share + skill.More * (level - 1)),
        }];
        // Ids follow the array but the display order follows the rank, so skill 3 (rank 2) is
        // sorted before skill 2 (rank 3).
        _data.rankActiveSkills += [.. skills.Select((skill, i) => new WPDRankActiveSkill
        {
            skillId = i + 1,
            requiredRankNo = skill.Rank,
            nameKey = $"RANKCAST_NAME_{i + 1}",
            descriptionKey = $"RANKCAST_DESC_{i + 1}",
            imageName = $"ico_rank_active_{i + 1}",
            type = OnHimself, coolTime = skill.Pause, abnormalStateId = skill.State, sortNo = skill.Rank,
        })];
        // The text key joins skill id and level without a separator, so skill 3 at level 4 reads
        // RANKCAST_EFFECT_34.
        _data.rankActiveSkillLevels +=
        [
            .. from skill in _data.rankActiveSkills
            from level in Enumerable.Range(1, Levels)
            select new WPDRankActiveSkillLevel
        {
            skillId = skill.skillId, level = level, effectDescriptionKey = $"RANKCAST_EFFECT_{skill.skillId}{level}",
            nextLevelUpRequiredGold = 400L * level,
            nextLevelUpRequiredItemId = Ids.Item.SkillPage,
            nextLevelUpRequiredItemCount = 2 * level,
        }];
    }
}
