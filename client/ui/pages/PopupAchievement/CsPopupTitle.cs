/*
 * Switches between the hero's own titles and a grid of all titles of one type, depending on
 * whether m_nSelectCategory is 0. Draw rebuilds the category list and then calls DrawOwned or
 * DisplayTitleList, reading the selection fields and CsTitleManager. Taps go through Offer, which
 * runs an action and redraws. That action either changes a selection field, which shows at once,
 * or sends a request, whose effect shows when the manager's state has changed.
 */
namespace Mrvn;

/// <summary>The hero's titles, with the one displayed and the one whose bonus is active, and all existing titles by category.</summary>
public partial class CsPopupTitle : CsPopupSub
{
    const string c_strCategories = "PanelTitleCategories/Scroll View/Viewport/Content",
        c_strOwned = "PanelTitleOwn/Scroll View/Viewport/Content",
        c_strAll = "PanelTitleInfo/CumulativePassive";

    Template m_goMainCategory;
    Template m_goSmallCategory;
    Template m_goTitleOwnItem;
    Template m_goCumlativeItem;
    /// <summary>
    /// A CategoryId, or 0 for the page with the hero's own titles.
    /// </summary>
    int m_nSelectCategory;
    int m_nSelectType;
    /// <summary>
    /// The owned title whose details are shown. It is separate from the displayed and the active
    /// title, which the manager keeps.
    /// </summary>
    int m_nSelectTitleId;
    /// <summary>
    /// Hides the types under the selected category. The cards of the chosen type stay on screen.
    /// </summary>
    bool m_bFolded;

    static CsTitleManager Titles => CsTitleManager.Instance;

    /// <summary>
    /// OfType drops hero titles for which there is no title data, so users of this list needn't
    /// check for null. The query runs again each time it is used.
    /// </summary>
    static IEnumerable<CsTitle> OwnedTitles => Titles.HeroTitleList.Select(title => title.Title).OfType<CsTitle>();

    static bool IsOwned(CsTitle title) => Titles.GetHeroTitle(title.TitleId) != null;

    protected override object[] Sources => [Hub, Titles];

    protected override void InitializeUI()
    {
        GetLabel("PanelTitleOwn/TextDisplay").Text = Text("A83_TXT_00001");
        GetLabel("PanelTitleOwn/TextAttr").Text = Text("A83_TXT_00002");
        GetLabel("PanelTitleOwn/TextActiveTitle").Text = Text("A83_TXT_00003");
        GetLabel("PanelTitleOwn/TextNoTitle").Text = Text("A83_TXT_00005");
        GetLabel("PanelTitleInfo/TextDisplay").Text = Text("A83_TXT_00004");
        GetLabel("PanelTitleInfo/TextNoTitle").Text = Text("A83_TXT_00006");
        GetLabel("PanelTitleInfo/Info/TextAttr").Text = Text("A83_TXT_00012");
        GetLabel(c_strAll + "/ImageBackground/TextCumlativePassive").Text = Text("A83_TXT_00007");
        Bind("PanelTitleInfo/Info/ButtonCumlativePassive", "A83_BTN_00001", () => Get<Node>(c_strAll).Active = true);
        // The panel with the bonuses is itself the button that closes it.
        Bind(Get<Button>(c_strAll), HideBonuses);
        EscapeKey.Closes(Get<Node>(c_strAll), HideBonuses);
        LogUnresolvedTitles();
    }

    /// <summary>Logs titles without a category, which would otherwise be missing without anyone noticing.</summary>
    static void LogUnresolvedTitles()
    {
        // Limits the ids written out, while the count in the message still covers all such titles.
        const int nNamed = 10;
        var titles = Data.TitleList.FindAll(title => title.TitleType?.TitleCategory == null);
        if (titles.Count > 0)
            Log.Warning($"[称号] {titles.Count} 条称号的 type 在 r_TitleType 里找不到，已跳过显示："
                + string.Concat(
                    titles.Take(nNamed).Select(title => $"{title.TitleId}(type={(title.TitleType == null ? "" : "category")}缺失) ")
                )
        );
    }

    void HideBonuses() => Get<Node>(c_strAll).Active = false;

    /// <summary>
    /// Two of these events follow the requests sent from DrawOwn, and the redraw then moves the
    /// toggles to the new title.
    /// </summary>
    [Hears("EventTitleItemUse", "EventDisplayTitleSet", "EventActivationTitleSet", "EventTitleLifetimeEnded")]
    protected override void Draw()
    {
        DrawCategories();
        var bOwn = m_nSelectCategory == 0;
        Get<Node>("PanelTitleOwn").Active = Get<Node>("PanelTitleInfo").Active = bOwn;
        Get<Node>("PanelTitleList").Active = !bOwn;
        if (bOwn)
            DrawOwned();
        else
            DisplayTitleList(m_nSelectType);
    }

    /// <summary>A tap only sends a request; the toggle shows what the server has confirmed.</summary>
    void Offer(Toggle toggle, bool bOn, Action tapped)
    {
        // Without a group, toggles can't switch each other off. Their state comes only from bOn.
        toggle.Group = null;
        // Set silently because a normal change would run the handler below, which sends requests
        // and redraws.
        toggle.SetSilently(bOn);
        // The new value of the toggle is ignored. The redraw after the action puts the toggle back
        // to the state known so far, so a request still on its way doesn't show as done.
        toggle.Changed.Set(_ =>
        {
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            tapped();
            Redraw();
        });
    }

    void DrawCategories()
    {
        var content = Get<Node>(c_strCategories);
        GetLabel(content, "ToggleAll/Text").Text = Text("A83_BTN_01003", Titles.HeroTitleList.Count, Data.TitleList.Count);
        Offer(content.Get<Toggle>("ToggleAll"), m_nSelectCategory == 0, () => m_nSelectCategory = 0);
        foreach (var category in Data.TitleCategoryList)
        {
            var types = Data.TitleTypeList.FindAll(type => type.TitleCategory == category);
            // Only one category can be open at a time, as it has to be the selected one.
            var bOpen = m_nSelectCategory == category.CategoryId && !m_bFolded;
            var row = DrawCategory(m_goMainCategory, $"MainCategory{category.CategoryId}", category.Name, title =>
                title.TitleType?.TitleCategory == category
            );
            (row.Get("ImageOn").Active, row.Get("ImageOff").Active) = (!bOpen, bOpen);
            Offer(row.Get<Toggle>(), m_nSelectCategory == category.CategoryId, () => ChooseCategory(category, types));
            foreach (var type in types)
            {
                // Rows are made for closed categories too and then hidden, so each category's
                // types are created right after it and later draws only show or hide them.
                var small = DrawCategory(m_goSmallCategory, $"SmallCategory{type.Type}", type.Name, title => title.TitleType == type);
                small.Active = bOpen;
                Offer(small.Get<Toggle>(), m_nSelectType == type.Type, () => ChooseType(type.Type));
            }
        }
    }

    Node DrawCategory(Template template, string strRow, string strName, Func<CsTitle, bool> belongs)
    {
        var content = Get<Node>(c_strCategories);
        // A row is found again by its name, so names must be unique within the list. For the small
        // rows this means that a type number must not occur in two categories.
        var row = content.Find(strRow) ?? template.Create(content, strRow);
        // The name is a format string that takes the owned and the total number: "Hunter {0}/{1}"
        // with 2 of 15 gives "Hunter 2/15".
        GetLabel(row, "Text").Text = string.Format(strName, OwnedTitles.Count(belongs), Data.TitleList.Count(belongs));
        return row;
    }

    /// <summary>Tapping the selected category again folds it up.</summary>
    void ChooseCategory(CsTitleCategory category, List<CsTitleType> types)
    {
        // Must be worked out before the selected category changes. A tap on another category gives
        // false, so it opens; further taps on the same one give true, then false, and so on.
        m_bFolded = m_nSelectCategory == category.CategoryId && !m_bFolded;
        // Returning here keeps the chosen type and the number of cards already created.
        if (m_nSelectCategory == category.CategoryId)
            return;
        m_nSelectCategory = category.CategoryId;
        ChooseType(types.FirstOrDefault()?.Type ?? 0);
    }

    void DrawOwned()
    {
        // Hero titles without title data are left out first, because the sorting and the rows read
        // title.Title.
        var titles = Titles
            .HeroTitleList.Where(title => title.Title != null)
            .OrderByDescending(title => GradeOf(title.Title))
            .ThenBy(title => title.Title.TitleId)
            .ToList();
        // If the selected title is no longer owned, or none was selected yet, the first in the
        // list is shown. The field itself isn't changed. Null means that there are no titles to
        // show.
        var chosen = titles.Find(title => title.Title.TitleId == m_nSelectTitleId) ?? titles.FirstOrDefault();
        Get<Node>("PanelTitleOwn/TextNoTitle").Active = Get<Node>("PanelTitleInfo/TextNoTitle").Active = chosen == null;
        Get<Node>("PanelTitleInfo/Info").Active = chosen != null;
        // Compares with the title found above rather than the stored id, so the toggle is also lit
        // when the first title is used as a fallback.
        Rows.Fill(Get<Node>(c_strOwned), m_goTitleOwnItem, titles, (row, title) => DrawOwn(row, title.Title, title == chosen));
        DrawBonuses();
        if (chosen != null)
            DisplayTitleInfo(chosen);
    }

    void DrawOwn(Node row, CsTitle title, bool bChosen)
    {
        var nId = title.TitleId;
        GetLabel(row, "TextTitleName").Text = Colored(title);
        Offer(row.Get<Toggle>(), bChosen, () => m_nSelectTitleId = nId);
        // Tapping the title that is already displayed sends 0 to take it off. With 12 displayed, a
        // tap on 12 sends 0 and a tap on 15 sends 15.
        Offer(row.Get<Toggle>("ToggleDisplay"), nId == Titles.DisplayTitleId, () =>
            Titles.SendDisplayTitleSet(nId == Titles.DisplayTitleId ? 0 : nId)
        );
        // Works in the same way but independently, so one title can be displayed while another is
        // active.
        Offer(row.Get<Toggle>("ToggleActivation"), nId == Titles.ActivationTitleId, () =>
            Titles.SendActivationTitleSet(nId == Titles.ActivationTitleId ? 0 : nId)
        );
    }

    void DisplayTitleInfo(CsHeroTitle title)
    {
        var info = Get<Node>("PanelTitleInfo/Info");
        GetLabel(info, "TextTitleName").Text = Data.GetTitle(Titles.DisplayTitleId) is { } shown ? Colored(shown) : "";
        DrawAttrs(info, title.Title);
        GetLabel(info, "TextTime").Text = Text("A83_TXT_00010");
        // Zero means no time limit and has to be tested before SecondsLeft, which would also
        // return 0 for a title that has just run out.
        GetLabel(info, "TextTime/Text").Text = title.RemainingTime == 0 ? Text("A83_TXT_00011") : Duration(SecondsLeft(title));
    }

    static int SecondsLeft(CsHeroTitle title)
    {
        // RemainingTime is compared with the clock, so it is a point in time and not a duration:
        // 5000 at a clock time of 1400 leaves 3600 seconds. Max keeps the result from going
        // negative once that moment has passed.
        var nSeconds = (int)Math.Max(0, title.RemainingTime - Time.Real);
        Log.Info($"剩余时间 {nSeconds}");
        return nSeconds;
    }

    /// <summary>The combined bonuses of all titles except the active one.</summary>
    void DrawBonuses()
    {
        // Counts passive attributes of owned titles only, grouped by attribute. Two titles giving
        // 100 and 250 of the same attribute make one row with 350.
        var bonuses = OwnedTitles
            .Where(title => title.TitleId != Titles.ActivationTitleId)
            .SelectMany(title => title.TitlePassiveAttrList)
            .GroupBy(attr => attr.Attr);
        Get<Node>(c_strAll + "/ImageBackground/TextNone").Active = !bonuses.Any();
        Rows.Fill(Get<Node>(c_strAll + "/ImageBackground/Scroll View/Viewport/Content"), m_goCumlativeItem, bonuses, (row, attrs) =>
        {
            GetLabel(row, "TextName").Text = attrs.Key.Name;
            GetLabel(row, "TextValue").Text = $"{attrs.Sum(attr => attr.AttrValue.Value):#,##0}";
        });
    }
}
