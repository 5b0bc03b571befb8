namespace Mrvn;

/// <summary>Base class for work on a costume that is selected in the list beside it. By default this is the costume being worn.</summary>
public abstract class CostumeWork : Popup
{
    protected const string List = "ImageCostumeListBack/HeroCostumeList/";

    protected Template m_goToggleCostumeItem;
    int m_nCostumeId;

    protected static CsCostumeManager Costumes => CsCostumeManager.Instance;

    protected override object[] Sources => [Hub, Costumes];

    /// <summary>If the selected costume has expired, another one is selected.</summary>
    protected CsHeroCostume? Chosen
    {
        get
        {
            var costume = Costumes.GetHeroCostume(m_nCostumeId)
                ?? Costumes.GetHeroCostume(Costumes.EquippedHeroCostumeId)
                ?? InOrder.FirstOrDefault();
            m_nCostumeId = costume?.HeroCostumeId ?? 0;
            return costume;
        }
    }

    static IEnumerable<CsHeroCostume> InOrder => Costumes.HeroCostumeList.OrderBy(costume => costume.HeroCostumeId);

    protected virtual void Choose(CsHeroCostume costume)
    {
        m_nCostumeId = costume.HeroCostumeId;
        Redraw();
    }

    protected void DrawCostumes()
    {
        GetLabel(List + "TextNoHeroCostume").Text = Text("A151_TXT_00013");
        Get<Node>(List + "TextNoHeroCostume").Active = Chosen == null;
        Rows.Fill(Get<Node>(List + "Viewport/Content"), m_goToggleCostumeItem, InOrder, DrawCostume, Chosen, Choose);
    }

    void DrawCostume(Node row, CsHeroCostume costume)
    {
        new CsPopupItemInfo.Costume(costume).DrawSlot(row.Get("ItemSlot"));
        GetLabel(row, "CostumeInfo/TextName").Text = costume.Costume.Name;
        GetLabel(row, "CostumeInfo/TextAttr").Text = Text("A151_TXT_00003");
        row.Get("CostumeInfo/TextAttr").Active = costume.Costume.CostumeAttrList.Count > 0;
        GetLabel(row, "ImageEquip/Text").Text = Text("A151_TXT_00004");
        row.Get("ImageEquip").Active = costume.HeroCostumeId == Costumes.EquippedHeroCostumeId;
        DrawInfo(row.Get("CostumeInfo"), costume);
    }

    /// <summary>Draws what the list should show about each costume.</summary>
    protected abstract void DrawInfo(Node info, CsHeroCostume costume);
}
