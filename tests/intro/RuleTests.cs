/*
 * Checks the intro's rules as plain functions: each test passes fixed values to a static method of
 * CsSceneIntro or CsIntroQuickEnter and compares the result, with no scene or server running.
 */
using Mrvn;

namespace Tests.Intro;

public class RuleTests
{
    /// <summary>
    /// The IDs differ in case from the ones looked up: "ab-1" has to find "AB-1", and "AB-2" has to
    /// find "ab-2", whose name is blank.
    /// </summary>
    static readonly List<CsUserHero> s_heroes = [new(1, "AB-1", "Ayla", 1), new(1, "ab-2", " ", 1)];

    /// <summary>
    /// Null means that the name is accepted. Characters are judged before length: "A b c d e f g h
    /// i" has 17 characters, yet it yields the fault of the spaces and not that of "Abcdefghi",
    /// which is one letter too long.
    /// </summary>
    [Theory]
    [InlineData("A", "A01_TXT_00022")]
    [InlineData("Ab", null)]
    [InlineData("Abcdefgh", null)]
    [InlineData("Abcdefghi", "A01_TXT_00022")]
    [InlineData("灯火", null)]
    [InlineData("가힣", null)]
    [InlineData("A b c d e f g h i", "A01_TXT_00016")]
    [InlineData("灯　火", "A01_TXT_00016")]
    [InlineData("Zoë", "A01_TXT_00016")]
    [InlineData("🦊🦊", "A01_TXT_00016")]
    public void A_hero_name_has_two_to_eight_letters_or_digits(string name, string? fault) =>
        Assert.Equal(fault, CsSceneIntro.NameFault(name));

    /// <summary>
    /// The second row meets every condition. The third, fifth and sixth each break just one, which
    /// is enough to fall back to the selection.
    /// </summary>
    [Theory]
    [InlineData(true, 0, true, true, "Ayla", EnLobbyInfoAction.CreateCharacter)]
    [InlineData(true, 2, true, true, "Ayla", EnLobbyInfoAction.DirectEnterGame)]
    [InlineData(false, 2, true, true, "Ayla", EnLobbyInfoAction.SelectCharacter)]
    [InlineData(true, 2, false, false, null, EnLobbyInfoAction.SelectCharacter)]
    [InlineData(true, 2, true, false, "Ayla", EnLobbyInfoAction.SelectCharacter)]
    [InlineData(true, 2, true, true, " ", EnLobbyInfoAction.SelectCharacter)]
    public void Only_a_fully_created_hero_enters_the_game_directly(
        bool quick,
        int heroes,
        bool selected,
        bool tutorial,
        string? name,
        EnLobbyInfoAction expected
    ) => Assert.Equal(expected, CsIntroQuickEnter.ResolveLobbyInfoAction(quick, heroes, selected, tutorial, name));

    [Theory]
    [InlineData("ab-1", "Ayla")]
    [InlineData("AB-2", "")]
    [InlineData("ab-3", "")]
    [InlineData(null, "")]
    public void The_last_hero_is_shown_by_name(string? id, string expected) =>
        Assert.Equal(expected, CsIntroQuickEnter.ResolveHeroName(id, s_heroes));

    [Fact]
    public void The_last_hero_is_stored_per_account_and_server() =>
        Assert.Equal(
            ["RecentHeroId|a1b2|7", "RecentHeroId|_|0"],
            [CsIntroQuickEnter.BuildStorageKey("RecentHeroId", "a1b2", 7), CsIntroQuickEnter.BuildStorageKey("", null, 0)]
        );
}
