/*
 * Pairs situations of the hero with presses, and holds the expected outcomes that differ from the
 * normal case. Each test class hands a situation, a quest number and sometimes a list of presses
 * to PressTable.Check, which brings the hero into the situation anew for each press and compares
 * the outcome with PressAnswers.Of. Situations and presses are plain strings, so they must be
 * spelled alike in the test data and in the table.
 */
namespace Tests.Ingame;

/// <summary>
/// WhenFree is only ever an expectation: it allows 3 more seconds, and an observed AtOnce then
/// counts as right. Told is observed when nothing lasting happened but the player got a message,
/// Nothing when there was no message either.
/// </summary>
public enum Answer { AtOnce, WhenFree, Told, Nothing }

/// <summary>What doesn't happen at once when the player presses something, and why.</summary>
static class PressAnswers
{
    /// <summary>
    /// A row holds for each pair from its two lists, which are split at comma and space. A
    /// misspelled name raises no error: it matches nothing, and the press is then expected to work
    /// at once.
    /// </summary>
    static readonly (string During, string Pressed, Answer Answer, string Why)[] s_answers =
    [
        ("begins a blow, ends a blow, dashes, hunts, fights for a quest", "mount, scroll", Answer.Told, "because of the fight"),
        ("dashes, fights for a quest", "herb, button to use, key to use", Answer.WhenFree, "because a blow is played to its end"),
        ("begins a blow", "key to attack", Answer.Nothing, "because it is too early to choose the next blow"),
        ("staggers, is stunned", "ground, person, herb, button to use, key to use, button to attack, map", Answer.WhenFree,
            "because he can't move yet"),
        ("staggers, is stunned", "key to attack, skill, great skill, mending skill, dazing skill, rank skill", Answer.Nothing,
            "because he can't strike, and afterwards the player may want something else"),
        ("runs by keys", "ground", Answer.Nothing, "because the player leads him, and may only have missed somebody with his click"),
        ("runs by keys", "key to attack, skill, great skill", Answer.Nothing, "because the player leads him, and nobody is in reach"),
        ("works for a quest", "mount", Answer.Nothing, "because he gets off again at once to go on with his work"),
        ("mounts", "potion, scroll", Answer.Nothing, "because the server hasn't answered yet whether he may mount"),
        ("rides", "key to attack, skill, great skill", Answer.Nothing, "because the first press only lets him dismount"),
        ("drives", "herb, button to use, key to use", Answer.Told, "because he has to get off the cart for that"),
        ("drives", "button to attack, skill, great skill, mending skill, dazing skill, rank skill, potion, scroll, Tab", Answer.Nothing,
            "because the cart has buttons of its own"),
        ("drives", "key to attack", Answer.Told, "because this key makes the cart faster"),
        ("turns into a monster, is a monster", "ground, map", Answer.WhenFree, "because this monster is slow"),
        ("turns into a monster, is a monster", "skill, great skill, mending skill, dazing skill, rank skill", Answer.Nothing,
            "because a monster has only its own attack"),
        ("turns into a monster, is a monster", "mount", Answer.Told, "because monsters can't ride"),
        ("turns into a monster", "key to attack", Answer.Nothing, "because there is no monster yet that could strike"),
        ("turns into a monster", "scroll", Answer.Told, "because he couldn't hold it"),
        ("is a monster", "key to attack", Answer.WhenFree, "because this monster is slow"),
        ("collapses", "ground, person, herb, key to use, key to attack, skill, mending skill, potion, scroll, automatic fight, quest",
            Answer.Nothing, "because he has fallen"),
        ("stands while the chat is open", "ground, key to attack", Answer.Nothing,
            "because the player is writing, and a click beside the chat closes it"),
        ("stands while the player is asked", "ground, key to attack, quest, Enter", Answer.Nothing, "because the question comes first"),
    ];

    /// <summary>
    /// Whole names are compared, since a plain text search would find "skill" inside "great skill".
    /// The first matching row wins. "dashes" with "scroll" gives Told, while "dashes" with "map" is
    /// in no row and gives AtOnce with an empty reason.
    /// </summary>
    public static (Answer, string Why) Of(string during, string pressed) =>
        s_answers
            .Where(row => row.During.Split(", ").Contains(during) && row.Pressed.Split(", ").Contains(pressed))
            .Select(row => (row.Answer, row.Why))
            .FirstOrDefault((Answer.AtOnce, ""));
}

public sealed class PressOnTheWayTests : PressTable
{
    /// <summary>
    /// Without named presses Check uses its own lists. Only "runs by keys" has rows in the table,
    /// so in the other four situations each press must work at once.
    /// </summary>
    [Theory]
    [InlineData("stands"), InlineData("runs by keys"), InlineData("runs to a click"), InlineData("walks for a quest")]
    [InlineData("arrives")]
    public void Every_press_is_answered_while_the_hero(string during) => Check(during, quest: 1);
}

public sealed class PressInFightTests : PressTable
{
    /// <summary>
    /// The two parts of a blow are separate cases because the attack key differs: Nothing at the
    /// beginning, AtOnce at the end.
    /// </summary>
    [Theory]
    [InlineData("begins a blow"), InlineData("ends a blow"), InlineData("dashes"), InlineData("hunts"), InlineData("fights for a quest", 2)]
    public void Every_press_is_answered_while_the_hero(string during, int quest = 1) => Check(during, quest);
}

public sealed class PressInTroubleTests : PressTable
{
    /// <summary>
    /// The fallen hero is tried only with the eleven presses named in his row of the table. One
    /// added here but not there would be expected to work at once.
    /// </summary>
    [Theory]
    [InlineData("staggers"), InlineData("is stunned")]
    [InlineData(
        "collapses", "ground", "person", "herb", "key to use", "key to attack", "skill", "mending skill", "potion", "scroll",
        "automatic fight", "quest"
    )]
    public void Every_press_is_answered_while_the_hero(string during, params string[] pressed) => Check(during, quest: 1, pressed);
}

public sealed class PressAtWorkTests : PressTable
{
    [Theory]
    [InlineData("uses something"), InlineData("reads a scroll"), InlineData("fishes"), InlineData("works for a quest", 3)]
    public void Every_press_is_answered_while_the_hero(string during, int quest = 1) => Check(during, quest);
}

public sealed class PressOnRideTests : PressTable
{
    [Theory]
    [InlineData("mounts"), InlineData("rides"), InlineData("drives", 4)]
    public void Every_press_is_answered_while_the_hero(string during, int quest = 1) => Check(during, quest);
}

public sealed class PressAsMonsterTests : PressTable
{
    /// <summary>
    /// The attack key tells the three apart: Nothing while he turns, WhenFree as a monster, AtOnce
    /// while he turns back.
    /// </summary>
    [Theory]
    [InlineData("turns into a monster"), InlineData("is a monster"), InlineData("turns back")]
    public void Every_press_is_answered_while_the_hero(string during) => Check(during, quest: 5);
}

public sealed class PressOnPageTests : PressTable
{
    /// <summary>
    /// Escape has no entry in the table for the chat or the question, so it must work at once,
    /// while the other presses listed with it must do nothing.
    /// </summary>
    [Theory]
    [InlineData("stands while the player turns the view"), InlineData("stands while a card is open")]
    [InlineData("stands while the chat is open", "ground", "key to attack", "Escape")]
    [InlineData("stands while the player is asked", "ground", "key to attack", "quest", "Escape", "Enter")]
    public void Every_press_is_answered_while_the_hero(string during, params string[] pressed) => Check(during, quest: 1, pressed);
}
