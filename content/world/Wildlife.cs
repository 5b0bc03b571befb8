namespace SampleWorld;

/// <summary>Monsters of one kind that live around a spot. Who falls is back after the given seconds.</summary>
public sealed record Herd(int ContinentId, int MonsterId, Spot Center, float Radius, int Count, int RespawnSeconds);

/// <summary>The monsters that a step of a main quest's dungeon begins with; the step ends when the last has fallen.</summary>
public sealed record Wave(int DungeonId, int Step, int MonsterId, params Spot[] Spots);

/// <summary>What a monster may leave behind, in hundredths of a percent.</summary>
public sealed record Drop(int MonsterId, int ItemId, int Count, int Rate);

/// <summary>Where monsters live and what they are worth: the server's knowledge, which no table carries.</summary>
public static class Wildlife
{
    public static readonly IReadOnlyList<Herd> Herds =
    [
        new(Ids.Continent.Brookhollow, Ids.Monster.DewSlime, new(38, .77f, -22), 9, 8, 8),
        new(Ids.Continent.Brookhollow, Ids.Monster.BrookSlime, new(-15, .53f, -52), 10, 7, 10),
        new(Ids.Continent.Brookhollow, Ids.Monster.Boar, new(-42, .77f, -4), 10, 8, 10),
        new(Ids.Continent.Brookhollow, Ids.Monster.GreyBoar, new(-48, .87f, 14), 7, 4, 14),
        new(Ids.Continent.Brookhollow, Ids.Monster.MossHulk, new(-8, .19f, 56), 12, 7, 14),
        new(Ids.Continent.Cinder, Ids.Monster.Scarab, new(8, 1.09f, -62), 11, 9, 10),
        new(Ids.Continent.Cinder, Ids.Monster.RubyScarab, new(14, .46f, -14), 7, 4, 14),
        new(Ids.Continent.Cinder, Ids.Monster.Vulture, new(10, .32f, 16), 11, 8, 12),
        new(Ids.Continent.Cinder, Ids.Monster.EmberSlime, new(-20, .38f, 58), 7, 6, 14),
        new(Ids.Continent.Cinder, Ids.Monster.SandHulk, new(-16, .47f, 76), 7, 5, 18),
    ];

    public static readonly IReadOnlyList<Wave> Waves =
    [
        new(Ids.Dungeon.MillNight, 2, Ids.Monster.Boar, new(-40, 4.14f, 34), new(-41, 4.43f, 29), new(-45, 4.88f, 28), new(-38, 3.49f, 31), new(-43, 4.28f, 26)),
        new(Ids.Dungeon.MillNight, 3, Ids.Monster.OldTusker, new Spot(-40, 4.08f, 30, 310)),
        new(Ids.Dungeon.OldGate, 2, Ids.Monster.SandHulk, new(58, 1.02f, -40), new(60, 1.02f, -50), new(63, 1.02f, -42)),
        new(Ids.Dungeon.OldGate, 3, Ids.Monster.Tyrant, new Spot(61, 1.02f, -46, 270)),
    ];

    public static readonly IReadOnlyList<Drop> Drops =
    [
        new(Ids.Monster.DewSlime, Ids.Item.SmallPotion, 1, 2500), new(Ids.Monster.BrookSlime, Ids.Item.Bait, 1, 2000),
        new(Ids.Monster.Boar, Ids.Item.PolishingCloth, 1, 2500), new(Ids.Monster.GreyBoar, Ids.Item.MountFeed, 2, 3000),
        new(Ids.Monster.MossHulk, Ids.Item.WhetstoneShard, 1, 3000), new(Ids.Monster.Scarab, Ids.Item.PolishingCloth, 1, 3000),
        new(Ids.Monster.RubyScarab, Ids.Item.RubySoulstone, 1, 800), new(Ids.Monster.Vulture, Ids.Item.SkillPage, 1, 2000),
        new(Ids.Monster.EmberSlime, Ids.Item.FireRune, 1, 800), new(Ids.Monster.SandHulk, Ids.Item.GradeThread, 1, 1200),
    ];

    public static long KillExp(int level) => 8 + 7L * level;
    public static long KillGold(int level) => 3 + 2L * level;
}
