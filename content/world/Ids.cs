/*
 * Gives names to the numbers that link the rows of the world's tables, grouped by kind in nested
 * classes. It holds constants only, so there is no state and no order of calls. A number is unique
 * within its own group but means something else in another, so an id must be taken from the group
 * that the field expects. The compiler copies constants into the code that uses them, so other
 * assemblies must be rebuilt after a change.
 */
namespace SampleWorld;

/// <summary>The ids of the sample world that the local server and the tests use.</summary>
public static class Ids
{
    /// <summary>
    /// WorldBuilder.Heroes adds the rows for these four, so a further job needs a call of Job there
    /// as well.
    /// </summary>
    public static class Job { public const int Warden = 1, Blade = 2, Archer = 3, Witch = 4; }

    /// <summary>
    /// WorldBuilder.Heroes creates the rows, some of them from plain numbers, so a new constant
    /// here doesn't create an attribute. It also adds rows for 26 and 27, which have no name here.
    /// </summary>
    public static class Attr
    {
        public const int MaxHp = 1, PhysicalOffense = 2, MagicalOffense = 3, PhysicalDefense = 4, MagicalDefense = 5,
            Smash = 10, Guard = 11,
            EnchantFire = 12, ProtectFire = 13, EnchantElectric = 14, ProtectElectric = 15, EnchantDark = 16,
            ProtectDark = 17, EnchantLight = 18, ProtectLight = 19,
            MagicalDefensePercent = 28, Attack = 29;
    }

    public static class Location
    {
        /// <summary>
        /// The same name can have another number elsewhere: OldGate is 4 as a location, 3 as a
        /// dungeon and 2 as a portal.
        /// </summary>
        public const int Brookhollow = 1,
            Cinder = 2,
            MillNight = 3,
            OldGate = 4,
            CandleBay = 5,
            GilderWood = 6,
            LanternfallPass = 7,
            TallowCross = 8,
            Shore = 101, LampInTheWood = 102, OtherSide = 103, FifthLight = 104;
    }

    /// <summary>Each continent has the id of its location.</summary>
    public static class Continent
    {
        public const int Brookhollow = 1,
            Cinder = 2,
            CandleBay = 5,
            GilderWood = 6,
            LanternfallPass = 7,
            TallowCross = 8;
    }

    /// <summary>Named after where they are. The client treats portals 21, 22, 62 and 64 specially.</summary>
    public static class Portal
    {
        public const int BeaconHill = 1,
            OldGate = 2,
            EastRoad = 3,
            SaltGate = 4,
            BlossomSquare = 5,
            GuestGate = 6,
            SouthGate = 7,
            BirchGate = 8,
            MossGate = 9,
            SnowGate = 10;
    }

    public static class Dungeon
    {
        /// <summary>
        /// Unlike those of continents, these ids don't match the locations: Shore is dungeon 24 but
        /// location 101.
        /// </summary>
        public const int MillNight = 1,
            OldGate = 3,
            Shore = 24,
            LampInTheWood = 32,
            OtherSide = 37,
            FifthLight = 40;
    }

    public static class Npc
    {
        /// <summary>
        /// The people of the guild island have 901 to 905, which are written where they are added
        /// and not listed here. Leave those free too, since NPC ids must not repeat.
        /// </summary>
        public const int Wren = 1, Marn = 2, Tamsin = 3, Bram = 4, Linnet = 5, Hob = 6, Pim = 7, Ysolde = 8, Emil = 9,
            Kesh = 21, Dara = 22, Quill = 23, Teodric = 24,
            Maud = 31, Jory = 32, Nell = 41, Osk = 42, Ivo = 51, Greta = 52, Selma = 61, Tobb = 62,
            Bertil = 81, Ansel = 82, Roan = 83, Elske = 84, Boxes = 85, Postman = 86, FirstFire = 87;
    }

    public static class Monster
    {
        /// <summary>
        /// The numbers run on within each hundred, and each hundred starts again at 01.
        /// </summary>
        public const int DewSlime = 101, BrookSlime = 102, Boar = 103, GreyBoar = 104, OldTusker = 105, MossHulk = 106,
            Scarab = 201, RubyScarab = 202, Vulture = 203, SandHulk = 204, EmberSlime = 205, Tyrant = 206,
            TideToad = 301, StairCrab = 302, Gull = 303, WreckHulk = 304, QuayGull = 305, LampWisp = 306,
            LeafBoar = 401, PondRoller = 402, HornedGrub = 403, BarkHulk = 404, WoodTyrant = 405,
            SnowBoar = 501, FrostSlime = 502, NightWolf = 503, IceHulk = 504, OldTyrant = 505, Gatekeeper = 506, Guest = 507;
    }

    public static class Object
    {
        /// <summary>
        /// Inside Ids the plain name Object means this class and hides System.Object; the keyword
        /// object is not affected.
        /// </summary>
        public const int Herb = 1, Beacon = 2, Waterhole = 3, Crate = 4, Mosaic = 5, SeaLamp = 6, Jetty = 7, HillLamp = 8, FifthLamp = 9,
            PathLamp = 10, Form = 11, Mushroom = 12, Signpost = 13, Pebble = 14,
            SeaEdge = 15, Hinge = 16, CakeTable = 17, PaperLantern = 18, SoupBowl = 19, OldLamp = 21, Bell = 22,
            WideDoor = 25;
    }

    public static class Item
    {
        /// <summary>
        /// The list isn't sorted throughout: TackBox, 402, comes long after SupplyBox, 401, and
        /// MountHeart, 5201, stands between 3603 and 3604. Search all of it before taking a number.
        /// Some items are numbered where they are made instead, such as the guild horn, 2301, and
        /// the pages of the illustrated book, 2601 to 2609.
        /// </summary>
        public const int SmallPotion = 101, Potion = 102, LargePotion = 103, ReturnScroll = 201, WeaponBox = 301,
            SupplyBox = 401, Speaker = 501, SmallExpPotion = 601, ExpPotion = 602, MountFeed = 701, Horseshoe = 801,
            SaddleStrap = 901, ExpScroll = 1101, BrightCandle = 1102, FeatherDust = 1201, BountyNotice = 1301, Bait = 1401,
            RunePiece = 1501, MistScroll = 1601, GoldPouch = 1801, DiaPouch = 1901, SkillPage = 3201,
            WhetstoneShard = 3301, Whetstone = 3302, MendingOil = 3401, RefiningSalt = 3501, RefiningSeal = 3502,
            PolishingCloth = 3601, GradeThread = 3602, SweepTicket = 3603, MountHeart = 5201, CampToken = 3604,
            RubySoulstone = 6101, AmberSoulstone = 6201, JadeSoulstone = 6301, FireRune = 7101, LightRune = 7201,
            TackBox = 402,
            HonourMedal = 2001,
            MeritRibbon = 2101,
            NationHorn = 2401,
            StagWhistle = 2801,
            HeronWing = 2902,
            SpiritPebble = 3101,
            Badge = 3605,
            PaleMemory = 3606,
            BrightMemory = 3607,
            LifeTonic = 4501,
            MightTonic = 4502,
            ShellTonic = 4503,
            WardTonic = 4504,
            CloverMash = 4801;
    }

    public static class Mount { public const int Stag = 1, SnowStag = 2; }
    public static class Cart { public const int Supper = 1, Post = 2; }
    public static class SubGear { public const int Helmet = 1, Belt = 2, Gloves = 3, Shoes = 4, Necklace = 5, Ring = 6; }
}
