/*
 * Keeps the hero's mails and the open party applications and invitations in three separate lists.
 * AddBelongings delivers the mails at login through AddMails, which passes them one by one to
 * AddMail. Mails are found and removed by their Guid, applications and invitations by their
 * number.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The mailbox, newest first, and pending invitations and applications between the hero and parties.</summary>
public partial class CsMyHeroInfo
{
    /// <summary>
    /// Each mail goes to the front, so the array's order is reversed: a, b, c ends up as c, b, a.
    /// Mails already in the list stay behind the new ones, since nothing is cleared.
    /// </summary>
    public void AddMails(PDMail[]? mails)
    {
        foreach (var mail in mails ?? [])
            AddMail(mail);
    }

    public void AddMail(PDMail mail) => m_listCsMail.Insert(0, new(mail));
    public CsMail? GetMail(Guid guidMail) => m_listCsMail.Find(guidMail, mail => mail.Id);
    public void RemoveMail(Guid guidMail) => m_listCsMail.RemoveFirst(guidMail, mail => mail.Id);

    public void RemoveMails(Guid[] guidMails)
    {
        foreach (var guidMail in guidMails)
            RemoveMail(guidMail);
    }

    public void AddPartyApplication(CsPartyApplication csPartyApplication) => m_listCsPartyApplication.Add(csPartyApplication);
    public CsPartyApplication? GetPartyApplication(long lNo) => m_listCsPartyApplication.Find(lNo, application => application.No);
    public void RemovePartyApplication(long lNo) => m_listCsPartyApplication.RemoveFirst(lNo, application => application.No);

    public void AddPartyInvitation(CsPartyInvitation csPartyInvitation) => m_listCsPartyInvitation.Add(csPartyInvitation);
    public CsPartyInvitation? GetPartyInvitation(long lNo) => m_listCsPartyInvitation.Find(lNo, invitation => invitation.No);
    public void RemovePartyInvitation(long lNo) => m_listCsPartyInvitation.RemoveFirst(lNo, invitation => invitation.No);
}
