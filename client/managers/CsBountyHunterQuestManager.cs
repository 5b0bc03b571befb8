/*
 * Tracks the hero's bounty quest from the login or a notice until it is paid out or abandoned.
 * SetQuestInfo and the server's progress message both lead to CompleteByItself, which asks for the
 * reward as soon as IsDone holds, without any action of the player. The response then applies the
 * experience, clears the quest and stops auto play; abandoning ends the same way without the
 * experience. The quest, its item grade and its kill count belong together: SetQuestInfo sets them
 * together and ResetBountyHunter clears them together.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Bounties: a notice names a monster and how many to kill. There is nobody to report to; the last kill pays out at once.
/// </summary>
[Properties]
public partial class CsBountyHunterQuestManager : CsQuestManager
{
    CsBountyHunterQuest? m_csBountyHunterQuest;
    int m_nItemGrade;
    int m_nProgressCount;
    [Daily, As("BountyHunterQuestStartCountDate")] DateTime m_dtDateBountyHunterQuestStartCount;
    [Daily] int m_nBountyHunterQuestDailyStartCount;

    public static CsBountyHunterQuestManager Instance => CsSingleton<CsBountyHunterQuestManager>.GetInstance();

    public event Delegate<bool, long>? EventBountyHunterQuestComplete;
    public event Delegate? EventBountyHunterQuestAbandon;
    public event Delegate? EventBountyHunterQuestUpdated;

    public override void Login(HeroLoginResponseBody login) => Init(login.bountyHunterQuest, login.bountyHunterDailyStartCount, login.date);

    public void Init(PDHeroBountyHunterQuest? bountyHunterQuest, int nBountyHunterDailyStartCount, DateTime dtDate)
    {
        Subscribe();
        SetQuestInfo(bountyHunterQuest, nBountyHunterDailyStartCount, dtDate);
    }

    /// <summary>Sets the quest from the login, or from a notice that was just read.</summary>
    public void SetQuestInfo(PDHeroBountyHunterQuest? quest, int nBountyHunterDailyStartCount, DateTime dtDate)
    {
        m_csBountyHunterQuest = quest == null ? null : CsGameData.Instance.GetBountyHunterQuest(quest.questId);
        (m_nItemGrade, m_nProgressCount) = (quest?.itemGrade ?? 0, quest?.progressCount ?? 0);
        (m_nBountyHunterQuestDailyStartCount, m_dtDateBountyHunterQuestStartCount) = (nBountyHunterDailyStartCount, dtDate);
        // The quest may arrive already finished, for example if the game closed between the last
        // kill and the claim, so it is checked here too.
        CompleteByItself();
        Heard();
    }

    public void ResetBountyHunter() => (m_csBountyHunterQuest, m_nItemGrade, m_nProgressCount) = (null, 0, 0);

    void OnEventEvtBountyHunterQuestUpdated(SEBBountyHunterQuestUpdatedEventBody eventBody)
    {
        m_nProgressCount = eventBody.progressCount;
        EventBountyHunterQuestUpdated?.Invoke();
        CompleteByItself();
    }

    void CompleteByItself()
    {
        if (IsDone)
            WhenFree(SendBountyHunterQuestComplete);
    }

    /// <summary>
    /// With a target of 10, a count of 9 isn't done, 10 or more is. Without a quest it is false, so
    /// a count of 0 can't trigger a claim.
    /// </summary>
    bool IsDone => m_csBountyHunterQuest != null && m_nProgressCount >= m_csBountyHunterQuest.TargetCount;

    public void SendBountyHunterQuestComplete()
    {
        // Checked again, because the quest may have been reset or replaced while the call waited
        // in WhenFree.
        if (IsDone)
            Command(new BountyHunterQuestCompleteCommandBody());
    }

    void OnEventResBountyHunterQuestComplete(int nReturnCode, BountyHunterQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        // Raised before the reset, so that listeners can still read the quest.
        EventBountyHunterQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp);
        ResetBountyHunter();
        StopAutoPlay(this);
    }

    public void SendBountyHunterQuestAbandon() => Command(new BountyHunterQuestAbandonCommandBody());

    void OnEventResBountyHunterQuestAbandon(int nReturnCode, BountyHunterQuestAbandonResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // Here the reset comes before the event, so listeners find no quest any more, unlike on
        // completion.
        ResetBountyHunter();
        StopAutoPlay(this);
        EventBountyHunterQuestAbandon?.Invoke();
    }

    protected override bool IsPlayable => m_csBountyHunterQuest != null;
}
