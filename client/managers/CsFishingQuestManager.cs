using ClientCommon;

namespace Mrvn;

/// <summary>Fishing.</summary>
public class CsFishingQuestManager : CsManager
{
    public static CsFishingQuestManager Instance => CsSingleton<CsFishingQuestManager>.GetInstance();

    public void Init(PDHeroFishingQuest? fishingQuest, int nFishingQuestDailyStartCount, DateTime dtDate)
    {
        Subscribe();
        SetQuestInfo(fishingQuest, nFishingQuestDailyStartCount, dtDate);
    }

    public void SetQuestInfo(PDHeroFishingQuest? quest, int nFishingQuestDailyStartCount, DateTime dtDate) { }
}
