/*
 * Lists the situations in which a hero is interrupted, and hands each to Check, which plays
 * midnight, a lost connection and a crash of the server in a single test. The text selects the
 * situation in Begin or Bring, so it can't be reworded here alone. The number is the quest with
 * which the hero enters the meadow.
 */
namespace Tests.Ingame;

// Classes of their own run in parallel.

public sealed class AbsenceOnTheWayTests : AbsenceTable
{
    /// <summary>
    /// A row without a number takes the default, quest 1.
    /// </summary>
    [Theory, InlineData("walks for a quest"), InlineData("passes a gate"), InlineData("rides"), InlineData("drives", 4)]
    public void An_interruption_does_no_harm_while_the_hero(string during, int quest = 1) => Check(during, quest);
}

public sealed class AbsenceAtWorkTests : AbsenceTable
{
    [Theory, InlineData("works for a quest", 3), InlineData("reads a scroll"), InlineData("fishes")]
    public void An_interruption_does_no_harm_while_the_hero(string during, int quest = 1) => Check(during, quest);
}

public sealed class AbsenceInFightTests : AbsenceTable
{
    [Theory, InlineData("fights for a quest", 2), InlineData("collapses"), InlineData("is a monster", 5)]
    public void An_interruption_does_no_harm_while_the_hero(string during, int quest = 1) => Check(during, quest);
}

public sealed class AbsenceInCompanyTests : AbsenceTable
{
    [Theory, InlineData("speaks"), InlineData("writes"), InlineData("chooses goods"), InlineData("is invited"), InlineData("is called")]
    public void An_interruption_does_no_harm_while_the_hero(string during) => Check(during, quest: 1);
}

public sealed class AbsenceUndergroundTests : AbsenceTable
{
    /// <summary>
    /// These rows begin their interruption away from the continents, so Return may have to lead the
    /// hero out before the next round.
    /// </summary>
    [Theory, InlineData("wins a dungeon"), InlineData("falls in a dungeon"), InlineData("explores the maze")]
    [InlineData("visits the guild's island")]
    public void An_interruption_does_no_harm_while_the_hero(string during) => Check(during, quest: 1);
}
