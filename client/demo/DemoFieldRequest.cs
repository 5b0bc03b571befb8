/*
 * Samples the height, vegetation, rock, moisture and slope of a terrain chunk on thread pool
 * threads. Schedule borrows five arrays from the stacks, hands them to a SampleJob and queues a
 * DemoJob, whose threads claim batches of indices until none are left. The caller polls
 * Job.IsCompleted, or calls Job.Complete to help and wait. Dispose completes the job before it
 * gives the arrays back, so the samples must not be read after that.
 */
namespace Morvane.Demo;

public static partial class DemoField
{
    /// <summary>Samples one chunk, each index independently.</summary>
    public struct SampleJob
    {
        public DemoChunkCoord Coord;
        public int Seed;
        public float[] Heights, Vegetation, Rock, Moisture, Slope;

        public readonly void Execute(int index)
        {
            // Samples are stored row by row. The first Halo columns and rows lie before the
            // chunk's origin, so c == Halo falls exactly on origin.X.
            int c = index % DataSide, r = index / DataSide;
            var origin = ChunkOrigin(Coord);
            float x = origin.X + (c - Halo) * SampleSpacing, z = origin.Z + (r - Halo) * SampleSpacing;
            SampleRaw(x, z, Seed, out Heights[index], out Vegetation[index], out Rock[index], out Moisture[index]);
            // Computed from the land function itself, so that both sides of a border agree.
            var gx = (SampleHeight(x + 2, z, Seed) - SampleHeight(x - 2, z, Seed)) * .25f;
            // The two heights are 4 units apart, so a quarter of their difference is the rise per
            // unit.
            var gz = (SampleHeight(x, z + 2, Seed) - SampleHeight(x, z - 2, Seed)) * .25f;
            // A gradient of .5 gives .675; from about .74 upwards the slope stays at 1.
            Slope[index] = MathF.Min(1, MathF.Sqrt(gz * gz + gx * gx) * 1.35f);
        }
    }

    /// <summary>Starts sampling a chunk on other threads.</summary>
    public static DemoFieldRequest Schedule(DemoChunkCoord coord, int seed, int generation)
    {
        var request = new DemoFieldRequest(coord, seed, generation);
        var job = new SampleJob
        {
            Coord = coord,
            Seed = seed,
            Heights = request.Heights!,
            Vegetation = request.Vegetation!,
            Rock = request.Rock!,
            Moisture = request.Moisture!,
            Slope = request.Slope!,
        };
        request.Job = DemoJob.Schedule(job, DataCount, 64);
        return request;
    }
}

/// <summary>Work on a range of indices, in batches that idle threads take.</summary>
public sealed class DemoJob : IThreadPoolWorkItem
{
    readonly DemoField.SampleJob _job;
    readonly int _count, _batch, _batches;
    int _next, _done;

    /// <summary>
    /// Rounds up, so that a remainder gets its own batch: 130 indices in batches of 64 make 3, the
    /// last with 2 indices.
    /// </summary>
    DemoJob(DemoField.SampleJob job, int count, int batch) =>
        (_job, _count, _batch, _batches) = (job, count, batch, (count + batch - 1) / batch);

    public static DemoJob Schedule(DemoField.SampleJob job, int count, int batch)
    {
        var work = new DemoJob(job, count, batch);
        // Queues the same object once per helper, leaving one processor free if possible, and
        // never more often than there are batches. The count must be positive, since Clamp throws
        // when its upper limit is 0.
        for (var i = Math.Clamp(Environment.ProcessorCount - 1, 1, work._batches); i > 0; i--)
            ThreadPool.UnsafeQueueUserWorkItem(work, preferLocal: false);
        return work;
    }

    /// <summary>
    /// Counts finished batches, not claimed ones, so true means that every sample has been written.
    /// </summary>
    public bool IsCompleted => Volatile.Read(ref _done) == _batches;

    /// <summary>Helps until everything is done.</summary>
    public void Complete()
    {
        // Working here guarantees progress even if the pool has no idle thread. The loop below
        // then only waits for batches that others have already claimed.
        Execute();
        var wait = new SpinWait();
        while (!IsCompleted) wait.SpinOnce();
    }

    public void Execute()
    {
        // Each increment claims a different batch, and _done rises only after the batch's body has
        // run. A helper that starts late gets a number past the end and returns without touching
        // the arrays.
        for (int batch; (batch = Interlocked.Increment(ref _next) - 1) < _batches; Interlocked.Increment(ref _done))
            for (int i = batch * _batch, end = Math.Min(i + _batch, _count); i < end; i++) _job.Execute(i);
    }
}

/// <summary>The samples of one chunk while they are being computed. Its arrays are borrowed until it is disposed.</summary>
public sealed class DemoFieldRequest : IDisposable
{
    public const int PoolCapacity = 32;

    /// <summary>Arrays for later requests, one stack per kind.</summary>
    sealed class Pools
    {
        public readonly Stack<float[]> Heights = new(PoolCapacity),
            Vegetation = new(PoolCapacity),
            Rock = new(PoolCapacity),
            Moisture = new(PoolCapacity),
            Slope = new(PoolCapacity);
    }

    /// <summary>
    /// The stacks have no lock, so requests must not be created or disposed on several threads at
    /// once.
    /// </summary>
    static Pools Pool => App.Single<Pools>();

    public readonly DemoChunkCoord Coord;
    public readonly int Seed, Generation;
    public DemoJob Job = null!;
    public float[]? Heights, Vegetation, Rock, Moisture, Slope;

    internal DemoFieldRequest(DemoChunkCoord coord, int seed, int generation)
    {
        (Coord, Seed, Generation) = (coord, seed, generation);
        var pool = Pool;
        (Heights, Vegetation, Rock, Moisture, Slope) = (
            Acquire(pool.Heights),
            Acquire(pool.Vegetation),
            Acquire(pool.Rock),
            Acquire(pool.Moisture),
            Acquire(pool.Slope)
        );
    }

    public bool IsValid => Heights != null && Vegetation != null && Rock != null && Moisture != null && Slope != null;

    public void Dispose()
    {
        // Must come first: a worker still running would write into arrays that another request may
        // already have borrowed.
        Job.Complete();
        var pool = Pool;
        Recycle(ref Heights, pool.Heights);
        Recycle(ref Vegetation, pool.Vegetation);
        Recycle(ref Rock, pool.Rock);
        Recycle(ref Moisture, pool.Moisture);
        Recycle(ref Slope, pool.Slope);
    }

    /// <summary>
    /// A reused array still holds old samples until the job has overwritten all of its indices.
    /// </summary>
    internal static float[] Acquire(Stack<float[]> pool) => pool.TryPop(out var array) ? array : new float[DemoField.DataCount];

    /// <summary>
    /// Clears the caller's field, so a second Dispose returns nothing twice and IsValid becomes
    /// false. Arrays beyond the capacity are left to the garbage collector.
    /// </summary>
    internal static void Recycle(ref float[]? array, Stack<float[]> pool)
    {
        if (array != null && pool.Count < PoolCapacity) pool.Push(array);
        array = null;
    }

    public static void ReleasePools()
    {
        var pool = Pool;
        foreach (var stack in new[] { pool.Heights, pool.Vegetation, pool.Rock, pool.Moisture, pool.Slope }) stack.Clear();
    }
}
