namespace Mrvn;

// The menus with their pages. Each is made from its template when it is asked for.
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
    Template? m_goPopupCharging;

    /// <summary>A menu is still being read: other wishes are dropped.</summary>
    bool m_bIsProcess;

    /// <summary>What the camera showed before a page covered the world.</summary>
    int m_nCurMask;

    Node? m_trPopupMain;
    CsPopupMain m_csPopupMain;
    Node? m_trPopupSupport;
    Node? m_trPopupTodayTask;
    Node? m_trPopupSetting;
    Node? m_trPopupNationWar;

    readonly HashSet<string> m_setMissing = [];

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
            ("GUI/PopupCharging/PopupCharging", template => m_goPopupCharging = template),
        ];
        foreach (var (strPath, keep) in aTemplate)
            yield return Wait.For(Read(strPath, keep));
        // Off the game's thread the pages themselves cost nobody anything.
        if (App.Options.LoadInBackground)
            foreach (var strPath in CsGameData.Instance.MainMenuList.SelectMany(menu => menu.SubMenuList).SelectMany(tab => tab.Templates).Distinct().ToArray())
                yield return Wait.For(Read(strPath, _ => { }));
    }

    static IEnumerator<Wait> Read(string strPath, Action<Template?> keep)
    {
        if (!CsRes.Has(strPath))
            yield break;
        var request = CsUIData.Instance.LoadAssetAsync<Template>(strPath);
        yield return Wait.For(request);
        if (CsUIData.HasPage(strPath))
            keep(request.asset);
    }

    /// <summary>Of what nobody has written yet the player sees nothing, and the log tells once.</summary>
    Node? Create(Template? template, Node trParent, string strName)
    {
        if (template == null)
            TellMissing(strName);
        return template?.Create(trParent, strName);
    }

    void TellMissing(string strName)
    {
        if (m_setMissing.Add(strName))
            Log.Warning($"[UI] there is nothing to show for {strName}");
    }

    void OnEventPopupOpen(EnMainMenu enMainMenu, EnSubMenu enSubMenu, CsHeroInfo? csHeroInfo) => OpenPopup(enMainMenu, enSubMenu, csHeroInfo);
    void OnEventPopupClose() => ToggleMainCamera(true);

    void OpenPopup(EnMainMenu enMainMenu, EnSubMenu enSubMenu, CsHeroInfo? csHeroInfo)
    {
        if (m_bIsProcess)
            return;
        if (enMainMenu == EnMainMenu.Guild && CsGuildManager.Instance.GuildId == default)
            OpenGuildsToApplyFor();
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
            case EnMainMenu.Support: OpenPopupSupport(menu, enSubMenu); break;
            case EnMainMenu.TodayTask: OpenPopupTodayTask(menu, enSubMenu); break;
            case EnMainMenu.Setting: OpenPopupSetting(menu, enSubMenu); break;
            case EnMainMenu.NationWar: OpenPopupNationWar(menu, enSubMenu); break;
            case EnMainMenu.ViewOtherUsers when csHeroInfo != null: OpenPopupViewOtherUsers(menu, enSubMenu, csHeroInfo); break;
            default: OpenPopupMain(menu, enSubMenu); break;
        }
    }

    // Menus with a page of their own

    void OpenPopupSupport(CsMainMenu menu, EnSubMenu enSubMenu) => OpenContainer(ref m_trPopupSupport, m_goPopupSupport, m_trCanvas2, menu, enSubMenu);
    void OpenPopupTodayTask(CsMainMenu menu, EnSubMenu enSubMenu) => OpenContainer(ref m_trPopupTodayTask, m_goPopupTodayTask, m_trCanvas1, menu, enSubMenu);
    void OpenPopupSetting(CsMainMenu menu, EnSubMenu enSubMenu) => OpenContainer(ref m_trPopupSetting, m_goPopupSetting, m_trCanvas2, menu, enSubMenu);
    void OpenPopupNationWar(CsMainMenu menu, EnSubMenu enSubMenu) => OpenContainer(ref m_trPopupNationWar, m_goPopupNationWar, m_trCanvas2, menu, enSubMenu);

    void OpenContainer(ref Node? open, Template? template, Node trParent, CsMainMenu menu, EnSubMenu enSubMenu)
    {
        if (open != null || (open = Create(template, trParent, menu.PopupName)) == null)
            return;
        open.Order = 0;
        var frame = open.Find<MenuFrame>();
        if (frame != null)
            frame.DisplayMenu(menu, enSubMenu);
    }

    // The one frame with tabs. Another menu takes the place of the last.

    void OpenPopupMain(CsMainMenu menu, EnSubMenu enSubMenu)
    {
        if (!PrepareFrame(menu))
            return;
        m_csPopupMain.DisplayMenu(menu, enSubMenu);
        ToggleMainCamera(false);
    }

    void OpenPopupViewOtherUsers(CsMainMenu menu, EnSubMenu enSubMenu, CsHeroInfo csHeroInfo)
    {
        if (!PrepareFrame(menu))
            return;
        m_csPopupMain.DisplayMenu(menu, enSubMenu, csHeroInfo);
        ToggleMainCamera(false);
    }

    /// <summary>False for a menu without any page: an empty frame would only hide the world.</summary>
    bool PrepareFrame(CsMainMenu menu)
    {
        if (!menu.SubMenuList.Exists(MenuButtons.IsOffered))
        {
            TellMissing(menu.PopupName);
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_ERROR_TIME"));
            return false;
        }
        if (m_trPopupMain == null)
            m_trPopupMain = (m_goPopupMain ??= CsUIData.Instance.LoadAsset<Template>("GUI/PopupMain/PopupMain"))!.Create(m_trCanvas1);
        m_trPopupMain.Name = menu.PopupName;
        m_csPopupMain = m_trPopupMain.Get<CsPopupMain>();
        return true;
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
}
