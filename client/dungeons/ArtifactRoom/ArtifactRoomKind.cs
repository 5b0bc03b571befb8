/*
 * Describes the tower to the code that handles every kind of dungeon, taking fixed details from
 * the game data and the floor number from the run in progress.
 */
namespace Mrvn;

/// <summary>The tower of artifacts.</summary>
sealed class ArtifactRoomKind()
    : CsDungeonKind(EnDungeon.ArtifactRoom, EnSubMenu.IndividualDungeon, (int)EnIndividualDungeonType.ArtifactRoom)
{
    public override IDungeon? Row => Data.ArtifactRoom;
    public override string Info => Text("A47_BTN_00001");
    public override string Page => "ArtifactRoomInfo";

    /// <summary>
    /// Shows floor 0 while no floor record is set.
    /// </summary>
    public override string PlaceName => Text("A47_TXT_03002", Manager.ArtifactRoomFloor?.Floor ?? 0);
    public override (string?, string?) Area => (Text("A47_TXT_03001"), Title);
}

// Interfaces of its game data.
partial class CsArtifactRoom : IDungeonRun, IRequirement, IDungeonTarget, IDungeonPlace;
