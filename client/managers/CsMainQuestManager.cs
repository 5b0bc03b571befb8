using ClientCommon;

namespace Mrvn;

/// <summary>The main quest.</summary>
[Properties]
public partial class CsMainQuestManager : CsManager
{
    public static CsMainQuestManager Instance => CsSingleton<CsMainQuestManager>.GetInstance();

    CsMainQuest? m_csMainQuest;
    EnMainQuestState m_enMainQuestState;
    int m_nProgressCount;

    public void Init(PDHeroMainQuest? currentMainQuest)
    {
        Subscribe();
        var quests = CsGameData.Instance;
        (m_csMainQuest, m_enMainQuestState, m_nProgressCount) = currentMainQuest switch
        {
            null => (quests.MainQuestList.FirstOrDefault(), EnMainQuestState.None, 0),
            { completed: true } when quests.GetMainQuest(currentMainQuest.no + 1) is { } next => (next, EnMainQuestState.None, 0),
            { completed: true } => (quests.GetMainQuest(currentMainQuest.no), EnMainQuestState.Completed, 0),
            _ when quests.GetMainQuest(currentMainQuest.no) is { } quest =>
                (quest, currentMainQuest.progressCount < quest.TargetCount ? EnMainQuestState.Accepted : EnMainQuestState.Executed, currentMainQuest.progressCount),
            _ => (null, EnMainQuestState.None, 0),
        };
    }

    public event Delegate<CsMainQuest, bool, long>? EventCompleted;
    public void OnEventCompleted(CsMainQuest csMainQuest, bool bLevelUp, long lAcquiredExp) => EventCompleted?.Invoke(csMainQuest, bLevelUp, lAcquiredExp);
}
