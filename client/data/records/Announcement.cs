/*
 * Holds one notice, whose fields are set once in the constructor, which also logs them, and which
 * sorts by its sort number.
 */
namespace Mrvn;

/// <summary>A notice from the operator, with its page.</summary>
[Properties]
public partial class CsAnnouncement : IComparable
{
    readonly Guid m_guidId;
    readonly string m_strTitle;
    readonly string m_strContentUrl;
    readonly DateTimeOffset m_dtoStartTime;
    readonly DateTimeOffset m_dtoEndTime;
    readonly int m_nSortNo;

    public CsAnnouncement(
        Guid guidId,
        string strTitle,
        string strContentUrl,
        DateTimeOffset dtoStartTime,
        DateTimeOffset dtoEndTime,
        int nSortNo
    )
    {
        (m_guidId, m_strTitle, m_strContentUrl, m_dtoStartTime, m_dtoEndTime, m_nSortNo) = (
            guidId,
            strTitle,
            strContentUrl,
            dtoStartTime,
            dtoEndTime,
            nSortNo
        );
        Log.Info($"{guidId}:{strTitle}:{strContentUrl}:{dtoStartTime}:{dtoEndTime}:{nSortNo}");
    }

    /// <summary>
    /// Lower numbers come first, and equal numbers count as equal. Comparing with null or with
    /// another type throws.
    /// </summary>
    public int CompareTo(object? other) => m_nSortNo.CompareTo(((CsAnnouncement)other!).m_nSortNo);
}
