namespace Mrvn;

// A page may send the player to a shop. Closing that leads back to the page.
public partial class CsPopupMain
{
    CsSubMenu? m_csSubMenuBack;

    /// <summary>
    /// Opens another menu for a moment: when the player closes it himself, he is back on the tab that he came from, and at the same piece
    /// of gear.
    /// </summary>
    public void Visit(EnMainMenu enMainMenu, EnSubMenu enSubMenu)
    {
        var (csMainMenu, csSubMenu, guidMainGearId, nSubGearId) = (m_csMainMenu, GetCurrentSubMenu(), UI.MainGearId, UI.SubGearId);
        Hub.OnEventPopupOpen(enMainMenu, enSubMenu, null);
        m_csSubMenuBack = m_csMainMenu == csMainMenu ? null : csSubMenu;
        (UI.MainGearId, UI.SubGearId) = (guidMainGearId, nSubGearId); // the closed lists have forgotten them
    }

    protected override void OnClickBack()
    {
        if (m_csSubMenuBack is { } tab)
            Hub.OnEventPopupOpen((EnMainMenu)tab.MenuId, tab.EnSubMenu, null);
        else
            base.OnClickBack();
    }
}
