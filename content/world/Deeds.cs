/*
 * Lists what heroes can do and maps each deed to its number in several features. Deed is the
 * common key, DeedNumbers is one row of the map, and DeedTable holds all rows and finds them
 * through Of. Other code can thus name a deed once and look up the number a feature expects. A new
 * deed needs a member in the enum and a row in the table.
 */
namespace SampleWorld;

/// <summary>
/// Things that heroes do and that missions, daily tasks and events count. The first ones have numbers in the tables of those features (<see
/// cref="DeedTable"/>), the others are for missions of this world.
/// </summary>
public enum Deed
{
    ExpDungeon,
    GoldDungeon,
    StoryDungeon,
    FearAltar,
    FieldOfHonor,
    ProofOfValor,
    DimensionRaid,
    MysteryBox,
    SecretLetter,
    Fishing,
    BountyHunter,
    TreatOfFarm,
    SupplySupport,
    HolyWar,
    GuildMission,
    GuildAltar,
    GuildSupplySupport,
    GuildFarm,
    GuildFoodWarehouse,
    GuildHunting,
    DailyQuest,
    WeeklyQuest,
    Tutorial,
    CreatureFarm, TrueHero,
    /// <summary>
    /// Of this group all but Merit have a TodayMission number, from 21 to 26, and none has a
    /// TodayTask number.
    /// </summary>
    Kill, Gather, Enchant, Refine, Compose, Donate, Merit,
    SoulCoveter, AncientRelic, DragonNest, TradeShip, AnkouTomb, InfiniteWar,
    WisdomTemple, RuinsReclaim, WarMemory, OsirisRoom,
    FieldBoss,
}

/// <summary>The number of a deed in each feature; 0 where it doesn't count.</summary>
/// <param name="Opens">the menu content that has to be open before anybody can do it</param>
public sealed record DeedNumbers(
    Deed Deed,
    int TodayTask = 0,
    int TodayMission = 0,
    int Retrieval = 0,
    int Open7DayEvent = 0,
    int Series = 0,
    int Opens = 0
);

/// <summary>
/// The rows are built once, when the class is first used, and are only read afterwards.
/// </summary>
public static class DeedTable
{
    /// <summary>
    /// Numbers left out of a row are 0, so FearAltar has a daily task 2 and a retrieval 3 but
    /// counts for no mission. Apart from Opens, where 61 stands twice, no number repeats within a
    /// column; keep it so, or two deeds would share one entry of a feature. Merit has no numbers at
    /// all, yet needs its row so that Of can find it.
    /// </summary>
    public static readonly IReadOnlyList<DeedNumbers> Numbers =
    [
        new(Deed.ExpDungeon, TodayTask: 1, TodayMission: 4, Retrieval: 1, Open7DayEvent: 4),
        new(Deed.GoldDungeon, TodayMission: 3),
        new(Deed.StoryDungeon, TodayTask: 10, Open7DayEvent: 2),
        new(Deed.FearAltar, TodayTask: 2, Retrieval: 3),
        new(Deed.FieldOfHonor, TodayTask: 12, TodayMission: 5, Retrieval: 2),
        new(Deed.ProofOfValor, TodayTask: 9, Open7DayEvent: 8),
        new(Deed.DimensionRaid, TodayTask: 3, TodayMission: 7, Retrieval: 5, Open7DayEvent: 15),
        new(Deed.MysteryBox, TodayTask: 4, TodayMission: 8, Retrieval: 8, Open7DayEvent: 14),
        new(Deed.SecretLetter, TodayTask: 5, Retrieval: 9, Open7DayEvent: 13),
        new(Deed.Fishing, TodayTask: 6, TodayMission: 1, Retrieval: 7, Open7DayEvent: 11),
        new(Deed.BountyHunter, TodayTask: 7, TodayMission: 2, Retrieval: 4, Open7DayEvent: 5),
        new(Deed.TreatOfFarm, TodayTask: 13, Retrieval: 10),
        new(Deed.CreatureFarm, TodayTask: 35),
        new(Deed.TrueHero, TodayTask: 30),
        new(Deed.SupplySupport, TodayTask: 19, TodayMission: 9, Retrieval: 6),
        new(Deed.HolyWar, TodayTask: 18, Open7DayEvent: 16),
        new(Deed.GuildMission, TodayTask: 20, Open7DayEvent: 9),
        new(Deed.GuildAltar, TodayTask: 21),
        new(Deed.GuildSupplySupport, TodayTask: 22),
        new(Deed.GuildFarm, TodayTask: 23),
        new(Deed.GuildFoodWarehouse, TodayTask: 24),
        new(Deed.GuildHunting, TodayTask: 25),
        new(Deed.DailyQuest, TodayTask: 26),
        new(Deed.WeeklyQuest, TodayTask: 27),
        new(Deed.Tutorial, TodayMission: 10),
        new(Deed.Kill, TodayMission: 21, Series: 1),
        new(Deed.Gather, TodayMission: 22, Series: 2),
        new(Deed.Enchant, TodayMission: 23, Series: 3, Opens: 61),
        new(Deed.Refine, TodayMission: 24, Opens: 62),
        new(Deed.Compose, TodayMission: 25, Opens: 61), // before that there is nothing to compose
        new(Deed.Donate, TodayMission: 26, Opens: 171),
        new(Deed.Merit),
        new(Deed.SoulCoveter, TodayTask: 15),
        new(Deed.AncientRelic, TodayTask: 11),
        new(Deed.DragonNest, TodayTask: 38),
        new(Deed.TradeShip, TodayTask: 40),
        new(Deed.AnkouTomb, TodayTask: 39),
        new(Deed.InfiniteWar, TodayTask: 32),
        new(Deed.WisdomTemple, TodayTask: 28),
        new(Deed.RuinsReclaim, TodayTask: 29),
        new(Deed.WarMemory, TodayTask: 37),
        new(Deed.OsirisRoom, TodayTask: 16),
        new(Deed.FieldBoss, TodayTask: 31),
    ];

    /// <summary>
    /// This must stay below Numbers, because static fields are initialised in the order of the text
    /// and Numbers would still be null. ToDictionary throws if a deed has two rows, which makes the
    /// whole class unusable.
    /// </summary>
    static readonly Dictionary<Deed, DeedNumbers> s_dicNumbers = Numbers.ToDictionary(row => row.Deed);

    /// <summary>
    /// A deed without a row throws KeyNotFoundException instead of passing for one with only zeros.
    /// </summary>
    public static DeedNumbers Of(Deed deed) => s_dicNumbers[deed];
}
