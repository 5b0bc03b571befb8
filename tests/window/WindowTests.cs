/*
 * Opens real windows and checks what they show and how they pass on time, keys, wheel and drags.
 * Each test makes the page painter first, gives it to the app as Metrics and to the window as
 * well, then advances with Frame or Run; the using declarations close the window before the
 * painter. Input is either put straight into app.Input or sent through InputOfX, and then one
 * frame hears of it and later frames let the app act on it. The tests that send input through
 * InputOfX return at once on systems other than Linux.
 */
using Engine.Window;
using PagePainter = Engine.Window.Pages;

namespace Tests.OnScreen;

/// <summary>Needs a screen. If there is none, ./test provides one.</summary>
sealed class OnScreenFactAttribute : FactAttribute
{
    public OnScreenFactAttribute()
    {
        // The pattern covers both null and an empty DISPLAY, and only on Linux. Elsewhere Skip
        // stays null, and the test runs.
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or "") Skip = "no screen: run ./test";
    }
}

sealed class OnScreenTheoryAttribute : TheoryAttribute
{
    /// <summary>
    /// Takes the answer from a new OnScreenFactAttribute, so facts and theories share one
    /// condition.
    /// </summary>
    public OnScreenTheoryAttribute() => Skip = new OnScreenFactAttribute().Skip;
}

// There is only one window per process, so everything that opens one is in this class.
public partial class WindowTests
{
    [OnScreenFact]
    public void TheWindowShowsPagesAndEndsWithItsApp()
    {
        var log = new List<LogLine>();
        using var pages = new PagePainter(ContentFolder.Home);
        var files = new TextSource { ["Page.ui"] = "box Page\n  box Card at=top-left x=100 y=50 w=200 h=80 style=window" };
        // The callback locks the list because List is not made for calls from several threads.
        var app = new App(new() { Sources = [files], Metrics = pages, Log = line => { lock (log) log.Add(line); } });
        using (var window = new GameWindow(app, pages, new() { Width = 800, Height = 450, FixedStep = 1 / 60f, Sound = false }))
        {
            app.Do(() => Assets.Get<Template>("Page").Create());
            var worlds = new List<(int, int)>();
            // The second picture asks the app to end, which lets Run return. The list must
            // therefore hold exactly two entries, each with the size from the options.
            window.World = (width, height) => { worlds.Add((width, height)); if (worlds.Count == 2) app.AskToEnd(); };
            window.Run();

            Assert.Equal([(800, 450), (800, 450)], worlds);
            // The scale .625 is 800 / 1280 and also 450 / 720. The middle of the card, (200, 90)
            // on the page, is thus at pixel (125, 56), and its upper left corner at about (62,
            // 31), so pixel (30, 20) is still background.
            Assert.Equal(.625f, app.Screen.Scale);
            using var picture = window.Picture();
            Assert.NotEqual(picture.GetPixel(125, 56), picture.GetPixel(500, 300)); // the card, and the background beside it
            Assert.Equal(picture.GetPixel(30, 20), picture.GetPixel(500, 300));
        }
        // Read after the window is disposed: closing it must neither undo the request to end nor
        // have logged anything.
        Assert.True(app.IsQuitting);
        Assert.Empty(log);
    }

    [OnScreenFact]
    public void TheGameKeepsUpWithTheClockHoweverSlowThePicturesAre()
    {
        using var pages = new PagePainter(ContentFolder.Home);
        var app = new App(new() { Sources = [new TextSource()], Metrics = pages });
        using var window = new GameWindow(app, pages, new() { Sound = false });
        // Every picture takes at least .3 s, far longer than a usual step, and no FixedStep is
        // given here.
        window.World = (_, _) => Thread.Sleep(300);
        // One frame passes before the clocks are read, so that the start does not count.
        window.Frame();
        (double, double) Clocks() => app.Do(() => (Time.ExactNow, Time.ExactReal));
        var (now, real) = Clocks();
        for (var i = 0; i < 5; i++) window.Frame();
        var (later, laterReal) = Clocks();
        // Five frames take at least 1.5 s, of which the game may miss 15 percent, about .23 s.
        // That is less than one picture, so a game that drops time in each frame fails.
        Assert.InRange((later - now) / (laterReal - real), .85, 1.01);
    }

    /// <summary>Also in a long frame, for which the app takes several steps.</summary>
    [OnScreenTheory]
    [InlineData(1 / 60f), InlineData(.3f)]
    public void EnterWithAltIsMeantForTheWindow(float frame)
    {
        using var pages = new PagePainter(ContentFolder.Home);
        var app = new App(
            new() { Sources = [new TextSource { ["Page.ui"] = "button Golden size=200x80 press=Space also=Enter" }], Metrics = pages }
        );
        using var window = new GameWindow(app, pages, new() { FixedStep = frame, Sound = false });
        // The window may already fill the screen at the start, so the test compares with this
        // value instead of assuming false.
        var (presses, wide) = (0, window.FullScreen);
        app.Do(() => Assets.Get<Template>("Page").Create().Get<Button>().Clicked.Add(() => presses++));
        // The numbers are totals over all cases: Enter presses the button once, Space a second
        // time, and Enter with Alt adds nothing.
        foreach (var (keys, pressed) in ((Key[], int)[])[([Key.Enter], 1), ([Key.Space], 2), ([Key.Alt, Key.Enter], 2)])
        {
            foreach (var key in keys) app.Input.KeyDown(key);
            // Alt stays down while Enter goes up. It occurs only in the last case, so no other
            // case sees it held.
            foreach (var key in keys.Where(key => key != Key.Alt)) app.Input.KeyUp(key);
            window.Frame();
            // The comparison binds before the ^, so only the case with two keys expects the full
            // screen state to flip.
            Assert.Equal((pressed, wide ^ keys.Length > 1), (presses, window.FullScreen));
        }
    }

    /// <summary>The system repeats a key that is held for long, even if the window only hears of all that afterwards.</summary>
    [OnScreenFact]
    public void AKeyThatIsReleasedWithinALongFrameIsUp()
    {
        // InputOfX gets the same title as the window, and the name of the test keeps it apart from
        // the titles in the other tests.
        const string Title = nameof(AKeyThatIsReleasedWithinALongFrameIsUp);
        if (!OperatingSystem.IsLinux()) return;
        using var pages = new PagePainter(ContentFolder.Home);
        var app = new App(new() { Sources = [new TextSource()], Metrics = pages });
        using var window = new GameWindow(app, pages, new() { Title = Title, FixedStep = 1 / 60f, Sound = false });
        window.Frame();
        // The second press without a release between is what the system sends for a held key. The
        // release comes last, so the key must count as hit but no longer as held.
        InputOfX.SendKeys(Title, ('s', InputOfX.Press), ('s', InputOfX.Press), ('s', InputOfX.Release));
        window.Frame(); // hears of it
        window.Frame();
        Assert.Equal((true, false), app.Do(() => (Input.WasHit(Key.S), Input.IsHeld(Key.S))));
    }

    /// <summary>Enter sends a line of the chat and closes it, or is meant for the window because of Alt.</summary>
    [OnScreenTheory]
    [InlineData(false), InlineData(true)]
    public void EnterDoesNotChangeWhatTheOtherKeysOfALongFrameMean(bool withAlt)
    {
        const string Title = nameof(EnterDoesNotChangeWhatTheOtherKeysOfALongFrameMean);
        // The button Bag reacts to B and to Enter, the same keys that the chat receives as text
        // and as its end. Any key that reaches both shows up as "bag" in the list.
        const string Page = """
            box Page at=fill
              input Chat size=200x40 ready
                label Text at=fill
              button Bag at=top size=200x40 press=B also=Enter
            """;
        if (!OperatingSystem.IsLinux()) return;
        using var pages = new PagePainter(ContentFolder.Home);
        var app = new App(new() { Sources = [new TextSource { ["Page.ui"] = Page }], Metrics = pages });
        // With steps of .3 s, the whole series of keys can fall into one frame, where their order
        // is easily lost.
        using var window = new GameWindow(app, pages, new() { Title = Title, FixedStep = .3f, Sound = false });
        var (heard, wide) = (new List<string>(), window.FullScreen);
        app.Do(() =>
        {
            var page = Assets.Get<Template>("Page").Create();
            var chat = page.Get<TextField>("Chat");
            // With Alt there is no open chat, so Enter could only press Bag or change the window.
            chat.Node.Active = !withAlt;
            chat.Submitted.Add(text =>
            {
                heard.Add(text);
                // Closing the chat inside its own handler leaves Bag as the next taker of Enter.
                // The same key press must not go on to it.
                chat.Node.Active = false;
            });
            page.Get<Button>("Bag").Clicked.Add(() => heard.Add("bag"));
        });
        for (var i = 0; i < 3; i++) window.Frame();
        const int Down = InputOfX.Press, Up = InputOfX.Release;
        InputOfX.SendKeys(
            Title,
            withAlt
                ? [(InputOfX.Alt, Down), (InputOfX.Enter, Down), (InputOfX.Enter, Up), (InputOfX.Alt, Up)]
                : [('a', Down), ('a', Up), ('b', Down), ('b', Up), (InputOfX.Enter, Down), (InputOfX.Enter, Up)]
        );
        for (var i = 0; i < 5; i++) window.Frame();
        // Without Alt, "ab" alone proves three things: both letters arrived before Enter, B did
        // not press Bag, and neither did Enter. With Alt nothing may be heard, and only the full
        // screen state changes.
        Assert.Equal((withAlt ? "" : "ab", withAlt), (string.Join(" ", heard), window.FullScreen != wide));
    }

    [OnScreenFact]
    public void EveryNotchOfAFastWheelCounts()
    {
        const string Title = nameof(EveryNotchOfAFastWheelCounts);
        if (!OperatingSystem.IsLinux()) return;
        using var pages = new PagePainter(ContentFolder.Home);
        var app = new App(new() { Sources = [new TextSource()], Metrics = pages });
        using var window = new GameWindow(app, pages, new() { Title = Title, FixedStep = 1 / 60f, Sound = false });
        window.Frame();
        // X reports the wheel as clicks of button 4 for up and 5 for down. Four ups and one down
        // make 4 - 1 = 3, and two downs make -2. Button 1 is no wheel, so 0 there also shows that
        // the -2 before it is gone.
        foreach (var (buttons, notches) in ((int[], int)[])[([4, 4, 4, 4, 5], 3), ([5, 5], -2), ([1], 0)])
        {
            InputOfX.Click(Title, buttons);
            window.Frame(); // hears of it
            window.Frame();
            Assert.Equal(notches, app.Do(() => Input.Wheel));
        }
    }

    /// <summary>
    /// X counts the buttons from 1, with the right one as 3.
    /// </summary>
    [OnScreenTheory]
    [InlineData(1, PointerButton.Left), InlineData(3, PointerButton.Right)]
    public void AQuickDragWithinALongFrameIsNotLost(uint sent, PointerButton button)
    {
        if (!OperatingSystem.IsLinux()) return;
        using var pages = new PagePainter(ContentFolder.Home);
        var app = new App(new() { Sources = [new TextSource()], Metrics = pages });
        using var window = new GameWindow(app, pages, new() { Width = 640, Height = 400, FixedStep = 1 / 60f, Sound = false });
        for (var i = 0; i < 3; i++) window.Frame();
        // The drag is given in places on the screen, so the corner of the window is added to each
        // end.
        var corner = Raylib_cs.Raylib.GetWindowPosition();
        // Drag tells whether it could be done; if not, there is nothing to check.
        if (!InputOfX.Drag(sent, corner + new Vector2(100, 100), corner + new Vector2(300, 150))) return;
        window.Frame(); // hears of it
        // Press and release arrive together but are spread over two frames: the button is held in
        // the first and up in the second. The place of the press and the last position are the
        // same in both.
        foreach (var isHeld in (bool[])[true, false])
        {
            window.Frame();
            // Input counts y from the bottom of the window, which is 400 high: 100 from the top
            // becomes 300, and 150 becomes 250.
            Assert.Equal(
                (isHeld, new Vector2(100, 300), new Vector2(300, 250)),
                app.Do(() => (Input.IsHeld(button), Input.PressedAt(button), Input.Position))
            );
        }
    }
}
