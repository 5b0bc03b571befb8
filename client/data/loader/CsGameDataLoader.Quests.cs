/*
 * Loads the quests from the rows into the Store, one method for each group, called in turn by
 * LoadQuests. Quests of which there are many, such as main quests, are kept in lists, and their
 * child rows find them by id or number. Quests of which there is one, such as the fishing quest,
 * are single objects assigned first and then given their child rows. In both cases the parent must
 * be in place before the children.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>All kinds of quests.</summary>
    void LoadQuests()
    {
        LoadMainQuests();
        LoadSubQuests();
        LoadErrands();
        LoadErrandsAbroad();
        LoadBlessings();
        LoadJobChanges();
    }

    /// <summary>The main quests and their dungeons.</summary>
    void LoadMainQuests()
    {
        Table(rows.mainQuestDungeons, Store.MainQuestDungeonList);
        Child(rows.mainQuestDungeonObstacles, r => Store.GetMainQuestDungeon(r.dungeonId)?.MainQuestDungeonObstacleList);
        Child(rows.mainQuestDungeonSteps, r => Store.GetMainQuestDungeon(r.dungeonId)?.MainQuestDungeonStepList);
        // The guide belongs to a step of a dungeon: a row with dungeonId 4 and step 2 goes to step
        // 2 of dungeon 4. Dungeons and steps are therefore loaded first, and a missing one gives
        // null.
        Child(rows.mainQuestDungeonGuides,
            r => Store.GetMainQuestDungeon(r.dungeonId)?.GetMainQuestDungeonStep(r.step)?.MainQuestDungeonGuideList);
        // SortLadders puts these rows in order of mainQuestNo, so it has to run before this. The
        // rewards and dialogues below are matched by that number, not by position.
        Table(rows.mainQuests, Store.MainQuestList);
        Child(rows.mainQuestRewards, r => Store.GetMainQuest(r.mainQuestNo)?.MainQuestRewardItemList);
        Child(rows.mainQuestStartDialogues, r => Store.GetMainQuest(r.mainQuestNo)?.MainQuestStartDialogueList);
        Child(rows.mainQuestCompletionDialogues, r => Store.GetMainQuest(r.mainQuestNo)?.MainQuestCompletionDialogueList);
    }

    /// <summary>Side quests, trials and biographies.</summary>
    void LoadSubQuests()
    {
        Table(rows.subQuests, Store.SubQuestList);
        Child(rows.subQuestRewards, r => Store.GetSubQuest(r.questId)?.SubQuestRewardList);
        Table(rows.ordealQuests, Store.OrdealQuestList);
        // Missions are matched by questNo, the number of their trial.
        Child(rows.ordealQuestMissions, r => Store.GetOrdealQuest(r.questNo)?.OrdealQuestMissionList);
        Table(rows.biographies, Store.BiographyList);
        // Sorting may change the places in the list, but the rows below look biographies up by id
        // and aren't affected.
        Sort(Store.BiographyList);
        Child(rows.biographyRewards, r => Store.GetBiography(r.biographyId)?.BiographyRewardList);
        Child(rows.biographyQuests, r => Store.GetBiography(r.biographyId)?.BiographyQuestList);
        // The quest number is looked up within its biography, so quest 1 of biography 2 is
        // distinct from quest 1 of biography 3. The biography's quests must be loaded before their
        // dialogues.
        Child(rows.biographyQuestStartDialogues,
            r => Store.GetBiography(r.biographyId)?.GetBiographyQuest(r.questNo)?.BiographyQuestStartDialogueList);
    }

    /// <summary>Quests available every day.</summary>
    void LoadErrands()
    {
        // The rows spell the name with treat and the Store with Threat, so a search for one
        // spelling misses the other.
        Store.ThreatOfFarmQuest = Content(() => new CsThreatOfFarmQuest(rows.treatOfFarmQuest));
        Child(rows.treatOfFarmQuestMissions, _ => Store.ThreatOfFarmQuest.ThreatOfFarmQuestMissionList);
        Child(rows.treatOfFarmQuestRewards, _ => Store.ThreatOfFarmQuest.ThreatOfFarmQuestRewardList);
        Table(rows.bountyHunterQuests, Store.BountyHunterQuestList);
        Table(rows.bountyHunterQuestRewards, Store.BountyHunterQuestRewardList);
        Store.FishingQuest = Content(() => new CsFishingQuest(rows.fishingQuest));
        Child(rows.fishingQuestSpots, _ => Store.FishingQuest.FishingQuestSpotList);
        // Spots in the guild's territory are kept in a list of their own, apart from the ordinary
        // spots, though both hang from the same quest.
        Child(rows.fishingQuestGuildTerritorySpots, _ => Store.FishingQuest.FishingQuestGuildTerritorySpotList);
        Store.SupplySupportQuest = Content(() => new CsSupplySupportQuest(rows.supplySupportQuest));
        Child(rows.supplySupportQuestOrders, _ => Store.SupplySupportQuest.SupplySupportQuestOrderList);
        Child(rows.supplySupportQuestWayPoints, _ => Store.SupplySupportQuest.SupplySupportQuestWayPointList);
        Child(rows.supplySupportQuestCarts, _ => Store.SupplySupportQuest.SupplySupportQuestCartList);
        // The cart list is read inside the delegate, so a missing quest object would throw within
        // Guard and not while the argument is being prepared. The carts have to be loaded before
        // they can be sorted.
        Guard("supplySupportQuestCartSort", () => Sort(Store.SupplySupportQuest.SupplySupportQuestCartList));
        // Rewards belong to a cart and find it by cartId, so they need the carts loaded, but not
        // their order.
        Child(rows.supplySupportQuestRewards,
            r => Store.SupplySupportQuest.GetSupplySupportQuestCart(r.cartId)?.SupplySupportQuestRewardList);
        // Assigned without Content, as are the weekly and creature farm quests below. An exception
        // from the constructor ends this method, and the quests after it in LoadQuests aren't
        // loaded either.
        Store.DailyQuest = new(rows.dailyQuest);
        Child(rows.dailyQuestRewards, _ => Store.DailyQuest.DailyQuestRewardList);
        // The grades are a list in the Store itself, so they don't depend on the daily quest
        // object.
        Table(rows.dailyQuestGrades, Store.DailyQuestGradeList);
        Child(rows.dailyQuestMissions, _ => Store.DailyQuest.DailyQuestMissionList);
        Store.WeeklyQuest = new(rows.weeklyQuest);
        // Round rewards and ten-round rewards go to two separate lists of the same weekly quest,
        // so a change to one doesn't touch the other.
        Child(rows.weeklyQuestRoundRewards, _ => Store.WeeklyQuest.WeeklyQuestRoundRewardList);
        Child(rows.weeklyQuestMissions, _ => Store.WeeklyQuest.WeeklyQuestMissionList);
        Child(rows.weeklyQuestTenRoundRewards, _ => Store.WeeklyQuest.WeeklyQuestTenRoundRewardList);
        Store.CreatureFarmQuest = new(rows.creatureFarmQuest);
        Child(rows.creatureFarmQuestExpRewards, _ => Store.CreatureFarmQuest.CreatureFarmQuestExpRewardList);
        Child(rows.creatureFarmQuestItemRewards, _ => Store.CreatureFarmQuest.CreatureFarmQuestItemRewardList);
        Child(rows.creatureFarmQuestMissions, _ => Store.CreatureFarmQuest.CreatureFarmQuestMissionList);
    }

    /// <summary>Quests in the territory of other nations.</summary>
    void LoadErrandsAbroad()
    {
        // Grades of mystery boxes, like those of secret letters below, stand in the Store on their
        // own and aren't children of the quest.
        Table(rows.mysteryBoxGrades, Store.MysteryBoxGradeList);
        Store.MysteryBoxQuest = Content(() => new CsMysteryBoxQuest(rows.mysteryBoxQuest));
        Child(rows.mysteryBoxQuestRewards, _ => Store.MysteryBoxQuest.MysteryBoxQuestRewardList);
        Table(rows.secretLetterGrades, Store.SecretLetterGradeList);
        Store.SecretLetterQuest = Content(() => new CsSecretLetterQuest(rows.secretLetterQuest));
        Child(rows.secretLetterQuestRewards, _ => Store.SecretLetterQuest.SecretLetterQuestRewardList);
        Store.DimensionInfiltrationEvent = Content(() => new CsDimensionInfiltrationEvent(rows.dimensionInfiltrationEvent));
        Store.DimensionRaidQuest = Content(() => new CsDimensionRaidQuest(rows.dimensionRaidQuest));
        Child(rows.dimensionRaidQuestSteps, _ => Store.DimensionRaidQuest.DimensionRaidQuestStepList);
        Child(rows.dimensionRaidQuestRewards, _ => Store.DimensionRaidQuest.DimensionRaidQuestRewardList);
        Store.HolyWarQuest = Content(() => new CsHolyWarQuest(rows.holyWarQuest));
        Child(rows.holyWarQuestSchedules, _ => Store.HolyWarQuest.HolyWarQuestScheduleList);
        // SortLadders orders these rows by gloryLevel, so the levels arrive ascending if it has
        // run before.
        Child(rows.holyWarQuestGloryLevels, _ => Store.HolyWarQuest.HolyWarQuestGloryLevelList);
        Child(rows.holyWarQuestRewards, _ => Store.HolyWarQuest.HolyWarQuestRewardList);
        Store.TrueHeroQuest = new(rows.trueHeroQuest);
        Child(rows.trueHeroQuestSteps, _ => Store.TrueHeroQuest.TrueHeroQuestStepList);
        Child(rows.trueHeroQuestRewards, _ => Store.TrueHeroQuest.TrueHeroQuestRewardList);
    }

    /// <summary>Blessings between friends.</summary>
    void LoadBlessings()
    {
        Table(rows.blessings, Store.BlessingList);
        Table(rows.blessingTargetLevels, Store.BlessingTargetLevelList);
        // Owner and target rewards share the same parent, found by targetLevelId, but go to
        // separate lists on it. The target levels must be loaded first, and an unknown id gives
        // null.
        Child(rows.prospectQuestOwnerRewards, r => Store.GetBlessingTargetLevel(r.targetLevelId)?.ProspectQuestOwnerRewardList);
        Child(rows.prospectQuestTargetRewards, r => Store.GetBlessingTargetLevel(r.targetLevelId)?.ProspectQuestTargetRewardList);
    }

    /// <summary>Quests for changing to another job.</summary>
    void LoadJobChanges()
    {
        Table(rows.jobChangeQuests, Store.JobChangeQuestList);
        // Difficulties find their quest by questNo, which is also the number SortLadders orders
        // the quests by.
        Child(rows.jobChangeQuestDifficulties, r => Store.GetJobChangeQuest(r.questNo)?.JobChangeQuestDifficultyList);
    }
}
