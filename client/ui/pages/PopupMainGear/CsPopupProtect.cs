namespace Mrvn;

/// <summary>Asks before an enchantment that may cost a level, and offers what prevents it. The answer can hold for good.</summary>
public class CsPopupProtect : Popup
{
    CsDiaShopProduct? m_csProduct;
    Action m_protect;

    static string Key => MyHero.HeroId.ToString();

    /// <summary>The player doesn't want to be asked again.</summary>
    public static bool IsAnswered => Settings.Has(Key);

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextDescription").Text = Text("A06_TXT_00004");
        GetLabel("ImageBackground/OptionSetting/Label").Text = Text("A06_TXT_00005");
        GetLabel("ImageBackground/ButtonClose/Text").Text = Text("PUBLIC_BTN_NO");
        Bind("ImageBackground/ButtonBuy", "A06_BTN_00004", () => CsCommandEventManager.Instance.SendDiaShopProductBuy(m_csProduct!.ProductId, 1));
    }

    public void Ask(CsItem csItemProtection, Action enchant, Action protect)
    {
        m_csProduct = Data.DiaShopProductList.Find(product => product.Item == csItemProtection);
        m_protect = protect;
        Bind("ImageBackground/ButtonForcedEnchant", "A06_BTN_00003", () => Answer(enchant));
    }

    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        var buy = Get<Button>("ImageBackground/ButtonBuy");
        buy.Node.Active = m_csProduct != null;
        if (m_csProduct != null)
            Cost.Gems(m_csProduct.Price).Draw(buy);
    }

    void Answer(Action enchant)
    {
        if (Get<Toggle>("ImageBackground/OptionSetting").On)
            Settings.Set(Key, "SavePopupProtect");
        Close();
        enchant();
    }

    void OnEventDiaShopProductBuy()
    {
        Close();
        m_protect();
    }
}
