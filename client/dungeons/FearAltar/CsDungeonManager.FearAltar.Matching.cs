using ClientCommon;

namespace Mrvn;

// The search for companions for the altar of fear.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState FearAltarMatchingState => MatchingOf(EnDungeonPlay.FearAltar).State;
    public float FearAltarMatchingRemainingTime => MatchingOf(EnDungeonPlay.FearAltar).EndsAt;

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
        if (Succeeded(nReturnCode, "A116_ERROR_001", 8))
            Match(EnDungeonPlay.FearAltar, EventFearAltarMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResFearAltarMatchingCancel(int nReturnCode, FearAltarMatchingCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A116_ERROR_002", 1))
            Match(EnDungeonPlay.FearAltar, EventFearAltarMatchingCancel);
    }

    void OnEventEvtFearAltarMatchingStatusChanged(SEBFearAltarMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.FearAltar, EventFearAltarMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtFearAltarMatchingRoomPartyEnter(SEBFearAltarMatchingRoomPartyEnterEventBody eventBody) =>
        Match(EnDungeonPlay.FearAltar, EventFearAltarMatchingRoomPartyEnter, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtFearAltarMatchingRoomBanished(SEBFearAltarMatchingRoomBanishedEventBody eventBody) => Match(EnDungeonPlay.FearAltar, EventFearAltarMatchingRoomBanished);

    void OnEventEvtContinentExitForFearAltarEnter(SEBContinentExitForFearAltarEnterEventBody eventBody)
    {
        m_csFearAltarStage = FearAltar?.GetFearAltarStage(eventBody.stageId);
        CalledAway(EnDungeonPlay.FearAltar, EventContinentExitForFearAltarEnter);
    }
}
