/*
 * Fills the tables for weapons and armour: categories, tiers, grades, enchanting, sets,
 * disassembly and the pieces themselves. MainGear writes the general tables and loops over jobs
 * and tiers; the short Gear turns each piece into a plain and a boxed version, and the long Gear
 * writes the rows of one version with its attributes at each enchant level. Ids, grades and
 * qualities come from small functions of job and tier, which other code such as the quests' Dress
 * calls also relies on.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// Armor is the gear type that belongs to the second category. The other two numbers give three
    /// steps of five enchants, 15 / 5.
    /// </summary>
    const int Armor = 5, LastEnchant = 15, EnchantsPerStep = 5;

    /// <summary>
    /// A weapon and a suit of armour for each job in four tiers. A piece's id consists of job, kind and tier: 1101, 1201 ...
    /// </summary>
    public void MainGear()
    {
        _data.mainGearCategories +=
        [
            new()
            {
                categoryId = 1,
                nameKey = "GEAR_PART_1",
                slotIndex = 4,
            },
            new()
            {
                categoryId = 2,
                nameKey = "GEAR_PART_2",
                slotIndex = 9,
            },
        ];
        // Types 1 to 4 are weapons in category 1, and type 5 is armour in category 2.
        _data.mainGearTypes +=
        [
            .. Enumerable
                .Range(1, 5)
                .Select(type => new WPDMainGearType
                {
                    mainGearType = type,
                    categoryId = type == Armor ? 2 : 1,
                    nameKey = $"GEAR_TYPE_{type}",
                }),
        ];
        _data.mainGearTiers +=
        [
            .. Enumerable.Range(1, 4).Select(tier => new WPDMainGearTier { tier = tier, requiredHeroLevel = TierLevel(tier) }),
        ];
        // A grade is the position of its colour, counted from 1. A boxed piece of tier 4 has grade
        // 5, so the list needs at least five colours.
        _data.mainGearGrades +=
        [
            .. s_gradeColors.Select(
                (color, i) =>
                    new WPDMainGearGrade
                    {
                        grade = i + 1,
                        colorCode = color,
                        nameKey = $"GEAR_GRADE_{i + 1}",
                    }
            ),
        ];
        _data.mainGearQualities +=
        [
            .. Enumerable.Range(1, 6).Select(quality => new WPDMainGearQuality { quality = quality, nameKey = $"GEAR_QUALITY_{quality}" }),
        ];
        _data.mainGearOptionAttrGrades +=
        [
            .. s_gradeColors.Select((color, i) => new WPDMainGearOptionAttrGrade { attrGrade = i + 1, colorCode = color }),
        ];
        _data.mainGearRefinementRecipes +=
        [
            .. Enumerable
                .Range(1, 3)
                .Select(kept => new WPDMainGearRefinementRecipe { protectionCount = kept, protectionItemId = Ids.Item.RefiningSeal }),
        ];

        // The first step uses shards and the later two use whole whetstones.
        _data.mainGearEnchantSteps += [.. Enumerable.Range(1, LastEnchant / EnchantsPerStep).Select(step => new WPDMainGearEnchantStep
        {
            step = step,
            nextEnchantMaterialItemId = step == 1 ? Ids.Item.WhetstoneShard : Ids.Item.Whetstone,
            nextEnchantPenaltyPreventItemId = Ids.Item.MendingOil,
        })];
        // Sixteen rows, since level 0 counts too. Levels 0 to 4 belong to step 1, 5 to 9 to step
        // 2, 10 to 15 to step 3; the cap keeps level 15 from asking for a fourth step that has no
        // row. The rate falls from 10000 at level 0 to 7000 at 5 and 1600 at 14, and is 0 at the
        // last level, where nothing follows.
        _data.mainGearEnchantLevels += [.. Enumerable.Range(0, LastEnchant + 1).Select(level => new WPDMainGearEnchantLevel
        {
            enchantLevel = level,
            step = Math.Min(level / EnchantsPerStep, 2) + 1,
            nextSuccessRate = level == LastEnchant ? 0 : 10000 - 600 * level,
            penaltyPreventEnabled = level >= EnchantsPerStep,
        })];

        // Sword for the warden, spear for the blade, bow and wand for the classes that keep their distance.
        int[] weapons = [1, 2, 4, 3];
        // Four jobs, four tiers, two kinds and two versions make 64 pieces. The array above is
        // indexed by job - 1, so a fifth job here would need a fifth weapon type as well.
        for (var job = 1; job <= 4; job++)
            for (var tier = 1; tier <= 4; tier++)
            {
                // A weapon carries one attribute, magical offense for the witch and physical for
                // the others; 14 is the amount at tier 1 without enchants.
                Gear(
                    Weapon(job, tier),
                    job,
                    weapons[job - 1],
                    tier,
                    [(job == Ids.Job.Witch ? Ids.Attr.MagicalOffense : Ids.Attr.PhysicalOffense, 14)]
                );
                Gear(Cloth(job, tier), job, Armor, tier, [(Ids.Attr.MaxHp, 90), (Ids.Attr.PhysicalDefense, 8), (Ids.Attr.MagicalDefense, 7)]);
            }

        // The sets ask for totals of 6, 12, 18 and 24.
        _data.mainGearEnchantLevelSets += [.. Enumerable.Range(1, 4).Select(set => new WPDMainGearEnchantLevelSet
        {
            setNo = set, nameKey = $"ENCHANT_SET_{set}", requiredTotalEnchantLevel = set * 6,
        })];
        // Reads the set rows written just above, so it must come after them. Set 4 gives 600
        // health and 40 attack.
        _data.mainGearEnchantLevelSetAttrs += [.. _data.mainGearEnchantLevelSets.SelectMany(set => new WPDMainGearEnchantLevelSetAttr[]
        {
            new() { setNo = set.setNo, attrId = Ids.Attr.MaxHp, attrValueId = Value(150 * set.setNo) },
            new() { setNo = set.setNo, attrId = Ids.Attr.Attack, attrValueId = Value(10 * set.setNo) },
        })];
        // A set is keyed by tier, grade and quality together, for example 2, 2 and 3. The same
        // functions give the plain pieces their values, which keeps both sides matching when a
        // formula changes.
        _data.mainGearSets +=
        [
            .. Enumerable
                .Range(1, 4)
                .Select(tier => new WPDMainGearSet
                {
                    tier = tier,
                    grade = Grade(tier),
                    quality = Quality(tier),
                    nameKey = $"GEAR_SET_{tier}",
                }),
        ];
        _data.mainGearSetAttrs += [.. _data.mainGearSets.Select(set => new WPDMainGearSetAttr
        {
            tier = set.tier, grade = set.grade, quality = set.quality, attrId = Ids.Attr.MaxHp, attrValueId = Value(20 * set.tier),
        })];
        // One row for each of the 20 pairs of tier and grade, from 2 shards for 1 and 1 up to 9
        // for 4 and 5. Grade 5 is included because of the boxes.
        _data.mainGearDisassembleAvailableResultEntries +=
        [
            .. from tier in Enumerable.Range(1, 4)
            from grade in Enumerable.Range(1, 5)
            select new WPDMainGearDisassembleAvailableResultEntry
        {
            tier = tier, grade = grade, entryNo = 1, itemId = Ids.Item.WhetstoneShard, itemCount = tier + grade, itemOwned = true,
        }];
    }

    /// <summary>
    /// Job 2 and tier 3 give 2103. FromBox adds 10 to that, so tiers must stay below ten or a plain
    /// and a boxed id could meet.
    /// </summary>
    public static int Weapon(int job, int tier) => job * 1000 + 100 + tier;

    public static int Cloth(int job, int tier) => job * 1000 + 200 + tier;

    /// <summary>
    /// Tiers 1 to 4 require levels 1, 8, 16 and 24. Tier 1 is an exception because the formula
    /// would give 0.
    /// </summary>
    static int TierLevel(int tier) => tier == 1 ? 1 : (tier - 1) * 8;

    static int Grade(int tier) => tier;

    /// <summary>The same piece from a box: one grade higher, and a little better.</summary>
    public static int FromBox(int piece) => piece + 10;

    /// <summary>
    /// Reaches 5 at tier 4, within the six qualities defined above.
    /// </summary>
    static int Quality(int tier) => tier + 1;

    /// <summary>
    /// Both versions are named after the plain id, so they share one text; only id, grade and
    /// strength differ.
    /// </summary>
    void Gear(int id, int job, int type, int tier, (int Attr, int Amount)[] attrs)
    {
        Gear(id, id, job, type, tier, Grade(tier), 1, attrs);
        Gear(FromBox(id), id, job, type, tier, Grade(tier) + 1, 1.15, attrs);
    }

    void Gear(int id, int name, int job, int type, int tier, int grade, double worth, (int Attr, int Amount)[] attrs)
    {
        // The sale price grows with the square of the tier: 30, 120, 270, 480. Armour looks the
        // same for all jobs, while a weapon's look depends on job and tier; a box changes neither.
        _data.mainGears += [new()
        {
            mainGearId = id,
            mainGearType = type,
            nameKey = $"GEAR_NAME_{name}",
            jobId = job,
            tier = tier,
            grade = grade,
            quality = Quality(tier),
            saleGold = 30 * tier * tier,
            templateName = type == Armor ? $"{100 + tier}" : $"{job * 1000 + 100 + tier}", // a look per tier
        }];
        foreach (var (attr, amount) in attrs)
        {
            _data.mainGearBaseAttrs += [new() { mainGearId = id, attrId = attr }];
            // A tier multiplies the amount by 2.1, and each enchant adds 7 percent of the
            // unenchanted value. A plain tier 2 weapon at level 10 has 14 * 2.1 * 1.7, about 50,
            // and the one from a box 1.15 times that.
            _data.mainGearBaseAttrEnchantLevels +=
            [
                .. Enumerable
                    .Range(0, LastEnchant + 1)
                    .Select(level => new WPDMainGearBaseAttrEnchantLevel
            {
                mainGearId = id,
                attrId = attr,
                enchantLevel = level,
                attrValueId = Value(worth * amount * Math.Pow(2.1, tier - 1) * (1 + .07 * level)),
            })];
        }
    }
}
