namespace Mrvn;

/// <summary>
/// All menus of the game as buttons in five groups. Created once, then shown and hidden. Locked menus are greyed out, or hidden in the
/// first group; menus that aren't implemented don't appear at all.
/// </summary>
public class CsPopupMainMenu : Page
{
    const int c_nGroups = 5;
    const float c_flLocked = .45f;

    readonly List<(CsMenu Menu, Button Button)> m_listButton = [];
    readonly List<Node> m_listGroup = [];

    protected override object[] Sources => [Hub, MainQuests];

    protected override void InitializeUI()
    {
        var background = Get<Node>("ImageDim/ImageBackground");
        Bind(background.Get<Button>("ButtonClose"), ClosePopupMainMenu);
        EscapeKey.Closes(Node, ClosePopupMainMenu);
        var template = UI.LoadAsset<Template>("GUI/PopupMainMenu/Button")!;
        for (var nGroup = 1; nGroup <= c_nGroups; nGroup++)
            FillGroup(template, background.Get($"List/ButtonList{nGroup}"), nGroup);
        // The next update may be a second away.
        var setDue = Notice.DueMenus;
        foreach (var (csMenu, button) in m_listButton)
            button.Node.Get("ImageNotice").Active = setDue.Contains((EnMenuId)csMenu.MenuId);
    }

    void FillGroup(Template template, Node list, int nGroup)
    {
        m_listGroup.Add(list);
        foreach (var csMenu in Data.GetMenuListByMenuGroup(nGroup))
            m_listButton.Add(
                (csMenu, FillButton(list.Find(NameOf(csMenu.MenuId)) ?? template.Create(list, NameOf(csMenu.MenuId)), csMenu))
            );
    }

    static string NameOf(int nMenuId) => $"Button{nMenuId}";

    Button FillButton(Node node, CsMenu csMenu)
    {
        UI.SetImage(node.Get("Image"), "GUI/Common/" + csMenu.ImageName);
        UI.SetText(node.Get("Text"), csMenu.Name, bStringIsKey: false);
        var button = node.Get<Button>();
        Bind(button, () => OnClickMenu((EnMenuId)csMenu.MenuId));
        return button;
    }

    void OnClickMenu(EnMenuId enMenuId)
    {
        MenuButtons.Press(enMenuId);
        ClosePopupMainMenu();
    }

    [Hears("EventMyHeroLevelUp", "EventAttainmentRewardReceive", "EventCompleted")]
    protected override void Draw()
    {
        foreach (var (csMenu, button) in m_listButton)
        {
            var (enMenuId, bOpen) = ((EnMenuId)csMenu.MenuId, MenuButtons.IsOpen((EnMenuId)csMenu.MenuId));
            // The next goal is announced before its menu unlocks.
            UI.DisplayButtonInteractable(button, bOpen && UI.MenuOpen(csMenu));
            // Some icons have colours of their own and would look unlocked, so fade them.
            button.Node.Get("Image").Rect.Alpha = button.Interactable ? 1 : c_flLocked;
            button.Node.Active = csMenu.MenuGroup == 1 ? bOpen && IsForThisPlace(enMenuId) : MenuButtons.Exists(enMenuId);
        }
        foreach (var group in m_listGroup)
            group.Active = group.Children.Any(button => button.Active);
    }

    /// <summary>Dungeons and daily tasks are only available on a continent.</summary>
    static bool IsForThisPlace(EnMenuId enMenuId) =>
        enMenuId is not (EnMenuId.Dungeon or EnMenuId.TodayTask) || Data.GetContinentByLocationId(MyHero.LocationId) != null;

    void OnEventMainButtonUpdate(int nMenuGroup, int nMenuId, bool bVisible)
    {
        foreach (var (csMenu, button) in m_listButton)
            if (csMenu.MenuId == nMenuId)
                button.Node.Get("ImageNotice").Active = bVisible;
    }

    [Hears("EventCloseAllPopup")]
    void ClosePopupMainMenu() => Node.Active = false;
}
