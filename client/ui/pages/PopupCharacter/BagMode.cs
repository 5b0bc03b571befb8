namespace Mrvn;

/// <summary>What a press on a thing in the bag is for.</summary>
public interface IBagMode
{
    /// <summary>Whether nothing is shown but things that fit: neither free places nor those for sale.</summary>
    bool IsPicky => false;

    bool Fits(CsInventorySlot slot) => true;     // unless the place of work says otherwise
    bool IsChosen(CsInventorySlot slot) => false;     // the same
    void Press(CsInventorySlot slot);
}

/// <summary>Up to so many things of the bag, each in a place of its own until it is put back. What is gone from the bag is gone from here, too.</summary>
public sealed class ChosenSlots(int nPlaces)
{
    readonly CsInventorySlot?[] m_aSlot = new CsInventorySlot?[nPlaces];

    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    /// <summary>All places as they are now. Ask anew for each drawing, and before anything is sent.</summary>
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

    /// <summary>False if every place is taken.</summary>
    public bool Add(CsInventorySlot slot)
    {
        var nPlace = Places.Index().FirstOrDefault(place => place.Item == null, (-1, null)).Index;
        if (nPlace < 0)
            return false;
        if (!Contains(slot))
            m_aSlot[nPlace] = slot;
        return true;
    }

    public void Remove(CsInventorySlot slot)
    {
        if (PlaceOf(slot) is >= 0 and var nPlace)
            m_aSlot[nPlace] = null;
    }
}
