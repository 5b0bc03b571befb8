/*
 * Tracks the hero's progress through a series of monster missions. AcceptQuest picks the command
 * that fits the state, and the server's answers and events pass through Advance, which sets the
 * count, the state and the next mission, or through SetMission, which replaces the mission and its
 * monster together. When the count reaches the limit the quest is Executed and can be turned in
 * with CompleteQuest. A new day makes a completed quest available again.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// The order matters: IsAccepted, IsExecuted and IsComplete compare with &gt;, so a Complete quest
/// also counts as accepted and executed.
/// </summary>
public enum EnQuestState { None, Accepted, Executed, Complete }

/// <summary>
/// The threat of the farm: a series of monsters, each at a field of its own. A monster appears when the hero arrives and leaves after a
/// while. If it escapes, or the hero gives up, the next mission must be requested from the quest giver.
/// </summary>
[Properties]
public partial class CsThreatOfFarmQuestManager : CsQuestManager
{
    /// <summary>The number of completed missions.</summary>
    int m_nProgressCount;
    /// <summary>
    /// Null between missions, for instance after the monster escaped. The quest then stays
    /// Accepted, and AcceptQuest asks for the next mission.
    /// </summary>
    CsThreatOfFarmQuestMission? m_csMission;

    /// <summary>The monster to kill, once it has appeared.</summary>
    CsTopqMonster? m_csMonster;
    EnQuestState m_enQuestState;

    public static CsThreatOfFarmQuestManager Instance => CsSingleton<CsThreatOfFarmQuestManager>.GetInstance();

    public event Delegate? EventQuestAccepted;
    public event Delegate? EventQuestComplete;
    public event Delegate? EventQuestReset;
    public event Delegate? EventMissionAccepted;
    public event Delegate<bool, long>? EventMissionComplete;
    public event Delegate? EventMissionAbandoned;
    public event Delegate? EventMissionFail;
    public event Delegate<long, Vector3, float>? EventMissionMonsterSpawned;

    public override void Login(HeroLoginResponseBody login) => Init(login.treatOfFarmQuest);

    public void Init(PDHeroTreatOfFarmQuest? quest)
    {
        Subscribe();
        // An unfinished quest is Accepted at first; Advance below raises it to Executed if its
        // missions are all done.
        m_enQuestState = quest == null ? EnQuestState.None : quest.completed ? EnQuestState.Complete : EnQuestState.Accepted;
        if (quest is { completed: false })
            Advance(quest.completedMissionCount, quest.currentMission);
    }

    /// <summary>A completed quest becomes available again.</summary>
    public override void NewDay(DateTime dtDate)
    {
        // A quest that is still in progress keeps its count and mission over the change of day.
        if (IsComplete)
            (m_enQuestState, m_nProgressCount) = (EnQuestState.None, 0);
        Heard();
    }

    public CsThreatOfFarmQuest Quest => CsGameData.Instance.ThreatOfFarmQuest;

    public bool IsAccepted => m_enQuestState > EnQuestState.None;
    public bool IsExecuted => m_enQuestState > EnQuestState.Accepted;
    public bool IsComplete => m_enQuestState > EnQuestState.Executed;
    public bool IsMissionExist => m_csMission != null;

    /// <summary>
    /// Derives the state from the count. With a LimitCount of 10, 9 completed missions leave the
    /// quest Accepted with the given mission; 10 make it Executed, and a mission passed along is
    /// dropped.
    /// </summary>
    void Advance(int nCompletedMissionCount, PDHeroTreatOfFarmQuestMission? next)
    {
        m_nProgressCount = nCompletedMissionCount;
        var bLeft = m_nProgressCount < Quest.LimitCount;
        m_enQuestState = bLeft ? EnQuestState.Accepted : EnQuestState.Executed;
        SetMission(bLeft ? next : null);
    }

    /// <summary>
    /// Replaces the monster along with the mission, so that none is left over from the previous
    /// one; null clears both. An instance id of 0 means that the monster hasn't appeared yet, and
    /// the spawn event brings it later.
    /// </summary>
    public void SetMission(PDHeroTreatOfFarmQuestMission? mission)
    {
        m_csMission = mission == null ? null : Quest.GetThreatOfFarmQuestMission(mission.missionId);
        m_csMonster = mission is { monsterInstanceId: > 0 }
            ? new(mission.monsterInstanceId, CsMrvnSession.Translate(mission.monsterPosition), mission.remainingMonsterLifetime)
            : null;
    }

    // Quest giver

    /// <summary>Accepts the quest, or its next mission.</summary>
    public void AcceptQuest()
    {
        // Nothing is sent while a mission is in hand, or once the quest is Executed or Complete.
        if (m_enQuestState == EnQuestState.None)
            SendQuestAccept();
        else if (m_enQuestState == EnQuestState.Accepted && !IsMissionExist)
            SendMissionAccept();
    }

    public void SendQuestAccept() => Command(new TreatOfFarmQuestAcceptCommandBody());

    void OnEventResTreatOfFarmQuestAccept(int nReturnCode, TreatOfFarmQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A48_ERROR_01", 1))
            return;
        // A new quest starts with no completed missions and usually brings its first mission with
        // it, so no separate request is needed for that one.
        Advance(0, responseBody.heroTreatOfFarmQuest.currentMission);
        EventQuestAccepted?.Invoke();
    }

    public void SendMissionAccept() => Command(new TreatOfFarmQuestMissionAcceptCommandBody());

    void OnEventResTreatOfFarmQuestMissionAccept(int nReturnCode, TreatOfFarmQuestMissionAcceptResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A48_ERROR_03", 1))
        {
            SetMission(responseBody.heroTreatOfFarmQuestMission);
            EventMissionAccepted?.Invoke();
        }
        else if (nReturnCode == 101)
            ResetQuest();
    }

    /// <summary>The server doesn't know the quest, so it can be accepted again.</summary>
    public void ResetQuest()
    {
        StopAutoPlay(this);
        EventQuestReset?.Invoke();
        (m_enQuestState, m_nProgressCount) = (EnQuestState.None, 0);
        SetMission(null);
    }

    public void CompleteQuest()
    {
        if (m_enQuestState == EnQuestState.Executed)
            SendQuestComplete();
    }

    public void SendQuestComplete() => Command(new TreatOfFarmQuestCompleteCommandBody());

    void OnEventResTreatOfFarmQuestComplete(int nReturnCode, TreatOfFarmQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // The count stays at its final value until NewDay sets it back to 0.
        m_enQuestState = EnQuestState.Complete;
        MergeSlots(responseBody.changedInventorySlots);
        EventQuestComplete?.Invoke();
        StopAutoPlay(this);
    }

    // Missions

    void OnEventEvtTreatOfFarmQuestMissionMonsterSpawned(SEBTreatOfFarmQuestMissionMonsterSpawnedEventBody eventBody)
    {
        // Only the monster is set; the mission it belongs to was set earlier and stays.
        m_csMonster = new(eventBody.instanceId, CsMrvnSession.Translate(eventBody.position), eventBody.remainingLifetime);
        EventMissionMonsterSpawned?.Invoke(m_csMonster.InstanceId, m_csMonster.Pos, eventBody.remainingLifetime);
    }

    void OnEventEvtTreatOfFarmQuestMissionComplete(SEBTreatOfFarmQuestMissionCompleteEventBody eventBody)
    {
        // The server sends the next mission along, so the hero can go on without returning to the
        // quest giver. This runs before the event, whose listeners therefore see the new count and
        // mission.
        Advance(eventBody.completedMissionCount, eventBody.nextMission);
        MergeSlots(eventBody.changedInventorySlots);
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHp, eventBody.hp);
        EventMissionComplete?.Invoke(bLevelUp, eventBody.acquiredExp);
    }

    void OnEventEvtTreatOfFarmQuestMissionFail(SEBTreatOfFarmQuestMissionFailEventBody eventBody) => Lose(EventMissionFail);

    public void AbandonMission() => SendMissionAbandon();
    public void SendMissionAbandon() => Command(new TreatOfFarmQuestMissionAbandonCommandBody());

    void OnEventResTreatOfFarmQuestMissionAbandon(int nReturnCode, TreatOfFarmQuestMissionAbandonResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Lose(EventMissionAbandoned);
    }

    /// <summary>
    /// Common end of a failed and an abandoned mission. The count and the Accepted state are kept,
    /// so earlier missions aren't lost. The caller passes its event's handlers, which are null if
    /// nobody has subscribed.
    /// </summary>
    void Lose(Delegate? told)
    {
        SetMission(null);
        StopAutoPlay(this);
        told?.Invoke();
    }

    /// <summary>
    /// An Executed quest still has to be turned in, and one in state None can still be accepted, so
    /// both can be played.
    /// </summary>
    protected override bool IsPlayable => !IsComplete;
}

/// <summary>A mission's monster: its instance, where it appeared, and how long it stays.</summary>
public sealed class CsTopqMonster(long lInstanceId, Vector3 vtPos, float flRemainingLifeTime)
{
    /// <summary>In game time, so the countdown pauses with the game.</summary>
    readonly float m_time = Time.Now + flRemainingLifeTime;

    public long InstanceId => lInstanceId;
    public Vector3 Pos => vtPos;
    /// <summary>
    /// Worked out at each reading. A monster that appears at 100 with 60 left has an end time of
    /// 160: at 130 this gives 30, and at 170 it gives 0 instead of -10.
    /// </summary>
    public float RemainingLifeTime => MathF.Max(0, m_time - Time.Now);
}
