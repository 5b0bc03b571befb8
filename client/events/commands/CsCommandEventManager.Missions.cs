/*
 * Claims rewards and gifts from the server and keeps the hero's record of what was claimed. Apart
 * from the rookie gift, whose number the hero already holds, a Send method stores the claimed id,
 * day or step through the callback given to Command, because the handlers read it from there and
 * not from the response. The handlers add the items, mark the entry and tell the Hub. Three server
 * events change mission progress and the daily list without a command. The stored values fit only
 * while one claim is pending.
 */
using ClientCommon;

namespace Mrvn;

// Rewards for levels, playing time and attendance, daily missions and mission series, and gifts for new players.
public partial class CsCommandEventManager
{
    int m_nEntryNo;
    /// <summary>
    /// Shared by level-up, access time and attendance rewards; for attendance it holds the day.
    /// </summary>
    int m_nEntryId;
    int m_nStep;
    int m_nDay;

    public void SendAttainmentRewardReceive(int nEntryNo) =>
        Command(new AttainmentRewardReceiveCommandBody { entryNo = nEntryNo }, () => m_nEntryNo = nEntryNo);

    public void SendLevelUpRewardReceive(int nEntryId) =>
        Command(new LevelUpRewardReceiveCommandBody { entryId = nEntryId }, () => m_nEntryId = nEntryId);

    public void SendAttendRewardReceive(int nAttendDay) =>
        Command(new AttendRewardReceiveCommandBody { attendDay = nAttendDay }, () => m_nEntryId = nAttendDay);

    public void SendDailyAccessTimeRewardReceive(int nEntryId) =>
        Command(new DailyAccessTimeRewardReceiveCommandBody { entryId = nEntryId }, () => m_nEntryId = nEntryId);

    public void SendSeriesMissionRewardReceive(int nMissionId, int nStep) => Command(
        new SeriesMissionRewardReceiveCommandBody { missionId = nMissionId, step = nStep },
        () => (m_nMissionId, m_nStep) = (nMissionId, nStep)
    );

    /// <summary>
    /// The date goes only to the server; the handler finds the mission by id alone.
    /// </summary>
    public void SendTodayMissionRewardReceive(DateTime dtDate, int nMissionId) =>
        Command(new TodayMissionRewardReceiveCommandBody { date = dtDate, missionId = nMissionId }, () => m_nMissionId = nMissionId);

    public void SendRookieGiftReceive() => Command(new RookieGiftReceiveCommandBody());

    public void SendOpenGiftReceive(int nDay) => Command(new OpenGiftReceiveCommandBody { day = nDay }, () => m_nDay = nDay);

    void OnEventResAttainmentRewardReceive(int nReturnCode, AttainmentRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A30_ERROR_001", 3))
            return;
        MyHero.RewardedAttainmentEntryNo = m_nEntryNo;
        // Gear is added before the slots are merged, because a gear slot names its piece by id and
        // the piece should exist by then.
        MyHero.AddHeroMainGears(responseBody.addedMainGears, bClearAll: false, bEvent: true, bShowRewardAcquire: true);
        MergeRewards(responseBody.changedInventorySlots);
        CsAccomplishmentManager.Instance.MaxAcquisitionMainGearGrade = responseBody.maxAcquisitionMainGearGrade;
        Hub.OnEventAttainmentRewardReceive();
    }

    void OnEventResLevelUpRewardReceive(int nReturnCode, LevelUpRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        MyHero.ReceivedLevelUpRewardList.Add(m_nEntryId);
        Hub.OnEventLevelUpRewardReceive();
    }

    void OnEventResDailyAccessTimeRewardReceive(int nReturnCode, DailyAccessTimeRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A37_ERROR_001", 1))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        MyHero.ReceivedDailyAccessRewardList.Add(m_nEntryId);
        // The ids in the list count for one day, so the day is stored with them; it comes from the
        // hero's clock, not from the response.
        MyHero.ReceivedDailyAccessRewardDate = MyHero.CurrentDateTime.Date;
        Hub.OnEventDailyAccessTimeRewardReceive();
    }

    void OnEventResAttendRewardReceive(int nReturnCode, AttendRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        (MyHero.ReceivedAttendRewardDay, MyHero.ReceivedAttendRewardDate) = (m_nEntryId, MyHero.CurrentDateTime.Date);
        Hub.OnEventAttendRewardReceive();
    }

    /// <summary>The mission continues with its next step, or ends after the last one.</summary>
    void OnEventResSeriesMissionRewardReceive(int nReturnCode, SeriesMissionRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        var mission = MyHero.GetHeroSeriesMission(m_nMissionId);
        // Looks one step past the claimed one. With steps 1 to 5, claiming 3 finds step 4 and
        // moves on; claiming 5 finds no step 6, so the mission is removed. Missing game data for
        // the mission counts as no next step.
        if (mission?.SeriesMission?.GetSeriesMissionStep(m_nStep + 1) != null)
            mission.CurrentStep++;
        else if (mission != null)
        {
            MyHero.RemoveHeroSeriesMission(mission);
            mission = null;
        }
        // Null tells listeners that the mission has ended, or that the hero had none with this id.
        Hub.OnEventSeriesMissionRewardReceive(mission);
    }

    void OnEventResTodayMissionRewardReceive(int nReturnCode, TodayMissionRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A37_ERROR_005", 1))
            return;
        // Merged before the mission is looked up, so the items arrive even if the mission has left
        // the list. The Hub isn't told then.
        MergeRewards(responseBody.changedInventorySlots);
        if (MyHero.GetHeroTodayMission(m_nMissionId) is not { } mission)
            return;
        mission.RewardReceived = true;
        Hub.OnEventTodayMissionRewardReceive(mission);
    }

    /// <summary>Each item of the gift is shown separately.</summary>
    void OnEventResRookieGiftReceive(int nReturnCode, RookieGiftReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A99_ERROR_001", 2))
            return;
        // Must run before RookieGiftNo is overwritten below: after gift 2 the response may already
        // name gift 3, and the wrong items would be shown. An unknown number shows nothing.
        foreach (var reward in CsGameData.Instance.GetRookieGift(MyHero.RookieGiftNo)?.RookieGiftRewardList ?? [])
            ShowReward(reward.ItemReward);
        (MyHero.RookieGiftNo, MyHero.RookieGiftRemainingTime) = (responseBody.rookieGiftNo, responseBody.rookieGiftRemainingTime);
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventRookieGiftReceive();
    }

    void OnEventResOpenGiftReceive(int nReturnCode, OpenGiftReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A99_ERROR_002", 3))
            return;
        MyHero.ReceivedOpenGiftRewardList.Add(m_nDay);
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventOpenGiftReceive(m_nDay);
        // A day can have several rewards, and m_nDay still holds the claimed day, so this can
        // follow the bookkeeping.
        foreach (var reward in CsGameData.Instance.OpenGiftRewardList.Where(reward => reward.Day == m_nDay))
            ShowReward(reward.ItemReward);
    }

    static void ShowReward(CsItemReward? reward)
    {
        if (DropOf(reward) is { } drop)
            Hub.OnEventDropObjectLooted([drop], []);
    }

    void OnEventEvtSeriesMissionUpdated(SEBSeriesMissionUpdatedEventBody eventBody)
    {
        // Progress for a mission the hero doesn't have is ignored.
        if (MyHero.GetHeroSeriesMission(eventBody.missionId) is not { } mission)
            return;
        mission.ProgressCount = eventBody.progressCount;
        Hub.OnEventSeriesMissionUpdated(mission);
    }

    void OnEventEvtTodayMissionUpdated(SEBTodayMissionUpdatedEventBody eventBody)
    {
        if (MyHero.GetHeroTodayMission(eventBody.missionId) is not { } mission)
            return;
        // The count is the new total, not an increase.
        mission.ProgressCount = eventBody.progressCount;
        Hub.OnEventTodayMissionUpdated(mission);
    }

    void OnEventEvtTodayMissionListChanged(SEBTodayMissionListChangedEventBody eventBody)
    {
        MyHero.AddHeroTodayMissions(eventBody.missions, eventBody.date);
        Hub.OnEventTodayMissionListChanged();
    }
}
