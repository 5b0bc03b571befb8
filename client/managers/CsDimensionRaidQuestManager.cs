using ClientCommon;

namespace Mrvn;

/// <summary>The raids on other dimensions.</summary>
public partial class CsDimensionRaidQuestManager : CsManager
{
    public static CsDimensionRaidQuestManager Instance => CsSingleton<CsDimensionRaidQuestManager>.GetInstance();

    public void Init(PDHeroDimensionRaidQuest? dimensionRaidQuest, int nDailyDimensionRaidQuestStartCount, DateTime dtDate) => Subscribe();

    public event Delegate<bool>? EventInteractionArea;

    /// <summary>The hero has come to the quest's target, or has left it.</summary>
    public void InteractionArea(bool bEnter) => EventInteractionArea?.Invoke(bEnter);

    public bool CheckInteractionNpc(int nNpcId) => false;

    public event Delegate? EventUpdateState;
    public void OnEventUpdateState() => EventUpdateState?.Invoke();
    public event Delegate? EventDimensionRaidInteractionCompleted;
    public void OnEventDimensionRaidInteractionCompleted() => EventDimensionRaidInteractionCompleted?.Invoke();
}
