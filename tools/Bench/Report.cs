namespace Bench;

/// <summary>The table of budgets: what design asks for, what our own code takes, and what stands beside it with the graphics driver of this machine.</summary>
sealed class Report
{
    public static void Head() => Console.WriteLine($"\n{"",-46}{"aim",14}{"own code",14}{"with driver",14}");

    public static void Line(string what, string aim, string own, string driver = "") => Console.WriteLine($"{what,-46}{aim,14}{own,14}{driver,14}");

    public static string Ms(double ms) => $"{ms:0.00} ms";
}

/// <summary>What some frames took.</summary>
sealed class Frames
{
    readonly List<double> _all = [];

    public long Bytes { get; private set; }

    /// <summary>Runs frames and asks each for its time.</summary>
    public static Frames Run(int count, Func<double> frame)
    {
        var frames = new Frames();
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
