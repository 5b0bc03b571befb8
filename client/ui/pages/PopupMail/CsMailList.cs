/*
 * Lists MyHero.MailList and lets the player choose one mail, receive all or delete all. A click
 * stores the id in UI.MailId and raises EventMailSelected, which both this list and CsMailInfo
 * name in their Hears attribute. Once a second, expired mail is dropped from the local list and
 * the remaining times are drawn again.
 */
namespace Mrvn;

/// <summary>The hero's mail, newest first.</summary>
public class CsMailList : CsPopupSub
{
    Template m_goToggleMail;

    protected override void InitializeUI()
    {
        GetLabel("TextNoMail").Text = Text("A03_TXT_00003");
        Bind("ButtonReceiveAll", "A03_BTN_00001", OnClickMailReceiveAll);
        Bind("ButtonDeleteAll", "A03_BTN_00003", CsCommandEventManager.Instance.SendMailDeleteAll);
    }

    /// <summary>Always opens with the newest mail selected. Mail arriving later doesn't change the selection.</summary>
    protected override void Shown()
    {
        base.Shown();
        UI.MailId = default;
    }

    [Hears("EventMailSelected", "EventNewMail", "EventMailReceive", "EventMailReceiveAll")]
    protected override void Draw()
    {
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goToggleMail, MyHero.MailList, DrawMail, UI.ChosenMail, OnChooseMail);
        Get<Node>("TextNoMail").Active = MyHero.MailList.Count == 0;
        UI.DisplayButtonInteractable(Get<Button>("ButtonReceiveAll"), MyHero.CheckNoticeMail());
    }

    static void DrawMail(Node slot, CsMail csMail)
    {
        GetLabel(slot, "TextName").Text = csMail.Title;
        GetLabel(slot, "TextDesc").Text = csMail.Content;
        const int hour = 3600;
        GetLabel(slot, "TextTimeValue").Text = Times.Left(csMail.RemaingTime);
        // Exactly 3600 seconds left still gives grey, 3599 gives white.
        slot.Get<Label>("TextTimeValue").Color = csMail.RemaingTime >= hour ? UI.ColorGray : UI.ColorWhite;
        slot.Get("ImageAttach").Active = csMail.HasGifts;
    }

    // The server deletes expired mail without notice.
    protected override void EverySecond()
    {
        // RemoveAll returns how many were removed, so the event is raised only if something
        // expired. UI.ChosenMail is read after the removal; if it is null, the event carries the
        // default id.
        if (MyHero.MailList.RemoveAll(mail => mail.RemaingTime <= 0) > 0)
            Hub.OnEventMailSelected(UI.ChosenMail?.Id ?? default);
        // Needed even if nothing expired, because the time labels count down.
        Redraw();
    }

    /// <summary>
    /// The assignment is evaluated before the call, so UI.MailId already holds the new id when the
    /// listeners run.
    /// </summary>
    static void OnChooseMail(CsMail csMail) => Hub.OnEventMailSelected(UI.MailId = csMail.Id);

    static void OnClickMailReceiveAll()
    {
        if (MyHero.CanReceiveAnyMail([.. MyHero.MailList]))
            CsCommandEventManager.Instance.SendMailReceiveAll();
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A03_TXT_02002"));
    }

    /// <summary>After a deletion the first mail is selected.</summary>
    void OnEventMailDelete()
    {
        Get<ScrollView>("Scroll View").ToStart();
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A03_TXT_02005"));
    }

    void OnEventMailDeleteAll() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A03_TXT_02004"));
}
