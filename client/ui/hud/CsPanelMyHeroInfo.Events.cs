/*
 * Maps game events to the parts of the hero's frame that they change. Strength handlers redraw
 * battle power, hit points or both from the current state of MyHero. Most experience handlers go
 * through Gain, which redraws the frame and announces a new level, and then show the amount as a
 * floating number or a toast. Several events carry the same values in a different order or may
 * carry zero, which is why there are many similar handlers.
 */
using ClientCommon;
using Mrvn.Boot;

namespace Mrvn;

// Events that change the values shown. A handler without parameters can handle events with any arguments.
public partial class CsPanelMyHeroInfo
{
    /// <summary>
    /// These bounds choose the sound in OnEventSubGearEquip, which relies on armour types being
    /// numbered from 1 to Shoes and jewels after them up to Ring.
    /// </summary>
    const int c_nLastArmor = (int)EnSubGearType.Shoes, c_nLastJewel = (int)EnSubGearType.Ring;

    protected override object[] Sources =>
    [
        Hub,
        ToUI,
        MainQuests,
        Dungeons,
        CsMainQuestDungeonManager.Instance,
        CsIllustratedBookManager.Instance,
        CsBountyHunterQuestManager.Instance,
        CsMysteryBoxQuestManager.Instance,
        CsSecretLetterQuestManager.Instance,
        CsDimensionRaidQuestManager.Instance,
        CsFishingQuestManager.Instance,
        CsThreatOfFarmQuestManager.Instance, CsHolyWarQuestManager.Instance, CsSupplySupportQuestManager.Instance, CsGuildManager.Instance,
        CsTitleManager.Instance, CsCreatureCardManager.Instance, CsDailyQuestManager.Instance, CsWeeklyQuestManager.Instance,
        CsTrueHeroQuestManager.Instance, CsSubQuestManager.Instance, CsOrdealQuestManager.Instance, CsBiographyManager.Instance,
        CsCreatureManager.Instance, CsCreatureFarmQuestManager.Instance, CsConstellationManager.Instance, CsArtifactManager.Instance,
        CsCostumeManager.Instance,
        CsJobChangeManager.Instance,
        CsAccomplishmentManager.Instance,
        CsEliteManager.Instance,
        CsNationWarManager.Instance,
    ];

    // Battle power and hit points

    [Hears(
        "EventMainGearUnequip",
        "EventMainGearEnchant",
        "EventMainGearTransit",
        "EventMainGearRefinementApply",
        "EventMainGearEnchantLevelSetActivate",
        "EventSubGearUnequip", "EventSoulstoneSocketMount", "EventSoulstoneSocketUnmount", "EventRuneSocketMount", "EventRuneSocketUnmount",
        "EventSubGearLevelUp", "EventSubGearLevelUpTotally", "EventSubGearGradeUp", "EventSubGearQualityUp", "EventMountedSoulstoneCompose",
        "EventSubGearSoulstoneLevelSetActivate", "EventMountEquip", "EventMountGearRefine", "EventMountGearEquip", "EventMountGearUnequip",
        "EventWingEquip",
        "EventWingEnchant",
        "EventWingEnchantTotally",
        "EventWingMemoryPieceInstall",
        "EventWingItemUse",
        "EventHeroAttrPotionUse",
        "EventHeroAttrPotionUseAll", "EventMountAwakeningLevelUp", "EventMountAttrPotionUse", "EventMountItemUse",
        "EventMyHeroInfoUpdate", "EventIllustratedBookUse", "EventIllustratedBookExplorationStepAcquire",
        "EventGuildCreate",
        "EventGuildExit",
        "EventGuildInvitationAccept",
        "EventGuildApplicationAccepted",
        "EventGuildBanished",
        "EventGuildSkillLevelUp",
        "EventTitleItemUse", "EventActivationTitleSet", "EventCreatureCardCollectionActivate",
        "EventCreatureParticipate",
        "EventCreatureParticipationCancel",
        "EventCreatureCheer",
        "EventCreatureCheerCancel",
        "EventCreatureRear",
        "EventCreatureInject", "EventCreatureInjectionRetrieval", "EventCreatureVariation", "EventCreatureAdditionalAttrSwitch",
        "EventCreatureSkillSlotOpen",
        "EventCreatureCompose",
        "EventConstellationEntryActivate",
        "EventArtifactOpened",
        "EventArtifactLevelUp",
        "EventCostumeEnchant", "EventCostumeCollectionShuffle", "EventCostumeCollectionActivate", "EventEliteMonsterKillCountUpdated",
        "EventToastChangeBattlePower")] // this one covers changes without an event of their own, such as the hit points from a title
    void UpdateStrength()
    {
        // Level and experience are left out, so unlike UpdateLevelUpInfo this does not raise
        // OnEventMyHeroExpUp.
        UpdateBattlePower();
        UpdateHp();
    }

    // Aliases, kept because code loaded later may call these names.
    public void UpdateMainGearChanged() => UpdateStrength();
    public void UpdateSubGearChanged() => UpdateStrength();
    public void UpdateMountGearChanged() => UpdateStrength();
    public void UpdateMonutLevelUp() => UpdateStrength();
    public void UpdateWingChanged() => UpdateStrength();

    /// <summary>
    /// These events redraw the battle power only. One that can also change the hit points belongs
    /// on UpdateStrength.
    /// </summary>
    [Hears(
        "EventSkillLevelUp", "EventSkillLevelUpTotally", "EventRankAcquire", "EventNationNoblesseAppointed", "EventNationNoblesseDismissed",
        "EventRankPassiveSkillLevelUp", "EventGuildBuildingLevelUp", "EventGuildBuildingLevelUpEvent", "EventTitleLifetimeEnded")]
    void OnBattlePowerChanged() => UpdateBattlePower();

    /// <summary>
    /// The counterpart for hit points: the battle power text is left as it is, so an event that
    /// changes both belongs on UpdateStrength.
    /// </summary>
    [Hears(
        "EventHpPotionUse",
        "EventImmediateRevive",
        "EventMainQuestDungeonExit",
        "EventMainQuestDungeonSaftyRevive",
        "EventMainQuestDungeonBanished",
        "EventDungeonLeft",
        "EventDungeonRevive",
        "EventUndergroundMazeEnterForUndergroundMazeRevive",
        "EventProofOfValorBuffBoxAcquire",
        "EventInfiniteWarBuffBoxAcquire",
        "EventMainQuestMonsterTransformationCanceled",
        "EventMainQuestMonsterTransformationFinished",
        "EventWarMemoryTransformationObjectInteractionFinished",
        "EventWarMemoryMonsterTransformationCancel", "EventWarMemoryMonsterTransformationFinished")]
    void OnHpChanged() => UpdateHp();

    void OnEventMountLevelUp(bool bLevelUp)
    {
        // Without a new mount level nothing is redrawn.
        if (bLevelUp)
            UpdateStrength();
    }

    /// <summary>The quest has transformed the hero into a monster.</summary>
    void OnEventAccepted(int nTransformationMonsterId)
    {
        // Zero means that accepting the quest brought no transformation.
        if (nTransformationMonsterId != 0)
            UpdateStrength();
    }

    void OnEventHeroJobChange()
    {
        // The emblem is chosen by the job's id, so it has to be reloaded along with the strength.
        UpdateStrength();
        UpdateEmblem();
    }

    void OnEventMainGearEquip(Guid guidHeroGearId)
    {
        // If the gear is not found, only the sound is skipped; the strength is redrawn in any
        // case. Every type other than armour gets the weapon sound.
        if (MyHero.GetHeroMainGear(guidHeroGearId) is { } gear)
            UI.PlayUISound(
                gear.MainGear.MainGearType.MainGearType == (int)EnMainGearType.Armor ? EnUISoundType.Armor : EnUISoundType.Weapon
            );
        UpdateStrength();
    }

    void OnEventSubGearEquip(int nSubGearId)
    {
        // Ids up to Shoes sound like armour and those after it, up to Ring, like a ring. An id
        // outside the range is silent but still updates the strength.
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
        // The event can arrive with no gold, which must not play the coin sound.
        if (lGold > 0)
            PlayGold();
    }

    // Experience: a floating number or a line of text

    void Gain(bool bLevelUp)
    {
        // The frame is redrawn even without a new level, since the experience has changed. It
        // comes first, so the frame already shows the new level when LevelUpEvent tells the
        // others.
        UpdateLevelUpInfo();
        if (bLevelUp)
            LevelUpEvent();
    }

    /// <summary>
    /// The amount is not tested here; a caller that wants no toast for zero checks first, as
    /// OnGainedAnyToast does.
    /// </summary>
    static void ShowExpToast(long lExp) => Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_GET_EXP", lExp));

    /// <summary>Shows no amount: the results of dungeons and wars show it themselves.</summary>
    [Hears(
        "EventGuildMissionComplete", "EventGuildFoodWarehouseStock", "EventDungeonExpAcquired")]
    void OnGained(bool bLevelUp) => Gain(bLevelUp);

    /// <summary>
    /// Only bLevelUp is used. lExp moves the bar through Gain's redraw but is not shown as a
    /// number.
    /// </summary>
    [Hears("EventNationWarWin", "EventNationWarLose")]
    void OnWarOver(
        PDItemBooty[] aBooty,
        long lExp,
        int nExploitPoint,
        int nObjectiveExploitPoint,
        PDItemBooty? ranking,
        PDItemBooty? lucky,
        bool bLevelUp
    ) => Gain(bLevelUp);

    [Hears(
        "EventRestRewardReceiveFree", "EventRestRewardReceiveGold", "EventRestRewardReceiveDia",
        "EventBountyHunterQuestComplete", "EventMysteryBoxQuestComplete",
        "EventSecretLetterQuestComplete",
        "EventDimensionRaidQuestComplete",
        "EventFishingCastingCompleted",
        "EventMissionComplete",
        "EventHolyWarQuestComplete",
        "EventGuildSupplySupportQuestComplete",
        "EventGuildSupplySupportQuestCompleted",
        "EventDailyQuestComplete",
        "EventWeeklyQuestRoundCompleted",
        "EventWeeklyQuestRoundImmediatlyComplete", "EventWeeklyQuestTenRoundImmediatlyComplete", "EventWeeklyQuestRoundMoveMissionComplete",
        "EventTrueHeroQuestComplete", "EventSubQuestComplete", "EventBiographyQuestComplete", "EventCreatureFarmQuestComplete",
        "EventCreatureFarmQuestMissionMoveObjectiveComplete",
        "EventCreatureFarmQuestMissionCompleted"
    )]
    void OnGainedNumber(bool bLevelUp, long lExp)
    {
        // Gain goes first, so on a new level the popups are closed and the level is announced
        // before the number is sent.
        Gain(bLevelUp);
        Hub.OnEventExpAcuisitionText(lExp);
    }

    /// <summary>
    /// For rewards that may hold no experience: (true, 250) redraws, announces the level and shows
    /// 250, while (false, 0) only redraws the frame.
    /// </summary>
    [Hears("EventGuildFarmQuestComplete", "EventGuildAltarCompleted")]
    void OnGainedAnyNumber(bool bLevelUp, long lExp)
    {
        if (lExp > 0)
            OnGainedNumber(bLevelUp, lExp);
        else
            Gain(bLevelUp);
    }

    /// <summary>
    /// This event passes the amount before the flag, so the arguments are swapped here.
    /// </summary>
    void OnEventExpAcquisition(long lExp, bool bLevelUp) => OnGainedNumber(bLevelUp, lExp);

    // In dungeons the experience bar has already been updated at this point.

    [Hears(
        "EventExpDungeonClear", "EventFieldOfHonorClear", "EventFieldOfHonorFail", "EventProofOfValorClear", "EventProofOfValorFail",
        "EventWisdomTempleStepCompleted", "EventWisdomTemplePuzzleCompleted")]
    void OnDungeonNumber(bool bLevelUp, long lExp) => Hub.OnEventExpAcuisitionText(lExp);

    /// <summary>
    /// Like OnDungeonNumber this skips Gain, so it neither redraws the frame nor announces a level.
    /// It is separate because its event also passes a continent id.
    /// </summary>
    void OnEventProofOfValorAbandon(int nContinentId, bool bLevelUp, long lExp) => Hub.OnEventExpAcuisitionText(lExp);

    /// <summary>
    /// Shows a toast instead of the floating number, and ignores bLevelUp as the two handlers above
    /// do.
    /// </summary>
    [Hears("EventExpDungeonSweep", "EventProofOfValorSweep", "EventWisdomTempleSweep")]
    void OnDungeonSwept(bool bLevelUp, long lExp) => ShowExpToast(lExp);

    void OnEventSupplySupportQuestComplete(bool bLevelUp, long lExp, long lGold)
    {
        // Both calls test their own amount: without experience no number appears, and without gold
        // no sound is played.
        OnGainedAnyNumber(bLevelUp, lExp);
        OnGoldGained(lGold);
    }

    /// <summary>
    /// Here gold comes before experience, so the two are swapped for the shared handler. With
    /// (false, 500, 80) the number shown is 80, and the 500 only decides whether the coin sound
    /// plays.
    /// </summary>
    void OnEventMainQuestDungeonStepCompleted(bool bLevelUp, long lGold, long lExp) =>
        OnEventSupplySupportQuestComplete(bLevelUp, lExp, lGold);

    /// <summary>
    /// The toast appears whatever the amount; events that may bring no experience belong on
    /// OnGainedAnyToast.
    /// </summary>
    [Hears("EventExpPotionUse", "EventOrdealQuestSlotComplete", "EventOrdealQuestComplete")]
    void OnGainedToast(bool bLevelUp, long lExp)
    {
        Gain(bLevelUp);
        ShowExpToast(lExp);
    }

    [Hears(
        "EventRetrieveGold",
        "EventRetrieveGoldAll",
        "EventRetrieveDia",
        "EventRetrieveDiaAll",
        "EventTaskConsignmentComplete",
        "EventTaskConsignmentImmediatelyComplete"
    )]
    void OnGainedAnyToast(bool bLevelUp, long lExp)
    {
        // The frame is redrawn and a new level announced even if lExp is zero; only the toast
        // depends on the amount.
        Gain(bLevelUp);
        if (lExp > 0)
            ShowExpToast(lExp);
    }

    /// <summary>If the same NPC continues to talk, the dialog would cover the floating number, so show a text instead.</summary>
    void OnEventCompleted(CsMainQuest csMainQuest, bool bLevelUp, long lExp)
    {
        Gain(bLevelUp);
        PlayGold();
        // The NPC who ended the previous quest is compared with both the start and the completion
        // NPC of the current one. If the old quest ended at NPC 12 and the new one starts or ends
        // at 12, the toast is used; with 15 and 20 the number floats.
        var nNpcId = MainQuests.PrevMainQuest?.CompletionNpc?.NpcId;
        var next = MainQuests.MainQuest;
        // The null test matters: without it, a quest that ended without an NPC would equal a next
        // quest that has none, and the toast would be chosen.
        if (nNpcId != null && (next?.StartNpc?.NpcId == nNpcId || next?.CompletionNpc?.NpcId == nNpcId))
            ShowExpToast(lExp);
        else
            Hub.OnEventExpAcuisitionText(lExp);
    }
}
