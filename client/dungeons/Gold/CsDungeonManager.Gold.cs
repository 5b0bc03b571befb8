/*
 * Holds the client's side of a gold vault run: requests go out through Send methods, and answers
 * and server events update state before they raise the public events that scene and panels use. A
 * run begins with the exit from the continent, which fixes the difficulty, and continues with the
 * enter request. Each step is then looked up in the difficulty and each wave in the step, so these
 * must be set in that order. The run finishes with clear or fail, followed by leaving. A sweep
 * takes the rewards of a difficulty without such a run.
 */
using ClientCommon;

namespace Mrvn;

// The gold vault.
public partial class CsDungeonManager
{
    /// <summary>
    /// The chain of lookups for the current run: a null difficulty makes the step null, and a null
    /// step makes the wave null.
    /// </summary>
    [OfRun(EnDungeonPlay.Gold)] CsGoldDungeonDifficulty? m_csGoldDungeonDifficulty;
    [OfRun(EnDungeonPlay.Gold)] CsGoldDungeonStep? m_csGoldDungeonStep;
    [OfRun(EnDungeonPlay.Gold)] CsGoldDungeonStepWave? m_csGoldDungeonStepWave;

    public static CsGoldDungeon? GoldDungeon => CsGameData.Instance.GoldDungeon;

    // Entering

    public event Delegate? EventContinentExitForGoldDungeonEnter;
    public event Delegate<PDVector3, float, Guid>? EventGoldDungeonEnter;

    /// <summary>
    /// Does nothing more if SetOut refuses, so the difficulty already stored stays untouched.
    /// </summary>
    public void SendContinentExitForGoldDungeonEnter(int nDifficulty)
    {
        if (!SetOut(new ContinentExitForGoldDungeonEnterCommandBody { difficulty = nDifficulty }))
            return;
        (m_nDifficulty, m_csGoldDungeonDifficulty) = (nDifficulty, GoldDungeon?.GetGoldDungeonDifficulty(nDifficulty));
        // Step 1 is set ahead of the server's first step event, which later sets the step by its
        // own number.
        m_csGoldDungeonStep = m_csGoldDungeonDifficulty?.GetGoldDungeonStep(1);
    }

    void OnEventResContinentExitForGoldDungeonEnter(int nReturnCode, ContinentExitForGoldDungeonEnterResponseBody responseBody) =>
        LeaveContinent(Succeeded(nReturnCode, "A39_ERROR_001", 5), EnDungeonPlay.Gold, EventContinentExitForGoldDungeonEnter);

    public void SendGoldDungeonEnter() => Command(new GoldDungeonEnterCommandBody());

    void OnEventResGoldDungeonEnter(int nReturnCode, GoldDungeonEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode))
            return;
        // The count is stored before the arrival is announced, so listeners already see this play
        // as used.
        CountGoldDungeon(responseBody.playCount, responseBody.date);
        Arrived(GoldDungeon?.LocationId, responseBody, () =>
            EventGoldDungeonEnter?.Invoke(responseBody.position, responseBody.rotationY, responseBody.placeInstanceId));
    }

    /// <summary>
    /// Takes the server's count together with its date, replacing the old pair instead of adding to
    /// it. Both entering and sweeping use it.
    /// </summary>
    static void CountGoldDungeon(int nPlayCount, DateTime dtDate)
    {
        if (GoldDungeon is { } dungeon)
            (dungeon.GoldDungeonDailyPlayCount, dungeon.GoldDungeonPlayCountDate) = (nPlayCount, dtDate);
    }

    // Steps and their waves

    public event Delegate<PDGoldDungeonMonsterInstance[]>? EventGoldDungeonStepStart;
    public event Delegate<long>? EventGoldDungeonStepCompleted;
    public event Delegate<int>? EventGoldDungeonWaveStart;
    // Nothing is shown for these: the next wave or the result announces itself.
    public event Delegate? EventGoldDungeonWaveCompleted;
    public event Delegate? EventGoldDungeonWaveTimeout;
    public event Delegate<long>? EventGoldDungeonClear;
    public event Delegate? EventGoldDungeonFail;

    void OnEventEvtGoldDungeonStepStart(SEBGoldDungeonStepStartEventBody eventBody)
    {
        m_csGoldDungeonStep = m_csGoldDungeonDifficulty?.GetGoldDungeonStep(eventBody.stepNo);
        EventGoldDungeonStepStart?.Invoke(eventBody.monsterInsts);
    }

    /// <summary>
    /// Two different amounts arrive: gold is the hero's new total, and rewardGold is what this step
    /// gave. Only the latter goes to listeners, as the panel adds it up.
    /// </summary>
    void OnEventEvtGoldDungeonStepCompleted(SEBGoldDungeonStepCompletedEventBody eventBody)
    {
        TakeGold(eventBody.gold, eventBody.maxGold);
        EventGoldDungeonStepCompleted?.Invoke(eventBody.rewardGold);
    }

    /// <summary>
    /// Overwrites with totals from the server, so a repeated call with the same values changes
    /// nothing.
    /// </summary>
    static void TakeGold(long lGold, long lMaxGold) => (MyHero.Gold, CsAccomplishmentManager.Instance.MaxGold) = (lGold, lMaxGold);

    void OnEventEvtGoldDungeonWaveStart(SEBGoldDungeonWaveStartEventBody eventBody)
    {
        // The wave is set before StepStarted so that whoever reacts to the event finds the new
        // wave as the dungeon's target.
        m_csGoldDungeonStepWave = m_csGoldDungeonStep?.GetGoldDungeonStepWave(eventBody.waveNo);
        StepStarted(() => EventGoldDungeonWaveStart?.Invoke(eventBody.waveNo));
    }

    void OnEventEvtGoldDungeonWaveCompleted(SEBGoldDungeonWaveCompletedEventBody eventBody) => EventGoldDungeonWaveCompleted?.Invoke();
    void OnEventEvtGoldDungeonWaveTimeout(SEBGoldDungeonWaveTimeoutEventBody eventBody) => EventGoldDungeonWaveTimeout?.Invoke();

    void OnEventEvtGoldDungeonClear(SEBGoldDungeonClearEventBody eventBody)
    {
        // The cleared list decides which difficulties may be swept. It relies on m_nDifficulty
        // still being the one chosen on setting out; the Contains check keeps a repeated clear
        // from adding it twice.
        if (GoldDungeon is { } dungeon && !dungeon.GoldDungeonClearedDifficultyList.Contains(m_nDifficulty))
            dungeon.GoldDungeonClearedDifficultyList.Add(m_nDifficulty);
        TakeGold(eventBody.gold, eventBody.maxGold);
        Ended(true, () => EventGoldDungeonClear?.Invoke(eventBody.rewardGold));
    }

    void OnEventEvtGoldDungeonFail(SEBGoldDungeonFailEventBody eventBody) => Ended(false, () => EventGoldDungeonFail?.Invoke());

    // Leaving

    public event Delegate<int>? EventGoldDungeonAbandon;
    public event Delegate<int>? EventGoldDungeonExit;
    public event Delegate<int>? EventGoldDungeonBanished;
    public event Delegate? EventGoldDungeonRevive;

    public void SendGoldDungeonAbandon() => Command(new GoldDungeonAbandonCommandBody());
    public void SendGoldDungeonExit() => Command(new GoldDungeonExitCommandBody());
    public void SendGoldDungeonRevive() => Command(new GoldDungeonReviveCommandBody());

    /// <summary>
    /// The three ways out, abandoning, exiting and being banished, all end in Left. Only the first
    /// two answer a request and so check a return code.
    /// </summary>
    void OnEventResGoldDungeonAbandon(int nReturnCode, GoldDungeonAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A39_ERROR_002", 2), responseBody, EventGoldDungeonAbandon);

    void OnEventResGoldDungeonExit(int nReturnCode, GoldDungeonExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A39_ERROR_003", 1), responseBody, EventGoldDungeonExit);

    void OnEventEvtGoldDungeonBanished(SEBGoldDungeonBanishedEventBody eventBody) => Left(eventBody, EventGoldDungeonBanished);

    void OnEventResGoldDungeonRevive(int nReturnCode, GoldDungeonReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A39_ERROR_004", 3), responseBody, EventGoldDungeonRevive);

    // Skipping

    public event Delegate<long>? EventGoldDungeonSweep;

    /// <summary>
    /// Remembers the swept difficulty in the same fields as a run does, through the action handed
    /// to Command.
    /// </summary>
    public void SendGoldDungeonSweep(int nDifficulty) => Command(
        new GoldDungeonSweepCommandBody { difficulty = nDifficulty },
        () => (m_nDifficulty, m_csGoldDungeonDifficulty) = (nDifficulty, GoldDungeon?.GetGoldDungeonDifficulty(nDifficulty))
    );

    void OnEventResGoldDungeonSweep(int nReturnCode, GoldDungeonSweepResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A39_ERROR_005", 5))
            return;
        // Play count, stamina, sweeps, inventory and gold are all brought up to date before the
        // event, so listeners can redraw from current data.
        CountGoldDungeon(responseBody.playCount, responseBody.date);
        Swept(responseBody.stamina, responseBody.freeSweepDailyCount, responseBody.date, responseBody.changedInventorySlot);
        TakeGold(responseBody.gold, responseBody.maxGold);
        EventGoldDungeonSweep?.Invoke(responseBody.rewardGold);
    }
}
