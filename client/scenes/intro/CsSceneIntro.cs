using Mrvn.Net;
using Mrvn.Rest;

namespace Mrvn;

/// <summary>The intro's pieces of music.</summary>
public enum EnSoundTypeIntro { Intro, Main, Chracter }

/// <summary>
/// The controller of the first scene, which covers everything from the logo to the moment a hero enters the world. Each file covers one
/// topic; what several of them share is declared here.
/// </summary>
public partial class CsSceneIntro : CsScene
{
    const string LobbySceneName = "LoginLobby";

    static CsLogScope s_BootFlowLog => CsLog.WithTag("Boot");
    static CsLogScope s_UILog => CsLog.WithTag("UI");
    static CsLogScope s_NetLog => CsLog.WithTag("Net");

    // The scene's canvas
    internal Node? m_trCanvas;
    internal Node? m_trPopup;
    internal Node? m_trFade;
    internal Node? m_trLoading;
    internal CsPanelModal? m_csPanelModal;

    // The scenes behind the canvas
    internal Node? m_trIntroRobby;
    internal Node? m_trLightList;

    internal SoundSource? m_audioSource;
    internal Sound? m_audioClipIntroLoading;
    internal Sound? m_audioClipIntroMain;
    internal Sound? m_audioClipIntroCharacter;

    /// <summary>Whether the hero models have been created.</summary>
    internal bool m_bIsEndLoading;

    /// <summary>Whether the list of game servers has arrived, or won't arrive.</summary>
    internal bool m_bIsEndDataLoading;

    // Account and servers
    internal User? m_user;
    internal List<CsGameServerRegion>? m_listCsGameServerRegion;
    internal List<CsUserHero>? m_listCsCsUserHero;
    internal CsGameServer? m_csGameServerSelected;
    internal int m_nSelectedServerRegionId;
    internal int m_nSelectedServerGroupId;

    // Heroes on the selected server
    internal readonly List<CsLobbyHero> m_csLobbyHeroList = [];
    internal CsLobbyHero? m_csLobbyHeroSelected;
    internal CsLobbyHero? m_csLobbyHeroNew;
    internal int m_nHeroCreationDefaultNationId;

    /// <summary>A command is waiting for its response. Others are dropped in the meantime.</summary>
    internal bool m_bIsProcess;

    /// <summary>The player can't continue before a response arrives. A lost connection brings none.</summary>
    internal bool IsWaiting => m_bIsProcess && m_bConnected || m_nAwaited > 0;

    int m_nTick;
    float m_flDeltaTime;
    float m_flTime;

    protected override void Created()
    {
        s_BootFlowLog.I("[BootFlow] the intro is being made");
        CsUIData.Instance.SetDeviceResolution();
        CsBoot.OnAwake();
        Quality.Level = CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.Graphic) switch { 0 => 0, 2 => 2, _ => 1 };
        FindCanvas();
        m_audioSource = Find<SoundSource>();
        LoadUserCredential();
        LoadGuestUserCredential();
        SubscribeSession();
        CsUIData.Instance.SetAudio(true);
        s_BootFlowLog.I("[BootFlow] the intro is made");
    }

    void FindCanvas()
    {
        m_trCanvas = Scenes.FindNode("Canvas");
        if (m_trCanvas == null)
            return;
        m_trPopup = m_trCanvas.Find("Popup");
        if (m_trPopup == null)
            s_BootFlowLog.E("[BootFlow] Canvas/Popup 容器缺失，弹窗将不可用");
        m_trFade = m_trCanvas.Find("ImageFade");
        m_trLoading = m_trCanvas.Find("ImageLoading");
        if (m_trLoading != null)
            InitializeLoadingUI(m_trLoading);
    }

    protected override void Started()
    {
        s_BootFlowLog.I("[BootFlow] the intro starts");
        if (m_trCanvas == null)
        {
            s_BootFlowLog.E("[BootFlow] Canvas 未找到，启动链无法开始");
            return;
        }
        m_csPanelModal = m_trCanvas.Find<CsPanelModal>("PanelModal");
        if (m_csPanelModal == null)
            s_BootFlowLog.E("[BootFlow] PanelModal 缺失或未挂 CsPanelModal，弹窗将不可用");
        StartBootFlow();
        CsCustomizingManager.Instance.Init();
    }

    protected override void Update()
    {
        CsMrvnSession.Instance.Service();
        // An event handled just now may have ended this scene.
        if (this == null)
            return;
        m_flDeltaTime += (Time.Delta - m_flDeltaTime) * .1f;
        if (Time.Now <= m_flTime + 1)
            return;
        m_flTime = Time.Now;
        if (
            CsConfiguration.Instance.SystemSetting is { } setting
            && setting.IsStatusSampleDue(++m_nTick)
            && m_bConnected
            && CsMrvnSession.Instance.HasPeer
        )
            SendStatusLogging(CsMrvnSession.Instance.RoundTripTime, 1 / m_flDeltaTime);
    }

    protected override void Destroyed()
    {
        // Release everything, so that a remaining reference to the controller doesn't keep the scene in memory.
        m_bootStep = null;
        m_csBootFsm = null;
        m_assetBundleDownloader = null;
        CancelTasks();
        UnsubscribeSession();
        CsRes.ReclaimUnusedAssets("Intro 销毁");
    }
}
