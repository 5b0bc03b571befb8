/*
 * Lets several players befriend, block and reward each other, with one client as the main view and
 * others joined, sent away or brought back as needed. Away leaves behind a hero whose player is
 * offline, and Return logs him in again with his token. Online partners come from Play, and their
 * requests are usually sent through the friend manager, while the answers are tapped on the page.
 * Find and Write handle the search window. Waiting for one player's question or list before the
 * next deed keeps the order of events certain.
 */
using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>Friends, blocking and presents between players, some of whom are offline.</summary>
public sealed class FriendTests : PageTest
{
    /// <summary>
    /// Row already ends in 0, so it always means the first friend on the list.
    /// </summary>
    const string Question = "PanelTimerModal/FriendModal",
        Row = "Friend/Scroll View/Viewport/Content/ToggleFriendItem0",
        Deeds = "PopupUserReference/ImageBackground/ButtonList/";
    const string Search = "PopupSearchFriend/ImageBackground/",
        Bar = "FriendBotFrame/ImageBackground/",
        Present = "PopupPresent/ImageBackground/";

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.OwnDia) = (8, 100);

    void Find(string name)
    {
        Write(name);
        Tap(Search + "ButtonSearch");
    }

    /// <summary>
    /// Typing starts without a tap on the field, so it relies on the search window taking the
    /// keyboard within two steps of opening.
    /// </summary>
    void Write(string name)
    {
        Tap(Bar + "AddFrame/ButtonAdd");
        Steps(2);
        Me.App.Input.Type(name);
        Steps(2);
    }

    /// <summary>A player who has a hero but is offline.</summary>
    Tests.Server.Player Away(string name)
    {
        // The hero is created over a plain connection, which is then closed. The returned player
        // still holds the token and hero id that Return needs later.
        var player = Join();
        player.LogIn();
        player.Create(name);
        player.Channel.Dispose();
        Settle();
        return player;
    }

    [Fact]
    public void An_offline_player_can_accept_a_friend_request_when_he_returns()
    {
        var bo = Away("Bo");
        Open(EnMainMenu.Friend);
        Assert.True(Me.Shown("Friend/NoFriend"));
        // Written in lower case on purpose: the search has to find Bo all the same.
        Find("bo");
        Picture("friend-search");
        // Nothing can be requested until a row of the result has been selected.
        Assert.False(IsReady(Search + "ButtonAdd"));
        Tap(Search + "Scroll View/Viewport/Content/ToggleSearchFriendInfo0");
        Tap(Search + "ButtonAdd");
        // Bo is offline, so the request stays open on the sender's side until he comes back and
        // answers.
        Assert.Single(Me.Do(() => CsFriendManager.Instance.FriendApplicationList));

        var back = Return(bo.Token, bo.HeroId);
        Until(() => back.Shown(Question));
        Picture(back, "friend-question");
        back.Tap(Question + "/Buttons/Button1");
        Steps(8);
        Assert.False(back.Shown(Question));
        Tap(Search + "ButtonClose");
        Picture("friends");
        Assert.Contains("Bo", Read(Row + "/TextLevelName"));

        Me.Do(() => CsGameEventUIToUI.Instance.OnEventCloseAllPopup());
        Steps(4);
        Tap("PopupMiniChat");
        Tap("PopupChat/ImageBackGround/ChatChannel/Toggle6");
        Tap("PopupChat/ImageBackGround/ButtonFriendList");
        Picture("chat-friends");
        Tap("PopupChat/ImageBackGround/TextFriendList/Scroll View/Viewport/Content/ButtonOneToOne0");
        Assert.Equal("Bo", Read("PopupChat/ImageBackGround/ImageTop/TextName"));
        Tap("PopupChat/ImageBackGround/ImageTop/ButtonExit");
        Open(EnMainMenu.Friend);

        // Bo ends the friendship, and Ayla sees it as soon as she opens the list again.
        back.Do(() => CsFriendManager.Instance.SendFriendDelete([Me.HeroId]));
        Steps(6);
        Me.Do(() => Hub.OnEventCloseAllPopup());
        Open(EnMainMenu.Friend);
        Steps(4);
        Assert.True(Me.Shown("Friend/NoFriend"));
        Assert.Empty(Me.Errors.Concat(back.Errors));
    }

    [Fact]
    public void A_search_result_names_the_player_that_was_searched_for()
    {
        Open(EnMainMenu.Friend);
        Write("Nobo");
        Lag = 40;
        TapQuickly(Search + "ButtonSearch");
        // The field is changed while the search for Nobo is still on its way. A message built from
        // the field's present text would name Ayla.
        Me.Do(() => Scenes.GetNode(Search + "InputField").Get<TextField>().Text = "Ayla");
        Tap(Search + "ButtonSearch");
        Assert.Equal("No other player has a hero called Nobo.", Read(Search + "TextSearch"));
    }

    [Fact]
    public void Friends_can_be_deleted_and_blocked_players_cannot_send_requests()
    {
        var (bo, cai) = (Play("Bo"), Play("Cai"));
        foreach (var other in (SceneClient[])[bo, cai])
        {
            // The requests come one at a time, each answered before the next, so Bo is the first
            // friend on the list and Cai the second.
            other.Do(() => CsFriendManager.Instance.Befriend(Me.HeroId));
            Until(() => Me.Shown(Question));
            Tap(Question + "/Buttons/Button1");
        }
        Open(EnMainMenu.Friend);
        Tap(Bar + "AddFrame/ButtonDelete");
        Tap(Row);
        Picture("friends-delete");
        Tap(Bar + "DeleteFrame/ButtonSelectDelete");
        // Row was Bo, so Cai is the one who stays.
        Assert.Equal("Cai", Assert.Single(Me.Do(() => CsFriendManager.Instance.FriendList)).Name);
        Tap(Bar + "DeleteFrame/ButtonCancel");

        // Opens Bo's profile through the event directly, without looking for him on a page.
        Me.Do(() => Hub.OnEventOpenUserReference(new(bo.HeroId, "Bo", 1, 1, 1, 1, 1, 0)));
        Settle();
        Picture("other-hero-deeds");
        Tap(Deeds + "ButtonBlackList");
        Assert.False(Me.Shown(Deeds + "ButtonFriendAdd"));
        Me.App.Input.KeyDown(Key.Escape);
        // Bo was deleted without doing anything himself. His client fetches its list again before
        // he asks, so that it no longer works with the old friendship.
        bo.Do(() => CsFriendManager.Instance.SendFriendList());
        Settle(5);
        bo.Do(() => CsFriendManager.Instance.Befriend(Me.HeroId));
        Settle(5);
        // Bo is told by a window that it didn't work, and no question reaches the player who
        // blocked him.
        Assert.True(bo.Shown("PanelModal"));
        Assert.False(Me.Shown(Question));

        Open(EnMainMenu.Friend, EnSubMenu.BlackList);
        Picture("friends-blocked");
        Tap("BlackList/BlackList/Viewport/Content/BlackListItem0/BlackListFrame/ButtonDelete");
        Assert.True(Me.Shown("BlackList/BlackList/Text"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_former_friend_who_asks_again_is_announced_by_his_own_name()
    {
        var (bo, cai) = (Play("Bo"), Play("Cai"));
        var said = new List<string>();
        // Collects every toast from here on, so the texts can be compared in order at the end.
        Me.Do(() => Hub.EventToastMessage += (_, text) => said.Add(text));
        foreach (var other in (SceneClient[])[bo, cai])
        {
            other.Do(() => CsFriendManager.Instance.Befriend(Me.HeroId));
            Until(() => Me.Shown(Question));
            Tap(Question + "/Buttons/Button1");
        }
        bo.Do(() => CsFriendManager.Instance.SendFriendDelete([Me.HeroId]));
        Steps(6);
        bo.Do(() => CsFriendManager.Instance.Befriend(Me.HeroId));
        // Nobody answers a question this time: the third toast has to come from Bo's new request
        // alone. Cai was the last to be announced before it, so a leftover name would show up
        // here.
        Until(() => said.Count == 3);
        Assert.Equal(["Bo is your friend now.", "Cai is your friend now.", "Bo is your friend now."], said);
    }

    [Fact]
    public void Whoever_did_not_fit_on_the_list_is_asked_about_again_when_there_is_room()
    {
        foreach (var other in (SceneClient[])[Play("Bo"), Play("Cai")])
            other.Do(() => CsFriendManager.Instance.Befriend(Me.HeroId));
        Settle();
        // The limit drops to one after both requests have arrived. Both can thus be accepted, but
        // the second no longer fits.
        Game.Run(() => Game.Data.Config.friendMaxCount = 1);
        for (var i = 0; i < 2; i++)
        {
            Until(() => Me.Shown(Question));
            Tap(Question + "/Buttons/Button1");
        }
        // Which of the two got the place doesn't matter. The test remembers the name and later
        // expects the other one.
        var friend = Assert.Single(Me.Do(() => CsFriendManager.Instance.FriendList));
        Me.Do(() => Hub.OnEventCommonModalClose()); // the list is full
        Me.Do(() => CsFriendManager.Instance.SendFriendDelete([friend.Id]));
        // No new request is sent. The question comes back by itself because the deletion made
        // room.
        Until(() => Me.Shown(Question));
        Tap(Question + "/Buttons/Button1");
        Assert.NotEqual(friend.Name, Assert.Single(Me.Do(() => CsFriendManager.Instance.FriendList)).Name);
    }

    [Fact]
    public void A_player_who_was_blocked_can_be_asked_again()
    {
        var bo = Away("Bo");
        // Each deed gets time to be answered before the next one begins, as the later ones build
        // on its result.
        void Do(Action<CsFriendManager> deed) { Me.Do(() => deed(CsFriendManager.Instance)); Settle(5); }
        Do(friends => friends.Befriend(bo.HeroId));
        Do(friends => friends.SendBlacklistEntryAdd(bo.HeroId));
        Do(friends => friends.SendBlacklistEntryDelete(bo.HeroId));
        // Blocking has dropped the open request, and lifting the block doesn't revive it. This
        // empty list is also what makes the single request below a new one.
        Assert.Empty(Me.Do(() => CsFriendManager.Instance.FriendApplicationList));
        Do(friends => friends.Befriend(bo.HeroId));
        Assert.Single(Me.Do(() => CsFriendManager.Instance.FriendApplicationList));
    }

    [Fact]
    public void A_present_reaches_an_offline_player_and_is_paid_for_once()
    {
        var bo = Away("Bo");
        Me.Do(() => Hub.OnEventOpenUserReference(new(bo.HeroId, "Bo", 1, 1, 1, 1, 1, 0)));
        Settle();
        Tap(Deeds + "ButtonPresent");
        Tap(Present + "ImageItemList/TogglePresentItemSlot1");
        Picture("present");
        Give(Me);
        // 100 gems less 40 for the present. Paying twice would leave 20.
        Assert.Equal("60", Read(Present + "ImageGoods/Text"));

        var back = Return(bo.Token, bo.HeroId);
        var present = Assert.Single(back.Do(() => CsPresentManager.Instance.CsHeroReceivedPresentList));
        // The present waited for Bo while he was away, and its 42 points were counted for him as
        // well.
        Assert.Equal(
            ("Ayla", 2, 42),
            (present.SenderName, present.Present!.PresentId, back.Do(() => CsPresentManager.Instance.WeeklyPresentPopularityPoint))
        );
        const string thanks = "PopupBless/ImageBackground/FrameRightPresent/Scroll View/Viewport/Content/ItemPresent0";
        back.Tap("PanelMenuTop/ButtonBless");
        Settle(3);
        back.Tap("PopupBless/ImageBackground/FrameLeft/TogglePresent");
        Settle();
        Picture(back, "present-received");
        back.Tap(thanks + "/ButtonReply");
        Settle(3);
        Assert.False(back.Shown(thanks));
        // The sender gets a toast that names Bo. An empty text stands in when there is none, so
        // the assertion fails with a readable message.
        Assert.Contains(
            "Bo",
            Me.Do(() =>
                Scenes.GetNode("PanelToast").FindAll<Label>().Select(label => label.Text).FirstOrDefault(text => text.Contains("thank"))
                ?? ""
            )
        );

        // The second present is answered with a present, which closes the thank-you window.
        Give(Me);
        // Prepare gives Bo's hero on the server the level and gems for a present of his own. The
        // next line sets the gems in his client too, as it isn't told of this change.
        Game.Run(() => Prepare(Game.People.Hero(back.HeroId)!));
        back.Do(() => back.Hero.OwnDia = 100);
        back.Tap(thanks + "/ButtonPresent");
        Settle(3);
        Assert.True(back.Shown("PopupPresent"));
        Give(back);
        // The sender's window stays open for another present, while Bo's closes and takes the
        // answered entry with it.
        Assert.Equal((true, false, false), (Me.Shown("PopupPresent"), back.Shown("PopupPresent"), back.Shown(thanks)));
        Assert.Empty(Me.Errors.Concat(back.Errors));

        // Sends the present selected in the client's open window and confirms the question about
        // it. The waits let the answer arrive before the caller looks at the result.
        void Give(SceneClient client)
        {
            client.Tap(Present + "ButtonPresent");
            Settle(3);
            client.Tap("PanelModal/CommonModal/Buttons/Button1");
            Settle(5);
        }
    }

    [Fact]
    public void Thanks_for_one_present_leave_the_others()
    {
        const string presents = "PopupBless/ImageBackground/FrameRightPresent/Scroll View/Viewport/Content/ItemPresent";
        var bo = Play("Bo");
        // The number serves twice, as the present's id and as the expected length of the list: 1
        // after the first, 2 after the second.
        foreach (var present in (int[])[1, 2])
        {
            bo.Do(() => CsPresentManager.Instance.SendPresentSend(Me.HeroId, present));
            Until(() => Me.Do(() => CsPresentManager.Instance.CsHeroReceivedPresentList.Count) == present);
        }
        Tap("PanelMenuTop/ButtonBless");
        Lag = 60;
        // The thanks for the first present are still under way when the second row's button is
        // tapped. When the answer comes, it must remove the entry it belongs to and not the one
        // used last.
        TapQuickly(presents + "0/ButtonReply");
        TapQuickly(presents + "1/ButtonPresent");
        // Row 1 vanishes when one entry is left, which shows that the answer has arrived.
        Until(() => !Me.Shown(presents + "1"));
        Assert.Equal(2, Assert.Single(Me.Do(() => CsPresentManager.Instance.CsHeroReceivedPresentList)).Present!.PresentId);
    }

    /// <summary>
    /// Values are rounded down: 59 seconds are 0 minutes, and 3 hours 20 minutes are 3 hours. A
    /// span of 365 days still counts as 12 months and 396 days as a year, so the change to years
    /// lies between them.
    /// </summary>
    public static TheoryData<double, string> Deaths => new()
    {
        { 59, "0 min ago" },
        { 3 * 3600 + 1200, "3 h ago" },
        { 20 * 86400, "20 d ago" },
        { 40 * 86400, "1 mo ago" },
        { 365 * 86400, "12 mo ago" },
        { 396 * 86400, "1 y ago" },
    };

    /// <summary>
    /// A fixed moment is passed in, so the result doesn't depend on the day the test runs.
    /// </summary>
    [Theory]
    [MemberData(nameof(Deaths))]
    public void The_time_since_a_death_is_shown_in_the_largest_full_unit(double seconds, string text) =>
        Assert.Equal(text, Me.Do(() => CsPopupBlackList.Ago(new(2026, 5, 4, 12, 0, 0), TimeSpan.FromSeconds(seconds))));
}
