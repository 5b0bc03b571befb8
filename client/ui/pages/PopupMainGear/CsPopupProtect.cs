namespace Mrvn;

/// <summary>
/// Warns before an enchantment that may cost a level, and leads to the shop for what prevents this. The player can choose not to be asked
/// again.
/// </summary>
public class CsPopupProtect : Popup
{
    CsItem m_csItemProtection;
    Action m_enchant;

    static string Key => MyHero.HeroId.ToString();

    /// <summary>The player has chosen not to be asked again.</summary>
    public static bool IsAnswered => Settings.Has(Key);

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextDescription").Text = Text("A06_TXT_00004");
        GetLabel("ImageBackground/OptionSetting/Label").Text = Text("A06_TXT_00005");
        GetLabel("ImageBackground/ButtonClose/Text").Text = Text("PUBLIC_BTN_NO");
        Bind("ImageBackground/ButtonBuy", "A06_BTN_00004", CsPopupDiaShop.Open);
        Bind("ImageBackground/ButtonForcedEnchant", "A06_BTN_00003", Answer);
        Get<Button>("ImageBackground/ButtonForcedEnchant").Careful = true; // Enter may still be meant for the next enchantment
    }

    public void Ask(CsItem csItemProtection, Action enchant) => (m_csItemProtection, m_enchant) = (csItemProtection, enchant);

    protected override void Draw()
    {
        var product = Data.DiaShopProductList.Find(product => product.Item == m_csItemProtection);
        Get<Node>("ImageBackground/TextBuyProtect").Active = Get<Node>("ImageBackground/ButtonBuy").Active = product != null;
        GetLabel("ImageBackground/TextBuyProtect").Text = Text("A06_TXT_01003", product?.Price, m_csItemProtection.Name);
    }

    void Answer()
    {
        if (CsCommandEventManager.Instance.WaitResponse)
            return; // it would be dropped
        if (Get<Toggle>("ImageBackground/OptionSetting").On)
            Settings.Set(Key, "SavePopupProtect");
        Close();
        m_enchant();
    }
}
