namespace Mrvn;

/// <summary>A page of its own that a menu opens: support, daily tasks, settings and the war.</summary>
public interface IMenuContainer
{
    void DisplayMenu(CsMainMenu csMainMenu, EnSubMenu enSubMenu);
}

// Pages and popups. Each is made from its template when it is asked for.
public partial class CsSceneMainUI
{
    Template? m_goPopupMain;
    Template? m_goPopupSupport;
    Template? m_goPopupTodayTask;
    Template? m_goPopupSetting;
    Template? m_goPopupNationWar;
    Template? m_goPopupOpenGift;
    Template? m_goPopupRookieGift;
    Template? m_goPopupOpen7Day;
    Template? m_goPopupRetrieval;
    Template? m_goPopupChargingEvent;
    Template? m_goPopupSmallAmountCharging;
    Template? m_goPopupFieldBoss;
    Template? m_goPopupHelp;
    Template? m_goPopupCharging;

    /// <summary>A popup is being opened: other wishes are dropped.</summary>
    bool m_bIsProcess;

    /// <summary>What the camera showed before a page covered the world.</summary>
    int m_nCurMask;

    Node? m_trPopupMain;
    Node? m_trPopupSupport;
    Node? m_trPopupTodayTask;
    Node? m_trPopupSetting;
    Node? m_trPopupNationWar;
    Node? m_trPopupGuildApply;

    static Wait Read(string strPath, out CsResRequest<Template> request) => Wait.For(request = CsUIData.Instance.LoadAssetAsync<Template>(strPath));

    /// <summary>Reads what is opened often, one after the other.</summary>
    IEnumerator<Wait> LoadResourceRoutine()
    {
        (string Path, Action<Template?> Keep)[] aTemplate =
        [
            ("GUI/PopupMain/PopupMain", template => m_goPopupMain = template),
            ("GUI/PopupSupport/PopupSupport", template => m_goPopupSupport = template),
            ("GUI/PopupTodayTask/PopupTodayTask", template => m_goPopupTodayTask = template),
            ("GUI/PopupSetting/PopupSetting", template => m_goPopupSetting = template),
            ("GUI/PopupNationWar/PopupNationWar", template => m_goPopupNationWar = template),
            ("GUI/PopupOpenGift/PopupOpenGift", template => m_goPopupOpenGift = template),
            ("GUI/PopupRookieGift/PopupRookieGift", template => m_goPopupRookieGift = template),
            ("GUI/PopupOpen7Day/PopupOpen7Day", template => m_goPopupOpen7Day = template),
            ("GUI/PopupRetrieval/PopupRetrieval", template => m_goPopupRetrieval = template),
            ("GUI/PopupCharging/PopupChargingEvent", template => m_goPopupChargingEvent = template),
            ("GUI/PopupCharging/PopupSmallAmountCharging", template => m_goPopupSmallAmountCharging = template),
            ("GUI/PopupFieldBoss/PopupFieldBoss", template => m_goPopupFieldBoss = template),
            ("GUI/PopupHelp/PopupHelp", template => m_goPopupHelp = template),
            ("GUI/PopupCharging/PopupCharging", template => m_goPopupCharging = template),
        ];
        foreach (var (strPath, keep) in aTemplate)
        {
            if (!CsRes.Has(strPath))
                continue;
            yield return Read(strPath, out var request);
            keep(request.asset);
        }
    }

    // Menus

    void OnEventPopupOpen(EnMainMenu enMainMenu, EnSubMenu enSubMenu, CsHeroInfo? csHeroInfo) => OpenPopup(enMainMenu, enSubMenu, csHeroInfo);
    void OnEventPopupClose() => ToggleMainCamera(true);

    void OpenPopup(EnMainMenu enMainMenu, EnSubMenu enSubMenu, CsHeroInfo? csHeroInfo)
    {
        if (m_bIsProcess)
            return;
        if (enMainMenu == EnMainMenu.Guild && CsGuildManager.Instance.GuildId == default)
            Run(OpenPopupGuildApplyRoutine());
        else if (CsGameData.Instance.GetMainMenu((int)enMainMenu) is { } menu)
            OpenMenu(enMainMenu, menu, enSubMenu, csHeroInfo);
        else
            Log.Error(string.Format("[UI] 主菜单配置缺失：EnMainMenu={0}({1}) EnSubMenu={2}({3})，请检查 r_MainMenu / r_SubMenu 并重新生成元数据。",
                enMainMenu, (int)enMainMenu, enSubMenu, (int)enSubMenu));
    }

    void OpenMenu(EnMainMenu enMainMenu, CsMainMenu menu, EnSubMenu enSubMenu, CsHeroInfo? csHeroInfo)
    {
        switch (enMainMenu)
        {
            case EnMainMenu.Support: OpenContainer(ref m_trPopupSupport, m_goPopupSupport, m_trCanvas2, menu, enSubMenu); break;
            case EnMainMenu.TodayTask: OpenContainer(ref m_trPopupTodayTask, m_goPopupTodayTask, m_trCanvas1, menu, enSubMenu); break;
            case EnMainMenu.Setting: OpenContainer(ref m_trPopupSetting, m_goPopupSetting, m_trCanvas2, menu, enSubMenu); break;
            case EnMainMenu.NationWar: OpenContainer(ref m_trPopupNationWar, m_goPopupNationWar, m_trCanvas2, menu, enSubMenu); break;
            default: OpenPopupMain(menu, enSubMenu, enMainMenu == EnMainMenu.ViewOtherUsers ? csHeroInfo : null); break;
        }
    }

    static void OpenContainer(ref Node? open, Template? template, Node trParent, CsMainMenu menu, EnSubMenu enSubMenu)
    {
        if (open != null || template == null)
            return;
        open = template.Create(trParent, menu.PopupName);
        open.Order = 0;
        if (open.Find<IMenuContainer>() is { } container)
            container.DisplayMenu(menu, enSubMenu);
    }

    /// <summary>The one frame with tabs. Another menu takes the place of the last.</summary>
    void OpenPopupMain(CsMainMenu menu, EnSubMenu enSubMenu, CsHeroInfo? csHeroInfo)
    {
        var bOpen = m_trPopupMain != null;
        if (!bOpen)
            m_trPopupMain = (m_goPopupMain ??= CsUIData.Instance.LoadAsset<Template>("GUI/PopupMain/PopupMain"))?.Create(m_trCanvas1);
        if (m_trPopupMain == null)
            return;
        m_trPopupMain.Name = menu.PopupName;
        var frame = m_trPopupMain.Get<CsPopupMain>();
        if (bOpen)
            frame.SubMenuClear();
        if (csHeroInfo == null)
            frame.DisplayMenu(menu, enSubMenu);
        else
            frame.DisplayMenu(menu, enSubMenu, csHeroInfo);
        ToggleMainCamera(false);
    }

    /// <summary>Behind a page the world need not be drawn.</summary>
    void ToggleMainCamera(bool bVisible)
    {
        if (Camera.Main == null)
            return;
        if (!bVisible && Camera.Main.Mask != 0)
            (m_nCurMask, Camera.Main.Mask) = (Camera.Main.Mask, 0);
        else if (bVisible && m_nCurMask != 0)
            Camera.Main.Mask = m_nCurMask;
    }

    // The whole main screen

    void OnEventVisibleMainUI(bool bVisible) => ToggleMainUI(bVisible);
    void OnEventHideMainUI(bool bHide) => ToggleMainUI(!bHide);

    void ToggleMainUI(bool bOn)
    {
        m_canvas.TakesInput = bOn;
        m_canvas.Rect.Alpha = bOn ? 1 : 0;
        if (!bOn)
            Hub.OnEventCloseAllPopup();
    }

    // Single popups

    void OnEventSinglePopupOpen(EnMenuId enMenuId) => OpenPopup(enMenuId switch
    {
        EnMenuId.Retrieval => (m_goPopupRetrieval, "PopupRetrieval"),
        EnMenuId.OpenGift => (m_goPopupOpenGift, "PopupOpenGift"),
        EnMenuId.RookieGift => (m_goPopupRookieGift, "PopupRookieGift"),
        EnMenuId.Open7Day => (m_goPopupOpen7Day, "PopupOpen7Day"),
        EnMenuId.ChargingEvent => (m_goPopupChargingEvent, "PopupChargingEvent"),
        _ => (null, ""),
    }, m_trPopupList);

    void OnEventOpenPopupFieldBoss() => OpenPopup((m_goPopupFieldBoss, "PopupFieldBoss"), m_trPopup);
    void OnEventOpenPopupSmallAmountCharging() => OpenPopup((m_goPopupSmallAmountCharging, "PopupSmallAmountCharging"), m_trPopupList);

    void OnEventOpenPopupHelp(EnMainMenu enMainMenu)
    {
        var popup = OpenPopup((m_goPopupHelp, "PopupHelp"), m_trPopupList);
        if (popup != null && popup.Find<CsPopupHelp>() is { } help)
            help.SetHelp(enMainMenu);
    }

    /// <summary>Opens the shop as soon as it knows its goods; until then the store calls again.</summary>
    void OnEventOpenPopupCharging(bool bGetProductsFinished)
    {
        var store = CsCashManager.Instance;
        if (IsConnectedToServices && !store.StoreKitInitialized)
            store.InitializeStoreKit();
        else if (IsConnectedToServices && !bGetProductsFinished)
            store.StoreKitGetProducts();
        else
            OpenPopup((m_goPopupCharging, "PopupCharging"), m_trPopupList);
    }

    Node? OpenPopup((Template? Template, string Name) popup, Node trParent) => m_bIsProcess ? null : popup.Template?.Create(trParent, popup.Name);

    void OnEventOpenPopupOrdealQuest() => Run(OpenWhenRead("GUI/PopupOrdealQuest/PopupOrdealQuest", popup => popup.Name = "PopupOrdealQuest"));

    void OnEventOpenPopupHalidomCollection(bool bRewardReceivable) =>
        Run(OpenWhenRead("GUI/PopupHalidomCollection/PopupHalidomCollection", popup => popup.Find<CsPopupHalidomCollection>()?.InitializeUI(bRewardReceivable)));

    IEnumerator<Wait> OpenWhenRead(string strPath, Action<Node> opened)
    {
        yield return Read(strPath, out var request);
        if (request.asset != null)
            opened(request.asset.Create(m_trPopupList));
    }

    // Guilds to apply for

    IEnumerator<Wait> OpenPopupGuildApplyRoutine()
    {
        m_bIsProcess = true;
        yield return Read("GUI/MainUI/PopupGuildApply", out var request);
        m_bIsProcess = false;
        if (request.asset == null || m_trPopupGuildApply != null)
            yield break;
        m_trPanelPopup.Active = true;
        m_trPopupGuildApply = request.asset.Create(m_trPanelPopup, "PopupGuildApply");
        if (m_trPopupGuildApply.Find<CsPopupGuildApply>() is { } popup)
            popup.EventCloseGuildApply += OnEventCloseGuildApply;
    }

    void OnEventCloseGuildApply()
    {
        if (m_trPopupGuildApply != null)
            m_trPopupGuildApply.Destroy();
        m_trPopupGuildApply = null;
        m_trPanelPopup.Active = false;
    }
}
