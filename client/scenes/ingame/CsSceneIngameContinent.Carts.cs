using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// Carts and their riders.
public abstract partial class CsSceneIngameContinent
{
    /// <summary>Acts on the owner of a cart if that is another player's hero.</summary>
    void Owner(long lInstanceId, Action<CsOtherPlayer> action) => Cart(lInstanceId, cart => Other(cart.OwnerId, action));

    void ShowMyCart() => Run(CreateCart(MyHero.CartInstance));

    void TakeCart(PDCartInstance cart)
    {
        MyHero.CartInstance = cart;
        ShowMyCart();
    }

    /// <summary>Also applies to a cart that the hero hasn't ridden since arriving here.</summary>
    void OnEventRemoveMyCart()
    {
        Mine(hero =>
        {
            if (hero.IsTransformationStateCart())
                hero.NetEventCartGetOff();
        });
        foreach (var (lInstanceId, _) in m_dicCart.Where(cart => cart.Value.OwnerId == MyHero.HeroId).ToArray())
            RemoveCart(lInstanceId);
        (CsCartManager.Instance.IsMyHeroRidingCart, MyHero.CartInstance) = (false, null); // he may not have got on it again behind a gate
    }

    void OnEventMyHeroCartGetOn(PDCartInstance pDCartInstance) => TakeCart(pDCartInstance);

    /// <summary>A hero who got off without waiting for the response may already be doing something else.</summary>
    void OnEventMyHeroCartGetOff()
    {
        MyHero.CartInstance = null;
        Mine(hero =>
        {
            if (!hero.IsTransformationStateCart())
                return;
            hero.SetAutoPlay(null); // first, or auto-play would make the hero get on again at once
            hero.NetEventCartGetOff();
            hero.StepOutOf(hero.CartObject);
        });
    }

    void OnEventCartAccelerate(bool bSuccess, float flRemainingCoolTime) => Mine(hero => hero.NetEventCartAccelerate(bSuccess));
    void OnEventMyCartHighSpeedEnd() => Mine(hero => hero.NetEventCartHighSpeedEnd());
    void OnEventCartPortalExit(PDContinentEntranceInfo info) => SetEnter(info, false);

    void OnEventCartEnter(PDCartInstance pDCartInstance) => ShowCart(pDCartInstance);
    void OnEventCartInterestAreaEnter(PDCartInstance pDCartInstance) => ShowCart(pDCartInstance);
    void OnEventCartGetOn(Guid guidHeroId, PDCartInstance pDCartInstance) => Other(guidHeroId, _ => ShowCart(pDCartInstance));

    /// <summary>The driver may not have been shown on the cart yet. If it is still loading, nobody else shows him.</summary>
    void OnEventCartGetOff(PDHero pDHero, long lInstanceId) => Cart(lInstanceId, cart =>
    {
        Other(cart.OwnerId, hero => hero.NetEventCartGetOff());
        cart.CartInstance!.rider = null;
        cart.ChangeRiding(false);
        if (!m_dicHeros.ContainsKey(cart.OwnerId))
            ShowHero(pDHero);
    });

    void OnEventCartExit(long lInstanceId)
    {
        Owner(lInstanceId, hero => hero.NetEventCartGetOff());
        RemoveCart(lInstanceId);
    }

    /// <summary>When a cart leaves the view, so does the hero riding it.</summary>
    void OnEventCartInterestAreaExit(long lInstanceId)
    {
        Cart(lInstanceId, cart =>
        {
            if (cart.RidingCart)
                RemoveHero(cart.OwnerId);
        });
        RemoveCart(lInstanceId);
    }

    void OnEventCartHighSpeedStart(long lInstanceId)
    {
        NoteSpeed(lInstanceId, true);
        Owner(lInstanceId, hero => hero.NetEventCartAccelerate(true));
    }

    void OnEventCartHighSpeedEnd(long lInstanceId)
    {
        NoteSpeed(lInstanceId, false);
        Owner(lInstanceId, hero => hero.NetEventCartHighSpeedEnd());
    }

    /// <summary>Kept with the cart, because its driver may still be about to get on.</summary>
    void NoteSpeed(long lInstanceId, bool bFast) => Cart(lInstanceId, cart => cart.CartInstance!.isHighSpeed = bFast);

    /// <summary>A driver who hasn't been seated yet goes the same way on foot, or he would stay behind.</summary>
    void OnEventCartMove(long lInstanceId, PDVector3 pDVector3, float flRotationY) => Owner(lInstanceId, hero =>
    {
        var vtPos = CsMrvnSession.Translate(pDVector3);
        if (hero.IsTransformationStateCart())
            hero.NetEventCartMove(vtPos, flRotationY);
        else
            hero.NetEventHeroMove(vtPos, flRotationY);
    });

    void OnEventCartChanged(long lInstanceId, int nCartId) => Cart(lInstanceId, cart =>
    {
        if (cart.CartInstance is not { } record)
            return;
        record.cartId = nCartId;
        ChangeCart(record);
    });

    void OnEventCartHit(long lInstanceId, PDHitResult pDHitResult) => Cart(lInstanceId, cart => cart.NetEventCartHit(pDHitResult));

    void OnEventCartAbnormalStateEffectStart(
        long lInstanceId,
        long lEffectId,
        int nAbnormalStateId,
        int nSourceJobId,
        int nLevel,
        int nShield,
        float flRemainTime,
        long[]? alRemoved
    ) =>
        Cart(lInstanceId, cart =>
            cart.NetEventCartAbnormalStateEffectStart(lEffectId, nAbnormalStateId, nSourceJobId, nLevel, nShield, flRemainTime, alRemoved)
        );

    void OnEventCartAbnormalStateEffectHit(
        long lInstanceId,
        int nHp,
        long[]? alRemoved,
        long lEffectId,
        int nDamage,
        int nHpDamage,
        Node? trAttacker
    ) => Cart(lInstanceId, cart => cart.NetEventCartAbnormalStateEffectHit(nHp, alRemoved, lEffectId, nDamage, nHpDamage, trAttacker));

    void OnEventCartAbnormalStateEffectFinished(long lInstanceId, long lEffectId) =>
        Cart(lInstanceId, cart => cart.NetEventCartAbnormalStateEffectFinished(lEffectId));

    // Supply carts

    void OnEventSupplySupportQuestAccept(PDSupplySupportQuestCartInstance cart) => TakeCart(cart);
    void OnEventGuildSupplySupportQuestAccept(PDGuildSupplySupportQuestCartInstance cart) => TakeCart(cart);

    void OnEventSupplySupportQuestCartChange(int nOldCartId, int nNewCartId)
    {
        if (MyHero.CartInstance is not { } cart)
            return;
        cart.cartId = nNewCartId;
        ChangeCart(cart);
    }

    void OnEventSupplySupportQuestFail() => EndCartQuest(EnCartQuestType.SupplySupport);
    void OnEventSupplySupportQuestComplete(bool bLevelUp, long lExp, long lGold, int nExploitPoint) =>
        EndCartQuest(EnCartQuestType.SupplySupport);
    void OnEventGuildSupplySupportQuestFail() => EndCartQuest(EnCartQuestType.GuildSupplySupport);
    void OnEventGuildSupplySupportQuestComplete(bool bLevelUp, long lExp) => EndCartQuest(EnCartQuestType.GuildSupplySupport);

    /// <summary>A run also fails when the story gives the hero another cart. He keeps that one, and goes on driving it.</summary>
    void EndCartQuest(EnCartQuestType enQuest)
    {
        var mine = m_dicCart.Values.Where(cart => cart.OwnerId == MyHero.HeroId).ToLookup(cart => cart.CartQuestType == enQuest);
        if (MyHero.CartInstance is { } driven ? driven.type != (int)enQuest : mine[false].Any())
        {
            foreach (var cart in mine[true])
                RemoveCart(cart.InstanceId);
            return;
        }
        StopAutoPlay();
        CsCartManager.Instance.RemoveMyCart();
    }

    void StopAutoPlay() => Mine(hero => hero.SetAutoPlay(null));
}
