/*
 * Fills the result panel when an elite fight ends: a clear shows the monster's grade, name and
 * level, a failure shows none of these.
 */
namespace Mrvn;

public partial class CsPanelDungeon
{
    /// <summary>
    /// The monster's name is itself a format string that takes the level as {0}. Without a monster
    /// the grade falls back to 0 and the detail to an empty text.
    /// </summary>
    void OnEventEliteDungeonClear() => Ended(new(true)
    {
        IsUnpaid = true,
        Title = Text("A87_TXT_00002"),
        Grade = Dungeons.EliteMonster?.StarGrade ?? 0,
        Detail = string.Format(Dungeons.EliteMonster?.EliteMonsterMaster.Name ?? "", Dungeons.EliteMonster?.EliteMonsterMaster.Level),
    });

    void OnEventEliteDungeonFail() => Ended(new(false));
}
