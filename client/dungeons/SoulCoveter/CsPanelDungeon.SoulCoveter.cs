/*
 * Turns the end of a soul coveter run into the panel's result: a win lists the companions and the
 * booty as rewards, a failure shows neither.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventSoulCoveterClear(PDItemBooty[] aBooty) =>
        Ended(new(true) { People = Company, Rewards = [.. aBooty.Select(CsDungeonReward.Of)] });

    void OnEventSoulCoveterFail() => Ended(new(false));
}
