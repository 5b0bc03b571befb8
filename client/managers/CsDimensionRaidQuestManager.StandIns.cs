namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestDimensionRaid : CsPlayTheme;

public partial class CsDimensionRaidQuestManager
{
    public bool Interaction => false;
    public void SendDimensionRaidInteractionCancel() { }
}
