namespace Mrvn;

/// <summary>Lists the hero's other gear of the same kind, to transfer enchantment or bonuses from.</summary>
public class CsPopupSelectTransitMainGear : Popup
{
    Template m_goTransitMainGear;
    CsHeroMainGear m_gear;
    Action<CsHeroMainGear> m_choose;

    /// <summary>Pieces of the same kind, except those from which nothing could be transferred.</summary>
    public static IEnumerable<CsHeroMainGear> MaterialsFor(CsHeroMainGear target) => MyHero.HeroMainGearList.Where(gear => gear != target
        && gear.MainGear.MainGearType.MainGearCategory == target.MainGear.MainGearType.MainGearCategory
        && (gear.EnchantLevel != target.EnchantLevel || IsAlike(gear, target)));

    static bool IsAlike(CsHeroMainGear gear, CsHeroMainGear target) => gear.OptionAttrList.Count == target.OptionAttrList.Count;

    protected override void InitializeUI() => GetLabel("ImageBackground/TextPopupName").Text = Text("A08_NAME_00001");

    public void Show(CsHeroMainGear target, Action<CsHeroMainGear> choose) => (m_gear, m_choose) = (target, choose);

    [Hears("EventBagChanged")]
    protected override void Draw() =>
        Rows.Fill(Get<Node>("ImageBackground/Scroll View/Viewport/Content"), m_goTransitMainGear, MaterialsFor(m_gear), DrawMaterial);

    void DrawMaterial(Node row, CsHeroMainGear gear)
    {
        UI.DisplayItemSlot(row.Get("ItemSlot"), gear);
        GetLabel(row, "TextGearName").Text = gear.MainGear.Name;
        UI.UpdateEnchantLevelIcon(row.Get("EnchantLevel"), gear.EnchantLevel);
        GetLabel(row, "TextDiscordAttr").Text = Text("A08_TXT_00005");
        row.Get("TextDiscordAttr").Active = !IsAlike(gear, m_gear);
        DrawOptionBattlePower(row.Get("OptionBattlePower"), gear);
        GetLabel(row, "ButtonSelectGear/Text").Text = Text("A08_BTN_00002");
        Bind(row.Get<Button>("ButtonSelectGear"), () =>
        {
            Close();
            m_choose(gear);
        });
    }

    /// <summary>How much stronger or weaker the chosen piece would become with these bonuses, as on the page behind.</summary>
    void DrawOptionBattlePower(Node area, CsHeroMainGear gear)
    {
        var lDifference = gear.OptionAttributesBattlePower - m_gear.OptionAttributesBattlePower;
        area.Active = IsAlike(gear, m_gear);
        GetLabel(area, "TextBattlePower").Text = Text("A08_TXT_00002");
        GetLabel(area, "TextBattlePowerValue").Text = Math.Abs(lDifference).ToString("#,##0");
        GearBonus.DrawArrow(area.Get("Image"), lDifference);
    }
}
