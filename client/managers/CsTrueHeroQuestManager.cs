using ClientCommon;

namespace Mrvn;

/// <summary>The quest of the true hero.</summary>
public class CsTrueHeroQuestManager : CsManager
{
    public static CsTrueHeroQuestManager Instance => CsSingleton<CsTrueHeroQuestManager>.GetInstance();

    public void Init(PDHeroTrueHeroQuest? trueHeroQuest) => Subscribe();
}
