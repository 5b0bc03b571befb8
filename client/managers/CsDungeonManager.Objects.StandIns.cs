namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsDungeonManager
{
    public int InteractionObjectId => 0;
    public int ArrangeNo => 0;
    public float InteractionDuration => 0;
    public CsWarMemoryWave? WarMemoryWave => null;
    public CsRuinsReclaimStep? RuinsReclaimStep => null;
    public CsRuinsReclaimStepWave? RuinsReclaimStepWave => null;
    public CsWisdomTemplePuzzle? WisdomTemplePuzzle => null;
    public void DugeonObjectInteractionStart() { }
}
