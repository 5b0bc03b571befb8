namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestMysteryBox : CsPlayTheme;

public partial class CsMysteryBoxQuestManager
{
    public bool MysteryBoxPick => false;
    public void SendMysteryBoxPickCancel() { }
}
