/*
 * Keeps the hero's counts of shop purchases, retrievals and task consignments, and the weekly
 * halidom collection. The purchase, retrieval and start counts follow one pattern: a lookup by key
 * returns null if there is no record, and the update changes the record found or adds one, so it
 * creates no second record for a key. Running consignments are instead appended and removed one by
 * one. ResetWeeklyHalidomCollection and NewDay restart periodic values, and neither calls the
 * other.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Counts of what the hero has bought, retrieved, consigned and collected.</summary>
public partial class CsMyHeroInfo
{
    public CsHeroNpcShopProduct? GetHeroNpcShopProduct(int nProductId) =>
        m_listCsHeroNpcShopProduct.Find(nProductId, product => product.ProductId);

    /// <summary>
    /// Counts a single purchase itself instead of taking over a total: the first creates a record
    /// with 1, the next raises it to 2.
    /// </summary>
    public void AddNpcShopProductBuyCount(int nProductId)
    {
        if (GetHeroNpcShopProduct(nProductId) is { } product)
            product.BuyCount++;
        else
            m_listCsHeroNpcShopProduct.Add(new(nProductId, 1));
    }

    /// <summary>
    /// Searches the daily counts; the totals are in a list of their own, with the same record type.
    /// </summary>
    public CsHeroDiaShopProductBuyCount? GetHeroDiaShopProductBuyCount(int nProductId) =>
        m_listCsHeroDiaShopProductBuyCount.Find(nProductId, product => product.ProductId);
    public CsHeroDiaShopProductBuyCount? GetTotalHeroDiaShopProductBuyCount(int nProductId) =>
        m_listCsHeroDiaShopProductBuyCountTotal.Find(nProductId, product => product.ProductId);
    public void UpdateHeroDiaShopProductBuyCount(int nProductId, int nDailyBuyCount) =>
        SetBuyCount(m_listCsHeroDiaShopProductBuyCount, nProductId, nDailyBuyCount);
    public void UpdateTotalHeroDiaShopProductBuyCount(int nProductId, int nTotalBuyCount) =>
        SetBuyCount(m_listCsHeroDiaShopProductBuyCountTotal, nProductId, nTotalBuyCount);

    /// <summary>
    /// Serves both the daily and the total list. The new count replaces the old one, so applying
    /// the same count again changes nothing.
    /// </summary>
    static void SetBuyCount(List<CsHeroDiaShopProductBuyCount> list, int nProductId, int nBuyCount)
    {
        if (list.Find(nProductId, product => product.ProductId) is { } product)
            product.BuyCount = nBuyCount;
        else
            list.Add(new(nProductId, nBuyCount));
    }

    public CsHeroRetrieval? GetHeroRetrieval(int nRetrievalId) =>
        m_listCsHeroRetrieval.Find(nRetrievalId, retrieval => retrieval.RetrievalId);

    public void UpdateHeroRetrieval(int nRetrievalId, int nCount)
    {
        if (GetHeroRetrieval(nRetrievalId) is { } retrieval)
            retrieval.Count = nCount;
        else
            m_listCsHeroRetrieval.Add(new(nRetrievalId, nCount));
    }

    /// <summary>
    /// Date and id together form the key, so each day has its own record. The date must equal the
    /// stored one exactly, including any time of day.
    /// </summary>
    public CsHeroRetrievalProgressCount? GetHeroRetrievalProgressCount(DateTime dtDate, int nRetrievalId) =>
        m_listCsHeroRetrievalProgressCount.Find((dtDate, nRetrievalId), count => (count.Date, count.RetrievalId));

    public void UpdateHeroRetrievalProgressCount(PDHeroRetrievalProgressCount heroRetrievalProgressCount)
    {
        if (GetHeroRetrievalProgressCount(heroRetrievalProgressCount.date, heroRetrievalProgressCount.retrievalId) is { } count)
            count.ProgressCount = heroRetrievalProgressCount.prorgressCount;
        else
            m_listCsHeroRetrievalProgressCount.Add(new(heroRetrievalProgressCount));
    }

    public CsHeroTaskConsignment? GetHeroTaskConsignment(int nConsignmentId) =>
        m_listCsHeroTaskConsignment.Find(nConsignmentId, task => task.ConsignmentId);
    /// <summary>
    /// Only appends, in spite of its name.
    /// </summary>
    public void UpdateHeroTaskConsignment(PDHeroTaskConsignment heroTaskConsignment) =>
        m_listCsHeroTaskConsignment.Add(new(heroTaskConsignment));
    /// <summary>
    /// Goes by the instance and not by the consignment id that GetHeroTaskConsignment searches for.
    /// </summary>
    public void RemoveHeroTaskConsignment(Guid guidInstanceId) =>
        m_listCsHeroTaskConsignment.RemoveFirst(guidInstanceId, task => task.InstanceId);

    public CsHeroTaskConsignmentStartCount? GetHeroTaskConsignmentStartCount(int nConsignmentId) =>
        m_listCsHeroTaskConsignmentStartCount.Find(nConsignmentId, count => count.ConsignmentId);

    public void UpdateHeroTaskConsignmentStartCount(PDHeroTaskConsignmentStartCount heroTaskConsignmentStartCount)
    {
        if (GetHeroTaskConsignmentStartCount(heroTaskConsignmentStartCount.consignmentId) is { } count)
            count.StartCount = heroTaskConsignmentStartCount.startCount;
        else
            m_listCsHeroTaskConsignmentStartCount.Add(new(heroTaskConsignmentStartCount));
    }

    public bool HaveFearAltarHalidom(int nFearAltarHalidomId) => m_listWeeklyFearAltarHalidom.Contains(nFearAltarHalidomId);
    public bool RewardReceivedFearAltarHalidomElemental(int nFearAltarHalidomElementalId) =>
        m_listWeeklyRewardReceivedFearAltarHalidomElemental.Contains(nFearAltarHalidomElementalId);

    /// <summary>
    /// The three belong together: a reward number or received reward left over would refer to
    /// halidoms no longer in the list.
    /// </summary>
    public void ResetWeeklyHalidomCollection()
    {
        m_nWeeklyFearAltarHalidomCollectionRewardNo = 0;
        m_listWeeklyFearAltarHalidom.Clear();
        m_listWeeklyRewardReceivedFearAltarHalidomElemental.Clear();
    }

    /// <summary>Fields marked as daily or weekly have already been reset.</summary>
    public void NewDay(DateTime dtDate)
    {
        // The setter subtracts the seconds since the last server time, so the counter reads 0 now
        // and runs on. If that time was set 100 seconds ago, it stores -100.
        DailyAccessTime = 0;
        // On Monday, the reward of the last weekend can still be collected.
        if (dtDate.DayOfWeek == DayOfWeek.Tuesday)
            m_csHeroWeekendReward?.Reset(dtDate);
    }
}
