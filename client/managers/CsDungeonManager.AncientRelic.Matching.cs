/*
 * Keeps the state of the search for a party for the ancient relic and the end of its waiting time.
 * The start and cancel commands change nothing by themselves; the server's answers and status
 * events do, by way of MatchAncientRelic, which stores both values and then raises the event it
 * was given. The call to leave the continent goes to CalledAway instead.
 */
using ClientCommon;

namespace Mrvn;

// The search for companions for the ancient relic.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.AncientRelic)] EnDungeonMatchingState m_enAncientRelicState;
    /// <summary>
    /// Holds what Until makes of the remaining time, not the number that the server sent.
    /// </summary>
    [OfRun(EnDungeonPlay.AncientRelic)] float m_flAncientRelicMatchingRemainingTime;

    public event Delegate? EventAncientRelicMatchingStart;
    public event Delegate? EventAncientRelicMatchingCancel;
    public event Delegate? EventAncientRelicMatchingStatusChanged;
    public event Delegate? EventAncientRelicMatchingRoomPartyEnter;
    public event Delegate? EventAncientRelicMatchingRoomBanished;
    public event Delegate? EventContinentExitForAncientRelicEnter;

    public void SendAncientRelicMatchingStart(bool bPartyEntrance) => Command(new AncientRelicMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendAncientRelicMatchingCancel() => Command(new AncientRelicMatchingCancelCommandBody());

    void OnEventResAncientRelicMatchingStart(int nReturnCode, AncientRelicMatchingStartResponseBody responseBody)
    {
        // After a refusal the state stays as it was and no event is raised.
        if (Succeeded(nReturnCode, "A40_ERROR_001", 9))
            MatchAncientRelic(EventAncientRelicMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResAncientRelicMatchingCancel(int nReturnCode, AncientRelicMatchingCancelResponseBody responseBody)
    {
        // With no status or time given, the defaults of 0 apply and clear the search.
        if (Succeeded(nReturnCode, "A40_ERROR_002", 1))
            MatchAncientRelic(EventAncientRelicMatchingCancel);
    }

    void OnEventEvtAncientRelicMatchingStatusChanged(SEBAncientRelicMatchingStatusChangedEventBody eventBody) =>
        MatchAncientRelic(EventAncientRelicMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtAncientRelicMatchingRoomPartyEnter(SEBAncientRelicMatchingRoomPartyEnterEventBody eventBody) =>
        MatchAncientRelic(EventAncientRelicMatchingRoomPartyEnter, eventBody.matchingStatus, eventBody.remainingTime);

    /// <summary>
    /// Being banished from the room clears the search just as cancelling does, but tells its own
    /// listeners.
    /// </summary>
    void OnEventEvtAncientRelicMatchingRoomBanished(SEBAncientRelicMatchingRoomBanishedEventBody eventBody) => MatchAncientRelic(EventAncientRelicMatchingRoomBanished);

    void OnEventEvtContinentExitForAncientRelicEnter(SEBContinentExitForAncientRelicEnterEventBody eventBody) => CalledAway(EnDungeonPlay.AncientRelic, EventContinentExitForAncientRelicEnter);

    /// <summary>
    /// An event without listeners is null when passed in, hence the null check on tell. The values
    /// are stored either way.
    /// </summary>
    void MatchAncientRelic(Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        (m_enAncientRelicState, m_flAncientRelicMatchingRemainingTime) = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
    }
}
