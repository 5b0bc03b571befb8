/*
 * Checks how daylight, moods, place errors and film timelines behave in a running app that reads
 * its assets from texts in memory. Each test builds its own app through NewApp, enters it, creates
 * nodes and then reads the result from the components, from Air.Main and Sun.Main, or from the
 * collected log. Time passes only through app.Step, so the number of steps and their length decide
 * what a test sees.
 */
namespace Tests.Figures;

public class SceneTests
{
    const string Place = """
        place size=40
        light 6 sun=ffffff,1 from=0,10 fog=10,50,20,1 horizon=808080
        light 12 sun=ffffff,2 from=90,60 fog=20,100,20,1 horizon=ffffff
        """;

    /// <summary>
    /// Filled by the app's Log callback under a lock, because a List can't take additions from
    /// several threads at once.
    /// </summary>
    readonly List<string> _log = [];

    App NewApp(string place) => new(new()
    {
        Sources =
        [
            new TextSource
            {
                // Scene names this place without its ending, as "places/meadow".
                ["places/meadow.place"] = place,
                ["moods.txt"] = "mood Night gain=8080ff,0 lift=808080,1",
                ["Rise.film"] = "time 2\ncamera 0:0,3,-9 2:0,5,-9",
                ["effects.txt"] = "# none",
                ["Spark.film"] = "time .1\neffects 0:spark",
            },
        ],
        Log = line => { lock (_log) _log.Add(line.Text); },
    });

    static Node Scene(float hour = Air.Noon)
    {
        var root = new Node("Scene");
        new Node("Ground", root).Add<Landscape>().Location = "places/meadow";
        new Node("Air", root).Add<Air>().Hour = hour;
        new Node("Sun", root).Add<Sun>();
        return root;
    }

    [Fact]
    public void Sun_and_fog_follow_the_hour_until_they_are_set()
    {
        using var app = NewApp(Place);
        // Disposed in reverse order: the app is left before it is itself disposed.
        using var _ = app.Enter();
        Scene();
        var air = Air.Main!;
        air.Hour = 12;
        Assert.Equal((2, 100), (Sun.Main!.Intensity, air.FogEnd));
        // The noon sun stands 60 degrees high, and -sin 60° is -.866: its light points down.
        Assert.Equal(-.866f, Sun.Main.Node.Forward.Y, .01f);
        // Hours wrap around after a day: 30 - 24 = 6, which gives the values of "light 6".
        air.Hour = 30; // six in the morning
        Assert.Equal((1, 50), (Sun.Main.Intensity, air.FogEnd));
        (air.FogEnd, Sun.Main.Intensity) = (70, 3);
        Assert.Equal(3, Sun.Main.Intensity);
        // A new hour replaces the sun's 3 with 2, but the fog end that was set by hand stays at 70
        // instead of becoming 100.
        air.Hour = 12;
        Assert.Equal((2, 70), (Sun.Main.Intensity, air.FogEnd));
    }

    [Fact]
    public void A_sun_that_appears_while_another_place_is_shown_has_the_light_of_its_own()
    {
        using var app = NewApp(Place);
        using var _ = app.Enter();
        var (morning, noon) = (Scene(6), Scene(12));
        morning.Active = false;
        // With the morning inactive, Sun.Main is the noon scene's sun, with strength 2. After the
        // swap below it must be the other one, with 1.
        Assert.Equal(2, Sun.Main!.Intensity);
        (morning.Active, noon.Active) = (true, false);
        Assert.Equal(1, Sun.Main.Intensity);
    }

    [Fact]
    public void A_mood_fades_in_and_out()
    {
        using var app = NewApp(Place);
        using var _ = app.Enter();
        Scene();
        app.Step();
        Air.Main!.BlendTo("Night", .5f);
        // 15 steps of 1/60 are .25 seconds, half of the fade. The 20 further steps bring it to .58
        // seconds, past the end, where the amount must stay at exactly 1.
        for (var i = 0; i < 15; i++) app.Step(1 / 60f);
        Assert.InRange(Air.Main!.MoodAmount, .4f, .6f);
        for (var i = 0; i < 20; i++) app.Step(1 / 60f);
        Assert.Equal(1, Air.Main!.MoodAmount);
        Air.Main!.BlendTo("", 0);
        Assert.Equal(0, Air.Main!.MoodAmount);
    }

    [Fact]
    public void A_broken_place_gives_one_error_with_its_line()
    {
        using var app = NewApp(Place + "\nwaves hight=3");
        using var _ = app.Enter();
        var land = Scene().Get<Landscape>("Ground");
        Assert.Null(land.Place);
        // Asking again must not log the error again; Assert.Single below fails on a second entry.
        Assert.Null(land.Place);
        Assert.Contains("places/meadow.place:4  unknown setting \"hight\" in waves", Assert.Single(_log));
    }

    [Theory]
    [InlineData(Wrap.None, 1, false, 0)]
    [InlineData(Wrap.Hold, 0, true, 2)]
    [InlineData(Wrap.Loop, 0, true, .5f)]
    public void A_film_stops_is_held_or_begins_again_at_its_end(Wrap wrap, int stops, bool playing, float time)
    {
        using var app = NewApp(Place);
        using var _ = app.Enter();
        var (timeline, stopped) = (new Node("Film").Add<Timeline>(), 0);
        (timeline.Film, timeline.Wrap) = (Assets.Get<Film>("Rise"), wrap);
        timeline.Stopped.Add(() => stopped++);
        timeline.Play();
        // 2.5 seconds of a film of 2: without wrap it stops once and returns to 0, Hold stays at
        // 2, and Loop is at .5 of its second round. The tolerance of .11 allows for being one step
        // off.
        for (var i = 0; i < 25; i++) app.Step(.1f);
        Assert.Equal((stops, playing), (stopped, timeline.IsPlaying));
        Assert.Equal(time, timeline.Time, .11f);
    }

    [Fact]
    public void The_first_picture_after_a_cut_is_taken_where_the_film_begins()
    {
        using var app = NewApp(Place);
        using var _ = app.Enter();
        var camera = new Node("Camera").Add<Timeline>();
        camera.Film = Assets.Get<Film>("Rise");
        camera.Bind(0, camera.Node);
        camera.Play();
        // No step has run yet, so Play itself must have applied the camera's key at time 0.
        Assert.Equal(new Vector3(0, 3, -9), camera.Node.Position);
    }

    [Fact]
    public void A_film_that_is_started_again_before_it_has_ended_plays_its_first_event_again()
    {
        using var app = NewApp(Place);
        using var _ = app.Enter();
        var stage = new Node("Stage").Add<Timeline>();
        (stage.Film, stage.Wrap) = (Assets.Get<Film>("Spark"), Wrap.Hold);
        stage.Bind(0, stage.Node);
        stage.Play();
        for (var i = 0; i < 20; i++) app.Step();
        Assert.Null(stage.Node.Find("spark"));
        // Hold keeps the film from stopping, so this rewinds a film that still counts as playing.
        // The effect at 0 must then appear a second time.
        stage.Time = 0;
        stage.Play();
        app.Step();
        Assert.NotNull(stage.Node.Find("spark"));
    }
}
