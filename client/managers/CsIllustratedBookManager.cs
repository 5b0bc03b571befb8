using ClientCommon;

namespace Mrvn;

/// <summary>The illustrated book.</summary>
[Properties]
public partial class CsIllustratedBookManager : CsManager
{
    public static CsIllustratedBookManager Instance => CsSingleton<CsIllustratedBookManager>.GetInstance();

    int m_nIllustratedBookExplorationStepNo;
    readonly List<int> m_listActivationIllustratedBookIds = [];

    public void Init(
        int nIllustratedBookExplorationStepNo, DateTime dtIllustratedBookExplorationStepRewardReceivedDate,
        int nIllustratedBookExplorationStepRewardReceivedStepNo, int[]? anActivationIllustratedBookIds, int[]? anCompletedSceneryQuests)
    {
        Subscribe();
        m_nIllustratedBookExplorationStepNo = nIllustratedBookExplorationStepNo;
        m_listActivationIllustratedBookIds.Refill(anActivationIllustratedBookIds);
    }

    public void SendIllustratedBookUse(int nSlotIndex) => Command(new IllustratedBookUseCommandBody { slotIndex = nSlotIndex });
}
