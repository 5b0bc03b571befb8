/*
 * Connects hub events to the frame: some close it, others move it to a tab. Subscribe and
 * Unsubscribe must mirror each other line by line. The party handlers combine SetSubMenuTap, which
 * does nothing if the shown menu lacks the tab, with UpdatePartySubMenuTap, which shows or hides
 * the party's tabs.
 */
namespace Mrvn;

// What closes the frame or changes its tabs.
public partial class CsPopupMain
{
    void Subscribe()
    {
        Hub.EventCloseAllPopup += OnClickClosePopup;
        Hub.EventStartQuestAutoPlay += OnEventStartQuestAutoPlay;
        Hub.EventGearShare += OnEventGearShare;
        Hub.EventReturnScrollUseStart += OnClickClosePopup;
        Hub.EventOpenOneToOneChat += OnEventOpenOneToOneChat;
        Hub.EventMiniMapSelected += OnEventMiniMapSelected;
        Hub.EventPartyCreate += OnPartyGained;
        Hub.EventPartyApplicationAccepted += OnPartyGained;
        Hub.EventPartyInvitationAccept += OnPartyGained;
        Hub.EventPartyDisband += OnPartyLost;
        Hub.EventPartyDisbanded += OnPartyLost;
        Hub.EventPartyBanished += OnPartyLost;
        Hub.EventPartyExit += OnPartyLost;
    }

    void Unsubscribe()
    {
        Hub.EventCloseAllPopup -= OnClickClosePopup;
        Hub.EventStartQuestAutoPlay -= OnEventStartQuestAutoPlay;
        Hub.EventGearShare -= OnEventGearShare;
        Hub.EventReturnScrollUseStart -= OnClickClosePopup;
        Hub.EventOpenOneToOneChat -= OnEventOpenOneToOneChat;
        Hub.EventMiniMapSelected -= OnEventMiniMapSelected;
        Hub.EventPartyCreate -= OnPartyGained;
        Hub.EventPartyApplicationAccepted -= OnPartyGained;
        Hub.EventPartyInvitationAccept -= OnPartyGained;
        Hub.EventPartyDisband -= OnPartyLost;
        Hub.EventPartyDisbanded -= OnPartyLost;
        Hub.EventPartyBanished -= OnPartyLost;
        Hub.EventPartyExit -= OnPartyLost;
    }

    void OnEventStartQuestAutoPlay(EnQuestCategoryType enQuestCategoryType, int nIndex) => OnClickClosePopup();
    void OnEventGearShare(CsHeroObject csHeroObject) => OnClickClosePopup();

    // The chat lies behind all menus, so there is no way back to one.
    void OnEventOpenOneToOneChat(Guid guidHeroId)
    {
        (m_enPreMainMenu, m_enPreSubMenu) = (0, 0);
        // Both values must be zero before this call, because closing returns to a remembered menu.
        OnClickClosePopup();
    }

    /// <summary>
    /// The location isn't used: the event only brings the player to the tab.
    /// </summary>
    void OnEventMiniMapSelected(int nLocationId) => SetSubMenuTap(EnSubMenu.MinimapArea);

    void OnPartyGained()
    {
        // The tab must be made visible before it is chosen, and that depends on MyHero.Party being
        // set already.
        UpdatePartySubMenuTap();
        SetSubMenuTap(EnSubMenu.MyParty);
    }

    // Its tab is left before it goes.
    void OnPartyLost()
    {
        SetSubMenuTap(EnSubMenu.SurroundingHero);
        // This reads MyHero.Party, so the tab disappears only if the party is already null when
        // the event arrives.
        UpdatePartySubMenuTap();
    }
}
