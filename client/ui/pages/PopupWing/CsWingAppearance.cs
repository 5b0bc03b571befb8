/*
 * Lets the hero look at any wings in the game and equip those he owns. The selected id drives the
 * page: Shown resets it to the equipped wings, Choose changes it, and Draw updates list, preview
 * and button from it. Choosing only changes the preview; wearing takes the equip button, which
 * sends a command. A separate popup adds up the bonuses of all owned wings.
 */
namespace Mrvn;

/// <summary>All existing wings. The hero can try them on and wear those he owns.</summary>
public class CsWingAppearance : CsPopupSub
{
    Template m_goToggleWing;
    Template m_goOptionAttr;
    int m_nWingId;

    protected override void InitializeUI()
    {
        Bind("ButtonEquipment", "A23_BTN_00001", OnClickWingEquip);
        GetLabel("ButtonDetail/TextDetail").Text = Text("A23_TXT_00005");
        GetLabel("PopupAccumAttr/ImageBackground/TextName").Text = Text("A23_TXT_00005");
        Bind(Get<Button>("ButtonDetail"), OnClickPopupOpen);
        Bind(Get<Button>("PopupAccumAttr/ButtonClose"), OnClickPopupClose);
        EscapeKey.Closes(Get<Node>("PopupAccumAttr"), OnClickPopupClose);
    }

    // Always opens with the equipped wings selected.
    protected override void Shown()
    {
        base.Shown();
        m_nWingId = MyHero.EquippedWingId;
    }

    void OnClickPopupOpen() => Get<Node>("PopupAccumAttr").Active = true;
    void OnClickPopupClose() => Get<Node>("PopupAccumAttr").Active = false;

    void OnClickWingEquip()
    {
        // Checked again at the click. An unknown id, wings the hero doesn't own or those he
        // already wears send nothing.
        if (Data.GetWing(m_nWingId) is { } wing && CanWear(wing))
            CsCommandEventManager.Instance.SendWingEquip(wing.WingId);
    }

    static bool CanWear(CsWing wing) => WingRows.IsOwned(wing) && wing.WingId != MyHero.EquippedWingId;

    [Hears("EventWingEquip", "EventWingAcquisition", "EventWingItemUse")]
    protected override void Draw()
    {
        // Null if the id belongs to no wings, for example when none are equipped.
        var wing = Data.GetWing(m_nWingId);
        WingRows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            Get<Node>("Scroll View/Viewport/Content/TextNoPossesion"),
            m_goToggleWing,
            Data.WingList,
            wing,
            Choose
        );
        UpdateWingInfo(wing);
        UpdateAccumAttr();
    }

    void Choose(CsWing wing)
    {
        m_nWingId = wing.WingId;
        Redraw();
    }

    void UpdateWingInfo(CsWing? wing)
    {
        GetLabel("ImageFrameName/TextWingName").Text = wing?.Name ?? "";
        GetLabel("TextAttrName").Text = wing?.Attr?.Name ?? "";
        GetLabel("TextAttrValue").Text = wing?.AttrValueInfo?.Value.ToString("#,##0") ?? "";
        // Without wings the labels above are blank and the button is disabled, while the preview
        // below keeps what it showed before.
        UI.DisplayButtonInteractable(Get<Button>("ButtonEquipment"), wing != null && CanWear(wing));
        if (wing != null)
            Stage.On(Get<Node>("3DWing")).ShowHero(wing.WingId);
    }

    /// <summary>All owned wings give their bonus, not only the equipped ones.</summary>
    void UpdateAccumAttr() =>
        Rows.Fill(
            Get<Node>("PopupAccumAttr/ImageBackground/Scroll View/Viewport/Content"),
            m_goOptionAttr,
            MyHero.HeroWingList.Where(wing => wing.Wing?.Attr != null).GroupBy(wing => wing.Wing.Attr),
            (row, wings) =>
        {
            // One row per attribute. The key can't be null, because wings without an attribute
            // were filtered out before grouping.
            GetLabel(row, "TextAttrName").Text = wings.Key.Name;
            // Two wings with 100 and 250 of the same attribute show 350. Adding as long keeps
            // large int values from overflowing, and a missing value counts as 0.
            GetLabel(row, "TextAttrValue").Text = wings.Sum(wing => (long)(wing.Wing.AttrValueInfo?.Value ?? 0)).ToString("#,##0");
        });
}
