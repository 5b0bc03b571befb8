/*
 * Handles what members put into the guild and get out of it: donations, building and skill levels,
 * gifts and rankings. Replies that change contribution or funds go through Earn, which compares
 * the new totals with the old ones, shows the gains and raises the fund event; the handler's own
 * event follows. Server events about the guild's points, funds and buildings store the new value
 * and raise an event without a toast. Building and skill replies rely on an id remembered from the
 * request. Gift rows hold delegates, so one cached list stays current.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>A reward that the guild gives to every member, and whether the hero can claim it.</summary>
public sealed record CsGuildGift(
    string NameKey,
    string DescriptionKey,
    Func<CsItemReward?> Reward,
    Func<EnGift> GetState,
    Action Take,
    EnHelper Helper
)
{
    /// <summary>
    /// Evaluated again at each read, so a row reflects the present dates and counters even though
    /// the list is built once.
    /// </summary>
    public EnGift State => GetState();
}

// Donations, buildings, skills and rewards.
public partial class CsGuildManager
{
    const int kGuildBuilding_Lobby = 1, c_nGold = 1;

    readonly List<CsHeroGuildSkill> m_listCsHeroGuildSkill = [];
    [Daily] int m_nDailyGuildDonationCount;
    [Daily] DateTime m_dtGuildDonationCountDate;
    /// <summary>
    /// Not a counter to be reset: the claim lapses by itself once IsToday no longer matches this
    /// date.
    /// </summary>
    DateTime m_dtGuildDailyRewardReceivedDate;
    /// <summary>
    /// The building named in the level-up request, stored by the callback given to Command. The
    /// reply handler takes only the level and the fund from the response, so it needs this to know
    /// which building to change.
    /// </summary>
    int m_nBuildingId;
    /// <summary>
    /// The same for skills: the reply supplies the level, and this supplies the skill it belongs
    /// to.
    /// </summary>
    int m_nSkillId;

    public event Delegate? EventGuildDonate;
    public event Delegate? EventGuildBuildingLevelUp;
    public event Delegate? EventGuildBuildingLevelUpEvent;
    public event Delegate? EventGuildSkillLevelUp;
    public event Delegate? EventGuildFundChanged;
    public event Delegate? EventGuildBuildingPointChanged;
    public event Delegate? EventGuildMoralPointChanged;
    public event Delegate? EventGuildDailyRewardReceive;
    public event Delegate<CsGuildRanking?, List<CsGuildRanking>>? EventServerGuildRanking;
    public event Delegate<CsGuildRanking?, List<CsGuildRanking>>? EventNationGuildRanking;

    /// <summary>
    /// The rows of the guild rewards window, also used for the menu's notification dot. A feature that rewards all members adds its own
    /// here.
    /// </summary>
    public List<CsGuildGift> Gifts => field ??=
    [
        new("A58_TXT_00022", "A58_TXT_00023", () => CsGameData.Instance.GetGuildLevel(Level)?.DailyItemReward,
            () => IsToday(m_dtGuildDailyRewardReceivedDate) ? EnGift.Taken : EnGift.Ready,
            SendGuildDailyRewardReceive,
            EnHelper.GuildDailyReward
        ),
        new(
            "A58_TXT_00026",
            "A58_TXT_00027",
            () => Pantry?.ItemRewardFullLevel,
            () => StateOf(IsShareGiven, m_guidReceivedGuildFoodWarehouseCollectionId == m_csGuild?.FoodWarehouseCollectionId),
            SendGuildFoodWarehouseRewardReceive, EnHelper.GuildFoodWarehouse),
        new(
            "A58_TXT_00024",
            "A58_TXT_00025",
            () => CsGameData.Instance.GetGuildLevel(Level)?.AltarItemReward,
            () => StateOf(IsAltarFull, IsToday(m_dtGuildAltarRewardReceivedDate)),
            SendGuildAltarRewardReceive, EnHelper.GuildAltarReward),
        new(
            "A58_TXT_00028",
            "A58_TXT_00029",
            () => CsGameData.Instance.GetItemReward(CsGameConfig.Instance.GuildHuntingDonationCompletionItemRewardId),
            () => StateOf(IsLodgeFull, IsToday(m_dtGuildHuntingDonationRewardReceivedDate)),
            SendGuildHuntingDonationRewardReceive,
            EnHelper.GuildHunting
        ),
    ];

    /// <summary>
    /// Compares calendar days, not elapsed time. A reward taken at 23:50 counts as taken for ten
    /// minutes, until CurrentDateTime passes midnight.
    /// </summary>
    static bool IsToday(DateTime dtDate) => dtDate.Date == MyHero.CurrentDateTime.Date;
    /// <summary>
    /// Not being due wins over having been taken: StateOf(false, true) gives Later, StateOf(true,
    /// true) Taken and StateOf(true, false) Ready.
    /// </summary>
    static EnGift StateOf(bool bDue, bool bTaken) => !bDue ? EnGift.Later : bTaken ? EnGift.Taken : EnGift.Ready;

    /// <summary>
    /// Returns null for a skill that has no entry yet; the level-up handler uses that to decide
    /// between updating and adding.
    /// </summary>
    public CsHeroGuildSkill? GetHeroGulildSkill(int nGuildSkillId) => m_listCsHeroGuildSkill.Find(skill => skill.Id == nGuildSkillId);

    /// <summary>Whether the hero can still donate today and can afford one of the donations.</summary>
    public bool CanDonate =>
        m_nDailyGuildDonationCount < MyHero.VipLevel?.GuildDonationMaxCount && CsGameData.Instance.GuildDonationEntryList.Exists(CanPay);

    /// <summary>
    /// Money type 1 is paid in gold and any other type is checked against dia. Having exactly the
    /// price is enough. CanDonate uses this as its predicate, after a limit check that is false
    /// while the VIP level is null.
    /// </summary>
    public static bool CanPay(CsGuildDonationEntry entry) => (entry.MoneyType == c_nGold ? MyHero.Gold : MyHero.Dia) >= entry.MoneyAmount;

    public void SendGuildDonate(int nEntryId) => Command(new GuildDonateCommandBody { entryId = nEntryId });
    public void SendGuildDailyRewardReceive() => Command(new GuildDailyRewardReceiveCommandBody());
    public void SendServerGuildRanking() => Command(new ServerGuildRankingCommandBody());
    public void SendNationGuildRanking() => Command(new NationGuildRankingCommandBody());

    public void SendGuildBuildingLevelUp(int nBuildingId) =>
        Command(new GuildBuildingLevelUpCommandBody { buildingId = nBuildingId }, () => m_nBuildingId = nBuildingId);

    public void SendGuildSkillLevelUp(int nSkillId) =>
        Command(new GuildSkillLevelUpCommandBody { skillId = nSkillId }, () => m_nSkillId = nSkillId);

    /// <summary>Updates the hero's contribution and the guild's funds, and shows the player what was gained.</summary>
    void Earn(int nContributionPoint, int? nTotalContributionPoint, long lFund)
    {
        // The gains must be taken before the totals are overwritten. Going from 120 to 150
        // contribution points announces 30, while a fund that falls from 5000 to 4000 gives -1000
        // and no toast.
        var (nMore, lMore) = (nContributionPoint - m_nGuildContributionPoint, lFund - Fund);
        (m_nGuildContributionPoint, m_nTotalGuildContributionPoint) = (
            nContributionPoint,
            nTotalContributionPoint ?? m_nTotalGuildContributionPoint
        );
        m_csGuild?.Fund = lFund;
        if (nMore > 0)
            ToastGain("PUBLIC_GET_GUILDC", nMore);
        // Without a guild the assignment above stored nothing, so the difference would not be a
        // real gain.
        if (lMore > 0 && m_csGuild != null)
            ToastGain("PUBLIC_GET_GUILDM", lMore);
        EventGuildFundChanged?.Invoke(); // the server only notifies the other members
    }

    /// <summary>The same for guild activities that also give building points.</summary>
    void Earn(int nContributionPoint, int nTotalContributionPoint, long lFund, int nBuildingPoint)
    {
        // Taken before the new value is stored, for the same reason as in the other overload.
        var nMore = nBuildingPoint - BuildingPoint;
        // This raises the fund event while BuildingPoint still has its old value. Listeners that
        // need the new building points must wait for the event at the end.
        Earn(nContributionPoint, nTotalContributionPoint, lFund);
        m_csGuild?.BuildingPoint = nBuildingPoint;
        if (nMore > 0 && m_csGuild != null)
            ToastGain("PUBLIC_GET_GUILDB", nMore);
        EventGuildBuildingPointChanged?.Invoke();
    }

    static void ToastGain(string strKey, long lGain) =>
        CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Normal, CsConfiguration.Instance.GetString(strKey, lGain));

    void OnEventResGuildDonate(int nReturnCode, GuildDonateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0016", 3))
            return;
        (m_nDailyGuildDonationCount, m_dtGuildDonationCountDate) = (responseBody.dailyDonationCount, responseBody.date);
        (MyHero.Gold, MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.gold, responseBody.ownDia, responseBody.unOwnDia);
        // The donation count and the hero's money are stored before this call, because Earn
        // already raises an event whose listeners may read them.
        Earn(responseBody.contributionPoint, responseBody.totalContributionPoint, responseBody.fund);
        EventGuildDonate?.Invoke();
    }

    void OnEventResGuildBuildingLevelUp(int nReturnCode, GuildBuildingLevelUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0019", 6))
            return;
        // Passing the present contribution makes its difference zero, and null keeps the total, so
        // only the fund changes. A fund reduced by the cost shows no toast.
        Earn(m_nGuildContributionPoint, null, responseBody.fund);
        SetBuildingLevel(m_nBuildingId, responseBody.level);
        EventGuildBuildingLevelUp?.Invoke();
    }

    void OnEventResGuildSkillLevelUp(int nReturnCode, GuildSkillLevelUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0020", 3))
            return;
        // The first level of a skill has no entry to update, so one is added under the remembered
        // id.
        if (GetHeroGulildSkill(m_nSkillId) is { } skill)
            skill.Level = responseBody.level;
        else
            m_listCsHeroGuildSkill.Add(new(m_nSkillId, responseBody.level));
        // Handing back the present fund leaves it unchanged, so only a change in contribution can
        // count here. The fund event is still raised.
        Earn(responseBody.contributionPoint, null, Fund);
        ApplyStrength(responseBody.maxHp);
        EventGuildSkillLevelUp?.Invoke();
    }

    void OnEventResGuildDailyRewardReceive(int nReturnCode, GuildDailyRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0027", 2))
            return;
        // Turns the daily gift row to Taken until the date changes.
        m_dtGuildDailyRewardReceivedDate = responseBody.date;
        MergeRewards(responseBody.changedInventorySlots);
        EventGuildDailyRewardReceive?.Invoke();
    }

    void OnEventResServerGuildRanking(int nReturnCode, ServerGuildRankingResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "", 0))
            EventServerGuildRanking?.Invoke(Ranking(responseBody.myGuildRanking), Rankings(responseBody.guildRankings));
    }

    void OnEventResNationGuildRanking(int nReturnCode, NationGuildRankingResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "", 0))
            EventNationGuildRanking?.Invoke(Ranking(responseBody.myGuildRanking), Rankings(responseBody.guildRankings));
    }

    /// <summary>
    /// A null row stays null, so listeners of both ranking events must expect no ranking for the
    /// hero's own guild.
    /// </summary>
    static CsGuildRanking? Ranking(PDGuildRanking? row) => row == null ? null : new(row);
    /// <summary>
    /// A null array becomes an empty list, so listeners can go through the rows without a null
    /// check.
    /// </summary>
    static List<CsGuildRanking> Rankings(PDGuildRanking[]? rows) => [.. (rows ?? []).Select(row => new CsGuildRanking(row))];

    // Donations and buildings of other members

    void SetBuildingLevel(int nBuildingId, int nLevel)
    {
        // Serves both the hero's own level-up and that of another member. An unknown building or a
        // missing guild is skipped, but the battle power is refreshed either way.
        m_csGuild?.GetGuildBuildingInstance(nBuildingId)?.Level = nLevel;
        MyHero.UpdateBattlePower(false);
    }

    void OnEventEvtGuildFundChanged(SEBGuildFundChangedEventBody eventBody)
    {
        // The new total replaces the old one without going through Earn, so no gain is announced.
        m_csGuild?.Fund = eventBody.fund;
        EventGuildFundChanged?.Invoke();
    }

    void OnEventEvtGuildBuildingPointChanged(SEBGuildBuildingPointChangedEventBody eventBody)
    {
        m_csGuild?.BuildingPoint = eventBody.buildingPoint;
        EventGuildBuildingPointChanged?.Invoke();
    }

    void OnEventEvtGuildMoralPointChanged(SEBGuildMoralPointChangedEventBody eventBody)
    {
        // The points and their date belong together and are written as a pair. Without a guild
        // neither is stored, yet the event is raised.
        if (m_csGuild != null)
            (m_csGuild.MoralPoint, m_csGuild.MoralPointDate) = (eventBody.moralPoint, eventBody.date);
        EventGuildMoralPointChanged?.Invoke();
    }

    void OnEventEvtGuildBuildingLevelUp(SEBGuildBuildingLevelUpEventBody eventBody)
    {
        // The event names the building itself, so the id remembered for the hero's own request is
        // not used or disturbed.
        SetBuildingLevel(eventBody.buildingId, eventBody.buildingLevel);
        EventGuildBuildingLevelUpEvent?.Invoke();
    }
}
