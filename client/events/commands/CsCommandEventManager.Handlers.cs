using ClientCommon;

namespace Mrvn;

// Everything that the manager hears from the server.
public partial class CsCommandEventManager
{
    protected override void Handlers()
    {
        // Accounts
        Event<SEBAccountLoginDuplicatedEventBody>(OnEventEvtAccountLoginDuplicated);

        // System messages
        Event<SEBSystemMessageEventBody>(OnEventEvtSystemMessage);

        // Main gear
        Response<MainGearEquipResponseBody>(OnEventResMainGearEquip);
        Response<MainGearUnequipResponseBody>(OnEventResMainGearUnequip);
        Response<MainGearEnchantResponseBody>(OnEventResMainGearEnchant);
        Response<MainGearTransitResponseBody>(OnEventResMainGearTransit);
        Response<MainGearRefineResponseBody>(OnEventResMainGearRefine);
        Response<MainGearRefinementApplyResponseBody>(OnEventResMainGearRefinementApply);
        Response<MainGearDisassembleResponseBody>(OnEventResMainGearDisassemble);
        Response<MainGearEnchantLevelSetActivateResponseBody>(OnEventResMainGearEnchantLevelSetActivate);

        // Sub gear, soulstones and runes
        Response<SubGearEquipResponseBody>(OnEventResSubGearEquip);
        Response<SubGearUnequipResponseBody>(OnEventResSubGearUnequip);
        Response<SoulstoneSocketMountResponseBody>(OnEventResSoulstoneSocketMount);
        Response<SoulstoneSocketUnmountResponseBody>(OnEventResSoulstoneSocketUnmount);
        Response<RuneSocketMountResponseBody>(OnEventResRuneSocketMount);
        Response<RuneSocketUnmountResponseBody>(OnEventResRuneSocketUnmount);
        Response<SubGearLevelUpResponseBody>(OnEventResSubGearLevelUp);
        Response<SubGearLevelUpTotallyResponseBody>(OnEventResSubGearLevelUpTotally);
        Response<SubGearGradeUpResponseBody>(OnEventResSubGearGradeUp);
        Response<SubGearQualityUpResponseBody>(OnEventResSubGearQualityUp);
        Response<MountedSoulstoneComposeResponseBody>(OnEventResMountedSoulstoneCompose);
        Response<SubGearSoulstoneLevelSetActivateResponseBody>(OnEventResSubGearSoulstoneLevelSetActivate);

        // Mount gear
        Response<MountGearEquipResponseBody>(OnEventResMountGearEquip);
        Response<MountGearUnequipResponseBody>(OnEventResMountGearUnequip);
        Response<MountGearRefineResponseBody>(OnEventResMountGearRefine);
        Response<MountGearPickBoxMakeResponseBody>(OnEventResMountGearPickBoxMake);
        Response<MountGearPickBoxMakeTotallyResponseBody>(OnEventResMountGearPickBoxMakeTotally);

        // Other heroes and wings
        Response<HeroInfoResponseBody>(OnEventResHeroInfo);
        Response<HeroPositionResponseBody>(OnEventResHeroPosition);
        Response<WingEquipResponseBody>(OnEventResWingEquip);
        Response<WingEnchantResponseBody>(OnEventResWingEnchant);
        Response<WingEnchantTotallyResponseBody>(OnEventResWingEnchantTotally);
        Response<WingMemoryPieceInstallResponseBody>(OnEventResWingMemoryPieceInstall);
        Event<SEBWingAcquisitionEventBody>(OnEventEvtWingAcquisition);

        // Item use
        Response<ItemComposeResponseBody>(OnEventResItemCompose);
        Response<ItemComposeTotallyResponseBody>(OnEventResItemComposeTotally);
        Response<GoldItemUseResponseBody>(OnEventResGoldItemUse);
        Response<OwnDiaItemUseResponseBody>(OnEventResOwnDiaItemUse);
        Response<HonorPointItemUseResponseBody>(OnEventResHonorPointItemUse);
        Response<ExploitPointItemUseResponseBody>(OnEventResExploitPointItemUse);
        Response<WingItemUseResponseBody>(OnEventResWingItemUse);
        Response<SpiritStoneItemUseResponseBody>(OnEventResSpiritStoneItemUse);

        // Shops, inventory, warehouse and loot
        Response<SimpleShopBuyResponseBody>(OnEventResSimpleShopBuy);
        Response<SimpleShopSellResponseBody>(OnEventResSimpleShopSell);
        Response<InventorySlotExtendResponseBody>(OnEventResInventorySlotExtend);
        Response<WarehouseDepositResponseBody>(OnEventResWarehouseDeposit);
        Response<WarehouseWithdrawResponseBody>(OnEventResWarehouseWithdraw);
        Response<WarehouseSlotExtendResponseBody>(OnEventResWarehouseSlotExtend);
        Response<DiaShopProductBuyResponseBody>(OnEventResDiaShopProductBuy);
        Event<SEBDateChangedEventBody>(OnEventEvtDateChanged);
        Event<SEBDropObjectLootedEventBody>(OnEventEvtDropObjectLooted);

        // Potions and scrolls
        Response<HpPotionUseResponseBody>(OnEventResHpPotionUse);
        Response<ReturnScrollUseResponseBody>(OnEventResReturnScrollUse);
        Response<DistortionScrollUseResponseBody>(OnEventResDistortionScrollUse);
        Response<DistortionCancelResponseBody>(OnEventResDistortionCancel);
        Event<SEBReturnScrollUseFinishedEventBody>(OnEventEvtReturnScrollUseFinished);
        Event<SEBReturnScrollUseCancelEventBody>(OnEventEvtReturnScrollUseCancel);
        Event<SEBDistortionCanceledEventBody>(OnEventEvtDistortionCanceled);

        // Boxes and quest scrolls
        Response<PickBoxUseResponseBody>(OnEventResPickBoxUse);
        Response<MainGearBoxUseResponseBody>(OnEventResMainGearBoxUse);
        Response<ExpPotionUseResponseBody>(OnEventResExpPotionUse);
        Response<ExpScrollUseResponseBody>(OnEventResExpScrollUse);
        Response<BountyHunterQuestScrollUseResponseBody>(OnEventResBountyHunterQuestScrollUse);
        Response<FishingBaitUseResponseBody>(OnEventResFishingBaitUse);

        // Mail
        Response<MailReceiveResponseBody>(OnEventResMailReceive);
        Response<MailReceiveAllResponseBody>(OnEventResMailReceiveAll);
        Response<MailDeleteResposneBody>(ClientCommandName.MailDelete, OnEventResMailDelete);
        Response<MailDeleteAllResponseBody>(OnEventResMailDeleteAll);
        Event<SEBNewMailEventBody>(OnEventEvtNewMail);

        // Growth
        Response<SkillLevelUpResponseBody>(OnEventResSkillLevelUp);
        Response<SkillLevelUpTotallyResponseBody>(OnEventResSkillLevelUpTotally);
        Response<MountEquipResponseBody>(OnEventResMountEquip);
        Response<MountLevelUpResponseBody>(OnEventResMountLevelUp);
        Response<MountGetOnResponseBody>(OnEventResMountGetOn);
        Response<MountAwakeningLevelUpResponseBody>(OnEventResMountAwakeningLevelUp);
        Response<MountAttrPotionUseResponseBody>(OnEventResMountAttrPotionUse);
        Response<MountItemUseResponseBody>(OnEventResMountItemUse);
        Response<StaminaBuyResponseBody>(OnEventResStaminaBuy);
        Response<BattleSettingSetResponseBody>(OnEventResBattleSettingSet);
        Response<HeroAttrPotionUseResponseBody>(OnEventResHeroAttrPotionUse);
        Response<HeroAttrPotionUseAllResponseBody>(OnEventResHeroAttrPotionUseAll);
        Event<SEBLakAcquisitionEventBody>(OnEventEvtLakAcquisition);
        Event<SEBExpAcquisitionEventBody>(OnEventEvtExpAcquisition);
        Event<SEBStaminaAutoRecoveryEventBody>(OnEventEvtStaminaAutoRecovery);
        Event<SEBStaminaScheduleRecoveryEventBody>(OnEventEvtStaminaScheduleRecovery);
        Event<SEBServerMaxLevelUpdatedEventBody>(OnEventEvtServerMaxLevelUpdated);

        // Revival and travel
        Response<ImmediateReviveResponseBody>(OnEventResImmediateRevive);
        Response<ContinentSaftyReviveResponseBody>(OnEventResContinentSaftyRevive);
        Response<ContinentTransmissionResponseBody>(OnEventResContinentTransmission);
        Response<NationTransmissionResponseBody>(OnEventResNationTransmission);
        ForeignResponse<GroggyMonsterItemStealStartResponseBody>(OnEventResGroggyMonsterItemStealStart);
        Response<PortalEnterResponseBody>(OnEventResPortalEnter);
        Event<SEBContinentBanishedEventBody>(OnEventEvtContinentBanished);
        Event<SEBGroggyMonsterItemStealCancelEventBody>(OnEventEvtGroggyMonsterItemStealCancel);
        Event<SEBGroggyMonsterItemStealFinishedEventBody>(OnEventEvtGroggyMonsterItemStealFinished);

        // Events and rewards
        Response<RestRewardReceiveFreeResponseBody>(OnEventResRestRewardReceiveFree);
        Response<RestRewardReceiveGoldResponseBody>(OnEventResRestRewardReceiveGold);
        Response<RestRewardReceiveDiaResponseBody>(OnEventResRestRewardReceiveDia);
        Response<AchievementRewardReceiveResponseBody>(OnEventResAchievementRewardReceive);
        Response<VipLevelRewardReceiveResponseBody>(OnEventResVipLevelRewardReceive);
        Response<TodayMissionTutorialStartResponseBody>(OnEventResTodayMissionTutorialStart);
        Response<NpcShopProductBuyResponseBody>(OnEventResNpcShopProductBuy);
        Response<Open7DayEventMissionRewardReceiveResponseBody>(OnEventResOpen7DayEventMissionRewardReceive);
        Response<Open7DayEventProductBuyResponseBody>(OnEventResOpen7DayEventProductBuy);
        Response<Open7DayEventRewardReceiveResponseBody>(OnEventResOpen7DayEventRewardReceive);
        Response<LimitationGiftRewardReceiveResponseBody>(OnEventResLimitationGiftRewardReceive);
        Response<WeekendRewardSelectResponseBody>(OnEventResWeekendRewardSelect);
        Response<WeekendRewardReceiveResponseBody>(OnEventResWeekendRewardReceive);
        Event<SEBTodayTaskUpdatedEventBody>(OnEventEvtTodayTaskUpdated);
        Event<SEBNoticeEventBody>(OnEventEvtNotice);
        Event<SEBOpen7DayEventProgressCountUpdatedEventBody>(OnEventEvtOpen7DayEventProgressCountUpdated);

        // The nation
        Response<HeroSearchResponseBody>(OnEventResHeroSearch);
        Response<NationDonateResponseBody>(OnEventResNationDonate);
        Response<NationNoblesseAppointResponseBody>(OnEventResNationNoblesseAppoint);
        Response<NationNoblesseDismissResponseBody>(OnEventResNationNoblesseDismiss);
        Response<NationCallResponseBody>(OnEventResNationCall);
        Response<NationCallTransmissionResponseBody>(OnEventResNationCallTransmission);
        Event<SEBNationNoblesseAppointmentEventBody>(OnEventEvtNationNoblesseAppointment);
        Event<SEBNationNoblesseDismissalEventBody>(OnEventEvtNationNoblesseDismissal);
        Event<SEBNationFundChangedEventBody>(OnEventEvtNationFundChanged);
        Event<SEBNationCallEventBody>(OnEventEvtNationCall);

        // Retrieval, consignment and halidoms
        Response<RetrieveGoldResponseBody>(OnEventResRetrieveGold);
        Response<RetrieveGoldAllResponseBody>(OnEventResRetrieveGoldAll);
        Response<RetrieveDiaResponseBody>(OnEventResRetrieveDia);
        Response<RetrieveDiaAllResponseBody>(OnEventResRetrieveDiaAll);
        Response<TaskConsignmentStartResponseBody>(OnEventResTaskConsignmentStart);
        Response<TaskConsignmentCompleteResponseBody>(OnEventResTaskConsignmentComplete);
        Response<TaskConsignmentImmediatelyCompleteResponseBody>(OnEventResTaskConsignmentImmediatelyComplete);
        Response<FearAltarHalidomElementalRewardReceiveResponseBody>(OnEventResFearAltarHalidomElementalRewardReceive);
        Response<FearAltarHalidomCollectionRewardReceiveResponseBody>(OnEventResFearAltarHalidomCollectionRewardReceive);
        Event<SEBRetrievalProgressCountUpdatedEventBody>(OnEventEvtRetrievalProgressCountUpdated);
        Event<SEBFearAltarHalidomAcquisitionEventBody>(OnEventEvtFearAltarHalidomAcquisition);

        // Ranks and rankings
        Response<RankAcquireResponseBody>(OnEventResRankAcquire);
        Response<RankRewardReceiveResponseBody>(OnEventResRankRewardReceive);
        Response<RankActiveSkillLevelUpResponseBody>(OnEventResRankActiveSkillLevelUp);
        Response<RankActiveSkillSelectResponseBody>(OnEventResRankActiveSkillSelect);
        Response<RankPassiveSkillLevelUpResponseBody>(OnEventResRankPassiveSkillLevelUp);
        Response<HonorShopProductBuyResponseBody>(OnEventResHonorShopProductBuy);
        Response<ServerBattlePowerRankingResponseBody>(OnEventResServerBattlePowerRanking);
        Response<ServerJobBattlePowerRankingResponseBody>(OnEventResServerJobBattlePowerRanking);
        Response<ServerLevelRankingResponseBody>(OnEventResServerLevelRanking);
        Response<ServerLevelRankingRewardReceiveResponseBody>(OnEventResServerLevelRankingRewardReceive);
        Response<NationBattlePowerRankingResponseBody>(OnEventResNationBattlePowerRanking);
        Response<NationExploitPointRankingResponseBody>(OnEventResNationExploitPointRanking);
        Response<ServerCreatureCardRankingResponseBody>(OnEventResServerCreatureCardRanking);
        Response<ServerIllustratedBookRankingResponseBody>(OnEventResServerIllustratedBookRanking);
        Event<SEBDailyServerLevelRankingUpdatedEventBody>(OnEventEvtDailyServerLevelRankingUpdated);
        Event<SEBDailyServerNationPowerRankingUpdatedEventBody>(OnEventEvtDailyServerNationPowerRankingUpdated);

        // The party
        Response<PartySurroundingHeroListResponseBody>(OnEventResPartySurroundingHeroList);
        Response<PartySurroundingPartyListResponseBody>(OnEventResPartySurroundingPartyList);
        Response<PartyCreateResponseBody>(OnEventResPartyCreate);
        Response<PartyExitResponseBody>(OnEventResPartyExit);
        Response<PartyMemberBanishResponseBody>(OnEventResPartyMemberBanish);
        Response<PartyCallResponseBody>(OnEventResPartyCall);
        Response<PartyDisbandResponseBody>(OnEventResPartyDisband);
        Response<PartyApplyResponseBody>(OnEventResPartyApply);
        Response<PartyApplicationAcceptResponseBody>(OnEventResPartyApplicationAccept);
        Response<PartyApplicationRefuseResponseBody>(OnEventResPartyApplicationRefuse);
        Response<PartyInviteResponseBody>(OnEventResPartyInvite);
        Response<PartyInvitationAcceptResponseBody>(OnEventResPartyInvitationAccept);
        Response<PartyInvitationRefuseResponseBody>(OnEventResPartyInvitationRefuse);
        Response<PartyMasterChangeResponseBody>(OnEventResPartyMasterChange);
        Event<SEBPartyApplicationArrivedEventBody>(OnEventEvtPartyApplicationArrived);
        Event<SEBPartyApplicationCanceledEventBody>(OnEventEvtPartyApplicationCanceled);
        Event<SEBPartyApplicationAcceptedEventBody>(OnEventEvtPartyApplicationAccepted);
        Event<SEBPartyApplicationRefusedEventBody>(OnEventEvtPartyApplicationRefused);
        Event<SEBPartyApplicationLifetimeEndedEventBody>(OnEventEvtPartyApplicationLifetimeEnded);
        Event<SEBPartyInvitationArrivedEventBody>(OnEventEvtPartyInvitationArrived);
        Event<SEBPartyInvitationCanceledEventBody>(OnEventEvtPartyInvitationCanceled);
        Event<SEBPartyInvitationAcceptedEventBody>(OnEventEvtPartyInvitationAccepted);
        Event<SEBPartyInvitationRefusedEventBody>(OnEventEvtPartyInvitationRefused);
        Event<SEBPartyInvitationLifetimeEndedEventBody>(OnEventEvtPartyInvitationLifetimeEnded);
        Event<SEBPartyMemberEnterEventBody>(OnEventEvtPartyMemberEnter);
        Event<SEBPartyMemberExitEventBody>(OnEventEvtPartyMemberExit);
        Event<SEBPartyBanishedEventBody>(OnEventEvtPartyBanished);
        Event<SEBPartyMasterChangedEventBody>(OnEventEvtPartyMasterChanged);
        Event<SEBPartyCallEventBody>(OnEventEvtPartyCall);
        Event<SEBPartyDisbandedEventBody>(OnEventEvtPartyDisbanded);
        Event<SEBPartyMembersUpdatedEventBody>(OnEventEvtPartyMembersUpdated);

        // Chat
        Response<ChattingMessageSendResponseBody>(OnEventResChattingMessageSend);
        Event<SEBChattingMessageReceivedEventBody>(OnEventEvtChattingMessageReceived);

        // Missions and gifts
        Response<LevelUpRewardReceiveResponseBody>(OnEventResLevelUpRewardReceive);
        Response<DailyAccessTimeRewardReceiveResponseBody>(OnEventResDailyAccessTimeRewardReceive);
        Response<AttendRewardReceiveResponseBody>(OnEventResAttendRewardReceive);
        Response<SeriesMissionRewardReceiveResponseBody>(OnEventResSeriesMissionRewardReceive);
        Response<TodayMissionRewardReceiveResponseBody>(OnEventResTodayMissionRewardReceive);
        Response<RookieGiftReceiveResponseBody>(OnEventResRookieGiftReceive);
        Response<OpenGiftReceiveResponseBody>(OnEventResOpenGiftReceive);
        Response<AttainmentRewardReceiveResponseBody>(OnEventResAttainmentRewardReceive);
        Event<SEBSeriesMissionUpdatedEventBody>(OnEventEvtSeriesMissionUpdated);
        Event<SEBTodayMissionListChangedEventBody>(OnEventEvtTodayMissionListChanged);
        Event<SEBTodayMissionUpdatedEventBody>(OnEventEvtTodayMissionUpdated);
    }
}
