namespace Mrvn;

/// <summary>Decides what clicking an item in the bag does.</summary>
public interface IBagMode
{
    /// <summary>Whether to show only items that fit, without free or purchasable slots.</summary>
    bool IsPicky => false;

    bool Fits(CsInventorySlot slot) => true;
    bool IsChosen(CsInventorySlot slot) => false;
    void Press(CsInventorySlot slot);
}

/// <summary>
/// A limited number of items from the bag, each in a fixed place until it is removed. Items that leave the bag disappear from here too.
/// </summary>
public sealed class ChosenSlots(int nPlaces)
{
    readonly CsInventorySlot?[] m_aSlot = new CsInventorySlot?[nPlaces];

    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    /// <summary>All places in their current state. Read this again for each redraw and before sending anything.</summary>
    public IReadOnlyList<CsInventorySlot?> Places
    {
        get
        {
            foreach (ref var slot in m_aSlot.AsSpan())
                slot = slot == null ? null : MyHero.GetSame(slot);
            return m_aSlot;
        }
    }

    public CsInventorySlot[] Things => [.. Places.OfType<CsInventorySlot>()];

    public bool Contains(CsInventorySlot slot) => PlaceOf(slot) >= 0;

    int PlaceOf(CsInventorySlot slot) => Array.FindIndex(m_aSlot, chosen => chosen?.Index == slot.Index && MyHero.GetSame(chosen) != null);

    /// <summary>False if all places are taken.</summary>
    public bool Add(CsInventorySlot slot)
    {
        var nPlace = Places.Index().FirstOrDefault(place => place.Item == null, (-1, null)).Index;
        if (nPlace < 0)
            return false;
        if (!Contains(slot))
            m_aSlot[nPlace] = slot;
        return true;
    }

    public void Clear() => Array.Clear(m_aSlot);

    public void Remove(CsInventorySlot slot)
    {
        if (PlaceOf(slot) is >= 0 and var nPlace)
            m_aSlot[nPlace] = null;
    }
}
