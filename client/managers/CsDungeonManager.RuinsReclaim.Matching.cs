/*
 * Keeps the state and the deadline of the ruins search in step with the server. The two Send
 * methods change no field themselves; that happens when a successful answer or a server event
 * arrives. The handlers go through MatchRuinsReclaim, which writes both fields together and then
 * raises the event it was given. When the server calls the hero in, the search is cleared first
 * and CalledAway does the rest.
 */
using ClientCommon;

namespace Mrvn;

// The search for companions for the ruins.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.RuinsReclaim)] EnDungeonMatchingState m_enRuinsReclaimMatchingState;
    [OfRun(EnDungeonPlay.RuinsReclaim)] float m_flRuinsReclaimMatchingRemainingTime;

    public event Delegate? EventRuinsReclaimMatchingStart;
    public event Delegate? EventRuinsReclaimMatchingCancel;
    public event Delegate? EventRuinsReclaimMatchingStatusChanged;
    public event Delegate? EventRuinsReclaimMatchingRoomPartyEnter;
    public event Delegate? EventRuinsReclaimMatchingRoomBanished;
    public event Delegate? EventContinentExitForRuinsReclaimEnter;

    public void SendRuinsReclaimMatchingStart(bool bPartyEntrance) => Command(new RuinsReclaimMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendRuinsReclaimMatchingCancel() => Command(new RuinsReclaimMatchingCancelCommandBody());

    void OnEventResRuinsReclaimMatchingStart(int nReturnCode, RuinsReclaimMatchingStartResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A110_ERROR_001", 8))
            MatchRuinsReclaim(EventRuinsReclaimMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResRuinsReclaimMatchingCancel(int nReturnCode, RuinsReclaimMatchingCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A110_ERROR_002", 1))
            MatchRuinsReclaim(EventRuinsReclaimMatchingCancel);
    }

    void OnEventEvtRuinsReclaimMatchingStatusChanged(SEBRuinsReclaimMatchingStatusChangedEventBody eventBody) =>
        MatchRuinsReclaim(EventRuinsReclaimMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtRuinsReclaimMatchingRoomPartyEnter(SEBRuinsReclaimMatchingRoomPartyEnterEventBody eventBody) =>
        MatchRuinsReclaim(EventRuinsReclaimMatchingRoomPartyEnter, eventBody.matchingStatus, eventBody.remainingTime);

    /// <summary>
    /// Without a status and a time the defaults apply, which means state None and no deadline.
    /// </summary>
    void OnEventEvtRuinsReclaimMatchingRoomBanished(SEBRuinsReclaimMatchingRoomBanishedEventBody eventBody) => MatchRuinsReclaim(EventRuinsReclaimMatchingRoomBanished);

    void OnEventEvtContinentExitForRuinsReclaimEnter(SEBContinentExitForRuinsReclaimEnterEventBody eventBody)
    {
        // Passing null clears the search without raising an event, so whatever CalledAway sets off
        // already finds state None.
        MatchRuinsReclaim(null);
        CalledAway(EnDungeonPlay.RuinsReclaim, EventContinentExitForRuinsReclaimEnter);
    }

    /// <summary>
    /// With 20 seconds left at clock 300 the stored deadline is 320; zero or less is stored as 0.
    /// The status is cast without a range check, so the server's numbers must follow the order of
    /// EnDungeonMatchingState, where 2 is MatchReady.
    /// </summary>
    void MatchRuinsReclaim(Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        (m_enRuinsReclaimMatchingState, m_flRuinsReclaimMatchingRemainingTime) = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
    }
}
