/*
 * Requests missed rewards, task consignments and halidom rewards, and applies the server's answers
 * to MyHero. A Send method hands a request body to Command, and where the handler will need an id
 * from the request, a callback keeps it in a field. The OnEventRes handler checks the return code
 * first, updates the hero with the answer and the kept id, and only then notifies the views
 * through Hub. The OnEventEvt handlers take event bodies, which have no return code to check.
 * Weekly halidom marks are also tested against the current week.
 */
using ClientCommon;

namespace Mrvn;

// Rewards of missed days, tasks that others do for the hero, and the week's halidoms.
public partial class CsCommandEventManager
{
    /// <summary>
    /// Written by both single retrievals, gold and dia, and read by both handlers, so it holds the
    /// id of whichever request wrote it last.
    /// </summary>
    int m_nRetrievalId;
    /// <summary>
    /// Shared in the same way by the two ways of completing a consignment. It names the entry to
    /// remove when the answer arrives.
    /// </summary>
    Guid m_guidInstanceId;
    int m_nFearAltarElementalId;
    /// <summary>
    /// On success this number replaces the hero's weekly one, whereas the elemental id above is
    /// added to a list.
    /// </summary>
    int m_nFearAltarHalidomCollectionRewardNo;

    /// <summary>
    /// The handler takes only the new count from the answer and pairs it with the id kept here.
    /// </summary>
    public void SendRetrieveGold(int nRetrievalId) =>
        Command(new RetrieveGoldCommandBody { retrievalId = nRetrievalId }, () => m_nRetrievalId = nRetrievalId);

    /// <summary>
    /// No id needs to be kept, because the answer lists the retrievals with their own ids and
    /// counts.
    /// </summary>
    public void SendRetrieveGoldAll() => Command(new RetrieveGoldAllCommandBody());

    public void SendRetrieveDia(int nRetrievalId) =>
        Command(new RetrieveDiaCommandBody { retrievalId = nRetrievalId }, () => m_nRetrievalId = nRetrievalId);

    public void SendRetrieveDiaAll() => Command(new RetrieveDiaAllCommandBody());

    /// <summary>
    /// Passes Command's result on to the caller. Nothing is kept, because the answer carries the
    /// consignment itself.
    /// </summary>
    public bool SendTaskConsignmentStart(int nConsignmentId, int nUseExpItemId) =>
        Command(new TaskConsignmentStartCommandBody { consignmentId = nConsignmentId, useExpItemId = nUseExpItemId });

    public void SendTaskConsignmentComplete(Guid guidInstanceId) =>
        Command(new TaskConsignmentCompleteCommandBody { instanceId = guidInstanceId }, () => m_guidInstanceId = guidInstanceId);

    public void SendTaskConsignmentImmediatelyComplete(Guid guidInstanceId) =>
        Command(new TaskConsignmentImmediatelyCompleteCommandBody { instanceId = guidInstanceId }, () => m_guidInstanceId = guidInstanceId);

    public void SendFearAltarHalidomElementalRewardReceive(int nElementalId) => Command(
        new FearAltarHalidomElementalRewardReceiveCommandBody { elementalId = nElementalId },
        () => m_nFearAltarElementalId = nElementalId
    );

    public void SendFearAltarHalidomCollectionRewardReceive(int nRewardNo) => Command(
        new FearAltarHalidomCollectionRewardReceiveCommandBody { rewardNo = nRewardNo },
        () => m_nFearAltarHalidomCollectionRewardNo = nRewardNo
    );

    void OnEventResRetrieveGold(int nReturnCode, RetrieveGoldResponseBody responseBody)
    {
        // A failed request ends here, before anything about the hero has changed, and the views
        // get no retrieval event.
        if (!Succeeded(nReturnCode, "A107_ERROR_001", 3))
            return;
        MyHero.UpdateHeroRetrieval(m_nRetrievalId, responseBody.retrievalCount);
        // The answer holds the new total and not the gain: a hero with 500 gold who gets 200
        // receives 700 here, so the value is assigned and never added. The same goes for the dia
        // in the handlers below.
        MyHero.Gold = responseBody.gold;
        MergeSlots(responseBody.changedInventorySlots);
        // ApplyExp has to run before the Hub call, as its result tells the views whether the hero
        // gained a level. The gain itself, acquiredExp, is only passed on for display.
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        Hub.OnEventRetrieveGold(bLevelUp, responseBody.acquiredExp);
    }

    void OnEventResRetrieveGoldAll(int nReturnCode, RetrieveGoldAllResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A107_ERROR_002", 1))
            return;
        UpdateRetrievals(responseBody.retrievals);
        MyHero.Gold = responseBody.gold;
        MergeSlots(responseBody.changedInventorySlots);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        Hub.OnEventRetrieveGoldAll(bLevelUp, responseBody.acquiredExp);
    }

    /// <summary>
    /// Follows the same path as the gold retrieval, including the shared id field, but sets the two
    /// dia balances instead of the gold.
    /// </summary>
    void OnEventResRetrieveDia(int nReturnCode, RetrieveDiaResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A107_ERROR_003", 3))
            return;
        MyHero.UpdateHeroRetrieval(m_nRetrievalId, responseBody.retrievalCount);
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        MergeSlots(responseBody.changedInventorySlots);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        Hub.OnEventRetrieveDia(bLevelUp, responseBody.acquiredExp);
    }

    void OnEventResRetrieveDiaAll(int nReturnCode, RetrieveDiaAllResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A107_ERROR_004", 1))
            return;
        UpdateRetrievals(responseBody.retrievals);
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        MergeSlots(responseBody.changedInventorySlots);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        Hub.OnEventRetrieveDiaAll(bLevelUp, responseBody.acquiredExp);
    }

    /// <summary>
    /// Used by both "all" handlers. A null array counts as empty and changes nothing. Otherwise
    /// only the listed ids are updated: a single entry with id 3 and count 1 leads to one call for
    /// retrieval 3.
    /// </summary>
    static void UpdateRetrievals(PDHeroRetrieval[]? retrievals)
    {
        foreach (var retrieval in retrievals ?? [])
            MyHero.UpdateHeroRetrieval(retrieval.retrievalId, retrieval.count);
    }

    void OnEventEvtRetrievalProgressCountUpdated(SEBRetrievalProgressCountUpdatedEventBody eventBody)
    {
        MyHero.UpdateHeroRetrievalProgressCount(eventBody.progressCount);
        Hub.OnEventRetrievalProgressCountUpdated();
    }

    /// <summary>
    /// Starting a consignment also affects the daily achievement points, so they are taken from
    /// this answer together with the consignment, the start count and the changed slots.
    /// </summary>
    void OnEventResTaskConsignmentStart(int nReturnCode, TaskConsignmentStartResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A109_ERROR_001", 7))
            return;
        MyHero.AchievementDailyPoint = responseBody.achievementDailyPoint;
        MyHero.UpdateHeroTaskConsignment(responseBody.taskConsignment);
        MyHero.UpdateHeroTaskConsignmentStartCount(responseBody.startCount);
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventTaskConsignmentStart();
    }

    void OnEventResTaskConsignmentComplete(int nReturnCode, TaskConsignmentCompleteResponseBody responseBody)
    {
        // The page asks as soon as the time is up, which may be a moment too early.
        const int nUnknown = 101, nNotYet = 102;
        // The two early codes are tested first, so Succeeded is not even called for them and the
        // handler ends silently. The consignment stays in the hero's list. Any other code goes
        // through the usual check.
        if (nReturnCode is nUnknown or nNotYet || !Succeeded(nReturnCode))
            return;
        // The handler takes the consignment's id from the request, so this relies on the field
        // still holding the id that was sent.
        MyHero.RemoveHeroTaskConsignment(m_guidInstanceId);
        MergeSlots(responseBody.changedInventorySlots);
        UpdateGuild(
            responseBody.guildContributionPoint,
            responseBody.totalGuildContributionPoint,
            responseBody.giFund,
            responseBody.giBuildingPoint
        );
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        Hub.OnEventTaskConsignmentComplete(bLevelUp, responseBody.acquiredExp);
    }

    /// <summary>
    /// Differs from the ordinary completion in two ways: no return code is passed over silently,
    /// and the gold is set from the answer.
    /// </summary>
    void OnEventResTaskConsignmentImmediatelyComplete(int nReturnCode, TaskConsignmentImmediatelyCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        MyHero.Gold = responseBody.gold;
        MyHero.RemoveHeroTaskConsignment(m_guidInstanceId);
        MergeSlots(responseBody.changedInventorySlots);
        UpdateGuild(
            responseBody.guildContributionPoint,
            responseBody.totalGuildContributionPoint,
            responseBody.giFund,
            responseBody.giBuildingPoint
        );
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        Hub.OnEventTaskConsignmentImmediatelyComplete(bLevelUp, responseBody.acquiredExp);
    }

    /// <summary>
    /// Takes over the guild values that come with a completed consignment. The first two belong to
    /// the guild manager, the last two to the guild itself.
    /// </summary>
    static void UpdateGuild(int nContributionPoint, int nTotalContributionPoint, long lFund, int nBuildingPoint)
    {
        var guilds = CsGuildManager.Instance;
        // A hero without a guild has nothing to update. The return comes before both assignments,
        // so the contribution points stay as they were, too.
        if (guilds.Guild is not { } guild)
            return;
        (guilds.GuildContributionPoint, guilds.TotalGuildContributionPoint) = (nContributionPoint, nTotalContributionPoint);
        (guild.Fund, guild.BuildingPoint) = (lFund, nBuildingPoint);
    }

    /// <summary>These two are requested inside the dungeon, where error texts are shown in a different way.</summary>
    static bool SucceededInDungeon(int nReturnCode, string strKey)
    {
        // FailureText gives null for a successful code, so a text here means failure. It goes to
        // OnEventAlert, and the caller must stop when it gets false.
        if (FailureText(nReturnCode, strKey, 2) is not { } strFailure)
            return true;
        CsErrorMessageManager.Instance.OnEventAlert(strFailure);
        return false;
    }

    /// <summary>A response may arrive after its week has ended: the items still count, but not the weekly marks.</summary>
    static bool IsThisWeek(DateTime dtWeekStart) => MyHero.CurrentDateTime.Date <= dtWeekStart.Date.AddDays(6);

    void OnEventResFearAltarHalidomElementalRewardReceive(int nReturnCode, FearAltarHalidomElementalRewardReceiveResponseBody responseBody)
    {
        if (!SucceededInDungeon(nReturnCode, "A116_ERROR_007"))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        // For a week that starts on the 3rd, answers count up to the end of the 9th. From the 10th
        // on, the handler ends here, so neither the weekly list nor the views hear of the reward.
        if (!IsThisWeek(responseBody.weekStartDate))
            return;
        MyHero.WeeklyRewardReceivedFearAltarHalidomElementalList.Add(m_nFearAltarElementalId);
        Hub.OnEventFearAltarHalidomElementalRewardReceive();
    }

    void OnEventResFearAltarHalidomCollectionRewardReceive(
        int nReturnCode,
        FearAltarHalidomCollectionRewardReceiveResponseBody responseBody
    )
    {
        if (!SucceededInDungeon(nReturnCode, "A116_ERROR_008"))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        if (!IsThisWeek(responseBody.weekStartDate))
            return;
        // Only one number is stored for the week, so a later collection reward overwrites the
        // earlier one.
        MyHero.WeeklyFearAltarHalidomCollectionRewardNo = m_nFearAltarHalidomCollectionRewardNo;
        Hub.OnEventFearAltarHalidomCollectionRewardReceive();
    }

    void OnEventEvtFearAltarHalidomAcquisition(SEBFearAltarHalidomAcquisitionEventBody eventBody)
    {
        // Nothing but the weekly list depends on this event, so one that belongs to a past week is
        // dropped as a whole.
        if (!IsThisWeek(eventBody.weekDateTime))
            return;
        MyHero.WeeklyFearAltarHalidomList.Add(eventBody.halidomId);
        Hub.OnEventFearAltarHalidomAcquisition(eventBody.halidomId);
    }
}
