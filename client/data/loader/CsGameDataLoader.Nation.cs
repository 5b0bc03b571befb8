/*
 * Loads what a nation awards, its nobles and its war from the rows into the Store. LoadNation runs
 * the three steps in turn. Ranks, skills and nobles are lists standing in the Store itself, while
 * most of the war hangs from the single Store.NationWar object, which must be assigned before its
 * child rows are loaded.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>The nation: ranks, nobles and the war.</summary>
    void LoadNation()
    {
        LoadMerit();
        LoadNoblesses();
        LoadNationWar();
    }

    /// <summary>Merit, honour and ranks awarded by the nation.</summary>
    void LoadMerit()
    {
        Keyed(rows.exploitPointRewards, Store.ExploitPointRewardDictionary, r => r.exploitPointRewardId);
        Keyed(rows.honorPointRewards, Store.HonorPointRewardDictionary, r => r.honorPointRewardId);
        Table(rows.honorShopProducts, Store.HonorShopProductList);
        Sort(Store.HonorShopProductList);
        // SortLadders orders these rows by rankNo, so it must have run before this for the ranks
        // to arrive in ascending order.
        Table(rows.ranks, Store.RankList);
        Child(rows.rankAttrs, r => Store.GetRank(r.rankNo)?.RankAttrList);
        Child(rows.rankRewards, r => Store.GetRank(r.rankNo)?.RankRewardList);
        Table(rows.levelRankingRewards, Store.LevelRankingRewardList);
        Table(rows.rankActiveSkills, Store.RankActiveSkillList);
        Sort(Store.RankActiveSkillList);
        Child(rows.rankActiveSkillLevels, r => Store.GetRankActiveSkill(r.skillId)?.RankActiveSkillLevelList);
        Table(rows.rankPassiveSkills, Store.RankPassiveSkillList);
        Child(rows.rankPassiveSkillAttrs, r => Store.GetRankPassiveSkill(r.skillId)?.RankPassiveSkillAttrList);
        Child(rows.rankPassiveSkillLevels, r => Store.GetRankPassiveSkill(r.skillId)?.RankPassiveSkillLevelList);
        // The value belongs to a level of a skill, not to the skill's attribute: skillId finds the
        // skill, then level finds the level within it. The skill levels must therefore be loaded
        // first, and a missing skill or level gives null.
        Child(rows.rankPassiveSkillAttrLevels,
            r => Store.GetRankPassiveSkill(r.skillId)?.GetRankPassiveSkillLevel(r.level)?.RankPassiveSkillAttrLevelList);
    }

    /// <summary>The nation's nobles and its donations.</summary>
    void LoadNoblesses()
    {
        Keyed(rows.nationFundRewards, Store.NationFundRewardDictionary, r => r.nationFundRewardId);
        Table(rows.nationDonationEntries, Store.NationDonationEntryList);
        Table(rows.nationNoblesses, Store.NationNoblesseList);
        Child(rows.nationNoblesseAttrs, r => Store.GetNationNoblesse(r.noblesseId)?.NationNoblesseAttrList);
        // Goes by noblesseId, the noble that holds the authority in its list, and gives null if
        // there is no such noble.
        Child(rows.nationNoblesseAppointmentAuthorities,
            r => Store.GetNationNoblesse(r.noblesseId)?.NationNoblesseAppointmentAuthorityList);
    }

    /// <summary>The war of nations.</summary>
    void LoadNationWar()
    {
        Store.BattlefieldSupportEvent = Content(() => new CsBattlefieldSupportEvent(rows.battlefieldSupportEvent));
        Keyed(rows.ownDiaRewards, Store.OwnDiaRewardDictionary, r => r.ownDiaRewardId);
        Table(rows.nationWarRevivalPoints, Store.NationWarRevivalPointList);
        Store.NationWar = Content(() => new CsNationWar(rows.nationWar));
        Child(rows.nationWarAvailableDayOfWeeks, _ => Store.NationWar.NationWarAvailableDayOfWeekList);
        Child(rows.nationWarNpcs, _ => Store.NationWar.NationWarNpcList);
        // Exits belong to an NPC of the war, so the NPCs come first. An unknown npcId gives null,
        // but a missing Store.NationWar would throw, because only the NPC lookup is followed by ?.
        Child(rows.nationWarTransmissionExits, r => Store.NationWar.GetNationWarNpc(r.npcId)?.NationWarTransmissionExitList);
        Child(rows.nationWarMonsterArranges, _ => Store.NationWar.NationWarMonsterArrangeList);
        // Despite the name, the conditions are stored under a monster arrangement, found by
        // arrangeId, and not under a revival point. The arrangements have to be loaded before
        // them.
        Child(rows.nationWarRevivalPointActivationConditions,
            r => Store.NationWar.GetNationWarMonsterArrange(r.arrangeId)?.NationWarRevivalPointActivationConditionList);
        Child(rows.nationWarPaidTransmissions, _ => Store.NationWar.NationWarPaidTransmissionList);
        Child(rows.nationWarHeroObjectiveEntries, _ => Store.NationWar.NationWarHeroObjectiveEntryList);
        Child(rows.nationWarExpRewards, _ => Store.NationWar.NationWarExpRewardList);
    }
}
