/*
 * Writes lines of memory figures to the log around a load. Begin creates one lasting component if
 * needed, restarts its counters and logs the first line; Update then adds samples until End or the
 * limit. Each line comes from Dump, which also asks the progress source. End clears that source,
 * so it must be supplied again for the next load. The watch for low memory runs in Update whether
 * or not a load is being sampled.
 */
using System.Diagnostics;

namespace Mrvn.Boot;

/// <summary>Logs the memory in use before, during and after a heavy load.</summary>
public sealed class CsMemDiag : Component
{
    const int TextureLimit = 0;
    static CsLogScope s_Log => CsLog.WithTag("[MemDiag]");
    /// <summary>
    /// At one sample per Interval, this covers about 80 × 0.25 = 20 seconds, or more if frames are
    /// slow.
    /// </summary>
    const int MaxSamples = 80;
    const float Interval = .25f;
    /// <summary>
    /// Printed for figures that aren't measured here, so that each line keeps the same fields.
    /// </summary>
    const string c_strUnknown = "n/a";

    sealed class State
    {
        public CsMemDiag? Instance;
        public Func<float>? ProgressSource;
    }

    bool m_bSampling, m_bLowMemory;
    float m_fNextSample;
    int m_nSamples;
    string m_strStep = "";

    static State Here => App.Single<State>();

    public static void EnsureStarted()
    {
        if (Here.Instance != null)
            return;
        Here.Instance = Node.Lasting("[CsMemDiag]").Add<CsMemDiag>();
        CsLog.FlushIntervalSeconds = .2f;
        s_Log.I(
            $"采样器 v2 就绪 textureLimit={TextureLimit} deviceMemory={Megabytes(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes)} graphics={c_strUnknown}"
        );
    }

    /// <summary>From here until <see cref="End"/>, memory use is logged four times a second, but at most 80 times.</summary>
    public static void Begin(string strStep)
    {
        // Dump does nothing without an instance, so this has to come first.
        EnsureStarted();
        // A next sample time of 0 is already past, so sampling starts with the next Update.
        var diag = Here.Instance!;
        (diag.m_strStep, diag.m_nSamples, diag.m_fNextSample, diag.m_bSampling) = (strStep, 0, 0, true);
        Dump("begin:" + strStep);
    }

    public static void End(string strStep)
    {
        // The last line is written before the progress source is cleared, so it can still show the
        // progress.
        Dump("end:" + strStep);
        if (Here.Instance is var diag && diag != null)
            diag.m_bSampling = false;
        Here.ProgressSource = null;
    }

    /// <summary>Supplies the progress of the load, 0 to 1.</summary>
    public static void SetProgressSource(Func<float>? source) => Here.ProgressSource = source;

    public static void Dump(string strTag)
    {
        if (Here.Instance == null)
            return;
        using var process = Process.GetCurrentProcess();
        var heap = GC.GetGCMemoryInfo();
        // GetTotalMemory(false) doesn't wait for a collection, so measuring doesn't force one
        // during the load.
        s_Log.I(
            $"{strTag} step={Here.Instance.m_strStep} prog={Progress()}"
                + $" used={Megabytes(process.WorkingSet64)} reserved={Megabytes(process.PrivateMemorySize64)} sys={Megabytes(process.WorkingSet64)}"
                + $" temp={c_strUnknown} ab={CsRes.CountLoadedBundles()} gcres={Megabytes(heap.TotalCommittedBytes)}"
                + $" tex={c_strUnknown} mesh={c_strUnknown} gfx={c_strUnknown} gc={Megabytes(GC.GetTotalMemory(false))}"
                + $" obj={Scenes.FindAll<Component>(hidden: true).Count} mat={c_strUnknown} audio={c_strUnknown}"
        );
    }

    /// <summary>
    /// Whole division rounds down: 1572864 bytes give "1MB", and anything under 1048576 gives
    /// "0MB".
    /// </summary>
    static string Megabytes(long lBytes) => lBytes / 1048576 + "MB";

    static string Progress()
    {
        if (Here.ProgressSource is not { } source)
            return c_strUnknown;
        // A source that returns 0.5 gives "50%". One that throws gives "err", so it can't
        // interrupt the load.
        try { return $"{source() * 100:F0}%"; }
        catch (Exception) { return "err"; }
    }

    protected override void Update()
    {
        if (Time.Real < m_fNextSample)
            return;
        // The next time counts from now, so a long stall is followed by one sample, not a burst to
        // catch up.
        m_fNextSample = Time.Real + Interval;
        WatchMemory();
        if (!m_bSampling)
            return;
        Dump("tick" + ++m_nSamples);
        if (m_nSamples < MaxSamples)
            return;
        m_bSampling = false;
        s_Log.I("采样达到上限，停止");
    }

    // The system gives no low-memory warning here, so this watches the threshold at which the runtime itself starts to save memory.
    void WatchMemory()
    {
        var heap = GC.GetGCMemoryInfo();
        // Before the first collection the runtime reports zeros, and without the first condition 0
        // >= 0 would count as low.
        var isLow = heap.HighMemoryLoadThresholdBytes > 0 && heap.MemoryLoadBytes >= heap.HighMemoryLoadThresholdBytes;
        // Reports the change to low memory once, and again only after the load has dropped below
        // the threshold in between.
        if (isLow && !m_bLowMemory)
            OnLowMemory();
        m_bLowMemory = isLow;
    }

    public static void OnLowMemory()
    {
        s_Log.W("lowMemory 触发");
        Dump("lowMemory");
    }
}
