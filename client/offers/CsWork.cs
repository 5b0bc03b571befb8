namespace Mrvn;

/// <summary>
/// Something that keeps the hero busy for a while, with a progress gauge. Like views, it subscribes to its manager's events by handler
/// name.
/// </summary>
public abstract class CsWork
{
    float m_flEnd;
    float m_flDuration;

    protected CsWork(params ReadOnlySpan<object> sources) => new Wiring(this).Connect(GetType(), sources);

    /// <summary>A short text for what the hero is doing.</summary>
    public string Text { get; private set; } = "";

    /// <summary>Ends on time even if no event says so, because the server's response may never arrive.</summary>
    public bool IsRunning => Time.Real < m_flEnd;

    /// <summary>From 0 to 1.</summary>
    public float Progress => Math.Clamp(1 - (m_flEnd - Time.Real) / m_flDuration, 0, 1);

    public event Delegate<CsWork>? EventBegin;

    protected virtual void Begin(string? strText, float flSeconds)
    {
        (Text, m_flDuration, m_flEnd) = (strText ?? "", flSeconds, Time.Real + flSeconds);
        EventBegin?.Invoke(this);
    }

    protected internal virtual void End() => m_flEnd = 0;

    protected static CsGameData Data => CsGameData.Instance;
    protected static CsGameEventToUI ToUI => CsGameEventToUI.Instance;
    protected static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    protected static string Say(string strKey, params ReadOnlySpan<object?> arguments) =>
        CsConfiguration.Instance.GetString(strKey, arguments);
}
