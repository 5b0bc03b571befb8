/*
 * Fills the tables for the popup frames with their tabs, for the menu buttons, and for the
 * contents that open at a level or after a quest. Menus is one long list of calls to Frame, Button
 * and Content, each of which only adds rows. Frames and buttons are numbered apart: frame 1 is the
 * character popup, button 1 the inventory. The first argument of Content is the number of a
 * button, while s_tabContents ties a tab of a frame to a content. The quest numbers are those of
 * the main story, so renumbering quests means changing them here too.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// The main menus and their tabs. A tab fills up to three places of the frame with pages of content/GUI: the first takes all the room
    /// that is left, the second is beside it. Tabs that name the same page in the same place share it.
    /// </summary>
    [Feature]
    void Menus()
    {
        // The first tab listed is the one that is open by default, and the order of the list is
        // the order of the tabs. Tab numbers here are the frame's number times 100 plus the place,
        // so frame 1 has 101 to 104.
        Frame(
            1,
            "PopupCharacter",
            (101, ["CharacterEquipment", "CharacterInfo"]),
            (102, ["CharacterEquipment", "Inventory"]),
            (103, ["WareHouse", "Inventory"]),
            (104, ["PopupCostume"])
        );
        Frame(2, "PopupSkill", (201, ["SkillList", "SkillLevelUp"]));
        // Tabs 302 and 303 depend on contents 62 and 63, which open at levels 12 and 14; 301 has
        // no such condition.
        Frame(
            3,
            "PopupMainGear",
            (301, ["MainGearList", "MainGearEnchant"]),
            (302, ["MainGearList", "MainGearRefine"]),
            (303, ["MainGearList", "MainGearTransit"])
        );
        Frame(
            4,
            "PopupSubGear",
            (401, ["SubGearList", "SubGearLevelUp"]),
            (402, ["SubGearList", "SubGearSoulstoneInfo"]),
            (403, ["SubGearList", "SubGearRuneInfo"])
        );
        Frame(5, "PopupMail", (501, ["MailList", "MailInfo"]));
        // The empty name keeps the second place free, so that PartyBottom stays in the third. Left
        // out, it would move PartyBottom to the second place.
        Frame(
            6,
            "PopupParty",
            (601, ["SurroundingHero", "", "PartyBottom"]),
            (602, ["SurroundingParty", "", "PartyBottom"]),
            (603, ["PartyManagement", "", "PartyBottom"]),
            (604, ["MatchingManagement", "", "PartyBottom"])
        );
        // Tabs 701, 702 and 706 are tied to contents with the level Never, so they stay hidden.
        // 704, 707 and 708 are not in s_tabContents and get content 0.
        Frame(
            7,
            "PopupSupport",
            (701, ["TodayMission"]),
            (702, ["SeriesMission"]),
            (703, ["AccessReward"]),
            (704, ["AttendReward"]),
            (705, ["LevelUpReward"]),
            (706, ["LimitationGift"]), (707, ["WeekendReward"]), (708, ["SharingEventReward"]));
        Frame(8, "PopupQuestList", (801, ["QuestList", "QuestInfo"]), (802, ["SubQuestList", "QuestInfo"]));
        Frame(
            9,
            "PopupMount",
            (901, ["MountList", "MountInfo", "MountLevelUp"]),
            (902, ["MountGearRefine"]),
            (903, ["MountGearPickBoxMake"]),
            (904, ["MountList", "MountInfo", "MountAwakeningLevelUp"])
        );
        Frame(10, "PopupWing", (1001, ["WingEnchant"]), (1002, ["WingAppearance"]), (1003, ["WingEquipment"]));
        // All five tabs name the same page, so only the number of the tab tells them apart.
        Frame(
            11,
            "PopupDungeon",
            (1101, ["PopupDungeonCategory"]),
            (1102, ["PopupDungeonCategory"]),
            (1103, ["PopupDungeonCategory"]),
            (1104, ["PopupDungeonCategory"]),
            (1105, ["PopupDungeonCategory"])
        );
        Frame(12, "PopupVip", (1201, ["VipInfo"]));
        Frame(13, "PopupMap", (1301, ["MapArea"]), (1302, ["MapContinent"]), (1303, ["MapNation"]));
        Frame(
            14,
            "PopupTodayTask",
            (1401, ["TodayTask", "Achievement"]),
            (1402, ["TodayTask", "Achievement"]),
            (1403, ["TodayTask", "Achievement"])
        );
        Frame(15, "PopupClass", (1501, ["PopupClass"]), (1502, ["PopupClassSkill"]));
        Frame(16, "PopupRanking", (1601, ["PopupRanking"]), (1602, ["PopupRanking"]), (1603, ["PopupRanking"]), (1604, ["PopupRanking"]));
        Frame(17, "PopupViewOtherUsers", (1701, ["ViewOtherUsers"]));
        Frame(18, "PopupSetting", (1801, ["BattleSetting"]), (1802, ["GameSetting"]), (1803, ["GraphicSetting"]), (1804, ["InfoSetting"]));
        Frame(19, "PopupGuild", (1901, ["GuildMember"]), (1902, ["GuildEvent"]), (1903, ["GuildBuilding"]));
        Frame(20, "PopupNation", (2001, ["NationInfo"]), (2002, ["Diplomacy"]), (2003, ["NationAlliance"]));
        Frame(21, "PopupNationWar", (2101, ["NationWarInfo"]), (2102, ["NationWarHeroObjective"]));
        Frame(22, "PopupAchievement", (2201, ["Accomplishment"]), (2202, ["PopupTitle"]), (2203, ["IllustBook"]), (2204, ["EliteBook"]));
        Frame(
            23,
            "PopupCreatureCard",
            (2301, ["CardCollection"]),
            (2302, ["CardInventory"]),
            (2303, ["CardShop"]),
            (2304, ["PopupBiography"])
        );
        Frame(24, "PopupDailyQuest", (2401, ["DailyQuest"]));
        Frame(25, "PopupWeeklyQuest", (2501, ["WeeklyQuest"]));
        Frame(26, "PopupDiaStore", (2601, ["DiaShop"]));
        Frame(27, "PopupLuckyShop", (2701, ["LuckyShop"]));
        Frame(
            28,
            "PopupFriend",
            (2801, ["Friend", "", "FriendBotFrame"]),
            (2802, ["FriendBless", "", "FriendBotFrame"]),
            (2803, ["TempFriend", "", "FriendBotFrame"]),
            (2804, ["BlackList", "", "FriendBotFrame"])
        );
        Frame(
            29,
            "PopupCreature",
            (2901, ["CreatureList", "CreatureTraining"]),
            (2902, ["CreatureList", "CreatureInjection"]),
            (2903, ["CreatureComposition"])
        );
        Frame(30, "PopupArtifact", (3001, ["Artifact"]));
        Frame(31, "PopupConstellation", (3101, ["ConstellationList"]));

        // The buttons: group 1 is the top row, 2 to 5 fill the grid, 6 is the column on the left. A button with a quest number opens when
        // that quest is done.
        Button(1, group: 1, "inventory");
        Button(2, 1, "mail");
        // Without a level, a button requires level 1, so here only quest 11 decides.
        Button(3, 1, "dungeon", quest: 11);
        Button(4, 1, "today", level: 12);
        Button(5, 1, "goal", level: 2);
        Button(6, 2, "character");
        Button(7, 2, "skill");
        Button(8, 2, "achievement", level: 3);
        // Carries both conditions, the same pair as content 51 below.
        Button(9, 2, "rank", level: 8, quest: 11);
        Button(10, 2, "collection", level: 17);
        Button(11, 3, "maingear", quest: 10);
        Button(12, 3, "subgear", quest: 7);
        Button(13, 3, "mount", quest: 8);
        Button(14, 3, "wing", level: 16);
        Button(15, 3, "creature", level: 18); Button(16, 3, "soul", level: 20); Button(17, 3, "star", level: 22);
        Button(18, 4, "ranking", level: 5);
        Button(19, 4, "friend");
        Button(20, 4, "guild", level: 10);
        Button(21, 4, "nation", level: 8);
        Button(22, 4, "shop", level: 8);
        // The number is also the place in the order, so a gap such as the one at 26 does no harm,
        // but a new button has to take a number that fits its place.
        Button(23, 5, "support"); Button(24, 5, "retrieval", level: 12); Button(25, 5, "setting"); Button(27, 5, "vip");
        // These buttons are in the data, but level 999 keeps them closed.
        Button(28, 6, "opengift", level: Never);
        Button(29, 6, "rookiegift", level: Never);
        Button(30, 6, "sevendays", level: Never);
        Button(31, 6, "luckyshop", level: Never);
        Button(32, 6, "charging", level: Never);

        // Each entry is a content's number, its level and its quest, with 0 for no condition.
        Content(6, "character", (11, 0, 0));
        Content(1, "inventory", (12, 0, 0), (13, 0, 0));
        Content(7, "skill", (31, 0, 0));
        Content(9, "rank", (51, 8, 11));
        // 62, 63, 72 and 73 are also named in s_tabContents: changing a level here changes when a
        // tab of frame 3 or 4 appears.
        Content(11, "maingear", (61, 0, 10), (62, 12, 0), (63, 14, 0)); Content(12, "subgear", (71, 0, 7), (72, 9, 0), (73, 11, 0));
        Content(13, "mount", (3003, 0, 8), (81, 0, 8), (82, 12, 0), (83, 10, 0));
        Content(14, "wing", (91, 16, 0), (92, 18, 0));
        // Also hides tab 2304, which is tied to content 104.
        Content(10, "collection", (104, Never, 0));
        Content(18, "ranking", (141, 5, 0), (142, 5, 0), (143, 5, 0)); Content(21, "nation", (171, 8, 0));
        Content(23, "support", (191, Never, 0), (192, Never, 0), (193, 2, 0), (194, 0, 0), (195, 2, 0), (196, Never, 0));
        Content(4, "today", (241, 12, 0));
        // 251 has the same condition as the dungeon button. These content numbers from 1001 on
        // have nothing to do with the tabs of frame 10, which look alike.
        Content(
            3,
            "dungeon",
            (251, 0, 11),
            (1001, Never, 11),
            (1002, Never, 0),
            (1003, Never, 0),
            (1004, Never, 0),
            (1005, Never, 0),
            (1006, Never, 0),
            (1007, Never, 0),
            (1008, Never, 0)
        );
        // A menu may get its contents in several calls, as rows are only added; the content
        // numbers have to differ.
        Content(
            4,
            "today",
            (2001, Never, 0),
            (2002, Never, 0),
            (2003, Never, 0),
            (2004, Never, 0),
            (2005, Never, 0),
            (2006, Never, 0),
            (2007, Never, 0),
            (2008, Never, 0)
        );
        // Quest 1 brings the first SmallPotion and quest 3 the first ReturnScroll, and these two
        // contents open with them.
        Content(1, "inventory", (3001, 0, 1), (3002, 0, 3));

        // The place in this list becomes the number of the preview, so it follows the order in
        // which the contents open: after quests 1, 3, 7, 8, 10 and 11. If one of these conditions
        // moves, move its entry too.
        _data.menuContentOpenPreviews +=
        [
            .. new[] { 3001, 3002, 71, 3003, 61, 251 }.Select(
                (content, i) => new WPDMenuContentOpenPreview { previewNo = i + 1, contentId = content }
            ),
        ];
        // Potions, return scrolls, bounty notices, bait, mist scrolls.
        _data.quickMenus +=
        [
            .. new[] { 1, 2, 13, 14, 16 }.Select(
                (type, i) =>
                    new WPDQuickMenu
                    {
                        menuId = i + 1,
                        imageName = type == 1 ? "ico_menu_potion" : "ico_menu_scroll",
                        itemType = type,
                        sortNo = i + 1,
                    }
            ),
        ];
    }

    /// <summary>The level for everything that this world has no data for yet.</summary>
    const int Never = 999;

    /// <summary>Tabs that are only visible while their content is open.</summary>
    static readonly Dictionary<int, int> s_tabContents = new()
    {
        [302] = 62,
        [303] = 63,
        [402] = 72,
        [403] = 73,
        [902] = 82,
        [903] = 83,
        [701] = 191,
        [702] = 192,
        [703] = 193,
        [705] = 195,
        [706] = 196,
        [1003] = 92,
        [2304] = 104,
    };

    /// <summary>
    /// The name is both the popup and the folder of its pages, so all pages of a frame have to be
    /// in the folder of that name.
    /// </summary>
    void Frame(int id, string name, params (int Id, string[] Pages)[] tabs)
    {
        _data.mainMenus += [new() { menuId = id, nameKey = $"MMENU_NAME_{id}", popupName = name }];
        // The layout is the number of places including empty ones. Tab 601 gets
        // GUI/PopupParty/SurroundingHero, an empty second place, GUI/PopupParty/PartyBottom and
        // layout 3. A tab that isn't in s_tabContents gets 0 as its content.
        _data.subMenus += [.. tabs.Select((tab, i) => new WPDSubMenu
        {
            menuId = id,
            subMenuId = tab.Id,
            nameKey = $"SMENU_NAME_{tab.Id}",
            template1 = Page(tab.Pages, 0),
            template2 = Page(tab.Pages, 1),
            template3 = Page(tab.Pages, 2),
            layout = tab.Pages.Length, isDefault = i == 0, sortNo = i + 1, contentId = s_tabContents.GetValueOrDefault(tab.Id),
        })];

        // A place past the end gives null and a skipped one an empty name; both become an empty
        // path instead of a folder without a page.
        string Page(string[] pages, int place) => pages.ElementAtOrDefault(place) is { Length: > 0 } page ? $"GUI/{name}/{page}" : "";
    }

    void Button(int id, int group, string image, int level = 1, int quest = 0) =>
        _data.menus += [new()
        {
            menuId = id,
            nameKey = $"MENU_NAME_{id}",
            imageName = $"ico_menu_{image}",
            requiredHeroLevel = level,
            requiredMainQuestNo = quest,
            menuGroup = group,
            sortNo = id,
        }];

    /// <summary>
    /// A content is displayed only if it has a condition that can be met: (193, 2, 0) and (251, 0,
    /// 11) are, (194, 0, 0) is not, as it is open from the start, and (1001, Never, 11) is not,
    /// whatever its quest.
    /// </summary>
    void Content(int menu, string image, params (int Id, int Level, int Quest)[] contents) =>
        _data.menuContents += [.. contents.Select(content => new WPDMenuContent
        {
            contentId = content.Id,
            menuId = menu,
            nameKey = $"CONTENT_NAME_{content.Id}",
            descriptionKey = $"CONTENT_DESC_{content.Id}",
            imageName = $"ico_menu_{image}",
            requiredHeroLevel = content.Level,
            requiredMainQuestNo = content.Quest,
            isDisplay = content.Level != Never && content.Level + content.Quest > 0,
        })];
}
