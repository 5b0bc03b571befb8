/*
 * Fills the tables for what heroes buy and what they are given: shops, chat channels, paid
 * revivals, rest and stamina, ranks, VIP levels, and gifts for levelling, attendance and playing
 * time. The methods turn short arrays into rows whose ids are the array position plus one, so
 * inserting an entry in the middle renumbers those after it. In Rewards some tables are read back
 * from _data, which is why ranks and access entries are added before the rows that depend on them.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    [Feature]
    void Shops()
    {
        (int Item, int Gold)[] shelf =
        [
            (Ids.Item.SmallPotion, 20),
            (Ids.Item.Potion, 50),
            (Ids.Item.LargePotion, 120),
            (Ids.Item.ReturnScroll, 40),
            (Ids.Item.Bait, 12),
            (Ids.Item.MountFeed, 16),
            (Ids.Item.PolishingCloth, 20),
            (Ids.Item.WhetstoneShard, 25),
            (Ids.Item.Speaker, 60),
            (Ids.Item.RefiningSalt, 30),
            (Ids.Item.Bait + 1, 40),
            (Ids.Item.Bait + 2, 80),
            (Ids.Item.Bait + 3, 150),
            (Ids.Item.Bait + 4, 250),
        ];
        // The position gives both the product id and the place on the shelf. The better baits are
        // reached by adding 1 to 4 to Ids.Item.Bait, so those item ids must stay consecutive.
        _data.simpleShopProducts +=
        [
            .. shelf.Select(
                (product, i) =>
                    new WPDSimpleShopProduct
                    {
                        productId = i + 1,
                        itemId = product.Item,
                        itemOwned = true,
                        saleGold = product.Gold,
                        sortNo = i + 1,
                    }
            ),
        ];

        // Quill takes camp tokens, not coins.
        _data.npcShops += [new() { shopId = 1, nameKey = "SHOP_NAME_1", npcId = Ids.Npc.Quill }];
        // The category names the item used as payment, and the products only say how many of it.
        // The ids 1 and 2 must match the Shelf numbers in the goods below.
        _data.npcShopCategories +=
        [
            .. Enumerable
                .Range(1, 2)
                .Select(id => new WPDNpcShopCategory
                {
                    shopId = 1,
                    categoryId = id,
                    nameKey = $"SHOP_SHELF_{id}",
                    requiredItemId = Ids.Item.CampToken,
                    sortNo = id,
                }),
        ];
        (int Shelf, int Item, int Tokens, int Limit)[] goods =
        [
            (1, Ids.Item.Potion, 1, 0), (1, Ids.Item.SmallExpPotion, 3, 10), (1, Ids.Item.MistScroll, 5, 5),
            (2, Ids.Item.Whetstone, 3, 0), (2, Ids.Item.GradeThread, 4, 0), (2, Ids.Item.JadeSoulstone, 8, 6),
        ];
        // Product ids run on across both shelves, so the second shelf starts at 4 and not at 1.
        _data.npcShopProducts += [.. goods.Select((product, i) => new WPDNpcShopProduct
        {
            productId = i + 1,
            shopId = 1,
            categoryId = product.Shelf,
            itemId = product.Item,
            itemOwned = true,
            requiredItemCount = product.Tokens,
            limitCount = product.Limit,
            sortNo = i + 1,
        })];

        // The position of a colour is the channel's number: the first is type 1 and the last type
        // 6.
        _data.chattingTypes +=
        [
            .. new[] { "F3ECDC", "E6C37A", "F8DFA8", "7EC3F2", "8FCF8A", "E8A0D0" }.Select(
                (color, i) =>
                    new WPDChattingType
                    {
                        chattingType = i + 1,
                        nameKey = $"CHANNEL_{i + 1}",
                        colorCode = color,
                    }
            ),
        ];
    }

    [Feature]
    void Rewards()
    {
        // The price climbs by 5 with each revival and stops at 30 from the sixth on: 5, 10, 15,
        // 20, 25, 30, 30 and so on up to the tenth row.
        _data.paidImmediateRevivals +=
        [
            .. Enumerable
                .Range(1, 10)
                .Select(count => new WPDPaidImmediateRevival { revivalCount = count, requiredDia = Math.Min(5 * count, 30) }),
        ];
        // Longer rests cost less for the same time: 200 gold for 60 is about 3.3 each, while 3000
        // for 1440 is about 2.1.
        _data.restRewardTimes +=
        [
            new()
            {
                restTime = 60,
                requiredGold = 200,
                requiredDia = 5,
            },
            new()
            {
                restTime = 360,
                requiredGold = 900,
                requiredDia = 20,
            },
            new()
            {
                restTime = 1440,
                requiredGold = 3000,
                requiredDia = 60,
            },
        ];
        // Five rows are enough for the highest staminaBuyMaxCount that VipLevel gives; raising
        // that cap needs more rows here. The fifth purchase costs 50.
        _data.staminaBuyCounts +=
        [
            .. Enumerable
                .Range(1, 5)
                .Select(count => new WPDStaminaBuyCount
                {
                    buyCount = count,
                    stamina = 40,
                    requiredDia = 10 * count,
                }),
        ];
        // Times are seconds after midnight, so these are noon and seven in the evening.
        _data.staminaRecoverySchedules +=
        [
            new()
            {
                scheduleId = 1,
                recoveryTime = 12 * 3600,
                recoveryStamina = 40,
            },
            new()
            {
                scheduleId = 2,
                recoveryTime = 19 * 3600,
                recoveryStamina = 40,
            },
        ];

        (string Color, int Points, int Gold)[] ranks =
        [
            ("DEDEDE", 0, 0),
            ("398E3D", 300, 200),
            ("2879FF", 1200, 600),
            ("AB82FF", 4000, 1500),
            ("FE9400", 12000, 4000),
        ];
        // The points needed must rise down the list. The first rank needs none and pays no gold.
        _data.ranks +=
        [
            .. ranks.Select(
                (rank, i) =>
                    new WPDRank
                    {
                        rankNo = i + 1,
                        nameKey = $"RANK_NAME_{i + 1}",
                        colorCode = rank.Color,
                        requiredExploitPoint = rank.Points,
                        goldRewardId = Gold(rank.Gold),
                    }
            ),
        ];
        // Bonuses grow with the square of the rank: rank 1 gives 25 health and 2 attack, rank 5
        // gives 625 and 50.
        _data.rankAttrs += [.. _data.ranks.SelectMany(rank => new WPDRankAttr[]
        {
            new() { rankNo = rank.rankNo, attrId = Ids.Attr.MaxHp, attrValueId = Value(25 * rank.rankNo * rank.rankNo) },
            new() { rankNo = rank.rankNo, attrId = Ids.Attr.Attack, attrValueId = Value(2 * rank.rankNo * rank.rankNo) },
        })];
        _data.rankRewards +=
        [
            .. _data.ranks.Select(rank => new WPDRankReward
            {
                rankNo = rank.rankNo,
                rewardNo = 1,
                itemRewardId = Reward(Ids.Item.SupplyBox, rank.rankNo),
            }),
        ];

        // Levels run from 0 to 5, but the rewards after this start at 1, so level 0 has limits and
        // no gift.
        _data.vipLevels += [.. Enumerable.Range(0, 6).Select(VipLevel)];
        _data.vipLevelRewards +=
        [
            .. Enumerable
                .Range(1, 5)
                .Select(level => new WPDVipLevelReward
                {
                    vipLevel = level,
                    rewardNo = 1,
                    itemRewardId = Reward(Ids.Item.SupplyBox, 2 * level),
                }),
        ];

        int[] gifts = [2, 5, 8, 10, 15, 20, 25, 30];
        // The same position in gifts numbers the entry here and its items below, which is what
        // joins the two tables.
        _data.levelUpRewardEntries += [.. gifts.Select((level, i) => new WPDLevelUpRewardEntry { entryId = i + 1, level = level })];
        // The order of the cases matters: 2 and 5 are picked out before the range below 10, which
        // leaves it only level 8. Levels 10 and 15 get potions and the rest large ones. The second
        // gift grows with the position, from 4 shards at level 5 to 10 at level 30.
        _data.levelUpRewardItems += [.. gifts.SelectMany((level, i) => new WPDLevelUpRewardItem[]
        {
            new()
            {
                entryId = i + 1,
                rewardNo = 1,
                itemRewardId = level switch
                {
                    2 => Reward(Ids.Item.SupplyBox, 1),
                    5 => Reward(Ids.Item.WeaponBox, 1),
                    < 10 => Reward(Ids.Item.SmallPotion, 10),
                    < 20 => Reward(Ids.Item.Potion, 10),
                    _ => Reward(Ids.Item.LargePotion, 10),
                },
            },
            new()
            {
                entryId = i + 1,
                rewardNo = 2,
                itemRewardId = level == 2 ? Reward(Ids.Item.SkillPage, 2) : Reward(Ids.Item.WhetstoneShard, 3 + i),
            },
        })];

        int[] calendar =
        [
            Ids.Item.SkillPage,
            Ids.Item.MountFeed,
            Ids.Item.WhetstoneShard,
            Ids.Item.PolishingCloth,
            Ids.Item.Bait,
            Ids.Item.GoldPouch,
            Ids.Item.SupplyBox,
        ];
        // Four rounds of the seven items. The whole-number division counts finished weeks, so the
        // base count is 1, 3, 5 and 7, and skill pages, mount feed and bait get 4 more. Day 19
        // gives calendar[4], bait, with 1 + 2 * 2 + 4 = 9.
        _data.dailyAttendRewardEntries +=
        [
            .. Enumerable
                .Range(1, 28)
                .Select(day => new WPDDailyAttendRewardEntry
                {
                    day = day,
                    itemRewardId = Reward(calendar[(day - 1) % 7], 1 + (day - 1) / 7 * 2 + (day % 7 is 1 or 2 or 5 ? 4 : 0)),
                }),
        ];
        // Sunday is 0 and Saturday 6, as in .NET's DayOfWeek.
        _data.weekendAttendRewardAvailableDayOfWeeks += [new() { dayOfWeek = 0 }, new() { dayOfWeek = 6 }];
        _data.accessRewardEntries +=
        [
            .. new[] { 300, 900, 1800, 3600 }.Select((seconds, i) => new WPDAccessRewardEntry { entryId = i + 1, accessTime = seconds }),
        ];
        // Needs one item for each access time above, since the entry id minus 1 is the index and a
        // missing item would throw. The fourth entry gives 3 * 4 = 12 pouches.
        int[] playtime = [Ids.Item.SkillPage, Ids.Item.MountFeed, Ids.Item.Bait, Ids.Item.DiaPouch];
        _data.accessRewardItems +=
        [
            .. _data.accessRewardEntries.Select(entry => new WPDAccessRewardItem
            {
                entryId = entry.entryId,
                rewardNo = 1,
                itemRewardId = Reward(playtime[entry.entryId - 1], 3 * entry.entryId),
            }),
        ];
    }

    /// <summary>
    /// Works out one level's limits from the number alone. The points needed grow with the square
    /// (0, 100, 400, 900, 1600, 2500), while most limits grow evenly or stay fixed. Stamina
    /// purchases are capped at 5, so levels 4 and 5 get the same number, and card composition opens
    /// at level 2.
    /// </summary>
    static WPDVipLevel VipLevel(int level) => new()
    {
        vipLevel = level,
        descriptionKey = $"VIP_DESC_{level}",
        requiredAccVipPoint = level * level * 100,
        mainGearEnchantMaxCount = 50 + 10 * level,
        mainGearRefinementMaxCount = 30 + 10 * level,
        mountGearRefinementMaxCount = 20 + 5 * level,
        expPotionUseMaxCount = 20 + 5 * level,
        staminaBuyMaxCount = Math.Min(1 + level, 5),
        expDungeonEnterCount = 2,
        goldDungeonEnterCount = 2,
        osirisRoomEnterCount = 2,
        expScrollUseMaxCount = 3 + level,
        dailyMaxExploitPoint = 2000 + 500 * level,
        artifactRoomInitMaxCount = 1,
        ancientRelicEnterCount = 2,
        fieldOfHonorEnterCount = 5,
        distortionScrollUseMaxCount = 3 + level,
        guildDonationMaxCount = 5 + level,
        nationDonationmaxCount = 5 + level,
        soulCoveterWeeklyEnterCount = 3,
        creatureCardCompositionEnabled = level >= 2,
        creatureCardShopPaidRefreshMaxCount = 3 + level,
        proofOfValorEnterCount = 2,
        trueHeroQuestStepNo = 5,
        fearAltarEnterCount = 2,
        expDungeonAdditionalExpRewardFactor = .05f * level,
        luckyShopPickMaxCount = 20 + 5 * level,
        creatureVariationMaxCount = 10 + 5 * level,
        tradeShipEnterCount = 2,
    };
}
