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

    /// <summary>The bounty that the hero is after.</summary>
    public PDHeroBountyHunterQuest? BountyHunterQuest { get; private set; }

    DateTime m_dtDate;
    int m_nBountyHunterQuestDailyStartCount;

    public int BountyHunterQuestDailyStartCount => m_dtDate.Date == CsGameData.Instance.MyHeroInfo!.CurrentDateTime.Date ? m_nBountyHunterQuestDailyStartCount : 0;

    public void SetQuestInfo(PDHeroBountyHunterQuest? quest, int nBountyHunterDailyStartCount, DateTime dtDate) =>
        (BountyHunterQuest, m_nBountyHunterQuestDailyStartCount, m_dtDate) = (quest, nBountyHunterDailyStartCount, dtDate);
}
