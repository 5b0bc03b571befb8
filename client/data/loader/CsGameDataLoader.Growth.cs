/*
 * Fills the store with what a hero's growth depends on: levels, recovery, creatures,
 * constellations, artifacts and the guide to improvement. Parents are loaded before their children
 * throughout, because children are attached through lookups in the store. Job levels also need the
 * jobs that LoadConstants adds, so LoadBasics has to run before LoadGrowth. Some lists are sorted
 * once they are filled, and in LoadImprovements the order of loading and sorting matters most.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>What makes a hero stronger.</summary>
    void LoadGrowth()
    {
        LoadLevels();
        LoadRecovery();
        LoadCreatures();
        LoadConstellations();
        LoadArtifacts();
        LoadImprovements();
    }

    /// <summary>Levels, and the factors for gaining experience.</summary>
    void LoadLevels()
    {
        // This list is only emptied here; none of the tables below fill it.
        Store.TraditionList.Clear();
        Table(rows.jobLevelMasters, Store.JobLevelMasterList);
        Sort(Store.JobLevelMasterList);
        // Levels are split up by job: a row with jobId 2 goes into the list of job 2. The level
        // masters above are shared and are kept in the store itself.
        Child(rows.jobLevels, r => Store.GetJob(r.jobId)?.JobLevelList);
        Table(rows.worldLevelExpFactors, Store.WorldLevelExpFactorList);
    }

    /// <summary>Revival, rest and stamina.</summary>
    void LoadRecovery()
    {
        Table(rows.paidImmediateRevivals, Store.PaidImmediateRevivalList);
        Table(rows.restRewardTimes, Store.RestRewardTimeList);
        Table(rows.staminaBuyCounts, Store.StaminaBuyCountList);
        Table(rows.staminaRecoverySchedules, Store.StaminaRecoveryScheduleList);
        Store.SafeTimeEvent = new(rows.safeTimeEvent);
    }

    /// <summary>Creatures that accompany heroes.</summary>
    void LoadCreatures()
    {
        Table(rows.creatureCharacters, Store.CreatureCharacterList);
        Table(rows.creatureGrades, Store.CreatureGradeList);
        Table(rows.creatures, Store.CreatureList);
        Table(rows.creatureSkillGrades, Store.CreatureSkillGradeList);
        Table(rows.creatureSkills, Store.CreatureSkillList);
        Child(rows.creatureSkillAttrs, r => Store.GetCreatureSkill(r.skillId)?.CreatureSkillAttrList);
        Table(rows.creatureBaseAttrs, Store.CreatureBaseAttrList);
        Table(rows.creatureLevels, Store.CreatureLevelList);
        // Values belong to a creature and are found by creatureId, so they need the creatures and
        // not the base attributes loaded shortly before.
        Child(rows.creatureBaseAttrValues, r => Store.GetCreature(r.creatureId)?.CreatureBaseAttrValueList);
        Table(rows.creatureAdditionalAttrs, Store.CreatureAdditionalAttrList);
        Table(rows.creatureInjectionLevels, Store.CreatureInjectionLevelList);
        // Here the parent is the additional attribute, not a creature, so the row is matched by
        // attrId.
        Child(rows.creatureAdditionalAttrValues, r => Store.GetCreatureAdditionalAttr(r.attrId)?.CreatureAdditionalAttrValueList);
        Table(rows.creatureSkillSlotOpenRecipes, Store.CreatureSkillSlotOpenRecipeList);
        Table(rows.creatureSkillSlotProtections, Store.CreatureSkillSlotProtectionList);
    }

    /// <summary>Constellations and their bonuses.</summary>
    void LoadConstellations()
    {
        Table(rows.constellations, Store.ConstellationList);
        Child(rows.constellationSteps, r => Store.GetConstellation(r.constellationId)?.ConstellationStepList);
        // Step, cycle and entry numbers count only within their parent, so the path gets one
        // lookup longer with each level. A buff for constellation 1, step 2, cycle 3, entry 4
        // passes through all four, and each of them must have been loaded by an earlier call.
        Child(rows.constellationCycles,
            r => Store.GetConstellation(r.constellationId)?.GetConstellationStep(r.step)?.ConstellationCycleList);
        // These buffs belong to the whole cycle, while those at the end of the method belong to a
        // single entry of it.
        Child(rows.constellationCycleBuffs,
            r => Store.GetConstellation(r.constellationId)?.GetConstellationStep(r.step)
                ?.GetConstellationCycle(r.cycle)?.ConstellationCycleBuffList);
        Child(rows.constellationEntries,
            r => Store.GetConstellation(r.constellationId)?.GetConstellationStep(r.step)
                ?.GetConstellationCycle(r.cycle)?.ConstellationEntryList);
        Child(rows.constellationEntryBuffs,
            r => Store.GetConstellation(r.constellationId)?.GetConstellationStep(r.step)
                ?.GetConstellationCycle(r.cycle)?.GetConstellationEntry(r.entryNo)?.ConstellationEntryBuffList);
    }

    /// <summary>Artifacts.</summary>
    void LoadArtifacts()
    {
        Table(rows.artifacts, Store.ArtifactList);
        Child(rows.artifactAttrs, r => Store.GetArtifact(r.artifactNo)?.ArtifactAttrList);
        Child(rows.artifactLevels, r => Store.GetArtifact(r.artifactNo)?.ArtifactLevelList);
        // A level is looked up within its artifact, so this needs both the artifacts and their
        // levels. The attributes two lines above apply to the artifact regardless of level.
        Child(rows.artifactLevelAttrs, r => Store.GetArtifact(r.artifactNo)?.GetArtifactLevel(r.level)?.ArtifactLevelAttrList);
        Table(rows.artifactLevelUpMaterials, Store.ArtifactLevelUpMaterialList);
    }

    /// <summary>The guide to becoming stronger.</summary>
    void LoadImprovements()
    {
        Table(rows.improvementContents, Store.ImprovementContentList);
        Child(rows.improvementContentAchievementLevels,
            r => Store.GetImprovementContent(r.contentId)?.ImprovementContentAchievementLevelList);
        Table(rows.improvementContentAchievements, Store.ImprovementContentAchievementList);
        Table(rows.recommendBattlePowerLevels, Store.RecommendBattlePowerLevelList);
        Table(rows.improvementMainCategories, Store.ImprovementMainCategoryList);
        // Sorted before the subcategory search below, which goes through the main categories in
        // the order of this list.
        Sort(Store.ImprovementMainCategoryList);
        Child(rows.improvementMainCategoryContents,
            r => Store.GetImprovementMainCategory(r.mainCategoryId)?.ImprovementMainCategoryContentList);
        Child(rows.improvementSubCategories, r => Store.GetImprovementMainCategory(r.mainCategoryId)?.ImprovementSubCategoryList);
        // Asks each main category in turn and stops at the first that has the subcategory. If
        // subcategory 12 is in the second category, the first gives null and the second gets the
        // row. If none has it, the row is skipped. Both kinds of categories must be loaded before
        // this.
        Guard("improvementSubCategoryContents parse", () =>
        {
            // The row doesn't say which main category its subcategory belongs to.
            foreach (var r in rows.improvementSubCategoryContents)
                Guard("block_9775 parse", () => Store.ImprovementMainCategoryList
                    .Select(category => category.GetImprovementSubCategory(r.subCategoryId)).FirstOrDefault(sub => sub != null)
                    ?.ImprovementSubCategoryContentList.Add(new(r)));
        });
        // Comes last because it sorts lists that the steps above are still adding to; a row added
        // later would stay at the end.
        Guard("block_9787 parse", () =>
        {
            foreach (var category in Store.ImprovementMainCategoryList)
            {
                Sort(category.ImprovementMainCategoryContentList);
                Sort(category.ImprovementSubCategoryList);
                // Goes one level deeper and sorts the contents within each subcategory.
                Guard("block_9792 parse", () =>
                    category.ImprovementSubCategoryList.ForEach(sub => Sort(sub.ImprovementSubCategoryContentList)));
            }
        });
    }
}
