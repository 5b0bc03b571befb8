using ClientCommon;

namespace Mrvn;

/// <summary>Constellations.</summary>
[Properties]
public partial class CsConstellationManager : CsManager
{
    public static CsConstellationManager Instance => CsSingleton<CsConstellationManager>.GetInstance();

    readonly List<CsHeroConstellation> m_listCsHeroConstellation = [];
    [Daily] int m_nDailyStarEssenseItemUseCount;

    public void Init(PDHeroConstellation[]? constellations, int nStarEssense, int nDailyStarEssenseItemUseCount, DateTime dtDate)
    {
        Subscribe();
        m_listCsHeroConstellation.Refill((constellations ?? []).Select(constellation => new CsHeroConstellation(constellation)));
        m_nDailyStarEssenseItemUseCount = nDailyStarEssenseItemUseCount;
    }

    public void SendStarEssenseItemUse(int nSlotIndex, int nCount) => Command(new StarEssenseItemUseCommandBody { slotIndex = nSlotIndex, useCount = nCount });

    public void SendPremiumStarEssenseItemUse(int nSlotIndex, int nCount) => Command(new PremiumStarEssenseItemUseCommandBody { slotIndex = nSlotIndex, useCount = nCount });
}
