/*
 * Runs a buying and a selling tab over the same window. While the sell tab is on, IsTaking makes
 * CsInventory pass slot clicks here, where they fill m_chosen; on the buy tab a click in the bag
 * has its usual effect. Draw shows the product list or the chosen slots with their total worth.
 * Buying goes through CsPopupCalculator, selling through OnClickSimpleShopSell.
 */
namespace Mrvn;

/// <summary>The small shop beside the bag: sells a few items for gold and buys what the hero doesn't need.</summary>
public class CsInventoryShop : BagWork
{
    const string c_strBuy = "ImageBackground/Buy", c_strSell = "ImageBackground/Sell";

    Template m_goShopItem;
    /// <summary>
    /// Decides the mode of both window and bag, so InitializeUI must assign it before IsTaking or
    /// Draw reads it.
    /// </summary>
    Toggle m_toggleSell;

    readonly ChosenSlots m_chosen = new(10);

    protected override void InitializeUI()
    {
        m_toggleSell = Get<Toggle>("ImageBackground/ToggleList/ToggleSell");
        PrepareTab(Get<Toggle>("ImageBackground/ToggleList/ToggleBuy"), "A02_BTN_00010", true);
        PrepareTab(m_toggleSell, "A02_BTN_00011", false);
        GetLabel(c_strSell + "/ImageGetGold/TextGold").Text = Text("A02_TXT_00007");
        Bind(c_strSell + "/Button", "A02_BTN_00014", OnClickSimpleShopSell);
        Bind("ImageBackground/BotFrame/ButtonPopupClose", "A02_BTN_00013", Close);
    }

    void PrepareTab(Toggle toggle, string strKey, bool bFirst)
    {
        GetLabel(toggle.Node, "Label").Text = Text(strKey);
        // Set silently, so that choosing the first tab neither plays a sound nor redraws.
        toggle.SetSilently(bFirst);
        toggle.Changed.Set(OnValueChangedSimpleShopTab);
    }

    void OnValueChangedSimpleShopTab(bool bOn)
    {
        // Both toggles share this handler. Ignoring the one that goes off keeps a switch from
        // being handled twice.
        if (!bOn)
            return;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        // Slots chosen for sale don't survive a change of tab.
        m_chosen.Clear();
        DrawBoth();
    }

    public override bool IsTaking => m_toggleSell.On;

    /// <summary>
    /// Main gear and mount gear fall under the default. A type newly added to the enum would be
    /// accepted here too, but WorthOf would price it at 0.
    /// </summary>
    public override bool Fits(CsInventorySlot slot) => slot.EnType switch
    {
        EnInventoryObjectType.Item => slot.InventoryObjectItem!.Item!.Saleable,
        EnInventoryObjectType.SubGear => false,
        _ => true,
    };

    public override bool IsChosen(CsInventorySlot slot) => m_chosen.Contains(slot);
    protected override void Choose(CsInventorySlot slot) => Add(m_chosen, slot, "A02_TXT_02001");

    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        Get<Node>(c_strBuy).Active = !m_toggleSell.On;
        Get<Node>(c_strSell).Active = m_toggleSell.On;
        Rows.Fill(Get<Node>(c_strBuy + "/Scroll View/Viewport/Content"), m_goShopItem, Data.SimpleShopProductList, DrawProduct);
        DrawChosen(Get<Node>(c_strSell + "/SellItemList"), m_chosen);
        var lGold = m_chosen.Things.Sum(WorthOf);
        GetLabel(c_strSell + "/ImageGetGold/TextValue").Text = lGold.ToString("#,##0");
        // Goes by the worth, not the number of slots: a selection worth 0 can't be sold.
        UI.DisplayButtonInteractable(Get<Button>(c_strSell + "/Button"), lGold > 0);
    }

    void DrawProduct(Node row, CsSimpleShopProduct product)
    {
        UI.DisplayItem(row.Get("ItemSlot"), product.Item, product.ItemOwned, 0);
        GetLabel(row, "TextItemName").Text = product.Item.Name;
        GetLabel(row, "TextPrice").Text = product.SaleGold.ToString("#,##0");
        GetLabel(row, "Button/Text").Text = Text("A02_BTN_00012");
        // Bound anew at each draw, so the button buys the product its row shows now.
        Bind(row.Get<Button>("Button"), () => CsPopupCalculator.Buy(this, product));
    }

    /// <summary>
    /// Items are priced by the whole stack: 20 pieces at 50 gold are worth 1,000. The cast keeps
    /// that product from overflowing an int.
    /// </summary>
    static long WorthOf(CsInventorySlot slot) => slot.EnType switch
    {
        EnInventoryObjectType.MainGear => slot.InventoryObjectMainGear!.HeroMainGear!.MainGear.SaleGold,
        EnInventoryObjectType.MountGear => slot.InventoryObjectMountGear!.HeroMountGear!.MountGear.SaleGold,
        EnInventoryObjectType.Item => (long)slot.InventoryObjectItem!.Item!.SaleGold * slot.InventoryObjectItem.Count,
        _ => 0,
    };

    void OnClickSimpleShopSell()
    {
        // Only slot indexes are sent, without a count, in line with WorthOf pricing whole stacks.
        // If nothing is chosen or the request isn't sent, the selection stays for another try.
        if (m_chosen.Things is not { Length: > 0 } aSlot
            || !CsCommandEventManager.Instance.SendSimpleShopSell([.. aSlot.Select(slot => slot.Index)]))
            return;
        m_chosen.Clear();
        DrawBoth();
    }
}
