namespace Mrvn;

/// <summary>
/// What each menu button opens, for the bar, the folded column and the grid of all menus. A button appears as soon as its menu has an
/// implemented page, so new pages need no extra work here.
/// </summary>
public static class MenuButtons
{
    static readonly Dictionary<EnMenuId, (EnMainMenu Main, EnSubMenu Sub)> s_dicMenu = new()
    {
        [EnMenuId.Inventory] = (EnMainMenu.Character, EnSubMenu.Inventory),
        [EnMenuId.Mail] = (EnMainMenu.Mail, EnSubMenu.Mail),
        [EnMenuId.Dungeon] = (EnMainMenu.Dungeon, EnSubMenu.StoryDungeon),
        [EnMenuId.TodayTask] = (EnMainMenu.TodayTask, EnSubMenu.Default),
        [EnMenuId.Character] = (EnMainMenu.Character, EnSubMenu.CharacterInfo),
        [EnMenuId.Skill] = (EnMainMenu.Skill, EnSubMenu.Skill),
        [EnMenuId.Achievement] = (EnMainMenu.Achievement, EnSubMenu.Accomplishment),
        [EnMenuId.Rank] = (EnMainMenu.Class, EnSubMenu.Class),
        [EnMenuId.Collection] = (EnMainMenu.Collection, EnSubMenu.CardCollection),
        [EnMenuId.MainGear] = (EnMainMenu.MainGear, EnSubMenu.MainGearEnchant),
        [EnMenuId.SubGear] = (EnMainMenu.SubGear, EnSubMenu.SubGearLevelUp),
        [EnMenuId.Mount] = (EnMainMenu.Mount, EnSubMenu.MountLevelUp),
        [EnMenuId.Wing] = (EnMainMenu.Wing, EnSubMenu.WingEnchant),
        [EnMenuId.Creature] = (EnMainMenu.Creature, EnSubMenu.CreatureTraining),
        [EnMenuId.Soul] = (EnMainMenu.Soul, EnSubMenu.Soul),
        [EnMenuId.Constellation] = (EnMainMenu.Constellation, EnSubMenu.Constellation),
        [EnMenuId.Ranking] = (EnMainMenu.Ranking, EnSubMenu.RankingIndividual),
        [EnMenuId.Friend] = (EnMainMenu.Friend, EnSubMenu.Friend),
        [EnMenuId.Guild] = (EnMainMenu.Guild, EnSubMenu.GuildMember),
        [EnMenuId.Nation] = (EnMainMenu.Nation, EnSubMenu.NationInfo),
        [EnMenuId.Shop] = (EnMainMenu.DiaShop, EnSubMenu.DiaShop),
        [EnMenuId.Support] = (EnMainMenu.Support, EnSubMenu.Default),
        [EnMenuId.Setting] = (EnMainMenu.Setting, EnSubMenu.Default),
        [EnMenuId.Vip] = (EnMainMenu.Vip, EnSubMenu.VipInfo),
        [EnMenuId.LuckyShop] = (EnMainMenu.LuckyShop, EnSubMenu.LuckyShop),
    };

    /// <summary>Pages that don't belong to a menu frame.</summary>
    static readonly Dictionary<EnMenuId, string> s_dicAlone = new()
    {
        [EnMenuId.Retrieval] = "GUI/PopupRetrieval/PopupRetrieval",
        [EnMenuId.OpenGift] = "GUI/PopupOpenGift/PopupOpenGift",
        [EnMenuId.RookieGift] = "GUI/PopupRookieGift/PopupRookieGift",
        [EnMenuId.Open7Day] = "GUI/PopupOpen7Day/PopupOpen7Day",
        [EnMenuId.ChargingEvent] = "GUI/PopupCharging/PopupChargingEvent",
    };

    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsGameData Data => CsGameData.Instance;
    static CsUIData UI => CsUIData.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    /// <summary>The template of such a page; null for all other menus.</summary>
    public static string? PageAlone(EnMenuId enMenuId) => s_dicAlone.GetValueOrDefault(enMenuId);

    // What exists

    /// <summary>Whether there is anything behind the button, even if it unlocks at a higher level.</summary>
    public static bool Exists(EnMenuId enMenuId) =>
        enMenuId == EnMenuId.Attaniment ? Data.GetAttainmentEntry(MyHero.RewardedAttainmentEntryNo + 1) != null
        : PageAlone(enMenuId) is { } strPage ? CsUIData.HasPage(strPage)
        : enMenuId == EnMenuId.Guild && CsGuildManager.Instance.GuildId == default ? CsUIData.HasPage("GUI/MainUI/PopupGuildApply")
        : s_dicMenu.TryGetValue(enMenuId, out var menu) && HasFrame(menu.Main) && TabsOf(menu.Main).Exists(IsWritten);

    /// <summary>The same for a feature inside a menu; if it has tabs of its own, they must be implemented.</summary>
    public static bool Exists(CsMenuContent csMenuContent) => csMenuContent.Menu != null && Exists((EnMenuId)csMenuContent.Menu.MenuId)
        && Data.MainMenuList.SelectMany(menu => menu.SubMenuList).Where(tab => tab.ContentId == csMenuContent.ContentId).All(IsWritten);

    /// <summary>Whether the hero may open it now.</summary>
    public static bool IsOpen(EnMenuId enMenuId) =>
        Exists(enMenuId) && (enMenuId == EnMenuId.Attaniment || UI.MenuOpen((int)enMenuId) && enMenuId switch
        {
            EnMenuId.OpenGift => MyHero.ReceivedOpenGiftRewardList.Count
                < Data.OpenGiftRewardList.Select(gift => gift.Day).DefaultIfEmpty().Max(),
            EnMenuId.RookieGift => MyHero.RookieGiftNo > 0
                && MyHero.RookieGiftNo <= Data.RookieGiftList.Select(gift => gift.GiftNo).DefaultIfEmpty().Max(),
            EnMenuId.Guild when CsGuildManager.Instance.GuildId == default => true,
            _ => !s_dicMenu.TryGetValue(enMenuId, out var menu) || TabsOf(menu.Main).Exists(IsOffered),
        });

    /// <summary>The same for one of the menu's tabs.</summary>
    public static bool IsOpen(EnMenuId enMenuId, EnSubMenu enSubMenu) =>
        IsOpen(enMenuId) && s_dicMenu.TryGetValue(enMenuId, out var menu) && IsOffered(menu.Main, enSubMenu);

    public static bool IsOffered(EnMainMenu enMainMenu, EnSubMenu enSubMenu) =>
        HasFrame(enMainMenu) && TabsOf(enMainMenu).Exists(tab => tab.EnSubMenu == enSubMenu && IsOffered(tab));

    /// <summary>Whether the hero can do anything on that tab now. Some tabs are offered although their menu is still locked.</summary>
    public static bool IsUnlocked(EnMainMenu enMainMenu, EnSubMenu enSubMenu) =>
        IsOffered(enMainMenu, enSubMenu)
        && (s_dicMenu.Values.All(menu => menu.Main != enMainMenu)
            || s_dicMenu.Any(menu => menu.Value.Main == enMainMenu && UI.MenuOpen((int)menu.Key)));

    static List<CsSubMenu> TabsOf(EnMainMenu enMainMenu) => Data.GetMainMenu((int)enMainMenu)?.SubMenuList ?? [];

    /// <summary>Some menus have their own frame, which must be implemented too.</summary>
    static bool HasFrame(EnMainMenu enMainMenu) =>
        enMainMenu is not (EnMainMenu.Support or EnMainMenu.TodayTask or EnMainMenu.Setting or EnMainMenu.NationWar)
        || Data.GetMainMenu((int)enMainMenu)?.PopupName is { } strName && CsUIData.HasPage($"GUI/{strName}/{strName}");

    /// <summary>A tab is available once the hero has unlocked it and all its pages are implemented.</summary>
    public static bool IsOffered(CsSubMenu csSubMenu) =>
        (csSubMenu.ContentId == 0 || UI.MenuContentOpen(csSubMenu.ContentId)) && IsWritten(csSubMenu) && HasContent(csSubMenu);

    /// <summary>The dungeon tabs need at least one dungeon, the war tabs their rules, and the sharing tab a current event.</summary>
    static bool HasContent(CsSubMenu csSubMenu) =>
        (EnMainMenu)csSubMenu.MenuId == EnMainMenu.Dungeon ? CsDungeonKind.CardsOn(csSubMenu.EnSubMenu).Any()
        : (EnMainMenu)csSubMenu.MenuId == EnMainMenu.NationWar || csSubMenu.EnSubMenu == EnSubMenu.NationDiplomacy ? Data.NationWar != null
        : csSubMenu.EnSubMenu != EnSubMenu.SharingEventReward || Data.GetCurrentSharingEvent() != null;

    static bool IsWritten(CsSubMenu csSubMenu) => PagesOf(csSubMenu).All(strPage => strPage == "" || CsUIData.HasPage(strPage));

    /// <summary>The pages shown side by side; "" is an empty place.</summary>
    public static string[] PagesOf(CsSubMenu csSubMenu) =>
        csSubMenu.Templates[..Math.Clamp(csSubMenu.Layout, 0, csSubMenu.Templates.Length)];

    /// <summary>
    /// All pages the hero may open now, each with the action that opens it. Pages about another player or a current war are left out, as
    /// they can't be opened on their own.
    /// </summary>
    public static (string Name, Action Open)[] Pages() =>
    [
        .. from tab in Data
            .MainMenuList.Where(menu => (EnMainMenu)menu.MenuId is not (EnMainMenu.ViewOtherUsers or EnMainMenu.NationWar))
            .SelectMany(menu => menu.SubMenuList)
           where IsOffered(tab)
           select (
               $"{(EnMainMenu)tab.MenuId}-{tab.EnSubMenu}",
               (Action)(() => Hub.OnEventPopupOpen((EnMainMenu)tab.MenuId, tab.EnSubMenu, null))
           ),
        .. from menu in Enum.GetValues<EnMenuId>()
        where PageAlone(menu) != null && IsOpen(menu)
        select ($"{menu}", (Action)(() => Press(menu))),
    ];

    // What it opens

    public static void Press(EnMenuId enMenuId)
    {
        if (PageAlone(enMenuId) != null)
            Hub.OnEventSinglePopupOpen(enMenuId);
        else if (enMenuId == EnMenuId.Attaniment)
            OpenAttainment();
        else if (enMenuId == EnMenuId.Dungeon)
            OpenDungeons(EnSubMenu.StoryDungeon);
        else if (enMenuId == EnMenuId.Guild && CsGuildManager.Instance.Guild != null)
            CsGuildManager.Instance.AskForMenu(); // opens once the member list has arrived
        else if (s_dicMenu.TryGetValue(enMenuId, out var menu))
            Hub.OnEventPopupOpen(menu.Main, menu.Sub, null);
    }

    /// <summary>The same for one of the menu's tabs.</summary>
    public static void Press(EnMenuId enMenuId, EnSubMenu enSubMenu)
    {
        if (enSubMenu != EnSubMenu.Default && enMenuId != EnMenuId.Guild && s_dicMenu.TryGetValue(enMenuId, out var menu))
            Hub.OnEventPopupOpen(menu.Main, enSubMenu, null);
        else
            Press(enMenuId);
    }

    /// <summary>The key of such a button also works in other menus.</summary>
    public static void LeadHere(Node button, EnMenuId enMenuId)
    {
        if (button.Find<Shortcut>() is { } shortcut && s_dicMenu.TryGetValue(enMenuId, out var menu))
            shortcut.Uncover = () => MenuFrame.MakeWay(menu.Main, menu.Sub);
    }

    static void OpenAttainment()
    {
        if (CsUIManager.Instance.Get<CsPanelAttainment>() is var panel && panel != null)
        {
            Hub.OnEventCloseAllPopup(); // the card would open behind a page
            panel.OpenPanelAttainment();
        }
    }

    /// <summary>Opens a dungeon tab. False if the hero is abroad or already in a dungeon; the player is told so.</summary>
    public static bool OpenDungeons(EnSubMenu enSubMenu)
    {
        if (!GoTo.CanSetOff())
            return false;
        if (MyHero.Nation?.NationId != MyHero.InitEntranceLocationParam)
        {
            Hub.OnEventToastMessage(EnToastType.Error, CsConfiguration.Instance.GetString("PUBLIC_DUN_NOENT"));
            return false;
        }
        Hub.OnEventPopupOpen(EnMainMenu.Dungeon, enSubMenu, null);
        return true;
    }
}
