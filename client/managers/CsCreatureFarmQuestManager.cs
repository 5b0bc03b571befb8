/*
 * Follows the hero's creature farm quest from acceptance through its missions to completion. The
 * state is never set directly: UpdateState derives it from the current quest, its mission and the
 * daily acceptance count, so it has to run after any of these change. Commands go out through the
 * Send methods, and the OnEventRes and OnEventEvt handlers take over the server's answer, refresh
 * what depends on it and raise an event. Both ways of finishing a mission, reaching a place and a
 * message from the server, meet in GoOn, which moves on to the next mission and applies the
 * experience.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// Accepted means a mission is still open. Executed means the quest is still held but has no
/// mission left, so it waits to be handed in. Completed means there is no quest and today's has
/// been used.
/// </summary>
public enum EnCreatureFarmQuestState { None, Accepted, Executed, Completed }

/// <summary>The creature farm: a daily series of missions. Some lead to a place, some want something used or fought.</summary>
[Properties]
public partial class CsCreatureFarmQuestManager : CsQuestManager
{
    /// <summary>
    /// UpdateState only asks whether this is above 0, and only while there is no quest.
    /// </summary>
    [Daily] int m_nDailyCreatureFarmQuestAcceptionCount;
    [Daily] DateTime m_dtCreatureFarmQuestAcceptionCountDate;
    /// <summary>
    /// Null while no quest is held, both before accepting and after completing.
    /// </summary>
    CsHeroCreatureFarmQuest? m_csHeroCreatureFarmQuest;
    /// <summary>
    /// A held quest takes precedence over the daily count. After accepting, the count is 1 but the
    /// state is Accepted; only when completing sets the quest to null does the same count of 1 give
    /// Completed.
    /// </summary>
    EnCreatureFarmQuestState m_enCreatureFarmQuestState;

    public static CsCreatureFarmQuestManager Instance => CsSingleton<CsCreatureFarmQuestManager>.GetInstance();

    public event Delegate? EventCreatureFarmQuestAccept;
    /// <summary>
    /// Passes whether the hero gained a level, and the experience acquired. The two mission events
    /// with the same signature do likewise.
    /// </summary>
    public event Delegate<bool, long>? EventCreatureFarmQuestComplete;
    public event Delegate<bool, long>? EventCreatureFarmQuestMissionMoveObjectiveComplete;
    public event Delegate? EventCreatureFarmQuestMissionProgressCountUpdated;
    public event Delegate<bool, long>? EventCreatureFarmQuestMissionCompleted;
    public event Delegate? EventCreatureFarmQuestMissionMonsterSpawned;

    public override void Login(HeroLoginResponseBody login) =>
        Init(login.dailyCreatureFarmQuestAcceptionCount, login.creatureFarmQuest, login.date);

    public void Init(int nDailyCreatureFarmQuestAcceptionCount, PDHeroCreatureFarmQuest? creatureFarmQuest, DateTime dtDate)
    {
        // The quest and the count are both set before UpdateState at the end, because the state is
        // derived from the two together.
        Subscribe();
        (m_nDailyCreatureFarmQuestAcceptionCount, m_dtCreatureFarmQuestAcceptionCountDate) = (
            nDailyCreatureFarmQuestAcceptionCount,
            dtDate
        );
        m_csHeroCreatureFarmQuest = creatureFarmQuest == null ? null : new(creatureFarmQuest);
        UpdateState();
    }

    /// <summary>
    /// Without a mission everything is done. Without a quest, the hero can accept one unless that already happened today.
    /// </summary>
    void UpdateState() => m_enCreatureFarmQuestState = m_csHeroCreatureFarmQuest switch
    {
        { CreatureFarmQuestMission: not null } => EnCreatureFarmQuestState.Accepted,
        not null => EnCreatureFarmQuestState.Executed,
        null when m_nDailyCreatureFarmQuestAcceptionCount > 0 => EnCreatureFarmQuestState.Completed,
        _ => EnCreatureFarmQuestState.None,
    };

    public override void NewDay(DateTime dtDate)
    {
        // The state is a stored result and doesn't follow the count by itself. Without a quest, a
        // count of 0 turns Completed back into None; a quest still held keeps its state over the
        // change of day.
        UpdateState();
        Heard();
    }

    public CsCreatureFarmQuest CreatureFarmQuest => CsGameData.Instance.CreatureFarmQuest;

    /// <summary>
    /// True only for the object that the current mission wants used. A mission of type Move or
    /// Battle, or one without a target object, gives false.
    /// </summary>
    public bool IsInteractionQuest(int nObjectId) => m_enCreatureFarmQuestState == EnCreatureFarmQuestState.Accepted
        && m_csHeroCreatureFarmQuest?.CreatureFarmQuestMission is { TargetType: (int)EnCreatureFarmMission.Interaction } mission
        && mission.ContinentObjectTarget?.ObjectId == nObjectId;

    /// <summary>
    /// The hero has business with the start NPC before accepting and with the completion NPC once
    /// the missions are done. While a mission is open, or after completion, no NPC matches.
    /// </summary>
    public bool IsCreatureFarmQuestNpc(int nNpcId) => m_enCreatureFarmQuestState switch
    {
        EnCreatureFarmQuestState.Executed => CreatureFarmQuest.CompletionNpc?.NpcId == nNpcId,
        EnCreatureFarmQuestState.None => CreatureFarmQuest.StartNpc?.NpcId == nNpcId,
        _ => false,
    };

    // Accepting

    public void Accept()
    {
        // The guard is here and not in SendCreatureFarmQuestAccept, which sends the command in any
        // state.
        if (m_enCreatureFarmQuestState == EnCreatureFarmQuestState.None)
            SendCreatureFarmQuestAccept();
    }

    public void SendCreatureFarmQuestAccept() => Command(new CreatureFarmQuestAcceptCommandBody());

    void OnEventResCreatureFarmQuestAccept(int nReturnCode, CreatureFarmQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A149_ERROR_001", 4))
            return;
        // The count is set to 1 here and the date is taken from the hero's clock, since only the
        // quest is read from the response.
        m_csHeroCreatureFarmQuest = new(responseBody.heroCreatureFarmQuest);
        (m_nDailyCreatureFarmQuestAcceptionCount, m_dtCreatureFarmQuestAcceptionCountDate) = (1, MyHero.CurrentDateTime.Date);
        // With the quest in place the result can't be Completed, even though the count is already
        // 1.
        UpdateState();
        EventCreatureFarmQuestAccept?.Invoke();
    }

    // Missions

    /// <summary>Called when the hero reaches the mission's destination.</summary>
    public void MissionMoveObjectiveComplete() => WhenFree(() =>
    {
        // The checks stand inside the callback, so they look at the state when WhenFree runs it,
        // not when the hero arrived. The pattern also fails if there is no quest or no mission,
        // and then nothing is sent.
        if (
            m_enCreatureFarmQuestState == EnCreatureFarmQuestState.Accepted
            && m_csHeroCreatureFarmQuest is { CreatureFarmQuestMission.TargetType: (int)EnCreatureFarmMission.Move } quest
        )
            SendCreatureFarmQuestMissionMoveObjectiveComplete(quest.InstanceId, quest.MissionNo);
    });

    /// <summary>
    /// Sends the mission number along with the quest's id, so the command names the exact step that
    /// was reached.
    /// </summary>
    public void SendCreatureFarmQuestMissionMoveObjectiveComplete(Guid guidInstanceId, int nMissionNo) =>
        Command(new CreatureFarmQuestMissionMoveObjectiveCompleteCommandBody { instanceId = guidInstanceId, missionNo = nMissionNo });

    void OnEventResCreatureFarmQuestMissionMoveObjectiveComplete(
        int nReturnCode,
        CreatureFarmQuestMissionMoveObjectiveCompleteResponseBody body
    )
    {
        if (Succeeded(nReturnCode, "A149_ERROR_003", 1))
            GoOn(
                EventCreatureFarmQuestMissionMoveObjectiveComplete,
                body.nextMissionNo,
                body.level,
                body.exp,
                body.maxHP,
                body.hp,
                body.acquiredExp
            );
    }

    /// <summary>
    /// The server reports this without a command from the client, so there is no return code to
    /// check.
    /// </summary>
    void OnEventEvtCreatureFarmQuestMissionCompleted(SEBCreatureFarmQuestMissionCompletedEventBody body) =>
        GoOn(EventCreatureFarmQuestMissionCompleted, body.nextMissionNo, body.level, body.exp, body.maxHP, body.hp, body.acquiredExp);

    /// <summary>
    /// The event to raise is passed as a parameter, so two events can share these steps. It is null
    /// when nobody listens.
    /// </summary>
    void GoOn(Delegate<bool, long>? told, int nNextMissionNo, int nLevel, long lExp, int nMaxHp, int nHp, long lAcquiredExp)
    {
        // Has to come before UpdateState, which checks whether the quest still has a mission: if
        // one is found the state stays Accepted, otherwise it becomes Executed. Without a quest
        // the assignment is skipped, but the experience below is still applied.
        m_csHeroCreatureFarmQuest?.MissionNo = nNextMissionNo;
        UpdateState();
        // ApplyExp takes the new level, experience and HP and returns whether a level was gained,
        // which the listeners need.
        var bLevelUp = ApplyExp(nLevel, lExp, nMaxHp, nHp);
        told?.Invoke(bLevelUp, lAcquiredExp);
    }

    void OnEventEvtCreatureFarmQuestMissionProgressCountUpdated(SEBCreatureFarmQuestMissionProgressCountUpdatedEventBody eventBody)
    {
        // The server sends the total progress, so it replaces the old number. The state is
        // unaffected, as finishing the mission is reported separately.
        m_csHeroCreatureFarmQuest?.ProgressCount = eventBody.progressCount;
        EventCreatureFarmQuestMissionProgressCountUpdated?.Invoke();
    }

    void OnEventEvtCreatureFarmQuestMissionMonsterSpawned(SEBCreatureFarmQuestMissionMonsterSpawnedEventBody eventBody)
    {
        // The monster's data is kept on the quest, so without one there is nowhere to store it and
        // no event is raised.
        if (m_csHeroCreatureFarmQuest is not { } quest)
            return;
        (quest.MonsterInstanceId, quest.MonsterPosition, quest.RemainingMonsterLifetime) = (
            eventBody.instanceId,
            CsMrvnSession.Translate(eventBody.position),
            eventBody.remainingLifetime
        );
        EventCreatureFarmQuestMissionMonsterSpawned?.Invoke();
    }

    // Completing

    public void Complete()
    {
        // Executed is only derived from a quest that isn't null, which is what the null-forgiving
        // operator below relies on.
        if (m_enCreatureFarmQuestState == EnCreatureFarmQuestState.Executed)
            SendCreatureFarmQuestComplete(m_csHeroCreatureFarmQuest!.InstanceId);
    }

    public void SendCreatureFarmQuestComplete(Guid guidInstanceId) =>
        Command(new CreatureFarmQuestCompleteCommandBody { instanceId = guidInstanceId });

    void OnEventResCreatureFarmQuestComplete(int nReturnCode, CreatureFarmQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A149_ERROR_002", 3))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        // Dropping the quest lets UpdateState fall through to the daily count: above 0 gives
        // Completed, 0 gives None.
        m_csHeroCreatureFarmQuest = null;
        UpdateState();
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventCreatureFarmQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp);
        // Comes last, when the state is already updated and the listeners have been told.
        StopAutoPlay(this);
    }

    /// <summary>
    /// Still true in the None state, since accepting the quest is part of playing it.
    /// </summary>
    protected override bool IsPlayable => m_enCreatureFarmQuestState != EnCreatureFarmQuestState.Completed;

    protected override void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);
}

/// <summary>The kinds of missions at the creature farm.</summary>
public enum EnCreatureFarmMission { Move = 1, Interaction, Battle }
