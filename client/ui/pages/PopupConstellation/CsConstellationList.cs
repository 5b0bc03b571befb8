/*
 * Shows one of two views, chosen by m_SelectedConstellation: while it is null, the list of
 * constellations with the hero's summed bonuses, otherwise the detail of the selected one. Draw
 * switches between them and fills only the visible view. The rows come from the game data and the
 * manager tells which of them the hero has, so constellations the hero lacks still appear, but
 * locked.
 */
namespace Mrvn;

/// <summary>
/// The night sky: the constellations the hero knows, and the combined bonuses of all stars. A selected constellation opens on top.
/// </summary>
public partial class CsConstellationList : CsPopupSub
{
    Template m_goConstellationItem;
    Template m_goConstellationDetail;
    Template m_goPermanentIncreaseAttr;
    Template m_goConstellationAttr;
    /// <summary>
    /// Null means that the list is showing, so setting or clearing it takes effect with the next
    /// Draw.
    /// </summary>
    CsConstellation? m_SelectedConstellation;

    static CsConstellationManager Stars => CsConstellationManager.Instance;

    protected override object[] Sources => [Hub, Stars];

    protected override void InitializeUI()
    {
        GetLabel("ConstellationAttr/ImageBackground/ImageGlow/TextAttr").Text = Text("A163_TXT_00001");
        InitializeDetail();
    }

    void OnEventConstellationEntryActivate(bool bSuccess) =>
        Hub.OnEventToastMessage(EnToastType.Normal, Text(bSuccess ? "A163_TXT_00023" : "A163_TXT_00024"));
    void OnEventConstellationStepOpen(int nStep) => Hub.OnEventToastMessage(EnToastType.Normal, Text("A163_TXT_00020", nStep));

    [Hears("EventConstellationOpened", "EventStarEssenseItemUse", "EventPremiumStarEssenseItemUse", "EventBagChanged")]
    protected override void Draw()
    {
        // The list and the bonus pane share this flag and the detail gets its opposite, so exactly
        // one view is visible after each draw.
        var bList = m_SelectedConstellation == null;
        Get<Node>("ConstellationLayout").Active = Get<Node>("ConstellationAttr").Active = bList;
        m_trDetail.Active = !bList;
        if (!bList)
        {
            UpdateDisplay(m_SelectedConstellation!);
            return;
        }
        Rows.Fill(Get<Node>("ConstellationLayout"), m_goConstellationItem, Data.ConstellationList, DrawConstellation);
        UpdateConstellationAttribute();
    }

    void DrawConstellation(Node item, CsConstellation constellation)
    {
        // A constellation the hero lacks gives null here, and null > 0 is false. One that is
        // present but has no steps yet counts as locked too.
        var bOwned = Stars.GetHeroConstellation(constellation.ConstellationId)?.HeroConstellationStepList.Count > 0;
        UI.SetImage(item.Get("ImageSquare/ImageIcon"), IconOf(constellation));
        GetLabel(item, "Text").Text = constellation.Name;
        GetLabel(item, "TextLock").Text = Text(
            constellation.RequiredConditionType == c_nByLevel ? "A163_TXT_00021" : "A163_TXT_00022",
            constellation.RequiredConditionValue
        );
        // The lock text was filled in for owned rows as well; this is what hides it there.
        item.Get("ImageSquare/ImageLock").Active = item.Get("TextLock").Active = !bOwned;
        item.Get<Button>().Interactable = bOwned;
        Bind(item.Get<Button>(), () => OnClickConstellation(constellation));
    }

    const int c_nByLevel = 1;

    static string IconOf(CsConstellation constellation) => $"GUI/PopupConstellation/ico_constellation_{constellation.ConstellationId}";

    void UpdateConstellationAttribute()
    {
        // One dictionary goes through both calls for every step of every constellation, so it ends
        // up holding the bonuses of all of them together.
        Dictionary<CsAttr, int> dicAttr = [];
        foreach (var constellation in Stars.HeroConstellationList)
            foreach (var step in constellation.HeroConstellationStepList)
            {
                Stars.GetCycleBuff(dicAttr, constellation.Id, step.Step);
                Stars.GetEntryBuff(dicAttr, constellation.Id, step.Step);
            }
        // Uses the same test as the rows below, so the notice and the rows exclude each other. A
        // dictionary holding only zeros counts as empty: the notice shows and no row is made.
        Get<Node>("ConstellationAttr/ImageBackground/TextNone").Active = !dicAttr.Any(attr => attr.Value > 0);
        Rows.Fill(
            Get<Node>("ConstellationAttr/ImageBackground/ConstellationAttrList"),
            m_goPermanentIncreaseAttr,
            dicAttr.Where(attr => attr.Value > 0),
            (row, attr) => (GetLabel(row, "Text").Text, GetLabel(row, "TextDetail").Text) = (attr.Key.Name, attr.Value.ToString("#,##0"))
        );
    }
}
