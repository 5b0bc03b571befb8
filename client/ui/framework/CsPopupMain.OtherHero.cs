namespace Mrvn;

// Another hero's gear opens as a separate menu. Closing it returns to the menu the player came from, however many heroes were viewed in
// between.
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

    // The main scene shows the remembered menu immediately, within this frame.
    void ReturnToRememberedMenu()
    {
        Hub.OnEventPopupOpen(m_enPreMainMenu, m_enPreSubMenu, null);
        if (m_enPreMainMenu == EnMainMenu.Dungeon && m_enPreSubMenu == EnSubMenu.IndividualDungeon)
            WhenOpen<CsDungeonCartegory>(page => page.ShortCutDungeonInfo((int)EnIndividualDungeonType.FieldOfHonor));
        (m_enPreMainMenu, m_enPreSubMenu) = (0, 0);
    }
}
