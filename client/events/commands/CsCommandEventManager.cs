using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// Sends the commands of the general play, such as gear, items, shops and the party, and takes their answers and the
/// server's news over into the hero and the game data. The views hear of it by the events of
/// <see cref="CsGameEventUIToUI"/>. One file a subject.
/// </summary>
public partial class CsCommandEventManager : CsManager
{
    public static CsCommandEventManager Instance => CsSingleton<CsCommandEventManager>.GetInstance();

    static CsLogScope s_Log => CsLog.WithTag("Net");
    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsGameEventToIngame ToIngame => CsGameEventToIngame.Instance;

    public void Initialize() => Subscribe();

    public void UnRegister() => Unsubscribe();

    /// <summary>Nobody waits for the answer: the hero leaves either way.</summary>
    public void SendHeroLogOut()
    {
        if (!WaitResponse)
            CsMrvnSession.Instance.Send(ClientCommandName.HeroLogout, new HeroLogoutCommandBody());
    }

    void OnEventEvtAccountLoginDuplicated(SEBAccountLoginDuplicatedEventBody eventBody) => Hub.OnEventAccountLoginDuplicated();
}
