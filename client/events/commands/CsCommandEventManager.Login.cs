using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// Back into the game after a lost connection: account, then hero. The answer describes the whole hero, so everything that
// the client knows of it is built anew. The first way in is the intro's; it ends in the same StartHero.
public partial class CsCommandEventManager
{
    static readonly Dictionary<int, string> s_dicLoginRefusal = new()
    {
        [101] = "101 - 已在登录中或已登录。",
        [102] = "102 - 虚拟游戏服务器不存在。",
        [103] = "103 - 游戏服务器不同。",
        [104] = "104 -  用户不存在。",
        [105] = "105 - 访问密钥不一致。",
        [106] = "106 - 当前用户过多。",
    };

    static readonly Dictionary<int, string> s_dicHeroLoginRefusal = new()
    {
        [101] = "101 - 该英雄不存在。",
        [102] = "102 - 英雄创建尚未完成。",
    };

    public void SendLogin()
    {
        ForgetCommand();
        Command<LoginResponseBody>(new LoginCommandBody
        {
            virtualGameServerId = CsConfiguration.Instance.GameServerSelected!.VirtualGameServerId,
            accessToken = CsConfiguration.Instance.User!.AccessToken,
        }, OnEventResLogin);
    }

    void OnEventResLogin(int nReturnCode, LoginResponseBody responseBody)
    {
        Log.Info($"OnEventResLogin : {nReturnCode}");
        if (nReturnCode == 0)
            SendHeroLogin();
        else
            RefuseLogin(nameof(OnEventResLogin), nReturnCode, s_dicLoginRefusal, "A01_ERROR_007");
    }

    public void SendHeroLogin() => Command<HeroLoginResponseBody>(new HeroLoginCommandBody { id = MyHero.HeroId }, OnEventResHeroLogin);

    void OnEventResHeroLogin(int nReturnCode, HeroLoginResponseBody responseBody)
    {
        Log.Info($"OnEventResHeroLogin : {nReturnCode}");
        if (nReturnCode != 0)
        {
            RefuseLogin(nameof(OnEventResHeroLogin), nReturnCode, s_dicHeroLoginRefusal, "A01_ERROR_006");
            return;
        }
        StartHero(responseBody, bEvent: false);
        MyHero.IsCreateEnter = false;
        ToUI.OnEventHeroLogin();
    }

    /// <summary>Without a login the world is dead: the player reads why and goes back to the intro.</summary>
    static void RefuseLogin(string strHandler, int nReturnCode, Dictionary<int, string> dicRefusal, string strKey)
    {
        Log.Error($"ERROR ({strHandler}) : {dicRefusal.GetValueOrDefault(nReturnCode, nReturnCode.ToString())}");
        ToUI.OnEventLoginRefused(FailureText(nReturnCode, strKey, dicRefusal.Count)!);
    }

    /// <summary>Builds the hero from the answer to its login and starts all managers with their part of it.</summary>
    /// <param name="bEvent">Tells the views of all that the hero owns as of things just got.</param>
    public static void StartHero(HeroLoginResponseBody login, bool bEvent)
    {
        CsGameData.Instance.MyHeroInfo = new(login);
        CsIngameData.Instance.InitializePlayerAutoMode();
        CsSharingEventManager.Instance.RequestFirebaseDynamicLinkReward();
        CsSharingEventManager.Instance.RequestFirebaseDynamicLinkReceive();
        MyHero.AddBelongings(login, bEvent);
        SetDungeons(login);
        StartQuests(login);
        StartNationAndGuild(login);
        StartCollections(login);
        StartFriendsAndShops(login);
        CsCartManager.Instance.Init();
        CsContinentObjectManager.Instance.Init();
        CsDungeonManager.Instance.Init();
        CsBuffDebuffManager.Instance.Init();
        CsOpenToastManager.Instance.Init();
        MyHero.UpdateBattlePower(true);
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
        CsSupplySupportQuestManager.Instance.Init(login.supplySupportQuest);
        CsSupplySupportQuestManager.Instance.DailySupplySupportQuestCount = login.dailySupplySupportQuestStartCount;
        CsEliteManager.Instance.Init(login.heroEliteMonsterKills, login.spawnedEliteMonsters, login.dailyEliteDungeonPlayCount, login.date);
        CsDailyQuestManager.Instance.Init(login.dailyQuestAcceptionCount, login.dailyQuestFreeRefreshCount, login.dailyQuests, login.date);
        CsWeeklyQuestManager.Instance.Init(login.weeklyQuest);
        CsTrueHeroQuestManager.Instance.Init(login.trueHeroQuest);
        CsSubQuestManager.Instance.Init(login.subQuests);
        CsOrdealQuestManager.Instance.Init(login.ordealQuest);
        CsBiographyManager.Instance.Init(login.biographies);
        CsBlessingQuestManager.Instance.Init(login.ownerProspectQuests, login.targetProspectQuests);
        CsCreatureFarmQuestManager.Instance.Init(login.dailyCreatureFarmQuestAcceptionCount, login.creatureFarmQuest, login.date);
        CsJobChangeManager.Instance.Init(login.jobChangeQuest);
    }

    static void StartNationAndGuild(HeroLoginResponseBody login)
    {
        CsGuildManager.Instance.Init(
            login.guild, login.guildSkills, login.guildMemberGrade, login.totalGuildContributionPoint, login.guildContributionPoint, login.guildPoint,
            login.guildRejoinRemainingTime, login.guildApplications, login.dailyGuildApplicationCount, login.date, login.dailyGuildDonationCount,
            login.dailyGuildFarmQuestStartCount, login.guildFarmQuest, login.dailyGuildFoodWarehouseStockCount,
            login.receivedGuildFoodWarehouseCollectionId, login.guildMoralPoint, login.guildAltarDefenseMissionRemainingCoolTime,
            login.guildAltarRewardReceivedDate, login.guildMissionQuest, login.guildDailyRewardReceivedDate, login.guildSupplySupportQuestPlay,
            login.guildHuntingQuest, login.dailyGuildHuntingQuestStartCount, login.guildHuntingDonationDate,
            login.guildHuntingDonationRewardReceivedDate, login.guildDailyObjectiveRewardReceivedNo, login.guildWeeklyObjectiveRewardReceivedDate,
            login.guildDailyObjectiveNoticeRemainingCoolTime);
        CsNationWarManager.Instance.Init(
            login.nationWarDeclarations, login.weeklyNationWarDeclarationCount, login.nationWarJoined, login.nationWarKillCount,
            login.nationWarAssistCount, login.nationWarDeadCount, login.nationWarImmediateRevivalCount, login.dailyNationWarFreeTransmissionCount,
            login.dailyNationWarPaidTransmissionCount, login.dailyNationWarCallCount, login.nationWarCallRemainingCoolTime,
            login.dailyNationWarConvergingAttackCount, login.nationWarConvergingAttackRemainingCoolTime,
            login.nationWarConvergingAttackTargetArrangeId, login.nationWarMonsterInsts);
        CsNationAllianceManager.Instance.Init(login.nationAlliances, login.nationAllianceApplications);
    }

    static void StartCollections(HeroLoginResponseBody login)
    {
        CsIllustratedBookManager.Instance.Init(
            login.illustratedBookExplorationStepNo, login.illustratedBookExplorationStepRewardReceivedDate,
            login.illustratedBookExplorationStepRewardReceivedStepNo, login.activationIllustratedBookIds, login.completedSceneryQuests);
        CsAccomplishmentManager.Instance.Init(
            login.rewardedAccomplishments, login.accMonsterKillCount, login.accSoulCoveterPlayCount, login.accEpicBaitItemUseCount,
            login.accLegendBaitItemUseCount, login.accNationWarWinCount, login.accNationWarKillCount, login.accNationWarCommanderKillCount,
            login.accNationWarImmediateRevivalCount, login.maxGold, login.maxBattlePower, login.maxAcquisitionMainGearGrade,
            login.maxEquippedMainGearEnchantLevel, 0, 0);
        CsTitleManager.Instance.Init(login.titles, login.displayTitleId, login.activationTitleId);
        CsCreatureCardManager.Instance.Init(
            login.creatureCards, login.activatedCreatureCardCollections, login.creatureCardCollectionFamePoint,
            login.purchasedCreatureCardShopFixedProducts, login.creatureCardShopRandomProducts, login.dailyCreatureCardShopPaidRefreshCount,
            login.date);
        CsCreatureManager.Instance.Init(login.creatures, login.participatedCreatureId, login.dailyCreatureVariationCount, login.date);
        CsCostumeManager.Instance.Init(login.costumes, login.equippedCostumeId, login.costumeCollectionId, login.costumeCollectionActivated);
        CsConstellationManager.Instance.Init(login.constellations, login.starEssense, login.dailyStarEssenseItemUseCount, login.date);
        CsArtifactManager.Instance.Init(login.artifactNo, login.artifactLevel, login.artifactExp, login.equippedArtifactNo);
    }

    static void StartFriendsAndShops(HeroLoginResponseBody login)
    {
        CsFriendManager.Instance.Init(login.friends, login.tempFriends, login.blacklistEntries, login.deadRecords);
        CsPresentManager.Instance.Init(
            login.weeklyPresentPopularityPoint, login.weeklyPresentContributionPoint, login.nationWeeklyPresentPopularityPointRankingNo,
            login.nationWeeklyPresentPopularityPointRanking, login.rewardedNationWeeklyPresentPopularityPointRankingNo,
            login.nationWeeklyPresentContributionPointRankingNo, login.nationWeeklyPresentContributionPointRanking,
            login.rewardedNationWeeklyPresentContributionPointRankingNo, login.date);
        CsLuckyShopManager.Instance.Init(
            login.date, login.itemLuckyShopFreePickRemainingTime, login.itemLuckyShopFreePickCount, login.itemLuckyShopPick1TimeCount,
            login.itemLuckyShopPick5TimeCount, login.creatureCardLuckyShopFreePickRemainingTime, login.creatureCardLuckyShopFreePickCount,
            login.creatureCardLuckyShopPick1TimeCount, login.creatureCardLuckyShopPick5TimeCount);
        CsCashManager.Instance.Init(
            login.cashProductPurchaseCounts, login.firstChargeEventObjectiveCompleted, login.firstChargeEventRewarded, login.rechargeEventAccUnOwnDia,
            login.rechargeEventRewarded, login.chargeEvent, login.dailyChargeEventAccUnOwnDia, login.rewardedDailyChargeEventMissions,
            login.consumeEvent, login.dailyConsumeEventAccDia, login.rewardedDailyConsumeEventMissions, login.date);
    }

    /// <summary>The records of the dungeons carry how often this hero has played them. What the game data lacks is left out.</summary>
    static void SetDungeons(HeroLoginResponseBody login)
    {
        var data = CsGameData.Instance;
        if (data.AncientRelic is { } relic)
            (relic.AncientRelicDailyPlayCount, relic.AncientRelicPlayCountDate) = (login.ancientRelicDailyPlayCount, login.date);
        if (data.SoulCoveter is { } coveter)
            coveter.SoulCoveterWeeklyPlayCount = login.weeklySoulCoveterPlayCount;
        if (data.WisdomTemple is { } temple)
            (temple.DailyWisdomTemplePlayCount, temple.WisdomTempleCleared) = (login.dailyWisdomTemplePlayCount, login.wisdomTempleCleared);
        if (data.RuinsReclaim is { } ruins)
            ruins.FreePlayCount = login.dailyRuinsReclaimFreePlayCount;
        if (data.InfiniteWar is { } war)
            war.DailyPlayCount = login.dailyInfiniteWarPlayCount;
        if (data.FearAltar is { } altar)
            altar.DailyFearAltarPlayCount = login.dailyFearAltarPlayCount;
        if (data.WarMemory is { } memory)
            memory.FreePlayCount = login.dailyWarMemoryFreePlayCount;
        if (data.OsirisRoom is { } room)
            room.DailyPlayCount = login.dailyOsirisRoomPlayCount;
        SetFieldOfHonor(data.FieldOfHonor, login);
        SetProofOfValor(data.ProofOfValor, login);
        SetBestRecords(data, login);
    }

    static void SetFieldOfHonor(CsFieldOfHonor? field, HeroLoginResponseBody login)
    {
        if (field == null)
            return;
        field.FieldOfHonorDailyPlayCount = login.fieldOfHonorDailyPlayCount;
        field.DailyFieldOfHonorRankingNo = login.dailyFieldOfHonorRankingNo;
        field.DailyfieldOfHonorRanking = login.dailyfieldOfHonorRanking;
        field.RewardedDailyFieldOfHonorRankingNo = login.rewardedDailyFieldOfHonorRankingNo;
    }

    static void SetProofOfValor(CsProofOfValor? proof, HeroLoginResponseBody login)
    {
        if (proof == null)
            return;
        (proof.DailyPlayCount, proof.DailyPlayCountDate, proof.ProofOfValorCleared) = (login.dailyProofOfValorPlayCount, login.date, login.proofOfValorCleared);
        (proof.MyDailyFreeRefreshCount, proof.MyDailyPaidRefreshCount) = (login.dailyProofOfValorFreeRefreshCount, login.dailyProofOfValorPaidRefreshCount);
        proof.PaidRefreshCount = login.poofOfValorPaidRefreshCount;
        if (login.heroProofOfValorInstance is { } instance)
            (proof.BossMonsterArrangeId, proof.CreatureCardId) = (instance.bossMonsterArrangeId, instance.creatureCardId);
    }

    static void SetBestRecords(CsGameData data, HeroLoginResponseBody login)
    {
        if (data.TradeShip is { } ship)
        {
            ship.PlayCount = login.dailyTradeShipPlayCount;
            ship.MyHeroTradeShipBestRecordList.Refill((login.myTradeShipBestRecords ?? []).Select(record => new CsHeroTradeShipBestRecord(record)));
            ship.ServerHeroTradeShipBestRecordList.Refill((login.serverTradeShipBestRecords ?? []).Select(record => new CsHeroTradeShipBestRecord(record)));
        }
        if (data.AnkouTomb is { } tomb)
        {
            tomb.PlayCount = login.dailyAnkouTombPlayCount;
            tomb.MyHeroAnkouTombBestRecordList.Refill((login.myAnkouTombBestRecords ?? []).Select(record => new CsHeroAnkouTombBestRecord(record)));
            tomb.ServerHeroAnkouTombBestRecordList.Refill((login.serverAnkouTombBestRecords ?? []).Select(record => new CsHeroAnkouTombBestRecord(record)));
        }
    }
}
