/*
 * Describes a biography dungeon to the shared pages and the quest board. Dungeon and wave come
 * from the manager's current run, so both can be null.
 */
namespace Mrvn;

/// <summary>A dungeon in which the hero relives part of a biography.</summary>
sealed class BiographyDungeonKind() : CsDungeonKind(EnDungeon.BiographyDungeon, strCalledBy: "BiographyQuestDungeon")
{
    public override IDungeon? Row => Manager.BiographyQuestDungeon;
    public override IDungeonTarget? Target => Manager.BiographyQuestDungeonWave;

    public override bool PlaysByTap => false;

    public override (string?, string?) Area => (Manager.BiographyQuestDungeon?.Name, Manager.BiographyQuestDungeon?.Description);

    /// <summary>
    /// The monster's name fills {0} in the target's text. A wave without a particular monster has a
    /// null name, which string.Format inserts as nothing.
    /// </summary>
    public override (string Title, string Text) WordsOn(CsPanelDungeonQuest board, IDungeonTarget target) =>
        (target.TargetTitle, string.Format(target.TargetContent, board.BiographyTarget));
}

// Interfaces of its game data.
partial class CsBiographyQuestDungeon : IDungeonWithRevival, IDungeonPlace;
partial class CsBiographyQuestDungeonWave : IDungeonTarget;
