using ClientCommon;

namespace Mrvn;

/// <summary>The holy war.</summary>
public class CsHolyWarQuestManager : CsManager
{
    public static CsHolyWarQuestManager Instance => CsSingleton<CsHolyWarQuestManager>.GetInstance();

    public void Init(PDHeroHolyWarQuest? holyWarQuest, int[]? anDailyHolyWarQuestStartSchedules, DateTime dtDate) => Subscribe();
}
