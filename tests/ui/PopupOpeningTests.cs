/*
 * Requests popups the way the main screen does and checks where they appear. Own supplies a tiny
 * template for each entry in s_wishes, with a marked child, so the tests need no real pages and
 * can still tell which template was used. Further tests cover requests that arrive while a menu is
 * loading, and a template whose class doesn't exist.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>Popups requested from the main screen open in the right place with the right template.</summary>
public sealed class PopupOpeningTests() : UiTest(s_own)
{
    /// <summary>
    /// Template is the path without its extension, Place is where the popup must end up, and Ask
    /// requests it. Ask is a delegate, so nothing is requested until a test runs it.
    /// </summary>
    sealed record Wish(string Template, string Place, Action Ask)
    {
        /// <summary>The child by which a test recognises the template.</summary>
        public string Mark => "Made" + Path.GetFileName(Template);
    }

    /// <summary>
    /// The keys become the names of the test cases. An entry added here gets its template and its
    /// test without further changes.
    /// </summary>
    static readonly Dictionary<string, Wish> s_wishes = new()
    {
        ["support"] = new("GUI/PopupSupport/PopupSupport", "Canvas2/PopupSupport", () => Menu(EnMainMenu.Support)),
        ["day"] = new("GUI/PopupTodayTask/PopupTodayTask", "Canvas1/PopupTodayTask", () => Menu(EnMainMenu.TodayTask)),
        ["setting"] = new("GUI/PopupSetting/PopupSetting", "Canvas2/PopupSetting", () => Menu(EnMainMenu.Setting)),
        ["war"] = new("GUI/PopupNationWar/PopupNationWar", "Canvas2/PopupNationWar", () => Menu(EnMainMenu.NationWar)),
        ["guilds"] = new("GUI/MainUI/PopupGuildApply", "Canvas2/PanelPopup/PopupGuildApply", () => Menu(EnMainMenu.Guild)),
        ["retrieval"] = new("GUI/PopupRetrieval/PopupRetrieval", "Canvas2/PopupList/PopupRetrieval", () =>
            Hub.OnEventSinglePopupOpen(EnMenuId.Retrieval)
        ),
        ["gift"] = new("GUI/PopupOpenGift/PopupOpenGift", "Canvas2/PopupList/PopupOpenGift", () =>
            Hub.OnEventSinglePopupOpen(EnMenuId.OpenGift)
        ),
        ["rookie"] = new("GUI/PopupRookieGift/PopupRookieGift", "Canvas2/PopupList/PopupRookieGift", () =>
            Hub.OnEventSinglePopupOpen(EnMenuId.RookieGift)
        ),
        ["week"] = new("GUI/PopupOpen7Day/PopupOpen7Day", "Canvas2/PopupList/PopupOpen7Day", () =>
            Hub.OnEventSinglePopupOpen(EnMenuId.Open7Day)
        ),
        ["charging event"] = new("GUI/PopupCharging/PopupChargingEvent", "Canvas2/PopupList/PopupChargingEvent", () =>
            Hub.OnEventSinglePopupOpen(EnMenuId.ChargingEvent)
        ),
        ["small charge"] = new("GUI/PopupCharging/PopupSmallAmountCharging", "Canvas2/PopupList/PopupSmallAmountCharging", () =>
            Hub.OnEventOpenPopupSmallAmountCharging()
        ),
        ["boss"] = new("GUI/PopupFieldBoss/PopupFieldBoss", "Canvas/Popup/PopupFieldBoss", () => Hub.OnEventOpenPopupFieldBoss()),
        ["ordeal"] = new("GUI/PopupOrdealQuest/PopupOrdealQuest", "Canvas2/PopupList/PopupOrdealQuest", () =>
            Hub.OnEventOpenPopupOrdealQuest()
        ),
        ["halidom"] = new("GUI/PopupHalidomCollection/PopupHalidomCollection", "Canvas2/PopupList/PopupHalidomCollection", () =>
            Hub.OnEventOpenPopupHalidomCollection(true)
        ),
    };

    /// <summary>
    /// Must stay below s_wishes: static fields are initialised in the order of the text, and Own
    /// would otherwise find null.
    /// </summary>
    static readonly TextSource s_own = Own();

    static TextSource Own()
    {
        var own = new TextSource();
        // For "GUI/PopupSupport/PopupSupport" this makes a file ending in ".ui" whose page has one
        // child, "MadePopupSupport".
        foreach (var wish in s_wishes.Values) own[wish.Template + ".ui"] = "box Page\n  box " + wish.Mark;
        return own;
    }

    public static TheoryData<string> Wishes => [.. s_wishes.Keys];

    static void Menu(EnMainMenu menu) => Hub.OnEventPopupOpen(menu, EnSubMenu.Default, null);

    [Theory]
    [MemberData(nameof(Wishes))]
    public void Each_popup_opens_in_its_place(string name)
    {
        var wish = s_wishes[name];
        // Lets the main screen settle before anything is requested from it.
        Steps(40);
        App.Do(wish.Ask);
        Steps(4);
        // Single also fails if the popup is empty or was filled twice, so this checks the place,
        // the template and the number at once.
        Assert.Equal(wish.Mark, Scenes.GetNode(wish.Place).Children.Single().Name);
    }

    [Fact]
    public void A_menu_that_is_loading_holds_back_other_popups_once()
    {
        Steps(40);
        // All requests are made in one call, without a frame in between in which the guild menu
        // could finish loading.
        App.Do(() =>
        {
            Menu(EnMainMenu.Guild);
            Menu(EnMainMenu.Setting);
            Hub.OnEventOpenPopupFieldBoss();
            // Neither the second menu nor the field boss may have appeared behind the menu that is
            // loading.
            Assert.Null(Scenes.FindNode("PopupSetting") ?? Scenes.FindNode("PopupFieldBoss"));
            // The same request again must succeed, so a popup is held back once and not for good.
            Hub.OnEventOpenPopupFieldBoss();
        });
        Assert.NotNull(Scenes.FindNode("Canvas/Popup/PopupFieldBoss"));
    }
}

/// <summary>
/// A page may have a template before its class is implemented. Requesting it must not leave the player with a blocked screen.
/// </summary>
public sealed class PopupMissingTests()
    : UiTest(new TextSource { ["GUI/PopupFieldBoss/PopupFieldBoss.ui"] = "box PopupFieldBoss class=CsNobodyHasWrittenIt" })
{
    [Fact]
    public void A_popup_that_is_not_implemented_is_logged_once_and_blocks_nothing()
    {
        var told = new List<string>();
        // Collects warnings and anything graver; lesser lines don't matter here.
        App.Logged += line => { if (line.Level >= LogLevel.Warning) told.Add(line.Text); };
        Steps(40);
        // The second request shows that the message isn't repeated and that the first attempt left
        // nothing behind that fails.
        for (var i = 0; i < 2; i++)
        {
            App.Do(() => Hub.OnEventOpenPopupFieldBoss());
            Steps(4);
        }
        // Compares the last word of each line. The list has one entry, so a second warning of any
        // kind would fail too.
        Assert.Equal(["PopupFieldBoss"], told.Select(text => text.Split(' ')[^1]));
        // Another page must still open, which it couldn't if the failed popup kept holding the
        // others back.
        App.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Mail, EnSubMenu.Default, null));
        Assert.NotNull(Scenes.FindNode("Canvas1/PopupMail"));
    }
}
