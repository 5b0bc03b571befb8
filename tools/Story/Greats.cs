using SampleWorld;
using static SampleWorld.Ids;

namespace Story;

/// <summary>The greatest monsters of the world, each in front of a hero who fights it: <c>./story great</c>.</summary>
static class Greats
{
    static readonly Spot s_pass = new(-18, 1, -52, 0),
        s_gorge = new(48, 1.2f, -44, 90),
        s_wood = new(-4, 1.24f, -20, 44),
        s_bay = new(47, 6.8f, 50, 60);

    public static readonly Evening[] All =
    [
        Meet("tyrant", Monster.Tyrant, Continent.Cinder, s_gorge),
        Meet("old-tyrant", Monster.OldTyrant, Continent.LanternfallPass, s_pass),
        Meet("breakwater", FieldBossFacts.Breakwater, Continent.CandleBay, s_bay),
        Meet("long-shadow", FieldBossFacts.LongShadow, Continent.GilderWood, s_wood),
        Visit("emberwing", "EliteDungeon 1"),
        Visit("old-oak", "EliteDungeon 2"),
        Visit("jarl", "EliteDungeon 3"),
        Visit("ankou", "AnkouTomb", Dungeons.Ankou),
        Visit("oldest-tree", "AncientRelic", Dungeons.OldestTree),
        Visit("soul-coveter", "SoulCoveter 1", Dungeons.Coveter),
        Visit("wrecker", "TradeShip", Dungeons.Wrecker),
        Visit("lord-of-the-ruins", "RuinsReclaim", RuinsReclaimFacts.Lord),
    ];

    static Evening Meet(string name, int monster, int land, Spot at) => Fight(name, land, at, $"face {monster}");

    /// <summary>In its own dungeon. A monster that only appears at the end is shown at the beginning.</summary>
    static Evening Visit(string name, string dungeon, int monster = 0) =>
        Fight(name, Continent.LanternfallPass, s_pass, $"enter {dungeon}; wait 60" + (monster > 0 ? $"; face {monster}" : ""));

    static Evening Fight(string name, int land, Spot at, string meet) =>
        new(30, name, land, at, 41, false, $"{meet}; key Space; wait 200") { Name = name };
}
