using ClientCommon;

namespace Mrvn;

/// <summary>The daily quests.</summary>
public class CsDailyQuestManager : CsManager
{
    public static CsDailyQuestManager Instance => CsSingleton<CsDailyQuestManager>.GetInstance();

    public void Init(int nDailyQuestAcceptionCount, int nDailyQuestFreeRefreshCount, PDHeroDailyQuest[]? dailyQuests, DateTime dtDate) => Subscribe();

    public bool IsDailyQuestObject(int nObjectId) => false;
}
