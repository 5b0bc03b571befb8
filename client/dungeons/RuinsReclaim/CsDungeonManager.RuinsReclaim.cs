/*
 * Follows a visit to the ruins as the server reports it, from entering through steps, waves,
 * portals and traps to the end and leaving. The Send methods issue commands, the OnEventRes
 * handlers take the answers, and the OnEventEvt handlers take what the server reports by itself.
 * Handlers that keep state update it first and raise their event afterwards, so that listeners
 * such as the play class and the panels can read the new step, wave or inventory. The step has to
 * be set before its wave, because waves are looked up in the step.
 */
using ClientCommon;

namespace Mrvn;

// The ruins: several heroes reclaim them, step by step.
public partial class CsDungeonManager
{
    /// <summary>
    /// Null until a step number from the server has been looked up. Both the choice of an object's
    /// command and the play class take null to mean that no step is running.
    /// </summary>
    [OfRun(EnDungeonPlay.RuinsReclaim)] CsRuinsReclaimStep? m_csRuinsReclaimStep;
    /// <summary>
    /// A wave of m_csRuinsReclaimStep. The quest panel uses its WaveNo, or 0 if there is no wave,
    /// to find the guide for the curse.
    /// </summary>
    [OfRun(EnDungeonPlay.RuinsReclaim)] CsRuinsReclaimStepWave? m_csRuinsReclaimStepWave;

    /// <summary>
    /// Can be null, so the code here reaches it through a pattern or a null-conditional call.
    /// </summary>
    public static CsRuinsReclaim? RuinsReclaim => CsGameData.Instance.RuinsReclaim;

    static CsBuffDebuffManager Buffs => CsBuffDebuffManager.Instance;

    // Entering

    public event Delegate<
        Guid,
        PDVector3,
        float,
        PDHero[],
        PDMonsterInstance[],
        PDRuinsReclaimRewardObjectInstance[],
        PDRuinsReclaimMonsterTransformationCancelObjectInstance[],
        Guid[]
    >? EventRuinsReclaimEnter;

    public void RuinsReclaimEnter() => SendRuinsReclaimEnter();
    public void SendRuinsReclaimEnter() => Command(new RuinsReclaimEnterCommandBody());

    void OnEventResRuinsReclaimEnter(int nReturnCode, RuinsReclaimEnterResponseBody responseBody)
    {
        // On a refused entry nothing is read from the answer, and slots, step and wave stay as
        // they were.
        if (!HasArrived(nReturnCode))
            return;
        MergeSlots(responseBody.changedInventorySlot);
        // The count is valid only for its day, so the two are stored together.
        if (RuinsReclaim is { } ruins)
            (ruins.FreePlayCount, ruins.PlayDate) = (responseBody.freePlayCount, responseBody.date);
        // The run may already be under way, so the answer names both step and wave. They are set
        // before Arrived because listeners to the enter event check the step to see whether they
        // must start at once. If the step isn't found, the wave becomes null too.
        m_csRuinsReclaimStep = RuinsReclaim?.GetRuinsReclaimStep(responseBody.stepNo);
        m_csRuinsReclaimStepWave = m_csRuinsReclaimStep?.GetRuinsReclaimStepWave(responseBody.waveNo);
        // The event goes in as a callback, which leaves it to Arrived when the listeners are told.
        Arrived(RuinsReclaim?.Location?.LocationId, responseBody, () =>
            EventRuinsReclaimEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts,
            responseBody.rewardObjectInsts, responseBody.monsterTransformationCancelObjectInsts, responseBody.monsterTransformationHeroes));
    }

    // Steps and their waves

    public event Delegate<PDRuinsReclaimRewardObjectInstance[]>? EventRuinsReclaimStepStart;
    public event Delegate<PDItemBooty[]>? EventRuinsReclaimStepCompleted;
    public event Delegate<PDRuinsReclaimMonsterInstance[]>? EventRuinsReclaimWaveStart;
    public event Delegate? EventRuinsReclaimWaveCompleted;
    public event Delegate<PDRuinsReclaimSummonMonsterInstance[]>? EventRuinsReclaimMonsterSummon;

    void OnEventEvtRuinsReclaimStepStart(SEBRuinsReclaimStepStartEventBody eventBody)
    {
        // Stored before StepStarted, so that whatever the event sets off, such as the play class
        // working out its goal, uses the new step.
        m_csRuinsReclaimStep = RuinsReclaim?.GetRuinsReclaimStep(eventBody.stepNo);
        StepStarted(() => EventRuinsReclaimStepStart?.Invoke(eventBody.objectInsts));
    }

    void OnEventEvtRuinsReclaimStepCompleted(SEBRuinsReclaimStepCompletedEventBody eventBody)
    {
        // The booty is in the inventory before listeners hear of it. The completed step stays
        // current here; the next step start replaces it.
        MergeSlots(eventBody.changedInventorySlots);
        EventRuinsReclaimStepCompleted?.Invoke(eventBody.booties);
    }

    void OnEventEvtRuinsReclaimWaveStart(SEBRuinsReclaimWaveStartEventBody eventBody)
    {
        // Wave numbers count within a step, so wave 1 of step 2 and wave 1 of step 3 are different
        // entries. Without a step the wave becomes null, and the event is raised all the same.
        m_csRuinsReclaimStepWave = m_csRuinsReclaimStep?.GetRuinsReclaimStepWave(eventBody.waveNo);
        EventRuinsReclaimWaveStart?.Invoke(eventBody.monsterInsts);
    }

    void OnEventEvtRuinsReclaimWaveCompleted(SEBRuinsReclaimWaveCompletedEventBody eventBody) => EventRuinsReclaimWaveCompleted?.Invoke();
    void OnEventEvtRuinsReclaimMonsterSummon(SEBRuinsReclaimMonsterSummonEventBody eventBody) =>
        EventRuinsReclaimMonsterSummon?.Invoke(eventBody.monsterInst);

    // Portals, traps and the area that weakens heroes

    public event Delegate<PDVector3, float>? EventRuinsReclaimPortalEnter;
    public event Delegate<Guid, PDVector3, float>? EventHeroRuinsReclaimPortalEnter;
    public event Delegate<Guid, int, int, int, long[], PDAbnormalStateEffectDamageAbsorbShield[]>? EventRuinsReclaimTrapHit;
    // Nothing is shown for this: the hero's attacks just become weaker.
    public event Delegate? EventRuinsReclaimDebuffEffectStart;
    public event Delegate? EventRuinsReclaimDebuffEffectStop;

    public void RuinsReclaimPortalEnter(int nPortalId) => SendRuinsReclaimPortalEnter(nPortalId);

    /// <summary>
    /// m_nPortalId is set in a callback, which ties it to the command instead of marking a portal
    /// before Command has accepted the request. The response handler sets it back to 0.
    /// </summary>
    public void SendRuinsReclaimPortalEnter(int nPortalId) =>
        Command(new RuinsReclaimPortalEnterCommandBody { portalId = nPortalId }, () => m_nPortalId = nPortalId);

    void OnEventResRuinsReclaimPortalEnter(int nReturnCode, RuinsReclaimPortalEnterResponseBody responseBody)
    {
        // Cleared before the return code is checked, so that a refused request doesn't leave the
        // portal marked as being entered.
        m_nPortalId = 0;
        if (Succeeded(nReturnCode, "A110_ERROR_006", 4))
            EventRuinsReclaimPortalEnter?.Invoke(responseBody.position, responseBody.rotationY);
    }

    void OnEventEvtHeroRuinsReclaimPortalEnter(SEBHeroRuinsReclaimPortalEnterEventBody eventBody) =>
        EventHeroRuinsReclaimPortalEnter?.Invoke(eventBody.heroId, eventBody.position, eventBody.rotationY);

    /// <summary>
    /// Listeners have to compare the hero's id with their own. The hit points are only passed on,
    /// not written to a hero here.
    /// </summary>
    void OnEventEvtRuinsReclaimTrapHit(SEBRuinsReclaimTrapHitEventBody eventBody) => EventRuinsReclaimTrapHit?.Invoke(
        eventBody.heroId,
        eventBody.hp,
        eventBody.damage,
        eventBody.hpDamage,
        eventBody.removedAbnormalStateEffects,
        eventBody.changedAbnormalStateEffectDamageAbsorbShields
    );

    void OnEventEvtRuinsReclaimDebuffEffectStart(SEBRuinsReclaimDebuffEffectStartEventBody eventBody)
    {
        // Both kinds of offense get the same factor, so the area weakens a hero whichever one
        // their attacks use. Without data for the ruins, 0 is passed.
        foreach (var enAttr in (ReadOnlySpan<EnAttr>)[EnAttr.PhysicalOffense, EnAttr.MagicalOffense])
            Buffs.AddDungeonBuffDebuffAttrFactor(CsGameData.Instance.GetAttr(enAttr), RuinsReclaim?.DebuffAreaOffenseFactor ?? 0);
        EventRuinsReclaimDebuffEffectStart?.Invoke();
    }

    void OnEventEvtRuinsReclaimDebuffEffectStop(SEBRuinsReclaimDebuffEffectStopEventBody eventBody)
    {
        // The reset names no attribute, so it isn't limited to the two added at the start. Keep
        // that in mind if another effect in the ruins adds factors.
        Buffs.ResetDungeonBuffDebuffAttrFactor();
        EventRuinsReclaimDebuffEffectStop?.Invoke();
    }

    // The end

    public event Delegate<
        PDItemBooty[],
        PDItemBooty,
        Guid,
        string,
        PDItemBooty,
        Guid,
        string,
        PDItemBooty,
        Guid,
        string,
        PDItemBooty
    >? EventRuinsReclaimClear;
    public event Delegate? EventRuinsReclaimFail;

    void OnEventEvtRuinsReclaimClear(SEBRuinsReclaimClearEventBody eventBody)
    {
        // The rewards are in the inventory before the reward window opens. The card turned over
        // there only shows randomBooty and asks the server for nothing.
        MergeSlots(eventBody.changedInventorySlots);
        // After the two booty arguments come three groups of hero id, name and booty, all of the
        // same types. Swapped groups would still compile, so the order must match
        // OnEventRuinsReclaimClear in CsPanelDungeon: terminator, attack king, volunteer.
        EventRuinsReclaimClear?.Invoke(
            eventBody.booties,
            eventBody.randomBooty,
            eventBody.monsterTerminatorHeroId,
            eventBody.monsterTerminatorHeroName,
            eventBody.monsterTerminatorBooty,
            eventBody.ultimateAttackKingHeroId, eventBody.ultimateAttackKingHeroName, eventBody.ultimateAttackKingBooty,
            eventBody.partyVolunteerHeroId, eventBody.partyVolunteerHeroName, eventBody.partyVolunteerBooty);
    }

    void OnEventEvtRuinsReclaimFail(SEBRuinsReclaimFailEventBody eventBody) => EventRuinsReclaimFail?.Invoke();

    // Leaving

    public event Delegate<int>? EventRuinsReclaimExit;
    public event Delegate<int>? EventRuinsReclaimAbandon;
    public event Delegate<int>? EventRuinsReclaimBanished;
    public event Delegate<PDVector3, float>? EventRuinsReclaimRevive;

    public void SendRuinsReclaimExit() => Command(new RuinsReclaimExitCommandBody());
    public void SendRuinsReclaimAbandon() => Command(new RuinsReclaimAbandonCommandBody());
    public void SendRuinsReclaimRevive() => Command(new RuinsReclaimReviveCommandBody());

    /// <summary>
    /// Left is called on failure too and gets the outcome as its first argument. Leaving is judged
    /// by HasLeft, abandoning by Succeeded.
    /// </summary>
    void OnEventResRuinsReclaimExit(int nReturnCode, RuinsReclaimExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A110_ERROR_004", 1), responseBody, EventRuinsReclaimExit);

    void OnEventResRuinsReclaimAbandon(int nReturnCode, RuinsReclaimAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A110_ERROR_005", 1), responseBody, EventRuinsReclaimAbandon);

    /// <summary>
    /// The player asked for nothing, so there is no return code to check, and this form of Left
    /// takes the event body directly.
    /// </summary>
    void OnEventEvtRuinsReclaimBanished(SEBRuinsReclaimBanishedEventBody eventBody) => Left(eventBody, EventRuinsReclaimBanished);

    /// <summary>
    /// Position and rotation travel in the callback, so Revived decides when listeners are told.
    /// The play class then forgets that the hero has used a portal.
    /// </summary>
    void OnEventResRuinsReclaimRevive(int nReturnCode, RuinsReclaimReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A110_ERROR_007", 3), responseBody, () =>
            EventRuinsReclaimRevive?.Invoke(responseBody.position, responseBody.rotationY)
        );
}
