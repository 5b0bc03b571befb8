namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestDimensionRaid : CsPlayTheme;

public enum EnDimensionRaidState { None, Accepted, Completed }

public partial class CsDimensionRaidQuestManager
{
    public EnDimensionRaidState DimensionRaidState => 0;
    public int Step => 0;
    public void StartDimensionRaidInteractionStart() { }
    public bool Interaction => false;
    public void SendDimensionRaidInteractionCancel() { }
}
