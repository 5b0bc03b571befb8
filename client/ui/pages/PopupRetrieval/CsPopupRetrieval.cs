/*
 * Lists the retrievals with a remaining count and lets the hero buy them back one at a time or all
 * together. Each of the buttons goes through Retrieve, which checks the price, makes sure no
 * request is pending, works out whether the items fit into the bag and only then sends the
 * command. That result waits in m_bReceiveMail until the server's answer arrives, when
 * ReceiveMailToastMessage announces the mail if needed and clears it.
 */
namespace Mrvn;

/// <summary>Recovers rewards that the hero missed yesterday: part of them for gold, or all of them for gems.</summary>
public class CsPopupRetrieval : Popup
{
    /// <summary>
    /// Values of RewardDisplayType. They select the frame shown in a row, and only c_nItems counts
    /// towards the space needed in the bag.
    /// </summary>
    const int c_nExp = 1, c_nItems = 2;

    Template m_goRetrievalItem;

    /// <summary>The last reward didn't fit into the bag, so it will arrive by mail.</summary>
    bool m_bReceiveMail;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    /// <summary>
    /// Filtered anew on each access, so the totals and AllItems follow the current counts.
    /// </summary>
    static List<CsRetrieval> Missed => Data.RetrievalList.FindAll(retrieval => retrieval.GetRemainingCount() > 0);
    /// <summary>
    /// Price for everything that is left: two at 500 and one at 1,000 make 2,000.
    /// </summary>
    static long TotalGold => Missed.Sum(retrieval => retrieval.GetRemainingCount() * retrieval.GoldRetrievalRequiredGold);
    static int TotalDia => Missed.Sum(retrieval => retrieval.GetRemainingCount() * retrieval.DiaRetrievalRequiredDia);

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextTitle").Text = Text("A107_TITLE_00001");
        GetLabel("ImageBackground/Scroll View/Viewport/TextEmpty").Text = Text("A107_TXT_00007");
        GetLabel("ImageBackground/FrameBottom/TextNotice").Text = Text("A107_TXT_00006");
        // Total and items are worked out inside the handler, at the click, so they match what is
        // missing then and not what was missing when the page was set up.
        Bind(Get<Button>("ImageBackground/FrameBottom/ButtonRetrieveGoldAll"), () =>
            Retrieve(Cost.Gold(TotalGold), AllItems(reward => reward.GoldItemReward), Commands.SendRetrieveGoldAll)
        );
        Bind(Get<Button>("ImageBackground/FrameBottom/ButtonRetrieveDiaAll"), () =>
            Retrieve(Cost.Gems(TotalDia), AllItems(reward => reward.DiaItemReward), Commands.SendRetrieveDiaAll)
        );
    }

    /// <summary>
    /// The level matters because it determines the reward of each retrieval.
    /// </summary>
    [Hears("EventDateChanged", "EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        var missed = Missed;
        GetLabel("ImageBackground/FrameGold/TextGold").Text = MyHero.Gold.ToString("#,##0");
        GetLabel("ImageBackground/FrameDia/TextDia").Text = MyHero.Dia.ToString("#,##0");
        Rows.Fill(Get<Node>("ImageBackground/Scroll View/Viewport/Content"), m_goRetrievalItem, missed, DrawRetrieval);
        Get<Node>("ImageBackground/Scroll View/Viewport/TextEmpty").Active = missed.Count == 0;
        DrawTotal("ButtonRetrieveGoldAll", "TextGold", TotalGold);
        DrawTotal("ButtonRetrieveDiaAll", "TextDia", TotalDia);

        void DrawTotal(string strButton, string strLabel, long lTotal)
        {
            GetLabel($"ImageBackground/FrameBottom/{strButton}/{strLabel}").Text = lTotal.ToString("#,##0");
            // Depends only on whether anything is missed. A player who can't pay may still press
            // the button and is told so by Retrieve.
            Get<Button>($"ImageBackground/FrameBottom/{strButton}").Interactable = missed.Count > 0;
        }
    }

    void DrawRetrieval(Node row, CsRetrieval retrieval)
    {
        UI.SetImage(row.Get("ImageIcon"), $"GUI/Common/retrieval_{retrieval.RetrievalId}");
        GetLabel(row, "TextName").Text = retrieval.Name;
        GetLabel(row, "TextRemainingCount").Text = Text("A107_TXT_00002", retrieval.GetRemainingCount());
        GetLabel(row, "TextReward").Text = Text("A107_TXT_00003");
        GetLabel(row, "FrameGoldDescription/Text").Text = Text("A107_TXT_00004");
        GetLabel(row, "FrameDiaDescription/Text").Text = Text("A107_TXT_00005");
        // Null if there is no reward for this level; both frames are then hidden, which is why the
        // code below may use reward without another check.
        var reward = retrieval.GetRetrievalReward(MyHero.Level);
        row.Get("FrameRewardExp").Active = reward != null && retrieval.RewardDisplayType == c_nExp;
        row.Get("FrameRewardItem").Active = reward != null && retrieval.RewardDisplayType == c_nItems;
        // Shows the experience paid for gems; if there is none, 0.
        if (row.Get("FrameRewardExp").Active)
            GetLabel(row, "FrameRewardExp/Text").Text = (reward!.DiaExpReward?.Value ?? 0).ToString("#,##0");
        if (row.Get("FrameRewardItem").Active)
        {
            DrawItem(row.Get("FrameRewardItem/GoldItemReward"), reward!.GoldItemReward);
            DrawItem(row.Get("FrameRewardItem/DiaItemReward"), reward.DiaItemReward);
        }
        GetLabel(row, "ButtonGold/TextGold").Text = retrieval.GoldRetrievalRequiredGold.ToString("#,##0");
        GetLabel(row, "ButtonDia/TextDia").Text = retrieval.DiaRetrievalRequiredDia.ToString("#,##0");
        // A row's buttons buy back one at a time, so price and items are for a count of 1 however
        // many remain.
        Bind(row.Get<Button>("ButtonGold"), () =>
            Retrieve(Cost.Gold(retrieval.GoldRetrievalRequiredGold), Items(retrieval, 1, item => item.GoldItemReward), () =>
                Commands.SendRetrieveGold(retrieval.RetrievalId)
            )
        );
        Bind(row.Get<Button>("ButtonDia"), () =>
            Retrieve(Cost.Gems(retrieval.DiaRetrievalRequiredDia), Items(retrieval, 1, item => item.DiaItemReward), () =>
                Commands.SendRetrieveDia(retrieval.RetrievalId)
            )
        );
    }

    /// <summary>
    /// Copes with a missing reward: the count becomes an empty text and the owned mark is off.
    /// </summary>
    static void DrawItem(Node slot, CsItemReward reward)
    {
        UI.SetImage(slot.Get("ImageIcon"), "GUI/Items/" + reward?.Item?.Image);
        slot.Get("ImageOwn").Active = reward?.ItemOwned == true;
        GetLabel(slot, "Text").Text = $"{reward?.ItemCount:#,##0}";
    }

    /// <summary>
    /// Repeats each reward by its remaining count, as the command for all recovers them together.
    /// </summary>
    static IEnumerable<CsItemReward> AllItems(Func<CsRetrievalReward, CsItemReward> which) =>
        Missed.SelectMany(retrieval => Items(retrieval, retrieval.GetRemainingCount(), which));

    /// <summary>
    /// Three left of a reward give the same reward three times, so the bag check sees the full
    /// amount. Experience, or a level without a reward, gives an empty list.
    /// </summary>
    static IEnumerable<CsItemReward> Items(CsRetrieval retrieval, int nCount, Func<CsRetrievalReward, CsItemReward> which) =>
        retrieval.RewardDisplayType == c_nItems && retrieval.GetRetrievalReward(MyHero.Level) is { } reward
            ? Enumerable.Repeat(which(reward), nCount)
            : [];

    /// <summary>
    /// The items serve only to predict whether the bag has room; what is sent is up to the given
    /// action.
    /// </summary>
    void Retrieve(Cost price, IEnumerable<CsItemReward> items, Action send)
    {
        if (!price.IsCovered)
        {
            Hub.OnEventToastMessage(EnToastType.Normal, Text(price.Type == EnResourceType.Gold ? "A107_TXT_03001" : "A107_TXT_03002"));
            return;
        }
        if (Commands.WaitResponse)
            return; // it would be dropped, and the reward on its way must be announced correctly
        // Has to be decided before sending, while the bag doesn't yet contain the reward.
        m_bReceiveMail = !MyHero.CheckAddItemAvailable(items);
        send();
    }

    /// <summary>
    /// Runs on the answer to any of the four commands, as they share the one flag.
    /// </summary>
    [Hears("EventRetrieveGold", "EventRetrieveGoldAll", "EventRetrieveDia", "EventRetrieveDiaAll")]
    void ReceiveMailToastMessage()
    {
        if (m_bReceiveMail)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A107_TXT_03003"));
        // Cleared so that the notice belongs to a single retrieval.
        m_bReceiveMail = false;
    }
}
