/*
 * Compares two ways of painting the same page: PaintKept, which reuses finished pictures of
 * panels, and Paint of the pages, which paints afresh. Tests build a page in a Studio, change its
 * nodes, and check pixels, the log, or the Painted and Drawn counts that PaintKept returns. The
 * helpers at the end share two bitmaps: Paint fills _kept, and Difference calls it, fills _fresh
 * and counts the pixels that differ. Kept pictures outlive a frame, so the number and order of
 * Paint calls matter in these tests.
 */
using Engine.Window;
using Shots;
using SkiaSharp;

namespace Tests.Pages;

/// <summary>
/// Panels that are kept as finished pictures look like freshly painted ones, and are painted again only when they change.
/// </summary>
public sealed class LayerTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test case, so no kept picture passes from one case to
    /// the next.
    /// </summary>
    readonly Studio _studio = new();
    readonly SKBitmap _kept = new(new SKImageInfo(1280, 720)), _fresh = new(new SKImageInfo(1280, 720));

    public void Dispose()
    {
        _studio.Dispose();
        _kept.Dispose();
        _fresh.Dispose();
    }

    [Theory]
    [InlineData("hud")]
    [InlineData("inventory")]
    [InlineData("modal")]
    public void Kept_panels_look_like_freshly_painted_ones(string name)
    {
        _studio.Build(_studio.Shots().Find(s => s.Name == name)!);
        Assert.True(Difference() < 40, $"{Difference()} pixels differ");
    }

    [Fact]
    public void Only_changed_panels_are_painted_again()
    {
        _studio.Build(_studio.Shots().Find(s => s.Name == "hud")!);
        Assert.InRange(Paint().Drawn, 5, 40);
        // Nothing has changed since the paint before, so every panel must come from its kept
        // picture.
        Assert.Equal(0, Paint().Painted);

        var quest = _studio.App.Do(() => Scenes.GetNode("Canvas/PanelQuest")).FindAll<Label>(hidden: false).Find(l => l.Text.Length > 5)!;
        quest.Text = "Changed";
        Assert.Equal(1, Paint().Painted);

        // A panel that fades, grows or turns is not painted again.
        var panel = _studio.App.Do(() => Scenes.GetNode("Canvas/PanelTargetGUI/ImageMonsterTargetGUI"));
        // The step from full alpha to .6 is painted without a check. Only what follows, from .6 to
        // .5 together with scale and turn, must paint nothing again.
        panel.Rect.Alpha = .6f;
        Paint();
        panel.Rect.Alpha = .5f;
        panel.Rect.Scale = .9f;
        panel.Rect.Turn = 10;
        Assert.Equal(0, Paint().Painted);
        (panel.Rect.Scale, panel.Rect.Turn) = (1, 0);
        // Scale and turn are back to normal here, so the comparison is made with a panel that is
        // only half transparent.
        Assert.True(Difference() < 40, $"{Difference()} pixels differ");
        panel.Rect.Alpha = 1;
    }

    [Fact]
    public void An_open_page_is_only_redrawn_where_it_changes()
    {
        _studio.Build(
            Studio.Of(
                "open",
                "box\n  box style=ground\n  column Window at=center style=window w=600 h=400\n    label Text \"Presents\"\n    box Inner h=60\n      gauge at=left w=200 h=16 value=.4 style=hp\n  box Empty size=40",
                new(1280, 720)
            )
        );
        Paint();
        // A second paint without a change must draw nothing at all, yet _kept was cleared before
        // it.
        Assert.Equal(0, Paint().Drawn);

        var (panel, text) = _studio.App.Do(() => (Scenes.GetNode("Window"), Scenes.GetNode("Window/Text")));
        // The changes build on each other, so their order counts: the text is hidden before it is
        // shown again, and the window is hidden last because the others need it visible.
        Action[] changes =
        [
            () => Scenes.GetNode("Window/Inner").Rect.Turn = 20, () => Scenes.GetNode("Empty").Rect.Alpha = .5f,
            () => text.Get<Label>().Text = "7", () => text.Active = false, () => text.Active = true,
            () => panel.Rect.Position += new Vector2(30, 0), () => panel.Rect.Alpha = .5f,
            () =>
            {
                // The larger window is painted once in between, so that the comparison afterwards
                // finds anything it left outside its normal bounds.
                panel.Rect.Scale = 1.2f;
                Paint();
                panel.Rect.Scale = 1;
            },
            () => panel.Active = false,
        ];
        foreach (var change in changes)
        {
            _studio.App.Do(change);
            // The message is built even if the check passes, so Difference runs twice and the page
            // is painted twice before Drawn is checked below.
            Assert.True(Difference() < 40, $"{Difference()} pixels differ after change {Array.IndexOf(changes, change)}");
            Assert.Equal(0, Paint().Drawn);
        }
    }

    /// <summary>A screen that was painted between many changes must equal one that is painted from scratch.</summary>
    [Theory]
    [InlineData("style=ground", 1)]
    [InlineData("", 2)]
    [InlineData("style=ground", 3)]
    public void Changes_leave_no_traces_of_the_old_picture(string ground, int seed)
    {
        // The closing quotes stand two columns left of the text, so each line keeps two spaces and
        // becomes a child of the outer box.
        const string Page = """
              column Window at=center style=window w=600 h=420
                label Title "Presents"
                box Inner h=60
                  label Far at=right "Far"
                  gauge Bar at=left w=200 h=16 value=.4 style=hp
                scroll List grow
                  label A style=toast h=80 "One"
                  label B h=80 "Two"
                  label C style=toast h=80 "Three"
                  label D h=80 "Four"
              box Empty size=40
              label Toast at=top y=20 style=toast "A toast"
              picture Figure at=bottom w=110 h=206 icon=figure-warden
            """;
        var root = _studio.Build(Studio.Of("page", $"box\n  box {ground}\n{Page}", new(1280, 720)));
        // A fixed seed gives the same row of random numbers in each run, so a failing case can be
        // repeated.
        var (random, screen, did) = (new Random(seed), _studio.App.Screen, new List<string>());
        // A node can be found both through a widget and by its path. Distinct keeps it from being
        // chosen more often than others.
        var all = root.FindAll<Widget>()
            .Select(widget => widget.Node)
            .Concat([root.Get("Window"), root.Get("Window/Inner"), root.Get("Empty")])
            .Distinct()
            .ToArray();
        for (var i = 0; i < 100; i++)
        {
            // Each round makes one to three changes and paints after each, so that traces can
            // build up before the comparison.
            for (var frames = random.Next(1, 4); frames > 0; frames--)
            {
                _studio.App.Do(Change);
                Paint();
            }
            // The pixels are copied out first, because the Paint after LeaveScreen overwrites
            // _kept.
            var before = _kept.Pixels;
            _studio.Pages.LeaveScreen();
            Paint();
            var differ = Differ(before, _kept.Pixels);
            // Moving parts are painted directly, all others from a picture, in which rotated edges are a little softer.
            Assert.True(differ < 200, $"{differ} pixels differ after {string.Join(", ", did)}");
            // The list names only the changes of the current round, though the effects of earlier
            // rounds remain on the page.
            did.Clear();
        }

        void Change()
        {
            var node = all[random.Next(all.Length)];
            var (rect, what) = (node.Rect, random.Next(10));
            did.Add($"{what} {node.Name}");
            // Upper bounds of Next are exclusive. Positions move by multiples of 4 up to 32 either
            // way, alpha is 0, 1/3, 2/3 or 1, scale runs from .5 to 1.25 in quarters, and turn is
            // 0, 20 or 40.
            switch (what)
            {
                case 0: node.Active = !node.Active; break;
                case 1: rect.Position += 4 * new Vector2(random.Next(-8, 9), random.Next(-8, 9)); break;
                case 2: rect.Alpha = random.Next(4) / 3f; break;
                case 3: rect.Scale = random.Next(2, 6) / 4f; break;
                case 4: rect.Turn = random.Next(3) * 20; break;
                case 5: rect.Width += random.Next(-20, 20); break;
                case 6: root.FindAll<ScrollView>()[0].Vertical = random.NextSingle(); break;
                // Zoom becomes 1 or 1.25.
                case 7: screen.Zoom = random.Next(4, 6) / 4f; break;
                // The screen becomes 1280, 1240 or 1200 wide while the bitmap stays 1280 wide, so
                // a strip at the side can fall out of use and must not keep old pixels.
                case 8: screen.Pixels = new(1280 - random.Next(3) * 40, 720); break;
                default: root.FindAll<Label>()[random.Next(4)].Text = $"{random.Next(100_000)}"; break;
            }
        }
    }

    [Theory]
    [InlineData(860)]
    [InlineData(861)]
    public void A_window_that_grows_while_opening_is_painted_once(int width)
    {
        // Centred on 1280 pixels, a width of 860 starts at 210 and one of 861 at 209.5, so edges
        // on whole and on half pixels are both covered.
        _studio.Build(
            Studio.Of(
                "window",
                $"box\n  column Window at=center style=window w={width} h=641\n    box grow clip=round\n      label \"Presents\"",
                new(1280, 720)
            )
        );
        var window = _studio.App.Do(() => Scenes.GetNode("Window")).Rect;
        window.Scale = .96f;
        // This paint may make the picture. All later sizes up to full scale must reuse it.
        Paint();
        foreach (var scale in new[] { .962f, .968f, .975f, .981f, .993f, 1 })
        {
            window.Scale = scale;
            Assert.Equal(0, Paint().Painted);
        }
    }

    [Fact]
    public void Parts_that_change_all_the_time_are_painted_between_pictures()
    {
        _studio.Build(_studio.Shots().Find(s => s.Name == "hud")!);
        var cool = _studio
            .App.Do(() => Scenes.GetNode("Canvas/PanelSkill"))
            .FindAll<Image>(hidden: false)
            .Find(i => i.Node.Name == "ImageCoolTime")!;
        // The first ten turns go unchecked, as the page has to notice first that this image keeps
        // changing.
        for (var i = 0; i < 10; i++) Turn(i);
        for (var i = 10; i < 20; i++)
        {
            // Turn has already painted the new value, so the count below is that of the frame
            // after it.
            Turn(i);
            Assert.Equal(0, Paint().Painted);
        }
        var moving = Paint().Drawn;
        Assert.True(Difference() < 40, $"{Difference()} pixels differ");

        // When it is still again, it becomes part of the picture.
        for (var i = 0; i < 50; i++) Paint();
        // After 50 paints without a change the image no longer needs a drawing of its own, so
        // fewer are left than just after it moved.
        Assert.True(Paint().Drawn < moving);

        void Turn(int i)
        {
            // Fill sinks evenly from .9 at the first turn to .52 at the twentieth, so each call is
            // a real change.
            cool.Fill = .9f - i * .02f;
            Paint();
        }
    }

    [Fact]
    public void Changes_made_while_a_bar_is_still_are_visible_when_it_moves_again()
    {
        _studio.Build(
            Studio.Of(
                "frame",
                "box\n  column Frame at=center style=window w=300 h=200\n    label Name \"Ayla\"\n    gauge Bar h=16 value=.4 style=hp\n    label Time \"12:00\"",
                new(1280, 720)
            )
        );
        var (bar, time) = _studio.App.Do(() => (Scenes.GetNode("Frame/Bar"), Scenes.GetNode("Frame/Time").Get<Label>()));
        foreach (var now in new[] { "12:01", "12:06" })
        {
            // The bar rests for 50 paints before the label beside it changes, and only then moves.
            // A picture from before the change would still show the old time.
            for (var i = 0; i < 50; i++) Paint();
            time.Text = now;
            Paint();
            for (var i = 0; i < 10; i++)
            {
                _studio.App.Do(() => bar.Rect.Width = 200 + i);
                Paint();
            }
            Assert.True(Difference() < 40, $"{Difference()} pixels differ at {now}");
        }
    }

    [Fact]
    public void Models_on_a_stage_are_always_up_to_date()
    {
        _studio.Build(Studio.Of("stage", "box style=ground\n  stage at=center size=200", new(1280, 720)));
        Paint();
        // Two colours are needed: a picture kept from the first round would show red in the
        // second.
        foreach (var color in new[] { SKColors.Red, SKColors.Lime })
        {
            using var model = SKSurface.Create(new SKImageInfo(10, 10));
            model.Canvas.Clear(color);
            using var image = model.Snapshot();
            using var canvas = new SKCanvas(_kept);
            // The last argument supplies the stage's picture in place of a drawn model. The stage
            // is centred, so its middle is at 640, 360.
            _studio.Pages.PaintKept(_studio.App, canvas, null, _ => image);
            Assert.Equal(color, _kept.GetPixel(640, 360));
        }
    }

    /// <summary>Small panels share one picture.</summary>
    [Fact]
    public void A_panel_that_cannot_be_painted_hides_no_other()
    {
        const string Broken = "picture Broken at=top size=100x40 icon=sign-globe color=nowhere fill=right value=.5";
        _studio.Build(Studio.Of("broken", $"box\n  {Broken}\n  label at=center text=Fine", new(1280, 720)));
        Paint();
        Assert.Contains(_kept.Pixels, pixel => pixel.Alpha > 0);
        // The unknown colour must be logged exactly once, while the label still leaves visible
        // pixels on the cleared canvas.
        Assert.Contains("nowhere", Assert.Single(_studio.Log).Text);
    }

    [Fact]
    public void What_is_too_large_to_be_kept_is_drawn_all_the_same()
    {
        _studio.Build(Studio.Of("wide", "box\n  box at=left w=1000000 h=40 style=toast\n    label at=left text=Wide", new(1280, 720)));
        Assert.True(Difference() < 40, $"{Difference()} pixels differ");
    }

    /// <summary>Another thread paints each size of a growing picture, but only the last one is shown in the end.</summary>
    [Fact]
    public void Pictures_that_nobody_waits_for_any_more_can_be_released()
    {
        _studio.Build(Studio.Of("grows", "box\n  picture Figure at=center w=110 h=206 icon=figure-warden", new(1280, 720)));
        Paint();
        var (pictures, figure) = (_studio.Pages.Pictures, _studio.App.Do(() => Scenes.GetNode("Figure").Get<Image>()));
        using var canvas = new SKCanvas(_fresh);
        // Asks for twenty sizes in a row, from 110 by 206 to 129 by 225, all for the same image,
        // without waiting for any.
        for (var i = 0; i < 20; i++) pictures.Draw(canvas, "figure-warden", SKRect.Create(110 + i, 206 + i), default, shown: figure);
        Assert.InRange(pictures.Unfinished, 1, 20);
        // Painting goes on during the wait, and the count must come down to zero.
        Patience.Until(() => pictures.Unfinished == 0, () => Paint());
    }

    /// <summary>Without it, a button that changes its meaning would say nothing for a moment.</summary>
    [Fact]
    public void Another_sign_is_there_at_once()
    {
        _studio.Build(Studio.Of("sign", "box\n  picture Sign at=center size=48 icon=sign-chat", new(1280, 720)));
        Paint();
        var sign = _studio.App.Do(() => Scenes.GetNode("Sign").Get<Image>());
        using var canvas = new SKCanvas(_fresh);
        canvas.Clear();
        // Nothing is waited for between this call and the check, and the canvas was cleared, so
        // visible pixels can only come from here.
        _studio.Pages.Pictures.Draw(canvas, "sign-hand", SKRect.Create(48, 48), default, shown: sign);
        Assert.Contains(_fresh.Pixels, pixel => pixel.Alpha > 0);
    }

    Layers Paint()
    {
        using var canvas = new SKCanvas(_kept);
        canvas.Clear();
        return _studio.Pages.PaintKept(_studio.App, canvas, null);
    }

    /// <summary>
    /// Paints the page both ways in its present state and returns how many pixels differ.
    /// </summary>
    int Difference()
    {
        Paint();
        using var canvas = new SKCanvas(_fresh);
        canvas.Clear();
        _studio.Pages.Paint(_studio.App, canvas);
        return Differ(_kept.Pixels, _fresh.Pixels);
    }

    /// <summary>
    /// A pixel counts if its red, green and blue differ by more than 24 in sum: 8 in each is still
    /// equal, 9, 8 and 8 is not. Alpha is ignored, and both arrays must be equally long.
    /// </summary>
    static int Differ(SKColor[] a, SKColor[] b)
    {
        var count = 0;
        for (var i = 0; i < a.Length; i++)
            if (Math.Abs(a[i].Red - b[i].Red) + Math.Abs(a[i].Green - b[i].Green) + Math.Abs(a[i].Blue - b[i].Blue) > 24) count++;
        return count;
    }
}
