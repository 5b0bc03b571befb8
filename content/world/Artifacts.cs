/*
 * Fills the tables for artifacts, their levels, the attributes they give and the gear they are fed
 * with. The order of the steps matters: the attribute and level queries read _data.artifacts, and
 * the level attributes read _data.artifactLevels, so each table must be filled before the next.
 * The gifts table feeds both attribute tables, which keeps their attributes the same.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// Five artifacts, one after another. They are fed with gear, and together they add a tenth to a hero's own attributes.
    /// </summary>
    [Feature]
    void OpenArtifacts()
    {
        const int Artifacts = 5, Levels = 10, Tiers = 4, Grades = 5;
        (_data.gameConfig.artifactRequiredConditionValue, _data.gameConfig.artifactMaxLevel) = (20, Levels);

        (int Attr, Func<int, int> Amount)[] gifts =
            [
                (Ids.Attr.MaxHp, level => 5 + 7 * level),
                (Ids.Attr.Attack, level => (level + 1) / 2),
                (Ids.Attr.PhysicalDefense, level => (level + 4) / 5),
                (Ids.Attr.MagicalDefense, level => (level + 4) / 5),
            ];
        // Numbers run from 1 to 5 and the template names from 101 to 105.
        _data.artifacts +=
        [
            .. Enumerable
                .Range(1, Artifacts)
                .Select(no => new WPDArtifact
                {
                    artifactNo = no,
                    nameKey = $"RELIC_NAME_{no}",
                    templateName = $"{100 + no}",
                }),
        ];
        _data.artifactAttrs +=
        [
            .. from artifact in _data.artifacts
            from gift in gifts
            select new WPDArtifactAttr { artifactNo = artifact.artifactNo, attrId = gift.Attr },
        ];
        // The cost grows with both the artifact and the level: artifact 3 at level 4 needs 30 * 3
        // * 4 = 360. The last level has no next one, so it gets 0.
        _data.artifactLevels += [.. from artifact in _data.artifacts from level in Enumerable.Range(1, Levels) select new WPDArtifactLevel
        {
            artifactNo = artifact.artifactNo,
            level = level,
            nextLevelUpRequiredExp = level == Levels ? 0 : 30 * artifact.artifactNo * level,
        }];
        // The amounts depend on the level alone, not on the artifact. Integer division rounds
        // down: level 1 gives 12 health, 1 attack and 1 of each defense, and level 10 gives 75, 5
        // and 2.
        _data.artifactLevelAttrs += [.. from level in _data.artifactLevels from gift in gifts select new WPDArtifactLevelAttr
        {
            artifactNo = level.artifactNo, level = level.level, attrId = gift.Attr, attrValueId = Value(gift.Amount(level.level)),
        }];
        // Better gear gives more experience.
        _data.artifactLevelUpMaterials +=
        [
            .. from tier in Enumerable.Range(1, Tiers)
            from grade in Enumerable.Range(1, Grades)
            select new WPDArtifactLevelUpMaterial
            {
                // Multiplication binds tighter than the shift, so exp is (5 * tier) << grade and
                // doubles with each grade: 10 for tier 1 grade 1, 640 for tier 4 grade 5.
                tier = tier,
                grade = grade,
                exp = 5 * tier << grade,
            },
        ];
    }
}
