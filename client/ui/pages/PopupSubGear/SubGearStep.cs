/*
 * Works out what the next upgrade of an accessory costs and which attribute value it brings, both
 * depending on gear.NextStep.
 */
namespace Mrvn;

/// <summary>The cost and effect of an accessory's next upgrade.</summary>
static class SubGearStep
{
    /// <summary>
    /// Needs a non-null SubGearLevel. The list is empty when no step is left or the current quality
    /// has no data, and an All check on it then succeeds.
    /// </summary>
    public static List<Cost> CostsOf(CsHeroSubGear gear)
    {
        var level = gear.SubGearLevel!;
        return gear.NextStep switch
        {
            EnNextStep.Level => [Cost.Gold(level.NextLevelUpRequiredGold)],
            EnNextStep.Grade => Items(
                (level.NextGradeUpItem1, level.NextGradeUpItem1Count),
                (level.NextGradeUpItem2, level.NextGradeUpItem2Count)
            ),
            EnNextStep.Quality when level.GetSubGearLevelQuality(gear.Quality) is { } quality => Items(
                (quality.NextQualityUpItem1, quality.NextQualityUpItem1Count),
                (quality.NextQualityUpItem2, quality.NextQualityUpItem2Count)
            ),
            _ => [],
        };
    }

    static List<Cost> Items(params (CsItem? Item, int Count)[] materials) =>
        [.. materials.Where(material => material.Item != null).Select(material => Cost.Of(material.Item!, material.Count))];

    public static int NextValueOf(CsHeroSubGear gear, CsAttrValue attr)
    {
        // At level 10 and quality 2, a quality step looks up (10, 3); other steps look up (11, 0),
        // as quality restarts with the level. Without an entry there, the current value is
        // returned.
        var (nLevel, nQuality) = gear.NextStep == EnNextStep.Quality ? (gear.Level, gear.Quality + 1) : (gear.Level + 1, 0);
        return gear.SubGear.GetSubGearAttr(attr.Attr?.AttrId ?? 0)?.GetSubGearAttrValue(nLevel, nQuality)?.Value ?? attr.Value;
    }
}
