/*
 * Lists further attributes in two groups, a fixed selection and a consecutive range with icons,
 * using CsCharacterInfo.ValueOf for the numbers. The opener calls StandFor to hide its own page,
 * and OnFinalize brings that page back.
 */
namespace Mrvn;

/// <summary>The hero's remaining attributes, shown in place of the main character page.</summary>
public class CsCharacterDetailInfo : Popup
{
    static readonly int[] s_anAttr = [6, 7, 10, 11, 20, 21];
    const int c_nFirstElement = 12;

    Node m_page;

    public void StandFor(Node page)
    {
        m_page = page;
        page.Active = false;
    }

    protected override void InitializeUI() => GetLabel("ImageBackground/TextDetailInfo").Text = Text("A05_NAME_00002");

    [Hears(
        "EventBagChanged",
        "EventMainGearEquip",
        "EventMainGearUnequip",
        "EventSubGearEquip",
        "EventSubGearUnequip",
        "EventMyHeroLevelUp",
        "EventToastChangeBattlePower"
    )]
    protected override void Draw()
    {
        Rows.Fill(Get<Node>("ImageBackground/DetailAttrList"), s_anAttr.Select(Data.GetAttr).OfType<CsAttr>(), DrawAttr);
        // Covers ids 12 to 19; ids without an attribute are dropped by OfType.
        Rows.Fill(
            Get<Node>("ImageBackground/ElementAttrList"),
            Enumerable.Range(c_nFirstElement, 8).Select(Data.GetAttr).OfType<CsAttr>(),
            (row, attr) =>
        {
            DrawAttr(row, attr);
            // Two neighbouring ids share an icon: 12 and 13 give 1, 14 and 15 give 2, 18 and 19
            // give 4.
            UI.SetImage(row.Get("ImageIcon"), $"GUI/PopupCharacter/ico_skill_property0{(attr.AttrId - c_nFirstElement) / 2 + 1}");
        });
    }

    static void DrawAttr(Node row, CsAttr attr) =>
        (GetLabel(row, "TextName").Text, GetLabel(row, "TextValue").Text) = (attr.Name, CsCharacterInfo.ValueOf(attr));

    protected override void OnFinalize()
    {
        base.OnFinalize();
        // The page is still null if the popup ends before StandFor was called.
        if (m_page != null)
            m_page.Active = true;
    }
}
