namespace Mrvn;

/// <summary>A bonus of a weapon or armour, shown in the colour of its grade.</summary>
readonly record struct GearBonus(CsAttr Attr, int Value, CsMainGearOptionAttrGrade Grade)
{
    static CsUIData UI => CsUIData.Instance;

    public static IEnumerable<GearBonus> Of(CsHeroMainGear gear) =>
        gear.OptionAttrList.Select(attr => new GearBonus(attr.Attr, attr.Value, attr.MainGearOptionAttrGrade));

    /// <summary>The bonuses offered by a refinement.</summary>
    public static IEnumerable<GearBonus> Of(CsHeroMainGearRefinement refinement) =>
        refinement.HeroMainGearRefinementAttrList.Select(attr => new GearBonus(attr.Attr, attr.Value, attr.Grade));

    public static void Draw(Node list, IEnumerable<GearBonus> bonuses) => Rows.Fill(list, bonuses, (row, bonus) =>
    {
        row.Get<Label>("TextName").Text = bonus.Colored(bonus.Attr?.Name ?? "");
        row.Get<Label>("TextValue").Text = bonus.Colored(bonus.Value.ToString("#,##0"));
    });

    string Colored(string strText) => $"<color={Grade?.ColorCode ?? "FFFFFF"}>{strText}</color>";

    /// <summary>Shows an up or down arrow for a better or worse value, or none if they are equal.</summary>
    public static void DrawArrow(Node arrow, long lDifference)
    {
        arrow.Active = lDifference != 0;
        UI.SetImage(arrow, lDifference > 0 ? "GUI/Common/ico_up" : "GUI/Common/ico_down");
        arrow.Get<Image>().Color = lDifference > 0 ? UI.ColorGreen : UI.ColorRed;
    }

    /// <summary>Shows the offered bonuses, and whether they are worth more than the current ones.</summary>
    public static void Draw(Node area, CsHeroMainGear gear, CsHeroMainGearRefinement refinement)
    {
        Draw(area.Get("ChangeAttrList"), Of(refinement));
        area.Get<Label>("TextBattlePower").Text = CsConfiguration.Instance.GetString("A07_TXT_00002");
        area.Get<Label>("TextBattlePowerValue").Text = refinement.OptionAttributesBattlePower.ToString("#,##0");
        DrawArrow(area.Get("ImageArrow"), refinement.OptionAttributesBattlePower - gear.OptionAttributesBattlePower);
    }
}
