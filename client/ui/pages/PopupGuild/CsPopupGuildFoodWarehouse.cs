/*
 * Asks the server for the store's level and experience when the popup is set up, and keeps the
 * pair in two fields as the answers come in. Draw turns the pair into a progress bar over the
 * levels reached so far and decides whether the collect button can be pressed. It also lists the
 * hero's stacks of the accepted item type, each with a button that stores it. A press only sends a
 * request; the fields change when an answer reaches one of the OnEvent methods.
 */
namespace Mrvn;

/// <summary>The guild's food store: every member contributes, and when it is full an officer distributes the contents.</summary>
public class CsPopupGuildFoodWarehouse : Popup
{
    Template m_goGuildFoodWarehouseItem; // set by the template

    /// <summary>As last reported by the server; 0 before that.</summary>
    int m_nFoodWarehouseLevel;
    int m_nFoodWarehouseExp;

    static CsGuildManager Manager => CsGuildManager.Instance;
    static CsGuildFoodWarehouse Pantry => Data.GuildFoodWarehouse!;
    /// <summary>
    /// With a limit of 5 and 3 deliveries made today, 2 are left. DrawMaterial switches its buttons
    /// off once this is no longer above 0.
    /// </summary>
    static int DeliveriesLeft => Pantry.LimitCount - Manager.DailyGuildFoodWarehouseStockCount;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextPopupName").Text = Text("A65_TXT_00007");
        GetLabel("ImageBackground/TextNoMaterial").Text = Text("A65_TXT_00006");
        BindSilently(Get<Button>("ImageBackground/ButtonCollect"), "A65_TXT_00002", Manager.SendGuildFoodWarehouseCollect);
        Manager.SendGuildFoodWarehouseInfo();
    }

    /// <summary>A button without a click sound: the player sees what he has stored.</summary>
    static void BindSilently(Button button, string strTextKey, Action action)
    {
        GetLabel(button.Node, "Text").Text = Text(strTextKey);
        button.Clicked.Set(action);
    }

    /// <summary>
    /// Both values are replaced together, because the experience counts from the start of the
    /// current level and means nothing with another level.
    /// </summary>
    void OnEventGuildFoodWarehouseInfo(int nLevel, int nExp) => (m_nFoodWarehouseLevel, m_nFoodWarehouseExp) = (nLevel, nExp);
    /// <summary>
    /// The answer to a delivery already carries the new level and experience, so no further request
    /// is needed.
    /// </summary>
    void OnEventGuildFoodWarehouseStock(bool bLevelUp, long lAcquiredExp, int nAdded, int nLevel, int nExp) =>
        OnEventGuildFoodWarehouseInfo(nLevel, nExp);

    /// <summary>
    /// This handler receives no numbers, so it asks for them; they arrive through
    /// OnEventGuildFoodWarehouseInfo.
    /// </summary>
    [Hears("EventGuildFoodWarehouseCollect", "EventGuildFoodWarehouseCollected")]
    void OnSharedOut() => Manager.SendGuildFoodWarehouseInfo();

    [Hears("EventBagChanged", "EventDateChanged")]
    protected override void Draw()
    {
        DrawMaterials();
        var levels = Pantry.GuildFoodWarehouseLevelList;
        // If the level list is empty, the comparison is with null and gives false, so the button
        // stays off.
        UI.DisplayButtonInteractable(
            Get<Button>("ImageBackground/ButtonCollect"),
            m_nFoodWarehouseExp >= levels.LastOrDefault()?.NextLevelUpRequiredExp
        );
        // Level 1 is at index 0. Before the first answer the index is -1, which finds no level, so
        // the name, picture and bar are left alone.
        if (levels.ElementAtOrDefault(m_nFoodWarehouseLevel - 1) is not { } level)
            return;
        GetLabel("ImageBackground/TextGuildFoodWarehouseName").Text = Text("A65_TXT_00001", m_nFoodWarehouseLevel, Manager.GuildName);
        UI.SetImage(Get<Node>("ImageBackground/ImageGuildFoodWarehouse"), "GUI/PopupGuild/frm_guild_warehouse_" + m_nFoodWarehouseLevel);
        // The list must be in level order. With requirements of 100, 200 and 300, level 2 and 50
        // experience, the sum is 300 and the value is 300 - 200 + 50 = 150.
        var nSum = levels.Take(m_nFoodWarehouseLevel).Sum(row => row.NextLevelUpRequiredExp);
        var nValue = nSum - level.NextLevelUpRequiredExp + m_nFoodWarehouseExp;
        var slider = Get<Slider>("ImageBackground/SliderExpGuage");
        (slider.Max, slider.Value) = (nSum, nValue);
        GetLabel(slider.Node, "Text").Text = Text("A65_TXT_00005", nValue, nSum);
    }

    void DrawMaterials()
    {
        GetLabel("ImageBackground/TextDailyCount").Text = Text("A65_TXT_00003", DeliveriesLeft, Pantry.LimitCount);
        var materials = MyHero
            .Stacks.Where(thing => thing.Item.ItemType?.ItemType == Pantry.LevelUpRequiredItemType)
            .OrderBy(thing => thing.Item.ItemId)
            .ToList();
        Rows.Fill(Get<Node>("ImageBackground/ImageBackground/Viewport/Content"), m_goGuildFoodWarehouseItem, materials, DrawMaterial);
        Get<Node>("ImageBackground/TextNoMaterial").Active = materials.Count == 0;
    }

    void DrawMaterial(Node row, CsInventoryObjectItem thing)
    {
        UI.DisplayItem(row.Get("ItemSlot"), thing.Item, thing.Owned, thing.Count, EnItemSlotSize.Medium);
        GetLabel(row, "TextName").Text = thing.Item.Name;
        GetLabel(row, "TextValue").Text = Text("A65_TXT_00008", thing.Item.Value1);
        var button = row.Get<Button>("ButtonStock");
        // The item's id is sent, not the stack, so two stacks of the same item make the same
        // request.
        BindSilently(button, "A65_TXT_00004", () => Manager.SendGuildFoodWarehouseStock(thing.Item.ItemId));
        UI.DisplayButtonInteractable(button, DeliveriesLeft > 0);
    }
}
