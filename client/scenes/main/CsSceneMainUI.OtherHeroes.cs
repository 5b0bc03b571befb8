namespace Mrvn;

// Other heroes: what can be done with them, and their page.
public partial class CsSceneMainUI
{
    void OnEventOpenUserReference(CsHeroBase csHeroBase) => OpenPopupUserReference(popup => popup.UpdateReference(csHeroBase));
    void OnEventOpenFriendRefernce(CsFriend csFriend) => OpenPopupUserReference(popup => popup.UpdateReference(csFriend));
    void OnEventOpenGuildMemberReference(CsGuildMember csGuildMember) => OpenPopupUserReference(popup => popup.UpdateReference(csGuildMember));

    void OnEventOpenNationNoblesseReference(CsNationNoblesseInstance csNationNoblesseInstance) =>
        OpenPopupUserReference(popup => popup.UpdateReference(csNationNoblesseInstance));

    void OpenPopupUserReference(Action<CsPopupUserReference> fill)
    {
        var popup = Popup.Open<CsPopupUserReference>("GUI/MainUI/PopupUserReference", this);
        if (popup != null)
            fill(popup);
    }

    void OnEventHeroInfo(CsHeroInfo csHeroInfo) => OpenPopup(EnMainMenu.ViewOtherUsers, EnSubMenu.OtherUsers, csHeroInfo);
}
