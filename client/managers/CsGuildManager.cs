using ClientCommon;

namespace Mrvn;

/// <summary>The hero's guild.</summary>
[Properties]
public partial class CsGuildManager : CsManager
{
    public static CsGuildManager Instance => CsSingleton<CsGuildManager>.GetInstance();

    CsGuild? m_csGuild;
    CsGuildMemberGrade? m_csGuildMemberGrade;
    readonly List<CsHeroGuildSkill> m_listCsHeroGuildSkill = [];
    int m_nTotalGuildContributionPoint;
    int m_nGuildContributionPoint;
    CsGuildSupplySupportQuestPlay? m_csGuildSupplySupportQuestPlay;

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
        (m_nTotalGuildContributionPoint, m_nGuildContributionPoint) = (nTotalGuildContributionPoint, nGuildContributionPoint);
        m_csGuildSupplySupportQuestPlay = guildSupplySupportQuestPlay == null ? null : new(guildSupplySupportQuestPlay);
    }

    public void SendGuildCall(int nSlotIndex) => Command(new GuildCallCommandBody { slotIndex = nSlotIndex });

    public void SendGuildMemberTabInfo() => Command(new GuildMemberTabInfoCommandBody());

    public string GuildName => m_csGuild?.Name ?? "";

    public bool CheckGuild() => false;
    public bool CheckWeeklyObjectiveSettingEnabled() => false;

    // Places of the guild

    /// <summary>The hero stands at the altar.</summary>
    public bool AltarEnter { get; private set; }

    public event Delegate<bool>? EventGuildAltarGoOut;

    public void GuildAltarGoOut(bool bEnter)
    {
        AltarEnter = bEnter;
        EventGuildAltarGoOut?.Invoke(bEnter);
    }

    public event Delegate<bool>? EventFarmInteractionArea;
    public void FarmInteractionArea(bool bEnter) => EventFarmInteractionArea?.Invoke(bEnter);
    public event Delegate? EventUpdateFarmQuestState;
    public void OnEventUpdateFarmQuestState() => EventUpdateFarmQuestState?.Invoke();

    public void GuildSpiritArea(bool bEnter) { }
    public bool IsGuildFarmQuestInteractionNpc(int nNpcId) => false;
    public bool IsGuildMissionQuestObject(int nObjectId) => false;
    public bool IsGuildHuntingQuestObject(int nObjectId) => false;
}
