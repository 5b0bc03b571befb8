using SampleWorld;

namespace Tests.Sample;

/// <summary>The continents of the world and the places shown by their scenes.</summary>
public static class Lands
{
    public static TheoryData<int, string> All => new()
    {
        { Ids.Continent.Brookhollow, "village" },
        { Ids.Continent.Cinder, "gorge" },
        { Ids.Continent.CandleBay, "coast" },
        { Ids.Continent.GilderWood, "birch" },
        { Ids.Continent.LanternfallPass, "pass" },
        { Ids.Continent.TallowCross, "square" },
    };
}
