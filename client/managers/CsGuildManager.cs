/*
 * Holds the hero's membership of a guild, his rank and his points, and loads the state of the
 * guild's activities at login. Login hands the server's answer to Init, which fills the fields and
 * lists that the other guild features then keep up to date from responses and events. A null
 * m_csGuild means that the hero has no guild, and the properties here answer with defaults in that
 * case. After server messages and at midnight, Heard raises EventChanged so that views can look
 * again.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The hero's guild. Each activity has a file of its own. The guild's own data is in <see cref="Guild"/>.</summary>
[Properties]
public partial class CsGuildManager : CsManager
{
    public static CsGuildManager Instance => CsSingleton<CsGuildManager>.GetInstance();

    /// <summary>
    /// Null while the hero has no guild. Code that reads it has to allow for that, since a
    /// banishment can clear it at any moment between two messages.
    /// </summary>
    CsGuild? m_csGuild;
    /// <summary>
    /// The hero's rank with its permissions, looked up from a grade number. Permission checks use
    /// patterns such as { ApplicationAcceptanceEnabled: true }, which are false for null, so no
    /// rank means no permission.
    /// </summary>
    CsGuildMemberGrade? m_csGuildMemberGrade;
    int m_nTotalGuildContributionPoint;
    int m_nGuildContributionPoint;
    int m_nGuldPoint;

    /// <summary>
    /// The arguments are named because Init takes long runs of int and DateTime, where two swapped
    /// values would compile unnoticed. A new field of the login needs a parameter there and a line
    /// here.
    /// </summary>
    public override void Login(HeroLoginResponseBody login) =>
        Init(
            guild: login.guild, guildSkills: login.guildSkills, nGuildMemberGrade: login.guildMemberGrade,
            nTotalGuildContributionPoint: login.totalGuildContributionPoint, nGuildContributionPoint: login.guildContributionPoint,
            nGuildPoint: login.guildPoint,
            flGuildRejoinRemainingTime: login.guildRejoinRemainingTime,
            guildApplications: login.guildApplications,
            nDailyGuildApplicationCount: login.dailyGuildApplicationCount, dtDate: login.date,
            nDailyGuildDonationCount: login.dailyGuildDonationCount, nDailyGuildFarmQuestStartCount: login.dailyGuildFarmQuestStartCount,
            guildFarmQuest: login.guildFarmQuest, nDailyGuildFoodWarehouseStockCount: login.dailyGuildFoodWarehouseStockCount,
            guidReceivedGuildFoodWarehouseCollectionId: login.receivedGuildFoodWarehouseCollectionId,
            nGuildMoralPoint: login.guildMoralPoint,
            flGuildAltarDefenseMissionRemainingCoolTime: login.guildAltarDefenseMissionRemainingCoolTime,
            dtGuildAltarRewardReceivedDate: login.guildAltarRewardReceivedDate, guildMissionQuest: login.guildMissionQuest,
            dtGuildDailyRewardReceivedDate: login.guildDailyRewardReceivedDate,
            guildSupplySupportQuestPlay: login.guildSupplySupportQuestPlay,
            guildHuntingQuest: login.guildHuntingQuest, nDailyGuildHuntingQuestStartCount: login.dailyGuildHuntingQuestStartCount,
            dtGuildHuntingDonationDate: login.guildHuntingDonationDate,
            dtGuildHuntingDonationRewardReceivedDate: login.guildHuntingDonationRewardReceivedDate,
            nGuildDailyObjectiveRewardReceivedNo: login.guildDailyObjectiveRewardReceivedNo,
            dtGuildWeeklyObjectiveRewardReceivedDate: login.guildWeeklyObjectiveRewardReceivedDate,
            flGuildDailyObjectiveNoticeRemainingCoolTime: login.guildDailyObjectiveNoticeRemainingCoolTime);

    /// <summary>
    /// Replaces the state with what the server sent at login. The guild, the arrays and the quests
    /// may be null, meaning that there is none. The one dtDate marks the day that the daily counts
    /// belong to, while dates of claimed rewards are passed separately. The guild has to be set
    /// first, because the mission and supply steps raise events whose listeners may read it.
    /// </summary>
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
        // Turns the grade number into the rank object from the game data; later appointments do
        // the same.
        m_csGuildMemberGrade = CsGameData.Instance.GetGuildMemberGrade(nGuildMemberGrade);
        // A null array counts as an empty one, so skills left from an earlier login don't stay.
        m_listCsHeroGuildSkill.Refill((guildSkills ?? []).Select(skill => new CsHeroGuildSkill(skill)));
        (m_nTotalGuildContributionPoint, m_nGuildContributionPoint, m_nGuldPoint) = (
            nTotalGuildContributionPoint,
            nGuildContributionPoint,
            nGuildPoint
        );
        (m_nDailyGuildDonationCount, m_dtGuildDonationCountDate) = (nDailyGuildDonationCount, dtDate);
        (m_nDailyGuildApplicationCount, m_dtGuildApplicationCountDate) = (nDailyGuildApplicationCount, dtDate);
        // The date of the last claim itself, not dtDate, since the reward may have been claimed on
        // an earlier day.
        m_dtGuildDailyRewardReceivedDate = dtGuildDailyRewardReceivedDate;
        GuildRejoinRemainingTime = flGuildRejoinRemainingTime;
        m_listCsHeroGuildApplication.Refill((guildApplications ?? []).Select(application => new CsHeroGuildApplication(application)));
        // No argument fills these three lists, so they are emptied; otherwise members,
        // applications and invitations from an earlier login would still show.
        m_listCsGuildMember.Clear();
        m_listCsGuildApplication.Clear();
        m_listCsHeroGuildInvitation.Clear();
        SetGuildFarmQuestInfo(guildFarmQuest, nDailyGuildFarmQuestStartCount, dtDate);
        (m_nDailyGuildFoodWarehouseStockCount, m_dtGuildFoodWarehouseStockCountDate, m_guidReceivedGuildFoodWarehouseCollectionId) = (
            nDailyGuildFoodWarehouseStockCount,
            dtDate,
            guidReceivedGuildFoodWarehouseCollectionId
        );
        SetGuildAltar(nGuildMoralPoint, dtDate, flGuildAltarDefenseMissionRemainingCoolTime, dtGuildAltarRewardReceivedDate);
        // Raises EventUpdateMissionState already, so a listener that reads hunting, supply or
        // objective data at this point still gets the values from before.
        SetGuildMission(guildMissionQuest);
        (m_nDailyGuildHuntingQuestStartCount, m_dtGuildHuntingQuestStartCountDate) = (nDailyGuildHuntingQuestStartCount, dtDate);
        SetGuildHunting(guildHuntingQuest);
        (m_dtGuildHuntingDonationDate, m_dtGuildHuntingDonationRewardReceivedDate) = (
            dtGuildHuntingDonationDate,
            dtGuildHuntingDonationRewardReceivedDate
        );
        // Raises EventUpdateSupplySupportState, whose listeners can read the start count through
        // m_csGuild; that was set at the top.
        SetGuildSupplySupport(guildSupplySupportQuestPlay);
        (m_nGuildDailyObjectiveRewardReceivedNo, m_dtGuildDailyObjectiveRewardReceivedDate, m_dtGuildWeeklyObjectiveRewardReceivedDate) = (
            nGuildDailyObjectiveRewardReceivedNo,
            dtDate,
            dtGuildWeeklyObjectiveRewardReceivedDate
        );
        // The property takes the time left, as the server sends it, not a moment in time.
        GuildDailyObjectiveNoticeRemainingCoolTime = flGuildDailyObjectiveNoticeRemainingCoolTime;
    }

    public Guid GuildId => m_csGuild?.Id ?? default;
    public string GuildName => m_csGuild?.Name ?? "";
    public string Notice => m_csGuild?.Notice ?? "";
    /// <summary>
    /// Gives 0 without a guild as well as for an empty fund; Level tells the two apart, being -1
    /// without a guild.
    /// </summary>
    public long Fund => m_csGuild?.Fund ?? 0;
    public int BuildingPoint => m_csGuild?.BuildingPoint ?? 0;
    /// <summary>
    /// Null when the hero has no rank, so callers have to check before they read a permission.
    /// </summary>
    public CsGuildMemberGrade? MyGuildMemberGrade => m_csGuildMemberGrade;

    /// <summary>The guild's level, which is that of its main hall; -1 without a guild.</summary>
    public int Level => m_csGuild == null ? -1 : m_csGuild.GetGuildBuildingInstance(kGuildBuilding_Lobby)?.Level ?? 1;

    /// <summary>Whether there are applications that the hero is permitted to answer.</summary>
    public bool HasApplications => m_csGuild is { ApplicationCount: > 0 } && m_csGuildMemberGrade is { ApplicationAcceptanceEnabled: true };

    /// <summary>Whether this guild reward can be claimed.</summary>
    public bool HasGift(EnHelper enHelper) =>
        m_csGuild != null && Gifts.Exists(gift => gift.Helper == enHelper && gift.State == EnGift.Ready);

    /// <summary>Whether something in the guild needs the hero's attention: an application, a donation or a reward.</summary>
    public bool CheckGuild() => m_csGuild != null && (HasApplications || CanDonate || Gifts.Exists(gift => gift.State == EnGift.Ready));

    /// <summary>
    /// Something about the guild may have changed. Raised after every response and server event, and at midnight; also used to track its
    /// quests.
    /// </summary>
    public event Delegate? EventChanged;

    /// <summary>
    /// Turns the base class's hook into an event, so views can follow the guild without subscribing
    /// to the separate events.
    /// </summary>
    protected override void Heard() => EventChanged?.Invoke();

    /// <summary>The daily limits are reset.</summary>
    public override void NewDay(DateTime dtDate)
    {
        UpdateGuildFarmQuestState(false);
        // False asks for a refresh and not a reset: the mission fields aren't cleared here, and
        // EventUpdateMissionState makes listeners read the state again under the new date.
        UpdateGuildMission(false);
        // Called by hand because midnight brings no server message that would lead to it, and
        // last, so that listeners of EventChanged come after those of the quests.
        Heard();
    }
}
