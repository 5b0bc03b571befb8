/*
 * Lists the accomplishments of one category with their progress and rewards, under a bar for the
 * overall share claimed. Draw rebuilds everything from the game data and the manager: the top bar,
 * the category toggles and then the filtered, sorted rows. StateOf is the common basis for the
 * filter, the sort order, the category notices and each row's buttons. Toggles only change
 * m_nAccomplishmentCategoryId or m_bDisplay and redraw. Claims go to the manager as requests, and
 * their events both refresh the page and show a toast.
 */
namespace Mrvn;

/// <summary>
/// All accomplishments by category. Those with a reward to claim come first; those claimed earlier are hidden unless the player asks for
/// them.
/// </summary>
public class CsPopupAttainment : CsPopupSub
{
    const string c_strList = "RightPanel/ScrollViewAccomplishment/Viewport/Content";
    const int c_nTitle = 1;

    public enum EnAccomplishmentCategories { Growth = 1, Adventure, War, Collection }

    /// <summary>
    /// The order of these values is the sort order of the list, so moving one rearranges the page.
    /// </summary>
    enum EnState { Complete, OnTheWay, Rewarded }

    Template m_goAccomplishmentItem;
    int m_nAccomplishmentCategoryId = (int)EnAccomplishmentCategories.Growth;
    bool m_bDisplay;

    /// <summary>How many rewards had been claimed when the player pressed "claim all".</summary>
    int m_nRewardListCount;

    static CsAccomplishmentManager Manager => CsAccomplishmentManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel("TopPanel/TextAccomplishmentProgress").Text = Text("A82_TXT_00001");
        GetLabel("TopPanel/TextAccomplishmentScore").Text = Text("A82_TXT_00002");
        GetLabel("RightPanel/TextClear").Text = Text("A82_TXT_00005");
        Bind("TopPanel/ButtonReceiveAll", "A82_BTN_00001", OnClickButtonReceiveAll);
        var show = Get<Toggle>("LeftPanel/ToggleShowReceiveAccomplishment");
        GetLabel(show.Node, "Text").Text = Text("A82_TXT_00003");
        show.SetSilently(false);
        show.Changed.Set(OnValueChangedShowReceiveAccomplishment);
    }

    /// <summary>
    /// Progress is tested first, so Rewarded and Complete both imply that the objective is reached.
    /// With an objective of 100, a value of 99 is OnTheWay; 100 is Complete until the reward is
    /// claimed.
    /// </summary>
    static EnState StateOf(CsAccomplishment accomplishment) =>
        Manager.ProgressOf(accomplishment) is var (lValue, lObjective) && lValue < lObjective ? EnState.OnTheWay
        : Manager.IsRewarded(accomplishment) ? EnState.Rewarded
        : EnState.Complete;

    [Hears(
        "EventAccomplishmentRewardReceive",
        "EventAccomplishmentRewardReceiveAll",
        "EventAccMonsterKillCountUpdated",
        "EventAccNationWarCommanderKillCountUpdated",
        "EventMyHeroLevelUp",
        "EventBagChanged")]
    protected override void Draw()
    {
        UpdateTop();
        DrawCategories();
        // OrderBy is stable, so accomplishments in the same state keep the order of the game data.
        var list = Data
            .AccomplishmentList.Where(accomplishment =>
                accomplishment.AccomplishmentCategory?.CategoryId == m_nAccomplishmentCategoryId
                && (m_bDisplay || StateOf(accomplishment) != EnState.Rewarded)
            )
            .OrderBy(StateOf)
            .ToList();
        Rows.Fill(Get<Node>(c_strList), m_goAccomplishmentItem, list, UpdateAccomplishmentItem);
        Get<Node>("RightPanel/TextClear").Active = list.Count == 0;
    }

    void UpdateTop()
    {
        // The bar counts accomplishments, while the score below adds up their points. A claimed id
        // that the game data no longer has adds 0 points but still counts in the bar.
        var (nAll, nRewarded) = (Data.AccomplishmentList.Count, Manager.RewardedAccomplishmentList.Count);
        DrawPart(Get<Slider>("TopPanel/SliderAccomplishment"), GetLabel("TopPanel/SliderAccomplishment/TextPercent"), nRewarded, nAll);
        GetLabel("TopPanel/TextTotalScore").Text = Manager
            .RewardedAccomplishmentList.Sum(nId => Data.GetAccomplishment(nId)?.Point ?? 0)
            .ToString("#,##0");
    }

    /// <summary>A progress bar with its percentage. If the maximum is 0, it shows 0 %.</summary>
    static void DrawPart(Slider slider, Label percent, long lValue, long lMax)
    {
        // Progress may run past its objective: 12 of 10 is cut to 10 and shows 100 %. The maximum
        // must not be negative, as Math.Clamp throws when its upper bound lies below its lower
        // one.
        lValue = Math.Clamp(lValue, 0, lMax);
        (slider.Max, slider.Value) = (Math.Max(1, lMax), lValue);
        // The cast drops the fraction, so 3 of 8 gives 37, and 100 appears only when the maximum
        // is reached.
        percent.Text = Text("PUBLIC_TXT_PER", lMax <= 0 ? 0 : (int)((float)lValue / lMax * 100));
    }

    void DrawCategories() =>
        Rows.Fill(
            Get<Node>("LeftPanel/Content"),
            "ToggleContent",
            [.. Data.AccomplishmentCategoryList.Index()],
            category => category.Index,
            (toggle, category) => DrawCategory(toggle, category.Item)
        );

    void DrawCategory(Node toggle, CsAccomplishmentCategory category)
    {
        GetLabel(toggle, "Text").Text = category.Name;
        // Looks at the whole category regardless of the "show claimed" toggle, so the player sees
        // unclaimed rewards in categories that aren't selected.
        toggle.Get("ImageNotice").Active = Data.AccomplishmentList.Exists(accomplishment =>
            accomplishment.AccomplishmentCategory == category && StateOf(accomplishment) == EnState.Complete
        );
        Rows.Offer(
            toggle.Get<Toggle>(),
            category.CategoryId,
            category.CategoryId == m_nAccomplishmentCategoryId,
            OnValueChangedToggleContent
        );
    }

    void OnValueChangedToggleContent(int nCategoryId)
    {
        m_nAccomplishmentCategoryId = nCategoryId;
        Redraw();
    }

    void OnValueChangedShowReceiveAccomplishment(bool bOn)
    {
        m_bDisplay = bOn;
        UI.PlayUISound(EnUISoundType.Toggle);
        Redraw();
    }

    void UpdateAccomplishmentItem(Node row, CsAccomplishment accomplishment)
    {
        // A title reward has no claim button: it shows TextProgress until it counts as rewarded.
        // Other rewards show the button until then, interactable only in the Complete state. Once
        // rewarded, both kinds show TextReceive instead.
        var (enState, bTitle) = (StateOf(accomplishment), accomplishment.RewardType == c_nTitle);
        var (lValue, lObjective) = Manager.ProgressOf(accomplishment);
        GetLabel(row, "ImageWreath/Text").Text = accomplishment.Point.ToString();
        GetLabel(row, "AccomplishmentInfo/TextName").Text = accomplishment.Name;
        // The objective is inserted into the text from the game data; if it can't be resolved, the
        // line is left empty rather than shown with a gap.
        GetLabel(row, "AccomplishmentInfo/TextObjective").Text = ObjectiveOf(accomplishment) is { } strObjective
            ? string.Format(accomplishment.ObjectiveText, strObjective)
            : "";
        DrawPart(row.Get<Slider>("AccomplishmentInfo/Slider"), GetLabel(row, "AccomplishmentInfo/Slider/Text"), lValue, lObjective);
        DrawReward(row, accomplishment, bTitle);

        var button = row.Get<Button>("ButtonReceive");
        GetLabel(button.Node, "Text").Text = Text("A82_BTN_00002");
        button.Node.Active = !bTitle && enState != EnState.Rewarded;
        UI.DisplayButtonInteractable(button, enState == EnState.Complete);
        // The handler captures this row's accomplishment, so it has to be bound again whenever the
        // row is filled.
        Bind(button, () => Manager.SendAccomplishmentRewardReceive(accomplishment.AccomplishmentId));
        GetLabel(row, "TextProgress").Text = Text("A82_TXT_00006");
        row.Get("TextProgress").Active = bTitle && enState != EnState.Rewarded;
        GetLabel(row, "TextReceive").Text = Text("A82_TXT_00004");
        row.Get("TextReceive").Active = enState == EnState.Rewarded;
    }

    /// <summary>Null if the game data lacks the quest, grade or category concerned.</summary>
    static string? ObjectiveOf(CsAccomplishment accomplishment) => (EnAccomplishment)accomplishment.Type switch
    {
        EnAccomplishment.MaxMainQuest => Data.GetMainQuest((int)accomplishment.ObjectiveValue)?.Title,
        EnAccomplishment.MaxAcquisitionMainGearGrade => Data.GetMainGearGrade((int)accomplishment.ObjectiveValue)?.Name,
        EnAccomplishment.ActivateCreatureCardCollection => Data.GetCreatureCardCategory((int)accomplishment.ObjectiveValue)?.Name,
        _ => accomplishment.ObjectiveValue.ToString("#,##0"),
    };

    static void DrawReward(Node row, CsAccomplishment accomplishment, bool bTitle)
    {
        (row.Get("TextRewardTitle").Active, row.Get("ItemSlot").Active) = (bTitle, !bTitle);
        // Item slot and title label exclude each other; the title's colour comes from its grade,
        // or is FFFFFF without one.
        if (!bTitle)
            UI.DisplayItem(row.Get("ItemSlot"), accomplishment.ItemReward, EnItemSlotSize.Small);
        else if (Data.GetTitle(accomplishment.RewardTitleId) is { } title)
            GetLabel(row, "TextRewardTitle").Text = $"<color={title.TitleGrade?.ColorCode ?? "FFFFFF"}>{title.Name}</color>";
    }

    void OnClickButtonReceiveAll()
    {
        // Must be stored before the request goes out, because the reply is judged by comparing
        // against it.
        m_nRewardListCount = Manager.RewardedAccomplishmentList.Count;
        Manager.SendAccomplishmentRewardReceiveAll();
    }

    void OnEventAccomplishmentRewardReceive() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A82_TXT_02001"));

    /// <summary>
    /// An unchanged count means that nothing was claimed. With 12 before, 12 afterwards picks
    /// A82_TXT_02003 and 15 picks A82_TXT_02002. This relies on the manager having updated its list
    /// by the time the event arrives.
    /// </summary>
    void OnEventAccomplishmentRewardReceiveAll() =>
        Hub.OnEventToastMessage(
            EnToastType.Normal,
            Text(Manager.RewardedAccomplishmentList.Count == m_nRewardListCount ? "A82_TXT_02003" : "A82_TXT_02002")
        );
}

/// <summary>A page that consists only of its template.</summary>
public class CsPopupAccomplishment : CsPopupSub;
