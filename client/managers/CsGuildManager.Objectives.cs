/*
 * Handles the guild's daily and weekly objectives from both sides: requests the hero sends and
 * news the server pushes. What the guild shares, such as the chosen objective, its date and the
 * completion count, is kept on m_csGuild and written by the server event handlers. What concerns
 * the hero alone, his claimed rewards and the notice cool time, is kept in fields here and written
 * by Init and the responses. Announcements also go into the chat through Say before their event is
 * raised.
 */
using ClientCommon;

namespace Mrvn;

// The guild's daily and weekly objectives, and their rewards.
public partial class CsGuildManager
{
    /// <summary>The last of today's rewards that the hero has claimed.</summary>
    [Daily] int m_nGuildDailyObjectiveRewardReceivedNo;
    /// <summary>
    /// The day that the reward number above belongs to; the two are written together, at login and
    /// after a claim.
    /// </summary>
    [Daily] DateTime m_dtGuildDailyObjectiveRewardReceivedDate;
    /// <summary>
    /// Not marked Daily, because a weekly claim has to outlast midnight.
    /// </summary>
    DateTime m_dtGuildWeeklyObjectiveRewardReceivedDate;
    /// <summary>
    /// Written through the property GuildDailyObjectiveNoticeRemainingCoolTime, which is given the
    /// time still left, at login and after a notice has been sent.
    /// </summary>
    [Deadline] float m_flGuildDailyObjectiveNoticeRemainingCoolTime;

    // The sender receives notices and weekly objectives like every other member, so nothing listens to the responses.
    public event Delegate? EventGuildDailyObjectiveNotice;
    public event Delegate<List<CsGuildDailyObjectiveCompletionMember>>? EventGuildDailyObjectiveCompletionMemberList;
    public event Delegate? EventGuildDailyObjectiveRewardReceive;
    public event Delegate? EventGuildWeeklyObjectiveSet;
    public event Delegate? EventGuildWeeklyObjectiveRewardReceive;
    public event Delegate<CsChattingMessage>? EventGuildSpiritAnnounced;
    public event Delegate? EventGuildDailyObjectiveSet;
    /// <summary>
    /// Raised when the notice itself arrives, with its chat message; EventGuildDailyObjectiveNotice
    /// merely answers the request.
    /// </summary>
    public event Delegate<CsChattingMessage>? EventGuildDailyObjectiveNoticeEvent;
    public event Delegate? EventGuildDailyObjectiveCompletionMemberCountUpdated;
    /// <summary>
    /// Raised once the objective has been stored on the guild. EventGuildWeeklyObjectiveSet answers
    /// the request and doesn't wait for that.
    /// </summary>
    public event Delegate? EventGuildWeeklyObjectiveSetEvent;
    public event Delegate? EventGuildWeeklyObjectiveCompletionMemberCountUpdated;

    /// <summary>
    /// Whether the hero can set the weekly objective: it is Monday, none has been chosen yet, and the hero's rank permits it.
    /// </summary>
    public bool CheckWeeklyObjectiveSettingEnabled() =>
        m_csGuild is { WeeklyObjectiveId: 0 }
        && m_csGuildMemberGrade is { WeeklyObjectiveSettingEnabled: true }
        && MyHero.CurrentDateTime.DayOfWeek == DayOfWeek.Monday;

    public void SendGuildDailyObjectiveNotice() => Command(new GuildDailyObjectiveNoticeCommandBody());
    public void SendGuildDailyObjectiveCompletionMemberList() => Command(new GuildDailyObjectiveCompletionMemberListCommandBody());
    public void SendGuildDailyObjectiveRewardReceive() => Command(new GuildDailyObjectiveRewardReceiveCommandBody());
    /// <summary>
    /// The guild's objective does not change here or in the response, but when
    /// OnEventEvtGuildWeeklyObjectiveSet receives it.
    /// </summary>
    public void SendGuildWeeklyObjectiveSet(int nObjectiveId) =>
        Command(new GuildWeeklyObjectiveSetCommandBody { objectiveId = nObjectiveId });
    public void SendGuildWeeklyObjectiveRewardReceive() => Command(new GuildWeeklyObjectiveRewardReceiveCommandBody());

    void OnEventResGuildDailyObjectiveNotice(int nReturnCode, GuildDailyObjectiveNoticeResponseBody responseBody)
    {
        const int nUntold = 103;
        // Code 103 is tested first so that it doesn't reach Succeeded. Either way out leaves the
        // cool time as it was and raises nothing.
        if (nReturnCode == nUntold || !Succeeded(nReturnCode, "A77_ERROR_001", 2))
            return;
        GuildDailyObjectiveNoticeRemainingCoolTime = responseBody.remainingCoolTime;
        EventGuildDailyObjectiveNotice?.Invoke();
    }

    void OnEventResGuildDailyObjectiveCompletionMemberList(
        int nReturnCode,
        GuildDailyObjectiveCompletionMemberListResponseBody responseBody
    )
    {
        // The spread builds a finished list, so listeners get wrapped members and not a query that
        // runs again on each pass. The list isn't kept here; whoever shows it must take it from
        // the event.
        if (Succeeded(nReturnCode, "A77_ERROR_002", 1))
            EventGuildDailyObjectiveCompletionMemberList?.Invoke([
                .. responseBody.completionMembers.Select(member => new CsGuildDailyObjectiveCompletionMember(member)),
            ]);
    }

    void OnEventResGuildDailyObjectiveRewardReceive(int nReturnCode, GuildDailyObjectiveRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A77_ERROR_003", 2))
            return;
        (m_dtGuildDailyObjectiveRewardReceivedDate, m_nGuildDailyObjectiveRewardReceivedNo) = (responseBody.date, responseBody.rewardNo);
        MergeRewards(responseBody.changedInventorySlots);
        // Raised after the claim is recorded and the inventory slots are merged, so a listener
        // that checks the reward again finds it claimed.
        EventGuildDailyObjectiveRewardReceive?.Invoke();
    }

    void OnEventResGuildWeeklyObjectiveSet(int nReturnCode, GuildWeeklyObjectiveSetResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A78_ERROR_001", 3))
            EventGuildWeeklyObjectiveSet?.Invoke();
    }

    void OnEventResGuildWeeklyObjectiveRewardReceive(int nReturnCode, GuildWeeklyObjectiveRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A78_ERROR_002", 4))
            return;
        // Uses the server's date for the claim, not the local clock, so it agrees with the date
        // that login delivers.
        m_dtGuildWeeklyObjectiveRewardReceivedDate = responseBody.rewardReceivedDate;
        MergeRewards(responseBody.changedInventorySlots);
        EventGuildWeeklyObjectiveRewardReceive?.Invoke();
    }

    /// <summary>
    /// Adds the message to the chat and hands the same object back, so the chat and the event share
    /// one instance.
    /// </summary>
    static CsChattingMessage Say(CsChattingMessage message)
    {
        CsUIData.Instance.AddChattingMessage(message);
        return message;
    }

    void OnEventEvtGuildSpiritAnnounced(SEBGuildSpiritAnnouncedEventBody eventBody)
    {
        // Goes to the nation channel, whose readers may belong to other guilds, so the message
        // names the guild besides the hero and the continent.
        var message = Say(
            new(
                (int)EnChattingType.Nation,
                EnNoticeType.GuildApply,
                eventBody.guildId,
                eventBody.guildName,
                eventBody.heroId,
                eventBody.heroName,
                eventBody.continentId
            )
        );
        EventGuildSpiritAnnounced?.Invoke(message);
    }

    void OnEventEvtGuildDailyObjectiveNotice(SEBGuildDailyObjectiveNoticeEventBody eventBody)
    {
        // Goes to the guild channel, so it needs the hero and the content id but no guild name.
        var message = Say(new((int)EnChattingType.Guild, EnNoticeType.GuildEvent, eventBody.hero, eventBody.contentId));
        EventGuildDailyObjectiveNoticeEvent?.Invoke(message);
    }

    void OnEventEvtGuildDailyObjectiveSet(SEBGuildDailyObjectiveSetEventBody eventBody)
    {
        // Date and content id are written as a pair so that they describe the same day. Without a
        // guild both are skipped and the event is still raised.
        if (m_csGuild != null)
            (m_csGuild.DailyObjectiveDate, m_csGuild.DailyObjectiveContentId) = (eventBody.date, eventBody.contentId);
        EventGuildDailyObjectiveSet?.Invoke();
    }

    void OnEventEvtGuildDailyObjectiveCompletionMemberCountUpdated(SEBGuildDailyObjectiveCompletionMemberCountUpdatedEventBody eventBody)
    {
        // The server sends the total, which replaces the old one; a repeated message therefore
        // does no harm to the count.
        m_csGuild?.DailyObjectiveCompletionMemberCount = eventBody.count;
        EventGuildDailyObjectiveCompletionMemberCountUpdated?.Invoke();
    }

    void OnEventEvtGuildWeeklyObjectiveSet(SEBGuildWeeklyObjectiveSetEventBody eventBody)
    {
        // A non-zero id stored here makes CheckWeeklyObjectiveSettingEnabled false, since it
        // requires 0.
        if (m_csGuild != null)
            (m_csGuild.WeeklyObjectiveDate, m_csGuild.WeeklyObjectiveId) = (eventBody.date, eventBody.objectiveId);
        EventGuildWeeklyObjectiveSetEvent?.Invoke();
    }

    void OnEventEvtGuildWeeklyObjectiveCompletionMemberCountUpdated(SEBGuildWeeklyObjectiveCompletionMemberCountUpdatedEventBody eventBody)
    {
        m_csGuild?.WeeklyObjectiveCompletionMemberCount = eventBody.count;
        EventGuildWeeklyObjectiveCompletionMemberCountUpdated?.Invoke();
    }
}
