/*
 * Collects times and memory of a series of frames; Run sorts the times, on which Middle and Worst
 * rely.
 */
namespace Bench;

/// <summary>The times of some frames.</summary>
sealed class Frames
{
    readonly List<double> _all = [];

    public long Bytes { get; private set; }

    /// <summary>Runs frames and asks each for its time.</summary>
    public static Frames Run(int count, Func<double> frame)
    {
        var frames = new Frames();
        // Room is made before the first reading, so that the growing list doesn't count as memory
        // of the frames.
        frames._all.EnsureCapacity(count);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < count; i++) frames._all.Add(frame());
        frames.Bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / count;
        frames._all.Sort();
        return frames;
    }

    public double Middle => _all[_all.Count / 2];
    public double Worst => _all[^1];
}
