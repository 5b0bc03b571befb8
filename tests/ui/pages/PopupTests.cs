using Mrvn;

namespace Tests.Views;

/// <summary>What all pages and popups rely on.</summary>
public sealed class PopupTests() : UiTest(new TextSource { ["GUI/Board.ui"] = "box Board class=CsPopupBoard", ["GUI/Note.ui"] = "box Note class=CsPopupNote" })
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
    public void A_page_is_drawn_once_after_all_that_happened()
    {
        OpenBoard();
        App.Do(() => { Hub.OnEventBagChanged(); Hub.OnEventMailDelete(default); Hub.OnEventBagChanged(); });
        Steps(2);
        Assert.Equal("draw deleted draw ", _board.Told);
        App.Do(() => { _board.Node.Active = false; Hub.OnEventBagChanged(); });
        Steps(2);
        Assert.Equal("draw deleted draw ", _board.Told);
        _board.Node.Active = true;
        Steps(1);
        Assert.Equal("draw deleted draw draw ", _board.Told);
    }

    [Fact]
    public void Escape_closes_the_topmost_and_nothing_stays_without_its_page()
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
    public void Nobody_waits_long_for_a_page(int seconds, bool acts)
    {
        OpenBoard();
        App.Do(_board.Await);
        Steps(seconds * 10);
        OpenNote();
        Steps(3);
        Assert.Equal(acts, _board.Told.Contains("note"));
    }
}
