/*
 * Draws the dealer's fixed stock, his random cards and the bar for a paid refresh, all from the
 * card manager's current lists. The page redraws every second as well as on the listed events, so
 * the next change time and the buttons keep up with the clock. Both kinds of goods share
 * DrawPrice, which decides between a buy button and a sold-out text. A paid refresh goes through a
 * question window first, and its conditions are checked again when the player answers.
 */
namespace Mrvn;

/// <summary>
/// The card dealer: today's random cards on the table, and his permanent stock below. Cards cost soul powder; new random cards can be
/// bought early for gems.
/// </summary>
public class CsPopupCardShop : CsPopupSub
{
    const string c_strRows = "PanelShopList", c_strBottom = c_strRows + "/PanelBottom/";

    /// <summary>
    /// The question shown before gems are spent. It is opened by OnClickRefreshPopup and closed by
    /// OnClickRefresh.
    /// </summary>
    Node m_trPopupDiaRefresh;

    static CsCreatureCardManager Manager => CsCreatureCardManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel(c_strBottom + "TextTime").Text = Text("A26_TXT_00001");
        Bind(c_strBottom + "ButtonRefresh", "A26_BTN_00001", OnClickRefreshPopup);

        m_trPopupDiaRefresh = InitializeQuestion("PopupDiaRefresh");
        const string strAsk = "PopupDiaRefresh/ImageBackground/";
        GetLabel(strAsk + "Text").Text = Text("A26_TXT_00004");
        GetLabel(strAsk + "TextDia").Text = Price.Need.ToString("#,##0");
        Bind(strAsk + "ButtonNo", "PUBLIC_BTN_NO", () => OnClickRefresh(false));
        Bind(strAsk + "ButtonYes", "PUBLIC_BTN_YES", () => OnClickRefresh(true));
    }

    /// <summary>
    /// Built anew at each use, so the labels, the button state and the final check all take the
    /// same configured price.
    /// </summary>
    static Cost Price => Cost.Gems(Config.CreatureCardShopPaidRefreshDia);

    static Cost PowderFor(int nNeed) => new(EnResourceType.SoulPowder, nNeed);

    /// <summary>
    /// Held at 0 when more refreshes were made than the present limit allows: a limit of 3 with 4
    /// made gives 0, not -1.
    /// </summary>
    static int RefreshesLeft =>
        Math.Max(0, MyHero.VipLevel.CreatureCardShopPaidRefreshMaxCount - Manager.DailyCreatureCardShopPaidRefreshCount);

    // When new cards come, this client's clock may still be just before their time.
    protected override void EverySecond() => Redraw();

    [Hears(
        "EventBagChanged",
        "EventDateChanged",
        "EventCreatureCardShopPaidRefresh",
        "EventCreatureCardShopRefreshed",
        "EventCreatureCardCollectionActivate"
    )]
    protected override void Draw()
    {
        // Products without an item are left out, because UpdateFixedProduct reads the item's image
        // and name without a check.
        Rows.Fill(
            Get<Node>(c_strRows),
            "FixedProduct",
            Data.CreatureCardShopFixedProductList.FindAll(product => product.Item != null),
            product => product.ProductId,
            UpdateFixedProduct
        );
        // Walks the rows RandomProduct0, RandomProduct1 and so on until no such row exists. The
        // single "=" is meant: it shows or hides the row and tests the result at once. With six
        // rows and four offers, rows 4 and 5 are hidden, and offer[i] is never read past its end.
        var offer = Manager.HeroCreatureCardShopRandomProductList;
        for (var i = 0; Find<Node>($"{c_strRows}/RandomProduct{i}") is { } row; i++)
            if (row.Active = i < offer.Count)
                UpdateRandomProduct(row, offer[i]);
        UpdateBottom();
    }

    static void UpdateFixedProduct(Node row, CsCreatureCardShopFixedProduct product)
    {
        UI.SetImage(row.Get("ImageIcon"), "GUI/Items/" + product.Item.Image);
        GetLabel(row, "TextName").Text = product.Item.Name;
        // A fixed product counts as sold once its id is in the purchased list; a random one
        // carries its own flag.
        DrawPrice(row, product.SaleSoulPowder, Manager.PurchasedCreatureCardShopFixedProductList.Contains(product.ProductId), () =>
            Manager.SendCreatureCardShopFixedProductBuy(product.ProductId)
        );
    }

    void UpdateRandomProduct(Node row, CsHeroCreatureCardShopRandomProduct product)
    {
        var card = product.CreatureCardShopRandomProduct.CreatureCard;
        UI.DisplayItemSlot(row.Get("ItemSlot"), card, false);
        Bind(row.Get<Button>("ItemSlot"), () => CsPopupItemInfo.Show(this, card));
        GetLabel(row, "TextName").Text = CardView.Colored(card.Name, card.CreatureCardGrade.ColorCode);
        GetLabel(row, "ImageNeed/TextNeed").Text = Text("A26_TXT_00002");
        // If three sets hold the card and one is activated, two still need it: the mark shows with
        // one copy and goes away with two.
        row.Get("ImageNeed").Active = IsMissing(card);
        row.Get<Button>("ButtonBuy").Meaning = card.CreatureCardId; // the dealer changes his cards at fixed times
        DrawPrice(row, card.CreatureCardGrade.SaleSoulPowder, product.Purchased, () =>
            Manager.SendCreatureCardShopRandomProductBuy(product.CreatureCardShopRandomProduct.ProductId)
        );
    }

    /// <summary>Whether the hero has fewer copies of the card than there are sets that still need it.</summary>
    static bool IsMissing(CsCreatureCard card) =>
        (Manager.GetHeroCreatureCard(card.CreatureCardId)?.Count ?? 0)
        < Data.GetCreatureCardCollectionEntryListByCreatureCard(card.CreatureCardId)
            .Count(entry => !Manager.GetActivatedCreatureCardCollection(entry.CreatureCardCollection.CollectionId));

    /// <summary>
    /// Shared by fixed and random products. The button and the sold-out text take opposite states,
    /// so exactly one of them is visible. The caller gives the purchase to send, which is bound
    /// anew because a row may now show another product.
    /// </summary>
    static void DrawPrice(Node row, int nSoulPowder, bool bSold, Action buy)
    {
        var button = row.Get<Button>("ButtonBuy");
        GetLabel(button.Node, "Text").Text = nSoulPowder.ToString("#,##0");
        GetLabel(row, "TextSoldOut").Text = Text("A26_TXT_00003");
        (button.Node.Active, row.Get("TextSoldOut").Active) = (!bSold, bSold);
        UI.DisplayButtonInteractable(button, Cost.WhyNot(PowderFor(nSoulPowder)));
        Bind(button, buy);
    }

    /// <summary>
    /// The limit and the price are drawn here rather than once at the start, since the hero's VIP
    /// level and the number of refreshes made can change while the page is open.
    /// </summary>
    void UpdateBottom()
    {
        GetLabel(c_strBottom + "TextTimeValue").Text = Times.OfDay(NextChange());
        var button = Get<Button>(c_strBottom + "ButtonRefresh");
        GetLabel(button.Node, "TextDia").Text = Price.Need.ToString("#,##0");
        button.Meaning = Manager.HeroCreatureCardShopRandomProductList.FirstOrDefault(); // nobody pays for cards that have just come
        // The price is looked at only while refreshes are left; without any, being able to pay
        // makes no difference.
        UI.DisplayButtonInteractable(button, RefreshesLeft > 0 ? Cost.WhyNot(Price) : "");
        GetLabel(c_strBottom + "TextCount").Text = Text(
            "A26_TXT_01001",
            RefreshesLeft,
            MyHero.VipLevel.CreatureCardShopPaidRefreshMaxCount
        );
    }

    /// <summary>When the next free change of cards happens, in seconds since midnight.</summary>
    static int NextChange()
    {
        // Must be in ascending order, because the search below takes the first time later than
        // now.
        var times = Data.CreatureCardShopRefreshScheduleList.Select(schedule => schedule.RefreshTime).Order().ToList();
        // With times 21600, 43200 and 64800, a clock at 50000 gives 64800. At 70000 nothing is
        // later, so Find returns 0 and the first time, 21600, is taken for the next day. The
        // comparison is strict: at exactly 43200 the answer is already 64800. An empty schedule
        // gives 0.
        return times.Find(nTime => nTime > MyHero.CurrentDateTime.TimeOfDay.TotalSeconds) is > 0 and var nNext
            ? nNext
            : times.FirstOrDefault();
    }

    void OnClickRefreshPopup() => m_trPopupDiaRefresh.Active = true;

    void OnClickRefresh(bool bYes)
    {
        // The order matters: the request is reached only after a yes, with a refresh left and the
        // price covered. The window closes in each of those other cases, and also when sending
        // returns true; if it returns false, the question stays open.
        if (!bYes || RefreshesLeft < 1 || !Price.IsCovered || Manager.SendCreatureCardShopPaidRefresh())
            m_trPopupDiaRefresh.Active = false;
    }

    /// <summary>
    /// Both kinds of purchase are confirmed with the same toast.
    /// </summary>
    [Hears("EventCreatureCardShopFixedProductBuy", "EventCreatureCardShopRandomProductBuy")]
    void OnBought() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A26_TXT_02001"));
}
