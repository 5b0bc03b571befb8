namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsGuildManager
{
    public void SendGuildTerritoryRevive() { }
    public void SendGuildTerritoryExit() { }
    public void SendContinentExitForGuildTerritoryEnter() { }
}
