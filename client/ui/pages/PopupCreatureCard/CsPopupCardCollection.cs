/*
 * Shows either the card set categories or the sets of one category, depending on m_nCategoryId,
 * with an optional window that adds up the bonuses of activated sets. ShowSets switches between
 * the two views and redraws. Draw fills only the visible view, and the bonus window only while it
 * is open. Activation is a request sent through Manager; its event triggers the next Draw, which
 * moves the set to the end and updates the progress.
 */
namespace Mrvn;

/// <summary>
/// Card sets: first an overview of the categories, then the sets of the selected one. Activating a complete set gives a permanent bonus.
/// </summary>
public class CsPopupCardCollection : CsPopupSub
{
    /// <summary>
    /// Path prefixes inside the page. The list path is the same in both panels and in the bonus
    /// window, so it is always appended to another prefix.
    /// </summary>
    const string c_strKinds = "PanelCategories/", c_strSets = "PanelCollection/", c_strList = "Scroll View/Viewport/Content";

    Template m_goCreatureCardCollectionCategory;
    Template m_goCreatureCardCollection;
    Template m_goCumulativeItem;

    /// <summary>The category whose sets are shown; 0 for the overview.</summary>
    int m_nCategoryId;
    /// <summary>
    /// The window with the combined bonuses. Its Active state decides whether Draw computes them.
    /// </summary>
    Node m_trCumulativeAttr;

    static CsCreatureCardManager Manager => CsCreatureCardManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel(c_strKinds + "FrameFame/TextFame").Text = GetLabel(c_strSets + "TextFame").Text = Text("A16_TXT_00023");
        Bind(c_strSets + "ButtonCategories", "A24_TXT_00001", () => ShowSets(0));
        Bind(c_strSets + "ButtonCumulativeAttr", "A24_TXT_00003", () => OnClickCumulativeActive(true));
        m_trCumulativeAttr = InitializeWindow("PopupCumulativeAttr");
        GetLabel(m_trCumulativeAttr, "ImageBackground/TextName").Text = Text("A24_TXT_00003");
        Bind(m_trCumulativeAttr.Get<Button>(), () => OnClickCumulativeActive(false));
    }

    /// <summary>
    /// Each time the page is shown it starts at the overview with the bonus window closed, whatever
    /// was open before.
    /// </summary>
    protected override void Shown()
    {
        base.Shown();
        ShowSets(0);
        m_trCumulativeAttr.Active = false;
    }

    void ShowSets(int nCategoryId)
    {
        m_nCategoryId = nCategoryId;
        // The list is reused for every category, so without this a new category would open at the
        // scroll position of the last one.
        Get<ScrollView>(c_strSets + "Scroll View").ToStart();
        Redraw();
    }

    void OnClickCumulativeActive(bool bOpen)
    {
        // Set before the redraw, because Draw fills the window only if it is already active.
        m_trCumulativeAttr.Active = bOpen;
        Redraw();
    }

    /// <summary>
    /// Composing, disassembling and buying cards are included because they change which cards the
    /// hero has, and with that which sets are complete.
    /// </summary>
    [Hears(
        "EventCreatureCardCollectionActivate",
        "EventCreatureCardCompose",
        "EventCreatureCardDisassemble",
        "EventCreatureCardDisassembleAll",
        "EventCreatureCardShopRandomProductBuy"
    )]
    protected override void Draw()
    {
        // Both panels have their own label for the same points, so both are written whichever
        // panel is visible.
        GetLabel(c_strKinds + "FrameFame/TextFameCount").Text = GetLabel(c_strSets + "TextFameCount").Text =
            Manager.CreatureCardCollectionFamePoint.ToString("#,##0");
        Get<Node>("PanelCategories").Active = m_nCategoryId == 0;
        Get<Node>("PanelCollection").Active = m_nCategoryId != 0;
        if (m_nCategoryId == 0)
            Rows.Fill(
                Get<Node>(c_strKinds + c_strList),
                m_goCreatureCardCollectionCategory,
                Data.CreatureCardCollectionCategoryList,
                DrawKind
            );
        else
            DrawSets();
        if (m_trCumulativeAttr.Active)
            DrawBonuses();
    }

    /// <summary>
    /// Counts by asking Manager for each set, so the result is always between 0 and sets.Count.
    /// </summary>
    static int CountActivated(List<CsCreatureCardCollection> sets) =>
        sets.Count(set => Manager.GetActivatedCreatureCardCollection(set.CollectionId));

    void DrawKind(Node row, CsCreatureCardCollectionCategory kind)
    {
        var sets = CsCreatureCardManager.GetCollections(kind.CategoryId);
        UI.SetImage(row.Get("ImageCategory"), $"GUI/PopupCreatureCard/frm_card_creature_{kind.CategoryId}");
        GetLabel(row, "TextName").Text = kind.Name;
        // Shows activated against all sets of the category, for example 2 and 8.
        GetLabel(row, "TextCount").Text = Text("INPUT_SLASH", CountActivated(sets), sets.Count);
        row.Get("ImageNotice").Active = Manager.CheckCreatureCardCollictionNotice(kind);
        // A non-zero category id switches Draw to the sets; 0 is reserved for the overview.
        Bind(row.Get<Button>(), () => ShowSets(kind.CategoryId));
    }

    void DrawSets()
    {
        // Grade and then id break ties, which keeps the order the same from one draw to the next.
        // The query is turned into a list because it is counted as well as drawn.
        var sets = CsCreatureCardManager
            .GetCollections(m_nCategoryId)
            .OrderBy(OrderOf)
            .ThenBy(set => set.CreatureCardCollectionGrade.Grade)
            .ThenBy(set => set.CollectionId)
            .ToList();
        var nActivated = CountActivated(sets);
        UI.SetImage(Get<Node>(c_strSets + "ImageCategory"), $"GUI/PopupCreatureCard/ico_card_creature_{m_nCategoryId}");
        GetLabel(c_strSets + "TextCategory").Text = Data.GetCreatureCardCategory(m_nCategoryId)?.Name ?? "";
        GetLabel(c_strSets + "TextProgress").Text = Text("A24_TXT_01001", nActivated, sets.Count);
        // Two of eight sets give 0.25. A category without sets gives 0 instead of dividing by
        // zero.
        Get<Slider>(c_strSets + "SliderProgress").Value = sets.Count == 0 ? 0 : (float)nActivated / sets.Count;
        Rows.Fill(Get<Node>(c_strSets + c_strList), m_goCreatureCardCollection, sets, DrawSet);
    }

    /// <summary>Sets that can be activated first, already activated ones last.</summary>
    static int OrderOf(CsCreatureCardCollection set) =>
        Manager.GetActivatedCreatureCardCollection(set.CollectionId) ? 2
        : Manager.IsComplete(set) ? 0
        : 1;

    void DrawSet(Node row, CsCreatureCardCollection set)
    {
        var bActivated = Manager.GetActivatedCreatureCardCollection(set.CollectionId);
        GetLabel(row, "TextName").Text = CardView.Colored(set.Name, set.CreatureCardCollectionGrade.ColorCode);
        var cards = Data.GetCreatureCardCollectionEntryListByCollection(set.CollectionId).ConvertAll(entry => entry.CreatureCard);
        // Sorted by card id, so the cards of a set keep their places whether the hero has them or
        // not.
        Rows.Fill(row.Get("CardList"), cards.OrderBy(card => card.CreatureCardId), (slot, card) =>
        {
            // The flag is true only for a card the hero lacks in a set not yet activated. Once a
            // set is activated no card is flagged, even if the hero no longer has it.
            UI.DisplayItemSlot(slot, card, !bActivated && Manager.GetHeroCreatureCard(card.CreatureCardId) == null);
            Bind(slot.Get<Button>(), () => CsPopupItemInfo.Show(this, card));
        });
        Rows.Fill(row.Get("AttrList"), set.CreatureCardCollectionAttrList, (line, attr) =>
        {
            line.Get<Label>().Text = attr.Attr.Name;
            GetLabel(line, "TextValue").Text = CardView.ValueOf(attr.Attr, attr.AttrValue.Value);
        });
        var button = row.Get<Button>("ButtonActive");
        GetLabel(button.Node, "Text").Text = Text("A24_BTN_00001");
        // The button and the completion text exclude each other. Before activation the button is
        // visible but works only when the set is complete.
        button.Node.Active = !bActivated;
        row.Get("TextComplete").Active = bActivated;
        UI.DisplayButtonInteractable(button, Manager.IsComplete(set));
        Bind(button, () => Manager.SendCreatureCardCollectionActivate(set.CollectionId));
    }

    /// <summary>The combined bonuses of all activated sets.</summary>
    void DrawBonuses()
    {
        // Ids without data contribute nothing. Grouping by attribute merges equal bonuses from
        // different sets: 300 and 200 become one row of 500, which ValueOf shows as 5 if the
        // attribute is a rate.
        var bonuses = Manager
            .ActivatedCreatureCardCollectionList.SelectMany(nId =>
                Data.GetCreatureCardCollection(nId)?.CreatureCardCollectionAttrList ?? []
            )
            .GroupBy(attr => attr.Attr);
        // The query is lazy: this check and the filling of rows each run it against the current
        // list of activated sets.
        m_trCumulativeAttr.Get("ImageBackground/TextNone").Active = !bonuses.Any();
        Rows.Fill(m_trCumulativeAttr.Get("ImageBackground/" + c_strList), m_goCumulativeItem, bonuses, (row, attrs) =>
        {
            GetLabel(row, "TextName").Text = attrs.Key.Name;
            // The values are widened to long before adding, so many large bonuses can't overflow
            // an int sum.
            GetLabel(row, "TextValue").Text = CardView.ValueOf(attrs.Key, attrs.Sum(attr => (long)attr.AttrValue.Value));
        });
    }
}
