/*
 * Turns server messages about carts into C# events, unpacking each message body into plain
 * arguments. The messages aren't kept: one that arrives while nobody listens is gone, so a
 * listener must subscribe before the carts it wants to show come in. The end of the own cart's
 * boost is the exception that also changes state, as it clears MyHeroAccelerate. Carts are told
 * apart by their instance id, which is not the cart id that EventCartChanged passes along with it.
 */
using ClientCommon;

namespace Mrvn;

// Events of carts near the hero. The scene shows them.
public partial class CsCartManager
{
    public event Delegate<PDCartInstance>? EventCartEnter;
    public event Delegate<long>? EventCartExit;
    public event Delegate<Guid, PDCartInstance>? EventCartGetOn;
    public event Delegate<PDHero, long>? EventCartGetOff;
    public event Delegate<long>? EventCartHighSpeedStart;
    public event Delegate<long>? EventCartHighSpeedEnd;
    public event Delegate? EventMyCartHighSpeedEnd;
    public event Delegate<PDCartInstance>? EventCartInterestAreaEnter;
    public event Delegate<long>? EventCartInterestAreaExit;
    public event Delegate<long, PDVector3, float>? EventCartMove;
    public event Delegate<long, int>? EventCartChanged;
    public event Delegate<long, PDHitResult>? EventCartHit;
    /// <summary>
    /// In order: cart instance, effect instance, abnormal state id, source job id, level, remaining
    /// shield, remaining time, removed effects. Four ints follow one another, so a swapped pair
    /// would still compile.
    /// </summary>
    public event Delegate<long, long, int, int, int, int, float, long[]>? EventCartAbnormalStateEffectStart;
    /// <summary>
    /// In order: cart instance, hp, removed effects, effect instance, damage, hp damage, attacker.
    /// The attacker can be null.
    /// </summary>
    public event Delegate<long, int, long[], long, int, int, Node?>? EventCartAbnormalStateEffectHit;
    public event Delegate<long, long>? EventCartAbnormalStateEffectFinished;

    void OnEventEvtCartEnter(SEBCartEnterEventBody e) => EventCartEnter?.Invoke(e.cartInst);
    void OnEventEvtCartExit(SEBCartExitEventBody e) => EventCartExit?.Invoke(e.instanceId);
    void OnEventEvtCartGetOn(SEBCartGetOnEventBody e) => EventCartGetOn?.Invoke(e.heroId, e.cartInst);
    void OnEventEvtCartGetOff(SEBCartGetOffEventBody e) => EventCartGetOff?.Invoke(e.hero, e.instanceId);
    void OnEventEvtCartHighSpeedStart(SEBCartHighSpeedStartEventBody e) => EventCartHighSpeedStart?.Invoke(e.instanceId);
    void OnEventEvtCartHighSpeedEnd(SEBCartHighSpeedEndEventBody e) => EventCartHighSpeedEnd?.Invoke(e.instanceId);
    void OnEventEvtCartInterestAreaEnter(SEBCartInterestAreaEnterEventBody e) => EventCartInterestAreaEnter?.Invoke(e.cartInst);
    void OnEventEvtCartInterestAreaExit(SEBCartInterestAreaExitEventBody e) => EventCartInterestAreaExit?.Invoke(e.instanceId);
    void OnEventEvtCartMove(SEBCartMoveEventBody e) => EventCartMove?.Invoke(e.instanceId, e.position, e.rotationY);
    void OnEventEvtCartChanged(SEBCartChangedEventBody e) => EventCartChanged?.Invoke(e.instanceId, e.cartId);
    void OnEventEvtCartHit(SEBCartHitEventBody e) => EventCartHit?.Invoke(e.cartInstanceId, e.hitResult);

    void OnEventEvtMyCartHighSpeedEnd(SEBMyCartHighSpeedEndEventBody e)
    {
        // Cleared before the event, so that a listener reading MyHeroAccelerate already gets
        // false. Without a cart the setter does nothing, and the event is still raised.
        MyHeroAccelerate = false;
        EventMyCartHighSpeedEnd?.Invoke();
    }

    void OnEventEvtCartAbnormalStateEffectStart(SEBCartAbnormalStateEffectStartEventBody e) => EventCartAbnormalStateEffectStart?.Invoke(
        e.cartInstanceId,
        e.abnormalStateEffectInstanceId,
        e.abnormalStateId,
        e.sourceJobId,
        e.level,
        e.damageAbsorbShieldRemainingAbsorbAmount,
        e.remainingTime, e.removedAbnormalStateEffects);

    /// <summary>
    /// The attacker is looked up in the scene at this moment. Without an IngameManagement it is
    /// null, and the hit is still reported.
    /// </summary>
    void OnEventEvtCartAbnormalStateEffectHit(SEBCartAbnormalStateEffectHitEventBody e) => EventCartAbnormalStateEffectHit?.Invoke(
        e.cartInstanceId, e.hp, e.removedAbnormalStateEffects, e.abnormalStateEffectInstanceId, e.damage, e.hpDamage,
        CsIngameData.Instance.IngameManagement?.GetAttacker(e.attacker));

    void OnEventEvtCartAbnormalStateEffectFinished(SEBCartAbnormalStateEffectFinishedEventBody e) =>
        EventCartAbnormalStateEffectFinished?.Invoke(e.cartInstanceId, e.abnormalStateEffectInstanceId);
}
