using ClientCommon;

namespace Mrvn;

/// <summary>The supply support.</summary>
[Properties]
public partial class CsSupplySupportQuestManager : CsManager
{
    public static CsSupplySupportQuestManager Instance => CsSingleton<CsSupplySupportQuestManager>.GetInstance();

    int m_nDailySupplySupportQuestCount;

    public void Init(PDHeroSupplySupportQuest? supplySupportQuest) => Subscribe();
}
