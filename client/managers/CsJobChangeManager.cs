/*
 * Follows the hero through a numbered chain of quests and carries out the change to another job. A
 * single hero quest object holds the progress; Login or an accept response creates it, and later
 * events update it in place. JobChangeState is read from its status, and AcceptedQuest,
 * OfferedQuest and IsExecuted build on that state. The job change is a command of its own: the
 * target job is remembered on sending and applied when the server confirms it.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The quest chain that leads to another job, and the job change itself.</summary>
[Properties]
public partial class CsJobChangeManager : CsQuestManager
{
    /// <summary>
    /// The quest type whose goal is an object in the world; IsInteractionQuest accepts no other
    /// type.
    /// </summary>
    const int c_nInteraction = 2;

    /// <summary>
    /// Null until a first quest is accepted. A completed or failed quest stays here, because
    /// OfferedQuest works out the next offer from its number.
    /// </summary>
    CsHeroJobChangeQuest? m_csHeroJobChangeQuest;

    /// <summary>Argument of the last command.</summary>
    [As(null)] int m_nTargetJobId;

    public static CsJobChangeManager Instance => CsSingleton<CsJobChangeManager>.GetInstance();

    public event Delegate? EventJobChangeQuestAccept;
    public event Delegate? EventJobChangeQuestComplete;
    public event Delegate? EventHeroJobChange;
    public event Delegate? EventJobChangeQuestProgressCountUpdated;
    public event Delegate? EventJobChangeQuestMonsterSpawned;
    public event Delegate? EventJobChangeQuestFailed;
    public event Delegate<Guid, int>? EventHeroJobChanged;

    public override void Login(HeroLoginResponseBody login) => Init(login.jobChangeQuest);

    /// <summary>
    /// A null quest clears the field, which makes the state None and, at a sufficient level, quest
    /// 1 the offer.
    /// </summary>
    public void Init(PDHeroJobChangeQuest? jobChangeQuest)
    {
        Subscribe();
        m_csHeroJobChangeQuest = jobChangeQuest == null ? null : new(jobChangeQuest);
    }

    // Looking up

    public EnJobChangeQuestStaus JobChangeState =>
        (EnJobChangeQuestStaus)(m_csHeroJobChangeQuest?.Status ?? (int)EnJobChangeQuestStaus.None);

    /// <summary>The quest in progress.</summary>
    public CsJobChangeQuest? AcceptedQuest =>
        JobChangeState == EnJobChangeQuestStaus.Accepted ? CsGameData.Instance.GetJobChangeQuest(m_csHeroJobChangeQuest!.QuestNo) : null;

    /// <summary>The quest that can be accepted now: the next one, or the one that failed.</summary>
    public CsJobChangeQuest? OfferedQuest => MyHero.Level < CsGameConfig.Instance.JobChangeRequiredHeroLevel ? null : JobChangeState switch
    {
        EnJobChangeQuestStaus.None => CsGameData.Instance.GetJobChangeQuest(1),
        EnJobChangeQuestStaus.Completed => CsGameData.Instance.GetJobChangeQuest(m_csHeroJobChangeQuest!.QuestNo + 1),
        EnJobChangeQuestStaus.Failed => CsGameData.Instance.GetJobChangeQuest(m_csHeroJobChangeQuest!.QuestNo),
        _ => null,
    };

    /// <summary>Whether everything is done and the quest can be turned in.</summary>
    public bool IsExecuted => AcceptedQuest is { } quest && m_csHeroJobChangeQuest!.ProgressCount >= quest.TargetCount;

    /// <summary>
    /// True only while the goal is still open, for the object with this id and in the right nation.
    /// If the quest demands the hero's own nation, the location parameter must equal the hero's
    /// nation id; if it does not, the two must differ.
    /// </summary>
    public bool IsInteractionQuest(int nObjectId) =>
        AcceptedQuest is { Type: c_nInteraction } quest
        && !IsExecuted
        && quest.TargetContinentObject?.ObjectId == nObjectId
        && quest.IsTargetOwnNation == (MyHero.InitEntranceLocationParam == MyHero.Nation?.NationId);

    /// <summary>
    /// Either a quest is under way or one can be accepted; below the required level only the former
    /// counts.
    /// </summary>
    protected override bool IsPlayable => AcceptedQuest != null || OfferedQuest != null;

    // Quests

    public void SendJobChangeQuestAccept(int nQuestNo, int nDifficulty) =>
        Command(new JobChangeQuestAcceptCommandBody { questNo = nQuestNo, difficulty = nDifficulty });

    void OnEventResJobChangeQuestAccept(int nReturnCode, JobChangeQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A153_ERROR_001", 4))
            return;
        // The new object replaces the completed or failed one, so its progress starts from what
        // the server sent.
        m_csHeroJobChangeQuest = new(responseBody.quest);
        EventJobChangeQuestAccept?.Invoke();
    }

    public void SendJobChangeQuestComplete(Guid guidInstanceId) =>
        Command(new JobChangeQuestCompleteCommandBody { instanceId = guidInstanceId });

    void OnEventResJobChangeQuestComplete(int nReturnCode, JobChangeQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A153_ERROR_002", 4))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        // Only the status changes and the object is kept: after quest 2 is completed, OfferedQuest
        // looks up quest 3.
        if (m_csHeroJobChangeQuest != null)
            m_csHeroJobChangeQuest.Status = (int)EnJobChangeQuestStaus.Completed;
        StopAutoPlay(this);
        EventJobChangeQuestComplete?.Invoke();
    }

    void OnEventEvtJobChangeQuestProgressCountUpdated(SEBJobChangeQuestProgressCountUpdatedEventBody eventBody)
    {
        // Progress without a quest has nothing to update, so the event ends here and listeners are
        // not told.
        if (m_csHeroJobChangeQuest is not { } quest)
            return;
        (quest.InstanceId, quest.ProgressCount) = (eventBody.instanceId, eventBody.progressCount);
        // IsExecuted already reflects the new count at this point: with a target of 5, it turns
        // true when 5 arrives.
        EventJobChangeQuestProgressCountUpdated?.Invoke();
    }

    void OnEventEvtJobChangeQuestMonsterSpawned(SEBJobChangeQuestMonsterSpawnedEventBody eventBody)
    {
        // The monster's data is stored in the hero's quest, so a spawn without one is ignored. The
        // position goes through the session's translation, while the id and the lifetime are used
        // as received.
        if (m_csHeroJobChangeQuest is not { } quest)
            return;
        (quest.MonsterInstanceId, quest.MonsterPosition, quest.RemainingTime) = (
            eventBody.instanceId,
            Net.CsMrvnSession.Translate(eventBody.position),
            eventBody.remainingLifetime
        );
        EventJobChangeQuestMonsterSpawned?.Invoke();
    }

    void OnEventEvtJobChangeQuestFailed(SEBJobChangeQuestFailedEventBody eventBody)
    {
        // The instance id must match, so that a failure of some other instance does not mark the
        // current quest as failed.
        if (m_csHeroJobChangeQuest is { } quest && quest.InstanceId == eventBody.instanceId)
        {
            // The quest number stays, so OfferedQuest offers the same quest again rather than the
            // next.
            quest.Status = (int)EnJobChangeQuestStaus.Failed;
            StopAutoPlay(this);
        }
        EventJobChangeQuestFailed?.Invoke();
    }

    // Changing the job

    public void SendHeroJobChange(int nTargetJobId) =>
        Command(new HeroJobChangeCommandBody { targetJobId = nTargetJobId }, () => m_nTargetJobId = nTargetJobId);

    /// <summary>The new hit points arrive in a separate event.</summary>
    void OnEventResHeroJobChange(int nReturnCode, HeroJobChangeResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A154_ERROR_001", 2))
            return;
        MergeSlots(responseBody.changedInventorySlot);
        // The job comes from the remembered argument. It is set before the battle power is
        // updated, so that the update works with the new job.
        MyHero.ChangeJob(m_nTargetJobId);
        MyHero.UpdateBattlePower(false);
        EventHeroJobChange?.Invoke();
    }

    /// <summary>
    /// Passes on the hero id and the job id and changes nothing here; the own job is changed by the
    /// command's response.
    /// </summary>
    void OnEventEvtHeroJobChanged(SEBHeroJobChangedEventBody eventBody) => EventHeroJobChanged?.Invoke(eventBody.heroId, eventBody.jobId);

    /// <summary>
    /// Sends this manager's alerts to the UI event instead of the way the base class handles them.
    /// </summary>
    protected override void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);
}
