/*
 * Manages the creatures a hero owns: hatching them from eggs, choosing a companion, letting others
 * cheer, and releasing them for food. The commands work on the hero's Den, where Companion holds
 * an instance id (the default Guid means none) and cheering is a flag on the creature itself. A
 * change of companion or cheering is written to the den first and then followed by Growth's
 * Refresh, whose new health values go into the response. StrengthenBesides reads the same den and
 * turns companion and cheering creatures into attributes through Add. A busy creature cannot be
 * released, so Companion does not point to a creature that has left.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Creatures hatch from eggs. One accompanies the hero and a few cheer; these make the hero stronger.</summary>
sealed partial class Creatures : Rules
{
    /// <summary>
    /// RareGrade serves twice: hatchlings from this grade up are announced, and it is the exponent
    /// base of the odds in Hatch. Raising it leaves the odds as they are, but it must not fall
    /// below the highest grade in the tables, since the shift there would turn negative.
    /// </summary>
    const int Food = 37, Essence = 38, Egg = 39, RareGrade = 5;
    /// <summary>
    /// Rates count in ten-thousandths and quality in thousandths. Both are whole numbers, so a
    /// division by them needs a cast first: 500 / 1000 would otherwise give 0.
    /// </summary>
    const int RateWhole = 10000, QualityWhole = 1000;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var den = hero.State<Den>();
        (login.creatures, login.participatedCreatureId, login.dailyCreatureVariationCount) = (
            den.Creatures.ToArray(),
            den.Companion,
            den.Variations.On(Today)
        );
    }

    public override void Describe(Hero hero, PDHero record) =>
        record.participatedCreatureId = hero.Peek<Den>().CompanionCreature?.creatureId ?? 0;

    // Who accompanies the hero, and who cheers

    CreatureParticipateResponseBody CreatureParticipate(Hero hero, CreatureParticipateCommandBody command)
    {
        var (den, creature) = (hero.State<Den>(), CreatureOf(hero, command.instanceId));
        // There is no direct swap. The present companion has to be cancelled before another
        // creature can take over.
        Require(den.Companion == default, Refusal.NotAllowed);
        den.Companion = creature.instanceId;
        Tell(InView(hero), new SEBHeroCreatureParticipatedEventBody { heroId = hero.Id, creatureId = creature.creatureId });
        // Refresh comes after the den has changed, because StrengthenBesides decides by
        // den.Companion who helps in full.
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { maxHP = maxHp, hp = hp };
    }

    CreatureParticipationCancelResponseBody CreatureParticipationCancel(Hero hero, CreatureParticipationCancelCommandBody command)
    {
        var den = hero.State<Den>();
        // The first test is needed because an empty Companion would equal an empty id sent by the
        // client.
        Require(den.Companion != default && den.Companion == command.instanceId, Refusal.NotAllowed);
        den.Companion = default;
        Tell(InView(hero), new SEBHeroCreatureParticipationCanceledEventBody { heroId = hero.Id });
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { maxHP = maxHp, hp = hp };
    }

    CreatureCheerResponseBody CreatureCheer(Hero hero, CreatureCheerCommandBody command)
    {
        var creature = CreatureOf(hero, command.instanceId);
        // The count is taken before this creature joins. With a limit of 3, the third is accepted
        // while two cheer, and a fourth is refused.
        Require(!creature.cheered && hero.State<Den>().Creatures.Count(other => other.cheered) < Data.Config.creatureCheerMaxCount, 101);
        creature.cheered = true;
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { maxHP = maxHp, hp = hp };
    }

    CreatureCheerCancelResponseBody CreatureCheerCancel(Hero hero, CreatureCheerCancelCommandBody command)
    {
        var creature = CreatureOf(hero, command.instanceId);
        Require(creature.cheered, Refusal.NotAllowed);
        creature.cheered = false;
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { maxHP = maxHp, hp = hp };
    }

    /// <summary>The companion helps in full, even if it also cheers. The others that cheer help in part.</summary>
    public override void StrengthenBesides(Hero hero, Attrs attrs)
    {
        var den = hero.Peek<Den>();
        // The companion is tested first, so a creature that also cheers is added once, with factor
        // 1, and not a second time with the cheering factor.
        foreach (var creature in den.Creatures)
            if (creature.instanceId == den.Companion)
                Add(creature, 1, attrs);
            else if (creature.cheered)
                Add(creature, Data.Config.creatureCheerAttrFactor, attrs);
    }

    /// <summary>
    /// Sums three sources: base attributes, additional attributes and skills. The factor is applied
    /// to each amount separately and the fraction is cut off each time, so the total can be a
    /// little lower than the factor times the sum.
    /// </summary>
    void Add(PDHeroCreature creature, float factor, Attrs attrs)
    {
        foreach (var attr in creature.baseAttrs)
        {
            // Growth is quality times level times the increase per level. Quality 500, level 10
            // and increase 3 give 0.5 * 30 = 15. With a base value of 50 that makes 65 for the
            // companion, and 32 at a cheering factor of 0.5. Without a growth row the base value
            // stands alone.
            var grown = (long)(
                creature.quality / (double)QualityWhole * ((long)creature.level * (BaseOf(creature, attr.attrId)?.incAttrValue ?? 0))
            );
            attrs.Add(attr.attrId, (int)(factor * (attr.baseValue + grown)));
        }
        // These depend on the injection level alone; level and quality play no part.
        foreach (var id in creature.additionalAttrIds)
            attrs.Add(
                id,
                (int)(
                    factor
                    * Data.AttrValue(
                        Data.One(
                            Data.Rows.creatureAdditionalAttrValues,
                            row => (row.attrId, row.injectionLevel),
                            (id, creature.injectionLevel)
                        )?.attrValueId
                            ?? 0
                    )
                )
            );
        // Two tables are needed: the skill's row names the attribute, and the row for skill and
        // grade gives the amount. A skill whose row is gone is skipped.
        foreach (var skill in creature.skills)
            if (Data.One(Data.Rows.creatureSkills, row => row.skillId, skill.skillId) is { } row)
                attrs.Add(
                    row.attrId,
                    (int)(
                        factor
                        * Data.AttrValue(
                            Data.One(
                                Data.Rows.creatureSkillAttrs,
                                value => (value.skillId, value.skillGrade),
                                (skill.skillId, skill.grade)
                            )?.attrValueId
                                ?? 0
                        )
                    )
                );
    }

    // Hatching and releasing

    CreatureEggUseResponseBody CreatureEggUse(Hero hero, CreatureEggUseCommandBody command)
    {
        // The egg and the room in the den are checked before anything changes, and Hatch can still
        // refuse after that. The egg is taken last, so these refusals leave it in the bag.
        The<Inventory>().Usable(hero, command.slotIndex, Egg);
        var den = hero.State<Den>();
        Require(den.Creatures.Count < Data.Config.creatureMaxCount, 101);
        var creature = Hatch(hero);
        den.Creatures.Add(creature);
        if (Data.One(Data.Rows.creatures, row => row.creatureId, creature.creatureId)!.grade >= RareGrade)
            The<Chatting>().Announce(hero, new PDCreatureAcquirementSystemMessage { creatureId = creature.creatureId });
        return new() { changedInventorySlots = [The<Inventory>().TakeFrom(hero, command.slotIndex)], addedHeroCreatures = [creature] };
    }

    /// <summary>A random creature that the hero's level allows. Each grade is half as likely as the one below.</summary>
    PDHeroCreature Hatch(Hero hero)
    {
        var known = (Data.Rows.creatureCharacters ?? [])
            .Where(kind => kind.requiredHeroLevel <= hero.Sheet.Level)
            .Select(kind => kind.creatureCharacterId)
            .ToHashSet();
        // The weight belongs to a row, not to a grade: 16 for grade 1, down to 1 for grade 5. With
        // one creature of each grade, grade 5 comes up once in 31 times; more creatures in a grade
        // raise that grade's share. An empty selection is refused before Pick sees it.
        var row = Pick(
            (Data.Rows.creatures ?? []).Where(row => known.Contains(row.creatureCharacterId)).ToArray() is { Length: > 0 } rows
                ? rows
                : throw Refuse(Refusal.NotAllowed),
            row => 1 << (RareGrade - row.grade)
        );
        var creature = new PDHeroCreature
        {
            instanceId = Guid.NewGuid(),
            creatureId = row.creatureId,
            level = 1,
            injectionLevel = 1,
            additionalAttrIds = RollBonuses(),
        };
        Roll(creature);
        // The Select is lazy, so a skill's grade is rolled when Learn reaches it, and going
        // through the sequence twice would roll again.
        creature.skills = Learn(OpenSlots(creature), [], (Data.Rows.creatureSkills ?? []).Select(skill => new PDHeroCreatureSkill
        {
            skillId = skill.skillId,
            grade = Pick(Data.Rows.creatureSkillGrades, grade => 1 << (RareGrade - grade.skillGrade)).skillGrade,
        }));
        return creature;
    }

    /// <summary>Returns part of its experience as food, the largest portions first. The remainder is lost.</summary>
    CreatureReleaseResponseBody CreatureRelease(Hero hero, CreatureReleaseCommandBody command)
    {
        var (den, creature) = (hero.State<Den>(), CreatureOf(hero, command.instanceId));
        // The last creature has to stay, and so does a busy one; otherwise Companion could name a
        // creature that no longer exists.
        Require(den.Creatures.Count > 1 && !IsBusy(den, creature), 101);
        den.Creatures.Remove(creature);
        // The rate is divided as a float and the result cut to a whole number: rate 5000 and 1230
        // experience leave 615 to hand out.
        var (left, bag, changes) = (
            (int)(Data.Config.creatureReleaseExpRetrievalRate / (float)RateWhole * ExpOf(creature)),
            The<Inventory>(),
            new List<PDInventorySlot[]>()
        );
        // With foods worth 500, 100 and 10, an amount of 615 becomes one of each and 5 are lost.
        // Foods worth 0 are filtered out because the value is a divisor.
        foreach (
            var food in (Data.Rows.items ?? [])
                .Where(item => item.itemType == Food && item.value1 > 0)
                .OrderByDescending(item => item.value1)
        )
        {
            if (left / food.value1 is > 0 and var count)
                changes.Add(bag.Give(hero, food.itemId, count, owned: true, 101));
            left %= food.value1;
        }
        return new() { changedInventorySlots = bag.Current(hero, [.. changes]) };
    }

    static bool IsBusy(Den den, PDHeroCreature creature) => creature.cheered || creature.instanceId == den.Companion;

    /// <summary>
    /// The exp field covers the current level alone, so the cost of the levels below is added. At
    /// level 3 those are the rows for levels 1 and 2.
    /// </summary>
    int ExpOf(PDHeroCreature creature) =>
        creature.exp + (Data.Rows.creatureLevels ?? []).Where(row => row.level < creature.level).Sum(row => row.nextLevelUpRequiredExp);

    /// <summary>
    /// Searches this hero's den alone, so the id of another hero's creature is refused like an
    /// unknown one.
    /// </summary>
    PDHeroCreature CreatureOf(Hero hero, Guid id) =>
        hero.State<Den>().Creatures.Find(creature => creature.instanceId == id) ?? throw Refuse(Refusal.NotAllowed);

    WPDCreatureBaseAttrValue? BaseOf(PDHeroCreature creature, int attrId) =>
        Data.One(Data.Rows.creatureBaseAttrValues, row => (row.creatureId, row.attrId), (creature.creatureId, attrId));

    int OpenSlots(PDHeroCreature creature) => Data.Config.creatureSkillSlotBaseOpenCount + creature.additionalOpenSkillSlotCount;

    public sealed class Den
    {
        public List<PDHeroCreature> Creatures = [];
        public Guid Companion;
        public DailyCount Variations = new();

        /// <summary>
        /// Found anew at each read from Creatures and Companion, so it need not go into the JSON.
        /// It is null while nobody accompanies the hero.
        /// </summary>
        [System.Text.Json.Serialization.JsonIgnore]
        public PDHeroCreature? CompanionCreature => Creatures.Find(creature => creature.instanceId == Companion);
    }
}
