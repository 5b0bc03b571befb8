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
        if (nReturnCode < c_nFirstKnown ? Succeeded(nReturnCode) : Succeeded(nReturnCode, "A112_ERROR_001", 9))
            MatchInfiniteWar(EventInfiniteWarMatchingStart, responseBody.matchingStatus);
    }

    void OnEventResInfiniteWarMatchingCancel(int nReturnCode, InfiniteWarMatchingCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A112_ERROR_002", 1))
            MatchInfiniteWar(EventInfiniteWarMatchingCancel);
    }

    void OnEventEvtInfiniteWarMatchingStatusChanged(SEBInfiniteWarMatchingStatusChangedEventBody eventBody) =>
        MatchInfiniteWar(EventInfiniteWarMatchingStatusChanged, eventBody.matchingStatus);

    void OnEventEvtInfiniteWarMatchingRoomBanished(SEBInfiniteWarMatchingRoomBanishedEventBody eventBody) => MatchInfiniteWar(EventInfiniteWarMatchingRoomBanished);

    void OnEventEvtContinentExitForInfiniteWarEnter(SEBContinentExitForInfiniteWarEnterEventBody eventBody)
    {
        MatchInfiniteWar(null);
        CalledAway(EnDungeonPlay.InfiniteWar, EventContinentExitForInfiniteWarEnter);
    }

    void MatchInfiniteWar(Delegate? tell, int nStatus = 0)
    {
        m_enInfiniteWarMatchingState = (EnDungeonMatchingState)nStatus;
        tell?.Invoke();
    }
}
