/*
 * Raises several notices at once and follows them frame by frame, to check that they neither
 * overlap nor get lost. The visible places are compared in pairs by Covers, while Shown counts the
 * lines in the text list. Other tests hold a notice back, withdraw it, or open panels beside it
 * and compare the frames again.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>Notices at the top of the screen.</summary>
public sealed class NoticeTests : UiTest
{
    /// <summary>
    /// Paths below MainUI. The first test requires each of them to be seen at least once, so a new
    /// place also needs something that makes it appear.
    /// </summary>
    static readonly string[] s_places =
    [
        "Canvas/Popup/PopupSceneryQuest", "Canvas/Popup/AreaToast", "Canvas2/PanelToast/LevelUpToast",
        "Canvas2/PanelToast/TextList", "Canvas3/PanelTimerModal",
    ];

    /// <summary>A view counts down while the hero gains a level on the way, arrives somewhere and is invited to a party.</summary>
    [Theory]
    [InlineData(1280, 1)]
    [InlineData(1024, 1.3f)]
    public void None_covers_another_and_none_is_lost(int width, float texts)
    {
        // Everything is requested within one call, so the notices compete for room from the first
        // frame.
        App.Do(() =>
        {
            (App.Screen.Pixels, App.Screen.TextScale) = (new(width, 720), texts);
            Popup.Open("GUI/MainUI/PopupSceneryQuest", layer: Scenes.GetNode("Canvas/Popup"))!.Destroy(after: 6);
            foreach (var text in (string[])["+2016 experience", "+300 gold", "Your inventory is full. Make room first."])
                Hub.OnEventToastMessage(EnToastType.Normal, text);
            Hub.OnEventMyHeroLevelUp();
            Hub.OnEventToastChangeArea(EnToastType.ChangeAreaContinent, "Lakewatch", "Aldermark", true);
        });
        var (seen, read) = (new HashSet<string>(), new Dictionary<string, int>());
        // The invitation comes at frame 70 and is withdrawn at frame 100, which leaves frames
        // before and after it to watch the others alone.
        for (var i = 0; i < 120; i++)
        {
            if (i == 70) App.Do(() => Ask(true));
            if (i == 100) App.Do(() => Ask(false));
            Steps(1);
            if (i is 8 or 75) Picture($"notices-{width}-{i}");
            // An active node may still be faded out or collapsed, so it only counts with some
            // opacity and height.
            var shown = s_places
                .Select(path => (Path: path, Node: Scenes.GetNode("MainUI").Find(path)))
                .Where(notice => notice.Node is { ActiveInTree: true, Rect: { Alpha: > 0, Height: > 0 } })
                .ToArray();
            seen.UnionWith(shown.Select(notice => notice.Path));
            // Counts the frames in which each text is in the list.
            foreach (var text in Scenes.GetNode("PanelToast/TextList").Children.Select(text => text.Get<Label>("Text").Text))
                read[text] = read.GetValueOrDefault(text) + 1;
            // Compares each pair once: three visible notices give 1-2, 1-3 and 2-3. Starting after
            // the current one avoids comparing a notice with itself.
            foreach (var (one, two) in shown.SelectMany((one, at) => shown[(at + 1)..].Select(two => (one, two))))
                Assert.False(Covers(one.Node!, two.Node!), $"after {i} frames, {one.Path} and {two.Path}");
        }
        // Without this the test would pass if nothing were shown at all.
        Assert.Equal(s_places.Order(), seen.Order());
        Assert.Equal(3, read.Count);
        // Each message must stay for about 30 frames, so none is cut short to make room for the
        // next.
        Assert.All(read, text => Assert.InRange(text.Value, 25, 35));
    }

    static int Shown() => Scenes.GetNode("PanelToast/TextList").Children.Length;

    [Fact]
    public void A_notice_disappears_when_it_is_no_longer_true()
    {
        var isTrue = true;
        // The lambda reads the local variable each time it is called, so changing isTrue later
        // changes the answer for the notice already on screen.
        App.Do(() => Hub.OnEventToastMessageWhile("The quest goes on when you close this.", () => isTrue));
        Steps(20);
        Assert.Equal(1, Shown());
        isTrue = false;
        Steps(3);
        Assert.Equal(0, Shown());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_ordinary_notice_waits_until_a_film_or_the_loading_screen_is_over(bool isFilm)
    {
        App.Do(() =>
        {
            // Must come before the message, which would otherwise be requested while nothing holds
            // it back.
            Show(true);
            Hub.OnEventToastMessage(EnToastType.Normal, "+300 gold");
        });
        Steps(20);
        Assert.Equal(0, Shown());
        App.Do(() => Show(false));
        Steps(5);
        Assert.Equal(1, Shown());

        void Show(bool isOn)
        {
            if (isFilm) CsIngameData.Instance.Directing = isOn;
            else Scenes.GetNode("MainUI").Get("Canvas3/PanelLoading").Active = isOn;
        }
    }

    /// <summary>Some players keep the chat open for hours, or read what their next goal is, and go on fighting.</summary>
    [Theory]
    [InlineData("PopupChat/ImageBackGround")]
    [InlineData("PanelAttainment/Attainment")]
    [InlineData("PopupChat/ImageBackGround", "PanelAttainment/Attainment")]
    public void News_and_battle_power_cover_neither_what_is_open_at_the_side_nor_the_name_of_the_target(params string[] sides)
    {
        var target = Scenes.GetNode("PanelTargetGUI").Get("ImageMonsterTargetGUI");
        App.Do(() =>
        {
            target.Active = true;
            // With one side, both conditions look at the same entry. With two, the chat has to be
            // first and the attainment last.
            if (sides[0].Contains("Chat")) Scenes.GetNode("PopupMiniChat").Get<Button>().Click();
            if (sides[^1].Contains("Attainment")) CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment();
            Hub.OnEventToastSystem("The giants are back in Candle Bay and the Gilder Wood.");
            // Passes a value 60 below the present power, so there is a difference to report.
            Hub.OnEventToastChangeBattlePower(Hero.BattlePower - 60);
        });
        Steps(5);
        // Characters 5 to 8 tell the cases apart: "Chat", "Atta", or "ChatAtta" for both.
        Picture("news-" + string.Concat(sides.Select(side => side[5..9])));
        var (news, power) = (Scenes.GetNode("PanelToast/SystemToast"), Scenes.GetNode("PanelToast/BattleChangeToast/ImageBackground"));
        // The news must be fully opaque, since a faded notice would prove nothing about covering.
        Assert.Equal((1, false), (news.Rect.Alpha, Covers(news, power)));
        foreach (var other in (Node[])[.. sides.Select(Scenes.GetNode), target, Scenes.GetNode("PanelSkill/ButtonSkill2")])
            Assert.False(Covers(news, other) || Covers(power, other), $"{other}");
    }

    static void Ask(bool ask)
    {
        if (ask)
            Hub.OnEventTimerConfirm(EnTimerModalType.PartyModal, "Ysolde invites you to her party.", () => { }, () => { }, 0);
        else
            Hub.OnEventTimerModalClose(EnTimerModalType.PartyModal);
    }

    /// <summary>
    /// Corner 0 has the smallest coordinates and corner 2 the largest. Touching edges don't count,
    /// and vertically neither does an overlap of up to 1: heights 0 to 50 and 49 to 80 are apart, 0
    /// to 50 and 48 to 80 are not.
    /// </summary>
    static bool Covers(Node one, Node two)
    {
        var (a, b) = (new Vector2[4], new Vector2[4]);
        one.Rect.Corners(a);
        two.Rect.Corners(b);
        return a[0].X < b[2].X && b[0].X < a[2].X && a[0].Y + 1 < b[2].Y && b[0].Y + 1 < a[2].Y;
    }
}
