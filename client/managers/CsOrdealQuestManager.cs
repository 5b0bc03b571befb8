/*
 * Keeps one quest object in step with the server. The login, the accept event and a completion
 * response with a next quest each replace it whole; slot responses and progress events change
 * single slots in place. Handlers update the quest and the hero's experience first and raise their
 * event last, so that listeners read the new state.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The hero's current ordeal: several trials in parallel, each with steps, and a reward for passing all of them.</summary>
[Properties]
public partial class CsOrdealQuestManager : CsManager
{
    [As("CsHeroOrdealQuest")] CsHeroOrdealQuest? m_csHeroOrdealQuest;

    /// <summary>Argument of the last command.</summary>
    [As(null)] int m_nIndex;

    public static CsOrdealQuestManager Instance => CsSingleton<CsOrdealQuestManager>.GetInstance();

    public event Delegate<bool, long, int>? EventOrdealQuestSlotComplete;
    public event Delegate<bool, long>? EventOrdealQuestComplete;
    public event Delegate? EventOrdealQuestAccepted;
    public event Delegate<int>? EventOrdealQuestSlotProgressCountsUpdated;

    public override void Login(HeroLoginResponseBody login) => Init(login.ordealQuest);

    public void Init(PDHeroOrdealQuest? ordealQuest)
    {
        Subscribe();
        m_csHeroOrdealQuest = ordealQuest == null ? null : new(ordealQuest);
    }

    /// <summary>
    /// False without a quest and once Completed is set. Otherwise a single open slot blocks it:
    /// with two of three slots completed, TrueForAll gives false.
    /// </summary>
    public bool RewardReceivable =>
        m_csHeroOrdealQuest is { Completed: false } quest && quest.HeroOrdealQuestSlotList.TrueForAll(slot => slot.IsCompleted);

    /// <summary>
    /// The index is kept in m_nIndex because the response handler reads it from there to find the
    /// slot.
    /// </summary>
    public void SendOrdealQuestSlotComplete(int nIndex) =>
        Command(new OrdealQuestSlotCompleteCommandBody { index = nIndex }, () => m_nIndex = nIndex);

    void OnEventResOrdealQuestSlotComplete(int nReturnCode, OrdealQuestSlotCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A120_ERROR_001", 2))
            return;
        if (m_csHeroOrdealQuest?.GetHeroOrdealQuestSlot(m_nIndex) is { } slot)
        {
            // Must come before the next statement, which takes RemainingTime from the new mission.
            // If the lookup gives null, the time becomes 0.
            slot.OrdealQuestMission = m_csHeroOrdealQuest.OrdealQuest.GetOrdealQuestMission(m_nIndex, responseBody.nextMissionNo);
            (slot.ProgressCount, slot.RemainingTime) = (0, slot.OrdealQuestMission?.AutoCompletionRequiredTime ?? 0);
        }
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventOrdealQuestSlotComplete?.Invoke(bLevelUp, responseBody.acquiredExp, m_nIndex);
    }

    public void SendOrdealQuestComplete() => Command(new OrdealQuestCompleteCommandBody());

    void OnEventResOrdealQuestComplete(int nReturnCode, OrdealQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A120_ERROR_002", 2))
            return;
        // A next quest takes the place of the finished one at once. Without one, the old object
        // stays and is marked Completed, which turns RewardReceivable off.
        if (responseBody.nextQuest != null)
            m_csHeroOrdealQuest = new(responseBody.nextQuest);
        else if (m_csHeroOrdealQuest != null)
            m_csHeroOrdealQuest.Completed = true;
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventOrdealQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp);
    }

    void OnEventEvtOrdealQuestAccepted(SEBOrdealQuestAcceptedEventBody eventBody)
    {
        m_csHeroOrdealQuest = new(eventBody.quest);
        EventOrdealQuestAccepted?.Invoke();
    }

    void OnEventEvtOrdealQuestSlotProgressCountsUpdated(SEBOrdealQuestSlotProgressCountsUpdatedEventBody eventBody)
    {
        foreach (var progress in eventBody.progressCounts)
        {
            // An index without a slot is skipped and the remaining entries still apply. Listeners
            // get one event for each updated slot.
            if (m_csHeroOrdealQuest?.GetHeroOrdealQuestSlot(progress.index) is not { } slot)
                continue;
            slot.ProgressCount = progress.progressCount;
            EventOrdealQuestSlotProgressCountsUpdated?.Invoke(progress.index);
        }
    }
}
