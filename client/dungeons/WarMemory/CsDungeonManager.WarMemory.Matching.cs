/*
 * Connects the matchmaking commands and server messages of the war memory to the routines that the
 * manager shares between dungeons. Each handler passes EnDungeonPlay.WarMemory, which selects the
 * matching entry, and the event to raise. The state is therefore not held here but read through
 * MatchingOf. Matching ends with a cancel, a banishment or the server's call to leave the
 * continent for the dungeon.
 */
using ClientCommon;

namespace Mrvn;

// Matchmaking for the memory of a war.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState WarMemoryMatchingState => MatchingOf(EnDungeonPlay.WarMemory).State;
    /// <summary>
    /// Hands out EndsAt as it is, which is a moment and not a number of seconds left.
    /// </summary>
    public float WarMemoryMatchingRemainingTime => MatchingOf(EnDungeonPlay.WarMemory).EndsAt;

    public event Delegate? EventWarMemoryMatchingStart;
    public event Delegate? EventWarMemoryMatchingCancel;
    public event Delegate? EventWarMemoryMatchingStatusChanged;
    public event Delegate? EventWarMemoryMatchingRoomPartyEnter;
    public event Delegate? EventWarMemoryMatchingRoomBanished;
    public event Delegate? EventContinentExitForWarMemoryEnter;

    public void SendWarMemoryMatchingStart(bool bPartyEntrance) =>
        Command(new WarMemoryMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendWarMemoryMatchingCancel() => Command(new WarMemoryMatchingCancelCommandBody());

    /// <summary>
    /// A refused start still reaches Match, which gets the outcome as its first argument. The body
    /// goes along here, whereas the cancel below passes none.
    /// </summary>
    void OnEventResWarMemoryMatchingStart(int nReturnCode, WarMemoryMatchingStartResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A121_ERROR_001", 8), EnDungeonPlay.WarMemory, EventWarMemoryMatchingStart, responseBody);

    void OnEventResWarMemoryMatchingCancel(int nReturnCode, WarMemoryMatchingCancelResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A121_ERROR_002", 1), EnDungeonPlay.WarMemory, EventWarMemoryMatchingCancel);

    void OnEventEvtWarMemoryMatchingStatusChanged(SEBWarMemoryMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.WarMemory, EventWarMemoryMatchingStatusChanged, eventBody);

    void OnEventEvtWarMemoryMatchingRoomPartyEnter(SEBWarMemoryMatchingRoomPartyEnterEventBody eventBody) =>
        MatchWithParty(EnDungeonPlay.WarMemory, EventWarMemoryMatchingRoomPartyEnter, eventBody);

    void OnEventEvtWarMemoryMatchingRoomBanished(SEBWarMemoryMatchingRoomBanishedEventBody eventBody) =>
        DropOut(EnDungeonPlay.WarMemory, EventWarMemoryMatchingRoomBanished, eventBody.banishType);

    void OnEventEvtContinentExitForWarMemoryEnter(SEBContinentExitForWarMemoryEnterEventBody eventBody)
    {
        // Passes no body, as the cancel does, and no event, so that listeners hear of the exit
        // alone. It comes first, so the matching is dealt with before the hero is called away.
        Match(EnDungeonPlay.WarMemory, null);
        CalledAway(EnDungeonPlay.WarMemory, EventContinentExitForWarMemoryEnter);
    }
}
