/*
 * Keeps the hero's progress in the illustrated book and handles the scenic views. Login fills the
 * fields through Init; afterwards the response and event handlers change them, pass new hero
 * values on and then raise an event for listeners. Exploration steps are taken one at a time, and
 * a step reached offers a reward that IsRewardReceivable checks by step and day. A view begins
 * with SceneryQuestStart, which sends a request only if its conditions hold, and it ends with a
 * canceled or completed event from the server.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The illustrated book: its entries, the exploration steps, and scenic views to visit.</summary>
[Properties]
public partial class CsIllustratedBookManager : CsManager
{
    /// <summary>
    /// The highest step acquired; 0 means none, and then there is no reward. GetCumulativeAttr adds
    /// up the steps up to and including this number.
    /// </summary>
    int m_nIllustratedBookExplorationStepNo;
    DateTime m_dtIllustratedBookExplorationStepRewardReceivedDate;
    /// <summary>
    /// Compared together with the date above. If the reward for step 3 was taken today, nothing is
    /// left while the hero stays at step 3, but acquiring step 4 makes a reward receivable again on
    /// the same day.
    /// </summary>
    int m_nIllustratedBookExplorationStepRewardReceivedStepNo;
    [As("ActivationIllustratedBookIdList")] readonly List<int> m_listActivationIllustratedBookIds = [];
    [As("CompletedSceneryQuestList")] readonly List<int> m_listCompletedSceneryQuests = [];
    /// <summary>
    /// Holds the end time on the Time.Real clock, not a duration, while a view is being visited. 0
    /// means no view is active, and SceneryQuestStart relies on that.
    /// </summary>
    float m_flSceneryQuestRemainingTime;
    /// <summary>
    /// The view last requested, kept so that the start response can name it to listeners.
    /// </summary>
    int m_nSceneryQuestId;
    /// <summary>
    /// The step last requested. It becomes the hero's step only when the server confirms it.
    /// </summary>
    [As(null)] int m_nTargetStepNo;

    public static CsIllustratedBookManager Instance => CsSingleton<CsIllustratedBookManager>.GetInstance();

    public event Delegate? EventIllustratedBookUse;
    public event Delegate? EventIllustratedBookExplorationStepAcquire;
    public event Delegate<PDItemBooty[]>? EventIllustratedBookExplorationStepRewardReceive;
    public event Delegate<int>? EventSceneryQuestStart;
    public event Delegate? EventSceneryQuestCanceled;
    /// <summary>
    /// The booty can be null, so listeners must handle a view completed without one. The number is
    /// the quest id.
    /// </summary>
    public event Delegate<PDItemBooty?, int>? EventSceneryQuestCompleted;

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            nIllustratedBookExplorationStepNo: login.illustratedBookExplorationStepNo,
            dtIllustratedBookExplorationStepRewardReceivedDate: login.illustratedBookExplorationStepRewardReceivedDate,
            nIllustratedBookExplorationStepRewardReceivedStepNo: login.illustratedBookExplorationStepRewardReceivedStepNo,
            anActivationIllustratedBookIds: login.activationIllustratedBookIds, anCompletedSceneryQuests: login.completedSceneryQuests);

    public void Init(
        int nIllustratedBookExplorationStepNo, DateTime dtIllustratedBookExplorationStepRewardReceivedDate,
        int nIllustratedBookExplorationStepRewardReceivedStepNo, int[]? anActivationIllustratedBookIds, int[]? anCompletedSceneryQuests)
    {
        Subscribe();
        m_nIllustratedBookExplorationStepNo = nIllustratedBookExplorationStepNo;
        m_dtIllustratedBookExplorationStepRewardReceivedDate = dtIllustratedBookExplorationStepRewardReceivedDate;
        m_nIllustratedBookExplorationStepRewardReceivedStepNo = nIllustratedBookExplorationStepRewardReceivedStepNo;
        m_listActivationIllustratedBookIds.Refill(anActivationIllustratedBookIds);
        m_listCompletedSceneryQuests.Refill(anCompletedSceneryQuests);
    }

    /// <summary>The total bonus of all steps so far, by attribute.</summary>
    public Dictionary<int, long> GetCumulativeAttr() => CsGameData.Instance.IllustratedBookExplorationStepList
        .Where(step => step.StepNo <= m_nIllustratedBookExplorationStepNo).SelectMany(step => step.IllustratedBookExplorationStepAttrList)
        .GroupBy(attr => attr.Attr.AttrId).ToDictionary(attrs => attrs.Key, attrs => attrs.Sum(attr => (long)attr.AttrValue.Value));

    /// <summary>Whether today's reward for the hero's step can still be claimed.</summary>
    public bool IsRewardReceivable => m_nIllustratedBookExplorationStepNo > 0
        && (
            m_nIllustratedBookExplorationStepRewardReceivedStepNo != m_nIllustratedBookExplorationStepNo
            || m_dtIllustratedBookExplorationStepRewardReceivedDate.Date != MyHero.CurrentDateTime.Date
        );

    /// <summary>Whether the hero has enough points for this step, and it is the next one.</summary>
    public bool IsReachable(CsIllustratedBookExplorationStep step) =>
        step.StepNo == m_nIllustratedBookExplorationStepNo + 1 && MyHero.ExplorationPoint >= step.ActivationExplorationPoint;

    public void SendIllustratedBookUse(int nSlotIndex) => Command(new IllustratedBookUseCommandBody { slotIndex = nSlotIndex });

    /// <summary>
    /// The callback stores the target because the response handler reads the new step number from
    /// that field. Callers can check IsReachable first; this method does not.
    /// </summary>
    public void SendIllustratedBookExplorationStepAcquire(int nTargetStepNo) => Command(
        new IllustratedBookExplorationStepAcquireCommandBody { targetStepNo = nTargetStepNo },
        () => m_nTargetStepNo = nTargetStepNo
    );

    public void SendIllustratedBookExplorationStepRewardReceive() => Command(new IllustratedBookExplorationStepRewardReceiveCommandBody());

    void OnEventResIllustratedBookUse(int nReturnCode, IllustratedBookUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A79_ERROR_00101"))
            return;
        // Only a positive id stands for an entry to add; otherwise the list stays as it is, while
        // points, inventory and strength are still updated.
        if (responseBody.activationIllustratedBookId > 0)
            m_listActivationIllustratedBookIds.Add(responseBody.activationIllustratedBookId);
        MyHero.ExplorationPoint = responseBody.explorationPoint;
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventIllustratedBookUse?.Invoke();
    }

    void OnEventResIllustratedBookExplorationStepAcquire(int nReturnCode, IllustratedBookExplorationStepAcquireResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A79_ERROR_00201"))
            return;
        // Moves to the step remembered when the command was sent. This precedes the event, so
        // listeners see the new step in IsRewardReceivable and GetCumulativeAttr.
        m_nIllustratedBookExplorationStepNo = m_nTargetStepNo;
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventIllustratedBookExplorationStepAcquire?.Invoke();
    }

    void OnEventResIllustratedBookExplorationStepRewardReceive(
        int nReturnCode,
        IllustratedBookExplorationStepRewardReceiveResponseBody responseBody
    )
    {
        if (!Succeeded(nReturnCode, "A79_ERROR_00301"))
            return;
        // Date and step have to be stored together: IsRewardReceivable turns false only if both
        // match the current day and the current step.
        m_dtIllustratedBookExplorationStepRewardReceivedDate = responseBody.date;
        m_nIllustratedBookExplorationStepRewardReceivedStepNo = m_nIllustratedBookExplorationStepNo;
        MyHero.Gold = responseBody.gold;
        MergeRewards(responseBody.changedInventorySlots);
        // The highest gold amount belongs to the accomplishment manager, so it is passed on there
        // instead of being kept here.
        CsAccomplishmentManager.Instance.MaxGold = responseBody.maxGold;
        EventIllustratedBookExplorationStepRewardReceive?.Invoke(responseBody.booties);
    }

    // Scenic views

    /// <summary>
    /// Called when the hero reaches a view. Only one can be viewed at a time, and only once the story has progressed far enough. Some
    /// dungeons reuse the same map, where views are ignored, also while the hero is on the way out.
    /// </summary>
    public void SceneryQuestStart(int nQuestId)
    {
        // The end time must be exactly 0, so a view in progress blocks another. The hero must be
        // on the view's continent, and the main quest number must be greater than the required
        // one: with 10 required, 11 is the first that passes. Without a main quest the comparison
        // with null is false, and nothing is sent.
        if (CsDungeonManager.Instance.DungeonPlay == EnDungeonPlay.None && m_flSceneryQuestRemainingTime == 0
            && !CsIngameData.Instance.MyHeroDead && !IsHeroFalling
            && CsGameData.Instance.GetSceneryQuest(nQuestId)?.Continent?.ContinentId == MyHero.LocationId
            && CsMainQuestManager.Instance.MainQuest?.MainQuestNo > CsGameConfig.Instance.SceneryQuestRequiredMainQuestNo)
            SendSceneryQuestStart(nQuestId);
    }

    /// <summary>
    /// Sends without the conditions that SceneryQuestStart checks, so those are up to the caller.
    /// </summary>
    public void SendSceneryQuestStart(int nQuestId) =>
        Command(new SceneryQuestStartCommandBody { questId = nQuestId }, () => m_nSceneryQuestId = nQuestId);

    void OnEventResSceneryQuestStart(int nReturnCode, SceneryQuestStartResponseBody responseBody)
    {
        // Tested before Succeeded, so that the evaluation stops here and Succeeded never sees this
        // code. The dungeon check is placed ahead of it for the same reason.
        const int tooFar = 103;
        // The hero may have ridden past the view or been called into a dungeon. The player hasn't asked for it and needn't be told.
        if (nReturnCode == tooFar || CsDungeonManager.Instance.DungeonPlay != EnDungeonPlay.None
            || !Succeeded(nReturnCode, "A80_ERROR_001", 4))
            return;
        // With 10 seconds remaining at Time.Real 500 this stores 510. A value other than 0 marks
        // the view as active until a canceled or completed event sets it back.
        m_flSceneryQuestRemainingTime = Time.Real + responseBody.remainingTime;
        EventSceneryQuestStart?.Invoke(m_nSceneryQuestId);
    }

    /// <summary>A hero who fell there can start again after getting up, without walking away first.</summary>
    void OnEventEvtSceneryQuestCanceled(SEBSceneryQuestCanceledEventBody eventBody)
    {
        (m_flSceneryQuestRemainingTime, m_nSceneryQuestId) = (0, 0);
        // Raised after both fields are cleared, so a listener may call SceneryQuestStart again at
        // once.
        EventSceneryQuestCanceled?.Invoke();
    }

    void OnEventEvtSceneryQuestCompleted(SEBSceneryQuestCompletedEventBody eventBody)
    {
        // The id comes from the event, not from the request remembered in m_nSceneryQuestId.
        m_listCompletedSceneryQuests.Add(eventBody.questId);
        MergeSlots(eventBody.changedInventorySlots);
        // Frees the slot for the next view before listeners are told.
        m_flSceneryQuestRemainingTime = 0;
        EventSceneryQuestCompleted?.Invoke(eventBody.booty, eventBody.questId);
    }
}
