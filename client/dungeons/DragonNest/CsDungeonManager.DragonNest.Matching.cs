/*
 * Connects matchmaking for the dragon's nest to the helpers that all it needs: Match,
 * MatchWithParty, DropOut and CalledAway. Two commands start and cancel the search; the server's
 * responses and events are handed to the helpers together with the dungeon's kind and the event to
 * raise. The state itself is held by the object that MatchingOf returns for this kind.
 */
using ClientCommon;

namespace Mrvn;

// Matchmaking for the dragon's nest.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState DragonNestMatchingState => MatchingOf(EnDungeonPlay.DragonNest).State;
    /// <summary>
    /// This is EndsAt as it stands; no current time is subtracted here.
    /// </summary>
    public float DragonNestMatchingRemainingTime => MatchingOf(EnDungeonPlay.DragonNest).EndsAt;

    public event Delegate? EventDragonNestMatchingStart;
    public event Delegate? EventDragonNestMatchingCancel;
    public event Delegate? EventDragonNestMatchingStatusChanged;
    public event Delegate? EventDragonNestMatchingRoomPartyEnter;
    public event Delegate? EventDragonNestMatchingRoomBanished;
    public event Delegate? EventContinentExitForDragonNestEnter;

    public void SendDragonNestMatchingStart(bool bPartyEntrance) =>
        Command(new DragonNestMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendDragonNestMatchingCancel() => Command(new DragonNestMatchingCancelCommandBody());

    /// <summary>
    /// An event passed by name hands over its subscribers at that moment, or null if there are
    /// none. Unlike the cancellation, the start also passes its response on to Match.
    /// </summary>
    void OnEventResDragonNestMatchingStart(int nReturnCode, DragonNestMatchingStartResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A144_ERROR_001", 7), EnDungeonPlay.DragonNest, EventDragonNestMatchingStart, responseBody);

    void OnEventResDragonNestMatchingCancel(int nReturnCode, DragonNestMatchingCancelResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A144_ERROR_002", 1), EnDungeonPlay.DragonNest, EventDragonNestMatchingCancel);

    /// <summary>
    /// The server sends this unasked, so there is no return code to check first.
    /// </summary>
    void OnEventEvtDragonNestMatchingStatusChanged(SEBDragonNestMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.DragonNest, EventDragonNestMatchingStatusChanged, eventBody);

    void OnEventEvtDragonNestMatchingRoomPartyEnter(SEBDragonNestMatchingRoomPartyEnterEventBody eventBody) =>
        MatchWithParty(EnDungeonPlay.DragonNest, EventDragonNestMatchingRoomPartyEnter, eventBody);

    /// <summary>
    /// The helper gets the type of banishment instead of the whole body.
    /// </summary>
    void OnEventEvtDragonNestMatchingRoomBanished(SEBDragonNestMatchingRoomBanishedEventBody eventBody) =>
        DropOut(EnDungeonPlay.DragonNest, EventDragonNestMatchingRoomBanished, eventBody.banishType);

    void OnEventEvtContinentExitForDragonNestEnter(SEBContinentExitForDragonNestEnterEventBody eventBody) =>
        CalledAway(EnDungeonPlay.DragonNest, EventContinentExitForDragonNestEnter);
}
