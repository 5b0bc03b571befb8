namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>The menus, when their contents are unlocked, and the tutorials about them.</summary>
    void LoadMenus()
    {
        Table(rows.mainMenus, Store.MainMenuList);
        Child(rows.subMenus, r => Store.GetMainMenu(r.menuId)?.SubMenuList);
        Guard("mainMenus parse", () =>
        {
            for (var i = 0; i < rows.mainMenus.Length; i++)
                Store.MainMenuList[i].SortSubMenuList();
        });
        Table(rows.menus, Store.MenuList);
        Sort(Store.MenuList);
        Table(rows.menuContents, Store.MenuContentList);
        Child(rows.menuContentTutorialSteps, r => Store.GetMenuContent(r.contentId)?.MenuContentTutorialStepList);
        Table(rows.clientTutorialSteps, Store.ClientTutorialStepList);
        Table(rows.menuContentOpenPreviews, Store.MenuContentOpenPreviewList);
        // The preview of a content that doesn't exist can't be sorted.
        Store.MenuContentOpenPreviewList.RemoveAll(preview => preview.MenuContent == null);
        Sort(Store.MenuContentOpenPreviewList, preview => preview.MenuContent.RequiredMainQuestNo);
        Table(rows.quickMenus, Store.QuickMenuList);
    }
}
