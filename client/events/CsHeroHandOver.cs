using ClientCommon;

namespace Mrvn;

/// <summary>
/// Makes the player's hero from the answer to its login and gives every manager its share. The order counts: managers look
/// at the hero and at those before them.
/// </summary>
public static class CsHeroHandOver
{
    /// <param name="bEvent">Tells the views of all that the hero owns as of things just got.</param>
    public static CsMyHeroInfo Run(HeroLoginResponseBody login, bool bEvent)
    {
        CsNewHero.Begin(login.id);
        var hero = CsGameData.Instance.MyHeroInfo = new(login);
        CsIngameData.Instance.InitializePlayerAutoMode();
        CsIngameData.Instance.MyHeroDead = hero.Hp <= 0;        // whatever has become of the one before
        CsSharingEventManager.Instance.RequestFirebaseDynamicLinkReward();
        CsSharingEventManager.Instance.RequestFirebaseDynamicLinkReceive();
        hero.AddBelongings(login, bEvent);
        StartQuests(login);
        SetFieldDungeons(login);
        StartCommunity(login);
        StartCollections(login);
        SetPartyDungeons(login);
        StartRest(login);
        hero.UpdateBattlePower(true);
        return hero;
    }

    static void StartQuests(HeroLoginResponseBody login)
    {
        CsMainQuestManager.Instance.Init(login.currentMainQuest);
        CsThreatOfFarmQuestManager.Instance.Init(login.treatOfFarmQuest);
        CsBountyHunterQuestManager.Instance.Init(login.bountyHunterQuest, login.bountyHunterDailyStartCount, login.date);
        CsFishingQuestManager.Instance.Init(login.fishingQuest, login.fishingQuestDailyStartCount, login.date);
        CsMysteryBoxQuestManager.Instance.Init(login.mysteryBoxQuest, login.dailyMysteryBoxQuestStartCount, login.date);
        CsSecretLetterQuestManager.Instance.Init(login.secretLetterQuest, login.dailySecretLetterQuestStartCount, login.date);
        CsSecretLetterQuestManager.Instance.SecretLetterQuestTargetNationId = login.secretLetterQuestTargetNationId;
        CsDimensionRaidQuestManager.Instance.Init(login.dimensionRaidQuest, login.dailyDimensionRaidQuestStartCount, login.date);
        CsHolyWarQuestManager.Instance.Init(login.holyWarQuest, login.dailyHolyWarQuestStartSchedules, login.date);
    }

    static void SetFieldDungeons(HeroLoginResponseBody login)
    {
        if (CsGameData.Instance.AncientRelic is { } relic)
            (relic.AncientRelicDailyPlayCount, relic.AncientRelicPlayCountDate) = (login.ancientRelicDailyPlayCount, login.date);
        if (CsGameData.Instance.FieldOfHonor is { } field)
        {
            field.RewardedDailyFieldOfHonorRankingNo = login.rewardedDailyFieldOfHonorRankingNo;
            field.DailyFieldOfHonorRankingNo = login.dailyFieldOfHonorRankingNo;
            field.DailyfieldOfHonorRanking = login.dailyfieldOfHonorRanking;
            field.FieldOfHonorDailyPlayCount = login.fieldOfHonorDailyPlayCount;
        }
    }

    static void StartCommunity(HeroLoginResponseBody login)
    {
        CsCartManager.Instance.Init();
        CsContinentObjectManager.Instance.Init();
        CsOffers.Instance.Init();
        CsGuildManager.Instance.Init(login.guild, login.guildSkills, login.guildMemberGrade, login.totalGuildContributionPoint,
            login.guildContributionPoint, login.guildPoint, login.guildRejoinRemainingTime, login.guildApplications,
            login.dailyGuildApplicationCount, login.date, login.dailyGuildDonationCount, login.dailyGuildFarmQuestStartCount,
            login.guildFarmQuest, login.dailyGuildFoodWarehouseStockCount, login.receivedGuildFoodWarehouseCollectionId,
            login.guildMoralPoint, login.guildAltarDefenseMissionRemainingCoolTime, login.guildAltarRewardReceivedDate,
            login.guildMissionQuest, login.guildDailyRewardReceivedDate, login.guildSupplySupportQuestPlay, login.guildHuntingQuest,
            login.dailyGuildHuntingQuestStartCount, login.guildHuntingDonationDate, login.guildHuntingDonationRewardReceivedDate,
            login.guildDailyObjectiveRewardReceivedNo, login.guildWeeklyObjectiveRewardReceivedDate, login.guildDailyObjectiveNoticeRemainingCoolTime);
        CsNationWarManager.Instance.Init(login.nationWarDeclarations, login.weeklyNationWarDeclarationCount, login.nationWarJoined,
            login.nationWarKillCount, login.nationWarAssistCount, login.nationWarDeadCount, login.nationWarImmediateRevivalCount,
            login.dailyNationWarFreeTransmissionCount, login.dailyNationWarPaidTransmissionCount, login.dailyNationWarCallCount,
            login.nationWarCallRemainingCoolTime, login.dailyNationWarConvergingAttackCount, login.nationWarConvergingAttackRemainingCoolTime,
            login.nationWarConvergingAttackTargetArrangeId, login.nationWarMonsterInsts);
        CsSupplySupportQuestManager.Instance.Init(login.supplySupportQuest);
        CsSupplySupportQuestManager.Instance.DailySupplySupportQuestCount = login.dailySupplySupportQuestStartCount;
    }

    static void StartCollections(HeroLoginResponseBody login)
    {
        CsIllustratedBookManager.Instance.Init(login.illustratedBookExplorationStepNo, login.illustratedBookExplorationStepRewardReceivedDate,
            login.illustratedBookExplorationStepRewardReceivedStepNo, login.activationIllustratedBookIds, login.completedSceneryQuests);
        CsAccomplishmentManager.Instance.Init(login.rewardedAccomplishments, login.accMonsterKillCount, login.accSoulCoveterPlayCount,
            login.accEpicBaitItemUseCount, login.accLegendBaitItemUseCount, login.accNationWarWinCount, login.accNationWarKillCount,
            login.accNationWarCommanderKillCount, login.accNationWarImmediateRevivalCount, login.maxGold, login.maxBattlePower,
            login.maxAcquisitionMainGearGrade, login.maxEquippedMainGearEnchantLevel, 0, 0);
        CsTitleManager.Instance.Init(login.titles, login.displayTitleId, login.activationTitleId);
        CsCreatureCardManager.Instance.Init(login.creatureCards, login.activatedCreatureCardCollections, login.creatureCardCollectionFamePoint,
            login.purchasedCreatureCardShopFixedProducts, login.creatureCardShopRandomProducts, login.dailyCreatureCardShopPaidRefreshCount, login.date);
        CsEliteManager.Instance.Init(login.heroEliteMonsterKills, login.spawnedEliteMonsters, login.dailyEliteDungeonPlayCount, login.date);
    }

    static void SetPartyDungeons(HeroLoginResponseBody login)
    {
        var data = CsGameData.Instance;
        if (data.ProofOfValor is { } proof)
            SetProofOfValor(proof, login);
        if (data.SoulCoveter is { } coveter)
            coveter.SoulCoveterWeeklyPlayCount = login.weeklySoulCoveterPlayCount;
        if (data.WisdomTemple is { } temple)
            (temple.DailyWisdomTemplePlayCount, temple.WisdomTempleCleared) = (login.dailyWisdomTemplePlayCount, login.wisdomTempleCleared);
        if (data.RuinsReclaim is { } ruins)
            ruins.FreePlayCount = login.dailyRuinsReclaimFreePlayCount;
        if (data.InfiniteWar is { } infinite)
            infinite.DailyPlayCount = login.dailyInfiniteWarPlayCount;
        if (data.FearAltar is { } altar)
            altar.DailyFearAltarPlayCount = login.dailyFearAltarPlayCount;
        if (data.WarMemory is { } memory)
            memory.FreePlayCount = login.dailyWarMemoryFreePlayCount;
        if (data.OsirisRoom is { } room)
            room.DailyPlayCount = login.dailyOsirisRoomPlayCount;
        if (data.TradeShip is { } ship)
        {
            ship.PlayCount = login.dailyTradeShipPlayCount;
            ship.MyHeroTradeShipBestRecordList.Refill(login.myTradeShipBestRecords?.Select(record => new CsHeroTradeShipBestRecord(record)));
            ship.ServerHeroTradeShipBestRecordList.Refill(login.serverTradeShipBestRecords?.Select(record => new CsHeroTradeShipBestRecord(record)));
        }
        if (data.AnkouTomb is { } tomb)
        {
            tomb.PlayCount = login.dailyAnkouTombPlayCount;
            tomb.MyHeroAnkouTombBestRecordList.Refill(login.myAnkouTombBestRecords?.Select(record => new CsHeroAnkouTombBestRecord(record)));
            tomb.ServerHeroAnkouTombBestRecordList.Refill(login.serverAnkouTombBestRecords?.Select(record => new CsHeroAnkouTombBestRecord(record)));
        }
    }

    static void SetProofOfValor(CsProofOfValor proof, HeroLoginResponseBody login)
    {
        (proof.DailyPlayCount, proof.DailyPlayCountDate, proof.ProofOfValorCleared) = (login.dailyProofOfValorPlayCount, login.date, login.proofOfValorCleared);
        (proof.MyDailyFreeRefreshCount, proof.MyDailyPaidRefreshCount) = (login.dailyProofOfValorFreeRefreshCount, login.dailyProofOfValorPaidRefreshCount);
        proof.PaidRefreshCount = login.poofOfValorPaidRefreshCount;
        (proof.BossMonsterArrangeId, proof.CreatureCardId) = login.heroProofOfValorInstance is { } instance ? (instance.bossMonsterArrangeId, instance.creatureCardId) : default;
    }

    static void StartRest(HeroLoginResponseBody login)
    {
        CsDungeonManager.Instance.Init();
        CsBuffDebuffManager.Instance.Init();
        CsDailyQuestManager.Instance.Init(login.dailyQuestAcceptionCount, login.dailyQuestFreeRefreshCount, login.dailyQuests, login.date);
        CsWeeklyQuestManager.Instance.Init(login.weeklyQuest);
        CsTrueHeroQuestManager.Instance.Init(login.trueHeroQuest);
        CsSubQuestManager.Instance.Init(login.subQuests);
        CsOrdealQuestManager.Instance.Init(login.ordealQuest);
        CsBiographyManager.Instance.Init(login.biographies);
        CsFriendManager.Instance.Init(login.friends, login.tempFriends, login.blacklistEntries, login.deadRecords);
        CsLuckyShopManager.Instance.Init(login.date, login.itemLuckyShopFreePickRemainingTime, login.itemLuckyShopFreePickCount,
            login.itemLuckyShopPick1TimeCount, login.itemLuckyShopPick5TimeCount, login.creatureCardLuckyShopFreePickRemainingTime,
            login.creatureCardLuckyShopFreePickCount, login.creatureCardLuckyShopPick1TimeCount, login.creatureCardLuckyShopPick5TimeCount);
        CsBlessingQuestManager.Instance.Init(login.ownerProspectQuests, login.targetProspectQuests);
        CsCreatureManager.Instance.Init(login.creatures, login.participatedCreatureId, login.dailyCreatureVariationCount, login.date);
        CsCostumeManager.Instance.Init(login.costumes, login.equippedCostumeId, login.costumeCollectionId, login.costumeCollectionActivated);
        CsPresentManager.Instance.Init(login.weeklyPresentPopularityPoint, login.weeklyPresentContributionPoint,
            login.nationWeeklyPresentPopularityPointRankingNo, login.nationWeeklyPresentPopularityPointRanking,
            login.rewardedNationWeeklyPresentPopularityPointRankingNo, login.nationWeeklyPresentContributionPointRankingNo,
            login.nationWeeklyPresentContributionPointRanking, login.rewardedNationWeeklyPresentContributionPointRankingNo, login.date);
        CsCreatureFarmQuestManager.Instance.Init(login.dailyCreatureFarmQuestAcceptionCount, login.creatureFarmQuest, login.date);
        CsNationAllianceManager.Instance.Init(login.nationAlliances, login.nationAllianceApplications);
        CsOpenToastManager.Instance.Init();
        CsJobChangeManager.Instance.Init(login.jobChangeQuest);
        CsCashManager.Instance.Init(login.cashProductPurchaseCounts, login.firstChargeEventObjectiveCompleted, login.firstChargeEventRewarded,
            login.rechargeEventAccUnOwnDia, login.rechargeEventRewarded, login.chargeEvent, login.dailyChargeEventAccUnOwnDia,
            login.rewardedDailyChargeEventMissions, login.consumeEvent, login.dailyConsumeEventAccDia, login.rewardedDailyConsumeEventMissions, login.date);
        CsConstellationManager.Instance.Init(login.constellations, login.starEssense, login.dailyStarEssenseItemUseCount, login.date);
        CsArtifactManager.Instance.Init(login.artifactNo, login.artifactLevel, login.artifactExp, login.equippedArtifactNo);
    }
}
