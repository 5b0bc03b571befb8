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

    /// <summary>The scenery quest that runs; 0 for none.</summary>
    public int SceneryQuestId { get; private set; }

    public event Delegate<PDItemBooty?, int>? EventSceneryQuestCompleted;
    public void OnEventSceneryQuestCompleted(PDItemBooty? booty, int nQuestId) => EventSceneryQuestCompleted?.Invoke(booty, nQuestId);

    public void SceneryQuestStart(int nQuestId)
    {
        if (CsMainQuestManager.Instance.MainQuest?.MainQuestNo > CsGameConfig.Instance.SceneryQuestRequiredMainQuestNo)
            Command(new SceneryQuestStartCommandBody { questId = nQuestId });
    }
}
