/*
 * Fills the guild part of the Store from the rows. LoadGuild runs the three loading steps below
 * it, and each passes row arrays to the shared helpers together with the list, dictionary or
 * selector that receives them. Parents are loaded before their children, because a child row finds
 * its list by looking up a parent that is already in the Store. Single objects such as the
 * territory are assigned anew on each load, so their child rows have to follow the assignment.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>The guild.</summary>
    void LoadGuild()
    {
        LoadGuildHouse();
        LoadGuildTerritory();
        LoadGuildGoals();
    }

    /// <summary>The guild's levels, grades, buildings and skills, and what it can be given.</summary>
    void LoadGuildHouse()
    {
        Table(rows.guildLevels, Store.GuildLevelList);
        Table(rows.guildMemberGrades, Store.GuildMemberGradeList);
        // The four reward tables go into dictionaries under the row's own id, so a reward is found
        // by id whatever the order of the rows.
        Keyed(rows.guildContributionPointRewards, Store.GuildContributionPointRewardDictionary, r => r.guildContributionPointRewardId);
        Keyed(rows.guildBuildingPointRewards, Store.GuildBuildingPointRewardDictionary, r => r.guildBuildingPointRewardId);
        Keyed(rows.guildFundRewards, Store.GuildFundRewardDictionary, r => r.guildFundRewardId);
        Keyed(rows.guildPointRewards, Store.GuildPointRewardDictionary, r => r.guildPointRewardId);
        Table(rows.guildDonationEntries, Store.GuildDonationEntryList);
        Table(rows.guildBuildings, Store.GuildBuildingList);
        // An unknown buildingId makes the selector return null instead of throwing, because of the
        // ?. after the lookup.
        Child(rows.guildBuildingLevels, r => Store.GetGuildBuilding(r.buildingId)?.GuildBuildingLevelList);
        Table(rows.guildSkills, Store.GuildSkillList);
        Child(rows.guildSkillAttrs, r => Store.GetGuildSkill(r.guildSkillId)?.GuildSkillAttrList);
        Child(rows.guildSkillLevels, r => Store.GetGuildSkill(r.guildSkillId)?.GuildSkillLevelList);
        // Two lookups deep: a row with guildSkillId 2 and attrId 1 goes to attribute 1 inside
        // skill 2. Both the skills and their attributes must be loaded by now, and if either is
        // missing the selector returns null.
        Child(rows.guildSkillLevelAttrValues,
            r => Store.GetGuildSkill(r.guildSkillId)?.GetGuildSkillAttr(r.attrId)?.GuildSkillLevelAttrValueList);
        Table(rows.guildBlessingBuffs, Store.GuildBlessingBuffList);
    }

    /// <summary>The guild's island and the work available there.</summary>
    void LoadGuildTerritory()
    {
        Store.GuildTerritory = Content(() => new CsGuildTerritory(rows.guildTerritory));
        // There is one territory, so the row isn't needed to find the list. The lambda reads
        // Store.GuildTerritory only when it is called, and without a territory it would throw, as
        // there is no ?. here.
        Child(rows.guildTerritoryNpcs, _ => Store.GuildTerritory.GuildTerritoryNpcList);
        Store.GuildFarmQuest = Content(() => new CsGuildFarmQuest(rows.guildFarmQuest));
        Child(rows.guildFarmQuestRewards, _ => Store.GuildFarmQuest.GuildFarmQuestRewardList);
        Store.GuildFoodWarehouse = Content(() => new CsGuildFoodWarehouse(rows.guildFoodWarehouse));
        Child(rows.guildFoodWarehouseLevels, _ => Store.GuildFoodWarehouse.GuildFoodWarehouseLevelList);
        Store.GuildAltar = Content(() => new CsGuildAltar(rows.guildAltar));
        Child(rows.guildAltarDefenseMonsterAttrFactors, _ => Store.GuildAltar.GuildAltarDefenseMonsterAttrFactorList);
        Store.GuildMissionQuest = Content(() => new CsGuildMissionQuest(rows.guildMissionQuest));
        Child(rows.guildMissionQuestRewards, _ => Store.GuildMissionQuest.GuildMissionQuestRewardList);
        Child(rows.guildMissions, _ => Store.GuildMissionQuest.GuildMissionList);
    }

    /// <summary>Goals that a guild pursues together.</summary>
    void LoadGuildGoals()
    {
        Store.GuildSupplySupportQuest = Content(() => new CsGuildSupplySupportQuest(rows.guildSupplySupportQuest));
        Child(rows.guildSupplySupportQuestRewards, _ => Store.GuildSupplySupportQuest.GuildSupplySupportQuestRewardList);
        Table(rows.guildContents, Store.GuildContentList);
        Table(rows.guildDailyObjectiveRewards, Store.GuildDailyObjectiveRewardList);
        Table(rows.guildWeeklyObjectives, Store.GuildWeeklyObjectiveList);
        Store.GuildHuntingQuest = Content(() => new CsGuildHuntingQuest(rows.guildHuntingQuest));
        Child(rows.guildHuntingQuestObjectives, _ => Store.GuildHuntingQuest.GuildHuntingQuestObjectiveList);
        // Depends on the guildContents loaded above, not on the hunting quest just before it.
        Child(rows.guildContentAvailableRewards, r => Store.GetGuildContent(r.guildContentId)?.GuildContentAvailableRewardList);
    }
}
