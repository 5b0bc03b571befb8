/*
 * Describes the tower, which has its own info page and shows a floor instead of plays left.
 */
namespace Mrvn;

/// <summary>The tower of artifacts.</summary>
sealed class ArtifactRoomKind() : CsDungeonKind(EnDungeon.ArtifactRoom, EnSubMenu.IndividualDungeon, 3)
{
    public override IDungeon? Row => Data.ArtifactRoom;
    public override string Info => Text("A47_TXT_03001");
    public override string Page => "ArtifactRoomInfo";
    /// <summary>
    /// Capped at the number of floors: floor 101 of 100 shows 100.
    /// </summary>
    public override string Count => Text("A47_TXT_01002", Math.Min(Data.ArtifactRoom!.ArtifactRoomCurrentFloor, Data.ArtifactRoom.ArtifactRoomFloorList.Count));
}
