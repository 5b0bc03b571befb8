namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestBountyHunter : CsPlayTheme;

public partial class CsBountyHunterQuestManager
{
    public bool Auto => false;
}
