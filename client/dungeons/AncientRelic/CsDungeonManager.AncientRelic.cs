/*
 * Follows a run through the ancient relic: sends the enter, exit, abandon and revive commands, and
 * turns answers and server events into state and events for the scene, the panels and automatic
 * play. A run goes from the enter answer through step starts, wave starts and point updates to
 * clear or fail, and then to leaving. The handlers share the current step, wave, points and last
 * warning. The step must be set before the wave, because waves are looked up in it. State is
 * written before the event is raised, so that listeners read the new values.
 */
using ClientCommon;

namespace Mrvn;

// The ancient relic: rooms that open for points, with traps in them.
public partial class CsDungeonManager
{
    /// <summary>
    /// The current room. While it is null, no wave can be found either.
    /// </summary>
    [OfRun(EnDungeonPlay.AncientRelic)] CsAncientRelicStep? m_csAncientRelicStep;
    /// <summary>
    /// The wave being fought. Its list of guides decides which monster skills the player is warned
    /// of.
    /// </summary>
    [OfRun(EnDungeonPlay.AncientRelic)] CsAncientRelicStepWave? m_csAncientRelicStepWave;

    /// <summary>Points won in this room. The step's target completes it.</summary>
    [OfRun(EnDungeonPlay.AncientRelic)] float m_flAncientRelicCurrentPoint;

    /// <summary>The last blow that the player was warned of. One warning is enough.</summary>
    [OfRun(EnDungeonPlay.AncientRelic)] CsAncientRelicMonsterSkillCastingGuide? m_csAncientRelicCastingGuide;

    public static CsAncientRelic? AncientRelic => CsGameData.Instance.AncientRelic;

    // Entering

    public event Delegate<Guid, PDVector3, float, PDHero[], PDMonsterInstance[], Guid[], int[]>? EventAncientRelicEnter;

    public void AncientRelicEnter() => SendAncientRelicEnter();
    public void SendAncientRelicEnter() => Command(new AncientRelicEnterCommandBody());

    void OnEventResAncientRelicEnter(int nReturnCode, AncientRelicEnterResponseBody responseBody)
    {
        // After a failed entry nothing from the body is applied.
        if (!HasArrived(nReturnCode, "A40_ERROR_003", 1))
            return;
        // No event is given, because the arrival is announced by EventAncientRelicEnter below.
        Match(EnDungeonPlay.AncientRelic, null);
        // The server's count replaces the local one instead of being added to it. The number of
        // plays left is worked out from this value.
        if (AncientRelic is { } relic)
            (relic.AncientRelicDailyPlayCount, relic.AncientRelicPlayCountDate) = (responseBody.playCount, responseBody.date);
        // Both numbers come from the answer, so a hero who arrives at step 2, wave 3 starts with
        // exactly these. The order matters: the next line searches the step that is set here.
        m_csAncientRelicStep = AncientRelic?.GetAncientRelicStep(responseBody.stepNo);
        m_csAncientRelicStepWave = m_csAncientRelicStep?.GetAncientRelicStepWave(responseBody.waveNo);
        // The event is wrapped in a callback, which leaves it to Arrived when the listeners hear
        // of the entry.
        Arrived(AncientRelic?.LocationId, responseBody, () =>
            EventAncientRelicEnter?.Invoke(responseBody.placeInstanceId, responseBody.position, responseBody.rotationY,
            responseBody.heroes, responseBody.monsterInsts, responseBody.trapEffectHeroes, responseBody.removedObstacleIds));
    }

    // Rooms with their waves and points

    public event Delegate<int, Vector3, float>? EventAncientRelicStepStart;
    public event Delegate<PDItemBooty[]>? EventAncientRelicStepCompleted;
    public event Delegate<PDAncientRelicMonsterInstance[]>? EventAncientRelicWaveStart;
    // The board reads the points every second anyway.
    public event Delegate? EventAncientRelicPointUpdated;
    public event Delegate<CsAncientRelicMonsterSkillCastingGuide>? EventAncientRelicMonsterSkillCasting;
    public event Delegate? EventAncientRelicClear;
    public event Delegate? EventAncientRelicFail;

    void OnEventEvtAncientRelicStepStart(SEBAncientRelicStepStartEventBody eventBody)
    {
        (m_flAncientRelicCurrentPoint, m_csAncientRelicStep) = (0, AncientRelic?.GetAncientRelicStep(eventBody.stepNo));
        // The position is translated here, so that listeners get a Vector3 of the client and not
        // the server's type.
        StepStarted(() =>
            EventAncientRelicStepStart?.Invoke(
                eventBody.removeObstacleId,
                Net.CsMrvnSession.Translate(eventBody.targetPosition),
                eventBody.targetRadius
            )
        );
    }

    void OnEventEvtAncientRelicStepCompleted(SEBAncientRelicStepCompletedEventBody eventBody)
    {
        // Merged before the event, so that listeners who look at the inventory already find the
        // changed slots.
        MergeSlots(eventBody.changedInventorySlots);
        EventAncientRelicStepCompleted?.Invoke(eventBody.booties);
    }

    void OnEventEvtAncientRelicWaveStart(SEBAncientRelicWaveStartEventBody eventBody)
    {
        // Stays null if there is no step, and then the skill warnings below stay silent as well.
        m_csAncientRelicStepWave = m_csAncientRelicStep?.GetAncientRelicStepWave(eventBody.waveNo);
        EventAncientRelicWaveStart?.Invoke(eventBody.monsterInsts);
    }

    void OnEventEvtMonsterSkillCast(SEBMonsterSkillCastEventBody eventBody)
    {
        // Looks for the guide whose MonsterSkillId equals the skill just cast, in the current wave
        // only. The result is null if there is no wave or no such guide.
        var guide = m_csAncientRelicStepWave?.AncientRelicMonsterSkillCastingGuideList.Find(
            eventBody.skillId,
            guide => guide.MonsterSkillId
        );
        // Only the last guide is remembered, not all that were shown. Casts of the skills A, A, B,
        // A therefore warn of A, B and A again.
        if (guide == null || guide == m_csAncientRelicCastingGuide)
            return;
        m_csAncientRelicCastingGuide = guide;
        EventAncientRelicMonsterSkillCasting?.Invoke(guide);
    }

    void OnEventEvtAncientRelicPointUpdated(SEBAncientRelicPointUpdatedEventBody eventBody)
    {
        // The server sends the total, so it is overwritten and not added up.
        m_flAncientRelicCurrentPoint = eventBody.point;
        EventAncientRelicPointUpdated?.Invoke();
    }

    void OnEventEvtAncientRelicClear(SEBAncientRelicClearEventBody eventBody)
    {
        // Reset before Ended is called, so listeners to the clear event read 0 points here and
        // can't show the final score from this field.
        m_flAncientRelicCurrentPoint = 0;
        Ended(true, () => EventAncientRelicClear?.Invoke());
    }

    void OnEventEvtAncientRelicFail(SEBAncientRelicFailEventBody eventBody)
    {
        m_flAncientRelicCurrentPoint = 0;
        Ended(false, () => EventAncientRelicFail?.Invoke());
    }

    // Traps

    public event Delegate<int>? EventAncientRelicTrapActivated;
    public event Delegate<Guid, int, int, int, long[], PDAbnormalStateEffectDamageAbsorbShield[]>? EventAncientRelicTrapHit;
    public event Delegate<Guid>? EventAncientRelicTrapEffectFinished;

    /// <summary>
    /// The trap handlers keep no state; they only unpack the body. Applying the hit and its effect
    /// is left to the listeners.
    /// </summary>
    void OnEventEvtAncientRelicTrapActivated(SEBAncientRelicTrapActivatedEventBody eventBody) =>
        EventAncientRelicTrapActivated?.Invoke(eventBody.id);

    void OnEventEvtAncientRelicTrapHit(SEBAncientRelicTrapHitEventBody eventBody) =>
        EventAncientRelicTrapHit?.Invoke(eventBody.heroId, eventBody.hp, eventBody.damage, eventBody.hpDamage,
            eventBody.removedAbnormalStateEffects, eventBody.changedAbnormalStateEffectDamageAbsorbShields);

    void OnEventEvtAncientRelicTrapEffectFinished(SEBAncientRelicTrapEffectFinishedEventBody eventBody) =>
        EventAncientRelicTrapEffectFinished?.Invoke(eventBody.heroId);

    // Leaving

    public event Delegate<int>? EventAncientRelicExit;
    public event Delegate<int>? EventAncientRelicAbandon;
    public event Delegate<int>? EventAncientRelicBanished;
    public event Delegate? EventAncientRelicRevive;

    public void SendAncientRelicExit() => Command(new AncientRelicExitCommandBody());
    public void SendAncientRelicAbandon() => Command(new AncientRelicAbandonCommandBody());
    public void SendAncientRelicRevive() => Command(new AncientRelicReviveCommandBody());

    /// <summary>
    /// Left gets the outcome as its first argument and is called after a failure too, so it has to
    /// tell the two cases apart.
    /// </summary>
    void OnEventResAncientRelicExit(int nReturnCode, AncientRelicExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A40_ERROR_004", 1), responseBody, EventAncientRelicExit);

    void OnEventResAncientRelicAbandon(int nReturnCode, AncientRelicAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A40_ERROR_005", 2), responseBody, EventAncientRelicAbandon);

    /// <summary>
    /// Comes from the server without a command from this client, so there is no return code to
    /// check.
    /// </summary>
    void OnEventEvtAncientRelicBanished(SEBAncientRelicBanishedEventBody eventBody) => Left(eventBody, EventAncientRelicBanished);

    void OnEventResAncientRelicRevive(int nReturnCode, AncientRelicReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A40_ERROR_006", 3), responseBody, EventAncientRelicRevive);
}
