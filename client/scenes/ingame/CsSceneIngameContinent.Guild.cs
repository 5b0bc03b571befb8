namespace Mrvn;

public abstract partial class CsSceneIngameContinent
{
    /// <summary>The guild's island is the player's own choice as well: at home nobody goes on by himself.</summary>
    void OnEventContinentExitForGuildTerritoryEnter(string strSceneName) => OnEventMyHeroDungeonEnterMoveStop();
}
