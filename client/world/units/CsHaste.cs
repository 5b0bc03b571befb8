namespace Mrvn;

/// <summary>
/// The pace of a unit that follows reported positions. After a pause in the connection it hurries until it has caught up; otherwise it would
/// stay behind for as long as it keeps moving, and fight where nobody is.
/// </summary>
public sealed class CsHaste
{
    const float c_flMost = 1.5f;

    /// <summary>How many reports a unit may be behind. The network doesn't deliver them evenly.</summary>
    const float c_flLeeway = 2.5f;

    // Seconds between two reports. In a crowd, the server sends them much less often.
    const float c_flShortestInterval = 0.125f;
    const float c_flLongestInterval = 2;

    /// <summary>The weight of the latest interval in the average.</summary>
    const float c_flLatest = 0.25f;

    float m_flInterval = c_flShortestInterval;
    float m_flReported = Time.Now;

    /// <summary>A new position has been reported.</summary>
    public void Hear()
    {
        var flPassed = Math.Min(Time.Now - m_flReported, c_flLongestInterval);
        m_flInterval = Math.Max(c_flShortestInterval, float.Lerp(m_flInterval, flPassed, c_flLatest));
        m_flReported = Time.Now;
    }

    /// <summary>The speed at which the unit should move while it is this far behind.</summary>
    public float Hurry(float flSpeed, float flBehind) => Hurry(flSpeed, flBehind, flSpeed * c_flMost);

    public float Hurry(float flSpeed, float flBehind, float flMost) =>
        Math.Clamp(flBehind / (m_flInterval * c_flLeeway), flSpeed, Math.Max(flSpeed, flMost));
}
