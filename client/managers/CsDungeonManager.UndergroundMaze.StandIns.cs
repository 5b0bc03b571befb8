namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsDungeonManager
{
    public CsUndergroundMazeFloor? UndergroundMazeFloor => null;
    public void SendUndergroundMazeRevive() { }
    public void SendUndergroundMazeTransmission(int nNpcId, int nFloor) { }
}
