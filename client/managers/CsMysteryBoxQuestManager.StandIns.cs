namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestMysteryBox : CsPlayTheme;

public enum EnMysteryBoxState { None, Accepted, Executed, Completed }

public partial class CsMysteryBoxQuestManager
{
    public EnMysteryBoxState MysteryBoxState => 0;
    public int PickCount => 0;
    public void StartMysteryBoxPickStart() { }
    public bool MysteryBoxPick => false;
    public void SendMysteryBoxPickCancel() { }
}
