/*
 * Shows how a biography run ended, marking a success as unpaid.
 */
namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventBiographyQuestDungeonClear() => Ended(new(true) { IsUnpaid = true });
    void OnEventBiographyQuestDungeonFail() => Ended(new(false));
}
