/*
 * Wraps running tasks so that callers can poll them or await them without a try block. A
 * PackageOperation derives its state from its task alone. PackageDownloader is idle until Begin,
 * which wraps the task of FetchAll in such an operation and reads status and error from it. The
 * parallel fetches write into one slot per bundle, and the byte total adds these up.
 */
using System.Runtime.CompilerServices;

namespace Engine;

public enum OperationStatus { None, Processing, Succeed, Failed }

/// <summary>An operation of a package. Waiting for it never throws; its status says how it ended.</summary>
public class PackageOperation : IEnding
{
    readonly Task _work;

    internal PackageOperation(Task work)
    {
        _work = work;
        // Reading the exception marks it as observed, so a failure that nobody looks at does not
        // raise UnobservedTaskException.
        _ = work.ContinueWith(
            static w => w.Exception,
            CancellationToken.None,
            TaskContinuationOptions.OnlyOnFaulted,
            TaskScheduler.Default
        );
    }

    public bool IsDone => _work.IsCompleted;
    public OperationStatus Status =>
        !IsDone ? OperationStatus.Processing
        : _work.IsCompletedSuccessfully ? OperationStatus.Succeed
        : OperationStatus.Failed;
    /// <summary>
    /// A cancelled task has no exception, hence the fixed text.
    /// </summary>
    public string Error => !IsDone || _work.IsCompletedSuccessfully ? "" : _work.Exception?.InnerException?.Message ?? "it was cancelled";
    public virtual float Progress => IsDone ? 1 : 0;

    /// <summary>
    /// SuppressThrowing is only valid for a plain Task, so awaiting a PackageOperation&lt;T&gt;
    /// yields no value; read Result afterwards.
    /// </summary>
    public ConfiguredTaskAwaitable.ConfiguredTaskAwaiter GetAwaiter() =>
        _work.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext).GetAwaiter();
}

public sealed class PackageOperation<T> : PackageOperation
{
    readonly Task<T> _work;

    internal PackageOperation(Task<T> work) : base(work) => _work = work;

    /// <summary>Only valid after success.</summary>
    public T Result => IsDone ? _work.GetAwaiter().GetResult() : throw new InvalidOperationException("not done yet");
}

/// <summary>Fetches the bundles that a package still lacks, several at a time.</summary>
public sealed class PackageDownloader : IEnding
{
    /// <summary>
    /// May be null only without bundles, since the loop in FetchAll then never runs.
    /// </summary>
    readonly PackageCache? _cache;
    readonly PackageBundle[] _bundles;
    readonly long[] _received;
    readonly int _parallel;
    readonly Patience _patience;
    readonly Action _arrived;
    PackageOperation? _work;
    int _count;

    internal PackageDownloader(PackageCache? cache, PackageBundle[] bundles, int parallel, Patience patience, Action arrived)
    {
        (_cache, _bundles, _parallel, _patience, _arrived) = (cache, bundles, parallel, patience, arrived);
        _received = new long[bundles.Length];
    }

    public int TotalCount => _bundles.Length;
    public long TotalBytes => _bundles.Sum(b => b.Size);
    public int DownloadedCount => Volatile.Read(ref _count);
    public long DownloadedBytes => _received.Sum();

    public bool IsDone => _work is { IsDone: true };
    public OperationStatus Status => _work?.Status ?? OperationStatus.None;
    public string Error => _work?.Error ?? "";

    /// <summary>
    /// A second call keeps the first run, even if that has failed.
    /// </summary>
    public void Begin() => _work ??= new(FetchAll());

    async Task FetchAll()
    {
        await Parallel.ForAsync(0, _bundles.Length, new ParallelOptions { MaxDegreeOfParallelism = _parallel }, async (i, _) =>
        {
            await _cache!.Fetch(_bundles[i], _patience, bytes => Volatile.Write(ref _received[i], bytes)).ConfigureAwait(false);
            // Fetch reports no bytes for a bundle that is already cached or that another caller is
            // downloading, so the slot is filled here.
            _received[i] = _bundles[i].Size;
            Interlocked.Increment(ref _count);
        }).ConfigureAwait(false);
        // Skipped when a fetch fails, because the await above throws.
        _arrived();
    }
}
