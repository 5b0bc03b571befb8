using ClientCommon;

namespace Mrvn;

/// <summary>The mystery boxes.</summary>
public class CsMysteryBoxQuestManager : CsManager
{
    public static CsMysteryBoxQuestManager Instance => CsSingleton<CsMysteryBoxQuestManager>.GetInstance();

    public void Init(PDHeroMysteryBoxQuest? mysteryBoxQuest, int nDailyMysteryBoxQuestStartCount, DateTime dtDate) => Subscribe();

    public event Delegate<bool>? EventInteractionArea;

    /// <summary>The hero has come to the quest's target, or has left it.</summary>
    public void InteractionArea(bool bEnter) => EventInteractionArea?.Invoke(bEnter);

    public bool CheckInteractionNpc(int nNpcId) => false;
}
