/*
 * Shows the room's countdown and result. Clear and fail both build a positive result with the
 * counters and the run's gold, because that gold is kept either way.
 */
namespace Mrvn;

public partial class CsPanelDungeon
{
    /// <summary>
    /// Relies on the room's game data being loaded.
    /// </summary>
    void OnEventOsirisRoomEnter() => CountDown(Data.OsirisRoom!.StartDelayTime);
    void OnEventOsirisRoomClear() =>
        Ended(new(true) { Lines = Counters, Rewards = [CsDungeonReward.Gold(Dungeons.OsirisRoomTotalGoldAcquisitionValue)] });
    void OnEventOsirisRoomFail() =>
        Ended(
            new(true)
            {
                Title = Text("MARCH_GOT_AWAY"),
                IsAtOnce = true,
                Lines = Counters,
                Rewards = [CsDungeonReward.Gold(Dungeons.OsirisRoomTotalGoldAcquisitionValue)],
            }
        );
}
