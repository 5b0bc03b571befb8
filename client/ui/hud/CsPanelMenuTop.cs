namespace Mrvn;

/// <summary>
/// The menus beside the map. In the open world these are the menus from the game data and the grid of all menus, in dungeons the exit and
/// the timer, on the guild island its places. Each redraw checks where the hero is, so no missed event can leave it in the wrong mode.
/// </summary>
public partial class CsPanelMenuTop : Page
{
    // Set by the template.
    Template m_goButton;
    Template m_goLeftButton;

    /// <summary>The bag, in places without the other menus.</summary>
    static readonly string[] s_aBag = ["ButtonList/ButtonInventory", "GuildButtonList/ButtonInventory"];

    readonly List<(EnMenuId Menu, Node Button)> m_listTop = [];
    Button[] m_aMenuButton = [];
    Node? m_trPopupMainMenu;

    protected override object[] Sources =>
        [
            Hub,
            ToUI,
            MainQuests,
            MainQuestDungeons,
            Dungeons,
            CsGuildManager.Instance,
            CsBlessingQuestManager.Instance,
            CsPresentManager.Instance,
        ];

    static CsMainQuestDungeonManager MainQuestDungeons => CsMainQuestDungeonManager.Instance;

    static bool IsInDungeon => UI.DungeonInNow != EnDungeon.None;

    protected override void InitializeUI()
    {
        var list = Get<Node>("MenuList");
        foreach (var csMenu in Data.GetMenuListByMenuGroup((int)EnMenuGroup.MainMenu1))
            m_listTop.Add(((EnMenuId)csMenu.MenuId, CreateButton(list, csMenu)));
        m_aMenuButton =
        [
            .. new[] { "MenuList/ButtonMenuTop0", "ButtonList/ButtonMenu", "GuildButtonList/ButtonMenu" }.Select(strButton =>
                Get<Button>(strButton)
            ),
        ];
        foreach (var button in m_aMenuButton)
            Bind(button, OnClickOpenMainMenu);
        foreach (var strButton in s_aBag)
        {
            Bind(Get<Button>(strButton), () => MenuButtons.Press(EnMenuId.Inventory));
            MenuButtons.LeadHere(Get<Node>(strButton), EnMenuId.Inventory);
        }
        InitializeLeftMenu();
        InitializeDungeon();
        InitializeGuildTerritory();
        InitializeHints();
    }

    // Buttons from the template keep their place; new ones are put first.
    Node CreateButton(Node list, CsMenu csMenu)
    {
        var strName = $"ButtonMenuTop{csMenu.MenuId}";
        if (list.Find(strName) is not { } button)
        {
            button = m_goButton.Create(list, strName);
            button.Order = 0;
        }
        UI.SetImage(button.Get("ImageIcon"), "GUI/Common/" + csMenu.ImageName);
        Tip.On(button).Text = csMenu.Name;
        MenuButtons.LeadHere(button, (EnMenuId)csMenu.MenuId);
        Bind(button.Get<Button>(), () => MenuButtons.Press((EnMenuId)csMenu.MenuId));
        return button;
    }

    [Hears(
        "EventMyHeroLevelUp",
        "EventCompleted",
        "EventAttainmentRewardReceive",
        "EventOpenGiftReceive",
        "EventRookieGiftReceive",
        "EventPrevContinentEnter",
        "EventCheckPresentButtonDisplay",
        "EventBlessingQuestStarted",
        "EventBlessingQuestBlessingSend",
        "EventBlessingQuestDeleteAll",
        "EventBlessingReceived",
        "EventBlessingRewardReceive",
        "EventBlessingDeleteAll",
        "EventPresentReceived"
    )]
    protected override void Draw()
    {
        Get<Node>("MenuList").Active = !IsInDungeon && !CsGuildManager.IsOnIsland;
        m_bHasGifts = !IsInDungeon && !CsGuildManager.IsOnIsland && m_listLeft.Exists(left => MenuButtons.IsOpen(left.Menu));
        Get<Node>("ButtonList").Active = IsInDungeon;
        Get<Node>("GuildButtonList").Active = CsGuildManager.IsOnIsland && !IsInDungeon;
        foreach (var (enMenuId, button) in m_listTop)
            button.Active = MenuButtons.IsOpen(enMenuId);
        foreach (var strButton in s_aBag)
            Get<Node>(strButton).Active = MenuButtons.IsOpen(EnMenuId.Inventory);
        DrawLeftMenu();
        DrawDungeon();
        DrawGuildTerritory();
        DrawHints();
    }

    protected override void EverySecond() => Redraw();

    // Marks

    void OnEventMainButtonUpdate(int nGroupNo, int nMenuId, bool bVisible)
    {
        foreach (var (enMenuId, button) in m_listTop.Concat(m_listLeft))
            if ((int)enMenuId == nMenuId)
                button.Get("ImageNotice").Active = bVisible;
    }

    void OnEventMenuOpenButtonNoticeUpdate(bool bVisible)
    {
        foreach (var strButton in new[] { "MenuList/ButtonMenuTop0", "ButtonList/ButtonMenu", "GuildButtonList/ButtonMenu" })
            Get<Node>(strButton + "/ImageNotice").Active = bVisible;
    }

    void OnEventLeftTopMenuOpenButtonNoticeUpdate(bool bVisible) => Get<Node>("LeftMenuList/ToggleLeftMenu/ImageNotice").Active = bVisible;

    // The grid of all menus. It hides itself and is reused.

    /// <summary>
    /// Escape closes whatever is open; if nothing is, it opens the grid of all menus. The help key shows the list of keys, from other menus
    /// too.
    /// </summary>
    protected override void Update()
    {
        base.Update();
        m_trGifts.Active = m_bHasGifts && !m_trSpeaker.Active;
        if (IsHeard(Key.Escape))
            OnClickOpenMainMenu();
        else if (Input.WasHit(CsPopupSetting.HelpKey))
            OnHelpKey();
    }

    void OnHelpKey()
    {
        if (EscapeKey.HasWork && !MenuFrame.MakeWay(EnMainMenu.Setting))
            return;
        if (IsHeard(CsPopupSetting.HelpKey))
            Hub.OnEventPopupOpen(EnMainMenu.Setting, EnSubMenu.BattleSetting, null);
    }

    bool IsHeard(Key enKey) =>
        Input.WasHit(enKey)
        && !EscapeKey.HasWork
        && !ToIngame.IsTutorialShowing // which may be about one of these buttons
        && Array.Exists(m_aMenuButton, button => Ui.CanBePressed(button.Node))
        && Input.Take(enKey);

    void OnClickOpenMainMenu()
    {
        if (m_trPopupMainMenu == null)
            m_trPopupMainMenu = Popup.Open("GUI/PopupMainMenu/MainMenu", "PopupMainMenu", Scenes.GetNode("Canvas/Popup"));
        if (m_trPopupMainMenu == null)
            return;
        m_trPopupMainMenu.Active = true;
        m_trPopupMainMenu.Find<CsUiAnimation>()?.StartAinmation(); // our own template uses a motion instead
    }
}
