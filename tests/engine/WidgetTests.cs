namespace Engine.Tests;

public class WidgetTests
{
    const string Form = """
        box Form
          input Field at=top-left size=200x40 limit=8
            label Text at=fill
            label TextPlaceholder at=fill text=Name
          input Other at=top-left y=100 size=200x40 secret
        """;

    // Letters are 7.5 units wide. What is typed, and then the text with "|" at the cursor or "[...]" around what is marked.
    public static TheoryData<string, Action<InputFeed>, string> Typing => new()
    {
        { "letters", i => i.Type("Ada"), "Ada|" },
        { "no more than the limit, and no half letters", i => i.Type("1234567😀"), "1234567|" },
        { "in the middle the end is not pushed out", i => { i.Type("12345678"); Keys(i, Key.Home); i.Type("0"); }, "|12345678" },
        { "backspace takes a whole letter", i => { i.Type("a😀"); Keys(i, Key.Backspace); }, "a|" },
        { "delete", i => { i.Type("abc"); Keys(i, Key.Home, Key.Right, Key.Delete); }, "a|c" },
        { "marked with shift and written over", i => { i.Type("abcd"); i.KeyDown(Key.Shift); Keys(i, Key.Left, Key.Left); i.KeyUp(Key.Shift); i.Type("X"); }, "abX|" },
        { "the arrow leaves what is marked at its side", i => { i.Type("abcd"); All(i); Keys(i, Key.Left); }, "|abcd" },
        { "cut and pasted twice", i => { i.Type("ab"); All(i); With(i, Key.Control, Key.X); With(i, Key.Control, Key.V); With(i, Key.Control, Key.V); }, "abab|" },
        { "control with alt is no command", i => { i.Type("ab"); i.KeyDown(Key.Control); i.KeyDown(Key.Alt); Keys(i, Key.A); i.KeyUp(Key.Control); i.KeyUp(Key.Alt); i.Type("ą"); }, "abą|" },
        { "a press puts the cursor between letters", i => { i.Type("abcdef"); i.Tap(16, 700); }, "ab|cdef" },
        { "drawing marks letters", i => { i.Type("abcdef"); i.Press(8, 700); i.Move(38, 700); i.Release(38, 700); }, "a[bcde]f" },
        { "an input method", i => { i.Type("a"); i.Compose("ni"); i.Compose("nih"); i.Type("你"); }, "a你|" },
        { "one that gives up", i => { i.Type("a"); i.Compose("ni"); i.Compose(""); }, "a|" },
        { "lines are for larger fields", i => i.Type("a\nb"), "ab|" },
        { "no cursor in a name, and it goes as a whole", i => { i.Type("aEllaxb"); i.Tap(16, 700); Keys(i, Key.Delete); }, "a|xb" },
        { "elsewhere nothing is typed here", i => { i.Type("a"); i.Tap(600, 100); i.Type("b"); }, "a|" },
    };

    static void Keys(InputFeed input, params Key[] keys)
    {
        foreach (var key in keys)
        {
            input.KeyDown(key);
            input.KeyUp(key);
        }
    }

    static void With(InputFeed input, Key held, Key key)
    {
        input.KeyDown(held);
        Keys(input, key);
        input.KeyUp(held);
    }

    static void All(InputFeed input) => With(input, Key.Control, Key.A);

    [Theory, MemberData(nameof(Typing))]
    public void A_text_is_typed(string what, Action<InputFeed> type, string expected)
    {
        using var w = new World();
        var field = w.Create(Form).Get<TextField>("Field");
        field.Whole = "Ella";
        w.App.Input.Tap(field.Node);
        w.App.Step();
        type(w.App.Input);
        w.App.Step();
        var (start, end) = field.Selection;
        var marked = start == end ? field.Text.Insert(start, "|") : field.Text.Insert(end, "]").Insert(start, "[");
        Assert.True(expected == marked, $"{what}: {marked}");
        Assert.Equal(field.Text, field.Get<Label>("Text").Text);
        Assert.False(field.Node.Get("TextPlaceholder").Active);
    }

    [Fact]
    public void A_field_shows_what_it_should_and_tells_of_changes()
    {
        using var w = new World();
        var form = w.Create(Form);
        var (field, secret) = (form.Get<TextField>("Field"), form.Get<TextField>("Other"));
        Assert.True(form.Get("Field/TextPlaceholder").Active);
        field.Changed.Add(w.Heard.Add);
        secret.Submitted.Add(w.Heard.Add);
        w.App.Do(() => (field.Text, secret.Placeholder) = ("by code, too long", "Password"));
        Assert.Equal(("by code,", "Password"), (w.Take(), secret.Get<Label>().Text));
        w.App.Input.Tap(secret.Node);
        w.App.Input.Type("salt");
        All(w.App.Input);
        With(w.App.Input, Key.Control, Key.C);
        Keys(w.App.Input, Key.Enter);
        w.App.Step();
        Assert.Equal(("salt", "••••", ""), (w.Take(), secret.Get<Label>().Text, w.App.Input.Clipboard.Read()));
        Assert.Equal((secret, false), (w.App.Input.Typing, w.App.Do(() => Input.WasHit(Key.Enter))));
        Keys(w.App.Input, Key.Tab);
        w.App.Step();
        Assert.Equal((field, (0, 8)), (w.App.Input.Typing, field.Selection));
        field.Node.Active = false;
        Assert.Null(w.App.Input.Typing);
    }

    [Fact]
    public void A_long_text_keeps_its_cursor_in_sight()
    {
        using var w = new World();
        var field = w.Create("input Field at=top-left size=100x40").Get<TextField>();
        w.App.Input.Tap(field.Node);
        w.App.Input.Type(new('a', 20));
        w.App.Step();
        w.App.Do(() => Assert.Equal(150 - 98, field.Scrolled));
        w.App.Do(() => field.Select(0, 0));
        w.App.Do(() => Assert.Equal(0, field.Scrolled));
    }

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
        grade.Changed.Add(value => w.Heard.Add($"{value}"));
        w.App.Input.Tap(grade.Node);
        w.App.Step();
        var list = w.App.Do(() => Scenes.GetNode("Dropdown List"));
        Assert.Equal("Low High Best", string.Join(" ", list.FindAll<Label>().Select(l => l.Text)));
        Assert.Equal("False False True", string.Join(" ", list.FindAll<Toggle>().Select(t => t.On)));
        Assert.Equal((120f, 60f, new Vector2(160, 60)), (list.Rect.Width, list.Rect.Height, w.App.Do(() => InputFeed.Middle(list))));

        w.App.Input.Tap(list.Get("Viewport/Content").Children[1]);
        w.App.Step();
        Assert.Equal(("1", "High", false), (w.Take(), grade.Get<Label>("Label").Text, grade.IsOpen));
        Assert.True(list == null);

        w.App.Input.Tap(grade.Node);
        w.App.Step();
        w.App.Input.Tap(900, 600);
        w.App.Step();
        Assert.Equal(("", false), (w.Take(), grade.IsOpen));
    }

    [Fact]
    public void A_slider_stretches_the_filling_it_is_given()
    {
        using var w = new World();
        var slider = w.Create("slider Hp at=top-left size=200x20 range=0..300 value=300\n  box Area at=fill\n    box Fill1 at=fill\n    box Fill2 at=fill hidden").Get<Slider>();
        w.App.Do(() =>
        {
            slider.Fill = slider.Get<Node>("Area/Fill1").Rect;
            slider.Value = 75;
            Assert.Equal(50, slider.Fill.Width);
            slider.Value = 0;
            Assert.Equal(0, slider.Fill.Width);
            slider.Fill = slider.Get<Node>("Area/Fill2").Rect;
            slider.Node.Get("Area/Fill2").Active = true;
            (slider.Max, slider.Value) = (100, 250);
            Assert.Equal((100f, 200f), (slider.Value, slider.Fill.Width));
        });
    }

    [Fact]
    public void A_list_runs_on_when_it_is_let_go_and_stops_under_a_finger()
    {
        using var w = new World(("GUI/parts/scroll.ui", "row 'Scroll View'\n  box Viewport grow clip\n    column Content content at=top-wide"));
        var view = w.Create("box Page\n  scroll List at=top-left size=200x100\n    button Row$i times=100 h=50").Get<ScrollView>("List");
        w.App.Input.Press(50, 650);
        for (var y = 650; y < 710; y += 10)
        {
            w.App.Input.Move(50, y);
            w.App.Step();
        }
        w.App.Input.Release(50, 700);
        w.App.Step();
        var (before, speed) = (Place(), view.Speed.Y);
        w.Steps(10);
        Assert.True(Place() > before + 20 && view.Speed.Y < speed && speed > 100, $"{before} {Place()} {speed}");
        w.App.Input.Press(50, 650);
        w.App.Step();
        before = Place();
        w.Steps(5);
        Assert.Equal(before, Place());
        w.App.Input.Release(50, 650);
        w.App.Do(() => view.Vertical = 0);
        w.Steps(2);
        Assert.Equal(4900, Place());

        float Place() => view.Get<Node>("Viewport/Content").Rect.Position.Y;
    }

    [Fact]
    public void At_the_end_of_the_frame_a_list_knows_the_rows_that_were_added_in_it()
    {
        using var w = new World(("GUI/parts/scroll.ui", "row 'Scroll View'\n  box Viewport grow clip\n    column Content content at=top-wide"));
        var page = w.Create("box Page class=Probe\n  scroll List at=top-left size=200x100");
        w.App.Step();
        w.App.Do(() => page.Get<Probe>().Run(ScrollDown()));
        w.App.Step();
        Assert.Equal(400, page.Get("List/Viewport/Content").Rect.Position.Y);

        IEnumerator<Wait> ScrollDown()
        {
            for (var i = 0; i < 10; i++) new Node($"{i}", page.Get("List/Viewport/Content")).Rect.Height = 50;
            yield return Wait.EndOfFrame;
            page.Get<ScrollView>("List").Vertical = 0;
        }
    }

    [Fact]
    public void Pointer_events_can_be_given_and_taken_by_code()
    {
        using var w = new World();
        var page = w.Create("box Page class=Drags at=fill\n  button B at=top-left size=100");
        w.App.Do(() =>
        {
            var events = page.Get("B").Add<PointerEvents>();
            events.Down.Add(p => w.Heard.Add($"down:{p.Position.X}"));
            events.Up.Add(_ => w.Heard.Add("up"));
            page.Get<Button>("B").Clicked.Add(() => w.Heard.Add("click"));
            Ui.DragThreshold = 30;
        });
        w.App.Input.Tap(20, 700);
        w.App.Step();
        Assert.Equal("down:20 up click", w.Take());

        // Nobody hears its drags, so they go to what lies around it, once the finger has gone far enough.
        w.App.Input.Press(20, 700);
        w.App.Input.Move(45, 700);
        w.App.Step();
        Assert.Equal("down:20", w.Take());
        w.App.Input.Move(55, 700);
        w.App.Input.Release(55, 700);
        w.App.Step();
        Assert.Equal("up drag:35", w.Take());

        w.App.Do(() => page.Get<PointerEvents>("B").Clear());
        w.App.Input.Tap(20, 700);
        w.App.Step();
        Assert.Equal("click", w.Take());
    }
}

public sealed class Drags : Component, IDrag
{
    public void Drag(Pointer pointer) => App.Single<WorldBox>().World.Heard.Add($"drag:{pointer.Delta.X}");
}
