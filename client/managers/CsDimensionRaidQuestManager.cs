using ClientCommon;

namespace Mrvn;

/// <summary>The raids on other dimensions.</summary>
public class CsDimensionRaidQuestManager : CsManager
{
    public static CsDimensionRaidQuestManager Instance => CsSingleton<CsDimensionRaidQuestManager>.GetInstance();

    public void Init(PDHeroDimensionRaidQuest? dimensionRaidQuest, int nDailyDimensionRaidQuestStartCount, DateTime dtDate) => Subscribe();
}
