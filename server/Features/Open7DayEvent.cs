/*
 * Runs a hero's first week: missions and products open by the day, counted from the date of
 * creation, and a final reward is exchanged for collected items. Some missions are measured from
 * what the hero has when the reward is asked for, the others from counts that Did adds up. What
 * was claimed, bought and counted is kept per hero in Week, which Login sends to the client.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The event of a hero's first seven days: each day opens a few missions and something to buy.</summary>
[StoredAs("SevenDays")]
sealed class Open7DayEvent : Rules
{
    /// <summary>
    /// The mission types that ProgressOf measures from the hero's present state. Other types rely
    /// on the counts in Week.
    /// </summary>
    enum Goal { Level = 1, SubGearLevel = 3, SoulStoneLevel = 6, BattlePower = 7, MainGearEnchantLevel = 10, Rank = 12 }

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var week = hero.State<Week>();
        (login.rewardedOpen7DayEventMissions, login.purchasedOpen7DayEventProducts, login.open7DayEventRewarded) = (
            week.Missions.ToArray(),
            week.Products.ToArray(),
            week.IsRewarded
        );
        login.open7DayEventProgressCounts = week
            .Progress.Select(count => new PDHeroOpen7DayEventProgressCount { type = count.Key, accProgressCount = count.Value })
            .ToArray();
    }

    public override void Did(Hero hero, Deed deed, int count)
    {
        // A deed counts if the table gives it a type above 0 and some mission has that type, so no
        // counts are kept that nothing would use.
        if (
            DeedTable.Of(deed).Open7DayEvent is not (> 0 and var type)
            || !(Data.Rows.open7DayEventMissions ?? []).Any(row => row.type == type)
        )
            return;
        var progress = hero.State<Week>().Progress;
        // Missions of one type share a count, whatever their day: a count of 7 meets a target of 5
        // but not yet one of 10. Deeds done before a mission's day opens count as well.
        progress[type] = progress.GetValueOrDefault(type) + count;
        Tell(
            hero,
            new SEBOpen7DayEventProgressCountUpdatedEventBody
            {
                progressCount = new() { type = type, accProgressCount = progress[type] },
            }
        );
    }

    Open7DayEventMissionRewardReceiveResponseBody Open7DayEventMissionRewardReceive(
        Hero hero,
        Open7DayEventMissionRewardReceiveCommandBody command
    )
    {
        var (week, mission) = (
            hero.State<Week>(),
            Data.One(Data.Rows.open7DayEventMissions, row => row.missionId, command.missionId) ?? throw Refuse(101)
        );
        // A day that has opened stays open, so a mission of day 2 can still be claimed on day 5.
        Require(mission.day <= DayOf(hero), 102);
        Require(!week.Missions.Contains(mission.missionId), 103);
        Require(ProgressOf(hero, mission) >= mission.targetValue, 104);
        week.Missions.Add(mission.missionId);
        return new()
        {
            changedInventorySlots = The<Inventory>()
                .Give(
                    hero,
                    Data.Many(Data.Rows.open7DayEventMissionRewards, row => row.missionId, mission.missionId)
                        .Select(row => row.itemRewardId),
                    105
                ),
        };
    }

    Open7DayEventProductBuyResponseBody Open7DayEventProductBuy(Hero hero, Open7DayEventProductBuyCommandBody command)
    {
        var (week, sheet, product) = (
            hero.State<Week>(),
            hero.Sheet,
            Data.One(Data.Rows.open7DayEventProducts, row => row.productId, command.productId) ?? throw Refuse(101)
        );
        Require(product.day <= DayOf(hero), 102);
        Require(!week.Products.Contains(product.productId), 103);
        // Only the unowned dia count towards the price; the hero's other dia can't make up for a
        // shortage.
        Require(sheet.UnOwnDia >= product.requiredDia, 104);
        sheet.PayUnOwnDia(product.requiredDia);
        week.Products.Add(product.productId);
        return new()
        {
            unOwnDia = sheet.UnOwnDia,
            changedInventorySlots = The<Inventory>().Give(hero, product.itemId, product.itemCount, product.itemOwned, 105),
        };
    }

    Open7DayEventRewardReceiveResponseBody Open7DayEventRewardReceive(Hero hero)
    {
        var (week, config) = (hero.State<Week>(), Data.Config);
        // Both a second claim and a missing reward row are refused here, before any items are
        // taken.
        Require(!week.IsRewarded && Data.ItemReward(config.open7DayEventCostumeItemRewardId) != null, 102);
        var paid = The<Inventory>()
            .Take(hero, config.open7DayEventCostumeRewardRequiredItemId, config.open7DayEventCostumeRewardRequiredItemCount, 101);
        week.IsRewarded = true;
        // Payment and reward both change the inventory, so the answer is made from the slots of
        // both.
        return new()
        {
            changedInventorySlots = The<Inventory>()
                .Current(hero, paid, The<Inventory>().Give(hero, [config.open7DayEventCostumeItemRewardId], 102)),
        };
    }

    /// <summary>
    /// Soul stones add up, so levels 3, 3 and 4 make 10, while gear counts by its best piece: a
    /// weapon at 5 and armor at 8 make 8. Without any gear the result is 0.
    /// </summary>
    long ProgressOf(Hero hero, WPDOpen7DayEventMission mission) => (Goal)mission.type switch
    {
        Goal.Level => hero.Sheet.Level,
        Goal.SubGearLevel => The<SubGears>().AllOf(hero).Select(gear => gear.level).DefaultIfEmpty().Max(),
        Goal.SoulStoneLevel => The<SubGears>()
            .AllOf(hero)
            .SelectMany(gear => gear.equippedSoulstoneSockets ?? [])
            .Sum(stone => (long)(Data.Item(stone.itemId)?.level ?? 0)),
        Goal.BattlePower => The<Growth>().BattlePowerOf(hero),
        Goal.MainGearEnchantLevel => The<MainGears>().Worn(hero) is var (weapon, armor)
            ? Math.Max(weapon?.enchantLevel ?? 0, armor?.enchantLevel ?? 0)
            : 0,
        Goal.Rank => hero.Sheet.RankNo,
        _ => hero.Peek<Week>().Progress.GetValueOrDefault(mission.type),
    };

    /// <summary>
    /// Counts calendar dates, not spans of 24 hours: a hero created at 23:50 is on day 1 and
    /// reaches day 2 with the next date.
    /// </summary>
    int DayOf(Hero hero) => (Today - hero.Sheet.Created.Date).Days + 1;

    sealed class Week
    {
        /// <summary>
        /// Ids of the missions already rewarded and of the products already bought, each allowed
        /// once.
        /// </summary>
        public List<int> Missions = [], Products = [];
        /// <summary>
        /// Counts by mission type, not by mission.
        /// </summary>
        public Dictionary<int, int> Progress = [];
        public bool IsRewarded;
    }
}
