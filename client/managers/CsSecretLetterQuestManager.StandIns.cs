namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestSecretLetter : CsPlayTheme;

public enum EnSecretLetterState { None, Accepted, Executed, Completed }

public partial class CsSecretLetterQuestManager
{
    public EnSecretLetterState SecretLetterState => 0;
    public int TargetNationId => 0;
    public int PickCount => 0;
    public void StartSecretLetterPickStart() { }
    public bool SecretLetterPick => false;
    public void SendSecretLetterPickCancel() { }
}
