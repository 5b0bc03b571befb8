using ClientCommon;

namespace Mrvn;

/// <summary>The mystery boxes.</summary>
[Properties]
public partial class CsMysteryBoxQuestManager : CsManager
{
    public static CsMysteryBoxQuestManager Instance => CsSingleton<CsMysteryBoxQuestManager>.GetInstance();

    /// <summary>0 without a box.</summary>
    int m_nPickedBoxGrade;

    public void Init(PDHeroMysteryBoxQuest? mysteryBoxQuest, int nDailyMysteryBoxQuestStartCount, DateTime dtDate)
    {
        Subscribe();
        m_nPickedBoxGrade = mysteryBoxQuest?.pickedBoxGrade ?? 0;
    }

    public event Delegate<bool>? EventInteractionArea;

    /// <summary>The hero has come to the quest's target, or has left it.</summary>
    public void InteractionArea(bool bEnter) => EventInteractionArea?.Invoke(bEnter);

    public bool CheckInteractionNpc(int nNpcId) => false;
}
