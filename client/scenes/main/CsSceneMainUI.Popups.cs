namespace Mrvn;

// The menus and their pages. Each is created from its template when requested.
public partial class CsSceneMainUI
{
    /// <summary>Templates that are opened often and therefore loaded in advance.</summary>
    static readonly string[] s_astrReadBefore =
    [
        "GUI/PopupMain/PopupMain",
        "GUI/PopupSupport/PopupSupport",
        "GUI/PopupTodayTask/PopupTodayTask",
        "GUI/PopupSetting/PopupSetting",
        "GUI/PopupNationWar/PopupNationWar",
        "GUI/PopupOpenGift/PopupOpenGift",
        "GUI/PopupRookieGift/PopupRookieGift",
        "GUI/PopupOpen7Day/PopupOpen7Day",
        "GUI/PopupRetrieval/PopupRetrieval",
        "GUI/PopupCharging/PopupChargingEvent", c_strSmallAmountCharging, c_strFieldBoss, c_strCharging, c_strRevive,
    ];

    /// <summary>A menu is still loading; other requests are dropped.</summary>
    bool m_bIsProcess;

    /// <summary>The camera's layer mask before a page covered the world.</summary>
    int m_nCurMask;

    Node? m_trPopupMain;
    CsPopupMain m_csPopupMain;
    Node? m_trPopupSupport;
    Node? m_trPopupTodayTask;
    Node? m_trPopupSetting;
    Node? m_trPopupNationWar;

    /// <summary>Loads the templates one after another, so that each menu opens without delay.</summary>
    IEnumerator<Wait> LoadResourceRoutine()
    {
        foreach (var strPath in s_astrReadBefore)
            yield return Wait.For(Read(strPath));
        // On a background thread, the pages can be loaded without slowing the game down.
        if (App.Options.LoadInBackground)
            foreach (
                var strPath in CsGameData
                    .Instance.MainMenuList.SelectMany(menu => menu.SubMenuList)
                    .SelectMany(tab => tab.Templates)
                    .Distinct()
                    .ToArray()
            )
                yield return Wait.For(Read(strPath));
    }

    static IEnumerator<Wait> Read(string strPath)
    {
        if (CsRes.Has(strPath))
            yield return Wait.For(CsUIData.Instance.LoadAssetAsync<Template>(strPath));
    }

    void OnEventPopupOpen(EnMainMenu enMainMenu, EnSubMenu enSubMenu, CsHeroInfo? csHeroInfo) =>
        OpenPopup(enMainMenu, enSubMenu, csHeroInfo);
    void OnEventPopupClose() => ToggleMainCamera(true);

    /// <summary>Another hero's page only returns to the menu behind it, which must be closed as well.</summary>
    internal static void CloseMenus()
    {
        Hub.OnEventCloseAllPopup();
        Hub.OnEventCloseAllPopup();
    }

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

    // Menus with their own popup

    void OpenPopupSupport(CsMainMenu menu, EnSubMenu enSubMenu) => OpenContainer(ref m_trPopupSupport, m_trCanvas2, menu, enSubMenu);
    void OpenPopupTodayTask(CsMainMenu menu, EnSubMenu enSubMenu) => OpenContainer(ref m_trPopupTodayTask, m_trCanvas1, menu, enSubMenu);
    void OpenPopupSetting(CsMainMenu menu, EnSubMenu enSubMenu) => OpenContainer(ref m_trPopupSetting, m_trCanvas2, menu, enSubMenu);
    void OpenPopupNationWar(CsMainMenu menu, EnSubMenu enSubMenu) => OpenContainer(ref m_trPopupNationWar, m_trCanvas2, menu, enSubMenu);

    /// <summary>It would be behind the tabbed menu, so that is closed first.</summary>
    void OpenContainer(ref Node? open, Node trParent, CsMainMenu menu, EnSubMenu enSubMenu)
    {
        if (m_trPopupMain != null)
            m_csPopupMain.OnClickClosePopup();
        if (open != null || (open = Popup.Open($"GUI/{menu.PopupName}/{menu.PopupName}", layer: trParent)) == null)
            return;
        open.Order = 0;
        var frame = open.Find<MenuFrame>();
        if (frame != null)
            frame.DisplayMenu(menu, enSubMenu);
    }

    // The tabbed menu. Opening another menu replaces its content.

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

    /// <summary>Returns false for a menu without any page, because an empty frame would only hide the world.</summary>
    bool PrepareFrame(CsMainMenu menu)
    {
        if (!menu.SubMenuList.Exists(MenuButtons.IsOffered))
        {
            Popup.TellMissing(menu.PopupName);
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_ERROR_TIME"));
            return false;
        }
        if (m_trPopupMain == null)
            m_trPopupMain = Popup.Open("GUI/PopupMain/PopupMain", menu.PopupName, m_trCanvas1)!;
        m_trPopupMain.Name = menu.PopupName;
        m_csPopupMain = m_trPopupMain.Get<CsPopupMain>();
        return true;
    }

    /// <summary>The world doesn't need to be drawn behind a page.</summary>
    void ToggleMainCamera(bool bVisible)
    {
        if (Camera.Main == null)
            return;
        if (!bVisible && Camera.Main.Mask != 0)
            (m_nCurMask, Camera.Main.Mask) = (Camera.Main.Mask, 0);
        else if (bVisible && m_nCurMask != 0)
            Camera.Main.Mask = m_nCurMask;
    }

    // Showing and hiding the main screen

    void OnEventVisibleMainUI(bool bVisible) => ToggleMainUI(bVisible);

    /// <summary>
    /// A staged scene may end after its dungeon, or after the hero's death. By then the result or the revival has taken over the screen, and
    /// the player may already be buying gems for it.
    /// </summary>
    void OnEventHideMainUI(bool bHide)
    {
        if (bHide || !CsIngameData.Instance.MyHeroDead)
            ToggleMainUI(!bHide && !IsRunOver);
    }

    void ToggleMainUI(bool bOn)
    {
        m_canvas.TakesInput = bOn && !IsWaitingForStart;
        m_canvas.Rect.Alpha = bOn ? 1 : 0;
        if (!bOn)
            CloseMenus();
    }
}
