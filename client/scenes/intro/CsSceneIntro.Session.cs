/*
 * Talks to the game server after connecting: login, then the list of heroes, then the choice
 * between entering the world, selecting a hero and creating one. OnEventConnected starts the
 * chain, and each successful response sends the next command. SendCommand allows one pending
 * command through m_bIsProcess and keeps its unsubscription in m_stopHearing; ForgetCommand clears
 * both. Refusals and lost connections end in a message, and closing it leads back to the lobby in
 * nearly all cases. SubscribeSession has to be matched by UnsubscribeSession, as the session is
 * shared beyond this scene.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// The account on the game server: login, time and heroes. Only one command at a time waits for its response.
public partial class CsSceneIntro
{
    bool m_bConnected;
    DateTimeOffset m_dtoServerTime;
    /// <summary>
    /// Removes the handler of the pending command; null if none is waiting.
    /// </summary>
    Action? m_stopHearing;

    void SubscribeSession()
    {
        var session = CsMrvnSession.Instance;
        session.EventConnected += OnEventConnected;
        session.EventDisconnected += OnEventDisconnected;
        session.EventResGetTime += OnEventResGetTime;
        session.EventEvtAccountLoginDuplicated += OnEventEvtAccountLoginDuplicated;
    }

    void UnsubscribeSession()
    {
        var session = CsMrvnSession.Instance;
        session.EventConnected -= OnEventConnected;
        session.EventDisconnected -= OnEventDisconnected;
        session.EventResGetTime -= OnEventResGetTime;
        session.EventEvtAccountLoginDuplicated -= OnEventEvtAccountLoginDuplicated;
        // The handler of a pending command is also registered with the session, so it has to go
        // with the others.
        ForgetCommand();
    }

    /// <summary>Sends a command and handles its response once. Dropped while another command is pending.</summary>
    void SendCommand<T>(ClientCommandName enName, CommandBody body, Delegate<int, T> handler) where T : ResponseBody
    {
        if (m_bIsProcess)
            return;
        var session = CsMrvnSession.Instance;
        m_bIsProcess = true;
        // Registered before sending, so that the response can't arrive without a listener.
        session.AddDelegate<T>(enName, HearOnce);
        m_stopHearing = () => session.DelDelegate<T>(enName, HearOnce);
        session.Send(enName, body);

        void HearOnce(int nReturnCode, T responseBody)
        {
            // Must come before the handler, which may send the next command: OnEventResLogin calls
            // SendLobbyInfo, and SendCommand would drop that while the login still counted as
            // pending.
            ForgetCommand();
            Log.Info($"OnEventRes{enName} : {nReturnCode}");
            handler(nReturnCode, responseBody);
        }
    }

    /// <summary>Stops waiting for the last command's response.</summary>
    void ForgetCommand()
    {
        m_bIsProcess = false;
        m_stopHearing?.Invoke();
        m_stopHearing = null;
    }

    /// <summary>
    /// Tells the player why a command failed; onRead runs when the message is closed. The refusals from 101 on are given with the key of
    /// their text and a description for the log.
    /// </summary>
    void ShowRefusal(string strCommand, int nReturnCode, Action? onRead, params ReadOnlySpan<(string Key, string Meaning)> refusals)
    {
        // Code 103 gives index 2 and so the third entry. Codes below 101 or beyond the list give
        // the default, whose null key leads to the general message with the number.
        var nIndex = nReturnCode - 101;
        var (strKey, strMeaning) = nIndex >= 0 && nIndex < refusals.Length ? refusals[nIndex] : default;
        Log.Info($"ERROR (OnEventRes{strCommand}) : {nReturnCode}{(strMeaning == null ? "" : " - " + strMeaning)}");
        ShowMessage(strKey != null ? Text(strKey) : string.Format(Text("PUBLIC_ERROR_00101"), nReturnCode), onRead);
    }

    void ShowMessage(string strMessage, Action? onRead)
    {
        if (m_csPanelModal != null)
            m_csPanelModal.Choice(strMessage, onRead, Text("PUBLIC_BTN_YES"));
    }

    void OnEventConnected()
    {
        ForgetCommand(); // discards what was sent while there was no connection
        SendLogin();
        SendGetTime();
        m_bConnected = true;
    }

    void OnEventDisconnected() => EndSession(CsMrvnSession.Instance.IsOtherVersion ? "INTRO_OTHER_VERSION" : "PUBLIC_ERROR_00001");

    void OnEventEvtAccountLoginDuplicated(SEBAccountLoginDuplicatedEventBody eventBody)
    {
        CsMrvnSession.Instance.Disconnect();
        EndSession("PUBLIC_DUALCONNECT");
    }

    /// <summary>No more responses will arrive; the next connection starts from scratch.</summary>
    void EndSession(string strReason)
    {
        // Without this, m_bIsProcess would stay set, and the login after the next connection would
        // be dropped.
        ForgetCommand();
        m_bConnected = false;
        ShowMessage(Text(strReason), OnClickServerContact);
    }

    /// <summary>
    /// From the title page, the game connects again. Until then, an idle connection would only break and trouble the player with a message.
    /// </summary>
    void LeaveSession()
    {
        ForgetCommand();
        m_bConnected = false;
        CsMrvnSession.Instance.Disconnect();
    }

    /// <summary>
    /// Needs a selected server and a logged-in user. ConnectGameServerServer doesn't connect
    /// without a server.
    /// </summary>
    void SendLogin() => SendCommand<LoginResponseBody>(ClientCommandName.Login,
        new LoginCommandBody { virtualGameServerId = m_csGameServerSelected!.VirtualGameServerId, accessToken = m_user!.AccessToken },
        OnEventResLogin
    );

    void OnEventResLogin(int nReturnCode, LoginResponseBody responseBody)
    {
        if (nReturnCode == 0)
        {
            // Set only after the server has accepted the login; status reports take their user id
            // from here.
            Configuration.User = m_user;
            SendLobbyInfo();
            return;
        }
        // The list starts at 101 and its order matters: 105 shows A01_ERROR_00705. Code 101 has
        // its own way on, while the others lead back to the lobby.
        ShowRefusal("Login", nReturnCode, nReturnCode == 101 ? OnClickCreateCharacterError : OnClickServerContact,
            ("A01_ERROR_00701", "已在登录中或已登录。"),
            ("A01_ERROR_00702", "虚拟游戏服务器不存在。"),
            ("A01_ERROR_00703", "游戏服务器不同。"),
            ("A01_ERROR_00704", " 用户不存在。"),
            ("A01_ERROR_00705", "访问密钥不一致。"),
            ("A01_ERROR_00706", "当前用户过多。"));
    }

    /// <summary>
    /// Bypasses SendCommand, so it can run alongside the login. Its response comes through the
    /// handler from SubscribeSession, not through one for a single use.
    /// </summary>
    static void SendGetTime() => CsMrvnSession.Instance.Send(ClientCommandName.GetTime, new GetTimeCommandBody());

    void OnEventResGetTime(int nReturnCode, GetTimeResponseBody responseBody)
    {
        if (nReturnCode == 0)
            m_dtoServerTime = responseBody.time;
        else
            Mention(string.Format(Text("PUBLIC_ERROR_00101"), nReturnCode));
    }

    void SendLobbyInfo() =>
        SendCommand<LobbyInfoResponseBody>(ClientCommandName.LobbyInfo, new LobbyInfoCommandBody(), OnEventResLobbyInfo);

    void OnEventResLobbyInfo(int nReturnCode, LobbyInfoResponseBody responseBody)
    {
        // Applies to one attempt. It is cleared before the first exit, so a refused attempt
        // doesn't make a later one skip the selection.
        var bQuickEnter = m_bQuickEnterGame;
        m_bQuickEnterGame = false;
        if (nReturnCode != 0)
        {
            ShowRefusal("LobbyInfo", nReturnCode, OnClickServerContact);
            return;
        }
        // Closed only after success, so a refusal is still shown over the lobby.
        ClosePopupMainLobby();
        TakeHeroes(responseBody);
        // An empty id means that no hero was played last, and the stored one is kept.
        if (responseBody.lastHeroId != Guid.Empty)
            SaveRecentHero(responseBody.lastHeroId.ToString());
        // Read after TakeHeroes, which has just replaced the list and the selection.
        var hero = m_csLobbyHeroSelected;
        switch (
            CsIntroQuickEnter.ResolveLobbyInfoAction(
                bQuickEnter,
                m_csLobbyHeroList.Count,
                hero != null,
                hero is { NamingTutorialCompleted: true },
                hero?.Name
            )
        )
        {
            case EnLobbyInfoAction.DirectEnterGame:
                // The hero already exists, so this entry must not count as one that follows a
                // creation.
                m_bIsCreateEnter = false;
                SendHeroLogin();
                break;
            case EnLobbyInfoAction.SelectCharacter:
                OpenPopupSelectCharacter();
                break;
            case EnLobbyInfoAction.CreateCharacter:
                OpenPopupCreateCharacter();
                break;
        }
    }

    internal void TakeHeroes(LobbyInfoResponseBody responseBody)
    {
        m_csLobbyHeroList.Refill(responseBody.heroes.Select(hero => new CsLobbyHero(hero)));
        // The hero selected before may belong to another server.
        m_csLobbyHeroSelected = Find(responseBody.lastHeroId) ?? Find(m_csLobbyHeroSelected?.HeroId);
        m_nHeroCreationDefaultNationId = responseBody.heroCreationDefaultNationId;

        CsLobbyHero? Find(Guid? guidHero) => m_csLobbyHeroList.Find(hero => hero.HeroId == guidHero);
    }

    /// <summary>
    /// One key per user and server, so a hero isn't suggested on the wrong server. Before the user
    /// or the server is known, the stored user id and the server used last take their place.
    /// </summary>
    string RecentHeroStorageKey => CsIntroQuickEnter.BuildStorageKey(Configuration.PlayerPrefsKeyRecentHeroId,
        m_user?.UserId ?? Settings.GetString(Configuration.PlayerPrefsKeyUserCredentialId),
        m_csGameServerSelected?.VirtualGameServerId ?? LastVirtualGameServerId
    );

    void SaveRecentHero(string? strHeroId)
    {
        if (string.IsNullOrEmpty(strHeroId))
            return;
        Settings.Set(RecentHeroStorageKey, strHeroId);
        Settings.Save();
    }

    /// <summary>Null before a login; empty if there is no hero.</summary>
    internal string? ResolveRecentHeroName(bool bLogin)
    {
        if (!bLogin)
            return null;
        var strHeroId = Settings.GetString(RecentHeroStorageKey);
        var strName = CsIntroQuickEnter.ResolveHeroName(strHeroId, m_listCsCsUserHero);
        // A hero is stored but missing from the account's list, for example after a deletion. The
        // caller gets an empty name, as if there were none.
        if (strName == "" && strHeroId != "")
            s_UILog.W("[Intro] recent hero not resolved from UserHeros: " + strHeroId);
        return strName;
    }
}
