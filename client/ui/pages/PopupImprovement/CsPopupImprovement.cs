/*
 * Builds the column of categories once, in InitializeUI, and the column of advice in Draw. A
 * category with subcategories becomes a CsParentCategory row that shows and hides their toggles;
 * any other becomes a toggle itself. A toggle that is switched on puts its contents into
 * m_listChosen and redraws. Draw keeps what IsOffered lets through, rebuilds the rows only if
 * their ids have changed, and then fills them in. The button of a row calls Go, which leads the
 * hero to the place and closes the popup if he gets away.
 */
namespace Mrvn;

/// <summary>
/// The guide to growing stronger: the hero's battle power compared with others of his level, and all ways to improve it, each with a
/// button.
/// </summary>
public class CsPopupImprovement : Popup
{
    const string c_strCategories = "ImageBackground/CategoryScrollView/Viewport/Content",
        c_strContents = "ImageBackground/ContentScrollView/Viewport/Content";

    Template m_goParentCategory;
    Template m_goMainCategoryToggle;
    Template m_goImprovementSlot;
    Template m_goImprovementArchiveSlot;
    /// <summary>
    /// The chosen category's contents before filtering. Entries the hero can't use yet stay in
    /// here, so they can appear when he reaches the level for them.
    /// </summary>
    List<CsImprovementContent> m_listChosen = [];

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextTitle").Text = Text("A150_TITLE_00001");
        GetLabel("ImageBackground/ListEmpty/Text").Text = Text("A150_TXT_00003");
        Bind(Get<Button>("ImageBackground/ButtonEsc"), Close);
        var column = Get<Node>(c_strCategories);
        foreach (var category in Data.ImprovementMainCategoryList)
            if (category.ImprovementSubCategoryList.Count > 0)
                CreateParent(column, category);
            else
                CreateToggle(column, $"{category.MainCategoryId}", category.Name, ContentsOf(category));
        // The first category is chosen at the start. Without any category the list is empty, and
        // Draw shows the notice for that.
        m_listChosen = Data.ImprovementMainCategoryList is [var first, ..] ? ContentsOf(first) : [];
        // m_listChosen has just been set directly, so the toggle only needs to look chosen.
        foreach (var toggle in column.Children.Take(1).SelectMany(row => row.FindAll<Toggle>()))
            toggle.SetSilently(true);
    }

    static List<CsImprovementContent> ContentsOf(CsImprovementMainCategory category) =>
        category.ImprovementMainCategoryContentList.ConvertAll(entry => entry.ImprovementContent);

    // Categories

    void CreateParent(Node column, CsImprovementMainCategory category)
    {
        var parent = m_goParentCategory.Create(column, $"{category.MainCategoryId}").Get<CsParentCategory>();
        GetLabel(parent.Node, "Text").Text = category.Name;
        var subs = category.ImprovementSubCategoryList.ConvertAll(sub =>
        {
            // The prefix keeps the names in the shared column apart: category 2 is "2" and
            // subcategory 2 is "Sub2".
            var row = CreateToggle(
                column,
                $"Sub{sub.SubCategoryId}",
                sub.Name,
                sub.ImprovementSubCategoryContentList.ConvertAll(entry => entry.ImprovementContent)
            );
            // Matches IsSelect of the parent, which starts as false; the first click makes it true
            // and shows the rows.
            row.Active = false;
            return row;
        });
        Bind(parent.Get<Button>(), () => parent.Unfold(subs));
    }

    Node CreateToggle(Node column, string strId, string strName, List<CsImprovementContent> contents)
    {
        var row = m_goMainCategoryToggle.Create(column, strId);
        GetLabel(row, "Label").Text = strName;
        row.Get<Toggle>().SetSilently(false);
        row.Get<Toggle>().Changed.Set(bOn =>
        {
            // When the choice moves, only the toggle that goes on may set the list and redraw.
            if (!bOn)
                return;
            m_listChosen = contents;
            Get<ScrollView>("ImageBackground/ContentScrollView").ToStart();
            Redraw();
        }, _ => UI.PlayButtonSound());
        return row;
    }

    // What the popup shows

    [Hears("EventMyHeroLevelUp", "EventBagChanged")]
    protected override void Draw()
    {
        DrawPower();
        // Filtered anew at each draw, so a level gained while the popup is open can add advice.
        var contents = m_listChosen.FindAll(IsOffered);
        var column = Get<Node>(c_strContents);
        // The rows carry the ids of their contents as names. Rows 3 and 7 are kept for contents 3
        // and 7, but rebuilt if 9 joins them or the order differs.
        if (!column.Children.Select(row => row.Name).SequenceEqual(contents.Select(content => $"{content.ContentId}")))
            CreateContents(column, contents);
        // Pairing by position is right only because the names have just been found equal or the
        // column has just been rebuilt in this order.
        foreach (var (row, content) in column.Children.Zip(contents))
            DrawContent(row, content);
        Get<Node>("ImageBackground/ListEmpty").Active = contents.Count == 0;
    }

    /// <summary>The column mixes rows from two templates, so it is rebuilt to keep them in the order of the category.</summary>
    void CreateContents(Node column, List<CsImprovementContent> contents)
    {
        // The old rows have to go at once, since Draw pairs the column's children with the
        // contents right after this.
        column.ClearNow();
        foreach (var content in contents)
            (content.IsAchievementDisplay ? m_goImprovementArchiveSlot : m_goImprovementSlot).Create(column, $"{content.ContentId}");
    }

    void DrawPower()
    {
        var (lPower, lGood) = (MyHero.BattlePower, Data.GoodBattlePower(MyHero.Level));
        var (rank, recommended) = (
            Get<Node>("ImageBackground/ImageRank"),
            GetLabel("ImageBackground/BattlePower/TextRecommandBattlePower")
        );
        GetLabel("ImageBackground/BattlePower/TextMyBattlePower").Text = Text("A150_TXT_00001", lPower.ToString("#,##0"));
        rank.Active = recommended.Node.Active = lGood != 0; // not every level has a recommendation
        // For a recommended power of 1000, the picture is 5 from 1000 up, 4 from 100 to 999 and 1
        // below 100. Multiplying by 10 avoids the rounding of a division.
        UI.SetImage(rank, $"GUI/PopupImprovement/frm_dungeon_rank_{(lPower >= lGood ? 5 : lPower * 10 < lGood ? 1 : 4)}");
        recommended.Text = Text("A150_TXT_00002", lGood.ToString("#,##0"));
    }

    /// <summary>A category may name advice that the game data doesn't have.</summary>
    static bool IsOffered(CsImprovementContent? content) =>
        content != null && IsReached(content) && ImprovementWay.Of(content) is { IsThere: true };

    /// <summary>With the main quest completed, everything it unlocks is available.</summary>
    static bool IsReached(CsImprovementContent content) => (EnRequiredConditionType)content.RequiredConditionType switch
    {
        EnRequiredConditionType.HeroLevel => MyHero.Level >= content.RequiredHeroLevel,
        EnRequiredConditionType.MainQuestNo => MainQuests.MainQuest == null
            || MainQuests.MainQuest.MainQuestNo >= content.RequiredMainQuestNo,
        _ => true,
    };

    void DrawContent(Node row, CsImprovementContent content)
    {
        // Draw passes only contents that IsOffered has accepted, and those have a way.
        var way = ImprovementWay.Of(content)!;
        UI.SetImage(row.Get("ImageIcon"), way.Icon);
        GetLabel(row, "TextTitle").Text = content.Name;
        // Emptied for achievements, because DrawAchievement writes the grade here only when there
        // is one to show.
        GetLabel(row, "TextDetail").Text = content.IsAchievementDisplay ? "" : content.Description;
        GetLabel(row, "ButtonMove/Text").Text = Text("A150_BTN_00001");
        Bind(row.Get<Button>("ButtonMove"), () => Go(way));
        if (content.IsAchievementDisplay)
            DrawAchievement(row, way.Achieved(), content.GetImprovementContentAchievementLevel(MyHero.Level)?.AchievementValue ?? 0);
    }

    static void DrawAchievement(Node row, float flAchieved, int nGood)
    {
        // The rates are stored in ten-thousandths, so 7500 stands for 0.75.
        const float whole = 10000;
        // Without a target for the hero's level nGood is 0; the rate is then 0, with no division,
        // and the bar is hidden.
        var flRate = nGood > 0 ? flAchieved / nGood : 0;
        var grades = Data.ImprovementContentAchievementList;
        row.Get("ImageProgressBack").Active = nGood > 0 && grades.Count > 0;
        if (nGood <= 0 || grades.Count == 0)
            return;
        // Relies on the grades being sorted by rising rate. With rates of 0, 5000 and 10000,
        // having 120 of 200 gives 0.6 and so the second grade. A rate below all of them gets the
        // first.
        var grade = grades.FindLast(grade => grade.AchievementRate / whole <= flRate) ?? grades[0];
        GetLabel(row, "TextDetail").Text = $"<color={grade.ColorCode}>{grade.Name}</color>";
        UI.SetImage(row.Get("ImageProgressBack/ImageProgress"), $"GUI/PopupImprovement/frm_guage_creature_{grade.Achievement}");
        // Exceeding the target fills the bar and no more.
        row.Get<Image>("ImageProgressBack/ImageProgress").Fill = Math.Min(1, flRate);
    }

    void Go(ImprovementWay way)
    {
        var frame = CsUIManager.Instance.Get<CsPopupMain>();
        // Composing is reached by opening the inventory and then a page within it. For everything
        // else the popup closes only if the call returns true, so the guide stays open when the
        // hero can't leave. Without a main popup there is nothing to leave, and the way is taken
        // directly.
        if (way.Content == EnImproveContent.ItemCompose)
        {
            Hub.OnEventPopupOpen(EnMainMenu.Character, EnSubMenu.Inventory, null);
            // This popup closes with the page below it, so the frame waits.
            if (frame != null)
                frame.Then<CsInventory>(page => page.OpenComposeToImprovement());
            Close();
        }
        else if (frame != null ? frame.Leave(way.Go) : way.Go())
            Close();
    }
}
