using System.Diagnostics;
using System.Numerics;
using Raylib_cs;
using SkiaSharp;

namespace Engine.Window;

public sealed record WindowOptions
{
    public string Title { get; init; } = "Morvane";

    /// <summary>A drawing of pictures/.</summary>
    public string Icon { get; init; } = "tile:night+emblem-lantern";
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;

    public bool Sound { get; init; } = true;

    /// <summary>Replaces the usual interface to the graphics driver, so that measurements can count its calls.</summary>
    public Func<GRGlInterface?>? Gl { get; init; }

    /// <summary>
    /// Every frame counts as this many seconds, and the next one follows without a wait, for pictures and measurements. 0 is real time.
    /// </summary>
    public float FixedStep { get; init; }

    /// <summary>The clock for <see cref="GameWindow.StepMs"/>, in milliseconds; real time by default.</summary>
    public Func<double> Clock { get; init; } = () => Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;
}

/// <summary>
/// The window of one app. It passes on the player's input, steps the app at the player's frame rate and, in each step's phase Draw, has the
/// world painted first and then the pages on top, all on one graphics context. The underlying library only supports one window per process.
/// </summary>
public sealed partial class GameWindow : IDisposable
{
    const int LongFrame = 33;

    /// <summary>Seconds. A longer gap is no slow picture: the machine has slept, or something was loaded.</summary>
    const float LongestPicture = 1;

    readonly App _app;
    readonly Pages _pages;
    readonly WindowOptions _options;
    readonly Devices _devices;
    readonly MoveWatch? _moves;
    readonly GRContext _gpu;
    double _last = Uptime.Seconds;
    long _told;
    bool _closed, _changesScreen;

    /// <summary>The time of the last step, including its picture but not the wait for the screen.</summary>
    public double StepMs { get; private set; }

    /// <summary>The overlay that F3 shows.</summary>
    public Overlay Overlay { get; } = new();

    /// <summary>Paints the 3D world into the window before the pages; it gets the size in pixels.</summary>
    public Action<int, int>? World { get; set; }

    public GameWindow(App app, Pages pages, WindowOptions? options = null)
    {
        (_app, _pages, _options) = (app, pages, options ?? new());
        Blocks.ReturnWhenFreed();
        ListenToLibrary(app);
        // Without "always run" a minimised window waits for events, and the session with the server would end.
        Raylib.SetConfigFlags(
            ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (_options.FixedStep > 0 ? 0 : ConfigFlags.VSyncHint)
        );
        if (!Screens.Any()) throw new NoWindowException(); // without one, the library would crash
        Raylib.InitWindow(_options.Width, _options.Height, _options.Title);
        if (!Raylib.IsWindowReady()) throw new NoWindowException();
        _devices = new(app);
        if (_options.FixedStep == 0)
        {
            Screens.EnlargeWindow();
            Raylib.SetTargetFPS(Rate);
        }
        Raylib.SetWindowMinSize(640, 360);
        Raylib.SetExitKey(KeyboardKey.Null); // Escape belongs to the game
        _gpu = GRContext.CreateGl(_options.Gl?.Invoke() ?? GRGlInterface.Create())
            ?? throw new InvalidOperationException("the graphics driver cannot draw pages");
        FitScreen();
        app.Screen.Dpi = 96 * Math.Max(1, Raylib.GetWindowScaleDPI().X);
        (app.Input.Clipboard, app.Input.OpenPage) = (new SystemClipboard(), OpenPage);
        app.Every(Phase.Start, HearKeys);
        app.Every(Phase.Draw, Draw);
        if (_options.Sound) app.Do(() => Audio.Output = SoundDevice.Open());
        if (OperatingSystem.IsWindows() && _options.FixedStep == 0) _moves = new(FrameWhileMoved);
    }

    /// <summary>Number and bytes of the textures that the pages keep on the graphics card, for measurements.</summary>
    public (int Count, long Bytes) Textures
    {
        get
        {
            _gpu.GetResourceCacheUsage(out var count, out var bytes);
            return (count, bytes);
        }
    }

    /// <summary>Runs the app until the player closes the window or the app asks to end.</summary>
    public void Run()
    {
        using var light = new ScreenLight();
        while (!Raylib.WindowShouldClose() && !_app.WantsToEnd)
        {
            Frame();
            light.Keep();
        }
    }

    /// <summary>Steps the app once and draws its picture. Waits until it is time for the next one.</summary>
    public void Frame()
    {
        FitScreen();
        _app.HasFocus = Raylib.IsWindowFocused();
        Raylib.BeginDrawing();
        var start = _options.Clock();
        Step(Elapsed());
        StepMs = _options.Clock() - start;
        _devices.Collect();
        Raylib.EndDrawing();
        _devices.Read();
        if (_changesScreen) FullScreen = !FullScreen;
        _changesScreen = false;
        if (_options.FixedStep > 0) return;
        KeepPace();
        TellOfSlowFrame();
        Rest();
    }

    // The messages are left to Windows, which waits for the end of the move there.
    void FrameWhileMoved()
    {
        FitScreen();
        _devices.ReadReleases(); // or a hero who was running would go on
        Raylib.BeginDrawing();
        Step(Elapsed());
        Raylib.SwapScreenBuffer();
    }

    // Listens in each step, because only one of those in a frame gets the keys.
    void HearKeys()
    {
        if (Input.WasHit(Key.F3)) Overlay.IsShown = !Overlay.IsShown;
        // With Alt, Enter is meant for the window, so it must not press a button.
        _changesScreen |= Input.WasHit(Key.F11) || Input.IsHeld(Key.Alt) && Input.Take(Key.Enter);
    }

    // On a slow machine, the game also takes steps between two pictures. Otherwise the hero would be slower than his enemies, whom the
    // server moves. These steps cost at most as much time as the picture.
    void Step(float seconds)
    {
        var start = Stopwatch.GetTimestamp();
        for (
            var due = Math.Min(seconds, LongestPicture);
            due > App.LongestStep * 1.1f && Stopwatch.GetElapsedTime(start).TotalSeconds < seconds / 2;
            due -= App.LongestStep
        )
        {
            _app.Step(App.LongestStep, draws: false);
            seconds -= App.LongestStep;
        }
        _app.Step(seconds);
    }

    // One message in a while is enough: without a graphics card, every frame is slow.
    void TellOfSlowFrame()
    {
        if (StepMs < LongFrame || Stopwatch.GetElapsedTime(_told).TotalSeconds < 10) return;
        _told = Stopwatch.GetTimestamp();
        _app.Write(LogLevel.Info, $"a frame of {StepMs:0} ms: {_app.Times.Cause()}", this);
    }

    public bool FullScreen
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set { if (value != FullScreen) Raylib.ToggleBorderlessWindowed(); }
    }

    // The game's clock and its countdowns also go on while the computer sleeps.
    float Elapsed()
    {
        var now = Uptime.Seconds;
        var seconds = (float)(now - _last);
        _last = now;
        return _options.FixedStep > 0 ? _options.FixedStep : seconds;
    }

    // A minimised window has no size; the pages keep theirs.
    void FitScreen()
    {
        var size = new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (size is { X: >= 1, Y: >= 1 } && size != _app.Screen.Pixels) _app.Screen.Pixels = size;
    }

    // Addresses come from servers, and anything but a web page could start a program.
    void OpenPage(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("http" or "https"))
            throw new ArgumentException($"\"{address}\" is not a web address");
        using var _ = Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
    }

    /// <summary>Closes the window and ends the app in it.</summary>
    public void Dispose()
    {
        if (_closed) return;
        _closed = true;
        _app.Dispose();
        _moves?.Dispose();
        _devices.Dispose();
        _pages.LeaveScreen();
        Overlay.Dispose();
        _surface?.Dispose();
        _gpu.Dispose();
        Raylib.CloseWindow();
        StopListening();
    }
}
