namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsDungeonManager
{
    public void SendContinentExitForEliteDungeonEnter(int nEliteMonsterMasterId) { }
}
