/*
 * Runs an app without a window, paints it into a bitmap and judges single pixels, sizes and cursor
 * positions. Tests build nodes with Box, Label or a template, let Paint draw the current state and
 * read colours with At or Find. Where input or layout matters, they call Step first. The bitmap
 * and At count y from the top, while rects and the pointer count it from the bottom.
 */
using Engine.Window;
using SkiaSharp;

namespace Tests.Pages;

/// <summary>What code can show beyond templates: textures, meshes, outlines, gradients and fields that are being edited.</summary>
public sealed class DrawingTests : IDisposable
{
    static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    /// <summary>
    /// Serves the app as its text metrics and also does the painting, so measured and drawn text
    /// come from the same object.
    /// </summary>
    readonly Engine.Window.Pages _pages = new(ContentFolder.Home);
    /// <summary>
    /// Every text that the app logs ends up here, which lets tests demand none or exactly one.
    /// </summary>
    readonly List<string> _faults = [];
    readonly App _app;
    readonly SKBitmap _seen = new(new SKImageInfo(1280, 720));

    public DrawingTests() =>
        _app = new(
            new()
            {
                Metrics = _pages,
                Log = l => _faults.Add(l.Text),
                Sources =
                [
                    new FolderSource(ContentFolder.Home),
                    new TextSource
                    {
                        ["GUI/Text.ui"] = "label style=title",
                        ["GUI/Broken.ui"] = "label color=nowhere text=A",
                        ["GUI/Slot.ui"] = "button style=tile size=200x200",
                        ["GUI/Hit.ui"] = "label class=TextEffect style=hit",
                        ["GUI/Field.ui"] = "input style=field size=200x40\n  label Text at=fill pad=10x0",
                    },
                ],
            }
        );

    public void Dispose()
    {
        _app.Dispose();
        _pages.Dispose();
        _seen.Dispose();
    }

    /// <summary>North is up: the village's brook flows through the lower half of its map, and the square is in the middle.</summary>
    [Fact]
    public void A_location_can_be_the_map_of_a_place()
    {
        Box(0, 0, 600, 600).Add<Image>().Sprite = new("GUI/PopupMap/img_minimap_1");
        Paint();
        var (brook, square, wood) = (At(228, 399), At(312, 318), At(30, 60));
        // Channels are compared with each other, since a drawn map has no exact colour at a place.
        Assert.True(brook.Blue > brook.Red + 40, $"{brook}");
        Assert.True(square.Red > square.Blue + 30, $"{square}");
        Assert.True(wood.Green > wood.Red && wood.Green > wood.Blue, $"{wood}");
        Assert.Empty(_faults);
    }

    [Fact]
    public void A_texture_is_upright_and_shows_changes_after_an_upload()
    {
        var texture = new Texture(2, 2);
        // Row 0 of a texture is its bottom: blue goes there, and red has to appear at the top.
        texture[0, 0] = texture[1, 0] = new(0, 0, 255);
        texture[0, 1] = texture[1, 1] = new(255, 0, 0);
        Box(100, 100, 200, 200).Add<RawImage>().Texture = texture;
        Paint();
        Assert.Equal((SKColors.Red, SKColors.Blue), (At(200, 110), At(200, 290)));

        // Filling only changes the texels in memory. Upload is what hands them on to the picture.
        texture.Texels.Fill(new(0, 255, 0));
        texture.Upload();
        Paint();
        Assert.Equal(SKColors.Lime, At(200, 110));
    }

    /// <summary>Each opening of the map makes another texture.</summary>
    [Fact]
    public void Closed_pages_with_textures_leave_the_memory()
    {
        // ToArray runs all five rounds here. Without it the query would run only when the
        // assertion reads it, after the collection.
        var closed = Enumerable.Range(0, 5).Select(_ => ShowAndClose()).ToArray();
        Paint();
        GC.Collect();
        Assert.DoesNotContain(closed, page => page.IsAlive);
    }

    /// <summary>
    /// A method of its own, so that no local variable of the test still holds the page when the
    /// collector runs. Only a weak reference leaves it.
    /// </summary>
    WeakReference ShowAndClose()
    {
        var page = Box(100, 100, 200, 200);
        page.Add<RawImage>().Texture = new(2, 2);
        Paint();
        _app.Do(page.DestroyNow);
        _app.Step();
        return new(page);
    }

    [Fact]
    public void A_picture_can_stand_on_its_head()
    {
        // The box turns about its upper left corner at (300, 300), so the picture lands at x 252
        // to 300 and y 236 to 300. The first pixel is near its middle, the second in its lower
        // left corner.
        var arrow = Box(300, 300, 48, 64);
        (arrow.Rect.Turn, arrow.Add<Image>().Icon) = (180, "marker-pointer");
        Paint();
        Assert.Equal((255, 0), (At(276, 264).Alpha, At(254, 298).Alpha));
    }

    [Fact]
    public void A_mesh_is_drawn_in_its_colours()
    {
        Box(100, 100, 200, 200).Add<Triangle>();
        Paint();
        // The triangle fills the lower left half of the box, so the opposite corner has to stay
        // empty.
        Assert.Equal(SKColors.Lime, At(120, 280));
        Assert.Equal(default, At(280, 120));
    }

    [Fact]
    public void Colours_are_laid_over_letters()
    {
        var label = Label("HHHHHHHH", 100, 100);
        label.FontSize = 60;
        label.Node.Add<Sunset>();
        Paint();
        var area = label.Rect.Size;
        // The box is 100 high, so these are rows 140 and 160, just above and below the middle of
        // the letters.
        var (top, low) = (Find((int)(100 + area.Y * .4f)), Find((int)(100 + area.Y * .6f)));
        Assert.True(top.Red > low.Red && top.Blue < low.Blue, $"{top} above {low}");
    }

    [Fact]
    public void An_outline_surrounds_letters()
    {
        var label = Label("I", 100, 100);
        (label.FontSize, label.Color) = (80, new(1, 1, 0));
        var outline = label.Node.Add<Outline>();
        (outline.Color, outline.Width) = (Red, 6);
        Paint();
        var y = (int)(100 + label.Rect.Height / 2);
        // Half-transparent pixels at the rims are left out. What remains of the row must run from
        // red over yellow to red.
        var row = Enumerable.Range(80, 100).Select(x => At(x, y)).Where(c => c.Alpha == 255).ToList();
        Assert.Equal(SKColors.Red, row[0]);
        Assert.Contains(row, c => c.Green > 200);
        Assert.Equal(SKColors.Red, row[^1]);
    }

    [Fact]
    public void A_letter_that_jumps_in_fades_in_together_with_its_dark_edge()
    {
        var hit = _app.Do(() => Assets.Get<Template>("GUI/Hit").Create());
        Put(hit.Rect, 100, 100);
        hit.Get<Label>().Text = "8";
        hit.Get<TextEffect>().Play();
        _app.Step(.02f);
        Paint();
        // The strongest pixel of the whole picture is taken, so an edge that appears at full
        // strength before its letter would fail here.
        Assert.InRange(_seen.Pixels.Max(c => c.Alpha), 1, 90);
        _app.Step(1);
        Paint();
        Assert.Equal(255, _seen.Pixels.Max(c => c.Alpha));
    }

    [Fact]
    public void A_field_shows_its_cursor_and_selection()
    {
        var field = _app.Do(() => Assets.Get<Template>("GUI/Field").Create<TextField>());
        (field.Text, field.Rect.Position) = ("Lantern", new(0, 0));
        Paint();
        var before = Count();
        // The three counts are taken without focus, with a bare cursor and with four letters
        // selected. The field has to be selected first for the cursor to show.
        _app.Do(() => Ui.Selected = field.Node);
        field.Select(0, 0);
        Paint();
        var cursor = Count();
        field.Select(0, 4);
        Paint();
        Assert.True(Count() > cursor + 300 && cursor > before + 10, $"{before}, {cursor}, {Count()}");

        // No other part of the field is light brass.
        int Count() => _seen.Pixels.Count(c => c.Red > c.Blue + 25);
    }

    [Fact]
    public void A_press_in_front_of_a_word_puts_the_cursor_behind_the_blank()
    {
        var field = _app.Do(() => Assets.Get<Template>("GUI/Field").Create<TextField>());
        _app.Do(() => field.Text = "Lantern light");
        var label = field.Get<Label>("Text");
        _app.Step();
        // 10 is the label's padding and 20 half the field's height. The text's width less that of
        // "light" gives the place where the word begins, which is index 8.
        var word = _app.Do(() => label.Rect.ToScreen(label.Rect.Local.Min + new Vector2(10 + label.TextWidth - label.Measure("light"), 20)));
        _app.Input.Tap(word.X, word.Y);
        _app.Step();
        Assert.Equal((8, 8), field.Selection);
    }

    /// <summary>Until it is edited, the whole text is visible, in slightly smaller letters.</summary>
    [Fact]
    public void A_press_behind_a_text_that_barely_fits_puts_the_cursor_at_its_end()
    {
        var field = _app.Do(() => Assets.Get<Template>("GUI/Field").Create<TextField>());
        var label = field.Get<Label>("Text");
        _app.Step();
        const float room = 180;
        // The text is up to 8 percent wider than the room of 200 less 10 on both sides. Were the
        // press measured with letters of full size, it would land at about 93 percent of the text
        // instead of its end.
        _app.Do(() => field.Text = new('n', (int)(room * 1.08f / label.Measure("n"))));
        _app.Step();
        var end = _app.Do(() => label.Rect.ToScreen(label.Rect.Local.Min + new Vector2(10 + room, 20)));
        _app.Input.Tap(end.X, end.Y);
        _app.Step();
        Assert.Equal((field.Text.Length, field.Text.Length), field.Selection);
    }

    [Fact]
    public void The_cursor_in_a_word_that_moved_to_the_next_line_stands_there()
    {
        var field = _app.Do(() => Assets.Get<Template>("GUI/Field").Create<TextField>());
        var label = field.Get<Label>("Text");
        // Without a limit of lines the text wraps, and the height makes room for them.
        _app.Do(() => (label.Lines, field.Rect.Height) = (int.MaxValue, 100));
        _app.Do(() => field.Text = "The lantern is at the lighthouse  of Beacon Hill");
        _app.Step();
        var (word, inside) = (field.Text.IndexOf("lighthouse"), field.Text.IndexOf("thouse"));
        // "lighthouse" has 10 letters and two blanks follow, so word + 12 is where "of" begins.
        // inside lies behind "ligh".
        var (first, start, cursor, behind) = _app.Do(() =>
            (label.CursorAt(0), label.CursorAt(word), label.CursorAt(inside), label.CursorAt(word + 12))
        );
        Assert.Equal((0, true), (start.X, start.Y > first.Y));
        Assert.Equal((start.Y, _app.Do(() => label.Measure("ligh"))), (cursor.Y, cursor.X));
        // The width up to "of" is found as a difference, so that the two blanks are measured
        // inside a text and not at its end.
        Assert.Equal(_app.Do(() => label.Measure("lighthouse  of") - label.Measure("of")), behind.X, .01);
        // CursorAt counts y downwards from the top and the rect upwards, hence Max.Y less the
        // cursor's y.
        var pixel = _app.Do(() => label.Rect.ToScreen(new(label.Rect.Local.Min.X + 10 + cursor.X, label.Rect.Local.Max.Y - cursor.Y)));
        _app.Input.Tap(pixel.X, pixel.Y);
        _app.Step();
        Assert.Equal((inside, inside), field.Selection);
    }

    [Fact]
    public void A_text_with_more_lines_than_fit_stays_inside_its_field()
    {
        var field = _app.Do(() => Assets.Get<Template>("GUI/Field").Create<TextField>());
        field.Get<Label>("Text").Lines = int.MaxValue;
        Paint();
        var empty = Rows();
        _app.Do(() => field.Text = "one\ntwo\nthree\nfour\nfive");
        Paint();
        // Five lines may not touch more pixel rows than the empty field does, so whatever doesn't
        // fit has to be cut off.
        Assert.Equal(empty, Rows());

        int Rows() => Enumerable.Range(0, _seen.Height).Count(y => Enumerable.Range(0, _seen.Width).Any(x => At(x, y).Alpha > 0));
    }

    [Fact]
    public void Only_the_beginning_of_a_book_can_be_pasted()
    {
        var field = _app.Do(() => Assets.Get<Template>("GUI/Field").Create<TextField>());
        _app.Do(() => Ui.Selected = field.Node);
        _app.Input.Clipboard.Write(new('w', 1_000_000));
        // Control stays down while V is typed, which makes it a paste into the selected field.
        _app.Input.KeyDown(Key.Control);
        _app.Input.Letter(Key.V);
        _app.Step();
        Assert.InRange(field.Text.Length, 100, 10_000);
    }

    [Fact]
    public void The_part_for_dropdowns_opens_its_list()
    {
        var dropdown = _app.Do(() => Assets.Get<Template>("GUI/parts/dropdown").Create<Dropdown>());
        dropdown.Options = ["Low", "Medium", "High"];
        dropdown.Value = 1;
        _app.Step();
        _app.Input.Tap(dropdown.Node);
        _app.Step();
        Paint();
        // Only visible rows are taken, and their number must match the three options.
        var rows = _app.Do(() => Scenes.GetNode("Dropdown List")).FindAll<Toggle>(hidden: false);
        Assert.Equal(["Low", "Medium", "High"], rows.Select(r => r.Get<Label>("Item Label").Text));
        Assert.All(rows, r => Assert.True(r.Rect.Width > 100 && r.Rect.Height > 20));
        _app.Input.Tap(rows[2].Node);
        _app.Step();
        Assert.Equal((2, "High"), (dropdown.Value, dropdown.Get<Label>("Label").Text));
    }

    [Fact]
    public void A_slot_only_lights_up_under_the_pointer_if_a_press_does_something()
    {
        var slot = _app.Do(() => Assets.Get<Template>("GUI/Slot").Create<Button>());
        Put(slot.Rect, 100, 100);
        // The pointer's y of 520 is 200 from the top, the height of the slot's middle. At x 200 it
        // is over the slot and at x 600 beside it, while the colour is read at the same pixel both
        // times.
        SKColor Pointed(float x)
        {
            _app.Input.Move(x, 520);
            _app.Step();
            Paint();
            return At(200, 200);
        }
        var usual = Pointed(600);
        Assert.Equal(usual, Pointed(200));
        // Only now does a press do something, so the same move has to change the colour.
        slot.Clicked.Add(() => { });
        Assert.Equal(usual, Pointed(600));
        Assert.NotEqual(usual, Pointed(200));
    }

    [Fact]
    public void Of_two_name_plates_the_nearer_one_is_in_front()
    {
        // Both plates land on the centre of the screen and differ only in depth. The nearer green
        // one is made first, so painting in order of creation would wrongly leave red on top.
        _app.Screen.Project = point => new(640, 360, point.Z);
        var canvas = Box(0, 0, 1280, 720);
        canvas.Add<Canvas>().InWorld = true;
        foreach (var (color, distance) in new[] { (Green, 10f), (Red, 20f) })
        {
            var texture = new Texture(1, 1);
            texture[0, 0] = new((byte)(color.R * 255), (byte)(color.G * 255), 0);
            var plate = _app.Do(() => new Node("Plate", canvas));
            plate.Rect.Size = new(50, 50);
            plate.Add<RawImage>().Texture = texture;
            plate.Position = new(0, 0, distance);
        }
        _app.Step();
        Paint();
        Assert.Equal(SKColors.Lime, At(640, 360));
    }

    [Fact]
    public void A_broken_node_hides_nothing_else()
    {
        _app.Do(() => Assets.Get<Template>("GUI/Broken").Create());
        Box(100, 100, 200, 200).Add<Triangle>();
        // Two paintings and still a single entry in the log: the fault isn't repeated with each
        // frame.
        Paint();
        Paint();
        Assert.Equal(SKColors.Lime, At(120, 280));
        Assert.Single(_faults);
    }

    [Fact]
    public void Drawings_can_be_read()
    {
        var texture = _app.Do(() => new Sprite("GUI/Items/ico_up").Texture);
        Assert.Equal((24, 24), (texture.Width, texture.Height));
        Assert.Equal(0, texture[0, 0].A);
        Assert.Equal(255, texture[12, 12].A);
    }

    /// <summary>
    /// Makes an empty label serve as a bare node to which tests add what they want to see. x and y
    /// are the distances of its upper left corner from that of the screen.
    /// </summary>
    Node Box(float x, float y, float width, float height) => _app.Do(() =>
    {
        var page = Assets.Get<Template>("GUI/Text").Create();
        page.Get<Label>().Text = "";
        Put(page.Rect, x, y);
        page.Rect.Size = new(width, height);
        return page;
    });

    Label Label(string text, float x, float y)
    {
        var label = Box(x, y, 400, 100).Get<Label>();
        label.Text = text;
        return label;
    }

    [Fact]
    public void An_address_longer_than_a_line_continues_on_the_next()
    {
        IMetrics metrics = _pages;
        var label = Box(0, 0, 200, 200).Add<Label>();
        (label.Lines, label.Text) = (int.MaxValue, "A");
        var line = metrics.Text(label, 200).Y;
        // There is no blank in it, so it can only wrap in the middle of a word.
        label.Text = "https://publisher.test/" + new string('a', 200);
        var size = metrics.Text(label, 200);
        Assert.InRange(size.X, 150, 200);
        // The whole width divided by the widest line, rounded up, is the number of lines. With 900
        // and 190 that would be 5, so each line has to be filled before the next begins.
        Assert.Equal(MathF.Ceiling(metrics.Width(label, label.Text) / size.X), size.Y / line);
    }

    static void Put(Rect rect, float x, float y)
    {
        rect.Anchor(0, 1);
        // The anchor is the upper left corner and y grows upwards, so a distance from the top is
        // negative.
        rect.Position = new(x, -y);
    }

    /// <summary>
    /// Draws the present state without a step, after wiping what the last painting left.
    /// </summary>
    void Paint()
    {
        using var canvas = new SKCanvas(_seen);
        canvas.Clear();
        _pages.Paint(_app, canvas);
    }

    SKColor At(int x, int y) => _seen.GetPixel(x, y);

    /// <summary>
    /// The most opaque pixel of a row between x 100 and 499, which is inside a letter and not in a
    /// gap or on a rim.
    /// </summary>
    SKColor Find(int y) => Enumerable.Range(100, 400).Select(x => At(x, y)).MaxBy(c => c.Alpha);

    sealed class Triangle : Graphic
    {
        protected override void Fill(UiMesh mesh)
        {
            var (min, max) = Bounds;
            mesh.Vertices.AddRange([new(min, Green), new(new(min.X, max.Y), Green), new(new(max.X, min.Y), Green)]);
            mesh.AddTriangle(0, 1, 2);
        }
    }

    sealed class Sunset : MeshModifier
    {
        protected override void Modify(UiMesh mesh)
        {
            // Colours each corner of the letters by its place in the texture: red above the
            // middle, blue below, and the painter blends between them.
            for (var i = 0; i < mesh.Vertices.Count; i++)
                mesh.Vertices[i] = mesh.Vertices[i] with { Color = mesh.Vertices[i].Texture.Y > .5f ? Red : Blue };
        }
    }
}
