/*
 * Adds two skills shared by the jobs, the abnormal state that the first one sets off, and the loot
 * that makes four kinds of animals worth robbing. The skill, the state and the state's level are
 * separate rows joined by id, while Pockets changes monster rows that must already exist when this
 * feature runs.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>Two skills for everybody: one restores health, the other dazes animals that are worth robbing.</summary>
    [Feature]
    void OpenJobCommonSkills()
    {
        // The value 2 occurs twice with different meanings: daze is a skill id, onHimself a skill
        // type. The skill ids also serve as slot indexes.
        const int breath = 1, daze = 2, onHimself = 2, breathState = 101;
        _data.jobCommonSkills +=
        [
            new()
            {
                // This skill has no range or hit area; its effect lies wholly in the state that
                // buffAbnormalStateId points to.
                skillId = breath,
                nameKey = "COMMONSKILL_NAME_1",
                descriptionKey = "COMMONSKILL_DESC_1",
                type = onHimself,
                formType = Buff,
                coolTime = 60,
                slotIndex = breath,
                buffAbnormalStateId = breathState,
                openRequiredMainQuestNo = 12,
            },
            new()
            {
                skillId = daze,
                nameKey = "COMMONSKILL_NAME_2",
                descriptionKey = "COMMONSKILL_DESC_2",
                type = 1,
                formType = Normal,
                isRequireTarget = true,
                castRange = 5,
                hitRange = 6,
                coolTime = 4,
                hitAreaType = Circle,
                hitAreaValue1 = 3,
                hitAreaValue2 = 360,
                hitAreaOffsetType = AtTarget,
                slotIndex = daze,
                mentalStrengthDamage = 50,
                openRequiredMainQuestNo = 14,
            },
        ];
        _data.abnormalStates +=
        [
            new()
            {
                abnormalStateId = breathState,
                nameKey = "COMMONSKILL_NAME_1",
                descriptionKey = "COMMONSKILL_DESC_1",
            },
        ];
        // The strength of the breath is kept here, not in the skill: skill 1 leads to state 101,
        // and that state's level 1 holds the 1500.
        _data.abnormalStateLevels += [new() { abnormalStateId = breathState, level = 1, value1 = 1500 }];

        Pockets(Ids.Monster.Boar, Ids.Item.MountFeed, 6);
        Pockets(Ids.Monster.Vulture, Ids.Item.SupplyBox, 1);
        Pockets(Ids.Monster.Gull, Ids.Item.GoldPouch, 1);
        Pockets(Ids.Monster.LeafBoar, CreatureCardFacts.Pack, 1);
    }

    /// <summary>Gives a monster something to steal. Three attempts in four succeed.</summary>
    void Pockets(int monster, int item, int count)
    {
        // Single throws when the id is missing or occurs twice, so a wrong monster stops the
        // build. A second call for the same monster would replace its loot, not add to it.
        var row = _data.monsters.Single(row => row.monsterId == monster);
        (row.tamingEnabled, row.stealRadius, row.stealSuccessRate, row.stealItemRewardId) = (true, 4, 7500, Reward(item, count));
    }
}
