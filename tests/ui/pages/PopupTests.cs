/*
 * Checks how popups are drawn, closed and waited for, using two tiny layouts held in memory. The
 * board popup appends a word to Told for each draw, event or awaited note, so one string
 * comparison checks both the number and the order of calls. A test opens the board first, because
 * OpenNote passes _board along, and then runs steps so that pending work is done before the
 * asserts.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>Behaviour that all pages and popups rely on.</summary>
public sealed class PopupTests()
    : UiTest(new TextSource { ["GUI/Board.ui"] = "box Board class=CsPopupBoard", ["GUI/Note.ui"] = "box Note class=CsPopupNote" })
{
    public class CsPopupNote : Popup
    {
        protected override void Draw() { }
    }

    public sealed class CsPopupBoard : Popup
    {
        public string Told = "";

        [Hears("EventBagChanged")]
        protected override void Draw() => Told += "draw ";

        void OnEventMailDelete() => Told += "deleted ";

        public void Await() => WhenOpen<CsPopupNote>(_ => Told += "note ");
    }

    CsPopupBoard _board = null!;

    void OpenBoard()
    {
        _board = App.Do(() => Popup.Open<CsPopupBoard>("GUI/Board", Scenes.FindFirst<CsSceneMainUI>()!)!);
        Steps(1);
    }

    void OpenNote() => App.Do(() => Popup.Open<CsPopupNote>("GUI/Note", _board));

    [Fact]
    public void A_page_is_drawn_once_after_several_events()
    {
        OpenBoard();
        // Opening gave the first "draw". The mail handler runs for its event, while the two bag
        // changes around it share one later draw.
        App.Do(() => { Hub.OnEventBagChanged(); Hub.OnEventMailDelete(default); Hub.OnEventBagChanged(); });
        Steps(2);
        Assert.Equal("draw deleted draw ", _board.Told);
        // A change that arrives while the page is inactive isn't lost: it is drawn once when the
        // page is active again.
        App.Do(() => { _board.Node.Active = false; Hub.OnEventBagChanged(); });
        Steps(2);
        Assert.Equal("draw deleted draw ", _board.Told);
        _board.Node.Active = true;
        Steps(1);
        Assert.Equal("draw deleted draw draw ", _board.Told);
    }

    [Fact]
    public void Escape_closes_the_topmost_popup_and_popups_close_with_their_page()
    {
        OpenBoard();
        OpenNote();
        Steps(1);
        App.Input.KeyDown(Key.Escape);
        Steps(1);
        Assert.Equal((false, true), (Scenes.FindNode("PopupList/Note") != null, _board != null));
        OpenNote();
        OpenNote();
        Assert.Equal(2, Scenes.GetNode("PopupList").Children.Length);
        App.Do(Hub.OnEventCloseAllPopup);
        Steps(1);
        Assert.Empty(Scenes.GetNode("PopupList").Children);
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(6, false)]
    public void Waiting_for_another_page_ends_after_a_few_seconds(int seconds, bool acts)
    {
        OpenBoard();
        App.Do(_board.Await);
        // A second counts as ten steps, so the note opens after 30 or 60 steps.
        Steps(seconds * 10);
        OpenNote();
        Steps(3);
        Assert.Equal(acts, _board.Told.Contains("note"));
    }
}
