/*
 * Keeps the hero's guild mission of the day and turns server messages about it into state and
 * events. The Send methods pass a command on and change nothing here; the response and event
 * handlers do the storing. Login, acceptance, abandonment, failure and completion run through
 * Take, which replaces mission, progress and monster together and then raises
 * EventUpdateMissionState. The handler's own event follows, so its listeners already see the new
 * state.
 */
using ClientCommon;

namespace Mrvn;

public enum EnGuildMissionState { None, Accepted, Competed }

/// <summary>The monster spawned by a guild mission, and how long it stays.</summary>
public sealed class CsGuildMissionMonster(long lInstanceId, int nContinentId, Vector3 vtPos, float flRemainingLifeTime)
{
    /// <summary>
    /// The server sends a duration, which is turned into a moment on the Time.Real clock. With 30
    /// left at time 100 this holds 130, and at 110 RemainingLifeTime gives 20.
    /// </summary>
    readonly float m_time = Time.Real + flRemainingLifeTime;

    public CsGuildMissionMonster(PDHeroGuildMission mission)
        : this(
            mission.monsterInstanceId,
            mission.monsterSpawnedContinentId,
            Net.CsMrvnSession.Translate(mission.monsterPosition),
            mission.remainingMonsterLifetime
        )
    { }

    public long InstanceId => lInstanceId;
    public int ContinentId => nContinentId;
    public Vector3 Position => vtPos;
    /// <summary>
    /// Stops at 0 once the moment has passed; the object itself stays until Take replaces it.
    /// </summary>
    public float RemainingLifeTime => Math.Max(0, m_time - Time.Real);
}

// Guild missions. The next one arrives when the last one ends.
public partial class CsGuildManager
{
    /// <summary>
    /// True once the server has sent a quest record, even while no mission is running. Abandoning
    /// or failing a mission leaves it set.
    /// </summary>
    [Daily] bool m_bMissionQuest;
    [Daily] int m_nMissionCompletedCount;
    [Daily] CsGuildMission? m_csGuildMission;
    [Daily] int m_nMissionProgressCount;
    [Daily] CsGuildMissionMonster? m_csGuildMissionMonster;

    public event Delegate? EventUpdateMissionState;
    public event Delegate? EventGuildMissionQuestAccept;
    public event Delegate? EventGuildMissionAccept;
    public event Delegate? EventGuildMissionAbandon;
    public event Delegate? EventGuildMissionTargetNpcInteract;
    /// <summary>
    /// Carries whether the hero gained a level, then the experience acquired.
    /// </summary>
    public event Delegate<bool, long>? EventGuildMissionComplete;
    public event Delegate? EventGuildMissionFailed;
    public event Delegate<bool>? EventGuildSpiritArea;

    public static CsGuildMissionQuest? GuildMissionQuest => CsGameData.Instance.GuildMissionQuest;

    /// <summary>Whether all of today's missions are done.</summary>
    public bool MissionCompleted => m_nMissionCompletedCount >= GuildMissionQuest?.LimitCount;

    /// <summary>
    /// Completion is tested first because the accepted flag stays set after the last mission: with
    /// a limit of 3, a count of 3 gives Competed and 2 gives Accepted. Without quest data the limit
    /// is null, the comparison is false, and the flag decides.
    /// </summary>
    public EnGuildMissionState GuildMissionState =>
        MissionCompleted ? EnGuildMissionState.Competed
        : m_bMissionQuest ? EnGuildMissionState.Accepted
        : EnGuildMissionState.None;

    public void SetGuildMission(PDHeroGuildMissionQuest? quest)
    {
        (m_bMissionQuest, m_nMissionCompletedCount) = (quest != null, quest?.completedMissionCount ?? 0);
        // Comes after the flag and count are stored, because Take raises EventUpdateMissionState
        // and listeners read both through GuildMissionState.
        Take(quest?.currentMission);
    }

    /// <summary>
    /// Without a reset no field changes and listeners are just told to look again. The reset branch
    /// needs no Invoke of its own, since SetGuildMission raises the event through Take.
    /// </summary>
    public void UpdateGuildMission(bool bReset)
    {
        if (bReset)
            SetGuildMission(null);
        else
            EventUpdateMissionState?.Invoke();
    }

    /// <summary>Sets the current mission; null after a failed one and after the last one of the day.</summary>
    void Take(PDHeroGuildMission? mission)
    {
        m_csGuildMission = mission == null ? null : GuildMissionQuest?.GetGuildMission(mission.missionId);
        m_nMissionProgressCount = mission?.progressCount ?? 0;
        // An instance id of 0 counts as no monster; a null mission fails the pattern too.
        m_csGuildMissionMonster = mission is { monsterInstanceId: not 0 } ? new(mission) : null;
        EventUpdateMissionState?.Invoke();
    }

    /// <summary>
    /// False when there is no mission or it has no object target, since a null id equals no number.
    /// </summary>
    public bool IsGuildMissionQuestObject(int nObjectId) =>
        GuildMissionState == EnGuildMissionState.Accepted && m_csGuildMission?.ContinentObjectTarget?.ObjectId == nObjectId;

    /// <summary>Called when the hero reaches or leaves the guild spirit.</summary>
    public void GuildSpiritArea(bool bEnter)
    {
        if (m_csGuildMission is { Type: (int)EnMissionType.GuildSpirit })
            EventGuildSpiritArea?.Invoke(bEnter);
    }

    public void SendGuildMissionQuestAccept() => Command(new GuildMissionQuestAcceptCommandBody());
    public void SendGuildMissionAccept() => Command(new GuildMissionAcceptCommandBody());
    public void SendGuildMissionAbandon() => Command(new GuildMissionAbandonCommandBody());
    public void SendGuildMissionTargetNpcInteract() => Command(new GuildMissionTargetNpcInteractCommandBody());

    void OnEventResGuildMissionQuestAccept(int nReturnCode, GuildMissionQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A71_ERROR_001", 3))
            return;
        SetGuildMission(responseBody.quest);
        EventGuildMissionQuestAccept?.Invoke();
    }

    void OnEventResGuildMissionAccept(int nReturnCode, GuildMissionAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A71_ERROR_002", 3))
            return;
        Take(responseBody.mission);
        EventGuildMissionAccept?.Invoke();
    }

    void OnEventResGuildMissionAbandon(int nReturnCode, GuildMissionAbandonResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "", 0))
            return;
        // The accepted flag and completed count stay, so the state remains Accepted and another
        // mission can be taken.
        Take(null);
        EventGuildMissionAbandon?.Invoke();
    }

    void OnEventResGuildMissionTargetNpcInteract(int nReturnCode, GuildMissionTargetNpcInteractResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A71_ERROR_005", 1))
            EventGuildMissionTargetNpcInteract?.Invoke();
    }

    /// <summary>
    /// Replaces the count with the server's figure instead of adding to it, and raises no mission
    /// event of its own.
    /// </summary>
    void OnEventEvtGuildMissionUpdated(SEBGuildMissionUpdatedEventBody eventBody) => m_nMissionProgressCount = eventBody.progressCount;

    void OnEventEvtGuildMissionFailed(SEBGuildMissionFailedEventBody eventBody)
    {
        Take(null);
        EventGuildMissionFailed?.Invoke();
    }

    void OnEventEvtGuildMissionCompleted(SEBGuildMissionCompletedEventBody eventBody)
    {
        // Stored before Take, whose event makes listeners read MissionCompleted; after the last
        // mission they would otherwise still see Accepted.
        m_nMissionCompletedCount = eventBody.completedMissionCount;
        Earn(eventBody.guildContributionPoint, eventBody.totalGuildContributionPoint, eventBody.giFund, eventBody.giBuildingPoint);
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        MergeSlots(eventBody.changedInventorySlots);
        Take(eventBody.nextMission);
        EventGuildMissionComplete?.Invoke(bLevelUp, eventBody.acquiredExp);
    }
}
