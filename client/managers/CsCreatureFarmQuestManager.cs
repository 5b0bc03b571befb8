using ClientCommon;

namespace Mrvn;

/// <summary>The creature farm.</summary>
public partial class CsCreatureFarmQuestManager : CsManager
{
    public static CsCreatureFarmQuestManager Instance => CsSingleton<CsCreatureFarmQuestManager>.GetInstance();

    public void Init(int nDailyCreatureFarmQuestAcceptionCount, PDHeroCreatureFarmQuest? creatureFarmQuest, DateTime dtDate) => Subscribe();

    public void MissionMoveObjectiveComplete() { }

    public bool IsInteractionQuest(int nObjectId) => false;
}
