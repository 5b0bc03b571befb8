using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// Sends the general commands, such as those for gear, items, shops and the party, and applies responses and server events to the hero and
/// the game data. Views are notified through <see cref="CsGameEventUIToUI"/>. One file per subject.
/// </summary>
public partial class CsCommandEventManager : CsManager
{
    public static CsCommandEventManager Instance => CsSingleton<CsCommandEventManager>.GetInstance();

    static CsLogScope s_Log => CsLog.WithTag("Net");
    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsGameEventToIngame ToIngame => CsGameEventToIngame.Instance;

    public void Initialize() => Subscribe();

    public void UnRegister() => Unsubscribe();

    /// <summary>The response doesn't matter: the hero leaves either way.</summary>
    public void SendHeroLogOut()
    {
        if (!WaitResponse)
            CsMrvnSession.Instance.Send(ClientCommandName.HeroLogout, new HeroLogoutCommandBody());
    }

    void OnEventEvtAccountLoginDuplicated(SEBAccountLoginDuplicatedEventBody eventBody) => Hub.OnEventAccountLoginDuplicated();
}
