/*
 * Keeps the state of the search for a party for the dragon's nest and the end of its waiting time.
 * A search is requested by command, but the fields change only when the server accepts it or
 * reports a new status, a party's entry or a banishment. These paths meet in MatchDragonNest,
 * which stores the values and then informs the listeners.
 */
using ClientCommon;

namespace Mrvn;

// The search for companions for the dragon's nest.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.DragonNest)] EnDungeonMatchingState m_enDragonNestMatchingState;
    /// <summary>
    /// Written together with the state in MatchDragonNest, so the two belong to the same report
    /// from the server.
    /// </summary>
    [OfRun(EnDungeonPlay.DragonNest)] float m_flDragonNestMatchingRemainingTime;

    public event Delegate? EventDragonNestMatchingStart;
    public event Delegate? EventDragonNestMatchingCancel;
    public event Delegate? EventDragonNestMatchingStatusChanged;
    public event Delegate? EventDragonNestMatchingRoomPartyEnter;
    public event Delegate? EventDragonNestMatchingRoomBanished;
    public event Delegate? EventContinentExitForDragonNestEnter;

    public void SendDragonNestMatchingStart(bool bPartyEntrance) => Command(new DragonNestMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendDragonNestMatchingCancel() => Command(new DragonNestMatchingCancelCommandBody());

    void OnEventResDragonNestMatchingStart(int nReturnCode, DragonNestMatchingStartResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A144_ERROR_001", 7))
            MatchDragonNest(EventDragonNestMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResDragonNestMatchingCancel(int nReturnCode, DragonNestMatchingCancelResponseBody responseBody)
    {
        // Only a cancellation that the server confirms clears the search; until then the old state
        // stays visible.
        if (Succeeded(nReturnCode, "A144_ERROR_002", 1))
            MatchDragonNest(EventDragonNestMatchingCancel);
    }

    void OnEventEvtDragonNestMatchingStatusChanged(SEBDragonNestMatchingStatusChangedEventBody eventBody) =>
        MatchDragonNest(EventDragonNestMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtDragonNestMatchingRoomPartyEnter(SEBDragonNestMatchingRoomPartyEnterEventBody eventBody) =>
        MatchDragonNest(EventDragonNestMatchingRoomPartyEnter, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtDragonNestMatchingRoomBanished(SEBDragonNestMatchingRoomBanishedEventBody eventBody) => MatchDragonNest(EventDragonNestMatchingRoomBanished);

    /// <summary>
    /// Leaves the search fields alone and hands the dungeon and the event to CalledAway.
    /// </summary>
    void OnEventEvtContinentExitForDragonNestEnter(SEBContinentExitForDragonNestEnterEventBody eventBody) => CalledAway(EnDungeonPlay.DragonNest, EventContinentExitForDragonNestEnter);

    /// <summary>
    /// The defaults serve the two ways out of a search: cancelling and banishment give only the
    /// event, so the status becomes 0.
    /// </summary>
    void MatchDragonNest(Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        (m_enDragonNestMatchingState, m_flDragonNestMatchingRemainingTime) = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
    }
}
