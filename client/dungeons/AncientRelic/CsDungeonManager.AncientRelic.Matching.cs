/*
 * Sends the matchmaking commands for the ancient relic and hands the answers and server events to
 * helpers that work for any kind of play: Match, MatchWithParty, DropOut and CalledAway. The
 * matching state is kept per EnDungeonPlay and read back through MatchingOf, so this part has no
 * fields of its own. The handlers don't raise their events themselves but pass them to the helper.
 */
using ClientCommon;

namespace Mrvn;

// Matchmaking for the ancient relic.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState AncientRelicState => MatchingOf(EnDungeonPlay.AncientRelic).State;
    /// <summary>
    /// Passes on EndsAt as it is; nothing is subtracted here.
    /// </summary>
    public float AncientRelicMatchingRemainingTime => MatchingOf(EnDungeonPlay.AncientRelic).EndsAt;

    public event Delegate? EventAncientRelicMatchingStart;
    public event Delegate? EventAncientRelicMatchingCancel;
    public event Delegate? EventAncientRelicMatchingStatusChanged;
    public event Delegate? EventAncientRelicMatchingRoomPartyEnter;
    public event Delegate? EventAncientRelicMatchingRoomBanished;
    public event Delegate? EventContinentExitForAncientRelicEnter;

    public void SendAncientRelicMatchingStart(bool bPartyEntrance) =>
        Command(new AncientRelicMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendAncientRelicMatchingCancel() => Command(new AncientRelicMatchingCancelCommandBody());

    /// <summary>
    /// Match receives the outcome as a bool, so a failed answer reaches it too instead of being
    /// dropped here.
    /// </summary>
    void OnEventResAncientRelicMatchingStart(int nReturnCode, AncientRelicMatchingStartResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A40_ERROR_001", 9), EnDungeonPlay.AncientRelic, EventAncientRelicMatchingStart, responseBody);

    void OnEventResAncientRelicMatchingCancel(int nReturnCode, AncientRelicMatchingCancelResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A40_ERROR_002", 1), EnDungeonPlay.AncientRelic, EventAncientRelicMatchingCancel);

    void OnEventEvtAncientRelicMatchingStatusChanged(SEBAncientRelicMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.AncientRelic, EventAncientRelicMatchingStatusChanged, eventBody);

    void OnEventEvtAncientRelicMatchingRoomPartyEnter(SEBAncientRelicMatchingRoomPartyEnterEventBody eventBody) =>
        MatchWithParty(EnDungeonPlay.AncientRelic, EventAncientRelicMatchingRoomPartyEnter, eventBody);

    /// <summary>
    /// The banish type goes to DropOut only, as the event has no arguments for its listeners.
    /// </summary>
    void OnEventEvtAncientRelicMatchingRoomBanished(SEBAncientRelicMatchingRoomBanishedEventBody eventBody) =>
        DropOut(EnDungeonPlay.AncientRelic, EventAncientRelicMatchingRoomBanished, eventBody.banishType);

    void OnEventEvtContinentExitForAncientRelicEnter(SEBContinentExitForAncientRelicEnterEventBody eventBody) =>
        CalledAway(EnDungeonPlay.AncientRelic, EventContinentExitForAncientRelicEnter);
}
