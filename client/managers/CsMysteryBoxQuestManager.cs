using ClientCommon;

namespace Mrvn;

/// <summary>The mystery boxes.</summary>
public class CsMysteryBoxQuestManager : CsManager
{
    public static CsMysteryBoxQuestManager Instance => CsSingleton<CsMysteryBoxQuestManager>.GetInstance();

    public void Init(PDHeroMysteryBoxQuest? mysteryBoxQuest, int nDailyMysteryBoxQuestStartCount, DateTime dtDate) => Subscribe();
}
