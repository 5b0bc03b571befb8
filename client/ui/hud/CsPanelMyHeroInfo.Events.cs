using ClientCommon;
using Mrvn.Boot;

namespace Mrvn;

// What changes the figures of the frame. A handler without arguments hears its events whatever they bring along.
public partial class CsPanelMyHeroInfo
{
    const int c_nLastArmor = (int)EnSubGearType.Shoes, c_nLastJewel = (int)EnSubGearType.Ring;

    protected override object[] Sources =>
    [
        Hub, ToUI, MainQuests, Dungeons, CsMainQuestDungeonManager.Instance, CsIllustratedBookManager.Instance, CsBountyHunterQuestManager.Instance,
        CsMysteryBoxQuestManager.Instance, CsSecretLetterQuestManager.Instance, CsDimensionRaidQuestManager.Instance, CsFishingQuestManager.Instance,
        CsThreatOfFarmQuestManager.Instance, CsHolyWarQuestManager.Instance, CsSupplySupportQuestManager.Instance, CsGuildManager.Instance,
        CsTitleManager.Instance, CsCreatureCardManager.Instance, CsDailyQuestManager.Instance, CsWeeklyQuestManager.Instance,
        CsTrueHeroQuestManager.Instance, CsSubQuestManager.Instance, CsOrdealQuestManager.Instance, CsBiographyManager.Instance,
        CsCreatureManager.Instance, CsCreatureFarmQuestManager.Instance, CsConstellationManager.Instance, CsArtifactManager.Instance,
        CsCostumeManager.Instance, CsJobChangeManager.Instance, CsAccomplishmentManager.Instance, CsEliteManager.Instance, CsNationWarManager.Instance,
    ];

    // Strength

    [Hears(
        "EventMainGearUnequip", "EventMainGearEnchant", "EventMainGearTransit", "EventMainGearRefinementApply", "EventMainGearEnchantLevelSetActivate",
        "EventSubGearUnequip", "EventSoulstoneSocketMount", "EventSoulstoneSocketUnmount", "EventRuneSocketMount", "EventRuneSocketUnmount",
        "EventSubGearLevelUp", "EventSubGearLevelUpTotally", "EventSubGearGradeUp", "EventSubGearQualityUp", "EventMountedSoulstoneCompose",
        "EventSubGearSoulstoneLevelSetActivate", "EventMountEquip", "EventMountGearRefine", "EventMountGearEquip", "EventMountGearUnequip",
        "EventWingEquip", "EventWingEnchant", "EventWingEnchantTotally", "EventWingMemoryPieceInstall", "EventWingItemUse", "EventHeroAttrPotionUse",
        "EventHeroAttrPotionUseAll", "EventMountAwakeningLevelUp", "EventMountAttrPotionUse", "EventMountItemUse",
        "EventMyHeroInfoUpdate", "EventIllustratedBookUse", "EventIllustratedBookExplorationStepAcquire",
        "EventGuildCreate", "EventGuildExit", "EventGuildInvitationAccept", "EventGuildApplicationAccepted", "EventGuildBanished", "EventGuildSkillLevelUp",
        "EventTitleItemUse", "EventActivationTitleSet", "EventCreatureCardCollectionActivate",
        "EventCreatureParticipate", "EventCreatureParticipationCancel", "EventCreatureCheer", "EventCreatureCheerCancel", "EventCreatureRear",
        "EventCreatureInject", "EventCreatureInjectionRetrieval", "EventCreatureVariation", "EventCreatureAdditionalAttrSwitch",
        "EventCreatureSkillSlotOpen", "EventCreatureCompose", "EventConstellationEntryActivate", "EventArtifactOpened", "EventArtifactLevelUp",
        "EventCostumeEnchant", "EventCostumeCollectionShuffle", "EventCostumeCollectionActivate", "EventEliteMonsterKillCountUpdated",
        "EventToastChangeBattlePower")]     // the last one for whatever comes by itself, such as the health that a title brings
    void UpdateStrength()
    {
        UpdateBattlePower();
        UpdateHp();
    }

    // The same, by the names that are known from outside.
    public void UpdateMainGearChanged() => UpdateStrength();
    public void UpdateSubGearChanged() => UpdateStrength();
    public void UpdateMountGearChanged() => UpdateStrength();
    public void UpdateMonutLevelUp() => UpdateStrength();
    public void UpdateWingChanged() => UpdateStrength();

    [Hears(
        "EventSkillLevelUp", "EventSkillLevelUpTotally", "EventRankAcquire", "EventNationNoblesseAppointed", "EventNationNoblesseDismissed",
        "EventRankPassiveSkillLevelUp", "EventGuildBuildingLevelUp", "EventGuildBuildingLevelUpEvent", "EventTitleLifetimeEnded")]
    void OnBattlePowerChanged() => UpdateBattlePower();

    [Hears(
        "EventHpPotionUse", "EventImmediateRevive", "EventMainQuestDungeonExit", "EventMainQuestDungeonSaftyRevive", "EventMainQuestDungeonBanished",
        "EventDungeonLeft", "EventDungeonRevive", "EventUndergroundMazeEnterForUndergroundMazeRevive", "EventProofOfValorBuffBoxAcquire", "EventInfiniteWarBuffBoxAcquire",
        "EventMainQuestMonsterTransformationCanceled", "EventMainQuestMonsterTransformationFinished", "EventWarMemoryTransformationObjectInteractionFinished",
        "EventWarMemoryMonsterTransformationCancel", "EventWarMemoryMonsterTransformationFinished")]
    void OnHpChanged() => UpdateHp();

    void OnEventMountLevelUp(bool bLevelUp)
    {
        if (bLevelUp)
            UpdateStrength();
    }

    /// <summary>The quest has turned the hero into a monster.</summary>
    void OnEventAccepted(int nTransformationMonsterId)
    {
        if (nTransformationMonsterId != 0)
            UpdateStrength();
    }

    void OnEventHeroJobChange()
    {
        UpdateStrength();
        UpdateEmblem();
    }

    void OnEventMainGearEquip(Guid guidHeroGearId)
    {
        if (MyHero.GetHeroMainGear(guidHeroGearId) is { } gear)
            UI.PlayUISound(gear.MainGear.MainGearType.MainGearType == (int)EnMainGearType.Armor ? EnUISoundType.Armor : EnUISoundType.Weapon);
        UpdateStrength();
    }

    void OnEventSubGearEquip(int nSubGearId)
    {
        if (nSubGearId is >= 1 and <= c_nLastJewel)
            UI.PlayUISound(nSubGearId <= c_nLastArmor ? EnUISoundType.Armor : EnUISoundType.Ring);
        UpdateStrength();
    }

    // Gold

    [Hears("EventGoldItemUse", "EventRankRewardReceive", "EventIllustratedBookExplorationStepRewardReceive", "EventSupplySupportQuestFail")]
    void PlayGold() => UI.PlayUISound(EnUISoundType.Gold);

    [Hears("EventGoldDungeonStepCompleted", "EventGoldDungeonClear")]
    void OnGoldGained(long lGold)
    {
        if (lGold > 0)
            PlayGold();
    }

    // Experience: a number that flies off, or a line of text

    void Gain(bool bLevelUp)
    {
        UpdateLevelUpInfo();
        if (bLevelUp)
            LevelUpEvent();
    }

    // On the last level there is none any more, and nothing to be said about it.

    static void ShowExpNumber(long lExp)
    {
        if (lExp > 0)
            Hub.OnEventExpAcuisitionText(lExp);
    }

    static void ShowExpToast(long lExp)
    {
        if (lExp > 0)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_GET_EXP", lExp));
    }

    /// <summary>Results of dungeons and wars say themselves how much it was.</summary>
    [Hears(
        "EventGuildMissionComplete", "EventGuildFoodWarehouseStock", "EventDungeonExpAcquired")]
    void OnGained(bool bLevelUp) => Gain(bLevelUp);

    [Hears("EventNationWarWin", "EventNationWarLose")]
    void OnWarOver(PDItemBooty[] aBooty, long lExp, int nExploitPoint, int nObjectiveExploitPoint, PDItemBooty? ranking, PDItemBooty? lucky, bool bLevelUp) => Gain(bLevelUp);

    [Hears(
        "EventRestRewardReceiveFree", "EventRestRewardReceiveGold", "EventRestRewardReceiveDia",
        "EventBountyHunterQuestComplete", "EventMysteryBoxQuestComplete",
        "EventSecretLetterQuestComplete", "EventDimensionRaidQuestComplete", "EventFishingCastingCompleted", "EventMissionComplete", "EventHolyWarQuestComplete",
        "EventGuildSupplySupportQuestComplete", "EventGuildSupplySupportQuestCompleted", "EventDailyQuestComplete", "EventWeeklyQuestRoundCompleted",
        "EventWeeklyQuestRoundImmediatlyComplete", "EventWeeklyQuestTenRoundImmediatlyComplete", "EventWeeklyQuestRoundMoveMissionComplete",
        "EventTrueHeroQuestComplete", "EventSubQuestComplete", "EventBiographyQuestComplete", "EventCreatureFarmQuestComplete",
        "EventCreatureFarmQuestMissionMoveObjectiveComplete", "EventCreatureFarmQuestMissionCompleted", "EventGuildFarmQuestComplete", "EventGuildAltarCompleted")]
    void OnGainedNumber(bool bLevelUp, long lExp)
    {
        Gain(bLevelUp);
        ShowExpNumber(lExp);
    }

    void OnEventExpAcquisition(long lExp, bool bLevelUp) => OnGainedNumber(bLevelUp, lExp);

    // Of dungeons the bar has moved by then.

    [Hears(
        "EventExpDungeonClear", "EventFieldOfHonorClear", "EventFieldOfHonorFail", "EventProofOfValorClear", "EventProofOfValorFail",
        "EventWisdomTempleStepCompleted", "EventWisdomTemplePuzzleCompleted")]
    void OnDungeonNumber(bool bLevelUp, long lExp) => ShowExpNumber(lExp);

    void OnEventProofOfValorAbandon(int nContinentId, bool bLevelUp, long lExp) => ShowExpNumber(lExp);

    [Hears("EventExpDungeonSweep", "EventProofOfValorSweep", "EventWisdomTempleSweep")]
    void OnDungeonSwept(bool bLevelUp, long lExp) => ShowExpToast(lExp);

    void OnEventSupplySupportQuestComplete(bool bLevelUp, long lExp, long lGold)
    {
        OnGainedNumber(bLevelUp, lExp);
        OnGoldGained(lGold);
    }

    void OnEventMainQuestDungeonStepCompleted(bool bLevelUp, long lGold, long lExp) => OnEventSupplySupportQuestComplete(bLevelUp, lExp, lGold);

    [Hears(
        "EventExpPotionUse", "EventOrdealQuestSlotComplete", "EventOrdealQuestComplete",
        "EventRetrieveGold", "EventRetrieveGoldAll", "EventRetrieveDia", "EventRetrieveDiaAll", "EventTaskConsignmentComplete", "EventTaskConsignmentImmediatelyComplete")]
    void OnGainedToast(bool bLevelUp, long lExp)
    {
        Gain(bLevelUp);
        ShowExpToast(lExp);
    }

    /// <summary>Where the same person speaks on at once, the number would fly off behind the dialog.</summary>
    void OnEventCompleted(CsMainQuest csMainQuest, bool bLevelUp, long lExp)
    {
        Gain(bLevelUp);
        PlayGold();
        var nNpcId = MainQuests.PrevMainQuest?.CompletionNpc?.NpcId;
        var next = MainQuests.MainQuest;
        if (nNpcId != null && (next?.StartNpc?.NpcId == nNpcId || next?.CompletionNpc?.NpcId == nNpcId))
            ShowExpToast(lExp);
        else
            ShowExpNumber(lExp);
    }
}
