/*
 * Draws the title, text and attachments of UI.ChosenMail and sends the receive and delete commands
 * for it. No copy of the mail is kept: Draw reads the selection anew each time, and both button
 * handlers read it again at the moment of the click.
 */
namespace Mrvn;

/// <summary>The selected mail with its attachments.</summary>
public class CsMailInfo : CsPopupSub
{
    Template m_goItemSlot;

    protected override void InitializeUI()
    {
        Bind("MailInfo/ButtonReceive", "A03_BTN_00005", OnClickMailReceive);
        Bind("MailInfo/ButtonDelete", "A03_BTN_00004", () => CsCommandEventManager.Instance.SendMailDelete(UI.ChosenMail!.Id));
    }

    [Hears("EventMailSelected", "EventNewMail", "EventMailReceive", "EventMailReceiveAll", "EventMailDelete", "EventMailDeleteAll")]
    protected override void Draw()
    {
        var info = Get<Node>("MailInfo");
        var csMail = UI.ChosenMail;
        info.Active = csMail != null;
        // Without a chosen mail the whole node is hidden, buttons included, so the click handlers
        // can count on UI.ChosenMail being set.
        if (csMail == null)
            return;
        GetLabel(info, "TextMailName").Text = csMail.Title;
        GetLabel(info, "TextDesc").Text = csMail.Content;
        StartAnew(info, csMail.Id);
        info.Get("Scroll View").Active = csMail.HasGifts;
        Rows.Fill(info.Get("Scroll View/Viewport/Content"), m_goItemSlot, csMail.MailAttachmentList, DrawAttachment);
        // HasGifts goes to one button as it is and to the other negated, so a mail can be deleted
        // only once it holds no gifts.
        UI.DisplayButtonInteractable(info.Get<Button>("ButtonReceive"), csMail.HasGifts);
        UI.DisplayButtonInteractable(info.Get<Button>("ButtonDelete"), !csMail.HasGifts);
    }

    static void DrawAttachment(Node slot, CsMailAttachment attachment) =>
        UI.DisplayItem(slot, attachment.Item, attachment.Owned, attachment.Count);

    static void OnClickMailReceive()
    {
        if (MyHero.CanReceiveAnyMail([UI.ChosenMail]))
            CsCommandEventManager.Instance.SendMailReceive(UI.ChosenMail!.Id);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A03_TXT_02001"));
    }
}
