/*
 * Fills the guild's basic tables: levels, the rights of its ranks, donations, buildings and
 * skills. Guild does it in one pass, and the later queries read the buildings and skills that it
 * has just added to the shared _data. Rewards for contribution and fund use their amount as their
 * id. Thanks and Funds look for those ids before adding a row of their own, while this method adds
 * without looking, so the ids stay single when it runs first.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>What a guild gives and builds, and the ranks of its members.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void Guild()
    {
        // Ten levels. Members rise from 20 to 65 and the daily feed from 3 to 12; the altar's
        // pages grow only at every third level, from 1 at level 1 to 4 at level 9, because the
        // division drops the remainder.
        _data.guildLevels += [.. Enumerable.Range(1, 10).Select(level => new WPDGuildLevel
        {
            level = level,
            maxMemberCount = 15 + 5 * level,
            dailyItemRewardId = Reward(Ids.Item.MountFeed, 2 + level),
            altarItemRewardId = Reward(Ids.Item.SkillPage, 1 + level / 3),
        })];
        // Master, vice master, officer, member.
        _data.guildMemberGrades += [.. Enumerable.Range(1, 4).Select(grade => new WPDGuildMemberGrade
        {
            memberGrade = grade,
            nameKey = $"GUILD_OFFICE_{grade}",
            invitationEnabled = grade <= 3,
            applicationAcceptanceEnabled = grade <= 3,
            guildFoodWarehouseRewardCollectionEnabled = grade <= 2,
            guildSupplySupportQuestEnabled = grade <= 2,
            guildBuildingLevelUpEnabled = grade <= 2,
            guildCallEnabled = grade <= 2,
            weeklyObjectiveSettingEnabled = grade <= 2,
            guildBlessingBuffEnabled = grade <= 2,
        })];

        (int Money, int Amount, int Thanks, int Fund)[] gifts = [(1, 1000, 10, 100), (1, 5000, 40, 450), (2, 20, 100, 1000)];
        // The amount serves as id and value alike, so two donations with the same Thanks would
        // give two rows with one id. The same holds for Fund below.
        _data.guildContributionPointRewards +=
        [
            .. gifts.Select(gift => new WPDGuildContributionPointReward
            {
                guildContributionPointRewardId = gift.Thanks,
                value = gift.Thanks,
            }),
        ];
        _data.guildFundRewards += [.. gifts.Select(gift => new WPDGuildFundReward { guildFundRewardId = gift.Fund, value = gift.Fund })];
        // Refers to the two reward tables above by amount; the entry's own id and name come from
        // its place in the list.
        _data.guildDonationEntries += [.. gifts.Select((gift, i) => new WPDGuildDonationEntry
        {
            entryId = i + 1,
            nameKey = $"DONATION_{i + 1}",
            moneyType = gift.Money,
            moneyAmount = gift.Amount,
            guildContributionPointRewardId = gift.Thanks,
            guildFundRewardId = gift.Fund,
        })];

        _data.guildBuildings +=
        [
            .. Enumerable.Range(1, 2).Select(id => new WPDGuildBuilding { buildingId = id, nameKey = $"GUILD_BUILDING_{id}" }),
        ];
        _data.guildBuildingLevels +=
        [
            .. from building in _data.guildBuildings
            from level in Enumerable.Range(1, 10)
            select new WPDGuildBuildingLevel
        {
            // Costs grow with the square of the level: level 3 asks for 900 points and 9000 from
            // the fund, level 10 for 10000 and 100000.
            buildingId = building.buildingId,
            level = level,
            nextLevelUpGuildBuildingPoint = 100 * level * level,
            nextLevelUpGuildFund = 1000 * level * level,
        }];
        // Runs in parallel with worth: skill n teaches the attribute at n - 1 and gains the amount
        // at n - 1 for each level.
        int[] lessons = [Ids.Attr.MaxHp, Ids.Attr.Attack, Ids.Attr.PhysicalDefense, Ids.Attr.MagicalDefense];
        int[] worth = [50, 4, 3, 3];
        _data.guildSkills += [.. lessons.Select((_, i) => new WPDGuildSkill { guildSkillId = i + 1, nameKey = $"GUILD_SKILL_{i + 1}" })];
        _data.guildSkillAttrs += [.. lessons.Select((attr, i) => new WPDGuildSkillAttr { guildSkillId = i + 1, attrId = attr })];
        _data.guildSkillLevels += [.. from skill in _data.guildSkills from level in Enumerable.Range(1, 30) select new WPDGuildSkillLevel
        {
            // Ten skill levels share a laboratory level. Taking off 1 first keeps level 10 at
            // laboratory 1, while 11 needs 2 and 30 needs 3.
            guildSkillId = skill.guildSkillId,
            level = level,
            requiredGuildContributionPoint = 20 * level,
            requiredLaboratoryLevel = (level - 1) / 10 + 1,
        }];
        // Goes over the 120 skill levels just added, so each has its value. The growth is linear:
        // the first skill gives 50 at level 1 and 1500 at level 30.
        _data.guildSkillLevelAttrValues += [.. _data.guildSkillLevels.Select(level => new WPDGuildSkillLevelAttrValue
        {
            guildSkillId = level.guildSkillId,
            level = level.level,
            attrId = lessons[level.guildSkillId - 1],
            attrValueId = Value(worth[level.guildSkillId - 1] * level.level),
        })];
    }
}
