namespace Mrvn;

// Another hero's gear is a menu of its own. Closing it leads back to the menu from which the hero was looked up,
// however many heroes are looked at in between.
public partial class CsPopupMain
{
    EnMainMenu m_enPreMainMenu;
    EnSubMenu m_enPreSubMenu;

    bool IsMenuRemembered => m_enPreMainMenu != 0 && m_enPreSubMenu != 0;

    public void DisplayMenu(CsMainMenu csMainMenu, EnSubMenu enSubMenuID, CsHeroInfo csHeroInfo)
    {
        if (m_csMainMenu != null && m_csMainMenu != csMainMenu && m_enPreMainMenu == 0 && m_enPreSubMenu == 0)
            (m_enPreMainMenu, m_enPreSubMenu) = (MainMenu, GetCurrentSubMenu().EnSubMenu);
        DisplayMenu(csMainMenu, enSubMenuID);
        WhenOpen<CsPopupViewOtherUsers>(page => page.DisplaySetting(csHeroInfo));
    }

    // The main scene answers at once, by showing the remembered menu in this frame.
    void ReturnToRememberedMenu()
    {
        Hub.OnEventPopupOpen(m_enPreMainMenu, m_enPreSubMenu, null);
        if (m_enPreMainMenu == EnMainMenu.Dungeon && m_enPreSubMenu == EnSubMenu.IndividualDungeon)
            WhenOpen<CsDungeonCartegory>(page => page.ShortCutDungeonInfo((int)EnIndividualDungeonType.FieldOfHonor));
        (m_enPreMainMenu, m_enPreSubMenu) = (0, 0);
    }
}
