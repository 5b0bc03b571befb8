namespace Mrvn;

/// <summary>A repeating timer in game time. With an interval of 0 it always fires.</summary>
public class CsSimpleTimer
{
    float m_flTimeStart;
    float m_flTimeSpan;
    bool m_bArmed;

    public CsSimpleTimer() { }
    public CsSimpleTimer(float flTimeSpan) => Init(flTimeSpan);

    public float TimeStart => m_flTimeStart;
    public float TimeSpan => m_flTimeSpan;

    public void Init(float flTimeSpan) => (m_flTimeSpan, m_flTimeStart) = (flTimeSpan, Time.Now);

    public bool CheckTimer() => Time.Now >= m_flTimeStart + m_flTimeSpan;

    public void ResetTimer() => m_flTimeStart = Time.Now;

    /// <summary>Returns true once per interval. The very first call only starts the timer.</summary>
    public bool CheckSetTimer()
    {
        if (m_flTimeSpan == 0)
            return true;
        if (m_bArmed && !CheckTimer())
            return false;
        ResetTimer();
        (var bArmed, m_bArmed) = (m_bArmed, true);
        return bArmed;
    }
}

/// <summary>A countdown that its owner advances with frame times.</summary>
public class CsUpdateTimer(float flTimeSpan, bool bStart)
{
    const float c_flStopped = -1;

    float m_flTimeSpan = flTimeSpan;
    float m_flElapsedTime = bStart ? 0 : c_flStopped;

    public void Init(float flTimeSpan, bool bStart) => (m_flTimeSpan, m_flElapsedTime) = (flTimeSpan, bStart ? 0 : c_flStopped);

    public bool IsActive() => m_flElapsedTime >= 0;
    public float GetRemainderTime() => IsActive() ? m_flTimeSpan - m_flElapsedTime : 0;
    public float GetElapsedTime() => IsActive() ? m_flElapsedTime : m_flTimeSpan;
    public float GetRemainderTimeRate() => m_flTimeSpan == 0 ? 0 : GetRemainderTime() / m_flTimeSpan;
    public float GetElapsedTimeRate() => m_flTimeSpan == 0 ? 1 : GetElapsedTime() / m_flTimeSpan;

    public void Stop() => m_flElapsedTime = c_flStopped;
    public void SetElapsedTime(float flElapsedTime) => m_flElapsedTime = flElapsedTime;
    public void Reset() => m_flElapsedTime = 0;

    /// <summary>Returns true only in the call in which the time runs out.</summary>
    public bool Check(float flDeltaTime) => CheckEX(flDeltaTime) == 1;

    /// <summary>Returns 0 while counting, 1 when the time runs out, and 2 if the timer isn't running.</summary>
    public int CheckEX(float flDeltaTime)
    {
        if (!IsActive())
            return 2;
        m_flElapsedTime += flDeltaTime;
        if (m_flElapsedTime < m_flTimeSpan)
            return 0;
        Stop();
        return 1;
    }
}
