/*
 * Applies the server's messages about hits and abnormal states to a cart. Both kinds of hit end in
 * ChangeHp, which stores the health the server sent instead of subtracting damage here. A direct
 * hit then tests Hp for zero, while the hit of an effect goes by the result of
 * HeroAbnormalEffectHit. Either way Break takes the cart away, unless it is the player's own.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsCartObject
{
    public void NetEventCartHit(PDHitResult HitResult)
    {
        if (IsMine)
            SetDamageText(HitResult, true);
        else if (IsMyHero(Ingame?.GetAttacker(HitResult.attacker)))
            SetDamageText(HitResult, false);
        WearShields(HitResult);
        ChangeHp(HitResult.hp);
        if (Hp == 0)
            Break();
    }

    /// <summary>
    /// An attacker who can't be found is null and counts as somebody else, so his hits on other
    /// people's carts show no number.
    /// </summary>
    static bool IsMyHero(Node? trHero) => trHero != null && Ingame?.GetHeroId(trHero) == Data.MyHeroInfo?.HeroId;

    void ChangeHp(int nHp)
    {
        Hp = nHp;
        m_pDCartInstance?.hp = nHp; // for the cart that takes its place: a better one, or the same one behind a gate
        // Told last, when both copies of the health are already new.
        if (IsTarget)
            ToUI.OnEventSelectInfoUpdate();
    }

    /// <summary>For the player's own cart, the server decides what happens.</summary>
    void Break()
    {
        if (!IsMine)
            Ingame?.RemoveHeroCart(OwnerId, InstanceId);
    }

    public void NetEventCartAbnormalStateEffectStart(
        long lAbnormalStateEffectId,
        int nAbnormalStateId,
        int nSourceJobId,
        int nAbnormalLevel,
        int nDamageAbsorbShieldRemain,
        float flRemainTime,
        long[]? alRemovedAbnormalEffects
    )
    {
        RemoveAbnormalEffect(alRemovedAbnormalEffects);
        AbnormalSet(nAbnormalStateId, lAbnormalStateEffectId, 0, nAbnormalLevel, nDamageAbsorbShieldRemain, flRemainTime, true);
    }

    public void NetEventCartAbnormalStateEffectHit(
        int nHp, long[]? alRemovedAbnormalStateEffects, long lAbnormalStateEffectInstanceId, int nDamage, int nHpDamage, Node? trAttacker)
    {
        Log.Info($"NetEventCartAbnormalStateEffectHit   lAbnormalStateEffectInstanceId = {lAbnormalStateEffectInstanceId}");
        if (!HeroAbnormalEffectHit(nHp, trAttacker, nDamage, nHpDamage, alRemovedAbnormalStateEffects))
            Break();
    }

    public void NetEventCartAbnormalStateEffectFinished(long lAbnormalStateEffectInstanceId)
    {
        Log.Info($"NetEventCartAbnormalStateEffectFinished   lAbnormalStateEffectInstanceId = {lAbnormalStateEffectInstanceId}");
        RemoveAbnormalEffect(lAbnormalStateEffectInstanceId);
    }

    /// <summary>
    /// The number shown is nDamage; nHpDamage is only passed on. Health changes before the base
    /// method runs, and its result goes back to the caller, where false leads to Break.
    /// </summary>
    protected override bool HeroAbnormalEffectHit(
        int nHp,
        Node? trAttacker,
        int nDamage,
        int nHpDamage,
        long[]? alRemovedAbnormalStateEffects
    )
    {
        if (IsMine || IsMyHero(trAttacker))
            ShowNumber(EnDamageTextType.None, nDamage, IsMine);
        ChangeHp(nHp);
        return base.HeroAbnormalEffectHit(nHp, trAttacker, nDamage, nHpDamage, alRemovedAbnormalStateEffects);
    }
}
