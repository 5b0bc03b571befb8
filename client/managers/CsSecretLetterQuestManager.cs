using ClientCommon;

namespace Mrvn;

/// <summary>The secret letters.</summary>
[Properties]
public partial class CsSecretLetterQuestManager : CsManager
{
    public static CsSecretLetterQuestManager Instance => CsSingleton<CsSecretLetterQuestManager>.GetInstance();

    int m_nSecretLetterQuestTargetNationId;

    /// <summary>0 without a letter.</summary>
    int m_nPickedLetterGrade;

    public void Init(PDHeroSecretLetterQuest? secretLetterQuest, int nDailySecretLetterQuestStartCount, DateTime dtDate)
    {
        Subscribe();
        m_nPickedLetterGrade = secretLetterQuest?.pickedLetterGrade ?? 0;
    }

    public event Delegate<bool>? EventInteractionArea;

    /// <summary>The hero has come to the quest's target, or has left it.</summary>
    public void InteractionArea(bool bEnter) => EventInteractionArea?.Invoke(bEnter);

    public bool CheckInteractionNpc(int nNpcId) => false;
}
