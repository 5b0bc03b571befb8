/*
 * Fills a fixed set of toggles from the shown menu and loads each tab's pages on demand.
 * DisplaySubmenuTab prepares the toggles, and a change of one leads through DisplayTab to
 * LoadSubMenu, which shows a page kept from before or loads it in a coroutine. Toggles are locked
 * while a tab's pages are fetched. Menu and tab can change during a load, so its result is checked
 * against m_csMainMenu and m_csSubMenu.
 */
namespace Mrvn;

// The tabs of the shown menu, and the pages that they bring.
public partial class CsPopupMain
{
    Toggle Tab(int nIndex) => m_trToggleList.Get<Toggle>($"Toggle{nIndex}");

    void DisplaySubmenuTab()
    {
        Tabs.AllowNone = false;
        var bChosen = false;
        // The operator |= doesn't short-circuit, so the tabs after the chosen one are prepared
        // too.
        foreach (var (nIndex, csSubMenu) in m_csMainMenu!.SubMenuList.Index())
            bChosen |= PrepareTab(nIndex, csSubMenu);
        // Must follow the loop, because PrepareTab makes the party's tabs visible again.
        UpdatePartySubMenuTap();
        // Happens if the requested tab isn't in this menu, or if none is marked as default.
        if (!bChosen)
            Tab(0).On = true;
    }

    /// <summary>True if it is the tab to begin with.</summary>
    bool PrepareTab(int nIndex, CsSubMenu csSubMenu)
    {
        var toggle = Tab(nIndex);
        // The toggle may still have a handler from an earlier menu. With none attached, choosing
        // it below triggers nothing of its own, so DisplayTab is called directly and no sound is
        // played.
        toggle.Changed.Clear();
        toggle.Node.Active = true;
        UI.SetText(toggle.Get<Node>("Label"), csSubMenu.Name, bStringIsKey: false);
        var bChosen = m_enSubMenu == EnSubMenu.Default ? csSubMenu.IsDefault : m_enSubMenu == csSubMenu.EnSubMenu;
        if (bChosen)
        {
            toggle.On = true;
            DisplayTab(toggle, nIndex);
        }
        toggle.Changed.Add(_ => OnValueChangedSubmenuTab(toggle, nIndex));
        SetNoticeSubMenu(nIndex, false);
        if (csSubMenu.ContentId > 0)
            toggle.Node.Active = UI.MenuContentOpen(csSubMenu.ContentId);
        return bChosen;
    }

    void OnValueChangedSubmenuTab(Toggle toggle, int nIndex)
    {
        DisplayTab(toggle, nIndex);
        if (toggle.On)
            UI.PlayUISound(EnUISoundType.ToggleGroup);
    }

    // The old tab is told that it is off before the new one that it is on.
    void DisplayTab(Toggle toggle, int nIndex)
    {
        // Set for a tab that goes off as well. As the new tab is handled last, its value remains.
        // In the other order HidePages would also hide the new page.
        m_csSubMenu = m_csMainMenu!.SubMenuList[nIndex];
        toggle.Get<Label>("Label").Color = toggle.On ? UI.ColorButtonOn : UI.ColorButtonOff;
        if (!toggle.On)
        {
            HidePages();
            return;
        }
        ToggleInteractable(false);
        foreach (var (container, strPath) in PagesOf(m_csSubMenu))
            LoadSubMenu(strPath, container);
        CheckWarehouse();
    }

    void HidePages()
    {
        // Pages are only deactivated, so that LoadSubMenu finds them by name next time.
        foreach (var container in m_trMainPopupSubMenu.Children)
            foreach (var page in container.Children)
                page.Active = false;
    }

    void ToggleInteractable(bool bInteractable)
    {
        foreach (var toggle in m_trToggleList.Children)
            toggle.Get<Toggle>().Interactable = bInteractable;
    }

    void LoadSubMenu(string strPath, Node container)
    {
        if (container.Find(NameOf(strPath)) is { } page)
            ShowPage(page);
        else
            Run(LoadSubMenuRoutine(strPath, container, m_csMainMenu!));
    }

    void ShowPage(Node page)
    {
        page.Active = true;
        ToggleInteractable(true);
        // Must come after the unlocking, which would otherwise open a locked warehouse tab too.
        CheckWarehouse();
    }

    IEnumerator<Wait> LoadSubMenuRoutine(string strPath, Node container, CsMainMenu csMainMenu)
    {
        var request = UI.LoadAssetAsync<Template>(strPath);
        yield return Wait.For(request);
        // Another menu may have taken the frame meanwhile.
        if (csMainMenu != m_csMainMenu)
            yield break;
        if (request.asset is { } template)
            PlacePage(template, container, strPath);
        else
            Log.Warning($"CsPopupMain: there is no page at {strPath}");
        // Also reached when the template is missing, so that the player can still go to another
        // tab.
        ToggleInteractable(true);
        CheckWarehouse();
    }

    void PlacePage(Template template, Node container, string strPath)
    {
        // Another request for the same path may have created the page meanwhile. Looking again
        // avoids a second copy.
        var page = container.Find(NameOf(strPath)) ?? template.Create(container, NameOf(strPath));
        if (page.Find<CsPopupSub>() is { } view)
            view.PopupMain = this;
        // The tab may have changed during the load. If the party is lost while only MyParty's page
        // is loading, SetSubMenuTap moves on and the late page stays hidden until its tab is
        // chosen.
        page.Active = PagesOf(m_csSubMenu).Contains((container, strPath));
    }

    /// <summary>Goes to a tab if the shown menu has it.</summary>
    public void SetSubMenuTap(EnSubMenu enSubMenu)
    {
        var nIndex = m_csMainMenu!.SubMenuList.FindIndex(csSubMenu => csSubMenu.EnSubMenu == enSubMenu);
        if (nIndex < 0)
            return;
        var toggle = Tab(nIndex);
        // Without its handler the toggle doesn't react to being set, and the direct call shows its
        // pages even if it was on already.
        toggle.Changed.Clear();
        toggle.On = true;
        DisplayTab(toggle, nIndex);
        toggle.Changed.Add(_ => OnValueChangedSubmenuTab(toggle, nIndex));
    }

    // Some tabs of the party's menu are there only at times.
    void UpdatePartySubMenuTap()
    {
        if (MainMenu != EnMainMenu.Party)
            return;
        // PartyMatching is offered only inside the two named dungeons, and MyParty only while the
        // hero has a party.
        foreach (var (nIndex, csSubMenu) in m_csMainMenu!.SubMenuList.Index())
            if (csSubMenu.EnSubMenu == EnSubMenu.PartyMatching)
                Tab(nIndex).Node.Active = UI.DungeonInNow is EnDungeon.AncientRelic or EnDungeon.SoulCoveter;
            else if (csSubMenu.EnSubMenu == EnSubMenu.MyParty)
                Tab(nIndex).Node.Active = MyHero.Party != null;
    }
}
