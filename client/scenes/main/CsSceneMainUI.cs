using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// The central scene while the hero is in the world. It processes the server connection every frame, loads the places one after another,
/// and opens popups and questions requested through events.
/// </summary>
public partial class CsSceneMainUI : CsUpdateableBehaviour
{
    /// <summary>Whether the main screen can be used, and what the places' scenes need to know about it.</summary>
    sealed class Shared
    {
        public bool IsVisible = true;
        public bool IsNextPlaceWanted;

        /// <summary>The connection was lost, and the hero hasn't logged in again yet.</summary>
        public bool IsHeroAway;
    }

    const float c_flTouchless = 60;

    Canvas m_canvas;
    Node m_trCanvas;
    Node m_trCanvas1;
    Node m_trCanvas2;
    Node m_trCanvas3;
    Node m_trSubMenu1;
    Node m_trLoadingImage;
    Node m_trPanelPopup;
    Node m_trPopup;
    CsUIJoyStick m_csUIJoyStick;
    CsPanelModal m_csPanelModal;
    CsPanelTimerModal m_csPanelTimerModal;
    readonly Wiring m_wiring;

    public CsSceneMainUI() => m_wiring = new(this);

    static Shared State => App.Single<Shared>();

    /// <summary>Whether the main screen is visible and accepts input.</summary>
    public static bool IsMainUIVisible { get => State.IsVisible; set => State.IsVisible = value; }

    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsGameEventToIngame ToIngame => CsGameEventToIngame.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;
    static CsConfiguration Configuration => CsConfiguration.Instance;
    static string Text(string strKey) => Configuration.GetString(strKey);

    /// <summary>Seconds without a touch after which the game enters sleep mode.</summary>
    static int SleepModeWaitingTime => CsGameConfig.Instance.OptimizationModeWaitingTime is >= 1 and var nSeconds ? nSeconds : 60;

    /// <summary>The frame rate chosen by the player. The highest setting follows the screen.</summary>
    public static int ChosenFrameRate => Configuration.GetSettingKey(EnPlayerPrefsKey.Frame) switch { 0 => 20, 2 => 200, _ => 30 };

    protected override void Created()
    {
        Quality.Level = Configuration.GetSettingKey(EnPlayerPrefsKey.Graphic) switch { 0 => 0, 2 => 2, _ => 1 };
        CsGameEventToUI.Instance.OnEventChangeResolution();
        Quality.FrameRate = ChosenFrameRate;
        CsUIData.Instance.SetAudio(false);
        m_flSleepModeTimer = Time.Real + SleepModeWaitingTime;
        FindCanvases();
        CsSafeAreaSetup.Apply(m_trCanvas);
        CsAccomplishmentManager.Instance.CheckAccomplishmentComplete();
        CsCommandEventManager.Instance.Initialize();
        m_wiring.Connect(
            typeof(CsSceneMainUI),
            CsMrvnSession.Instance,
            Hub,
            CsGameEventToUI.Instance,
            CsErrorMessageManager.Instance,
            CsCartManager.Instance,
            CsGuildManager.Instance,
            CsMainQuestDungeonManager.Instance,
            CsDungeonManager.Instance,
            CsNationWarManager.Instance,
            CsFriendManager.Instance,
            CsOpenToastManager.Instance,
            CsPresentManager.Instance,
            CsNationAllianceManager.Instance,
            CsConstellationManager.Instance,
            CsCostumeManager.Instance
        );
        FishingPartyReset();
    }

    void FindCanvases()
    {
        (m_trCanvas, m_trCanvas1, m_trCanvas2, m_trCanvas3) = (
            Scenes.GetNode("Canvas"),
            Scenes.GetNode("Canvas1"),
            Scenes.GetNode("Canvas2"),
            Scenes.GetNode("Canvas3")
        );
        m_canvas = m_trCanvas.Get<Canvas>();
        m_trSubMenu1 = m_trCanvas2.Get("MainPopupSubMenu/SubMenu1");
        m_csUIJoyStick = m_trCanvas.Get<CsUIJoyStick>("PanelJoystick");
        (m_trPopup, m_trPanelPopup) = (m_trCanvas.Get("Popup"), m_trCanvas2.Get("PanelPopup"));
        m_trLoadingImage = m_trCanvas3.Get("PanelLoading");
        (m_csPanelModal, m_csPanelTimerModal) = (
            m_trCanvas3.Get<CsPanelModal>("PanelModal"),
            m_trCanvas3.Get<CsPanelTimerModal>("PanelTimerModal")
        );
    }

    protected override void Initialize()
    {
        Run(LoadResourceRoutine());
        // The connection may have ended on the way from the intro, when this scene wasn't listening yet.
        if (CsMrvnSession.Instance.IsConnected)
            LoadInGameScene();
        else
            OnEventDisconnected();
        ShowWhatHeroGets();
    }

    protected override void OnFinalize()
    {
        Log.Info("OnFinalizeOnFinalizeOnFinalizeOnFinalizeOnFinalize   Start");
        Hub.OnEventDeleteAllHUD();
        m_wiring.Cut();
        State.IsNextPlaceWanted = State.IsHeroAway = false;
        Log.Info("2. OnFinalizeOnFinalizeOnFinalizeOnFinalizeOnFinalize   End");
    }

    /// <summary>The choice to fish with the party is valid for one week.</summary>
    void FishingPartyReset()
    {
        var (strParty, strDate) = (Configuration.PlayerPrefsKeyFishingParty, Configuration.PlayerPrefsKeyFishingPartyDate);
        if (CsGameData.Instance.MyHeroInfo is not { } hero || !Settings.Has(strDate)
            || !DateTime.TryParse(Settings.GetString(strDate), System.Globalization.CultureInfo.InvariantCulture, out var dtStored))
            return;
        if (
            IsNewWeek(dtStored.DayOfWeek, hero.CurrentDateTime.DayOfWeek)
            && dtStored.DayOfYear != hero.CurrentDateTime.DayOfYear
            && Settings.Has(strParty)
        )
            Settings.Set(strParty, 0);
    }

    /// <summary>Weeks start on Monday. The same weekday counts as a week later.</summary>
    internal static bool IsNewWeek(DayOfWeek enStored, DayOfWeek enNow) =>
        enStored == enNow || enStored != DayOfWeek.Monday && (enStored == DayOfWeek.Sunday || enNow < enStored);
}
