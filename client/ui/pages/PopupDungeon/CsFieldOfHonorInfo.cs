/*
 * Runs the arena page on three sets of data that arrive by event: past duels, opponents and the
 * top ranking. Display asks for the first two, and the ranking button asks for the third, whose
 * arrival opens the ranking window. Draw fills the main page from these arrays and from
 * Data.FieldOfHonor, then the ranking and the shop, which are skipped while their windows are
 * hidden. The ranking grows by ten rows a frame in Update until the whole list is shown.
 */
using System.Globalization;
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The arena: the hero's rank, opponents to challenge, the reward for yesterday's rank, the full ranking, and a shop that takes honour
/// points.
/// </summary>
public class CsFieldOfHonorInfo : CsDungeonInfo
{
    /// <summary>
    /// The second number is how many slots there are, ButtonReward0 and ButtonReward1, both in the
    /// reward frame and in a ranking row.
    /// </summary>
    const int c_nRowsAtOnce = 10, c_nMostPrizes = 2;
    const string c_strRanking = "ImageBackground/ImageRanking/", c_strShop = "ImageBackground/HonorShop/";

    Template m_goRanker;
    Template m_goShopProduct;

    /// <summary>
    /// The arrays start empty rather than null, because the page is drawn before the answers
    /// arrive.
    /// </summary>
    PDFieldOfHonorHistory[] m_aHistory = [];
    PDFieldOfHonorHero[] m_pdFieldOfHonorHero = [];
    PDFieldOfHonorRanking[] m_pdFieldOfHonorRanking = [];

    /// <summary>How many rows of the ranking are shown so far.</summary>
    int m_nLoadCount;

    /// <summary>
    /// This replaces the list of the base class, so Hub and Dungeons have to be repeated.
    /// </summary>
    protected override object[] Sources => [Hub, Dungeons, CsJobChangeManager.Instance];

    static CsFieldOfHonor Field => Data.FieldOfHonor!;

    protected override void InitializeUI()
    {
        base.InitializeUI();
        Bind(Get<Button>("ImageBackground/ImageRewardFrame/ButtonGetReawrd"), () => Dungeons.SendFieldOfHonorRankingRewardReceive());
        Bind(Get<Button>("ImageBackground/ButtonOpenRanking"), () => Dungeons.SendOnEventResFieldOfHonorTopRankingList());
        Bind(Get<Button>("ImageBackground/ButtonHonorShop"), () => ShowPart("HonorShop", true));
        BindWindow("ImageRanking", c_strRanking);
        // The shop's close button lies one level deeper than that of the ranking, in a background
        // of its own. The node to hide and the path to the button are therefore passed separately.
        BindWindow("HonorShop", c_strShop + "ImageBackground/");
    }

    void BindWindow(string strPart, string strFrame)
    {
        Bind(Get<Button>(strFrame + "ButtonClose"), () => ShowPart(strPart, false));
        EscapeKey.Closes(Get<Node>("ImageBackground/" + strPart), () => ShowPart(strPart, false));
    }

    /// <summary>
    /// The redraw is needed when a window opens, since its contents are not drawn while it is
    /// hidden.
    /// </summary>
    void ShowPart(string strPart, bool bShow)
    {
        Get<Node>("ImageBackground/" + strPart).Active = bShow;
        Redraw();
    }

    /// <summary>
    /// The base class stores the kind and draws the page with what is known so far. The request
    /// then brings the duels and opponents.
    /// </summary>
    public override void Display(CsDungeonKind kind)
    {
        base.Display(kind);
        Dungeons.SendFieldOfHonorInfo();
    }

    /// <summary>A server may leave places empty, here and in the ranking.</summary>
    void OnEventFieldOfHonorInfo(PDFieldOfHonorHistory[] aHistory, PDFieldOfHonorHero?[] aHero) =>
        (m_aHistory, m_pdFieldOfHonorHero) = (aHistory, [.. aHero.OfType<PDFieldOfHonorHero>()]);

    /// <summary>The hero who changed class may be one of the opponents. The event doesn't say, so reload them all.</summary>
    void OnEventHeroJobChanged() => Dungeons.SendFieldOfHonorInfo();

    [Hears(
        "EventFieldOfHonorRankingRewardReceive",
        "EventFieldOfHonorDailyRankingUpdated",
        "EventHonorShopProductBuy",
        "EventDateChanged"
    )]
    protected override void Draw()
    {
        // A rank of 0 means that the hero has none, and the label stays blank.
        GetLabel("ImageBackground/ImageFrameMyInfo/TextRankValue").Text =
            Field.MyRanking > 0 ? Text("A31_TXT_00002", Field.MyRanking) : "";
        GetLabel("ImageBackground/ImageFrameMyInfo/TextCpValue").Text = MyHero.BattlePower.ToString("#,##0");
        GetLabel("ImageBackground/ImageFrameMyInfo/TextCountValue").Text = Kind.Count;
        Get<Node>("ImageBackground/TextDuels").Active = m_aHistory.Length > 0;
        Rows.Fill(Get<Node>("ImageBackground/ImageHistory"), m_aHistory, (row, history) => row.Get<Label>().Text = TextOf(history));
        Rows.Fill(Get<Node>("ImageBackground/BattleList"), m_pdFieldOfHonorHero, DrawTarget);
        DrawRewards(Get<Node>("ImageBackground/ImageRewardFrame"), Field.DailyfieldOfHonorRanking);
        GetLabel("ImageBackground/ImageRewardFrame/TextResetGuide").Text = Text("A31_TXT_00012", Field.DailyfieldOfHonorRanking);
        // The reward can be claimed if the hero had a rank and that day's ranking isn't the one
        // last rewarded. With ranking number 12 and 11 rewarded the button works; once 12 is
        // rewarded it doesn't.
        UI.DisplayButtonInteractable(Get<Button>("ImageBackground/ImageRewardFrame/ButtonGetReawrd"),
            Field.DailyfieldOfHonorRanking != 0 && Field.DailyFieldOfHonorRankingNo != Field.RewardedDailyFieldOfHonorRankingNo);
        DrawRanking();
        DrawShop();
    }

    void OnEventFieldOfHonorRankingRewardReceive() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A30_TXT_02001"));

    /// <summary>
    /// The subtraction compares moments, offsets included: 12:00 at +8 minus 03:59 at +0 is one
    /// minute. The DateTimeOffset constructor throws if the date is marked as local or UTC and the
    /// offset doesn't match.
    /// </summary>
    static string TextOf(PDFieldOfHonorHistory history)
    {
        // Calculated on the server's clock, so the player's time zone doesn't matter. Right after a duel the entry may be slightly in the
        // future.
        var elapsed = new DateTimeOffset(MyHero.CurrentDateTime, MyHero.TimeOffset.Offset) - history.regTime;
        var strTime = CsPopupBlackList.Ago(MyHero.CurrentDateTime, elapsed < TimeSpan.Zero ? TimeSpan.Zero : elapsed);
        // The first flag tells the two pairs of texts apart, the second a win from a loss. The
        // four cases cover both flags completely, and the texts share the same arguments in the
        // same order.
        return Text((history.isChallenged, history.isWin) switch
        {
            (true, true) => "A31_TXT_00008",
            (true, false) => "A31_TXT_00009",
            (false, true) => "A31_TXT_00010",
            (false, false) => "A31_TXT_00011",
        }, strTime, history.targetHeroName, history.ranking);
    }

    // Opponents

    void DrawTarget(Node row, PDFieldOfHonorHero hero)
    {
        UI.SetImage(row.Get("ImageJob"), $"GUI/Common/ico_small_emblem_off_{hero.jobId}");
        GetLabel(row, "TextRank").Text = Text("A31_TXT_00002", hero.ranking);
        GetLabel(row, "TextName").Text = hero.name;
        GetLabel(row, "TextCp").Text = Text("INPUT_CP", hero.battlePower.ToString("#,###"));
        // For the arena the number passed is the opponent's rank, not a stage.
        Bind(row.Get<Button>("ButtonChallenge"), () => Kind.Enter(hero.ranking));
        // The opponent's full data is already here, so the popup opens without a request. A row of
        // the ranking has just an id and must ask the server.
        Bind(row.Get<Button>("ButtonHefoInfo"), () => OnEventFieldOfHonorRankerInfo(hero));
    }

    void OnEventFieldOfHonorRankerInfo(PDFieldOfHonorHero hero) =>
        Hub.OnEventPopupOpen(EnMainMenu.ViewOtherUsers, EnSubMenu.OtherUsers, new CsHeroInfo(hero));

    // Rewards for a rank

    void DrawRewards(Node frame, int nRanking)
    {
        // HighRanking is the better rank and so the smaller number, and both ends belong to the
        // range. Rank 7 gets the rewards listed for 4 to 10; a rank outside all ranges gets an
        // empty array and hides both slots.
        CsFieldOfHonorRankingReward[] aReward =
        [
            .. Field.FieldOfHonorRankingRewardList.Where(reward => reward.HighRanking <= nRanking && nRanking <= reward.LowRanking),
        ];
        for (var i = 0; i < c_nMostPrizes; i++)
        {
            var slot = frame.Get($"ButtonReward{i}");
            // Slots are reused by later draws, so those without a reward must be hidden again.
            slot.Active = i < aReward.Length;
            if (!slot.Active)
                continue;
            var reward = aReward[i].ItemReward;
            // The grade is padded to two digits: grade 3 gives frm_rank03.
            UI.SetImage(slot.Get("ImageRank"), $"GUI/Items/frm_rank{reward.Item.Grade:00}");
            UI.SetImage(slot.Get("ImageIcon"), "GUI/Items/" + reward.Item.Image);
            // The reward variable belongs to this pass of the loop, so each button opens its own
            // item.
            Bind(slot.Get<Button>(), () => CsPopupItemInfo.Show(this, reward));
        }
    }

    // The ranking

    void OnEventFieldOfHonorTopRankingList(PDFieldOfHonorRanking?[] aRanking)
    {
        (m_pdFieldOfHonorRanking, m_nLoadCount) = ([.. aRanking.OfType<PDFieldOfHonorRanking>()], c_nRowsAtOnce);
        // The window opens when the list arrives, not at the click, so it doesn't show up with old
        // rows.
        Get<Node>("ImageBackground/ImageRanking").Active = true;
        Get<ScrollView>(c_strRanking + "Scroll View").ToStart();
    }

    /// <summary>A long list is built a few rows per frame to avoid stuttering.</summary>
    protected override void Update()
    {
        base.Update();
        // With 25 entries the count goes 10, 20, 30 and then stops. Before a list arrives both
        // sides are 0, so nothing is redrawn.
        if (m_nLoadCount >= m_pdFieldOfHonorRanking.Length)
            return;
        m_nLoadCount += c_nRowsAtOnce;
        Redraw();
    }

    void DrawRanking()
    {
        if (!Get<Node>("ImageBackground/ImageRanking").Active)
            return;
        GetLabel(c_strRanking + "TextMyHeroRakingValue").Text = Field.MyRanking.ToString("#,##0");
        // The rows are filled from the top each time, with a longer part of the list. Take accepts
        // a count beyond the end, as in the last step.
        Rows.Fill(
            Get<Node>(c_strRanking + "Scroll View/Viewport/Content"),
            m_goRanker,
            m_pdFieldOfHonorRanking.Take(m_nLoadCount),
            DrawRanker
        );
    }

    void DrawRanker(Node row, PDFieldOfHonorRanking ranking)
    {
        GetLabel(row, "TextRank").Text = ranking.ranking.ToString("#,##0");
        GetLabel(row, "ButtonHeroInfo/TextName").Text = ranking.name;
        // An unknown nation leaves the name blank, while the picture path below is still built
        // from the id.
        GetLabel(row, "TextNation").Text = Data.GetNation(ranking.nationId)?.Name ?? "";
        UI.SetImage(row.Get("ImageNation"), "GUI/Common/ico_nation" + ranking.nationId.ToString(CultureInfo.InvariantCulture));
        GetLabel(row, "TextCp").Text = ranking.battlePower.ToString("#,##0");
        DrawRewards(row, ranking.ranking);
        Bind(row.Get<Button>("ButtonHeroInfo"), () => Dungeons.SendEventResFieldOfHonorRankerInfo(ranking.heroId));
    }

    // The shop

    void DrawShop()
    {
        // Opening the window redraws the page, so nothing is missed by skipping the shop while it
        // is hidden.
        if (!Get<Node>("ImageBackground/HonorShop").Active)
            return;
        GetLabel(c_strShop + "ImageBackground/ImageResourceFrame/Text").Text = MyHero.HonorPoint.ToString("#,##0");
        Rows.Fill(
            Get<Node>(c_strShop + "ImageBackground/Scroll View/Viewport/Content"),
            m_goShopProduct,
            Data.HonorShopProductList,
            (row, product) =>
        {
            GetLabel(row, "TextName").Text = product.Item.Name;
            UI.SetImage(row.Get("ImageIcon"), "GUI/Items/" + product.Item.Image);
            GetLabel(row, "ImageResourceFrame/TextValue").Text = product.RequiredHonorPoint.ToString("#,##0");
            Bind(row.Get<Button>("ButtonBuySkillBook"), () => CsPopupCalculator.Buy(this, product));
        });
    }
}
