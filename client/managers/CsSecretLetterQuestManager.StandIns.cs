namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestSecretLetter : CsPlayTheme;

public partial class CsSecretLetterQuestManager
{
    public bool SecretLetterPick => false;
    public void SendSecretLetterPickCancel() { }
}
