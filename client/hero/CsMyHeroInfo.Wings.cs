using ClientCommon;

namespace Mrvn;

public partial class CsMyHeroInfo
{
    public void AddHeroWing(PDHeroWing heroWing) => m_listCsHeroWing.Add(new(heroWing));

    public CsHeroWing? GetHeroWing(int nWingId) => m_listCsHeroWing.Find(nWingId, wing => wing.Wing?.WingId);
    public CsHeroWingPart? GetHeroWingPart(int nPartId) => m_listCsHeroWingPart.Find(nPartId, part => part.PartId);

    /// <summary>The highest level of the last step.</summary>
    public bool AreWingsComplete =>
        Data.GetWingStep(m_nWingStep + 1) == null && Data.GetWingStep(m_nWingStep)?.WingStepLevelList.Count == m_nWingLevel;

    /// <summary>
    /// How often each part may be enchanted by now. At the highest level nothing can be enchanted any more, so the limit of the level
    /// before applies.
    /// </summary>
    public int WingEnchantLimit => Data.GetWingStep(m_nWingStep)?.WingStepLevelList
        .Find(AreWingsComplete ? m_nWingLevel - 1 : m_nWingLevel, level => level.Level)?.AccEnchantLimitCount ?? 0;

    public void UpdateHeroWing(int nWingId, int nMemoryPieceStep, PDHeroWingMemoryPieceSlot[]? changedWingMemoryPieceSlots)
    {
        if (GetHeroWing(nWingId) is not { } wing)
            return;
        wing.MemoryPieceStep = nMemoryPieceStep;
        foreach (var changed in changedWingMemoryPieceSlots ?? [])
            if (wing.GetHeroWingMemoryPieceSlot(changed.index) is { } slot)
                slot.AccAttrValue = changed.accAttrValue;
    }
}
