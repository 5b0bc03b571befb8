/*
 * Buys, sells, draws and pays in the shops through their pages, and checks that the hero's
 * belongings change by just what the page showed. Prepare makes the hero rich enough that a
 * purchase doesn't fail for want of means. Each test opens its page, reads prices and counts
 * before it taps, and passes them to Buy, Costs or Keeps; AllKept closes the test. In the amounts
 * given to Costs, what leaves the hero is positive and what comes is negative. Limits of a day are
 * tried by moving the clock or by returning later.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>What shops sell, for what price, and how many.</summary>
public sealed class ShopPromises : PromiseTable
{
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Hp, hero.State<MainQuests.Story>().No) = (29, 1_000_000, 40);
        (hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.UnOwnDia, hero.Sheet.VipPoint) = (1_000_000, 100_000, 100_000, 2500);
        (hero.Sheet.HonorPoint, hero.Sheet.SoulPowder, hero.State<Inventory.Bag>().PaidSlots) = (100_000, 100_000, 60);
        // The trader is paid in camp tokens, so the hero needs a stack of them before the test
        // begins.
        foreach (var item in new[] { Ids.Item.RefiningSeal, Ids.Item.CampToken })
            Game.The<Inventory>().Give(hero, item, 200, owned: true, 0);
    }

    /// <summary>
    /// Cards are counted together under one name, because a draw or a random card can't say
    /// beforehand which one will come.
    /// </summary>
    protected override Amounts Belongings() => base.Belongings()
        .And("Stamina", Game.Run(() => Game.The<Staminas>().Of(MyHero)))
        .And("Cards", Me.Do(() => CsCreatureCardManager.Instance.HeroCreatureCardList.Sum(card => card.Count)));

    /// <summary>How many are left, of "3 / 5"; null if the shop doesn't say.</summary>
    long? LeftOf(string label) => Me.Shown(label) ? Number(Read(label).Split('/')[0]) : null;

    /// <summary>
    /// Moves on by what is left of the day in UTC: at 22:00 that is 7200 seconds. Settle then gives
    /// the game time to notice the new day.
    /// </summary>
    void PassMidnight()
    {
        Clock.Correct((Clock.GetUtcNow().Date.AddDays(1) - Clock.GetUtcNow().DateTime).TotalSeconds);
        Settle(20);
    }

    const string Shelf = "DiaShop/CategoryDiaShopList/";

    /// <summary>
    /// The lists are read one after another as the loop gets to them, so rows of a later list are
    /// those that are there after the purchases from an earlier one.
    /// </summary>
    IEnumerable<string> GoodsOnShelf => new[]
    {
        "LimitEdition/Recommand/RecommandList", "LimitEdition/Scroll View/Viewport/Content", "CategoryDiaShop/Scroll View/Viewport/Content",
    }.SelectMany(list => RowsOf(Shelf + list));

    /// <summary>Names and prices of what isn't there again on the next day.</summary>
    HashSet<(string, long)> OnlyOnce => Me.Do(() => CsGameData.Instance.DiaShopProductList
        .Where(product => product.BuyLimitType == (int)EnDiaShopBuyLimitType.Acc)
        .Select(product => (product.Item.Name, (long)product.Price))
        .ToHashSet());

    [Fact]
    public void The_gem_shop_sells_as_many_as_it_says()
    {
        Open(EnMainMenu.DiaShop);
        foreach (var shelf in RowsOf("DiaShop/ToggleList"))
        {
            Tap(shelf);
            // Without a limit, two are bought. With 5 left, one is bought alone and then 4
            // together, so both ways are tried and the total is exactly 5; with 1 left, only the
            // second purchase happens. After that the button must no longer be ready.
            foreach (var row in GoodsOnShelf)
                switch (LeftOf(row + "/TextBuyCount"))
                {
                    case null: Buy(row + "/ButtonBuy", row + "/ButtonBuy/Text", 2); break;
                    case 0: break; // bought on another shelf
                    case > 0 and var left:
                        if (left > 1) Buy(row + "/ButtonBuy", row + "/ButtonBuy/Text");
                        Buy(row + "/ButtonBuy", row + "/ButtonBuy/Text", Math.Max(1, left - 1));
                        Keeps($"{Read(row + "/ItemDetail/TextItem")} is sold out after {left}", !IsReady(row + "/ButtonBuy"));
                        break;
                }
        }
        PassMidnight();
        var once = OnlyOnce;
        foreach (var shelf in RowsOf("DiaShop/ToggleList"))
        {
            Tap(shelf);
            foreach (var row in GoodsOnShelf.Where(row => LeftOf(row + "/TextBuyCount") != null))
            {
                var (name, most) = (Read(row + "/ItemDetail/TextItem"), Number(Read(row + "/TextBuyCount")));
                // What may be bought only once must still show 0 left after midnight, while the
                // number before the slash must be back at most for the others.
                var isGone = once.Contains((name, Number(Read(row + "/ButtonBuy/Text"))));
                Keeps($"{name} on the next day", LeftOf(row + "/TextBuyCount") == (isGone ? 0 : most), Read(row + "/TextBuyCount"));
            }
        }
        AllKept();
    }

    [Fact]
    public void Small_shops_take_the_price_that_they_show()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap("Inventory/ImageBack/BotFrame/ButtonShop");
        const string bag = "BagWork/ImageBackground/";
        foreach (var row in RowsOf(bag + "Buy/Scroll View/Viewport/Content")) Buy(row + "/Button", row + "/TextPrice", 3);
        Tap(bag + "ToggleList/ToggleSell");
        // The rows are fixed before the first sale, but what a cell holds is read again at its
        // turn, before the tap. A cell whose sale button isn't ready is passed over.
        foreach (var cell in RowsOf("Inventory/ImageBack/Scroll View/Viewport/Content").Take(5))
        {
            var thing = Shown(cell);
            Tap(cell);
            // The thing leaves and gold comes, so a sale for 120 is the thing itself and -120
            // gold.
            if (IsReady(bag + "Sell/Button"))
                Costs("a sale", thing.And("Gold", -Number(Read(bag + "Sell/ImageGetGold/TextValue"))), () => Tap(bag + "Sell/Button"));
        }
        CloseAll();

        var field = Me.Do(() => CsDungeonKind.Of(EnDungeon.FieldOfHonor)!);
        // The page is opened directly, without the way there through the menus.
        Me.Do(() => Popup.Open<CsFieldOfHonorInfo>("GUI/PopupDungeon/FieldOfHonorInfo")!.Display(field));
        Settle(9);
        Tap("FieldOfHonorInfo/ImageBackground/ButtonHonorShop");
        foreach (var row in RowsOf("FieldOfHonorInfo/ImageBackground/HonorShop/ImageBackground/Scroll View/Viewport/Content"))
            Buy(row + "/ButtonBuySkillBook", row + "/ImageResourceFrame/TextValue");
        AllKept();
    }

    /// <summary>
    /// Puts the hero on the trader's continent and beside him before the game begins for this hero.
    /// </summary>
    static void BesideTheTrader(Hero hero) =>
        (hero.Sheet.ContinentId, hero.Sheet.Position) = (Ids.Continent.Cinder, new(18, .44f, 4));

    [Fact]
    public void The_trader_has_as_many_as_he_says()
    {
        Me = Play("Bo", equip: BesideTheTrader);
        Me.Do(() => Popup.Open<CsPopupNpcShop>("GUI/PopupNpcShop/PopupNpcShop", Popup.Here)!.DisplayPopupNpcShop(Ids.Npc.Quill));
        Settle(3);
        const string wagon = "PopupNpcShop/ImageBackground/";
        var token = Me.Do(() => CsGameData.Instance.GetItem(Ids.Item.CampToken)!.Name);
        foreach (var shelf in RowsOf(wagon + "ShopCategoryList"))
        {
            Tap(shelf);
            foreach (var row in RowsOf(wagon + "Scroll View/Viewport/Content"))
            {
                var (name, price, most) = (Read(row + "/TextItemName"), Number(Read(row + "/TextPrice")), LeftOf(row + "/TextCount"));
                // Buys one at a time until the stock is gone, or just once if no count is shown.
                // Name and price are read once and must hold for each of them; the count is read
                // anew for the message.
                for (var i = 0; i < (most ?? 1); i++)
                    Costs($"{name}, {Read(row + "/TextCount")}", new Amounts([(token, price), (name, -1)]), () =>
                    {
                        TapRow(row + "/TextPrice");
                        Agree();
                    });
                // The lock must appear if there was a limit and must stay away if there was none.
                Keeps($"{name} is sold out after {most}", Me.Shown(row + "/ImageLock") == (most != null));
            }
        }
        AllKept();
    }

    [Fact]
    public void Lucky_draws_bring_what_they_show_and_the_gold_that_comes_with_paid_ones()
    {
        const string result = "PopupLuckyShopResult/";
        Open(EnMainMenu.LuckyShop, EnSubMenu.LuckyShop);
        // The single draw comes twice, so that it can be tried both free and paid; when free, the
        // button shows no price and price is empty.
        foreach (var side in new[] { "Item", "Card" })
            foreach (var (draw, count) in new[] { ("ButtonPick1Time", 1), ("ButtonPick1Time", 1), ("ButtonPick5Time", 5) })
            {
                var button = $"LuckyShop/ImageBackground/LuckyShop{side}/{draw}";
                var (price, left) = (Shown(button), LeftOf(button + "/TextAllow"));
                // Everything has to be read in this order: price and count before the tap, the
                // result while its page is open, and the count again after the page is closed.
                var before = Belongings();
                Tap(button);
                var came = Belongings() - before;
                var drawn = RowsOf(result + "ResultArea/Result").Length;
                var shown = side == "Item" ? Shown(result + "ResultArea/Result") : new([("Cards", drawn)]);
                Keeps($"{count} at once", drawn == count, $"{drawn}");
                Tap(result + "ButtonBack");
                var gold = came.GetValueOrDefault("Gold"); // the text beside the buttons promises some
                // Comparisons bind tighter than ==, so this asks whether gold came exactly when
                // there was a price.
                Keeps("gold for paid draws", gold > 0 == price.Count > 0, $"{gold}");
                // The gold was judged above and is taken out here. What is left must be the things
                // shown less the price: two potions for 10 gems are +2 potions and -10 gems.
                Keeps($"{draw} of {side}: {shown - price}", came.And("Gold", -gold).Same(shown - price), $"{came}");
                // A draw of five also counts as one; without a count there is nothing to compare.
                Keeps("one draw less", left == null || LeftOf(button + "/TextAllow") == left - 1);
            }
        AllKept();
    }

    [Fact]
    public void Lucky_draws_are_free_again_when_the_shop_says()
    {
        Open(EnMainMenu.LuckyShop, EnSubMenu.LuckyShop);
        for (var draws = 0; draws < 4; draws++)
            foreach (var side in new[] { "Item", "Card" })
            {
                var shop = $"LuckyShop/ImageBackground/LuckyShop{side}/";
                bool IsFree() => Me.Shown(shop + "ButtonPick1Time/TextFree");
                if (!IsFree()) continue;
                Tap(shop + "ButtonPick1Time");
                Tap("PopupLuckyShopResult/ButtonBack");
                // The time is the last word of the text: 00:10:00 gives 600 seconds. A text
                // without three parts has no time to wait for, and that side is skipped.
                var clock = Read(shop + "ImageFree/Text").Split(' ')[^1].Split(':');
                if (clock.Length < 3) continue;
                var wait = Number(clock[0]) * 3600 + Number(clock[1]) * 60 + Number(clock[2]);
                // Comes back a minute early, closes the page that greets a returning hero, and
                // watches the last stretch in the open shop. For 600 seconds, 540 pass away from
                // the game, and Until adds what it still had to wait; the sum may be off by less
                // than 20.
                Me = Return(Me, wait - 60);
                Until(() => Me.Shown("PopupRestReward"));
                Tap("PopupRestReward/ImageBackground/ButtonClose");
                Open(EnMainMenu.LuckyShop, EnSubMenu.LuckyShop);
                var passed = wait - 60 + Until(IsFree, 90, LongFrame);
                Keeps($"free again after {wait} s", Math.Abs(passed - wait) < 20, $"{passed}");
            }
        AllKept();
    }

    [Fact]
    public void Getting_up_here_is_free_as_often_as_it_says_and_then_costs_what_is_asked()
    {
        const string here = "PopupRevive/ImageBackGround/ReviveList/ButtonImmediateRevive";
        // There is nothing to compare at the first fall, so free starts as null. From then on the
        // count must go down by one each time, as in 2, 1, 0, and stay at 0.
        for (long? free = null, falls = 0; falls < 8; falls++)
        {
            // The hero falls on the server only, and Return makes the client find him so.
            Game.Run(() => MyHero.Sheet.Hp = 0);
            Me = Return(Me);
            Until(() => Me.Shown(here));
            var left = Me.Shown(here + "/TextCount") ? Number(Read(here + "/TextCount").Split('/')[0]) : 0;
            Keeps("one less", free is null || left == Math.Max(0, free.Value - 1), $"{left} after {free}");
            free = left;
            if (left > 0)
                Costs($"getting up, free {left} times", [], () => Tap(here));
            else
            {
                Tap(here);
                // The price stands in the question, so the first tap must come before Costs reads
                // it; Agree then pays.
                Costs(Question, new([("Gems", Number(Question))]), Agree);
            }
            Keeps("the hero gets up", !Me.Shown("PopupRevive"));
        }
        AllKept();
    }

    [Fact]
    public void The_card_dealer_takes_the_price_that_he_shows()
    {
        const string shop = "CardShop/PanelShopList", more = shop + "/PanelBottom/";
        Open(EnMainMenu.Collection, EnSubMenu.CardShop);
        foreach (var row in RowsOf(shop).Where(row => Me.Shown(row + "/ButtonBuy")))
        {
            // A random card can't be expected by name and is counted among all cards.
            var name = row.Contains("Random") ? "Cards" : Read(row + "/TextName");
            Costs(name, Shown(row + "/ButtonBuy").And(name, -1), () => Tap(row + "/ButtonBuy"));
            Keeps($"{name} is sold once", Me.Shown(row + "/TextSoldOut"));
        }
        // Counts down from the limit of the highest VIP level, so the VIP points given in Prepare
        // have to reach that level. At each step the page must show how many are left before one
        // is used.
        for (var left = Data.vipLevels[^1].creatureCardShopPaidRefreshMaxCount; left > 0; left--)
        {
            Keeps($"new cards {left} times", Read(more + "TextCount").Contains($"{left} /"), Read(more + "TextCount"));
            Costs("new cards", Shown(more + "ButtonRefresh"), () =>
            {
                Tap(more + "ButtonRefresh");
                Tap("CardShop/PopupDiaRefresh/ImageBackground/ButtonYes");
            });
        }
        Keeps("no more new cards today", !IsReady(more + "ButtonRefresh"));
        AllKept();
    }

    [Fact]
    public void Donations_stamina_and_slots_cost_what_is_asked()
    {
        Open(EnMainMenu.Nation);
        Tap("NationInfo/NationInfo/ButtonDonate");
        foreach (var row in RowsOf("NationInfo/PopupNationDonation/ImageBackground/DonationList"))
        {
            var merit = Number(Read(row + "/Exploit/TextValue"));
            // The price leaves and merit comes, so merit is expected with a minus.
            Costs(Read(row + "/Text"), Shown(row + "/Button").And(Amounts.Merit, -merit), () => Tap(row + "/Button"));
        }
        CloseAll();
        for (var i = 0; i < Data.vipLevels[^1].staminaBuyMaxCount; i++)
        {
            Me.Do(CsStaminaBar.OnClickChargeStamina);
            Settle(3);
            // Each purchase of the day has its own entry in the table, with i = 0 for the first,
            // so price and stamina may differ from one to the next.
            var (gems, stamina) = (Data.staminaBuyCounts[i].requiredDia, Data.staminaBuyCounts[i].stamina);
            // Kept before Agree answers it, because the question is needed both for the check and
            // as the name of the cost.
            var question = Question;
            Keeps("the question names both", question.Contains($"{gems} gems") && question.Contains($"{stamina} stamina"), question);
            Costs(question, new Amounts([("Gems", gems), ("Stamina", -stamina)]), Agree);
        }
        AllKept();
    }
}
