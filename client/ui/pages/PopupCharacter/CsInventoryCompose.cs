/*
 * Lets the player pick one material slot in the bag and combines its items into the result of
 * their recipe. CsInventory asks Fits which slots to show. Choose remembers the clicked slot, and
 * Material turns it into a Stock again at each read, so drawing, IsChosen and the buttons go by
 * what the bag holds at that moment. Both combine buttons end in Compose, which checks the gold
 * before it sends the request, and EventBagChanged then draws the new state.
 */
namespace Mrvn;

/// <summary>
/// Combines several items into a better one, once or as often as the material lasts. Bound and unbound material may be mixed, but only for
/// a single combination.
/// </summary>
public class CsInventoryCompose : BagWork
{
    const string c_strArrow = "Background/ImageArrow";

    /// <summary>The arrow's position, below the middle of the materials.</summary>
    const float c_flArrowOfOne = 47, c_flArrowOfTwo = 95;

    /// <summary>
    /// The slot as it was when clicked. It is not cleared when the material runs out, so read it
    /// through Material, which is null in that case.
    /// </summary>
    CsInventorySlot? m_csMaterial;

    protected override void InitializeUI()
    {
        GetLabel("Background/TextDisplayName").Text = Text("A02_NAME_00001");
        GetLabel("Background/ComposeGold/TextCompose").Text = Text("A02_TXT_00001");
        GetLabel("Background/AllComposeGold/TextCompose").Text = Text("A02_TXT_00002");
        Bind("Background/ButtonCompose", "A02_BTN_00004", () => Compose(_ => 1, CsCommandEventManager.Instance.SendItemCompose));
        Bind("Background/ButtonAllCompose", "A02_BTN_00005", () =>
            Compose(material => material.Count, CsCommandEventManager.Instance.SendItemComposeTotally)
        );
        Bind("Background/BotFrame/ButtonPopupClose", "A02_BTN_00006", Close);
    }

    /// <summary>The selected material as it is in the bag now, and how often it can be combined.</summary>
    sealed record Stock(CsItem Item, bool Owned, CsItemCompositionRecipe Recipe)
    {
        public int Same => MyHero.GetItemCount(Item.ItemId, Owned);
        public int Other => MyHero.GetItemCount(Item.ItemId, !Owned);
        /// <summary>
        /// With a recipe that needs 4, 9 of the chosen kind give a Count of 9 / 4 = 2. With 3 of
        /// the chosen kind and 9 of the other the stock is mixed: 12 / 4 = 3, but Count is held at
        /// 1. With 1 and 2 it is 0.
        /// </summary>
        public bool IsMixed => Same < Recipe.MaterialItemCount;

        /// <summary>How many items can be made.</summary>
        public int Count => IsMixed ? (Same + Other) / Recipe.MaterialItemCount > 0 ? 1 : 0 : Same / Recipe.MaterialItemCount;
    }

    /// <summary>
    /// Needs a slot with an item that has a recipe. The ! operators check nothing, and a missing
    /// recipe fails as soon as Count is read.
    /// </summary>
    static Stock StockOf(CsInventorySlot slot) =>
        new(
            slot.InventoryObjectItem!.Item!,
            slot.InventoryObjectItem.Owned,
            Data.GetItemCompositionRecipe(slot.InventoryObjectItem.Item!.ItemId)!
        );

    Stock? Material =>
        m_csMaterial != null && MyHero.GetSame(m_csMaterial) is { } slot && StockOf(slot) is { Count: > 0 } stock ? stock : null;

    public override bool Fits(CsInventorySlot slot) =>
        slot.EnType == EnInventoryObjectType.Item && slot.InventoryObjectItem!.Item!.IsComposable;
    public override bool IsChosen(CsInventorySlot slot) => Material != null && m_csMaterial!.Index == slot.Index;

    protected override void Choose(CsInventorySlot slot)
    {
        // A slot that can't make even one item leaves the earlier choice in place.
        if (StockOf(slot).Count > 0)
            m_csMaterial = slot;
        else
            Hub.OnEventToastMessage(EnToastType.Error, Text("A02_TXT_02003"));
    }

    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        var material = Material;
        // Also true without material, so the empty window shows the owned frame alone.
        var bOwned = material is not { Owned: false };
        DrawMaterial("ImageMaterialOwned", material, true, material == null || bOwned || material.IsMixed);
        DrawMaterial("ImageMaterialUnOwned", material, false, material != null && (!bOwned || material.IsMixed));
        // The result counts as owned if the stock is mixed, even when the chosen slot itself is
        // unowned.
        DrawSlot(
            Get<Node>("Background/ImageResult/ItemSlot"),
            material?.Recipe.Item,
            material is { IsMixed: true } || bOwned,
            material?.Count ?? 0
        );
        GetLabel("Background/TextMaterialName").Text = material?.Item.Name ?? "";
        GetLabel("Background/TextResultItemName").Text = material?.Recipe.Item.Name ?? "";
        DrawPrice("ComposeGold", material, 1);
        DrawPrice("AllComposeGold", material, material?.Count ?? 0);
        var arrow = Get<Node>(c_strArrow).Rect;
        arrow.Position = arrow.Position with { X = material is { IsMixed: true } ? c_flArrowOfTwo : c_flArrowOfOne };
        UI.DisplayButtonInteractable(Get<Button>("Background/ButtonCompose"), material != null);
        // The pattern fails for null too, so the button is off both without material and with a
        // mixed stock.
        UI.DisplayButtonInteractable(Get<Button>("Background/ButtonAllCompose"), material is { IsMixed: false });
    }

    void DrawMaterial(string strFrame, Stock? material, bool bOwned, bool bShow)
    {
        var frame = Get<Node>("Background/MaterialList/" + strFrame);
        frame.Active = bShow;
        DrawSlot(
            frame.Get("ItemSlot"),
            material?.Item,
            bOwned,
            material == null ? 0
                : material.Owned == bOwned ? material.Same
                : material.Other
        );
    }

    static void DrawSlot(Node slot, CsItem? csItem, bool bOwned, int nCount)
    {
        slot.Active = csItem != null;
        if (csItem != null)
            UI.DisplayItem(slot, csItem, bOwned, nCount);
    }

    /// <summary>
    /// The cast widens the count before the multiplication, so a large total can't overflow an int.
    /// Without material the price is 0.
    /// </summary>
    void DrawPrice(string strRow, Stock? material, int nCount) =>
        GetLabel($"Background/{strRow}/TextGold").Text = ((long)nCount * (material?.Recipe.Gold ?? 0)).ToString("#,##0");

    /// <summary>
    /// countOf decides only how much gold must be there; the request carries the item and its Owned
    /// flag, but no number.
    /// </summary>
    void Compose(Func<Stock, int> countOf, Action<int, bool> send)
    {
        if (Material is not { } material)
            return;
        if (Cost.Gold(material.Recipe.Gold).Times(countOf(material)).IsCovered)
            send(material.Item.ItemId, material.Owned);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A02_TXT_02007"));
    }
}
