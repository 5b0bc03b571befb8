/*
 * Handles the account side of the intro: loading and storing credentials, logging in, creating a
 * guest, and binding a guest to a named account. Guest creation and the official login only obtain
 * a user id and a secret, then join the stored login in RequestLoginAS. Its response sets the
 * user, stores the credentials and the access token, and requests the heroes; their arrival opens
 * the next screen. Two pairs of credentials are kept, the last account's and the guest's, so that
 * using another account doesn't lose the guest.
 */
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn;

// The player's account. Every kind of login ends with a user id and a secret, which are stored and used for the next login.
public partial class CsSceneIntro
{
    UserCredential? m_userCredential;

    /// <summary>This device's guest account, kept in case another account has been used since.</summary>
    UserCredential? m_userCredentialGuest;

    /// <summary>The account of the latest login, successful or not.</summary>
    string? m_strLoginUserId;
    /// <summary>
    /// Starts as true and is cleared by LoadCredential as soon as any stored account is found.
    /// </summary>
    bool m_bIsFirstVisit = true;

    /// <summary>Determines the welcome text.</summary>
    bool m_bIsFirstLogin = true;

    /// <summary>
    /// The id lies in the ordinary settings and the secret in the separate store for secrets; both
    /// halves are needed.
    /// </summary>
    void LoadUserCredential() =>
        m_userCredential = LoadCredential(Configuration.PlayerPrefsKeyUserCredentialId, Configuration.PlayerPrefsKeyUserCredentialSecret);

    void LoadGuestUserCredential() =>
        m_userCredentialGuest = LoadCredential(
            Configuration.PlayerPrefsKeyGuestUserCredentialId,
            Configuration.PlayerPrefsKeyGuestUserCredentialSecret
        );

    UserCredential? LoadCredential(string strIdKey, string strSecretKey)
    {
        var credential = CredentialOf(Settings.GetString(strIdKey), Secrets.Get(strSecretKey));
        // Once false, it stays false. If the last account is found but no guest, the second load
        // computes false & true, which is still false.
        m_bIsFirstVisit &= credential == null;
        return credential;
    }

    /// <summary>
    /// Half a pair is useless for a login, so an id without a secret, or the reverse, becomes null.
    /// The rest of the code can therefore rely on both values being there whenever a credential
    /// isn't null.
    /// </summary>
    static UserCredential? CredentialOf(string? strUserId, string? strUserSecret) =>
        string.IsNullOrEmpty(strUserId) || string.IsNullOrEmpty(strUserSecret) ? null : new(strUserId, strUserSecret);

    /// <summary>
    /// Replaces the account in memory and in the stores together, so that the two don't differ
    /// after a restart.
    /// </summary>
    void SetUserCredential(string strUserId, string strUserSecret)
    {
        m_userCredential = CredentialOf(strUserId, strUserSecret);
        SaveUserCredential();
    }

    void SetGuestUserCredential(string strUserId, string strUserSecret)
    {
        m_userCredentialGuest = CredentialOf(strUserId, strUserSecret);
        SaveGuestUserCredential();
    }

    void SaveUserCredential() =>
        SaveCredential(m_userCredential, Configuration.PlayerPrefsKeyUserCredentialId, Configuration.PlayerPrefsKeyUserCredentialSecret);

    void SaveGuestUserCredential() =>
        SaveCredential(
            m_userCredentialGuest,
            Configuration.PlayerPrefsKeyGuestUserCredentialId,
            Configuration.PlayerPrefsKeyGuestUserCredentialSecret
        );

    /// <summary>
    /// A missing credential is written as two empty texts, which CredentialOf turns back into null
    /// at the next load.
    /// </summary>
    static void SaveCredential(UserCredential? credential, string strIdKey, string strSecretKey)
    {
        Settings.Set(strIdKey, credential?.userId ?? "");
        Secrets.Set(strSecretKey, credential?.userSecret ?? "");
        Settings.Save();
    }

    /// <summary>
    /// The server doesn't know the account. If it wasn't the guest's, the guest stays known here, as he has no password to return with.
    /// </summary>
    void ClearUserCredentials()
    {
        m_userCredential = null;
        Settings.Remove(Configuration.PlayerPrefsKeyUserCredentialId);
        Secrets.Remove(Configuration.PlayerPrefsKeyUserCredentialSecret);
        // Compares with the account of the latest login attempt, which RequestLoginAS records
        // before sending. If guest A is stored and the login of account B was rejected, A is kept;
        // if A itself was rejected, both pairs go.
        if (m_userCredentialGuest?.userId == m_strLoginUserId)
        {
            m_userCredentialGuest = null;
            Settings.Remove(Configuration.PlayerPrefsKeyGuestUserCredentialId);
            Secrets.Remove(Configuration.PlayerPrefsKeyGuestUserCredentialSecret);
        }
        Settings.Save();
    }

    /// <summary>Opens the title page and logs in with the last account, unless the player has just logged out.</summary>
    void RequestLogin()
    {
        // Without this check, a player who has just logged out would be logged in again at once
        // with the stored account.
        if (CsUIData.Instance.IntroShortCutType == EnIntroShortCutType.LogOut)
        {
            OpenPopupMainLobby(false);
            return;
        }
        // Decided before the request, since a successful login stores a credential and the
        // difference would be lost.
        m_bIsFirstLogin = m_userCredential == null;
        if (m_userCredential is { } credential)
            RequestLoginAS(credential.userId!, credential.userSecret!);
        else
            OpenPopupMainLobby(false);
    }

    internal void OnClickOpenPopupLogin()
    {
        // Once the opening screen has been touched, the popup no longer opens.
        if (!m_bIsTouched)
            OpenPopupLoginAsync().Forget();
    }

    async Task OpenPopupLoginAsync()
    {
        var popup = await OpenPopupAsync<CsPopupLogin>(s_LocPopupLogin);
        // No popup, no log event: the login counts as started only when the player can see it.
        if (popup == null)
            return;
        popup.Show();
        Configuration.SendFirebaseLogEvent("login_start");
    }

    internal void OnClickClosePopupLogin() => CsUIManager.Instance.Close<CsPopupLogin>();

    internal void OpenPopupLoginAccount() => OpenPopupLoginAccountAsync().Forget();

    async Task OpenPopupLoginAccountAsync()
    {
        var popup = await OpenPopupAsync<CsPopupLoginAccount>(s_LocPopupLoginAccount);
        // The mode is read after the wait, so it fits the user of that moment.
        if (popup != null)
            popup.Show(IsBindAccountMode());
    }

    internal void OnClickClosePopupLoginAccount() => CsUIManager.Instance.Close<CsPopupLoginAccount>();

    /// <summary>A guest can turn the account into a permanent one with a name and a password.</summary>
    internal bool IsBindAccountMode() => m_user is { UserType: (int)EnUserType.Guest };

    /// <summary>
    /// Not the opposite of IsBindAccountMode: while nobody is logged in, both are false.
    /// </summary>
    internal bool IsOfficialBoundAccount() => m_user is { UserType: not (int)EnUserType.Guest };

    internal void OnClickLoginGuest() => RequestLoginWithGuest();

    /// <summary>
    /// A known guest logs in again with the stored pair. Otherwise the player is asked first, and a
    /// new guest is created only after a yes; a no has no action.
    /// </summary>
    void RequestLoginWithGuest()
    {
        m_bIsFirstLogin = m_userCredentialGuest == null;
        if (m_userCredentialGuest is { } credential)
            RequestLoginAS(credential.userId!, credential.userSecret!);
        else if (m_csPanelModal != null)
            m_csPanelModal.Choice(Text("A01_TXT_00050"), OnClickGuestLoginOK, Text("PUBLIC_BTN_YES"), null, Text("PUBLIC_BTN_NO"), true);
    }

    void OnClickGuestLoginOK() => CreateUser(new CreateGuestUserRequest(), "CreateGuestUser");

    /// <summary>
    /// A new user isn't stored here. The id and the secret go through the normal login, and
    /// ResponseLoginAS stores them once the server has accepted them.
    /// </summary>
    void CreateUser<T>(RestRequestBase<T> request, string sFlow) where T : CreateUserResponse, new() =>
        Send(request, response => RequestLoginAS(response.UserId, response.UserSecret), sFlow);

    internal void OnClickLoginAccount(string strAccount, string strPassword)
    {
        // Checked while the popups are still open, so that the player can correct the input. The
        // ref arguments bring back the normalized values, which are then sent.
        if (!IsValid(ref strAccount, ref strPassword, "输入不合法"))
            return;
        m_bIsFirstLogin = false;
        OnClickClosePopupLoginAccount();
        OnClickClosePopupLogin();
        RequestLoginOfficial(strAccount, strPassword);
    }

    internal void OnClickBindAccount(string strAccount, string strPassword)
    {
        if (!IsValid(ref strAccount, ref strPassword, "绑定输入不合法"))
            return;
        // Only the account popup is closed. The login popup may stay open, and
        // ResponseBindOfficial refreshes it.
        OnClickClosePopupLoginAccount();
        RequestBindOfficial(strAccount, strPassword);
    }

    /// <summary>
    /// Normalizes both values in place, then validates them. If they fail, the reason is used as a
    /// text key for the message to the player, while the log gets the key itself.
    /// </summary>
    bool IsValid(ref string strAccount, ref string strPassword, string strFault)
    {
        (strAccount, strPassword) = (CsOfficialAccount.Normalize(strAccount), strPassword ?? "");
        if (CsOfficialAccount.TryValidate(strAccount, strPassword, out var strReason))
            return true;
        s_UILog.W($"[PopupLoginAccount] {strFault}：{strReason}");
        Tell(Text(strReason));
        return false;
    }

    /// <summary>
    /// The first of two steps. The name and the password are exchanged for a user id and a secret,
    /// and with these RequestLoginAS performs the actual login.
    /// </summary>
    void RequestLoginOfficial(string strAccount, string strSecret) =>
        SendAndWait(
            new OfficialLoginRequest { Account = strAccount, Secret = strSecret },
            ResponseLoginOfficial,
            error => OnAccountFailed("登录", error)
        );

    void ResponseLoginOfficial(OfficialLoginResponse response)
    {
        s_UILog.I($"[PopupLoginAccount] 官方账号登录成功 userId={response.UserId} registered={response.Registered}");
        RequestLoginAS(response.UserId, response.UserSecret);
    }

    void RequestBindOfficial(string strAccount, string strSecret) =>
        SendAndWait(
            new BindOfficialUserRequest { Account = strAccount, Secret = strSecret },
            ResponseBindOfficial,
            error => OnAccountFailed("绑定", error)
        );

    void ResponseBindOfficial(BindOfficialUserResponse response)
    {
        s_UILog.I($"[PopupLoginAccount] 官方账号绑定成功 account={response.Account} userId={response.UserId}");
        // The type is changed before the popup is shown again, so that IsBindAccountMode no longer
        // reports a guest.
        m_user?.SetUserType((int)EnUserType.Official);
        if (CsUIManager.Instance.Get<CsPopupLogin>() is var popup && popup != null)
            popup.Show(); // still open, and no longer for guests
        Tell(Text("账号绑定成功"));
    }

    void OnAccountFailed(string strWhat, RestError error)
    {
        s_UILog.E($"[PopupLoginAccount] 官方账号{strWhat}失败：{error}");
        Tell(MeaningOf(error));
    }

    /// <summary>Shows a message without any consequences.</summary>
    void Tell(string strMessage)
    {
        // Messages often follow a response, which can arrive when the scene or its dialog is gone,
        // so both are checked.
        if (this != null && m_csPanelModal != null)
            m_csPanelModal.Choice(strMessage, "OK");
    }

    /// <summary>Shows a message that the player can do without. Another one may be open, whose button is the only way on.</summary>
    void Mention(string strMessage)
    {
        if (!CsPanelModal.IsAsking)
            Tell(strMessage);
    }

    void RequestLoginAS(string strUserId, string strUserSecret)
    {
        // Recorded before the answer is known, because ClearUserCredentials needs the id of a
        // login that failed.
        m_strLoginUserId = strUserId;
        var request = new LoginRequest { UserId = strUserId, UserSecret = strUserSecret, LanguageId = (int)CsUIData.Instance.Language };
        SendAndWait(request, response => ResponseLoginAS(request, response), OnLoginFailed);
    }

    /// <summary>
    /// A suspended account would be refused again after every restart of the scene, so the player can log in with another one instead.
    /// </summary>
    void OnLoginFailed(RestError error)
    {
        // A status of 403, for instance, shows the server's message and then the title page. An
        // unknown user, a status of 500 or an error outside this range goes to OnBootFlowFailed.
        // The title page opens as logged in if an earlier login has left a user.
        if (error.Status is >= 400 and < 500 && !IsUserNotFound(error))
            ShowMessage(error.Message, () => OpenPopupMainLobby(m_user != null));
        else
            OnBootFlowFailed("Login", error);
    }

    void ResponseLoginAS(LoginRequest request, LoginResponse response)
    {
        m_user = RestVoMapper.ToVo(response);
        // The id and the secret are taken from the request, as these are the values that have just
        // proved valid.
        m_user.UserId = request.UserId;
        SetUserCredential(request.UserId, request.UserSecret);
        // A guest is stored under both pairs of keys. A later login with another account
        // overwrites the first pair only, so the guest can still return.
        if (m_user.UserType == (int)EnUserType.Guest)
            SetGuestUserCredential(request.UserId, request.UserSecret);
        // The token must be set before RequestUserHeroes sends the next request, which is made on
        // behalf of this user.
        RestService.Instance.accessToken = m_user.AccessToken;
        Configuration.SendFirebaseLogEvent("login_finish");
        RequestUserHeroes();
    }

    void RequestUserHeroes()
    {
        Log.Info("RequestUserHeroes");
        Send(new UserHerosRequest(), ResponseUserHeroes, "UserHeros");
    }

    void ResponseUserHeroes(UserHerosResponse response)
    {
        m_listCsCsUserHero = RestVoMapper.ToVo(response);
        // Each hero gets the server object that belongs to his server id, so that later screens
        // needn't look it up.
        foreach (var hero in m_listCsCsUserHero)
            hero.GameServer = GetGameServer(hero.VirtualGameServerId);
        OnClickClosePopupLogin();
        // The way into the intro decides what follows. A normal start and a login after logging
        // out lead to the title page, the first with a welcome. A return to the selection of
        // heroes skips the title page and fades straight to CharacterCheck.
        switch (CsUIData.Instance.IntroShortCutType)
        {
            case EnIntroShortCutType.Logo:
                CsGameEventUIToUI.Instance.OnEventToastMessage(
                    EnToastType.Normal,
                    Text(m_bIsFirstLogin ? "A01_TXT_02001" : "A01_TXT_02002")
                );
                OpenPopupMainLobby(true);
                break;
            case EnIntroShortCutType.LogOut:
                OpenPopupMainLobby(true);
                break;
            case EnIntroShortCutType.CharacterSelect:
                StartFadeOut(CharacterCheck);
                break;
        }
    }
}
