/*
 * Fills the tables for titles first and for accomplishments second. Each call of Deeds adds one
 * row of goals of the same type, with rising values, points and rewards. Deeds works out the next
 * title from the accomplishments already in the data, so the order of its calls decides which row
 * earns which title.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Lifetime goals, and the titles that they earn.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void Accomplishments()
    {
        _data.titleCategories += [new() { categoryId = 1, nameKey = "TITLE_GROUP_1" }];
        _data.titleTypes +=
        [
            new()
            {
                type = 1,
                categoryId = 1,
                nameKey = "TITLE_SORT_1",
            },
            new()
            {
                type = 2,
                categoryId = 1,
                nameKey = "TITLE_SORT_2",
            },
        ];
        _data.titleGrades += [.. s_gradeColors.Select((color, i) => new WPDTitleGrade { grade = i + 1, colorCode = color })];
        // Titles 1 to 3 are of type 1 and 4 to 6 of type 2, and in both types the grades run 2, 3,
        // 4. The list of grade colours therefore needs at least four entries.
        _data.titles += [.. Enumerable.Range(1, 6).Select(id => new WPDTitle
        {
            titleId = id,
            nameKey = $"TITLE_NAME_{id}",
            type = id <= 3 ? 1 : 2,
            grade = (id - 1) % 3 + 2,
            acquisitionTextKey = $"TITLE_FROM_{id}",
            backgroundImageName = $"frm_title_{(id - 1) % 3 + 2}",
        })];
        // Read from the titles just added, so they must come first. Grades 2, 3 and 4 give 12, 18
        // and 24 attack.
        _data.titleActiveAttrs +=
        [
            .. _data.titles.Select(title => new WPDTitleActiveAttr
            {
                titleId = title.titleId,
                attrId = Ids.Attr.Attack,
                attrValueId = Value(6 * title.grade),
            }),
        ];
        _data.titlePassiveAttrs +=
        [
            .. _data.titles.Select(title => new WPDTitlePassiveAttr
            {
                titleId = title.titleId,
                attrId = Ids.Attr.MaxHp,
                attrValueId = Value(16 * title.grade),
            }),
        ];

        _data.accomplishmentCategories +=
        [
            .. Enumerable.Range(1, 3).Select(id => new WPDAccomplishmentCategory { categoryId = id, nameKey = $"DEEDS_{id}" }),
        ];
        // Title 1 goes to the last step here, level 30. Moving a row among the first six hands its
        // title to another goal, and a row put before them pushes the sixth out.
        Deeds(category: 1, type: 1, first: 5, 10, 20, 30); // level
        Deeds(category: 1, type: 2, first: 3000, 10000, 30000); // battle power
        Deeds(category: 1, type: 14, first: 3, 7, 12); // enchantment
        Deeds(category: 2, type: 4, first: 7, 10, 17); // the story
        Deeds(category: 2, type: 5, first: 50, 500, 5000); // monsters
        Deeds(category: 2, type: 3, first: 1000, 20000, 500000); // gold
        Deeds(category: 3, type: 13, first: 3, 4, 5); // gear
        Deeds(category: 3, type: 15, first: 1, 2, 3); // all sets of a kind of cards
        Deeds(category: 3, type: 7, first: 3, 30); // epic bait
        Deeds(category: 3, type: 8, first: 1, 10); // legendary bait
        Deeds(category: 2, type: 6, first: 1, 20); // the soul coveter
    }

    /// <summary>One accomplishment per step. The last step of each of the first six rows earns a title, all others an item.</summary>
    void Deeds(int category, int type, int first, params int[] more)
    {
        int[] steps = [first, .. more];
        // Counted before the new rows are added, so the number is the same for the whole row.
        // After six titles it stays at 7, and the rows that follow earn items only.
        var title = _data.accomplishments.Count(deed => deed.rewardType == 1) + 1;
        // The id joins type and step: the second step of type 14 is 142. A type can thus be used
        // in one call only and have at most ten steps, as an eleventh of type 1 would be 21, the
        // first of type 2.
        _data.accomplishments += [.. steps.Select((value, i) => new WPDAccomplishment
        {
            accomplishmentId = type * 10 + i + 1,
            categoryId = category,
            type = type,
            nameKey = $"DEED_NAME_{type}_{i + 1}",
            objectiveTextKey = $"DEED_TEXT_{type}",
            objectiveValue = value,
            point = 10 * (i + 1),
            rewardType = i == steps.Length - 1 && title <= 6 ? 1 : 2,
            rewardTitleId = i == steps.Length - 1 && title <= 6 ? title : 0,
            itemRewardId = i == steps.Length - 1 && title <= 6 ? 0 : Reward(Ids.Item.DiaPouch, i + 1), sortNo = type * 10 + i,
        })];
    }
}
