namespace Mrvn;

/// <summary>The rankings, which are defined in CsPopupRanking.Kinds.cs. Shows the tab's first one by default.</summary>
public partial class CsPopupRanking : CsPopupSub
{
    /// <summary>Rows added per frame, so that a long ranking opens without delay.</summary>
    const int c_nRowsAtOnce = 10;

    /// <summary>The medals for the first places, and the colours of their numbers.</summary>
    static readonly (string Metal, Color Color)[] s_aWreath =
    [
        ("gold", Color.Of(254, 148, 0)),
        ("silver", Color.Of(40, 121, 255)),
        ("bronze", Color.Of(206, 170, 139)),
    ];

    Template m_goRankingItem;
    Template m_goRankingRewardItem;
    Kind? m_chosen;
    Kind? m_asked;

    /// <summary>A request has been sent. If it was refused, the player has already seen the error, so it isn't repeated.</summary>
    bool m_bSent;
    int m_nAskedJobId;
    Answer? m_answer;
    int m_nRows;

    protected override object[] Sources => [Hub, CsPresentManager.Instance, CsGuildManager.Instance];

    IEnumerable<Kind> Kinds => AllKinds.Where(kind => kind.Tab == Tab);
    Kind Current => m_chosen?.Tab == Tab ? m_chosen : Kinds.First();

    protected override void InitializeUI()
    {
        GetLabel("PanelRight/PanelRanking/TextRanking").Text = Text("A16_TXT_00003");
        GetLabel("PanelRight/PanelRanking/TextNobody/Text").Text = Text("A16_TXT_NOBODY");
        GetLabel("PanelRight/ImageRankTop/PanelYesterday/TextName").Text = Text("A16_TXT_00008");
        Bind("PanelRight/ImageRankTop/ButtonRewardCheck", "A16_NAME_00001", () => ShowRewards(true));
        Bind(Get<Button>("PanelRight/ImageRankTop/ButtonReward"), () => Current.Prize?.Take());
        GetLabel("RankingReward/ImageBackGround/PanelTop/Text").Text = Text("A16_NAME_00001");
        Bind(Get<Button>("RankingReward/ImageBackGround/PanelTop/ButtonClose"), () => ShowRewards(false));
        EscapeKey.Closes(Get<Node>("RankingReward"), () => ShowRewards(false));
    }

    /// <summary>Each tab starts with its first ranking.</summary>
    protected override void TabShown()
    {
        m_asked = null;
        Choose(Kinds.First());
    }

    /// <summary>For pages that send the player here to claim his reward in the level ranking.</summary>
    public static void ShowLevels()
    {
        CsUIManager.Instance.Refresh(); // the menu may have opened just now
        var frame = CsUIManager.Instance.Get<CsPopupMain>();
        if (frame != null)
            frame.Then<CsPopupRanking>(page => page.ChangeToggleLevelRanking());
    }

    public void ChangeToggleLevelRanking()
    {
        if (Tab == m_level.Tab)
            Choose(m_level);
    }

    protected override void Update()
    {
        base.Update();
        if (m_asked != Current)
            Ask();
        if (m_nRows >= Places.Count)
            return;
        m_nRows += c_nRowsAtOnce;
        Redraw();
    }

    static bool IsBusy => Commands.WaitResponse || Presents.WaitResponse || CsGuildManager.Instance.WaitResponse;

    /// <summary>Repeats a request that was dropped because the server was busy.</summary>
    protected override void EverySecond()
    {
        if (m_answer?.Kind != Current && !m_bSent)
            Ask();
    }

    void Ask()
    {
        if (m_answer?.Kind != Current)
            m_nRows = 0; // otherwise, the list stays where the player has scrolled it
        m_asked = Current;
        var bWasBusy = IsBusy;
        Current.Ask(this);
        m_bSent = !bWasBusy && IsBusy;
    }

    /// <summary>Ignores late answers to earlier requests, as the player may have moved on.</summary>
    void Take(Answer answer)
    {
        if (answer.Kind == Current)
            m_answer = answer;
    }

    List<Place> Places => m_answer?.Kind == Current ? m_answer.Places : [];

    protected override void Draw()
    {
        var kind = Current;
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            UI.LoadAsset<Template>("GUI/PopupRanking/ToggleRanking")!,
            Kinds,
            DrawKind,
            kind,
            Choose
        );
        var top = Get<Node>("PanelRight/ImageRankTop");
        GetLabel(top, "PanelMyRanking/TextName").Text = Text(kind.MineKey);
        GetLabel(top, "PanelMyRanking/TextMyRank").Text = m_answer?.Kind == kind ? m_answer.Mine ?? Text("A16_TXT_00002") : "";
        DrawPrize(top, kind.Prize);
        var panel = Get<Node>("PanelRight/PanelRanking");
        GetLabel(panel, "TextNation").Text = Text(kind.TagKey);
        GetLabel(panel, "TextName").Text = Text(kind.NameKey);
        GetLabel(panel, "TextPoint").Text = Text(kind.ValueKey);
        Rows.Fill(panel.Get("Scroll View/Viewport/Content"), m_goRankingItem, Places.Take(m_nRows), DrawPlace);
        panel.Get("TextNobody").Active = m_answer?.Kind == kind && Places.Count == 0;
    }

    void Choose(Kind kind)
    {
        m_chosen = kind;
        Redraw();
    }

    /// <summary>Only the daily ranking has a mark; the weekly ones are just claimed on their pages.</summary>
    void DrawKind(Node toggle, Kind kind)
    {
        GetLabel(toggle, "TextName").Text = kind.Name;
        toggle.Get("Image").Active = kind == m_level && kind.Prize is { IsReady: true };
    }

    static void DrawPlace(Node row, Place place)
    {
        var (strMetal, color) = place.No >= 1 && place.No <= s_aWreath.Length ? s_aWreath[place.No - 1] : (null, Color.White);
        ShowImage(row.Get("ImageRank"), strMetal == null ? null : "GUI/PopupRanking/frm_wreath_" + strMetal);
        var rank = GetLabel(row, "TextRank");
        (rank.Text, rank.Color) = (place.No.ToString("#,##0"), color);
        ShowImage(row.Get("Tag/Image"), place.Emblem);
        GetLabel(row, "Tag/TextNationName").Text = place.Tag;
        GetLabel(row, "TextHeroName").Text = place.Name;
        GetLabel(row, "TextBattlePower").Text = place.Value;
    }

    // Rewards for the ranks

    static void DrawPrize(Node top, Prize? prize)
    {
        foreach (var strPart in (ReadOnlySpan<string>)["PanelYesterday", "ButtonRewardCheck", "ButtonReward"])
            top.Get(strPart).Active = prize != null;
        if (prize == null)
            return;
        GetLabel(top, "PanelYesterday/TextMyRank").Text = prize.Place() > 0 ? prize.Place().ToString("#,##0") : Text("A16_TXT_00002");
        UI.SetImage(top.Get("ButtonReward"), $"GUI/Common/ico_gift0{(prize.IsReady ? 2 : prize.IsPlaced ? 3 : 1)}");
        top.Get<Button>("ButtonReward").Interactable = prize.IsReady;
    }

    void ShowRewards(bool bShow)
    {
        Get<Node>("RankingReward").Active = bShow;
        Get<ScrollView>("RankingReward/ImageBackGround/RankingRewardList").ToStart();
        if (bShow && Current.Prize is { } prize)
            Rows.Fill(
                Get<Node>("RankingReward/ImageBackGround/RankingRewardList/Viewport/Content"),
                m_goRankingRewardItem,
                prize.Bands(),
                DrawBand
            );
    }

    static void DrawBand(Node row, Band band)
    {
        GetLabel(row, "TextRanking").Text =
            band.High == band.Low ? Text("INPUT_RANK", band.Low) : Text("INPUT_RANK_RANGE", band.High, band.Low);
        Rows.Fill(row.Get("ItemSlotList"), band.Rewards, (slot, reward) => UI.DisplayItem(slot, reward));
    }
}
