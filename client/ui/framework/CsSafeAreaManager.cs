using System.Globalization;

namespace Mrvn;

/// <summary>Knows which part of the screen is free of notches, rounded corners and system bars, and reports changes.</summary>
public static class CsSafeAreaManager
{
    // A rotated screen reports its new size before its new insets.
    const int c_nFramesToSettle = 2;

    sealed class State
    {
        public CsSafeAreaInsets Insets;
        public string Source = CsSafeAreaResolver.SRC_NONE;
        public (int Width, int Height) LastScreen = (-1, -1);
        public int PendingFrames;
        public bool Dirty = true, Booted, Resolved;
        public CsSafeAreaDriver? Driver;
        public Delegate? Changed;
    }

    static State Here => App.Single<State>();

    public static CsSafeAreaInsets Insets => Here.Insets;

    /// <summary>Where the insets came from: one of the resolver's SRC constants.</summary>
    public static string Source => Here.Source;

    public static event Delegate? EventChanged
    {
        add => Here.Changed += value;
        remove => Here.Changed -= value;
    }

    // A minimised window may have no size.
    static Vector2 Pixels => Vector2.Max(Vector2.One, App.Current.Screen.Pixels);

    /// <summary>Lower left corner of the safe area as fractions of the screen.</summary>
    public static Vector2 AnchorMin => Vector2.Clamp(new Vector2(Insets.Left, Insets.Bottom) / Pixels, Vector2.Zero, Vector2.One);
    public static Vector2 AnchorMax =>
        Vector2.Clamp(Vector2.One - new Vector2(Insets.Right, Insets.Top) / Pixels, Vector2.Zero, Vector2.One);

    /// <summary>Screen pixels for each page unit.</summary>
    public static float CanvasScaleFactor => App.Current.Screen.Scale;

    /// <summary>Starts the service. Calling it more than once is harmless.</summary>
    public static void Bootstrap()
    {
        var here = Here;
        here.Booted = true;
        if (here.Driver == null)
        {
            here.Driver = Node.Lasting("[CsSafeAreaDriver]").Add<CsSafeAreaDriver>();
            CsBoot.ReadyEvent += ForceRefresh;
        }
        ForceRefresh();
    }

    /// <summary>Measures again in the next frame.</summary>
    public static void ForceRefresh() => (Here.Dirty, Here.PendingFrames) = (true, 0);

    public static void Tick()
    {
        var here = Here;
        if (!here.Booted)
            return;
        var screen = ((int)Pixels.X, (int)Pixels.Y);
        if (screen != here.LastScreen)
            (here.LastScreen, here.PendingFrames) = (screen, c_nFramesToSettle);
        if (here.PendingFrames > 0)
            here.Dirty |= --here.PendingFrames == 0;
        else if (here.Dirty)
            Resolve(here);
    }

    static void Resolve(State here)
    {
        here.Dirty = false;
        try
        {
            var insets = CsSafeAreaResolver.Resolve(out var sSource);
            if (here.Resolved && insets == here.Insets && sSource == here.Source)
                return;
            (here.Resolved, here.Insets, here.Source) = (true, insets, sSource);
        }
        catch (Exception e)
        {
            Log.Error($"[SafeArea] 探测链异常，本次保持原值: {e}");
            return;
        }
        LogCurrent();
        here.Changed?.Invoke();
    }

    public static void LogCurrent() => Log.Info(string.Format(CultureInfo.InvariantCulture,
        "[SafeArea] {0}x{1} aspect={2:F3} src={3} insets(l,b,r,t)={4} anchor=({5:F4},{6:F4})-({7:F4},{8:F4})",
        Pixels.X, Pixels.Y, CsSafeAreaInsets.Aspect, Source, Insets, AnchorMin.X, AnchorMin.Y, AnchorMax.X, AnchorMax.Y));
}

/// <summary>Checks the screen once a frame.</summary>
public class CsSafeAreaDriver : Component
{
    protected override void Update() => CsSafeAreaManager.Tick();
}
