/*
 * Lets the hero browse explorer steps and collected pages from one selection, held in the
 * m_nSelect fields. Click handlers change those fields and redraw, and Draw rebuilds the view from
 * them and from the state in CsIllustratedBookManager. Category 0 leads to DrawExplorer on
 * Display0, any other category to DrawChapter on Display1, and both fill the same list in "Scroll
 * View". Acquiring a step or receiving a reward only sends a request from here. The new state is
 * read back from the manager on a later draw.
 */
namespace Mrvn;

/// <summary>
/// The illustrated book. It opens on the explorer steps with their permanent bonuses and daily rewards; the other sections show pages the
/// hero has found or is still missing.
/// </summary>
public class CsPopupIllustBook : CsPopupSub
{
    /// <summary>
    /// The first two paths end in a slash so that child names can be appended directly. The third
    /// has none because it is also used as a node by itself, so its children need "/" in front.
    /// </summary>
    const string c_strSteps = "Display0/", c_strPages = "Display1/", c_strSum = "CumulativeAttr";
    /// <summary>
    /// This is a CategoryId, not a count. IsOffered holds that category back until the main quest
    /// number reaches the configured one. With no main quest the comparison with null is false, so
    /// it stays hidden.
    /// </summary>
    const int c_nViews = 1;

    Template m_goCategory;
    /// <summary>
    /// Used for the explorer steps as well as for the page types, so a change to this template
    /// shows in both sections.
    /// </summary>
    Template m_goType;
    Template m_goBook;

    /// <summary>0 for the explorer section.</summary>
    int m_nSelectCategoryId;
    /// <summary>
    /// The step being looked at, which need not be the one the hero has reached. That one is
    /// Book.IllustratedBookExplorationStepNo.
    /// </summary>
    int m_nSelectExplorationStep;
    int m_nSelectBookType;
    /// <summary>
    /// The page whose details are shown, or 0 if the chosen type has no pages.
    /// </summary>
    int m_nSelectBookId;

    static CsIllustratedBookManager Book => CsIllustratedBookManager.Instance;

    protected override object[] Sources => [Hub, Book];

    protected override void InitializeUI()
    {
        GetLabel("CategoryList/ToggleIllustBookCategory/TextContentName").Text = Text("A84_CATE_00001");
        GetLabel(c_strSteps + "TextAttr").Text = Text("A84_TXT_00003");
        GetLabel(c_strSteps + "TextGrade").Text = Text("A84_TXT_00004");
        GetLabel(c_strPages + "ItemAttr/Text").Text = Text("A84_TXT_00001");
        GetLabel(c_strPages + "ItemInfo/Text").Text = Text("A84_TXT_00002");
        GetLabel(c_strSum + "/ImageBackground/TextTitle").Text = Text("PUBLIC_ACC_ATTR");
        Bind(c_strSteps + "ButtonActive", "A84_TXT_00005", OnClickExplorationActive);
        Bind(Get<Button>(c_strSteps + "ButtonReward"), OnClickGetExplorationReward);
        Bind(c_strSteps + "ButtonCumulative", "PUBLIC_ACC_ATTRV", () => OnClickCumulative(true));
        // The panel with the sums is itself a button, so a tap on it closes it, as Escape does.
        Bind(Get<Button>(c_strSum), () => OnClickCumulative(false));
        EscapeKey.Closes(Get<Node>(c_strSum), () => OnClickCumulative(false));
    }

    void OnClickCumulative(bool bShow) => Get<Node>(c_strSum).Active = bShow;

    /// <summary>Always opens on the explorer section.</summary>
    protected override void Shown()
    {
        // Resets the selection first, as the fields would otherwise still hold what was chosen
        // when this page was last shown.
        ChooseExplorer();
        base.Shown();
    }

    /// <summary>
    /// Moves the selection on after a step is acquired: once the manager reports step 3, step 4 is
    /// chosen.
    /// </summary>
    void OnEventIllustratedBookExplorationStepAcquire() => ChooseExplorer();

    /// <summary>Selects the next step, or the last one if all are done.</summary>
    void ChooseExplorer()
    {
        m_nSelectCategoryId = 0;
        // With 10 steps and the hero at 4 this gives 5, and at 10 it gives 10 rather than 11.
        // DefaultIfEmpty makes an empty step list yield 0, where Max alone would throw.
        m_nSelectExplorationStep = Math.Min(
            Book.IllustratedBookExplorationStepNo + 1,
            Data.IllustratedBookExplorationStepList.Select(step => step.StepNo).DefaultIfEmpty().Max()
        );
        ShowFromTop();
    }

    /// <summary>
    /// For a change of section, where the list on the left gets new contents. Picking a row inside
    /// a section calls Redraw alone, so the list stays where the player scrolled it.
    /// </summary>
    void ShowFromTop()
    {
        Get<ScrollView>("Scroll View").ToStart();
        Redraw();
    }

    /// <summary>
    /// The change of date matters because the reward button depends on whether today's reward can
    /// still be received.
    /// </summary>
    [Hears(
        "EventIllustratedBookExplorationStepAcquire",
        "EventIllustratedBookExplorationStepRewardReceive",
        "EventIllustratedBookUse",
        "EventDateChanged"
    )]
    protected override void Draw()
    {
        DrawParts();
        var bExplorer = m_nSelectCategoryId == 0;
        (Get<Node>("Display0").Active, Get<Node>("Display1").Active) = (bExplorer, !bExplorer);
        if (bExplorer)
            DrawExplorer();
        else
            DrawChapter();
        // Refreshed on every draw even while the panel is hidden, so OnClickCumulative only has to
        // switch it on.
        UpdateCumulativeDisplay();
    }

    void DrawParts()
    {
        // The explorer toggle is a fixed node in the layout and stands for category 0, so it is
        // handled apart from the rows made from category data.
        var explorer = Get<Toggle>("CategoryList/ToggleIllustBookCategory");
        Rows.Offer(explorer, 0, m_nSelectCategoryId == 0, _ => ChooseExplorer());
        explorer.Get<Label>("TextContentName").Color = m_nSelectCategoryId == 0 ? UI.ColorWhite : UI.ColorGray;
        // IsOffered is asked again on each draw, so a newly unlocked section appears with the next
        // redraw.
        Rows.Fill(
            Get<Node>("CategoryList"),
            m_goCategory,
            Data.IllustratedBookCategoryList.Where(IsOffered),
            DrawPart,
            Data.GetIllustratedBookCategory(m_nSelectCategoryId),
            Choose
        );
    }

    /// <summary>The section with views unlocks with a certain main quest.</summary>
    static bool IsOffered(CsIllustratedBookCategory category) =>
        category.CategoryId != c_nViews || MainQuests.MainQuest?.MainQuestNo >= Config.SceneryQuestRequiredMainQuestNo;

    void DrawPart(Node toggle, CsIllustratedBookCategory category)
    {
        var label = GetLabel(toggle, "TextContentName");
        label.Text = category.Name;
        label.Color = category.CategoryId == m_nSelectCategoryId ? UI.ColorWhite : UI.ColorGray;
    }

    void Choose(CsIllustratedBookCategory category)
    {
        // Must be set before ChooseType, whose redraw looks up the types by this category.
        m_nSelectCategoryId = category.CategoryId;
        // A category without types passes null, which clears the type and the page. ChooseType
        // rewinds only the grid of pages, so ShowFromTop is still needed for the list of types.
        ChooseType(TypesOf(category.CategoryId).FirstOrDefault());
        ShowFromTop();
    }

    // The explorer section

    void DrawExplorer()
    {
        var chosen = Data.GetIllustratedBookExplorationStep(m_nSelectExplorationStep);
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goType, Data.IllustratedBookExplorationStepList, (row, step) =>
        {
            var label = GetLabel(row, "Text");
            label.Text = step.Name;
            // White marks an acquired step here, not the selected one: with the hero at step 3,
            // steps 1 to 3 are white and step 4 is gray.
            label.Color = step.StepNo <= Book.IllustratedBookExplorationStepNo ? UI.ColorWhite : UI.ColorGray;
        }, chosen, step =>
        {
            m_nSelectExplorationStep = step.StepNo;
            Redraw();
        });
        if (chosen != null)
            UpdateExplorationDisplay(chosen);
        // Drawn even if no step is chosen, as the reward follows the hero's own step and not the
        // selection.
        UpdateExplorationReward();
    }

    /// <summary>
    /// Steps are taken one at a time: with the hero at step 4, this holds for step 5 only.
    /// </summary>
    static bool IsNext(CsIllustratedBookExplorationStep step) => step.StepNo == Book.IllustratedBookExplorationStepNo + 1;

    void UpdateExplorationDisplay(CsIllustratedBookExplorationStep step)
    {
        GetLabel(c_strSteps + "TextName").Text = step.Name;
        GetLabel(c_strSteps + "TextDescription").Text = step.Description;
        GetLabel(c_strSteps + "IllustPoint/TextPoint").Text = MyHero.ExplorationPoint.ToString("#,##0");
        // The layout has two bonus rows. ElementAtOrDefault gives null past the end of the list,
        // so a step with one bonus leaves the second row blank.
        for (var i = 0; i < 2; i++)
        {
            var attr = step.IllustratedBookExplorationStepAttrList.ElementAtOrDefault(i);
            GetLabel(c_strSteps + "TextAttrName" + i).Text = attr?.Attr?.Name ?? "";
            GetLabel(c_strSteps + "TextAttrValue" + i).Text = attr?.AttrValue?.Value.ToString("#,##0") ?? "";
        }
        // With the hero at step 4, step 4 and those below get the first text, step 5 shows the
        // hero's points against the points it needs, and step 6 and above get the last text.
        GetLabel(c_strSteps + "TextGradeDescription").Text = step.StepNo <= Book.IllustratedBookExplorationStepNo ? Text("A84_TXT_00008")
            : IsNext(step)
                ? Text("A84_TXT_00006", MyHero.ExplorationPoint.ToString("#,##0"), step.ActivationExplorationPoint.ToString("#,##0"))
            : Text("A84_TXT_00009");
        UI.DisplayButtonInteractable(Get<Button>(c_strSteps + "ButtonActive"), Book.IsReachable(step));
    }

    void OnClickExplorationActive()
    {
        // Looks the step up and checks it again at the time of the click, since the hero's state
        // may have changed after the button was drawn.
        if (Data.GetIllustratedBookExplorationStep(m_nSelectExplorationStep) is { } step && Book.IsReachable(step))
            Book.SendIllustratedBookExplorationStepAcquire(step.StepNo);
    }

    /// <summary>Today's reward for the hero's current step. Before the first step, a preview of its reward.</summary>
    void UpdateExplorationReward()
    {
        var own = Data.GetIllustratedBookExplorationStep(Math.Max(1, Book.IllustratedBookExplorationStepNo));
        var button = Get<Button>(c_strSteps + "ButtonReward");
        // Before the first step nothing can be received either, so the step number is needed to
        // tell "already taken" from "not started".
        var bTaken = Book.IllustratedBookExplorationStepNo > 0 && !Book.IsRewardReceivable;
        GetLabel(button.Node, "Text").Text = Text(bTaken ? "A84_TXT_00010" : "A84_TXT_00007");
        UI.DisplayButtonInteractable(button, Book.IsRewardReceivable);
        GetLabel(c_strSteps + "RewardGold/TextRewardGold").Text = own?.GoldReward?.Value.ToString("#,##0") ?? "";
        // Rewards without an item are dropped here because DrawReward reads reward.Item without a
        // check. If there is no step, the whole chain gives null and the list becomes empty.
        var rewards = own?.IllustratedBookExplorationStepRewardList.Select(reward => reward.ItemReward)
            .Where(reward => reward?.Item != null)
            .ToList()
            ?? [];
        // The layout sets the number of slots: the loop ends at the first RewardItem that doesn't
        // exist. The assignment in the condition also hides slots left over, so two rewards in
        // four slots hide slots 2 and 3.
        for (var i = 0; Node.Find($"{c_strSteps}RewardItem{i}") is { } slot; i++)
            if (slot.Active = i < rewards.Count)
                DrawReward(slot, rewards[i]);
    }

    /// <summary>The preview before the first step has no details.</summary>
    static void DrawReward(Node slot, CsItemReward reward)
    {
        UI.SetImage(slot, $"GUI/Items/frm_rank0{reward.Item.Grade}");
        UI.SetImage(slot.Get("ImageIcon"), "GUI/Items/" + reward.Item.Image);
        GetLabel(slot, "TextCount").Text = reward.ItemCount.ToString("#,##0");
        // The step number is read when the slot is clicked, not when it is drawn.
        Bind(slot.Get<Button>(), () =>
        {
            if (Book.IllustratedBookExplorationStepNo > 0)
                Hub.OnEventOpenPopupItemInfo(reward.Item);
        });
    }

    /// <summary>
    /// Before the first step a click does nothing. After it, a click either requests the reward or,
    /// if that isn't receivable, shows an alert.
    /// </summary>
    static void OnClickGetExplorationReward()
    {
        if (Book.IsRewardReceivable)
            Book.SendIllustratedBookExplorationStepRewardReceive();
        else if (Book.IllustratedBookExplorationStepNo > 0)
            Hub.OnEventAlert(Text("A79_ERROR_00301"));
    }

    void UpdateCumulativeDisplay()
    {
        var sums = Book.GetCumulativeAttr();
        Get<Node>(c_strSum + "/ImageBackground/TextNone").Active = sums.Count == 0;
        // Rows follow the order of AttrList rather than that of the sums. The filter on
        // ContainsKey also guarantees that the lookup by AttrId in the row callback finds its
        // entry.
        Rows.Fill(
            Get<Node>(c_strSum + "/ImageBackground/Scroll View/Viewport/Content"),
            UI.LoadAsset<Template>("GUI/PopupAchievement/CumulativeItem")!,
            Data.AttrList.Where(attr => sums.ContainsKey(attr.AttrId)), (row, attr) =>
            {
                GetLabel(row, "TextAttrName").Text = attr.Name;
                GetLabel(row, "TextAttrValue").Text = sums[attr.AttrId].ToString("#,##0");
            });
    }

    // Pages

    static IEnumerable<CsIllustratedBookType> TypesOf(int nCategoryId) =>
        Data.IllustratedBookTypeList.Where(type => type.IllustratedBookCategory?.CategoryId == nCategoryId);
    /// <summary>
    /// Searches all books on each call and keeps their order in the data, so the first result is
    /// the page that ChooseType selects.
    /// </summary>
    static List<CsIllustratedBook> BooksOf(CsIllustratedBookType type) =>
        Data.IllustratedBookList.FindAll(book => book.IllustratedBookType == type);
    static bool IsFound(CsIllustratedBook book) => Book.ActivationIllustratedBookIdList.Contains(book.IllustratedBookId);

    void ChooseType(CsIllustratedBookType? type)
    {
        m_nSelectBookType = type?.Type ?? 0;
        // Falls back to 0 both without a type and for a type without pages. DrawChapter then
        // leaves the page details alone.
        m_nSelectBookId = type == null ? 0 : BooksOf(type).FirstOrDefault()?.IllustratedBookId ?? 0;
        Get<ScrollView>(c_strPages + "Scroll View").ToStart();
        Redraw();
    }

    void DrawChapter()
    {
        // Searched only among the types of the selected category. Null means no such type, and the
        // grid of pages is then filled with nothing.
        var type = TypesOf(m_nSelectCategoryId).FirstOrDefault(type => type.Type == m_nSelectBookType);
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goType, TypesOf(m_nSelectCategoryId), (row, one) =>
        {
            // The name is a format string that takes the found and the total number: "Birds
            // {0}/{1}" with 3 of 12 pages gives "Birds 3/12".
            GetLabel(row, "Text").Text = string.Format(one.Name, BooksOf(one).Count(IsFound), BooksOf(one).Count);
            // Set explicitly because DrawExplorer colors labels gray in this same list.
            row.Get<Label>("Text").Color = UI.ColorWhite;
        }, type, ChooseType);
        var book = Data.GetIllustratedBook(m_nSelectBookId);
        Rows.Fill(Get<Node>(c_strPages + "Scroll View/Viewport/Content"), m_goBook, type == null ? [] : BooksOf(type), (cell, one) =>
        {
            UI.SetImage(cell.Get("Background/ImageIcon"), "GUI/Items/" + one.ImageName);
            // The lock is only a mark. A missing page can still be selected, and its details are
            // shown like those of a found one.
            cell.Get("Background/ImageLock").Active = !IsFound(one);
        }, book, one =>
        {
            m_nSelectBookId = one.IllustratedBookId;
            Redraw();
        });
        if (book != null)
            UpdateIllustratedBookInfoDisplay(book);
    }

    void UpdateIllustratedBookInfoDisplay(CsIllustratedBook book)
    {
        GetLabel(c_strPages + "ImagePoint/Text").Text = MyHero.ExplorationPoint.ToString("#,##0");
        UI.SetImage(Get<Node>(c_strPages + "Item/ImageItem/ImageIcon"), "GUI/Items/" + book.ImageName);
        GetLabel(c_strPages + "Item/TextItemName").Text = book.Name;
        GetLabel(c_strPages + "ItemInfo/TextInfo").Text = book.Description;
        // As with the reward slots, the layout decides how many rows there are, and rows without a
        // bonus are hidden.
        for (var i = 0; Node.Find($"{c_strPages}ItemAttr/OptionAttr{i}") is { } row; i++)
        {
            var attr = book.IllustratedBookAttrList.ElementAtOrDefault(i);
            if (row.Active = attr != null)
                (GetLabel(row, "TextAttrName").Text, GetLabel(row, "TextAttrValue").Text) = (
                    InColor(attr!, attr!.Attr.Name),
                    InColor(attr, attr.AttrValue.Value.ToString("#,##0"))
                );
        }
    }

    static string InColor(CsIllustratedBookAttr attr, string strText) =>
        $"<color={attr.IllustratedBookAttrGrade.ColorCode}>{strText}</color>";
}
