using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventAncientRelicClear() => Ended(new(true) { People = Company, Rewards = StepRewards });

    void OnEventAncientRelicFail() => Ended(new(false));

    /// <summary>Each room's rewards are listed separately, in order.</summary>
    void OnEventAncientRelicStepCompleted(PDItemBooty[] aBooty) => m_listStepReward.AddRange(aBooty);
}
