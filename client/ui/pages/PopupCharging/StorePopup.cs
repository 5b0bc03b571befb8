namespace Mrvn;

/// <summary>Base class of the two store pages. During a purchase nothing else can be clicked.</summary>
public abstract class StorePopup : Popup
{
    protected static CsCashManager Store => CsCashManager.Instance;

    protected override object[] Sources => [Hub, Store];

    [Hears("EventDisableDimImage")]
    protected override void Draw()
    {
        Get<Node>("ImageDim").Active = Store.IsPurchasing;
        DrawGoods();
    }

    protected abstract void DrawGoods();

    /// <summary>The price in this store, or "" if it has none.</summary>
    protected static string PriceOf(CsCashProduct product) =>
        product.InAppProduct?.GetInAppProductPrice() is { } price ? $"{price.DisplayPrice} {price.CurrencyCode}" : "";

    protected static void DrawPicture(Node image, CsCashProduct product) => UI.SetImage(image, "GUI/PopupCharging/" + product.ImageName);

    protected void Buy(CsCashProduct product)
    {
        Store.SendCashProductPurchaseStart(product.ProductId);
        Redraw();
    }

    void OnEventCashProductPurchaseComplete() => Hub.OnEventAlert(Text("A125_TXT_00019"));
    void OnEventCashProductPurchaseCancel() => Hub.OnEventAlert(Text("A125_TXT_00020"));
    void OnEventCashProductPurchaseFail() => Hub.OnEventAlert(Text("A125_TXT_00021"));
}
