/*
 * Works out what can be improved on main gear, accessories and mount, and offers every step as a
 * Chore. The properties just read the hero's state; a command goes out when Household.DoNext runs
 * the first chore whose Case is new. Chores.All is then evaluated afresh, so a job of two
 * commands, such as emptying a socket and filling it, becomes two chores in successive rounds. The
 * order of the yields is therefore the priority, and a Case has to contain whatever must change
 * before a repeat makes sense.
 */
using Mrvn;

namespace Tests.Evenings;

// Weapon and armour, accessories with their stones, and the mount's gear.
static partial class Chores
{
    /// <summary>
    /// Goes from the choice of pieces to their enchantment: a better piece is put on before the
    /// weakest equipped one is enchanted, so materials go into what the hero keeps wearing.
    /// </summary>
    static IEnumerable<Chore> Gear
    {
        get
        {
            foreach (var worn in Me.HeroMainGearEquippedList.OfType<CsHeroMainGear>().ToArray())
            {
                // Candidates fill the same slot, lie in the bag and suit the hero. WorthOf gets
                // the worn piece as a yardstick for both sides: with transfer open, a bag piece at
                // +0 and a worn one at +8 are both rated with the base values of +8. MaxBy gives
                // null when there is no candidate.
                var best = Me
                    .HeroMainGearList.Where(gear =>
                        gear.MainGear.MainGearType.EquippedIndex == worn.MainGear.MainGearType.EquippedIndex
                        && Me.GetInventorySlotByHeroMainGearId(gear.Id) != null
                        && CsUIData.Instance.IsForMyHero(gear.MainGear)
                    )
                    .MaxBy(gear => WorthOf(gear, worn));
                // A tie keeps the worn piece. Without the strict comparison, two equal pieces
                // would take turns.
                if (best != null && WorthOf(best, worn) > WorthOf(worn, worn))
                {
                    // The transfer has to come before the change of gear, while the worn piece
                    // still holds the higher enchantment. Once its Case is spent, the next round
                    // gets past it to the wear chore, whether or not the transfer worked.
                    if (IsOpen(EnMenuContentId.MainGearTransit) && worn.EnchantLevel > best.EnchantLevel)
                        yield return new("gear", $"move {worn.Id} {best.Id}", () =>
                            Commands.SendMainGearTransit(best.Id, worn.Id, true, false)
                        );
                    yield return new("gear", $"wear {best.Id}", () => Commands.SendMainGearEquip(best.Id));
                }
            }
            // Raising the lowest piece first keeps the set even. The limit follows the hero's
            // level: at level 50 it is 2 + 20 = 22, so a piece at 21 is still enchanted and one at
            // 22 is not. The Case holds the enchant level and the daily count, so the same piece
            // gets another try as soon as either changes.
            if (
                Me.HeroMainGearEquippedList.OfType<CsHeroMainGear>().Where(Me.CheckNoticeMainGearEnchant).MinBy(gear => gear.EnchantLevel)
                    is { } weakest
                && weakest.EnchantLevel < 2 + Me.Level * .4
            )
                yield return new("gear", $"enchant {weakest.Id} {weakest.EnchantLevel} {Me.MainGearEnchantDailyCount}", () =>
                    Commands.SendMainGearEnchant(
                        weakest.Id,
                        weakest.MainGearEnchantLevel!.PenaltyPreventEnabled && Me.GetItemCount(SampleWorld.Ids.Item.MendingOil) > 0
                    )
                );
            // The sum is part of the Case, so a higher sum later makes a new chore. The set is
            // looked up from the sum when the action runs.
            if (Me.CheckMainGearEnchantLevelSet())
                yield return new("gear", $"enchant set {Me.EnchantLevelSum}", () =>
                    Commands.SendMainGearEnchantLevelSetActivate(Data.GetMainGearEnchantLevelSetByEnchantLevel(Me.EnchantLevelSum)!.SetNo)
                );
        }
    }

    /// <summary>Rerolls the bonuses of equipped gear, and keeps whatever is better.</summary>
    static IEnumerable<Chore> Bonuses
    {
        get
        {
            // While refining is closed, the list is empty. The first offer of a piece is kept if
            // its bonuses beat the present ones; otherwise the piece is rerolled, which needs a
            // free daily try and more than 10 of the item. So a good offer is applied before
            // another reroll. The daily count in both Cases allows the same piece again after the
            // count has moved.
            foreach (
                var gear in IsOpen(EnMenuContentId.MainGearRefine) ? Me.HeroMainGearEquippedList.OfType<CsHeroMainGear>().ToArray() : []
            )
                if (
                    gear.HeroMainGearRefinementList.FirstOrDefault() is { } offer
                    && offer.OptionAttributesBattlePower > gear.OptionAttributesBattlePower
                )
                    yield return new("bonuses", $"keep {gear.Id} {Me.MainGearRefineDailyCount}", () =>
                        Commands.SendMainGearRefinementApply(gear.Id, offer.Turn)
                    );
                else if (
                    Me.MainGearRefineDailyCount < Me.VipLevel.MainGearRefinementMaxCount
                    && Me.GetItemCount(CsGameConfig.Instance.MainGearRefinementItemId) > 10
                )
                    yield return new("refining", $"refine {gear.Id} {Me.MainGearRefineDailyCount}", () =>
                        Commands.SendMainGearRefine(gear.Id, true, [])
                    );
        }
    }

    /// <summary>With more gold than needed, buys the materials that improve gear, once an evening or a level.</summary>
    static IEnumerable<Chore> Materials
    {
        get
        {
            // Serves as the threshold and as the amount of a purchase, so a stock of 29 grows to
            // 59.
            const int enough = 30;
            int[] wanted =
            [
                SampleWorld.Ids.Item.PolishingCloth,
                SampleWorld.Ids.Item.RefiningSalt,
                SampleWorld.Ids.Item.WhetstoneShard,
                SampleWorld.Ids.Item.MountFeed,
            ];
            // Half of Savings has to remain after paying. At level 20 Savings is 30000, so 30
            // pieces at 100 gold need more than 15000 + 3000. The Case names no amount, which
            // limits a material to one purchase until Household.BeginAnew clears the list.
            foreach (
                var product in Data.SimpleShopProductList.Where(product =>
                    wanted.Contains(product.Item.ItemId)
                    && Me.GetItemCount(product.Item.ItemId) < enough
                    && Me.Gold > Savings / 2 + enough * product.SaleGold
                )
            )
                yield return new("materials", $"buy {product.Item.ItemId}", () => Commands.SendSimpleShopBuy(product.ProductId, enough));
        }
    }

    /// <summary>Once enchantments can be transferred, the piece itself counts. Before that, it counts as it is now.</summary>
    static long WorthOf(CsHeroMainGear gear, CsHeroMainGear worn) => !IsOpen(EnMenuContentId.MainGearTransit) ? gear.BattlePower
        : gear.OptionAttributesBattlePower
            + gear.MainGear.MainGearBaseAttrList.Sum(attr =>
                (long)attr.Attr.BattlePowerFactor * (attr.GetMainGearBaseAttrEnchantLevel(worn.EnchantLevel)?.Value ?? 0)
            );

    /// <summary>
    /// Sub gear is put on first, then grown, then filled with stones and runes. The bonus for the
    /// sum of the stone levels comes last, because mounting stones changes that sum.
    /// </summary>
    static IEnumerable<Chore> Accessories
    {
        get
        {
            foreach (var gear in Me.HeroSubGearList.ToArray())
            {
                var id = gear.SubGear.SubGearId;
                if (!gear.Equipped)
                    yield return new("accessories", $"put on {id}", () => Commands.SendSubGearEquip(id));
                // A piece that was just put on grows in a later round, when Equipped is read
                // again. Level and quality in the Case let the growth go on step by step.
                if (gear.Equipped && IsOpen(EnMenuContentId.SubGearLevelUp) && Me.CanGrow(gear))
                    yield return new("accessories", $"grow {id} {gear.Level} {gear.Quality}", () => Grow(gear));
                // Sockets count once the piece has reached their grade. The highest stone of the
                // right type is compared with the one inside, and an empty socket counts as level
                // 0. With level 2 inside and level 4 in the bag, the first round takes out the 2;
                // the next finds the socket empty and mounts the 4.
                foreach (
                    var socket in IsOpen(EnMenuContentId.SubGearSoulstone)
                        ? gear.SubGear.SubGearSoulstoneSocketList.Where(socket =>
                            socket.RequiredSubGearGrade.Grade <= gear.SubGearLevel!.SubGearGrade.Grade
                        )
                        : []
                )
                    if (
                        Me.Stacks.Where(stack => stack.Item.ItemType.ItemType == socket.ItemType).MaxBy(stack => stack.Item.Level)
                            is { } stone
                        && gear.GetHeroSubGearSoulstoneSocket(socket.SocketIndex)?.Item is var smaller
                        && stone.Item.Level > (smaller?.Level ?? 0)
                    )
                        yield return smaller != null
                            ? new("stones", $"take {smaller.ItemId} from {id} {socket.SocketIndex}", () =>
                                Commands.SendSoulstoneSocketUnmount(id, socket.SocketIndex)
                            )
                            : new("stones", $"stone {id} {socket.SocketIndex} {stone.Item.ItemId}", () =>
                                Commands.SendSoulstoneSocketMount(id, socket.SocketIndex, stone.Item.ItemId)
                            );
                // Runes go into empty sockets that the level of the piece has unlocked, and a
                // mounted rune isn't exchanged. The first stack of an accepted type will do,
                // whatever its level.
                foreach (
                    var socket in IsOpen(EnMenuContentId.SubGearRune)
                        ? gear.SubGear.SubGearRuneSocketList.Where(socket =>
                            socket.RequiredSubGearLevel <= gear.Level && gear.GetHeroSubGearRuneSocket(socket.SocketIndex) == null
                        )
                        : []
                )
                    if (
                        Me.Stacks.FirstOrDefault(stack =>
                            socket.SubGearRuneSocketAvailableItemTypeList.Any(type => type.ItemType == stack.Item.ItemType.ItemType)
                        ) is
                        { } rune
                    )
                        yield return new("stones", $"rune {id} {socket.SocketIndex}", () =>
                            Commands.SendRuneSocketMount(id, socket.SocketIndex, rune.Item.ItemId)
                        );
            }
            if (Me.CheckSubGearSoulstoneLevelSet())
                yield return new("stones", $"stone set {Me.EquippedSoulstoneLevelSum}", () =>
                    Commands.SendSubGearSoulstoneLevelSetActivate(
                        Data.GetSubGearSoulstoneLevelSetByLevel((int)Me.EquippedSoulstoneLevelSum)!.SetNo
                    )
                );
        }
    }

    /// <summary>
    /// Sends the one command that fits NextStep at the moment the action runs. For any other value
    /// nothing is sent, though Household still counts the chore.
    /// </summary>
    static void Grow(CsHeroSubGear gear)
    {
        switch (gear.NextStep)
        {
            case EnNextStep.Quality: Commands.SendSubGearQualityUp(gear.SubGear.SubGearId); break;
            case EnNextStep.Level: Commands.SendSubGearLevelUp(gear.SubGear.SubGearId); break;
            case EnNextStep.Grade: Commands.SendSubGearGradeUp(gear.SubGear.SubGearId); break;
        }
    }

    /// <summary>
    /// Feeds the mount, makes gear boxes, puts on better mount gear and uses attribute potions.
    /// What is left of the mount gear is sold by Litter, which comes later in Chores.All.
    /// </summary>
    static IEnumerable<Chore> Mounts
    {
        get
        {
            // Level and satiety are in the Case, so feeding goes on as long as one of them
            // changes.
            if (Me.CheckMountLevelUp() && Me.GetHeroMount(Me.EquippedMountId) is { } mount)
                yield return new("mount", $"feed {mount.Level} {mount.Satiety}", () => Commands.SendMountLevelUp(Me.EquippedMountId));
            // Makes the first recipe of the list. Gold is in the Case, so another box can follow
            // once the amount has changed.
            if (IsOpen(EnMenuContentId.MountGearPickBoxMake) && Me.CheckMountGearPickBox())
                yield return new("mount", $"tack {Me.Gold}", () =>
                    Commands.SendMountGearPickBoxMake(Data.MountGearPickBoxRecipeList[0].Item.ItemId)
                );
            // An empty slot counts as 0, so any piece with battle power fills it. Better pieces
            // are offered in list order and not by strength: with 100 worn and 150 and 200 in the
            // bag, the hero may wear the 150 for one round first.
            foreach (
                var gear in Me
                    .HeroMountGearList.Where(gear =>
                        Me.GetInventorySlotByHeroMountGearId(gear.Id) != null && gear.MountGear.RequiredHeroLevel <= Me.Level
                    )
                    .ToArray()
            )
                if (gear.BattlePower > (Me.GetEquippedMountGearBySlotIndex(gear.MountGear.MountGearType.SlotIndex)?.BattlePower ?? 0))
                    yield return new("mount", $"saddle {gear.Id}", () => Commands.SendMountGearEquip(gear.Id));
            if (Me.CheckMountPotionAttr())
                yield return new("mount", $"mash {Me.GetItemCount(CsGameConfig.Instance.MountPotionAttrItemId)}", () =>
                    Commands.SendMountAttrPotionUse(Me.EquippedMountId)
                );
        }
    }
}
