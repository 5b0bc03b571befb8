namespace Mrvn;

/// <summary>A task and the means to complete it, at most once: with success, an error, a cancellation or a timeout.</summary>
public class CsTaskSource
{
    readonly CsTaskSource<bool> m_Source = new();

    public Task Task => m_Source.Task;
    public bool IsCompleted => m_Source.IsCompleted;

    public bool TrySetResult() => m_Source.TrySetResult(true);
    public bool TrySetException(Exception exception) => m_Source.TrySetException(exception);
    public bool TrySetCanceled() => m_Source.TrySetCanceled();
    public long TimeoutAfter(float flSeconds, CsTimerClock enClock = CsTimerClock.Realtime) => m_Source.TimeoutAfter(flSeconds, enClock);
}

public class CsTaskSource<T>
{
    readonly TaskCompletionSource<T> m_Task = new();

    public Task<T> Task => m_Task.Task;
    public bool IsCompleted => Task.IsCompleted;
    public T? Result { get; private set; }

    public bool TrySetResult(T result)
    {
        if (IsCompleted)
            return false;
        Result = result;
        return m_Task.TrySetResult(result);
    }

    public bool TrySetException(Exception exception)
    {
        ArgumentNullException.ThrowIfNull(exception);
        return m_Task.TrySetException(exception);
    }

    public bool TrySetCanceled() => TrySetException(CsTaskHelper.Canceled());

    /// <summary>
    /// Cancels the task after this time unless it has ended by then. The ID can be passed to <see cref="CsTimer.Cancel(long)"/>.
    /// </summary>
    public long TimeoutAfter(float flSeconds, CsTimerClock enClock = CsTimerClock.Realtime) =>
        CsTimer.Once(flSeconds, () => TrySetCanceled(), enClock);
}
