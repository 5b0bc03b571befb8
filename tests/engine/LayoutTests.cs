using Engine.Window;
using Samples;

namespace Engine.Tests;

public class LayoutTests
{
    // In a box of 400 x 300. Expected is left, top, width and height in the box, y downwards.
    public static TheoryData<string, Action<Rect>, Area> Anchors => new()
    {
        { "the template's words", _ => { }, Area.At(10, 20, 100, 50) },
        { "moved from there, y upwards", r => r.Position += new Vector2(5, 7), Area.At(15, 13, 100, 50) },
        { "another size keeps the corner", r => r.Size = new(40, 30), Area.At(10, 20, 40, 30) },
        { "lower left", r => { r.Anchor(0, 0); r.Position = new(30, 40); }, Area.At(30, 210, 100, 50) },
        { "centred on a point", r => { r.Anchor(0, 0); r.Pivot = new(.5f); r.Position = new(200, 150); }, Area.At(150, 125, 100, 50) },
        { "stretched with margins", r => r.Stretch(left: 176, top: 10), Area.At(176, 10, 224, 290) },
        { "full width, from the top", r => { r.AnchorMin = new(0, 1); r.AnchorMax = Vector2.One; r.Pivot = new(.5f, 1); r.Position = default; r.Size = new(400, 100); }, Area.At(0, 0, 400, 100) },
        { "a map under a fixed middle", r => { r.Anchor(.5f, .5f); r.Position = default; r.Size = new(1000); r.Pivot = new(.25f, .75f); }, Area.At(-50, -100, 1000, 1000) },
        { "scaled about its middle", r => r.Scale = .5f, Area.At(-15, 7.5f, 100, 50) },
    };

    [Theory, MemberData(nameof(Anchors))]
    public void Code_may_place_by_anchors(string what, Action<Rect> act, Area expected)
    {
        using var w = new World();
        var page = w.Create("box Page size=400x300 at=top-left\n  box It at=top-left x=10 y=20 size=100x50");
        w.App.Do(() => act(page.Get("It").Rect));
        w.App.Step();
        Span<Vector2> corners = stackalloc Vector2[4];
        page.Get("It").Rect.Corners(corners);
        Assert.True(expected == Area.At(corners[1].X, 720 - corners[1].Y, corners[2].X - corners[1].X, corners[1].Y - corners[0].Y), $"{what}: {corners[1]} {corners[3]}");
    }

    [Fact]
    public void Hidden_rows_take_no_place_and_sizes_can_be_read_at_once()
    {
        using var w = new World();
        var list = w.Create("box Page\n  column List at=top-left w=200 gap=5\n    box Row$i times=4 h=20").Get("List");
        w.App.Do(() =>
        {
            Assert.Equal(95, list.Rect.Height);
            list.Get("Row1").Active = false;
            Assert.Equal(70, list.Rect.Height);
            list.Get("Row2").ToBack();
            Assert.Equal(list.Rect.FromScreen(list.Get("Row2").Position.XY()).Y, list.Rect.FromScreen(list.Get("Row0").Position.XY()).Y + 25);
        });
    }

    [Theory]
    [InlineData(1280, 720, 1, 1280)]
    [InlineData(1920, 1080, 1, 1280)]
    [InlineData(1920, 1080, 2, 1280)]
    [InlineData(1920, 1080, .75, 1706.6666)]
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
    public void Text_widths_are_those_of_the_drawing_side_and_known_at_once()
    {
        using var app = Content.NewApp(metrics: new Pages(ContentFolder.Home));
        app.Do(() =>
        {
            var label = Assets.Get<Template>("GUI/Toast/NormalToast").Create().FindBelow<Label>()!;
            label.Text = "Moss";
            var (one, two) = (label.TextWidth, label.Measure("Moss Hulk"));
            Assert.InRange(one, 25, 60);
            Assert.InRange(two, one * 1.5f, one * 3);
            Assert.Equal(two, label.Measure("<color=FE9400>Moss Hulk</color>"), .01);
        });
    }

    [Fact]
    public void All_templates_of_the_look_can_be_made_and_arranged()
    {
        var log = new List<LogLine>();
        using var app = Content.NewApp(log.Add, new Pages(ContentFolder.Home));
        var folder = Path.Combine(ContentFolder.Home, "GUI");
        var locations = Directory.GetFiles(folder, "*.ui", SearchOption.AllDirectories)
            .Select(f => Path.ChangeExtension(Path.GetRelativePath(folder, f), null)).Where(l => !l.StartsWith("parts")).ToList();
        foreach (var location in locations) app.Do(() => Assets.Get<Template>("GUI/" + location).Create());
        app.Step();
        Assert.True(locations.Count > 35);
        Assert.DoesNotContain(log, l => l.Level == LogLevel.Error);
    }
}

static class Vectors
{
    public static Vector2 XY(this Vector3 v) => new(v.X, v.Y);
}
