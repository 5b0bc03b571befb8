/*
 * Collects gifts from mails, deletes mails and takes in new ones. The handlers for a single mail
 * learn which one a response is about from m_guidMailId, which the Send methods store through a
 * callback given to Command. Receiving and deleting share that field, so it is right only while
 * one such command is pending at a time.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsCommandEventManager
{
    Guid m_guidMailId;
    int m_nMailReceiveAllExpectCount;

    public void SendMailReceive(Guid guid) => Command(new MailReceiveCommandBody { mailId = guid }, () => m_guidMailId = guid);

    /// <summary>
    /// Counted when the command goes out, because the response marks mails as received.
    /// </summary>
    public void SendMailReceiveAll() =>
        Command(new MailReceiveAllCommandBody(), () => m_nMailReceiveAllExpectCount = MyHero.MailList.Count(mail => mail.HasGifts));

    public void SendMailDelete(Guid guid) => Command(new MailDeleteCommandBody { mailId = guid }, () => m_guidMailId = guid);

    public void SendMailDeleteAll() => Command(new MailDeleteAllCommandBody());

    void OnEventResMailReceive(int nReturnCode, MailReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A03_ERROR_001", 4))
            return;
        MarkReceived(m_guidMailId);
        MergeRewards(responseBody.changedInventorySlots);
        Hub.OnEventMailReceive(m_guidMailId);
    }

    /// <summary>Whatever doesn't fit into the inventory stays in its mail.</summary>
    void OnEventResMailReceiveAll(int nReturnCode, MailReceiveAllResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        var received = responseBody.receivedMails;
        Array.ForEach(received, MarkReceived);
        MergeRewards(responseBody.changedInventorySlots);
        Hub.OnEventMailReceiveAll(received);
        // With 5 gift mails expected and 3 received, the toast tells that some are left.
        if (received.Length < m_nMailReceiveAllExpectCount)
            Toast("A03_TXT_02002");
    }

    static void MarkReceived(Guid guidMail)
    {
        if (MyHero.GetMail(guidMail) is { } mail)
            mail.Received = true;
    }

    void OnEventResMailDelete(int nReturnCode, MailDeleteResposneBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A03_ERROR_003", 2))
            return;
        MyHero.RemoveMail(m_guidMailId);
        Hub.OnEventMailDelete(m_guidMailId);
    }

    void OnEventResMailDeleteAll(int nReturnCode, MailDeleteAllResponseBody responseBody)
    {
        // Code 101 gets its own toast and leaves the list as it is.
        if (nReturnCode == 101)
            Toast("A03_TXT_02003", EnToastType.Error);
        else if (Succeeded(nReturnCode))
        {
            MyHero.MailList.Clear();
            Hub.OnEventMailDeleteAll();
        }
    }

    void OnEventEvtNewMail(SEBNewMailEventBody eventBody)
    {
        // Added before the Hub is told, since listeners get only the id and need to find the mail
        // by it.
        MyHero.AddMail(eventBody.mail);
        Hub.OnEventNewMail(eventBody.mail.id);
    }
}
