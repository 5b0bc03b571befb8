namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Many places take the last level for the highest, or count up to the one reached. Rows may arrive in any order.</summary>
    void SortLadders()
    {
        // The hero
        Climb(rows.mainQuests, quest => quest.mainQuestNo);
        Climb(rows.jobChangeQuests, quest => quest.questNo);
        Climb(rows.vipLevels, level => level.vipLevel);
        Climb(rows.ranks, rank => rank.rankNo);
        Climb(rows.rankActiveSkillLevels, level => level.level);
        Climb(rows.rankPassiveSkillLevels, level => level.level);
        Climb(rows.mainGearEnchantLevelSets, set => set.setNo);
        Climb(rows.subGearSoulstoneLevelSets, set => set.setNo);
        Climb(rows.subGearSoulstoneSockets, socket => socket.socketIndex);
        Climb(rows.subGearRuneSockets, socket => socket.socketIndex);
        Climb(rows.artifactLevels, level => level.level);
        Climb(rows.costumeEnchantLevels, level => level.enchantLevel);

        // Mounts, creatures and wings
        Climb(rows.mountLevelMasters, level => level.level);
        Climb(rows.mountAwakeningLevelMasters, level => level.awakeningLevel);
        Climb(rows.mountQualities, quality => quality.quality);
        Climb(rows.creatureLevels, level => level.level);
        Climb(rows.creatureInjectionLevels, level => level.injectionLevel);
        Climb(rows.wingSteps, step => step.step);
        Climb(rows.wingStepLevels, level => level.level);
        Climb(rows.wingMemoryPieceSteps, step => step.step);
        Climb(rows.wingMemoryPieceSlotSteps, step => step.step);

        // Rewards
        Climb(rows.restRewardTimes, time => time.restTime);
        Climb(rows.levelUpRewardEntries, entry => entry.entryId);
        Climb(rows.dailyAttendRewardEntries, entry => entry.day);
        Climb(rows.accessRewardEntries, entry => entry.entryId);
        Climb(rows.levelRankingRewards, reward => reward.lowRanking);
        Climb(rows.rookieGifts, gift => gift.giftNo);
        Climb(rows.openGiftRewards, reward => reward.day);
        Climb(rows.open7DayEventDaies, day => day.day);
        Climb(rows.improvementContentAchievements, grade => grade.achievement);
        Climb(rows.eliteMonsterKillAttrValues, value => value.killCount);
        Climb(rows.holyWarQuestGloryLevels, level => level.gloryLevel);
        Climb(rows.nationWarHeroObjectiveEntries, entry => entry.entryNo);
        Climb(rows.guildDailyObjectiveRewards, reward => reward.rewardNo);
        Climb(rows.guildFoodWarehouseLevels, level => level.level);

        // Dungeons
        Climb(rows.expDungeonDifficulties, difficulty => difficulty.difficulty);
        Climb(rows.goldDungeonDifficulties, difficulty => difficulty.difficulty);
        Climb(rows.storyDungeonDifficulties, difficulty => difficulty.difficulty);
        Climb(rows.artifactRoomFloors, floor => floor.floor);
    }

    /// <summary>Equal rows, such as the same level of different things, keep their order.</summary>
    static void Climb<TRow>(TRow[]? rows, Func<TRow, int> key)
    {
        if (rows?.Contains(default) == false)
            rows.OrderBy(key).ToArray().CopyTo(rows, 0);
    }
}
