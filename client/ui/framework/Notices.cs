namespace Mrvn;

/// <summary>
/// All that the player can do now, for the marks on buttons and tabs. One row says what to ask, which menu's button is marked and
/// which of its tabs. What cannot be opened yet is never due.
/// </summary>
public sealed record Notice(EnMenuId Menu, EnSubMenu Tab, Func<bool> Check)
{
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    public static readonly Notice[] All =
    [
        new(EnMenuId.Attaniment, EnSubMenu.Default, () => MyHero.CheckAttainment()),
        new(EnMenuId.TodayTask, EnSubMenu.Default, () => MyHero.CheckTodayTask()),
        new(EnMenuId.Mail, EnSubMenu.Mail, () => MyHero.CheckNoticeMail()),
        new(EnMenuId.Character, EnSubMenu.CharacterInfo, () => MyHero.CheckMainGearEnchantLevelSet()),
        new(EnMenuId.Character, EnSubMenu.CharacterInfo, () => MyHero.CheckSubGearSoulstoneLevelSet()),
        new(EnMenuId.Character, EnSubMenu.CharacterInfo, () => MyHero.CheckOrdealQuest()),
        new(EnMenuId.Character, EnSubMenu.CharacterInfo, () => MyHero.CheckPotionAttr()),
        new(EnMenuId.Character, EnSubMenu.Costume, () => CsCostumeManager.Instance.CheckCostumeEnchant()),
        new(EnMenuId.Skill, EnSubMenu.Skill, () => MyHero.CheckNoticeSkill()),
        new(EnMenuId.Achievement, EnSubMenu.Accomplishment, () => CsAccomplishmentManager.Instance.CheckAccomplishmentNotice()),
        new(EnMenuId.Rank, EnSubMenu.Class, () => MyHero.CheckRankReward()),
        new(EnMenuId.Rank, EnSubMenu.ClassSkill, () => MyHero.CheckRankSkillLevelUp()),
        new(EnMenuId.MainGear, EnSubMenu.MainGearEnchant, () => MyHero.CheckNoticeMainGearEnchant()),
        new(EnMenuId.SubGear, EnSubMenu.SubGearLevelUp, () => MyHero.CheckNoticeSubGearLevelUp()),
        new(EnMenuId.SubGear, EnSubMenu.SubGearSoulstone, () => MyHero.CheckNoticeSubGearSoulstone()),
        new(EnMenuId.SubGear, EnSubMenu.SubGearRune, () => MyHero.CheckNoticeSubGearRune()),
        new(EnMenuId.Mount, EnSubMenu.MountLevelUp, () => MyHero.CheckMountLevelUp()),
        new(EnMenuId.Mount, EnSubMenu.MountLevelUp, () => MyHero.CheckMountPotionAttr()),
        new(EnMenuId.Mount, EnSubMenu.MountAwakening, () => MyHero.CheckMountAwakeningLevelUp()),
        new(EnMenuId.Wing, EnSubMenu.WingEnchant, () => MyHero.CheckWingEnchant()),
        new(EnMenuId.Wing, EnSubMenu.WingEquipment, () => MyHero.CheckWingInstall()),
        new(EnMenuId.Collection, EnSubMenu.CardCollection, () => CsCreatureCardManager.Instance.CheckCreatureCardCollictionNotice()),
        new(EnMenuId.Collection, EnSubMenu.Biography, () => CsBiographyManager.Instance.CheckBiographyNotices()),
        new(EnMenuId.Creature, EnSubMenu.CreatureTraining, () => CsCreatureManager.Instance.CheckCreatureRear()),
        new(EnMenuId.Creature, EnSubMenu.CreatureTraining, () => CsCreatureManager.Instance.CheckCreatureVaritaion()),
        new(EnMenuId.Creature, EnSubMenu.CreatureTraining, () => CsCreatureManager.Instance.CheckCreatureSwitch()),
        new(EnMenuId.Creature, EnSubMenu.CreatureInjection, () => CsCreatureManager.Instance.CheckCreatureInjection()),
        new(EnMenuId.Ranking, EnSubMenu.RankingIndividual, () => MyHero.CheckRanking()),
        new(EnMenuId.Friend, EnSubMenu.FriendBlessing, () => CsBlessingQuestManager.Instance.CheckProspectQuest()),
        new(EnMenuId.Guild, EnSubMenu.GuildMember, () => CsGuildManager.Instance.CheckGuild()),
        new(EnMenuId.Guild, EnSubMenu.GuildEvent, () => CsGuildManager.Instance.CheckWeeklyObjectiveSettingEnabled()),
        new(EnMenuId.Nation, EnSubMenu.NationInfo, () => MyHero.CheckNation()),
        new(EnMenuId.LuckyShop, EnSubMenu.LuckyShop, () => CsLuckyShopManager.Instance.CheckNoticeLuckyShop()),
        new(EnMenuId.Support, EnSubMenu.TodayMission, () => MyHero.CheckTodayMission()),
        new(EnMenuId.Support, EnSubMenu.SeriesMission, () => MyHero.CheckSeriesMission()),
        new(EnMenuId.Support, EnSubMenu.AccessReward, () => MyHero.CheckAccessReward()),
        new(EnMenuId.Support, EnSubMenu.AttendReward, () => MyHero.CheckAttendReward()),
        new(EnMenuId.Support, EnSubMenu.LevelUpReward, () => MyHero.CheckLevelUpReward()),
        new(EnMenuId.Support, EnSubMenu.LimitationGift, () => MyHero.CheckLimitationGift()),
        new(EnMenuId.Support, EnSubMenu.WeekendReward, () => MyHero.CheckWeekendReward()),
        new(EnMenuId.Retrieval, EnSubMenu.Default, () => true),
        new(EnMenuId.Vip, EnSubMenu.VipInfo, () => MyHero.CheckVipRewardsReceivable()),
        new(EnMenuId.OpenGift, EnSubMenu.Default, () => MyHero.CheckOpenGift()),
        new(EnMenuId.RookieGift, EnSubMenu.Default, () => MyHero.CheckRookieGift()),
        new(EnMenuId.Open7Day, EnSubMenu.Default, () => MyHero.CheckOpen7DayEvent()),
        new(EnMenuId.ChargingEvent, EnSubMenu.Default, () => MyHero.CheckChargingEvent()),
    ];

    public bool IsDue => (Tab == EnSubMenu.Default ? MenuButtons.IsOpen(Menu) : MenuButtons.IsOpen(Menu, Tab)) && Check();

    public static bool IsMarked(EnSubMenu enSubMenu) => enSubMenu != EnSubMenu.Default && All.Any(notice => notice.Tab == enSubMenu && notice.Check());
}
