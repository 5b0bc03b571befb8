namespace Mrvn;

// Interacting with other heroes, and their profile page.
public partial class CsSceneMainUI
{
    void OnEventOpenUserReference(CsHeroBase csHeroBase) => OpenPopupUserReference(popup => popup.UpdateReference(csHeroBase));
    void OnEventOpenFriendRefernce(CsFriend csFriend) => OpenPopupUserReference(popup => popup.UpdateReference(csFriend));
    void OnEventOpenGuildMemberReference(CsGuildMember csGuildMember) =>
        OpenPopupUserReference(popup => popup.UpdateReference(csGuildMember));

    void OnEventOpenNationNoblesseReference(CsNationNoblesseInstance csNationNoblesseInstance) =>
        OpenPopupUserReference(popup => popup.UpdateReference(csNationNoblesseInstance));

    void OpenPopupUserReference(Action<CsPopupUserReference> fill)
    {
        var popup = Popup.Open<CsPopupUserReference>("GUI/MainUI/PopupUserReference", this);
        if (popup != null)
            fill(popup);
    }

    /// <summary>Lets the player choose a present for the given hero.</summary>
    void OnEventOpenPopupPresent(Guid guidHeroId)
    {
        var popup = Popup.Open<CsPopupPresent>("GUI/PopupFriend/PopupPresent", this);
        if (popup != null)
            popup.GiveTo(guidHeroId);
    }

    /// <summary>By now the player may be talking to somebody or on the way to another place.</summary>
    void OnEventHeroInfo(CsHeroInfo csHeroInfo)
    {
        if (IsMainUIVisible && !CsPanelToast.IsTalking)
            OpenPopup(EnMainMenu.ViewOtherUsers, EnSubMenu.OtherUsers, csHeroInfo);
    }
}
