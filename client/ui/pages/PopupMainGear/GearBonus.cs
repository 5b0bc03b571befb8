namespace Mrvn;

/// <summary>A bonus of weapon or armour, as the smithy's pages show it: in the colour of its grade.</summary>
readonly record struct GearBonus(CsAttr Attr, int Value, CsMainGearOptionAttrGrade Grade)
{
    static CsUIData UI => CsUIData.Instance;

    public static IEnumerable<GearBonus> Of(CsHeroMainGear gear) => gear.OptionAttrList.Select(attr => new GearBonus(attr.Attr, attr.Value, attr.MainGearOptionAttrGrade));

    /// <summary>What a refinement offers.</summary>
    public static IEnumerable<GearBonus> Of(CsHeroMainGearRefinement refinement) =>
        refinement.HeroMainGearRefinementAttrList.Select(attr => new GearBonus(attr.Attr, attr.Value, attr.Grade));

    public static void Draw(Node list, IEnumerable<GearBonus> bonuses) => Rows.Fill(list, bonuses, (row, bonus) =>
    {
        row.Get<Label>("TextName").Text = bonus.Colored(bonus.Attr.Name);
        row.Get<Label>("TextValue").Text = bonus.Colored(bonus.Value.ToString("#,##0"));
    });

    string Colored(string strText) => $"<color={Grade.ColorCode}>{strText}</color>";

    /// <summary>Up if something is worth more, down if less, nothing if it is worth as much.</summary>
    public static void DrawArrow(Node arrow, long lDifference)
    {
        arrow.Active = lDifference != 0;
        UI.SetImage(arrow, lDifference > 0 ? "GUI/Common/ico_up" : "GUI/Common/ico_down");
        arrow.Get<Image>().Color = lDifference > 0 ? UI.ColorGreen : UI.ColorRed;
    }

    /// <summary>What a refinement offers, and whether it is worth more than what the piece has.</summary>
    public static void Draw(Node area, CsHeroMainGear gear, CsHeroMainGearRefinement refinement)
    {
        Draw(area.Get("ChangeAttrList"), Of(refinement));
        area.Get<Label>("TextBattlePower").Text = CsConfiguration.Instance.GetString("A07_TXT_00002");
        area.Get<Label>("TextBattlePowerValue").Text = refinement.OptionAttributesBattlePower.ToString("#,##0");
        DrawArrow(area.Get("ImageArrow"), refinement.OptionAttributesBattlePower - gear.OptionAttributesBattlePower);
    }
}
