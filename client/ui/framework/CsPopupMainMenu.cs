namespace Mrvn;

/// <summary>
/// All menus of the game as buttons in five groups. It is made once, then shown and hidden. What has not been unlocked yet
/// is grey or, in the first group, not there at all.
/// </summary>
public partial class CsPopupMainMenu : CsUIView
{
    const int c_nGroups = 5;

    readonly List<(CsMenu Menu, Button Button)> m_listButton = [];
    readonly List<Node> m_listGroup = [];
    Template? m_goButton;
    CsPanelAttainment? m_csPanelAttainment;

    static CsUIData UI => CsUIData.Instance;
    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    protected override void Created()
    {
        m_csPanelAttainment = Scenes.FindNode("Canvas")?.Find<CsPanelAttainment>("PanelAttainment");
        m_goButton ??= UI.LoadAsset<Template>("GUI/PopupMainMenu/Button");
        var background = Get<Node>("ImageDim/ImageBackground");
        background.Get<Button>("ButtonClose").Clicked.Set(ClosePopupMainMenu, UI.PlayButtonSound);
        for (var nGroup = 1; nGroup <= c_nGroups; nGroup++)
            FillGroup(background.Get($"List/ButtonList{nGroup}"), nGroup);
        UpdateLocks();
        Hub.EventCloseAllPopup += ClosePopupMainMenu;
        Hub.EventMainButtonUpdate += UpdateMenuNotice;
        Hub.EventMyHeroLevelUp += UpdateLocks;
        Hub.EventAttainmentRewardReceive += UpdateAttaniment;
        CsMainQuestManager.Instance.EventCompleted += OnEventCompleted;
    }

    protected override void OnFinalize()
    {
        Hub.EventCloseAllPopup -= ClosePopupMainMenu;
        Hub.EventMainButtonUpdate -= UpdateMenuNotice;
        Hub.EventMyHeroLevelUp -= UpdateLocks;
        Hub.EventAttainmentRewardReceive -= UpdateAttaniment;
        CsMainQuestManager.Instance.EventCompleted -= OnEventCompleted;
    }

    void FillGroup(Node list, int nGroup)
    {
        m_listGroup.Add(list);
        foreach (var csMenu in CsGameData.Instance.GetMenuListByMenuGroup(nGroup))
            m_listButton.Add((csMenu, FillButton(list.Find(NameOf(csMenu.MenuId)) ?? m_goButton!.Create(list, NameOf(csMenu.MenuId)), csMenu)));
    }

    static string NameOf(int nMenuId) => $"Button{nMenuId}";

    Button FillButton(Node node, CsMenu csMenu)
    {
        UI.SetImage(node.Get("Image"), "GUI/Common/" + csMenu.ImageName);
        UI.SetText(node.Get("Text"), csMenu.Name, bStringIsKey: false);
        var button = node.Get<Button>();
        button.Clicked.Set(() => OnClickMenu((EnMenuId)csMenu.MenuId), UI.PlayButtonSound);
        return button;
    }

    // Dungeons and daily tasks are chosen on a continent only.
    protected override void Shown()
    {
        foreach (var (csMenu, button) in m_listButton)
            if ((EnMenuId)csMenu.MenuId is EnMenuId.Dungeon or EnMenuId.TodayTask && csMenu.MenuGroup == 1 && UI.MenuOpen(csMenu))
                button.Node.Active = CsGameData.Instance.GetContinentByLocationId(MyHero.LocationId) != null;
    }

    void OnEventCompleted(CsMainQuest csMainQuest, bool bLevelUp, long lAcquiredExp) => UpdateLocks();

    void UpdateLocks()
    {
        UpdateAllButtonLock();
        UpdateAttaniment();
    }

    void UpdateAllButtonLock()
    {
        foreach (var (csMenu, button) in m_listButton)
        {
            var bOpen = UI.MenuOpen(csMenu);
            UI.DisplayButtonInteractable(button, bOpen);
            if (csMenu.MenuGroup == 1)
                button.Node.Active = bOpen;
        }
    }

    // It leads to the next goal, as long as there is one.
    void UpdateAttaniment()
    {
        var button = m_listGroup[0].Find(NameOf((int)EnMenuId.Attaniment));
        if (button != null)
            button.Active = CsGameData.Instance.GetAttainmentEntry(MyHero.RewardedAttainmentEntryNo + 1) != null;
    }

    void UpdateMenuNotice(int nMenuGroup, int nMenuId, bool bVisible)
    {
        if (nMenuGroup is < 1 or > c_nGroups || m_listGroup[nMenuGroup - 1].Find(NameOf(nMenuId)) is not { } button)
            return;
        button.Get("ImageNotice").Active = bVisible;
    }

    void ClosePopupMainMenu() => Node.Active = false;
}
