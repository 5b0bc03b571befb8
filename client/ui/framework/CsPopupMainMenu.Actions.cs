/*
 * Turns a click on a main menu button into the menu it leads to. OnClickMenu looks the id up in
 * s_dicMenu first, and an id with a fixed main menu and tab goes straight to Open, which hands
 * both to Hub. The other ids go through a switch, mostly to helpers that look at the state of the
 * game before they open anything. Whatever the outcome, the main menu closes afterwards.
 */
namespace Mrvn;

// Where the buttons lead.
public partial class CsPopupMainMenu
{
    /// <summary>
    /// An entry here wins over a case in OnClickMenu's switch, so a menu that needs a check before
    /// it opens must stay out of this table. Key and target can differ in name: Rank opens
    /// EnMainMenu.Class.
    /// </summary>
    static readonly Dictionary<EnMenuId, (EnMainMenu Main, EnSubMenu Sub)> s_dicMenu = new()
    {
        [EnMenuId.Inventory] = (EnMainMenu.Character, EnSubMenu.Inventory),
        [EnMenuId.Mail] = (EnMainMenu.Mail, EnSubMenu.Mail),
        [EnMenuId.TodayTask] = (EnMainMenu.TodayTask, EnSubMenu.TodayMission),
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
        [EnMenuId.Nation] = (EnMainMenu.Nation, EnSubMenu.NationInfo),
        [EnMenuId.Shop] = (EnMainMenu.DiaShop, EnSubMenu.DiaShop),
        [EnMenuId.Setting] = (EnMainMenu.Setting, EnSubMenu.Default),
        [EnMenuId.LuckyShop] = (EnMainMenu.LuckyShop, EnSubMenu.LuckyShop),
    };

    /// <summary>
    /// In order of preference: OpenSupport takes the first row whose content is open, so moving a
    /// row changes the tab on which the player lands.
    /// </summary>
    static readonly (EnMenuContentId Content, EnSubMenu Tab)[] s_aSupport =
    [
        (EnMenuContentId.TodayMission, EnSubMenu.TodayMission), (EnMenuContentId.SeriesMisson, EnSubMenu.SeriesMission),
        (EnMenuContentId.AccessReward, EnSubMenu.AccessReward), (EnMenuContentId.AttendReward, EnSubMenu.AttendReward),
        (EnMenuContentId.LevelUpReward, EnSubMenu.LevelUpReward),
    ];

    void OnClickMenu(EnMenuId enMenuId)
    {
        if (s_dicMenu.TryGetValue(enMenuId, out var menu))
            Open(menu.Main, menu.Sub);
        else
            switch (enMenuId)
            {
                case EnMenuId.Dungeon: OpenDungeon(); break;
                case EnMenuId.Attaniment: m_csPanelAttainment!.OpenPanelAttainment(); break;
                case EnMenuId.Guild: OpenGuild(); break;
                case EnMenuId.Support: OpenSupport(); break;
                case EnMenuId.Retrieval: Hub.OnEventSinglePopupOpen(enMenuId); break;
            }
        // This also runs when nothing was opened, as after a refused dungeon or for an id that
        // neither the table nor the switch knows.
        ClosePopupMainMenu();
    }

    static void Open(EnMainMenu enMainMenu, EnSubMenu enSubMenu) => Hub.OnEventPopupOpen(enMainMenu, enSubMenu, null);

    static void OpenDungeon()
    {
        // Inside a dungeon, the click opens nothing and gives no message.
        if (UI.DungeonInNow != EnDungeon.None)
            return;
        if (MyHero.Nation?.NationId == MyHero.InitEntranceLocationParam)
            Open(EnMainMenu.Dungeon, EnSubMenu.StoryDungeon);
        else
            Hub.OnEventToastMessage(EnToastType.Error, CsConfiguration.Instance.GetString("PUBLIC_DUN_NOENT"));
    }

    // With a guild, the menu opens when the list of its members has arrived.
    static void OpenGuild()
    {
        if (CsGuildManager.Instance.Guild != null)
            CsGuildManager.Instance.SendGuildMemberTabInfo();
        else
            Open(EnMainMenu.Guild, EnSubMenu.GuildMember);
    }

    static void OpenSupport()
    {
        if (!UI.MenuOpen((int)EnMenuId.Support))
            return;
        foreach (var (enContent, enTab) in s_aSupport)
            if (UI.MenuContentOpen((int)enContent))
            {
                // With TodayMission and SeriesMisson closed but AccessReward open, the third row
                // is used. The return keeps later rows from opening as well; if no row is open,
                // nothing opens.
                Open(EnMainMenu.Support, enTab);
                return;
            }
    }
}
