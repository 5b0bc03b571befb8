namespace Mrvn;

/// <summary>A label that counts down to a point on the real-time clock. It pauses while hidden and catches up when shown again.</summary>
public class CsCountDown : Component
{
    float m_flEnd;
    int m_nShown;
    Func<int, string> m_write;
    Action? m_ended;

    /// <param name="write">
    /// <c>write </c> turns the seconds left into the label's text: usually <see cref="Times.Clock"/> or a text with {0}.
    /// </param>
    public static void Start(Label label, float flEnd, Func<int, string> write, Action? ended = null)
    {
        var countDown = label.Find<CsCountDown>() ?? label.Node.Add<CsCountDown>();
        (countDown.m_flEnd, countDown.m_write, countDown.m_ended, countDown.m_nShown) = (flEnd, write, ended, -1);
        countDown.Enabled = true;
        countDown.Update();
    }

    protected override void Update()
    {
        var nLeft = Math.Max(0, (int)(m_flEnd - Time.Real));
        if (nLeft != m_nShown)
            Get<Label>().Text = m_write(m_nShown = nLeft);
        if (Time.Real < m_flEnd)
            return;
        Enabled = false;
        m_ended?.Invoke();
    }
}
