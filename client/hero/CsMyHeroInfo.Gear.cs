using ClientCommon;

namespace Mrvn;

/// <summary>
/// Main and sub gear. These lists contain every piece, wherever it is; inventory and warehouse slots refer to the same records.
/// </summary>
public partial class CsMyHeroInfo
{
    /// <param name="bEvent">Notifies the views of what the hero got.</param>
    /// <param name="bShowRewardAcquire">Includes the gear in what the player is shown as acquired.</param>
    public void AddHeroMainGears(PDFullHeroMainGear[]? heroMainGears, bool bClearAll, bool bEvent, bool bShowRewardAcquire)
    {
        if (heroMainGears == null)
            return;
        if (bClearAll)
            m_listCsHeroMainGear.Clear();
        var listGot = heroMainGears.Select(MergeMainGear).ToList();
        if (bEvent)
            CsGameEventUIToUI.Instance.OnEventHeroObjectGot([.. listGot]);
        if (bShowRewardAcquire)
            ShowLooted([.. from gear in listGot where gear.MainGear != null
                           select new CsDropObjectMainGear((int)EnDropObjectType.MainGear, gear.MainGear.MainGearId, gear.Owned, gear.EnchantLevel),
                       ]);
        SortHeroMainGearList();
    }

    /// <summary>A piece that the hero already has keeps its record.</summary>
    CsHeroMainGear MergeMainGear(PDFullHeroMainGear heroMainGear)
    {
        if (GetHeroMainGear(heroMainGear.id) is { } held)
        {
            held.Update(heroMainGear);
            return held;
        }
        m_listCsHeroMainGear.Add(new(heroMainGear));
        return m_listCsHeroMainGear[^1];
    }

    static void ShowLooted(List<CsDropObject> listLooted)
    {
        if (listLooted.Count > 0)
            CsGameEventUIToUI.Instance.OnEventDropObjectLooted(listLooted, []);
    }

    /// <summary>Best first. The IDs make the order the same after every sort.</summary>
    public void SortHeroMainGearList() => Order(m_listCsHeroMainGear, list => list
        .OrderByDescending(gear => gear.MainGear?.MainGearTier?.Tier)
        .ThenByDescending(gear => gear.MainGear?.MainGearGrade?.Grade)
        .ThenByDescending(gear => gear.MainGear?.MainGearQuality?.Quality)
        .ThenBy(gear => gear.MainGear?.JobId)
        .ThenBy(gear => gear.MainGear?.MainGearType?.MainGearType)
        .ThenBy(gear => gear.Id));

    /// <summary>Sorts the list in place, because views keep references to it.</summary>
    static void Order<T>(List<T> list, Func<List<T>, IEnumerable<T>> order)
    {
        var sorted = order(list).ToArray();
        list.Clear();
        list.AddRange(sorted);
    }

    public CsHeroMainGear? GetHeroMainGear(Guid guid) => m_listCsHeroMainGear.Find(guid, gear => gear.Id);
    public CsHeroMainGear? GetHeroMainGearEquipped(Guid guid) => m_listCsHeroMainGearEquipped.Find(gear => gear?.Id == guid);
    public CsHeroMainGear? GetHeroMainGearBySlotIndex(int nSlotIndex) =>
        m_listCsHeroMainGearEquipped.Find(gear => gear?.MainGear?.MainGearType?.SlotIndex == nSlotIndex);

    public void SetHeroMainGearEquipped(Guid guid)
    {
        if (GetHeroMainGear(guid) is { MainGear.MainGearType: { } type } gear)
            m_listCsHeroMainGearEquipped[type.EquippedIndex] = gear;
    }

    public void AddHeroSubGears(PDFullHeroSubGear[]? heroSubGear, bool bClearAll, bool bEvent)
    {
        if (heroSubGear == null)
            return;
        if (bClearAll)
            m_listCsHeroSubGear.Clear();
        var listGot = heroSubGear.Select(gear => new CsHeroSubGear(gear)).ToList();
        foreach (var gear in listGot)
            m_listCsHeroSubGear.RemoveFirst(gear.SubGear?.SubGearId, one => one.SubGear?.SubGearId);
        m_listCsHeroSubGear.AddRange(listGot);
        if (bEvent)
            CsGameEventUIToUI.Instance.OnEventHeroObjectGot([.. listGot]);
        SortSubGearList();
    }

    public void SortSubGearList() => Order(m_listCsHeroSubGear, list => list.OrderBy(gear => gear.SubGear?.SubGearId));

    public CsHeroSubGear? GetHeroSubGear(int nSubGearId) => m_listCsHeroSubGear.Find(nSubGearId, gear => gear.SubGear?.SubGearId);
    public CsHeroSubGear? GetHeroSubGearBySlotIndex(int nSlotIndex) =>
        m_listCsHeroSubGear.Find(nSlotIndex, gear => gear.SubGear?.SlotIndex);

    public void UpdateHeroSubGearEquipped(int nSubGearId, bool bEquipped)
    {
        if (GetHeroSubGear(nSubGearId) is { } gear)
            gear.Equipped = bEquipped;
    }

    /// <summary>The levels of all soulstones in the hero's sub gear, worn or not.</summary>
    public long SoulstoneLevelSum => m_listCsHeroSubGear.Sum(SoulstoneLevelSumOf);

    static long SoulstoneLevelSumOf(CsHeroSubGear gear) => gear.SoulstoneSocketList.Sum(socket => (long)(socket.Item?.Level ?? 0));
}
