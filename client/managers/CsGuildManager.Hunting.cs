/*
 * Follows the hero's daily hunting quest and the trophies donated to the guild. The quest's state
 * is not stored but worked out from the quest held, its progress and today's number of starts.
 * Accepting sets the quest, server events move its progress, and completing or abandoning clears
 * it. Donations run separately: the hero's own is remembered as a date and the guild's as a count
 * on the guild, from which the gift list decides whether the reward is due.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Executed means that the target is reached but the quest is still held. Competed means that no
/// quest is held and today's starts are used up.
/// </summary>
public enum EnGuildHuntingState { None, Accepted, Executed, Competed }

// The daily hunting quest, and the trophies that members donate.
public partial class CsGuildManager
{
    CsHeroGuildHuntingQuest? m_csHeroGuildHuntingQuest;
    [Daily] int m_nDailyGuildHuntingQuestStartCount;
    [Daily] DateTime m_dtGuildHuntingQuestStartCountDate;
    DateTime m_dtGuildHuntingDonationDate;
    DateTime m_dtGuildHuntingDonationRewardReceivedDate;

    public event Delegate? EventStartGuildHuntingDialog;
    /// <summary>
    /// Handlers are attached to EventChanged itself, so they run whenever that is raised, and must
    /// not assume that the hunting quest changed.
    /// </summary>
    public event Delegate? EventUpdateGuildHuntingQuestState { add => EventChanged += value; remove => EventChanged -= value; }
    public event Delegate? EventGuildHuntingQuestAccept;
    public event Delegate? EventGuildHuntingQuestAbandon;
    public event Delegate? EventGuildHuntingQuestComplete;
    public event Delegate? EventGuildHuntingQuestUpdated;
    public event Delegate? EventGuildHuntingDonate;
    public event Delegate? EventGuildHuntingDonationRewardReceive;
    public event Delegate? EventGuildHuntingDonationCountUpdated;

    public static CsGuildHuntingQuest? GuildHuntingQuest => CsGameData.Instance.GuildHuntingQuest;

    public CsGuildHuntingQuestObjective? GuildHuntingQuestObjective =>
        m_csHeroGuildHuntingQuest is { } quest
            ? GuildHuntingQuest?.GuildHuntingQuestObjectiveList.Find(quest.ObjectiveId, objective => objective.ObjectiveId)
            : null;

    /// <summary>
    /// With a target of 10, progress 9 is Accepted and 10 is Executed. Without a quest and with a
    /// limit of 3, two starts give None and three give Competed. Comparisons with null are false,
    /// so missing game data yields Accepted while a quest is held and Competed otherwise.
    /// </summary>
    public EnGuildHuntingState GuildHuntingState => m_csHeroGuildHuntingQuest is { } quest
        ? quest.ProgressCount >= GuildHuntingQuestObjective?.TargetCount ? EnGuildHuntingState.Executed : EnGuildHuntingState.Accepted
        : m_nDailyGuildHuntingQuestStartCount < GuildHuntingQuest?.LimitCount ? EnGuildHuntingState.None : EnGuildHuntingState.Competed;

    /// <summary>Whether the hero has donated a trophy today.</summary>
    public bool HasDonatedTrophy => IsToday(m_dtGuildHuntingDonationDate);

    /// <summary>Whether the guild has received all the trophies it needs today.</summary>
    public bool IsLodgeFull =>
        m_csGuild?.DailyHuntingDonationCount >= CsGameConfig.Instance.GuildHuntingDonationMaxCount
        && CsGameConfig.Instance.GuildHuntingDonationMaxCount > 0;

    /// <summary>
    /// Null means that the hero has no quest, and clears the one held.
    /// </summary>
    public void SetGuildHunting(PDHeroGuildHuntingQuest? quest) => m_csHeroGuildHuntingQuest = quest == null ? null : new(quest);

    public void UpdateGuildHuntingQuestState(bool bReset)
    {
        if (bReset)
            m_csHeroGuildHuntingQuest = null;
        Heard();
    }

    /// <summary>
    /// Matches only until the target is reached, since the state then becomes Executed. The check
    /// for 0 keeps an object without an id from matching an objective whose target id is 0.
    /// </summary>
    public bool IsGuildHuntingQuestObject(int nObjectId) =>
        GuildHuntingState == EnGuildHuntingState.Accepted
        && nObjectId != 0
        && GuildHuntingQuestObjective?.TargetContinentObjectId == nObjectId;

    /// <summary>Called when the hero has reached the hunting NPC.</summary>
    public void GuildHuntingNpcDialog() => EventStartGuildHuntingDialog?.Invoke();

    public void SendGuildHuntingQuestAccept() => Command(new GuildHuntingQuestAcceptCommandBody());
    public void SendGuildHuntingQuestAbandon() => Command(new GuildHuntingQuestAbandonCommandBody());
    public void SendGuildHuntingQuestComplete() => Command(new GuildHuntingQuestCompleteCommandBody());
    public void SendGuildHuntingDonate() => Command(new GuildHuntingDonateCommandBody());
    public void SendGuildHuntingDonationRewardReceive() => Command(new GuildHuntingDonationRewardReceiveCommandBody());

    void OnEventResGuildHuntingQuestAccept(int nReturnCode, GuildHuntingQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A75_ERROR_001", 4))
            return;
        (m_nDailyGuildHuntingQuestStartCount, m_dtGuildHuntingQuestStartCountDate) = (
            responseBody.dailyGuildHuntingQuestStartCount,
            responseBody.date
        );
        SetGuildHunting(responseBody.guildHuntingQuest);
        EventGuildHuntingQuestAccept?.Invoke();
    }

    void OnEventResGuildHuntingQuestAbandon(int nReturnCode, GuildHuntingQuestAbandonResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A75_ERROR_002", 1))
            return;
        // The start count stays as it is, so an abandoned quest still uses up a start: with a
        // limit of 1 the state goes from Accepted straight to Competed.
        m_csHeroGuildHuntingQuest = null;
        EventGuildHuntingQuestAbandon?.Invoke();
    }

    void OnEventResGuildHuntingQuestComplete(int nReturnCode, GuildHuntingQuestCompleteResponseBody responseBody)
    {
        if (!WasCompleted(nReturnCode, "A75_ERROR_003", 2))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        // Cleared before the event, so that listeners already see None or Competed.
        m_csHeroGuildHuntingQuest = null;
        EventGuildHuntingQuestComplete?.Invoke();
    }

    void OnEventResGuildHuntingDonate(int nReturnCode, GuildHuntingDonateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A76_ERROR_001", 4))
            return;
        // Belongs to the hero and is not cleared by Reset, so HasDonatedTrophy stays true for the
        // day even after leaving the guild.
        m_dtGuildHuntingDonationDate = responseBody.date;
        if (m_csGuild != null)
            (m_csGuild.DailyHuntingDonationDate, m_csGuild.DailyHuntingDonationCount) = (
                responseBody.date,
                responseBody.guildHuntingDonationCount
            );
        MergeSlots(responseBody.changedInventorySlots);
        EventGuildHuntingDonate?.Invoke();
    }

    void OnEventResGuildHuntingDonationRewardReceive(int nReturnCode, GuildHuntingDonationRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A76_ERROR_002", 3))
            return;
        // Turns the hunting gift row to Taken for today, provided that the lodge is still full;
        // otherwise the row shows Later.
        m_dtGuildHuntingDonationRewardReceivedDate = responseBody.date;
        MergeRewards(responseBody.changedInventorySlots);
        EventGuildHuntingDonationRewardReceive?.Invoke();
    }

    void OnEventEvtGuildHuntingQuestUpdated(SEBGuildHuntingQuestUpdatedEventBody eventBody)
    {
        // The count is the new total, not an increment. An update that arrives after the quest was
        // cleared changes nothing, but listeners are still called.
        m_csHeroGuildHuntingQuest?.ProgressCount = eventBody.progressCount;
        EventGuildHuntingQuestUpdated?.Invoke();
    }

    void OnEventEvtGuildHuntingDonationCountUpdated(SEBGuildHuntingDonationCountUpdatedEventBody eventBody)
    {
        // Also a total for the whole guild. Reaching the configured maximum makes IsLodgeFull true
        // and so the reward due.
        m_csGuild?.DailyHuntingDonationCount = eventBody.donationCount;
        EventGuildHuntingDonationCountUpdated?.Invoke();
    }
}
