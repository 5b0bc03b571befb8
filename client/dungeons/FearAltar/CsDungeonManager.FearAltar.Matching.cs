/*
 * Lets the hero join and leave the search for companions, and passes on what the server reports
 * about it. The state isn't kept here but in the entry that MatchingOf returns for this kind of
 * dungeon; the handlers only name the kind, the event to raise and the data that came along. A
 * search that succeeds ends with the hero being called away from the continent, and that is also
 * when the stage is chosen.
 */
using ClientCommon;

namespace Mrvn;

// Matchmaking for the altar of fear.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState FearAltarMatchingState => MatchingOf(EnDungeonPlay.FearAltar).State;
    /// <summary>
    /// Passes on EndsAt unchanged. Nothing is subtracted here, so a caller that wants the time left
    /// has to do that itself.
    /// </summary>
    public float FearAltarMatchingRemainingTime => MatchingOf(EnDungeonPlay.FearAltar).EndsAt;

    public event Delegate? EventFearAltarMatchingStart;
    public event Delegate? EventFearAltarMatchingCancel;
    public event Delegate? EventFearAltarMatchingStatusChanged;
    public event Delegate? EventFearAltarMatchingRoomPartyEnter;
    public event Delegate? EventFearAltarMatchingRoomBanished;
    public event Delegate? EventContinentExitForFearAltarEnter;

    /// <summary>
    /// The flag tells the server whether the hero joins together with the party.
    /// </summary>
    public void SendFearAltarMatchingStart(bool bPartyEntrance) =>
        Command(new FearAltarMatchingStartCommandBody { isPartyEntrance = bPartyEntrance });
    public void SendFearAltarMatchingCancel() => Command(new FearAltarMatchingCancelCommandBody());

    /// <summary>
    /// The response body goes along because it holds the first status of the search; the answer to
    /// a cancel has none to give.
    /// </summary>
    void OnEventResFearAltarMatchingStart(int nReturnCode, FearAltarMatchingStartResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A116_ERROR_001", 8), EnDungeonPlay.FearAltar, EventFearAltarMatchingStart, responseBody);

    void OnEventResFearAltarMatchingCancel(int nReturnCode, FearAltarMatchingCancelResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A116_ERROR_002", 1), EnDungeonPlay.FearAltar, EventFearAltarMatchingCancel);

    void OnEventEvtFearAltarMatchingStatusChanged(SEBFearAltarMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.FearAltar, EventFearAltarMatchingStatusChanged, eventBody);

    void OnEventEvtFearAltarMatchingRoomPartyEnter(SEBFearAltarMatchingRoomPartyEnterEventBody eventBody) =>
        MatchWithParty(EnDungeonPlay.FearAltar, EventFearAltarMatchingRoomPartyEnter, eventBody);

    /// <summary>
    /// The type of banishment is handed on, so that DropOut can tell the reasons apart.
    /// </summary>
    void OnEventEvtFearAltarMatchingRoomBanished(SEBFearAltarMatchingRoomBanishedEventBody eventBody) =>
        DropOut(EnDungeonPlay.FearAltar, EventFearAltarMatchingRoomBanished, eventBody.banishType);

    void OnEventEvtContinentExitForFearAltarEnter(SEBContinentExitForFearAltarEnterEventBody eventBody)
    {
        // Must come first: neither the enter response nor the wave events name the stage, so the
        // location and all waves of the run are looked up in the one stored here.
        m_csFearAltarStage = FearAltar?.GetFearAltarStage(eventBody.stageId);
        CalledAway(EnDungeonPlay.FearAltar, EventContinentExitForFearAltarEnter);
    }
}
