namespace Mrvn;

/// <summary>What a biography tells, once more.</summary>
sealed class BiographyDungeonKind() : CsDungeonKind(EnDungeon.BiographyDungeon, strCalledBy: "BiographyQuestDungeon")
{
    public override IDungeon? Row => Manager.BiographyQuestDungeon;
    public override IDungeonTarget? Target => Manager.BiographyQuestDungeonWave;

    public override (string?, string?) Area => (Manager.BiographyQuestDungeon?.Name, Manager.BiographyQuestDungeon?.Description);

    public override (string Title, string Text) WordsOn(CsPanelDungeonQuest board, IDungeonTarget target) =>
        (target.TargetTitle, string.Format(target.TargetContent, board.BiographyTarget));
}

// What its rows can say.
partial class CsBiographyQuestDungeon : IDungeonWithRevival, IDungeonPlace;
partial class CsBiographyQuestDungeonWave : IDungeonTarget;
