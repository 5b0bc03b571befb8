/*
 * Decides whether a reward can be claimed, a rank or donation is within reach, or an event has
 * something to collect. What was already received is tracked in three main ways: as the number of
 * the last reward, where the check looks up the next one with + 1, as a list of ids, or as a date
 * compared with Today. Past the last reward the lookup gives null, the comparison is false and the
 * mark stays off. CheckSupport and CheckRankReward only combine other checks, so a new condition
 * belongs in the single check.
 */
namespace Mrvn;

/// <summary>The marks for available rewards, events and donations.</summary>
public partial class CsMyHeroInfo
{
    /// <summary>
    /// These must match the type numbers in the game data, because the switches answer false for
    /// any other number.
    /// </summary>
    const int kAttainment_Level = 1, kAttainment_MainQuest = 2;
    const int kMoney_Gold = 1, kMoney_Dia = 2;

    DateTime Today => CurrentDateTime.Date;

    /// <summary>
    /// Entries are worked through in order: with entry 4 rewarded, only entry 5 is examined, even
    /// if a later one is already fulfilled. A missing main quest gives false.
    /// </summary>
    public bool CheckAttainment() => IsOpen(EnMenuId.Attaniment)
        && Data.GetAttainmentEntry(m_nRewardedAttainmentEntryNo + 1) is { } entry
        && entry.Type switch
        {
            kAttainment_Level => Level >= entry.RequiredHeroLevel,
            kAttainment_MainQuest => CsMainQuestManager.Instance.MainQuest?.MainQuestNo >= entry.RequiredMainQuestNo,
            _ => false,
        };

    public bool CheckTodayTask() => IsOpen(EnMenuContentId.TodayTask)
        && m_nAchievementDailyPoint >= Data.GetAchievementReward(m_nReceivedAchievementRewardNo + 1)?.RequiredAchievementPoint;

    /// <summary>There is a reward every day, and one for each new rank.</summary>
    public bool CheckRankGift() =>
        IsOpen(EnMenuContentId.Rank) && RankNo > 0 && (m_dtRankRewardReceivedDate.Date != Today || m_nRankRewardReceivedRankNo != RankNo);

    /// <summary>
    /// A hero of rank 0 is measured against rank 1. At the highest rank there is no next record, so
    /// the result is false.
    /// </summary>
    public bool CheckRankUp() => IsOpen(EnMenuContentId.Rank) && m_nExploitPoint >= Data.GetRank(RankNo + 1)?.RequiredExploitPoint;
    public bool CheckRankReward() => CheckRankGift() || CheckRankUp();

    public bool CheckMountGearPickBox() => Data.MountGearPickBoxRecipeList.Exists(CheckMountGearPickBox);

    public bool CheckMountGearPickBox(CsMountGearPickBoxRecipe recipe) => recipe.RequiredHeroLevel <= Level && recipe.Gold <= m_lGold
        && recipe.Materials.All(material => Has(material.Item, material.Count));

    /// <summary>
    /// A position of 0 gives no mark, and neither does a ranking number that was already rewarded.
    /// The last reward record sets the lowest rewarded position: with a LowRanking of 100, position
    /// 100 passes and 101 does not.
    /// </summary>
    public bool CheckRanking() => m_nDailyServerLevelRanking != 0 && m_nDailyServerLevelRakingNo != m_nRewardedDailyServerLevelRankingNo
        && Data.LevelRankingRewardList.LastOrDefault()?.LowRanking >= m_nDailyServerLevelRanking;

    public bool CheckSupport() => IsOpen(EnMenuId.Support)
        && (CheckLevelUpReward() || CheckAttendReward() || CheckTodayMission() || CheckSeriesMission()
            || CheckAccessReward() || CheckLimitationGift() || CheckWeekendReward());

    public bool CheckLevelUpReward() => IsOpen(EnMenuContentId.LevelUpReward)
        && Data.LevelUpRewardEntryList.Any(entry => entry.Level <= Level && !m_listReceivedLevelUpRewardList.Contains(entry.EntryId));

    public bool CheckAttendReward() => IsOpen(EnMenuContentId.AttendReward) && m_dtDateReceivedAttendReward.Date != Today;

    public bool CheckTodayMission() => IsOpen(EnMenuContentId.TodayMission)
        && m_listCsHeroTodayMission.Any(mission => !mission.RewardReceived && mission.ProgressCount >= mission.TodayMission?.TargetCount);

    public bool CheckSeriesMission() => IsOpen(EnMenuContentId.SeriesMisson)
        && m_listCsHeroSeriesMission.Any(mission => mission.ProgressCount >= mission.SeriesMissionStep?.TargetCount);

    public bool CheckAccessReward() => IsOpen(EnMenuContentId.AccessReward)
        && Data.AccessRewardEntryList.Any(entry =>
            entry.AccessTime <= DailyAccessTime && !m_listReceivedDailyAccessRewardList.Contains(entry.EntryId)
        );

    /// <summary>
    /// Times are seconds since midnight, with the start included and the end excluded: 43200 to
    /// 46800 runs from 12:00:00 to 12:59:59. Days are numbered as in DayOfWeek, with Sunday as 0.
    /// Each schedule is rewarded separately.
    /// </summary>
    public bool CheckLimitationGift() => IsOpen(EnMenuContentId.LimitationGift) && Data.LimitationGift is { } gift
        && gift.LimitationGiftRewardDayOfWeekList.Any(day => day.DayOfWeek == (int)CurrentDateTime.DayOfWeek)
        && gift.LimitationGiftRewardScheduleList.Any(schedule => !m_listRewardedLimitationGiftScheduleId.Contains(schedule.ScheduleId)
            && schedule.StartTime <= (int)CurrentDateTime.TimeOfDay.TotalSeconds
            && (int)CurrentDateTime.TimeOfDay.TotalSeconds < schedule.EndTime
        );

    /// <summary>From Friday to Sunday the player makes one choice a day; on Monday the reward is available.</summary>
    public bool CheckWeekendReward() => Level >= Data.WeekendReward?.RequiredHeroLevel && m_csHeroWeekendReward is { } reward
        && CurrentDateTime.DayOfWeek switch
        {
            DayOfWeek.Monday => !reward.Rewarded && (reward.Selection1, reward.Selection2, reward.Selection3) !=
                (CsHeroWeekendReward.kSelection_None, CsHeroWeekendReward.kSelection_None, CsHeroWeekendReward.kSelection_None),
            DayOfWeek.Friday => reward.Selection1 == CsHeroWeekendReward.kSelection_None,
            DayOfWeek.Saturday => reward.Selection2 == CsHeroWeekendReward.kSelection_None,
            DayOfWeek.Sunday => reward.Selection3 == CsHeroWeekendReward.kSelection_None,
            _ => false,
        };

    public bool CheckNation() => IsOpen(EnMenuContentId.NationDonation) && m_nDailyNationDonationCount < VipLevel?.NationDonationMaxCount
        && Data.NationDonationEntryList.Any(entry => entry.MoneyType switch
        {
            kMoney_Gold => m_lGold >= entry.MoneyAmount,
            kMoney_Dia => Dia >= entry.MoneyAmount,
            _ => false,
        });

    /// <summary>One gift for each of the hero's first days.</summary>
    public bool CheckOpenGift()
    {
        if (
            Level < CsGameConfig.Instance.OpenGiftRequiredHeroLevel
            || !IsOpen(EnMenuId.OpenGift)
            || Data.OpenGiftRewardList.LastOrDefault() is not { } last
        )
            return false;
        // The registration day is day 1, whatever the hour: registered on the 3rd, the hero is on
        // day 3 on the 5th. The cap keeps the range within the list once the last day has passed.
        var nDays = Math.Min((Today - m_dtRegDate.Date).Days + 1, last.Day);
        // The count test ends the search early once a gift was received for each day. Range throws
        // on a negative count, so Max covers a date before registration: two days earlier would
        // give -1.
        return m_listReceivedOpenGiftReward.Count < last.Day
            && Enumerable.Range(1, Math.Max(0, nDays)).Any(nDay => !IsReceivedOpenGiftReward(nDay));
    }

    public bool CheckRookieGift() =>
        m_nRookieGiftNo > 0 && m_nRookieGiftNo <= Data.RookieGiftList.LastOrDefault()?.GiftNo && RookieGiftRemainingTime <= 0;

    /// <summary>
    /// The main quest must be past the required number, not just at it. Days up to and including
    /// the present one are searched, so an unclaimed mission of day 1 still gives a mark on day 3.
    /// </summary>
    public bool CheckOpen7DayEvent() => IsOpen(EnMenuId.Open7Day)
        && CsMainQuestManager.Instance.MainQuest?.MainQuestNo > CsGameConfig.Instance.Open7DayEventRequiredMainQuestNo
        && Data.Open7DayEventDayList.Where(day => day.Day <= (Today - m_dtRegDate.Date).Days + 1)
            .SelectMany(day => day.Open7DayEventMissionList)
            .Any(mission =>
            !m_listRewardedOpen7DayEventMission.Contains(mission.MissionId)
            && GetOpen7DayMissionProgressCount(mission) >= mission.TargetValue
        );

    public bool CheckChargingEvent()
    {
        var cash = CsCashManager.Instance;
        return cash.CheckFirstChargingEvent() || cash.CheckReChargingEvent() || cash.CheckChargingEvent()
            || cash.CheckDailyChargingEvent() || cash.CheckConsumptionEvent() || cash.CheckDailyConsumptionEvent();
    }

    public bool CheckRetrieval() => Data.RetrievalList.Any(retrieval => retrieval.GetRemainingCount() > 0
        && (m_lGold >= retrieval.GoldRetrievalRequiredGold || Dia >= retrieval.DiaRetrievalRequiredDia));

    /// <summary>
    /// Level 0 has no reward. Levels below the hero's own stay claimable: at VIP level 5 with 1, 2
    /// and 4 received, both 3 and 5 give true.
    /// </summary>
    public bool CheckVipRewardReceivable(int nVipLevel) =>
        nVipLevel != 0 && VipLevel?.VipLevel >= nVipLevel && !m_listReceivedVipLevelReward.Contains(nVipLevel);

    public bool CheckVipRewardsReceivable() => Data.VipLevelList.Any(level => CheckVipRewardReceivable(level.VipLevel));
}
