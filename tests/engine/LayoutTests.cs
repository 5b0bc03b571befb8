/*
 * Checks where nodes and texts end up on the screen. Most tests build a small page in a World,
 * whose metrics are simple, and read sizes either at once inside App.Do or after App.Step has laid
 * the page out. Tests that depend on real fonts or on the game's own templates use Content.NewApp
 * with Pages as metrics instead. Faults during layout go to the log rather than to the caller, so
 * several tests collect log lines and judge by them. The last tests cover how templates find the
 * parts they are built from.
 */
using Engine.Window;
using Samples;

namespace Engine.Tests;

public class LayoutTests
{
    // In a box of 400 x 300. The expected area is left, top, width and height in the box, y downwards.
    public static TheoryData<string, Action<Rect>, Area> Anchors => new()
    {
        { "the template's words", _ => { }, Area.At(10, 20, 100, 50) },
        { "moved from there, y upwards", r => r.Position += new Vector2(5, 7), Area.At(15, 13, 100, 50) },
        { "a new size keeps the corner", r => r.Size = new(40, 30), Area.At(10, 20, 40, 30) },
        { "lower left", r => { r.Anchor(0, 0); r.Position = new(30, 40); }, Area.At(30, 210, 100, 50) },
        { "centred on a point", r => { r.Anchor(0, 0); r.Pivot = new(.5f); r.Position = new(200, 150); }, Area.At(150, 125, 100, 50) },
        { "stretched with margins", r => r.Stretch(left: 176, top: 10), Area.At(176, 10, 224, 290) },
        {
            "full width, from the top",
            r =>
            {
                // Size means the real size even between stretched anchors: 400 fills the box
                // exactly and is not added to its width.
                r.AnchorMin = new(0, 1);
                r.AnchorMax = Vector2.One;
                r.Pivot = new(.5f, 1);
                r.Position = default;
                r.Size = new(400, 100);
            },
            Area.At(0, 0, 400, 100)
        },
        {
            "a map that moves under a fixed centre",
            r =>
            {
                // The pivot sits on the centre of the box, at 200, 150. A quarter of 1000 lies to
                // its left, so left is 200 - 250 = -50; a quarter lies above it, so top is 150 -
                // 250 = -100. Changing the pivot keeps Position and moves the area.
                r.Anchor(.5f, .5f);
                r.Position = default;
                r.Size = new(1000);
                r.Pivot = new(.25f, .75f);
            },
            Area.At(-50, -100, 1000, 1000)
        },
        { "scaled, the corner stays", r => r.Scale = .5f, Area.At(10, 20, 50, 25) },
        { "scaled about a pivot", r => { r.Pivot = new(1, 0); r.Position = new(110, -70); r.Scale = .5f; }, Area.At(60, 45, 50, 25) },
        {
            "by its offsets",
            r =>
            {
                // Offsets are measured from the anchors with y upwards: width is 400 - 40 - 60 =
                // 300, height is 300 - 10 - 20 = 270, and the top is 20 below that of the box.
                r.AnchorMin = default;
                r.AnchorMax = Vector2.One;
                (r.OffsetMin, r.OffsetMax) = (new(40, 10), new(-60, -20));
            },
            Area.At(40, 20, 300, 270)
        },
        {
            "one offset moves one corner",
            r =>
            {
                // Anchor moves the pivot along with the anchors, so Position is now the lower left
                // corner. That corner stays at 10, 10 while the upper right one goes to 60, 110,
                // which leaves 50 x 100.
                r.Anchor(0, 0);
                r.Position = new(10, 10);
                r.OffsetMax = new(60, 110);
            },
            Area.At(10, 190, 50, 100)
        },
        {
            "a line turned about its end",
            r =>
            {
                // A negative turn goes anticlockwise: the line starts at 100 above the bottom and
                // reaches up to 180, which is 120 from the top. Its thickness of 2 lies evenly
                // around x = 100, hence 99.
                r.Anchor(0, 0);
                r.Pivot = new(0, .5f);
                r.Position = new(100, 100);
                r.Size = new(80, 2);
                r.Turn = -90;
            },
            Area.At(99, 120, 2, 80)
        },
    };

    [Theory, MemberData(nameof(Anchors))]
    public void Code_may_place_nodes_by_anchors(string what, Action<Rect> act, Area expected)
    {
        using var w = new World();
        var page = w.Create("box Page size=400x300 at=top-left\n  box It at=top-left x=10 y=20 size=100x50");
        // The change is made before the first step, so the layout has to respect values set by
        // code over those of the template.
        w.App.Do(() => act(page.Get("It").Rect));
        w.App.Step();
        var corners = new Vector2[4];
        var rect = page.Get("It").Rect;
        rect.Corners(corners);
        // The extremes of all four corners give the area on the screen even when the rectangle is
        // turned.
        var (low, high) = (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
        // Screen y runs upwards and the page hangs at the top of a screen 720 high, so 720 - y is
        // the distance from the top. This constructor takes edges, unlike Area.At, which takes a
        // size. Rounding absorbs float errors.
        Area seen = new(MathF.Round(low.X, 2), MathF.Round(720 - high.Y, 2), MathF.Round(high.X, 2), MathF.Round(720 - low.Y, 2));
        Assert.True(expected == seen, $"{what}: {seen}");

        // Converting from the screen to the rectangle and back is exact.
        Assert.True(
            Vector2.Distance(corners[0], rect.ToScreen(rect.Local.Min)) < .01f
                && Vector2.Distance(rect.Local.Max, rect.FromScreen(corners[2])) < .01f,
            what
        );
        Assert.True(rect.Contains((corners[0] + corners[2]) / 2), what);
    }

    /// <summary>
    /// As many columns are used as fit with their gaps, but at least one, and the cells then share
    /// the row. At 380, three cells need 320 and four need 430, so there are three of (380 - 20) /
    /// 3 = 120. At 90 not even one fits, and the single cell shrinks to 90.
    /// </summary>
    [Theory, InlineData(380, 3, 120), InlineData(210, 2, 100), InlineData(90, 1, 90)]
    public void A_grid_without_columns_has_as_many_as_fit_and_fills_the_row(float width, int columns, float cell)
    {
        using var w = new World();
        var grid = w.Create($"box Page\n  grid It at=top-left w={width} columns=0 cell=100x20 gap=10\n    box Cell$i times=4 at=fill")
            .Get("It");
        w.App.Step();
        var first = grid.Get("Cell0").Position.Y;
        // Cells at the height of the first one form the first row, so their count is the number of
        // columns.
        Assert.Equal(columns, Enumerable.Range(0, 4).Count(i => grid.Get($"Cell{i}").Position.Y == first));
        Assert.Equal(cell, grid.Get("Cell0").Rect.Width, .01f);
        // The division rounds the number of rows up: 4 cells in 3 columns make (4 + 3 - 1) / 3 = 2
        // rows. Each takes 20 plus a gap of 10, and the last has no gap: 2 * 30 - 10 = 50.
        Assert.Equal((4 + columns - 1) / columns * 30 - 10, grid.Rect.Height);
    }

    [Fact]
    public void Hidden_rows_take_no_space_and_sizes_can_be_read_at_once()
    {
        using var w = new World();
        var list = w.Create("box Page\n  column List at=top-left w=200 gap=5\n    box Row$i times=4 h=20").Get("List");
        w.App.Do(() =>
        {
            // Four rows of 20 and three gaps of 5 make 95; with one hidden, 60 + 10 = 70. No step
            // lies between the change and the reading, so reading Height must itself bring the
            // layout up to date.
            Assert.Equal(95, list.Rect.Height);
            list.Get("Row1").Active = false;
            Assert.Equal(70, list.Rect.Height);
            // Row2 becomes the first child and so the top row. Row0 follows 20 + 5 lower, and
            // local y runs upwards, hence the + 25.
            list.Get("Row2").ToBack();
            Assert.Equal(
                list.Rect.FromScreen(list.Get("Row2").Position.XY()).Y,
                list.Rect.FromScreen(list.Get("Row0").Position.XY()).Y + 25
            );
        });
    }

    /// <summary>
    /// A page is 1280 units wide or 720 high at zoom 1, whichever leaves more room, and zoom
    /// divides that. At .75 the width is 1280 / .75 = 1706.67; at .1 it stops at 1280 / .6 =
    /// 2133.33. Zooming in ends where fewer than 1024 x 720 units would be left: a 16:9 screen
    /// stays at 1280, while 1024 x 768 may go to 1.25.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1, 1280)]
    [InlineData(1920, 1080, 1, 1280)]
    [InlineData(1920, 1080, 2, 1280)]
    [InlineData(1920, 1080, .75, 1706.6666)]
    [InlineData(1280, 720, .1, 2133.3333)]
    [InlineData(1024, 768, 1.25, 1024)]
    [InlineData(1024, 768, 1, 1280)]
    [InlineData(2560, 1080, 1, 1706.6666)]
    public void Pages_always_have_room(float width, float height, float zoom, float units)
    {
        using var w = new World();
        (w.App.Screen.Pixels, w.App.Screen.Zoom) = (new(width, height), zoom);
        Assert.Equal(units, w.App.Screen.Units.X, .01);
        Assert.True(w.App.Screen.Units is { X: >= 1023.9f, Y: >= 719.9f });
    }

    [Fact]
    public void The_sizes_of_pages_and_texts_can_change_while_they_are_shown()
    {
        using var w = new World();
        var page = w.Create(
            "box Page canvas\n  label Text at=top-left text=Morning\n  box Hidden hidden\n    label Late at=top-left text=Morning"
        );
        var (text, canvas) = (page.Get("Text").Rect, page.Get<Canvas>());
        w.App.Step();
        var (width, height) = (text.Width, text.Height);
        w.App.Do(() => Assert.Equal(15, page.Get<Label>("Text").Measure("<color=#FE9400>42</color>")));
        w.App.Do(() => Assert.Equal((1f, new Vector2(1280, 720)), (canvas.Scale, canvas.Pixels)));
        w.App.Screen.TextScale = 1.3f;
        // This label is shown only after the text scale has changed, and must still come out as
        // wide as the one that was visible throughout.
        page.Get("Hidden").Active = true;
        w.App.Step();
        Assert.Equal((MathF.Round(width * 1.3f), MathF.Round(height * 1.3f)), (text.Width, text.Height));
        Assert.Equal(text.Width, page.Get("Hidden/Late").Rect.Width);
        w.App.Screen.Zoom = .8f;
        w.App.Step();
        // Zoom changes the units, 1280 / .8 = 1600 and 720 / .8 = 900, but not the pixels.
        w.App.Do(() => Assert.Equal((.8f, new Vector2(1600, 900), new Vector2(1280, 720)), (canvas.Scale, canvas.Units, canvas.Pixels)));
        // A screen without any pixels leaves the canvas at its last scale.
        w.App.Screen.Pixels = default;
        Assert.Equal(.8f, canvas.Scale);
    }

    [Fact]
    public void Text_widths_come_from_the_drawing_side_and_are_available_at_once()
    {
        using var app = Content.NewApp(metrics: new Pages(ContentFolder.Home));
        app.Do(() =>
        {
            var label = Assets.Get<Template>("GUI/Toast/NormalToast").Create().FindBelow<Label>()!;
            label.Text = "Moss";
            // Both widths are asked for before any step, so they cannot depend on a layout that
            // has already happened.
            var (one, two) = (label.TextWidth, label.Measure("Moss Hulk"));
            Assert.InRange(one, 25, 60);
            Assert.InRange(two, one * 1.5f, one * 3);
            // Markup adds no width, even when the colour is written without its number sign.
            Assert.Equal(two, label.Measure("<color=FE9400>Moss Hulk</color>"), .01);
        });
    }

    [Fact]
    public void Enlarged_texts_return_to_their_usual_size_where_there_is_no_room()
    {
        var pages = new Pages(ContentFolder.Home);
        using var app = Content.NewApp(metrics: pages);
        app.Do(() =>
        {
            var label = Assets.Get<Template>("GUI/Toast/NormalToast").Create().FindBelow<Label>()!;
            (label.Text, label.Lines) = ("Moss Hulk of the old mill", 1);
            // The room is taken at the usual text size, with 1 to spare for rounding, before the
            // scale goes up.
            var room = label.TextWidth + 1;
            app.Screen.TextScale = 1.3f;
            Assert.True(label.TextWidth > room * 1.2f);
            var block = pages.Type.Block(label, pages.Theme.TextOf(label.Node), room);
            Assert.False(block.Cut);
            // The block nearly fills the room without being cut, so it was set at the usual size
            // and not made smaller than necessary.
            Assert.InRange(block.Width, room * .9f, room + 1);
            // Half the room is too little even for the usual size, and only then is the text cut.
            Assert.True(pages.Type.Block(label, pages.Theme.TextOf(label.Node), room / 2).Cut);
        });
    }

    [Fact]
    public void A_word_that_is_being_written_begins_on_the_line_where_it_will_end()
    {
        var pages = new Pages(ContentFolder.Home);
        using var app = Content.NewApp(metrics: pages);
        app.Do(() =>
        {
            var label = Assets.Get<Template>("GUI/Toast/NormalToast").Create().FindBelow<Label>()!;
            (label.Whole, label.Lines) = ("Everybody has an opinion", 4);
            // Wide enough for the beginning of the last word but not for all of it, so in the
            // finished text that word belongs on the second line.
            var room = label.Measure("Everybody has an opini");
            // Shows only this much of Whole and returns the number of runs on each line, one run
            // for each word here.
            int[] Written(string text)
            {
                label.Text = text;
                return [.. pages.Type.Block(label, pages.Theme.TextOf(label.Node), room).Lines.Select(line => line.Runs.Count)];
            }
            // The second line exists before it has any words. Without looking ahead at Whole, the
            // o would first appear on line one and jump down later.
            Assert.Equal([3, 0], Written("Everybody has an "));
            Assert.Equal([3, 1], Written("Everybody has an o"));
            // A text that is not the beginning of Whole is laid out for itself.
            Assert.Equal([1], Written("Nobody"));
        });
    }

    [Fact]
    public void A_grid_without_any_room_can_be_laid_out()
    {
        using var w = new World();
        w.Create("box Window\n  grid List columns=0 w=0\n    box Cell size=10");
        // There is no assertion: the test passes if a width of 0, in which no column fits, gets
        // through the layout without a fault.
        w.App.Step();
    }

    [Fact]
    public void A_text_whose_quote_is_never_closed_loses_nothing()
    {
        using var w = new World();
        Assert.Equal("Moss Hulk", w.Create("label Name text='Moss Hulk").Get<Label>().Text);
    }

    /// <summary>
    /// Fails for one particular text and gives each other label 50 x 20, so a single page can break
    /// while its neighbour is fine.
    /// </summary>
    sealed class PickyMetrics : IMetrics
    {
        public Vector2 Text(Label label, float width) => label.Text == "odd" ? throw new ArithmeticException() : new(50, 20);
        public float Width(Label label, string text) => 50;
        public Vector2 Cursor(Label label, int letter) => default;
        public Vector2 Picture(Image image) => default;
    }

    [Fact]
    public void A_page_that_cannot_be_laid_out_is_reported_once_and_the_others_appear()
    {
        var log = new List<LogLine>();
        var files = new TextSource { ["Sign.ui"] = "label at=top-left" };
        using var app = new App(new() { Sources = [files], Metrics = new PickyMetrics(), Log = log.Add });
        var (odd, other) = app.Do(() => (Assets.Get<Template>("Sign").Create<Label>(), Assets.Get<Template>("Sign").Create<Label>()));
        odd.Text = "odd";
        for (var i = 0; i < 3; i++)
        {
            // A new text each time makes the healthy label change in every step, while the odd one
            // stays broken through all three and may still be logged only once.
            other.Text = $"{i}";
            app.Step();
        }
        Assert.Equal(50, other.Rect.Width);
        Assert.Same(odd.Node, Assert.Single(log).Owner);
    }

    /// <summary>
    /// Everybody nearby sees what a player writes, so no text may stop the game, not even for seconds. The longest are as long as a message
    /// of the server can be.
    /// </summary>
    [Fact]
    public void Every_text_can_be_shown()
    {
        var (log, pages) = (new List<LogLine>(), new Pages(ContentFolder.Home));
        using var app = Content.NewApp(log.Add, pages);
        var label = app.Do(() => Assets.Get<Template>("GUI/Toast/NormalToast").Create().FindBelow<Label>()!);
        label.Rect.Width = 100;
        // Each smile takes two chars, so the slices used below cut through pairs: [1..^1] leaves
        // half a smile at both ends, and [..7] ends in the middle of the fourth.
        var smiles = string.Concat(Enumerable.Repeat("😀", 40));
        foreach (
            var text in (string[])
            [
                smiles, smiles[1..^1], "<color=#1234567>seven digits</color>", new('w', 60_000), "a" + new string('\u0301', 60_000),
                string.Concat(Enumerable.Repeat("👨‍👩‍👧‍👦", 5000)), "\u202E\0\r\v\t" + new string('\n', 60_000),
            ]
        )
            foreach (var lines in new[] { 1, 2, int.MaxValue })
            {
                (label.Text, label.Lines) = (text, lines);
                app.Step();
                ((IMetrics)pages).Rehearse(app);
            }
        (label.Whole, label.Text) = (smiles, smiles[..7]); // while it is being written
        app.Step();
        Assert.Empty(log);
    }

    [Fact]
    public void A_menu_may_have_its_own_parts_besides_the_shared_ones()
    {
        // Parts in the menu's own folder go before the shared ones of the same name. The letter is
        // a Mail part but still finds the shared frame, whose size=2 names the node Inside2; both
        // signs, the letter's and the list's, are Own. Bag has no parts, so it gets the shared
        // sign and the default size of 1.
        using var w = new World(
            ("GUI/parts/frame.ui", "with size=1\nbox Frame\n  box Inside$size content"),
            ("GUI/parts/sign.ui", "box Shared"),
            ("GUI/Mail/parts/letter.ui", "frame size=2\n  sign"),
            ("GUI/Mail/parts/sign.ui", "box Own"),
            ("GUI/Mail/List.ui", "box List\n  letter\n    sign"),
            ("GUI/Bag/List.ui", "box List\n  frame\n    sign"));
        w.App.Do(() =>
        {
            Assert.Equal(["Own", "Own"], Assets.Get<Template>("GUI/Mail/List").Create().Get("Frame/Inside2").Children.Select(n => n.Name));
            Assert.Equal("Shared", Assets.Get<Template>("GUI/Bag/List").Create().Get("Frame/Inside1").Children.Single().Name);
        });
    }

    [Fact]
    public void A_template_that_contains_itself_is_a_fault()
    {
        using var w = new World(("GUI/parts/knot.ui", "box Knot\n  knot")) { ErrorsExpected = true };
        Assert.Contains("in a circle", Assert.Throws<FormatException>(() => w.Create("knot")).Message);
    }

    [Fact]
    public void All_page_templates_can_be_created_and_laid_out()
    {
        var log = new List<LogLine>();
        using var app = Content.NewApp(log.Add, new Pages(ContentFolder.Home));
        var folder = Path.Combine(ContentFolder.Home, "GUI");
        // Turns file paths into asset locations, such as Toast/NormalToast for
        // Toast/NormalToast.ui, with forward slashes on each platform. Locations containing
        // "parts" are left out.
        var locations = Directory.GetFiles(folder, "*.ui", SearchOption.AllDirectories)
            .Select(f => Path.ChangeExtension(Path.GetRelativePath(folder, f), null).Replace('\\', '/'))
            .Where(l => !l.Contains("parts")).ToList();
        foreach (var location in locations) app.Do(() => Assets.Get<Template>("GUI/" + location).Create());
        app.Step();
        // Keeps the test from passing without having looked at anything, for instance when the
        // folder is nearly empty.
        Assert.True(locations.Count > 35);
        // Some views lack their scene here, so only faults with a line of a template count.
        Assert.DoesNotContain(log, l => l.Level == LogLevel.Error && l.Text.Contains(".ui:"));
    }
}

static class Vectors
{
    public static Vector2 XY(this Vector3 v) => new(v.X, v.Y);
}
