/*
 * Holds in memory where monsters live, which ones wait in dungeons and what they drop. Three
 * records give the shape of a row, and Wildlife keeps one read-only list of each, filled once when
 * the class is first used. The lists are tied together only by monster ids. Two functions beside
 * them work out fighting figures: GreatBlow stays at 3 up to level 7, gives 4 at level 11 and
 * stops at 5 from level 15, and SmashOf gives 10 for the tusked and horned kinds and 0 for others.
 */
namespace SampleWorld;

/// <summary>Monsters of one kind that live around a spot. Fallen ones return after the given number of seconds.</summary>
public sealed record Herd(int ContinentId, int MonsterId, Spot Center, float Radius, int Count, int RespawnSeconds);

/// <summary>The monsters at the beginning of a dungeon's step, which ends when the last one has fallen.</summary>
public sealed record Wave(int DungeonId, int Step, int MonsterId, params Spot[] Spots)
{
    /// <summary>The server feature that these monsters belong to.</summary>
    public string Kind { get; init; } = "MainQuestDungeon";
    /// <summary>
    /// Like Kind and No, this can be set only while a wave is being made, or on a copy made with a
    /// with expression. The waves written out below leave Kind and Difficulty as they are, so they
    /// count as difficulty 1 of the main quest's dungeons; a wave for another feature has to name
    /// its Kind.
    /// </summary>
    public int Difficulty { get; init; } = 1;

    /// <summary>The number of the wave, for steps that have several.</summary>
    public int No { get; init; } = 1;
}

/// <summary>What a monster may drop. The rate is in hundredths of a percent.</summary>
public sealed record Drop(int MonsterId, int ItemId, int Count, int Rate);

/// <summary>Where monsters live and what they drop: server data that is in no table.</summary>
public static class Wildlife
{
    /// <summary>
    /// A factor for the damage of an announced blow. Its row is made for heroes in a monster's body. Up to level 7, players learn to step
    /// aside.
    /// </summary>
    public static float GreatBlow(int level) => Math.Clamp(3 + (level - 7) * .25f, 3, 5);

    /// <summary>Boars and other beasts with tusks or horns. One in ten of their ordinary attacks is a smash.</summary>
    public static int SmashOf(int monsterId) =>
        monsterId
            is Ids.Monster.Boar
                or Ids.Monster.GreyBoar
                or Ids.Monster.OldTusker
                or Ids.Monster.LeafBoar
                or Ids.Monster.HornedGrub
                or Ids.Monster.SnowBoar
            ? 10
            : 0;

    /// <summary>
    /// A row reads continent, monster, centre, radius, count and seconds until return. The first
    /// one puts 8 slimes within 8 of its centre, each back 8 seconds after its fall, while the ruby
    /// scarabs are 4 within 3 and take 14. The second number of a centre is its height, so a herd
    /// moved across uneven ground needs that changed as well. Each kind has one herd here and one
    /// written-out row in Drops, in the same order, which makes a forgotten one easy to find.
    /// </summary>
    public static readonly IReadOnlyList<Herd> Herds =
    [
        new(Ids.Continent.Brookhollow, Ids.Monster.DewSlime, new(38, .88f, -24.5f), 8, 8, 8),
        new(Ids.Continent.Brookhollow, Ids.Monster.BrookSlime, new(-16, .53f, -52), 10, 7, 10),
        new(Ids.Continent.Brookhollow, Ids.Monster.Boar, new(-42, .77f, -4), 10, 8, 10),
        new(Ids.Continent.Brookhollow, Ids.Monster.GreyBoar, new(-48, .87f, 14), 7, 4, 14),
        new(Ids.Continent.Brookhollow, Ids.Monster.MossHulk, new(-8, .19f, 57), 12, 7, 14),
        new(Ids.Continent.Cinder, Ids.Monster.Scarab, new(-6, .81f, -64), 11, 9, 10),
        new(Ids.Continent.Cinder, Ids.Monster.RubyScarab, new(2, .68f, -29), 3, 4, 14),
        new(Ids.Continent.Cinder, Ids.Monster.Vulture, new(10, .32f, 16), 11, 8, 12),
        new(Ids.Continent.Cinder, Ids.Monster.EmberSlime, new(-19, .47f, 58), 7, 6, 14),
        new(Ids.Continent.Cinder, Ids.Monster.SandHulk, new(-16, .47f, 76), 7, 5, 18),

        new(Ids.Continent.CandleBay, Ids.Monster.TideToad, new(-29, 1.36f, -40), 9, 8, 10),
        new(Ids.Continent.CandleBay, Ids.Monster.StairCrab, new(14, 1.34f, -44), 9, 8, 10),
        new(Ids.Continent.CandleBay, Ids.Monster.Gull, new(-28, 4.84f, 34), 10, 8, 12),
        new(Ids.Continent.CandleBay, Ids.Monster.WreckHulk, new(18, .83f, 85), 5, 4, 14),
        new(Ids.Continent.TallowCross, Ids.Monster.QuayGull, new(48, 1, -1), 7, 6, 12),
        new(Ids.Continent.TallowCross, Ids.Monster.LampWisp, new(-48, 1, 2), 5, 6, 12),
        new(Ids.Continent.GilderWood, Ids.Monster.LeafBoar, new(-34, .7f, -52), 9, 8, 10),
        new(Ids.Continent.GilderWood, Ids.Monster.PondRoller, new(44, .98f, -14), 7, 7, 10),
        new(Ids.Continent.GilderWood, Ids.Monster.HornedGrub, new(62, 2.2f, 44), 6, 7, 12),
        new(Ids.Continent.GilderWood, Ids.Monster.BarkHulk, new(9, .98f, -56), 9, 7, 14),
        new(Ids.Continent.LanternfallPass, Ids.Monster.SnowBoar, new(-6, -.26f, -34), 7, 7, 10),
        new(Ids.Continent.LanternfallPass, Ids.Monster.FrostSlime, new(14, -.38f, -20), 7, 7, 12),
        new(Ids.Continent.LanternfallPass, Ids.Monster.NightWolf, new(-1, .59f, 71), 8, 7, 12),
        new(Ids.Continent.LanternfallPass, Ids.Monster.IceHulk, new(15, -.07f, 82), 7, 6, 16),
    ];

    /// <summary>
    /// Rows with the same dungeon, step and No stand there together: step 5 of OtherSide has the
    /// Gatekeeper with two wisps, and two more wisps as wave 2. The fourth number of a spot is the
    /// way the monster faces. A wave with one spot has to say new Spot, because a bare new would be
    /// taken for the whole array and not compile. Dungeons.All runs while this class is still being
    /// set up, so nothing it calls may read Waves or Drops, which are null until then.
    /// </summary>
    public static readonly IReadOnlyList<Wave> Waves =
    [
        new(
            Ids.Dungeon.MillNight,
            2,
            Ids.Monster.Boar,
            new(-40, 4.14f, 34),
            new(-41, 4.43f, 29),
            new(-45, 4.88f, 28),
            new(-38, 3.49f, 31),
            new(-43, 4.28f, 26)
        ),
        new(Ids.Dungeon.MillNight, 3, Ids.Monster.OldTusker, new Spot(-40, 4.08f, 30, 310)),
        new(Ids.Dungeon.OldGate, 2, Ids.Monster.SandHulk, new(58, 1.02f, -40), new(60, 1.02f, -50), new(63, 1.02f, -42)),
        new(Ids.Dungeon.OldGate, 3, Ids.Monster.Tyrant, new Spot(61, 1.02f, -46, 270)),

        new(
            Ids.Dungeon.Shore,
            2,
            Ids.Monster.TideToad,
            new(16, .95f, -24),
            new(13, 1.22f, -26),
            new(8, 1.42f, -24),
            new(14, 1.24f, -18),
            new(10, 1.5f, -20)
        ),
        new(Ids.Dungeon.Shore, 3, Ids.Monster.StairCrab, new(16, .95f, -24), new(13, 1.22f, -26), new(12, 1.27f, -28), new(8, 1.42f, -24)),
        new(Ids.Dungeon.Shore, 4, Ids.Monster.WreckHulk, new(16, .95f, -24), new(12, 1.27f, -28)),
        new(
            Ids.Dungeon.LampInTheWood,
            2,
            Ids.Monster.LeafBoar,
            new(-30, 6.34f, 24),
            new(-34, 7.63f, 26),
            new(-46, 6.13f, 26),
            new(-40, 6.48f, 24),
            new(-33, 8.41f, 29)
        ),
        new(
            Ids.Dungeon.LampInTheWood,
            3,
            Ids.Monster.HornedGrub,
            new(-30, 6.34f, 24),
            new(-34, 7.63f, 26),
            new(-44, 8.13f, 31),
            new(-40, 6.48f, 24)
        ),
        new(Ids.Dungeon.LampInTheWood, 4, Ids.Monster.WoodTyrant, new Spot(-34, 7.63f, 26, 300)),
        new(
            Ids.Dungeon.OtherSide,
            2,
            Ids.Monster.LampWisp,
            new(-7, .5f, 38, 30),
            new(7, .5f, 38, 330),
            new(-3, .5f, 33),
            new(3, .5f, 33)
        ),
        new(Ids.Dungeon.OtherSide, 5, Ids.Monster.Gatekeeper, new Spot(0, .5f, -14)),
        new(Ids.Dungeon.OtherSide, 5, Ids.Monster.LampWisp, new(-6, .5f, -13, 20), new(6, .5f, -13, 340)),
        new(Ids.Dungeon.OtherSide, 5, Ids.Monster.LampWisp, new(-8, .5f, -10, 45), new(8, .5f, -10, 315)) { No = 2 },
        new(
            Ids.Dungeon.FifthLight,
            2,
            Ids.Monster.NightWolf,
            new(-10, 9.26f, 24),
            new(-2, 8.31f, 24),
            new(3, 8.68f, 26),
            new(-6, 8.65f, 22)
        ),
        new(Ids.Dungeon.FifthLight, 3, Ids.Monster.IceHulk, new(-10, 9.26f, 24), new(-2, 8.31f, 24), new(-6, 8.65f, 22)),
        new(Ids.Dungeon.FifthLight, 4, Ids.Monster.Guest, new Spot(-6, 8.65f, 22, 0)),

        .. Dungeons.All(),
    ];

    /// <summary>
    /// The last number is the rate out of 10000: 2500 is one fall in four, 800 is 8 in a hundred.
    /// The one before it is how many come at once, so GreyBoar's 2 feeds at 3000 make 0.6 a kill on
    /// average. A row knows the monster but not the place, so it can't tell the wisps of
    /// TallowCross from those in a dungeon. This list is filled after Herds and Waves, in the order
    /// they are written, and takes in the elite monsters' drops at its end.
    /// </summary>
    public static readonly IReadOnlyList<Drop> Drops =
    [
        new(Ids.Monster.DewSlime, Ids.Item.SmallPotion, 1, 2500), new(Ids.Monster.BrookSlime, Ids.Item.Bait, 1, 2000),
        new(Ids.Monster.Boar, Ids.Item.PolishingCloth, 1, 2500), new(Ids.Monster.GreyBoar, Ids.Item.MountFeed, 2, 3000),
        new(Ids.Monster.MossHulk, Ids.Item.WhetstoneShard, 1, 3000), new(Ids.Monster.Scarab, Ids.Item.PolishingCloth, 1, 3000),
        new(Ids.Monster.RubyScarab, Ids.Item.RubySoulstone, 1, 800), new(Ids.Monster.Vulture, Ids.Item.SkillPage, 1, 2000),
        new(Ids.Monster.EmberSlime, Ids.Item.FireRune, 1, 800), new(Ids.Monster.SandHulk, Ids.Item.GradeThread, 1, 1200),

        new(Ids.Monster.TideToad, Ids.Item.Bait, 1, 2500), new(Ids.Monster.StairCrab, Ids.Item.PolishingCloth, 2, 2500),
        new(Ids.Monster.Gull, Ids.Item.SkillPage, 1, 2500), new(Ids.Monster.WreckHulk, Ids.Item.Whetstone, 1, 1000),
        new(Ids.Monster.QuayGull, Ids.Item.SkillPage, 1, 2500), new(Ids.Monster.LampWisp, Ids.Item.LightRune, 1, 800),
        new(Ids.Monster.LeafBoar, Ids.Item.FeatherDust, 2, 2500), new(Ids.Monster.PondRoller, Ids.Item.MountFeed, 2, 2500),
        new(Ids.Monster.HornedGrub, Ids.Item.GradeThread, 1, 1200), new(Ids.Monster.BarkHulk, ConstellationFacts.Essence, 1, 2500),
        new(Ids.Monster.SnowBoar, Ids.Item.MountFeed, 3, 3000), new(Ids.Monster.FrostSlime, Ids.Item.AmberSoulstone, 1, 800),
        new(Ids.Monster.NightWolf, Ids.Item.SkillPage, 1, 3000), new(Ids.Monster.IceHulk, Ids.Item.Whetstone, 1, 1000),

        .. EliteMonsterFacts.Drops,
    ];
}
