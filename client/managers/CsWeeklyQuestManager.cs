using ClientCommon;

namespace Mrvn;

/// <summary>The weekly quest: one round after the other. The hero accepts a round; it ends by itself, and the next one is there at once.</summary>
[Properties]
public partial class CsWeeklyQuestManager : CsQuestManager
{
    /// <summary>None until the hero's level is high enough.</summary>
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
        m_csHeroWeeklyQuest = weeklyQuest == null ? null : new(weeklyQuest);
    }

    void OnEventEvtWeeklyQuestCreated(SEBWeeklyQuestCreatedEventBody eventBody)
    {
        m_csHeroWeeklyQuest = new(eventBody.quest);
        StopAutoPlay(this);
        EventWeeklyQuestCreated?.Invoke();
    }

    /// <summary>The round that the hero is on, with a mission to do.</summary>
    public CsHeroWeeklyQuest? AcceptedRound => m_csHeroWeeklyQuest is { IsRoundAccepted: true, WeeklyQuestMission: not null } round ? round : null;

    public bool IsInteractionQuest(int nObjectId) => AcceptedRound?.WeeklyQuestMission!.TargetContinentObject?.ObjectId == nObjectId;

    /// <summary>Rounds remain this week.</summary>
    public bool IsRoundLeft => m_csHeroWeeklyQuest?.RoundNo <= CsGameData.Instance.WeeklyQuest?.RoundCount;

    /// <summary>How many rounds there are to the end of the ten, this one too.</summary>
    public int RoundsLeftOfTen => 10 - ((m_csHeroWeeklyQuest?.RoundNo ?? 1) - 1) % 10;

    /// <summary>Every command is about the round that the hero stands at; without one there is nothing to ask for.</summary>
    void Send(Func<Guid, CommandBody> about)
    {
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
        MyHero.Gold = responseBody.gold;
        if (m_csHeroWeeklyQuest is { } quest)
            (quest.RoundId, quest.RoundMissionId) = (responseBody.newRoundId, responseBody.newRoundMissionId);
        EventWeeklyQuestRoundRefresh?.Invoke();
    }

    // The round

    void OnEventEvtWeeklyQuestRoundProgressCountUpdated(SEBWeeklyQuestRoundProgressCountUpdatedEventBody eventBody)
    {
        if (m_csHeroWeeklyQuest is { } quest && quest.RoundId == eventBody.roundId)
            quest.RoundProgressCount = eventBody.roundProgressCount;
        EventWeeklyQuestRoundProgressCountUpdated?.Invoke();
    }

    /// <summary>The hero has come to where the round leads.</summary>
    public void WeeklyQuestRoundMoveMissionComplete() => WhenFree(SendWeeklyQuestRoundMoveMissionComplete);

    public void SendWeeklyQuestRoundMoveMissionComplete()
    {
        if (AcceptedRound?.WeeklyQuestMission!.Type == (int)EnWeeklyQuestType.Move)
            Send(guidRoundId => new WeeklyQuestRoundMoveMissionCompleteCommandBody { roundId = guidRoundId });
    }

    public void SendWeeklyQuestRoundImmediatlyComplete() => Send(guidRoundId => new WeeklyQuestRoundImmediatlyCompleteCommandBody { roundId = guidRoundId });
    public void SendWeeklyQuestTenRoundImmediatlyComplete() => Send(guidRoundId => new WeeklyQuestTenRoundImmediatlyCompleteCommandBody { roundId = guidRoundId });

    // Its end. All four ways bring the same.

    void OnEventEvtWeeklyQuestRoundCompleted(SEBWeeklyQuestRoundCompletedEventBody body) =>
        Finish(EventWeeklyQuestRoundCompleted, body.gold, body.maxGold, body.level, body.exp, body.maxHp, body.hp,
            body.acquiredExp, body.changedInventorySlots, body.nextRoundNo, body.nextRoundId, body.nextRoundMissionId);

    void OnEventResWeeklyQuestRoundMoveMissionComplete(int nReturnCode, WeeklyQuestRoundMoveMissionCompleteResponseBody body)
    {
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

    void Finish(
        Delegate<bool, long>? told, long lGold, long lMaxGold, int nLevel, long lExp, int nMaxHp, int nHp, long lAcquiredExp, PDInventorySlot[]? slots,
        int nNextRoundNo, Guid guidNextRoundId, int nNextRoundMissionId)
    {
        (MyHero.Gold, CsAccomplishmentManager.Instance.MaxGold) = (lGold, lMaxGold);
        MergeRewards(slots);
        m_csHeroWeeklyQuest?.Reset(nNextRoundNo, guidNextRoundId, nNextRoundMissionId);
        StopAutoPlay(this);
        var bLevelUp = ApplyExp(nLevel, lExp, nMaxHp, nHp);
        told?.Invoke(bLevelUp, lAcquiredExp);
    }

    /// <summary>Before the round is accepted the hero only waits for it.</summary>
    protected override bool IsPlayable => m_csHeroWeeklyQuest != null;

    protected override void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);
}
