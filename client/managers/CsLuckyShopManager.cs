/*
 * Keeps the draw counts and waiting times of an item shop and a creature card shop, which work
 * alike but are stored separately. Each has three commands: a free draw, a single draw and a draw
 * of five. A response handler first takes over the count, then the hero's money and the goods, and
 * raises its event last, so listeners find everything up to date. CheckNoticeLuckyShop uses the
 * stored times and counts to tell whether a free draw is waiting in either shop.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The two lucky shops, for items and for creature cards: today's draws, and when the next free one is available.</summary>
[Properties]
public partial class CsLuckyShopManager : CsManager
{
    [Daily] DateTime m_dtItemLuckyShopPickDate;
    /// <summary>
    /// Holds the time on the Time.Real clock from which a free draw is possible again, not a
    /// duration. Compare it with Time.Real before showing it as a countdown.
    /// </summary>
    float m_flItemLuckyShopFreePickRemainingTime;
    /// <summary>
    /// The free draws used, which IsFree compares with the number that the shop allows.
    /// </summary>
    [Daily] int m_nItemLuckyShopFreePickCount;
    [Daily] int m_nItemLuckyShopPick1TimeCount;
    [Daily] int m_nItemLuckyShopPick5TimeCount;
    [Daily] DateTime m_dtCreatureCardLuckyShopPickDate;
    /// <summary>
    /// The same kind of point in time as for the item shop, but independent of it: a free item draw
    /// does not delay a free card draw.
    /// </summary>
    float m_flCreatureCardLuckyShopFreePickRemainingTime;
    [Daily] int m_nCreatureCardLuckyShopFreePickCount;
    [Daily] int m_nCreatureCardLuckyShopPick1TimeCount;
    [Daily] int m_nCreatureCardLuckyShopPick5TimeCount;

    public static CsLuckyShopManager Instance => CsSingleton<CsLuckyShopManager>.GetInstance();

    public event Delegate<PDItemLuckyShopPickResult>? EventItemLuckyShopFreePick;
    public event Delegate<PDItemLuckyShopPickResult>? EventItemLuckyShop1TimePick;
    public event Delegate<PDItemLuckyShopPickResult[]>? EventItemLuckyShop5TimePick;
    public event Delegate<CsHeroCreatureCard>? EventCreatureCardLuckyShopFreePick;
    public event Delegate<CsHeroCreatureCard>? EventCreatureCardLuckyShop1TimePick;
    /// <summary>
    /// Carries a list because one draw of five yields several cards; the other two card events
    /// carry a single card.
    /// </summary>
    public event Delegate<List<CsHeroCreatureCard>>? EventCreatureCardLuckyShop5TimePick;

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            dtDate: login.date, flItemLuckyShopFreePickRemainingTime: login.itemLuckyShopFreePickRemainingTime,
            nItemLuckyShopFreePickCount: login.itemLuckyShopFreePickCount, nItemLuckyShopPick1TimeCount: login.itemLuckyShopPick1TimeCount,
            nItemLuckyShopPick5TimeCount: login.itemLuckyShopPick5TimeCount,
            flCreatureCardLuckyShopFreePickRemainingTime: login.creatureCardLuckyShopFreePickRemainingTime,
            nCreatureCardLuckyShopFreePickCount: login.creatureCardLuckyShopFreePickCount,
            nCreatureCardLuckyShopPick1TimeCount: login.creatureCardLuckyShopPick1TimeCount,
            nCreatureCardLuckyShopPick5TimeCount: login.creatureCardLuckyShopPick5TimeCount);

    /// <summary>
    /// Takes the waiting times as durations from now and the counts as used so far. One date serves
    /// both shops.
    /// </summary>
    public void Init(
        DateTime dtDate, float flItemLuckyShopFreePickRemainingTime, int nItemLuckyShopFreePickCount, int nItemLuckyShopPick1TimeCount,
        int nItemLuckyShopPick5TimeCount, float flCreatureCardLuckyShopFreePickRemainingTime, int nCreatureCardLuckyShopFreePickCount,
        int nCreatureCardLuckyShopPick1TimeCount, int nCreatureCardLuckyShopPick5TimeCount)
    {
        Subscribe();
        m_dtItemLuckyShopPickDate = m_dtCreatureCardLuckyShopPickDate = dtDate;
        // Converted once on arrival, so that no timer has to count down: 300 seconds at Time.Real
        // 1000 gives 1300, and the wait is over when the clock reaches it.
        m_flItemLuckyShopFreePickRemainingTime = Time.Real + flItemLuckyShopFreePickRemainingTime;
        m_flCreatureCardLuckyShopFreePickRemainingTime = Time.Real + flCreatureCardLuckyShopFreePickRemainingTime;
        (m_nItemLuckyShopFreePickCount, m_nCreatureCardLuckyShopFreePickCount) = (
            nItemLuckyShopFreePickCount,
            nCreatureCardLuckyShopFreePickCount
        );
        (m_nItemLuckyShopPick1TimeCount, m_nItemLuckyShopPick5TimeCount) = (nItemLuckyShopPick1TimeCount, nItemLuckyShopPick5TimeCount);
        (m_nCreatureCardLuckyShopPick1TimeCount, m_nCreatureCardLuckyShopPick5TimeCount) = (
            nCreatureCardLuckyShopPick1TimeCount,
            nCreatureCardLuckyShopPick5TimeCount
        );
    }

    /// <summary>Whether a free draw is available.</summary>
    public bool CheckNoticeLuckyShop() => CsUIData.Instance.MenuOpen((int)EnMenuId.LuckyShop)
        && (IsFree(m_flItemLuckyShopFreePickRemainingTime, m_nItemLuckyShopFreePickCount, CsGameData.Instance.ItemLuckyShop?.FreePickCount)
            || IsFree(
                m_flCreatureCardLuckyShopFreePickRemainingTime,
                m_nCreatureCardLuckyShopFreePickCount,
                CsGameData.Instance.CreatureCardLuckyShop?.FreePickCount
            )
        );

    /// <summary>
    /// Both conditions must hold: the wait is over and draws are left. With flAgain 1300, the time
    /// condition fails at 1200 and holds from 1300 on; with 3 allowed, 2 used passes and 3 used
    /// does not. If the shop's data is missing, nAllowed is null, the comparison is false, and no
    /// free draw is reported.
    /// </summary>
    static bool IsFree(float flAgain, int nUsed, int? nAllowed) => flAgain - Time.Real <= 0 && nUsed < nAllowed;

    /// <summary>
    /// None of the six commands carries an argument or changes a field here; counts and money
    /// change only when the matching response arrives.
    /// </summary>
    public void SendItemLuckyShopFreePick() => Command(new ItemLuckyShopFreePickCommandBody());
    public void SendItemLuckyShop1TimePick() => Command(new ItemLuckyShop1TimePickCommandBody());
    public void SendItemLuckyShop5TimePick() => Command(new ItemLuckyShop5TimePickCommandBody());
    public void SendCreatureCardLuckyShopFreePick() => Command(new CreatureCardLuckyShopFreePickCommandBody());
    public void SendCreatureCardLuckyShop1TimePick() => Command(new CreatureCardLuckyShop1TimePickCommandBody());
    public void SendCreatureCardLuckyShop5TimePick() => Command(new CreatureCardLuckyShop5TimePickCommandBody());

    void OnEventResItemLuckyShopFreePick(int nReturnCode, ItemLuckyShopFreePickResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A139_ERROR_001", 3))
            return;
        // The server sends the total used, so the count is replaced rather than increased.
        m_nItemLuckyShopFreePickCount = responseBody.freePickCount;
        // Starts the next wait from the moment the response is handled. This must be converted
        // like in Init, since IsFree expects a point in time.
        m_flItemLuckyShopFreePickRemainingTime = Time.Real + responseBody.freePickRemainingTime;
        // A free draw reports only gold, so the diamonds are left alone here; the other draws go
        // through TakePurse.
        TakeGold(responseBody.gold, responseBody.maxGold);
        MergeSlots(responseBody.changedInventorySlots);
        EventItemLuckyShopFreePick?.Invoke(responseBody.pickResult);
    }

    void OnEventResItemLuckyShop1TimePick(int nReturnCode, ItemLuckyShop1TimePickResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A139_ERROR_002", 3))
            return;
        // Counted apart from the free draws, so the free count and its waiting time stay
        // unchanged.
        m_nItemLuckyShopPick1TimeCount = responseBody.pick1TimeCount;
        TakePurse(responseBody.ownDia, responseBody.unOwnDia, responseBody.gold, responseBody.maxGold);
        MergeSlots(responseBody.changedInventorySlots);
        EventItemLuckyShop1TimePick?.Invoke(responseBody.pickResult);
    }

    void OnEventResItemLuckyShop5TimePick(int nReturnCode, ItemLuckyShop5TimePickResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A139_ERROR_003", 3))
            return;
        // Uses the counter for draws of five, not the one for single draws.
        m_nItemLuckyShopPick5TimeCount = responseBody.pick5TimeCount;
        TakePurse(responseBody.ownDia, responseBody.unOwnDia, responseBody.gold, responseBody.maxGold);
        MergeSlots(responseBody.changedInventorySlots);
        EventItemLuckyShop5TimePick?.Invoke(responseBody.pickResults);
    }

    void OnEventResCreatureCardLuckyShopFreePick(int nReturnCode, CreatureCardLuckyShopFreePickResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A140_ERROR_001", 2))
            return;
        // Count and waiting time are updated together, as IsFree needs both to decide on the next
        // free card.
        m_nCreatureCardLuckyShopFreePickCount = responseBody.freePickCount;
        m_flCreatureCardLuckyShopFreePickRemainingTime = Time.Real + responseBody.freePickRemainingTime;
        TakeGold(responseBody.gold, responseBody.maxGold);
        // A single card is passed, which params wraps in an array of one, so the list has exactly
        // one element and cards[0] below exists.
        var cards = TakeCards(responseBody.changedCreatureCard);
        EventCreatureCardLuckyShopFreePick?.Invoke(cards[0]);
    }

    void OnEventResCreatureCardLuckyShop1TimePick(int nReturnCode, CreatureCardLuckyShop1TimePickResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A140_ERROR_002", 2))
            return;
        m_nCreatureCardLuckyShopPick1TimeCount = responseBody.pick1TimeCount;
        // Covers both kinds of diamonds and the gold, each as a new balance rather than as a price
        // to subtract.
        TakePurse(responseBody.ownDia, responseBody.unOwnDia, responseBody.gold, responseBody.maxGold);
        var cards = TakeCards(responseBody.changedCreatureCard);
        EventCreatureCardLuckyShop1TimePick?.Invoke(cards[0]);
    }

    void OnEventResCreatureCardLuckyShop5TimePick(int nReturnCode, CreatureCardLuckyShop5TimePickResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A140_ERROR_003", 2))
            return;
        m_nCreatureCardLuckyShopPick5TimeCount = responseBody.pick5TimeCount;
        TakePurse(responseBody.ownDia, responseBody.unOwnDia, responseBody.gold, responseBody.maxGold);
        // The array from the response is passed on as it is, and the whole list goes to listeners,
        // so no element is singled out.
        var cards = TakeCards(responseBody.changedCreatureCards);
        EventCreatureCardLuckyShop5TimePick?.Invoke(cards);
    }

    /// <summary>
    /// Overwrites both diamond balances, then leaves gold and its maximum to TakeGold so that the
    /// free draws can share that part.
    /// </summary>
    static void TakePurse(int nOwnDia, int nUnOwnDia, long lGold, long lMaxGold)
    {
        (MyHero.OwnDia, MyHero.UnOwnDia) = (nOwnDia, nUnOwnDia);
        TakeGold(lGold, lMaxGold);
    }

    /// <summary>
    /// Writes to two owners: the hero holds the gold, the accomplishment manager the highest
    /// amount. Both are absolute values from the server.
    /// </summary>
    static void TakeGold(long lGold, long lMaxGold) => (MyHero.Gold, CsAccomplishmentManager.Instance.MaxGold) = (lGold, lMaxGold);

    /// <summary>
    /// Hands the cards to the creature card manager and returns a list in the same order for the
    /// event.
    /// </summary>
    static List<CsHeroCreatureCard> TakeCards(params PDHeroCreatureCard[] cards)
    {
        CsCreatureCardManager.Instance.AddHeroCreatureCards(cards);
        // These objects are built just for the listeners. The manager was given the server's
        // cards, so changing one of these does not change its collection.
        return [.. cards.Select(card => new CsHeroCreatureCard(card))];
    }
}
