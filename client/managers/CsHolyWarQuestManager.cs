/*
 * Runs the timed kill hunt on the client, from accepting it to turning it in. Login passes the
 * server's data through Init, and accept and complete responses replace it later; all of them
 * store the quest through Hold. The state is not stored but follows from m_flEnd and the clock, so
 * an accepted hunt becomes Completed without any message. CheckAvailability combines that state
 * with the open time window and the windows already used.
 */
using ClientCommon;

namespace Mrvn;

public enum EnHolyWarQuestState { None, Accepted, Completed }

/// <summary>
/// The holy war: once per daily time window, the hero hunts abroad until the time is up. The reward depends on the number of kills.
/// </summary>
[Properties]
public partial class CsHolyWarQuestManager : CsQuestManager
{
    /// <summary>When the hunt ends, in unscaled time; null without a quest.</summary>
    [As(null)] float? m_flEnd;

    /// <summary>The time windows in which the hero has already started today.</summary>
    [Daily, As("HolyWarQuestDailyStartCount")] readonly List<int> m_listHolyWarQuestDailyStart = [];
    [Daily] DateTime m_dtHolyWarQuestStartCountDate;

    public static CsHolyWarQuestManager Instance => CsSingleton<CsHolyWarQuestManager>.GetInstance();

    public event Delegate? EventUpdateState { add => EventChanged += value; remove => EventChanged -= value; }
    public event Delegate? EventHolyWarQuestAccept;
    public event Delegate<bool, long, int>? EventHolyWarQuestComplete;
    public event Delegate? EventHolyWarQuestUpdated;

    /// <summary>
    /// The total as the server last reported it, and 0 without a quest. GloryLevel is looked up
    /// from it, so it must still be set when a reward is previewed.
    /// </summary>
    public int KillCount { get; private set; }

    public override void Login(HeroLoginResponseBody login) => Init(login.holyWarQuest, login.dailyHolyWarQuestStartSchedules, login.date);

    public void Init(PDHeroHolyWarQuest? quest, int[]? anDailyHolyWarQuestStartSchedules, DateTime dtDate)
    {
        Subscribe();
        SetQuestInfo(quest, anDailyHolyWarQuestStartSchedules, dtDate);
    }

    /// <summary>
    /// Replaces the whole state without subscribing; Init is the variant that subscribes first.
    /// </summary>
    public void SetQuestInfo(PDHeroHolyWarQuest? quest, int[]? anDailyHolyWarQuestStartSchedules, DateTime dtDate)
    {
        m_listHolyWarQuestDailyStart.Refill(anDailyHolyWarQuestStartSchedules);
        m_dtHolyWarQuestStartCountDate = dtDate;
        Hold(quest);
    }

    /// <summary>
    /// With bReset the quest is dropped, so the state becomes None; the list of used windows stays.
    /// </summary>
    public void UpdateHolyWarQuestState(bool bReset)
    {
        if (bReset)
            Hold(null);
        Heard();
    }

    /// <summary>
    /// Turns the remaining duration into an end time: 600 seconds left at Time.Real 100 gives 700.
    /// Without a quest the sum is null, because adding null to a number yields null, and the state
    /// is then None.
    /// </summary>
    void Hold(PDHeroHolyWarQuest? quest) => (KillCount, m_flEnd) = (quest?.killCount ?? 0, Time.Real + quest?.remainingTime);

    public CsHolyWarQuest HolyWarQuest => CsGameData.Instance.HolyWarQuest;

    /// <summary>
    /// Gives 0 both when time is up and when there is no quest, which is why HolyWarQuestState
    /// tests m_flEnd for null first.
    /// </summary>
    public float RemainingTime => MathF.Max(0, (m_flEnd ?? 0) - Time.Real);

    /// <summary>Only the clock ends the hunt.</summary>
    public EnHolyWarQuestState HolyWarQuestState =>
        m_flEnd == null ? EnHolyWarQuestState.None
        : RemainingTime > 0 ? EnHolyWarQuestState.Accepted
        : EnHolyWarQuestState.Completed;

    /// <summary>The reward level that the hero's kills have reached; null if there are too few.</summary>
    public CsHolyWarQuestGloryLevel? GloryLevel =>
        HolyWarQuest.HolyWarQuestGloryLevelList.FindLast(row => row.RequiredKillCount <= KillCount);

    /// <summary>Whether the quest can be accepted or turned in now.</summary>
    public bool CheckAvailability() => HolyWarQuestState switch
    {
        EnHolyWarQuestState.None => Window is { } window && !m_listHolyWarQuestDailyStart.Contains(window.ScheduleId),
        var enState => enState == EnHolyWarQuestState.Completed,
    };

    /// <summary>
    /// Both bounds are exclusive, in seconds since midnight: a window from 36000 to 39600 is open
    /// at 36001 but not at exactly 36000 or 39600.
    /// </summary>
    CsHolyWarQuestSchedule? Window => MyHero.CurrentDateTime.TimeOfDay.TotalSeconds is var flNow
        ? HolyWarQuest.HolyWarQuestScheduleList.Find(window => window.StartTime < flNow && flNow < window.EndTime) : null;

    public void SendHolyWarQuestAccept() => Command(new HolyWarQuestAcceptCommandBody());

    void OnEventResHolyWarQuestAccept(int nReturnCode, HolyWarQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A53_ERROR_001", 3))
            return;
        // The window is found by the current time, not taken from the response. Its id keeps
        // CheckAvailability false for this window after the hunt has been turned in.
        if (Window is { } window)
            m_listHolyWarQuestDailyStart.Add(window.ScheduleId);
        m_dtHolyWarQuestStartCountDate = responseBody.date;
        Hold(responseBody.quest);
        EventHolyWarQuestAccept?.Invoke();
    }

    void OnEventEvtHolyWarQuestUpdated(SEBHolyWarQuestUpdatedEventBody eventBody)
    {
        // The event carries the total, not an increment, and leaves the end time alone.
        KillCount = eventBody.killCount;
        EventHolyWarQuestUpdated?.Invoke();
    }

    public void SendHolyWarQuestComplete() => Command(new HolyWarQuestCompleteCommandBody());

    void OnEventResHolyWarQuestComplete(int nReturnCode, HolyWarQuestCompleteResponseBody responseBody)
    {
        if (!WasCompleted(nReturnCode, "A53_ERROR_002", 1))
            return;
        // Cleared before the event is raised, so listeners already see state None and a KillCount
        // of 0.
        Hold(null);
        ApplyMerit(responseBody.exploitPoint, responseBody.dailyExploitPoint, responseBody.date);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        EventHolyWarQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp, responseBody.acquiredExploitPoint);
        StopAutoPlay(this);
    }

    protected override bool IsPlayable => HolyWarQuestState != EnHolyWarQuestState.None || CheckAvailability();
}
