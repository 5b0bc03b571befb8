/*
 * Shows the gem packs as cards and keeps the purchase question as a panel on the same page. The
 * field m_csCashProduct decides whether the panel is visible: Ask sets it and redraws, and
 * DrawGoods shows or hides the panel to match. A card's button sets the product, while cancelling,
 * closing and buying all set it back to null.
 */
namespace Mrvn;

/// <summary>Sells gems for play coins, with a confirmation before each purchase. The first card leads to the small packs.</summary>
public class CsPopupCharging : StorePopup
{
    const int c_nGems = 1;
    const string c_strConfirm = "ImageBackground/PopupConfirm", c_strFrame = c_strConfirm + "/ImageBackground/";

    /// <summary>The product to confirm.</summary>
    CsCashProduct? m_csCashProduct;

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextTitle").Text = Text("A125_TXT_00007");
        GetLabel("ImageBackground/TextDescription").Text = Text("A125_TXT_00012");
        GetLabel(c_strFrame + "TextTitle").Text = Text("A125_NAME_00002");
        GetLabel(c_strFrame + "TextPrice").Text = Text("A125_TXT_00013");
        GetLabel(c_strFrame + "TextAcquisition").Text = Text("A125_TXT_00014");
        GetLabel(c_strFrame + "ButtonCancel/TextCancel").Text = Text("A125_BTN_00015");
        GetLabel(c_strFrame + "ButtonBuy/TextBuy").Text = Text("A125_BTN_00016");
        Bind(Get<Button>(c_strFrame + "ButtonCancel"), () => Ask(null));
        Bind(Get<Button>(c_strFrame + "ButtonBuy"), OnClickButtonBuyPopupConfirm);
        // Leaving the question by the escape key also has to go through Ask, since a panel that
        // was merely hidden would come back at the next redraw.
        EscapeKey.Closes(Get<Node>(c_strConfirm), () => Ask(null));
    }

    protected override void Created()
    {
        base.Created();
        // This close button only closes the confirmation.
        Bind(Get<Button>(c_strFrame + "ButtonClose"), () => Ask(null));
    }

    /// <summary>
    /// The null put before the products stands for the card of the small packs; DrawPack tests for
    /// it in each part of the card.
    /// </summary>
    protected override void DrawGoods()
    {
        Rows.Fill(Get<Node>("ImageBackground/Scroll View/Viewport/Content"), UI.LoadAsset<Template>("GUI/PopupCharging/ChargingItem")!,
            Data.CashProductList.Where(product => product.Type == c_nGems).Prepend<CsCashProduct?>(null), DrawPack);
        Get<Node>(c_strConfirm).Active = m_csCashProduct != null;
        if (m_csCashProduct != null)
            DrawQuestion(m_csCashProduct);
    }

    void DrawPack(Node card, CsCashProduct? product)
    {
        var bFirst = product != null && Store.IsFirstPurchase(product.ProductId);
        card.Get("TextFirstBuy").Active = card.Get("ImageIconFirstBuy").Active = bFirst;
        GetLabel(card, "TextFirstBuy").Text = Text("A125_TXT_00023");
        if (product == null)
            UI.SetImage(card.Get("ImageItem"), "GUI/PopupCharging/ico_diamond_1");
        else
            DrawPicture(card.Get("ImageItem"), product);
        // The product's name is a format string that takes the number of gems, so it must not be
        // shown as it is.
        GetLabel(card, "TextValueDia").Text =
            product == null ? Text("A125_TXT_00008") : string.Format(product.Name, product.UnOwnDia.ToString("#,##0"));
        GetLabel(card, "ButtonCharging/TextValue").Text = product == null ? Text("A125_BTN_00011") : PriceOf(product);
        Bind(card.Get<Button>("ButtonCharging"), product == null ? OnClickButtonSmallCharging : () => Ask(product));
    }

    void DrawQuestion(CsCashProduct product)
    {
        DrawPicture(Get<Node>(c_strFrame + "ImageIcon"), product);
        GetLabel(c_strFrame + "TextValuePrice").Text = PriceOf(product);
        // The bonus counts only for the first purchase of this product: 500 gems with a bonus of
        // 500 show 1,000 at first and 500 from then on.
        var nDia = product.UnOwnDia + (Store.IsFirstPurchase(product.ProductId) ? product.FirstPurchaseBonusUnOwnDia : 0);
        GetLabel(c_strFrame + "ImageFrameAcquiredDia/TextDia").Text = nDia.ToString("#,##0");
    }

    void Ask(CsCashProduct? product)
    {
        m_csCashProduct = product;
        Redraw();
    }

    void OnClickButtonBuyPopupConfirm()
    {
        // Buy has to come first, because Ask(null) clears the product it needs. The field is not
        // null here, as the button sits in the panel that shows only with a product.
        Buy(m_csCashProduct!);
        Ask(null);
    }

    static void OnClickButtonSmallCharging()
    {
        Hub.OnEventCloseAllPopup();
        Hub.OnEventOpenPopupSmallAmountCharging();
    }
}
