/*
 * Fills the game-wide settings that other tables don't hold. Config takes the one gameConfig
 * object and passes it to five helpers, which write straight into it and return nothing. Many
 * values lean on constants and item ids that other features use too, so a change here can move
 * more than one system. Growth closes a number of features by setting their requirement to Never;
 * whatever opens one of them, as ChargeEvents does for the yearly gem events, has to run after
 * Config.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// No two helpers set the same field, so their order is free. Keep it that way, or the later
    /// call silently wins.
    /// </summary>
    [Feature]
    void Config()
    {
        var config = _data.gameConfig;
        StartAndRevival(config);
        Fighting(config);
        Company(config);
        Growth(config);
        Display(config);
    }

    /// <summary>
    /// Every spot unpacks into X, Y, Z and the rotation around Y, in this order.
    /// </summary>
    static void StartAndRevival(WPDGameConfig config)
    {
        config.maxHeroCount = 4;
        // Belongs together with Spots.Start below: the coordinates only make sense on this
        // continent, so change both or neither.
        config.startContinentId = Ids.Continent.Brookhollow;
        (config.startXPosition, config.startYPosition, config.startZPosition, config.startYRotation) = Spots.Start;
        config.startRadius = 1.5f;
        config.startYRotationType = FixedYaw;
        (
            config.startContinentSaftyRevivalXPosition,
            config.startContinentSaftyRevivalYPosition,
            config.startContinentSaftyRevivalZPosition,
            config.startContinentSaftyRevivalYRotation
        ) = Spots.BrookhollowRevival;
        config.startContinentSaftyRevivalRadius = 2;
        config.startContinentSaftyRevivalYRotationType = FixedYaw;
        // The general place of revival is the same spot as that of the start continent above, with
        // the same radius. They are separate fields, so moving one leaves the other behind.
        config.saftyRevivalContinentId = Ids.Continent.Brookhollow;
        (config.saftyRevivalXPosition, config.saftyRevivalYPosition, config.saftyRevivalZPosition, config.saftyRevivalYRotation) =
            Spots.BrookhollowRevival;
        config.saftyRevivalRadius = 2;
        config.saftyRevivalYRotationType = FixedYaw;
        config.freeImmediateRevivalDailyCount = 3;
        config.autoSaftyRevivalWatingTime = 30;
        // AbroadLevel is a shared constant; changing the level there keeps this setting in step
        // with its other uses.
        config.nationTransmissionRequiredHeroLevel = AbroadLevel;
        (
            config.nationTransmissionExitXPosition,
            config.nationTransmissionExitYPosition,
            config.nationTransmissionExitZPosition,
            config.nationTransmissionExitYRotation
        ) = Spots.Abroad;
        config.nationTransmissionExitRadius = 2;
        config.nationTransmissionExitYRotationType = FixedYaw;
    }

    static void Fighting(WPDGameConfig config)
    {
        config.specialSkillId = 5;
        config.specialSkillMaxLak = 100;
        // Higher than the limit of the warning below, so falling health passes the potion's limit
        // first.
        config.hpPotionAutoUseHpRate = 5000;
        config.deadWarningDisplayHpRate = 3000;
        config.standingBattleRange = 16;
        config.shortDistanceBattleRange = 10;
        // Taken from RivalryFacts, so that the letter about it in Chances arrives at the very
        // level where these fights begin.
        config.pvpMinHeroLevel = RivalryFacts.FirstLevel;
        config.requirePlayerAutoModeLevel = 1;
        config.accelerationRequiredMoveDuration = 3;
        config.accelerationMoveSpeed = 700;
        config.monsterGroggyDuration = 10;
        config.monsterStealDuration = 3;
        config.cartNormalSpeed = 400;
        config.cartHighSpeed = 800;
        config.cartHighSpeedDuration = 5;
        config.cartHighSpeedDurationExtension = 2;
        config.cartAccelCoolTime = 10;
        config.maxStamina = 120;
        config.staminaRecoveryTime = 360;
        config.dungeonFreeSweepDailyCount = 2;
        config.dungeonSweepItemId = Ids.Item.SweepTicket;
    }

    static void Company(WPDGameConfig config)
    {
        config.partyMemberMaxCount = 4;
        config.partyMemberLogOutDuration = 300;
        // Invitations and applications share one value through the chained assignment. To change
        // only one, split the statement; the same goes for the other chains here.
        config.partyInvitationLifetime = config.partyApplicationLifetime = 30;
        config.partyCallCoolTime = 60;
        config.friendMaxCount = 50;
        config.tempFriendMaxCount = config.deadRecordMaxCount = 20;
        config.blacklistEntryMaxCount = 50;
        config.chattingMaxLength = 80;
        config.chattingMinInterval = 2;
        config.chattingSendHistoryMaxCount = 10;
        config.chattingDisplayMaxCount = 100;
        config.chattingBubbleDisplayDuration = 5;
        config.worldChattingDisplayDuration = 6;
        // Each hero gets three of these with the letter at level 5.
        config.worldChattingItemId = Ids.Item.Speaker;
        config.guildRequiredHeroLevel = 10;
        // More than a new hero owns: Chances.Start holds 20 and 50 diamonds, 70 together, so a
        // guild can't be founded from the first purse alone.
        config.guildCreationRequiredDia = 100;
        config.guildRejoinIntervalTime = 3600;
        config.guildApplicationReceptionMaxCount = 20;
        config.guildDailyApplicationMaxCount = 5;
        config.guildDailyBanishmentMaxCount = 5;
        config.guildInvitationLifetime = config.guildCallLifetime = config.nationCallLifetime = 60;
        config.guildNoticeMaxLength = 100;
        // Vice masters are grade 2 in Guild, where they have every right that the master has, so a
        // higher number gives full rights to more members.
        config.guildViceMasterCount = 2;
        config.guildLordCount = 4;
        config.guildRankingDisplayMaxCount = config.rankingDisplayMaxCount = 50;
        config.guildCallRadius = config.nationCallRadius = 3;
        config.guildDailyObjectiveNoticeTextKey = "GUILD_GOAL_NOTICE";
        config.guildDailyObjectiveNoticeCoolTime = 600;
        config.presentPopularityPointRankingDisplayMaxCount = config.presentContributionPointRankingDisplayMaxCount = 50;
        config.blessingListMaxCount = config.blessingQuestListMaxCount = 20;
        config.ownerProspectQuestListMaxCount = config.targetProspectQuestListMaxCount = 20;
        config.nationBasePower = 1000;
    }

    /// <summary>
    /// Not static like the other helpers, because it calls Reward for the weekend gift. The closing
    /// block gives Never to hero levels, main quest numbers and a VIP level alike, so that constant
    /// must stay out of reach of all three. To open a feature, take its field out of the chain or
    /// set it in a later step.
    /// </summary>
    void Growth(WPDGameConfig config)
    {
        config.mainGearOptionAttrMinCount = 1;
        // The upper end of the range that starts with mainGearOptionAttrMinCount; keep it at least
        // as large as that.
        config.mainGearOptionAttrMaxCount = 5;
        config.mainGearRefinementItemId = Ids.Item.RefiningSalt;
        config.mountLevelUpItemId = Ids.Item.MountFeed;
        // Shares LevelsPerQuality with the other code that uses it, so the number of levels per
        // quality is changed at the constant and not here.
        config.mountQualityUpRequiredLevelUpCount = LevelsPerQuality;
        config.equippedMountAttrFactor = 1;
        config.mountGearOptionAttrCount = 3;
        config.mountGearRefinementItemId = Ids.Item.Horseshoe;
        config.mountAwakeningRequiredHeroLevel = 15;
        config.mountAwakeningItemId = Ids.Item.MountHeart;
        // The same item as mountLevelUpItemId, so both uses draw on one stock. Supply boxes and
        // the guild's daily reward are sources of it.
        config.mountPotionAttrItemId = Ids.Item.MountFeed;
        config.wingEnchantItemId = Ids.Item.FeatherDust;
        config.wingEnchantExp = 10;
        config.restRewardRequiredHeroLevel = 5;
        config.restRewardGoldReceiveExpRate = 5000;
        config.restRewardDiaReceiveExpRate = 10000;
        config.weekendAttendItemRewardId = Reward(Ids.Item.SupplyBox, 1);
        config.mailRetentionDay = 30;
        config.simpleShopSellSlotCount = 12;
        config.mainGearDisassembleSlotCount = 12;
        config.freeWarehouseSlotCount = 30;
        config.warehouseRequiredVipLevel = 0;
        config.creatureMaxCount = 30;
        config.creatureCheerMaxCount = 3;
        config.creatureSkillSlotMaxCount = 6;
        // Two of the six slots are open from the start; this may not exceed
        // creatureSkillSlotMaxCount.
        config.creatureSkillSlotBaseOpenCount = 2;
        config.ordealQuestSlotCount = 3;
        config.todayMissionCount = 3;
        config.fieldOfHonorDisplayMaxRanking = 50;
        config.fieldOfHonorDisplayHistoryCount = 10;

        // Whatever this world has no data for yet stays closed.
        config.wingOpenRequiredHeroLevel =
            config.wingMemoryPieceInstallationRequiredHeroLevel =
            config.bountyHunterQuestRequiredHeroLevel =
            config.blessingQuestRequiredHeroLevel =
            config.openGiftRequiredHeroLevel =
            config.open7DayEventRequiredMainQuestNo =
            config.jobChangeRequiredHeroLevel =
            config.chargeEventRequiredHeroLevel =
            config.consumeEventRequiredHeroLevel = config.worldLevelExpBuffMinHeroLevel = config.sceneryQuestRequiredMainQuestNo =
            config.participationCreatureDisplayRequiredVipLevel = Never;
        config.artifactRequiredConditionType = 1;
    }

    /// <summary>
    /// Toast times follow the length of the texts: eight words get 3, twelve get 4. Whoever writes
    /// longer texts has to raise the time as well.
    /// </summary>
    static void Display(WPDGameConfig config)
    {
        config.defaultToastDisplayDuration = 3; // long enough for eight words
        config.defaultToastDisplayCount = 3;
        config.itemToastDisplayDuration = 8;
        config.battlePowerToastDisplayDuration = 2;
        config.contentOpenToastDisplayDuration = 4; // long enough for twelve words
        config.locationAreaToastDisplayDuration = 5; // a second of it fades
        config.guideToastDisplayDuration = 8; // the scene may still be opening
        config.signBoardDisplayDuration = config.noticeBoardDisplayDuration = 6;
        config.optimizationModeWaitingTime = 300;
        config.guideActivationRequiredHeroLevel = 1;
        config.menuContentOpenPreviewRequiredHeroLevel = 1;
        config.rookieGiftScratchOpenDuration = 5;
    }
}

/// <summary>Fights between heroes of different nations.</summary>
public static class RivalryFacts
{
    /// <summary>
    /// Sets the minimum level for fights between heroes and the level of a letter in Chances. The
    /// keys of that letter end in 15 and don't follow a change of this number.
    /// </summary>
    public const int FirstLevel = 15;
}
