using ClientCommon;

namespace Mrvn;

/// <summary>The quest of the true hero.</summary>
public partial class CsTrueHeroQuestManager : CsManager
{
    public static CsTrueHeroQuestManager Instance => CsSingleton<CsTrueHeroQuestManager>.GetInstance();

    public void Init(PDHeroTrueHeroQuest? trueHeroQuest) => Subscribe();

    public event Delegate<int, int, Vector3>? EventTrueHeroQuestAutoMove;
    public void OnEventTrueHeroQuestAutoMove(int nContinentId, int nNationId, Vector3 vtPosition) => EventTrueHeroQuestAutoMove?.Invoke(nContinentId, nNationId, vtPosition);

    public EnInteractionState InteractionState { get; private set; }

    public event Delegate<EnInteractionState>? EventChangeInteractionState;

    public void ChangeTrueHeroInteractionState(EnInteractionState enInteractionState)
    {
        if (enInteractionState == InteractionState)
            return;
        InteractionState = enInteractionState;
        EventChangeInteractionState?.Invoke(enInteractionState);
    }
}
