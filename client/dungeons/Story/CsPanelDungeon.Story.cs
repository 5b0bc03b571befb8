/*
 * Shows the result when an old tale ends, with counters and booty on success, or a fixed text on
 * failure.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventStoryDungeonClear(PDItemBooty[] aBooty) =>
        Ended(new(true) { Lines = Counters, Rewards = [.. aBooty.Select(CsDungeonReward.Of)] });
    void OnEventStoryDungeonFail() => Ended(new(false) { Detail = Text("A121_TXT_00004") });
}
