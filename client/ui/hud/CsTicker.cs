namespace Mrvn;

/// <summary>A bar through which a text scrolls once. It is hidden before and after.</summary>
public class CsTicker : Component
{
    /// <summary>Used if the game data has no duration, in seconds.</summary>
    const int c_nDuration = 10;

    float m_flDuration;
    float m_flEnd;

    /// <summary>Raised when the bar has been hidden again.</summary>
    public event Action? Ended;

    /// <summary>Also true while the bar's page is hidden.</summary>
    public bool IsRunning => Time.Real < m_flEnd;

    /// <summary>Replaces a text that is still running.</summary>
    public void Run(string strText, int nSeconds)
    {
        m_flDuration =
            nSeconds >= 1 ? nSeconds
            : CsGameConfig.Instance.WorldChattingDisplayDuration is >= 1 and var nUsual ? nUsual
            : c_nDuration;
        m_flEnd = Time.Real + m_flDuration;
        var label = Get<Label>("Scroll View/Viewport/Content/Text");
        CsUIData.Instance.SetFont(label);
        label.Text = strText;
        Node.Active = true;
        Update();
    }

    protected override void Update()
    {
        Get<ScrollView>("Scroll View").Horizontal = 1 - (m_flEnd - Time.Real) / m_flDuration;
        if (IsRunning)
            return;
        Node.Active = false;
        Ended?.Invoke();
    }
}
