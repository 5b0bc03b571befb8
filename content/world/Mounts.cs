/*
 * Fills the tables for mounts and their gear in _data. Mounts() first adds master lists of
 * qualities, levels and awakening levels, then crosses them with _data.mounts to get the rows of
 * each mount, so a list has to be filled before the query that reads it. MountLevel and MountGear
 * work out the attributes of a single row and store the ids that Value returns for them.
 * SlotOpensAt serves both the gear slots and the gear, which keeps their levels in step.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    const int LevelsPerQuality = 10;

    public void Mounts()
    {
        // Both arrays are read by position, at mount id minus 1 and quality minus 1, so the mount
        // ids have to be 1 and 2. Id 2 at quality 3 gives "stag-snow-proud"; a mount with id 3
        // needs a third template, or the index is out of range.
        string[] templates = ["stag", "stag-snow"], looks = ["", "-swift", "-proud"];
        _data.mountQualityMasters +=
        [
            .. s_gradeColors
                .Take(3)
                .Select(
                    (color, i) =>
                        new WPDMountQualityMaster
                        {
                            quality = i + 1,
                            nameKey = $"MOUNT_QUALITY_{i + 1}",
                            colorCode = color,
                        }
                ),
        ];
        // Subtracting 1 before dividing keeps level 10 in quality 1, as its step 10, while level
        // 11 becomes step 1 of quality 2. The last level, 30, is step 10 of quality 3. The satiety
        // needed grows from 75 at level 1 to 800 at level 30.
        _data.mountLevelMasters += [.. Enumerable.Range(1, 3 * LevelsPerQuality).Select(level => new WPDMountLevelMaster
        {
            level = level,
            quality = (level - 1) / LevelsPerQuality + 1,
            qualityLevel = (level - 1) % LevelsPerQuality + 1,
            nextLevelUpRequiredSatiety = 50 + 25 * level,
        })];
        _data.mounts += [Mount(Ids.Mount.Stag, 800), Mount(Ids.Mount.SnowStag, 900)];
        _data.mountQualities += [.. from mount in _data.mounts from quality in _data.mountQualityMasters select new WPDMountQuality
        {
            mountId = mount.mountId,
            quality = quality.quality,
            templateName = templates[mount.mountId - 1] + looks[quality.quality - 1],
            potionAttrMaxCount = 10 * quality.quality,
        }];
        _data.mountLevels +=
        [
            .. from mount in _data.mounts from master in _data.mountLevelMasters select MountLevel(mount.mountId, master.level),
        ];
        // Levels start at 0, and the factor runs from .1 there to .35 at level 5.
        _data.mountAwakeningLevelMasters +=
        [
            .. Enumerable
                .Range(0, 6)
                .Select(level => new WPDMountAwakeningLevelMaster { awakeningLevel = level, unequippedAttrFactor = .1f + .05f * level }),
        ];
        // Adding 1 to the level makes the first step cost 100 rather than 0; the row for level 5
        // holds 600.
        _data.mountAwakeningLevels +=
        [
            .. from mount in _data.mounts
            from master in _data.mountAwakeningLevelMasters
            select new WPDMountAwakeningLevel
        {
            mountId = mount.mountId,
            awakeningLevel = master.awakeningLevel,
            nextLevelUpRequiredAwakeningExp = 100 * (master.awakeningLevel + 1),
        }];

        // Bridle, saddle, horseshoes and blanket in two grades.
        _data.mountGearTypes +=
        [
            .. Enumerable
                .Range(1, 4)
                .Select(type => new WPDMountGearType
                {
                    type = type,
                    nameKey = $"MOUNTGEAR_TYPE_{type}",
                    slotIndex = type - 1,
                }),
        ];
        _data.mountGearSlots +=
        [
            .. Enumerable.Range(0, 4).Select(slot => new WPDMountGearSlot { slotIndex = slot, openHeroLevel = SlotOpensAt(slot) }),
        ];
        _data.mountGearGrades +=
        [
            .. s_gradeColors.Select(
                (color, i) =>
                    new WPDMountGearGrade
                    {
                        grade = i + 1,
                        nameKey = $"GEAR_GRADE_{i + 1}",
                        colorCode = color,
                    }
            ),
        ];
        _data.mountGearQualities +=
        [
            .. Enumerable.Range(1, 3).Select(quality => new WPDMountGearQuality { quality = quality, nameKey = $"GEAR_QUALITY_{quality}" }),
        ];
        _data.mountGearOptionAttrGrades +=
        [
            .. s_gradeColors.Select((color, i) => new WPDMountGearOptionAttrGrade { attrGrade = i + 1, colorCode = color }),
        ];
        _data.mountGears += [.. from type in Enumerable.Range(1, 4) from grade in Enumerable.Range(1, 2) select MountGear(type, grade)];
        _data.mountGearPickBoxRecipes +=
        [
            new()
            {
                itemId = Ids.Item.SupplyBox,
                requiredHeroLevel = 8,
                gold = 300,
                owned = true,
                materialItem1Id = Ids.Item.SaddleStrap,
                materialItem1Count = 5,
                materialItem2Id = Ids.Item.Horseshoe,
                materialItem2Count = 2,
                materialItem3Id = Ids.Item.PolishingCloth,
                materialItem3Count = 5,
                materialItem4Id = Ids.Item.WhetstoneShard, materialItem4Count = 3,
            },
        ];
    }

    static WPDMount Mount(int id, int speed) =>
        new()
        {
            mountId = id,
            nameKey = $"MOUNT_NAME_{id}",
            acquisitionTextKey = $"MOUNT_FROM_{id}",
            moveSpeed = speed,
        };

    WPDMountLevel MountLevel(int mount, int level)
    {
        // Stag counts as 1 and any other mount as 1.6, and each level after the first adds .4 of
        // that. At level 30 the factor for Stag is 12.6, so its health is 504.
        var worth = (mount == Ids.Mount.Stag ? 1 : 1.6) * (1 + .4 * (level - 1));
        return new()
        {
            mountId = mount,
            level = level,
            maxHpAttrValueId = Value(40 * worth),
            physicalOffenseAttrValueId = Value(3 * worth),
            magicalOffenseAttrValueId = Value(3 * worth),
            physicalDefenseAttrValueId = Value(2 * worth),
            magicalDefenseAttrValueId = Value(2 * worth),
        };
    }

    static int SlotOpensAt(int slot) => 8 + 3 * slot;

    /// <summary>
    /// A piece needs the higher of two levels, that of its grade (8 or 14) and that of its slot (8,
    /// 11, 14 or 17), so it never asks for less than its slot does. Type 1 in grade 2 needs 14, but
    /// type 4 needs 17 in both grades. The id has the type in the hundreds: 402 is type 4, grade 2.
    /// </summary>
    WPDMountGear MountGear(int type, int grade) => new()
    {
        mountGearId = type * 100 + grade,
        requiredHeroLevel = Math.Max(8 + 6 * (grade - 1), SlotOpensAt(type - 1)),
        type = type,
        grade = grade,
        quality = 1,
        nameKey = $"MOUNTGEAR_NAME_{type}_{grade}",
        imageName = $"mountgear_{type}_{grade}",
        saleGold = 40 * grade,
        maxHpAttrValueId = Value(type is 2 or 4 ? 60 * grade : 0),
        physicalOffenseAttrValueId = Value(type is 1 or 3 ? 4 * grade : 0),
        magicalOffenseAttrValueId = Value(type is 1 or 3 ? 4 * grade : 0),
        physicalDefenseAttrValueId = Value(3 * grade),
        magicalDefenseAttrValueId = Value(3 * grade),
    };
}
