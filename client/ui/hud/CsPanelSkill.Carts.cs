/*
 * Shows the buttons for a delivery cart, passes taps on to CsCartManager and draws the cooldown of
 * the acceleration. InitializeCarts has to run first, because the other methods use the three
 * nodes it looks up. Which buttons show follows from HasCart and IsRidingCart. The answer to an
 * acceleration sets an end time, UpdateCartCoolTime draws what is left of it, and
 * ResetCartCoolTime makes the button ready again.
 */
using System.Globalization;

namespace Mrvn;

// Carts that the hero has to deliver: getting on and off, and accelerating.
public partial class CsPanelSkill
{
    const float c_flTired = 0.3f;

    Node m_trCartGetOn;
    Node m_trCartGetOff;
    Node m_trCartAccelerate;

    /// <summary>When the cart can accelerate again.</summary>
    float m_flRemainingAccelCoolTime;

    /// <summary>True while there is no cooldown to wait for.</summary>
    bool m_bAccelererateCheck = true;
    /// <summary>
    /// Set by the answer to an acceleration and cleared when the high speed ends, independently of
    /// the cooldown.
    /// </summary>
    bool m_bCartHighSpeed;

    static CsCartManager Carts => CsCartManager.Instance;

    /// <summary>The hero is on his cart.</summary>
    static bool IsRidingCart => Carts.IsMyHeroRidingCart || MyHero.CartInstance != null;

    /// <summary>The cart of the current transport quest.</summary>
    static long EscortedCartId =>
        MainQuests is { IsAccepted: true, MainQuest.MainQuestType: EnMainQuestType.Cart } ? MainQuests.CartInstanceId
        : CsSupplySupportQuestManager.Instance.CartInstanceId is not 0 and var lSupplyCart ? lSupplyCart
        : CsGuildManager.Instance.GuildSupplySupportQuestPlay?.CartInstanceId ?? 0;

    /// <summary>
    /// An accepted cart quest of the main story counts even while its cart id is still 0.
    /// </summary>
    static bool HasCart => MainQuests is { IsAccepted: true, MainQuest.MainQuestType: EnMainQuestType.Cart } || EscortedCartId != 0;

    void InitializeCarts()
    {
        (m_trCartGetOn, m_trCartGetOff, m_trCartAccelerate) = (
            Get<Node>("ButtonCartGetOn"),
            Get<Node>("ButtonCartGetOff"),
            Get<Node>("ButtonCartAccelerate")
        );
        UI.SetButton(m_trCartGetOn, OnClickCartGetOn);
        UI.SetButton(m_trCartGetOff, OnClickCartGetOff);
        UI.SetButton(m_trCartAccelerate, OnClickCartAccelerate);
        Draw(m_trCartAccelerate, 0, 0);
    }

    [Hears(
        "EventMyHeroRidingCartChanged",
        "EventMyHeroCartGetOn",
        "EventMyHeroCartGetOff",
        "EventRemoveMyCart",
        "EventSupplySupportQuestAccept",
        "EventSupplySupportQuestComplete",
        "EventSupplySupportQuestFail",
        "EventGuildSupplySupportQuestAccept", "EventGuildSupplySupportQuestComplete", "EventGuildSupplySupportQuestFail")]
    void CheckCarts()
    {
        // Comes first, so that the tutorial check sees the visibility this leaves behind.
        DisplaySkillButtons();
        if (m_trCartAccelerate.ActiveInTree && CsConfiguration.Instance.GetTutorialKey(EnTutorialType.Cart))
            Hub.OnEventReferenceTutorial(EnTutorialType.Cart);
    }

    void DisplayCartButtons()
    {
        // In a dungeon all three buttons are hidden. The reset below asks HasCart instead, so a
        // cooldown outlasts a dungeon visit and is dropped only when there is no cart left.
        var bCart = HasCart && UI.DungeonInNow == EnDungeon.None;
        m_trCartGetOn.Active = bCart && !IsRidingCart;
        m_trCartGetOff.Active = m_trCartAccelerate.Active = bCart && IsRidingCart;
        if (!HasCart && !m_bAccelererateCheck)
            ResetCartCoolTime(); // the next cart is rested
    }

    /// <summary>The hero's cart nearby, or else the one that the quest remembers.</summary>
    void OnClickCartGetOn()
    {
        var near = Data.ListCartObjectInfo.Find(cart => cart.GetCartObject().OwnerId == MyHero.HeroId);
        Carts.SendCartGetOn(EngineObject.Exists(near) ? near!.GetInstanceId() : EscortedCartId);
    }

    void OnClickCartGetOff()
    {
        // The button also shows when only Carts reports the ride; without a CartInstance a tap
        // sends nothing.
        if (MyHero.CartInstance != null)
            Carts.SendCartGetOff();
    }

    void OnClickCartAccelerate()
    {
        // The tap itself starts no cooldown; that happens in OnEventCartAccelerate, when the
        // answer arrives.
        if (m_bAccelererateCheck && MyHero.CartInstance != null)
            Carts.SendCartAccelerate();
    }

    // Accelerating

    void OnEventCartAccelerate(bool bSuccess, float flRemainingAccelCoolTime)
    {
        (m_bCartHighSpeed, m_bAccelererateCheck, m_flRemainingAccelCoolTime) = (bSuccess, false, Time.Real + flRemainingAccelCoolTime);
        // A failed attempt costs a cooldown too; only the message differs. An answer of 20 at
        // Time.Real 100 blocks the button until 120.
        m_trCartAccelerate.Rect.Alpha = c_flTired;
        Tell(bSuccess ? "A12_TXT_02003" : "A12_TXT_02004");
    }

    void OnEventMyCartHighSpeedEnd()
    {
        if (m_trCartAccelerate.Active)
            Tell("A12_TXT_02002");
        m_bCartHighSpeed = false;
    }

    static void Tell(string strKey) => Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));

    void UpdateCartCoolTime()
    {
        if (m_bAccelererateCheck)
            return;
        var flRemaining = m_flRemainingAccelCoolTime - Time.Real;
        if (flRemaining <= 0)
            ResetCartCoolTime();
        else
        {
            // With 12 left of a configured 30 the fill is 0.4. The minimum of 1 prevents a
            // division by zero.
            m_trCartAccelerate.Get<Image>("ImageCoolTime").Fill = flRemaining / Math.Max(1, Config.CartAccelCoolTime);
            GetLabel(m_trCartAccelerate, "TextCoolTime").Text = flRemaining.ToString("0", CultureInfo.InvariantCulture);
        }
    }

    void ResetCartCoolTime()
    {
        // During high speed the message is left to OnEventMyCartHighSpeedEnd, which shows the same
        // one. When the cart is gone, DisplayCartButtons has already hidden the button, so nothing
        // is said.
        if (m_trCartAccelerate.Active && !m_bCartHighSpeed)
            Tell("A12_TXT_02002");
        (m_flRemainingAccelCoolTime, m_bAccelererateCheck) = (0, true);
        m_trCartAccelerate.Rect.Alpha = 1;
        Draw(m_trCartAccelerate, 0, 0);
    }
}
