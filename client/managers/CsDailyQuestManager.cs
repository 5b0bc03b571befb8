/*
 * Keeps the hero's daily quests in a fixed list of slots and turns the server's answers and events
 * into changes of that list. Login fills the slots and the two daily counters; after that each
 * Send method issues a command and the OnEventRes method of the same name applies the answer. The
 * handlers for accepting and for immediate completion find their quest through m_guidQuestId,
 * which Send has set. State is changed before the matching event is raised, so listeners read the
 * new values. StopWhenDone, called at the end of several handlers, stops auto-play once its quest
 * is finished or gone.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The daily quest board: a few slots, each with a quest to accept, do and collect the reward for. Then the next one takes its place.
/// </summary>
[Properties]
public partial class CsDailyQuestManager : CsQuestManager<Guid>
{
    /// <summary>
    /// The count comes from the server and is written together with the date below, at login and at
    /// each accepted quest.
    /// </summary>
    [Daily] int m_nDailyQuestAcceptionCount;
    [Daily, As("QuestAcceptionCountDate")] DateTime m_dtQuestAcceptionCount;
    [Daily] int m_nDailyQuestFreeRefreshCount;
    [Daily, As("QuestFreeRefreshCountDate")] DateTime m_dtQuestFreeRefreshCount;

    /// <summary>One per slot.</summary>
    readonly List<CsHeroDailyQuest> m_listCsHeroDailyQuest = [];

    /// <summary>Argument of the last command.</summary>
    Guid m_guidQuestId;

    public static CsDailyQuestManager Instance => CsSingleton<CsDailyQuestManager>.GetInstance();

    public event Delegate? EventDailyQuestAccept;
    /// <summary>
    /// Carries whether the hero rose a level, the experience acquired and the index of the slot
    /// that was refilled.
    /// </summary>
    public event Delegate<bool, long, int>? EventDailyQuestComplete;
    public event Delegate? EventDailyQuestRefresh;
    public event Delegate? EventDailyQuestMissionImmediatlyComplete;
    public event Delegate<int>? EventDailyQuestAbandon;
    public event Delegate? EventHeroDailyQuestProgressCountUpdated;
    public event Delegate? EventHeroDailyQuestCreated;

    /// <summary>
    /// Null when the game data has no daily quest. The board then gets no slots, and IsAcceptable
    /// is false because a comparison with null is false.
    /// </summary>
    static CsDailyQuest? Rule => CsGameData.Instance.DailyQuest;

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            nDailyQuestAcceptionCount: login.dailyQuestAcceptionCount, nDailyQuestFreeRefreshCount: login.dailyQuestFreeRefreshCount,
            dailyQuests: login.dailyQuests, dtDate: login.date);

    public void Init(int nDailyQuestAcceptionCount, int nDailyQuestFreeRefreshCount, PDHeroDailyQuest[]? dailyQuests, DateTime dtDate)
    {
        Subscribe();
        (m_nDailyQuestAcceptionCount, m_dtQuestAcceptionCount) = (nDailyQuestAcceptionCount, dtDate);
        (m_nDailyQuestFreeRefreshCount, m_dtQuestFreeRefreshCount) = (nDailyQuestFreeRefreshCount, dtDate);
        // Has to come before the quests are added, because AddHeroDailyQuest only replaces slots
        // that exist. A slot count of 3 gives three separate placeholders, and a quest with
        // slotIndex 1 then replaces the second.
        m_listCsHeroDailyQuest.Refill(Enumerable.Range(0, Rule?.SlotCount ?? 0).Select(_ => new CsHeroDailyQuest()));
        // A null array counts as no quests and leaves the placeholders in place.
        Array.ForEach(dailyQuests ?? [], AddHeroDailyQuest);
    }

    /// <summary>Replaces the quest in the same slot.</summary>
    public void AddHeroDailyQuest(PDHeroDailyQuest quest)
    {
        // An index outside the list is dropped: with 3 slots, 0 to 2 are taken and 3 is ignored.
        // The slot gets a new object, so a reference to the earlier quest no longer follows the
        // board.
        if (quest.slotIndex >= 0 && quest.slotIndex < m_listCsHeroDailyQuest.Count)
            m_listCsHeroDailyQuest[quest.slotIndex] = new(quest);
    }

    // Looking up

    public Guid AutoQuestId => m_bAuto ? m_autoKey : default;

    /// <summary>
    /// The default Guid is turned away before the search, so that it can't match a slot whose quest
    /// has no id set.
    /// </summary>
    public CsHeroDailyQuest? GetHeroDailyQuest(Guid guidId) =>
        guidId == default ? null : m_listCsHeroDailyQuest.Find(quest => quest.Id == guidId);

    /// <summary>
    /// Null when auto-play is off, but also when the auto-played quest is no longer on the board.
    /// </summary>
    public CsHeroDailyQuest? AutoHeroDailyQuest => m_bAuto ? GetHeroDailyQuest(m_autoKey) : null;

    /// <summary>The quest for which this object is used, accepted or not.</summary>
    public CsHeroDailyQuest? GetHeroDailyQuestTypeInteraction(int nObjectId) =>
        m_listCsHeroDailyQuest.Find(quest => quest.DailyQuestMission?.TargetContinentObject?.ObjectId == nObjectId);

    /// <summary>
    /// Stricter than GetHeroDailyQuestTypeInteraction: the quest has to be accepted and unfinished.
    /// A quest without a mission or target object yields null, which equals no object id.
    /// </summary>
    public bool IsDailyQuestObject(int nObjectId) =>
        m_listCsHeroDailyQuest.Exists(quest =>
            quest.IsAccepted && !quest.Completed && quest.DailyQuestMission?.TargetContinentObject?.ObjectId == nObjectId
        );

    /// <summary>Whether the hero can accept another quest today.</summary>
    public bool IsAcceptable => m_nDailyQuestAcceptionCount < Rule?.PlayCount;

    /// <summary>Whether the quests that haven't been accepted yet can be exchanged for others.</summary>
    public bool IsRefreshable =>
        IsAcceptable && m_listCsHeroDailyQuest.Exists(quest => quest is { IsAccepted: false, DailyQuestMission: not null });

    /// <summary>
    /// Held at 0 or more: with 3 free refreshes and 5 used, the difference of -2 becomes 0.
    /// </summary>
    public int FreeRefreshLeft => Math.Max(0, (Rule?.FreeRefreshCount ?? 0) - m_nDailyQuestFreeRefreshCount);

    // Accepting

    public void SendDailyQuestAccept(Guid guidQuestId) => Send(guidQuestId, new DailyQuestAcceptCommandBody { questId = guidQuestId });

    /// <summary>
    /// The id is noted in the callback handed to Command, not before the call, so Command decides
    /// whether it is replaced.
    /// </summary>
    void Send(Guid guidQuestId, CommandBody body) => Command(body, () => m_guidQuestId = guidQuestId);

    void OnEventResDailyQuestAccept(int nReturnCode, DailyQuestAcceptResponseBody responseBody)
    {
        // A failed answer leaves the quest and the counters as they were and raises no event.
        if (!Succeeded(nReturnCode, "A101_ERROR_001", 1))
            return;
        // If the quest has left its slot since the command, only the counters are updated. The
        // remaining time is the grade's required time multiplied by 60, so 10 becomes 600; without
        // a mission it is 0.
        if (GetHeroDailyQuest(m_guidQuestId) is { } quest)
            (quest.IsAccepted, quest.AutoCompletionRemainingTime) = (
                true,
                (quest.DailyQuestMission?.DailyQuestGrade.AutoCompletionRequiredTime ?? 0) * 60
            );
        (m_nDailyQuestAcceptionCount, m_dtQuestAcceptionCount) = (responseBody.dailyQuestAcceptionCount, responseBody.date);
        EventDailyQuestAccept?.Invoke();
    }

    public void SendDailyQuestRefresh() => Command(new DailyQuestRefreshCommandBody());

    void OnEventResDailyQuestRefresh(int nReturnCode, DailyQuestRefreshResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A101_ERROR_003", 1))
            return;
        (m_nDailyQuestFreeRefreshCount, m_dtQuestFreeRefreshCount) = (responseBody.dailyQuestFreeRefreshCount, responseBody.date);
        MyHero.Gold = responseBody.gold;
        // Each new quest goes to the slot it names; slots that aren't named keep their quest.
        Array.ForEach(responseBody.addedDailyQuests, AddHeroDailyQuest);
        EventDailyQuestRefresh?.Invoke();
    }

    void OnEventEvtHeroDailyQuestCreated(SEBHeroDailyQuestCreatedEventBody eventBody)
    {
        Array.ForEach(eventBody.quests, AddHeroDailyQuest);
        EventHeroDailyQuestCreated?.Invoke();
        // A created quest may have taken the slot of the auto-played one, whose id is then no
        // longer found.
        StopWhenDone();
    }

    // Progress

    void OnEventEvtHeroDailyQuestProgressCountUpdated(SEBHeroDailyQuestProgressCountUpdatedEventBody eventBody)
    {
        // The count sent is the new total and replaces the old one, so the same event twice gives
        // the same result. Quests that aren't on the board are skipped.
        foreach (var progress in eventBody.progressCounts)
            if (GetHeroDailyQuest(progress.id) is { } quest)
                quest.ProgressCount = progress.progressCount;
        EventHeroDailyQuestProgressCountUpdated?.Invoke();
        StopWhenDone();
    }

    /// <summary>Auto-play ends here: the player collects the reward on the quest page.</summary>
    void StopWhenDone()
    {
        // Null stands for a quest that is gone and for auto-play that is off, so StopAutoPlay is
        // called in the second case too.
        if (AutoHeroDailyQuest is null or { Completed: true })
            StopAutoPlay(this);
    }

    public void SendDailyQuestMissionImmediatlyComplete(Guid guidQuestId) =>
        Send(guidQuestId, new DailyQuestMissionImmediatlyCompleteCommandBody { questId = guidQuestId });

    void OnEventResDailyQuestMissionImmediatlyComplete(int nReturnCode, DailyQuestMissionImmediatlyCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A101_ERROR_004", 2))
            return;
        // The progress count isn't raised to its goal; this mark alone records the completion, and
        // it is set before StopWhenDone looks at Completed.
        if (GetHeroDailyQuest(m_guidQuestId) is { } quest)
            quest.MissionImmediateCompleted = true;
        MyHero.Gold = responseBody.gold;
        EventDailyQuestMissionImmediatlyComplete?.Invoke();
        StopWhenDone();
    }

    // Completing

    public void SendDailyQuestComplete(Guid guidQuestId) => Send(guidQuestId, new DailyQuestCompleteCommandBody { questId = guidQuestId });

    void OnEventResDailyQuestComplete(int nReturnCode, DailyQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A101_ERROR_002", 2))
            return;
        MyHero.VipPoint = responseBody.vipPoint;
        MergeSlots(responseBody.changedInventorySlot);
        // The next quest overwrites the slot it names. If the auto-played quest was there, its id
        // can't be found any more and StopWhenDone ends auto-play.
        AddHeroDailyQuest(responseBody.addedDailyQuest);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        EventDailyQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp, responseBody.addedDailyQuest.slotIndex);
        StopWhenDone();
    }

    public void SendDailyQuestAbandon(Guid guidQuestId) => Send(guidQuestId, new DailyQuestAbandonCommandBody { questId = guidQuestId });

    void OnEventResDailyQuestAbandon(int nReturnCode, DailyQuestAbandonResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A101_ERROR_005", 1))
            return;
        AddHeroDailyQuest(responseBody.addedDailyQuest);
        // Raised after the exchange, so a listener that looks up this slot finds the new quest.
        EventDailyQuestAbandon?.Invoke(responseBody.addedDailyQuest.slotIndex);
        StopWhenDone();
    }

    /// <summary>
    /// A key whose quest isn't on the board gives null, which the pattern rejects as well.
    /// </summary>
    protected override bool IsPlayable => GetHeroDailyQuest(m_autoKey) is { IsAccepted: true, Completed: false };

    protected override void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);
}
