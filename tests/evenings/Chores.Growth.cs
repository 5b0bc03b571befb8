/*
 * Spends points, gold and items on the hero's lasting progress: skills, rank, stars, wings,
 * creatures, costumes, guild and nation. In Chores.All these chores come after the gear and before
 * Litter, so gear and materials have first call on the gold. The state is held by the managers,
 * and the properties read it anew in every round. Upgrades that can be repeated put a level or the
 * remaining amount in the Case: if the command had an effect, the next round sees a new Case, and
 * if not, the chore isn't offered to the same situation twice.
 */
using Mrvn;

namespace Tests.Evenings;

// What the hero learns, and the creatures that accompany it.
static partial class Chores
{
    /// <summary>Donations to guild and nation are made from whatever exceeds this.</summary>
    static long Savings => 1500L * Me.Level;

    /// <summary>
    /// All conditions here are independent of each other, so what comes first gets the gold first:
    /// skills and rank before passive skills, and the stars last.
    /// </summary>
    static IEnumerable<Chore> Lessons
    {
        get
        {
            foreach (var skill in Me.HeroSkillList.Where(skill => skill.IsLevelUp))
                yield return new("skills", $"skill {skill.JobSkill.SkillId} {skill.JobSkillLevel?.Level}", () =>
                    Commands.SendSkillLevelUp(skill.JobSkill.SkillId)
                );
            if (Me.CheckRankUp())
                yield return new("rank", $"rank {Me.RankNo}", () => Commands.SendRankAcquire(Me.RankNo + 1));
            // The row for the present level holds the price of the next one. Without such a row
            // the pattern fails and the skill is left out. Spirit stones and gold must both
            // suffice.
            foreach (
                var skill in Me.HeroRankPassiveSkillList.Where(skill =>
                    skill.RankPassiveSkill?.GetRankPassiveSkillLevel(skill.Level) is { } level
                    && Me.SpiritStone >= level.NextLevelUpRequiredSpiritStone
                    && Me.Gold >= level.NextLevelUpRequiredGold
                )
            )
                yield return new("rank", $"lesson {skill.SkillId} {skill.Level}", () =>
                    Commands.SendRankPassiveSkillLevelUp(skill.SkillId)
                );
            // Looks for a class whose parent is the hero's present one. The second comparison
            // keeps out a class that is its own parent, which would otherwise change the hero into
            // the same class. The Case is constant, so this is tried once until BeginAnew.
            if (
                Me.GetItemCount(CsGameConfig.Instance.JobChangeRequiredItemId) > 0
                && Data.JobList.Find(job => job.ParentJobId == Me.JobId && job.JobId != Me.JobId) is { } calling
            )
                yield return new("calling", "calling", () => CsJobChangeManager.Instance.SendHeroJobChange(calling.JobId));
            if (Me.CheckPotionAttr())
                yield return new(
                    "tonics",
                    $"tonics {Me.GetItemCountByItemType((int)EnItemType.PotionAttr)}",
                    Commands.SendHeroAttrPotionUseAll
                );
            // Buys the tonic of which the hero has used the fewest, so that the attributes grow
            // evenly. The last two digits of the item id are the key: an id ending in 03 looks up
            // attribute 3, and one without an entry counts as 0. The chore above drinks what was
            // bought here in a later round.
            if (
                IsOpen(EnMenuContentId.FieldOfHonor)
                && Data
                    .HonorShopProductList.Where(product =>
                        product.Item.ItemType.EnItemType == EnItemType.PotionAttr && product.RequiredHonorPoint <= Me.HonorPoint
                    )
                    .MinBy(product => Me.GetHeroPotionAttr(product.Item.ItemId % 100)?.Count ?? 0)
                    is { } tonic
            )
                yield return new("tonics", $"honour {Me.HonorPoint}", () => Commands.SendHonorShopProductBuy(tonic.ProductId, 1));
            // Flattens all constellations into pairs of sign and step, since the command needs the
            // id of the sign as well. Entries that are already activated, or that cost more star
            // essence or gold than the hero has, are passed over. Activating one changes the
            // essence and with it the Cases of the others.
            foreach (
                var step in CsConstellationManager.Instance.HeroConstellationList.SelectMany(sign =>
                    sign.HeroConstellationStepList.Select(step => (sign.Id, Step: step))
                )
            )
                if (
                    step.Step is { Activated: false, ConstellationEntry: { } light }
                    && CsConstellationManager.Instance.StarEssense >= light.RequiredStarEssense
                    && Me.Gold >= light.RequiredGold
                )
                    yield return new("stars", $"star {step.Id} {CsConstellationManager.Instance.StarEssense}", () =>
                        CsConstellationManager.Instance.SendConstellationEntryActivate(
                            step.Id,
                            step.Step.Step,
                            step.Step.Cycle,
                            step.Step.EntryNo
                        )
                    );
        }
    }

    /// <summary>
    /// Both upgrades use up items, and their number is in the Case. So every wing part, and every
    /// pair of wing and memory piece, gets one try per number of items left.
    /// </summary>
    static IEnumerable<Chore> Wings
    {
        get
        {
            // The check is made for the wings as a whole, not for a single part, so every part is
            // offered. One that can't be improved costs a try, and then the next has its turn.
            if (Me.CheckWingEnchant())
                foreach (var part in Data.WingPartList)
                    yield return new("wings", $"wing {part.PartId} {Me.GetItemCount(CsGameConfig.Instance.WingEnchantItemId)}", () =>
                        Commands.SendWingEnchantTotally(part.PartId)
                    );
            if (Me.CheckWingInstall())
                foreach (var wing in Me.HeroWingList.Where(wing => wing.Wing.MemoryPieceInstallationEnabled))
                    foreach (var type in Data.WingMemoryPieceTypeList.Where(type => Me.GetItemCount(type.RequiredItem.ItemId) > 0))
                        yield return new("wings", $"memory {wing.Wing.WingId} {type.Type} {Me.GetItemCount(type.RequiredItem.ItemId)}", () =>
                            Commands.SendWingMemoryPieceInstall(wing.Wing.WingId, type.Type)
                        );
        }
    }

    /// <summary>Cards, creatures, artifacts, costumes.</summary>
    static IEnumerable<Chore> Friends
    {
        get
        {
            var (cards, creatures, artifacts, costumes) = (
                CsCreatureCardManager.Instance,
                CsCreatureManager.Instance,
                CsArtifactManager.Instance,
                CsCostumeManager.Instance
            );
            // A collection is activated once, when its cards are complete.
            if (IsOpen(EnMenuId.Collection))
                foreach (
                    var set in Data.CreatureCardCollectionList.Where(set =>
                        cards.IsComplete(set) && !cards.GetActivatedCreatureCardCollection(set.CollectionId)
                    )
                )
                    yield return new("cards", $"cards {set.CollectionId}", () =>
                        cards.SendCreatureCardCollectionActivate(set.CollectionId)
                    );
            // Without any creature MaxBy gives null, and the whole block is skipped.
            if (creatures.HeroCreatureList.MaxBy(creature => creature.GetCreatureGrade()) is { } best && IsOpen(EnMenuId.Creature))
            {
                // The best creature is chosen when none is accompanying the hero. One that already
                // does stays, even if a better one hatches later.
                if (creatures.ParticipatedCreatureId == default)
                    yield return new("creature", "take along", () => creatures.SendCreatureParticipate(best.InstanceId));
                // Food and injections all go to this one creature, so they aren't spread over
                // several. If the companion isn't found, the best takes its place.
                var friend = creatures.GetHeroCreature(creatures.ParticipatedCreatureId) ?? best;
                // The places for cheering are limited, and the companion itself doesn't take one.
                // The instance id in the Case allows the next creature to follow until the places
                // are full.
                if (
                    creatures.HeroCreatureList.Count(other => other.Cheered) < CsGameConfig.Instance.CreatureCheerMaxCount
                    && creatures.HeroCreatureList.Find(other => other != friend && !other.Cheered) is { } other
                )
                    yield return new("creature", $"cheer {other.InstanceId}", () => creatures.SendCreatureCheer(other.InstanceId));
                if (
                    !CsCreatureManager.IsGrown(friend)
                    && Me.Stacks.FirstOrDefault(stack => stack.Item.ItemType.EnItemType == EnItemType.CreatureFood) is { } food
                )
                    yield return new("creature", $"feed {food.Item.ItemId} {food.Count}", () =>
                        creatures.SendCreatureRear(friend.InstanceId, food.Item.ItemId)
                    );
                if (CsCreatureManager.CheckCreatureInjection(friend))
                    yield return new("creature", $"dew {friend.InjectionLevel} {friend.InjectionExp}", () =>
                        creatures.SendCreatureInject(friend.InstanceId)
                    );
            }
            // Feeds all main gear in the bag to the artifact. This must stay behind Gear in
            // Chores.All, because a better piece that hasn't been put on yet would be lost. It
            // also comes before Litter, so an artifact gets the pieces before they are melted.
            if (
                artifacts.ArtifactNo > 0
                && Me.HeroMainGearList.Where(gear => Me.GetInventorySlotByHeroMainGearId(gear.Id) != null).Select(gear => gear.Id).ToArray()
                    is { Length: > 0 } old
            )
                yield return new("artifact", $"artifact {artifacts.ArtifactNo} {artifacts.ArtifactLevel} {artifacts.ArtifactExp}", () =>
                    artifacts.SendArtifactLevelUp(old)
                );
            // An id of 0 means that no costume is worn. Then the first one is put on, and it isn't
            // changed afterwards.
            if (costumes.GetMyHeroCostumeId() == 0 && costumes.HeroCostumeList.FirstOrDefault() is { } costume)
                yield return new("costume", $"costume {costume.HeroCostumeId}", () => costumes.SendCostumeEquip(costume.HeroCostumeId));
            // As with the wings, the check covers all costumes, and each gets its own try per
            // enchant level and number of items.
            if (costumes.CheckCostumeEnchant())
                foreach (var worn in costumes.HeroCostumeList)
                    yield return new(
                        "costume",
                        $"sew {worn.HeroCostumeId} {worn.EnchantLevel} {Me.GetItemCount(CsGameConfig.Instance.CostumeEnchantItemId)}",
                        () => costumes.SendCostumeEnchant(worn.HeroCostumeId)
                    );
        }
    }

    /// <summary>Guild and nation.</summary>
    static IEnumerable<Chore> Company
    {
        // The guild comes before the nation, so it is first to receive gold above Savings.
        get
        {
            var guild = CsGuildManager.Instance;
            // The constant Case allows one attempt until BeginAnew, even if the hero still has no
            // guild afterwards.
            if (guild.Guild == null && IsOpen(EnMenuId.Guild) && Me.Dia >= CsGameConfig.Instance.GuildCreationRequiredDia)
                yield return new("guild", "found", () => guild.SendGuildCreate("Lanterns"));
            if (guild.Guild != null)
            {
                // Savings is 1500 per level, so at level 20 the hero gives while there is more
                // than 30000 gold. The gold in the Case changes with each gift, which lets
                // donations go on until the limit or the reserve is reached.
                if (guild.CanDonate && Me.Gold > Savings)
                    yield return new("guild", $"give {Me.Gold}", () => guild.SendGuildDonate(1));
                foreach (var gift in guild.Gifts.Where(gift => gift.State == EnGift.Ready))
                    yield return new("gifts", $"guild {gift.Helper}", gift.Take);
                // Looks for the level after the hero's own, and a skill that hasn't been learnt
                // counts as 0. From level 3 it looks for 4; if the list has no such level, there
                // is nothing to offer. The contribution points must cover the price.
                foreach (var skill in Data.GuildSkillList)
                    if (
                        skill.GuildSkillLevelList.Find(level =>
                            level.Level == (guild.GetHeroGulildSkill(skill.GuildSkillId)?.Level ?? 0) + 1
                        )
                            is { } next
                        && next.RequiredGuildContributionPoint <= guild.GuildContributionPoint
                    )
                        yield return new("guild", $"guild skill {skill.GuildSkillId} {next.Level}", () =>
                            guild.SendGuildSkillLevelUp(skill.GuildSkillId)
                        );
            }
            // Uses the same reserve as the guild, so whatever the guild took has already been
            // deducted here.
            if (Me.CheckNation() && Me.Gold > Savings)
                yield return new("nation", $"nation {Me.Gold}", () => Commands.SendNationDonate(1));
        }
    }
}
