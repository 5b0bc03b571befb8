/*
 * Connects matchmaking for the ruins to matching helpers that are told the dungeon kind, so no
 * matching state is stored here. The two Send methods issue commands, whose answers reach the
 * OnEventRes handlers; the OnEventEvt handlers take what the server reports by itself. Both kinds
 * of handler pass the event to raise on to Match, MatchWithParty, DropOut or CalledAway.
 */
using ClientCommon;

namespace Mrvn;

// Matchmaking for the ruins.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState RuinsReclaimMatchingState => MatchingOf(EnDungeonPlay.RuinsReclaim).State;
    /// <summary>
    /// Hands out EndsAt as it stands; the current time isn't subtracted here.
    /// </summary>
    public float RuinsReclaimMatchingRemainingTime => MatchingOf(EnDungeonPlay.RuinsReclaim).EndsAt;

    public event Delegate? EventRuinsReclaimMatchingStart;
    public event Delegate? EventRuinsReclaimMatchingCancel;
    public event Delegate? EventRuinsReclaimMatchingStatusChanged;
    public event Delegate? EventRuinsReclaimMatchingRoomPartyEnter;
    public event Delegate? EventRuinsReclaimMatchingRoomBanished;
    public event Delegate? EventContinentExitForRuinsReclaimEnter;

    public void SendRuinsReclaimMatchingStart(bool bPartyEntrance) =>
        Command(new RuinsReclaimMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendRuinsReclaimMatchingCancel() => Command(new RuinsReclaimMatchingCancelCommandBody());

    void OnEventResRuinsReclaimMatchingStart(int nReturnCode, RuinsReclaimMatchingStartResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A110_ERROR_001", 8), EnDungeonPlay.RuinsReclaim, EventRuinsReclaimMatchingStart, responseBody);

    void OnEventResRuinsReclaimMatchingCancel(int nReturnCode, RuinsReclaimMatchingCancelResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A110_ERROR_002", 1), EnDungeonPlay.RuinsReclaim, EventRuinsReclaimMatchingCancel);

    void OnEventEvtRuinsReclaimMatchingStatusChanged(SEBRuinsReclaimMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.RuinsReclaim, EventRuinsReclaimMatchingStatusChanged, eventBody);

    void OnEventEvtRuinsReclaimMatchingRoomPartyEnter(SEBRuinsReclaimMatchingRoomPartyEnterEventBody eventBody) =>
        MatchWithParty(EnDungeonPlay.RuinsReclaim, EventRuinsReclaimMatchingRoomPartyEnter, eventBody);

    void OnEventEvtRuinsReclaimMatchingRoomBanished(SEBRuinsReclaimMatchingRoomBanishedEventBody eventBody) =>
        DropOut(EnDungeonPlay.RuinsReclaim, EventRuinsReclaimMatchingRoomBanished, eventBody.banishType);

    void OnEventEvtContinentExitForRuinsReclaimEnter(SEBContinentExitForRuinsReclaimEnterEventBody eventBody)
    {
        // Null means that this update of the matching names no event of its own. It comes before
        // CalledAway, so that listeners to the exit event run after the matching has been updated.
        Match(EnDungeonPlay.RuinsReclaim, null);
        CalledAway(EnDungeonPlay.RuinsReclaim, EventContinentExitForRuinsReclaimEnter);
    }
}
