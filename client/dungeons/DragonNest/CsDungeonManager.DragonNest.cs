/*
 * Follows a run through the dragon's nest, from the request for entry to leaving. Handlers for the
 * server's messages first update what the manager holds, namely the current step and the
 * inventory, and then raise events for the scene, the panel and the theme. Shared helpers such as
 * Arrived, StepStarted, Ended, Left and Revived receive the event, or a callback that raises it.
 * The current step is set on entry and replaced whenever a step starts.
 */
using ClientCommon;

namespace Mrvn;

// The dragon's nest: one room after another, traps, and the dragon itself.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.DragonNest)] CsDragonNestStep? m_csDragonNestStep;

    /// <summary>
    /// Null if the game data has no dragon's nest, which is why the handlers here use it with a
    /// question mark.
    /// </summary>
    public static CsDragonNest? DragonNest => CsGameData.Instance.DragonNest;

    // Entering

    public event Delegate<Guid, PDVector3, float, PDHero[], PDMonsterInstance[], Guid[]>? EventDragonNestEnter;

    public void DragonNestEnter() => SendDragonNestEnter();
    public void SendDragonNestEnter() => Command(new DragonNestEnterCommandBody());

    void OnEventResDragonNestEnter(int nReturnCode, DragonNestEnterResponseBody responseBody)
    {
        // After a failed entry nothing below may run: step, inventory and matchmaking stay as they
        // were.
        if (!HasArrived(nReturnCode, "A144_ERROR_003", 1))
            return;
        // Matchmaking is informed of the arrival too. With null in place of an event, no
        // subscriber is told.
        Match(EnDungeonPlay.DragonNest, null);
        MergeSlots(responseBody.changedInventorySlot);
        // The server names the step, since a hero may join a run that is already at a later one.
        // It must be set before the event, because the scene opens gates and shows traps by the
        // current step.
        m_csDragonNestStep = DragonNest?.GetDragonNestStep(responseBody.stepNo);
        Arrived(DragonNest?.Location?.LocationId, responseBody, () =>
            EventDragonNestEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts,
                responseBody.trapEffectHeroes
            )
        );
    }

    // Rooms

    public event Delegate<PDDragonNestMonsterInstance[]>? EventDragonNestStepStart;
    public event Delegate<PDItemBooty[]>? EventDragonNestStepCompleted;
    public event Delegate<PDSimpleHero[]>? EventDragonNestClear;
    public event Delegate? EventDragonNestFail;

    void OnEventEvtDragonNestStepStart(SEBDragonNestStepStartEventBody eventBody)
    {
        // Set before StepStarted gets its callback, so that subscribers who ask for the current
        // step find the new one. An empty result from the game data leaves no step.
        m_csDragonNestStep = DragonNest?.GetDragonNestStep(eventBody.stepNo);
        StepStarted(() => EventDragonNestStepStart?.Invoke(eventBody.monsterInsts));
    }

    void OnEventEvtDragonNestStepCompleted(SEBDragonNestStepCompletedEventBody eventBody)
    {
        // The slots are merged first, so subscribers hear of the booty when the inventory already
        // contains it.
        MergeSlots(eventBody.changedInventorySlots);
        EventDragonNestStepCompleted?.Invoke(eventBody.booties);
    }

    /// <summary>
    /// Clearing and failing take the same path; the flag tells Ended which it was.
    /// </summary>
    void OnEventEvtDragonNestClear(SEBDragonNestClearEventBody eventBody) =>
        Ended(true, () => EventDragonNestClear?.Invoke(eventBody.clearedHeroes));
    void OnEventEvtDragonNestFail(SEBDragonNestFailEventBody eventBody) => Ended(false, () => EventDragonNestFail?.Invoke());

    // Traps: whoever steps on one is hurt, and slow for a while

    public event Delegate<Guid, int, int, int, long[], PDAbnormalStateEffectDamageAbsorbShield[]>? EventHeroDragonNestTrapHit;
    public event Delegate? EventDragonNestTrapEffectFinished;
    public event Delegate<Guid>? EventHeroDragonNestTrapEffectFinished;

    /// <summary>
    /// No hero is changed here. The event carries the hero's id, and the scene finds out whose hit
    /// it is.
    /// </summary>
    void OnEventEvtHeroDragonNestTrapHit(SEBHeroDragonNestTrapHitEventBody eventBody) =>
        EventHeroDragonNestTrapHit?.Invoke(eventBody.heroId, eventBody.hp, eventBody.damage, eventBody.hpDamage,
            eventBody.removedAbnormalStateEffects, eventBody.changedAbnormalStateEffectDamageAbsorbShields);

    /// <summary>
    /// This message is passed on without a hero id, as it concerns the player's own hero; the next
    /// one names another hero.
    /// </summary>
    void OnEventEvtDragonNestTrapEffectFinished(SEBDragonNestTrapEffectFinishedEventBody eventBody) =>
        EventDragonNestTrapEffectFinished?.Invoke();
    void OnEventEvtHeroDragonNestTrapEffectFinished(SEBHeroDragonNestTrapEffectFinishedEventBody eventBody) =>
        EventHeroDragonNestTrapEffectFinished?.Invoke(eventBody.heroId);

    // Leaving

    public event Delegate<int>? EventDragonNestExit;
    public event Delegate<int>? EventDragonNestAbandon;
    public event Delegate<int>? EventDragonNestBanished;
    public event Delegate? EventDragonNestRevive;

    public void SendDragonNestExit() => Command(new DragonNestExitCommandBody());
    public void SendDragonNestAbandon() => Command(new DragonNestAbandonCommandBody());
    public void SendDragonNestRevive() => Command(new DragonNestReviveCommandBody());

    /// <summary>
    /// Leaving after the end is checked with HasLeft, whereas abandoning a run uses Succeeded.
    /// </summary>
    void OnEventResDragonNestExit(int nReturnCode, DragonNestExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A144_ERROR_004", 1), responseBody, EventDragonNestExit);

    void OnEventResDragonNestAbandon(int nReturnCode, DragonNestAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A144_ERROR_005", 1), responseBody, EventDragonNestAbandon);

    /// <summary>
    /// Banishment comes from the server without a return code, so this overload of Left takes no
    /// success flag.
    /// </summary>
    void OnEventEvtDragonNestBanished(SEBDragonNestBanishedEventBody eventBody) => Left(eventBody, EventDragonNestBanished);

    void OnEventResDragonNestRevive(int nReturnCode, DragonNestReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A144_ERROR_006", 3), responseBody, EventDragonNestRevive);
}
