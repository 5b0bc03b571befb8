namespace Mrvn;

public abstract partial class CsSceneIngameContinent
{
    /// <summary>The hero leaves for the guild's island.</summary>
    void OnEventContinentExitForGuildTerritoryEnter(string strSceneName) => DungeonEnter();
}
