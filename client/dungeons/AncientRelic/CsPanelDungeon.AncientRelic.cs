using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventAncientRelicClear() => Ended(new(true) { People = Company, Rewards = StepRewards });

    void OnEventAncientRelicFail() => Ended(new(false));

    void OnEventAncientRelicStepCompleted(PDItemBooty[] aBooty) => KeepForResult(aBooty);
}
