/*
 * Client side of Zivezo's room, from setting out to leaving. The answer to the exit request fixes
 * the difficulty and empties the gold total, the enter command brings the hero in, and server
 * events then report waves, spawns, gold and the end. Handlers update the state first and raise
 * their event afterwards, so panels and scene read current values. Steps common to other dungeons,
 * such as LeaveContinent, Arrived, Ended and Left, are helpers that get the event to raise.
 */
using ClientCommon;

namespace Mrvn;

// Zivezo's room: monsters march through, and each one killed leaves gold.
public partial class CsDungeonManager
{
    /// <summary>
    /// Looked up from m_nDifficulty when the exit is granted, or at a wave start if it is still
    /// null.
    /// </summary>
    [OfRun(EnDungeonPlay.OsirisRoom)] CsOsirisRoomDifficulty? m_csOsirisRoomDifficulty;
    /// <summary>
    /// Null until the first wave starts, and also if the wave number is not in the difficulty's
    /// data.
    /// </summary>
    [OfRun(EnDungeonPlay.OsirisRoom)] CsOsirisRoomDifficultyWave? m_csOsirisRoomDifficultyWave;
    /// <summary>
    /// Sum of the gains in this run, not the hero's gold; set to 0 when the hero sets out.
    /// </summary>
    [OfRun(EnDungeonPlay.OsirisRoom)] long m_lOsirisRoomTotalGoldAcquisitionValue;

    public static CsOsirisRoom? OsirisRoom => CsGameData.Instance.OsirisRoom;

    // Entering

    public event Delegate? EventContinentExitForOsirisRoomEnter;
    public event Delegate<Guid, PDVector3, float>? EventOsirisRoomEnter;

    /// <summary>
    /// The difficulty is kept only if SetOut accepts the request, so a refused one does not change
    /// it. The answer's handler needs it to find the difficulty's data.
    /// </summary>
    public void SendContinentExitForOsirisRoomEnter(int nDifficulty)
    {
        if (SetOut(new ContinentExitForOsirisRoomEnterCommandBody { difficulty = nDifficulty }))
            m_nDifficulty = nDifficulty;
    }

    void OnEventResContinentExitForOsirisRoomEnter(int nReturnCode, ContinentExitForOsirisRoomEnterResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A124_ERROR_001", 5))
            return;
        (m_csOsirisRoomDifficulty, m_lOsirisRoomTotalGoldAcquisitionValue) = (OsirisRoom?.GetOsirisRoomDifficulty(m_nDifficulty), 0);
        // Comes after the two fields are set, because listeners of the event may already show
        // them.
        LeaveContinent(EnDungeonPlay.OsirisRoom, EventContinentExitForOsirisRoomEnter);
    }

    public void OsirisRoomEnter() => SendOsirisRoomEnter();
    public void SendOsirisRoomEnter() => Command(new OsirisRoomEnterCommandBody());

    void OnEventResOsirisRoomEnter(int nReturnCode, OsirisRoomEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode))
            return;
        // Takes the server's count instead of adding one, so the client cannot drift from it.
        if (OsirisRoom is { } room)
            room.DailyPlayCount = responseBody.playCount;
        // The event is handed over as an action, so Arrived decides when the scene hears that the
        // hero is there.
        Arrived(OsirisRoom?.Location?.LocationId, responseBody, () =>
            EventOsirisRoomEnter?.Invoke(responseBody.placeInstanceId, responseBody.position, responseBody.rotationY));
    }

    // Waves and their gold

    public event Delegate? EventOsirisRoomWaveStart;
    public event Delegate<PDOsirisRoomMonsterInstance>? EventOsirisRoomMonsterSpawn;
    public event Delegate? EventOsirisRoomRewardGoldAcquisition;
    public event Delegate? EventOsirisRoomClear;
    public event Delegate? EventOsirisRoomFail;

    /// <summary>How many monsters the current wave has.</summary>
    [OfRun(EnDungeonPlay.OsirisRoom)] int m_nOsirisRoomMonsterCount;

    void OnEventEvtOsirisRoomWaveStart(SEBOsirisRoomWaveStartEventBody eventBody)
    {
        // Fills the difficulty only if it is missing; the wave below is looked up in it and would
        // otherwise be null.
        m_csOsirisRoomDifficulty ??= OsirisRoom?.GetOsirisRoomDifficulty(m_nDifficulty);
        (m_csOsirisRoomDifficultyWave, m_nOsirisRoomMonsterCount) = (
            m_csOsirisRoomDifficulty?.GetOsirisRoomDifficultyWave(eventBody.waveNo),
            eventBody.monsterCount
        );
        StepStarted(() => EventOsirisRoomWaveStart?.Invoke());
    }

    /// <summary>
    /// Passes the monster on without counting it; the quest panel keeps its own count from this
    /// event.
    /// </summary>
    void OnEventEvtOsirisRoomMonsterSpawn(SEBOsirisRoomMonsterSpawnEventBody eventBody) =>
        EventOsirisRoomMonsterSpawn?.Invoke(eventBody.monsterInst);

    void OnEventEvtOsirisRoomRewardGoldAcquisition(SEBOsirisRoomRewardGoldAcquisitionEventBody eventBody)
    {
        // The event carries the hero's new gold, not the gain, so the difference must be taken
        // before TakeGold. With 1,000 gold and an event of 1,050, the total grows by 50.
        m_lOsirisRoomTotalGoldAcquisitionValue += eventBody.gold - MyHero.Gold;
        TakeGold(eventBody.gold, eventBody.maxGold);
        EventOsirisRoomRewardGoldAcquisition?.Invoke();
    }

    /// <summary>
    /// Clear and fail both end the run with true and differ in the event raised.
    /// </summary>
    void OnEventEvtOsirisRoomClear(SEBOsirisRoomClearEventBody eventBody) => Ended(true, () => EventOsirisRoomClear?.Invoke());

    /// <summary>The gold is earned all the same, and the monsters still marching fall.</summary>
    void OnEventEvtOsirisRoomFail(SEBOsirisRoomFailEventBody eventBody) => Ended(true, () => EventOsirisRoomFail?.Invoke());

    // Leaving

    public event Delegate<int>? EventOsirisRoomExit;
    public event Delegate<int>? EventOsirisRoomAbandon;
    public event Delegate<int>? EventOsirisRoomBanished;

    public void SendOsirisRoomExit() => Command(new OsirisRoomExitCommandBody());
    public void SendOsirisRoomAbandon() => Command(new OsirisRoomAbandonCommandBody());

    /// <summary>
    /// Exit and abandon check their return code with different helpers, then share Left, which gets
    /// the verdict, the response and the event.
    /// </summary>
    void OnEventResOsirisRoomExit(int nReturnCode, OsirisRoomExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A124_ERROR_003", 1), responseBody, EventOsirisRoomExit);

    void OnEventResOsirisRoomAbandon(int nReturnCode, OsirisRoomAbandonResponseBody responseBody) =>
        Left(HasLeftOrGoes(nReturnCode, "A124_ERROR_004", 1), responseBody, EventOsirisRoomAbandon);

    /// <summary>
    /// Comes from the server unasked, so there is no return code to check.
    /// </summary>
    void OnEventEvtOsirisRoomBanished(SEBOsirisRoomBanishedEventBody eventBody) => Left(eventBody, EventOsirisRoomBanished);

    // Blessings

    public event Delegate? EventOsirisRoomMoneyBuffActivate;
    public event Delegate? EventOsirisRoomMoneyBuffFinished;
    public event Delegate? EventOsirisRoomMoneyBuffCancel;

    /// <summary>
    /// The id goes into the command for the server and also to ActivateMoneyBuff itself, which
    /// serves more than this room and takes it as a separate argument.
    /// </summary>
    public void SendOsirisRoomMoneyBuffActivate(int nBuffId) =>
        ActivateMoneyBuff(new OsirisRoomMoneyBuffActivateCommandBody { buffId = nBuffId }, nBuffId);

    void OnEventResOsirisRoomMoneyBuffActivate(int nReturnCode, OsirisRoomMoneyBuffActivateResponseBody responseBody) =>
        MoneyBuffActivated(Succeeded(nReturnCode, "A124_ERROR_005", 3), responseBody, EventOsirisRoomMoneyBuffActivate);

    /// <summary>
    /// Finish and cancel both bring new maximum and current HP, since the end of a blessing can
    /// change them; only the event differs.
    /// </summary>
    void OnEventEvtOsirisRoomMoneyBuffFinished(SEBOsirisRoomMoneyBuffFinishedEventBody eventBody) =>
        MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventOsirisRoomMoneyBuffFinished);
    void OnEventEvtOsirisRoomMoneyBuffCancel(SEBOsirisRoomMoneyBuffCancelEventBody eventBody) =>
        MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventOsirisRoomMoneyBuffCancel);
}
