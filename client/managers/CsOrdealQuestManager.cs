using ClientCommon;

namespace Mrvn;

/// <summary>The ordeals.</summary>
[Properties]
public partial class CsOrdealQuestManager : CsManager
{
    public static CsOrdealQuestManager Instance => CsSingleton<CsOrdealQuestManager>.GetInstance();

    CsHeroOrdealQuest? m_csHeroOrdealQuest;

    public void Init(PDHeroOrdealQuest? ordealQuest)
    {
        Subscribe();
        m_csHeroOrdealQuest = ordealQuest == null ? null : new(ordealQuest);
    }

    public bool RewardReceivable => m_csHeroOrdealQuest is { Completed: false } quest && quest.HeroOrdealQuestSlotList.TrueForAll(slot => slot.IsCompleted);
}
