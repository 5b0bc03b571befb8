/*
 * Takes the intro scene from its start to the lobby through a state machine. RunBootChainAsync
 * walks the states from SceneInit to LanguageText in order, and the last of them calls
 * CheckClientStatus, which shows the maintenance notice or starts the logo, logout or character
 * selection path. CheckLogin later closes the open step and enters MainLobby. The states share one
 * pending step, m_bootStep, which is opened before a request and closed by CompleteBootStep.
 * Failures go through OnBootFlowFailed or ShowFatal, whose button loads the scene again.
 */
using Mrvn.Rest;

namespace Mrvn;

/// <summary>
/// The order matters: RunBootChainAsync counts up from SceneInit to LanguageText, so a state
/// inserted between them joins the automatic chain and must be registered in StartBootFlow.
/// ResourceDownload and MainLobby lie behind its end and have to be entered explicitly.
/// </summary>
public enum EnBootState { None, SceneInit, VersionCheck, SystemSetting, LanguageText, ResourceDownload, MainLobby }

// The boot sequence. Each state makes one request and waits until the response completes its step. A step that fails never completes; the
// player starts over from the error message.
public partial class CsSceneIntro
{
    CsStateMachine<EnBootState>? m_csBootFsm;
    /// <summary>
    /// The step a state is waiting for, or null when none is open. There is room for one only, so
    /// states must not wait side by side.
    /// </summary>
    CsTaskSource? m_bootStep;
    bool m_bRuntimeAssetsLoaded;

    /// <summary>
    /// Counts characters before the ellipsis, so a shortened message has 201.
    /// </summary>
    const int c_nLongestMessage = 200;

    abstract class CsBootState(CsSceneIntro intro) : CsState<EnBootState>
    {
        protected readonly CsSceneIntro m_Intro = intro;
    }

    /// <summary>
    /// Has nothing to wait for and returns a completed task, so the chain can go straight on to the
    /// version check.
    /// </summary>
    sealed class CsBootStateSceneInit(CsSceneIntro intro) : CsBootState(intro)
    {
        public override Task OnEnterAsync(EnBootState fromKey)
        {
            CsBoot.OnAwake();
            s_BootFlowLog.I($"[BootFlow] 场景初始化完成（{m_Intro.Node.Scene?.Name}），开始版本检查（资源系统等 SystemSetting 回包后再拉起）");
            return Task.CompletedTask;
        }
    }

    sealed class CsBootStateVersionCheck(CsSceneIntro intro) : CsBootState(intro)
    {
        public override async Task OnEnterAsync(EnBootState fromKey)
        {
            // The step is opened before the request is sent. In the other order, a response that
            // came at once would find no step to complete, and the await would never end.
            var step = m_Intro.BeginBootStep();
            m_Intro.RequestAuthServerInfo();
            await step;
        }
    }

    sealed class CsBootStateSystemSetting(CsSceneIntro intro) : CsBootState(intro)
    {
        public override async Task OnEnterAsync(EnBootState fromKey)
        {
            var step = m_Intro.BeginBootStep();
            m_Intro.RequestSystemSetttings();
            await step;
            // Has to follow the await, because the address of the asset bundles comes from the
            // settings just received.
            StartResourceSystem();
        }
    }

    sealed class CsBootStateLanguageText(CsSceneIntro intro) : CsBootState(intro)
    {
        public override async Task OnEnterAsync(EnBootState fromKey)
        {
            var step = m_Intro.BeginBootStep();
            m_Intro.RequestLanguageTexts();
            await step;
            // The resource system was started by the previous state and loads alongside the text
            // request. Both must be ready before CheckClientStatus builds the UI.
            await CsBoot.WaitReadyAsync();
            if (m_Intro != null)
                m_Intro.CheckClientStatus();
        }
    }

    sealed class CsBootStateResourceDownload(CsSceneIntro intro) : CsBootState(intro)
    {
        public override async Task OnEnterAsync(EnBootState fromKey)
        {
            // The step may be completed while the version check is still running; the second await
            // then returns at once.
            var step = m_Intro.BeginBootStep();
            await m_Intro.CheckAssetBundleVersionAsync();
            await step;
        }
    }

    sealed class CsBootStateMainLobby(CsSceneIntro intro) : CsBootState(intro)
    {
        public override async Task OnEnterAsync(EnBootState fromKey)
        {
            var step = m_Intro.BeginBootStep();
            m_Intro.RequestLogin();
            await step;
        }
    }

    /// <summary>
    /// Registers the states before the chain starts, then returns without waiting for it. Errors
    /// are therefore shown by the chain itself, not passed to the caller.
    /// </summary>
    void StartBootFlow()
    {
        m_csBootFsm = new CsStateMachine<EnBootState>("CsSceneIntro.Boot")
            .Register(EnBootState.SceneInit, new CsBootStateSceneInit(this))
            .Register(EnBootState.VersionCheck, new CsBootStateVersionCheck(this))
            .Register(EnBootState.SystemSetting, new CsBootStateSystemSetting(this))
            .Register(EnBootState.LanguageText, new CsBootStateLanguageText(this))
            .Register(EnBootState.ResourceDownload, new CsBootStateResourceDownload(this))
            .Register(EnBootState.MainLobby, new CsBootStateMainLobby(this));
        RunBootChainAsync().Forget();
    }

    async Task RunBootChainAsync()
    {
        var fsm = m_csBootFsm!;
        for (var enState = EnBootState.SceneInit; enState <= EnBootState.LanguageText; enState++)
            if (!await fsm.ChangeAsync(enState))
            {
                // The texts may not have been loaded yet, so this one is built in.
                if (this != null)
                    ShowFatal($"{enState} : The game could not start.");
                return;
            }
    }

    /// <summary>
    /// Replaces the previous step. A state that still awaited the old task would never continue, so
    /// that one must be completed first.
    /// </summary>
    Task BeginBootStep()
    {
        m_bootStep = new();
        return m_bootStep.Task;
    }

    /// <summary>
    /// The field is cleared before the result is set, because completing the task may run the
    /// waiting state at once, and the next state may open its own step. Clearing afterwards would
    /// discard that new step. Without an open step the call does nothing.
    /// </summary>
    void CompleteBootStep()
    {
        var step = m_bootStep;
        m_bootStep = null;
        step?.TrySetResult();
    }

    /// <summary>
    /// Ignores the request only if the machine already rests in that state. While a transition is
    /// running, the request is passed on even for the same key.
    /// </summary>
    void EnterBootState(EnBootState enState)
    {
        if (m_csBootFsm is not { } fsm)
            s_BootFlowLog.E($"[BootFlow] 状态机未建立，忽略进入 {enState}");
        else if (fsm.IsTransitioning || fsm.CurrentKey != enState)
            fsm.ChangeAsync(enState).Forget();
    }

    static void StartResourceSystem()
    {
        // Both values must be in place before EnsureStarted. If the settings name no address,
        // neither is touched, and the log line below reports the fallback.
        if (CsConfiguration.Instance.SystemSetting?.AssetBundleUrl is { Length: > 0 } strUrl)
            (CsBoot.RemoteUrl, CsBoot.PlayModeOverride) = (strUrl, EPlayMode.HostPlayMode);
        CsBoot.EnsureStarted();
        s_BootFlowLog.I("[BootFlow] 资源系统启动，资源服地址：" + (CsBoot.RemoteUrl is { Length: > 0 } strRemote ? strRemote : "PkgConfig.Url（后端未配置）"));
    }

    /// <summary>Texts and settings are loaded. Continue depending on why the player is in this scene.</summary>
    void CheckClientStatus()
    {
        InitializeUI();
        // The settings can't be null here, since this runs after the SystemSetting state. During
        // maintenance no short cut is started, so the boot ends at the notice.
        if (CsConfiguration.Instance.SystemSetting!.IsMaintenance)
        {
            ShowMaintenance();
            return;
        }
        m_bIsEndLoading = m_bIsEndDataLoading = false;
        switch (CsUIData.Instance.IntroShortCutType)
        {
            case EnIntroShortCutType.Logo:
                CsConfiguration.Instance.SendFirebaseLogEvent("intro_start");
                StartTrackedTask(SetTimeLogoShowAsync);
                break;
            case EnIntroShortCutType.LogOut:
                BeginShortCut(ShortCutLogOutAsync);
                break;
            case EnIntroShortCutType.CharacterSelect:
                BeginShortCut(ShortCutCharacterSelectAsync);
                break;
        }
    }

    void ShowMaintenance()
    {
        if (m_csPanelModal != null)
            m_csPanelModal.Choice(
                Text("MAINTAIN_TXT_1"),
                () => OpenPageAndExit(CsUIData.Instance.MaintenanceInfoUrl),
                Text("MAINTAIN_BTN_1")
            );
    }

    /// <summary>
    /// Completes the open step first, so that the state waiting for it can finish before MainLobby
    /// opens a step of its own.
    /// </summary>
    internal void CheckLogin()
    {
        CompleteBootStep();
        Log.Info("CheckLogin()");
        CheckLoginAsync().Forget();
    }

    async Task CheckLoginAsync()
    {
        await WaitPanelsReadyAsync();
        if (this != null)
            EnterBootState(EnBootState.MainLobby);
    }

    /// <summary>Loads the intro's sounds and music as soon as the asset package is available.</summary>
    internal void LoadRuntimeAssets()
    {
        if (m_bRuntimeAssetsLoaded)
            return;
        if (!CsRes.PkgUsable)
        {
            s_BootFlowLog.W("[BootFlow] 资源系统不可用，跳过 UI 音效 / Intro BGM / 机型安全区表");
            return;
        }
        // Set only after the package has proved usable. A call that came too early leaves it
        // false, and a later call can still load everything.
        m_bRuntimeAssetsLoaded = true;
        var data = CsUIData.Instance;
        data.LoadUISound();
        m_audioClipIntroLoading ??= data.LoadAsset<Sound>("Sound/UI/BGM_Intro_Loading");
        m_audioClipIntroMain ??= data.LoadAsset<Sound>("Sound/UI/BGM_Intro_Main");
        m_audioClipIntroCharacter ??= data.LoadAsset<Sound>("Sound/UI/BGM_Intro_Character");
        // The profile is reloaded before the refresh, so that the refresh works with the new
        // table.
        CsSafeAreaProfile.Reload();
        CsSafeAreaManager.ForceRefresh();
        s_BootFlowLog.I("[BootFlow] 运行时资源加载完成：" + CsBoot.Describe());
    }

    /// <summary>
    /// A network trouble with a known explanation wins over the general message, and an unknown
    /// account replaces both. Its credentials are cleared before the restart, which would otherwise
    /// log in with the same rejected account. The open step stays incomplete, so the chain doesn't
    /// run on behind the message.
    /// </summary>
    void OnBootFlowFailed(string sFlow, RestError error)
    {
        s_NetLog.E($"[Boot] {sFlow} 失败：{error}");
        var strMessage = TroubleOf(error) ?? $"{sFlow} : {MeaningOf(error)}";
        if (IsUserNotFound(error))
        {
            s_NetLog.W("[Boot] 账号在本服不存在，清除本地登录凭证后退回登录流程");
            ClearUserCredentials();
            strMessage = Text("登录状态已失效，请重新登录。");
        }
        ShowFatal(strMessage);
    }

    /// <summary>The server in this program can't be used, or another one doesn't have the right key.</summary>
    static string? TroubleOf(RestError error) =>
        error.Kind != RestErrorKind.Network ? null : Configuration.ServerTrouble ?? (error.IsFromStranger ? Text("INTRO_STRANGER") : null);

    /// <summary>
    /// The error's message, with our own words in the player's language. It may contain a whole web page, which would push the button out of
    /// the window.
    /// </summary>
    static string MeaningOf(RestError error)
    {
        // The prefixes are part of the error's text, so they are exchanged for translated ones
        // here, each with a plain colon and a space. Messages without them pass unchanged.
        var strMessage = error.Message
            .Replace("请求超时：", Text("请求超时") + ": ")
            .Replace("响应解析失败：", Text("响应解析失败") + ": ");
        return strMessage.Length > c_nLongestMessage ? strMessage[..c_nLongestMessage] + "…" : strMessage;
    }

    static bool IsUserNotFound(RestError? error) => error?.Code == "user_not_found";

    /// <summary>Shows an error after which only restarting the scene helps.</summary>
    internal void ShowFatal(string strMessage)
    {
        if (m_csPanelModal != null)
            m_csPanelModal.Choice(strMessage, ReloadScene, "OK");
    }

    /// <summary>Restarts with a new controller and the same entry point.</summary>
    internal void ReloadScene()
    {
        CsBoot.TryAgain();
        StartTrackedTask(ReloadSceneAsync);
    }

    static Task ReloadSceneAsync(CancellationToken token) => CsTaskHelper.Await(CsRes.LoadSceneAsync("Init"), token: token);

    static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);

    /// <summary>
    /// Opens a page named by a server if it is a web page. Returns false if there is no browser, or only one that would warn of a friend's
    /// server, because it doesn't know its key.
    /// </summary>
    static bool OpenPage(string? strUrl)
    {
        // An address that isn't a web page counts as handled: false is kept for a page that exists
        // but couldn't be shown.
        if (!IsWebPage(strUrl))
            return true;
        // The check above guarantees an absolute address, so the constructor can't throw. IdnHost
        // gives the ASCII form of an international name, and the keys are looked up by that form.
        if (App.Single<ServerKey>().For(new Uri(strUrl!).IdnHost) != null)
            return false;
        try { App.Current.Input.OpenPage?.Invoke(strUrl!); }
        catch (Exception e)
        {
            s_NetLog.W("[Boot] " + e.Message);
            return false;
        }
        return true;
    }

    /// <summary>
    /// Uri turns the scheme into lower case, so HTTPS in capitals is accepted too. Null, relative
    /// addresses and other schemes give false.
    /// </summary>
    static bool IsWebPage(string? strUrl) => Uri.TryCreate(strUrl, UriKind.Absolute, out var uri) && uri.Scheme is ("http" or "https");

    /// <summary>
    /// The result of OpenPage is ignored on purpose of leaving: the client asks to end whether or
    /// not the page appeared.
    /// </summary>
    static void OpenPageAndExit(string? strUrl)
    {
        OpenPage(strUrl);
        ExitClient();
    }

    static void ExitClient() => App.Current.AskToEnd();
}
