/*
 * Sells random picks of items and creature cards, singly or in fives, and grants free ones. Each
 * request goes through DrawThings or DrawCards, which first let Pay check the limits and take the
 * price and then draw and hand over the result. Told runs last, so the counts and balances in the
 * answer already include this draw. Both shops share Pay and Told but keep separate tallies in the
 * hero's Fortune.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>
/// Two shops for those who feel lucky: one draws items, the other creature cards. A few draws a day are free, with a wait in between.
/// </summary>
sealed class LuckyShops : Rules
{
    enum Draw { Free, One, Five }

    /// <summary>The price of a draw and the gold that comes with it. Both shops have such terms.</summary>
    readonly record struct Terms(int FreeCount, int Wait, int One, int Five, long GoldForOne, long GoldForFive);

    /// <summary>
    /// Without a row the terms are all zero, and Pay refuses every draw because One is 0.
    /// </summary>
    Terms ForItems => Data.Rows.itemLuckyShop is { } row
        ? new(
            row.freePickCount,
            row.freePickWaitingTime,
            row.pick1TimeDia,
            row.pick5TimeDia,
            row.pick1TimeGoldRewardId,
            row.pick5TimeGoldRewardId
        )
        : default;
    Terms ForCards => Data.Rows.creatureCardLuckyShop is { } row
        ? new(
            row.freePickCount,
            row.freePickWaitingTime,
            row.pick1TimeDia,
            row.pick5TimeDia,
            row.pick1TimeGoldRewardId,
            row.pick5TimeGoldRewardId
        )
        : default;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var (items, cards) = (hero.Peek<Fortune>().Items, hero.Peek<Fortune>().Cards);
        (login.itemLuckyShopFreePickRemainingTime, login.itemLuckyShopFreePickCount) = (Left(items), items.Free.On(Today));
        (login.itemLuckyShopPick1TimeCount, login.itemLuckyShopPick5TimeCount) = (items.Ones.On(Today), items.Fives.On(Today));
        (login.creatureCardLuckyShopFreePickRemainingTime, login.creatureCardLuckyShopFreePickCount) = (Left(cards), cards.Free.On(Today));
        (login.creatureCardLuckyShopPick1TimeCount, login.creatureCardLuckyShopPick5TimeCount) = (
            cards.Ones.On(Today),
            cards.Fives.On(Today)
        );
    }

    // Items

    ItemLuckyShopFreePickResponseBody ItemLuckyShopFreePick(Hero hero)
    {
        // A free draw makes one pick, so the first result is the only one.
        var (results, slots) = DrawThings(hero, Draw.Free);
        return Told(
            hero,
            hero.State<Fortune>().Items,
            new ItemLuckyShopFreePickResponseBody { changedInventorySlots = slots, pickResult = results[0] }
        );
    }

    ItemLuckyShop1TimePickResponseBody ItemLuckyShop1TimePick(Hero hero)
    {
        var (results, slots) = DrawThings(hero, Draw.One);
        return Told(
            hero,
            hero.State<Fortune>().Items,
            new ItemLuckyShop1TimePickResponseBody { changedInventorySlots = slots, pickResult = results[0] }
        );
    }

    ItemLuckyShop5TimePickResponseBody ItemLuckyShop5TimePick(Hero hero)
    {
        var (results, slots) = DrawThings(hero, Draw.Five);
        return Told(
            hero,
            hero.State<Fortune>().Items,
            new ItemLuckyShop5TimePickResponseBody { changedInventorySlots = slots, pickResults = results }
        );
    }

    /// <summary>What doesn't fit into the bag is mailed, so that a full bag doesn't allow a second draw.</summary>
    (PDItemLuckyShopPickResult[] Results, PDInventorySlot[] Slots) DrawThings(Hero hero, Draw draw)
    {
        // Pay refuses by throwing, so nothing is drawn or handed over unless the draw is allowed.
        var count = Pay(hero, hero.State<Fortune>().Items, ForItems, draw);
        // The array fixes the picks. They are read twice below, once for the bag and once for the
        // answer, and a lazy sequence would draw anew each time and show the hero other items than
        // those received.
        var lots = Enumerable.Range(0, count).Select(_ => Pick(Game.Luck.Fortune, lot => lot.Weight)).ToArray();
        var slots = The<Mails>().Hand(hero, lots.Select(lot => (lot.ItemId, lot.Count, true)));
        return (lots.Select(lot => new PDItemLuckyShopPickResult(lot.ItemId, lot.Count)).ToArray(), slots);
    }

    // Cards

    CreatureCardLuckyShopFreePickResponseBody CreatureCardLuckyShopFreePick(Hero hero)
    {
        var cards = DrawCards(hero, Draw.Free);
        return Told(hero, hero.State<Fortune>().Cards, new CreatureCardLuckyShopFreePickResponseBody { changedCreatureCard = cards[0] });
    }

    CreatureCardLuckyShop1TimePickResponseBody CreatureCardLuckyShop1TimePick(Hero hero)
    {
        var cards = DrawCards(hero, Draw.One);
        return Told(hero, hero.State<Fortune>().Cards, new CreatureCardLuckyShop1TimePickResponseBody { changedCreatureCard = cards[0] });
    }

    CreatureCardLuckyShop5TimePickResponseBody CreatureCardLuckyShop5TimePick(Hero hero)
    {
        var cards = DrawCards(hero, Draw.Five);
        return Told(hero, hero.State<Fortune>().Cards, new CreatureCardLuckyShop5TimePickResponseBody { changedCreatureCards = cards });
    }

    /// <summary>A card drawn twice is listed twice, each time with its number at that moment.</summary>
    PDHeroCreatureCard[] DrawCards(Hero hero, Draw draw)
    {
        var count = Pay(hero, hero.State<Fortune>().Cards, ForCards, draw);
        // All cards are drawn before the first is given, so a 0 among five refuses the draw before
        // any card is handed out.
        var cards = Enumerable.Range(0, count).Select(_ => The<CreatureCards>().Draw()).ToArray();
        Require(!cards.Contains(0), Refusal.NotAllowed);
        // The cards are given one after another in the order drawn, which is why a repeated card
        // shows a different number each time.
        return Array.ConvertAll(cards, card => The<CreatureCards>().Give(hero, card));
    }

    // Shared by both shops

    /// <summary>Pays for a draw and returns how many picks it includes.</summary>
    int Pay(Hero hero, Tally tally, Terms terms, Draw draw)
    {
        // These names fit paid draws only. For a free draw, 101 means that today's free draws are
        // used up and 102 that the wait isn't over.
        const int tooDear = 101, usedUp = 102;
        // The price of a single draw decides whether the shop is open at all, even for free draws
        // and fives.
        Require(terms.One > 0, Refusal.NotAllowed);
        if (draw == Draw.Free)
        {
            Require(tally.Free.On(Today) < terms.FreeCount, 101);
            // FreeAgain starts at the earliest possible time, so a hero who has never drawn
            // doesn't have to wait.
            Require(tally.FreeAgain <= Now, 102);
            tally.Free.Add(Today);
            tally.FreeAgain = Now.AddSeconds(terms.Wait);
            return 1;
        }
        // This is the tally's own counter and not a copy, so the Add below is kept; that relies on
        // DailyCount being a reference type. Singles and fives are counted apart against the same
        // limit: a limit of 10 allows 10 of each, or 60 picks a day.
        var count = draw == Draw.One ? tally.Ones : tally.Fives;
        Require(count.On(Today) < VipOf(hero).luckyShopPickMaxCount, usedUp);
        // Payment comes before the count and the gold, so a hero who can't afford the draw neither
        // uses up a try nor gets the gold.
        hero.Sheet.PayDia(draw == Draw.One ? terms.One : terms.Five, tooDear);
        count.Add(Today);
        hero.Sheet.Gold += Data.GoldReward(draw == Draw.One ? terms.GoldForOne : terms.GoldForFive);
        return draw == Draw.One ? 1 : 5;
    }

    /// <summary>Fills in the hero's diamonds and gold and today's draws, as far as the answer has fields for them.</summary>
    T Told<T>(Hero hero, Tally tally, T answer) where T : ResponseBody => new Account
    {
        date = Today,
        freePickCount = tally.Free.On(Today),
        freePickRemainingTime = Left(tally),
        pick1TimeCount = tally.Ones.On(Today),
        pick5TimeCount = tally.Fives.On(Today),
        ownDia = hero.Sheet.OwnDia,
        unOwnDia = hero.Sheet.UnOwnDia,
        gold = hero.Sheet.Gold,
        maxGold = hero.Sheet.MaxGold,
    }.CopyTo(answer);

    /// <summary>
    /// A next free draw 90 seconds ahead gives 90, and one already due gives 0 rather than a
    /// negative time. It says nothing about whether free draws are left today.
    /// </summary>
    float Left(Tally tally) => Math.Max(0, (float)(tally.FreeAgain - Now).TotalSeconds);

    /// <summary>
    /// Carries the values from Told to the answers. A field reaches an answer only if the answer
    /// has a matching one, so renaming it here would leave the client without the value.
    /// </summary>
    sealed class Account
    {
        public DateTime date;
        public int freePickCount, pick1TimeCount, pick5TimeCount, ownDia, unOwnDia;
        public float freePickRemainingTime;
        public long gold, maxGold;
    }

    /// <summary>
    /// One tally for each shop, so draws in one don't use up the limits or start the wait of the
    /// other.
    /// </summary>
    internal sealed class Fortune
    {
        public Tally Items = new(), Cards = new();
    }

    internal sealed class Tally
    {
        public DailyCount Free = new(), Ones = new(), Fives = new();
        public DateTimeOffset FreeAgain;
    }
}
