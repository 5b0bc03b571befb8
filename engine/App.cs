using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Options of a new <see cref="App"/>. Every default suits a test.</summary>
public sealed class AppOptions
{
    /// <summary>Where assets come from, in the order in which they are searched.</summary>
    public IList<IAssetSource> Sources { get; init; } = [];

    /// <summary>Models, clips and places shared by several apps. Without it, the app reads its own from the sources.</summary>
    public Art.Library? Library { get; init; }

    public int Seed { get; init; } = 1;

    /// <summary>Where the client keeps its files. By default, this is a temporary folder that is deleted with the app.</summary>
    public string? DataFolder { get; init; }

    public DeviceFacts Device { get; init; } = new();

    /// <summary>True for the app that is the program itself: it also logs errors that nothing in the process has caught.</summary>
    public bool OwnsProcess { get; init; }

    /// <summary>Gets every log line. May be called from other threads.</summary>
    public Action<LogLine> Log { get; init; } = Engine.Log.ToErrorOutput;

    /// <summary>Turns the text keys of templates into texts.</summary>
    public Func<string, string> Translate { get; init; } = key => key;

    /// <summary>
    /// Measures texts and pictures. The window project supplies the real implementation, which works without a window too.
    /// </summary>
    public IMetrics Metrics { get; init; } = new RoughMetrics();

    /// <summary>Names of the layers 0 to 31, for templates and <see cref="App.Layer"/>.</summary>
    public IList<string> Layers { get; init; } =
        [
            "Default",
            "Ignore Raycast",
            "Player",
            "Hero",
            "Monster",
            "Npc",
            "Object",
            "Terrain",
            "1D_G",
            "2D_G",
            "2D_Terrain",
            "3D_G",
            "FreeD_G",
            "ShadowCaster",
            "UIChar",
        ];

    /// <summary>
    /// Reads files for <c>Assets.Load</c> on other threads. When off, every load ends in the next step, which tests can rely on.
    /// </summary>
    public bool LoadInBackground { get; init; }

    /// <summary>Builds templates with their sample data, for pictures of pages.</summary>
    public bool Previews { get; init; }
}

/// <summary>
/// One running client: its scenes, single instances, clocks and services. Static classes such as <see cref="Time"/> and <see
/// cref="Assets"/> refer to the app that is being stepped on this thread, so several apps can run side by side.
/// </summary>
public sealed partial class App : IDisposable
{
    [ThreadStatic] static App? t_current;
    static readonly AsyncLocal<App?> s_origin = new();
    static int s_singles;

    /// <summary>
    /// The engine's assembly and all that reference it. Types that are discovered by reflection are searched for here, so any of these may
    /// add some.
    /// </summary>
    public static IEnumerable<Assembly> Assemblies => AppDomain.CurrentDomain.GetAssemblies()
        .Where(a =>
            !a.IsDynamic
            && (a == typeof(App).Assembly || a.GetReferencedAssemblies().Any(r => r.Name == typeof(App).Assembly.GetName().Name))
        );

    readonly object _gate = new();
    readonly Inbox _inbox;
    readonly List<object> _singleOrder = [];
    readonly DataFolder _data;
    object?[] _singles = [];
    bool _hasFocus = true;

    public App(AppOptions? options = null)
    {
        Options = options ?? new();
        _inbox = new(this);
        _data = new(Options.DataFolder);
        Library = Options.Library ?? new(Options.Sources);
        Random = new(Options.Seed);
        Store = new(this);
        SceneList = new(this);
        Input = new(this);
    }

    public AppOptions Options { get; }

    /// <summary>The folder for this client's files. It exists unless it couldn't be created.</summary>
    public string DataFolder => _data.Path;

    /// <summary>Models, clips, places and effects.</summary>
    public Art.Library Library { get; }

    /// <summary>True once the app has begun to shut down: destruction hooks then have nothing to tidy up.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>The app has asked the program to exit, as a "Leave game" button does.</summary>
    public bool WantsToEnd { get; private set; }

    public void AskToEnd() => WantsToEnd = true;

    internal Random Random;
    internal AssetStore Store { get; }

    /// <summary>All files that the app can load. Packages take precedence over the files that came with the program.</summary>
    public IAssetSource Files => Store;
    internal SceneList SceneList { get; }

    /// <summary>The player's input, written by the window or a test.</summary>
    public InputFeed Input { get; }

    /// <summary>The app being stepped on this thread.</summary>
    public static App Current => t_current ?? throw new InvalidOperationException(
        "No app is being stepped on this thread. Keep a reference to the app and hand the work back with app.Post(...).");

    /// <summary>
    /// The app being stepped, or else the one whose step started this thread or task. For code that may be called from anywhere, such as
    /// the log.
    /// </summary>
    public static App? Origin => t_current ?? s_origin.Value;

    /// <summary>Raised for every log line. May be called from other threads.</summary>
    public event Action<LogLine>? Logged;

    /// <summary>Runs code inside the app between two steps, for tests and the program's start.</summary>
    public void Do(Action work)
    {
        using var _ = new Visit(this);
        work();
    }

    public T Do<T>(Func<T> work)
    {
        using var _ = new Visit(this);
        return work();
    }

    /// <summary>
    /// Makes the app the current one on this thread until the result is disposed, for tests and tools that inspect it between steps.
    /// </summary>
    public IDisposable Enter() => new Stay(this);

    sealed class Stay : IDisposable
    {
        readonly App? _before = t_current;
        readonly App _app;

        public Stay(App app)
        {
            Monitor.Enter(app._gate);
            t_current = _app = app;
            SetOrigin(app);
        }

        public void Dispose()
        {
            t_current = _before;
            SetOrigin(_before);
            Monitor.Exit(_app._gate);
        }
    }

    // Any thread may enter, one at a time. On leaving, the previous app, if any, is current again.
    readonly ref struct Visit
    {
        readonly App _app;
        readonly App? _before;
        readonly SynchronizationContext? _context;

        public Visit(App app)
        {
            Monitor.Enter(app._gate);
            (_app, _before, _context) = (app, t_current, SynchronizationContext.Current);
            t_current = app;
            SetOrigin(app);
            SynchronizationContext.SetSynchronizationContext(app._inbox);
        }

        public void Dispose()
        {
            t_current = _before;
            if (_before is not null) SetOrigin(_before);
            SynchronizationContext.SetSynchronizationContext(_context);
            Monitor.Exit(_app._gate);
        }
    }

    // Setting it allocates, so it is skipped when the same app is stepped again.
    static void SetOrigin(App? app)
    {
        if (s_origin.Value != app) s_origin.Value = app;
    }

    /// <summary>Runs the work in the next step. May be called from any thread.</summary>
    public void Post(Action work) => _inbox.Post(static w => ((Action)w!)(), work);

    /// <summary>The one instance of a class in the current app, made on first use and disposed with the app.</summary>
    public static T Single<T>() where T : class, new() => Current.Own<T>();

    /// <summary>The same for this app. May be called from any thread.</summary>
    public T Own<T>() where T : class, new()
    {
        var (all, slot) = (_singles, Slot<T>.Index);
        return slot < all.Length && all[slot] is T known ? known : Keep(new T(), replace: false);
    }

    public static bool HasSingle<T>()
        where T : class => Slot<T>.Index < Current._singles.Length && Current._singles[Slot<T>.Index] is not null;

    /// <summary>All single instances created so far, for tools that inspect them.</summary>
    public static IEnumerable<object> Singles => Current._singles.OfType<object>();

    /// <summary>Replaces the single instance.</summary>
    public static T SetSingle<T>(T instance) where T : class => Current.Keep(instance, replace: true);

    T Keep<T>(T instance, bool replace) where T : class
    {
        var slot = Slot<T>.Index;
        lock (_singleOrder)
        {
            // Other threads may be reading the array, so a larger copy replaces it.
            if (slot >= _singles.Length) _singles = [.. _singles, .. new object?[slot + 8 - _singles.Length]];
            if (!replace && _singles[slot] is T first) return first;
            _singleOrder.Add(instance);
            _singles[slot] = instance;
            return instance;
        }
    }

    static class Slot<T>
    {
        public static readonly int Index = Interlocked.Increment(ref s_singles) - 1;
    }

    /// <summary>The number of the layer with this name.</summary>
    public int Layer(string name) =>
        Options.Layers.IndexOf(name) is >= 0 and var layer ? layer : throw new ArgumentException($"there is no layer \"{name}\"");

    /// <summary>False while the player uses another window. Set by our window.</summary>
    public bool HasFocus
    {
        get => _hasFocus;
        set
        {
            if (_hasFocus && !value) Do(() => Tell(Hook.LostFocus));
            _hasFocus = value;
        }
    }

    void Tell(Hook hook)
    {
        foreach (var c in SceneList.Components())
            if (c.WasCreated) c.Call(hook);
    }

    /// <summary>Tells every component that the app is quitting, then destroys all scenes and single instances.</summary>
    public void Dispose()
    {
        if (IsQuitting) return;
        Do(() =>
        {
            IsQuitting = true;
            Tell(Hook.Quitting);
            SceneList.Clear(survivors: true);
            for (var i = _singleOrder.Count; --i >= 0;)
                try { (_singleOrder[i] as IDisposable)?.Dispose(); }
                catch (Exception e) { Fail(e, _singleOrder[i]); }
            _singles = [];
        });
        _data.Dispose();
    }

    internal void Write(LogLevel level, string text, object? owner = null, Exception? error = null)
    {
        var line = new LogLine(level, text, owner, error);
        Options.Log(line);
        Logged?.Invoke(line);
    }

    /// <summary>Logs an error with the object in which it happened; everything else goes on.</summary>
    internal void Fail(Exception error, object? owner) =>
        Write(LogLevel.Error, $"{owner ?? "?"}: {error.GetType().Name}: {error.Message}", owner, error);

    // Makes awaiting code resume inside a later step.
    sealed class Inbox(App app) : SynchronizationContext
    {
        readonly ConcurrentQueue<(SendOrPostCallback, object?)> _work = [];

        public override void Post(SendOrPostCallback work, object? state) => _work.Enqueue((work, state));
        public override void Send(SendOrPostCallback work, object? state) => app.Do(() => work(state));
        public override SynchronizationContext CreateCopy() => this;

        public void Run()
        {
            // Work posted meanwhile waits for the next step.
            for (var count = _work.Count; count > 0 && _work.TryDequeue(out var item); count--)
                try { item.Item1(item.Item2); }
                catch (Exception e) { app.Fail(e, item.Item2 is Delegate d ? Listeners.OwnerOf(d) : "awaited work"); }
        }
    }
}
