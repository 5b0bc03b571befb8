namespace Mrvn;

/// <summary>Shows the player the error texts of the managers for dungeons, quests and wars.</summary>
public class CsErrorMessageManager
{
    public static CsErrorMessageManager Instance => CsSingleton<CsErrorMessageManager>.GetInstance();

    public event Delegate<string>? EventAlert;
    public void OnEventAlert(string strMessage) => EventAlert?.Invoke(strMessage);
}
