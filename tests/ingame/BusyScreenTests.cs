/*
 * Spreads the rows of BusyScreen's table over several classes. Each theory passes keys of s_open
 * to Meet, which plays that row against what may come up, while BusyLeaferTests runs Leaf instead.
 * A new key in s_open is tested only once it stands in an InlineData here, and a name that isn't a
 * key fails on lookup.
 */
namespace Tests.Ingame;

// Classes of their own run in parallel.

public sealed class BusyRoadTests : BusyScreen
{
    [Theory, InlineData("nothing"), InlineData("the chat"), InlineData("a small card")]
    public void What_is_at_the_side_and_what_comes_up_leave_room_for_each_other(string open) => Meet(open);
}

public sealed class BusyPageTests : BusyScreen
{
    [Theory, InlineData("a menu"), InlineData("a page beside the menus"), InlineData("a window"), InlineData("the grid of all menus")]
    public void A_page_can_be_used_whatever_comes_up(string open) => Meet(open);
}

public sealed class BusyLeaferTests : BusyScreen
{
    [Fact]
    public void All_pages_leave_room_for_another_players_question() => Leaf();
}

public sealed class BusyPlayerTests : BusyScreen
{
    [Theory, InlineData("a talk"), InlineData("a question"), InlineData("a lesson")]
    public void A_player_who_is_being_spoken_to_is_not_disturbed(string open) => Meet(open);
}

public sealed class BusyEndTests : BusyScreen
{
    [Theory, InlineData("a result"), InlineData("the ways back to life")]
    public void A_run_or_a_life_that_is_over_can_be_left_whatever_comes_up(string open) => Meet(open);
}
