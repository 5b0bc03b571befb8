using ClientCommon;

namespace Mrvn;

/// <summary>The weekly quest.</summary>
public partial class CsWeeklyQuestManager : CsManager
{
    public static CsWeeklyQuestManager Instance => CsSingleton<CsWeeklyQuestManager>.GetInstance();

    public void Init(PDHeroWeeklyQuest? weeklyQuest) => Subscribe();

    public void WeeklyQuestRoundMoveMissionComplete() => Command(new WeeklyQuestRoundMoveMissionCompleteCommandBody());

    public bool IsInteractionQuest(int nObjectId) => false;
}
