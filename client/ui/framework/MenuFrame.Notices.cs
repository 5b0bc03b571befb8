namespace Mrvn;

public partial class MenuFrame
{
    /// <summary>Tabs that have something to do for the player are marked.</summary>
    static readonly Dictionary<EnSubMenu, Func<bool>> s_dicNotice = new()
    {
        [EnSubMenu.Costume] = () => CsCostumeManager.Instance.CheckCostumeEnchant(),
        [EnSubMenu.Skill] = () => MyHero.CheckNoticeSkill(),
        [EnSubMenu.MainGearEnchant] = () => MyHero.CheckNoticeMainGearEnchant(),
        [EnSubMenu.SubGearLevelUp] = () => MyHero.CheckNoticeSubGearLevelUp(),
        [EnSubMenu.SubGearSoulstone] = () => MyHero.CheckNoticeSubGearSoulstone(),
        [EnSubMenu.SubGearRune] = () => MyHero.CheckNoticeSubGearRune(),
        [EnSubMenu.Mail] = () => MyHero.CheckNoticeMail(),
        [EnSubMenu.TodayMission] = () => MyHero.CheckTodayMission(),
        [EnSubMenu.SeriesMission] = () => MyHero.CheckSeriesMission(),
        [EnSubMenu.AccessReward] = () => MyHero.CheckAccessReward(),
        [EnSubMenu.AttendReward] = () => MyHero.CheckAttendReward(),
        [EnSubMenu.LevelUpReward] = () => MyHero.CheckLevelUpReward(),
        [EnSubMenu.LimitationGift] = () => MyHero.CheckLimitationGift(),
        [EnSubMenu.WeekendReward] = () => MyHero.CheckWeekendReward(),
        [EnSubMenu.MountLevelUp] = () => MyHero.CheckMountLevelUp(),
        [EnSubMenu.MountAwakening] = () => MyHero.CheckMountAwakeningLevelUp(),
        [EnSubMenu.WingEnchant] = () => MyHero.CheckWingEnchant(),
        [EnSubMenu.WingEquipment] = () => MyHero.CheckWingInstall(),
        [EnSubMenu.VipInfo] = () => MyHero.CheckVipRewardsReceivable(),
        [EnSubMenu.Class] = () => MyHero.CheckRankReward(),
        [EnSubMenu.ClassSkill] = () => MyHero.CheckRankSkillLevelUp(),
        [EnSubMenu.RankingIndividual] = () => MyHero.CheckRanking(),
        [EnSubMenu.GuildMember] = () => CsGuildManager.Instance.CheckGuild(),
        [EnSubMenu.GuildEvent] = () => CsGuildManager.Instance.CheckWeeklyObjectiveSettingEnabled(),
        [EnSubMenu.NationInfo] = () => MyHero.CheckNation(),
        [EnSubMenu.Accomplishment] = () => CsAccomplishmentManager.Instance.CheckAccomplishmentNotice(),
        [EnSubMenu.CardCollection] = () => CsCreatureCardManager.Instance.CheckCreatureCardCollictionNotice(),
        [EnSubMenu.Biography] = () => CsBiographyManager.Instance.CheckBiographyNotices(),
        [EnSubMenu.FriendBlessing] = () => CsBlessingQuestManager.Instance.CheckProspectQuest(),
    };
}
