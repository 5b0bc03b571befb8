/*
 * Claims rewards, buys products from the NPC shop and the seven-day event, and keeps the hero's
 * record of what has been received. Send methods pass a body to Command and, where needed, keep
 * the requested number in a field, from which the OnEventRes handler later marks the right entry.
 * Handlers leave the hero unchanged on failure; on success they store the answer and then notify
 * Hub. The OnEventEvt handlers update task and event progress as the server reports it, adding an
 * entry if the hero has none yet.
 */
using ClientCommon;

namespace Mrvn;

// Rewards for rest, achievements, VIP levels and the first seven days, as well as gifts and weekend rewards.
public partial class CsCommandEventManager
{
    /// <summary>
    /// These fields carry a number from the request to its handler. Each has room for one value, so
    /// a second request of the same kind overwrites the first one's number.
    /// </summary>
    int m_nRewardNo;
    int m_nVipLevel;
    int m_nMissionId;
    int m_nScheduleId;
    /// <summary>
    /// Says which of the weekend reward's three selections the answer belongs to. The handler knows
    /// the values 1 to 3.
    /// </summary>
    int m_nSelectionNo;

    public void SendRestRewardReceiveFree() => Command(new RestRewardReceiveFreeCommandBody());

    public void SendRestRewardReceiveGold() => Command(new RestRewardReceiveGoldCommandBody());

    public void SendRestRewardReceiveDia() => Command(new RestRewardReceiveDiaCommandBody());

    /// <summary>
    /// Only the reward number is kept for the handler; the date serves the request alone.
    /// </summary>
    public void SendAchievementRewardReceive(DateTime dtDate, int nRewardNo) =>
        Command(new AchievementRewardReceiveCommandBody { date = dtDate, rewardNo = nRewardNo }, () => m_nRewardNo = nRewardNo);

    public void SendVipLevelRewardReceive(int nVipLevel) =>
        Command(new VipLevelRewardReceiveCommandBody { vipLevel = nVipLevel }, () => m_nVipLevel = nVipLevel);

    /// <summary>The tutorial comes only once and a mission depends on it, so this must not be dropped.</summary>
    public void SendTodayMissionTutorialStart() => WhenFree(() => Command(new TodayMissionTutorialStartCommandBody()));

    /// <summary>
    /// The product id goes into the same field that the seven-day event and the dia shop use for
    /// their purchases.
    /// </summary>
    public void SendNpcShopProductBuy(int nProductId) =>
        Command(new NpcShopProductBuyCommandBody { productId = nProductId }, () => m_nProductId = nProductId);

    public void SendOpen7DayEventMissionRewardReceive(int nMissionId) =>
        Command(new Open7DayEventMissionRewardReceiveCommandBody { missionId = nMissionId }, () => m_nMissionId = nMissionId);

    public bool SendOpen7DayEventProductBuy(int nProductId) =>
        Command(new Open7DayEventProductBuyCommandBody { productId = nProductId }, () => m_nProductId = nProductId);

    public void SendOpen7DayEventRewardReceive() => Command(new Open7DayEventRewardReceiveCommandBody());

    public void SendLimitationGiftRewardReceive(int nScheduleId) =>
        Command(new LimitationGiftRewardReceiveCommandBody { scheduleId = nScheduleId }, () => m_nScheduleId = nScheduleId);

    public void SendWeekendRewardSelect(int nSelectionNo) =>
        Command(new WeekendRewardSelectCommandBody { selectionNo = nSelectionNo }, () => m_nSelectionNo = nSelectionNo);

    public void SendWeekendRewardReceive() => Command(new WeekendRewardReceiveCommandBody());

    void OnEventResRestRewardReceiveFree(int nReturnCode, RestRewardReceiveFreeResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A33_ERROR_003", 1))
            return;
        // Claiming uses up the whole rest time, whether it is free or paid with gold or dia, so
        // all three handlers set it to zero.
        MyHero.RestTime = 0;
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        Hub.OnEventRestRewardReceiveFree(bLevelUp, responseBody.acquiredExp);
    }

    void OnEventResRestRewardReceiveGold(int nReturnCode, RestRewardReceiveGoldResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A33_ERROR_00101", "A33_ERROR_00402"))
            return;
        MyHero.RestTime = 0;
        MyHero.Gold = responseBody.gold;
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        Hub.OnEventRestRewardReceiveGold(bLevelUp, responseBody.acquiredExp);
    }

    void OnEventResRestRewardReceiveDia(int nReturnCode, RestRewardReceiveDiaResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A33_ERROR_00201", "A33_ERROR_00502"))
            return;
        MyHero.RestTime = 0;
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        Hub.OnEventRestRewardReceiveDia(bLevelUp, responseBody.acquiredExp);
    }

    void OnEventResAchievementRewardReceive(int nReturnCode, AchievementRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A50_ERROR_001", 2))
            return;
        // The hero keeps just the number of the last reward received, not a list, so this
        // assignment replaces the earlier one.
        MyHero.ReceivedAchievementRewardNo = m_nRewardNo;
        // MergeDrops is evaluated as an argument, so the slots are already merged when the views
        // hear of the loot. The empty second list means that no drop was left behind.
        Hub.OnEventDropObjectLooted(MergeDrops(responseBody.changedInventorySlots), []);
        Hub.OnEventAchievementRewardReceive();
    }

    void OnEventEvtTodayTaskUpdated(SEBTodayTaskUpdatedEventBody eventBody)
    {
        // An existing task is updated in place and an unknown one is added. The date is stored
        // along with the count, so that the count can be told apart from another day's progress.
        if (MyHero.GetHeroTodayTask(eventBody.taskId) is { } task)
            (task.TodayTaskDate, task.ProgressCount) = (eventBody.date, eventBody.progressCount);
        else
            MyHero.AddHeroTodayTask(eventBody.taskId, eventBody.progressCount, eventBody.date);
        MyHero.AchievementDailyPoint = eventBody.achievementDailyPoint;
        Hub.OnEventTodayTaskUpdated();
    }

    void OnEventResVipLevelRewardReceive(int nReturnCode, VipLevelRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A54_ERROR_001", 2))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        // VIP rewards are claimed level by level, so the kept level joins a list instead of
        // replacing a single number.
        MyHero.ReceivedVipLevelRewardList.Add(m_nVipLevel);
        Hub.OnEventVipLevelRewardReceive();
    }

    void OnEventEvtNotice(SEBNoticeEventBody eventBody) => Hub.OnEventNotice(eventBody.content);

    void OnEventResTodayMissionTutorialStart(int nReturnCode, TodayMissionTutorialStartResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // Set only after the server has accepted the start, so a failed request leaves the
        // tutorial marked as not started.
        MyHero.TodayMissionTutorialStarted = true;
        Hub.OnEventTodayMissionTutorialStart();
    }

    void OnEventResNpcShopProductBuy(int nReturnCode, NpcShopProductBuyResponseBody responseBody)
    {
        const int nNotEnoughItems = 102;
        // This code has its own toast and is caught before Succeeded sees it. Nothing is bought in
        // that case, so neither the count nor the slots change.
        if (nReturnCode == nNotEnoughItems)
            Toast("A96_TXT_00004");
        else if (Succeeded(nReturnCode, "A96_ERROR_00101", "", "A96_ERROR_00301"))
        {
            // Only the id is passed on, as no count is taken from the answer. The handler must
            // therefore run this once for each successful purchase.
            MyHero.AddNpcShopProductBuyCount(m_nProductId);
            MergeSlots(responseBody.changedInventorySlots);
            Hub.OnEventNpcShopProductBuy();
        }
    }

    void OnEventResOpen7DayEventMissionRewardReceive(int nReturnCode, Open7DayEventMissionRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A97_ERROR_001", 5))
            return;
        MyHero.RewardedOpen7DayEventMissionList.Add(m_nMissionId);
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventOpen7DayEventMissionRewardReceive();
        // The rewards to show come from the game data and not from the answer. If the mission is
        // not found there, the player sees no loot, but the reward has already been recorded and
        // the slots merged. Rewards without an item become null in DropOf, and OfType leaves them
        // out: of three rewards with one lacking an item, two are shown.
        if (CsGameData.Instance.GetOpen7DayEventMission(m_nMissionId) is { } mission)
            Hub.OnEventDropObjectLooted(
                [.. mission.Open7DayEventMissionRewardList.Select(reward => DropOf(reward.ItemReward)).OfType<CsDropObject>()],
                []
            );
    }

    /// <summary>An item reward from the game data, as it is shown to the player.</summary>
    static CsDropObject? DropOf(CsItemReward? reward) =>
        reward?.Item is { } item ? new CsDropObjectItem((int)EnDropObjectType.Item, item.ItemId, reward.ItemOwned, reward.ItemCount) : null;

    void OnEventResOpen7DayEventProductBuy(int nReturnCode, Open7DayEventProductBuyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A97_ERROR_002", 5))
            return;
        MyHero.PurchasedOpen7DayEventProductList.Add(m_nProductId);
        // Only the UnOwnDia balance is taken from this answer; OwnDia stays as it is.
        MyHero.UnOwnDia = responseBody.unOwnDia;
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventOpen7DayEventProductBuy();
    }

    void OnEventResOpen7DayEventRewardReceive(int nReturnCode, Open7DayEventRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A97_ERROR_003", 2))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        MyHero.Open7DayEventRewarded = true;
        Hub.OnEventOpen7DayEventRewardReceive();
    }

    void OnEventEvtOpen7DayEventProgressCountUpdated(SEBOpen7DayEventProgressCountUpdatedEventBody eventBody)
    {
        // Progress is kept by type. A known type gets the new accumulated count, which replaces
        // the old one: after 4, a report of 6 gives 6 and not 10. An unknown type is added from
        // the event's own data.
        if (MyHero.GetHeroOpen7DayEventProgressCount(eventBody.progressCount.type) is { } count)
            count.AccProgressCount = eventBody.progressCount.accProgressCount;
        else
            MyHero.HeroOpen7DayEventProgressCountList.Add(new(eventBody.progressCount));
        Hub.OnEventOpen7DayEventProgressCountUpdated();
    }

    void OnEventResLimitationGiftRewardReceive(int nReturnCode, LimitationGiftRewardReceiveResponseBody responseBody)
    {
        const int nNoRoom = 105;
        // Handled apart from the other failures, with an error toast. The schedule is not marked
        // as rewarded.
        if (nReturnCode == nNoRoom)
            Toast("A102_TXT_00012", EnToastType.Error);
        else if (Succeeded(nReturnCode, "A102_ERROR_001", 4))
        {
            MyHero.RewardedLimitationGiftScheduleIdList.Add(m_nScheduleId);
            MergeRewards(responseBody.changedInventorySlots);
            Hub.OnEventLimitationGiftRewardReceive();
        }
    }

    void OnEventResWeekendRewardSelect(int nReturnCode, WeekendRewardSelectResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A102_ERROR_002", 3))
            return;
        // The request said which selection was made and the answer says which number it got. With
        // selection 2 and an answer of 7, Selection2 becomes 7 and the other two keep their
        // values. Without a weekend reward on the hero, or with a selection outside 1 to 3,
        // nothing is stored, but the slots are still merged and the views notified.
        if (MyHero.HeroWeekendReward is { } reward)
            switch (m_nSelectionNo)
            {
                case 1: reward.Selection1 = responseBody.selectedNumber; break;
                case 2: reward.Selection2 = responseBody.selectedNumber; break;
                case 3: reward.Selection3 = responseBody.selectedNumber; break;
            }
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventWeekendRewardSelect();
    }

    void OnEventResWeekendRewardReceive(int nReturnCode, WeekendRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A102_ERROR_003", 2))
            return;
        // The weekend reward changes only the OwnDia balance, again as a new total.
        MyHero.OwnDia = responseBody.ownDia;
        // The balance and the slots are updated even if the hero has no weekend reward object;
        // only the mark is skipped.
        if (MyHero.HeroWeekendReward is { } reward)
            reward.Rewarded = true;
        MergeRewards(responseBody.changedInventorySlots);
        Hub.OnEventWeekendRewardReceive();
    }
}
