/*
 * Finds wings and wing parts by id and applies the server's changes to a wing's memory pieces.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsMyHeroInfo
{
    public void AddHeroWing(PDHeroWing heroWing) => m_listCsHeroWing.Add(new(heroWing));

    public CsHeroWing? GetHeroWing(int nWingId) => m_listCsHeroWing.Find(nWingId, wing => wing.Wing?.WingId);
    public CsHeroWingPart? GetHeroWingPart(int nPartId) => m_listCsHeroWingPart.Find(nPartId, part => part.PartId);

    public void UpdateHeroWing(int nWingId, int nMemoryPieceStep, PDHeroWingMemoryPieceSlot[]? changedWingMemoryPieceSlots)
    {
        if (GetHeroWing(nWingId) is not { } wing)
            return;
        wing.MemoryPieceStep = nMemoryPieceStep;
        // Only the slots in the array change, and the value sent replaces the old one. A null
        // array leaves just the new step.
        foreach (var changed in changedWingMemoryPieceSlots ?? [])
            if (wing.GetHeroWingMemoryPieceSlot(changed.index) is { } slot)
                slot.AccAttrValue = changed.accAttrValue;
    }
}
