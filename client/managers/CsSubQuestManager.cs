using ClientCommon;

namespace Mrvn;

/// <summary>The sub quests.</summary>
public class CsSubQuestManager : CsManager
{
    public static CsSubQuestManager Instance => CsSingleton<CsSubQuestManager>.GetInstance();

    public void Init(PDHeroSubQuest[]? subQuests) => Subscribe();

    public bool IsSubQuestObject(int nObjectId) => false;
}
