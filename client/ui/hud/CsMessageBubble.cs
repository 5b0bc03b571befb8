namespace Mrvn;

/// <summary>A speech bubble. It hides itself a few seconds after it is shown.</summary>
public class CsMessageBubble : Component
{
    float m_flRemainSec;
    float m_flTime;

    protected override void Shown() => m_flRemainSec = CsGameConfig.Instance.ChattingBubbleDisplayDuration;

    protected override void Update()
    {
        if (Time.Now <= m_flTime + 1)
            return;
        m_flTime = Time.Now;
        if (m_flRemainSec > 0 && --m_flRemainSec <= 0)
            Node.Active = false;
    }
}
