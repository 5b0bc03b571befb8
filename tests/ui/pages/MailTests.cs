/*
 * Reads, claims and deletes mail through the mail page while the server sends more. Send delivers
 * a message from the server and waits briefly for it to arrive; Rows turns the visible list into
 * one line of text, so order and selection can be compared together. The second test fills the bag
 * to show that attachments can still join a stack that has room.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class MailTests : PageTest
{
    void Send(string title, params (int, int)[] gifts)
    {
        Game.Run(() => Game.The<Mails>().Send(Game.People.Hero(Me.HeroId)!, title, "LETTER_TEXT_REST", gifts));
        Steps(4);
    }

    /// <summary>
    /// Titles from top to bottom, with a star after the selected one: "Second First*" means that
    /// Second is on top and First is open. Inactive rows are skipped, so an empty mailbox gives an
    /// empty text.
    /// </summary>
    string Rows => Me.Do(() => string.Join(" ", Scenes.GetNode("MailList/Scroll View/Viewport/Content").Children
        .Where(row => row.Active).Select(row => row.Get<Label>("TextName").Text + (row.Get<Toggle>().On ? "*" : ""))));

    [Fact]
    public void Mail_can_be_read_claimed_and_deleted_while_more_arrives()
    {
        Open(EnMainMenu.Mail);
        // With no mail at all, both buttons must do nothing and raise no error.
        Tap("MailInfo/MailInfo/ButtonReceive");
        Tap("MailList/ButtonDeleteAll");
        Assert.Equal(("", "-"), (Rows, Read("MailInfo/MailInfo/TextMailName")));
        Send("First", (Ids.Item.Potion, 5));
        Send("Second");
        // New mail goes on top but doesn't take the selection away from the one being read.
        Assert.Equal(("Second First*", "First"), (Rows, Read("MailInfo/MailInfo/TextMailName")));
        Picture("mail");

        var potions = Me.Do(() => CsGameData.Instance.MyHeroInfo!.GetItemCount(Ids.Item.Potion));
        // Mail can't be deleted while its attachment is unclaimed. Enter claims it, and after that
        // the delete button works.
        Assert.False(IsReady("MailInfo/MailInfo/ButtonDelete"));
        Me.App.Input.LookUp();
        Me.App.Input.KeyDown(Key.Enter);
        Me.App.Input.KeyUp(Key.Enter);
        Settle(9);
        Assert.Equal(potions + 5, Me.Do(() => CsGameData.Instance.MyHeroInfo!.GetItemCount(Ids.Item.Potion)));
        Tap("MailInfo/MailInfo/ButtonDelete");
        Assert.Equal(("Second*", "Second"), (Rows, Read("MailInfo/MailInfo/TextMailName")));

        Send("Third", (Ids.Item.Potion, 5));
        Tap("MailList/ButtonDeleteAll");
        Assert.Equal("Third*", Rows); // mail with attachments is never deleted

        // When reopened, the list starts with the newest mail.
        Tap("MailList/Scroll View/Viewport/Content/ToggleMail0");
        // Fourth arrives while the page is closed, so the earlier selection of Third must not be
        // restored.
        Me.Do(() => Hub.OnEventCloseAllPopup());
        Send("Fourth");
        Open(EnMainMenu.Mail);
        Assert.Equal(("Fourth* Third", "Fourth"), (Rows, Read("MailInfo/MailInfo/TextMailName")));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void With_a_full_bag_attachments_that_fit_onto_existing_stacks_can_be_claimed()
    {
        Game.Run(() =>
        {
            var (bag, hero) = (Game.The<Inventory>(), Game.People.Hero(Me.HeroId)!);
            // The whetstone comes first, because it needs a slot of its own before the rest are
            // filled. Full stacks of boxes then take a new slot each time, until none is free.
            bag.Give(hero, Ids.Item.Whetstone, 1, owned: true, 0);
            while (bag.FreeSlotsOf(hero) > 0)
                bag.Give(hero, Ids.Item.SupplyBox, Game.Data.StackOf(Ids.Item.SupplyBox), owned: true, 0);
        });
        Send("Fits", (Ids.Item.Whetstone, 5));
        Open(EnMainMenu.Mail);
        Tap("MailList/ButtonReceiveAll");
        // The 5 attached join the 1 already there; no free slot is needed.
        Assert.Equal(6, Me.Do(() => CsGameData.Instance.MyHeroInfo!.GetItemCount(Ids.Item.Whetstone)));
    }
}
