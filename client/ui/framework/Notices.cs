/*
 * Keeps one table, All, that pairs a menu and a tab with a test of whether the player has
 * something to do there, and answers two questions from it. DueMenus collects the menus of due
 * rows, those that can be opened and whose test passes; as a set it folds several due rows of one
 * menu into one. IsMarked asks the same rows about a single tab, by their tests alone. A row's
 * Hint describes its entry for the helper, placed by an EnHelper value. No result is kept: every
 * call runs the tests again on the state of that moment.
 */
namespace Mrvn;

/// <summary>
/// Everything the player could do right now, for the notification marks on buttons and tabs. Each row has the menu whose button is marked,
/// the tab to mark, and the condition. Rows with a hint also appear in the helper's list. Locked menus are never marked.
/// </summary>
public sealed record Notice(EnMenuId Menu, EnSubMenu Tab, Func<bool> Check, Hint? Hint = null)
{
    /// <summary>
    /// Looked up again at every test, so the rows, which are built only once, follow a change of
    /// the hero. The tests need a hero to exist.
    /// </summary>
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;
    static CsGuildManager Guild => CsGuildManager.Instance;

    /// <summary>
    /// Building the table only stores the lambdas, so it needs no hero or guild yet. Several rows
    /// may name the same tab, each with its own hint, and one passing test is enough to mark it:
    /// GuildMember has six such rows. A row's tab must belong to the main menu that MenuButtons
    /// links to its menu, or the row is never due. MenuFrame redraws every second and asks IsMarked
    /// for its tabs, so the tests run often.
    /// </summary>
    public static readonly Notice[] All =
    [
        new(EnMenuId.Attaniment, EnSubMenu.Default, () => MyHero.CheckAttainment()),
        new(EnMenuId.TodayTask, EnSubMenu.Default, () => MyHero.CheckTodayTask(), new(EnHelper.AchievementReward, 24, 27)),
        new(EnMenuId.Mail, EnSubMenu.Mail, () => MyHero.CheckNoticeMail(), new(EnHelper.MailReceive, 22, 11)),
        new(
            EnMenuId.Character,
            EnSubMenu.CharacterInfo,
            () => MyHero.CheckMainGearEnchantLevelSet(),
            new(EnHelper.MainGearEnchantLevelSet, 28, 28)
        ),
        new(
            EnMenuId.Character,
            EnSubMenu.CharacterInfo,
            () => MyHero.CheckSubGearSoulstoneLevelSet(),
            new(EnHelper.SubGearSoulStoneSet, 29, 30)
        ),
        new(
            EnMenuId.Character,
            EnSubMenu.CharacterInfo,
            () => MyHero.CheckOrdealQuest(),
            new(EnHelper.OrdealQuest, 30, 34, () => CsGameEventUIToUI.Instance.OnEventOpenPopupOrdealQuest())
        ),
        new(
            EnMenuId.Character,
            EnSubMenu.CharacterInfo,
            () => MyHero.CheckPotionAttr(),
            new(EnHelper.PotionAttr, 1, 40, () => CsGameEventUIToUI.Instance.OnEventOpenPopupHeroPotionAttr())
        ),
        new(
            EnMenuId.Character,
            EnSubMenu.Costume,
            () => CsCostumeManager.Instance.CheckCostumeEnchant(),
            new(EnHelper.CostumeEnchant, 1, 43, () => CsGameEventUIToUI.Instance.OnEventOpenPopupCostumeEnchant())
        ),
        new(EnMenuId.Skill, EnSubMenu.Skill, () => MyHero.CheckNoticeSkill(), new(EnHelper.SkillLevelUp, 3, 1)),
        new(
            EnMenuId.Achievement,
            EnSubMenu.Accomplishment,
            () => CsAccomplishmentManager.Instance.CheckAccomplishmentNotice(),
            new(EnHelper.AccomplishmentReward, 4, 20)
        ),
        new(EnMenuId.Rank, EnSubMenu.Class, () => MyHero.CheckRankGift(), new(EnHelper.RankReward, 5, 9)),
        new(EnMenuId.Rank, EnSubMenu.Class, () => MyHero.CheckRankUp(), new(EnHelper.RankLevelUp, 5, 10)),
        new(EnMenuId.Rank, EnSubMenu.ClassSkill, () => MyHero.CheckRankSkillLevelUp()),
        new(EnMenuId.MainGear, EnSubMenu.MainGearEnchant, () => MyHero.CheckNoticeMainGearEnchant(), new(EnHelper.MainGearEnchant, 11, 2)),
        new(EnMenuId.SubGear, EnSubMenu.SubGearLevelUp, () => MyHero.CheckNoticeSubGearLevelUp(), new(EnHelper.SubGearLevelUp, 12, 3)),
        new(
            EnMenuId.SubGear,
            EnSubMenu.SubGearSoulstone,
            () => MyHero.CheckNoticeSubGearSoulstone(),
            new(EnHelper.SubGearSoulStone, 12, 4)
        ),
        new(EnMenuId.SubGear, EnSubMenu.SubGearRune, () => MyHero.CheckNoticeSubGearRune(), new(EnHelper.SubGearRune, 12, 5)),
        new(EnMenuId.Mount, EnSubMenu.MountLevelUp, () => MyHero.CheckMountLevelUp(), new(EnHelper.MountLevelUp, 15, 6)),
        new(
            EnMenuId.Mount,
            EnSubMenu.MountLevelUp,
            () => MyHero.CheckMountPotionAttr(),
            new(EnHelper.MountPotionAttr, 15, 42, CsPopupMountPotionAttr.OpenForEquipped)
        ),
        new(EnMenuId.Mount, EnSubMenu.MountAwakening, () => MyHero.CheckMountAwakeningLevelUp(), new(EnHelper.MountAwakening, 15, 41)),
        new(EnMenuId.Mount, EnSubMenu.MountGearPickBoxMake, () => MyHero.CheckMountGearPickBox(), new(EnHelper.MountGearPickBox, 15, 7)),
        new(EnMenuId.Wing, EnSubMenu.WingEnchant, () => MyHero.CheckWingEnchant(), new(EnHelper.WingEnchant, 13, 8)),
        new(EnMenuId.Wing, EnSubMenu.WingEquipment, () => MyHero.CheckWingInstall(), new(EnHelper.WingEquipment, 13, 33)),
        new(
            EnMenuId.Collection,
            EnSubMenu.CardCollection,
            () => CsCreatureCardManager.Instance.CheckCreatureCardCollictionNotice(),
            new(EnHelper.CreatureCardCollectionActive, 14, 21)
        ),
        new(
            EnMenuId.Collection,
            EnSubMenu.Biography,
            () => CsBiographyManager.Instance.CheckBiographyNotices(),
            new(EnHelper.Biography, 33, 35)
        ),
        new(
            EnMenuId.Creature,
            EnSubMenu.CreatureTraining,
            () => CsCreatureManager.Instance.CheckCreatureRear(),
            new(EnHelper.CreatureTraining, 15, 38)
        ),
        new(
            EnMenuId.Creature,
            EnSubMenu.CreatureTraining,
            () => CsCreatureManager.Instance.CheckCreatureVaritaion(),
            new(EnHelper.CreatureTraining, 15, 38)
        ),
        new(
            EnMenuId.Creature,
            EnSubMenu.CreatureTraining,
            () => CsCreatureManager.Instance.CheckCreatureSwitch(),
            new(EnHelper.CreatureTraining, 15, 38)
        ),
        new(
            EnMenuId.Creature,
            EnSubMenu.CreatureInjection,
            () => CsCreatureManager.Instance.CheckCreatureInjection(),
            new(EnHelper.CreatureInjection, 15, 39)
        ),
        new(
            EnMenuId.Ranking,
            EnSubMenu.RankingIndividual,
            () => MyHero.CheckRanking(),
            new(EnHelper.ServerLevelRankingReward, 9, 12, CsPopupRanking.ShowLevels)
        ),
        new(
            EnMenuId.Friend,
            EnSubMenu.FriendBlessing,
            () => CsBlessingQuestManager.Instance.CheckProspectQuest(),
            new(EnHelper.FriendBlessing, 34, 36)
        ),
        new(EnMenuId.Guild, EnSubMenu.GuildMember, () => Guild.CanDonate && Guild.Guild != null, new(EnHelper.GuildDonate, 7, 13)),
        new(EnMenuId.Guild, EnSubMenu.GuildMember, () => Guild.HasApplications, new(EnHelper.GuildApply, 7, 14)),
        new(EnMenuId.Guild, EnSubMenu.GuildMember, () => Guild.HasGift(EnHelper.GuildDailyReward), new(EnHelper.GuildDailyReward, 7, 15)),
        new(EnMenuId.Guild, EnSubMenu.GuildMember, () => Guild.HasGift(EnHelper.GuildAltarReward), new(EnHelper.GuildAltarReward, 7, 16)),
        new(EnMenuId.Guild, EnSubMenu.GuildMember, () => Guild.HasGift(EnHelper.GuildHunting), new(EnHelper.GuildHunting, 7, 17)),
        new(
            EnMenuId.Guild,
            EnSubMenu.GuildMember,
            () => Guild.HasGift(EnHelper.GuildFoodWarehouse),
            new(EnHelper.GuildFoodWarehouse, 7, 18)
        ),
        new(EnMenuId.Guild, EnSubMenu.GuildEvent, () => CsGuildManager.Instance.CheckWeeklyObjectiveSettingEnabled()),
        new(EnMenuId.Nation, EnSubMenu.NationInfo, () => MyHero.CheckNation(), new(EnHelper.NationDonate, 6, 19)),
        new(
            EnMenuId.LuckyShop,
            EnSubMenu.LuckyShop,
            () => CsLuckyShopManager.Instance.CheckNoticeLuckyShop(),
            new(EnHelper.LuckyShop, 31, 37)
        ),
        new(EnMenuId.Support, EnSubMenu.TodayMission, () => MyHero.CheckTodayMission(), new(EnHelper.TodayMissionReward, 26, 22)),
        new(EnMenuId.Support, EnSubMenu.SeriesMission, () => MyHero.CheckSeriesMission(), new(EnHelper.SeriesMissionReward, 26, 23)),
        new(EnMenuId.Support, EnSubMenu.AccessReward, () => MyHero.CheckAccessReward(), new(EnHelper.AccessReward, 26, 24)),
        new(EnMenuId.Support, EnSubMenu.AttendReward, () => MyHero.CheckAttendReward(), new(EnHelper.AttendReward, 26, 25)),
        new(EnMenuId.Support, EnSubMenu.LevelUpReward, () => MyHero.CheckLevelUpReward(), new(EnHelper.LevelUpReward, 26, 26)),
        new(EnMenuId.Support, EnSubMenu.LimitationGift, () => MyHero.CheckLimitationGift(), new(EnHelper.LimitReward, 26, 31)),
        new(EnMenuId.Support, EnSubMenu.WeekendReward, () => MyHero.CheckWeekendReward(), new(EnHelper.WeekendReward, 26, 32)),
        new(EnMenuId.Retrieval, EnSubMenu.Default, () => MyHero.CheckRetrieval(), new(EnHelper.Retrieval, 23, 29)),
        new(EnMenuId.Vip, EnSubMenu.VipInfo, () => MyHero.CheckVipRewardsReceivable()),
        new(EnMenuId.OpenGift, EnSubMenu.Default, () => MyHero.CheckOpenGift()),
        new(EnMenuId.RookieGift, EnSubMenu.Default, () => MyHero.CheckRookieGift()),
        new(EnMenuId.Open7Day, EnSubMenu.Default, () => MyHero.CheckOpen7DayEvent()),
        new(EnMenuId.ChargingEvent, EnSubMenu.Default, () => MyHero.CheckChargingEvent()),
    ];

    /// <summary>
    /// Default stands for a row without a particular tab. It needs the IsOpen with one argument,
    /// because the other looks for a tab in the menu's frame, and Retrieval, a page without a
    /// frame, would never be due. For the Mail row, the menu must be open and its tab offered
    /// before CheckNoticeMail decides. The &amp;&amp; skips Check for what can't be opened, but
    /// IsMarked calls Check directly, so a test must still cope with a locked feature.
    /// </summary>
    public bool IsDue => (Tab == EnSubMenu.Default ? MenuButtons.IsOpen(Menu) : MenuButtons.IsOpen(Menu, Tab)) && Check();

    /// <summary>The menus whose buttons are marked. Only the helper speaks of chests for mount gear.</summary>
    public static HashSet<EnMenuId> DueMenus =>
        [.. All.Where(notice => notice.Tab != EnSubMenu.MountGearPickBoxMake && notice.IsDue).Select(notice => notice.Menu)];

    /// <summary>
    /// IsMarked refuses these tabs before it looks at a row, though their rows, except the one for
    /// MountGearPickBoxMake, can still mark the menu's button. If CheckCreatureRear passes and the
    /// tab is open, for example, DueMenus contains Creature while IsMarked(CreatureTraining) stays
    /// false. Default belongs here because rows of unrelated menus share it: a tab with that value
    /// would otherwise be marked for an attainment or a retrieval.
    /// </summary>
    static readonly EnSubMenu[] s_aUnmarked =
    [
        EnSubMenu.Default,
        EnSubMenu.CharacterInfo,
        EnSubMenu.MountGearPickBoxMake,
        EnSubMenu.CreatureTraining,
        EnSubMenu.CreatureInjection,
    ];

    /// <summary>Whether the tab itself is marked. Potions for mounts only mark the menu's button.</summary>
    public static bool IsMarked(EnSubMenu enSubMenu) => !s_aUnmarked.Contains(enSubMenu)
        && All.Any(notice => notice.Tab == enSubMenu && notice.Hint?.Helper != EnHelper.MountPotionAttr && notice.Check());
}

/// <summary>A line in the helper's list: its position, icon and text, and an action to run once the page is open.</summary>
public sealed record Hint(EnHelper Helper, int Icon, int Text, Action? Then = null);

/// <summary>The reminders of the helper, in the order of its list.</summary>
public enum EnHelper
{
    /// <summary>
    /// The names below take the next numbers in turn, so one inserted in the middle shifts all
    /// later ones in the list. The value is not the text number of a Hint: SubGearLevelUp is 4
    /// here, but its row gives text 3.
    /// </summary>
    SkillLevelUp = 1,
    MainGearEnchant,
    /// <summary>
    /// Belongs to a row on the CharacterInfo tab, as does SubGearSoulStoneSet, so these two mark
    /// the button of Character and not those of the gear menus.
    /// </summary>
    MainGearEnchantLevelSet,
    SubGearLevelUp,
    SubGearSoulStone,
    SubGearSoulStoneSet,
    SubGearRune,
    MountLevelUp,
    /// <summary>
    /// Its row marks neither a button nor a tab, as DueMenus and IsMarked both leave out
    /// MountGearPickBoxMake. That leaves only the hint.
    /// </summary>
    MountGearPickBox,
    WingEnchant,
    WingEquipment,
    RankReward,
    RankLevelUp,
    MailReceive,
    ServerLevelRankingReward,
    GuildDonate,
    GuildApply,
    /// <summary>
    /// This value and the next three are also the arguments with which the guild rows call HasGift,
    /// so they select the gift to test as well as the place in the list.
    /// </summary>
    GuildDailyReward,
    GuildAltarReward,
    GuildHunting,
    GuildFoodWarehouse,
    NationDonate,
    AccomplishmentReward,
    CreatureCardCollectionActive,
    TodayMissionReward,
    SeriesMissionReward,
    AccessReward,
    AttendReward,
    LevelUpReward,
    LimitReward,
    WeekendReward,
    /// <summary>
    /// Used by the row of the TodayTask menu. The row of the Achievement menu has
    /// AccomplishmentReward instead.
    /// </summary>
    AchievementReward,
    Retrieval,
    OrdealQuest,
    Biography,
    /// <summary>
    /// These continue the count, from 36 for FriendBlessing to 43 for CostumeEnchant. IsMarked
    /// compares with MountPotionAttr to keep that row from marking the MountLevelUp tab, which it
    /// shares with the row for MountLevelUp. Three rows use CreatureTraining with the same icon and
    /// text, so their hints are equal as records.
    /// </summary>
    FriendBlessing, LuckyShop, PotionAttr, MountAwakening, MountPotionAttr, CreatureTraining, CreatureInjection, CostumeEnchant,
}
