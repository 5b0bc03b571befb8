/*
 * Fills the tables for the two kinds of equipment: main gear, which is a weapon and an armour for
 * each job and tier, and sub gear, which is six accessories that grow by level and quality.
 * MainGear first lays down the categories, grades and enchant rules, then calls Gear for each
 * piece, and last derives the set bonuses. SubGear starts from three parallel arrays and builds
 * each table out of the one before it. Both write to the shared _data, and later queries read rows
 * that earlier statements added, so the statements can't be reordered freely. Amounts go through
 * Value, whose result is stored as the attribute value's id.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// Armor is the gear type after the four weapon types. LastEnchant has to stay a multiple of
    /// EnchantsPerStep, because the number of steps is their integer quotient: 15 / 5 = 3.
    /// </summary>
    const int Armor = 5, LastEnchant = 15, EnchantsPerStep = 5;

    /// <summary>A weapon and an armour for each job in four tiers; the number of a piece is job, kind and tier: 1101, 1201 ...</summary>
    public void MainGear()
    {
        // The slot numbers share one range with those of the accessories in SubGear, so 4 and 9
        // must stay free there.
        _data.mainGearCategories += [new() { categoryId = 1, nameKey = "GEAR_PART_1", slotIndex = 4 }, new() { categoryId = 2, nameKey = "GEAR_PART_2", slotIndex = 9 }];
        // Types 1 to 4 are weapons and fall into category 1; only type 5, the armour, goes to
        // category 2.
        _data.mainGearTypes += [.. Enumerable.Range(1, 5).Select(type => new WPDMainGearType { mainGearType = type, categoryId = type == Armor ? 2 : 1, nameKey = $"GEAR_TYPE_{type}" })];
        _data.mainGearTiers += [.. Enumerable.Range(1, 4).Select(tier => new WPDMainGearTier { tier = tier, requiredHeroLevel = TierLevel(tier) })];
        // The position of a colour decides its grade, so reordering s_gradeColors recolours the
        // grades here, in the option grades below and in SubGear.
        _data.mainGearGrades += [.. s_gradeColors.Select((color, i) => new WPDMainGearGrade { grade = i + 1, colorCode = color, nameKey = $"GEAR_GRADE_{i + 1}" })];
        _data.mainGearQualities += [.. Enumerable.Range(1, 6).Select(quality => new WPDMainGearQuality { quality = quality, nameKey = $"GEAR_QUALITY_{quality}" })];
        _data.mainGearOptionAttrGrades += [.. s_gradeColors.Select((color, i) => new WPDMainGearOptionAttrGrade { attrGrade = i + 1, colorCode = color })];
        _data.mainGearRefinementRecipes += [.. Enumerable.Range(1, 3).Select(kept => new WPDMainGearRefinementRecipe { protectionCount = kept, protectionItemId = Ids.Item.RefiningSeal })];

        // Three steps come out of this. The first is paid with shards and the later two with whole
        // whetstones, while the oil against the penalty is the same for all.
        _data.mainGearEnchantSteps += [.. Enumerable.Range(1, LastEnchant / EnchantsPerStep).Select(step => new WPDMainGearEnchantStep
        {
            step = step, nextEnchantMaterialItemId = step == 1 ? Ids.Item.WhetstoneShard : Ids.Item.Whetstone, nextEnchantPenaltyPreventItemId = Ids.Item.MendingOil,
        })];
        // Sixteen rows, from 0 to 15. Level 4 gives 4 / 5 + 1 = step 1 and level 5 gives step 2;
        // level 15 would give step 4, which has no row, so Math.Min holds it at 3. The success
        // rate falls by 600 a level, from 10000 at level 0 to 1600 at level 14, and is 0 at 15
        // because nothing follows.
        _data.mainGearEnchantLevels += [.. Enumerable.Range(0, LastEnchant + 1).Select(level => new WPDMainGearEnchantLevel
        {
            enchantLevel = level, step = Math.Min(level / EnchantsPerStep, 2) + 1, nextSuccessRate = level == LastEnchant ? 0 : 10000 - 600 * level,
            penaltyPreventEnabled = level >= EnchantsPerStep,
        })];

        // Sword for the warden, spear for the blade, bow and wand for those who keep their distance.
        int[] weapons = [1, 2, 4, 3];
        // Jobs count from 1 and the array from 0, hence job - 1. Jobs 3 and 4 take types 4 and 3,
        // so job and weapon type are not interchangeable.
        for (var job = 1; job <= 4; job++)
            for (var tier = 1; tier <= 4; tier++)
            {
                // The amounts are those of tier 1 without enchantment; Gear scales them for higher
                // tiers and levels. Only the witch's weapon carries magical offense.
                Gear(Weapon(job, tier), job, weapons[job - 1], tier, [(job == Ids.Job.Witch ? Ids.Attr.MagicalOffense : Ids.Attr.PhysicalOffense, 14)]);
                Gear(Cloth(job, tier), job, Armor, tier, [(Ids.Attr.MaxHp, 90), (Ids.Attr.PhysicalDefense, 8), (Ids.Attr.MagicalDefense, 7)]);
            }

        // The totals needed are 6, 12, 18 and 24. With one weapon and one armour, 24 means for
        // example +12 on both.
        _data.mainGearEnchantLevelSets += [.. Enumerable.Range(1, 4).Select(set => new WPDMainGearEnchantLevelSet
        {
            setNo = set, nameKey = $"ENCHANT_SET_{set}", requiredTotalEnchantLevel = set * 6,
        })];
        // Reads the sets added just above, so a new set gets its two bonuses by itself. Set 4
        // gives 600 health and 40 attack.
        _data.mainGearEnchantLevelSetAttrs += [.. _data.mainGearEnchantLevelSets.SelectMany(set => new WPDMainGearEnchantLevelSetAttr[]
        {
            new() { setNo = set.setNo, attrId = Ids.Attr.MaxHp, attrValueId = Value(150 * set.setNo) },
            new() { setNo = set.setNo, attrId = Ids.Attr.Attack, attrValueId = Value(10 * set.setNo) },
        })];
        // A set is keyed by tier, grade and quality, taken from the same helpers as the pieces. A
        // piece from a box has a grade one higher and so doesn't match the row of its own tier.
        _data.mainGearSets += [.. Enumerable.Range(1, 4).Select(tier => new WPDMainGearSet { tier = tier, grade = Grade(tier), quality = Quality(tier), nameKey = $"GEAR_SET_{tier}" })];
        _data.mainGearSetAttrs += [.. _data.mainGearSets.Select(set => new WPDMainGearSetAttr
        {
            tier = set.tier, grade = set.grade, quality = set.quality, attrId = Ids.Attr.MaxHp, attrValueId = Value(80 * set.tier),
        })];
        // Twenty rows, one for each pair of tier and grade. The shards run from 1 + 1 = 2 to 4 + 5
        // = 9.
        _data.mainGearDisassembleAvailableResultEntries += [.. from tier in Enumerable.Range(1, 4) from grade in Enumerable.Range(1, 5) select new WPDMainGearDisassembleAvailableResultEntry
        {
            tier = tier, grade = grade, entryNo = 1, itemId = Ids.Item.WhetstoneShard, itemCount = tier + grade, itemOwned = true,
        }];
    }

    /// <summary>
    /// Job 2, tier 3 gives 2103 for the weapon and 2203 for the armour. The tier has to stay below
    /// 10, since FromBox uses the tens digit.
    /// </summary>
    public static int Weapon(int job, int tier) => job * 1000 + 100 + tier;
    public static int Cloth(int job, int tier) => job * 1000 + 200 + tier;
    /// <summary>
    /// Gives levels 1, 8, 16 and 24. The first tier is an exception because the formula would give
    /// it level 0.
    /// </summary>
    static int TierLevel(int tier) => tier == 1 ? 1 : (tier - 1) * 8;
    static int Grade(int tier) => tier;

    /// <summary>The same piece from a box: the next grade, and a little better.</summary>
    public static int FromBox(int piece) => piece + 10;
    /// <summary>
    /// Tiers 1 to 4 give qualities 2 to 5, inside the six that MainGear adds.
    /// </summary>
    static int Quality(int tier) => tier + 1;

    /// <summary>
    /// Adds each piece twice: as it is, and as the box version with its own id, the next grade and
    /// attributes 15 percent higher. The plain id is passed as the name for both, so they share one
    /// name text.
    /// </summary>
    void Gear(int id, int job, int type, int tier, (int Attr, int Amount)[] attrs)
    {
        Gear(id, id, job, type, tier, Grade(tier), 1, attrs);
        Gear(FromBox(id), id, job, type, tier, Grade(tier) + 1, 1.15, attrs);
    }

    /// <summary>
    /// Writes one piece, and for each attribute a value at all sixteen enchant levels. The factor
    /// worth changes the attributes only; price, quality and look depend on type, job and tier.
    /// </summary>
    void Gear(int id, int name, int job, int type, int tier, int grade, double worth, (int Attr, int Amount)[] attrs)
    {
        _data.mainGears += [new()
        {
            // The armour's look is numbered by tier alone, 101 to 104, so the four jobs share it.
            // The price grows with the square of the tier: 30, 120, 270, 480.
            mainGearId = id, mainGearType = type, nameKey = $"GEAR_NAME_{name}", jobId = job, tier = tier, grade = grade, quality = Quality(tier),
            saleGold = 30 * tier * tier, templateName = type == Armor ? $"{100 + tier}" : $"{job * 1000 + 100 + tier}",      // each tier has its look; a weapon's name carries the job
        }];
        foreach (var (attr, amount) in attrs)
        {
            _data.mainGearBaseAttrs += [new() { mainGearId = id, attrId = attr }];
            // A tier multiplies the amount by 2.1 and an enchant level adds 7 percent of the
            // unenchanted value. A plain weapon of tier 2 starts at 14 * 2.1 = 29.4 and ends at
            // 29.4 * 2.05 = 60.27 on level 15.
            _data.mainGearBaseAttrEnchantLevels += [.. Enumerable.Range(0, LastEnchant + 1).Select(level => new WPDMainGearBaseAttrEnchantLevel
            {
                mainGearId = id, attrId = attr, enchantLevel = level, attrValueId = Value(worth * amount * Math.Pow(2.1, tier - 1) * (1 + .07 * level)),
            })];
        }
    }

    /// <summary>Six accessories that grow with the hero: five levels a grade, three qualities a level.</summary>
    public void SubGear()
    {
        int[] slots = [1, 3, 6, 7, 2, 8];       // 0, 4, 5 and 9 hold wing, weapon, costume and armour
        // This array, slots and amounts run in parallel: the accessory with id n has its entry at
        // n - 1 in all three, so an accessory is added or moved in all of them together.
        int[] attrs = [Ids.Attr.MaxHp, Ids.Attr.PhysicalDefense, Ids.Attr.Attack, Ids.Attr.MagicalDefense, Ids.Attr.MaxHp, Ids.Attr.Attack];
        int[] amounts = [60, 4, 4, 4, 50, 5];
        // These give 35 levels in seven grades.
        const int grades = 7, perGrade = 5, levels = grades * perGrade, qualities = 3;
        // The number of colours has to equal grades, because the grade rows come from the colours
        // while names and levels count up to grades.
        string[] colors = [.. s_gradeColors, "E57373", "7FD5F6"];

        _data.subGearGrades += [.. colors.Select((color, i) => new WPDSubGearGrade { grade = i + 1, nameKey = $"SUBGEAR_GRADE_{i + 1}", colorCode = color })];
        _data.subGears += [.. slots.Select((slot, i) => new WPDSubGear { subGearId = i + 1, slotIndex = slot, nameKey = $"SUBGEAR_{i + 1}" })];
        _data.subGearNames += [.. from gear in _data.subGears from grade in Enumerable.Range(1, grades) select new WPDSubGearName
        {
            subGearId = gear.subGearId, grade = grade, nameKey = $"SUBGEAR_NAME_{gear.subGearId}_{grade}",
        }];
        _data.subGearAttrs += [.. attrs.Select((attr, i) => new WPDSubGearAttr { subGearId = i + 1, attrId = attr })];
        // The grade comes from whole division after taking off 1, so that level 5 still has grade
        // 1, level 6 has grade 2 and level 35 has grade 7.
        _data.subGearLevels += [.. from gear in _data.subGears from level in Enumerable.Range(1, levels) select new WPDSubGearLevel
        {
            subGearId = gear.subGearId, level = level, grade = (level - 1) / perGrade + 1, nextLevelUpRequiredGold = 40 * level,
            nextGradeUpItem1Id = Ids.Item.GradeThread, nextGradeUpItem1Count = level / perGrade + 1,
            nextGradeUpItem2Id = Ids.Item.PolishingCloth, nextGradeUpItem2Count = level + 5,
        }];
        // Quality counts from 0, unlike level and grade. Six accessories, 35 levels and three
        // qualities make 630 rows.
        _data.subGearLevelQualities += [.. from level in _data.subGearLevels from quality in Enumerable.Range(0, qualities) select new WPDSubGearLevelQuality
        {
            // At level 7 and quality 2 this asks for 1 + 7 / 3 + 2 = 5 cloths and 3 salts; the
            // division drops the remainder.
            subGearId = level.subGearId, level = level.level, quality = quality,
            nextQualityUpItem1Id = Ids.Item.PolishingCloth, nextQualityUpItem1Count = 1 + level.level / 3 + quality,
            nextQualityUpItem2Id = Ids.Item.RefiningSalt, nextQualityUpItem2Count = 1 + quality,
        }];
        _data.subGearAttrValues += [.. from quality in _data.subGearLevelQualities select new WPDSubGearAttrValue
        {
            // A level adds .35 of the base amount and a quality .1, so a new level at quality 0
            // still beats the last one at quality 2. The first accessory ends at 60 * (1 + 11.9 +
            // .2) = 786.
            subGearId = quality.subGearId, attrId = attrs[quality.subGearId - 1], level = quality.level, quality = quality.quality,
            attrValueId = Value(amounts[quality.subGearId - 1] * (1 + .35 * (quality.level - 1) + .1 * quality.quality)),
        }];

        _data.subGearRuneSockets += [.. from gear in _data.subGears from socket in Enumerable.Range(0, 2) select new WPDSubGearRuneSocket
        {
            // Socket 0 opens at accessory level 5 and socket 1 at level 15. The image names count
            // from 1, the sockets from 0.
            subGearId = gear.subGearId, socketIndex = socket, requiredSubGearLevel = 5 + 10 * socket, enableTextKey = $"RUNE_SOCKET_{socket}",
            backgroundImageName = $"frm_rune_socket{socket + 1}", miniBackgroundImageName = $"frm_mini_rune{socket + 1}",
        }];
        // Each socket takes a single item type, 71 for the first and 72 for the second, so the two
        // accept different runes.
        _data.subGearRuneSocketAvailableItemTypes += [.. _data.subGearRuneSockets.Select(socket => new WPDSubGearRuneSocketAvailableItemType
        {
            subGearId = socket.subGearId, socketIndex = socket.socketIndex, itemType = 71 + socket.socketIndex,
        })];
        _data.subGearSoulstoneSockets += [.. from gear in _data.subGears from socket in Enumerable.Range(0, 3) select new WPDSubGearSoulstoneSocket
        {
            // Sockets 0 to 2 take item types 61 to 63 and open at grades 1 to 3, which are
            // accessory levels 1, 6 and 11.
            subGearId = gear.subGearId, socketIndex = socket, itemType = 61 + socket, requiredSubGearGrade = socket + 1,
        }];
        // The totals are 12, 24 and 36, and the bonus health below grows in step: 250, 500, 750.
        _data.subGearSoulstoneLevelSets += [.. Enumerable.Range(1, 3).Select(set => new WPDSubGearSoulstoneLevelSet { setNo = set, nameKey = $"SOULSTONE_SET_{set}", requiredTotalLevel = set * 12 })];
        _data.subGearSoulstoneLevelSetAttrs += [.. _data.subGearSoulstoneLevelSets.Select(set => new WPDSubGearSoulstoneLevelSetAttr
        {
            setNo = set.setNo, attrId = Ids.Attr.MaxHp, attrValueId = Value(250 * set.setNo),
        })];
    }
}
