namespace SampleWorld;

/// <summary>
/// A possible content of a chest, drawn by weight. Gear is a piece that the opener can wear, cards are random creature cards.
/// </summary>
public sealed record Lot(
    int Weight,
    int ItemId = 0,
    int Count = 1,
    int MountGearId = 0,
    bool IsGear = false,
    int Cards = 0,
    int FromLevel = 0
);

/// <summary>An extra drop of any monster from a level on. The rate is in hundredths of a percent.</summary>
public sealed record Find(int FromLevel, int ItemId, int Count, int Rate);

/// <summary>An attribute that gear of a tier may roll as a bonus. Mount gear has tier 0.</summary>
public sealed record Bonus(int Tier, int Grade, int AttrId, int Amount, int Weight);

/// <summary>A mail for everybody who reaches a level; 20.5 is halfway to level 21. Title and text are keys of the client texts.</summary>
public sealed record Letter(double Level, string Title, string Text, params (int ItemId, int Count)[] Gifts)
{
    /// <summary>The main quest that the letter refers to. The letter isn't sent before that quest is done.</summary>
    public int After { get; init; }
}

/// <summary>The money of a new hero. Some offers only take diamonds of the second kind.</summary>
public sealed record Purse(long Gold = 0, int Dia = 0, int BoughtDia = 0);

/// <summary>Random contents and gifts: server data that is in no table.</summary>
public static class Chances
{
    /// <summary>Enough for a first purchase, and for each of the offers of the first seven days.</summary>
    public static readonly Purse Start = new(Gold: 300, Dia: 20, BoughtDia: 50);

    /// <summary>Potions, materials and now and then something special. No chest is empty.</summary>
    public static readonly IReadOnlyDictionary<int, Lot[]> Chests = new Dictionary<int, Lot[]>
    {
        [Ids.Item.WeaponBox] = [new(1, IsGear: true)],
        [Ids.Item.SupplyBox] =
        [
            new(10, Ids.Item.SmallPotion, 10),
            new(16, Ids.Item.WhetstoneShard, 6),
            new(14, Ids.Item.PolishingCloth, 6),
            new(12, Ids.Item.SkillPage, 3),
            new(12, Ids.Item.MountFeed, 8),
            new(8, Ids.Item.GoldPouch, 2),
            new(6, Ids.Item.Whetstone, 3),
            new(5, Ids.Item.RefiningSalt, 5),
            new(4, Ids.Item.RubySoulstone),
            new(2, IsGear: true),
            new(1, Ids.Item.DiaPouch, 3),
            new(4, CreatureCardFacts.Pack, FromLevel: CreatureCardFacts.FirstLevel),
            new(2, CreatureFacts.Egg, FromLevel: CreatureFacts.FirstLevel),
        ],
        [CreatureCardFacts.Pack] = [new(1, Cards: 3)],
        [Ids.Item.TackBox] =
        [
            .. Enumerable
                .Range(1, 4)
                .SelectMany(type => new Lot[] { new(4, MountGearId: type * 100 + 1), new(1, MountGearId: type * 100 + 2) }),
        ],
    };

    /// <summary>What the lucky shop draws from: always something useful, now and then something rare.</summary>
    public static readonly IReadOnlyList<Lot> Fortune =
    [
        new(20, Ids.Item.Potion, 10),
        new(16, Ids.Item.WhetstoneShard, 10),
        new(14, Ids.Item.SkillPage, 5),
        new(12, Ids.Item.Whetstone, 3),
        new(10, Ids.Item.GoldPouch, 3),
        new(8, Ids.Item.SupplyBox, 2),
        new(6, Ids.Item.ExpPotion, 2),
        new(4, Ids.Item.SpiritPebble, 5),
        new(3, Ids.Item.AmberSoulstone),
        new(3, Ids.Item.MountHeart, 2),
        new(2, CreatureFacts.Egg),
        new(1, Ids.Item.DiaPouch, 10),
    ];

    public static readonly IReadOnlyList<Find> Finds =
    [
        .. IllustratedBookFacts.Found.Select(page => new Find(page.FromLevel, IllustratedBookFacts.PageItem + page.Page, 1, 60)),
        new(1, Ids.Item.GoldPouch, 1, 300),
        new(2, Ids.Item.WhetstoneShard, 1, 600),
        new(3, Ids.Item.RefiningSalt, 1, 600),
        new(5, Ids.Item.SaddleStrap, 1, 900),
        new(5, Ids.Item.Horseshoe, 1, 500),
        new(7, Ids.Item.SupplyBox, 1, 100),
        new(8, Ids.Item.BountyNotice, 1, 250),
        new(10, Ids.Item.LightRune, 1, 80),
        new(10, Ids.Item.RunePiece, 1, 400),
        new(10, Ids.Item.WeaponBox, 1, 40),
        new(11, Ids.Item.FeatherDust, 2, 1000),
        new(12, Ids.Item.PaleMemory, 1, 200),
        new(CreatureCardFacts.FirstLevel, CreatureCardFacts.Pack, 1, 200),
        new(CreatureFacts.FirstLevel, CreatureFacts.SeedCake, 2, 900),
        new(CreatureFacts.FirstLevel, CreatureFacts.Dew, 1, 500),
        new(CreatureFacts.FirstLevel, CreatureFacts.HoneyCake, 1, 150),
        new(CreatureFacts.FirstLevel, CreatureFacts.WanderingRune, 1, 100),
        new(CreatureFacts.FirstLevel, CreatureFacts.Clay, 1, 100),
        new(CreatureFacts.FirstLevel, CreatureFacts.LittleLantern, 1, 80),
        new(CreatureFacts.FirstLevel, CreatureFacts.GuardingLight, 1, 60),
        new(CreatureFacts.FirstLevel, CreatureFacts.Egg, 1, 25),
    ];

    /// <summary>Five grades. Grade n is worth n times as much as the first, and each is about half as likely as the one below.</summary>
    public static readonly IReadOnlyList<Bonus> Bonuses =
    [
        .. from tier in Enumerable.Range(0, 5)
           from grade in Enumerable.Range(1, 5)
           from attr in new (int Id, int Amount)[]
           {
               (Ids.Attr.MaxHp, 12),
               (Ids.Attr.Attack, 1),
               (Ids.Attr.PhysicalDefense, 2),
               (Ids.Attr.MagicalDefense, 2),
               (Ids.Attr.ProtectFire, 3),
               (Ids.Attr.ProtectLight, 3),
           }
           select new Bonus(tier, grade, attr.Id, attr.Amount * grade * Math.Max(1, tier), 1 << (5 - grade)),
        // Chances are the same in all tiers: one hit in a hundred for each grade.
        .. from tier in Enumerable.Range(1, 4)
           from grade in Enumerable.Range(1, 5)
           from attr in new[] { Ids.Attr.Smash, Ids.Attr.Guard }
           select new Bonus(tier, grade, attr, grade, 1 << (5 - grade)),
    ];

    public static readonly IReadOnlyList<Letter> Letters =
    [
        new(
            1,
            "LETTER_TITLE_1",
            "LETTER_TEXT_1",
            (Ids.Item.SmallPotion, 5),
            (Ids.Item.ReturnScroll, 3),
            (Ids.Item.SupplyBox, 1),
            (Ids.Item.DiaPouch, 5)
        ),
        new(5, "LETTER_TITLE_5", "LETTER_TEXT_5", (Ids.Item.WhetstoneShard, 10), (Ids.Item.SkillPage, 5), (Ids.Item.Speaker, 3)),
        new(10, "LETTER_TITLE_10", "LETTER_TEXT_10", (Ids.Item.WeaponBox, 1), (Ids.Item.SmallExpPotion, 5), (Ids.Item.DiaPouch, 5)),
        new(RivalryFacts.FirstLevel, "LETTER_TITLE_15", "LETTER_TEXT_15", (Ids.Item.Potion, 5)),
        new(CreatureCardFacts.FirstLevel, "LETTER_TITLE_17", "LETTER_TEXT_17", (CreatureCardFacts.Pack, 3)),
        new(
            CreatureFacts.FirstLevel,
            "LETTER_TITLE_18",
            "LETTER_TEXT_18",
            (CreatureFacts.Egg, 1),
            (CreatureFacts.SeedCake, 10),
            (CreatureFacts.Dew, 5)
        ),
        new(20, "LETTER_TITLE_20", "LETTER_TEXT_20", (Ids.Item.WeaponBox, 1), (Ids.Item.ExpPotion, 3), (Ids.Item.DiaPouch, 10)),
        .. OfFriends,
    ];

    /// <summary>
    /// From level 20 on, each level is a long way. People whom the hero has met write letters in between, each about something that the
    /// hero has done.
    /// </summary>
    static IEnumerable<Letter> OfFriends =>
    [
        From("OSK", 20.5, after: 30, (Ids.Item.RefiningSalt, 3)),
        From("CAT", 21.3, after: 31),
        From("MAUD", 21.7, after: 25),
        From("NELL", 22.3, after: 32, (Ids.Item.LargePotion, 5)),
        From("YSOLDE", 22.7, after: 33),
        From("HOB", 23.3, after: 8, (Ids.Item.MountFeed, 15)),
        From("SELMA", 23.7, after: 29),
        From("IVO", 24.3, after: 34),
        From("TAMSIN", 24.7, after: 2, (Ids.Item.GoldPouch, 1)),
        From("GRETA", 25.3, after: 35),
        From("QUILL", 25.7, after: 18, (Ids.Item.CampToken, 9)),
        From("WREN", 26.3, after: 36),
        From("PIM", 26.7, after: 28),
        From("TEODRIC", 27.3, after: 37, (Ids.Item.JadeSoulstone, 1)),
        From("JORY", 27.7, after: 24),
        From("KESH", 28.3, after: 38, (Ids.Item.GoldPouch, 2)),
        From("SLIME", 28.7, after: 38),
        From("BRAM", 29.3, after: 39, (Ids.Item.Whetstone, 3)),
        From("PIE", 29.7, after: 39),
        From("MARN", 30, after: 39, (Ids.Item.LargePotion, 5)),
        From("LIST", 30, after: 40),
    ];

    static Letter From(string who, double level, int after, params (int, int)[] gifts) =>
        new(level, $"LETTER_TITLE_{who}", $"LETTER_TEXT_{who}", gifts) { After = after };
}
