/*
 * Keeps the timers of each app in one State: a dictionary by ID and a Timeline per clock.
 * Callbacks and delays enter through AddEntry, which also makes sure that a CsTimerRunner exists;
 * its Update calls Tick, and the timelines run what is due. A timer that ends or is cancelled goes
 * through RemoveEntry, which returns its entry to a pool and hands the waiter to the caller to
 * complete. Because entries are reused, a timer is identified by its ID, not by its entry.
 */
namespace Mrvn;

/// <summary>Scaled follows the game's time and stops with it; Realtime always runs.</summary>
public enum CsTimerClock { Scaled, Realtime }

public enum CsTimerClass { None, Once, OnceWait, Repeated }

/// <summary>
/// Delayed callbacks, single or repeated, and delays to await. All of them run once a frame. A timer whose owner has been destroyed is
/// dropped. Delays are in seconds.
/// </summary>
public static partial class CsTimer
{
    public const string TagTimer = "Timer";

    /// <summary>
    /// Entries removed while the pool is this full are left to the garbage collector.
    /// </summary>
    const int k_MaxPoolCount = 256;
    /// <summary>
    /// Used for delays of zero or less. The timer is due just after the moment it was added, so a
    /// Scaled one still waits while the game's time stands still.
    /// </summary>
    const float k_NextTick = 1e-6f;

    sealed class State
    {
        public readonly Dictionary<long, CsTimerEntry> Entries = new(256);
        public readonly Stack<CsTimerEntry> EntryPool = new(64);
        /// <summary>
        /// Indexed by the value of CsTimerClock, so the order must match the enum.
        /// </summary>
        public readonly Timeline[] Timelines = [new(CsTimerClock.Scaled), new(CsTimerClock.Realtime)];
        /// <summary>
        /// Starts at 1, so that 0 can mean "no timer" in callers' IDs and in cleared entries.
        /// </summary>
        public long NextId = 1;
        public CsTimerRunner? Runner;
    }

    static State Here => App.Single<State>();

    public static double Now(CsTimerClock enClock) => enClock == CsTimerClock.Scaled ? Time.ExactNow : Time.ExactReal;

    public static int Count => Here.Entries.Count;
    public static bool Started => Here.Runner != null;

    /// <summary>Returns an ID for <see cref="Cancel(ref long)"/>. The callback never runs before this returns.</summary>
    public static long Once(float flDelaySeconds, Action callback, CsTimerClock enClock = CsTimerClock.Scaled, object? owner = null)
    {
        ArgumentNullException.ThrowIfNull(callback);
        return AddEntry(CsTimerClass.Once, NextTickDelay(flDelaySeconds), 0, enClock, callback, null, owner, default);
    }

    public static long Repeat(float flIntervalSeconds, Action callback, CsTimerClock enClock = CsTimerClock.Scaled, object? owner = null)
    {
        ArgumentNullException.ThrowIfNull(callback);
        // The first run needs a delay above zero, but a stored interval of 0 is fine and means
        // every tick. Each next run is counted from the tick, not from the due time: with an
        // interval of 1, a timer due at 10 but run at 10.02 is next due at 11.02.
        return AddEntry(
            CsTimerClass.Repeated,
            NextTickDelay(flIntervalSeconds),
            Math.Max(0, flIntervalSeconds),
            enClock,
            callback,
            null,
            owner,
            default
        );
    }

    public static long NextFrame(Action callback, object? owner = null)
    {
        ArgumentNullException.ThrowIfNull(callback);
        // Uses Realtime, so that it also runs while the game's time is stopped.
        return AddEntry(CsTimerClass.Once, k_NextTick, 0, CsTimerClock.Realtime, callback, null, owner, default);
    }

    /// <summary>Also clears the caller's ID.</summary>
    public static bool Cancel(ref long lId)
    {
        var lCancelled = lId;
        lId = 0;
        return Cancel(lCancelled);
    }

    public static bool Cancel(long lId)
    {
        // An ID of 0, or of a timer that has already ended, finds nothing here and is harmless.
        if (!Here.Entries.TryGetValue(lId, out var entry))
            return false;
        // The entry is removed before the task fails, so code that resumes at once already finds
        // the timer gone.
        RemoveEntry(entry)?.TrySetException(Canceled());
        return true;
    }

    /// <summary>Cancels all timers of this owner and returns their number.</summary>
    public static int CancelAll(object? owner) => owner == null ? 0 : CancelWhere(entry => ReferenceEquals(entry.Owner, owner));

    public static void ClearAll() => CancelWhere(static _ => true);

    static int CancelWhere(Func<CsTimerEntry, bool> isWanted)
    {
        // The IDs are copied first because Cancel changes the dictionary, and code resumed by it
        // may add or cancel timers too.
        var ids = Here.Entries.Values.Where(isWanted).Select(entry => entry.Id).ToList();
        ids.ForEach(lId => Cancel(lId));
        return ids.Count;
    }

    /// <summary>Completes after the given time, or is cancelled as soon as the token is.</summary>
    public static Task Delay(float flSeconds, CsTimerClock enClock = CsTimerClock.Scaled, CancellationToken token = default) =>
        flSeconds > 0 ? DelayRaw(flSeconds, enClock, token) : token.IsCancellationRequested ? CanceledWait() : Task.CompletedTask;

    /// <summary>
    /// A due time that has passed gives a delay of zero or less, which completes at once unless the
    /// token is cancelled.
    /// </summary>
    public static Task DelayTill(CsTimerClock enClock, double dDueTime, CancellationToken token = default) =>
        Delay((float)(dDueTime - Now(enClock)), enClock, token);

    public static Task NextFrameAsync(CancellationToken token = default) => DelayRaw(k_NextTick, CsTimerClock.Realtime, token);

    internal static Task DelayRaw(float flSeconds, CsTimerClock enClock, CancellationToken token)
    {
        if (token.IsCancellationRequested)
            return CanceledWait();
        var waiter = new TaskCompletionSource();
        AddEntry(CsTimerClass.OnceWait, flSeconds, 0, enClock, null, waiter, null, token);
        return waiter.Task;
    }

    static OperationCanceledException Canceled() => new("等待被取消");
    /// <summary>
    /// The task ends as faulted, not as cancelled, but awaiting it throws the
    /// OperationCanceledException.
    /// </summary>
    static Task CanceledWait() => Task.FromException(Canceled());
    static float NextTickDelay(float flSeconds) => flSeconds > 0 ? flSeconds : k_NextTick;

    static long AddEntry(CsTimerClass enClass, float flDelaySeconds, float flIntervalSeconds, CsTimerClock enClock,
        Action? callback, TaskCompletionSource? waiter, object? owner, CancellationToken token)
    {
        EnsureStarted();
        var here = Here;
        // ErrorCount isn't set below, because Clear has already zeroed it in a pooled entry.
        var entry = here.EntryPool.TryPop(out var used) ? used : new CsTimerEntry();
        (entry.Id, entry.TimerClass, entry.Clock) = (here.NextId++, enClass, enClock);
        (entry.DueTime, entry.Interval) = (Now(enClock) + flDelaySeconds, flIntervalSeconds);
        (entry.Callback, entry.Waiter, entry.Owner) = (callback, waiter, owner);
        here.Entries[entry.Id] = entry;
        here.Timelines[(int)enClock].Add(entry);
        // Registered after the entry is stored, since OnTokenCanceled looks it up by ID.
        if (waiter != null && token.CanBeCanceled)
            entry.Token = token.Register(entry.CancelWaiter, useSynchronizationContext: true);
        return entry.Id;
    }

    /// <summary>Removes the entry for good and returns the source of the task that awaits it, if any.</summary>
    static TaskCompletionSource? RemoveEntry(CsTimerEntry entry)
    {
        var here = Here;
        // The waiter, ID and clock must be read before Clear wipes them, and the entry may enter
        // the pool only when it is empty.
        var waiter = entry.Waiter;
        here.Entries.Remove(entry.Id);
        here.Timelines[(int)entry.Clock].Remove(entry);
        entry.Token.Unregister();
        entry.Clear();
        if (here.EntryPool.Count < k_MaxPoolCount)
            here.EntryPool.Push(entry);
        return waiter;
    }

    internal static void OnTokenCanceled(CsTimerEntry entry)
    {
        // A cleared entry has ID 0, under which no timer is stored, so nothing happens for it.
        if (Here.Entries.GetValueOrDefault(entry.Id) == entry)
            RemoveEntry(entry)?.TrySetException(Canceled());
    }

    /// <summary>True for null and for owners that can't be destroyed.</summary>
    public static bool IsOwnerAlive(object? owner) => owner is not EngineObject || EngineObject.Exists(owner);

    /// <summary>Starts the timers. Adding one does this automatically.</summary>
    public static void EnsureStarted()
    {
        var here = Here;
        // While the app quits no new runner is made, so a timer added then may be stored without
        // ever running.
        if (here.Runner != null)
            here.Runner.Enabled = true;
        else if (!App.Current.IsQuitting)
            here.Runner = Node.Lasting("[CsTimer]").Add<CsTimerRunner>();
    }

    internal static void Tick()
    {
        foreach (var timeline in Here.Timelines)
            timeline.Tick();
    }

    internal static void OnRunnerDestroyed()
    {
        // The entries stay in place, and the next EnsureStarted builds a runner that carries on
        // with them.
        Here.Runner = null;
        if (Count > 0 && !App.Current.IsQuitting)
            Log.Warning($"[{TagTimer}] 驱动被销毁，{Count} 个定时器将停止计时，直到下一个驱动建立");
    }

    /// <summary>Resets everything to the state before the start.</summary>
    public static void ResetForDomainReload()
    {
        var here = Here;
        here.Entries.Clear();
        here.EntryPool.Clear();
        // IDs are given out again from 1, so callers must not keep one from before the reset.
        here.NextId = 1;
        foreach (var timeline in here.Timelines)
            timeline.Clear();
        if (here.Runner != null)
            here.Runner.Enabled = true;
    }
}

public sealed class CsTimerRunner : Component
{
    protected override void Update() => CsTimer.Tick();
    protected override void Destroyed() => CsTimer.OnRunnerDestroyed();
}

/// <summary>One timer. Entries are reused, so the ID tells whether this is still the same timer.</summary>
sealed class CsTimerEntry
{
    public long Id;
    public CsTimerClass TimerClass;
    public CsTimerClock Clock;
    public double DueTime, Interval;
    public Action? Callback;
    public TaskCompletionSource? Waiter;
    public object? Owner;
    /// <summary>
    /// Failures of a repeated callback: the first is logged as an error, later ones as information
    /// in development builds only.
    /// </summary>
    public int ErrorCount;
    public CancellationTokenRegistration Token;
    /// <summary>
    /// Made once per entry, so that reusing the entry needs no new delegate.
    /// </summary>
    public readonly Action CancelWaiter;

    public CsTimerEntry() => CancelWaiter = () => CsTimer.OnTokenCanceled(this);

    /// <summary>
    /// Also drops the references, so that a pooled entry doesn't keep a callback or its owner
    /// alive.
    /// </summary>
    public void Clear()
    {
        (Id, TimerClass, Clock, DueTime, Interval, ErrorCount) = (0, default, default, 0, 0, 0);
        (Callback, Waiter, Owner, Token) = (null, null, null, default);
    }
}
