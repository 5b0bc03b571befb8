using ClientCommon;

namespace Mrvn;

/// <summary>The secret letters.</summary>
[Properties]
public partial class CsSecretLetterQuestManager : CsManager
{
    public static CsSecretLetterQuestManager Instance => CsSingleton<CsSecretLetterQuestManager>.GetInstance();

    int m_nSecretLetterQuestTargetNationId;

    public void Init(PDHeroSecretLetterQuest? secretLetterQuest, int nDailySecretLetterQuestStartCount, DateTime dtDate) => Subscribe();
}
