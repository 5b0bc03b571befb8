namespace Mrvn;

/// <summary>
/// Base class of the two store pages. During a purchase the page can only be closed. When it is opened again, the player can buy other
/// things, even if the store is still busy.
/// </summary>
public abstract class StorePopup : Popup
{
    protected static CsCashManager Store => CsCashManager.Instance;

    protected override object[] Sources => [Hub, Store];

    protected override void Created()
    {
        base.Created();
        Store.OnEventDisableDimImage();
    }

    void OnEventCashProductPurchaseComplete() => Tell(EnPurchaseState.Complete);
    void OnEventCashProductPurchaseCancel() => Tell(EnPurchaseState.Cancel);
    void OnEventCashProductPurchaseFail() => Tell(EnPurchaseState.Fail);

    static void Tell(EnPurchaseState enPurchaseState) => Hub.OnEventAlert(Text(CsCashManager.OutcomeKeyOf(enPurchaseState)));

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
}
