using ClientCommon;

namespace Mrvn;

/// <summary>The threat of the farm.</summary>
public class CsThreatOfFarmQuestManager : CsManager
{
    public static CsThreatOfFarmQuestManager Instance => CsSingleton<CsThreatOfFarmQuestManager>.GetInstance();

    public void Init(PDHeroTreatOfFarmQuest? treatOfFarmQuest) => Subscribe();
}
