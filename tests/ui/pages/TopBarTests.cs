/*
 * Opens pages from the top bar and the menu grid and checks that Escape closes them, then looks at
 * how the small note beside the buff button shares keys and presses with the game. Buttons lists
 * what can be tapped now, Visit taps one and undoes it, and Pages names the open pages, which is
 * how Visit tells that something changed.
 */
using ClientCommon;
using Mrvn;

namespace Tests.Views;

/// <summary>Opening and closing all menus from the main screen.</summary>
public sealed class TopBarTests : PageTest
{
    const string Bar = "Canvas/PanelMenuTop/", Grid = "Canvas/Popup/PopupMainMenu/ImageDim/ImageBackground/List";

    /// <summary>Buttons that can be clicked now.</summary>
    string[] Buttons(string list) => Me.Do(() => Scenes.FindNode(list) is not { } found ? []
        : found
            .Children.Where(button => button.Active && button.Get<Button>().Interactable && button.Name != "ButtonMenuTop0")
            .Select(button => button.Name!)
            .ToArray()
);

    // Every visible button opens something, and Escape returns to the game.
    [Fact]
    public void Every_button_opens_a_page_that_can_be_closed_again()
    {
        Me.Do(() => CsGameData.Instance.MyHeroInfo!.Level = 30);
        Steps(30);
        Picture("bar");
        // Buttons returns a finished array, so pages that open during the loop don't disturb it.
        foreach (var button in Buttons(Bar + "MenuList")) Visit(() => Tap(Bar + "MenuList/" + button), button);
        Tap(Bar + "MenuList/ButtonMenuTop0");
        Picture("grid");
        for (var group = 1; group <= 5; group++)
        {
            var list = $"{Grid}/ButtonList{group}";
            // A missing list yields no buttons and its loop would pass without testing anything,
            // so the grid is opened first.
            if (Me.Do(() => Scenes.FindNode(Grid) == null)) Tap(Bar + "MenuList/ButtonMenuTop0");
            foreach (var button in Buttons(list))
                Visit(() =>
                {
                    // The Escape at the end of a visit may have closed the grid. Reopening it
                    // doesn't count as a page, as Pages doesn't look under Canvas/Popup.
                    if (Me.Do(() => Scenes.FindNode(list) == null)) Tap(Bar + "MenuList/ButtonMenuTop0");
                    Tap($"{list}/{button}");
                }, button);
        }
    }

    // Some buttons close all menus and open another one.
    [Fact]
    public void A_menu_can_open_in_the_same_frame_in_which_another_closes()
    {
        Open(EnMainMenu.Character);
        Me.Do(() => Hub.OnEventCloseAllPopup());
        Open(EnMainMenu.Vip);
        Steps(6);
        Assert.NotNull(Me.Do(() => CsUIManager.Instance.Get<CsPopupMain>()));
        Me.Do(() => Hub.OnEventCloseAllPopup());
        Steps(6);
        Assert.NotEqual(0, Me.Do(() => Camera.Main!.Mask));
    }

    [Fact]
    public void A_note_beside_a_button_leaves_the_keys_alone()
    {
        Tap("PanelBuff/ButtonBuff");
        Picture("world-bonus");
        Assert.True(Me.Shown("PanelBuff/ButtonClose"));
        var from = Me.Position;
        Me.App.Input.KeyDown(Key.W);
        Steps(20);
        Me.App.Input.KeyUp(Key.W);
        Steps(2);
        Assert.NotEqual(from, Me.Position);
        foreach (var (key, page) in ((Key, string)[])[(CsPopupSetting.HelpKey, "PopupSetting"), (Key.M, "MapArea")])
        {
            // The key of the first round closes the note, so it is opened again for the second.
            if (!Me.Shown("PanelBuff/ButtonClose")) Tap("PanelBuff/ButtonBuff");
            Me.App.Input.KeyDown(key);
            Me.App.Input.KeyUp(key);
            Steps(10);
            Assert.Equal((true, false), (Me.Shown(page), Me.Shown("PanelBuff/ButtonClose")));
            Me.Do(() => Hub.OnEventCloseAllPopup());
            Steps(10);
        }
    }

    [Fact]
    public void A_press_beside_a_note_only_closes_it()
    {
        Me.App.Input.IsMouse = true;
        var (from, meadow) = (Me.Position, new Vector2(800, 250));
        Tap("PanelBuff/ButtonBuff");
        Press();
        // The same press comes twice: the first closes the note and leaves the hero in place, the
        // second moves him.
        Assert.Equal((false, from), (Me.Shown("PanelBuff/ButtonClose"), Me.Position));
        Press();
        Assert.NotEqual(from, Me.Position);

        void Press()
        {
            Me.App.Input.LookUp();
            Me.App.Input.Press(meadow.X, meadow.Y);
            Steps(3);
            Me.App.Input.Release(meadow.X, meadow.Y);
            Steps(40);
        }
    }

    void Visit(Action press, string button)
    {
        // The button's name on both sides of the tuples tells which one failed. Ending with no
        // page open gives the next visit an empty start.
        var before = Pages();
        press();
        Assert.NotEqual((button, before), (button, Pages()));
        Me.App.Input.KeyDown(Key.Escape);
        Me.App.Input.KeyUp(Key.Escape);
        Steps(4);
        Assert.Equal((button, ""), (button, Pages()));
    }

    /// <summary>
    /// Lists active children of those places that look like pages. Places that don't exist are
    /// skipped, and PopupList is left out because it is itself a place whose children are listed,
    /// not a page.
    /// </summary>
    string Pages() =>
        Me.Do(() =>
            string.Join(
                " ",
                new[] { "Canvas1", "Canvas2", "Canvas2/PopupList", "Canvas2/PanelPopup", "Canvas/PanelAttainment" }
        .Select(Scenes.FindNode)
        .Where(place => place != null)
        .SelectMany(place => place!.Children)
        .Where(page =>
            page.Active
            && (page.Name!.StartsWith("Popup", StringComparison.Ordinal) || page.Name == "Attainment")
            && page.Name != "PopupList"
        )
        .Select(page => page.Name)
)
);
}
