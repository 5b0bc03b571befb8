/*
 * Fills the store with gifts and rewards: for logging in, for the first seven days, for missed
 * content, for presents between heroes and for inviting friends. Most of it comes in pairs, a
 * table of entries or groups and then the rewards that are put into them by ID. The second of such
 * a pair relies on the first being in the store. The limitation gift and the weekend reward are
 * single objects instead of lists.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Gifts and rewards.</summary>
    void LoadGifts()
    {
        LoadWelcomes();
        LoadSevenDays();
        LoadRetrievals();
        LoadPresents();
        LoadSharingEvents();
    }

    /// <summary>Rewards for logging in, playing time and levels.</summary>
    void LoadWelcomes()
    {
        Table(rows.levelUpRewardEntries, Store.LevelUpRewardEntryList);
        // The items of a reward are kept in their entry, so one entry can have several of them.
        // Access rewards and rookie gifts below work the same way.
        Child(rows.levelUpRewardItems, r => Store.GetLevelUpRewardEntry(r.entryId)?.LevelUpRewardItemList);
        Table(rows.dailyAttendRewardEntries, Store.DailyAttendRewardEntryList);
        Table(rows.weekendAttendRewardAvailableDayOfWeeks, Store.WeekendAttendRewardAvailableDayOfWeekList);
        Table(rows.accessRewardEntries, Store.AccessRewardEntryList);
        Child(rows.accessRewardItems, r => Store.GetAccessRewardEntry(r.entryId)?.AccessRewardItemList);
        Table(rows.rookieGifts, Store.RookieGiftList);
        Child(rows.rookieGiftRewards, r => Store.GetRookieGift(r.giftNo)?.RookieGiftRewardList);
        Table(rows.openGiftRewards, Store.OpenGiftRewardList);
        // Must be assigned before the three Child calls and the sorting below, all of which read
        // it from the store.
        Store.LimitationGift = new(rows.limitationGift);
        Child(rows.limitationGiftRewardDayOfWeeks, _ => Store.LimitationGift.LimitationGiftRewardDayOfWeekList);
        Child(rows.limitationGiftRewardSchedules, _ => Store.LimitationGift.LimitationGiftRewardScheduleList);
        // Available rewards depend on a schedule, not just on the gift, so the schedules from the
        // line above are needed here.
        Child(rows.limitationGiftAvailableRewards,
            r => Store.LimitationGift.GetLimitationGiftRewardSchedule(r.scheduleId)?.LimitationGiftAvailableRewardList);
        // Each schedule's rewards are sorted separately, and only after all of them have been
        // added.
        Guard("block_9004 parse", () =>
            Store.LimitationGift.LimitationGiftRewardScheduleList.ForEach(schedule => Sort(schedule.LimitationGiftAvailableRewardList)));
        Store.WeekendReward = new(rows.weekendReward);
    }

    /// <summary>The event of the first seven days.</summary>
    void LoadSevenDays()
    {
        Table(rows.open7DayEventDaies, Store.Open7DayEventDayList);
        Child(rows.open7DayEventMissions, r => Store.GetOpen7DayEventDay(r.day)?.Open7DayEventMissionList);
        // The lookup uses only the mission's ID and asks the store instead of a day. It still
        // depends on the line above, which puts the missions into their days.
        Child(rows.open7DayEventMissionRewards, r => Store.GetOpen7DayEventMission(r.missionId)?.Open7DayEventMissionRewardList);
        Child(rows.open7DayEventProducts, r => Store.GetOpen7DayEventDay(r.day)?.Open7DayEventProductList);
    }

    /// <summary>Rewards missed on the previous day.</summary>
    void LoadRetrievals()
    {
        Table(rows.retrievals, Store.RetrievalList);
        Child(rows.retrievalRewards, r => Store.GetRetrieval(r.retrievalId)?.RetrievalRewardList);
    }

    /// <summary>Presents between heroes, and their rankings.</summary>
    void LoadPresents()
    {
        Table(rows.presents, Store.PresentList);
        Table(rows.weeklyPresentPopularityPointRankingRewardGroups, Store.WeeklyPresentPopularityPointRankingRewardGroupList);
        // A row names its group by groupNo. The popularity and contribution rankings have separate
        // groups, so the same number may occur in both without mixing their rewards.
        Child(rows.weeklyPresentPopularityPointRankingRewards,
            r => Store.GetWeeklyPresentPopularityPointRankingRewardGroup(r.groupNo)?.WeeklyPresentPopularityPointRankingRewardList);
        Table(rows.weeklyPresentContributionPointRankingRewardGroups, Store.WeeklyPresentContributionPointRankingRewardGroupList);
        Child(rows.weeklyPresentContributionPointRankingRewards,
            r => Store.GetWeeklyPresentContributionPointRankingRewardGroup(r.groupNo)?.WeeklyPresentContributionPointRankingRewardList);
    }

    /// <summary>Events for inviting friends.</summary>
    void LoadSharingEvents()
    {
        Table(rows.sharingEvents, Store.SharingEventList);
        // Senders and receivers have separate reward lists within the same event, both found by
        // eventId.
        Child(rows.sharingEventSenderRewards, r => Store.GetSharingEvent(r.eventId)?.SharingEventSenderRewardList);
        Child(rows.sharingEventReceiverRewards, r => Store.GetSharingEvent(r.eventId)?.SharingEventReceiverRewardList);
    }
}
