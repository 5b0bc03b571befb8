/*
 * Builds the advice on how a hero can grow stronger. Ways() lists each way once in a local table,
 * then derives from it the contents and, for ways with a measure, the value that counts as good at
 * each level. It adds the grades and the recommended battle power, and finally sorts the contents
 * into categories through Category and SubCategory. Required levels are mostly read from _data, so
 * the menus and the places must already be there when it runs.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// The ways to improve that the guide at the crossroads lists. Those without a page, or not open yet, are left out automatically. The
    /// method's name puts it late, after the places whose levels it needs.
    /// </summary>
    [Feature]
    void Ways()
    {
        // The last two are menu ids for LevelOf, not content ids: contents 20 and 21 in the table
        // below are other things.
        const int byLevel = 1, guilds = 20, nations = 21;
        // What is good at a certain level. Ways without a measure are only described.
        (int Content, int Level, Func<int, int> Good)[] ways =
        [
            (10, 1, level => Math.Max(1, level * 2 / 3)),
            (6, 12, null),
            (11, 1, level => 6 * Math.Max(1, level * 2 / 3)),
            (7, 9, level => Math.Max(2, level * 4 / 5)),
            (9, 8, level => Math.Max(1, level / 2)), (5, 16, null), (4, 18, null), (8, LevelOf(17), null), (12, 8, level => 1 + level / 10),
            (15, 12, null),
            (16, 5, null),
            (17, 3, null),
            (24, WeeklyQuestFacts.Level, null),
            (25, LevelOf(22), null),
            (26, 1, null),
            (27, 1, null),
            (28, 1, null),
            (29, 2, null),
            (38, 15, null),
            (1, CreatureFacts.FirstLevel, level => Math.Max(1, level / 3)),
            (3, CreatureFacts.FirstLevel, level => Math.Max(1, level / 4)),
            (13, CreatureCardFacts.FirstLevel, null),
            (23, CreatureCardFacts.FirstLevel, null),
            (2, CreatureFacts.FirstLevel, null), (14, LevelOf(32), null), (22, LevelOf(31), null),
            (18, _data.undergroundMaze.requiredHeroLevel, null),
            (20, _data.soulCoveter.requiredHeroLevel, null),
            (21, _data.proofOfValor.requiredHeroLevel, null),
            (32, _data.artifactRoom.requiredHeroLevel, null),
            (34, _data.dragonNest.requiredHeroLevel, null),
            (36, _data.ancientRelic.requiredHeroLevel, null),
            (37, _data.warMemory.requiredHeroLevel, null), (19, _data.fieldBossEvent?.requiredHeroLevel ?? Never, null),
            (33, FarmLevel, null),
            (35, FarmLevel, null),
            (30, _data.supplySupportQuest.requiredHeroLevel, null),
            (31, NationWarFacts.Level, null),
            (39, LevelOf(nations), null),
            (40, LevelOf(guilds), null), (41, LevelOf(guilds), null), (42, LevelOf(guilds), null),
        ];
        // isAchievementDisplay depends on the same test as the level rows below, so a way that
        // shows an achievement has a value for each level.
        _data.improvementContents += [.. ways.Select(way => new WPDImprovementContent
        {
            contentId = way.Content,
            nameKey = $"ADVICE_NAME_{way.Content}",
            descriptionKey = $"ADVICE_DESC_{way.Content}",
            isAchievementDisplay = way.Good != null,
            requiredConditionType = byLevel,
            requiredHeroLevel = way.Level,
        })];
        // Rows start at level 1 even if the way opens later, which is why most measures have a
        // lower bound. Content 7 opens at level 9, where 9 * 4 / 5 gives 7, but at level 1 the
        // division gives 0 and the bound makes it 2.
        _data.improvementContentAchievementLevels +=
        [
            .. from way in ways
            where way.Good != null
            from level in Enumerable.Range(1, LastLevel)
            select new WPDImprovementContentAchievementLevel
        {
            contentId = way.Content, level = level, achievementValue = way.Good(level),
        }];
        // The rate rises by 2500 with each grade, and the first starts at 0, so even a hero with
        // no progress has a grade.
        _data.improvementContentAchievements +=
        [
            .. s_gradeColors.Select(
                (color, i) =>
                    new WPDImprovementContentAchievement
                    {
                        achievement = i + 1,
                        achievementRate = 2500 * i,
                        nameKey = $"ADVICE_GRADE_{i + 1}",
                        colorCode = color,
                    }
            ),
        ];
        // The yardstick is the battle power of a plain Warden of the same level, whatever the
        // player's own job. If that is 1000, the ranks S, A, B and C are at 1000, 800, 600 and
        // 400.
        _data.recommendBattlePowerLevels +=
        [
            .. Enumerable
                .Range(1, LastLevel)
                .Select(level => (Level: level, Good: new Champion(0, "", Ids.Job.Warden, 1, level, 1, 0, HeroLooks.Plain).BattlePower))
                .Select(row => new WPDRecommendBattlePowerLevel
        {
            level = row.Level,
            sRankBattlePower = row.Good,
            aRankBattlePower = row.Good * 8 / 10,
            bRankBattlePower = row.Good * 6 / 10,
            cRankBattlePower = row.Good * 4 / 10,
        })];

        // A content may be in several categories, as 10 is in 1 and 21. The numbers after the ids
        // must be contents from the table above, and their order is the order of display numbers.
        // Categories 2, 3 and 6 have no contents of their own, only subcategories.
        Category(1, 10, 11, 12, 15, 28);
        Category(2);
        SubCategory(2, 21, 10, 6);
        SubCategory(2, 22, 11, 7);
        Category(3);
        SubCategory(3, 31, 9, 5, 4, 13, 8, 12);
        SubCategory(3, 32, 1, 3, 2, 35);
        Category(4, 27, 25, 23, 22, 14, 24, 16, 17, 28, 29, 26);
        Category(5, 32, 21, 20, 36, 34, 18, 37, 19, 33);
        Category(6);
        SubCategory(6, 61, 39, 30, 31, 38);
        SubCategory(6, 62, 42, 40, 41);
    }

    /// <summary>
    /// First throws if there is no such menu, so a missing row stops the build here instead of
    /// giving level 0.
    /// </summary>
    int LevelOf(int menu) => _data.menus.First(row => row.menuId == menu).requiredHeroLevel;

    /// <summary>
    /// Without contents the array is empty, and only the category's own row is added.
    /// </summary>
    void Category(int id, params int[] contents)
    {
        _data.improvementMainCategories += [new() { mainCategoryId = id, nameKey = $"ADVICE_KIND_{id}", sortNo = id }];
        _data.improvementMainCategoryContents +=
        [
            .. contents.Select(
                (content, i) =>
                    new WPDImprovementMainCategoryContent
                    {
                        mainCategoryId = id,
                        contentId = content,
                        sortNo = i + 1,
                    }
            ),
        ];
    }

    /// <summary>
    /// The parent comes first, then the subcategory's own id. Main and subcategories share the
    /// ADVICE_KIND_ keys, so an id used for one must not be used for the other, or both would have
    /// the same name. The content rows refer only to the subcategory, so its id must also be unique
    /// across parents.
    /// </summary>
    void SubCategory(int category, int id, params int[] contents)
    {
        _data.improvementSubCategories +=
        [
            new()
            {
                mainCategoryId = category,
                subCategoryId = id,
                nameKey = $"ADVICE_KIND_{id}",
                sortNo = id,
            },
        ];
        _data.improvementSubCategoryContents +=
        [
            .. contents.Select(
                (content, i) =>
                    new WPDImprovementSubCategoryContent
                    {
                        subCategoryId = id,
                        contentId = content,
                        sortNo = i + 1,
                    }
            ),
        ];
    }
}
