/*
 * Changes a creature by command in a common pattern: find it, check limits, take items, change it
 * and, except when a skill slot is opened, let Growth refresh the hero so that the reply has the
 * new health. Food raises the level, whose row in turn caps the injection level through MayRise.
 * The essence put in isn't stored but worked out again by EssenceIn. Rerolls replace quality, base
 * attributes or bonuses at random. Composing merges two creatures: Lesson picks a skill to pass
 * on, Learn fills the slots, and the material creature's experience comes back as food.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>How creatures improve: through food, essence, runes and each other.</summary>
sealed partial class Creatures
{
    /// <summary>One essence in ten counts double.</summary>
    const int CriticalOneIn = 10;

    CreatureRearResponseBody CreatureRear(Hero hero, CreatureRearCommandBody command)
    {
        var creature = CreatureOf(hero, command.instanceId);
        Require(Data.Item(command.itemId) is { itemType: Food }, 101);
        // A creature at the last level is refused before any food is taken, since the experience
        // would be lost.
        Require(LevelOf(creature, 1) != null, 102);
        var slots = The<Inventory>().Take(hero, command.itemId, 1, 101);
        creature.exp += Data.Item(command.itemId)!.value1;
        // One meal can raise several levels. If level 1 needs 100 and level 2 needs 150, a total
        // of 280 leaves 180 at level 2 and then 30 at level 3. The step at the end raises the
        // level after the cost of the old one is deducted.
        for (; LevelOf(creature, 1) != null && LevelOf(creature) is { } now && creature.exp >= now.nextLevelUpRequiredExp; creature.level++)
            creature.exp -= now.nextLevelUpRequiredExp;
        // At the last level experience is no longer collected.
        if (LevelOf(creature, 1) == null)
            creature.exp = 0;
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { creatureLevel = creature.level, creatureExp = creature.exp, maxHP = maxHp, hp = hp, changedInventorySlots = slots };
    }

    CreatureInjectResponseBody CreatureInject(Hero hero, CreatureInjectCommandBody command)
    {
        var creature = CreatureOf(hero, command.instanceId);
        // The old level is remembered to tell later whether this injection raised it.
        var (now, before) = (InjectionOf(creature) ?? throw Refuse(Refusal.NotAllowed), creature.injectionLevel);
        // Checked before essence and gold are taken, because at the cap the experience would be
        // discarded.
        Require(MayRise(creature), 102);
        var (slots, exp) = TakeEssence(hero, now.requiredItemCount);
        hero.Sheet.PayGold(now.requiredGold, 101);
        var critical = Random.Next(CriticalOneIn) == 0;
        // Three essences worth 10 each give 30, or 60 when critical.
        creature.injectionExp += exp * (critical ? 2 : 1);
        // Works like the loop for food, but MayRise is asked again in each round, because the cap
        // may be reached halfway.
        for (
            ;
            MayRise(creature) && InjectionOf(creature) is { } row && creature.injectionExp >= row.nextLevelUpRequiredExp;
            creature.injectionLevel++
        )
            creature.injectionExp -= row.nextLevelUpRequiredExp;
        // What is left over at the cap is dropped, so EssenceIn doesn't count it either. If the
        // creature's level later lifts the cap, collecting starts from 0.
        if (!MayRise(creature))
            creature.injectionExp = 0;
        // Every tenth level is announced when it is reached. Without the first condition, each
        // further injection at level 10 would announce it again.
        if (creature.injectionLevel > before && creature.injectionLevel % 10 == 0)
            The<Chatting>()
                .Announce(
                    hero,
                    new PDCreatureInjectionSystemMessage { creatureId = creature.creatureId, injectionLevel = creature.injectionLevel }
                );
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            isCritical = critical,
            injectionLevel = creature.injectionLevel,
            injectionExp = creature.injectionExp,
            injectionItemCount = EssenceIn(creature),
            maxHP = maxHp,
            hp = hp,
            gold = hero.Sheet.Gold,
            changedInventorySlots = slots,
        };
    }

    CreatureInjectionRetrievalResponseBody CreatureInjectionRetrieval(Hero hero, CreatureInjectionRetrievalCommandBody command)
    {
        var creature = CreatureOf(hero, command.instanceId);
        // Must be worked out before the reset below, because EssenceIn reads the level and
        // experience. If levels 1 and 2 need 100 and 150, a creature at level 3 with 20 has 270,
        // or 27 essences worth 10. At a rate of one half, 13.5 is cut to 13.
        var count = (int)(Data.Config.creatureInjectionExpRetrievalRate / (float)RateWhole * EssenceIn(creature));
        Require(EssenceIn(creature) > 0, 101);
        (creature.injectionLevel, creature.injectionExp) = (1, 0);
        // A small amount can round down to 0. The creature is still reset then, but there is
        // nothing to give.
        var slots = count > 0 ? The<Inventory>().Give(hero, EssenceItem.itemId, count, owned: true, 101) : [];
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { maxHP = maxHp, hp = hp, changedInventorySlots = slots };
    }

    /// <summary>Takes whatever kinds of essence the hero has, in table order. The client counts them all as one.</summary>
    (PDInventorySlot[] Slots, int Exp) TakeEssence(Hero hero, int count)
    {
        // For 5 essences, with 3 of a kind worth 10 and 4 of a kind worth 50 in the bag, it takes
        // 3 and 2 and returns 30 + 100 = 130.
        var (slots, exp) = (new List<PDInventorySlot>(), 0);
        foreach (var kind in Essences)
        {
            var taken = Math.Min(count, The<Inventory>().CountOf(hero, kind.itemId));
            slots.AddRange(The<Inventory>().Take(hero, kind.itemId, taken, 101));
            (count, exp) = (count - taken, exp + kind.value1 * taken);
        }
        // Count has been reduced by each kind, so a rest means that all kinds together weren't
        // enough.
        Require(count == 0, 101);
        return ([.. slots], exp);
    }

    /// <summary>The client calculates this in the same way, from the levels reached, because the number itself is never sent.</summary>
    int EssenceIn(PDHeroCreature creature) =>
        (
            (Data.Rows.creatureInjectionLevels ?? [])
                .Where(row => row.injectionLevel < creature.injectionLevel)
                .Sum(row => row.nextLevelUpRequiredExp) + creature.injectionExp
        ) / Math.Max(1, EssenceItem.value1);

    /// <summary>
    /// The order in the table matters: the first kind is the unit in which EssenceIn counts, and
    /// the one given back on retrieval.
    /// </summary>
    IEnumerable<WPDItem> Essences => (Data.Rows.items ?? []).Where(item => item.itemType == Essence);
    WPDItem EssenceItem => Essences.FirstOrDefault() ?? throw Refuse(Refusal.NotAllowed);
    /// <summary>
    /// Null beyond the end of the table, so looking 1 ahead tells whether there is a next level.
    /// </summary>
    WPDCreatureLevel? LevelOf(PDHeroCreature creature, int ahead = 0) =>
        Data.One(Data.Rows.creatureLevels, row => row.level, creature.level + ahead);
    WPDCreatureInjectionLevel? InjectionOf(PDHeroCreature creature, int ahead = 0) =>
        Data.One(Data.Rows.creatureInjectionLevels, row => row.injectionLevel, creature.injectionLevel + ahead);
    /// <summary>
    /// Needs both room under the cap of the creature's own level and a next row in the table. With
    /// a cap of 20, level 19 may rise and level 20 may not. If the level has no row, the comparison
    /// with null is false.
    /// </summary>
    bool MayRise(PDHeroCreature creature) =>
        creature.injectionLevel < LevelOf(creature)?.maxInjectionLevel && InjectionOf(creature, 1) != null;

    // Rerolling

    CreatureVaryResponseBody CreatureVary(Hero hero, CreatureVaryCommandBody command)
    {
        var (den, creature) = (hero.State<Den>(), CreatureOf(hero, command.instanceId));
        // The hero's VIP row sets the daily limit, and it is checked before the item is taken.
        Require(den.Variations.On(Today) < VipOf(hero).creatureVariationMaxCount, 102);
        var slot = The<Inventory>().Take(hero, Data.Config.creatureVariationRequiredItemId, 1, 101)[0];
        den.Variations.Add(Today);
        Roll(creature);
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            date = Today,
            dailyCreatureVariationCount = den.Variations.On(Today),
            quality = creature.quality,
            baseAttrs = creature.baseAttrs,
            maxHP = maxHp,
            hp = hp,
            changedInventorySlot = slot,
        };
    }

    /// <summary>
    /// Overwrites quality and base attributes without regard to the old ones, so the result can be
    /// worse.
    /// </summary>
    void Roll(PDHeroCreature creature)
    {
        var row = Data.One(Data.Rows.creatures, row => row.creatureId, creature.creatureId)!;
        // Random.Next excludes its upper bound, so 1 is added to make the highest quality
        // possible. The same goes for the attribute values below.
        creature.quality = Random.Next(row.minQuality, row.maxQuality + 1);
        creature.baseAttrs = Data.Many(Data.Rows.creatureBaseAttrValues, value => value.creatureId, creature.creatureId)
            .Select(value => new PDHeroCreatureBaseAttr
            {
                attrId = value.attrId,
                baseValue = Random.Next(value.minAttrValue, value.maxAttrValue + 1),
            })
            .ToArray();
    }

    CreatureAdditionalAttrSwitchResponseBody CreatureAdditionalAttrSwitch(Hero hero, CreatureAdditionalAttrSwitchCommandBody command)
    {
        var creature = CreatureOf(hero, command.instanceId);
        var slot = The<Inventory>().Take(hero, Data.Config.creatureAdditionalAttrSwitchRequiredItemId, 1, 101)[0];
        creature.additionalAttrIds = RollBonuses();
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { additionalAttrIds = creature.additionalAttrIds, maxHP = maxHp, hp = hp, changedInventorySlot = slot };
    }

    /// <summary>
    /// Cuts the first few from a shuffled table, so no row is drawn twice. The bonuses the creature
    /// has now aren't excluded and may come again. A table shorter than the configured count is
    /// used whole.
    /// </summary>
    int[] RollBonuses() =>
        Shuffled((Data.Rows.creatureAdditionalAttrs ?? []).Select(attr => attr.attrId))
            .Take(Data.Config.creatureAdditionalAttrCount)
            .ToArray();

    T[] Shuffled<T>(IEnumerable<T> things)
    {
        // Copied before shuffling, so the source keeps its order.
        var all = things.ToArray();
        Random.Shuffle(all);
        return all;
    }

    // Skills

    CreatureSkillSlotOpenResponseBody CreatureSkillSlotOpen(Hero hero, CreatureSkillSlotOpenCommandBody command)
    {
        var creature = CreatureOf(hero, command.instanceId);
        Require(OpenSlots(creature) < Data.Config.creatureSkillSlotMaxCount, 101);
        // The recipe is found by the number of slots open now, not the number after opening: with
        // 3 open, the row for 3 applies. It must therefore be read before the count is raised.
        var recipe = Data.One(Data.Rows.creatureSkillSlotOpenRecipes, row => row.slotCount, OpenSlots(creature)) ?? throw Refuse(101);
        var slots = The<Inventory>().Take(hero, recipe.requiredItemId, recipe.requiredItemCount, 101);
        creature.additionalOpenSkillSlotCount++;
        return new() { additionalOpenSkillSlotCount = creature.additionalOpenSkillSlotCount, changedInventorySlots = slots };
    }

    /// <summary>
    /// The main creature keeps its protected skills. Its other slots are filled with skills that either creature knew, at least one of them
    /// new to it if the material creature had any. The material creature is gone.
    /// </summary>
    CreatureComposeResponseBody CreatureCompose(Hero hero, CreatureComposeCommandBody command)
    {
        var (den, main, material, bag) = (
            hero.State<Den>(),
            CreatureOf(hero, command.mainInstanceId),
            CreatureOf(hero, command.materialInstanceId),
            The<Inventory>()
        );
        // If both were the same creature, it would be removed below as its own material.
        Require(main != material && !IsBusy(den, material), 101);
        var kept = main.skills.Where(skill => (command.protectedIndices ?? []).Contains(skill.slotIndex)).ToArray();
        // Refuses an index that points to an empty slot, and a repeated one: [2, 2] finds one
        // skill for two indices.
        Require(kept.Length == (command.protectedIndices ?? []).Length, 102);
        var changes = new List<PDInventorySlot[]>();
        if (kept.Length > 0)
        {
            // The price depends on how many skills are protected, and the creature must know a
            // minimum number of skills. With none protected, this block is skipped and no item is
            // needed.
            var protection = Data.One(Data.Rows.creatureSkillSlotProtections, row => row.protectionCount, kept.Length) ?? throw Refuse(102);
            Require(main.skills.Length >= protection.requiredSkillCount, 102);
            changes.Add(bag.Take(hero, Data.Config.creatureCompositionSkillProtectionItemId, protection.requiredItemCount, 104));
        }
        // The arguments are evaluated before the assignment, so Lesson and the pool of known
        // skills still see the old skills of the main creature.
        main.skills = Learn(OpenSlots(main), kept, main.skills.Concat(material.skills), Lesson(main, material, kept));
        // This takes the creature out of the den, but the object stays usable, and its experience
        // is read below.
        den.Creatures.Remove(material);
        var food = Data.Item(Data.Config.creatureCompositionExpRetrievalResultItemId);
        // Rounds down twice: 1,000 experience at a rate of one half gives 500, which is 8 foods
        // worth 60 each. Math.Max prevents a division by zero when the food is missing or worth
        // nothing, and a missing food gives nothing.
        if (
            (int)(Data.Config.creatureCompositionExpRetrievalRate / (float)RateWhole * ExpOf(material)) / Math.Max(1, food?.value1 ?? 0)
                is > 0
                    and var count
            && food != null
        )
            changes.Add(bag.Give(hero, food.itemId, count, owned: true, 103));
        // Comes after both the new skills and the removal, so that the refresh takes both into
        // account.
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            mainHeroCreatureSkills = main.skills,
            maxHP = maxHp,
            hp = hp,
            changedInventorySlots = bag.Current(hero, [.. changes]),
        };
    }

    /// <summary>A skill that the pupil doesn't have yet, or not at this grade.</summary>
    PDHeroCreatureSkill? Lesson(PDHeroCreature pupil, PDHeroCreature teacher, PDHeroCreatureSkill[] kept) =>
        Shuffled(
                teacher.skills.Where(skill =>
                    !kept.Any(own => own.skillId == skill.skillId)
                    && !pupil.skills.Any(own => own.skillId == skill.skillId && own.grade >= skill.grade)
                )
            )
            .FirstOrDefault();

    /// <summary>Fills the slots around the kept skills at random. No skill appears twice.</summary>
    /// <param name="lesson">One of the known skills that is certain to be learned.</param>
    PDHeroCreatureSkill[] Learn(
        int places,
        PDHeroCreatureSkill[] kept,
        IEnumerable<PDHeroCreatureSkill> known,
        PDHeroCreatureSkill? lesson = null
    )
    {
        // Compares ids without grades, so a kept skill can't come back a second time in another
        // grade.
        var unknown = known.Where(skill => !kept.Any(other => other.skillId == skill.skillId)).GroupBy(skill => skill.skillId);
        // If both creatures know a skill, at grades 1 and 3, the one of grade 3 goes on.
        var best = unknown.Select(same => same.MaxBy(skill => skill.grade)!);
        // The sort is stable and puts true first, so the lesson leads and the rest stays shuffled.
        // It compares objects, so the lesson must be the very one chosen as best above. Lesson
        // ensures this by passing over skills that the pupil has at the same or a higher grade.
        var fresh = new Queue<PDHeroCreatureSkill>(Shuffled(best).OrderByDescending(skill => skill == lesson));
        // Slots count from 0. With 4 places and a kept skill in slot 1, the free ones are 0, 2 and
        // 3.
        var free = Enumerable.Range(0, places).Where(place => !kept.Any(skill => skill.slotIndex == place));
        // Evaluated slot by slot, so the queue is checked before each Dequeue. With two fresh
        // skills for slots 0, 2 and 3, slot 3 stays empty. New objects are made because the known
        // ones carry the slot index of their old place.
        return
        [
            .. kept.Concat(
                    free.TakeWhile(_ => fresh.Count > 0)
                        .Select(place =>
                            fresh.Dequeue() is var skill
                                ? new PDHeroCreatureSkill
                                {
                                    slotIndex = place,
                                    skillId = skill.skillId,
                                    grade = skill.grade,
                                }
                                : skill
                        )
                )
                .OrderBy(skill => skill.slotIndex),
        ];
    }
}
