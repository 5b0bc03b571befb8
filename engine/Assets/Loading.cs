namespace Engine;

/// <summary>An asset that is being loaded.</summary>
public sealed class Loading<T> : IEnding where T : class
{
    readonly TaskCompletionSource<T?> _end = new();

    public bool IsDone => _end.Task.IsCompleted;

    /// <summary>The asset once it is done; null if it is missing or damaged.</summary>
    public T? Value => IsDone ? _end.Task.Result : null;

    public System.Runtime.CompilerServices.TaskAwaiter<T?> GetAwaiter() => _end.Task.GetAwaiter();

    internal void End(T? value) => _end.TrySetResult(value);
}

public static class Loading
{
    /// <summary>
    /// Computes something on another thread and hands the result back to the current app. The work must not touch the app. If <see
    /// cref="AppOptions.LoadInBackground"/> is off, it runs in the next step instead.
    /// </summary>
    public static Loading<T> Work<T>(Func<T> work, Action<T>? done = null) where T : class
    {
        var (app, loading) = (App.Current, new Loading<T>());
        if (!app.Options.LoadInBackground) app.Post(() => End(Try()));
        else
            Task.Run(() =>
            {
                var value = Try();
                app.Post(() => End(value));
            });
        return loading;

        T? Try()
        {
            try { return work(); }
            catch (Exception e)
            {
                app.Fail(e, Listeners.OwnerOf(work));
                return null;
            }
        }

        void End(T? value)
        {
            if (value is not null) done?.Invoke(value);
            loading.End(value);
        }
    }
}
