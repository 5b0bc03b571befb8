namespace Mrvn.Boot;

/// <summary>An asset being loaded. A routine can wait for it, or a caller can poll it once a frame.</summary>
public class CsResRequest : IEnding
{
    public object? AssetValue { get; protected set; }
    public float ProgressValue { get; protected set; }
    public bool DoneValue { get; protected set; }

    public object? asset => AssetValue;
    public float progress => ProgressValue;
    public bool isDone => DoneValue;
    public bool keepWaiting => !PollDone();

    bool IEnding.IsDone => PollDone();

    /// <summary>Checks now whether it is done.</summary>
    public bool PollDone()
    {
        if (!DoneValue)
            Poll();
        return DoneValue;
    }

    public virtual void Poll() { }

    public static CsResRequest Completed(object? asset) => new() { AssetValue = asset, DoneValue = true, ProgressValue = 1 };
}

public sealed class CsResRequest<T>(Task<T?>? _task) : CsResRequest where T : class
{
    public new T? asset => AssetValue as T;

    public override void Poll()
    {
        if (_task is { IsCompleted: false })
            return;
        AssetValue = _task is { IsCompletedSuccessfully: true } ? _task.Result : null;
        (DoneValue, ProgressValue) = (true, 1);
    }
}
