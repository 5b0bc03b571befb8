namespace Mrvn;

/// <summary>The bar beside the friend lists: a switch for friend requests, the player search, and deleting friends.</summary>
public class CsPopupFriendBotFrame : CsPopupSub
{
    /// <summary>False while friends are being selected for deletion.</summary>
    bool m_bAdd = true;

    protected override void InitializeUI()
    {
        KeptToggle.Bind(
            Get<Toggle>("ImageBackground/ToggleAuto"),
            "Text",
            "A108_TXT_00001",
            CsConfiguration.Instance.PlayerPrefsKeyFriendApplicationAutoAccept
        );
        Bind("ImageBackground/AddFrame/ButtonDelete", "A108_BTN_00016", () => SetMode(bAdd: false));
        Bind("ImageBackground/AddFrame/ButtonAdd", "A108_BTN_00017", () =>
            Popup.Open<CsPopupSearchFriend>("GUI/PopupFriend/PopupSearchFriend", this)
        );
        Bind("ImageBackground/DeleteFrame/ButtonSelectDelete", "A108_BTN_00018", Hub.OnEventSelectFriendDelete);
        Bind("ImageBackground/DeleteFrame/ButtonCancel", "A108_BTN_00019", () => SetMode(bAdd: true));
    }

    /// <summary>Friends can only be deleted on the friend tabs. Changing the tab ends it.</summary>
    protected override void Draw()
    {
        var bFriends = Tab is EnSubMenu.Friend or EnSubMenu.FriendBlessing;
        Get<Node>("ImageBackground/AddFrame").Active = m_bAdd || !bFriends;
        Get<Node>("ImageBackground/AddFrame/ButtonDelete").Active = bFriends;
        Get<Node>("ImageBackground/DeleteFrame").Active = !m_bAdd && bFriends;
    }

    protected override void TabShown()
    {
        if (!m_bAdd)
            SetMode(bAdd: true);
    }

    void SetMode(bool bAdd)
    {
        m_bAdd = bAdd;
        Hub.OnEventFriendAdd(bAdd);
        Redraw();
    }
}
