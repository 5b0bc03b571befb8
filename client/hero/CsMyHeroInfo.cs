/*
 * Declares the state that the whole class reads and changes, grouped by subject, with properties
 * for the hero's place and cart. The Packet attribute ties it to HeroLoginResponseBody, and From
 * names the packet member for a field, such as gold for m_lGold. A readonly list stays the same
 * object after construction, so its contents are changed in place. Reward progress is kept as the
 * number of the last reward received, as a list of ids or as a date, and the checks for marks
 * depend on which of these a field holds.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The player's hero as the server last described it: rebuilt at every hero login, then updated by responses and events. A date next to a
/// daily count is the day that the count refers to.
/// </summary>
[Packet<HeroLoginResponseBody>(OnlyDeclared = true)]
public partial class CsMyHeroInfo : CsHeroBase
{
    // Clock
    [From("time"), As(null)] DateTimeOffset m_dtOfsTime;
    [As(null)] DateTime m_dateTimeBase;
    [As(null)] float m_flStartRealtimeSinceStartup;
    [From("date")] readonly DateTime m_dtLoginDate;
    readonly DateTime m_dtServerOpenDate;
    /// <summary>
    /// Day 1 of the open gifts and of the seven-day event; only its calendar day is used, not the
    /// hour.
    /// </summary>
    readonly DateTime m_dtRegDate;

    // Growth, currencies and points
    long m_lExp;
    [As(null)] long m_lBattlePower;
    [As("DicAttrValue")] readonly Dictionary<int, long> m_dicAttrValue = [];
    [From("lak"), As(null)] int m_nLak;
    [As(null)] float m_flSpendingLakUntil;
    [From("gold"), As(null)] long m_lGold;
    [From("ownDia"), As(null)] int m_nOwnDia;
    [From("unOwnDia"), As(null)] int m_nUnOwnDia;
    [From("honorPoint"), As(null)] int m_nHonorPoint;
    [From("soulPowder"), As(null)] int m_nSoulPowder;
    int m_nSpiritStone;
    int m_nExplorationPoint;
    int m_nExploitPoint;
    /// <summary>
    /// Filled from the date of the login response, like the other daily dates, so the count beside
    /// it belongs to the login day at first.
    /// </summary>
    [Daily, From("date"), As("ExploitPointDate")] DateTime m_dtDateExploitPoint;
    [Daily] int m_nDailyExploitPoint;
    [As(null)] int m_nVipPoint;
    [As(null)] CsVipLevel? m_csVipLevel;
    /// <summary>
    /// Holds VIP level numbers themselves, not entry ids.
    /// </summary>
    [From("receivedVipLevelRewards")] readonly List<int> m_listReceivedVipLevelReward;
    int m_nServerMaxLevel;

    // Stamina
    [From("stamina"), As(null)] int m_nStamina;
    [Deadline, As(null)] float m_flStaminaAutoRecoveryRemainingTime;
    [Daily] int m_nDailyStaminaBuyCount;
    [Daily, From("date")] DateTime m_dtStaminaBuyCountDate;

    // Gear and skills
    readonly List<CsHeroMainGear> m_listCsHeroMainGear = [];
    /// <summary>
    /// Starts with two slots, each null while nothing is worn. Read it through EquippedMainGears
    /// unless the empty slots matter.
    /// </summary>
    [As("HeroMainGearEquippedList")] readonly List<CsHeroMainGear?> m_listCsHeroMainGearEquipped = [null, null];
    /// <summary>
    /// Contains worn and unworn pieces alike; the Equipped flag of each piece tells them apart,
    /// whereas worn main gear has its own list.
    /// </summary>
    readonly List<CsHeroSubGear> m_listCsHeroSubGear = [];
    readonly List<CsHeroSkill> m_listCsHeroSkill = [];
    [Daily, From("date"), As("MainGearEnchantDate")] DateTime m_dtDateMainGearEnchant;
    [Daily] int m_nMainGearEnchantDailyCount;
    [Daily, From("date"), As("MainGearRefineDate")] DateTime m_dtDateMainGearRefine;
    [Daily, From("mainGearRefinementDailyCount")] int m_nMainGearRefineDailyCount;
    /// <summary>
    /// The mark for the enchantment set appears while the worn gear reaches a set with a higher
    /// number than this.
    /// </summary>
    int m_nMainGearEnchantLevelSetNo;
    int m_nSubGearSoulstoneLevelSetNo;
    /// <summary>
    /// UpdateRankSkill extends this list after login when a rank unlocks a skill.
    /// </summary>
    [From("rankActiveSkills")] readonly List<CsHeroRankActiveSkill> m_listCsHeroRankActiveSkill;
    [From("rankPassiveSkills")] readonly List<CsHeroRankPassiveSkill> m_listCsHeroRankPassiveSkill;
    int m_nSelectedRankActiveSkillId;
    [Deadline, As(null)] float m_flRankActiveSkillRemainingCoolTime;
    [From("potionAttrs")] readonly List<CsHeroPotionAttr> m_listCsHeroPotionAttr;

    // Inventory, warehouse and mail
    int m_nPaidInventorySlotCount;
    /// <summary>
    /// Only occupied slots have an entry: the mail check gets the free slots as InventorySlotCount
    /// minus the count of this list.
    /// </summary>
    readonly List<CsInventorySlot> m_listCsInventorySlot = [];
    int m_nPaidWarehouseSlotCount;
    /// <summary>
    /// Sorting changes the positions, so a slot must be found by its own index through
    /// GetWarehouseSlot, not by its place in the list.
    /// </summary>
    readonly List<CsWarehouseSlot> m_listCsWarehouseSlot = [];
    readonly List<CsMail> m_listCsMail = [];
    int m_nLootingItemMinGrade;

    // Places
    readonly int m_nInitEntranceLocationId;
    int m_nInitEntranceLocationParam;
    /// <summary>
    /// The fallback of PreviousContinentId when the present location belongs to no continent. The
    /// setter of LocationId keeps it up to date.
    /// </summary>
    int m_nPreviousContinentId;
    readonly int m_nPreviousNationId;
    /// <summary>
    /// Starts as the entrance location from the login. Later changes should go through LocationId,
    /// or the previous continent is not saved.
    /// </summary>
    [From("initEntranceLocationId")] int m_nLocationId;
    bool m_bIsCreateEnter;
    [As("MyHeroEnterType")] EnMyHeroEnterType m_enContinentEnterType;
    [From("ridingCartInst"), As(null)] PDCartInstance? m_cartInstance;

    // Revival and items with a daily count or an effect
    [Daily, From("date"), As("FreeImmediateRevivalDate")] DateTime m_dtDateFreeImmediateRevival;
    [Daily] int m_nFreeImmediateRevivalDailyCount;
    [Daily, From("date"), As("PaidImmediateRevivalDate")] DateTime m_dtDatePaidImmediateRevival;
    [Daily] int m_nPaidImmediateRevivalDailyCount;
    [Daily, From("date"), As("ExpPotionUseCountDate")] DateTime m_dtDateExpPotionUseCount;
    [Daily] int m_nExpPotionDailyUseCount;
    [Daily, From("date"), As("ExpScrollUseCountDate")] DateTime m_dtDateExpScrollUseCount;
    [Daily] int m_nExpScrollDailyUseCount;
    int m_nExpScrollItemId;
    [Deadline] float m_flExpScrollRemainingTime;
    [Daily, From("date"), As("DistortionScrollUseCountDate")] DateTime m_dtDateDistortionScrollUseCount;
    [Daily] int m_nDistortionScrollDailyUseCount;
    [Deadline] float m_flRemainingDistortionTime;
    [Daily, From("date"), As("FreeSweepCountDate")] DateTime m_dtDateFreeSweepCount;
    [Daily] int m_nFreeSweepDailyCount;

    // Rewards
    [From("receivedLevelUpRewards"), As("ReceivedLevelUpRewardList")] readonly List<int> m_listReceivedLevelUpRewardList;
    [Daily, From("date"), As("ReceivedDailyAccessRewardDate")] DateTime m_dtDateDailyAccessReward;
    [Daily, From("receivedDailyAcessRewards"), As("ReceivedDailyAccessRewardList")] readonly List<int> m_listReceivedDailyAccessRewardList;
    [As(null)] float m_flDailyAccessTime;
    /// <summary>
    /// The attendance mark appears while this day differs from today.
    /// </summary>
    [From("receivedAttendRewardDate"), As("ReceivedAttendRewardDate")] DateTime m_dtDateReceivedAttendReward;
    int m_nReceivedAttendRewardDay;
    int m_nRestTime;
    [Daily] int m_nAchievementDailyPoint;
    [Daily, From("date"), As("AchievementPointDate")] DateTime m_dtDateAchievementPoint;
    /// <summary>
    /// The number of the last reward received: at 2, the daily points are compared with the
    /// requirement of reward 3.
    /// </summary>
    [Daily] int m_nReceivedAchievementRewardNo;
    [Daily, From("date"), As("ReceivedAchievementRewardDate")] DateTime m_dtDateReceivedAchievementReward;
    DateTime m_dtRankRewardReceivedDate;
    /// <summary>
    /// Works together with the date above: the rank gift is available if either the day or the rank
    /// differs.
    /// </summary>
    int m_nRankRewardReceivedRankNo;
    int m_nDailyServerLevelRakingNo;
    int m_nDailyServerLevelRanking;
    /// <summary>
    /// Equal to m_nDailyServerLevelRakingNo once that ranking is rewarded, which turns the mark
    /// off.
    /// </summary>
    int m_nRewardedDailyServerLevelRankingNo;
    int m_nRewardedAttainmentEntryNo;
    /// <summary>
    /// Gifts count from 1; with 0 or a number past the last gift there is no mark.
    /// </summary>
    int m_nRookieGiftNo;
    [Deadline, As(null)] float m_flRookieGiftRemainingTime;
    [From("receivedOpenGiftRewards")] readonly List<int> m_listReceivedOpenGiftReward;
    [From("rewardedOpen7DayEventMissions")] readonly List<int> m_listRewardedOpen7DayEventMission;
    [From("purchasedOpen7DayEventProducts")] readonly List<int> m_listPurchasedOpen7DayEventProduct;
    [From("open7DayEventProgressCounts")] readonly List<CsHeroOpen7DayEventProgressCount> m_listCsHeroOpen7DayEventProgressCount;
    bool m_bOpen7DayEventRewarded;
    /// <summary>
    /// Holds schedule ids, so a gift received at one time of day does not block the next.
    /// </summary>
    [Daily, From("rewardedLimitationGiftScheduleIds")] readonly List<int> m_listRewardedLimitationGiftScheduleId;
    /// <summary>
    /// While this is null, the weekend mark stays off.
    /// </summary>
    [From("weekendReward")] CsHeroWeekendReward? m_csHeroWeekendReward;

    // Party
    CsParty? m_csParty;
    readonly List<CsPartyApplication> m_listCsPartyApplication = [];
    readonly List<CsPartyInvitation> m_listCsPartyInvitation = [];

    // Mounts and wings
    readonly List<CsHeroMount> m_listCsHeroMount = [];
    /// <summary>
    /// Must be above 0 for the mount level mark.
    /// </summary>
    int m_nEquippedMountId;
    [From("bIsRiding")] bool m_bIsRiding;
    readonly List<CsHeroMountGear> m_listCsHeroMountGear = [];
    readonly List<Guid> m_listEquippedMountGear = [];
    [Daily, From("date"), As("MountGearRefinementDate")] DateTime m_dtDateMountGearRefinement;
    [Daily] int m_nMountGearRefinementDailyCount;
    [From("wings")] readonly List<CsHeroWing> m_listCsHeroWing;
    int m_nEquippedWingId;
    int m_nWingStep;
    /// <summary>
    /// Counts within the present wing step, whose level list sets the maximum.
    /// </summary>
    int m_nWingLevel;
    int m_nWingExp;
    [From("wingParts")] readonly List<CsHeroWingPart> m_listCsHeroWingPart;

    // Missions, tasks and counters
    [From("seriesMissions")] readonly List<CsHeroSeriesMission> m_listCsHeroSeriesMission;
    readonly List<CsHeroTodayMission> m_listCsHeroTodayMission = [];
    [Daily] readonly List<CsHeroTodayTask> m_listCsHeroTodayTask = [];
    bool m_bTodayMissionTutorialStarted;
    [From("heroNpcShopProducts"), As(null)] readonly List<CsHeroNpcShopProduct> m_listCsHeroNpcShopProduct;
    [From("retrievalProgressCounts")] readonly List<CsHeroRetrievalProgressCount> m_listCsHeroRetrievalProgressCount;
    [Daily, From("retrievals")] readonly List<CsHeroRetrieval> m_listCsHeroRetrieval;
    [From("taskConsignments")] readonly List<CsHeroTaskConsignment> m_listCsHeroTaskConsignment;
    [Daily, From("taskConsignmentStartCounts")] readonly List<CsHeroTaskConsignmentStartCount> m_listCsHeroTaskConsignmentStartCount;
    [Daily, From("dailyDiaShopProductBuyCounts")] readonly List<CsHeroDiaShopProductBuyCount> m_listCsHeroDiaShopProductBuyCount;
    /// <summary>
    /// Has the same element type as the daily list above, so only the choice of list tells a total
    /// from a daily count.
    /// </summary>
    [From("totalDiaShopProductBuyCounts"), As("TotalHeroDiaShopProductBuyCountList")]
    readonly List<CsHeroDiaShopProductBuyCount> m_listCsHeroDiaShopProductBuyCountTotal;
    [Weekly] int m_nWeeklyFearAltarHalidomCollectionRewardNo;
    [Weekly, From("weeklyFearAltarHalidoms")] readonly List<int> m_listWeeklyFearAltarHalidom;
    [Weekly, From("weeklyRewardReceivedFearAltarHalidomElementals")] readonly List<int> m_listWeeklyRewardReceivedFearAltarHalidomElemental;

    // Nation
    [As(null)] long m_lNationFund;
    [As(null)] List<CsNationNoblesseInstance> m_listCsNationNoblesseInstance = [];
    [Daily] int m_nDailyNationDonationCount;
    [Daily, From("date")] DateTime m_dtNationDonationCountDate;
    [From("nationInsts")] readonly List<CsNationInstance> m_listCsNationInstance;
    [As(null)] CsNationInstance? m_csNationInstance;
    [From("nationPowerRankings")] readonly List<CsNationPowerRanking> m_listCsNationPowerRanking;

    // Appearance
    int m_nCustomPresetHair, m_nCustomFaceJawHeight, m_nCustomFaceJawWidth, m_nCustomFaceJawEndHeight, m_nCustomFaceWidth,
        m_nCustomFaceEyebrowHeight, m_nCustomFaceEyebrowRotation, m_nCustomFaceEyesWidth, m_nCustomFaceNoseHeight, m_nCustomFaceNoseWidth,
        m_nCustomFaceMouthHeight, m_nCustomFaceMouthWidth, m_nCustomBodyHeadSize, m_nCustomBodyArmsLength, m_nCustomBodyArmsWidth,
        m_nCustomBodyChestSize, m_nCustomBodyWaistWidth, m_nCustomBodyHipsSize, m_nCustomBodyPelvisWidth, m_nCustomBodyLegsLength,
        m_nCustomBodyLegsWidth, m_nCustomColorSkin, m_nCustomColorEyes, m_nCustomColorBeardAndEyebrow, m_nCustomColorHair;

    public int LocationId
    {
        get => m_nLocationId;
        // The right side is evaluated completely before either field is assigned, so
        // PreviousContinentId still sees the old location. Going from a continent into a dungeon
        // saves that continent; going on to a second dungeon keeps it, because the old location
        // then has no continent and the stored id is used again. Assigning the location first
        // would lose it.
        set => (m_nPreviousContinentId, m_nLocationId) = (PreviousContinentId, value);
    }

    /// <summary>The continent where the hero is, or in a dungeon or on an island the one it came from.</summary>
    public int PreviousContinentId => CsGameData.Instance.GetContinentByLocationId(m_nLocationId)?.ContinentId ?? m_nPreviousContinentId;

    /// <summary>The cart that the hero rides, if any.</summary>
    public PDCartInstance? CartInstance { get => m_cartInstance; set => m_cartInstance = value; }
}
