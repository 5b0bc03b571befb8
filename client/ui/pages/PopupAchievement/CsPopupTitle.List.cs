/*
 * Shows the titles of one type as a grid and creates cards only as far as the player has scrolled.
 * ChooseType resets the number of cards, DisplayTitleList sorts the titles and draws that many,
 * and Update raises the number and redraws when CountSeen finds more in view. The number never
 * shrinks until another type or category is chosen, so scrolling back up removes nothing.
 */
namespace Mrvn;

/// <summary>All titles of a kind as cards, owned ones first. Cards are created as they come into view.</summary>
public partial class CsPopupTitle
{
    const string c_strList = "PanelTitleList/Scroll View";
    /// <summary>
    /// The row width must match the columns of the grid, as CountSeen turns rows into cards with
    /// it.
    /// </summary>
    const int c_nFirstCards = 9, c_nCardsInRow = 3;

    Template m_goTitleItem;
    List<CsTitle> m_listTitle = [];
    int m_nCards;

    /// <summary>
    /// Doesn't redraw by itself. The tap handler set up by Offer does that afterwards.
    /// </summary>
    void ChooseType(int nType) => (m_nSelectType, m_nCards) = (nType, c_nFirstCards);

    void DisplayTitleList(int nType)
    {
        // Titles without a category are skipped here and logged by LogUnresolvedTitles.
        m_listTitle = Data.TitleList.FindAll(title => title.TitleType?.TitleCategory != null && title.TitleType.Type == nType);
        m_listTitle.Sort(SortToTitle);
        var content = Get<Node>(c_strList + "/Viewport/Content");
        // Reserves room for all titles, not just the cards drawn, because CountSeen takes the
        // content height to cover every row.
        content.Rect.Places = m_listTitle.Count;
        Rows.Fill(content, m_goTitleItem, m_listTitle.Take(m_nCards), DrawCard);
    }

    protected override void Update()
    {
        base.Update();
        // An empty list returns before CountSeen is called, which divides by the content height.
        if (m_nSelectCategory == 0 || m_nCards >= m_listTitle.Count || CountSeen() <= m_nCards)
            return;
        m_nCards = CountSeen();
        Redraw();
    }

    /// <summary>Everything down to the lower edge of the window, in whole rows.</summary>
    int CountSeen()
    {
        var (content, window) = (Get<Node>(c_strList + "/Viewport/Content").Rect, Get<Node>(c_strList + "/Viewport").Rect);
        // Rounds up: 10 titles give 12 / 3 = 4 rows.
        var nRows = (m_listTitle.Count + c_nCardsInRow - 1) / c_nCardsInRow;
        // With 10 rows in a height of 2000, a window of 600 and a position of 500, the lower edge
        // is at 5.5 rows, so 6 rows or 18 cards are needed. The result may exceed the number of
        // titles, which Take allows.
        return ((int)((content.Position.Y + window.Height) / content.Height * nRows) + 1) * c_nCardsInRow;
    }

    /// <summary>Owned titles from the highest grade down, then the others from the lowest up.</summary>
    static int SortToTitle(CsTitle a, CsTitle b)
    {
        var bOwned = IsOwned(a);
        if (bOwned != IsOwned(b))
            return bOwned ? -1 : 1;
        // Worked out as for owned titles, then negated for the others, which also reverses the
        // ids: within a grade, 9 comes before 7.
        var nOrder = GradeOf(b) != GradeOf(a) ? GradeOf(b).CompareTo(GradeOf(a)) : a.TitleId.CompareTo(b.TitleId);
        return bOwned ? nOrder : -nOrder;
    }

    static void DrawCard(Node card, CsTitle title)
    {
        var nGrade = GradeOf(title);
        UI.SetImage(card.Get("ImageRankLine"), $"GUI/Common/frm_achievement_rank0{nGrade}");
        // A title without a grade counts as 0 and gets no badge.
        card.Get("ImageRank").Active = nGrade is >= 1 and <= 5;
        if (nGrade is >= 1 and <= 5)
            UI.SetImage(card.Get("ImageRank"), $"GUI/PopupAchievement/ico_achievement_title_{nGrade}");
        card.Get("ImageDim").Active = !IsOwned(title);
        GetLabel(card, "TextName").Text = Colored(title);
        GetLabel(card, "ImageLimit/Text").Text = title.AcquisitionText;
        DrawAttrs(card, title);
        GetLabel(card, "TextTime").Text = Text("A83_TXT_00010");
        GetLabel(card, "TextTime/Text").Text = title.Lifetime == 0 ? Text("A83_TXT_00011") : Duration(title.Lifetime);
    }

    /// <summary>
    /// Turns both kinds of attributes into pairs of name and value, so that one overload can draw
    /// either.
    /// </summary>
    static void DrawAttrs(Node node, CsTitle title)
    {
        DrawAttrs(
            node.Get("Active"),
            "A83_TXT_00008",
            title.TitleActiveAttrList.ConvertAll(attr => (attr.Attr.Name, attr.AttrValue.Value))
        );
        DrawAttrs(
            node.Get("Passive"),
            "A83_TXT_00009",
            title.TitlePassiveAttrList.ConvertAll(attr => (attr.Attr.Name, attr.AttrValue.Value))
        );
    }

    static void DrawAttrs(Node node, string strCaption, List<(string Name, int Value)> attrs)
    {
        GetLabel(node, "Text").Text = Text(strCaption);
        for (var i = 0; i < 2; i++)
        {
            node.Get($"TextAttr{i}").Active = i < attrs.Count;
            if (i >= attrs.Count)
                continue;
            GetLabel(node, $"TextAttr{i}").Text = attrs[i].Name;
            GetLabel(node, $"TextAttr{i}/TextValue").Text = attrs[i].Value.ToString("#,##0");
        }
    }

    static int GradeOf(CsTitle title) => title.TitleGrade?.Grade ?? 0;

    static string Colored(CsTitle title) => $"<color={title.TitleGrade?.ColorCode ?? "FFFFFF"}>{title.Name}</color>";

    /// <summary>Whole days; below one day, hours rounded up.</summary>
    static string Duration(int nSeconds)
    {
        // Division drops the remainder: 200,000 seconds give 2 days, and 5,000 seconds give 1 + 1
        // = 2 hours.
        const int hour = 3600, day = 24 * hour;
        return nSeconds >= day ? Text("A83_TXT_01001", nSeconds / day) : Text("A83_TXT_01002", nSeconds / hour + 1);
    }
}
