namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>The menus, what opens in them, and the lessons about it.</summary>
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
        // A preview of a content that does not exist has no place in the order.
        Store.MenuContentOpenPreviewList.RemoveAll(preview => preview.MenuContent == null);
        Sort(Store.MenuContentOpenPreviewList, preview => preview.MenuContent.RequiredMainQuestNo);
        Table(rows.quickMenus, Store.QuickMenuList);
    }
}
