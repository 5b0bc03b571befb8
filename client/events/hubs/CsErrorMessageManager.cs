namespace Mrvn;

/// <summary>The way by which the managers of dungeons, quests and wars show the player an error text.</summary>
public class CsErrorMessageManager
{
    public static CsErrorMessageManager Instance => CsSingleton<CsErrorMessageManager>.GetInstance();

    public event Delegate<string>? EventAlert;
    public void OnEventAlert(string strMessage) => EventAlert?.Invoke(strMessage);
}
