/*
 * Runs the tower's floors: the Send methods issue commands, and responses and server events update
 * CsArtifactRoom before listeners are told. A run goes from continent exit to entry, start, and
 * clear or fail, then climbs to the next floor or leaves. The number in ArtifactRoomCurrentFloor
 * and the record in m_csArtifactRoomFloor are separate: a clear raises only the number, and
 * TakeFloor brings the record up to it. The automatic climb tracks its own progress floor until it
 * ends.
 */
using ClientCommon;

namespace Mrvn;

// The tower of artifacts: one floor after another, or an automatic climb while the hero does other things.
public partial class CsDungeonManager
{
    /// <summary>
    /// The record of the floor being played. After a clear, it stays one floor behind
    /// ArtifactRoomCurrentFloor until TakeFloor runs.
    /// </summary>
    [OfRun(EnDungeonPlay.ArtifactRoom)] CsArtifactRoomFloor? m_csArtifactRoomFloor;

    public static CsArtifactRoom? ArtifactRoom => CsGameData.Instance.ArtifactRoom;

    /// <summary>
    /// Stores the given floor number, or keeps the present one if it is null, then looks up the
    /// matching record. Without room data, it does nothing.
    /// </summary>
    void TakeFloor(int? nCurrentFloor = null)
    {
        if (ArtifactRoom is not { } room)
            return;
        room.ArtifactRoomCurrentFloor = nCurrentFloor ?? room.ArtifactRoomCurrentFloor;
        m_csArtifactRoomFloor = room.GetArtifactRoomFloor(room.ArtifactRoomCurrentFloor);
    }

    // Entering

    public event Delegate? EventContinentExitForArtifactRoomEnter;
    public event Delegate<Guid, PDVector3, float>? EventArtifactRoomEnter;

    public void SendContinentExitForArtifactRoomEnter() => SetOut(new ContinentExitForArtifactRoomEnterCommandBody());

    void OnEventResContinentExitForArtifactRoomEnter(int nReturnCode, ContinentExitForArtifactRoomEnterResponseBody responseBody)
    {
        if (
            !Succeeded(
                nReturnCode,
                "A47_ERROR_00101",
                "A47_ERROR_00102",
                "A47_ERROR_00103",
                "A47_ERROR_00104",
                "A47_ERROR_00105",
                "A47_ERROR_00109"
            )
        )
            return;
        // The record has to be in place before LeaveContinent, which is handed the event to raise.
        TakeFloor();
        LeaveContinent(EnDungeonPlay.ArtifactRoom, EventContinentExitForArtifactRoomEnter);
    }

    public void SendArtifactRoomEnter() => Command(new ArtifactRoomEnterCommandBody());

    void OnEventResArtifactRoomEnter(int nReturnCode, ArtifactRoomEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode))
            return;
        // The kind of run and the floor are set before Arrived, so a listener of the enter event
        // finds both.
        m_enDungeonPlay = EnDungeonPlay.ArtifactRoom;
        TakeFloor();
        if (ArtifactRoom is { } room)
            room.ArtifactRoomInitCountDate = responseBody.date;
        Arrived(ArtifactRoom?.LocationId, responseBody, () =>
            EventArtifactRoomEnter?.Invoke(responseBody.placeInstanceId, responseBody.position, responseBody.rotationY));
    }

    // A floor

    public event Delegate<PDArtifactRoomMonsterInstance[]>? EventArtifactRoomStart;
    public event Delegate<PDItemBooty>? EventArtifactRoomClear;
    public event Delegate? EventArtifactRoomFail;

    void OnEventEvtArtifactRoomStart(SEBArtifactRoomStartEventBody eventBody) =>
        RunStarted(() => EventArtifactRoomStart?.Invoke(eventBody.monsterInsts));

    /// <summary>
    /// The ++ raises the current floor before Math.Max compares it, so the best floor is measured
    /// against the floor after the one just cleared. From floor 7 with best 7, both become 8; from
    /// floor 3 with best 8, the current floor becomes 4 and the best stays 8. This comes before
    /// Ended, because the result panel looks up the next floor by the raised number.
    /// </summary>
    void OnEventEvtArtifactRoomClear(SEBArtifactRoomClearEventBody eventBody)
    {
        // Above the last floor, everything has been cleared. The current floor's record stays that of the floor just cleared.
        if (ArtifactRoom is { } room)
            room.ArtifactRoomBestFloor = Math.Max(room.ArtifactRoomBestFloor, ++room.ArtifactRoomCurrentFloor);
        MergeSlots(eventBody.changedInventorySlots);
        Ended(true, () => EventArtifactRoomClear?.Invoke(eventBody.booty));
    }

    void OnEventEvtArtifactRoomFail(SEBArtifactRoomFailEventBody eventBody) => Ended(false, () => EventArtifactRoomFail?.Invoke());

    // The next floor

    public event Delegate? EventArtifactRoomNextFloorChallenge;
    public event Delegate? EventArtifactRoomBanishedForNextFloorChallenge;

    public void SendArtifactRoomNextFloorChallenge() => Command(new ArtifactRoomNextFloorChallengeCommandBody());

    void OnEventResArtifactRoomNextFloorChallenge(int nReturnCode, ArtifactRoomNextFloorChallengeResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A47_ERROR_005", 2))
            Climb(EventArtifactRoomNextFloorChallenge);
    }

    void OnEventEvtArtifactRoomBanishedForNextFloorChallenge(SEBArtifactRoomBanishedForNextFloorChallengeEventBody eventBody) =>
        Climb(EventArtifactRoomBanishedForNextFloorChallenge);

    /// <summary>
    /// Shared by the hero's own request and the server's forced move. Neither handler passes a
    /// floor number, because the clear event has already raised it. TakeFloor must fetch the new
    /// record before NextFloor gets the event.
    /// </summary>
    void Climb(Delegate? tell)
    {
        TakeFloor();
        NextFloor(tell);
    }

    // Leaving

    public event Delegate<int>? EventArtifactRoomExit;
    public event Delegate<int>? EventArtifactRoomAbandon;
    public event Delegate<int>? EventArtifactRoomBanished;

    public void SendArtifactRoomExit() => Command(new ArtifactRoomExitCommandBody());
    public void SendArtifactRoomAbandon() => Command(new ArtifactRoomAbandonCommandBody());

    /// <summary>
    /// Left is called after a failure too, and learns the outcome from its first argument.
    /// </summary>
    void OnEventResArtifactRoomExit(int nReturnCode, ArtifactRoomExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A47_ERROR_003", 1), responseBody, EventArtifactRoomExit);

    void OnEventResArtifactRoomAbandon(int nReturnCode, ArtifactRoomAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A47_ERROR_004", 1), responseBody, EventArtifactRoomAbandon);

    void OnEventEvtArtifactRoomBanished(SEBArtifactRoomBanishedEventBody eventBody) => Left(eventBody, EventArtifactRoomBanished);

    // Restarting from the first floor

    public event Delegate? EventArtifactRoomInit;

    public void SendArtifactRoomInit() => Command(new ArtifactRoomInitCommandBody());

    void OnEventResArtifactRoomInit(int nReturnCode, ArtifactRoomInitResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A47_ERROR_006", 2))
            return;
        if (ArtifactRoom is { } room)
            (room.ArtifactRoomInitCountDate, room.ArtifactRoomDailyInitCount) = (responseBody.date, responseBody.dailyInitCount);
        // Unlike after a clear, the number and the record change together here. The best floor
        // isn't touched, so it survives the restart.
        TakeFloor(responseBody.currentFloor);
        EventArtifactRoomInit?.Invoke();
    }

    // The automatic climb

    public event Delegate? EventArtifactRoomSweep;
    public event Delegate<PDItemBooty[]>? EventArtifactRoomSweepAccelerate;
    public event Delegate<PDItemBooty[]>? EventArtifactRoomSweepComplete;
    public event Delegate<PDItemBooty[]>? EventArtifactRoomSweepStop;
    public event Delegate? EventArtifactRoomSweepNextFloorStart;
    public event Delegate? EventArtifactRoomSweepCompleted;

    public void SendArtifactRoomSweep() => Command(new ArtifactRoomSweepCommandBody());
    public void SendArtifactRoomSweepAccelerate() => Command(new ArtifactRoomSweepAccelerateCommandBody());
    public void SendArtifactRoomSweepComplete() => Command(new ArtifactRoomSweepCompleteCommandBody());
    public void SendArtifactRoomSweepStop() => Command(new ArtifactRoomSweepStopCommandBody());

    void OnEventResArtifactRoomSweep(int nReturnCode, ArtifactRoomSweepResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A47_ERROR_007", 2))
            return;
        // The climb starts at the current floor, which then waits for EndSweep while server events
        // move the progress floor.
        if (ArtifactRoom is { } room)
            (room.ArtifactRoomSweepProgressFloor, room.ArtifactRoomSweepRemainingTime) = (
                room.ArtifactRoomCurrentFloor,
                responseBody.remainingTime
            );
        EventArtifactRoomSweep?.Invoke();
    }

    /// <summary>
    /// Acceleration can change the hero's dia, so both balances are stored before EndSweep tells
    /// the listeners.
    /// </summary>
    void OnEventResArtifactRoomSweepAccelerate(int nReturnCode, ArtifactRoomSweepAccelerateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A47_ERROR_008", 2))
            return;
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        EndSweep(responseBody.currentFloor, responseBody.booties, responseBody.changedInventorySlots, EventArtifactRoomSweepAccelerate);
    }

    void OnEventResArtifactRoomSweepComplete(int nReturnCode, ArtifactRoomSweepCompleteResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A47_ERROR_009", 2))
            EndSweep(responseBody.currentFloor, responseBody.booties, responseBody.changedInventorySlots, EventArtifactRoomSweepComplete);
    }

    void OnEventResArtifactRoomSweepStop(int nReturnCode, ArtifactRoomSweepStopResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A47_ERROR_010", 1))
            EndSweep(responseBody.currentFloor, responseBody.booties, responseBody.changedInventorySlots, EventArtifactRoomSweepStop);
    }

    /// <summary>
    /// Common end of a climb, whether accelerated, completed or stopped. The server's floor
    /// replaces the current one, and the progress floor returns to 0. Room and inventory are
    /// updated before the listeners get the booty. The floor record isn't fetched here; TakeFloor
    /// does that on the next entry.
    /// </summary>
    static void EndSweep(int nCurrentFloor, PDItemBooty[] aBooty, PDInventorySlot[] aSlot, Delegate<PDItemBooty[]>? tell)
    {
        if (ArtifactRoom is { } room)
            (room.ArtifactRoomSweepProgressFloor, room.ArtifactRoomCurrentFloor) = (0, nCurrentFloor);
        MergeSlots(aSlot);
        tell?.Invoke(aBooty);
    }

    /// <summary>
    /// Leaves the current floor alone: a climb begun on floor 5 that has reached 8 has progress
    /// floor 8 and current floor 5.
    /// </summary>
    void OnEventEvtArtifactRoomSweepNextFloorStart(SEBArtifactRoomSweepNextFloorStartEventBody eventBody)
    {
        if (ArtifactRoom is { } room)
            room.ArtifactRoomSweepProgressFloor = eventBody.progressFloor;
        EventArtifactRoomSweepNextFloorStart?.Invoke();
    }

    /// <summary>
    /// Changes no data: floors and inventory are settled in EndSweep, when a response brings the
    /// booty.
    /// </summary>
    void OnEventEvtArtifactRoomSweepCompleted(SEBArtifactRoomSweepCompletedEventBody eventBody) =>
        EventArtifactRoomSweepCompleted?.Invoke();
}
