/*
 * Plays the guild pages with one hero or several: founding, searching, applying, accepting,
 * offices, donations, skills and the weekly goal. FoundGuild leaves the hero as master on the
 * member list, whereas OpenList keeps him without a guild and shows him three founded by others.
 * Me is the hero whose page Tap, Read and Picture work on; further players come from Play and are
 * steered through their own clients. Settle gives the clients time to hear of each other before a
 * test checks what one did to another.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>Two players and their guild: founding, applying, offices, donations, skills and leaving.</summary>
public sealed class GuildPageTests : PageTest
{
    /// <summary>
    /// Paths to which a row's number is added, counted from zero: Members followed by 0 is the
    /// first member.
    /// </summary>
    const string Apply = "PopupGuildApply/",
        Listed = Apply + "Scroll View/Viewport/Content/SimpleGuildItem",
        Found = Apply + "ImageCreateGuild/ImageBackground/",
        Members = "GuildMember/Scroll View/Viewport/Content/GuildMemberItem",
        Deeds = "PopupUserReference/ImageBackground/ButtonList/";

    protected override void Prepare(Hero hero) =>
        (hero.Sheet.Level, hero.Sheet.NationId, hero.Sheet.Gold, hero.Sheet.OwnDia) = (30, 1, 100_000, 1000);

    /// <summary>
    /// Takes the client as a parameter, because the second player opens the menu too.
    /// </summary>
    static void Press(Tests.Ingame.SceneClient client) => client.Do(() => MenuButtons.Press(EnMenuId.Guild));

    /// <summary>
    /// The name is typed and confirmed with Enter, not set on the field, so the keyboard's way
    /// through the popup is tested as well. Returns when the first member is listed.
    /// </summary>
    void FoundGuild()
    {
        Press(Me);
        Until(() => Me.Shown(Apply + "ButtonCreateGuildPopup"));
        Steps(10);
        Picture("guild-none");
        Tap(Apply + "ButtonCreateGuildPopup");
        Tap(Found + "InputField");
        Me.Do(() => Me.App.Input.Type("Beacon"));
        Picture("guild-found");
        Me.App.Input.KeyDown(Key.Enter);
        Me.App.Input.KeyUp(Key.Enter);
        Until(() => Me.Shown(Members + "0"));
        Steps(4);
    }

    /// <summary>Three players found guilds, and the hero opens the list of them.</summary>
    Tests.Ingame.SceneClient[] OpenList()
    {
        // ToArray matters: a lazy sequence would call Play again whenever it was walked through,
        // and the caller would get other clients than those that founded the guilds.
        var founders = new[] { "Bo", "Cai", "Dov" }.Select(name => Play(name)).ToArray();
        // Bo founds Arch, Cai founds Beacon and Dov founds Candle; the tests rely on this order
        // when they pick a founder or a row.
        foreach (var (founder, guild) in founders.Zip(["Arch", "Beacon", "Candle"]))
            founder.Do(() => CsGuildManager.Instance.SendGuildCreate(guild));
        Settle(9);
        Press(Me);
        Until(() => Me.Shown(Listed + "2"));
        return founders;
    }

    [Fact]
    public void A_guild_menu_that_arrives_late_does_not_cover_what_the_player_has_opened_since()
    {
        FoundGuild();
        Me.Do(() => Hub.OnEventCloseAllPopup());
        // The menu's data now takes long enough for the settings to be opened before it arrives.
        Lag = 30;
        Press(Me);
        Steps(4);
        Open(EnMainMenu.Setting);
        Settle(9);
        Assert.False(Me.Shown(Members + "0"));
        Me.Do(() => Hub.OnEventCloseAllPopup());
        // Asked for again with nothing else open, the page must still appear; a late answer may be
        // ignored, but not the next request.
        Press(Me);
        Until(() => Me.Shown(Members + "0"));
    }

    [Fact]
    public void A_notice_with_many_lines_covers_nothing_and_can_be_scrolled()
    {
        const string board = "GuildMember/GuildNotice/";
        FoundGuild();
        Me.Do(() => CsGuildManager.Instance.SendGuildNoticeSet(string.Join('\n', Enumerable.Range(1, 20))));
        Settle(9);
        var (heading, script) = Me.Do(() => (Scenes.GetNode(board + "TextNotice"), Scenes.GetNode(board + "TextScript")));
        var text = script.FindAll<Label>()[0].Node;
        // At first the notice begins below its heading.
        Assert.True(Top(text) < Top(heading));
        // Zero scrolls to the end, which moves the first lines up past the heading.
        Me.Do(() => script.Get<ScrollView>().Vertical = 0);
        Steps(2);
        Assert.True(Top(text) > Top(heading));

        // The corner with the greatest values is the upper one, as Y grows upwards here; a smaller
        // result lies lower on the screen.
        float Top(Node node) => Me.Do(() => node.Rect.ToScreen(node.Rect.Local.Max).Y);
    }

    [Fact]
    public void An_invalid_guild_name_is_refused_with_a_reason()
    {
        var heard = new List<string>();
        Me.Do(() => Hub.EventToastMessage += (_, text) => heard.Add(text));
        Press(Me);
        Until(() => Me.Shown(Apply + "ButtonCreateGuildPopup"));
        Tap(Apply + "ButtonCreateGuildPopup");
        foreach (var name in new[] { "", "Ninechars", "a b", "___" })
        {
            Me.Do(() => Scenes.GetNode(Found + "InputField").Get<TextField>().Text = name);
            Tap(Found + "ButtonCreateGuild");
        }
        // Four names, but three messages: the empty one is passed over in silence. Ninechars has
        // nine letters, one too many, and the others fail for the space and the underscores.
        Assert.Equal(["A name has at most 8 letters.", "A name can't have spaces.", "This name isn't allowed."], heard);
        Assert.Null(Me.Do(() => CsGuildManager.Instance.Guild));

        // The gems are lowered on the client alone, which is enough to close the button.
        Me.Do(() => Me.Hero.OwnDia = 20);
        Steps(2);
        Picture("guild-poor");
        Assert.False(IsReady(Found + "ButtonCreateGuild"));
    }

    [Fact]
    public void A_search_that_finds_nothing_keeps_the_list()
    {
        var heard = new List<string>();
        Me.Do(() => Hub.EventToastMessage += (_, text) => heard.Add(text));
        OpenList();
        Assert.Equal(["Candle"], Search("and"));
        // Capitals count in a search, so this one finds nothing. The row from the search before
        // stays and the message appears once.
        Assert.Equal(["Candle"], Search("AND"));
        Assert.Equal(["No guild has this name."], heard);
        // An empty search brings the full list back.
        Assert.Equal(["Arch", "Beacon", "Candle"], Search(""));

        // Returns the names in the rows that are shown. Three rows are looked at, as many as there
        // are guilds.
        string[] Search(string name)
        {
            Me.Do(() => Scenes.GetNode(Apply + "InputFieldSearch").Get<TextField>().Text = name);
            Tap(Apply + "ButtonSearch");
            return [.. Enumerable.Range(0, 3).Where(i => Me.Shown($"{Listed}{i}")).Select(i => Read($"{Listed}{i}/TextGuildName"))];
        }
    }

    [Fact]
    public void A_guild_that_refuses_an_application_does_not_stand_in_the_way_of_the_others()
    {
        // The hero's list was opened before this, so the guild that has ended is still among its
        // rows.
        OpenList()[0].Do(() => CsGuildManager.Instance.SendGuildExit()); // which ends his guild
        Settle(9);
        Tap(Apply + "ButtonApplyAll");
        Assert.Equal(0, Applications());
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Tap(Listed + "2/ButtonApply");
        Assert.Equal(1, Applications());
        Tap(Apply + "ButtonApplyAll");
        // Candle already has an application and Arch is gone, so Beacon is the one that is added:
        // 1 becomes 2.
        Assert.Equal(2, Applications());

        int Applications() => Me.Do(() => CsGuildManager.Instance.HeroGuildApplicationList.Count);
    }

    [Fact]
    public void A_hero_who_applies_to_all_guilds_is_only_welcomed_by_the_one_that_has_invited_him()
    {
        OpenList()[0].Do(() => CsGuildManager.Instance.SendGuildInvite(Me.HeroId));
        // The invitation has to be with the hero before he applies, since it is what turns one of
        // his applications into a welcome.
        Until(() => Me.Do(() => CsGuildManager.Instance.HeroGuildInvitationList.Count > 0));
        Tap(Apply + "ButtonApplyAll");
        Settle(9);
        Assert.Equal("Welcome to Arch!", Read("PanelModal/CommonModal/TextMessage"));
    }

    [Fact]
    public void A_second_hero_applies_is_accepted_and_takes_over_the_guild()
    {
        FoundGuild();
        Picture("guild");
        var bo = Play("Bo");
        Press(bo);
        Until(() => bo.Shown("PopupGuildApply/Scroll View/Viewport/Content/SimpleGuildItem0"));
        Settle(3);
        Tap("GuildMember/ButtonApply"); // the list is open when he applies
        bo.Tap("PopupGuildApply/Scroll View/Viewport/Content/SimpleGuildItem0/ButtonApply");
        Settle(9);
        UiTest.Picture(bo.App, "guild-apply");
        Picture("guild-applications");
        // Accepted on the master's page; the checks that follow look at Bo's client for his guild
        // and at the master's for the new row.
        Tap("GuildMember/PopupGuildApply/ImageBackground/Scroll View/Viewport/Content/GuildApplyItem0/ButtonAccept");
        Tap("GuildMember/PopupGuildApply/ImageBackground/ButtonClose");
        Settle(9);
        Assert.Equal("Beacon", bo.Do(() => CsGuildManager.Instance.GuildName));
        Assert.False(bo.Shown("PopupGuildApply"));
        Assert.Equal("Bo", Read(Members + "1/TextHeroName"));

        Tap(Members + "1");
        Picture("guild-deeds");
        Tap(Deeds + "ButtonGuildSubMasterAppoint");
        Settle(9);
        Assert.Equal("Vice master", Read(Members + "1/TextGradeValue"));
        bo.Do(() => CsGuildManager.Instance.SendGuildDonate(3));
        Settle(9);
        // Bo donates on his own client, and the points must show up on the master's open page.
        Assert.Equal("100", Read(Members + "1/TextContributionPoint"));
        Tap(Members + "1");
        Tap(Deeds + "ButtonGuildMasterTransfer");
        Settle(9);
        // The list puts the master first, so Bo moves from row 1 to row 0 when he takes over.
        Assert.Equal(("Bo", "Guild master"), (Read(Members + "0/TextHeroName"), Read(Members + "0/TextGradeValue")));
        Assert.Equal(1, bo.Do(() => CsGuildManager.Instance.MyGuildMemberGrade!.MemberGrade));

        Tap("GuildMember/ButtonExit");
        Me.Tap("PanelModal/CommonModal/Buttons/Button1");
        // A single step, so that the next request goes out while leaving is still under way.
        Steps(1);
        Me.Do(() => CsGuildManager.Instance.SendGuildMemberTabInfo()); // as the page does when there is news of a member
        Settle(9);
        Settle(9);
        // The request for a guild that the hero has just left must neither raise a question nor
        // bring the page back.
        Assert.False(Me.Do(() => CsPanelModal.IsAsking));
        Assert.Null(Me.Do(() => CsGuildManager.Instance.Guild));
        Assert.False(Me.Shown("GuildMember"));
        Assert.Empty(Me.Errors);
        Assert.Empty(bo.Errors);
    }

    [Fact]
    public void A_master_in_another_town_can_accept_one_applicant_after_the_other()
    {
        const string accept = "GuildMember/PopupGuildApply/ImageBackground/Scroll View/Viewport/Content/GuildApplyItem{0}/ButtonAccept";
        FoundGuild();
        Tap("GuildMember/ButtonApply");
        var beacon = Me.Do(() => CsGuildManager.Instance.GuildId);
        foreach (var applicant in new[] { "Bo", "Cai" })
            Play(applicant).Do(() => CsGuildManager.Instance.SendGuildApply(beacon));
        // The second row shows that both applications are in; the lag is raised after that.
        Until(() => Me.Shown(string.Format(accept, 1)));
        Lag = 6;
        Settle(9);
        Me.Tap(string.Format(accept, 0));
        // When the second row disappears, the remaining applicant has moved up to row 0, which is
        // why the same row is tapped again.
        Until(() => !Me.Shown(string.Format(accept, 1)));
        Steps(9); // less than half a second, in which he sees it
        Tap(string.Format(accept, 0));
        Settle(9);
        // The master and the two applicants.
        Assert.Equal(3, Me.Do(() => CsGuildManager.Instance.GuildMemberList.Count));
    }

    [Fact]
    public void Donations_pay_for_guild_skills_and_everything_is_still_there_the_next_day()
    {
        FoundGuild();
        Tap("GuildMember/ButtonDedicate");
        Tap("GuildMember/PopupGuildDonate/ImageBackground/DonateList/DonateItem2/ImageBackground/ButtonDonate");
        Picture("guild-donate");
        Tap("GuildMember/PopupGuildDonate/ImageBackground/ButtonClose");
        Tap("GuildMember/ButtonGuildReward");
        Picture("guild-gifts");
        Tap("GuildMember/PopupGuildReward/ImageBackground/Scroll View/Viewport/Content/GuildRewardItem0/ButtonReceive");
        Assert.Equal(
            "Taken",
            Read("GuildMember/PopupGuildReward/ImageBackground/Scroll View/Viewport/Content/GuildRewardItem0/TextReceiveComplete")
        );

        const string Laboratory = "GuildBuilding/PanelLaboratory/", Lesson = Laboratory + "Scroll View/Viewport/Content/GuildSkillItem0/";
        // The way to the buildings starts from a clean screen, with the popups of the member page
        // closed.
        Me.Do(() => Hub.OnEventCloseAllPopup());
        Steps(4);
        Open(EnMainMenu.Guild, EnSubMenu.GuildBuilding);
        Until(() => Me.Shown("GuildBuilding/PanelBuildingList/GuildContentList/ButtonGuildContent2"));
        Picture("guild-buildings");
        Tap("GuildBuilding/PanelBuildingList/GuildContentList/ButtonGuildContent1");
        Picture("guild-hall");
        Tap("GuildBuilding/PanelLobby/ButtonExit");
        Tap("GuildBuilding/PanelBuildingList/GuildContentList/ButtonGuildContent2");
        Tap(Lesson + "ButtonSkillUp");
        Picture("guild-laboratory");
        Assert.Equal("1 / 10", Read(Lesson + "TextLevel"));
        IsAsStrongAsTheServerSays();

        // The hero comes back with a new client, so the points and the fund it shows can't be left
        // over from the old page.
        var again = Return(Me);
        Assert.Equal((80, 1000L), again.Do(() => (CsGuildManager.Instance.GuildContributionPoint, CsGuildManager.Instance.Fund)));
        Assert.Empty(again.Errors);
    }

    [Fact]
    public void The_goal_chosen_on_Monday_counts_the_help_of_several_days()
    {
        const string activities = "GuildEvent/", week = activities + "PanelLeft/WeeklyReward/";
        FoundGuild();
        Open(EnMainMenu.Guild, EnSubMenu.GuildEvent);
        Tap(week + "ButtonRewardTarget");
        Tap(activities + "PopupRewardTarget/ImageBackground/RewardTarget1/ButtonSelect");
        Tap("PanelModal/CommonModal/Buttons/Button1");
        for (var day = 0; day < 3; day++)
        {
            // Me is replaced by the client that returns a day later, as the helpers have to work
            // on that one from now on. The first day needs no return.
            if (day > 0)
                Me = Return(Me, 24 * 3600);
            Open(EnMainMenu.Guild, EnSubMenu.GuildEvent);
            Tap(week + "ButtonReward"); // too early, so it shows the rewards
            Tap(activities + "PopupDailyReward/ButtonExit");
            // The guild's objective names a content, and its task is what ties it to a deed in the
            // next step.
            var task = Me.Do(() =>
                CsGameData.Instance.GetGuildContent(CsGuildManager.Instance.Guild!.DailyObjectiveContentId)!.TaskId
            );
            // Whichever objective the day has, the first deed with the same task is credited on
            // the server, so the test doesn't depend on which one was drawn.
            Game.Run(() =>
                Game.The<GuildObjectives>()
                    .Did(Game.People.Hero(Me.HeroId)!, Enum.GetValues<Deed>().First(deed => DeedTable.Of(deed).TodayTask == task), 1)
            );
            Settle(5);
        }
        Tap(week + "ButtonReward");
        Tap(week + "ButtonReward"); // only once
        Picture("guild-week");
        // One pouch in spite of two taps, and the second tap doesn't open the list of rewards as
        // the early ones did.
        Assert.Equal((1, false), (Me.Hero.GetItemCount(Ids.Item.DiaPouch), Me.Shown(activities + "PopupDailyReward")));
        Assert.Empty(Me.Errors);
    }
}
