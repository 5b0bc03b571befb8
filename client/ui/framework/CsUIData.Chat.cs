namespace Mrvn;

// What has been said and announced. The chat shows it from here, also after it was closed.
public partial class CsUIData
{
    /// <summary>Whose talks these are.</summary>
    [As(null)] Guid m_guidListener;

    /// <summary>Each channel keeps its latest lines, and so do two heroes who whisper.</summary>
    public void AddChattingMessage(CsChattingMessage message)
    {
        m_listCsChattingMessage.Add(message);
        if (m_listCsChattingMessage.Count(message.IsSameChannel) > CsGameConfig.Instance.ChattingDisplayMaxCount)
            m_listCsChattingMessage.Remove(m_listCsChattingMessage.Find(message.IsSameChannel)!);
    }

    /// <summary>Another hero of this or another account doesn't read them.</summary>
    public void ForgetTalksOfOthers(Guid guidHeroId)
    {
        if (m_guidListener == guidHeroId)
            return;
        m_guidListener = guidHeroId;
        m_listCsChattingMessage.Clear();
        m_listOneToOne.Clear();
    }
}
