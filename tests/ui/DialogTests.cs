/*
 * Opens questions, timed questions and notices on the main screen and checks which of them are
 * shown and which presses count. Tests call a panel directly or raise an event of Hub inside
 * App.Do, let time pass with Steps, and press with Tap, TapTooSoon or a key. The steps between
 * opening and pressing matter, because a question that has just appeared ignores presses for a
 * moment.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>Questions, short notices and banners on the main screen.</summary>
public sealed class DialogTests : UiTest
{
    /// <summary>
    /// Splits at the first slash: "Canvas2/PanelToast/TextList" gives the scene node Canvas2 and
    /// then PanelToast/TextList below it. A path needs a slash, or the whole text is looked up
    /// again below the node of that name.
    /// </summary>
    static Node Layer(string path) => Scenes.GetNode(path.Split('/')[0]).Get(path[(path.IndexOf('/') + 1)..]);

    [Fact]
    public void A_question_asked_by_an_answer_stays_open()
    {
        var modal = Layer("Canvas3/PanelModal").Get<CsPanelModal>();
        // The answer opens the next question in the same panel, so a panel that closed itself
        // after running the answer would take "Again?" away with it.
        App.Do(() => modal.Choice("Lost", () => modal.Choice("Again?", "OK"), "Retry"));
        Steps(2);
        var button = modal.Get<Node>("CommonModal/Buttons/Button1");
        Tap(button);
        TapTooSoon(button); // a double click must not answer what nobody has read yet
        Assert.Equal(("Again?", true), (modal.Get<Label>("CommonModal/TextMessage").Text, modal.IsOpen));
        Steps(3);
        Tap(button);
        Assert.False(modal.IsOpen);

        var heard = "";
        App.Do(() => modal.Choice("Sure?", () => heard += modal.IsOpen, "Yes", null, "No", bAutoClose: true));
        Steps(3);
        Tap(button);
        // The callback appends IsOpen as text at the moment of the answer. One "False" means that
        // it ran once, and only after the panel had closed.
        Assert.Equal("False", heard);
    }

    /// <summary>Enter presses both what asks and the answer.</summary>
    [Theory, InlineData(.6f, ""), InlineData(1.1f, "Bought")]
    public void A_second_impatient_press_does_not_answer_what_the_first_one_has_asked(float seconds, string expected)
    {
        var (modal, heard) = (Layer("Canvas3/PanelModal").Get<CsPanelModal>(), "");
        App.Do(() => modal.Choice("Buy it?", Ask, "OK", null, "No", bAutoClose: false));
        Steps(60);
        // The first press comes after 1.1 s and answers "Buy it?", which opens "Sure?" in the same
        // panel. The second must be ignored after a pause of .6 s and count after 1.1 s.
        foreach (var pause in (float[])[1.1f, seconds])
        {
            App.Step(pause);
            App.Input.KeyDown(Key.Enter);
            App.Input.KeyUp(Key.Enter);
            Steps(1);
        }
        Assert.Equal(expected, heard);

        void Ask() => modal.Choice("Sure?", () => heard = "Bought", "OK", null, "No", bAutoClose: true);
    }

    [Fact]
    public void A_press_meant_for_a_question_does_not_answer_the_one_that_replaces_it()
    {
        var modal = Layer("Canvas3/PanelModal").Get<CsPanelModal>();
        var heard = "";
        foreach (var question in (string[])["Buy it? ", "Leave? "])
        {
            App.Do(() => modal.Choice(question, () => heard += question, "Yes", null, "No", bAutoClose: true));
            Steps(1);
        }
        // "Leave? " has just replaced "Buy it? " under the same button. The press must answer
        // neither: the old question is gone and the new one is too fresh.
        TapTooSoon(modal.Get<Node>("CommonModal/Buttons/Button1"));
        Assert.Equal(("", true), (heard, modal.IsOpen));
        Steps(3);
        Tap(modal.Get<Node>("CommonModal/Buttons/Button1"));
        // Only "Leave? " has been heard, so the callback of the replaced question was dropped and
        // not kept for later.
        Assert.Equal(("Leave? ", false), (heard, modal.IsOpen));
    }

    [Fact]
    public void Withdrawing_a_question_leaves_a_newer_one_open()
    {
        var modal = Layer("Canvas3/PanelModal").Get<CsPanelModal>();
        App.Do(() => modal.Choice("Still waiting", "OK"));
        // Remembers which question is on show. Once "Lost" has replaced it, closing with this
        // older value must do nothing.
        var waiting = modal.Asked;
        App.Do(() => modal.Choice("Lost", "OK"));
        App.Do(() => modal.CloseIfStill(waiting));
        Assert.True(modal.IsOpen);
        App.Do(() => modal.CloseIfStill(modal.Asked));
        Assert.False(modal.IsOpen);
    }

    [Fact]
    public void News_waits_until_the_player_has_answered()
    {
        var modal = Layer("Canvas3/PanelModal").Get<CsPanelModal>();
        // The label may still hold its last text when the panel is closed, so a closed panel
        // counts as "".
        string Shown() => modal.IsOpen ? modal.Get<Label>("CommonModal/TextMessage").Text : "";
        void Ask(string text, Action? yes) => Hub.OnEventConfirm(text, "Yes", yes, "No", null, true);
        // "Sure?" is asked only by the answer to "Leave?", when the alert is already waiting, and
        // still has to come before it.
        App.Do(() => Ask("Leave?", () => Ask("Sure?", null)));
        App.Do(() => Hub.OnEventAlert("You were promoted"));
        // Each round waits until presses count, compares the text and answers it. The last entry
        // stands for a closed panel with nothing left to show.
        foreach (var text in (string[])["Leave?", "Sure?", "You were promoted", ""])
        {
            Steps(3);
            Assert.Equal(text, Shown());
            if (modal.IsOpen) Tap(modal.Get<Node>("CommonModal/Buttons/Button1"));
        }
    }

    [Theory]
    [InlineData(Key.Enter, true)]
    [InlineData(Key.Escape, false)]
    public void A_key_answers_a_question_but_not_the_one_it_has_just_opened(Key key, bool yes)
    {
        var modal = Layer("Canvas3/PanelModal").Get<CsPanelModal>();
        // Nullable, so that a question without an answer differs from one answered with No.
        bool? answer = null;
        // Pressed and released before the question exists, like the press that opened it. Only the
        // later press is meant as an answer: Enter for the first button, Escape for the second.
        App.Input.KeyDown(key);
        App.Input.KeyUp(key);
        App.Do(() => modal.Choice("Sure?", () => answer = true, "Yes", () => answer = false, "No", bAutoClose: true));
        Steps(4);
        App.Input.KeyDown(key);
        Steps(1);
        Assert.Equal((yes, false), (answer, modal.IsOpen));
    }

    [Fact]
    public void Questions_from_other_players_count_down_side_by_side()
    {
        var panel = Layer("Canvas3/PanelTimerModal").Get<CsPanelTimerModal>();
        var end = App.Do(() => Time.Real) + 4.95f;
        App.Do(() =>
        {
            // Only {0} is replaced by the seconds. Other braces stay as they are, and a text
            // without {0} gets the countdown at its end. An end of 0 means no countdown, so
            // "Friends?" stays bare.
            panel.Choice(EnTimerModalType.GuildModal, "Come, {name}!", null, null, end);
            panel.Choice(EnTimerModalType.NationModal, "War in {0} s", null, null, end);
            panel.Choice(EnTimerModalType.FriendModal, "Friends?", null, () => panel.CloseTimerModal(EnTimerModalType.FriendModal), 0);
        });
        // Fractions of a second are dropped: 4.95 s before the end shows as 4 s.
        Assert.Equal("Come, {name}! 4 s", Text("GuildModal"));
        Steps(20);
        Picture("calls");
        Assert.Equal(("Come, {name}! 2 s", "War in 2 s", "Friends?"), (Text("GuildModal"), Text("NationModal"), Text("FriendModal")));
        Tap(panel.Node.Get("FriendModal/Buttons/Button2"));
        Assert.Equal("GuildModal NationModal", string.Join(" ", panel.Node.Children.Select(c => c.Name)));
        App.Do(() => { panel.CloseTimerModal(EnTimerModalType.GuildModal); panel.CloseTimerModal(EnTimerModalType.NationModal); });
        // The panel has to switch itself off once the last of its questions has been closed.
        Assert.False(panel.Node.Active);

        string Text(string kind) => panel.Get<Label>(kind + "/TextMessage").Text;
    }

    [Fact]
    public void A_double_click_answers_only_one_of_two_questions()
    {
        var panel = Layer("Canvas3/PanelTimerModal").Get<CsPanelTimerModal>();
        var heard = "";
        foreach (var type in (EnTimerModalType[])[EnTimerModalType.FriendModal, EnTimerModalType.PartyModal])
            App.Do(() => panel.Choice(type, $"{type}?", () => { heard += type; panel.CloseTimerModal(type); }, null, 0));
        Steps(4);
        Tap(panel.Node.Get("FriendModal/Buttons/Button1"));
        // PartyModal has been open as long as FriendModal, so its wait must start afresh when it
        // moves, or the second click would answer it.
        TapTooSoon(panel.Node.Get("PartyModal/Buttons/Button1")); // it has moved there
        Assert.Equal("FriendModal", heard);
        Steps(3);
        Tap(panel.Node.Get("PartyModal/Buttons/Button1"));
        Assert.Equal("FriendModalPartyModal", heard);
    }

    [Fact]
    public void At_most_three_texts_are_shown_with_the_newest_first()
    {
        App.Do(() =>
        {
            // Five texts arrive at once, the second of another type. The limit holds across both
            // types, so 1 and 2 give way to 5, 4 and 3.
            for (var i = 1; i <= 5; i++)
                Hub.OnEventToastMessage(i == 2 ? EnToastType.ContentOpen : EnToastType.Normal, i.ToString());
        });
        Steps(16);
        Assert.Equal(["5", "4", "3"], Layer("Canvas2/PanelToast/TextList").Children.Select(t => t.Get<Label>("Text").Text));
        Steps(30);
        Assert.Empty(Layer("Canvas2/PanelToast/TextList").Children);
    }

    [Fact]
    public void Notices_wait_until_the_hero_has_arrived()
    {
        var (panel, fade) = (Layer("Canvas2/PanelToast"), Layer("Canvas3/PanelFade").Get<CsPanelFade>());
        App.Do(() =>
        {
            fade.StartFadeOut(.1f);
            Hub.OnEventMyHeroLevelUp();
            Hub.OnEventToastChangeBattlePower(Hero.BattlePower - 60);
            Hub.OnEventNotice("The server restarts in five minutes");
            Hub.OnEventToastMessage(EnToastType.Normal, "+300 gold");
        });
        Steps(9);
        // While the screen is dark, the panel holds just the empty TextList; the three banners and
        // the text are held back, not lost.
        Assert.Equal((1, 0), (panel.Children.Length, panel.Get<Node>("TextList").Children.Length));
        App.Do(() => fade.StartFadeIn(.1f));
        Steps(10);
        Assert.Equal(["BattleChangeToast", "LevelUpToast", "SystemToast", "TextList"], panel.Children.Select(c => c.Name).Order());
        Assert.Single(panel.Get<Node>("TextList").Children);
    }

    [Fact]
    public void Banners_show_what_has_changed()
    {
        var panel = Layer("Canvas2/PanelToast");
        App.Do(() =>
        {
            // The event takes the former battle power. The banner works out the difference from
            // the present one, here 1,200.
            Hub.OnEventToastChangeBattlePower(Hero.BattlePower - 1200);
            Hub.OnEventMyHeroLevelUp();
            Hub.OnEventToastChangeArea(EnToastType.ChangeAreaContinent, "Lakewatch", "Vael", false);
        });
        Steps(8);
        Picture("banners-live");
        Assert.Equal("1,200", panel.Get<Label>("BattleChangeToast/ImageBackground/TextChangeValue").Text);
        Steps(27);
        Assert.Equal(CsUIData.Instance.ColorRed, Layer("Canvas/Popup/AreaToast").Get<Label>("TextName1").Color);
        Assert.EndsWith(Hero.BattlePower.ToString("#,##0"), panel.Get<Label>("BattleChangeToast/ImageBackground/TextBattlePower").Text);
        Steps(60);
        // TextList is the container for short texts and stays, while each banner must have removed
        // itself.
        Assert.Equal(["TextList"], panel.Children.Select(c => c.Name));
        Assert.Empty(Layer("Canvas/Popup").Children);
    }

    [Fact]
    public void News_texts_scroll_through_one_after_another()
    {
        App.Do(() => { Hub.OnEventNotice("First"); Hub.OnEventNotice(new string('x', 50)); });
        Steps(90);
        Picture("news-live");
        var toast = Layer("Canvas2/PanelToast/SystemToast");
        var (text, scroll) = (toast.Get<Label>("Scroll View/Viewport/Content/Text"), toast.Get<ScrollView>("Scroll View"));
        Assert.Equal("First", text.Text);
        Assert.InRange(scroll.Horizontal, .4f, .6f);
        // The second text replaces the first in the same label, so the toast found earlier is
        // still the right one to ask.
        Steps(150);
        Assert.Equal(50, text.Text.Length);
        Steps(200);
        // The variable still refers to the node; comparing equal to null is how a destroyed node
        // shows itself here.
        Assert.True(toast == null);
    }
}
