using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>Each level behind the world's strongest hero gives 5% more experience from fights, up to 50%.</summary>
    [Feature]
    void OpenWorldLevel()
    {
        _data.gameConfig.worldLevelExpBuffMinHeroLevel = 10;
        _data.worldLevelExpFactors +=
        [
            .. Enumerable
                .Range(1, _data.jobLevelMasters.Max(row => row.level))
                .Select(gap => new WPDWorldLevelExpFactor { levelGap = gap, expFactor = Math.Min(gap, 10) / 20f }),
        ];
    }
}
