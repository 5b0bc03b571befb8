namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsDungeonManager
{
    public CsBiographyQuestDungeon? BiographyQuestDungeon => null;

    /// <summary>Leaves the continent for the dungeon that a chapter is played in.</summary>
    public void ContinentExitForBiographyQuest(int nDungeonId) { }
}
