/*
 * Lists the scenes that the program draws when the word great is not given. Each entry is only
 * data: Life.Prepare turns its level, place, quest and costume into a saved hero, and the game
 * then runs the entry's Do words before the picture is taken. The level also makes the default
 * Name, so 7 becomes 07. That name is used for the working folder and for the jpg, so two entries
 * must not share a level. On the command line an entry is chosen by this name or by the plain
 * number.
 */
using SampleWorld;
using static SampleWorld.Ids;

namespace Story;

/// <summary>The thirty levels of a hero, one picture each.</summary>
static class Evenings
{
    /// <summary>
    /// Pieces of a Do script, whose steps are parted by semicolons. No piece ends with one, so an
    /// entry that goes on must write it itself. For level 3, Delves and the entry's own words give:
    /// click Content/MainQuest; talk; see PanelDungeonQuest/ToggleDungeonQuest; gone PanelLoading;
    /// wait 500; wait 240; view 30.
    /// </summary>
    const string Led = "click Content/MainQuest", Speaks = "see Frame/TextNpcDialog; wait 420", Fights = "click ButtonBattle; wait 150";

    /// <summary>The hero listens to somebody, agrees, and is taken into a dungeon.</summary>
    const string Delves = Led + "; talk; see PanelDungeonQuest/ToggleDungeonQuest; gone PanelLoading; wait 500";

    /// <summary>
    /// The number after the place is the quest, and the flag says whether it is already under way.
    /// Life.Grow turns quest 2 with true into story number 2, not completed; quest 7 with false
    /// into number 6, completed; and quest 1 with false into number 0, not completed. The words
    /// must also fit what Life gives a hero of that level: a mount from 4, wings from 16, a
    /// creature from 18. A click on ToggleRide in an entry below level 4 would find a hero without
    /// a mount.
    /// </summary>
    public static readonly Evening[] All =
    [
        new(1, "Somebody gets off the last cart", Continent.Brookhollow, new(0, 1.18f, -21, 30), 1, false, $"{Led}; {Speaks}"),
        new(2, "Slimes in the cabbages", Continent.Brookhollow, new(33, .8f, -22, 90), 2, true, $"{Fights}; view 150,1,.1"),
        new(3, "A night at the mill", Continent.Brookhollow, new(-42, 4.5f, 31, 300), 7, false, $"{Delves}; wait 240; view 30"),
        new(
            4,
            "Hazel, who doesn't like hills",
            Continent.Brookhollow,
            new(1, 1.18f, -24, 180),
            9,
            true,
            "click ToggleRide; wait 90; view 150,1.1"
        ),
        new(5, "The first light", Continent.Brookhollow, new(45, 3.5f, 43, 20), 10, true, $"{Led}; wait 200; view 160"),
        new(6, "An old blade gets an edge", Continent.Cinder, new(57, 1.02f, -44, 90), 11, true, "page MainGear-MainGearEnchant; wait 60"),
        new(7, "Vultures, and whose hats they wear", Continent.Cinder, new(8, .32f, 12, 20), 14, true, $"{Fights}; view 140,1.1"),
        new(8, "A scholar at the old gate", Continent.Cinder, new(47, 1.2f, -44, 90), 15, true, $"{Led}; {Speaks}"),
        new(9, "The night the gate fell", Continent.Cinder, new(48, 1.2f, -44, 90), 16, false, $"{Delves}; wait 420; view 30"),
        new(10, "Supper for nine", Continent.Brookhollow, new(-1.8f, 1.18f, -8, 0), 18, false, $"{Led}; talk; wait 500; view 130"),
        new(11, "A stone among scarabs", Continent.Cinder, new(48, 1.2f, -44, 90), 19, false, $"{Led}; talk; wait 900; view 150"),
        new(12, "A lighthouse without light", Continent.CandleBay, new(47, 6.8f, 50, 60), 21, true, $"{Led}; {Speaks}"),
        new(
            13,
            "She counts the steps, the hero counts crabs",
            Continent.CandleBay,
            new(11, 1.3f, -44, 90),
            22,
            true,
            $"{Fights}; view 140,1.1"
        ),
        new(14, "One lantern out at sea", Continent.CandleBay, new(9, 1, -5, 60), 24, false, $"{Delves}; wait 290; view 210,1,.15"),
        new(15, "There is a form for that", Continent.TallowCross, new(2, 1, -31, 30), 26, true, $"{Led}; {Speaks}"),
        new(16, "Wings, and a pier to try them on", Continent.CandleBay, new(11.5f, 1, -6, 70), 27, false, "view 25,1.05"),
        new(17, "The pond that counts", Continent.GilderWood, new(-4, 1.24f, -20, 44), 27, true, "view 20,.9"),
        new(18, "Leaves with tusks", Continent.GilderWood, new(-34, .7f, -50, 180), 28, true, $"{Fights}; view 40,1,.2"),
        new(
            19,
            "What came out of the egg",
            Continent.GilderWood,
            new(-23, 1.2f, 0, 342),
            30,
            true,
            "page Creature-CreatureTraining; wait 60"
        ),
        new(20, "Walk like a tree", Continent.GilderWood, new(-41, 7.3f, 26, 0), 31, false, $"{Led}; talk; wait 500; view 150"),
        new(21, "The one outside", Continent.GilderWood, new(-41, 7.3f, 26, 0), 32, false, $"{Delves}; view 30"),
        new(22, "The fourth light", Continent.GilderWood, new(-41, 7.3f, 26, 0), 33, true, $"{Led}; wait 150; view 160"),
        new(
            23,
            "Through the snow gate",
            Continent.LanternfallPass,
            new(-16, 1, -70, 14),
            34,
            false,
            "click ToggleRide; wait 90; view 150,1.1"
        ),
        new(24, "Letters for the pass", Continent.GilderWood, new(-2, 1.28f, 4, 0), 34, false, $"{Led}; talk; wait 500; view 130"),
        new(25, "Soup for forty", Continent.LanternfallPass, new(-18, 1, -52, 0), 35, false, $"{Led}; {Speaks}"),
        new(
            26,
            "Greta's spare coat, for good",
            Continent.LanternfallPass,
            new(-18, 1, -52, 0),
            36,
            false,
            "page Character-Costume; wait 60"
        )
        {
            Costume = CostumeFacts.Winter,
        },
        new(27, "The other side of the night", Continent.Cinder, new(48, 1.2f, -44, 90), 37, false, $"{Delves}; wait 60; view 30"),
        new(28, "In its shoes", Continent.LanternfallPass, new(-18, 1, -52, 0), 38, false, $"{Led}; talk; wait 500; view 150"),
        new(29, "A wider door", Continent.LanternfallPass, new(9, .3f, 76, 50), 39, true, $"{Fights}; view 20,.8,.1"),
        new(30, "Lit by a guest", Continent.LanternfallPass, new(-6, 9.4f, 28, 0), 40, false, $"{Delves}; wait 900; view 30"),
    ];
}
