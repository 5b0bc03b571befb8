/*
 * Loads the party dungeons, one method for each, all called from LoadPartyDungeons. Each method
 * first assigns a new dungeon object to the Store and then fills the lists on it. Rows that
 * concern the whole dungeon go straight to one of its lists, while rows for a step, stage, wave or
 * difficulty look that parent up first. This fixes the order: filling a list before the assignment
 * would reach the object of an earlier load or none at all, and a child loaded before its parent
 * would find nothing.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Dungeons for several heroes.</summary>
    void LoadPartyDungeons()
    {
        LoadAncientRelic();
        LoadSoulCoveter();
        LoadRuinsReclaim();
        LoadInfiniteWar();
        LoadFearAltar();
        LoadWarMemory();
        LoadDragonNest();
        LoadAnkouTomb();
        LoadTradeShip();
    }

    /// <summary>
    /// Builds three levels: the dungeon, its steps, and the waves and routes of each step.
    /// Obstacles, traps and available rewards belong to the dungeon as a whole and depend on
    /// nothing but the object assigned first.
    /// </summary>
    void LoadAncientRelic()
    {
        Store.AncientRelic = Content(() => new CsAncientRelic(rows.ancientRelic));
        Child(rows.ancientRelicObstacles, _ => Store.AncientRelic.AncientRelicObstacleList);
        Child(rows.ancientRelicAvailableRewards, _ => Store.AncientRelic.AncientRelicAvailableRewardList);
        Child(rows.ancientRelicTraps, _ => Store.AncientRelic.AncientRelicTrapList);
        Child(rows.ancientRelicSteps, _ => Store.AncientRelic.AncientRelicStepList);
        Child(rows.ancientRelicStepWaves, r => Store.AncientRelic.GetAncientRelicStep(r.step)?.AncientRelicStepWaveList);
        Child(rows.ancientRelicStepRoutes, r => Store.AncientRelic.GetAncientRelicStep(r.step)?.AncientRelicStepRouteList);
        // Goes down through step and wave: a row with step 2 and waveNo 3 belongs to wave 3 of
        // step 2. Wave numbers are looked up within their step, so steps and waves must both be in
        // place. If either is missing, the selector returns null.
        Child(rows.ancientRelicMonsterSkillCastingGuides,
            r => Store.AncientRelic.GetAncientRelicStep(r.step)?.GetAncientRelicStepWave(r.waveNo)
                ?.AncientRelicMonsterSkillCastingGuideList);
    }

    /// <summary>
    /// Waves hang from a difficulty, so the difficulties are loaded just before them. Rewards and
    /// obstacles aren't divided by difficulty and go to the dungeon itself.
    /// </summary>
    void LoadSoulCoveter()
    {
        Store.SoulCoveter = Content(() => new CsSoulCoveter(rows.soulCoveter));
        Child(rows.soulCoveterAvailableRewards, _ => Store.SoulCoveter.SoulCoveterAvailableRewardList);
        Child(rows.soulCoveterObstacles, _ => Store.SoulCoveter.SoulCoveterObstacleList);
        Child(rows.soulCoveterDifficulties, _ => Store.SoulCoveter.SoulCoveterDifficultyList);
        Child(rows.soulCoveterDifficultyWaves,
            r => Store.SoulCoveter.GetSoulCoveterDifficulty(r.difficulty)?.SoulCoveterDifficultyWaveList);
    }

    /// <summary>
    /// Steps are the only parents below the dungeon here. Arrangements, rewards, waves and wave
    /// skills each find their step by stepNo, so their order among themselves is free, but all four
    /// must follow the steps.
    /// </summary>
    void LoadRuinsReclaim()
    {
        // The object is built directly and not inside Content, so an exception from its
        // constructor leaves this method before any child rows are loaded, and passes through
        // LoadPartyDungeons before the later dungeons are reached.
        Store.RuinsReclaim = new(rows.ruinsReclaim);
        Child(rows.ruinsReclaimMonsterAttrFactors, _ => Store.RuinsReclaim.RuinsReclaimMonsterAttrFactorList);
        Child(rows.ruinsReclaimAvailableRewards, _ => Store.RuinsReclaim.RuinsReclaimAvailableRewardList);
        Child(rows.ruinsReclaimRevivalPoints, _ => Store.RuinsReclaim.RuinsReclaimRevivalPointList);
        Child(rows.ruinsReclaimObstacles, _ => Store.RuinsReclaim.RuinsReclaimObstacleList);
        Child(rows.ruinsReclaimTraps, _ => Store.RuinsReclaim.RuinsReclaimTrapList);
        Child(rows.ruinsReclaimPortals, _ => Store.RuinsReclaim.RuinsReclaimPortalList);
        Child(rows.ruinsReclaimOpenSchedules, _ => Store.RuinsReclaim.RuinsReclaimOpenScheduleList);
        Child(rows.ruinsReclaimSteps, _ => Store.RuinsReclaim.RuinsReclaimStepList);
        Child(rows.ruinsReclaimObjectArranges, r => Store.RuinsReclaim.GetRuinsReclaimStep(r.stepNo)?.RuinsReclaimObjectArrangeList);
        Child(rows.ruinsReclaimStepRewards, r => Store.RuinsReclaim.GetRuinsReclaimStep(r.stepNo)?.RuinsReclaimStepRewardList);
        Child(rows.ruinsReclaimStepWaves, r => Store.RuinsReclaim.GetRuinsReclaimStep(r.stepNo)?.RuinsReclaimStepWaveList);
        // These are stored on the step, beside its waves, and not inside a particular wave.
        Child(rows.ruinsReclaimStepWaveSkills, r => Store.RuinsReclaim.GetRuinsReclaimStep(r.stepNo)?.RuinsReclaimStepWaveSkillList);
        Child(rows.ruinsReclaimRandomRewardPoolEntries, _ => Store.RuinsReclaim.RuinsReclaimRandomRewardPoolEntryList);
    }

    /// <summary>
    /// A flat dungeon: each list hangs from the object itself, so once that is assigned the rows
    /// can be loaded in any order.
    /// </summary>
    void LoadInfiniteWar()
    {
        Store.InfiniteWar = new(rows.infiniteWar);
        Child(rows.infiniteWarBuffBoxs, _ => Store.InfiniteWar.InfiniteWarBuffBoxList);
        Child(rows.infiniteWarMonsterAttrFactors, _ => Store.InfiniteWar.InfiniteWarMonsterAttrFactorList);
        Child(rows.infiniteWarOpenSchedules, _ => Store.InfiniteWar.InfiniteWarOpenScheduleList);
        Child(rows.infiniteWarAvailableRewards, _ => Store.InfiniteWar.InfiniteWarAvailableRewardList);
    }

    /// <summary>
    /// Stages must come before their waves, which find them by stageId. Halidoms, rewards and
    /// collection rewards hang from the dungeon object.
    /// </summary>
    void LoadFearAltar()
    {
        Store.FearAltar = new(rows.fearAltar);
        Child(rows.fearAltarRewards, _ => Store.FearAltar.FearAltarRewardList);
        Child(rows.fearAltarHalidomCollectionRewards, _ => Store.FearAltar.FearAltarHalidomCollectionRewardList);
        // Elementals and levels of halidoms are lists in the Store itself, not on Store.FearAltar,
        // so code that needs them doesn't go through the dungeon.
        Table(rows.fearAltarHalidomElementals, Store.FearAltarHalidomElementalList);
        Table(rows.fearAltarHalidomLevels, Store.FearAltarHalidomLevelList);
        Child(rows.fearAltarHalidoms, _ => Store.FearAltar.FearAltarHalidomList);
        Child(rows.fearAltarStages, _ => Store.FearAltar.FearAltarStageList);
        Child(rows.fearAltarStageWaves, r => Store.FearAltar.GetFearAltarStage(r.stageId)?.FearAltarStageWaveList);
    }

    /// <summary>
    /// Only the transformation objects have a parent below the dungeon. They find their wave by
    /// waveNo, so they are loaded after the waves, and a row with an unknown waveNo yields null
    /// from the selector.
    /// </summary>
    void LoadWarMemory()
    {
        Store.WarMemory = new(rows.warMemory);
        Child(rows.warMemoryMonsterAttrFactors, _ => Store.WarMemory.WarMemoryMonsterAttrFactorList);
        Child(rows.warMemoryStartPositions, _ => Store.WarMemory.WarMemoryStartPositionList);
        Child(rows.warMemorySchedules, _ => Store.WarMemory.WarMemoryScheduleList);
        Child(rows.warMemoryAvailableRewards, _ => Store.WarMemory.WarMemoryAvailableRewardList);
        Child(rows.warMemoryRewards, _ => Store.WarMemory.WarMemoryRewardList);
        Child(rows.warMemoryRankingRewards, _ => Store.WarMemory.WarMemoryRankingRewardList);
        Child(rows.warMemoryWaves, _ => Store.WarMemory.WarMemoryWaveList);
        Child(rows.warMemoryTransformationObjects, r => Store.WarMemory.GetWarMemoryWave(r.waveNo)?.WarMemoryTransformationObjectList);
    }

    /// <summary>
    /// The step rewards are found through stepNo and so come after the steps. Available rewards are
    /// a separate list on the dungeon and don't depend on a step.
    /// </summary>
    void LoadDragonNest()
    {
        Store.DragonNest = new(rows.dragonNest);
        Child(rows.dragonNestAvailableRewards, _ => Store.DragonNest.DragonNestAvailableRewardList);
        Child(rows.dragonNestObstacles, _ => Store.DragonNest.DragonNestObstacleList);
        Child(rows.dragonNestTraps, _ => Store.DragonNest.DragonNestTrapList);
        Child(rows.dragonNestSteps, _ => Store.DragonNest.DragonNestStepList);
        Child(rows.dragonNestStepRewards, r => Store.DragonNest.GetDragonNestStep(r.stepNo)?.DragonNestStepRewardList);
    }

    /// <summary>
    /// Available rewards are divided by difficulty here, unlike those of the dragon nest, so the
    /// difficulties have to be loaded before them.
    /// </summary>
    void LoadAnkouTomb()
    {
        Store.AnkouTomb = new(rows.ankouTomb);
        Child(rows.ankouTombSchedules, _ => Store.AnkouTomb.AnkouTombScheduleList);
        Child(rows.ankouTombDifficulties, _ => Store.AnkouTomb.AnkouTombDifficultyList);
        Child(rows.ankouTombAvailableRewards, r => Store.AnkouTomb.GetAnkouTombDifficulty(r.difficulty)?.AnkouTombAvailableRewardList);
    }

    /// <summary>
    /// Rewards and objects are divided by difficulty and follow the difficulties. Steps, obstacles
    /// and schedules hang from the dungeon itself, with no difficulty in their lookup.
    /// </summary>
    void LoadTradeShip()
    {
        Store.TradeShip = new(rows.tradeShip);
        Child(rows.tradeShipSchedules, _ => Store.TradeShip.TradeShipScheduleList);
        Child(rows.tradeShipObstacles, _ => Store.TradeShip.TradeShipObstacleList);
        Child(rows.tradeShipSteps, _ => Store.TradeShip.TradeShipStepList);
        Child(rows.tradeShipDifficulties, _ => Store.TradeShip.TradeShipDifficultyList);
        Child(rows.tradeShipAvailableRewards, r => Store.TradeShip.GetTradeShipDifficulty(r.difficulty)?.TradeShipAvailableRewardList);
        Child(rows.tradeShipObjects, r => Store.TradeShip.GetTradeShipDifficulty(r.difficulty)?.TradeShipObjectList);
    }
}
