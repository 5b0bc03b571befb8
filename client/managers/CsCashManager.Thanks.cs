/*
 * Tracks the reward events for buying or spending gems and claims their rewards. Login fills the
 * fields through Init; afterwards the server's progress messages overwrite the totals. The Check
 * methods compare the totals with the game data and tell whether something can be claimed now;
 * they change nothing. A claim goes out through a Send method, and only its successful response
 * marks it as rewarded, merges the changed inventory slots and raises the event. Charge and
 * consume events are kept by event id, their daily versions as a total and a list of claimed
 * missions.
 */
using ClientCommon;

namespace Mrvn;

// Rewards for buying or spending gems.
public partial class CsCashManager
{
    /// <summary>
    /// This flag and the next give three stages: not reached, ready to claim, claimed. The second
    /// one also opens the recharge event.
    /// </summary>
    bool m_bFirstChargeEventObjectiveCompleted;
    bool m_bFirstChargeEventRewarded;
    int m_nRechargeEventAccUnOwnDia;
    bool m_bRechargeEventRewarded;
    [Lasts(EnUntil.OtherAccount)] CsAccountChargeEvent? m_csAccountChargeEvent;
    [Daily] DateTime m_dtDailyChargeEventDate;
    [Daily] int m_nDailyChargeEventAccUnOwnDia;
    [Daily] readonly List<int> m_listRewardedDailyChargeEventMission = [];
    [Lasts(EnUntil.OtherAccount)] CsAccountConsumeEvent? m_csAccountConsumeEvent;
    [Daily] DateTime m_dtDailyConsumeEventDate;
    [Daily] int m_nDailyConsumeEventAccDia;
    [Daily] readonly List<int> m_listRewardedDailyConsumeEventMission = [];

    /// <summary>Arguments of the last command.</summary>
    [As(null)] int m_nMissionNo;
    /// <summary>
    /// 0 for the daily events, whose response handlers read only the mission number.
    /// </summary>
    [As(null)] int m_nEventId;

    public event Delegate? EventFirstChargeEventObjectiveCompleted;
    public event Delegate? EventFirstChargeEventRewardReceive;
    public event Delegate? EventRechargeEventProgress;
    public event Delegate? EventRechargeEventRewardReceive;
    public event Delegate? EventChargeEventProgress;
    public event Delegate<int>? EventChargeEventMissionRewardReceive;
    public event Delegate? EventDailyChargeEventProgress;
    public event Delegate<int>? EventDailyChargeEventMissionRewardReceive;
    public event Delegate? EventConsumeEventProgress;
    public event Delegate<int>? EventConsumeEventMissionRewardReceive;
    public event Delegate? EventDailyConsumeEventProgress;
    public event Delegate<int>? EventDailyConsumeEventMissionRewardReceive;

    static CsGameData Data => CsGameData.Instance;

    // Progress. What was achieved in an earlier event doesn't count.

    public CsAccountChargeEvent ChargeProgress(int nEventId) =>
        m_csAccountChargeEvent?.EventId == nEventId ? m_csAccountChargeEvent : new(new PDAccountChargeEvent { eventId = nEventId });
    /// <summary>
    /// A stored event with another id, or none, gives a blank progress that isn't stored: with
    /// event 3 stored, asking for 4 returns a blank one for 4 and leaves 3 in place. Whoever
    /// changes the result must assign it to the field, as the response and progress handlers do.
    /// </summary>
    public CsAccountConsumeEvent ConsumeProgress(int nEventId) =>
        m_csAccountConsumeEvent?.EventId == nEventId ? m_csAccountConsumeEvent : new(new PDAccountConsumeEvent { eventId = nEventId });

    // Rewards available now

    public bool CheckFirstChargingEvent() => m_bFirstChargeEventObjectiveCompleted && !m_bFirstChargeEventRewarded;

    /// <summary>
    /// Can be true only after the first-charge reward was claimed. The limit is inclusive: 500
    /// required and 500 reached is enough.
    /// </summary>
    public bool CheckReChargingEvent() =>
        m_bFirstChargeEventRewarded
        && !m_bRechargeEventRewarded
        && Data.RechargeEvent is { } recharge
        && recharge.RequiredUnOwnDia <= m_nRechargeEventAccUnOwnDia;

    /// <summary>
    /// True if at least one mission is reached and unclaimed. With missions at 100 and 500, a total
    /// of 300 and the first one claimed, it is false; at 500 it turns true. The "is var" part
    /// matches anything and only names the progress, so it doesn't restrict the result.
    /// </summary>
    public bool CheckChargingEvent() =>
        Data.GetCurrentChargeEvent() is { } current
        && MyHero.Level >= CsGameConfig.Instance.ChargeEventRequiredHeroLevel
        && ChargeProgress(current.EventId) is var progress
        && current.ChargeEventMissionList.Exists(mission =>
            mission.RequiredUnOwnDia <= progress.AccUnOwnDia && !progress.IsRewardedMission(mission.MissionNo)
        );

    /// <summary>
    /// Here the required level comes with the event itself, not from CsGameConfig, and the total
    /// belongs to the day, so no event id is compared.
    /// </summary>
    public bool CheckDailyChargingEvent() => Data.DailyChargeEvent is { } daily && MyHero.Level >= daily.RequiredHeroLevel
        && daily.DailyChargeEventMissionList.Exists(mission =>
            mission.RequiredUnOwnDia <= m_nDailyChargeEventAccUnOwnDia && !m_listRewardedDailyChargeEventMission.Contains(mission.MissionNo)
        );

    /// <summary>
    /// Compares gems spent, RequiredDia with AccDia, where the charge events compare the UnOwnDia
    /// figures.
    /// </summary>
    public bool CheckConsumptionEvent() =>
        Data.GetCurrentConsumeEvent() is { } current
        && MyHero.Level >= CsGameConfig.Instance.ConsumeEventRequiredHeroLevel
        && ConsumeProgress(current.EventId) is var progress
        && current.ConsumeEventMissionList.Exists(mission =>
            mission.RequiredDia <= progress.AccDia && !progress.IsRewardedMission(mission.MissionNo)
        );

    public bool CheckDailyConsumptionEvent() => Data.DailyConsumeEvent is { } daily && MyHero.Level >= daily.RequiredHeroLevel
        && daily.DailyConsumeEventMissionList.Exists(mission =>
            mission.RequiredDia <= m_nDailyConsumeEventAccDia && !m_listRewardedDailyConsumeEventMission.Contains(mission.MissionNo)
        );

    // Claiming rewards

    public void SendFirstChargeEventRewardReceive() => Command(new FirstChargeEventRewardReceiveCommandBody());
    public void SendRechargeEventRewardReceive() => Command(new RechargeEventRewardReceiveCommandBody());

    public void SendChargeEventMissionRewardReceive(int nEventId, int nMissionNo) =>
        Send(nEventId, nMissionNo, new ChargeEventMissionRewardReceiveCommandBody { eventId = nEventId, missionNo = nMissionNo });

    /// <summary>
    /// The stored date goes along, so that the claim names the day its total belongs to, not the
    /// day it arrives.
    /// </summary>
    public void SendDailyChargeEventMissionRewardReceive(int nMissionNo) =>
        Send(
            0,
            nMissionNo,
            new DailyChargeEventMissionRewardReceiveCommandBody { date = m_dtDailyChargeEventDate, missionNo = nMissionNo }
        );

    public void SendConsumeEventMissionRewardReceive(int nEventId, int nMissionNo) =>
        Send(nEventId, nMissionNo, new ConsumeEventMissionRewardReceiveCommandBody { eventId = nEventId, missionNo = nMissionNo });

    public void SendDailyConsumeEventMissionRewardReceive(int nMissionNo) =>
        Send(
            0,
            nMissionNo,
            new DailyConsumeEventMissionRewardReceiveCommandBody { date = m_dtDailyConsumeEventDate, missionNo = nMissionNo }
        );

    /// <summary>
    /// The arguments are stored in the callback, not before the call. Stored earlier, a claim that
    /// Command turns down would overwrite those of one still waiting for its response, and the
    /// wrong mission would be marked as claimed.
    /// </summary>
    void Send(int nEventId, int nMissionNo, CommandBody body) => Command(body, () => (m_nEventId, m_nMissionNo) = (nEventId, nMissionNo));

    void OnEventResFirstChargeEventRewardReceive(int nReturnCode, FirstChargeEventRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A160_ERROR_001", 4))
            return;
        // Set before the event, so that listeners calling CheckFirstChargingEvent get false and
        // those calling CheckReChargingEvent can already get true.
        m_bFirstChargeEventRewarded = true;
        MergeRewards(responseBody.changedInventorySlots);
        EventFirstChargeEventRewardReceive?.Invoke();
    }

    void OnEventResRechargeEventRewardReceive(int nReturnCode, RechargeEventRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A160_ERROR_002", 4))
            return;
        m_bRechargeEventRewarded = true;
        MergeRewards(responseBody.changedInventorySlots);
        EventRechargeEventRewardReceive?.Invoke();
    }

    /// <summary>
    /// The progress is fetched by the event id of the claim and assigned back, so that a blank one
    /// is kept along with its first claimed mission. A refused claim changes nothing.
    /// </summary>
    void OnEventResChargeEventMissionRewardReceive(int nReturnCode, ChargeEventMissionRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A160_ERROR_003", 5))
            return;
        (m_csAccountChargeEvent = ChargeProgress(m_nEventId)).RewardedMissionList.Add(m_nMissionNo);
        MergeRewards(responseBody.changedInventorySlots);
        EventChargeEventMissionRewardReceive?.Invoke(m_nMissionNo);
    }

    void OnEventResDailyChargeEventMissionRewardReceive(int nReturnCode, DailyChargeEventMissionRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A160_ERROR_004", 6))
            return;
        m_listRewardedDailyChargeEventMission.Add(m_nMissionNo);
        MergeRewards(responseBody.changedInventorySlots);
        EventDailyChargeEventMissionRewardReceive?.Invoke(m_nMissionNo);
    }

    void OnEventResConsumeEventMissionRewardReceive(int nReturnCode, ConsumeEventMissionRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A161_ERROR_001", 5))
            return;
        (m_csAccountConsumeEvent = ConsumeProgress(m_nEventId)).RewardedMissionList.Add(m_nMissionNo);
        MergeRewards(responseBody.changedInventorySlots);
        EventConsumeEventMissionRewardReceive?.Invoke(m_nMissionNo);
    }

    void OnEventResDailyConsumeEventMissionRewardReceive(int nReturnCode, DailyConsumeEventMissionRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A161_ERROR_002", 6))
            return;
        // Without this entry, CheckDailyConsumptionEvent would go on offering the mission.
        m_listRewardedDailyConsumeEventMission.Add(m_nMissionNo);
        MergeRewards(responseBody.changedInventorySlots);
        EventDailyConsumeEventMissionRewardReceive?.Invoke(m_nMissionNo);
    }

    // Progress reported by the server

    void OnEventEvtFirstChargeEventObjectiveCompleted(SEBFirstChargeEventObjectiveCompletedEventBody eventBody)
    {
        m_bFirstChargeEventObjectiveCompleted = true;
        EventFirstChargeEventObjectiveCompleted?.Invoke();
    }

    void OnEventEvtRechargeEventProgress(SEBRechargeEventProgressEventBody eventBody)
    {
        // The message carries the running total, so it replaces the old one: 300 followed by 500
        // means 500, not 800.
        m_nRechargeEventAccUnOwnDia = eventBody.accUnOwnDia;
        EventRechargeEventProgress?.Invoke();
    }

    /// <summary>
    /// A message for another event replaces the stored progress together with its claimed missions;
    /// for the same event only the total changes.
    /// </summary>
    void OnEventEvtChargeEventProgress(SEBChargeEventProgressEventBody eventBody)
    {
        (m_csAccountChargeEvent = ChargeProgress(eventBody.eventId)).AccUnOwnDia = eventBody.accUnOwnDia;
        EventChargeEventProgress?.Invoke();
    }

    void OnEventEvtDailyChargeEventProgress(SEBDailyChargeEventProgressEventBody eventBody)
    {
        // The list of claimed missions stays as it is; a higher total only unlocks further ones.
        m_nDailyChargeEventAccUnOwnDia = eventBody.accUnOwnDia;
        EventDailyChargeEventProgress?.Invoke();
    }

    /// <summary>
    /// Works like the charge event: a new event id starts with a blank progress, which the
    /// assignment stores.
    /// </summary>
    void OnEventEvtConsumeEventProgress(SEBConsumeEventProgressEventBody eventBody)
    {
        (m_csAccountConsumeEvent = ConsumeProgress(eventBody.eventId)).AccDia = eventBody.accDia;
        EventConsumeEventProgress?.Invoke();
    }

    void OnEventEvtDailyConsumeEventProgress(SEBDailyConsumeEventProgressEventBody eventBody)
    {
        m_nDailyConsumeEventAccDia = eventBody.accDia;
        EventDailyConsumeEventProgress?.Invoke();
    }
}
