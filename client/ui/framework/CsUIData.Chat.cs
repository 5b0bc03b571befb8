namespace Mrvn;

// Keeps chat messages and announcements, so that the chat can still show them after it has been closed.
public partial class CsUIData
{
    /// <summary>Keeps only the latest lines of each channel and of each whispered conversation.</summary>
    public void AddChattingMessage(CsChattingMessage message)
    {
        m_listCsChattingMessage.Add(message);
        if (m_listCsChattingMessage.Count(message.IsSameChannel) > CsGameConfig.Instance.ChattingDisplayMaxCount)
            m_listCsChattingMessage.Remove(m_listCsChattingMessage.Find(message.IsSameChannel)!);
    }
}
