namespace Mrvn;

/// <summary>
/// Lets the player use items without opening the bag: a row of item kinds, and below it the items of the selected kind. If there are none,
/// it offers to buy some.
/// </summary>
public class CsPopupQuickMenu : Popup
{
    Template m_goItemSlot; // set by the template

    readonly List<Image> m_listImageCooltime = [];
    int m_nSelectQuickMenu;

    protected override bool IsCard => true;

    static CsQuickMenu? Row(int nMenuId) => Data.QuickMenuList.Find(row => row.MenuId == nMenuId);

    protected override void InitializeUI()
    {
        var list = Get<Node>("ImageBackground/MenuList");
        foreach (var toggle in list.Children)
            toggle.Active = Data.QuickMenuList.Exists(row => toggle.Name == $"Toggle{row.MenuId}");
        foreach (var row in Data.QuickMenuList)
            if (list.Find($"Toggle{row.MenuId}") is { } toggle)
                InitializeKind(toggle, row.MenuId);
        GetLabel("ImageBackground/TextNoItem").Text = Text("A98_TXT_00001");
    }

    void InitializeKind(Node node, int nMenuId)
    {
        var toggle = node.Get<Toggle>();
        if (m_nSelectQuickMenu == 0)
            m_nSelectQuickMenu = nMenuId;
        toggle.SetSilently(m_nSelectQuickMenu == nMenuId);
        toggle.Changed.Set(bOn => OnValueChangedQuickMenu(bOn, nMenuId));
    }

    // The hero's items

    static IEnumerable<CsItem> ItemsOf(CsQuickMenu? row) => Data.ItemList.Where(item =>
        item.ItemType?.ItemType == row?.ItemType && MyHero.GetItemCount(item.ItemId) > 0 && ItemUse.FitsLevel(item));

    [Hears("EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        foreach (var row in Data.QuickMenuList)
            if (Find<Node>($"ImageBackground/MenuList/Toggle{row.MenuId}") is { } toggle)
                DrawKind(toggle, row);
        CsItem[] items = [.. ItemsOf(Row(m_nSelectQuickMenu))];
        m_listImageCooltime.Clear();
        Rows.Fill(Get<Node>("ImageBackground/Scroll View/Viewport/Content"), m_goItemSlot, items, DrawItem);
        Get<Node>("ImageBackground/TextNoItem").Active = items.Length == 0;
    }

    void DrawKind(Node toggle, CsQuickMenu row)
    {
        var bHas = ItemsOf(row).Any();
        toggle.Get<Image>("ImageCooltime").Fill = bHas ? 0 : 1;
        GetLabel(toggle, "Text").Text = Text("A02_BTN_00010");
        toggle.Get("Text").Active = !bHas;
    }

    void DrawItem(Node slot, CsItem item)
    {
        UI.DisplayItemSlot(slot, item, false, MyHero.GetItemCount(item.ItemId), bDisplayRecommend: false);
        slot.Rect.Size = new(64);
        m_listImageCooltime.Add(slot.Get<Image>("ImageCooltime"));
        Bind(slot.Get<Button>(), () => OnClickItemSlot(item));
    }

    /// <summary>Items of the same kind share a cooldown.</summary>
    protected override void Update()
    {
        base.Update();
        var (flEnd, flWhole) = (EnItemType?)Row(m_nSelectQuickMenu)?.ItemType switch
        {
            EnItemType.HpPotion => (UI.HpPotionRemainingCoolTime, UI.HpPotionCoolTime),
            EnItemType.ReturnScroll => (UI.ReturnScrollRemainingCoolTime, UI.ReturnScrollCoolTime),
            _ => default,
        };
        foreach (var image in m_listImageCooltime)
            image.Fill = flWhole > 0 ? Math.Clamp((flEnd - Time.Real) / flWhole, 0, 1) : 0;
    }

    // Taps

    void OnClickItemSlot(CsItem item)
    {
        if (MyHero.GetInventorySlotByItemId(item.ItemId) is { } slot)
            CsPopupItemInfo.Use(this, slot);
    }

    /// <summary>
    /// Bait and notices close the menu once the server has agreed, other items right away. The hero takes its next bait automatically,
    /// which must not close anything.
    /// </summary>
    [Hears("EventFishingBaitUse", "EventBountyHunterQuestScrollUse")]
    void OnCalledAway()
    {
        if (CallsAway)
            Close();
    }

    /// <summary>Also runs when the selected kind is tapped again, so that an empty one offers to buy each time.</summary>
    void OnValueChangedQuickMenu(bool bOn, int nMenuId)
    {
        if (!bOn)
            return;
        m_nSelectQuickMenu = nMenuId;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        if (Row(nMenuId) is { } row && !ItemsOf(row).Any())
            OfferToBuy(row);
        Redraw();
    }

    void OfferToBuy(CsQuickMenu row)
    {
        switch ((EnItemType)row.ItemType)
        {
            case EnItemType.HpPotion or EnItemType.ReturnScroll:
                if (Data.SimpleShopProductList.Find(product => product.Item?.ItemType?.ItemType == row.ItemType) is { } product)
                    CsPopupCalculator.Buy(this, product);
                break;
            case EnItemType.BountyHunter: Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_PREPARING")); break;
            case EnItemType.FishingBait or EnItemType.DistortionScroll:
                CsPopupDiaShop.Open();
                Close();
                break;
        }
    }
}
