/*
 * Drives text fields, dropdowns, sliders and scrolling lists with simulated input and compares
 * their state with what a player should get. Each test builds a World, creates nodes in it from a
 * short indented description, feeds keys and pointer moves to its App.Input, and steps the app so
 * that they take effect before it checks. Callbacks write to the world's Heard, and Take returns
 * what has gathered there and empties it. Positions are in screen units with y growing upwards, so
 * a field 40 high at the top left is hit at y 700. The two tables of cases are run by the theories
 * that follow them.
 */
namespace Engine.Tests;

public class WidgetTests
{
    /// <summary>
    /// The limit of 8 is what the cases about room rely on. The second field is secret and lies
    /// lower, so it is also a place for Tab to go.
    /// </summary>
    const string Form = """
        box Form
          input Field at=top-left size=200x40 limit=8
            label Text at=fill
            label TextPlaceholder at=fill text=Name
          input Other at=top-left y=100 size=200x40 secret
        """;

    // Letters are 7.5 units wide. Each case is what is typed, and then the text with "|" at the cursor or "[...]" around the selection.
    public static TheoryData<string, Action<InputFeed>, string> Typing => new()
    {
        { "letters", i => i.Type("Ada"), "Ada|" },
        { "no more than the limit, and no half characters", i => i.Type("1234567😀"), "1234567|" },
        { "typing at the start doesn't push out the end", i => { i.Type("12345678"); Keys(i, Key.Home); i.Type("0"); }, "|12345678" },
        { "backspace deletes a whole character", i => { i.Type("a😀"); Keys(i, Key.Backspace); }, "a|" },
        { "delete", i => { i.Type("abc"); Keys(i, Key.Home, Key.Right, Key.Delete); }, "a|c" },
        {
            "selected with shift and replaced",
            i =>
            {
                // Shift stays down over both arrow presses, so the selection grows to \"cd\"
                // before the X replaces it.
                i.Type("abcd");
                i.KeyDown(Key.Shift);
                Keys(i, Key.Left, Key.Left);
                i.KeyUp(Key.Shift);
                i.Type("X");
            },
            "abX|"
        },
        { "an arrow key leaves the selection on its side", i => { i.Type("abcd"); All(i); Keys(i, Key.Left); }, "|abcd" },
        {
            "cut and pasted twice",
            i =>
            {
                // The first paste fills the emptied field and leaves the cursor behind the text,
                // so the second one appends to it.
                i.Type("ab");
                All(i);
                With(i, Key.Control, Key.X);
                With(i, Key.Control, Key.V);
                With(i, Key.Control, Key.V);
            },
            "abab|"
        },
        { "undone: a deleted text", i => { Type(i, "ab"); All(i); Keys(i, Key.Delete); Undo(i); }, "ab|" },
        { "undone: what was typed over a text", i => { Type(i, "ab"); All(i); Type(i, "cd"); Undo(i); }, "ab|" },
        {
            "undone step by step",
            i =>
            {
                // Letters typed in a row are one step, and moving the cursor ends it. The first
                // Undo takes back the \"e\" and restores \"acdb\"; the second removes \"c\" and
                // \"d\" together.
                Type(i, "ab");
                Keys(i, Key.Left);
                Type(i, "cd");
                All(i);
                Type(i, "e");
                Undo(i);
                Undo(i);
            },
            "a|b"
        },
        { "undone: only the deleted letters", i => { Type(i, "abc"); Keys(i, Key.Backspace, Key.Backspace); Undo(i); }, "abc|" },
        { "undone: no letter that found no room", i => { Type(i, "a"); All(i); Type(i, "123456789"); Undo(i); }, "a|" },
        {
            "control with alt is not a command",
            i =>
            {
                // Were this taken for Control+A, the text would be selected and the next letter
                // would replace it. Some keyboards type letters such as this one with both keys
                // held.
                i.Type("ab");
                i.KeyDown(Key.Control);
                i.KeyDown(Key.Alt);
                Keys(i, Key.A);
                i.KeyUp(Key.Control);
                i.KeyUp(Key.Alt);
                i.Type("ą");
            },
            "abą|"
        },
        { "a press puts the cursor between letters", i => { i.Type("abcdef"); i.Tap(16, 700); }, "ab|cdef" },
        { "dragging selects letters", i => { i.Type("abcdef"); i.Press(8, 700); i.Move(38, 700); i.Release(38, 700); }, "a[bcde]f" },
        { "a double click selects a word", i => { i.Type("ab cd, e"); Twice(i, 30); }, "ab [cd], e" },
        { "the only word, anywhere", i => { i.Type("abcd"); Twice(i, 150); }, "[abcd]" },
        { "two clicks on different letters", i => { i.Type("abcdef"); i.Tap(38, 700); i.Tap(16, 700); }, "ab|cdef" },
        { "several lines in a field of one line", i => i.Type("a\r\nb\n"), "a b|" },
        { "blanks as web pages have them", i => i.Type("a\u00A0b\u3000c"), "a b\u3000c|" },
        {
            "the cursor skips a name, which is deleted as a whole",
            i =>
            {
                // \"Ella\" is the name the test sets as Whole. At 16 / 7.5 the press falls behind
                // the second letter, inside the name, so the cursor goes to its start at 1, and
                // Delete removes all four letters.
                i.Type("aEllaxb");
                i.Tap(16, 700);
                Keys(i, Key.Delete);
            },
            "a|xb"
        },
        { "after a tap elsewhere, nothing is typed here", i => { i.Type("a"); i.Tap(600, 100); i.Type("b"); }, "a|" },
    };

    /// <summary>
    /// Two taps at one spot, fed without a step between them; the theories step twice afterwards so
    /// that the second is handled too.
    /// </summary>
    static void Twice(InputFeed input, float x, float y = 700)
    {
        input.Tap(x, y);
        input.Tap(x, y);
    }

    /// <summary>
    /// Presses and releases the keys one after another. A key that the caller has pressed before
    /// stays held throughout, which is how Shift and Control are combined with these.
    /// </summary>
    static void Keys(InputFeed input, params Key[] keys)
    {
        foreach (var key in keys)
        {
            input.KeyDown(key);
            input.Letter(key);
            input.KeyUp(key);
        }
    }

    static void With(InputFeed input, Key held, Key key)
    {
        input.KeyDown(held);
        Keys(input, key);
        input.KeyUp(held);
    }

    /// <summary>
    /// Feeds each letter by itself, as a keyboard does, while one call of input.Type passes the
    /// whole text at once. The undo cases need this to show that single letters join into one step.
    /// It goes by char, so it suits letters of one char.
    /// </summary>
    static void Type(InputFeed input, string letters)
    {
        foreach (var letter in letters) input.Type($"{letter}");
    }

    static void Undo(InputFeed input) => With(input, Key.Control, Key.Z);

    static void All(InputFeed input) => With(input, Key.Control, Key.A);

    /// <summary>
    /// Taps the field first so that it receives the keys, then runs the case and compares text and
    /// selection as one marked string. For letters 7.5 wide, a press at 38 gives 38 / 7.5 = 5.07, a
    /// cursor behind the fifth letter.
    /// </summary>
    [Theory, MemberData(nameof(Typing))]
    public void Keys_and_taps_edit_the_text(string what, Action<InputFeed> type, string expected)
    {
        using var w = new World();
        var field = w.Create(Form).Get<TextField>("Field");
        field.Whole = "Ella";
        w.App.Input.Tap(field.Node);
        w.App.Step();
        type(w.App.Input);
        w.App.Step();
        w.App.Step(); // for a second tap
        var (start, end) = field.Selection;
        // The end is marked first, because inserting at the start would shift the end by one.
        var marked = start == end ? field.Text.Insert(start, "|") : field.Text.Insert(end, "]").Insert(start, "[");
        Assert.True(expected == marked, $"{what}: {marked}");
        Assert.Equal(field.Text, field.Get<Label>("Text").Text);
        // Each case leaves some text behind, so the hint must be hidden in all of them.
        Assert.False(field.Node.Get("TextPlaceholder").Active);
    }

    // Ten letters fit in a line, which is 20 units high.
    public static TheoryData<string, Action<InputFeed>, string> Lines => new()
    {
        { "a press in a line that goes on", i => i.Tap(16, 690), "abcdefghijkl|m\nxyz\n\nend" },
        { "a press behind the end of a line", i => i.Tap(70, 670), "abcdefghijklm\nxyz|\n\nend" },
        { "a press on an empty line", i => i.Tap(16, 650), "abcdefghijklm\nxyz\n|\nend" },
        { "a press below the last line", i => i.Tap(8, 602), "abcdefghijklm\nxyz\n\ne|nd" },
        { "dragging over lines", i => { i.Press(16, 690); i.Move(8, 670); i.Release(8, 670); }, "abcdefghijkl[m\nx]yz\n\nend" },
        { "a double click", i => Twice(i, 8, 670), "abcdefghijklm\n[xyz]\n\nend" },
        { "up", i => { i.Tap(16, 670); Keys(i, Key.Up); }, "abcdefghijkl|m\nxyz\n\nend" },
        { "up from the first line", i => { i.Tap(16, 710); Keys(i, Key.Up); }, "|abcdefghijklm\nxyz\n\nend" },
        { "down to a shorter line", i => { i.Tap(60, 710); Keys(i, Key.Down); }, "abcdefghijklm|\nxyz\n\nend" },
        { "down from the last line", i => { i.Tap(8, 630); Keys(i, Key.Down); }, "abcdefghijklm\nxyz\n\nend|" },
        { "down with shift", i => { i.Tap(8, 690); With(i, Key.Shift, Key.Down); }, "abcdefghijk[lm\nx]yz\n\nend" },
    };

    /// <summary>
    /// The field is 75 wide, so the first 13 letters wrap into rows of 10 and 3. From the top, the
    /// rows lie around y 710, 690, 670, 650 and 630. A press at 16, 690 is in the second row behind
    /// its second letter, at 10 + 2 = 12, just before the \"m\".
    /// </summary>
    [Theory, MemberData(nameof(Lines))]
    public void The_cursor_moves_through_several_lines(string what, Action<InputFeed> act, string expected)
    {
        using var w = new World();
        var field = w.Create("input Field at=top-left size=75x120\n  label Text at=fill lines=0").Get<TextField>();
        // Set by code, without a tap, so the first press of a case is also what gives the field
        // the keys.
        w.App.Do(() => field.Text = "abcdefghijklm\nxyz\n\nend");
        w.App.Step();
        act(w.App.Input);
        w.App.Step();
        w.App.Step();
        var (start, end) = field.Selection;
        var marked = start == end ? field.Text.Insert(start, "|") : field.Text.Insert(end, "]").Insert(start, "[");
        Assert.True(expected == marked, $"{what}: {marked}");
    }

    [Fact]
    public void A_field_shows_its_text_or_hint_and_reports_changes()
    {
        using var w = new World();
        var form = w.Create(Form);
        var (field, secret) = (form.Get<TextField>("Field"), form.Get<TextField>("Other"));
        Assert.True(form.Get("Field/TextPlaceholder").Active);
        field.Changed.Add(w.Heard.Add);
        secret.Submitted.Add(w.Heard.Add);
        w.App.Do(() => field.Text = "by code, too long");
        // Text set by code is cut to the limit of 8 and reported like typed text.
        Assert.Equal("by code,", w.Take());
        w.App.Input.Tap(secret.Node);
        w.App.Input.Type("salt");
        All(w.App.Input);
        With(w.App.Input, Key.Control, Key.C);
        w.App.Input.KeyDown(Key.Enter);
        // The key goes down again without having been released. Submitted must still fire once, or
        // Take would return more than one \"salt\".
        Keys(w.App.Input, Key.Enter); // still held, so it repeats
        w.App.Step();
        // The label shows a dot for each letter, and copying from the secret field leaves the
        // clipboard empty.
        Assert.Equal(("salt", "••••", ""), (w.Take(), secret.Get<Label>().Text, w.App.Input.Clipboard.Read()));
        // After Enter the field still has the keys, and the rest of the app doesn't see the hit.
        Assert.Equal((secret, false), (w.App.Input.Typing, w.App.Do(() => Input.WasHit(Key.Enter))));
        Keys(w.App.Input, Key.Tab);
        w.App.Step();
        // Tab leads from the last field round to the first and selects its whole text, from 0 to
        // 8.
        Assert.Equal((field, (0, 8)), (w.App.Input.Typing, field.Selection));
        field.Node.Active = false;
        // Hiding the field takes the keys from it at once, with no step in between.
        Assert.Null(w.App.Input.Typing);
    }

    [Fact]
    public void The_cursor_of_a_long_text_stays_visible()
    {
        using var w = new World();
        var field = w.Create("input Field at=top-left size=100x40").Get<TextField>();
        w.App.Input.Tap(field.Node);
        w.App.Input.Type(new('a', 20));
        w.App.Step();
        // Twenty letters are 20 * 7.5 = 150 wide. With the cursor at the end, 98 of the field's
        // 100 units show text, so it is scrolled by 52.
        w.App.Do(() => Assert.Equal(150 - 98, field.Scrolled));
        w.App.Do(() => field.Select(0, 0));
        w.App.Do(() => Assert.Equal(0, field.Scrolled));
        w.App.Do(() => field.Select(20, 20));
        w.App.Do(() => Assert.Equal(150 - 98, field.Scrolled));
        w.App.Do(() => field.Text = "ab"); // the next text begins at the left again
        w.App.Do(() => Assert.Equal(0, field.Scrolled));
    }

    [Fact]
    public void A_press_on_a_long_text_puts_the_cursor_where_the_player_sees_it()
    {
        using var w = new World();
        var field = w.Create("input Field at=top-left size=100x40").Get<TextField>();
        w.App.Input.Tap(field.Node);
        w.App.Input.Type(new('a', 20));
        w.App.Step();
        w.App.Input.Tap(600, 100); // the text is shown from its start again
        w.App.Step();
        w.App.Input.Tap(16, 700);
        w.App.Step();
        // The press at 16 must count from the start of the text, giving 2. With the old scroll of
        // 52 it would be (16 + 52) / 7.5, so 9.
        w.App.Do(() => Assert.Equal(((2, 2), 0), (field.Selection, field.Scrolled)));
    }

    [Fact]
    public void A_text_of_many_lines_moves_up_and_down_with_the_cursor()
    {
        using var w = new World();
        var field = w.Create("input Field at=top-left size=75x50\n  label Text at=fill lines=0").Get<TextField>();
        w.App.Input.Tap(field.Node);
        w.App.Input.Type("a\nb\nc\nd");
        w.App.Step();
        // Four lines of 20 are 80 high in a field of 50, so the last one is visible at a scroll of
        // 30.
        w.App.Do(() => Assert.Equal(80 - 50, field.Scrolled));
        w.App.Input.Tap(1, 700);
        w.App.Step();
        // The press is 20 below the top edge, which with the scroll of 30 is 50 into the text: the
        // third line, whose \"c\" has index 4. That line is already in full view, so nothing
        // scrolls.
        w.App.Do(() => Assert.Equal(((4, 4), 30), (field.Selection, field.Scrolled)));
        Keys(w.App.Input, Key.Up);
        w.App.Step();
        // The second line spans 20 to 40 and its top was hidden at 30, so the text moves just far
        // enough to show it.
        w.App.Do(() => Assert.Equal(((2, 2), 20), (field.Selection, field.Scrolled)));
    }

    /// <summary>
    /// The hidden Template is the pattern for the list that opens, with a toggle and its label for
    /// each option. The field sits on the lower edge of the screen, so there is no room beneath it.
    /// </summary>
    const string Choice = """
        box Page canvas
          box Grade class=Dropdown at=bottom-left x=100 y=0 size=120x30
            label Label
            box Template hidden
              box Viewport
                column Content at=top-wide
                  toggle Item h=20
                    label 'Item Label'
        """;

    [Fact]
    public void A_dropdown_opens_its_list_where_there_is_room_and_closes_after_a_choice()
    {
        using var w = new World();
        var grade = w.Create(Choice).Get<Dropdown>("Grade");
        w.App.Do(() => (grade.Options, grade.Value) = (["Low", "High", "Best"], 2));
        // Added after the options and the value are set, so that Take returns just what the
        // player's choice reports.
        grade.Changed.Add(value => w.Heard.Add($"{value}"));
        w.App.Input.Tap(grade.Node);
        w.App.Step();
        var list = w.App.Do(() => Scenes.GetNode("Dropdown List"));
        Assert.Equal("Low High Best", string.Join(" ", list.FindAll<Label>().Select(l => l.Text)));
        Assert.Equal("False False True", string.Join(" ", list.FindAll<Toggle>().Select(t => t.On)));
        // Three rows of 20 make 60. The list is as wide as the field and stands on its top edge at
        // 30, so its middle is at x 100 + 60 and y 30 + 30.
        Assert.Equal((120f, 60f, new Vector2(160, 60)), (list.Rect.Width, list.Rect.Height, w.App.Do(() => InputFeed.Middle(list))));

        w.App.Input.Tap(list.Get("Viewport/Content").Children[1]);
        w.App.Step();
        Assert.Equal(("1", "High", false), (w.Take(), grade.Get<Label>("Label").Text, grade.IsOpen));
        // The variable still refers to the node object, so this relies on a destroyed node
        // comparing equal to null; Assert.Null would look at the reference alone.
        Assert.True(list == null);

        w.App.Input.Tap(grade.Node);
        w.App.Step();
        w.App.Input.Tap(900, 600);
        w.App.Step();
        // A press outside closes the list without reporting a change.
        Assert.Equal(("", false), (w.Take(), grade.IsOpen));

        // The first Escape closes the list, the second belongs to the page.
        w.App.Input.Tap(grade.Node);
        w.App.Step();
        foreach (var isForPage in (bool[])[false, true])
        {
            w.App.Input.KeyDown(Key.Escape);
            w.App.Input.KeyUp(Key.Escape);
            w.App.Step();
            // In the first round the list uses up the key, so WasHit is false. In the second
            // nothing is open and the key gets through.
            Assert.Equal((false, isForPage), (grade.IsOpen, w.App.Do(() => Input.WasHit(Key.Escape))));
        }
    }

    [Fact]
    public void A_slider_stretches_its_fill_rectangle()
    {
        using var w = new World();
        var slider = w.Create(
                "slider Hp at=top-left size=200x20 range=0..300 value=300\n  box Area at=fill\n    box Fill1 at=fill\n    box Fill2 at=fill hidden"
            )
            .Get<Slider>();
        w.App.Do(() =>
        {
            slider.Fill = slider.Get<Node>("Area/Fill1").Rect;
            slider.Value = 75;
            // 75 of 300 is a quarter, and a quarter of 200 is 50.
            Assert.Equal(50, slider.Fill.Width);
            slider.Value = 0;
            Assert.Equal(0, slider.Fill.Width);
            slider.Fill = slider.Get<Node>("Area/Fill2").Rect;
            slider.Node.Get("Area/Fill2").Active = true;
            (slider.Max, slider.Value) = (100, 250);
            // The value of 250 is limited to the new Max of 100, so the newly assigned rectangle
            // fills the whole 200.
            Assert.Equal((100f, 200f), (slider.Value, slider.Fill.Width));
        });
    }

    [Fact]
    public void A_list_coasts_when_released_and_stops_under_a_finger()
    {
        using var w = new World(
            ("GUI/parts/scroll.ui", "row 'Scroll View'\n  box Viewport grow clip\n    column Content content at=top-wide")
        );
        var view = w.Create("box Page\n  scroll List at=top-left size=200x100\n    button Row$i times=100 h=50").Get<ScrollView>("List");
        w.App.Input.Press(50, 650);
        // Drags upwards in steps of 10, one each frame, so that the list has a speed when it is
        // released.
        for (var y = 650; y < 710; y += 10)
        {
            w.App.Input.Move(50, y);
            w.App.Step();
        }
        w.App.Input.Release(50, 700);
        w.App.Step();
        var (before, speed) = (Place(), view.Speed.Y);
        w.Steps(10);
        // The list must go on by more than 20 without the finger while it slows down. The lower
        // bound on the speed makes sure that the drag gave it a real push.
        Assert.True(Place() > before + 20 && view.Speed.Y < speed && speed > 100, $"{before} {Place()} {speed}");
        w.App.Input.Press(50, 650);
        w.App.Step();
        before = Place();
        w.Steps(5);
        // Pressing is enough to stop it; the finger doesn't move.
        Assert.Equal(before, Place());
        w.App.Input.Release(50, 650);
        w.App.Do(() => view.Vertical = 0);
        w.Steps(2);
        // Vertical 0 is the lower end: 100 rows of 50 are 5000 high, less the 100 that are
        // visible.
        Assert.Equal(4900, Place());

        float Place() => view.Get<Node>("Viewport/Content").Rect.Position.Y;
    }

    /// <summary>In some sizes of the window, the row is higher than the list by a rounding error once it has moved.</summary>
    [Fact]
    public void The_wheel_goes_on_moving_a_list_sideways()
    {
        using var w = new World();
        var page = w.Create("""
            box Page at=fill pad=16,108,16,12
              box List at=fill class=ScrollView
                row All at=left-tall gap=16
                  box Card$i times=9 w=400
            """);
        var list = page.Get<ScrollView>("List");
        // Tries many widths because the rounding error appears in just some of them. The row is 9
        // * 400 + 8 * 16 = 3728 wide, so there is room to scroll in each.
        for (var width = 900; width < 2000; width += 7)
        {
            w.App.Screen.Pixels = new(width, 841);
            // Starts again from the left, or the distance of the previous width would be added.
            w.App.Do(list.ToStart);
            var middle = w.App.Do(() => InputFeed.Middle(list.Node));
            w.App.Input.Move(middle.X, middle.Y);
            for (var i = 0; i < 3; i++)
            {
                w.App.Input.Wheel(-1);
                w.App.Step();
            }
            // Three notches of 60 each. The width is in both tuples just so that a failure shows
            // which one it was.
            Assert.Equal((width, -180), (width, list.Content!.Rect.Position.X));
        }
    }

    [Fact]
    public void A_list_can_scroll_to_new_rows_at_the_end_of_the_frame()
    {
        using var w = new World(
            ("GUI/parts/scroll.ui", "row 'Scroll View'\n  box Viewport grow clip\n    column Content content at=top-wide")
        );
        var page = w.Create("box Page class=Probe\n  scroll List at=top-left size=200x100");
        w.App.Step();
        w.App.Do(() => page.Get<Probe>().Run(ScrollDown()));
        w.App.Step();
        // Ten rows of 50 are 500 high, and less the visible 100 that leaves 400. A list still
        // going by its height before the rows were added would not get there.
        Assert.Equal(400, page.Get("List/Viewport/Content").Rect.Position.Y);

        IEnumerator<Wait> ScrollDown()
        {
            for (var i = 0; i < 10; i++) new Node($"{i}", page.Get("List/Viewport/Content")).Rect.Height = 50;
            // The rows are added before this wait and the scrolling follows within the same frame,
            // so no further frame has passed for the list to take in its new height.
            yield return Wait.EndOfFrame;
            page.Get<ScrollView>("List").Vertical = 0;
        }
    }

    [Fact]
    public void A_drag_on_a_button_moves_what_is_around_it_once_the_finger_has_moved_far_enough()
    {
        using var w = new World();
        w.Create("box Page class=Drags at=fill\n  button B at=top-left size=100");
        w.App.Do(() => Ui.DragThreshold = 30);
        w.App.Input.Press(20, 700);
        w.App.Input.Move(45, 700);
        w.App.Step();
        // The finger has moved 25, less than the threshold of 30, so nothing is reported yet.
        Assert.Equal("", w.Take());
        w.App.Input.Move(55, 700);
        w.App.Input.Release(55, 700);
        w.App.Step();
        // The drag is measured from the press, 55 - 20 = 35, and not from the last move, which
        // would give 10. It arrives although the release came before the step.
        Assert.Equal("drag:35", w.Take());
    }
}

/// <summary>
/// Created by name through class=Drags in a description, so it is handed no World; it finds the one
/// of the running test through the app's WorldBox and writes each drag to Heard.
/// </summary>
public sealed class Drags : Component, IDrag
{
    public void Drag(Pointer pointer) => App.Single<WorldBox>().World.Heard.Add($"drag:{pointer.Delta.X}");
}
