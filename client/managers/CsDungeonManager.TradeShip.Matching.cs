/*
 * Runs the trade ship search and keeps its difficulty apart from m_nDifficulty until departure.
 * The difficulty is stored when the start command is sent, or taken from the server when a party
 * enters a matching room. Answers and events put state and deadline in place through
 * MatchTradeShip, which then raises the matching event. When the server takes the hero off the
 * continent, the stored difficulty is copied to m_nDifficulty before CalledAway is run.
 */
using ClientCommon;

namespace Mrvn;

// The search for companions for the trade ship.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.TradeShip)] EnDungeonMatchingState m_enTradeShipMatchingState;
    [OfRun(EnDungeonPlay.TradeShip)] float m_flTradeShipMatchingRemainingTime;

    /// <summary>The run takes it over when it begins. Until then the hero may play, skip and look at other dungeons.</summary>
    [OfRun(EnDungeonPlay.TradeShip), As(null)] int m_nTradeShipMatchingDifficulty;

    public event Delegate? EventTradeShipMatchingStart;
    public event Delegate? EventTradeShipMatchingCancel;
    public event Delegate? EventTradeShipMatchingStatusChanged;
    public event Delegate? EventTradeShipMatchingRoomPartyEnter;
    public event Delegate? EventTradeShipMatchingRoomBanished;
    public event Delegate? EventContinentExitForTradeShipEnter;

    public void SendTradeShipMatchingStart(bool bPartyEntrance, int nDifficulty)
    {
        // If Command returns false, the difficulty of an earlier search stays in place.
        if (Command(new TradeShipMatchingStartCommandBody { isPartyEntrance = bPartyEntrance, difficulty = nDifficulty }))
            m_nTradeShipMatchingDifficulty = nDifficulty;
    }

    public void SendTradeShipMatchingCancel() => Command(new TradeShipMatchingCancelCommandBody());

    void OnEventResTradeShipMatchingStart(int nReturnCode, TradeShipMatchingStartResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A164_ERROR_001", 11))
            MatchTradeShip(EventTradeShipMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResTradeShipMatchingCancel(int nReturnCode, TradeShipMatchingCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A164_ERROR_002", 1))
            MatchTradeShip(EventTradeShipMatchingCancel);
    }

    void OnEventEvtTradeShipMatchingStatusChanged(SEBTradeShipMatchingStatusChangedEventBody eventBody) =>
        MatchTradeShip(EventTradeShipMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtTradeShipMatchingRoomPartyEnter(SEBTradeShipMatchingRoomPartyEnterEventBody eventBody)
    {
        // Replaces a difficulty chosen on this client, since the room the party enters has its
        // own. It is set before the event, so listeners read the new value.
        m_nTradeShipMatchingDifficulty = eventBody.difficulty;
        MatchTradeShip(EventTradeShipMatchingRoomPartyEnter, eventBody.matchingStatus, eventBody.remainingTime);
    }

    /// <summary>
    /// State and deadline fall back to None and 0; the stored difficulty is not touched.
    /// </summary>
    void OnEventEvtTradeShipMatchingRoomBanished(SEBTradeShipMatchingRoomBanishedEventBody eventBody) => MatchTradeShip(EventTradeShipMatchingRoomBanished);

    void OnEventEvtContinentExitForTradeShipEnter(SEBContinentExitForTradeShipEnterEventBody eventBody)
    {
        // This copy has to come before CalledAway, so that everything set off by the departure
        // already sees the difficulty of the search and not one the hero looked at meanwhile.
        m_nDifficulty = m_nTradeShipMatchingDifficulty;
        CalledAway(EnDungeonPlay.TradeShip, EventContinentExitForTradeShipEnter);
    }

    /// <summary>
    /// The remaining seconds become a point on the clock: 15 left at 200 is stored as 215, so
    /// readers compare with Time.Real and nothing has to be counted down.
    /// </summary>
    void MatchTradeShip(Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        (m_enTradeShipMatchingState, m_flTradeShipMatchingRemainingTime) = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
    }
}
