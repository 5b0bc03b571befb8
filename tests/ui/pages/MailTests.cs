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

    string Rows => Me.Do(() => string.Join(" ", Scenes.GetNode("MailList/Scroll View/Viewport/Content").Children
        .Where(row => row.Active).Select(row => row.Get<Label>("TextName").Text + (row.Get<Toggle>().On ? "*" : ""))));

    [Fact]
    public void Somebody_reads_takes_and_deletes_while_more_arrives()
    {
        Open(EnMainMenu.Mail);
        Tap("MailInfo/MailInfo/ButtonReceive");
        Tap("MailList/ButtonDeleteAll");
        Assert.Equal(("", "-"), (Rows, Read("MailInfo/MailInfo/TextMailName")));
        Send("First", (Ids.Item.Potion, 5));
        Send("Second");
        Assert.Equal(("Second First*", "First"), (Rows, Read("MailInfo/MailInfo/TextMailName")));
        Picture("mail");

        var potions = Me.Do(() => CsGameData.Instance.MyHeroInfo!.GetItemCount(Ids.Item.Potion));
        Assert.False(IsReady("MailInfo/MailInfo/ButtonDelete"));
        Tap("MailInfo/MailInfo/ButtonReceive");
        Assert.Equal(potions + 5, Me.Do(() => CsGameData.Instance.MyHeroInfo!.GetItemCount(Ids.Item.Potion)));
        Tap("MailInfo/MailInfo/ButtonDelete");
        Assert.Equal(("Second*", "Second"), (Rows, Read("MailInfo/MailInfo/TextMailName")));

        Send("Third", (Ids.Item.Potion, 5));
        Tap("MailList/ButtonDeleteAll");
        Assert.Equal("Third*", Rows);       // gifts are never thrown away
        Assert.Empty(Me.Errors);
    }
}
