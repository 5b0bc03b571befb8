/*
 * Keeps the client's copy of the hero's creature cards, activated collections and card shop, all
 * filled by Login through Init. A Send method issues a command, the matching OnEventRes handler
 * copies the server's values into the lists and into MyHero, and its event is raised last, so
 * listeners find the new state in place. Handlers return early when Succeeded is false and then
 * change nothing. Some responses are matched to their request through m_nCollectionId or
 * m_nProductId, which hold the argument of the last such command. Card changes go through
 * AddHeroCreatureCard, and new shop offers go through LayOut.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Creature cards: how many of each the hero has, the collections that give bonuses, and the card shop.</summary>
[Properties]
public partial class CsCreatureCardManager : CsManager
{
    public static CsCreatureCardManager Instance => CsSingleton<CsCreatureCardManager>.GetInstance();

    readonly List<CsHeroCreatureCard> m_listCsHeroCreatureCard = [];
    readonly List<int> m_listActivatedCreatureCardCollection = [];
    /// <summary>
    /// Taken over as a total from the login and from each activation response; nothing is added up
    /// on the client.
    /// </summary>
    int m_nCreatureCardCollectionFamePoint;
    /// <summary>
    /// Product ids bought from the current shop layout. LayOut empties the list, so an id counts
    /// only until the next refresh.
    /// </summary>
    readonly List<int> m_listPurchasedCreatureCardShopFixedProduct = [];
    readonly List<CsHeroCreatureCardShopRandomProduct> m_listCsHeroCreatureCardShopRandomProduct = [];
    /// <summary>
    /// Written together with the date below, at login and after a paid refresh, so that the count
    /// belongs to a known day.
    /// </summary>
    [Daily] int m_nDailyCreatureCardShopPaidRefreshCount;
    [Daily] DateTime m_dtCreatureCardShopPaidRefreshCountDate;

    // Arguments of the last command.
    [As(null)] int m_nCollectionId;
    /// <summary>
    /// Shared by the purchases of fixed and random products. Both response handlers read the
    /// product id from here.
    /// </summary>
    [As(null)] int m_nProductId;

    /// <summary>
    /// Passes the id of the collection that was activated.
    /// </summary>
    public event Delegate<int>? EventCreatureCardCollectionActivate;
    public event Delegate? EventCreatureCardCompose;

    /// <summary>Passes the amount of soul powder gained.</summary>
    public event Delegate<int>? EventCreatureCardDisassemble;
    /// <summary>
    /// Passes the soul powder gained in total, worked out like the amount for a single disassembly.
    /// </summary>
    public event Delegate<int>? EventCreatureCardDisassembleAll;
    public event Delegate? EventCreatureCardShopPaidRefresh;
    public event Delegate? EventCreatureCardShopFixedProductBuy;
    public event Delegate? EventCreatureCardShopRandomProductBuy;
    /// <summary>
    /// Raised when the server sends new random products by itself, whereas
    /// EventCreatureCardShopPaidRefresh answers the hero's own command.
    /// </summary>
    public event Delegate? EventCreatureCardShopRefreshed;

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            creatureCards: login.creatureCards, anActivatedCreatureCardCollections: login.activatedCreatureCardCollections,
            nCreatureCardCollectionFamePoint: login.creatureCardCollectionFamePoint,
            anPurchasedCreatureCardShopFixedProducts: login.purchasedCreatureCardShopFixedProducts,
            creatureCardShopRandomProducts: login.creatureCardShopRandomProducts,
            nDailyCreatureCardShopPaidRefreshCount: login.dailyCreatureCardShopPaidRefreshCount, dtDate: login.date);

    /// <summary>
    /// Null arrays for cards and random products count as empty. The order of the shop steps
    /// matters, see below.
    /// </summary>
    public void Init(
        PDHeroCreatureCard[]? creatureCards, int[]? anActivatedCreatureCardCollections, int nCreatureCardCollectionFamePoint,
        int[]? anPurchasedCreatureCardShopFixedProducts, PDHeroCreatureCardShopRandomProduct[]? creatureCardShopRandomProducts,
        int nDailyCreatureCardShopPaidRefreshCount, DateTime dtDate)
    {
        Subscribe();
        m_listCsHeroCreatureCard.Refill((creatureCards ?? []).Select(card => new CsHeroCreatureCard(card)));
        m_listActivatedCreatureCardCollection.Refill(anActivatedCreatureCardCollections);
        m_nCreatureCardCollectionFamePoint = nCreatureCardCollectionFamePoint;
        // Must run before the purchased fixed products are filled in, because LayOut clears that
        // list. The other way round, products already bought would show as available after login.
        LayOut(creatureCardShopRandomProducts);
        m_listPurchasedCreatureCardShopFixedProduct.Refill(anPurchasedCreatureCardShopFixedProducts);
        (m_nDailyCreatureCardShopPaidRefreshCount, m_dtCreatureCardShopPaidRefreshCountDate) = (
            nDailyCreatureCardShopPaidRefreshCount,
            dtDate
        );
    }

    /// <summary>
    /// Returns null if the hero doesn't have the card. An entry whose CreatureCard is null has a
    /// null key, so it has no id to be found by.
    /// </summary>
    public CsHeroCreatureCard? GetHeroCreatureCard(int nCreatureCardId) =>
        m_listCsHeroCreatureCard.Find(nCreatureCardId, card => card.CreatureCard?.CreatureCardId);

    /// <summary>
    /// An id of 0 is answered with false without looking at the list.
    /// </summary>
    public bool GetActivatedCreatureCardCollection(int nCollectionId) =>
        nCollectionId != 0 && m_listActivatedCreatureCardCollection.Contains(nCollectionId);

    /// <summary>
    /// Each element carries a card's new total, so one response can raise some cards, lower others
    /// and remove those at 0. Null means that no card changed.
    /// </summary>
    public void AddHeroCreatureCards(PDHeroCreatureCard[]? heroCreatureCards)
    {
        foreach (var card in heroCreatureCards ?? [])
            AddHeroCreatureCard(card);
    }

    /// <summary>Takes over the card's new total from the server. A card with a count of 0 is removed.</summary>
    public void AddHeroCreatureCard(PDHeroCreatureCard heroCreatureCard)
    {
        // The count replaces the old one and is not added to it: with 3 copies here and a count of
        // 2 from the server, the hero has 2 afterwards, not 5. An existing entry is updated in
        // place, so references to it stay valid.
        var card = GetHeroCreatureCard(heroCreatureCard.creatureCardId);
        // The card may be null here, when the server reports 0 for a card that isn't in the list.
        // Remove then finds nothing and the list stays as it is.
        if (heroCreatureCard.count < 1)
            m_listCsHeroCreatureCard.Remove(card!);
        else if (card != null)
            card.Count = heroCreatureCard.count;
        else
            m_listCsHeroCreatureCard.Add(new(heroCreatureCard));
    }

    // Collections

    /// <summary>Whether a collection can be activated now.</summary>
    public bool CheckCreatureCardCollictionNotice() =>
        CsUIData.Instance.MenuOpen((int)EnMenuId.Collection)
        && CsGameData.Instance.CreatureCardCollectionCategoryList.Exists(CheckCreatureCardCollictionNotice);

    /// <summary>
    /// One complete collection that isn't activated yet is enough. Activated ones are skipped, so
    /// the notice for a category goes away once its last complete collection has been activated.
    /// </summary>
    public bool CheckCreatureCardCollictionNotice(CsCreatureCardCollectionCategory category) =>
        GetCollections(category.CategoryId)
            .Exists(collection => IsComplete(collection) && !GetActivatedCreatureCardCollection(collection.CollectionId));

    /// <summary>
    /// Builds a new list on each call. A collection without a category compares null with the id
    /// and is left out.
    /// </summary>
    public static List<CsCreatureCardCollection> GetCollections(int nCategoryId) =>
        CsGameData.Instance.CreatureCardCollectionList.FindAll(collection =>
            collection.CreatureCardCollectionCategory?.CategoryId == nCategoryId
        );

    /// <summary>Whether the hero has every card of the collection.</summary>
    public bool IsComplete(CsCreatureCardCollection collection) =>
        CsGameData.Instance.GetCreatureCardCollectionEntryListByCollection(collection.CollectionId) is { Count: > 0 } entries
        && entries.TrueForAll(entry => entry.CreatureCard is { } card && GetHeroCreatureCard(card.CreatureCardId) != null);

    /// <summary>
    /// The id is stored in a callback handed to Command, because the response handler needs it to
    /// know which collection was activated.
    /// </summary>
    public void SendCreatureCardCollectionActivate(int nCollectionId) =>
        Command(new CreatureCardCollectionActivateCommandBody { collectionId = nCollectionId }, () => m_nCollectionId = nCollectionId);

    void OnEventResCreatureCardCollectionActivate(int nReturnCode, CreatureCardCollectionActivateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A86_ERROR_001", 1))
            return;
        // The id comes from the stored argument, everything after it from the response.
        m_listActivatedCreatureCardCollection.Add(m_nCollectionId);
        // Activation can change card counts, and a card that drops to 0 disappears. IsComplete may
        // therefore be false for a collection that is already activated, which is why activation
        // is kept in a list of its own.
        AddHeroCreatureCards(responseBody.changedCreatureCards);
        m_nCreatureCardCollectionFamePoint = responseBody.creatureCardCollectionFamePoint;
        // The new maximum is set before the battle power is updated, so the update runs with the
        // new value in place.
        MyHero.MaxHp = responseBody.maxHP;
        MyHero.UpdateBattlePower(false);
        EventCreatureCardCollectionActivate?.Invoke(m_nCollectionId);
    }

    // Composing and disassembling cards

    public void SendCreatureCardCompose(int nCardId) => Command(new CreatureCardComposeCommandBody { cardId = nCardId });

    /// <summary>
    /// Returns the result of Command, so the caller can tell whether the command was taken.
    /// </summary>
    public bool SendCreatureCardDisassemble(int nCardId, int nCount) =>
        Command(new CreatureCardDisassembleCommandBody { cardId = nCardId, count = nCount });

    /// <summary>
    /// Sends only the category. Which cards were used up is learned from changedCreatureCards in
    /// the response.
    /// </summary>
    public void SendCreatureCardDisassembleAll(int nCategoryId) =>
        Command(new CreatureCardDisassembleAllCommandBody { categoryId = nCategoryId });

    void OnEventResCreatureCardCompose(int nReturnCode, CreatureCardComposeResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A86_ERROR_002", 2))
            return;
        AddHeroCreatureCard(responseBody.changedCreatureCard);
        MyHero.SoulPowder = responseBody.soulPowder;
        EventCreatureCardCompose?.Invoke();
    }

    void OnEventResCreatureCardDisassemble(int nReturnCode, CreatureCardDisassembleResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A86_ERROR_003", 1))
            return;
        // The response holds the new total, so the gain has to be taken before MyHero.SoulPowder
        // is overwritten. With 120 before and 150 in the response, the event passes 30; computed
        // after the assignment it would be 0.
        var nGained = responseBody.soulPowder - MyHero.SoulPowder;
        AddHeroCreatureCard(responseBody.changedCreatureCard);
        MyHero.SoulPowder = responseBody.soulPowder;
        EventCreatureCardDisassemble?.Invoke(nGained);
    }

    void OnEventResCreatureCardDisassembleAll(int nReturnCode, CreatureCardDisassembleAllResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // Same rule as for a single card: the difference must be taken while MyHero still has the
        // old total.
        var nGained = responseBody.soulPowder - MyHero.SoulPowder;
        AddHeroCreatureCards(responseBody.changedCreatureCards);
        MyHero.SoulPowder = responseBody.soulPowder;
        EventCreatureCardDisassembleAll?.Invoke(nGained);
    }

    // Card shop

    public bool SendCreatureCardShopPaidRefresh() => Command(new CreatureCardShopPaidRefreshCommandBody());

    public void SendCreatureCardShopFixedProductBuy(int nProductId) =>
        Command(new CreatureCardShopFixedProductBuyCommandBody { productId = nProductId }, () => m_nProductId = nProductId);

    public void SendCreatureCardShopRandomProductBuy(int nProductId) =>
        Command(new CreatureCardShopRandomProductBuyCommandBody { productId = nProductId }, () => m_nProductId = nProductId);

    /// <summary>Shows new random cards and makes everything available again.</summary>
    void LayOut(PDHeroCreatureCardShopRandomProduct[]? randomProducts)
    {
        // Purchases belong to the layout they were made in. Random products need no such step,
        // since they are replaced by new objects with their own Purchased flag.
        m_listPurchasedCreatureCardShopFixedProduct.Clear();
        m_listCsHeroCreatureCardShopRandomProduct.Refill(
            (randomProducts ?? []).Select(product => new CsHeroCreatureCardShopRandomProduct(product))
        );
    }

    void OnEventResCreatureCardShopPaidRefresh(int nReturnCode, CreatureCardShopPaidRefreshResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A88_ERROR_001", 2))
            return;
        (m_dtCreatureCardShopPaidRefreshCountDate, m_nDailyCreatureCardShopPaidRefreshCount) = (
            responseBody.date,
            responseBody.dailyPaidRefreshCount
        );
        // Clears the purchased fixed products too, so a paid refresh renews both halves of the
        // shop.
        LayOut(responseBody.randomProducts);
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        EventCreatureCardShopPaidRefresh?.Invoke();
    }

    void OnEventResCreatureCardShopFixedProductBuy(int nReturnCode, CreatureCardShopFixedProductBuyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A88_ERROR_002", 3))
            return;
        // The response handler adds the stored id, as the purchase is only recorded once the
        // server has confirmed it.
        m_listPurchasedCreatureCardShopFixedProduct.Add(m_nProductId);
        MyHero.SoulPowder = responseBody.soulPowder;
        MergeSlots(responseBody.changedInventorySlot);
        EventCreatureCardShopFixedProductBuy?.Invoke();
    }

    void OnEventResCreatureCardShopRandomProductBuy(int nReturnCode, CreatureCardShopRandomProductBuyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A88_ERROR_003", 3))
            return;
        MyHero.SoulPowder = responseBody.soulPowder;
        AddHeroCreatureCard(responseBody.changedCreatureCard);
        // Marks the products whose id matches the stored one. A product without static data
        // compares null with the id and is passed over. If the layout no longer has the product,
        // nothing is marked, but the soul powder and the card are still updated.
        foreach (
            var product in m_listCsHeroCreatureCardShopRandomProduct.Where(product =>
                product.CreatureCardShopRandomProduct?.ProductId == m_nProductId
            )
        )
            product.Purchased = true;
        EventCreatureCardShopRandomProductBuy?.Invoke();
    }

    void OnEventEvtCreatureCardShopRefreshed(SEBCreatureCardShopRefreshedEventBody eventBody)
    {
        // Changes only the offers. The count of paid refreshes stays as it was, since the hero
        // paid nothing.
        LayOut(eventBody.randomProducts);
        EventCreatureCardShopRefreshed?.Invoke();
    }
}
