namespace Mrvn;

public enum EnInventoryTab { All, Gear, Item }

/// <summary>
/// The bag, shown beside the hero or the warehouse. What clicking an item does depends on the mode, see <see cref="IBagMode"/>. Clicking a
/// locked slot offers to buy all slots up to that one for gems.
/// </summary>
public partial class CsInventory : CsPopupSub
{
    Template m_goItemSlot;
    Template m_goInventorySlot;

    EnInventoryTab m_enInventoryCategoryNow;
    EnSubMenu m_enTabNow;
    BagWork m_work;
    CsPopupItemInfo m_details;
    Storing? m_storing;

    /// <summary>How many slots are being offered for purchase.</summary>
    int m_nExtendSlotCount;

    protected override void InitializeUI()
    {
        foreach (var (nTab, toggle) in Get<Node>("ImageBack/ToggleList").Children.Index().Take(3))
            PrepareTab(toggle.Get<Toggle>(), (EnInventoryTab)nTab);
        Bind("ImageBack/BotFrame/ButtonCompose", "A02_BTN_00001", OpenCompose);
        Bind("ImageBack/BotFrame/ButtonDisassemble", "A02_BTN_00002", OnClickDisassemble);
        Bind("ImageBack/BotFrame/ButtonShop", "A02_BTN_00003", OnClickShop);
        Bind(c_strDeposit + "ButtonSelectMode", "A113_BTN_00005", OnClickSelectMode);
        Bind(c_strDeposit + "ButtonDeposit", "A113_BTN_00011", OnClickDeposit);
        Bind(c_strDeposit + "ButtonCancel", "PUBLIC_BTN_NO", OnClickModeCancel);
    }

    void PrepareTab(Toggle toggle, EnInventoryTab enInventoryTab)
    {
        GetLabel(toggle.Node, "Label").Text = Text(
            enInventoryTab switch
            {
                EnInventoryTab.Gear => "A02_TXT_00020",
                EnInventoryTab.Item => "A02_TXT_00021",
                _ => "A02_TXT_00019",
            }
        );
        toggle.SetSilently(enInventoryTab == EnInventoryTab.All);
        toggle.Changed.Set(bOn =>
        {
            if (!bOn)
                return;
            m_enInventoryCategoryNow = enInventoryTab;
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            Get<ScrollView>("ImageBack/Scroll View").ToStart();
            Redraw();
        });
    }

    // Modes

    IBagMode Mode => m_work != null && m_work.IsTaking ? m_work : m_storing != null ? m_storing : new Looking(this);

    sealed class Looking(CsInventory bag) : IBagMode
    {
        public void Press(CsInventorySlot slot) => bag.QuickOpenPopupItemInfo(slot);
    }

    /// <summary>Opens the details of an item in the bag, from which it can be used or stored.</summary>
    public void QuickOpenPopupItemInfo(CsInventorySlot slot) =>
        m_details = CsPopupItemInfo.Show(this, slot, IsAtWarehouse ? ItemPlace.BagAtWarehouse : ItemPlace.Bag);

    /// <summary>For pages that send the player here to combine items.</summary>
    public void OpenComposeToImprovement() => OpenCompose();

    void OpenCompose() => Open<CsInventoryCompose>("ComposeMaterial");
    void OnClickDisassemble() => Open<CsInventoryDisassemble>("Disassemble");
    void OnClickShop() => Open<CsInventoryShop>("Shop");

    /// <summary>Only one workplace at a time: if one is open, it stays.</summary>
    void Open<T>(string strTemplate) where T : BagWork
    {
        if (m_work == null)
            m_work = BagWork.Open<T>(strTemplate, this);
        Redraw();
    }

    public void Refresh() => Redraw();

    // Two tabs share this page. Anything started on one of them ends when the other is opened.
    protected override void Update()
    {
        base.Update();
        if (m_enTabNow == Tab)
            return;
        m_enTabNow = Tab;
        m_storing = null;
        if (m_work != null)
            m_work.Close();
        if (m_details != null)
            m_details.Close();
        Redraw();
    }

    bool IsAtWarehouse => Tab == EnSubMenu.Warehouse;

    // Slots

    [Hears(
        "EventBagChanged",
        "EventInventorySlotExtend",
        "EventMyHeroLevelUp",
        "EventMainGearEquip",
        "EventMainGearUnequip",
        "EventSubGearEquip",
        "EventSubGearUnequip",
        "EventMountGearEquip",
        "EventMountGearUnequip"
    )]
    protected override void Draw()
    {
        var mode = Mode;
        List<CsInventorySlot> listSlot = [.. MyHero.InventorySlotList.Where(slot => IsInTab(slot) && mode.Fits(slot))];
        var bPlaces = m_enInventoryCategoryNow == EnInventoryTab.All && !mode.IsPicky;
        SlotGrid
            .On(Get<Node>("ImageBack/Scroll View/Viewport/Content"))
            .Draw(
                m_goInventorySlot,
                m_goItemSlot,
                [.. listSlot.Select(slot => (CsPopupItemInfo.Thing)slot)],
            bPlaces ? Math.Max(listSlot.Count, MyHero.InventorySlotMaxCount) : listSlot.Count,
            nCell => nCell < listSlot.Count ? null : WhyClosed(nCell),
            nCell =>
                nCell < listSlot.Count
                    ? mode.IsChosen(listSlot[nCell])
                    : nCell >= FirstPlaceForSale && nCell < FirstPlaceForSale + m_nExtendSlotCount,
            nCell => OnClickInventorySlot(nCell < listSlot.Count ? listSlot[nCell] : null, nCell));
        Get<Node>("ImageBack/TextNoItem").Active = listSlot.Count == 0 && !bPlaces;
        GetLabel("ImageBack/TextNoItem/Text").Text = Text(mode.IsPicky ? "A02_TXT_NONE" : "A02_TXT_EMPTY");
        GetLabel("ImageBack/BotFrame/TextInventoryCount").Text = Text(
            "INPUT_SLASH",
            MyHero.InventorySlotList.Count,
            MyHero.InventorySlotCount
        );
        foreach (var strButton in (ReadOnlySpan<string>)["ButtonCompose", "ButtonDisassemble", "ButtonShop"])
            UI.DisplayButtonInteractable(Get<Button>("ImageBack/BotFrame/" + strButton), m_work == null);
        Get<Node>("ImageBack/BotFrame").Active = !IsAtWarehouse;
        Get<Node>("ImageBack/BotDeposit").Active = IsAtWarehouse;
        DrawDepositButtons();
    }

    bool IsInTab(CsInventorySlot slot) => m_enInventoryCategoryNow switch
    {
        EnInventoryTab.Gear => slot.EnType != EnInventoryObjectType.Item,
        EnInventoryTab.Item => slot.EnType == EnInventoryObjectType.Item,
        _ => true,
    };

    void OnClickInventorySlot(CsInventorySlot? slot, int nCell)
    {
        if (slot == null && nCell >= FirstPlaceForSale)
            OfferPlaces(nCell - FirstPlaceForSale + 1);
        // The mode may have changed since the slots were drawn.
        else if (slot != null && MyHero.GetSame(slot) != null && Mode is var mode && mode.Fits(slot))
            mode.Press(slot);
    }

    // Slots: some unlock with the hero's level, the last ones are for sale

    static int FirstPlaceForSale => MyHero.PaidInventorySlotCount + (Data.JobLevelMasterList.LastOrDefault()?.InventorySlotAccCount ?? 0);

    static string? WhyClosed(int nCell) =>
        nCell < MyHero.InventorySlotCount ? null
        : nCell >= FirstPlaceForSale ? ""
        : Text(
            "INPUT_TXT_LEVEL",
            Data.JobLevelMasterList.Find(level => level.InventorySlotAccCount > nCell - MyHero.PaidInventorySlotCount)!.Level
        );

    void OfferPlaces(int nPlaces)
    {
        var nDia = Enumerable
            .Range(MyHero.PaidInventorySlotCount + 1, nPlaces)
            .Sum(nPlace => Data.GetInventorySlotExtendRecipe(nPlace)?.Dia ?? 0);
        if (CsPopupInventoryExtend.Ask(this, nPlaces, nDia, CsCommandEventManager.Instance.SendInventorySlotExtend, () => Offer(0)))
            Offer(nPlaces);
    }

    void Offer(int nPlaces)
    {
        m_nExtendSlotCount = nPlaces;
        Redraw();
    }

    /// <summary>The hero leaves to fish or to hunt if the player has used bait or a notice here. He takes his next bait by himself.</summary>
    [Hears("EventFishingBaitUse", "EventBountyHunterQuestScrollUse")]
    void OnCalledAway()
    {
        if (Scenes.FindAll<CsPopupItemInfo>().Exists(details => details.CallsAway))
            Hub.OnEventCloseAllPopup();
    }
}
