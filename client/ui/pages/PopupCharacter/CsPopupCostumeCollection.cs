/*
 * Shows the hero's current costume set with the costumes he still lacks, and offers to activate or
 * exchange it. Two inner windows, toggled through Show, list the set's bonuses and all sets for
 * browsing. Draw always updates the exchange cost, fills the current set if there is one and fills
 * the browser only while it is open. The set browsed, m_nShownId, is separate from the hero's own
 * set, Current, which comes from the costume manager.
 */
namespace Mrvn;

/// <summary>
/// The costume set that the hero is collecting. Once complete, it can be activated for a bonus. He can also exchange it for another set.
/// </summary>
public class CsPopupCostumeCollection : Popup
{
    const string c_strSets = "PopupCostumeCollectionList", c_strBonuses = "PopupIncAttr", c_strBack = c_strSets + "/ImageBackground/";

    Template m_goCostumeCollectionIncAttr;
    Template m_goToggleCostumeCollection;
    Template m_goCostumeCollectionAttr;
    /// <summary>
    /// The set picked in the browser. Until one is picked or if the id is unknown, DrawAllSets
    /// falls back to the first set.
    /// </summary>
    int m_nShownId;

    static CsCostumeManager Costumes => CsCostumeManager.Instance;
    /// <summary>
    /// Looked up at each read, so it follows an exchange. Null if no set has the manager's id.
    /// </summary>
    static CsCostumeCollection? Current => Data.GetCostumeCollection(Costumes.CostumeCollectionId);

    protected override object[] Sources => [Hub, Costumes];

    protected override void InitializeUI()
    {
        GetLabel("TextPopupName").Text = Text("A151_TXT_00027");
        GetLabel("ImageIncAttr/Text").Text = GetLabel(c_strBonuses + "/ImageBackground/TextPopupName").Text = Text("A151_TXT_00030");
        GetLabel(c_strBack + "TextPopupName").Text = Text("A151_TXT_00032");
        GetLabel("ButtonClose/Text").Text = Text("A151_TXT_00025");
        Bind("ButtonActivation", "A151_TXT_00028", Costumes.SendCostumeCollectionActivate);
        Bind("ButtonShuffle", "A151_TXT_00031", Costumes.SendCostumeCollectionShuffle);
        Bind(Get<Button>("ButtonHelp"), () => Show(c_strSets, true));
        Bind(Get<Button>("ImageIncAttr/Button"), () => Show(c_strBonuses, true));
    }

    // The two inner windows have their own close buttons and react to Escape separately.
    protected override void Created()
    {
        base.Created();
        foreach (var strWindow in (ReadOnlySpan<string>)[c_strSets, c_strBonuses])
        {
            var window = Get<Node>(strWindow);
            EscapeKey.Closes(window, () => window.Active = false);
            // First throws if the window has no button of that name, so a renamed button fails
            // here at creation. Closing merely hides the window; Show can bring it back.
            Bind(window.FindAll<Button>().First(button => button.Node.Name == "ButtonClose"), () => window.Active = false);
        }
    }

    void Show(string strWindow, bool bShow)
    {
        // Must come before Redraw, because Draw skips the list of sets while its window is
        // inactive.
        Get<Node>(strWindow).Active = bShow;
        Redraw();
    }

    static bool IsOwned(CsCostumeCollectionEntry entry) => Costumes.GetHeroCostume(entry.Costume.CostumeId) != null;

    /// <summary>
    /// True if the current set is complete and not yet active. It is static and reads the manager
    /// alone, so it can be asked without the window being open. TrueForAll also holds for a set
    /// without entries.
    /// </summary>
    public static bool GetCostumeCollectionActivation() =>
        !Costumes.CostumeCollectionActivated && Current is { } set && set.CostumeCollectionEntryList.TrueForAll(IsOwned);

    [Hears(
        "EventCostumePeriodExpired",
        "EventCostumeItemUse",
        "EventCostumeCollectionActivate",
        "EventCostumeCollectionShuffle",
        "EventBagChanged"
    )]
    protected override void Draw()
    {
        DrawShuffle();
        if (Current is { } set)
            DrawSet(set);
        if (Get<Node>(c_strSets).Active)
            DrawAllSets();
    }

    void DrawShuffle()
    {
        // The item and the amount both come from Config, so an exchange costs the same whichever
        // set is current. The item has to exist in Data.
        var shuffle = Cost.Of(Data.GetItem(Config.CostumeCollectionShuffleItemId)!, Config.CostumeCollectionShuffleItemCount);
        UI.SetImage(Get<Node>("ImageGoods/ImageIcon"), shuffle.Icon);
        DrawCount("ImageGoods/Text", Text("INPUT_SLASH", shuffle.Have, shuffle.Need), shuffle);
        UI.DisplayButtonInteractable(Get<Button>("ButtonShuffle"), Cost.WhyNot(shuffle));
        Get<Button>("ButtonShuffle").Meaning = Costumes.CostumeCollectionId; // a quick player must not pass over a set
    }

    void DrawCount(string strLabel, string strText, Cost cost)
    {
        var label = GetLabel(strLabel);
        (label.Text, label.Color) = (strText, cost.IsCovered ? UI.ColorWhite : UI.ColorRed);
    }

    void DrawSet(CsCostumeCollection set)
    {
        GetLabel("ImageGlow/Text").Text = set.Name;
        DrawPlaces(Get<Node>("CostumeCollection"), set, (place, entry) =>
        {
            DrawCostume(place.Get("ItemSlot"), entry);
            // Costumes the hero doesn't have are dimmed but still shown.
            place.Get("ImageDim").Active = !IsOwned(entry);
            GetLabel(place, "TextItemName").Text = entry.Costume.Name;
        });
        // The item is the same for all sets, while the amount belongs to the set.
        var activation = Cost.Of(Data.GetItem(Config.CostumeCollectionActivationItemId)!, set.ActivationItemCount);
        DrawCount("TextActivationMaterial", Text("A151_TXT_00029", activation.Have, activation.Need), activation);
        // The material is looked at only if the set is ready for activation; an incomplete or
        // active set blocks the button however much the hero has.
        UI.DisplayButtonInteractable(Get<Button>("ButtonActivation"), GetCostumeCollectionActivation() ? Cost.WhyNot(activation) : "");
        // Filled even while the bonus window is hidden, unlike the list of sets.
        Rows.Fill(Get<Node>(c_strBonuses + "/ImageBackground/Scroll View/Viewport/Content"), m_goCostumeCollectionIncAttr,
            set.CostumeCollectionAttrList, (row, attr) => DrawAttr(row, "TextAttrName", "TextAttrValue", attr));
    }

    /// <summary>Distributes the costumes of a set over the rows in the template.</summary>
    static void DrawPlaces(Node rows, CsCostumeCollection set, Action<Node, CsCostumeCollectionEntry> draw)
    {
        // Counts places, not costumes. With rows of 3 and 4 places and a set of 5, the first row
        // takes 3 and the second starts at the fourth costume. The count is then 7, so a third row
        // would be hidden.
        var nDrawn = 0;
        foreach (var row in rows.Children)
        {
            row.Active = nDrawn < set.CostumeCollectionEntryList.Count;
            Rows.Fill(row, set.CostumeCollectionEntryList.Skip(nDrawn), draw);
            nDrawn += row.Children.Count();
        }
    }

    static void DrawCostume(Node slot, CsCostumeCollectionEntry entry)
    {
        // A costume is drawn as the item that grants it, matched by type and Value1. If there is
        // none, the slot is hidden.
        var item = Data.ItemList.Find(item => item.EnItemType == EnItemType.Costume && item.Value1 == entry.Costume.CostumeId);
        slot.Active = item != null;
        if (item != null)
            UI.DisplayItem(slot, item, true, 0);
    }

    /// <summary>
    /// The label names are parameters because the rows of the two inner windows name them
    /// differently.
    /// </summary>
    static void DrawAttr(Node row, string strName, string strValue, CsCostumeCollectionAttr attr)
    {
        GetLabel(row, strName).Text = attr.Attr.Name;
        GetLabel(row, strValue).Text = attr.AttrValue.Value.ToString("#,##0");
    }

    void DrawAllSets()
    {
        var shown = Data.GetCostumeCollection(m_nShownId) ?? Data.CostumeCollectionList.FirstOrDefault();
        Rows.Fill(
            Get<Node>(c_strBack + "ScrollCostumeCollectionList/Viewport/Content"),
            m_goToggleCostumeCollection,
            Data.CostumeCollectionList,
            (row, set) => GetLabel(row, "Text").Text = set.Name,
            shown,
            set =>
        {
            // Picking a set only changes what is browsed, not the set the hero is collecting. The
            // id is kept, and the redraw looks the set up again.
            m_nShownId = set.CostumeCollectionId;
            Redraw();
        });
        // Only possible if Data has no sets at all; the empty list has been drawn by then.
        if (shown == null)
            return;
        DrawPlaces(Get<Node>(c_strBack + "ImageCostumeBack"), shown, DrawCostume);
        Rows.Fill(Get<Node>(c_strBack + "ScrollCostumeCollectionAttrList/Viewport/Content"), m_goCostumeCollectionAttr,
            shown.CostumeCollectionAttrList, (row, attr) => DrawAttr(row, "Text", "TextValue", attr));
    }
}
