/*
 * Keeps the state of the search for a party for the altar of fear and the end of its waiting time.
 * The server's answers and status events update both through MatchFearAltar, which raises the
 * matching event afterwards. When the hero is called out of the continent, the stage to be played
 * is set as well, since the server names it only in that event.
 */
using ClientCommon;

namespace Mrvn;

// The search for companions for the altar of fear.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.FearAltar)] EnDungeonMatchingState m_enFearAltarMatchingState;
    [OfRun(EnDungeonPlay.FearAltar)] float m_flFearAltarMatchingRemainingTime;

    public event Delegate? EventFearAltarMatchingStart;
    public event Delegate? EventFearAltarMatchingCancel;
    public event Delegate? EventFearAltarMatchingStatusChanged;
    public event Delegate? EventFearAltarMatchingRoomPartyEnter;
    public event Delegate? EventFearAltarMatchingRoomBanished;
    public event Delegate? EventContinentExitForFearAltarEnter;

    public void SendFearAltarMatchingStart(bool bPartyEntrance) => Command(new FearAltarMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendFearAltarMatchingCancel() => Command(new FearAltarMatchingCancelCommandBody());

    void OnEventResFearAltarMatchingStart(int nReturnCode, FearAltarMatchingStartResponseBody responseBody)
    {
        // A refused start raises no event here, so listeners hear only of searches that have
        // begun.
        if (Succeeded(nReturnCode, "A116_ERROR_001", 8))
            MatchFearAltar(EventFearAltarMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResFearAltarMatchingCancel(int nReturnCode, FearAltarMatchingCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A116_ERROR_002", 1))
            MatchFearAltar(EventFearAltarMatchingCancel);
    }

    void OnEventEvtFearAltarMatchingStatusChanged(SEBFearAltarMatchingStatusChangedEventBody eventBody) =>
        MatchFearAltar(EventFearAltarMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    /// <summary>
    /// The party's entry brings a status and time of its own, which replace those of any earlier
    /// search.
    /// </summary>
    void OnEventEvtFearAltarMatchingRoomPartyEnter(SEBFearAltarMatchingRoomPartyEnterEventBody eventBody) =>
        MatchFearAltar(EventFearAltarMatchingRoomPartyEnter, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtFearAltarMatchingRoomBanished(SEBFearAltarMatchingRoomBanishedEventBody eventBody) => MatchFearAltar(EventFearAltarMatchingRoomBanished);

    void OnEventEvtContinentExitForFearAltarEnter(SEBContinentExitForFearAltarEnterEventBody eventBody)
    {
        // Looked up before CalledAway, so that the stage is known when the exit is handled. It
        // becomes null if the game data has no altar of fear.
        m_csFearAltarStage = FearAltar?.GetFearAltarStage(eventBody.stageId);
        CalledAway(EnDungeonPlay.FearAltar, EventContinentExitForFearAltarEnter);
    }

    /// <summary>
    /// Stores first and tells afterwards, because a listener may read the fields at once.
    /// </summary>
    void MatchFearAltar(Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        (m_enFearAltarMatchingState, m_flFearAltarMatchingRemainingTime) = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
    }
}
