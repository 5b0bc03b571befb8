/*
 * Checks that a purchase of gems is credited exactly once, to the hero who started it, and within
 * the limits of its account. Start opens a purchase and returns its id, and Complete reports it as
 * paid and returns the hero's balance. Both take the answer code that the server must give, 0 for
 * success.
 */
using ClientCommon;
using Server;

namespace Tests.Server;

public sealed class CashProductPurchaseTests : BraveWorld
{
    static Guid Start(Player player, int product, int code = 0) =>
        player
            .Ask<CashProductPurchaseStartResponseBody>(new CashProductPurchaseStartCommandBody { productId = product, storeType = 1 }, code)
            .purchaseId;

    static int Complete(Player player, Guid id, int code = 0) =>
        player.Ask<CashProductPurchaseCompleteResponseBody>(new CashProductPurchaseCompleteCommandBody { purchaseId = id }, code).unOwnDia;

    [Fact]
    public void A_purchase_is_credited_once_and_to_the_right_hero()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        var id = Start(ayla, 1);
        Complete(bo, id, code: 101);
        Assert.Equal(id, Start(ayla, 1)); // the same purchase continues
        Assert.Equal(60, Complete(ayla, id));
        ayla = AfterRestart(ayla);
        Assert.Equal(60, Complete(ayla, id)); // reported again
        ayla.Ask<CashProductPurchaseCancelResponseBody>(new CashProductPurchaseCancelCommandBody { purchaseId = id }, code: 102);
        Start(ayla, 1, code: 101);

        var given = Start(ayla, 2);
        // The string only makes the loop run twice: a failure that is reported again must be
        // accepted too.
        foreach (var _ in "12")
            ayla.Ask<CashProductPurchaseFailResponseBody>(new CashProductPurchaseFailCommandBody { purchaseId = given, failReason = "no" });
        Complete(ayla, given, code: 102);

        Clock.Pass(24 * 3600);
        ayla = AfterRestart(ayla);
        // The balance was 60 and this purchase adds 30, so the first one had brought 30 and a
        // bonus of 30.
        Assert.Equal(90, Complete(ayla, Start(ayla, 1))); // without the bonus for the first purchase
    }

    [Fact]
    public void Two_heroes_of_an_account_can_buy_a_product_only_once_a_day()
    {
        var player = Veteran("Ayla");
        // Ayla's purchase stays open while Bo completes his, so the limit has to hold at
        // completion and not only at the start.
        var (ayla, id) = (player.HeroId, Start(player, 1));
        player.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        player.Create("Bo");
        player.EnterWorld();
        Complete(player, Start(player, 1));
        player.EnterWorld(ayla);
        Complete(player, id, code: 102);
    }

    [Fact]
    public void Gems_spent_just_before_a_hero_leaves_count_for_the_account_at_once()
    {
        var player = Veteran("Ayla");
        var left = player.Ask<InventorySlotExtendResponseBody>(new InventorySlotExtendCommandBody { extendSlotCount = 1 }).ownDia;
        player.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        player.Create("Bo");
        // The second hero has spent nothing itself: its login must show what the first one paid
        // for the slot.
        Assert.Equal(
            1000 - left,
            player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }).dailyConsumeEventAccDia
        );
    }

    [Fact]
    public void Purchases_that_nobody_pays_for_do_not_pile_up()
    {
        var player = Veteran("Ayla");
        Complete(player, Start(player, 2));
        for (var i = 0; i < 150; i++)
            player.Ask<CashProductPurchaseCancelResponseBody>(new CashProductPurchaseCancelCommandBody { purchaseId = Start(player, 1) });
        // Of 151 purchases 101 are remembered: the paid one and the last 100 that were cancelled.
        Assert.Equal(101, Game.People.Accounts.Single().Peek<CashProducts.Till>().Orders.Count);
        Start(player, 2, code: 101); // the one that was paid for isn't forgotten
    }
}
