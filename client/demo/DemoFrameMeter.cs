/*
 * Keeps frame times in a ring and reports them as JSON. Add takes each frame's duration and the
 * running total of allocated bytes; Snapshot sorts a copy of the filled part to read the
 * percentiles.
 */
using System.Globalization;

namespace Morvane.Demo;

/// <summary>Time and memory of all frames; the last ten minutes are kept frame by frame.</summary>
sealed class DemoFrameMeter
{
    readonly float[] m_frameSamples = new float[36000];
    long m_lastAllocatedBytes, m_allocatedBytes;
    int m_sampleIndex, m_sampleCount;
    float m_peakFrameMs;

    public float SmoothedFrameMs { get; private set; } = 16.7f;

    public void Add(float ms, long allocated)
    {
        m_frameSamples[m_sampleIndex] = ms;
        m_sampleIndex = (m_sampleIndex + 1) % m_frameSamples.Length;
        m_sampleCount = Math.Min(m_sampleCount + 1, m_frameSamples.Length);
        // Never falls, even after the frame itself has left the ring.
        m_peakFrameMs = MathF.Max(m_peakFrameMs, ms);
        // The first call only sets the baseline.
        if (m_lastAllocatedBytes != 0) m_allocatedBytes += allocated - m_lastAllocatedBytes;
        m_lastAllocatedBytes = allocated;
        // Moves 4 % towards each new value: a 26.7 ms frame lifts 16.7 to 17.1.
        SmoothedFrameMs += (ms - SmoothedFrameMs) * .04f;
    }

    public string Snapshot()
    {
        if (m_sampleCount == 0) return """{"frames":0,"p50Ms":0,"p95Ms":0,"peakMs":0,"allocatedBytes":0,"bytesPerFrame":0}""";
        var sorted = m_frameSamples[..m_sampleCount];
        Array.Sort(sorted);
        // With 10 samples, .95 picks index 9, the largest.
        float At(float share) => sorted[Math.Clamp((int)MathF.Floor(m_sampleCount * share), 0, m_sampleCount - 1)];
        return string.Create(
            CultureInfo.InvariantCulture,
            $$"""{"frames":{{m_sampleCount}},"p50Ms":{{At(.5f):F3}},"p95Ms":{{At(.95f):F3}},"peakMs":{{m_peakFrameMs:F3}},"allocatedBytes":{{m_allocatedBytes}},"bytesPerFrame":{{m_allocatedBytes / m_sampleCount}}}"""
        );
    }
}
