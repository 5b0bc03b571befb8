/*
 * Turns one list of ways into the guide's contents, with a target for each hero level where a way
 * can be measured, and adds the grades and battle powers to compare with. Category and SubCategory
 * then sort the ways into groups by their content numbers. A new way needs a row in the list and
 * its number in at least one of those calls; some, such as 10 and 12, stand in two groups.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>The ways to grow that the guide at the crossroads tells of. What has no page yet, or isn't open, it leaves out by itself.</summary>
    [Feature]
    void OpenAdvice()
    {
        const int byLevel = 1;
        // What is good on a level; without a measure the way is only described.
        (int Content, int Level, Func<int, int> Good)[] ways =
        [
            (10, 1, level => Math.Max(1, level * 2 / 3)), (6, 12, null), (11, 1, level => 6 * Math.Max(1, level * 2 / 3)), (7, 9, level => Math.Max(2, level * 4 / 5)),
            (9, 8, level => Math.Max(1, level / 2)), (5, 16, null), (4, 18, null), (8, 10, null), (12, 8, level => 1 + level / 10),
            (15, 12, null), (16, 5, null), (17, 3, null), (24, 10, null), (25, 1, null), (26, 1, null), (27, 1, null), (28, 1, null), (29, 2, null), (38, 15, null),
            (1, Nest.FirstLevel, level => Math.Max(1, level / 3)), (3, Nest.FirstLevel, level => Math.Max(1, level / 4)), (13, Deck.FirstLevel, null), (23, Deck.FirstLevel, null),
        ];
        _data.improvementContents += [.. ways.Select(way => new WPDImprovementContent
        {
            contentId = way.Content, nameKey = $"ADVICE_NAME_{way.Content}", descriptionKey = $"ADVICE_DESC_{way.Content}", isAchievementDisplay = way.Good != null, requiredConditionType = byLevel, requiredHeroLevel = way.Level,
        })];
        // Ways without a measure are skipped, as there is no function to call. Rows start at level
        // 1 even if the way itself needs a higher level. Divisions round down: at level 10, way 10
        // asks for 6 and way 11 for 36, while Math.Max keeps low levels from asking for 0.
        _data.improvementContentAchievementLevels += [.. from way in ways where way.Good != null from level in Enumerable.Range(1, LastLevel) select new WPDImprovementContentAchievementLevel
        {
            contentId = way.Content, level = level, achievementValue = way.Good(level),
        }];
        _data.improvementContentAchievements += [.. s_gradeColors.Select((color, i) => new WPDImprovementContentAchievement { achievement = i + 1, achievementRate = 2500 * i, nameKey = $"ADVICE_GRADE_{i + 1}", colorCode = color })];
        // The champion is built once per level and its battle power used for all four ranks: 1000
        // gives 1000, 800, 600 and 400.
        _data.recommendBattlePowerLevels += [.. Enumerable.Range(1, LastLevel).Select(level => (Level: level, Good: new Champion(0, "", Ids.Job.Warden, 1, level, 1).BattlePower)).Select(row => new WPDRecommendBattlePowerLevel
        {
            level = row.Level, sRankBattlePower = row.Good, aRankBattlePower = row.Good * 8 / 10, bRankBattlePower = row.Good * 6 / 10, cRankBattlePower = row.Good * 4 / 10,
        })];

        Category(1, 10, 11, 12, 15, 28);
        // Has no contents of its own; they hang on the two subcategories below.
        Category(2);
        SubCategory(2, 21, 10, 6);
        SubCategory(2, 22, 11, 7);
        Category(3, 9, 5, 4, 1, 3, 13, 8, 12, 38);
        Category(4, 27, 25, 23, 24, 16, 17, 28, 29, 26);
    }

    /// <summary>
    /// The order of the arguments is the order of display, numbered from 1.
    /// </summary>
    void Category(int id, params int[] contents)
    {
        _data.improvementMainCategories += [new() { mainCategoryId = id, nameKey = $"ADVICE_KIND_{id}", sortNo = id }];
        _data.improvementMainCategoryContents += [.. contents.Select((content, i) => new WPDImprovementMainCategoryContent { mainCategoryId = id, contentId = content, sortNo = i + 1 })];
    }

    /// <summary>
    /// Shares the text keys ADVICE_KIND_ with the main categories, so its id must differ from
    /// theirs, as 21 and 22 do from 1 to 4.
    /// </summary>
    void SubCategory(int category, int id, params int[] contents)
    {
        _data.improvementSubCategories += [new() { mainCategoryId = category, subCategoryId = id, nameKey = $"ADVICE_KIND_{id}", sortNo = id }];
        _data.improvementSubCategoryContents += [.. contents.Select((content, i) => new WPDImprovementSubCategoryContent { subCategoryId = id, contentId = content, sortNo = i + 1 })];
    }
}
