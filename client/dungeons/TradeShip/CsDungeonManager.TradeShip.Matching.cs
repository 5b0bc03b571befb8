/*
 * Handles matchmaking for the trade ship, from the request to the call to leave the continent.
 * Responses and server events are passed to the shared matching methods together with the trade
 * ship's kind and the event to raise. The difficulty waits in a field of its own, set by the
 * hero's request or by a party's entry, and becomes the difficulty of the run only when the hero
 * is called away.
 */
using ClientCommon;

namespace Mrvn;

// Matchmaking for the trade ship.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState TradeShipMatchingState => MatchingOf(EnDungeonPlay.TradeShip).State;
    /// <summary>
    /// Passes on EndsAt as it is; nothing is subtracted here, so a caller wanting a duration has to
    /// work it out.
    /// </summary>
    public float TradeShipMatchingRemainingTime => MatchingOf(EnDungeonPlay.TradeShip).EndsAt;

    /// <summary>The run takes this over when it begins. Until then, the hero may play, skip and look at other dungeons.</summary>
    [OfRun(EnDungeonPlay.TradeShip), As(null)] int m_nTradeShipMatchingDifficulty;

    public event Delegate? EventTradeShipMatchingStart;
    public event Delegate? EventTradeShipMatchingCancel;
    public event Delegate? EventTradeShipMatchingStatusChanged;
    public event Delegate? EventTradeShipMatchingRoomPartyEnter;
    public event Delegate? EventTradeShipMatchingRoomBanished;
    public event Delegate? EventContinentExitForTradeShipEnter;

    /// <summary>
    /// The choice is remembered on the client because the event that later calls the hero away is
    /// handled without reading a difficulty from it.
    /// </summary>
    public void SendTradeShipMatchingStart(bool bPartyEntrance, int nDifficulty) => Command(
        new TradeShipMatchingStartCommandBody { isPartyEntrance = bPartyEntrance, difficulty = nDifficulty },
        () => m_nTradeShipMatchingDifficulty = nDifficulty
    );

    public void SendTradeShipMatchingCancel() => Command(new TradeShipMatchingCancelCommandBody());

    void OnEventResTradeShipMatchingStart(int nReturnCode, TradeShipMatchingStartResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A164_ERROR_001", 11), EnDungeonPlay.TradeShip, EventTradeShipMatchingStart, responseBody);

    void OnEventResTradeShipMatchingCancel(int nReturnCode, TradeShipMatchingCancelResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A164_ERROR_002", 1), EnDungeonPlay.TradeShip, EventTradeShipMatchingCancel);

    void OnEventEvtTradeShipMatchingStatusChanged(SEBTradeShipMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.TradeShip, EventTradeShipMatchingStatusChanged, eventBody);

    /// <summary>
    /// Here the server names the difficulty, since a member brought in by the party may not have
    /// chosen one. It is stored before the event is passed on, so listeners already find the new
    /// value.
    /// </summary>
    void OnEventEvtTradeShipMatchingRoomPartyEnter(SEBTradeShipMatchingRoomPartyEnterEventBody eventBody)
    {
        m_nTradeShipMatchingDifficulty = eventBody.difficulty;
        MatchWithParty(EnDungeonPlay.TradeShip, EventTradeShipMatchingRoomPartyEnter, eventBody);
    }

    void OnEventEvtTradeShipMatchingRoomBanished(SEBTradeShipMatchingRoomBanishedEventBody eventBody) =>
        DropOut(EnDungeonPlay.TradeShip, EventTradeShipMatchingRoomBanished, eventBody.banishType);

    void OnEventEvtContinentExitForTradeShipEnter(SEBContinentExitForTradeShipEnterEventBody eventBody)
    {
        // Has to come before CalledAway, whose listeners may read the difficulty. From here on,
        // m_nDifficulty also decides which best record the points go to.
        m_nDifficulty = m_nTradeShipMatchingDifficulty;
        CalledAway(EnDungeonPlay.TradeShip, EventContinentExitForTradeShipEnter);
    }
}
