using System.Globalization;

namespace Mrvn;

/// <summary>
/// Makes everything the client waits for awaitable, adds timeouts and cancellation to tasks, and runs tasks that nobody awaits without
/// losing their errors.
/// </summary>
public static partial class CsTaskHelper
{
    const float k_OneTick = 1e-6f;

    static CsLogScope s_Log => CsLog.WithTag("Boot");

    internal static OperationCanceledException Canceled() => new("异步等待被取消");

    /// <summary>Checks once a frame.</summary>
    static async Task PollUntilDone(Func<bool> isDone, CancellationToken token)
    {
        while (!isDone())
            await CsTimer.Delay(k_OneTick, CsTimerClock.Realtime, token);
    }

    public static async Task Await(Task task, CancellationToken token = default)
    {
        await PollUntilDone(() => task.IsCompleted, token);
        await task;
    }

    public static async Task<T> Await<T>(Task<T> task, CancellationToken token = default)
    {
        await PollUntilDone(() => task.IsCompleted, token);
        return await task;
    }

    /// <summary>Throws a <see cref="TimeoutException"/> if the task takes longer. The task itself continues.</summary>
    public static async Task TimeoutAfter(this Task task, float flSeconds, CsTimerClock enClock = CsTimerClock.Realtime)
    {
        var race = new CsRace(flSeconds, enClock);
        var lTimer = CsTimer.Once(flSeconds, race.Timeout, enClock);
        try { await race.Run(task); }
        finally { CsTimer.Cancel(lTimer); }
        await task;
    }

    public static async Task<T> TimeoutAfter<T>(this Task<T> task, float flSeconds, CsTimerClock enClock = CsTimerClock.Realtime)
    {
        await TimeoutAfter((Task)task, flSeconds, enClock);
        return await task;
    }

    /// <summary>Stops waiting when the token is cancelled. The task itself continues.</summary>
    public static async Task WithCancellation(this Task task, CancellationToken token)
    {
        var race = new CsRace();
        using (token.Register(race.Cancel, useSynchronizationContext: true))
            await race.Run(task);
        await task;
    }

    public static async Task<T> WithCancellation<T>(this Task<T> task, CancellationToken token)
    {
        await WithCancellation((Task)task, token);
        return await task;
    }

    /// <summary>Lets a task run without awaiting it. If it fails, its error is logged.</summary>
    public static void Forget(this Task task) => Forget(task, OnUnobservedException);

    public static async void Forget(this Task task, Action<Exception>? onError)
    {
        try { await task; }
        catch (Exception e) { (onError ?? OnUnobservedException)(e); }
    }

    /// <summary>
    /// Also logs the errors of tasks that were simply dropped, once the runtime finds them. It can't tell which client they belonged to.
    /// </summary>
    public static void RouteUnobservedExceptions()
    {
        if (App.Current.Options.OwnsProcess)
            App.Single<Dropped>();
    }

    static void OnUnobservedException(Exception exception)
    {
        if (exception is OperationCanceledException) s_Log.D(() => "异步任务被取消：" + exception.Message);
        else Log.Failure(exception, null);
    }

    sealed class Dropped : IDisposable
    {
        readonly App m_App = App.Current;

        public Dropped() => TaskScheduler.UnobservedTaskException += OnFound;
        public void Dispose() => TaskScheduler.UnobservedTaskException -= OnFound;

        void OnFound(object? sender, UnobservedTaskExceptionEventArgs args)
        {
            args.SetObserved();
            m_App.Post(() => OnUnobservedException(args.Exception.InnerException ?? args.Exception));
        }
    }

    /// <summary>A task against a cancellation or a timer: whichever comes first wins.</summary>
    sealed class CsRace(float m_TimeoutSeconds = 0, CsTimerClock m_TimeoutClock = CsTimerClock.Realtime)
    {
        readonly TaskCompletionSource Signal = new();

        public async Task Run(Task task)
        {
            Complete(task).Forget();
            await Signal.Task;
        }

        // The caller checks how the task ended.
        async Task Complete(Task task)
        {
            await task.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
            Signal.TrySetResult();
        }

        public void Cancel() => Signal.TrySetException(Canceled());

        public void Timeout() => Signal.TrySetException(
            new TimeoutException(string.Format(CultureInfo.InvariantCulture, "等待超时 {0:0.###}s（{1}）", m_TimeoutSeconds, m_TimeoutClock)));
    }
}
