using Mrvn;

namespace Tests.Views;

/// <summary>Whether a list that is filled again stays where the player has scrolled to.</summary>
public sealed class ListTests() : UiTest(
    new TextSource
    {
        ["GUI/Test/Page.ui"] = "box Page\n  toggle Tab at=top-left size=60x40\n  scroll List at=left size=200x100",
        ["GUI/Test/Row.ui"] = "toggle Row h=50",
    }
)
{
    const string Letters = "abcdefgh";

    [Theory]
    [InlineData("ijklmnop", true, false, false, 1)] // a tab shows other things
    [InlineData("bcdefgh", true, false, false, 1)] // a filter leaves one out
    [InlineData(Letters, true, false, false, 0)]
    [InlineData("bcdefgh", false, false, false, 0)] // one has been sold
    [InlineData(Letters, true, true, false, 1)] // the player returns to the tab
    [InlineData(Letters, true, true, true, 0)] // the same, but something is chosen there
    [InlineData(Letters, false, true, false, 0)]
    public void Lists_start_over_only_after_a_tap_on_something_else(string things, bool tapped, bool hidden, bool choice, float place)
    {
        var page = App.Do(() => Assets.Get<Template>("GUI/Test/Page").Create(Scenes.GetNode("Canvas2/PopupList"), "Page"));
        var (content, view) = (page.Get("List/Viewport/Content"), page.Get<ScrollView>("List"));
        void Fill(string letters)
        {
            page.Get("List").Active = true;
            Rows.Fill(content, Assets.Get<Template>("GUI/Test/Row"), letters, (_, _) => { }, 'h', choice ? _ => { } : null);
        }
        App.Do(() => Fill(Letters));
        Steps(2);
        App.Do(() => view.Vertical = 0);
        Steps(1);
        if (hidden) App.Do(() => page.Get("List").Active = false);
        page.Get<Toggle>("Tab").Changed.Add(_ => Fill(things));
        if (tapped) Tap(page.Get("Tab"));
        else App.Do(() => Fill(things));
        Steps(2);
        Assert.Equal(place, view.Vertical);
    }

    /// <summary>The page is drawn again between press and release, as whenever the hero gains something.</summary>
    [Fact]
    public void A_click_counts_although_the_list_is_made_anew_meanwhile()
    {
        var content = App.Do(() => Assets.Get<Template>("GUI/Test/Page").Create(Scenes.GetNode("Canvas2/PopupList"), "Page"))
            .Get("List/Viewport/Content");
        var chosen = "";
        void Fill() => Rows.Fill(
            content,
            Assets.Get<Template>("GUI/Test/Row"),
            Letters.Select(letter => new[] { letter }),
            (_, _) => { },
            choose: thing => chosen += thing[0]
        );
        App.Do(Fill);
        Steps(30);
        var at = App.Do(() => InputFeed.Middle(content.Get("Row0")));
        App.Input.Press(at.X, at.Y);
        Steps(1);
        App.Do(Fill);
        App.Input.Release(at.X, at.Y);
        Steps(1);
        Assert.Equal("a", chosen);
    }
}
