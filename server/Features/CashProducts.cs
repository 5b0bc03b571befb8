using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Products sold for play coins. An account opens a purchase and pays in the store. The hero it was opened for is credited once, however
/// often the client reports the payment. Each product is sold once a day.
/// </summary>
[StoredAs("Purchases")]
sealed class CashProducts : Rules
{
    const int Unknown = 101, Over = 102, KeptDays = 30;

    /// <summary>An account remembers this many purchases without a payment. A client could open and cancel them for ever.</summary>
    const int MostUnpaid = 100;

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.cashProductPurchaseCounts =
        TillOf(hero).Counts.Select(count => new PDCashProductPurchaseCount { productId = count.Key, count = count.Value }).ToArray();

    /// <summary>Resumes a purchase that was opened today and never completed.</summary>
    CashProductPurchaseStartResponseBody CashProductPurchaseStart(Hero hero, CashProductPurchaseStartCommandBody command)
    {
        var (till, product) = (TillOf(hero), ProductOf(command.productId) ?? throw Refuse(Refusal.NotAllowed));
        till.Orders.RemoveAll(order => order.Day < Today.AddDays(-KeptDays));
        var today = till.Orders.FindAll(order => order.ProductId == product.productId && order.Day == Today);
        Require(!today.Exists(order => order.End == End.Credited), 101);
        if (today.Find(order => order.End == End.Open && order.HeroId == hero.Id) is not { } order)
        {
            var unpaid = till.Orders.FindAll(order => order.End != End.Credited);
            till.Orders.RemoveAll(unpaid.SkipLast(MostUnpaid - 1).Contains);
            till.Orders.Add(order = new() { Id = Guid.NewGuid(), ProductId = product.productId, HeroId = hero.Id, Day = Today });
        }
        return new() { purchaseId = order.Id };
    }

    /// <summary>The answer may have been lost, so the client may ask again.</summary>
    CashProductPurchaseCompleteResponseBody CashProductPurchaseComplete(Hero hero, CashProductPurchaseCompleteCommandBody command)
    {
        var order = OrderOf(hero, command.purchaseId);
        Require(order.End != End.Closed, Over);
        if (order.End == End.Open)
        {
            // Another hero of the account may have been faster.
            Require(
                !TillOf(hero)
                    .Orders.Exists(other => other.End == End.Credited && (other.ProductId, other.Day) == (order.ProductId, order.Day)),
                Over
            );
            order.End = End.Credited;
            The<ChargeEvents>()
                .Charged(hero, Credit(Game.People.Hero(order.HeroId) ?? hero, ProductOf(order.ProductId) ?? throw Refuse(Unknown)));
        }
        return new() { unOwnDia = hero.Sheet.UnOwnDia, vipPoint = hero.Sheet.VipPoint };
    }

    void CashProductPurchaseCancel(Hero hero, CashProductPurchaseCancelCommandBody command) => Close(OrderOf(hero, command.purchaseId));
    void CashProductPurchaseFail(Hero hero, CashProductPurchaseFailCommandBody command) => Close(OrderOf(hero, command.purchaseId));

    static void Close(Order order)
    {
        Require(order.End != End.Credited, Over);
        order.End = End.Closed;
    }

    /// <summary>Credits a product and returns the number of gems.</summary>
    int Credit(Hero hero, WPDCashProduct product)
    {
        var (till, sheet) = (TillOf(hero), hero.Sheet);
        var isFirst = !till.Counts.TryGetValue(product.productId, out var count);
        till.Counts[product.productId] = count + 1;
        var gems = product.unOwnDia + (isFirst ? product.firstPurchaseBonusUnOwnDia : 0);
        sheet.UnOwnDia = checked(sheet.UnOwnDia + gems);
        sheet.VipPoint = checked(sheet.VipPoint + product.vipPoint);
        if (product.itemId > 0)
            The<Mails>().Send(hero, "LETTER_TITLE_STORE", "LETTER_TEXT_STORE", [(product.itemId, product.itemCount)]);
        return gems;
    }

    WPDCashProduct? ProductOf(int id) => Data.One(Data.Rows.cashProducts, row => row.productId, id);

    Order OrderOf(Hero hero, Guid id) => TillOf(hero).Orders.Find(order => order.Id == id) ?? throw Refuse(Unknown);

    Till TillOf(Hero hero) => Game.People.Account(hero.Peek<HeroSheet>().AccountId)?.State<Till>() ?? throw Refuse(Refusal.NotAllowed);

    internal enum End { Open, Credited, Closed }

    internal sealed class Till
    {
        public List<Order> Orders = [];

        /// <summary>How often each product was bought.</summary>
        public Dictionary<int, int> Counts = [];
    }

    internal sealed class Order
    {
        public Guid Id, HeroId;
        public int ProductId;
        public DateTime Day;
        public End End;
    }
}
