/*
 * Keeps each hero's cards, activated sets and shop state in one Album, and the soul powder in the
 * hero's sheet. Cards come in through Give and leave through Grind, which credits powder for them,
 * while composing and the shop spend powder through Pay. Activated sets feed Strengthen, so an
 * activation ends with a refresh of the hero. LayOut draws a new shop offer at login, from the
 * repeated Change while the hero plays, and after a paid refresh. Commands check first, then take
 * payment, then hand over the goods.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Creature cards: complete sets make heroes stronger, spare cards become soul powder, and a dealer offers new ones several times a day.
/// </summary>
[StoredAs("Cards")]
sealed class CreatureCards : Rules
{
    /// <summary>
    /// The grade from which a new card is announced, and also the grade at which WeightOf reaches
    /// its lowest weight. Changing it shifts the odds of both Draw and the dealer.
    /// </summary>
    const int RareGrade = 5;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // Must come before the album is read below, so that the reply carries the fresh offer and
        // the emptied purchases. No separate event is sent here.
        if (IsStale(hero.Peek<Album>()))
            LayOut(hero.State<Album>());
        var album = hero.Peek<Album>();
        login.soulPowder = hero.Sheet.SoulPowder;
        login.creatureCards = album.Cards.Select(card => Owned(album, card.Key)).ToArray();
        (login.activatedCreatureCardCollections, login.creatureCardCollectionFamePoint) = (album.Sets.ToArray(), hero.Sheet.CollectionFame);
        (login.purchasedCreatureCardShopFixedProducts, login.creatureCardShopRandomProducts) = (album.Bought.ToArray(), album.Offer);
        login.dailyCreatureCardShopPaidRefreshCount = album.Refreshes.On(Today);
    }

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        foreach (var set in hero.Peek<Album>().Sets)
            foreach (var row in Data.Many(Data.Rows.creatureCardCollectionAttrs, row => row.collectionId, set))
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    // Having cards

    /// <summary>Gives a card and returns how many of it the hero has now.</summary>
    public PDHeroCreatureCard Give(Hero hero, int cardId)
    {
        var album = hero.State<Album>();
        // A card the hero doesn't have counts as 0, so the first copy creates the entry with 1.
        album.Cards[cardId] = album.Cards.GetValueOrDefault(cardId) + 1;
        // For an id without a row the grade is null, the comparison is false and nothing is
        // announced.
        if (Data.One(Data.Rows.creatureCards, row => row.creatureCardId, cardId)?.grade >= RareGrade)
            The<Chatting>().Announce(hero, new PDCreatureCardAcquirementSystemMessage { creatureCardId = cardId });
        return Owned(album, cardId);
    }

    /// <summary>A random card. Each is half as likely as one of the grade below. 0 in a world without cards.</summary>
    public int Draw() => Data.Rows.creatureCards is { Length: > 0 } cards ? Pick(cards, card => WeightOf(card.grade)).creatureCardId : 0;

    /// <summary>
    /// Doubles with each grade below the rare one: grade 5 weighs 1, grade 4 weighs 2, grade 1
    /// weighs 16. Higher grades also weigh 1, because the shift is kept from going negative.
    /// </summary>
    static int WeightOf(int grade) => 1 << Math.Max(0, RareGrade - grade);

    static PDHeroCreatureCard Owned(Album album, int cardId) =>
        new() { creatureCardId = cardId, count = album.Cards.GetValueOrDefault(cardId) };

    /// <summary>
    /// Goes from the card to its grade row, which holds the powder prices. If either row is missing
    /// the command is refused, so callers look this up before they change anything.
    /// </summary>
    WPDCreatureCardGrade GradeOf(int cardId) =>
        Data.One(Data.Rows.creatureCards, row => row.creatureCardId, cardId) is { } card
        && Data.One(Data.Rows.creatureCardGrades, row => row.grade, card.grade) is { } grade
            ? grade : throw Refuse(Refusal.NotAllowed);

    /// <summary>Whether the hero has activated all sets of a kind, and there are any.</summary>
    public bool HasAllSets(Hero hero, int kind) =>
        Data.Many(Data.Rows.creatureCardCollections, row => row.categoryId, kind) is { Count: > 0 } sets
        && sets.All(set => hero.Peek<Album>().Sets.Contains(set.collectionId));

    /// <summary>A set doesn't use up its cards, because they may also belong to others.</summary>
    CreatureCardCollectionActivateResponseBody CreatureCardCollectionActivate(Hero hero, CreatureCardCollectionActivateCommandBody command)
    {
        var (album, set) = (
            hero.State<Album>(),
            Data.One(Data.Rows.creatureCardCollections, row => row.collectionId, command.collectionId) ?? throw Refuse(Refusal.NotAllowed)
        );
        Require(!album.Sets.Contains(set.collectionId), Refusal.NotAllowed);
        // Having the key is enough, because Grind removes a card's entry when its count reaches 0.
        Require(
            Data.Many(Data.Rows.creatureCardCollectionEntries, row => row.collectionId, set.collectionId)
                .All(entry => album.Cards.ContainsKey(entry.creatureCardId)),
            101
        );
        album.Sets.Add(set.collectionId);
        // The fame is added once and stored, unlike the attributes, which Strengthen reads from
        // the sets each time. A grade without a row adds 0.
        hero.Sheet.CollectionFame += Data.One(Data.Rows.creatureCardCollectionGrades, row => row.grade, set.grade)?.collectionFamePoint
            ?? 0;
        // The refresh has to follow the adding of the set, because Strengthen finds the set in the
        // album.
        return new() { maxHP = The<Growth>().Refresh(hero).MaxHp, creatureCardCollectionFamePoint = hero.Sheet.CollectionFame };
    }

    // Soul powder

    CreatureCardComposeResponseBody CreatureCardCompose(Hero hero, CreatureCardComposeCommandBody command)
    {
        Require(VipOf(hero).creatureCardCompositionEnabled, 101);
        // GradeOf runs before Pay, so an unknown card is refused before any powder is spent, and
        // Give gets a card that exists.
        Pay(hero, GradeOf(command.cardId).compositionSoulPowder, 102);
        return new() { changedCreatureCard = Give(hero, command.cardId), soulPowder = hero.Sheet.SoulPowder };
    }

    CreatureCardDisassembleResponseBody CreatureCardDisassemble(Hero hero, CreatureCardDisassembleCommandBody command)
    {
        // A count below 1 must be refused, because Grind would subtract a negative number and so
        // create cards. A card the hero lacks counts as 0 and fails the second check.
        Require(command.count > 0 && hero.Peek<Album>().Cards.GetValueOrDefault(command.cardId) >= command.count, 101);
        // The initializer runs in the written order, so the powder is read after Grind has added
        // to it. Swapping the two would report the old amount.
        return new() { changedCreatureCard = Grind(hero, command.cardId, command.count), soulPowder = hero.Sheet.SoulPowder };
    }

    /// <summary>Keeps one of each card, because the client doesn't ask the player to confirm.</summary>
    CreatureCardDisassembleAllResponseBody CreatureCardDisassembleAll(Hero hero, CreatureCardDisassembleAllCommandBody command)
    {
        // Category 0 stands for all cards. Owned cards that are no longer in the table are left
        // out, since GradeOf would refuse the whole command because of them.
        var kind = (Data.Rows.creatureCards ?? [])
            .Where(card => command.categoryId == 0 || card.categoryId == command.categoryId)
            .Select(card => card.creatureCardId)
            .ToHashSet();
        // Copied to an array first, because Grind writes to the same dictionary. A card held 4
        // times is ground 3 times, and one held once is skipped.
        var spare = hero.Peek<Album>().Cards.Where(card => card.Value > 1 && kind.Contains(card.Key)).ToArray();
        return new()
        {
            changedCreatureCards = spare.Select(card => Grind(hero, card.Key, card.Value - 1)).ToArray(),
            soulPowder = hero.Sheet.SoulPowder,
        };
    }

    PDHeroCreatureCard Grind(Hero hero, int cardId, int count)
    {
        var album = hero.State<Album>();
        // Three cards worth 20 each add 60. An overflow throws before the assignment, and this
        // step comes before the cards are deducted, so neither number has changed by then.
        hero.Sheet.SoulPowder = checked(hero.Sheet.SoulPowder + count * GradeOf(cardId).disassembleSoulPowder);
        // Entries with 0 are removed, because activating a set takes the presence of a key as
        // owning the card.
        if ((album.Cards[cardId] -= count) == 0)
            album.Cards.Remove(cardId);
        return Owned(album, cardId);
    }

    /// <summary>
    /// Having exactly the price is enough. The caller passes the refusal code, because the same
    /// shortage has a different number in different commands.
    /// </summary>
    static void Pay(Hero hero, int soulPowder, int codeWhenShort)
    {
        Require(hero.Sheet.SoulPowder >= soulPowder, codeWhenShort);
        hero.Sheet.SoulPowder -= soulPowder;
    }

    // The dealer

    /// <summary>When the dealer last changed the offer, for all players.</summary>
    DateTime LastChange => LastOf((Data.Rows.creatureCardShopRefreshSchedules ?? []).Select(row => row.refreshTime).DefaultIfEmpty());

    /// <summary>
    /// A new album has the earliest possible date as LaidOut, so it counts as outdated at first
    /// sight. Without random products the answer is false, which keeps Login and Change from
    /// calling LayOut with an empty table.
    /// </summary>
    bool IsStale(Album album) => album.LaidOut < LastChange && Data.Rows.creatureCardShopRandomProducts is { Length: > 0 };

    void LayOut(Album album)
    {
        // A copy, so that drawn products can be removed without touching the shared table.
        var left = Data.Rows.creatureCardShopRandomProducts.ToList();
        // Fixed products can be bought again after each new offer, including one the hero paid
        // for.
        album.Bought.Clear();
        // With 4 products in the table and 6 configured, the offer has 4 places, so the loop can't
        // run out of products.
        album.Offer = new PDHeroCreatureCardShopRandomProduct[Math.Min(left.Count, Data.Config.creatureCardShopRandomProductCount)];
        for (var i = 0; i < album.Offer.Length; i++)
        {
            // Weighs products by the grade of their card, as Draw does. Removing the picked one
            // afterwards keeps a product from being offered twice.
            var product = Pick(left, product => WeightOf(GradeOf(product.creatureCardId).grade));
            left.Remove(product);
            album.Offer[i] = new() { productId = product.productId };
        }
        // Also set by a paid refresh. One at 10:00 is still older than a scheduled change at
        // 12:00, so the scheduled change replaces it as usual.
        album.LaidOut = Now.DateTime;
    }

    /// <summary>
    /// Covers a change of offer while the hero is playing. LayOut moves LaidOut forward, so the
    /// following runs return early and the event goes out once per change.
    /// </summary>
    [Every(1)]
    void Change(Hero hero)
    {
        if (!IsStale(hero.Peek<Album>()))
            return;
        LayOut(hero.State<Album>());
        Tell(hero, new SEBCreatureCardShopRefreshedEventBody { randomProducts = hero.Peek<Album>().Offer });
    }

    CreatureCardShopPaidRefreshResponseBody CreatureCardShopPaidRefresh(Hero hero)
    {
        var album = hero.State<Album>();
        // With a limit of 3, the third refresh of the day passes while the count is 2, and the
        // fourth is refused.
        Require(album.Refreshes.On(Today) < VipOf(hero).creatureCardShopPaidRefreshMaxCount, 101);
        hero.Sheet.PayDia(Data.Config.creatureCardShopPaidRefreshDia, 102);
        album.Refreshes.Add(Today);
        LayOut(album);
        return new()
        {
            date = Today,
            dailyPaidRefreshCount = album.Refreshes.On(Today),
            randomProducts = album.Offer,
            ownDia = hero.Sheet.OwnDia,
            unOwnDia = hero.Sheet.UnOwnDia,
        };
    }

    CreatureCardShopFixedProductBuyResponseBody CreatureCardShopFixedProductBuy(
        Hero hero,
        CreatureCardShopFixedProductBuyCommandBody command
    )
    {
        var (album, product) = (
            hero.State<Album>(),
            Data.One(Data.Rows.creatureCardShopFixedProducts, row => row.productId, command.productId) ?? throw Refuse(Refusal.NotAllowed)
        );
        // Bought lasts until the next LayOut, so a fixed product can be had once per offer.
        Require(!album.Bought.Contains(product.productId), 101);
        Pay(hero, product.saleSoulPowder, 102);
        album.Bought.Add(product.productId);
        return new()
        {
            changedInventorySlot = The<Inventory>().Give(hero, product.itemId, 1, product.itemOwned, 103)[0],
            soulPowder = hero.Sheet.SoulPowder,
        };
    }

    CreatureCardShopRandomProductBuyResponseBody CreatureCardShopRandomProductBuy(
        Hero hero,
        CreatureCardShopRandomProductBuyCommandBody command
    )
    {
        // Finds the object inside the stored offer, not a copy, so setting purchased below is
        // remembered in the album. A product from an earlier offer is refused unless it was drawn
        // again.
        var offer = Array.Find(hero.State<Album>().Offer, product => product.productId == command.productId) ?? throw Refuse(101);
        Require(!offer.purchased, 102);
        // LayOut took the product ids from this same table, so a row is expected. The price comes
        // from the grade of the card, not from the product.
        var cardId = Data.One(Data.Rows.creatureCardShopRandomProducts, row => row.productId, offer.productId)!.creatureCardId;
        Pay(hero, GradeOf(cardId).saleSoulPowder, 103);
        offer.purchased = true;
        return new() { changedCreatureCard = Give(hero, cardId), soulPowder = hero.Sheet.SoulPowder };
    }

    internal sealed class Album
    {
        /// <summary>How many there are of each card.</summary>
        public Dictionary<int, int> Cards = [];
        /// <summary>
        /// Sets holds collection ids and Bought holds ids of fixed products. LayOut clears Bought
        /// but leaves Sets alone.
        /// </summary>
        public List<int> Sets = [], Bought = [];
        public PDHeroCreatureCardShopRandomProduct[] Offer = [];
        /// <summary>
        /// When the offer was last drawn, to be compared with the dealer's last change.
        /// </summary>
        public DateTime LaidOut;
        public DailyCount Refreshes = new();
    }
}
