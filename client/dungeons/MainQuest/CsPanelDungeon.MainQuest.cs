/*
 * Reports the end to Ended, marking only a clear as IsAtOnce and IsUnpaid.
 */
namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventMainQuestDungeonClear() => Ended(new(true) { IsAtOnce = true, IsUnpaid = true });
    void OnEventMainQuestDungeonFail() => Ended(new(false));
}
