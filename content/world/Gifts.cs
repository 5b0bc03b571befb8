/*
 * Fills the tables for gifts to new heroes, for the first seven days, for two daily time windows
 * and for the weekend, and sets the levels at which their buttons and tabs appear. Gifts turns
 * short lists into numbered rows, with Reward supplying the id for an item and its count.
 * OpenGifts adds no rows; it changes menus and contents that are already in the shared _data, so
 * it finds nothing to change if it runs before they are added.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>Gifts for new heroes, for certain hours and weekends.</summary>
    [Feature]
    void Gifts()
    {
        (int Wait, int Item, int Count)[] rookies =
            [
                (60, Ids.Item.GoldPouch, 1),
                (300, Ids.Item.SmallExpPotion, 3),
                (600, Ids.Item.WhetstoneShard, 10),
                (1200, Ids.Item.SupplyBox, 2),
                (2400, Ids.Item.DiaPouch, 5),
            ];
        // The position in the list becomes the gift's number, so the list stays in order of
        // waiting time. The rewards below count the same way, which ties each to its gift.
        _data.rookieGifts += [.. rookies.Select((gift, i) => new WPDRookieGift { giftNo = i + 1, waitingTime = gift.Wait })];
        _data.rookieGiftRewards +=
        [
            .. rookies.Select(
                (gift, i) =>
                    new WPDRookieGiftReward
                    {
                        giftNo = i + 1,
                        rewardNo = 1,
                        itemRewardId = Reward(gift.Item, gift.Count),
                    }
            ),
        ];

        (int Item, int Count)[] days =
            [
                (Ids.Item.SupplyBox, 1),
                (Ids.Item.SkillPage, 5),
                (Ids.Item.PolishingCloth, 10),
                (Ids.Item.Whetstone, 5),
                (Ids.Item.LifeTonic, 2),
                (Ids.Item.RubySoulstone, 2),
                (Ids.Item.DiaPouch, 10),
            ];
        // Seven entries become days 1 to 7; the order of the list is the order of the days.
        _data.openGiftRewards +=
        [
            .. days.Select(
                (gift, i) =>
                    new WPDOpenGiftReward
                    {
                        day = i + 1,
                        rewardNo = 1,
                        itemRewardId = Reward(gift.Item, gift.Count),
                    }
            ),
        ];

        _data.limitationGift = new() { nameKey = "TIMED_GIFT_NAME", scheduleTextKey = "TIMED_GIFT_WHEN", requiredHeroLevel = 5 };
        // Days count from 0 to 6 here, not from 1 as the opening gifts do. All seven have a row,
        // so the time windows alone limit the gift.
        _data.limitationGiftRewardDayOfWeeks +=
        [
            .. Enumerable.Range(0, 7).Select(day => new WPDLimitationGiftRewardDayOfWeek { dayOfWeek = day }),
        ];
        _data.limitationGiftRewardSchedules +=
        [
            new()
            {
                // Times are seconds since midnight, written as hours times 3600: 7 to 14 o'clock,
                // then 17 to 23 o'clock. The two windows don't overlap.
                scheduleId = 1,
                startTime = 7 * 3600,
                endTime = 14 * 3600,
            },
            new()
            {
                scheduleId = 2,
                startTime = 17 * 3600,
                endTime = 23 * 3600,
            },
        ];
        // These are plain item ids without a count, and no Reward is made for them here. They go
        // into the list of available rewards alone.
        int[] onShow = [Ids.Item.SupplyBox, Ids.Item.Whetstone, Ids.Item.SpiritPebble, Ids.Item.HonourMedal];
        // Both windows show the same four items, which makes eight rows; a further schedule above
        // would get its four by itself.
        _data.limitationGiftAvailableRewards +=
        [
            .. from schedule in _data.limitationGiftRewardSchedules
            from i in Enumerable.Range(0, onShow.Length)
            select new WPDLimitationGiftAvailableReward
        {
            scheduleId = schedule.scheduleId, rewardNo = i + 1, itemId = onShow[i], sortNo = i + 1,
        }];
        _data.weekendReward = new()
        {
            nameKey = "WEEKEND_NAME",
            scheduleTextKey = "WEEKEND_WHEN",
            descriptionKey = "WEEKEND_DESC",
            requiredHeroLevel = 5,
        };
        // Paying for a rest has to give more than taking its reward for free.
        (_data.gameConfig.restRewardGoldReceiveExpRate, _data.gameConfig.restRewardDiaReceiveExpRate) = (15000, 20000);
    }

    /// <summary>Opens the buttons and tabs for these gifts. Runs last, because all menus have to exist.</summary>
    [Feature]
    void OpenGifts()
    {
        // Menu ids, which have to match rows that exist by now. An id without a row is passed over
        // silently, because the loop only filters what is there.
        const int openGift = 28, rookieGift = 29, sevenDays = 30;
        // The rows are objects, so setting a field here changes the table itself. The seven days
        // open at level 3 and the other two at 2; the level for the opening gift is repeated in
        // gameConfig below, and the two belong together.
        foreach (var menu in _data.menus.Where(menu => menu.menuId is openGift or rookieGift or sevenDays))
            menu.requiredHeroLevel = menu.menuId == sevenDays ? 3 : 2;
        // These are content ids, a different range from the menu ids above. The last arm of the
        // switch hands a row its own values back, so contents not named here keep their level and
        // visibility.
        const int seriesMission = 192, timedGift = 196, memoryPieces = 92;
        foreach (var content in _data.menuContents)
            (content.requiredHeroLevel, content.isDisplay) = content.contentId switch
            {
                TodayMissions or seriesMission => (3, true),
                timedGift => (5, true),
                memoryPieces => (18, true),
                _ => (content.requiredHeroLevel, content.isDisplay),
            };
        (_data.gameConfig.openGiftRequiredHeroLevel, _data.gameConfig.open7DayEventRequiredMainQuestNo) = (2, 1);
    }
}
