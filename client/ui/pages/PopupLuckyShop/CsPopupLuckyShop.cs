/*
 * Runs the lucky shop page and the popup with its results. ShopOf gathers the prices, limits and
 * counts of either draw into a Shop, so drawing and picking use the same code for items and cards.
 * Pick tests the limits and sends a command through the manager; the OnEvent handlers receive the
 * results, open CsPopupLuckyShopResult and fill it. The button there for drawing again leads back
 * to Pick with the same shop and the same number of draws.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Two lucky draws, one for items and one for creature cards. Now and then a single draw is free. The results are shown on top of the page.
/// </summary>
public class CsPopupLuckyShop : CsPopupSub
{
    /// <summary>
    /// The member names are part of node paths such as LuckyShopItem and ImageLuckyShopCard, so
    /// they must match the template.
    /// </summary>
    public enum EnLuckyShopType { Item, Card }
    public enum EnLuckyShopPickType { Pick1Time, Pick5Time }

    /// <summary>The prices and remaining draws of one of the two.</summary>
    sealed record Shop(
        string Name,
        string About,
        int FreeAllowed,
        int Price1,
        int Price5,
        float FreeAgain,
        int FreeUsed,
        int Used1,
        int Used5
    )
    {
        /// <summary>
        /// FreeAgain is a moment on the Time.Real clock, so the wait shrinks without being updated:
        /// 500 at a time of 470 leaves 30 seconds. Once the moment has passed, the result is
        /// negative.
        /// </summary>
        public double Wait => FreeAgain - Time.Real;
        /// <summary>
        /// Both conditions must hold. With 3 allowed, 2 used and a wait of -5 the draw is free;
        /// with 3 used it is not, however long ago the wait ended.
        /// </summary>
        public bool IsFree => Wait <= 0 && FreeUsed < FreeAllowed;
    }

    static CsLuckyShopManager Manager => CsLuckyShopManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    /// <summary>
    /// Builds a new snapshot on each call. The counts in it do not follow the manager, so callers
    /// ask again instead of keeping one across a draw.
    /// </summary>
    static Shop ShopOf(EnLuckyShopType enType) => enType == EnLuckyShopType.Item
        ? new(
            Data.ItemLuckyShop!.Name,
            "A114_TXT_00003",
            Data.ItemLuckyShop.FreePickCount,
            Data.ItemLuckyShop.Pick1TimeDia,
            Data.ItemLuckyShop.Pick5TimeDia,
            Manager.ItemLuckyShopFreePickRemainingTime,
            Manager.ItemLuckyShopFreePickCount,
            Manager.ItemLuckyShopPick1TimeCount,
            Manager.ItemLuckyShopPick5TimeCount
        )
        : new(
            Data.CreatureCardLuckyShop!.Name,
            "A114_TXT_00004",
            Data.CreatureCardLuckyShop.FreePickCount,
            Data.CreatureCardLuckyShop.Pick1TimeDia,
            Data.CreatureCardLuckyShop.Pick5TimeDia,
            Manager.CreatureCardLuckyShopFreePickRemainingTime,
            Manager.CreatureCardLuckyShopFreePickCount,
            Manager.CreatureCardLuckyShopPick1TimeCount,
            Manager.CreatureCardLuckyShopPick5TimeCount
        );

    protected override void InitializeUI()
    {
        foreach (var enType in Enum.GetValues<EnLuckyShopType>())
        {
            // The loop variable is new in each round, so each lambda keeps the shop of its own
            // button.
            Bind(Get<Button>($"ImageBackground/LuckyShop{enType}/ButtonPick1Time"), () => Pick(enType, EnLuckyShopPickType.Pick1Time));
            Bind(Get<Button>($"ImageBackground/LuckyShop{enType}/ButtonPick5Time"), () => Pick(enType, EnLuckyShopPickType.Pick5Time));
        }
    }

    /// <summary>
    /// Redraws the whole page and not just the clock, because the single draw button has to switch
    /// to free when the wait runs out.
    /// </summary>
    protected override void EverySecond() => Redraw();

    [Hears("EventDateChanged")]
    protected override void Draw()
    {
        foreach (var enType in Enum.GetValues<EnLuckyShopType>())
            DrawShop(Get<Node>($"ImageBackground/LuckyShop{enType}"), enType, ShopOf(enType));
    }

    static void DrawShop(Node node, EnLuckyShopType enType, Shop shop)
    {
        // The limit comes from the VIP level and is counted apart for single and fivefold draws:
        // with a limit of 10 and Used1 at 3, the single button shows 7 of 10, whatever Used5 is.
        var (nMost, strPicture) = (MyHero.VipLevel.LuckyShopPickMaxCount, $"ImageLuckyShop{enType}/");
        GetLabel(node, strPicture + "ImageGlow/Text").Text = shop.Name;
        GetLabel(node, strPicture + "TextDesc").Text = Text(shop.About);
        // The last argument chooses the countdown over the count of used draws. With 1 of 1 used
        // and 600 seconds to wait, cards still show the countdown, while items show the count.
        DrawFreeDraw(
            node.Get("ImageFree"),
            shop,
            shop.FreeUsed < shop.FreeAllowed || enType == EnLuckyShopType.Card && shop.Wait > 0
        );

        var one = node.Get("ButtonPick1Time");
        (one.Get("TextFree").Active, one.Get("PaidPick1Time").Active, one.Get("TextAllow").Active) = (
            shop.IsFree,
            !shop.IsFree,
            !shop.IsFree
        );
        GetLabel(one, "TextFree").Text = Text("A114_BTN_00001");
        GetLabel(one, "PaidPick1Time/TextCount").Text = Text("A114_BTN_00003");
        GetLabel(one, "PaidPick1Time/TextDia").Text = shop.Price1.ToString("#,##0");
        GetLabel(one, "TextAllow").Text = Text("INPUT_SLASH", nMost - shop.Used1, nMost);

        var five = node.Get("ButtonPick5Time");
        GetLabel(five, "TextDia").Text = shop.Price5.ToString("#,##0");
        GetLabel(five, "TextCount").Text = Text("A114_BTN_00002");
        GetLabel(five, "TextAllow").Text = Text("INPUT_SLASH", nMost - shop.Used5, nMost);
    }

    /// <summary>Shows the time until the next free draw, or else how many have been used today.</summary>
    static void DrawFreeDraw(Node free, Shop shop, bool bTime)
    {
        // Hidden while a free draw is ready, since the button itself says so then.
        free.Active = !shop.IsFree;
        free.Get("Image").Active = bTime;
        // Held at 0 or above, so a wait that is over does not show as negative time. The hours
        // below come from TotalHours, so they can go past a day: 93784 seconds give 26, 03 and 04.
        var left = TimeSpan.FromSeconds(Math.Max(0, shop.Wait));
        GetLabel(free, "Text").Text = bTime
            ? Text("A114_TXT_01002", ((int)left.TotalHours).ToString("00"), left.Minutes.ToString("00"), left.Seconds.ToString("00"))
            : Text("A114_TXT_01003", shop.FreeUsed, shop.FreeAllowed);
    }

    // Drawing

    void Pick(EnLuckyShopType enType, EnLuckyShopPickType enPick)
    {
        var (shop, bOne, bItem) = (ShopOf(enType), enPick == EnLuckyShopPickType.Pick1Time, enType == EnLuckyShopType.Item);
        // The order matters. A free single draw is sent before limit and price are tested, so it
        // needs neither draws left nor Dia. The limit then comes before the price, so a player who
        // fails both sees just the alert. Its key is put together from shop and number of draws: a
        // single item draw gives A139_ERROR_00202.
        if (bOne && shop.IsFree)
            (bItem ? (Action)Manager.SendItemLuckyShopFreePick : Manager.SendCreatureCardLuckyShopFreePick)();
        else if ((bOne ? shop.Used1 : shop.Used5) >= MyHero.VipLevel.LuckyShopPickMaxCount)
            Hub.OnEventAlert(Text((bItem ? "A139_ERROR_00" : "A140_ERROR_00") + (bOne ? "202" : "302")));
        else if (MyHero.Dia < (bOne ? shop.Price1 : shop.Price5))
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_DIAERROR"));
        else if (bOne)
            (bItem ? (Action)Manager.SendItemLuckyShop1TimePick : Manager.SendCreatureCardLuckyShop1TimePick)();
        else
            (bItem ? (Action)Manager.SendItemLuckyShop5TimePick : Manager.SendCreatureCardLuckyShop5TimePick)();
    }

    /// <summary>
    /// A free draw is passed on as Pick1Time, because it also brings one result and the popup
    /// should offer another single draw.
    /// </summary>
    void OnEventItemLuckyShopFreePick(PDItemLuckyShopPickResult result) => Show(EnLuckyShopPickType.Pick1Time, result);
    void OnEventItemLuckyShop1TimePick(PDItemLuckyShopPickResult result) => Show(EnLuckyShopPickType.Pick1Time, result);
    void OnEventItemLuckyShop5TimePick(PDItemLuckyShopPickResult[] results) => Show(EnLuckyShopPickType.Pick5Time, results);
    /// <summary>
    /// Put in a list because the overload for cards takes one, whereas the overload for items takes
    /// single results through params.
    /// </summary>
    void OnEventCreatureCardLuckyShopFreePick(CsHeroCreatureCard card) => Show(EnLuckyShopPickType.Pick1Time, [card]);
    void OnEventCreatureCardLuckyShop1TimePick(CsHeroCreatureCard card) => Show(EnLuckyShopPickType.Pick1Time, [card]);
    void OnEventCreatureCardLuckyShop5TimePick(List<CsHeroCreatureCard> cards) => Show(EnLuckyShopPickType.Pick5Time, cards);

    void Show(EnLuckyShopPickType enPick, params PDItemLuckyShopPickResult[] results) =>
        OpenPopupLuckyShopResult(EnLuckyShopType.Item, enPick).Show(results);
    void Show(EnLuckyShopPickType enPick, List<CsHeroCreatureCard> cards) =>
        OpenPopupLuckyShopResult(EnLuckyShopType.Card, enPick).Show(cards);

    CsPopupLuckyShopResult OpenPopupLuckyShopResult(EnLuckyShopType enType, EnLuckyShopPickType enPick)
    {
        var bOne = enPick == EnLuckyShopPickType.Pick1Time;
        var popup = Popup.Open<CsPopupLuckyShopResult>("GUI/PopupLuckyShop/PopupLuckyShopResult", this)!;
        // The lambda goes through Pick, so drawing again reads a new Shop and repeats the tests
        // for limit and price at the time of the click.
        popup.Offer(bOne ? ShopOf(enType).Price1 : ShopOf(enType).Price5, bOne ? "A114_BTN_00007" : "A114_BTN_00008", () =>
            Pick(enType, enPick)
        );
        // Brings the counts on the page underneath up to date without waiting for the next
        // EverySecond.
        Redraw();
        return popup;
    }
}

/// <summary>The results of a draw, with a button to draw again.</summary>
public class CsPopupLuckyShopResult : Popup
{
    const string c_strResult = "ResultArea/Result";

    protected override void InitializeUI()
    {
        GetLabel("ImageResultGlow/TextResult").Text = Text("A114_TXT_00005");
        Bind("ButtonBack", "A114_BTN_00006", Close);
    }

    /// <summary>
    /// Must be called after opening, because InitializeUI leaves ButtonMore without price, text or
    /// action. The popup knows nothing of shops; the caller supplies what the button does.
    /// </summary>
    public void Offer(int nDia, string strMoreKey, Action more)
    {
        GetLabel("ButtonMore/TextDia").Text = nDia.ToString("#,##0");
        GetLabel("ButtonMore/TextMore").Text = Text(strMoreKey);
        Bind(Get<Button>("ButtonMore"), more);
    }

    /// <summary>
    /// Results whose item id is not found in the data are dropped, so there can be fewer rows than
    /// draws.
    /// </summary>
    public void Show(IEnumerable<PDItemLuckyShopPickResult> results) =>
        Rows.Fill(
            Get<Node>(c_strResult),
            UI.LoadAsset<Template>("GUI/PopupLuckyShop/ResultItem")!,
        from result in results
        let item = Data.GetItem(result.itemId)
        where item != null
        select (Item: item, Count: result.count),
        (row, thing) =>
        {
            UI.DisplayItem(row.Get("ItemSlot"), thing.Item, false, thing.Count);
            GetLabel(row, "TextItem").Text = $"<color={thing.Item.ItemGrade.ColorCode}>{thing.Item.Name}</color>";
        });

    /// <summary>
    /// Unlike items, cards are not filtered, so each entry must have its CreatureCard set. They use
    /// a template of their own, which needs a node called Card for CardView to draw into.
    /// </summary>
    public void Show(IEnumerable<CsHeroCreatureCard> cards) =>
        Rows.Fill(Get<Node>(c_strResult), UI.LoadAsset<Template>("GUI/PopupLuckyShop/ResultCard")!, cards, (face, card) =>
            CardView.Draw(face.Get("Card"), card.CreatureCard!, card.Count)
        );
}
