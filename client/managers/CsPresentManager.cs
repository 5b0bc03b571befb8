/*
 * Tracks the hero's weekly points, the latest nation rankings and the presents waiting for an
 * answer. Login fills the points and rankings through Init; after that, responses to the hero's
 * own commands and server events overwrite them with the server's totals, so nothing is added up
 * here. Sending a present changes the contribution side, receiving one the popularity side.
 * Ranking tables aren't stored: a request's response is converted to client rows and handed
 * straight to the listeners. State is written before the matching event is raised.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Presents between heroes. Giving earns contribution points, receiving earns popularity. Every week the best of each nation can claim a
/// reward.
/// </summary>
[Properties]
public partial class CsPresentManager : CsManager
{
    public static CsPresentManager Instance => CsSingleton<CsPresentManager>.GetInstance();

    /// <summary>
    /// First day of the week to which the popularity points below belong. The date and the points
    /// are set together, since a total means nothing without its week. The contribution pair
    /// follows the same rule, but the two pairs are updated by different messages.
    /// </summary>
    [Weekly] DateTime m_dtWeeklyPresentPopularityPointDate;
    [Weekly] int m_nWeeklyPresentPopularityPoint;
    [Weekly] DateTime m_dtWeeklyPresentContributionPointDate;
    [Weekly] int m_nWeeklyPresentContributionPoint;
    /// <summary>
    /// Number of the ranking and the hero's place in it. Both come from the login and are then
    /// replaced as a pair by the ranking-updated event. ResetPoint leaves them alone, so they
    /// outlast the start of a new week.
    /// </summary>
    int m_nNationWeeklyPresentPopularityPointRankingNo;
    int m_nNationWeeklyPresentPopularityPointRanking;
    /// <summary>
    /// Number of the ranking whose reward the hero has claimed, taken from the login and then from
    /// the response to a successful claim. It is kept apart from the current ranking number because
    /// a new ranking must not overwrite the record of the claim.
    /// </summary>
    int m_nRewardedNationWeeklyPresentPopularityPointRankingNo;
    int m_nNationWeeklyPresentContributionPointRankingNo;
    int m_nNationWeeklyPresentContributionPointRanking;
    int m_nRewardedNationWeeklyPresentContributionPointRankingNo;

    /// <summary>Presents received since the login that haven't been answered or dismissed yet.</summary>
    [As("CsHeroReceivedPresentList")] readonly List<CsHeroReceivedPresent> m_listCsHeroReceivedPresent = [];
    /// <summary>
    /// Id of the present in the last send command. The response handler takes it from here to tell
    /// listeners which present was sent.
    /// </summary>
    int m_nPresendId;

    public event Delegate<int>? EventPresentSend;
    public event Delegate? EventPresentReply;
    /// <summary>
    /// The first argument is the hero's own row, null if the response has none. The second is the
    /// table, an empty list rather than null when there are no rows. The other three ranking events
    /// work alike.
    /// </summary>
    public event Delegate<
        CsPresentPopularityPointRanking?,
        List<CsPresentPopularityPointRanking>
    >? EventServerPresentPopularityPointRanking;
    public event Delegate<
        CsPresentPopularityPointRanking?,
        List<CsPresentPopularityPointRanking>
    >? EventNationWeeklyPresentPopularityPointRanking;
    public event Delegate? EventNationWeeklyPresentPopularityPointRankingRewardReceive;
    public event Delegate<
        CsPresentContributionPointRanking?,
        List<CsPresentContributionPointRanking>
    >? EventServerPresentContributionPointRanking;
    public event Delegate<
        CsPresentContributionPointRanking?,
        List<CsPresentContributionPointRanking>
    >? EventNationWeeklyPresentContributionPointRanking;
    public event Delegate? EventNationWeeklyPresentContributionPointRankingRewardReceive;
    public event Delegate? EventPresentReceived;
    public event Delegate<Guid, string, int>? EventPresentReplyReceived;
    /// <summary>
    /// Sender's id, name and nation, then the same three for the receiver, then the present, which
    /// is null if the game data has no entry for its id.
    /// </summary>
    public event Delegate<Guid, string, int, Guid, string, int, CsPresent?>? EventHeroPresent;
    public event Delegate? EventNationWeeklyPresentPopularityPointRankingUpdated;
    public event Delegate? EventNationWeeklyPresentContributionPointRankingUpdated;

    /// <summary>
    /// The arguments are named because eight of them are ints in a row: two swapped values would
    /// still compile and would mix up popularity and contribution.
    /// </summary>
    public override void Login(HeroLoginResponseBody login) =>
        Init(
            nWeeklyPresentPopularityPoint: login.weeklyPresentPopularityPoint,
            nWeeklyPresentContributionPoint: login.weeklyPresentContributionPoint,
            nNationWeeklyPresentPopularityPointRankingNo: login.nationWeeklyPresentPopularityPointRankingNo,
            nNationWeeklyPresentPopularityPointRanking: login.nationWeeklyPresentPopularityPointRanking,
            nRewardedNationWeeklyPresentPopularityPointRankingNo: login.rewardedNationWeeklyPresentPopularityPointRankingNo,
            nNationWeeklyPresentContributionPointRankingNo: login.nationWeeklyPresentContributionPointRankingNo,
            nNationWeeklyPresentContributionPointRanking: login.nationWeeklyPresentContributionPointRanking,
            nRewardedNationWeeklyPresentContributionPointRankingNo: login.rewardedNationWeeklyPresentContributionPointRankingNo,
            dtDate: login.date
        );

    /// <summary>Called at the start of a week.</summary>
    public void ResetPoint(DateTime dtDate)
    {
        // Unlike Init, this stores the date as it is given, without going back to Monday, so the
        // caller has to pass the first day of the new week. Both dates must move along with the
        // points, or the zeros would be filed under the old week.
        m_dtWeeklyPresentPopularityPointDate = m_dtWeeklyPresentContributionPointDate = dtDate;
        m_nWeeklyPresentPopularityPoint = m_nWeeklyPresentContributionPoint = 0;
    }

    public void Init(
        int nWeeklyPresentPopularityPoint, int nWeeklyPresentContributionPoint, int nNationWeeklyPresentPopularityPointRankingNo,
        int nNationWeeklyPresentPopularityPointRanking, int nRewardedNationWeeklyPresentPopularityPointRankingNo,
        int nNationWeeklyPresentContributionPointRankingNo, int nNationWeeklyPresentContributionPointRanking,
        int nRewardedNationWeeklyPresentContributionPointRankingNo, DateTime dtDate)
    {
        Subscribe();
        // Goes back to the Monday of the login week, as the login brings only the current date.
        // DayOfWeek counts from Sunday as 0, so adding 6 and taking the remainder by 7 gives the
        // days since Monday: Monday (1) gives 0, Wednesday (3) gives 2 and Sunday (0) gives 6,
        // which puts Sunday at the end of the week.
        m_dtWeeklyPresentPopularityPointDate = m_dtWeeklyPresentContributionPointDate = dtDate.AddDays(-(((int)dtDate.DayOfWeek + 6) % 7));
        (m_nWeeklyPresentPopularityPoint, m_nWeeklyPresentContributionPoint) = (
            nWeeklyPresentPopularityPoint,
            nWeeklyPresentContributionPoint
        );
        m_nNationWeeklyPresentPopularityPointRankingNo = nNationWeeklyPresentPopularityPointRankingNo;
        m_nNationWeeklyPresentPopularityPointRanking = nNationWeeklyPresentPopularityPointRanking;
        m_nRewardedNationWeeklyPresentPopularityPointRankingNo = nRewardedNationWeeklyPresentPopularityPointRankingNo;
        m_nNationWeeklyPresentContributionPointRankingNo = nNationWeeklyPresentContributionPointRankingNo;
        m_nNationWeeklyPresentContributionPointRanking = nNationWeeklyPresentContributionPointRanking;
        m_nRewardedNationWeeklyPresentContributionPointRankingNo = nRewardedNationWeeklyPresentContributionPointRankingNo;
    }

    /// <summary>
    /// Takes an answered or dismissed present off the list. Null and a present that is no longer
    /// listed are both accepted and change nothing.
    /// </summary>
    public void RemoveHeroReceivedPresentList(CsHeroReceivedPresent? csHeroReceivedPresent)
    {
        if (csHeroReceivedPresent != null)
            m_listCsHeroReceivedPresent.Remove(csHeroReceivedPresent);
    }

    public void DeleteAllHeroReceivedPresentList() => m_listCsHeroReceivedPresent.Clear();

    /// <summary>
    /// Contribution points and currency aren't touched here; they change only when the response
    /// reports success.
    /// </summary>
    public void SendPresentSend(Guid guidTargetHeroId, int nPresentId) =>
        Command(new PresentSendCommandBody { targetHeroid = guidTargetHeroId, presentId = nPresentId }, () => m_nPresendId = nPresentId);

    /// <summary>Returns false while the response to another command is pending.</summary>
    public bool SendPresentReply(Guid guidTargetHeroId) => Command(new PresentReplyCommandBody { targetHeroid = guidTargetHeroId });

    /// <summary>
    /// The four ranking requests carry no arguments. Each result arrives later through the event of
    /// the same name, so a listener has to subscribe before it sends.
    /// </summary>
    public void SendServerPresentPopularityPointRanking() => Command(new ServerPresentPopularityPointRankingCommandBody());
    public void SendNationWeeklyPresentPopularityPointRanking() => Command(new NationWeeklyPresentPopularityPointRankingCommandBody());
    public void SendNationWeeklyPresentPopularityPointRankingRewardReceive() =>
        Command(new NationWeeklyPresentPopularityPointRankingRewardReceiveCommandBody());
    public void SendServerPresentContributionPointRanking() => Command(new ServerPresentContributionPointRankingCommandBody());
    public void SendNationWeeklyPresentContributionPointRanking() => Command(new NationWeeklyPresentContributionPointRankingCommandBody());
    public void SendNationWeeklyPresentContributionPointRankingRewardReceive() =>
        Command(new NationWeeklyPresentContributionPointRankingRewardReceiveCommandBody());

    void OnEventResPresentSend(int nReturnCode, PresentSendResponseBody responseBody)
    {
        // A refused present leaves points and currency as they were and raises no event. On
        // success the values are the server's new totals, not differences, and are assigned rather
        // than added.
        if (!Succeeded(nReturnCode, "A147_ERROR_001", 4))
            return;
        (m_dtWeeklyPresentContributionPointDate, m_nWeeklyPresentContributionPoint) = (
            responseBody.weekStartDate,
            responseBody.weeklyPresentContributionPoint
        );
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        EventPresentSend?.Invoke(m_nPresendId);
    }

    void OnEventResPresentReply(int nReturnCode, PresentReplyResponseBody responseBody)
    {
        // The list of received presents isn't changed here. Whoever sent the reply has to take the
        // answered present off it with RemoveHeroReceivedPresentList.
        if (Succeeded(nReturnCode, "A147_ERROR_002", 1))
            EventPresentReply?.Invoke();
    }

    void OnEventResServerPresentPopularityPointRanking(int nReturnCode, ServerPresentPopularityPointRankingResponseBody responseBody)
    {
        // On failure no event is raised, so a listener keeps whatever it showed before. The other
        // ranking handlers do the same.
        if (Succeeded(nReturnCode))
            EventServerPresentPopularityPointRanking?.Invoke(Row(responseBody.myRanking), Rows(responseBody.rankings));
    }

    void OnEventResNationWeeklyPresentPopularityPointRanking(
        int nReturnCode,
        NationWeeklyPresentPopularityPointRankingResponseBody responseBody
    )
    {
        if (Succeeded(nReturnCode))
            EventNationWeeklyPresentPopularityPointRanking?.Invoke(Row(responseBody.myRanking), Rows(responseBody.rankings));
    }

    void OnEventResServerPresentContributionPointRanking(int nReturnCode, ServerPresentContributionPointRankingResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            EventServerPresentContributionPointRanking?.Invoke(Row(responseBody.myRanking), Rows(responseBody.rankings));
    }

    void OnEventResNationWeeklyPresentContributionPointRanking(
        int nReturnCode,
        NationWeeklyPresentContributionPointRankingResponseBody responseBody
    )
    {
        if (Succeeded(nReturnCode))
            EventNationWeeklyPresentContributionPointRanking?.Invoke(Row(responseBody.myRanking), Rows(responseBody.rankings));
    }

    /// <summary>
    /// The overloads of Row and Rows are picked by the type of the server's row, so the four
    /// ranking handlers can be written alike. Null stays null, which is how a listener learns that
    /// the hero has no row.
    /// </summary>
    static CsPresentPopularityPointRanking? Row(PDPresentPopularityPointRanking? row) => row == null ? null : new(row);
    static CsPresentContributionPointRanking? Row(PDPresentContributionPointRanking? row) => row == null ? null : new(row);
    /// <summary>
    /// A missing array counts as an empty one, so listeners can go through the list without a null
    /// check. The server's order is kept.
    /// </summary>
    static List<CsPresentPopularityPointRanking> Rows(PDPresentPopularityPointRanking[]? rows) =>
        [.. (rows ?? []).Select(row => new CsPresentPopularityPointRanking(row))];
    static List<CsPresentContributionPointRanking> Rows(PDPresentContributionPointRanking[]? rows) =>
        [.. (rows ?? []).Select(row => new CsPresentContributionPointRanking(row))];

    void OnEventResNationWeeklyPresentPopularityPointRankingRewardReceive(
        int nReturnCode,
        NationWeeklyPresentPopularityPointRankingRewardReceiveResponseBody responseBody
    )
    {
        if (!Succeeded(nReturnCode, "A148_ERROR_003", 2))
            return;
        // The claimed number and the inventory are both updated before the event, so that a
        // listener redrawing its claim button or the bag finds the new values.
        m_nRewardedNationWeeklyPresentPopularityPointRankingNo = responseBody.rewardedRankingNo;
        MergeRewards(responseBody.changedInventorySlots);
        EventNationWeeklyPresentPopularityPointRankingRewardReceive?.Invoke();
    }

    void OnEventResNationWeeklyPresentContributionPointRankingRewardReceive(
        int nReturnCode,
        NationWeeklyPresentContributionPointRankingRewardReceiveResponseBody responseBody
    )
    {
        if (!Succeeded(nReturnCode, "A148_ERROR_006", 2))
            return;
        // Only the contribution record changes; the popularity reward is claimed by a separate
        // command and has its own number.
        m_nRewardedNationWeeklyPresentContributionPointRankingNo = responseBody.rewardedRankingNo;
        MergeRewards(responseBody.changedInventorySlots);
        EventNationWeeklyPresentContributionPointRankingRewardReceive?.Invoke();
    }

    // Server events

    void OnEventEvtPresentReceived(SEBPresentReceivedEventBody eventBody)
    {
        // The present is listed before the event is raised, because the event has no arguments and
        // listeners have to look it up in the list. The same message brings the new weekly
        // popularity total and its week.
        m_listCsHeroReceivedPresent.Add(new(eventBody.senderId, eventBody.senderName, eventBody.senderNationId, eventBody.presentId));
        (m_dtWeeklyPresentPopularityPointDate, m_nWeeklyPresentPopularityPoint) = (
            eventBody.weekStartDate,
            eventBody.weeklyPresentPopularityPoint
        );
        EventPresentReceived?.Invoke();
    }

    /// <summary>
    /// Only passed on: a reply to a present that this hero gave changes no points and isn't listed.
    /// </summary>
    void OnEventEvtPresentReplyReceived(SEBPresentReplyReceivedEventBody eventBody) =>
        EventPresentReplyReceived?.Invoke(eventBody.senderId, eventBody.senderName, eventBody.senderNationId);

    /// <summary>
    /// Announces a present between two heroes without touching this manager's points or list. Only
    /// the present's id is sent, so its data is looked up here.
    /// </summary>
    void OnEventEvtHeroPresent(SEBHeroPresentEventBody eventBody) =>
        EventHeroPresent?.Invoke(
            eventBody.senderId,
            eventBody.senderName,
            eventBody.senderNationId,
        eventBody.targetId, eventBody.targetName, eventBody.targetNationId, CsGameData.Instance.GetPresent(eventBody.presentId));

    void OnEventEvtNationWeeklyPresentPopularityPointRankingUpdated(SEBNationWeeklyPresentPopularityPointRankingUpdatedEventBody eventBody)
    {
        (m_nNationWeeklyPresentPopularityPointRankingNo, m_nNationWeeklyPresentPopularityPointRanking) = (
            eventBody.rankingNo,
            eventBody.ranking
        );
        // Raised after both the number and the place have been replaced, so a listener never sees
        // a new ranking with the old place. The claimed number stays, since only a claim changes
        // it.
        EventNationWeeklyPresentPopularityPointRankingUpdated?.Invoke();
    }

    void OnEventEvtNationWeeklyPresentContributionPointRankingUpdated(
        SEBNationWeeklyPresentContributionPointRankingUpdatedEventBody eventBody
    )
    {
        (m_nNationWeeklyPresentContributionPointRankingNo, m_nNationWeeklyPresentContributionPointRanking) = (
            eventBody.rankingNo,
            eventBody.ranking
        );
        EventNationWeeklyPresentContributionPointRankingUpdated?.Invoke();
    }
}
