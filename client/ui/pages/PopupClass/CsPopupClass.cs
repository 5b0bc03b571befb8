/*
 * Lets the player look through the ranks, promote the hero and collect the reward of the current
 * rank. InitializeUI sets the fixed texts and the buttons, Shown selects the hero's own rank, and
 * Draw rebuilds what depends on the hero's state. Two ranks matter during drawing: the gauge and
 * the reward follow the hero's rank, while the emblem, gains and skills follow m_nSelectRank,
 * which the player changes through Choose. The two small windows over the page are only shown and
 * hidden, and Draw fills them even while they are closed.
 */
namespace Mrvn;

/// <summary>The ranks: what each of them gives, the next promotion, and the daily reward.</summary>
public class CsPopupClass : CsPopupSub
{
    /// <summary>Where to earn merit points, in the order of the buttons.</summary>
    static readonly (string Text, EnAutoStateType Quest)[] s_aShortCut =
        [
            ("A27_TXT_00012", EnAutoStateType.DimensionRaid),
            ("A27_TXT_00013", EnAutoStateType.SecretLetter),
            ("A27_TXT_00014", EnAutoStateType.MysteryBox),
        ];

    Template m_goToggleClass;
    Template m_goAccAttrItem;
    /// <summary>
    /// The rank number shown in the details, not the hero's own. It is kept as a number and looked
    /// up in Data again at each draw.
    /// </summary>
    int m_nSelectRank;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    /// <summary>
    /// Both are looked up at every use, so they follow a promotion at once. Rank is null for a hero
    /// without a rank, and NextRank is null at the top of the table; callers use that null to
    /// recognise the highest rank.
    /// </summary>
    static CsRank? Rank => Data.GetRank(MyHero.RankNo);
    static CsRank? NextRank => Data.GetRank(MyHero.RankNo + 1);

    protected override object[] Sources =>
        [Hub, CsSecretLetterQuestManager.Instance, CsMysteryBoxQuestManager.Instance, CsTrueHeroQuestManager.Instance];

    protected override void InitializeUI()
    {
        GetLabel("TextDailyExploit").Text = Text("A27_TXT_00007");
        GetLabel("TextReceiveComplete").Text = Text("A27_TXT_02001");
        GetLabel("TextMaxClass").Text = Text("A27_TXT_00005");
        Bind("ButtonReceive", "A27_BTN_00002", Commands.SendRankRewardReceive);
        Bind("ButtonClassUp", "A27_BTN_00003", OnClickButtonClassUp);
        Bind("ClassAttr/ButtonOpenPopupAccAttr", "PUBLIC_ACC_ATTRV", OpenPopupAccAttr);
        InitializePopup();
        GetLabel("ButtonClosePopupAccAttr/ImageBackground/TextPopupName").Text = Text("PUBLIC_ACC_ATTR");
        BindWindow("ButtonClosePopupAccAttr");
    }

    void InitializePopup()
    {
        const string c_strBack = "ButtonPopupClose/ImageBackground/";
        GetLabel(c_strBack + "TextName").Text = Text("A27_BTN_00004");
        GetLabel(c_strBack + "ImageGoods/Text").Text = Text("A27_TXT_00010");
        GetLabel(c_strBack + "TextDescription").Text = Text("A27_TXT_00011");
        Rows.Fill(Get<Node>(c_strBack + "ShortCutList"), s_aShortCut, (button, shortCut) =>
        {
            GetLabel(button, "Text").Text = Text(shortCut.Text);
            Bind(button.Get<Button>(), () => OnClickButtonShortCut(shortCut.Quest));
        });
        BindWindow("ButtonPopupClose");
        Bind(Get<Button>("ButtonGetExploit"), () => Get<Node>("ButtonPopupClose").Active = true);
    }

    /// <summary>A window that closes with a click anywhere.</summary>
    void BindWindow(string strWindow)
    {
        // Click and Escape share the same Close, which only hides the window. The node stays
        // alive, so setting Active to true is enough to open it again.
        var window = Get<Node>(strWindow);
        Bind(window.Get<Button>(), Close);
        EscapeKey.Closes(window, Close);

        void Close() => window.Active = false;
    }

    protected override void Shown()
    {
        base.Shown();
        // Each showing starts at the hero's own rank; a rank picked in an earlier showing is not
        // kept.
        m_nSelectRank = MyHero.RankNo;
    }

    // Close if the hero has no rank yet.
    protected override void Update()
    {
        base.Update();
        if (Rank == null)
            Hub.OnEventCloseAllPopup();
    }

    /// <summary>
    /// Asks for the rank directly above the current one, read at the moment of the click.
    /// UpdateSelectedRank shows this button only if such a rank exists.
    /// </summary>
    void OnClickButtonClassUp() => Commands.SendRankAcquire(MyHero.RankNo + 1);
    void OpenPopupAccAttr() => Get<Node>("ButtonClosePopupAccAttr").Active = true;

    static void OnClickButtonShortCut(EnAutoStateType enQuest)
    {
        GoTo.Quest(enQuest);
        Hub.OnEventCloseAllPopup();
    }

    /// <summary>
    /// Moves the details to the rank just gained. This relies on MyHero.RankNo already holding the
    /// new number when the event arrives; otherwise the old rank would stay selected.
    /// </summary>
    void OnEventRankAcquire() => m_nSelectRank = MyHero.RankNo;

    [Hears("EventRankRewardReceive", "EventDateChanged", "EventBagChanged", "EventExploitPointItemUse",
        "EventHeroSecretLetterQuestCompleted", "EventHeroMysteryBoxQuestCompleted", "EventTrueHeroQuestComplete")]
    protected override void Draw()
    {
        // The rest needs a rank to read pictures, rewards and attributes from. A hero without one
        // gets no drawing here, and Update closes the popup.
        if (Rank is not { } rank)
            return;
        UI.SetImage(Get<Node>("ImageIconClass"), IconOf(rank));
        GetLabel("TextClass").Text = NameOf(rank);
        UpdateGuageClassUpExp(rank);
        UpdateReward(rank);
        Rows.Fill(
            Get<Node>("ClassList/Viewport/Content"),
            m_goToggleClass,
            Data.RankList,
            DrawToggleClass,
            Data.GetRank(m_nSelectRank),
            Choose
        );
        // If the selected number is not in the table, the details fall back to the hero's own
        // rank.
        UpdateSelectedRank(Data.GetRank(m_nSelectRank) ?? rank);
        Rows.Fill(
            Get<Node>("ButtonClosePopupAccAttr/ImageBackground/Scroll View/Viewport/Content"),
            m_goAccAttrItem,
            rank.RankAttrList,
            (row, attr) =>
            (GetLabel(row, "TextAttrName").Text, GetLabel(row, "TextAttrValue").Text) = (
                attr.Attr?.Name ?? "",
                (attr.AttrValueInfo?.Value ?? 0).ToString("#,##0")
            )
    );
        // The shortcuts lead away to a quest, so they are disabled on the guild island and inside
        // a dungeon. This is checked at each draw, not at the click.
        foreach (var button in Get<Node>("ButtonPopupClose/ImageBackground/ShortCutList").FindAll<Button>())
            UI.DisplayButtonInteractable(button, !CsGuildManager.IsOnIsland && UI.DungeonInNow == EnDungeon.None);
    }

    static string IconOf(CsRank rank) => $"GUI/PopupClass/ico_class_{rank.RankNo}";
    static string NameOf(CsRank rank) => Text("A27_TXT_01001", rank.ColorCode, rank.Name);

    static void DrawToggleClass(Node row, CsRank rank)
    {
        UI.SetImage(row.Get("ImageIconClass"), IconOf(rank));
        GetLabel(row, "TextClass").Text = NameOf(rank);
        row.Get("ImageDim").Active = rank.RankNo > MyHero.RankNo;
    }

    void Choose(CsRank rank)
    {
        m_nSelectRank = rank.RankNo;
        Redraw();
    }

    /// <summary>Merit points towards the next rank. At the highest rank the gauge is full.</summary>
    void UpdateGuageClassUpExp(CsRank rank)
    {
        // At the highest rank there is no next requirement, so the rank's own one is used for both
        // numbers of the text: with a requirement of 9000 it reads 9000 of 9000, however many
        // points the hero has. Below that, the hero's real points are shown and may exceed the
        // requirement until he is promoted.
        var nNeed = (NextRank ?? rank).RequiredExploitPoint;
        var gauge = Get<Slider>("GuageClassUpExp");
        (gauge.Max, gauge.Value) = (nNeed, MyHero.ExploitPoint);
        GetLabel("ImageRankUpExploit/TextRankupExploitValue").Text = Text(
            "INPUT_SLASH",
            (NextRank == null ? nNeed : MyHero.ExploitPoint).ToString("#,##0"),
            nNeed.ToString("#,##0")
        );
        GetLabel("TextDailyExploitValue").Text = Text("INPUT_SLASH", MyHero.DailyExploitPoint, MyHero.VipLevel.DailyMaxExploitPoint);
    }

    void UpdateReward(CsRank rank)
    {
        GetLabel("ImageRewardGold/TextValue").Text = (rank.GoldReward?.Value ?? 0).ToString("#,##0");
        Rows.Fill(Get<Node>("ItemRewardList"), rank.RankRewardList, (slot, reward) => UI.DisplayItem(slot, reward.ItemReward));
        // Both the day and the rank must match. If the reward was taken today at rank 3 and the
        // hero then rises to rank 4, the date still matches but the rank does not, so the receive
        // button appears again.
        var bReceived =
            MyHero.RankRewardReceivedDate.Date == MyHero.CurrentDateTime.Date && MyHero.RankRewardReceivedRankNo == MyHero.RankNo;
        Get<Node>("ButtonReceive").Active = !bReceived;
        Get<Node>("TextReceiveComplete").Active = bReceived;
    }

    void UpdateSelectedRank(CsRank rank)
    {
        UI.SetImage(Get<Node>("ImageClassEmblem"), IconOf(rank));
        GetLabel("TextClassName").Text = NameOf(rank);
        // GainsOf is lazy; the spread runs it once into an array, because UpdateClassAttr needs
        // its length and access by index.
        UpdateClassAttr([.. GainsOf(rank)]);
        // Looks for a skill that requires exactly the selected rank, so a skill unlocked at a
        // lower rank is not listed again here. Without a match the name is null and ShowSkill
        // hides the label.
        ShowSkill("TextRankActiveSkill", Data.RankActiveSkillList.Find(rank.RankNo, skill => skill.RequiredRankNo)?.Name);
        ShowSkill("TextRankPassiveSkill", Data.RankPassiveSkillList.Find(rank.RankNo, skill => skill.RequiredRankNo)?.Name);
        UpdateClassInfo(rank);
        var bMine = rank.RankNo == MyHero.RankNo;
        // Depends on the selected rank being the last entry of RankList, so the list must be in
        // ascending order. The hero's own rank plays no part: the text also appears when a
        // lower-ranked hero looks at the top rank.
        Get<Node>("TextMaxClass").Active = rank == Data.RankList.LastOrDefault();
        Get<Node>("ButtonClassUp").Active = bMine && NextRank != null;
        // Without a next rank the right side is null, and a comparison with null is false, so the
        // button is disabled without a separate check.
        UI.DisplayButtonInteractable(Get<Button>("ButtonClassUp"), MyHero.ExploitPoint >= NextRank?.RequiredExploitPoint);
    }

    /// <summary>
    /// Fills rows that already exist in the layout, named OptionAttr0, OptionAttr1 and so on. The
    /// loop ends at the first missing number, so the names must have no gaps, and gains beyond the
    /// last row are not shown.
    /// </summary>
    void UpdateClassAttr((CsAttr Attr, long Value)[] aGain)
    {
        for (var i = 0; Get<Node>("ClassAttr").Find($"OptionAttr{i}") is { } row; i++)
        {
            // Rows without a gain are hidden, which also clears what a previously selected rank
            // left there. For the others ValueText picks the format by attribute id: a gain of
            // 2000 reads 25 for id 6 (2000 / 8000 * 100), 40 for id 10 (2000 / 5000 * 100) and 20
            // for id 8 (2000 / 100).
            row.Active = i < aGain.Length;
            if (row.Active)
                (GetLabel(row, "TextAttrName").Text, GetLabel(row, "TextAttrValue").Text) = (
                    aGain[i].Attr.Name,
                    ValueText(aGain[i].Attr.AttrId, aGain[i].Value)
                );
        }
    }

    /// <summary>
    /// The text is set even for a null name, since the label is then hidden anyway.
    /// </summary>
    void ShowSkill(string strLabel, string? strSkill)
    {
        GetLabel("ClassAttr/" + strLabel).Text = Text("A27_TXT_00015", strSkill);
        Get<Node>("ClassAttr/" + strLabel).Active = strSkill != null;
    }

    /// <summary>What a rank adds to the one below it.</summary>
    static IEnumerable<(CsAttr Attr, long Value)> GainsOf(CsRank rank)
    {
        // The lowest rank has nothing below it, so its full values count as gains. Otherwise the
        // value of the same attribute one rank down is subtracted, or 0 if that rank lacks it: 300
        // here and 220 below give 80. Attributes that stay equal or fall are left out.
        var listBelow = Data.GetRank(rank.RankNo - 1)?.RankAttrList ?? [];
        return rank
            .RankAttrList.Select(attr =>
                (
                    attr.Attr,
                    Value: (long)(attr.AttrValueInfo?.Value ?? 0)
                        - (listBelow.Find(attr.Attr, below => below.Attr)?.AttrValueInfo?.Value ?? 0)
                )
            )
            .Where(gain => gain.Attr != null && gain.Value > 0);
    }

    /// <summary>Some attributes are shown as percentages. For the first ones, each further point adds less.</summary>
    static string ValueText(int nAttrId, long lValue) => nAttrId switch
    {
        6 or 7 => (lValue / (lValue + 6000f) * 100).ToString("0.#"),
        10 or 11 => (lValue / (lValue + 3000f) * 100).ToString("0.#"),
        8 or 9 or (>= 20 and <= 28 and not 24) => (lValue / 100f).ToString("0.#"),
        _ => lValue.ToString("#,##0"),
    };

    void UpdateClassInfo(CsRank rank)
    {
        // Compares the selected rank with the hero's. Higher ranks get the closed lock and lower
        // ones the open lock; the hero's own rank has no lock picture, hence the null.
        var (strLock, strKey) = rank.RankNo.CompareTo(MyHero.RankNo) switch
        {
            > 0 => ("GUI/PopupClass/ico_lock_on", "A27_TXT_00009"),
            < 0 => ("GUI/PopupClass/ico_lock_off", "A27_TXT_00004"),
            _ => (null, "A27_TXT_00008"),
        };
        ShowImage(Get<Node>("ClassInfo/ImageLock"), strLock);
        GetLabel("ClassInfo/TextClassInfo").Text = Text(strKey);
    }
}
