namespace Mrvn;

// What has been said and announced. The chat shows it from here, also after it was closed.
public partial class CsUIData
{
    /// <summary>Each channel keeps its latest lines, and so do two heroes who whisper.</summary>
    public void AddChattingMessage(CsChattingMessage message)
    {
        m_listCsChattingMessage.Add(message);
        if (m_listCsChattingMessage.Count(message.IsSameChannel) > CsGameConfig.Instance.ChattingDisplayMaxCount)
            m_listCsChattingMessage.Remove(m_listCsChattingMessage.Find(message.IsSameChannel)!);
    }
}
