using ClientCommon;

namespace Mrvn;

/// <summary>Blessings and the quests that grow from them.</summary>
public class CsBlessingQuestManager : CsManager
{
    public static CsBlessingQuestManager Instance => CsSingleton<CsBlessingQuestManager>.GetInstance();

    public void Init(PDHeroProspectQuest[]? ownerProspectQuests, PDHeroProspectQuest[]? targetProspectQuests) => Subscribe();

    public bool CheckProspectQuest() => false;
}
