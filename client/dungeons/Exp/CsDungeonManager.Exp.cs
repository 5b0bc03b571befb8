/*
 * Carries a training run from the first request to the result, and also handles skipping one. A
 * run leads from leaving the continent to entering the place, then through the waves to a clear
 * and an exit. The Send methods only ask; the handlers of responses and server events store what
 * has changed and then tell scenes and panels through the public events. The difficulty is fixed
 * when the hero sets out: waves are looked up in it, and a clear is booked under its number.
 * Skipping needs no journey, since one response brings the count, the items and the experience
 * together.
 */
using ClientCommon;

namespace Mrvn;

// The training grounds.
public partial class CsDungeonManager
{
    /// <summary>
    /// Taken from the hero's own choice when setting out, not from a response. The waves are looked
    /// up in it, so while it is null there is no wave either.
    /// </summary>
    [OfRun(EnDungeonPlay.Exp), As(null)] CsExpDungeonDifficulty? m_csExpDungeonDifficulty;

    /// <summary>The current wave; before the first one begins, already the first.</summary>
    [OfRun(EnDungeonPlay.Exp)] CsExpDungeonDifficultyWave? m_csExpDungeonDifficultyWave;

    public static CsExpDungeon? ExpDungeon => CsGameData.Instance.ExpDungeon;

    // Entering

    public event Delegate? EventContinentExitForExpDungeonEnter;
    public event Delegate<PDVector3, float, Guid>? EventExpDungeonEnter;

    public void SendContinentExitForExpDungeonEnter(int nDifficulty)
    {
        // When SetOut refuses, the stored difficulty and wave must stay as they are, because they
        // may belong to a run that is still going on.
        if (!SetOut(new ContinentExitForExpDungeonEnterCommandBody { difficulty = nDifficulty }))
            return;
        (m_nDifficulty, m_csExpDungeonDifficulty) = (nDifficulty, ExpDungeon?.GetExpDungeonDifficulty(nDifficulty));
        // ExpDungeonKind reads its target and the required level in its area name from the wave.
        // Without this line both would have nothing to go by until the server starts the first
        // wave.
        m_csExpDungeonDifficultyWave = m_csExpDungeonDifficulty?.GetExpDungeonDifficultyWave(1);
    }

    /// <summary>
    /// Leaving is only half the way: the scene sends the actual request to enter once it asks for
    /// its data.
    /// </summary>
    void OnEventResContinentExitForExpDungeonEnter(int nReturnCode, ContinentExitForExpDungeonEnterResponseBody responseBody) =>
        LeaveContinent(Succeeded(nReturnCode, "A32_ERROR_001", 6), EnDungeonPlay.Exp, EventContinentExitForExpDungeonEnter);

    public void SendExpDungeonEnter() => Command(new ExpDungeonEnterCommandBody());

    void OnEventResExpDungeonEnter(int nReturnCode, ExpDungeonEnterResponseBody responseBody)
    {
        // An arrival that failed must neither change the play count nor place the hero.
        if (!HasArrived(nReturnCode))
            return;
        CountExpDungeon(responseBody.playCount, responseBody.date);
        // The event is handed over as a callback, so Arrived decides when the listeners hear of
        // it.
        Arrived(ExpDungeon?.LocationId, responseBody, () =>
            EventExpDungeonEnter?.Invoke(responseBody.position, responseBody.rotationY, responseBody.placeInstanceId));
    }

    /// <summary>
    /// The server sends the total for the day, which replaces the stored one; nothing is added up
    /// here. The date belongs to that total, so the two are written together. Entering and skipping
    /// both come through here.
    /// </summary>
    static void CountExpDungeon(int nPlayCount, DateTime dtDate)
    {
        if (ExpDungeon is { } dungeon)
            (dungeon.ExpDungeonDailyPlayCount, dungeon.ExpDungeonPlayCountDate) = (nPlayCount, dtDate);
    }

    // Waves

    public event Delegate<PDExpDungeonMonsterInstance[], PDExpDungeonLakChargeMonsterInstance?>? EventExpDungeonWaveStart;
    // Nothing is shown for these: the next wave or the result announces itself.
    public event Delegate? EventExpDungeonWaveCompleted;
    public event Delegate? EventExpDungeonWaveTimeout;
    public event Delegate<bool, long>? EventExpDungeonClear;

    void OnEventEvtExpDungeonWaveStart(SEBExpDungeonWaveStartEventBody eventBody)
    {
        // Has to happen before the event goes out: the quest board takes the number and the time
        // limit from the manager's wave, not from the event.
        m_csExpDungeonDifficultyWave = m_csExpDungeonDifficulty?.GetExpDungeonDifficultyWave(eventBody.waveNo);
        StepStarted(() => EventExpDungeonWaveStart?.Invoke(eventBody.monsterInsts, eventBody.lakChargeMonsterInst));
    }

    void OnEventEvtExpDungeonWaveCompleted(SEBExpDungeonWaveCompletedEventBody eventBody) => EventExpDungeonWaveCompleted?.Invoke();
    void OnEventEvtExpDungeonWaveTimeout(SEBExpDungeonWaveTimeoutEventBody eventBody) => EventExpDungeonWaveTimeout?.Invoke();

    void OnEventEvtExpDungeonClear(SEBExpDungeonClearEventBody eventBody)
    {
        // This list decides which difficulties can be skipped, so the first clear of a difficulty
        // opens skipping at once. The check keeps a second clear from adding the same number
        // again.
        if (ExpDungeon is { } dungeon && !dungeon.ExpDungeonClearedDifficultyList.Contains(m_nDifficulty))
            dungeon.ExpDungeonClearedDifficultyList.Add(m_nDifficulty);
        // Applied before the end is announced, because the listeners are also told whether the
        // hero gained a level.
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        Ended(true, () => EventExpDungeonClear?.Invoke(bLevelUp, eventBody.acquiredExp));
    }

    // Leaving

    public event Delegate<int>? EventExpDungeonAbandon;
    public event Delegate<int>? EventExpDungeonExit;
    public event Delegate<int>? EventExpDungeonBanished;
    public event Delegate? EventExpDungeonRevive;

    public void SendExpDungeonAbandon() => Command(new ExpDungeonAbandonCommandBody());
    public void SendExpDungeonExit() => Command(new ExpDungeonExitCommandBody());
    public void SendExpDungeonRevive() => Command(new ExpDungeonReviveCommandBody());

    void OnEventResExpDungeonAbandon(int nReturnCode, ExpDungeonAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A32_ERROR_003", 2), responseBody, EventExpDungeonAbandon);

    void OnEventResExpDungeonExit(int nReturnCode, ExpDungeonExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A32_ERROR_004", 1), responseBody, EventExpDungeonExit);

    /// <summary>
    /// Comes from the server unasked and without a return code, so there is nothing to check before
    /// leaving.
    /// </summary>
    void OnEventEvtExpDungeonBanished(SEBExpDungeonBanishedEventBody eventBody) => Left(eventBody, EventExpDungeonBanished);

    void OnEventResExpDungeonRevive(int nReturnCode, ExpDungeonReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A32_ERROR_005", 3), responseBody, EventExpDungeonRevive);

    // Skipping

    public event Delegate<bool, long>? EventExpDungeonSweep;

    /// <summary>
    /// The difficulty is stored in the callback and not beforehand, so that Command decides whether
    /// it changes.
    /// </summary>
    public void SendExpDungeonSweep(int nDifficulty) =>
        Command(new ExpDungeonSweepCommandBody { difficulty = nDifficulty }, () => m_nDifficulty = nDifficulty);

    void OnEventResExpDungeonSweep(int nReturnCode, ExpDungeonSweepResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A32_ERROR_006", 5))
            return;
        // Count, stamina, items and experience are all brought up to date before the event is
        // raised, so a listener that redraws reads the new values.
        CountExpDungeon(responseBody.playCount, responseBody.date);
        Swept(responseBody.stamina, responseBody.freeSweepDailyCount, responseBody.date, responseBody.changedInventorySlot);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventExpDungeonSweep?.Invoke(bLevelUp, responseBody.acquiredExp);
    }
}
