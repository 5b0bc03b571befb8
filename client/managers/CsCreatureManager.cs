using ClientCommon;

namespace Mrvn;

/// <summary>Creatures.</summary>
[Properties]
public partial class CsCreatureManager : CsManager
{
    public static CsCreatureManager Instance => CsSingleton<CsCreatureManager>.GetInstance();

    readonly List<CsHeroCreature> m_listCsHeroCreature = [];
    Guid m_guidParticipatedCreatureId;

    public void Init(PDHeroCreature[]? creatures, Guid guidParticipatedCreatureId, int nDailyCreatureVariationCount, DateTime dtDate)
    {
        Subscribe();
        m_listCsHeroCreature.Refill((creatures ?? []).Select(creature => new CsHeroCreature(creature)));
        m_guidParticipatedCreatureId = guidParticipatedCreatureId;
    }

    public CsHeroCreature? GetHeroCreature(Guid guidInstanceId) => m_listCsHeroCreature.Find(creature => creature.InstanceId == guidInstanceId);

    public void SendCreatureEggUse(int nSlotIndex) => Command(new CreatureEggUseCommandBody { slotIndex = nSlotIndex, useCount = 1 });
}
