/*
 * Opens the popups and the title page of the intro and checks what a player finds there: servers,
 * recent heroes, text input, announcements and account rules. Servers fills Intro with a small
 * world of regions and groups, and the tests add a user or heroes before they open a view, since
 * the views read this state when shown. Parts of a layout are mostly found by key through its
 * References component, and choices are made by clicking toggles and buttons.
 */
using Mrvn;

namespace Tests.Intro;

public class CharactersPopupTests : CharactersStage
{
    /// <summary>
    /// "recommend" marks the server itself, while "recommendable" only allows the rule of its group
    /// to pick it.
    /// </summary>
    static CsGameServer Server(int id, int group, bool recommend = false, bool recommendable = false) =>
        new(id, id, "Server " + id, group, "", "127.0.0.1", 1, 10, 1, false, false, recommend, recommendable, null);

    // Region 1 has groups 1 and 2, region 2 has group 3. Each group has two servers, numbered from ten times its number.
    void Servers(int rule = 0)
    {
        // The third region gets no groups, for the case in which there is nothing to list.
        Intro.m_listCsGameServerRegion = [new(1, "North"), new(2, "South"), new(3, "Empty")];
        // "region" is an index into the list, so the region's id is one higher.
        foreach (var (region, group) in new[] { (0, 1), (0, 2), (1, 3) })
        {
            var entry = new CsGameServerGroup(group, "Group " + group, region + 1, rule > 0, rule, false, true);
            // Without a rule, server 21 is the marked one. With a rule no server is marked, and
            // the group has to decide.
            entry.GameServerList.AddRange([
                Server(group * 10, group, recommendable: true),
                Server(group * 10 + 1, group, recommend: rule == 0 && group == 2),
            ]);
            Intro.m_listCsGameServerRegion[region].GameServerGroupList.Add(entry);
        }
    }

    /// <summary>
    /// Name of the first visible row that is switched on, or null. Hidden rows are skipped, as a
    /// list may keep spare ones.
    /// </summary>
    static string? Chosen(Node list) => list.Children.FirstOrDefault(row => row.Active && row.Get<Toggle>().On)?.Name;

    /// <summary>
    /// Server 30 is in group 3 of region 2. The ids 0 and 99 belong to no server, so the list opens
    /// at group 2, which holds the marked server 21. A server already chosen opens the player's own
    /// servers instead.
    /// </summary>
    [Theory]
    [InlineData(0, false, "1", "2", "Display1")]
    [InlineData(30, false, "2", "3", "Display1")]
    [InlineData(30, true, "2", "ToggleMyServer", "Display0")]
    [InlineData(99, false, "1", "2", "Display1")]
    public void The_server_list_opens_at_the_players_last_server(int last, bool chosen, string region, string group, string page)
    {
        Servers();
        Intro.m_user = new(1, "a1", last, 0);
        // The second hero has no name yet. He must still get an entry, with an empty text.
        Intro.m_listCsCsUserHero = [new(30, "a", "Ayla", 1), new(30, "b", "", 1)];
        if (chosen) Intro.m_csGameServerSelected = Intro.GetGameServer(last);
        var popup = View<CsPopupServerSelect>("GUI/Intro/PopupServer");
        popup.Show();
        Node Part(string key) => popup.Get<References>()[key]!;
        Assert.Equal((region, group, true), (Chosen(Part("RegionContent")), Chosen(Part("GroupContent")), Part(page).Active));
        if (!chosen) return;
        var row = Assert.Single(Part("MyServerListContent").Children, row => row.Active);
        Assert.Equal(["Ayla", ""], row.Get<Node>("ImageFrame").Children.Select(hero => hero.Get<Label>("Text").Text));
        Assert.True(Part("ButtonRecentServer").Active);
        // The player must be able to leave a region without groups.
        Part("RegionContent").Get<Toggle>("3").Click();
        // The notice replaces the servers of the empty region, but the toggles on the left stay
        // usable. It goes away when a region with groups is chosen.
        Assert.Equal((true, true), (Part("ImageIconPreparing").Active, Part("LeftToggles").Active));
        Part("RegionContent").Get<Toggle>("1").Click();
        Assert.Equal((false, true), (Part("ImageIconPreparing").Active, Part("RightDisplay").Active));
    }

    [Fact]
    public void Long_lists_of_servers_open_where_the_choice_is()
    {
        Servers();
        var groups = Intro.m_listCsGameServerRegion![0].GameServerGroupList;
        // Adds groups 10 to 29 with 20 servers each, numbered from a hundred times the group.
        // Server 2900 is thus the first server of the very last group.
        for (var group = 10; group < 30; group++)
        {
            groups.Add(new(group, "Group " + group, 1, false, 0, false, true));
            groups[^1].GameServerList.AddRange(Enumerable.Range(group * 100, 20).Select(id => Server(id, group)));
        }
        Intro.m_user = new(1, "a1", 2900, 0);
        var popup = View<CsPopupServerSelect>("GUI/Intro/PopupServer");
        popup.Show();
        ScrollView ViewOf(string key) => popup.Get<References>()[key]!.FindAbove<ScrollView>()!;
        // 0 is the bottom of a list and 1 the top: the last group is at the end of its list, and
        // its first server at the start of the other.
        Assert.Equal((0, 1), (ViewOf("GroupContent").Vertical, ViewOf("ServerListContent").Vertical));
        // Scrolled down on purpose, so that the 1 below proves that choosing another group returns
        // to the top.
        ViewOf("ServerListContent").Vertical = 0;
        ViewOf("GroupContent").Get<Toggle>("Viewport/Content/GroupContent/28").Click();
        Assert.Equal(1, ViewOf("ServerListContent").Vertical);
    }

    [Fact]
    public void The_title_page_shows_the_hero_of_the_chosen_server_and_returns_to_the_last_one()
    {
        Servers();
        Intro.m_user = new(1, "a1", 30, 0) { UserId = "me" };
        Intro.m_listCsCsUserHero = [new(30, "a", "Ayla", 1)];
        // Stores the id of the hero last used on server 30, which is how the title page knows whom
        // to name.
        Settings.Set(CsIntroQuickEnter.BuildStorageKey(null, "me", 30), "a");
        Intro.m_csPanelLobby = View<CsPanelLobby>("GUI/Intro/Lobby");
        Assert.Equal(("Server 30", "Ayla"), Lobby());
        Intro.OnClickSelectServer(Intro.GetGameServer(10)!);
        // Ayla lives on server 30, so no hero may be shown for server 10.
        Assert.False(Intro.m_csPanelLobby.Get<Node>("RecentHero").Active);
        // Lobby shows the panel again before reading it, and this return brings back the last
        // server and its hero.
        Assert.Equal(("Server 30", "Ayla"), Lobby());

        (string, string?) Lobby()
        {
            var lobby = Intro.m_csPanelLobby;
            lobby.Show(true, Intro.ResolveRecentServerName(true));
            return (
                lobby.Get<References>()["TextLoginServer"]!.Get<Label>().Text,
                lobby.Get<Node>("RecentHero").Active ? lobby.Get<Label>("RecentHero/TextRecentHero").Text : null
            );
        }
    }

    [Fact]
    public void A_server_group_recommends_by_its_own_rule_if_no_server_is_marked()
    {
        Servers(rule: 1);
        var popup = View<CsPopupServerSelect>("GUI/Intro/PopupServer");
        popup.Show();
        // Only the first server of the group is recommendable, so the rule gives the label to that
        // one.
        Assert.Equal(
            [true, false],
            popup.Get<References>()["ServerListContent"]!.Children.Select(row => row.Get<Node>("ImageLabel").Active)
        );
        Intro.m_listCsGameServerRegion!.Clear();
        popup.Show();
        Assert.True(popup.Get<References>()["ImageIconPreparing"]!.Active);
    }

    /// <summary>
    /// The reason is the beginning of the expected message, for the account or the password, and is
    /// empty for valid input. Spaces around a name are ignored, but three letters, a dash or an
    /// accented letter are refused. Five characters are too few for a password and six spaces are
    /// no password, yet a leading space counts as a character. With both wrong, the account is
    /// reported.
    /// </summary>
    [Theory]
    [InlineData("  Lantern_7 ", "secret", "")]
    [InlineData("abc", "secret", "账号")]
    [InlineData("with-dash", "secret", "账号")]
    [InlineData("zoë1", "secret", "账号")]
    [InlineData(null, "", "账号")]
    [InlineData("lantern", "short", "密码")]
    [InlineData("lantern", "      ", "密码")]
    [InlineData("lantern", " 12345", "")]
    public void Account_names_and_passwords_are_validated(string? account, string secret, string reason)
    {
        Assert.Equal(reason == "", CsOfficialAccount.TryValidate(account, secret, out var given));
        // For valid input the reason is empty and this passes for any text, so the line above
        // carries the check.
        Assert.StartsWith(reason, given);
    }

    [Fact]
    public void A_name_has_a_length_limit_and_other_input_has_none()
    {
        var popup = View<CsPopupCheck>("GUI/Intro/PopupCheck");
        var typed = "";
        // The limit of 8 counts spaces too: "Ay la and more" is cut to "Ay la an". Without an
        // action for refusal, the No button is hidden.
        popup.ShowInput("A01_TXT_00013", "A01_TXT_00014", 8, text => typed = text, null);
        App.Input.Type("Ay la and more");
        App.Step();
        popup.Get<Button>("ButtonOk").Click();
        Assert.Equal(("Ay la an", false), (typed, popup.Get<Node>("ButtonNo").Active));
        // A limit of 0 means no limit.
        popup.ShowInput("A01_TXT_00010", "A01_TXT_00011", 0, text => typed = text, () => typed = "no");
        App.Input.Type("Goodbye, old friend");
        App.Step();
        popup.Get<Button>("ButtonOk").Click();
        Assert.Equal("Goodbye, old friend", typed);
        popup.Get<Button>("ButtonNo").Click();
        Assert.Equal("no", typed);
    }

    [Fact]
    public void An_announcement_shows_its_page_until_the_popup_closes()
    {
        CsAnnouncement News(string title) => new(Guid.NewGuid(), title, $"https://news.test/{title}", default, default, 1);
        var popup = View<CsPopupNotice>("GUI/Intro/PopupNotice");
        var (list, page) = (popup.Get<References>()["ToggleList"]!, popup.Get<References>()["Content"]!);
        popup.Show([News("new hats"), News("old hats")]);
        // The first announcement opens by itself, with the space in its address escaped.
        Assert.Equal("https://news.test/new%20hats", page.Get<WebView>().Address);
        list.Children[1].Get<Toggle>().Click();
        Assert.Equal(("https://news.test/old%20hats", true), (page.Get<WebView>().Address, page.Get<WebView>().IsShown));
        // Hiding must also empty the page, so that nothing of it goes on running behind the game.
        popup.Hide();
        Assert.Equal(("about:blank", false), (page.Get<WebView>().Address, page.Get<WebView>().IsShown));
        popup.Show([News("one")]);
        // The popup was used with two announcements before, so the second toggle must be hidden
        // now.
        Assert.Equal("ToggleNotice0", Assert.Single(list.Children, toggle => toggle.Active).Name);
    }

    [Fact]
    public void A_part_missing_from_a_layout_is_reported_and_the_rest_works()
    {
        // This layout lacks the OK button. The report has to name both the popup and the part, or
        // nobody could find the mistake.
        var popup = View<CsPopupCheck>("GUI/Half");
        Assert.Contains(Lines, line => line.Contains("[PopupCheck]") && line.Contains("ButtonOk"));
        popup.ShowMessage("A01_TXT_00012", null);
        Assert.Equal(CsConfiguration.Instance.GetString("A01_TXT_00012"), popup.Get<Label>("TextGridText").Text);
    }
}
