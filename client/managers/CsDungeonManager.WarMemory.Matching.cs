/*
 * Tracks the search for the memory of a war by what the server reports. Sending a start or a
 * cancel leaves the fields alone; a successful answer or a server event changes them through
 * MatchWarMemory. That method stores state and deadline as a pair and then raises the event that
 * belongs to the step. No difficulty is part of this search, so a start only says whether the hero
 * comes with his party.
 */
using ClientCommon;

namespace Mrvn;

// The search for companions for the memory of a war.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.WarMemory)] EnDungeonMatchingState m_enWarMemoryMatchingState;
    [OfRun(EnDungeonPlay.WarMemory)] float m_flWarMemoryMatchingRemainingTime;

    public event Delegate? EventWarMemoryMatchingStart;
    public event Delegate? EventWarMemoryMatchingCancel;
    public event Delegate? EventWarMemoryMatchingStatusChanged;
    public event Delegate? EventWarMemoryMatchingRoomPartyEnter;
    public event Delegate? EventWarMemoryMatchingRoomBanished;
    public event Delegate? EventContinentExitForWarMemoryEnter;

    public void SendWarMemoryMatchingStart(bool bPartyEntrance) => Command(new WarMemoryMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendWarMemoryMatchingCancel() => Command(new WarMemoryMatchingCancelCommandBody());

    void OnEventResWarMemoryMatchingStart(int nReturnCode, WarMemoryMatchingStartResponseBody responseBody)
    {
        // A refused start leaves state and deadline untouched and raises no start event.
        if (Succeeded(nReturnCode, "A121_ERROR_001", 8))
            MatchWarMemory(EventWarMemoryMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResWarMemoryMatchingCancel(int nReturnCode, WarMemoryMatchingCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A121_ERROR_002", 1))
            MatchWarMemory(EventWarMemoryMatchingCancel);
    }

    void OnEventEvtWarMemoryMatchingStatusChanged(SEBWarMemoryMatchingStatusChangedEventBody eventBody) =>
        MatchWarMemory(EventWarMemoryMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtWarMemoryMatchingRoomPartyEnter(SEBWarMemoryMatchingRoomPartyEnterEventBody eventBody) =>
        MatchWarMemory(EventWarMemoryMatchingRoomPartyEnter, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtWarMemoryMatchingRoomBanished(SEBWarMemoryMatchingRoomBanishedEventBody eventBody) => MatchWarMemory(EventWarMemoryMatchingRoomBanished);

    void OnEventEvtContinentExitForWarMemoryEnter(SEBContinentExitForWarMemoryEnterEventBody eventBody)
    {
        // The search is over once the hero is called in. It is cleared before CalledAway and
        // without an event of its own, so listeners hear only of the departure.
        MatchWarMemory(null);
        CalledAway(EnDungeonPlay.WarMemory, EventContinentExitForWarMemoryEnter);
    }

    /// <summary>
    /// Tell may be null, either on purpose or because nobody has subscribed to the event; the
    /// fields are written all the same. A status of 1 with 0 seconds gives Matching without a
    /// deadline.
    /// </summary>
    void MatchWarMemory(Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        (m_enWarMemoryMatchingState, m_flWarMemoryMatchingRemainingTime) = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
    }
}
