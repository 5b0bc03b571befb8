/*
 * Holds the hero's weekly quest round and keeps it in step with the server. Login or a created
 * event supplies the round; from then on commands go out through Send with the current round id,
 * and replies change the round and raise an event. A round ends in one of four handlers, which
 * pass the values of their differently typed bodies to Finish, the one place where rewards are
 * applied and the next round is set. Until a quest exists the field is null, and no command is
 * sent.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The weekly quest, played in rounds. The hero accepts a round, it completes automatically, and the next one is available at once.
/// </summary>
[Properties]
public partial class CsWeeklyQuestManager : CsQuestManager
{
    /// <summary>Null until the hero's level is high enough.</summary>
    CsHeroWeeklyQuest? m_csHeroWeeklyQuest;

    public static CsWeeklyQuestManager Instance => CsSingleton<CsWeeklyQuestManager>.GetInstance();

    public event Delegate? EventWeeklyQuestRoundAccept;
    public event Delegate? EventWeeklyQuestRoundRefresh;
    public event Delegate<bool, long>? EventWeeklyQuestRoundImmediatlyComplete;
    public event Delegate<bool, long>? EventWeeklyQuestTenRoundImmediatlyComplete;
    public event Delegate<bool, long>? EventWeeklyQuestRoundMoveMissionComplete;
    public event Delegate? EventWeeklyQuestCreated;
    public event Delegate? EventWeeklyQuestRoundProgressCountUpdated;
    public event Delegate<bool, long>? EventWeeklyQuestRoundCompleted;

    public override void Login(HeroLoginResponseBody login) => Init(login.weeklyQuest);

    public void Init(PDHeroWeeklyQuest? weeklyQuest)
    {
        Subscribe();
        // Null from the server means no quest yet; OnEventEvtWeeklyQuestCreated can fill the field
        // later.
        m_csHeroWeeklyQuest = weeklyQuest == null ? null : new(weeklyQuest);
    }

    void OnEventEvtWeeklyQuestCreated(SEBWeeklyQuestCreatedEventBody eventBody)
    {
        // Replaced before auto-play stops and listeners are told, so both find the new quest.
        m_csHeroWeeklyQuest = new(eventBody.quest);
        StopAutoPlay(this);
        EventWeeklyQuestCreated?.Invoke();
    }

    /// <summary>The accepted round, if it has a mission.</summary>
    public CsHeroWeeklyQuest? AcceptedRound =>
        m_csHeroWeeklyQuest is { IsRoundAccepted: true, WeeklyQuestMission: not null } round ? round : null;

    /// <summary>
    /// Without an accepted round or a target object the left side is null, and null equals no
    /// object id, so the answer is false.
    /// </summary>
    public bool IsInteractionQuest(int nObjectId) => AcceptedRound?.WeeklyQuestMission!.TargetContinentObject?.ObjectId == nObjectId;

    /// <summary>Whether there are rounds left this week.</summary>
    public bool IsRoundLeft => m_csHeroWeeklyQuest?.RoundNo <= CsGameData.Instance.WeeklyQuest?.RoundCount;

    /// <summary>The rounds left in the current set of ten, including this one.</summary>
    public int RoundsLeftOfTen => 10 - ((m_csHeroWeeklyQuest?.RoundNo ?? 1) - 1) % 10;

    /// <summary>Every command refers to the current round; without one, nothing is sent.</summary>
    void Send(Func<Guid, CommandBody> about)
    {
        // The id is read when the command is built, so a command sent after a refresh or a
        // finished round carries the new id.
        if (m_csHeroWeeklyQuest is { } quest)
            Command(about(quest.RoundId));
    }

    // Before the round

    public void SendWeeklyQuestRoundAccept() => Send(guidRoundId => new WeeklyQuestRoundAcceptCommandBody { roundId = guidRoundId });

    void OnEventResWeeklyQuestRoundAccept(int nReturnCode, WeeklyQuestRoundAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A104_ERROR_001", 4))
            return;
        m_csHeroWeeklyQuest?.IsRoundAccepted = true;
        EventWeeklyQuestRoundAccept?.Invoke();
    }

    public void SendWeeklyQuestRoundRefresh() => Send(guidRoundId => new WeeklyQuestRoundRefreshCommandBody { roundId = guidRoundId });

    void OnEventResWeeklyQuestRoundRefresh(int nReturnCode, WeeklyQuestRoundRefreshResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A104_ERROR_002", 5))
            return;
        // Assigned, not reduced by a price: the body holds the resulting amount.
        MyHero.Gold = responseBody.gold;
        // The round gets a new id with its new mission. Both must change together, because later
        // commands name the round by this id and progress for the old id is ignored.
        if (m_csHeroWeeklyQuest is { } quest)
            (quest.RoundId, quest.RoundMissionId) = (responseBody.newRoundId, responseBody.newRoundMissionId);
        EventWeeklyQuestRoundRefresh?.Invoke();
    }

    // During the round

    void OnEventEvtWeeklyQuestRoundProgressCountUpdated(SEBWeeklyQuestRoundProgressCountUpdatedEventBody eventBody)
    {
        // A count for another round, such as one that has just been replaced, is dropped;
        // listeners are told all the same.
        if (m_csHeroWeeklyQuest is { } quest && quest.RoundId == eventBody.roundId)
            quest.RoundProgressCount = eventBody.roundProgressCount;
        EventWeeklyQuestRoundProgressCountUpdated?.Invoke();
    }

    /// <summary>Called when the hero reaches the round's destination.</summary>
    public void WeeklyQuestRoundMoveMissionComplete() => WhenFree(SendWeeklyQuestRoundMoveMissionComplete);

    public void SendWeeklyQuestRoundMoveMissionComplete()
    {
        // Checked here and not before WhenFree, so the test sees the round as it is when the
        // command goes out. With no accepted round the type is null and nothing is sent.
        if (AcceptedRound?.WeeklyQuestMission!.Type == (int)EnWeeklyQuestType.Move)
            Send(guidRoundId => new WeeklyQuestRoundMoveMissionCompleteCommandBody { roundId = guidRoundId });
    }

    public void SendWeeklyQuestRoundImmediatlyComplete() =>
        Send(guidRoundId => new WeeklyQuestRoundImmediatlyCompleteCommandBody { roundId = guidRoundId });
    public void SendWeeklyQuestTenRoundImmediatlyComplete() =>
        Send(guidRoundId => new WeeklyQuestTenRoundImmediatlyCompleteCommandBody { roundId = guidRoundId });

    // Completing. All four ways give the same kind of rewards.

    void OnEventEvtWeeklyQuestRoundCompleted(SEBWeeklyQuestRoundCompletedEventBody body) =>
        Finish(EventWeeklyQuestRoundCompleted, body.gold, body.maxGold, body.level, body.exp, body.maxHp, body.hp,
            body.acquiredExp, body.changedInventorySlots, body.nextRoundNo, body.nextRoundId, body.nextRoundMissionId);

    void OnEventResWeeklyQuestRoundMoveMissionComplete(int nReturnCode, WeeklyQuestRoundMoveMissionCompleteResponseBody body)
    {
        // After a refusal the round stays as it is and no event is raised.
        if (Succeeded(nReturnCode, "A104_ERROR_005", 4))
            Finish(EventWeeklyQuestRoundMoveMissionComplete, body.gold, body.maxGold, body.level, body.exp, body.maxHp, body.hp,
                body.acquiredExp, body.changedInventorySlots, body.nextRoundNo, body.nextRoundId, body.nextRoundMissionId);
    }

    void OnEventResWeeklyQuestRoundImmediatlyComplete(int nReturnCode, WeeklyQuestRoundImmediatlyCompleteResponseBody body)
    {
        if (Succeeded(nReturnCode, "A104_ERROR_003", 5))
            Finish(EventWeeklyQuestRoundImmediatlyComplete, body.gold, body.maxGold, body.level, body.exp, body.maxHp, body.hp,
                body.acquiredExp, body.changedInventorySlots, body.nextRoundNo, body.nextRoundId, body.nextRoundMissionId);
    }

    void OnEventResWeeklyQuestTenRoundImmediatlyComplete(int nReturnCode, WeeklyQuestTenRoundImmediatlyCompleteResponseBody body)
    {
        if (Succeeded(nReturnCode, "A104_ERROR_004", 5))
            Finish(EventWeeklyQuestTenRoundImmediatlyComplete, body.gold, body.maxGold, body.level, body.exp, body.maxHp, body.hp,
                body.acquiredExp, body.changedInventorySlots, body.nextRoundNo, body.nextRoundId, body.nextRoundMissionId);
    }

    /// <summary>
    /// Applies a finished round. The event is passed in as its current delegate, null when nobody
    /// listens, so one method serves all four ways. The order matters: rewards and the next round
    /// are in place, and auto-play is stopped, before listeners run.
    /// </summary>
    void Finish(
        Delegate<bool, long>? told,
        long lGold,
        long lMaxGold,
        int nLevel,
        long lExp,
        int nMaxHp,
        int nHp,
        long lAcquiredExp,
        PDInventorySlot[]? slots,
        int nNextRoundNo, Guid guidNextRoundId, int nNextRoundMissionId)
    {
        (MyHero.Gold, CsAccomplishmentManager.Instance.MaxGold) = (lGold, lMaxGold);
        MergeSlots(slots);
        // RoundsLeftOfTen follows the new number: going from round 10 to 11 takes it from 10 - 9 %
        // 10 = 1 to 10 - 10 % 10 = 10.
        m_csHeroWeeklyQuest?.Reset(nNextRoundNo, guidNextRoundId, nNextRoundMissionId);
        StopAutoPlay(this);
        // The body holds the new level and totals; ApplyExp returns whether the level rose, which
        // the event passes on.
        var bLevelUp = ApplyExp(nLevel, lExp, nMaxHp, nHp);
        told?.Invoke(bLevelUp, lAcquiredExp);
    }

    /// <summary>Auto-play can start before the round is accepted; the hero then waits for it.</summary>
    protected override bool IsPlayable => m_csHeroWeeklyQuest != null;

    protected override void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);
}
