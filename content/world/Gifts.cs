using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>Gifts for new heroes, for certain hours and weekends.</summary>
    [Feature]
    void Gifts()
    {
        (int Wait, int Item, int Count)[] rookies =
            [(60, Ids.Item.SmallPotion, 10), (300, Ids.Item.SmallExpPotion, 3), (600, Ids.Item.WhetstoneShard, 10), (1200, Ids.Item.SupplyBox, 2), (2400, Ids.Item.DiaPouch, 5)];
        _data.rookieGifts += [.. rookies.Select((gift, i) => new WPDRookieGift { giftNo = i + 1, waitingTime = gift.Wait })];
        _data.rookieGiftRewards += [.. rookies.Select((gift, i) => new WPDRookieGiftReward { giftNo = i + 1, rewardNo = 1, itemRewardId = Reward(gift.Item, gift.Count) })];

        (int Item, int Count)[] days =
            [(Ids.Item.SupplyBox, 1), (Ids.Item.SkillPage, 5), (Ids.Item.PolishingCloth, 10), (Ids.Item.Whetstone, 5), (Ids.Item.LifeTonic, 2), (Ids.Item.RubySoulstone, 2), (Ids.Item.DiaPouch, 10)];
        _data.openGiftRewards += [.. days.Select((gift, i) => new WPDOpenGiftReward { day = i + 1, rewardNo = 1, itemRewardId = Reward(gift.Item, gift.Count) })];

        _data.limitationGift = new() { nameKey = "TIMED_GIFT_NAME", scheduleTextKey = "TIMED_GIFT_WHEN", requiredHeroLevel = 5 };
        _data.limitationGiftRewardDayOfWeeks += [.. Enumerable.Range(0, 7).Select(day => new WPDLimitationGiftRewardDayOfWeek { dayOfWeek = day })];
        _data.limitationGiftRewardSchedules += [new() { scheduleId = 1, startTime = 7 * 3600, endTime = 14 * 3600 }, new() { scheduleId = 2, startTime = 17 * 3600, endTime = 23 * 3600 }];
        int[] onShow = [Ids.Item.SupplyBox, Ids.Item.Whetstone, Ids.Item.SpiritPebble, Ids.Item.HonourMedal];
        _data.limitationGiftAvailableRewards += [.. from schedule in _data.limitationGiftRewardSchedules from i in Enumerable.Range(0, onShow.Length) select new WPDLimitationGiftAvailableReward
        {
            scheduleId = schedule.scheduleId, rewardNo = i + 1, itemId = onShow[i], sortNo = i + 1,
        }];
        _data.weekendReward = new() { nameKey = "WEEKEND_NAME", scheduleTextKey = "WEEKEND_WHEN", descriptionKey = "WEEKEND_DESC", requiredHeroLevel = 5 };
        // Paying for a rest has to bring more than waking up for nothing.
        (_data.gameConfig.restRewardGoldReceiveExpRate, _data.gameConfig.restRewardDiaReceiveExpRate) = (15000, 20000);
    }

    /// <summary>Who brings friends is thanked, and so are they.</summary>
    [Feature]
    void LinksForFriends()
    {
        const int textKey = 2, both = 1;
        _data.sharingEvents += [new()
        {
            eventId = 1, contentType = textKey, content = "SHARING_INVITATION", rewardRange = both, senderRewardLimitCount = 5, targetLevel = 5,
            startTime = new(2020, 1, 1, 0, 0, 0, TimeSpan.Zero), endTime = new(2050, 1, 1, 0, 0, 0, TimeSpan.Zero), imageName = "", descriptionKey1 = "SHARING_TITLE", descriptionKey2 = "SHARING_DESC",
        }];
        (int Item, int Count)[] sender = [(Ids.Item.SupplyBox, 3), (Ids.Item.DiaPouch, 5)], receiver = [(Ids.Item.SupplyBox, 2), (Ids.Item.SmallExpPotion, 3)];
        _data.sharingEventSenderRewards += [.. sender.Select((gift, i) => new WPDSharingEventSenderReward { eventId = 1, rewardNo = i + 1, itemId = gift.Item, itemOwned = true, itemCount = gift.Count })];
        _data.sharingEventReceiverRewards += [.. receiver.Select((gift, i) => new WPDSharingEventReceiverReward { eventId = 1, rewardNo = i + 1, itemId = gift.Item, itemOwned = true, itemCount = gift.Count })];
    }

    /// <summary>What counts for a mission stands in <see cref="DeedTable"/>.</summary>
    [Feature]
    void Missions()
    {
        (Deed Deed, int Target, int Item, int Count)[] today =
        [
            (Deed.Kill, 30, Ids.Item.HonourMedal, 1), (Deed.Gather, 5, Ids.Item.SupplyBox, 1), (Deed.Enchant, 3, Ids.Item.WhetstoneShard, 5),
            (Deed.Refine, 2, Ids.Item.RefiningSalt, 2), (Deed.Compose, 2, Ids.Item.GoldPouch, 1), (Deed.Donate, 1, Ids.Item.MeritRibbon, 1),
        ];
        _data.todayMissions += [.. today.Select(mission => new WPDTodayMission { missionId = DeedTable.Of(mission.Deed).TodayMission, nameKey = $"TODAY_{mission.Deed}".ToUpperInvariant(), targetCount = mission.Target })];
        _data.todayMissionRewards += [.. today.Select(mission => new WPDTodayMissionReward { missionId = DeedTable.Of(mission.Deed).TodayMission, rewardNo = 1, itemRewardId = Reward(mission.Item, mission.Count) })];

        (Deed Deed, int[] Targets)[] series = [(Deed.Kill, [20, 100, 400, 1500]), (Deed.Gather, [5, 25, 100]), (Deed.Enchant, [3, 15, 50])];
        _data.seriesMissions += [.. series.Select((mission, i) => new WPDSeriesMission { missionId = DeedTable.Of(mission.Deed).Series, nameKey = $"SERIES_NAME_{i + 1}", descriptionKey = $"SERIES_DESC_{i + 1}", sortNo = i + 1 })];
        _data.seriesMissionSteps += [.. from mission in series from step in Enumerable.Range(1, mission.Targets.Length) select new WPDSeriesMissionStep { missionId = DeedTable.Of(mission.Deed).Series, step = step, targetCount = mission.Targets[step - 1] }];
        _data.seriesMissionStepRewards += [.. from step in _data.seriesMissionSteps from reward in new[] { Ids.Item.HonourMedal, Ids.Item.DiaPouch }.Select((item, i) => (Item: item, No: i + 1)) select new WPDSeriesMissionStepReward
        {
            missionId = step.missionId, step = step.step, rewardNo = reward.No, itemRewardId = Reward(reward.Item, step.step),
        }];
    }

    /// <summary>Every mission of the first seven days brings a badge; twelve of the fourteen buy the snow stag's whistle.</summary>
    [Feature]
    void Open7DayEvent()
    {
        const int level = 1, accessory = 3, soulstones = 6, power = 7, enchant = 10, rank = 12;
        (int Type, int Target)[] missions =
            [(level, 3), (power, 1500), (level, 6), (enchant, 3), (accessory, 4), (power, 4000), (level, 10), (enchant, 5), (soulstones, 2), (rank, 1), (accessory, 8), (power, 8000), (level, 15), (rank, 2)];
        (int Item, int Count, int Dia)[] offers =
            [(Ids.Item.SmallPotion, 50, 2), (Ids.Item.WhetstoneShard, 20, 4), (Ids.Item.SkillPage, 10, 5), (Ids.Item.SupplyBox, 5, 8), (Ids.Item.ExpPotion, 5, 8), (Ids.Item.AmberSoulstone, 2, 10), (Ids.Item.MightTonic, 3, 12)];
        _data.open7DayEventDaies += [.. Enumerable.Range(1, 7).Select(day => new WPDOpen7DayEventDay { day = day })];
        _data.open7DayEventMissions += [.. missions.Select((mission, i) => new WPDOpen7DayEventMission { missionId = i + 1, day = i / 2 + 1, type = mission.Type, targetValue = mission.Target })];
        _data.open7DayEventMissionRewards += [.. _data.open7DayEventMissions.SelectMany(mission => new WPDOpen7DayEventMissionReward[]
        {
            new() { missionId = mission.missionId, rewardNo = 1, itemRewardId = Reward(Ids.Item.Badge, 1) }, new() { missionId = mission.missionId, rewardNo = 2, itemRewardId = Reward(Ids.Item.GoldPouch, mission.day) },
        })];
        _data.open7DayEventProducts += [.. offers.Select((offer, i) => new WPDOpen7DayEventProduct { productId = i + 1, day = i + 1, itemId = offer.Item, itemOwned = true, itemCount = offer.Count, requiredDia = offer.Dia })];
        var config = _data.gameConfig;
        (config.open7DayEventCostumeRewardRequiredItemId, config.open7DayEventCostumeRewardRequiredItemCount) = (Ids.Item.Badge, 12);
        config.open7DayEventCostumeItemRewardId = Reward(Ids.Item.StagWhistle, 1);
    }

    /// <summary>The buttons and tabs of what has just been filled; the last word after all menus are there.</summary>
    [Feature]
    void OpenGifts()
    {
        const int openGift = 28, rookieGift = 29, sevenDays = 30;
        foreach (var menu in _data.menus.Where(menu => menu.menuId is openGift or rookieGift or sevenDays))
            menu.requiredHeroLevel = menu.menuId == sevenDays ? 3 : 2;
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
