/*
 * Represents a mail with its attachments. Init turns the packet's title and content into display
 * text once, so the properties only return stored strings, while the time left is worked out anew
 * at each read.
 */
using ClientCommon;

namespace Mrvn;

[Packet<PDMail>]
public partial class CsMail
{
    /// <summary>The text itself; with any other type, it is a key of the text table.</summary>
    const int kTextType_Plain = 1;

    [From("id"), As("Id")] readonly Guid m_guid;
    [As(null)] readonly int m_nTitleType;
    [As(null)] readonly int m_nContentType;
    [As(null)] string m_strTitle;
    [As(null)] string m_strContent;
    /// <summary>
    /// Kept as a moment on the Time.Real clock, not as a duration. With 60 seconds left at time 100
    /// it holds 160, so RemaingTime gives 30 at time 130 and 0 from time 160 on.
    /// </summary>
    [Deadline, From("remainingTime"), As(null)] readonly float m_flRemaingTime;
    bool m_bReceived;
    [From("attachments")] readonly List<CsMailAttachment> m_listCsMailAttachment;

    /// <summary>
    /// Reads the two type fields, so they have to be set before this runs.
    /// </summary>
    partial void Init(PDMail packet) =>
        (m_strTitle, m_strContent) = (Text(m_nTitleType, packet.title), Text(m_nContentType, packet.content));

    public string Title => m_strTitle;
    public string Content => m_strContent;
    public float RemaingTime => Math.Max(0, m_flRemaingTime - Time.Real);

    /// <summary>There are still attachments to receive.</summary>
    public bool HasGifts => !m_bReceived && m_listCsMailAttachment.Count > 0;

    /// <summary>
    /// Title and content have types of their own, so one can be plain text while the other is a
    /// key.
    /// </summary>
    static string Text(int nType, string strText) => nType == kTextType_Plain ? strText : CsConfiguration.Instance.GetString(strText);
}

[Packet<PDMailAttachment>]
public partial class CsMailAttachment
{
    readonly CsItem m_csItem;
    [From("itemCount")] readonly int m_nCount;
    [From("itemOwned")] readonly bool m_bOwned;
}
