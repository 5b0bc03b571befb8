using ClientCommon;

namespace Mrvn;

/// <summary>
/// The hero's guild: membership and growth are here, each content in a file of its own. What the guild owns stands in <see cref="Guild"/>.
/// </summary>
[Properties]
public partial class CsGuildManager : CsManager
{
    public static CsGuildManager Instance => CsSingleton<CsGuildManager>.GetInstance();

    CsGuild? m_csGuild;
    CsGuildMemberGrade? m_csGuildMemberGrade;
    int m_nTotalGuildContributionPoint;
    int m_nGuildContributionPoint;
    int m_nGuldPoint;

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            guild: login.guild, guildSkills: login.guildSkills, nGuildMemberGrade: login.guildMemberGrade,
            nTotalGuildContributionPoint: login.totalGuildContributionPoint, nGuildContributionPoint: login.guildContributionPoint,
            nGuildPoint: login.guildPoint, flGuildRejoinRemainingTime: login.guildRejoinRemainingTime, guildApplications: login.guildApplications,
            nDailyGuildApplicationCount: login.dailyGuildApplicationCount, dtDate: login.date,
            nDailyGuildDonationCount: login.dailyGuildDonationCount, nDailyGuildFarmQuestStartCount: login.dailyGuildFarmQuestStartCount,
            guildFarmQuest: login.guildFarmQuest, nDailyGuildFoodWarehouseStockCount: login.dailyGuildFoodWarehouseStockCount,
            guidReceivedGuildFoodWarehouseCollectionId: login.receivedGuildFoodWarehouseCollectionId, nGuildMoralPoint: login.guildMoralPoint,
            flGuildAltarDefenseMissionRemainingCoolTime: login.guildAltarDefenseMissionRemainingCoolTime,
            dtGuildAltarRewardReceivedDate: login.guildAltarRewardReceivedDate, guildMissionQuest: login.guildMissionQuest,
            dtGuildDailyRewardReceivedDate: login.guildDailyRewardReceivedDate, guildSupplySupportQuestPlay: login.guildSupplySupportQuestPlay,
            guildHuntingQuest: login.guildHuntingQuest, nDailyGuildHuntingQuestStartCount: login.dailyGuildHuntingQuestStartCount,
            dtGuildHuntingDonationDate: login.guildHuntingDonationDate,
            dtGuildHuntingDonationRewardReceivedDate: login.guildHuntingDonationRewardReceivedDate,
            nGuildDailyObjectiveRewardReceivedNo: login.guildDailyObjectiveRewardReceivedNo,
            dtGuildWeeklyObjectiveRewardReceivedDate: login.guildWeeklyObjectiveRewardReceivedDate,
            flGuildDailyObjectiveNoticeRemainingCoolTime: login.guildDailyObjectiveNoticeRemainingCoolTime);

    public void Init(
        PDGuild? guild, PDHeroGuildSkill[]? guildSkills, int nGuildMemberGrade, int nTotalGuildContributionPoint,
        int nGuildContributionPoint, int nGuildPoint, float flGuildRejoinRemainingTime, PDHeroGuildApplication[]? guildApplications,
        int nDailyGuildApplicationCount, DateTime dtDate, int nDailyGuildDonationCount, int nDailyGuildFarmQuestStartCount,
        PDHeroGuildFarmQuest? guildFarmQuest, int nDailyGuildFoodWarehouseStockCount, Guid guidReceivedGuildFoodWarehouseCollectionId,
        int nGuildMoralPoint, float flGuildAltarDefenseMissionRemainingCoolTime, DateTime dtGuildAltarRewardReceivedDate,
        PDHeroGuildMissionQuest? guildMissionQuest, DateTime dtGuildDailyRewardReceivedDate,
        PDGuildSupplySupportQuestPlay? guildSupplySupportQuestPlay, PDHeroGuildHuntingQuest? guildHuntingQuest,
        int nDailyGuildHuntingQuestStartCount, DateTime dtGuildHuntingDonationDate, DateTime dtGuildHuntingDonationRewardReceivedDate,
        int nGuildDailyObjectiveRewardReceivedNo, DateTime dtGuildWeeklyObjectiveRewardReceivedDate,
        float flGuildDailyObjectiveNoticeRemainingCoolTime)
    {
        Subscribe();
        m_csGuild = guild == null ? null : new(guild);
        m_csGuildMemberGrade = CsGameData.Instance.GetGuildMemberGrade(nGuildMemberGrade);
        m_listCsHeroGuildSkill.Refill((guildSkills ?? []).Select(skill => new CsHeroGuildSkill(skill)));
        (m_nTotalGuildContributionPoint, m_nGuildContributionPoint, m_nGuldPoint) = (nTotalGuildContributionPoint, nGuildContributionPoint, nGuildPoint);
        (m_nDailyGuildDonationCount, m_dtGuildDonationCountDate) = (nDailyGuildDonationCount, dtDate);
        (m_nDailyGuildApplicationCount, m_dtGuildApplicationCountDate) = (nDailyGuildApplicationCount, dtDate);
        m_dtGuildDailyRewardReceivedDate = dtGuildDailyRewardReceivedDate;
        GuildRejoinRemainingTime = flGuildRejoinRemainingTime;
        m_listCsHeroGuildApplication.Refill((guildApplications ?? []).Select(application => new CsHeroGuildApplication(application)));
        m_listCsGuildMember.Clear();
        m_listCsGuildApplication.Clear();
        m_listCsHeroGuildInvitation.Clear();
        SetGuildFarmQuestInfo(guildFarmQuest, nDailyGuildFarmQuestStartCount, dtDate);
        (m_nDailyGuildFoodWarehouseStockCount, m_dtGuildFoodWarehouseStockCountDate, m_guidReceivedGuildFoodWarehouseCollectionId) = (nDailyGuildFoodWarehouseStockCount, dtDate, guidReceivedGuildFoodWarehouseCollectionId);
        SetGuildAltar(nGuildMoralPoint, dtDate, flGuildAltarDefenseMissionRemainingCoolTime, dtGuildAltarRewardReceivedDate);
        SetGuildMission(guildMissionQuest);
        (m_nDailyGuildHuntingQuestStartCount, m_dtGuildHuntingQuestStartCountDate) = (nDailyGuildHuntingQuestStartCount, dtDate);
        SetGuildHunting(guildHuntingQuest);
        (m_dtGuildHuntingDonationDate, m_dtGuildHuntingDonationRewardReceivedDate) = (dtGuildHuntingDonationDate, dtGuildHuntingDonationRewardReceivedDate);
        SetGuildSupplySupport(guildSupplySupportQuestPlay);
        (m_nGuildDailyObjectiveRewardReceivedNo, m_dtGuildDailyObjectiveRewardReceivedDate, m_dtGuildWeeklyObjectiveRewardReceivedDate) = (nGuildDailyObjectiveRewardReceivedNo, dtDate, dtGuildWeeklyObjectiveRewardReceivedDate);
        GuildDailyObjectiveNoticeRemainingCoolTime = flGuildDailyObjectiveNoticeRemainingCoolTime;
    }

    public Guid GuildId => m_csGuild?.Id ?? default;
    public string GuildName => m_csGuild?.Name ?? "";
    public string Notice => m_csGuild?.Notice ?? "";
    public long Fund => m_csGuild?.Fund ?? 0;
    public int BuildingPoint => m_csGuild?.BuildingPoint ?? 0;
    public CsGuildMemberGrade? MyGuildMemberGrade => m_csGuildMemberGrade;

    /// <summary>A guild is as large as its hall; -1 without a guild.</summary>
    public int Level => m_csGuild == null ? -1 : m_csGuild.GetGuildBuildingInstance(kGuildBuilding_Lobby)?.Level ?? 1;

    /// <summary>Somebody wants to join, and the hero may answer.</summary>
    public bool HasApplications => m_csGuild is { ApplicationCount: > 0 } && m_csGuildMemberGrade is { ApplicationAcceptanceEnabled: true };

    /// <summary>One of the guild's gifts waits to be taken.</summary>
    public bool HasGift(EnHelper enHelper) => m_csGuild != null && Gifts.Exists(gift => gift.Helper == enHelper && gift.State == EnGift.Ready);

    /// <summary>Something of the guild waits for the hero: an answer, a donation or a gift.</summary>
    public bool CheckGuild() => m_csGuild != null && (HasApplications || CanDonate || Gifts.Exists(gift => gift.State == EnGift.Ready));

    /// <summary>Something of the guild may have changed: after every answer and event, and at midnight. Its quests are followed by this, too.</summary>
    public event Delegate? EventChanged;

    protected override void Heard() => EventChanged?.Invoke();

    /// <summary>Everything is open again.</summary>
    public override void NewDay(DateTime dtDate)
    {
        UpdateGuildFarmQuestState(false);
        UpdateGuildMission(false);
        Heard();
    }
}
