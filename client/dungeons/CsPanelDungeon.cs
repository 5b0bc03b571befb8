namespace Mrvn;

/// <summary>
/// Accompanies the hero through every dungeon, above the menus: the result and the exit, boss appearances, and the last seconds before a
/// start. A kind has a file with its own events, which call <see cref="Ended"/>.
/// </summary>
public partial class CsPanelDungeon : HudPanel
{
    /// <summary>A result waits for the last monster to fall or for a staged scene, but no longer than this.</summary>
    const float c_flLongestShow = 6;

    // Set by the template.
    Template m_goPopupDungeonStartCount;

    CsPopupResult m_popupResult;
    CsDungeonResult? m_result;
    CsDungeonKind? m_kind;
    float m_flDungeonExitDelayTime;
    Routine? m_waiting;
    Routine? m_countDown;
    Node? m_trDungeonStartCount;

    protected override object[] Sources => [Hub, ToUI, Dungeons, CsMainQuestDungeonManager.Instance, Net.CsMrvnSession.Instance];

    protected override void InitializeUI()
    {
        m_popupResult = Get<CsPopupResult>("PopupResult");
        Bind("PopupBoss/ButtonSkip", "A13_TXT_00008", OnClickBossAppearSkip);
        InitializeMatching();
        InitializeHalidom();
    }

    /// <summary>The run is over. The result is shown as soon as the last monster has fallen.</summary>
    void Ended(CsDungeonResult result)
    {
        m_kind = CsDungeonKind.Now;
        (m_result, m_flDungeonExitDelayTime) = (result, Time.Real + (m_kind?.ExitDelayTime ?? 0));
        CsPanelModal.WithdrawQuestion(); // whether to leave is no longer a question
        if (result.IsAtOnce || !result.IsClear)
            OpenPopupDungeonClear();
        else
            m_waiting = Run(OpenAfterShow());
    }

    IEnumerator<Wait> OpenAfterShow()
    {
        yield return Wait.RealSeconds(c_flLongestShow);
        OpenPopupDungeonClear();
    }

    /// <summary>The last monster has fallen. Where the end is staged, the result waits for that, too.</summary>
    void OnEventDungeonClear()
    {
        if (m_kind is not { View: not EnDungeonView.Road })
            OpenPopupDungeonClear();
    }

    [Hears("EventClearDirectionFinish")]
    void OpenPopupDungeonClear()
    {
        if (m_result == null || m_popupResult.Node.Active)
            return;
        Stop(m_waiting);
        m_popupResult.Show(m_result, m_flDungeonExitDelayTime, OnClickExitDungeon);
        Hub.OnEventVisibleMainUI(false);
    }

    /// <summary>True from the end of a run until the hero is out; reviving is no longer necessary then.</summary>
    public bool IsOver => m_result != null || m_popupRuinsReclaimClear != null;
    bool IsShowingResult => m_popupResult.Node.Active || m_popupRuinsReclaimClear != null;

    void OnClickExitDungeon()
    {
        if (m_kind != null && m_kind == CsDungeonKind.Now)
            m_kind.Exit();
    }

    /// <summary>However the hero gets out, nothing of the dungeon may stay on the screen.</summary>
    [Hears("EventDungeonLeft", "EventDungeonNextFloor", "EventDisconnected")]
    void Left()
    {
        var bHidden = IsShowingResult || Get<Node>("PopupBoss").Active;
        Stop(m_waiting);
        Stop(m_countDown);
        if (m_trDungeonStartCount != null)
            m_trDungeonStartCount.Destroy();
        (m_result, m_kind) = (null, null);
        m_popupResult.Node.Active = Get<Node>("PopupBoss").Active = false;
        CloseRuinsReclaimClear();
        HideHalidomButtons();
        if (bHidden && !CsIngameData.Instance.Directing)
            Hub.OnEventVisibleMainUI(true);
    }

    /// <summary>Shows a countdown of the last seconds before a start, for kinds whose enter handler calls this.</summary>
    void CountDown(float flSeconds)
    {
        Stop(m_countDown);
        m_countDown = Run(CountDownRoutine(Time.Real + flSeconds));
    }

    IEnumerator<Wait> CountDownRoutine(float flStart)
    {
        const float c_flSeen = 4;
        yield return Wait.RealSeconds(flStart - c_flSeen - Time.Real);
        if (flStart <= Time.Real)
            yield break;
        m_trDungeonStartCount = m_goPopupDungeonStartCount.Create(Scenes.GetNode("Canvas/Popup"), "PopupDungeonStartCount");
        m_trDungeonStartCount.Get<CsPopupDungeonStartCount>().DisplayStartCount(flStart - Time.Real);
    }

    // Boss appearance

    /// <summary>The main screen returns when the hero leaves the result, or gets up.</summary>
    bool IsMainUITaken => IsShowingResult || CsIngameData.Instance.MyHeroDead;

    void OnEventBossAppear(string strBossName, bool bAppear)
    {
        GetLabel("PopupBoss/ImageDungeonBoss/TextBossName").Text = strBossName;
        Get<Node>("PopupBoss").Active = bAppear;
        if (!IsMainUITaken)
            Hub.OnEventVisibleMainUI(!bAppear);
    }

    void OnClickBossAppearSkip()
    {
        Get<Node>("PopupBoss").Active = false;
        if (!IsMainUITaken)
            Hub.OnEventVisibleMainUI(true);
        ToIngame.OnEventBossAppearSkip();
    }

    // Buttons on the main screen

    [Hears("EventVisibleMainUI")]
    void ShowButtons(bool bShow) => Get<Node>("Buttons").Active = bShow;

    void OnEventHideMainUI(bool bHide) => ShowButtons(!bHide && !IsOver && !IsMainUITaken);
}
