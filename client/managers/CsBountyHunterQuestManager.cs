using ClientCommon;

namespace Mrvn;

/// <summary>Bounty hunting.</summary>
public partial class CsBountyHunterQuestManager : CsManager
{
    public static CsBountyHunterQuestManager Instance => CsSingleton<CsBountyHunterQuestManager>.GetInstance();

    public void Init(PDHeroBountyHunterQuest? bountyHunterQuest, int nBountyHunterDailyStartCount, DateTime dtDate)
    {
        Subscribe();
        SetQuestInfo(bountyHunterQuest, nBountyHunterDailyStartCount, dtDate);
    }

    public void SetQuestInfo(PDHeroBountyHunterQuest? quest, int nBountyHunterDailyStartCount, DateTime dtDate) { }
}
