namespace Mrvn;

public abstract partial class CsSceneIngameContinent
{
    /// <summary>Going to the guild's island is the player's own decision too, so auto-play stops.</summary>
    void OnEventContinentExitForGuildTerritoryEnter(string strSceneName) => OnEventMyHeroDungeonEnterMoveStop();
}
