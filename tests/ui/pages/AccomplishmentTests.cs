/*
 * Follows a hero of level 30 through the page of achievements: a title comes by itself, other
 * rewards are claimed singly or all at once, and a goal reached later is announced. The test
 * changes the server's hero through Game and the client through Me, then compares what the page
 * and the toasts say.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class AccomplishmentTests : PageTest
{
    /// <summary>
    /// List ends without a number; add the index of the row.
    /// </summary>
    const string Page = "Accomplishment/", List = Page + "RightPanel/ScrollViewAccomplishment/Viewport/Content/AccomplishmentItem";

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.Gold) = (30, 25_000);

    [Fact]
    public void Titles_are_granted_automatically_and_other_rewards_are_claimed()
    {
        var toasts = new List<string>();
        Me.Do(() => Hub.EventToastMessage += (_, text) => toasts.Add(text));
        Until(() => Me.Do(() => CsTitleManager.Instance.GetHeroTitle(1)) != null); // for reaching level 30
        Steps(6);
        IsAsStrongAsTheServerSays();

        Open(EnMainMenu.Achievement, EnSubMenu.Accomplishment);
        Picture("achievements");
        Assert.Equal(
            ("First steps", "100 %", true),
            (
                Read(List + "0/AccomplishmentInfo/TextName"),
                Read(List + "0/AccomplishmentInfo/Slider/Text"),
                IsReady(List + "0/ButtonReceive")
            )
        );
        Tap(List + "0/ButtonReceive");
        Assert.Equal(1, Me.Hero.GetItemCount(Ids.Item.DiaPouch));
        // The same row now shows the next goal, which has been reached too.
        Assert.Equal(("Steady steps", true), (Read(List + "0/AccomplishmentInfo/TextName"), IsReady(List + "0/ButtonReceive")));
        Tap(Page + "TopPanel/ButtonReceiveAll");
        // The first tap takes everything that is left, so the second one finds nothing, and each
        // leaves a toast.
        Tap(Page + "TopPanel/ButtonReceiveAll");
        Assert.Equal(["All rewards taken", "There was nothing to take."], toasts[^2..]);
        Assert.False(Me.Do(() => CsAccomplishmentManager.Instance.CheckAccomplishmentNotice()));
        Tap(Page + "LeftPanel/ToggleShowReceiveAccomplishment");
        Picture("achievements-all");

        // A goal reached while playing is announced once.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Gold = 600_000);
        // The server's sheet and the client's record are separate, so both are raised.
        Me.Do(() => CsAccomplishmentManager.Instance.MaxGold = 600_000);
        Steps(90);
        // The many frames before this give a repeated announcement time to show up.
        Assert.Single(toasts, text => text == "Achievement: A full barn");
        Assert.Empty(Me.Errors);
    }
}
