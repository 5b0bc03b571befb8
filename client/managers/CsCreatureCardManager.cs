using ClientCommon;

namespace Mrvn;

/// <summary>Creature cards.</summary>
[Properties]
public partial class CsCreatureCardManager : CsManager
{
    public static CsCreatureCardManager Instance => CsSingleton<CsCreatureCardManager>.GetInstance();

    readonly List<CsHeroCreatureCard> m_listCsHeroCreatureCard = [];
    readonly List<int> m_listActivatedCreatureCardCollection = [];

    public void Init(
        PDHeroCreatureCard[]? creatureCards, int[]? anActivatedCreatureCardCollections, int nCreatureCardCollectionFamePoint,
        int[]? anPurchasedCreatureCardShopFixedProducts, PDHeroCreatureCardShopRandomProduct[]? creatureCardShopRandomProducts,
        int nDailyCreatureCardShopPaidRefreshCount, DateTime dtDate)
    {
        Subscribe();
        m_listCsHeroCreatureCard.Refill((creatureCards ?? []).Select(card => new CsHeroCreatureCard(card)));
        m_listActivatedCreatureCardCollection.Refill(anActivatedCreatureCardCollections);
    }

    public CsHeroCreatureCard? GetHeroCreatureCard(int nCreatureCardId) => m_listCsHeroCreatureCard.Find(nCreatureCardId, card => card.CreatureCard?.CreatureCardId);

    public bool GetActivatedCreatureCardCollection(int nCollectionId) => m_listActivatedCreatureCardCollection.Contains(nCollectionId);

    /// <summary>A card that the hero has no more of is gone.</summary>
    public void AddHeroCreatureCards(PDHeroCreatureCard[]? heroCreatureCards)
    {
        foreach (var card in heroCreatureCards ?? [])
        {
            m_listCsHeroCreatureCard.RemoveAll(one => one.CreatureCard?.CreatureCardId == card.creatureCardId);
            if (card.count > 0)
                m_listCsHeroCreatureCard.Add(new(card));
        }
    }

    public bool CheckCreatureCardCollictionNotice() => false;
}
