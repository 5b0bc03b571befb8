/*
 * Keeps the floor the hero is on and carries it into the maze, between floors and out again. The
 * answer to the first command of a move sets the state and starts the change of scene; the new
 * scene then picks its second command by m_enDungeonEnterType, and the answer to that runs
 * ArriveInMaze. The floor number in m_nUndergroundMazeFloor has to be right by then, because
 * ArriveInMaze looks up the floor's row from it. The time used today is stored in the game data of
 * the maze itself.
 */
using ClientCommon;

namespace Mrvn;

// The underground maze: floors that all heroes share, connected by portals and guides. Each move has two halves, with the loading of the
// scene in between.
public partial class CsDungeonManager
{
    /// <summary>
    /// Takes the requested floor as soon as the entry command is sent, while the row in the next
    /// field follows when SetMazeFloor runs. In between, the two may belong to different floors.
    /// </summary>
    [As(null)] int m_nUndergroundMazeFloor;
    CsUndergroundMazeFloor? m_csUndergroundMazeFloor;

    public static CsUndergroundMaze? UndergroundMaze => CsGameData.Instance.UndergroundMaze;

    /// <summary>
    /// Used when the server lets the hero in from the continent, and by the scene when the hero
    /// logs in inside the maze. InitEnter replaces a Portal, Transmission or Revival left over from
    /// an earlier move, which would make the scene send the wrong command.
    /// </summary>
    public void InitializeUndergroundMaze(int nFloor)
    {
        (m_enDungeonEnterType, m_enDungeonPlay) = (EnDungeonEnterType.InitEnter, EnDungeonPlay.UndergroundMaze);
        SetMazeFloor(nFloor);
    }

    void SetMazeFloor(int nFloor) =>
        (m_nUndergroundMazeFloor, m_csUndergroundMazeFloor) = (nFloor, UndergroundMaze?.GetUndergroundMazeFloor(nFloor));

    /// <summary>
    /// Does nothing while there is no maze data, since the time has no other place to go.
    /// </summary>
    static void SetMazeTime(DateTime dtDate, float flPlayTime)
    {
        if (UndergroundMaze is { } maze)
            (maze.UndergroundMazePlayTimeDate, maze.UndergroundMazeDailyPlayTime) = (dtDate, flPlayTime);
    }

    // Entering and leaving

    public event Delegate? EventContinentExitForUndergroundMazeEnter;
    public event Delegate<Guid, PDVector3, float, PDHero[], PDUndergroundMazeMonsterInstance[]>? EventUndergroundMazeEnter;
    public event Delegate<int>? EventUndergroundMazeExit;
    public event Delegate<int>? EventUndergroundMazeBanished;

    /// <summary>
    /// The floor is remembered only if SetOut succeeds, because the handler of the answer takes it
    /// from the field.
    /// </summary>
    public void SendContinentExitForUndergroundMazeEnter(int nFloor)
    {
        if (SetOut(new ContinentExitForUndergroundMazeEnterCommandBody { floor = nFloor }))
            m_nUndergroundMazeFloor = nFloor;
    }

    void OnEventResContinentExitForUndergroundMazeEnter(int nReturnCode, ContinentExitForUndergroundMazeEnterResponseBody responseBody)
    {
        // The text key and the number after it switch together at this code: 102 passes 0, while
        // 103 passes A43_ERROR_001 and 8.
        const int c_nFirstKnown = 103;
        if (!Succeeded(nReturnCode, nReturnCode < c_nFirstKnown ? "" : "A43_ERROR_001", nReturnCode < c_nFirstKnown ? 0 : 8))
            return;
        // Comes before LeaveContinent, so that the floor and the kind of play are set when the
        // exit event is raised.
        InitializeUndergroundMaze(m_nUndergroundMazeFloor);
        LeaveContinent(EnDungeonPlay.UndergroundMaze, EventContinentExitForUndergroundMazeEnter);
    }

    /// <summary>
    /// The second half of a plain entry, sent by the maze scene when no portal, guide, revival or
    /// login applies.
    /// </summary>
    public void SendUndergroundMazeEnter() => Command(new UndergroundMazeEnterCommandBody());

    void OnEventResUndergroundMazeEnter(int nReturnCode, UndergroundMazeEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode))
            return;
        // Stored before the arrival is told, so that listeners already read the server's time.
        SetMazeTime(responseBody.date, responseBody.playtime);
        ArriveInMaze(() =>
            EventUndergroundMazeEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts
            )
        );
    }

    /// <summary>The hero wakes up on the floor where it logged out.</summary>
    public void WakeInUndergroundMaze(HeroInitEnterResponseBody responseBody) => ArriveInMaze(() =>
        EventUndergroundMazeEnter?.Invoke(
            responseBody.placeInstanceId,
            responseBody.position,
            responseBody.rotationY,
            responseBody.heroes,
            [.. responseBody.monsterInsts.OfType<PDUndergroundMazeMonsterInstance>()]
        )
    );

    /// <summary>From here on, fighting is allowed, however the hero got here.</summary>
    void ArriveInMaze(Action tell)
    {
        // Looks the row up again even if a portal or guide has just set it: after a revival only
        // the number is known to be right, and this way all arrivals share one path.
        SetMazeFloor(m_nUndergroundMazeFloor);
        (m_enDungeonPlay, m_bDungeonStart) = (EnDungeonPlay.UndergroundMaze, true);
        // Without maze data the hero keeps its present location.
        MyHero.LocationId = UndergroundMaze?.LocationId ?? MyHero.LocationId;
        // The event of the particular entry comes first, so its listeners have handled the floor's
        // heroes and monsters before those of the general arrival event are called.
        tell();
        EventDungeonArrived?.Invoke();
    }

    public void SendUndergroundMazeExit() => Command(new UndergroundMazeExitCommandBody());

    void OnEventResUndergroundMazeExit(int nReturnCode, UndergroundMazeExitResponseBody responseBody)
    {
        if (!HasLeft(nReturnCode, "A43_ERROR_003", 1))
            return;
        // Replaces the sum that the scene's Update has been adding to with the server's own
        // figure.
        SetMazeTime(responseBody.date, responseBody.playTime);
        // Nobody heals the hero on the way home, not even one who is about to fall.
        Left(IsHeroFalling ? 0 : MyHero.Hp, responseBody.previousContinentId, responseBody.previousNationId, EventUndergroundMazeExit);
    }

    /// <summary>Today's time is used up.</summary>
    void OnEventEvtUndergroundMazeBanished(SEBUndergroundMazeBanishedEventBody eventBody)
    {
        // Sets the used time to the full limit, so that exactly nothing is left. With a limit of
        // 3600 and 3590 counted by the client, pages would otherwise still show 10 seconds.
        if (UndergroundMaze is { } maze)
            maze.UndergroundMazeDailyPlayTime = maze.LimitTime;
        Left(eventBody, EventUndergroundMazeBanished);
    }

    // Portals

    public event Delegate? EventMyHeroUndergroundMazePortalEnter;
    public event Delegate? EventUndergroundMazePortalEnter;
    public event Delegate<Guid, PDVector3, float, PDHero[], PDUndergroundMazeMonsterInstance[]>? EventUndergroundMazePortalExit;

    public void UndergroundMazePortalEnter(int nPortalId) => SendUndergroundMazePortalEnter(nPortalId);

    /// <summary>
    /// If the command is not sent, neither the enter type nor the portal changes and no event is
    /// raised. The portal's id is kept because the answer's handler needs it to work out the new
    /// floor.
    /// </summary>
    public void SendUndergroundMazePortalEnter(int nPortalId)
    {
        if (!Command(new UndergroundMazePortalEnterCommandBody { portalId = nPortalId }))
            return;
        (m_enDungeonEnterType, m_nPortalId) = (EnDungeonEnterType.Portal, nPortalId);
        EventMyHeroUndergroundMazePortalEnter?.Invoke();
    }

    void OnEventResUndergroundMazePortalEnter(int nReturnCode, UndergroundMazePortalEnterResponseBody responseBody)
    {
        // Copies and clears the id before the return code is checked, so that a refused passage
        // leaves no portal behind.
        var nPortalId = m_nPortalId;
        m_nPortalId = 0;
        if (!Succeeded(nReturnCode, "A43_ERROR_006", 2))
            return;
        // Finds the portal at the other end. If portal 11 on this floor has LinkedPortalId 21, and
        // 21 stands on floor 2, the hero's floor becomes 2.
        var nLinked = m_csUndergroundMazeFloor?.UndergroundMazePortalList.Find(portal => portal.PortalId == nPortalId)?.LinkedPortalId;
        // Searches all floors, because the link names a portal and not its floor. If either lookup
        // finds nothing, the floor stays as it was, but the change of scene below still takes
        // place.
        if (
            UndergroundMaze
                ?.UndergroundMazeFloorList.SelectMany(floor => floor.UndergroundMazePortalList)
                .FirstOrDefault(portal => portal.PortalId == nLinked) is
            { } exit
        )
            SetMazeFloor(exit.Floor);
        m_bDungeonStart = true;
        NextFloor(EventUndergroundMazePortalEnter);
    }

    /// <summary>
    /// The second half of a passage: the hero comes out of the linked portal. It does not leave the
    /// maze, which is why the answer is treated as an arrival.
    /// </summary>
    public void SendUndergroundMazePortalExit() => Command(new UndergroundMazePortalExitCommandBody());

    void OnEventResUndergroundMazePortalExit(int nReturnCode, UndergroundMazePortalExitResponseBody responseBody)
    {
        if (HasArrived(nReturnCode))
            ArriveInMaze(() =>
                EventUndergroundMazePortalExit?.Invoke(
                    responseBody.placeInstanceId,
                    responseBody.position,
                    responseBody.rotationY,
                    responseBody.heroes,
                    responseBody.monsterInsts
                )
            );
    }

    // Guides

    public event Delegate<int>? EventUndergroundMazeTransmissionNpcDialog;
    /// <summary>
    /// Raised when the server agrees to the move, whereas the next event follows once the hero has
    /// arrived on the guide's floor.
    /// </summary>
    public event Delegate? EventUndergroundMazeTransmission;
    public event Delegate<Guid, PDVector3, float, PDHero[], PDUndergroundMazeMonsterInstance[]>? EventUndergroundMazeEnterForTransmission;

    /// <summary>The floor that a guide leads to, once the server has agreed.</summary>
    [As(null)] int m_nTransmissionFloor;

    /// <summary>
    /// Sends nothing to the server; it only tells listeners which guide the hero is talking to.
    /// </summary>
    public void UndergroundMazeTransmissionReadyOK(int nNpcId) => EventUndergroundMazeTransmissionNpcDialog?.Invoke(nNpcId);

    /// <summary>
    /// The floor waits in m_nTransmissionFloor and does not replace the current one yet, so a
    /// refusal leaves the hero's floor untouched. The result tells the caller what Command
    /// returned.
    /// </summary>
    public bool SendUndergroundMazeTransmission(int nNpcId, int nFloor) => Command(
        new UndergroundMazeTransmissionCommandBody { npcId = nNpcId, floor = nFloor },
        () => (m_enDungeonEnterType, m_nTransmissionFloor) = (EnDungeonEnterType.Transmission, nFloor)
    );

    void OnEventResUndergroundMazeTransmission(int nReturnCode, UndergroundMazeTransmissionResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A43_ERROR_008", 2))
            return;
        // The new floor has to be set before NextFloor, because ArriveInMaze later looks up
        // whatever number is stored here.
        SetMazeFloor(m_nTransmissionFloor);
        m_bDungeonStart = true;
        NextFloor(EventUndergroundMazeTransmission);
    }

    public void SendUndergroundMazeEnterForTransmission() => Command(new UndergroundMazeEnterForTransmissionCommandBody());

    void OnEventResUndergroundMazeEnterForTransmission(int nReturnCode, UndergroundMazeEnterForTransmissionResponseBody responseBody)
    {
        if (HasArrived(nReturnCode))
            ArriveInMaze(() =>
                EventUndergroundMazeEnterForTransmission?.Invoke(
                    responseBody.placeInstanceId,
                    responseBody.position,
                    responseBody.rotationY,
                    responseBody.heroes,
                    responseBody.monsterInsts
                )
            );
    }

    // Revival

    public event Delegate? EventUndergroundMazeRevive;
    public event Delegate<
        Guid,
        PDVector3,
        float,
        PDHero[],
        PDUndergroundMazeMonsterInstance[]
    >? EventUndergroundMazeEnterForUndergroundMazeRevive;

    /// <summary>
    /// Marks the move as a revival, so that the scene, when it loads again, sends the matching
    /// second command. No floor is named: the stored number stays, and the arrival uses it again.
    /// </summary>
    public void SendUndergroundMazeRevive() =>
        Command(new UndergroundMazeReviveCommandBody(), () => m_enDungeonEnterType = EnDungeonEnterType.Revival);

    void OnEventResUndergroundMazeRevive(int nReturnCode, UndergroundMazeReviveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A43_ERROR_004", 1))
            return;
        m_bDungeonStart = true;
        NextFloor(EventUndergroundMazeRevive);
    }

    public void SendUndergroundMazeEnterForUndergroundMazeRevive() =>
        Command(new UndergroundMazeEnterForUndergroundMazeReviveCommandBody());

    /// <summary>
    /// Health and the count of paid revivals are stored before ArriveInMaze, so that listeners of
    /// the arrival find the revived hero's values.
    /// </summary>
    void OnEventResUndergroundMazeEnterForUndergroundMazeRevive(
        int nReturnCode,
        UndergroundMazeEnterForUndergroundMazeReviveResponseBody responseBody
    )
    {
        if (!HasArrived(nReturnCode))
            return;
        (MyHero.Hp, MyHero.PaidImmediateRevivalDailyCount) = (responseBody.hp, responseBody.paidImmediateRevivalDailyCount);
        // Only the date is set here; the time used today keeps the client's running count.
        if (UndergroundMaze is { } maze)
            maze.UndergroundMazePlayTimeDate = responseBody.date;
        ArriveInMaze(() =>
            EventUndergroundMazeEnterForUndergroundMazeRevive?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts
            )
        );
    }
}
