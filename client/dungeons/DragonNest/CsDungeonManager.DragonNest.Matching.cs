using ClientCommon;

namespace Mrvn;

// The search for companions for the dragon's nest.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState DragonNestMatchingState => MatchingOf(EnDungeonPlay.DragonNest).State;
    public float DragonNestMatchingRemainingTime => MatchingOf(EnDungeonPlay.DragonNest).EndsAt;

    public event Delegate? EventDragonNestMatchingStart;
    public event Delegate? EventDragonNestMatchingCancel;
    public event Delegate? EventDragonNestMatchingStatusChanged;
    public event Delegate? EventDragonNestMatchingRoomPartyEnter;
    public event Delegate? EventDragonNestMatchingRoomBanished;
    public event Delegate? EventContinentExitForDragonNestEnter;

    public void SendDragonNestMatchingStart(bool bPartyEntrance) => Command(new DragonNestMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendDragonNestMatchingCancel() => Command(new DragonNestMatchingCancelCommandBody());

    void OnEventResDragonNestMatchingStart(int nReturnCode, DragonNestMatchingStartResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A144_ERROR_001", 7))
            Match(EnDungeonPlay.DragonNest, EventDragonNestMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResDragonNestMatchingCancel(int nReturnCode, DragonNestMatchingCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A144_ERROR_002", 1))
            Match(EnDungeonPlay.DragonNest, EventDragonNestMatchingCancel);
    }

    void OnEventEvtDragonNestMatchingStatusChanged(SEBDragonNestMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.DragonNest, EventDragonNestMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtDragonNestMatchingRoomPartyEnter(SEBDragonNestMatchingRoomPartyEnterEventBody eventBody) =>
        Match(EnDungeonPlay.DragonNest, EventDragonNestMatchingRoomPartyEnter, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtDragonNestMatchingRoomBanished(SEBDragonNestMatchingRoomBanishedEventBody eventBody) => Match(EnDungeonPlay.DragonNest, EventDragonNestMatchingRoomBanished);

    void OnEventEvtContinentExitForDragonNestEnter(SEBContinentExitForDragonNestEnterEventBody eventBody) => CalledAway(EnDungeonPlay.DragonNest, EventContinentExitForDragonNestEnter);
}
