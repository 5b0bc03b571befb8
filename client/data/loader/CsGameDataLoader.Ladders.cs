/*
 * Puts row arrays in ascending order of a number such as a level, a step or a day, before they are
 * turned into game data. SortLadders pairs each array with its key, and Climb replaces the array
 * in the shared rows with a sorted copy. The loading methods read those arrays when they run, so
 * the sorting has to come first: a list already filled from the old array would keep the old
 * order.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Many places take the last level for the highest, or count up to the one reached. Rows may arrive in any order.</summary>
    void SortLadders()
    {
        // The hero
        Climb(ref rows.mainQuests, quest => quest.mainQuestNo);
        Climb(ref rows.jobChangeQuests, quest => quest.questNo);
        Climb(ref rows.vipLevels, level => level.vipLevel);
        Climb(ref rows.ranks, rank => rank.rankNo);
        // The key is the level alone, not the skill. Skill 1 level 2, skill 2 level 1, skill 1
        // level 1 becomes skill 2 level 1, skill 1 level 1, skill 1 level 2. The skills stay
        // mixed, but the levels of each one ascend, which is enough because LoadMerit picks the
        // skill by skillId.
        Climb(ref rows.rankActiveSkillLevels, level => level.level);
        Climb(ref rows.rankPassiveSkillLevels, level => level.level);
        Climb(ref rows.mainGearEnchantLevelSets, set => set.setNo);
        Climb(ref rows.subGearSoulstoneLevelSets, set => set.setNo);
        Climb(ref rows.subGearSoulstoneSockets, socket => socket.socketIndex);
        Climb(ref rows.subGearRuneSockets, socket => socket.socketIndex);
        Climb(ref rows.artifacts, artifact => artifact.artifactNo);
        Climb(ref rows.artifactLevels, level => level.level);
        Climb(ref rows.costumeEnchantLevels, level => level.enchantLevel);

        // Mounts, creatures and wings
        Climb(ref rows.mountLevelMasters, level => level.level);
        Climb(ref rows.mountAwakeningLevelMasters, level => level.awakeningLevel);
        Climb(ref rows.mountQualities, quality => quality.quality);
        Climb(ref rows.creatureLevels, level => level.level);
        Climb(ref rows.creatureInjectionLevels, level => level.injectionLevel);
        Climb(ref rows.wingSteps, step => step.step);
        Climb(ref rows.wingStepLevels, level => level.level);
        Climb(ref rows.wingMemoryPieceSteps, step => step.step);
        Climb(ref rows.wingMemoryPieceSlotSteps, step => step.step);

        // Rewards
        Climb(ref rows.restRewardTimes, time => time.restTime);
        Climb(ref rows.levelUpRewardEntries, entry => entry.entryId);
        Climb(ref rows.dailyAttendRewardEntries, entry => entry.day);
        Climb(ref rows.accessRewardEntries, entry => entry.entryId);
        Climb(ref rows.levelRankingRewards, reward => reward.lowRanking);
        Climb(ref rows.rookieGifts, gift => gift.giftNo);
        Climb(ref rows.openGiftRewards, reward => reward.day);
        Climb(ref rows.open7DayEventDaies, day => day.day);
        Climb(ref rows.improvementContentAchievements, grade => grade.achievement);
        Climb(ref rows.eliteMonsterKillAttrValues, value => value.killCount);
        Climb(ref rows.holyWarQuestGloryLevels, level => level.gloryLevel);
        Climb(ref rows.nationWarHeroObjectiveEntries, entry => entry.entryNo);
        Climb(ref rows.nationWarPaidTransmissions, price => price.transmissionCount);
        Climb(ref rows.guildDailyObjectiveRewards, reward => reward.rewardNo);
        Climb(ref rows.guildFoodWarehouseLevels, level => level.level);

        // Dungeons
        Climb(ref rows.expDungeonDifficulties, difficulty => difficulty.difficulty);
        Climb(ref rows.goldDungeonDifficulties, difficulty => difficulty.difficulty);
        Climb(ref rows.storyDungeonDifficulties, difficulty => difficulty.difficulty);
        Climb(ref rows.artifactRoomFloors, floor => floor.floor);
    }

    /// <summary>Equal rows, such as the same level of different things, keep their order.</summary>
    static void Climb<TRow>(ref TRow[] rows, Func<TRow, int> key)
    {
        // For a null array the left side is null, which doesn't equal false, so the array stays
        // null. An array with a null row in it is also left as it came, since the key would throw
        // on that row. Otherwise the sorted copy is written back through ref, so the field in rows
        // itself changes.
        if (rows?.Contains(default) == false)
            rows = [.. rows.OrderBy(key)];
    }
}
