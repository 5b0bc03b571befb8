/*
 * Runs the gem shop: the chosen category decides which shelf is visible and which products fill
 * it. Choosing a tab changes m_nSelectCategoryId and asks for a redraw; Draw then sets the tabs,
 * the panels and the rows from that one field. ProductsOf drops offers whose time is over, and the
 * redraw each second keeps both the list and the countdowns up to date. Prices, limits and times
 * are worked out by small static methods that the costume shelf shares through
 * UpdateDiaShopProduct. Buying passes through the calculator and a last check of the limit.
 */
namespace Mrvn;

/// <summary>The gem shop: categories on the left, products beside them. Opens with the special offers.</summary>
public partial class CsPopupDiaShop : CsPopupSub
{
    const string c_strSpecial = "CategoryDiaShopList/LimitEdition",
        c_strShelf = "CategoryDiaShopList/CategoryDiaShop",
        c_strGoods = "/Scroll View/Viewport/Content";

    /// <summary>
    /// The numbers, from 0 for LimitEdition to 6 for Vip, serve as category ids in the data and as
    /// part of the toggle names. Changing the order would link tabs to the wrong products.
    /// </summary>
    public enum EnDiaShopCategory { LimitEdition, Daily, Equipment, Enchant, Special, Costume, Vip }

    Template m_goProduct;
    int m_nSelectCategoryId = (int)EnDiaShopCategory.LimitEdition;

    /// <summary>For pages that send the player here.</summary>
    public static void Open() => Hub.OnEventPopupOpen(EnMainMenu.DiaShop, EnSubMenu.DiaShop, null);

    protected override void InitializeUI()
    {
        GetLabel(c_strSpecial + "/Recommand/RecommandTitle/Text").Text = Text("A117_TXT_00017");
        // The special offers have a fixed title, while the other names come from the data. A
        // category without data gets a null name, and PrepareShelf hides its tab.
        foreach (var enCategory in Enum.GetValues<EnDiaShopCategory>())
            PrepareShelf(
                (int)enCategory,
                enCategory == EnDiaShopCategory.LimitEdition ? Text("A117_TXT_00001") : Data.GetDiaShopCategory((int)enCategory)?.Name
            );
        PrepareCostumes();
    }

    /// <summary>
    /// Null if the page has no toggle for this category; callers have to check.
    /// </summary>
    Toggle? ShelfToggle(int nCategoryId) => Node.Find<Toggle>($"ToggleList/Toggle{nCategoryId}");

    void PrepareShelf(int nCategoryId, string? strName)
    {
        var toggle = ShelfToggle(nCategoryId);
        if (toggle == null)
            return;
        toggle.Node.Active = strName != null;
        GetLabel(toggle.Node, "Label").Text = strName ?? "";
        toggle.Changed.Set(bOn => OnValueChangedDiaShopCategory(nCategoryId, bOn));
    }

    void OnValueChangedDiaShopCategory(int nCategoryId, bool bOn)
    {
        // The tab that goes off reports a change too. Acting on it would bring back the category
        // the player is leaving.
        if (!bOn)
            return;
        // Only the VIP shelf has a condition. The "is var" always matches and just gives the level
        // a name for the comparison and the toast.
        if (
            nCategoryId == (int)EnDiaShopCategory.Vip
            && Data.GetDiaShopCategory(nCategoryId)!.RequiredVipLevel is var nVip
            && MyHero.VipLevel.VipLevel < nVip
        )
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A117_TXT_00015", nVip));
        else
        {
            Show(nCategoryId);
            UI.PlayUISound(EnUISoundType.ToggleGroup);
        }
        // Needed after a refusal as well: the category hasn't changed, so DrawShelves puts the
        // mark back on the old tab.
        Redraw();
    }

    /// <summary>
    /// The costume shelf also has to reset its filter and load the hero's model, which the others
    /// don't need.
    /// </summary>
    void Show(int nCategoryId)
    {
        m_nSelectCategoryId = nCategoryId;
        if (nCategoryId == (int)EnDiaShopCategory.Costume)
            OpenCostumes();
    }

    /// <summary>
    /// Moves the countdowns on and lets offers vanish once their time is over.
    /// </summary>
    protected override void EverySecond() => Redraw();

    [Hears("EventDiaShopProductBuy", "EventDateChanged")]
    protected override void Draw()
    {
        GetLabel("VipInfo/TextVip").Text = Text("A117_TXT_00002", MyHero.VipLevel.VipLevel);
        DrawShelves();
        // ProductsOf keeps a product whose time left is null, since null is not <= 0, and drops
        // those at 0 or without an item.
        var (bSpecial, products) = (m_nSelectCategoryId == (int)EnDiaShopCategory.LimitEdition, ProductsOf(m_nSelectCategoryId));
        Get<Node>(c_strSpecial).Active = bSpecial;
        Get<Node>(c_strShelf).Active = !bSpecial && m_nSelectCategoryId != (int)EnDiaShopCategory.Costume;
        Get<Node>(c_strCostume).Active = m_nSelectCategoryId == (int)EnDiaShopCategory.Costume;
        if (m_nSelectCategoryId == (int)EnDiaShopCategory.Costume)
        {
            DrawCostumes(products);
            // The costume shelf fills its own rows, so the common list below must not run for it.
            return;
        }
        if (bSpecial)
            Rows.Fill(
                Get<Node>(c_strSpecial + "/Recommand/RecommandList"),
                products.Where(product => product.Recommended),
                UpdateDiaShopProduct
            );
        // On the special page the recommended products already stand in the list above and are
        // left out here; on other shelves the recommended ones stay in.
        Rows.Fill(
            Get<Node>((bSpecial ? c_strSpecial : c_strShelf) + c_strGoods),
            m_goProduct,
            products.Where(product => !bSpecial || !product.Recommended),
            UpdateDiaShopProduct
        );
    }

    void DrawShelves()
    {
        foreach (var enCategory in Enum.GetValues<EnDiaShopCategory>())
        {
            var toggle = ShelfToggle((int)enCategory);
            // Silent, since the change handler would choose the category again and play its sound.
            if (toggle != null)
                toggle.SetSilently((int)enCategory == m_nSelectCategoryId);
        }
    }

    /// <summary>The products currently on sale in a category.</summary>
    static IEnumerable<CsDiaShopProduct> ProductsOf(int nCategoryId) =>
        (
            nCategoryId == (int)EnDiaShopCategory.LimitEdition
                ? Data.GetDiaShopProductListByLimitEdition()
                : Data.GetDiaShopProductList(nCategoryId)
        ).Where(product => product.Item != null && SecondsLeft(product) is not <= 0);

    /// <summary>How many more seconds it is on sale; null if there is no end.</summary>
    static double? SecondsLeft(CsDiaShopProduct product)
    {
        var now = MyHero.CurrentDateTime;
        // Whole seconds only: with 0.9 seconds left the result is 0, and the product is already
        // off sale. A weekday offer runs until midnight, so at 23:59:00 on its day 60 seconds are
        // left, and on other days 0. Any other period type has no end.
        return (EnDiaShopPeriodType)product.PeriodType switch
        {
            EnDiaShopPeriodType.LimitedTime => Math.Truncate((product.PeriodEndTime - now).TotalSeconds),
            EnDiaShopPeriodType.LimitedDayOfWeek => (int)now.DayOfWeek == product.PeriodDayOfWeek
                ? Math.Truncate((now.Date.AddDays(1) - now).TotalSeconds)
                : 0,
            _ => null,
        };
    }

    /// <summary>How many more the hero may buy.</summary>
    static int CountLeft(CsDiaShopProduct product)
    {
        // A limit of 0 means no limit. The large number lets callers compare amounts without a
        // special case.
        if (product.BuyLimitCount == 0)
            return int.MaxValue;
        // The limit counts either today's purchases or all of them. For another type, or without
        // any purchase yet, the number bought is taken as 0.
        var bought = (EnDiaShopBuyLimitType)product.BuyLimitType switch
        {
            EnDiaShopBuyLimitType.Daily => MyHero.GetHeroDiaShopProductBuyCount(product.ProductId),
            EnDiaShopBuyLimitType.Acc => MyHero.GetTotalHeroDiaShopProductBuyCount(product.ProductId),
            _ => null,
        };
        // A limit of 5 with 3 bought leaves 2; a count above the limit leaves 0.
        return Math.Max(0, product.BuyLimitCount - (bought?.BuyCount ?? 0));
    }

    /// <summary>
    /// Any money type other than the two named is paid in gems.
    /// </summary>
    static Cost PriceOf(CsDiaShopProduct product) => (EnDiaShopMoneyType)product.MoneyType switch
    {
        EnDiaShopMoneyType.Item => Cost.Of(product.MoneyItem, product.Price),
        EnDiaShopMoneyType.UnOwnDia => new Cost(EnResourceType.UnOwnDia, product.Price),
        _ => Cost.Gems(product.Price),
    };

    void UpdateDiaShopProduct(Node row, CsDiaShopProduct product)
    {
        UI.SetImage(row.Get("ImageItem"), "GUI/Items/" + product.Item.Image);
        GetLabel(row, "ItemDetail/TextItem").Text = product.Item.Name;
        var bTag = row.Get("ImageTag").Active = product.TagType != (int)EnDiaShopTagType.Normal;
        if (bTag)
        {
            UI.SetImage(row.Get("ImageTag"), $"GUI/PopupDiaStore/frm_mark_{product.TagType}");
            // The text number is the tag type plus 2, written with five digits: type 1 gives
            // A117_TXT_00003.
            GetLabel(row, "ImageTag/TextTag").Text = Text($"A117_TXT_{2 + product.TagType:00000}");
        }
        row.Get("ItemDetail/TextSale").Active = product.OriginalPrice != 0;
        GetLabel(row, "ItemDetail/TextSale").Text = Text("A117_TXT_00009", product.OriginalPrice.ToString("#,##0"));
        DrawTimeLeft(row.Get("ItemDetail/RemainTime"), SecondsLeft(product));

        var (nLeft, price, button) = (CountLeft(product), PriceOf(product), row.Get<Button>("ButtonBuy"));
        row.Get("TextBuyCount").Active = product.BuyLimitCount != 0;
        // Without a limit nLeft is int.MaxValue, but the line above has hidden this label by then.
        GetLabel(row, "TextBuyCount").Text = Text("INPUT_SLASH", nLeft, product.BuyLimitCount);
        UI.SetImage(button.Get<Node>("Image"), price.Icon);
        GetLabel(button.Node, "Text").Text = product.Price.ToString("#,##0");
        UI.DisplayButtonInteractable(button, nLeft > 0);
        // The calculator asks for the amount and hands it to the check. The button is bound at
        // each draw because its handler holds this row's product and price.
        Bind(button, () =>
            CsPopupCalculator.Buy(this, product.Item, product.ItemOwned, price, nCount => CheckBuyDiaShopProduct(product, nCount))
        );
    }

    void DrawTimeLeft(Node remain, double? seconds)
    {
        // Products without an end hide the whole countdown; the zeros written below then don't
        // show.
        remain.Active = seconds != null;
        var time = TimeSpan.FromSeconds(seconds ?? 0);
        // Total hours are used because TimeSpan.Hours starts again at 24: 180061 seconds are
        // passed as 050, 01 and 01.
        GetLabel(remain, "Text").Text = Text(
            "A117_TXT_00008",
            ((int)time.TotalHours).ToString("000"), // some offers last for days
            time.Minutes.ToString("00"),
            time.Seconds.ToString("00"),
            Times.Left(time.TotalSeconds)
        );
    }

    static bool CheckBuyDiaShopProduct(CsDiaShopProduct product, int nCount)
    {
        // Compared with the amount chosen in the calculator: the button only made sure that at
        // least one was left, and the count may have changed since.
        if (CountLeft(product) >= nCount)
            return CsCommandEventManager.Instance.SendDiaShopProductBuy(product.ProductId, nCount);
        Hub.OnEventToastMessage(EnToastType.Error, Text("A117_TXT_00014"));
        // The result is true here as well, although nothing was sent and the player only gets the
        // toast.
        return true;
    }
}
