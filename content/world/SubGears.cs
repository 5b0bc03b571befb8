/*
 * Fills the tables of the accessories, from their grades and slots to the sockets for runes and
 * soulstones. Most tables are derived from one filled shortly before: levels from the accessories,
 * qualities from the levels, and attribute values from the qualities. The order of the statements
 * therefore matters, since a query over a table that is still empty adds no rows and reports no
 * error.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// Six accessories that grow with the hero. Gold takes them through the five levels of a grade at once. The last one has three
    /// qualities, which cost material, as does the next grade. Each step adds the same. Only heroes of a higher level can improve an
    /// accessory, so those of the heroes' last level are complete.
    /// </summary>
    public void SubGear()
    {
        // The same position in these three arrays belongs to the same accessory, whose id is the
        // position plus one. They must stay equally long, and a new accessory needs an entry in
        // each.
        int[] slots = [1, 3, 6, 7, 2, 8]; // 0, 4, 5 and 9 hold wing, weapon, costume and armour
        int[] attrs = [Ids.Attr.MaxHp, Ids.Attr.PhysicalDefense, Ids.Attr.Attack, Ids.Attr.MagicalDefense, Ids.Attr.MaxHp, Ids.Attr.Attack];
        int[] amounts = [60, 4, 4, 4, 50, 5];
        // A grade has seven steps: its five levels, and two more for the second and third quality
        // of the last level.
        const int grades = 7, perGrade = 5, qualities = 3, steps = perGrade + qualities - 1;
        // There must be as many colours as grades, because the grade rows follow this array and
        // the name rows follow the constant. Seven grades of five levels reach up to level 35; a
        // later last level would need an eighth.
        string[] colors = [.. s_gradeColors, "FF9EC4", "F8DFA8"];

        _data.subGearGrades +=
        [
            .. colors.Select(
                (color, i) =>
                    new WPDSubGearGrade
                    {
                        grade = i + 1,
                        nameKey = $"SUBGEAR_GRADE_{i + 1}",
                        colorCode = color,
                    }
            ),
        ];
        _data.subGears +=
        [
            .. slots.Select(
                (slot, i) =>
                    new WPDSubGear
                    {
                        subGearId = i + 1,
                        slotIndex = slot,
                        nameKey = $"SUBGEAR_{i + 1}",
                    }
            ),
        ];
        _data.subGearNames += [.. from gear in _data.subGears from grade in Enumerable.Range(1, grades) select new WPDSubGearName
        {
            subGearId = gear.subGearId, grade = grade, nameKey = $"SUBGEAR_NAME_{gear.subGearId}_{grade}",
        }];
        _data.subGearAttrs += [.. attrs.Select((attr, i) => new WPDSubGearAttr { subGearId = i + 1, attrId = attr })];
        _data.subGearLevels += [.. from gear in _data.subGears from level in Enumerable.Range(1, LastLevel) select new WPDSubGearLevel
        {
            // Integer division puts levels 1 to 5 in grade 1 and level 6 in grade 2. The cost of
            // the next grade stands in each row, not just at the end of a grade; at level 5 it is
            // 2 threads and 10 cloths.
            subGearId = gear.subGearId, level = level, grade = (level - 1) / perGrade + 1, nextLevelUpRequiredGold = 40 * level,
            nextGradeUpItem1Id = Ids.Item.GradeThread, nextGradeUpItem1Count = level / perGrade + 1,
            nextGradeUpItem2Id = Ids.Item.PolishingCloth, nextGradeUpItem2Count = level + 5,
        }];
        // Levels 5, 10 and so on have the qualities 0 to 2, and all others only 0. The last level
        // of all has no next grade to prepare for, so it has just one as well, even if it is a
        // multiple of five.
        _data.subGearLevelQualities +=
        [
            .. from level in _data.subGearLevels
            from quality in Enumerable.Range(0, level.level % perGrade == 0 && level.level < LastLevel ? qualities : 1)
            select new WPDSubGearLevelQuality
        {
            // At level 5, quality 0 costs 5 cloths and 5 salt, and quality 1 costs 10 of each. At
            // level 10 it is 15 and 20 cloths, with the same salt.
            subGearId = level.subGearId, level = level.level, quality = quality,
            nextQualityUpItem1Id = Ids.Item.PolishingCloth, nextQualityUpItem1Count = perGrade * (level.level / 3 + quality),
            nextQualityUpItem2Id = Ids.Item.RefiningSalt, nextQualityUpItem2Count = perGrade * (1 + quality),
        }];
        // Numbers the steps without a gap across grades. Level 5 at quality 2 is step 0 + 4 + 2 =
        // 6, and level 6 is step 7. With a base amount of 60, level 1 gives 90, step 6 gives 180
        // and step 7 gives 195.
        _data.subGearAttrValues += [.. from quality in _data.subGearLevelQualities
        let step = (quality.level - 1) / perGrade * steps + (quality.level - 1) % perGrade + quality.quality
        select new WPDSubGearAttrValue
        {
            subGearId = quality.subGearId, attrId = attrs[quality.subGearId - 1], level = quality.level, quality = quality.quality,
            attrValueId = Value(amounts[quality.subGearId - 1] * (1.5 + .25 * step)),
        }];

        _data.subGearRuneSockets += [.. from gear in _data.subGears from socket in Enumerable.Range(0, 2) select new WPDSubGearRuneSocket
        {
            // The two sockets need accessory levels 5 and 15. Their index starts at 0, but the
            // image names count from 1.
            subGearId = gear.subGearId,
            socketIndex = socket,
            requiredSubGearLevel = 5 + 10 * socket,
            enableTextKey = $"RUNE_SOCKET_{socket}",
            backgroundImageName = $"frm_rune_socket{socket + 1}", miniBackgroundImageName = $"frm_mini_rune{socket + 1}",
        }];
        _data.subGearRuneSocketAvailableItemTypes += [.. _data.subGearRuneSockets.Select(socket => new WPDSubGearRuneSocketAvailableItemType
        {
            subGearId = socket.subGearId, socketIndex = socket.socketIndex, itemType = 71 + socket.socketIndex,
        })];
        _data.subGearSoulstoneSockets +=
        [
            .. from gear in _data.subGears
            from socket in Enumerable.Range(0, 3)
            select new WPDSubGearSoulstoneSocket
        {
            // The three sockets need grades 1, 2 and 3, which an accessory reaches at levels 1, 6
            // and 11. Each takes its own item type, 61 to 63.
            subGearId = gear.subGearId, socketIndex = socket, itemType = 61 + socket, requiredSubGearGrade = socket + 1,
        }];
        _data.subGearSoulstoneLevelSets +=
        [
            .. Enumerable
                .Range(1, 3)
                .Select(set => new WPDSubGearSoulstoneLevelSet
                {
                    setNo = set,
                    nameKey = $"SOULSTONE_SET_{set}",
                    requiredTotalLevel = set * 12,
                }),
        ];
        _data.subGearSoulstoneLevelSetAttrs += [.. _data.subGearSoulstoneLevelSets.Select(set => new WPDSubGearSoulstoneLevelSetAttr
        {
            setNo = set.setNo, attrId = Ids.Attr.MaxHp, attrValueId = Value(250 * set.setNo),
        })];
    }
}
