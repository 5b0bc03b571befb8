/*
 * Presents the main quest dungeon through the members shared by all dungeon kinds. Dungeon and
 * step are read from the manager at each access, so they follow the quest and may be null.
 */
namespace Mrvn;

/// <summary>The dungeons of the main quest.</summary>
sealed class MainQuestDungeonKind() : CsDungeonKind(EnDungeon.MainQuestDungeon)
{
    public override IDungeon? Row => CsMainQuestDungeonManager.Instance.MainQuestDungeon;
    public override IDungeonTarget? Target => CsMainQuestDungeonManager.Instance.MainQuestDungeonStep;
    protected override object Sender => CsMainQuestDungeonManager.Instance;
    public override void Revive() => Call("MainQuestDungeonSaftyRevive");

    /// <summary>
    /// Either part may be null: the name without a place, the description without a current
    /// dungeon.
    /// </summary>
    public override (string?, string?) Area => (Place?.Name, CsMainQuestDungeonManager.Instance.MainQuestDungeon?.Description);
}

// Interfaces of its game data.
partial class CsMainQuestDungeon : IDungeonWithRevival, IDungeonPlace;
partial class CsMainQuestDungeonStep : IDungeonTarget;
