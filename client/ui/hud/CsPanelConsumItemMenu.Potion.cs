/*
 * Runs the potion button from two pieces of state: whether potions are unlocked and how many the
 * hero carries. InitializePotion finds the widgets and fills both, events refresh them, and
 * UpdatePotion redraws the cooldown from them whenever the panel updates. A tap only sends a
 * request, and the count shown follows from the bag, not from the tap.
 */
namespace Mrvn;

// The potion button: a tap drinks a potion, or offers to buy some if there are none left.
public partial class CsPanelConsumItemMenu
{
    Button m_buttonpotion;
    Label m_textpotionCount;
    Label m_textpotionCooltime;
    Node m_trpotionBuyText;
    Image m_imagepotion;
    int m_nPotionCount;

    /// <summary>The seconds shown, if any. The text is only rebuilt when they change.</summary>
    int? m_nPotionSeconds;

    bool m_bPotionOpen;

    /// <summary>
    /// Seconds left, as the stored value is a point in time on the Time.Real clock. It goes
    /// negative once that moment has passed, so callers compare with zero.
    /// </summary>
    static float PotionCoolTime => UI.HpPotionRemainingCoolTime - Time.Real;

    void InitializePotion()
    {
        m_buttonpotion = m_trButtonList.Get<Button>("ButtonPotion");
        Bind(m_buttonpotion, OnClickPotion);
        var potion = m_buttonpotion.Node;
        (m_textpotionCount, m_textpotionCooltime, m_imagepotion) = (
            GetLabel(potion, "TextCount"),
            GetLabel(potion, "TextCooltime"),
            potion.Get<Image>("ImageCooltime")
        );
        m_trpotionBuyText = potion.Get("TextBuy");
        GetLabel(potion, "TextBuy").Text = Text("A02_BTN_00010");
        // UpdatePotion writes this label only when the seconds change, and they start as null, so
        // the template's own text has to be cleared here.
        m_textpotionCooltime.Text = "";
        UI.HpPotionCoolTime = Data.GetItem(UI.HpPotionId)?.Value1 ?? 0;
        UI.ReturnScrollCoolTime = Data.GetItem(UI.ReturnScrollId)?.Value1 ?? 0;
        // Must come last, because it writes to the button and labels found above.
        UpdateContentButtonOpen();
    }

    [Hears("EventMyHeroLevelUp")]
    void UpdateContentButtonOpen()
    {
        m_bPotionOpen = UI.MenuContentOpen((int)EnMenuContentId.HpPotion);
        m_buttonpotion.Interactable = m_bPotionOpen;
        m_buttonpotion.Get<Node>("ImageLock").Active = !m_bPotionOpen;
        UpdatePotionCount();
    }

    [Hears("EventBagChanged")]
    void UpdatePotionCount()
    {
        m_nPotionCount = MyHero.GetItemCount(UI.HpPotionId);
        // A locked button shows neither a count nor the offer to buy, even with no potions.
        var bToBuy = m_bPotionOpen && m_nPotionCount < 1;
        m_textpotionCount.Text = m_bPotionOpen && !bToBuy ? m_nPotionCount.ToString("#,##0") : "";
        m_trpotionBuyText.Active = bToBuy;
    }

    /// <summary>Covers the button while there is nothing to drink, and as long as the cooldown lasts.</summary>
    void UpdatePotion()
    {
        if (PotionCoolTime <= 0)
            UI.HpPotionRemainingCoolTime = 0;
        var bCooling = m_nPotionCount > 0 && PotionCoolTime > 0;
        m_imagepotion.Fill =
            m_nPotionCount < 1 ? 1
            : bCooling ? PotionCoolTime / UI.HpPotionCoolTime
            : 0;
        // Rounded to the nearest second, so 3.4 seconds left shows 3 and the last moments show 0.
        // Null empties the label.
        int? nSeconds = bCooling ? (int)MathF.Round(PotionCoolTime) : null;
        if (nSeconds != m_nPotionSeconds)
            m_textpotionCooltime.Text = (m_nPotionSeconds = nSeconds)?.ToString() ?? "";
    }

    void OnClickPotion()
    {
        if (m_nPotionCount > 0)
            DrinkPotion();
        else if (Data.SimpleShopProductList.Find(product => product.Item?.ItemId == UI.HpPotionId) is { } product)
            CsPopupCalculator.Buy(this, product);
    }

    static void DrinkPotion()
    {
        // Full health is checked before the cooldown, so a healthy hero gets the message even
        // while the potion is cooling. During a cooldown a tap does nothing visible.
        if (Data.GetItem(UI.HpPotionId) is not { } potion || !ItemUse.FitsLevel(potion))
            return;
        if (MyHero.Hp >= MyHero.MaxHp)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_HPFULL"));
        else if (PotionCoolTime <= 0 && MyHero.GetInventorySlotByItemId(potion.ItemId) is { } slot)
            CsCommandEventManager.Instance.SendItemUse(slot.Index, 1);
    }
}
