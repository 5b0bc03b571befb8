namespace Mrvn;

/// <summary>
/// Something that keeps the hero busy for a while: the gauge shows how far it is. It hears its manager by the names of handlers, as
/// views do.
/// </summary>
public abstract class CsWork
{
    float m_flEnd;
    float m_flDuration;

    protected CsWork(params ReadOnlySpan<object> sources) => new Wiring(this).Connect(GetType(), sources);

    /// <summary>What the hero does, in a few words.</summary>
    public string Text { get; private set; } = "";

    /// <summary>Over at its time, whether or not somebody says so: an answer may never come.</summary>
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

    protected static string Say(string strKey, params ReadOnlySpan<object?> arguments) => string.Format(CsConfiguration.Instance.GetString(strKey), arguments);
}
