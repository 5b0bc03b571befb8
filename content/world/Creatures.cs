/*
 * Creates the creature items and fills the tables for creature kinds, grades, levels, skills,
 * injection and costs. OpenCreatures is the entry point: it registers the item types and items,
 * adds the grade and level rows, then calls Creature once for each kind and the three other
 * helpers for skills, essence and costs. Everything lands in the shared _data, and rows refer to
 * each other by numbers worked out from list positions and ranges. The constants in CreatureFacts
 * keep item ids the same wherever they are used.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The items that creatures eat, hatch from and change with.</summary>
public static class CreatureFacts
{
    /// <summary>
    /// Both cakes are also the item rewards of the creature farm quest, and SeedCake is what
    /// CreatureCosts names as the result of getting experience back from a composition.
    /// </summary>
    public const int SeedCake = 3701,
        HoneyCake = 3702,
        Dew = 3801,
        Egg = 3901,
        WanderingRune = 3711,
        Clay = 3712,
        LittleLantern = 3713,
        GuardingLight = 3714;

    /// <summary>The level at which the menu opens, and the first egg arrives.</summary>
    public const int FirstLevel = 18;
}

sealed partial class WorldBuilder
{
    /// <summary>
    /// CreatureGrades sets how many creatures each kind gets, while the grade table has one row for
    /// each entry of s_gradeColors. Change them together, or creatures and grade rows no longer
    /// match.
    /// </summary>
    const int CreatureGrades = 5, CreatureLevels = 30, CreatureSkillGrades = 3;

    [Feature]
    void OpenCreatures()
    {
        Type(37, Goods, 999); Type(38, Goods, 999); Type(39, Treasures, 99);
        Item(CreatureFacts.SeedCake, 37, grade: 1, price: 6, v1: 50);
        Item(CreatureFacts.HoneyCake, 37, grade: 3, price: 25, v1: 250);
        Item(CreatureFacts.Dew, 38, grade: 2, price: 15, v1: 10);
        Item(CreatureFacts.Egg, 39, grade: 4, price: 0, use: 1, level: CreatureFacts.FirstLevel, tip: true);
        Item(CreatureFacts.WanderingRune, 36, grade: 3, price: 25);
        Item(CreatureFacts.Clay, 36, grade: 3, price: 25);
        Item(CreatureFacts.LittleLantern, 36, grade: 3, price: 30);
        Item(CreatureFacts.GuardingLight, 36, grade: 3, price: 30);

        _data.creatureGrades +=
        [
            .. s_gradeColors.Select(
                (color, i) =>
                    new WPDCreatureGrade
                    {
                        grade = i + 1,
                        nameKey = $"IGRADE_NAME_{i + 1}",
                        colorCode = color,
                    }
            ),
        ];
        // This counts on five attribute ids in a row, starting at MaxHp. Creature uses the same
        // range for its values, so both must change together.
        _data.creatureBaseAttrs += [.. Enumerable.Range(Ids.Attr.MaxHp, 5).Select(attr => new WPDCreatureBaseAttr { attrId = attr })];
        // The experience needed grows evenly, from 100 at level 1 to 3000 at level 30. The
        // injection level is capped at the creature's own level, which is why CreatureEssence
        // makes its rows up to CreatureLevels too.
        _data.creatureLevels +=
        [
            .. Enumerable
                .Range(1, CreatureLevels)
                .Select(level => new WPDCreatureLevel
                {
                    level = level,
                    nextLevelUpRequiredExp = 100 * level,
                    maxInjectionLevel = level,
                }),
        ];
        (string Template, int Level)[] kinds = [("fox", 18), ("rabbit", 18), ("owlet", 18), ("penguin", 21), ("whelp", 24), ("sprite", 27)];
        // A kind's number is its place in the list, and it goes into creature ids and text keys.
        // Add new kinds at the end, since one in the middle would renumber those after it. The
        // levels are written out in the list, so they don't follow a change of FirstLevel.
        for (var i = 0; i < kinds.Length; i++)
            Creature(i + 1, kinds[i].Template, kinds[i].Level);
        CreatureSkills();
        CreatureEssence();
        CreatureCosts(_data.gameConfig);
    }

    /// <summary>
    /// One kind of creature in five grades. Even the best one, fully grown and cheered on, adds no more than a tenth to its hero's own
    /// attributes.
    /// </summary>
    void Creature(int kind, string template, int level)
    {
        // One row holds what all grades of a kind share: name, template, image and hero level.
        _data.creatureCharacters += [new()
        {
            creatureCharacterId = kind,
            nameKey = $"CREATURE_NAME_{kind}",
            descriptionKey = $"CREATURE_DESC_{kind}",
            requiredHeroLevel = level,
            templateName = template,
            imageName = $"creature_{template}",
        }];
        for (var grade = 1; grade <= CreatureGrades; grade++)
        {
            // Kind 3 in grade 2 becomes 32. The ids stay unique only while grades have a single
            // digit.
            var id = kind * 10 + grade;
            _data.creatures +=
            [
                new()
                {
                    // Quality runs from 50 to 80 in grade 1 and from 250 to 400 in grade 5. From
                    // grade 2 on, neighbours overlap: grade 2 ends at 160, grade 3 begins at 150.
                    creatureId = id,
                    creatureCharacterId = kind,
                    grade = grade,
                    minQuality = 50 * grade,
                    maxQuality = 80 * grade,
                },
            ];
            // Health is on a larger scale than the other four attributes. In grade 3 it lies
            // between 30 and 60 and the others between 1 and 4; the increment is the same in every
            // grade.
            _data.creatureBaseAttrValues += [.. Enumerable.Range(Ids.Attr.MaxHp, 5).Select(attr => new WPDCreatureBaseAttrValue
            {
                creatureId = id,
                attrId = attr,
                minAttrValue = attr == Ids.Attr.MaxHp ? 10 * grade : 1,
                maxAttrValue = attr == Ids.Attr.MaxHp ? 20 * grade : 1 + grade,
                incAttrValue = attr == Ids.Attr.MaxHp ? 10 : 1,
            })];
        }
    }

    void CreatureSkills()
    {
        (int Attr, int Amount)[] skills =
        [
            (Ids.Attr.MaxHp, 12),
            (Ids.Attr.Attack, 1),
            (Ids.Attr.PhysicalDefense, 2),
            (Ids.Attr.MagicalDefense, 2),
            (Ids.Attr.PhysicalOffense, 1),
            (Ids.Attr.MagicalOffense, 1),
            (Ids.Attr.ProtectFire, 4), (Ids.Attr.ProtectElectric, 4), (Ids.Attr.ProtectDark, 4), (Ids.Attr.ProtectLight, 4),
        ];
        // The index is the grade itself, not one less, so skill grades 1 to 3 take the second to
        // fourth colours.
        _data.creatureSkillGrades +=
        [
            .. Enumerable
                .Range(1, CreatureSkillGrades)
                .Select(grade => new WPDCreatureSkillGrade { skillGrade = grade, colorCode = s_gradeColors[grade] }),
        ];
        // Skill ids come from the order of the list, and the names and images follow them. The
        // attribute rows below count the same way, so reordering the list changes what an id
        // means.
        _data.creatureSkills += [.. skills.Select((skill, i) => new WPDCreatureSkill
        {
            skillId = i + 1,
            attrId = skill.Attr,
            nameKey = $"CREATURE_SKILL_{i + 1}",
            imageName = $"creatureskill_{i + 1}",
            effectTextKey = "CREATURE_SKILL_EFFECT",
        })];
        // Ten skills in three grades make 30 rows. The amount is multiplied by the grade, so MaxHp
        // gives 12, 24 and 36.
        _data.creatureSkillAttrs +=
        [
            .. from i in Enumerable.Range(0, skills.Length)
            from grade in Enumerable.Range(1, CreatureSkillGrades)
            select new WPDCreatureSkillAttr
        {
            skillId = i + 1, skillGrade = grade, attrValueId = Value(skills[i].Amount * grade),
        }];
    }

    void CreatureEssence()
    {
        // The item count uses whole-number division: 1 up to level 9, 2 from level 10, 3 from
        // level 20 and 4 at level 30. Experience goes from 40 to 620 and gold from 50 to 1500.
        _data.creatureInjectionLevels += [.. Enumerable.Range(1, CreatureLevels).Select(level => new WPDCreatureInjectionLevel
        {
            injectionLevel = level,
            nextLevelUpRequiredExp = 20 * (level + 1),
            requiredItemCount = 1 + level / 10,
            requiredGold = 50 * level,
        })];
        // Eight attribute ids in a row are expected from EnchantFire on. The array serves both
        // tables below, so every additional attribute has values.
        var attrs = Enumerable.Range(Ids.Attr.EnchantFire, 8).ToArray();
        _data.creatureAdditionalAttrs += [.. attrs.Select(attr => new WPDCreatureAdditionalAttr { attrId = attr })];
        // Each attribute gets a value for each injection level, from 3 at level 1 to 32 at level
        // 30.
        _data.creatureAdditionalAttrValues +=
        [
            .. from attr in attrs
            from level in Enumerable.Range(1, CreatureLevels)
            select new WPDCreatureAdditionalAttrValue
        {
            attrId = attr, injectionLevel = level, attrValueId = Value(2 + level),
        }];
    }

    void CreatureCosts(WPDGameConfig config)
    {
        // The second argument of Range is a count, so this covers 2, 3, 4 and 5 slots, which cost
        // 1, 3, 5 and 7 lanterns.
        _data.creatureSkillSlotOpenRecipes +=
        [
            .. Enumerable
                .Range(2, 4)
                .Select(open => new WPDCreatureSkillSlotOpenRecipe
                {
                    slotCount = open,
                    requiredItemId = CreatureFacts.LittleLantern,
                    requiredItemCount = 2 * open - 3,
                }),
        ];
        // Protecting 0, 1, 2 or 3 skills requires 0, 2, 3 or 4 skills and costs 0, 1, 4 or 9
        // items. Zero is a case of its own, because count + 1 would demand a skill even when
        // nothing is protected.
        _data.creatureSkillSlotProtections +=
        [
            .. Enumerable
                .Range(0, 4)
                .Select(count => new WPDCreatureSkillSlotProtection
                {
                    protectionCount = count,
                    requiredSkillCount = count == 0 ? 0 : count + 1,
                    requiredItemCount = count * count,
                }),
        ];
        config.creatureCheerAttrFactor = .2f;
        config.creatureAdditionalAttrCount = 3;
        config.creatureVariationRequiredItemId = CreatureFacts.WanderingRune;
        config.creatureAdditionalAttrSwitchRequiredItemId = CreatureFacts.Clay;
        config.creatureCompositionSkillProtectionItemId = CreatureFacts.GuardingLight;
        config.creatureCompositionExpRetrievalResultItemId = CreatureFacts.SeedCake;
        // One chained assignment gives all three rates the same value; to set one apart, take it
        // out of the chain.
        config.creatureReleaseExpRetrievalRate =
            config.creatureInjectionExpRetrievalRate =
            config.creatureCompositionExpRetrievalRate =
                5000;
    }
}
