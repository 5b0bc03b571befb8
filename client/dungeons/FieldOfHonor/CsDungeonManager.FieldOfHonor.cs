/*
 * Covers the arena from the ranking pages to the end of a duel. The ranking requests work on their
 * own: each response updates the arena's game data and then hands the lists to whoever shows them.
 * A duel begins with a challenge to a place in the ranking, which takes the hero off the
 * continent; the second request, sent on arrival, brings the rival. Win or loss then arrives as a
 * server event with new totals, from which the change in honor is worked out before the result is
 * announced. Leaving can follow by exit, by giving up or by banishment.
 */
using ClientCommon;

namespace Mrvn;

// The arena: one against one, for a place in the ranking.
public partial class CsDungeonManager
{
    /// <summary>The hero that was challenged.</summary>
    [OfRun(EnDungeonPlay.FieldOfHonor), As(null)] PDHero? m_pDHeroFieldOfHonor;

    public static CsFieldOfHonor? FieldOfHonor => CsGameData.Instance.FieldOfHonor;
    /// <summary>
    /// Can also be set from outside; an arrival replaces it with the rival that the server names.
    /// </summary>
    public PDHero? FieldOfHonorTartgetHero { get => m_pDHeroFieldOfHonor; set => m_pDHeroFieldOfHonor = value; }

    // The ranking

    public event Delegate<PDFieldOfHonorHistory[], PDFieldOfHonorHero[]>? EventFieldOfHonorInfo;
    public event Delegate<PDFieldOfHonorRanking[]>? EventFieldOfHonorTopRankingList;
    public event Delegate<PDFieldOfHonorHero>? EventFieldOfHonorRankerInfo;
    public event Delegate<PDItemBooty[]>? EventFieldOfHonorRankingRewardReceive;
    public event Delegate? EventFieldOfHonorDailyRankingUpdated;

    /// <summary>The page shows nothing until the response arrives, so this must not be dropped.</summary>
    public void SendFieldOfHonorInfo() => WhenFree(() => Command(new FieldOfHonorInfoCommandBody()));

    void OnEventResFieldOfHonorInfo(int nReturnCode, FieldOfHonorInfoResponseBody responseBody)
    {
        // On failure the data keeps its old values and no event is raised, so the page isn't
        // filled with half an answer.
        if (!Succeeded(nReturnCode, "A31_ERROR_001", 2))
            return;
        if (FieldOfHonor is { } field)
            (field.MyRanking, field.SuccessiveCount) = (responseBody.myRanking, responseBody.successiveCount);
        CountFieldOfHonor(responseBody.playCount, responseBody.date);
        EventFieldOfHonorInfo?.Invoke(responseBody.histories, responseBody.matchedRankings);
    }

    /// <summary>
    /// Writes the day's total as the server counts it, together with its date. The information page
    /// and the start of a duel both use it, so the count is right whichever comes first.
    /// </summary>
    static void CountFieldOfHonor(int nPlayCount, DateTime dtDate)
    {
        if (FieldOfHonor is { } field)
            (field.FieldOfHonorDailyPlayCount, field.FieldOfHonorPlayCountDate) = (nPlayCount, dtDate);
    }

    public void SendOnEventResFieldOfHonorTopRankingList() => Command(new FieldOfHonorTopRankingListCommandBody());

    void OnEventResFieldOfHonorTopRankingList(int nReturnCode, FieldOfHonorTopRankingListResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // The list of the best also brings the hero's own place, which is stored before the event
        // so that both agree on the page.
        if (FieldOfHonor is { } field)
            field.MyRanking = responseBody.myRanking;
        EventFieldOfHonorTopRankingList?.Invoke(responseBody.rankings);
    }

    public void SendEventResFieldOfHonorRankerInfo(Guid guidHeroId) =>
        Command(new FieldOfHonorRankerInfoCommandBody { heroId = guidHeroId });

    /// <summary>
    /// Changes nothing in the game data: the ranker is only passed on to be shown.
    /// </summary>
    void OnEventResFieldOfHonorRankerInfo(int nReturnCode, FieldOfHonorRankerInfoResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            EventFieldOfHonorRankerInfo?.Invoke(responseBody.ranker);
    }

    public void SendFieldOfHonorRankingRewardReceive() => Command(new FieldOfHonorRankingRewardReceiveCommandBody());

    void OnEventResFieldOfHonorRankingRewardReceive(int nReturnCode, FieldOfHonorRankingRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A31_ERROR_008", 2))
            return;
        // Remembers which ranking the reward was taken for, as the server confirms it.
        if (FieldOfHonor is { } field)
            field.RewardedDailyFieldOfHonorRankingNo = responseBody.rewardedRankingNo;
        // The items go into the inventory before the event, so that whoever shows the booty finds
        // them already there.
        MergeRewards(responseBody.changedInventorySlots);
        EventFieldOfHonorRankingRewardReceive?.Invoke(responseBody.booties);
    }

    void OnEventEvtFieldOfHonorDailyRankingUpdated(SEBFieldOfHonorDailyRankingUpdatedEventBody eventBody)
    {
        // Number and place belong to the same daily ranking and are replaced together. This place
        // is kept apart from MyRanking, which this event leaves alone.
        if (FieldOfHonor is { } field)
            (field.DailyFieldOfHonorRankingNo, field.DailyfieldOfHonorRanking) = (eventBody.rankingNo, eventBody.ranking);
        EventFieldOfHonorDailyRankingUpdated?.Invoke();
    }

    // Entering

    public event Delegate? EventContinentExitForFieldOfHonorChallenge;
    public event Delegate<Guid, PDVector3, float, PDHero?>? EventFieldOfHonorChallenge;

    /// <summary>
    /// The challenge names a place in the ranking, not a hero. Who holds that place is learnt only
    /// from the response on arrival, so no rival is stored here.
    /// </summary>
    public void SendContinentExitForFieldOfHonorChallenge(int nTargetRanking) =>
        SetOut(new ContinentExitForFieldOfHonorChallengeCommandBody { targetRanking = nTargetRanking });

    void OnEventResContinentExitForFieldOfHonorChallenge(int nReturnCode, ContinentExitForFieldOfHonorChallengeResponseBody responseBody) =>
        LeaveContinent(Succeeded(nReturnCode, "A31_ERROR_004", 9), EnDungeonPlay.FieldOfHonor, EventContinentExitForFieldOfHonorChallenge);

    public void SendFieldOfHonorChallenge() => Command(new FieldOfHonorChallengeCommandBody());

    void OnEventResFieldOfHonorChallenge(int nReturnCode, FieldOfHonorChallengeResponseBody responseBody)
    {
        const int c_nOver = 101;
        // Code 101 is kept away from HasArrived: if IsOut is false the entry is broken off, and if
        // it is true nothing happens at all. Any other code goes to HasArrived, and the duel is
        // prepared only when that returns true.
        if (nReturnCode == c_nOver && !IsOut)
            DungeonEnterFail(); // the hero returns home without a message
        else if (nReturnCode != c_nOver && HasArrived(nReturnCode))
            BeginChallenge(responseBody);
    }

    void BeginChallenge(FieldOfHonorChallengeResponseBody responseBody)
    {
        CountFieldOfHonor(responseBody.playCount, responseBody.date);
        // Stored before Arrived is called, so the rival can already be read from the manager when
        // the event reaches its listeners.
        m_pDHeroFieldOfHonor = responseBody.targetHero;
        // The place comes from the arena's own data, whereas the position and the rival come from
        // the response.
        Arrived(FieldOfHonor?.LocationId, responseBody, () =>
            EventFieldOfHonorChallenge?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.targetHero
            )
        );
    }

    // The duel

    public event Delegate? EventFieldOfHonorStart;
    public event Delegate<bool, long, int>? EventFieldOfHonorClear;
    public event Delegate<bool, long, int>? EventFieldOfHonorFail;

    /// <summary>
    /// The duel has a single start and no waves, so this goes through RunStarted and not
    /// StepStarted.
    /// </summary>
    void OnEventEvtFieldOfHonorStart(SEBFieldOfHonorStartEventBody eventBody) => RunStarted(() => EventFieldOfHonorStart?.Invoke());

    /// <summary>When the rival has fallen, it reports the end itself.</summary>
    void OnEventEvtFieldOfHonorClear(SEBFieldOfHonorClearEventBody eventBody)
    {
        // Read before the new total overwrites it. The server sends only the total, but the result
        // shows the gain: 500 before and 530 after make 30.
        var nBefore = MyHero.HonorPoint;
        if (FieldOfHonor is { } field)
            field.MyRanking = eventBody.myRanking;
        MyHero.HonorPoint = eventBody.honorPoint;
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        // The event is raised here directly and not handed to Ended as in the dungeons with waves.
        DungeonResult(true);
        EventFieldOfHonorClear?.Invoke(bLevelUp, eventBody.acquiredExp, eventBody.honorPoint - nBefore);
    }

    void OnEventEvtFieldOfHonorFail(SEBFieldOfHonorFailEventBody eventBody)
    {
        // Kept for the same reason as after a win. The difference is passed on with its sign, so a
        // total that falls from 500 to 490 is reported as -10.
        var nBefore = MyHero.HonorPoint;
        // A loss brings a new successive count, a win a new ranking; each handler leaves the other
        // value as it was.
        if (FieldOfHonor is { } field)
            field.SuccessiveCount = eventBody.successiveCount;
        MyHero.HonorPoint = eventBody.honorPoint;
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        DungeonResult(false);
        EventFieldOfHonorFail?.Invoke(bLevelUp, eventBody.acquiredExp, eventBody.honorPoint - nBefore);
    }

    // Leaving

    public event Delegate<int>? EventFieldOfHonorExit;
    public event Delegate<int>? EventFieldOfHonorAbandon;
    public event Delegate<int>? EventFieldOfHonorBanished;

    public void SendFieldOfHonorExit() => Command(new FieldOfHonorExitCommandBody());
    public void SendFieldOfHonorAbandon() => Command(new FieldOfHonorAbandonCommandBody());

    /// <summary>
    /// A normal exit changes no honor, since the win or loss has already set the new total.
    /// </summary>
    void OnEventResFieldOfHonorExit(int nReturnCode, FieldOfHonorExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A31_ERROR_006", 1), responseBody, EventFieldOfHonorExit);

    void OnEventResFieldOfHonorAbandon(int nReturnCode, FieldOfHonorAbandonResponseBody responseBody)
    {
        // If giving up is refused, the hero stays in the duel with the same honor.
        if (!Succeeded(nReturnCode, "A31_ERROR_007", 1))
            return;
        // Giving up ends the duel without a win or loss event, so the new honor arrives with this
        // response. It is set before Left, so that listeners to the event see the new total.
        MyHero.HonorPoint = responseBody.honorPoint;
        Left(responseBody, EventFieldOfHonorAbandon);
    }

    /// <summary>
    /// The server sends the hero out by itself, and no honor comes with it, so the total stays as
    /// it is.
    /// </summary>
    void OnEventEvtFieldOfHonorBanished(SEBFieldOfHonorBanishedEventBody eventBody) => Left(eventBody, EventFieldOfHonorBanished);
}
