/*
 * Collects rewards, uses up what lies in the bag, keeps potions and bait in stock and clears out
 * the rest. Gifts, Bag and Potions open the list in Chores.All, while Litter closes it. That order
 * matters: Litter melts and sells without comparing pieces, and relies on Gear, Mounts and Friends
 * having had their pick in earlier rounds. Savings, the reserve of gold, is shared with the other
 * chores.
 */
using Mrvn;

namespace Tests.Evenings;

// Gifts from others, and items in the bag that can be opened.
static partial class Chores
{
    /// <summary>
    /// Bag uses up items of these types without asking further, apart from the required level. A
    /// type that is missing here stays in the bag until another chore or Litter deals with it.
    /// </summary>
    static readonly HashSet<EnItemType> s_toOpen =
    [
        EnItemType.MainGearBox,
        EnItemType.PickBox,
        EnItemType.ExpPotion,
        EnItemType.Gold,
        EnItemType.OwnDia,
        EnItemType.HonorPoint,
        EnItemType.ExploitPoint,
        EnItemType.Title,
        EnItemType.IllustratedBook,
        EnItemType.Mount,
        EnItemType.Wing,
        EnItemType.SpiritStone,
        EnItemType.CreatureEgg,
        EnItemType.Costume,
        EnItemType.StarEssense,
        EnItemType.PremiumStarEssense,
        EnItemType.AccomplishmentPoint,
    ];

    /// <summary>
    /// Most Cases carry a counter or an entry number, so the next reward in a row is a new chore as
    /// soon as the previous one has been received.
    /// </summary>
    static IEnumerable<Chore> Gifts
    {
        get
        {
            if (Me.CheckNoticeMail() && Me.CanReceiveAnyMail([.. Me.MailList]))
                yield return new("gifts", $"mail {Me.MailList.Count(mail => mail.HasGifts)}", Commands.SendMailReceiveAll);
            if (Me.RestTime > 0)
                yield return new("rest", $"rest {Me.RestTime}", Commands.SendRestRewardReceiveFree);
            if (Me.CheckLevelUpReward())
                foreach (
                    var entry in Data.LevelUpRewardEntryList.Where(entry =>
                        entry.Level <= Me.Level && !Me.ReceivedLevelUpRewardList.Contains(entry.EntryId)
                    )
                )
                    yield return new("gifts", $"level {entry.EntryId}", () => Commands.SendLevelUpRewardReceive(entry.EntryId));
            // The day after the last received one is next, and after the final day it starts over:
            // if the list ends with day 7, a 3 leads to 4 and a 7 leads to 1. The Case is
            // constant, so there is one try until BeginAnew.
            if (Me.CheckAttendReward())
                yield return new("gifts", "attend", () =>
                    Commands.SendAttendRewardReceive(
                        Me.ReceivedAttendRewardDay < Data.DailyAttendRewardEntryList[^1].Day ? Me.ReceivedAttendRewardDay + 1 : 1
                    )
                );
            // Goals are rewarded in sequence, so the next one is the last rewarded number plus
            // one. The achievements of the day below work the same way.
            if (Me.CheckAttainment())
                yield return new("gifts", $"goal {Me.RewardedAttainmentEntryNo}", () =>
                    Commands.SendAttainmentRewardReceive(Me.RewardedAttainmentEntryNo + 1)
                );
            if (Me.CheckTodayTask())
                yield return new("gifts", $"today {Me.ReceivedAchievementRewardNo}", () =>
                    Commands.SendAchievementRewardReceive(Me.ReceivedAchievementRewardDate, Me.ReceivedAchievementRewardNo + 1)
                );
            if (Me.CheckRankGift())
                yield return new("gifts", $"rank gift {Me.RankNo}", Commands.SendRankRewardReceive);
            if (CsAccomplishmentManager.Instance.CheckAccomplishmentNotice())
                yield return new("gifts", "deeds", CsAccomplishmentManager.Instance.SendAccomplishmentRewardReceiveAll);
        }
    }

    /// <summary>
    /// A stack is used whole if its type allows that, otherwise one piece at a time. The count in
    /// the Case makes this work: three single items give the Cases 3, 2 and 1 in successive rounds.
    /// </summary>
    static IEnumerable<Chore> Bag =>
        from slot in Me.InventorySlotList
        where
            slot.EnType == EnInventoryObjectType.Item
            && slot.InventoryObjectItem is { Item: { } item }
            && s_toOpen.Contains(item.ItemType.EnItemType)
            && Me.Level >= item.RequiredMinHeroLevel
        let stack = slot.InventoryObjectItem!
        select new Chore("finds", $"open {stack.Item!.ItemId} {stack.Count}", () =>
            Commands.SendItemUse(slot.Index, stack.Item.UsingType == EnUsingType.Multiple ? stack.Count : 1)
        );

    /// <summary>Sells what the hero has no use for before the bag is full, because a full bag can't take any rewards.</summary>
    static IEnumerable<Chore> Litter
    {
        get
        {
            const int room = 12;
            // Composing comes before the check for room, so it happens even with an empty bag. It
            // needs a recipe, enough material for it and gold above Savings.
            foreach (
                var stack in Me.Stacks.Where(stack =>
                    Data.GetItemCompositionRecipe(stack.Item.ItemId) is { } recipe
                    && stack.Count >= recipe.MaterialItemCount
                    && Me.Gold > Savings
                )
            )
                yield return new("stones", $"compose {stack.Item.ItemId} {stack.Count}", () =>
                    Commands.SendItemComposeTotally(stack.Item.ItemId, stack.Owned)
                );
            // With 60 slots, 48 used ones leave 12 and nothing is cleared out; 49 leave 11, and
            // the hero starts to melt and sell.
            if (Me.InventorySlotCount - Me.InventorySlotList.Count >= room)
                yield break;
            // One command takes as many pieces as the configuration allows, and the rest follows
            // in later rounds. The first id is enough for the Case, because it is gone after a
            // successful melt.
            var old = Me
                .HeroMainGearList.Where(gear => Me.GetInventorySlotByHeroMainGearId(gear.Id) != null)
                .Take(CsGameConfig.Instance.MainGearDisassembleSlotCount)
                .Select(gear => gear.Id)
                .ToArray();
            if (old.Length > 0)
                yield return new("gear", $"melt {old[0]}", () => Commands.SendMainGearDisassemble(old));
            // Slot numbers are used again by other items, so the gold is added to the Case to tell
            // one sale from the next.
            var useless = Me.InventorySlotList.Where(IsUseless).Take(10).Select(slot => slot.Index).ToArray();
            if (useless.Length > 0)
                yield return new("gold", $"sell {string.Join(" ", useless)} {Me.Gold}", () => Commands.SendSimpleShopSell(useless));
        }
    }

    /// <summary>
    /// Mount gear goes without a comparison, because Mounts has already offered the better pieces.
    /// Items need a sale price. Besides the three listed types, an item of types 61 to 72 is
    /// useless when a higher level of the same type is at hand: a level 2 goes if there is a level
    /// 3.
    /// </summary>
    static bool IsUseless(CsInventorySlot slot) => slot.EnType switch
    {
        EnInventoryObjectType.MountGear => true,
        EnInventoryObjectType.Item => slot.InventoryObjectItem!.Item is { SaleGold: > 0 } item
            && (
                item.ItemType.EnItemType
                    is EnItemType.Speaker
                        or EnItemType.DistortionScroll
                        or EnItemType.ReturnScroll
                || Me.Stacks.Any(better =>
                    better.Item.ItemType == item.ItemType && better.Item.Level > item.Level && item.ItemType.ItemType is >= 61 and <= 72
                )
            ),
        _ => false,
    };

    /// <summary>The number of potions that the hero may drink.</summary>
    public static int Flasks =>
        Me
            .Stacks.Where(stack => stack.Item.ItemType.EnItemType == EnItemType.HpPotion && stack.Item.RequiredMinHeroLevel <= Me.Level)
            .Sum(stack => stack.Count);

    /// <summary>Potions are bought before every outing.</summary>
    static IEnumerable<Chore> Potions
    {
        get
        {
            const int enough = 40;
            var best = Data
                .SimpleShopProductList.Where(product =>
                    product.Item?.ItemType.EnItemType == EnItemType.HpPotion && product.Item.RequiredMinHeroLevel <= Me.Level
                )
                .MaxBy(product => product.Item.Value2);
            // Fills up to 40 with at most half of the gold. With 25 flasks, 1000 gold and a price
            // of 50, 15 are missing but 500 / 50 = 10 are affordable, so 10 are bought. If not
            // even one is affordable, there is no chore.
            if (best != null && Flasks is var left && left < enough && Me.Gold / 2 / best.SaleGold is > 0 and var affordable)
                yield return new("potions", $"potions {left} {Me.Gold}", () =>
                    Commands.SendSimpleShopBuy(best.ProductId, (int)Math.Min(enough - left, affordable))
                );
            // Bait is bought when none is in use and none is found for use; a 0 stands for no item
            // in both properties. Without a fishing quest the comparison with null is false, so
            // the action can rely on the quest.
            if (
                Me.Level >= Data.FishingQuest?.RequiredHeroLevel
                && CsFishingQuestManager.Instance is { IsBaitAllowed: true, BestBait: 0, BaitItemId: 0 }
                && Data.SimpleShopProductList.Find(product => product.Item?.ItemType.EnItemType == EnItemType.FishingBait) is { } bait
            )
                yield return new("potions", $"bait {Me.Gold}", () =>
                    Commands.SendSimpleShopBuy(bait.ProductId, Data.FishingQuest!.LimitCount)
                );
        }
    }
}
