namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventBiographyQuestDungeonClear() => Ended(new(true) { IsUnpaid = true, Detail = Dungeons.BiographyQuestDungeon?.Name ?? "" });
    void OnEventBiographyQuestDungeonFail() => Ended(new(false));
}
