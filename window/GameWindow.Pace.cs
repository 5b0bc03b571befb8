using System.Diagnostics;
using Raylib_cs;

namespace Engine.Window;

// How many frames the window draws per second.
public sealed partial class GameWindow
{
    const int Rate = 60, RateInBackground = 10;

    /// <summary>Seconds until the next look at the screen, which takes longer than a frame should.</summary>
    const float LookInterval = 5;

    int _rate = Rate, _mostUseful = Rate;
    long _looked;

    // The player may want another frame rate, and a sleeping game needs hardly any frames.
    void KeepPace()
    {
        if (Stopwatch.GetElapsedTime(_looked).TotalSeconds > LookInterval) (_mostUseful, _looked) = (MostUseful(), Stopwatch.GetTimestamp());
        var rate = Math.Min(_app.Do(static () => Quality.FrameRate), _app.HasFocus ? _mostUseful : Rate);
        if (rate != _rate) Raylib.SetTargetFPS(_rate = rate);
    }

    // Some drivers don't wait for the screen and would draw frames that nobody sees, so there is a limit. It is a little higher than what the
    // screen shows, because the others should wait for nothing else.
    static int MostUseful() => (Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) is > 0 and var shown ? shown : Rate) * 11 / 10;

    // In the background, the app steps more slowly, but a click into the window is still registered completely and wakes it.
    void Rest()
    {
        for (var i = RateInBackground; i < Rate && !Raylib.IsWindowFocused() && !Raylib.WindowShouldClose(); i += RateInBackground)
        {
            Raylib.WaitTime(1.0 / Rate);
            _devices.Collect();
            Raylib.PollInputEvents();
            _devices.Read();
        }
    }
}
