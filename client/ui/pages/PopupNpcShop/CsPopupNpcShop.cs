/*
 * Sells an NPC's goods in exchange for items, one category at a time. DisplayPopupNpcShop finds
 * the shop, selects its first category and draws; Choose changes the category and draws again.
 * Draw also follows purchases and bag changes, which renews the amount owned, the remaining counts
 * and the locks. A click on a product passes through a purchase check, a confirmation and a price
 * check before the request is sent.
 */
namespace Mrvn;

/// <summary>An NPC's shop. Each category is paid for with a different kind of item.</summary>
public class CsPopupNpcShop : Popup
{
    Template m_goToggleCategory;
    Template m_goButtonSaleItem;

    /// <summary>
    /// Shelf and Draw read this together with the category id, so both must be set before the first
    /// drawing.
    /// </summary>
    CsNpcShop m_csNpcShop;
    int m_nSelectShopCategoryId;

    public void DisplayPopupNpcShop(int nNpcId)
    {
        // The pattern fails for an NPC without a shop and for a shop without categories. Both
        // close the popup, since Shelf needs an existing category.
        if (Data.GetNpcShopByNpcId(nNpcId) is not { NpcShopCategoryList: [var first, ..] } shop)
        {
            Close();
            return;
        }
        (m_csNpcShop, m_nSelectShopCategoryId) = (shop, first.CategoryId);
        GetLabel("ImageBackground/TextPopupName").Text = shop.Name;
        Redraw();
    }

    CsNpcShopCategory Shelf => m_csNpcShop.GetNpcShopCategory(m_nSelectShopCategoryId)!;

    [Hears("EventNpcShopProductBuy", "EventBagChanged")]
    protected override void Draw()
    {
        var (shelf, goods) = (Shelf, Cost.Of(Shelf.RequiredItem));
        Rows.Fill(
            Get<Node>("ImageBackground/ShopCategoryList"),
            m_goToggleCategory,
            m_csNpcShop.NpcShopCategoryList,
            (row, category) => GetLabel(row, "Text").Text = category.Name,
            shelf,
            Choose
        );
        UI.SetImage(Get<Node>("ImageBackground/ImageGoodsback/Image"), goods.Icon);
        GetLabel("ImageBackground/ImageGoodsback/Text").Text = goods.Have.ToString("#,##0");
        Rows.Fill(Get<Node>("ImageBackground/Scroll View/Viewport/Content"), m_goButtonSaleItem, shelf.NpcShopProductList, DrawProduct);
    }

    void Choose(CsNpcShopCategory category)
    {
        m_nSelectShopCategoryId = category.CategoryId;
        Redraw();
    }

    void DrawProduct(Node card, CsNpcShopProduct product)
    {
        var price = Cost.Of(Shelf.RequiredItem, product.RequiredItemCount);
        // A limit of 0 means unlimited: the counter is hidden and the product can't sell out. With
        // a limit of 5, 3 bought leave 2, while 6 bought give -1, which is shown as 0 and locks
        // the card.
        var nLeft = product.LimitCount - (MyHero.GetHeroNpcShopProduct(product.ProductId)?.BuyCount ?? 0);
        var bSoldOut = product.LimitCount > 0 && nLeft <= 0;
        UI.DisplayItem(card.Get("ItemSlot"), product.Item, product.ItemOwned, 0);
        GetLabel(card, "TextItemName").Text = product.Item.Name;
        UI.SetImage(card.Get("ImageGoods"), price.Icon);
        GetLabel(card, "TextPrice").Text = price.Need.ToString("#,##0");
        GetLabel(card, "TextCount").Text = Text("INPUT_SLASH", Math.Max(0, nLeft), product.LimitCount);
        card.Get("TextCount").Active = product.LimitCount > 0;
        GetLabel(card, "ImageLock/Text").Text = Text("A96_TXT_00001");
        card.Get("ImageLock").Active = bSoldOut;
        card.Get<Button>().Interactable = !bSoldOut;
        Bind(card.Get<Button>(), () => OnClickSaleItem(product, price));
    }

    static void OnClickSaleItem(CsNpcShopProduct product, Cost price)
    {
        // A text is the reason for refusing; null leads on to the confirmation.
        if (ItemUse.WhyNotBuy(product.Item) is { } strWhyNot)
            Hub.OnEventToastMessage(EnToastType.Normal, strWhyNot);
        else
            Hub.OnEventConfirm(
                Text("A96_TXT_00002", product.Item.Name),
                Text("PUBLIC_BTN_YES"),
                () => OnClickNpcShopProductBuy(product, price),
                Text("PUBLIC_BTN_NO"),
                null,
                true
            );
    }

    static void OnClickNpcShopProductBuy(CsNpcShopProduct product, Cost price)
    {
        // The price is tested only after the confirmation, so a player who lacks the items sees
        // the question first and then a toast naming the item needed.
        if (price.IsCovered)
            CsCommandEventManager.Instance.SendNpcShopProductBuy(product.ProductId);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A96_TXT_00003", price.Item!.Name));
    }
}
