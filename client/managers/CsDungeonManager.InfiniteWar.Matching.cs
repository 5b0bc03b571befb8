/*
 * Keeps the state of the search for the infinite war, which has no party option and no waiting
 * time. Answers and events set the state through MatchInfiniteWar, which then raises the given
 * event. A status can also arrive without a search; it is then announced as a start too.
 */
using ClientCommon;

namespace Mrvn;

// The search for companions for the infinite war.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.InfiniteWar)] EnDungeonMatchingState m_enInfiniteWarMatchingState;

    public event Delegate? EventInfiniteWarMatchingStart;
    public event Delegate? EventInfiniteWarMatchingCancel;
    public event Delegate? EventInfiniteWarMatchingStatusChanged;
    public event Delegate? EventInfiniteWarMatchingRoomBanished;
    public event Delegate? EventContinentExitForInfiniteWarEnter;

    public void SendInfiniteWarMatchingStart() => Command(new InfiniteWarMatchingStartCommandBody());
    public void SendInfiniteWarMatchingCancel() => Command(new InfiniteWarMatchingCancelCommandBody());

    void OnEventResInfiniteWarMatchingStart(int nReturnCode, InfiniteWarMatchingStartResponseBody responseBody)
    {
        const int c_nFirstKnown = 103;
        // Codes below 103 are checked without a message key; from 103 on the key goes along.
        if (nReturnCode < c_nFirstKnown ? Succeeded(nReturnCode) : Succeeded(nReturnCode, "A112_ERROR_001", 9))
            MatchInfiniteWar(EventInfiniteWarMatchingStart, responseBody.matchingStatus);
    }

    void OnEventResInfiniteWarMatchingCancel(int nReturnCode, InfiniteWarMatchingCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A112_ERROR_002", 1))
            MatchInfiniteWar(EventInfiniteWarMatchingCancel);
    }

    /// <summary>Who hasn't searched is called back to a war that he was torn out of: he sees it like a search, and may say no.</summary>
    void OnEventEvtInfiniteWarMatchingStatusChanged(SEBInfiniteWarMatchingStatusChangedEventBody eventBody)
    {
        // Has to be read before MatchInfiniteWar overwrites the state, or a call back couldn't be
        // told from a running search.
        var bCalledBack = m_enInfiniteWarMatchingState == EnDungeonMatchingState.None;
        // For a hero who wasn't searching, listeners hear of the changed status first and of the
        // start second.
        MatchInfiniteWar(EventInfiniteWarMatchingStatusChanged, eventBody.matchingStatus);
        if (bCalledBack)
            EventInfiniteWarMatchingStart?.Invoke();
    }

    void OnEventEvtInfiniteWarMatchingRoomBanished(SEBInfiniteWarMatchingRoomBanishedEventBody eventBody) => MatchInfiniteWar(EventInfiniteWarMatchingRoomBanished);

    void OnEventEvtContinentExitForInfiniteWarEnter(SEBContinentExitForInfiniteWarEnterEventBody eventBody)
    {
        // Clears the state without telling anyone, since null is passed for the event; the exit
        // event follows through CalledAway.
        MatchInfiniteWar(null);
        CalledAway(EnDungeonPlay.InfiniteWar, EventContinentExitForInfiniteWarEnter);
    }

    void MatchInfiniteWar(Delegate? tell, int nStatus = 0)
    {
        m_enInfiniteWarMatchingState = (EnDungeonMatchingState)nStatus;
        tell?.Invoke();
    }
}
