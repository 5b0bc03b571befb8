/*
 * Plays the way from the start of the program to the game world by letting a Visitor click, type
 * and wait, then checks screens, messages, the log and the client's singletons. Most tests call
 * Serve first and give the visitor a client folder and the address of the gate. Two visitors with
 * the same folder, one after the other, are one player coming back, since the folder keeps the
 * account. Answer and the two HTTP handlers change what the client hears from its server, and they
 * need a visitor whose app is running. Dispose ends the server before it gives up the folder that
 * server and clients share.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using ClientCommon;
using Mrvn;
using Mrvn.Boot;
using Mrvn.Net;
using Mrvn.Rest;
using Server;
using Tests.Boot;
using Tests.Ingame;
using WebCommon;
using Xunit.Abstractions;

namespace Tests.Intro;

/// <summary>From starting the program to entering the world, by mouse and keyboard, with the real local server.</summary>
[Collection("Measured")]
public sealed class RoadTests(ITestOutputHelper output) : IDisposable
{
    readonly TempFolder _home = new();
    /// <summary>
    /// Null until the first Serve. Some tests dispose of the server themselves to break the
    /// connection and leave it in this field, so the next Serve or the end of the test disposes of
    /// it a second time.
    /// </summary>
    LocalServer? _server;

    /// <summary>
    /// The same path on each call, which is what lets a second visitor find the account and the
    /// settings of the first.
    /// </summary>
    string Client => Path.Combine(_home, "client");

    /// <summary>
    /// Starts a server and ends the previous one first, so that the new one can take over its
    /// folder and its ports. The change gets the default options and returns an altered copy. With
    /// the same folder name the new server still knows the accounts and heroes of the old one; with
    /// another name it knows none of them.
    /// </summary>
    LocalServer Serve(Func<ServerOptions, ServerOptions>? change = null, string folder = "server")
    {
        _server?.Dispose();
        var options = new ServerOptions(Path.Combine(_home, folder)) { Content = ContentFolder.Home };
        return _server = LocalServer.Start(change?.Invoke(options) ?? options);
    }

    /// <summary>A program whose content comes from a publisher.</summary>
    static TextSource ByDownload => new() { ["PkgConfig.json"] = """{ "EPlayMode": 2, "Url": "" }""" };

    /// <summary>
    /// The first visitor has to be disposed of before the second starts, because both use the same
    /// folder and the same singletons. Only the folder and the running server carry the account and
    /// the hero over.
    /// </summary>
    [Fact]
    public void A_new_player_creates_a_hero_and_finds_it_on_the_next_visit()
    {
        var clock = Stopwatch.StartNew();
        Serve();
        using (var first = new Visitor(Client, _server!.GateUrl))
        {
            first.EnterLobby(firstVisit: true);
            Assert.Equal(9, Ui.DragThreshold); // a quarter of a centimetre
            output.WriteLine($"title page after {first.Worked.TotalMilliseconds:0} ms of work");
            first.PlayAsGuest();
            first.MakeHero("Ayla");
            first.Until(() => CsGameData.Instance.MyHeroInfo != null, "the hero");
            output.WriteLine($"a hero after {clock.ElapsedMilliseconds} ms, shows included");
            // IsCreateEnter is true for a hero who enters straight after being created. The second
            // visit enters with the same hero and expects false.
            Assert.Equal(("Ayla", true), (CsGameData.Instance.MyHeroInfo!.Name, CsGameData.Instance.MyHeroInfo.IsCreateEnter));
        }
        // The account is known now: no terms, no login, and one click leads straight to the last hero.
        using var second = new Visitor(Client, _server!.GateUrl);
        second.EnterLobby(firstVisit: false);
        second.See("AfterLogin");
        var hero = Scenes.GetNode("TextRecentHero");
        Assert.Equal(("Ayla", "ButtonTouch"), (hero.Get<Label>().Text, Ui.Hit(InputFeed.Middle(hero))?.Name)); // a click on it enters, too
        second.Click("ButtonRecentHero");
        second.See("CharacterSelect/ButtonStart");
        Assert.Equal("Ayla", second.Intro.m_csLobbyHeroSelected!.Name);
        second.Click("ButtonStart");
        second.Until(() => CsGameData.Instance.MyHeroInfo != null, "the hero");
        Assert.False(CsGameData.Instance.MyHeroInfo!.IsCreateEnter);
        second.Click("CharacterSelect/ButtonClose"); // too late, the world is loading
        // The click on the close button must have no effect: the game still appears, and the
        // session is still connected afterwards.
        second.Until(() => Scenes.Find("MainUI") != null, "the game");
        Assert.True(CsMrvnSession.Instance.IsConnected);
    }

    /// <summary>
    /// The first two clicks only record which pages would be opened. Their addresses are fetched
    /// after the visitor is gone, while the server is still running, to prove that they lead to the
    /// right texts.
    /// </summary>
    [Fact]
    public async Task The_terms_can_be_read_before_accepting_them()
    {
        Serve();
        List<string> pages;
        using (var visitor = new Visitor(Client, _server!.GateUrl))
        {
            visitor.Click("Trailer/ButtonSkip", "Terms/ImageBackground/Toggle1/ButtonView", "Terms/ImageBackground/Toggle2/ButtonView");
            pages = visitor.Pages;
            // This is the exception that starting a process throws when the system finds no
            // program for an address. The client then has to show the text in a message of its
            // own.
            visitor.App.Input.OpenPage = _ => throw new System.ComponentModel.Win32Exception();
            visitor.Click("Terms/ImageBackground/Toggle1/ButtonView");
            visitor.Until(() => visitor.Message.StartsWith("Terms of service\n\nBe kind"), "the text where no browser opens");
        }
        using var browser = new HttpClient();
        // WhenAll keeps the order of the pages, so the terms behind Toggle1 come first. Only the
        // first line of each text is compared, which is its title.
        Assert.Equal(
            ["Terms of service", "Privacy notice"],
            (await Task.WhenAll(pages.Select(browser.GetStringAsync))).Select(text => text.Split('\n')[0])
        );
    }

    [Fact]
    public void Assets_come_from_the_server_if_it_provides_them()
    {
        var assets = Path.Combine(_home, "assets");
        // The package is written by an app of its own, which is disposed of before the server
        // starts and the visitor brings the app under test.
        using (var packer = new App())
            packer.Do(() => new Pack.PackageWriter(ContentFolder.Home, Path.Combine(assets, "PC", "3")) { Version = "v1" }.Write());
        Serve(options => options with { Assets = assets });
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        // The version was given to the package above, so finding it here proves that the client
        // runs on the server's package and not on the local content folder.
        Assert.Equal((EPlayMode.HostPlayMode, "v1"), (CsBoot.ActivePlayMode, CsRes.Package!.Version));
    }

    /// <summary>
    /// Presses buttons again, or presses others, while an earlier request may still be open. A
    /// second request or a page opened twice would show up as an unexpected message or as a screen
    /// that should be gone.
    /// </summary>
    [Fact]
    public void Impatient_presses_open_nothing_while_the_server_answers()
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        visitor.Click("ButtonLoginServer", "ButtonGuest");
        visitor.Answer();
        visitor.Click("ButtonGuest");
        visitor.See("AfterLogin");
        Assert.Equal("", visitor.Message); // no question whether to create a second account

        // The first touch opens the list of servers, and the second one goes on with the server
        // chosen there.
        visitor.Click("ButtonTouch", "ServerListContent/1", "ButtonTouch");
        visitor.Click("CharacterCreate/ButtonNext", "CharacterCustomizing/PopupCustomizing/ButtonNext");
        // The close button is pressed right after the hero was ordered. The order wins: the
        // tutorial appears, and the page for the looks must not come back.
        visitor.Click("ButtonCreateCharacter", "CountrySelect/ButtonClose");
        visitor.See("Tutorial/ButtonSkip");
        Assert.Null(Scenes.FindNode("CharacterCustomizing"));

        visitor.Click("Tutorial/ButtonSkip", "PopupCheck/ButtonOk");
        visitor.Answer(); // there is no name yet, and now the field waits for one
        visitor.Type("Ayla");
        visitor.Click("PopupCheck/ButtonOk");
        visitor.Answer();
        // Pressed once more after the question about the name was answered. The popup has to close
        // without a further message, which the last assertion checks.
        visitor.Click("PopupCheck/ButtonOk");
        visitor.Until(() => Scenes.FindNode("PopupCheck") == null, "the name");
        Assert.Equal("", visitor.Message);
    }

    [Fact]
    public void A_deleted_hero_is_gone_from_all_screens()
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        visitor.PlayAsGuest();
        visitor.MakeHero("Ayla");
        visitor.Until(() => Scenes.Find("MainUI") != null, "the game");
        // The shortcut has to be set before the Init scene is loaded, because it decides on which
        // screen the intro starts.
        CsUIData.Instance.IntroShortCutType = EnIntroShortCutType.CharacterSelect;
        CsRes.LoadSceneAsync("Init");
        visitor.Click("CharacterSelect/ButtonDeleteCharacter", "TextGridInput/InputField");
        visitor.Type("No");
        visitor.Click("PopupCheck/ButtonOk");
        // A wrong word leaves the hero alone and the popup open, so the next lines can use the
        // same field for the right one.
        Assert.Equal("That wasn't the word. Try again?", visitor.Answer());
        visitor.Click("TextGridInput/InputField");
        visitor.Type("DELETE");
        visitor.Click("PopupCheck/ButtonOk", "CharacterCreate/ButtonClose");
        visitor.See("Lobby/ButtonLoginServer");
        // The lobby must not offer the deleted hero as the recent one. Since the account has no
        // other hero, the touch below leads to the creation and not to the selection.
        Assert.Null(Scenes.FindNode("Lobby/RecentHero"));
        visitor.Click("ButtonTouch");
        visitor.See("CharacterCreate");
    }

    /// <summary>
    /// Both ways load the Init scene from within the game and show the loading screen. One has to
    /// end at the selection with the last hero chosen, the other at the title page with nobody
    /// logged in and no hero chosen.
    /// </summary>
    [Theory]
    [InlineData(EnIntroShortCutType.CharacterSelect, "CharacterSelect/ButtonStart")]
    [InlineData(EnIntroShortCutType.LogOut, "Lobby/ButtonLoginServer")]
    public void Leaving_the_game_skips_most_of_the_intro(EnIntroShortCutType way, string goal)
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        visitor.PlayAsGuest();
        visitor.MakeHero("Ayla");
        visitor.Until(() => Scenes.Find("MainUI") != null, "the game");
        Assert.Equal(30, Quality.ShadowDistance); // the title page has a longer shadow distance

        CsUIData.Instance.IntroShortCutType = way;
        CsRes.LoadSceneAsync("Init");
        visitor.See("ImageLoading/TextPercent");
        visitor.See(goal);
        Assert.Null(Scenes.FindNode("AfterLogin"));
        Assert.Equal(way == EnIntroShortCutType.CharacterSelect ? "Ayla" : null, visitor.Intro.m_csLobbyHeroSelected?.Name);
        // Only the selection has more to check: after going back to the lobby, logging in as the
        // same guest must lead to the selection again and close the login popup.
        if (way != EnIntroShortCutType.CharacterSelect)
            return;
        visitor.Click("CharacterSelect/ButtonClose", "ButtonLogin", "ButtonGuest");
        visitor.See(goal);
        Assert.Null(Scenes.FindNode("PopupLogin"));
    }

    /// <summary>
    /// Takes a snapshot of the untouched look, changes hair and face, goes on to the nations and
    /// steps back with Escape. The look must then equal the snapshot, although the changed one had
    /// been confirmed.
    /// </summary>
    [Fact]
    public void Going_back_to_the_looks_or_jobs_starts_them_over()
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        visitor.PlayAsGuest();
        const string Editor = "CharacterCustomizing/PopupCustomizing/";
        visitor.Click("CharacterCreate/CharacterToggle/Toggle3", "CharacterCreate/ButtonNext");
        visitor.See(Editor + "ButtonNext");
        // Has to be taken before the presets are clicked, as it is the value that both later
        // comparisons refer to.
        var fresh = Look();
        foreach (var part in new[] { "TextHair", "TextFace" })
            visitor.Click(Editor + $"CustomDisplay/PresetList/{part}/Scroll View/Viewport/Content/Preset1");
        Assert.NotEqual(fresh, Look());
        visitor.Click(Editor + "ButtonNext");
        visitor.Click("ButtonNation2");
        Assert.Equal(2, visitor.Intro.m_csLobbyHeroNew!.NationId);
        visitor.Press(Key.Escape, "CountrySelect/ButtonClose");
        visitor.See(Editor + "ButtonNext");
        Assert.Equal(fresh, Look());
        visitor.Press(Key.Escape, "CharacterCustomizing/ButtonBack");
        visitor.See("CharacterCreate/ButtonNext");
        Assert.Equal((int)EnJob.Gaia, visitor.Intro.m_nLobbyHeroJobIdTemp);

        // Puts the chosen values and the visible model into one string, so that a single
        // comparison notices if either of them wasn't reset. Single also makes the test fail if
        // the model wears no hair or two at once, as when an old part stays on after a change.
        static string Look()
        {
            var (look, body) = (CsCustomizingManager.Instance.TempCustom, Scenes.GetNode("CharacterList/CustomCharacter4/Character"));
            var hair = body.Children.Single(part => part.Find<Outfit>()?.Part.StartsWith("hair") == true).Name;
            var figure = body.Get<Figure>().Look!;
            return string.Join(' ', [hair, .. look.CustomFace.Values, .. look.CustomBody.Values, .. look.CustomColor.Values, .. figure.Size]);
        }
    }

    /// <summary>
    /// Follows one account through three visitors: a guest with a hero, the same guest who gives
    /// the account a name, and a second machine that logs in with that name. On the way it tries
    /// names and passwords that have to be refused.
    /// </summary>
    [Fact]
    public void A_guest_creates_an_account_and_continues_on_another_machine()
    {
        Serve();
        using (var guest = new Visitor(Client, _server!.GateUrl))
        {
            guest.EnterLobby(firstVisit: true);
            guest.PlayAsGuest();
            guest.MakeHero("Ayla");
            guest.Until(() => Scenes.Find("MainUI") != null, "the game");
        }
        using (var named = new Visitor(Client, _server.GateUrl))
        {
            named.EnterLobby(firstVisit: false);
            // Both entries are invalid, and the name is reported first. The password gets its own
            // message only after the name is long enough.
            FillIn(named, "ButtonLogin", "Ay", "");
            Assert.StartsWith("An account name", named.Answer());
            // The field still holds "Ay", so this typing completes it to "Ayla_Light". The other
            // machine logs in as "ayla_light" later, which also proves that capitals don't matter
            // in names.
            named.Type("la_Light");
            named.Click("PopupLoginAccount/ButtonOk");
            Assert.StartsWith("A password", named.Answer());
            EnterPassword(named, "lantern-7");
            Assert.Equal("This account is yours now. Log in with this name and password.", named.Answer());
            Assert.True(named.Intro.IsOfficialBoundAccount());
            // An account with a name is no guest account any more, so the popup must not offer to
            // play as a guest.
            Assert.Null(Scenes.FindNode("PopupLogin/ButtonGuest"));
            // Somebody else plays on this machine, too.
            named.Click("PopupLogin/ButtonClose");
            FillIn(named, "ButtonLogin", "brom", "hammer-7");
            Assert.StartsWith("Nobody has this name yet", named.Answer());
            // The same entry a second time confirms the new name: the first attempt only warns
            // that nobody has it, and this one creates the account.
            FillIn(named, "ButtonLogin", "brom", "hammer-7");
            // The pattern doesn't match null, so the wait lasts until a list of heroes is there
            // and is empty.
            named.Until(() => named.Intro.m_listCsCsUserHero is { Count: 0 }, "an account without heroes");
        }
        // Another folder means that this client knows nothing of the account, just like a
        // different machine. Only the server is the same.
        using var elsewhere = new Visitor(Path.Combine(_home, "elsewhere"), _server.GateUrl);
        elsewhere.EnterLobby(firstVisit: true);
        elsewhere.Click("ButtonLoginServer", "ButtonGuest");
        elsewhere.Answer();
        FillIn(elsewhere, "ButtonLogin", "ayla_light", "lantern-7");
        // This guest tries to give its own account a name that already belongs to somebody. That
        // is refused even with the right password, because the button here names the current
        // account and doesn't log in to another.
        Assert.Equal("This account name is taken.", elsewhere.Answer());
        // Logging out comes first, so that the popup now opens from ButtonLoginServer and the same
        // name and password mean a login.
        CsUIData.Instance.IntroShortCutType = EnIntroShortCutType.LogOut;
        CsRes.LoadSceneAsync("Init");
        FillIn(elsewhere, "ButtonLoginServer", "ayla_light", "candle-7");
        Assert.Equal("The account name or the password is wrong.", elsewhere.Answer());
        FillIn(elsewhere, "ButtonLoginServer", "ayla_light", "lantern-7");
        elsewhere.Until(() => elsewhere.Intro.m_listCsCsUserHero is [{ Name: "Ayla" }], "the hero");
        elsewhere.Click("ButtonLogin");
        elsewhere.See("PopupLogin/ButtonAccount");
        Assert.Null(Scenes.FindNode("PopupLogin/ButtonGuest"));
        CsRes.LoadSceneAsync("Init");
        elsewhere.Click("ButtonLoginServer", "PopupLogin/ButtonGuest");
        // After the reload the guest of this machine has to be found again. It has no heroes and
        // can still be given a name, unlike the account that was used in between.
        elsewhere.Until(() => elsewhere.Intro.m_listCsCsUserHero is [] && elsewhere.Intro.IsBindAccountMode(), "the guest again");
        // The password was typed several times above, and none of the log lines may contain it.
        Assert.DoesNotContain(elsewhere.Log, line => line.Contains("lantern-7"));
    }

    /// <summary>
    /// Opens the login popup with the given button, enters name and password and confirms. It
    /// returns without waiting for the result, so the caller reads the message or waits for the
    /// heroes. The button is ButtonLogin while somebody is logged in and ButtonLoginServer
    /// otherwise.
    /// </summary>
    static void FillIn(Visitor visitor, string button, string account, string password)
    {
        visitor.Click(button, "PopupLogin/ButtonAccount", "AccountInput");
        visitor.Type(account);
        visitor.Click("PasswordInput");
        EnterPassword(visitor, password);
    }

    /// <summary>
    /// Text goes to the selected field, so typing has to wait until the password field has the
    /// focus. One caller comes here without clicking the field, straight after the message about
    /// the password, and relies on the focus moving there by itself. The pattern also rejects the
    /// case that nothing is selected.
    /// </summary>
    static void EnterPassword(Visitor visitor, string password)
    {
        visitor.Until(() => Ui.Selected is { ActiveInTree: true, Name: "PasswordInput" }, "the field for the password");
        visitor.Type(password);
        visitor.Click("PopupLoginAccount/ButtonOk");
    }

    /// <summary>
    /// A server that is open to other machines is ended while the friend plays, then started again
    /// with the same folder and the same ports. The friend's client has to get back into the world
    /// after one message.
    /// </summary>
    [Fact]
    public void A_friend_plays_over_an_encrypted_line_and_returns_after_a_restart()
    {
        Serve(Open);
        var gate = new Uri(_server!.GateUrl);
        using var friend = new Visitor(Client, _server.GateUrl);
        friend.Click("Trailer/ButtonSkip", "Terms/ImageBackground/Toggle1/ButtonView");
        Assert.StartsWith("Terms of service", friend.Answer()); // a browser would warn of the server
        Assert.Empty(friend.Pages);
        friend.Press(Key.Enter, "ButtonAllSelect");
        friend.Press(Key.Enter, "ButtonNext");
        friend.PlayAsGuest();
        friend.MakeHero("Ayla");
        friend.Until(() => CsIngameData.Instance.ActiveScene, "the world");
        // The address has to keep the key that stands before the @, since the client accepts an
        // open server only with it.
        Assert.StartsWith($"https://{gate.UserInfo}@", CsConfiguration.Instance.SystemSetting!.AuthUrl); // for invitations

        // Both must be read before the server ends: the port to start the next server on it, and
        // the hero to tell the old object from the one that arrives after the reconnect.
        var (before, gamePort) = (CsGameData.Instance.MyHeroInfo, CsConfiguration.Instance.GameServerSelected!.ProxyServerPort);
        _server.Dispose();
        friend.Until(() => friend.Message != "", "the message");
        // The client keeps the addresses it has, so the new server has to listen on both old
        // ports, the one of the gate and the one of the game.
        Serve(options => Open(options) with { Port = gate.Port, GamePort = gamePort });
        Assert.Equal(gate, new(_server.GateUrl));
        friend.Answer();
        // MyHeroInfo may still hold the old hero after the break, so a check for null would prove
        // nothing. The wait ends only when the object has changed and the world is active again.
        friend.Until(() => CsGameData.Instance.MyHeroInfo != before && CsIngameData.Instance.ActiveScene, "the hero");
        Assert.DoesNotContain(friend.Log, line => line.StartsWith("Error"));
    }

    /// <summary>
    /// Lets the server listen on all network interfaces. The tests expect such a server to be
    /// reached by https and with its key in the address.
    /// </summary>
    static ServerOptions Open(ServerOptions options) => options with { Address = IPAddress.Any };

    /// <summary>
    /// KEY becomes the server's own key and KEX a key that differs in one character. An open server
    /// is accepted only by https with the right key, a server for this machine only by plain http.
    /// Each other combination has to end in the warning.
    /// </summary>
    [Theory]
    [InlineData(true, "https://KEY@", true)]
    [InlineData(true, "https://KEX@", false)]
    [InlineData(true, "https://", false)]
    [InlineData(true, "http://KEY@", false)]
    [InlineData(true, "http://", false)]
    [InlineData(false, "https://KEY@", false)]
    [InlineData(false, "http://", true)]
    public void The_game_only_talks_to_the_server_that_the_address_names(bool isOpen, string address, bool isRight)
    {
        Serve(options => isOpen ? Open(options) : options);
        var gate = new Uri(_server!.GateUrl);
        // Shorter user info is filled up with "a" from the left, so an empty one becomes 26 times
        // "a". This way the address has a key to name and key[0] exists even if the server has
        // none.
        var key = gate.UserInfo.PadLeft(26, 'a');
        // Changes just the first character, "a" to "b" and anything else to "a", so the wrong key
        // has the right length and always differs from the real one.
        var other = (key[0] == 'a' ? 'b' : 'a') + key[1..];
        using var visitor = new Visitor(Client, address.Replace("KEY", key).Replace("KEX", other) + $"127.0.0.1:{gate.Port}/gate");
        if (isRight)
            visitor.See("Logo/ImageLogo");
        else
            Assert.StartsWith("The game can't be sure that this is the right server", visitor.Answer());
    }

    /// <summary>
    /// Starts with an address where no server is expected to listen. Each answer to the message
    /// leads to another try, and the test changes the circumstances between the tries.
    /// </summary>
    [Fact]
    public void Without_a_server_the_player_can_retry_until_there_is_one()
    {
        using var visitor = new Visitor(Client, "http://127.0.0.1:9/gate");
        Assert.StartsWith("RiruzAvavVersion : ", visitor.Answer());
        // From now on this text has to replace the general message about the failed connection.
        CsConfiguration.Instance.ServerTrouble = "The game is open in another window.";
        Assert.Equal(CsConfiguration.Instance.ServerTrouble, visitor.Answer());
        CsConfiguration.Instance.GateServerApiUrl = Serve().GateUrl;
        // A try with the old address may have failed before the new one was set. Then its message
        // is still open and needs one more answer; otherwise the start goes on by itself.
        if (visitor.Message != "") visitor.Answer();
        visitor.See("Logo/ImageLogo");
    }

    [Fact]
    public void A_player_can_read_that_the_server_is_silent()
    {
        // The system completes connections to a listening socket even though nobody accepts them
        // here. The client is therefore connected but hears nothing, so it must run into its time
        // limit instead of being refused. Port 0 lets the system pick a free one.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        using var visitor = new Visitor(Client, $"http://{silent.LocalEndpoint}/gate");
        Assert.StartsWith("RiruzAvavVersion : The server didn't answer in time", visitor.Answer());
    }

    /// <summary>
    /// The real server answers up to the title page, and only the game server behind it is silent.
    /// The player has to get a message and find the title page usable afterwards.
    /// </summary>
    [Fact]
    public void If_the_game_server_never_answers_the_player_can_return_to_the_title_page()
    {
        Serve();
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        visitor.Click("ButtonLoginServer", "ButtonGuest");
        visitor.Answer();
        visitor.See("AfterLogin");
        var port = ((IPEndPoint)silent.LocalEndpoint).Port;
        // Chosen directly, since the real list of servers doesn't contain the silent one. The
        // address and the port are those of the listener above.
        visitor.Intro.OnClickSelectServer(new(2, 2, "Silent", 1, "", "127.0.0.1", port, 0, 1, false, false, false, false, null));
        Answer("/announcements", _ => null);
        visitor.Click("ButtonTouch");
        visitor.Until(() => CsMrvnSession.Instance.HasPeer, "the connection");
        // Asks for the news while the connection is still being made. Their failure may only be
        // logged, so that the first message the player sees is the one about the lost connection.
        visitor.Intro.OnClickOpenPopupNotice();
        visitor.Until(() => visitor.Log.Exists(line => line.Contains("[Announcements]")), "a failure that must not disturb the player now");
        Assert.Equal("The connection was lost.", visitor.Answer());
        // The same request fails again, but now nothing else is going on, and the player gets a
        // message about it.
        visitor.Click("ButtonNotice");
        visitor.Answer();
    }

    [Fact]
    public void The_start_goes_on_without_a_trailer_that_cannot_be_read()
    {
        Serve();
        // All three films are unreadable, so none of them can be shown in place of another.
        var damaged = new TextSource { ["Film/Trailer1.film"] = "?", ["Film/Trailer2.film"] = "?", ["Film/Trailer3.film"] = "?" };
        using var visitor = new Visitor(Client, _server!.GateUrl, damaged);
        visitor.See("Terms/ImageBackground");
        Assert.DoesNotContain(visitor.Log, line => line.Contains(nameof(CsTrailerFilm), StringComparison.Ordinal));
        // The shots of the film must not stay visible behind the terms after the trailer was given
        // up.
        Assert.All(Scenes.GetNode("Film").Children, shot => Assert.False(shot.Active));
    }

    [Fact]
    public void An_interrupted_start_leaves_no_pages_behind()
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.See("Trailer/ButtonSkip");
        // Both calls happen in one go: the pages start loading, and the scene is reloaded before
        // anybody waits for them. Pages that finish after the reload could otherwise end up
        // outside the new canvas.
        visitor.App.Do(() =>
        {
            visitor.Intro.WaitPanelsReadyAsync().Forget();
            visitor.Intro.ReloadScene();
        });
        visitor.See("Logo/ImageLogo");
        visitor.EnterLobby(firstVisit: true);
        CsIntroView?[] panels =
        [
            visitor.Intro.m_csPanelLobby,
            visitor.Intro.m_csPanelCharacterCreate,
            visitor.Intro.m_csPanelCharacterSelect,
            visitor.Intro.m_csPanelCharacterCustomizing,
            visitor.Intro.m_csPanelCountrySelect,
        ];
        // Each page must exist and hang directly below the canvas.
        Assert.All(panels, panel => Assert.Equal("Canvas", panel!.Node.Parent?.Name));
    }

    /// <summary>A publisher whose answers to some requests differ from ours; null is a failure.</summary>
    sealed class OtherAnswers(string path, Func<string, string?> edit, HttpStatusCode status)
        : DelegatingHandler(new SocketsHttpHandler { Proxy = new WebRoute() })
    {
        // Each request goes to the real server first, and only the answer is exchanged. For the
        // chosen path the real status and headers are dropped: an edited text gets the status of
        // this handler, and null becomes a 404 with "{}" as its text.
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
        {
            var answer = await base.SendAsync(request, token);
            // AbsolutePath leaves out the query, and comparing the end ignores whatever comes
            // before. With "/client-texts/11", for example, only the texts of that one language
            // are changed.
            if (!request.RequestUri!.AbsolutePath.EndsWith(path))
                return answer;
            var text = edit(await answer.Content.ReadAsStringAsync(token));
            return new(text == null ? HttpStatusCode.NotFound : status) { Content = new StringContent(text ?? "{}") };
        }
    }

    /// <summary>
    /// Replaces the HTTP client of the running app, so a visitor has to exist already, and requests
    /// sent before the call aren't affected. A second call doesn't add to the first but takes its
    /// place.
    /// </summary>
    static void Answer(string path, Func<string, string?> edit, HttpStatusCode status = HttpStatusCode.OK) =>
        App.Single<RestHttp>().Client = new(new OtherAnswers(path, edit, status));

    /// <summary>
    /// With an address the client opens one page, without one it opens none. The program ends in
    /// both cases. For the empty address the replacement below leaves the settings as they are.
    /// </summary>
    [Theory]
    [InlineData("https://repairs.test/", 1)]
    [InlineData("", 0)]
    public void During_maintenance_the_game_says_so_and_ends(string url, int pages)
    {
        // Set before the visitor starts, as the client asks for the settings early.
        Serve().IsMaintenance = true;
        using var visitor = new Visitor(Client, _server!.GateUrl);
        // A single page for all languages.
        Answer("/settings", text => text.Replace("\"maintenanceInfoUrl\":\"\"", $"\"maintenanceInfoUrl\":\"{url}\""));
        visitor.Until(() => visitor.Message.StartsWith("We're repairing"), "the word about repairs");
        visitor.Answer();
        Assert.Equal((pages, true), (visitor.Pages.Count, visitor.App.WantsToEnd));
    }

    /// <summary>A publisher whose news never arrive.</summary>
    sealed class NoNews() : DelegatingHandler(new SocketsHttpHandler { Proxy = new WebRoute() })
    {
        // The endless delay ends only when the token is cancelled, that is, when the client gives
        // up. The delay then throws, and the request never reaches the server. Requests for other
        // paths pass at once.
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
        {
            if (request.RequestUri!.AbsolutePath.EndsWith("/announcements"))
                await Task.Delay(Timeout.Infinite, token);
            return await base.SendAsync(request, token);
        }
    }

    [Fact]
    public void News_that_cannot_be_loaded_do_not_disturb_a_player_who_is_creating_a_hero()
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        // Has to be in place before the title page, where the news are requested. The request is
        // then still open while the player is already creating a hero.
        App.Single<RestHttp>().Client = new(new NoNews());
        visitor.EnterLobby(firstVisit: true);
        visitor.PlayAsGuest();
        visitor.See("CharacterCreate/ButtonNext");
        // The client logs that fetching the news has failed. Checking for a message before this
        // line appears would pass without proving anything.
        visitor.Until(() => visitor.Log.Exists(line => line.Contains("[Announcements] 拉取失败")), "the end of the request");
        Assert.Equal("", visitor.Message);
    }

    /// <summary>
    /// Button 1 follows the address and button 2 declines. A file address must not be opened even
    /// if the player agrees, because it could start a program. The game ends in each of these
    /// cases.
    /// </summary>
    [Theory]
    [InlineData("https://store.test/morvane", 1, 1)]
    [InlineData("https://store.test/morvane", 2, 0)]
    [InlineData("file:///usr/bin/xcalc", 1, 0)]
    [InlineData("", 1, 0)]
    public void An_outdated_client_only_opens_web_pages(string url, int button, int pages)
    {
        // The oldest accepted build is set far up, so that the client under test counts as
        // outdated.
        Serve(options => options with { OldestBuild = 1000, DownloadUrl = url });
        using var visitor = new Visitor(Client, _server!.GateUrl);
        Assert.StartsWith("The new APK version", visitor.Answer(button));
        Assert.Equal((pages, true), (visitor.Pages.Count, visitor.App.WantsToEnd));
    }

    [Fact]
    public void A_long_web_page_instead_of_the_news_is_cut()
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        Answer("/announcements", _ => $"<html>{new string('x', 5000)}</html>", HttpStatusCode.BadGateway);
        visitor.EnterLobby(firstVisit: true);
        var message = visitor.Answer();
        Assert.StartsWith("Announcements : HTTP 502", message);
        // The page has more than 5000 characters. The start of the message takes 24 of the 250
        // allowed here, so at most 226 remain for the text of the page.
        Assert.InRange(message.Length, 0, 250);
    }

    [Fact]
    public void A_suspended_player_can_use_another_account()
    {
        Serve();
        // Leaves an account in the client folder. The second visitor therefore tries to log in by
        // itself and receives the refusal.
        using (var first = new Visitor(Client, _server!.GateUrl))
        {
            first.EnterLobby(firstVisit: true);
            first.PlayAsGuest();
            first.See("CharacterCreate");
        }
        using var second = new Visitor(Client, _server!.GateUrl);
        // The text of "detail" has to reach the player unchanged. Only the requests for a session
        // are refused, so the login popup can still be opened afterwards.
        Answer("/sessions", _ => """{ "detail": "Suspended until May." }""", HttpStatusCode.Forbidden);
        second.Click("Trailer/ButtonSkip");
        Assert.Equal("Suspended until May.", second.Answer());
        second.Click("ButtonLoginServer", "PopupLogin/ButtonAccount");
    }

    [Fact]
    public void If_the_game_files_dont_arrive_the_player_can_try_again()
    {
        Serve();
        using var publisher = new Publisher();
        // Publishing needs an app, and the visitor's doesn't exist yet, so it borrows one for this
        // line.
        using (new App().Enter()) publisher.With("Notes/a.txt", "a").Publish("1");
        using var visitor = new Visitor(Client, _server!.GateUrl, ByDownload);
        CsBoot.RemoteUrl = "http://127.0.0.1:9";
        visitor.Click("Trailer/ButtonSkip", "ButtonAllSelect", "ButtonNext");
        visitor.Until(() => visitor.Message != "", "the message");
        // The address has to be corrected before the message is answered, because the answer
        // starts the next try.
        CsBoot.RemoteUrl = publisher.Url;
        visitor.Answer();
        visitor.See("Logo/ImageLogo");
        // The version given when publishing shows that the second try really loaded the package.
        Assert.Equal("1", CsRes.Package?.Version);
    }

    [Fact]
    public void A_language_that_the_server_does_not_have_is_replaced()
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        // The player's language is set before the start asks for any texts. The path of that
        // request ends in the number of the language, and the answer below makes just this request
        // fail.
        Settings.Set(CsConfiguration.Instance.PlayerPrefsLanguage, (int)EnServerLanguage.French);
        Answer("/client-texts/15", _ => "<html>", HttpStatusCode.NotFound);
        visitor.Answer();
        visitor.See("Logo/ImageLogo");
        // The player answers one message, and the start goes on in English without a choice.
        Assert.Equal(EnServerLanguage.English, CsUIData.Instance.Language);
    }

    [Fact]
    public void An_interrupted_download_resumes_after_the_message()
    {
        Serve();
        using var publisher = new Publisher();
        using (new App().Enter()) publisher.With("Notes/a.txt", new string('a', 5000)).Publish("1");
        using var visitor = new Visitor(Client, _server!.GateUrl, ByDownload);
        CsBoot.RemoteUrl = publisher.Url;
        // The file has 5000 characters and the download is interrupted at 1000, so a part of it
        // has already arrived when the message comes.
        publisher.CutOff(1000, Client);
        visitor.Click("Trailer/ButtonSkip", "ButtonAllSelect", "ButtonNext");
        Assert.StartsWith("AssetBundleDownload : ", visitor.Answer());
        // Zero lifts the interruption. The start then begins again with the trailer and the terms.
        publisher.CutOff(0, Client);
        visitor.Click("Trailer/ButtonSkip", "ButtonAllSelect", "ButtonNext");
        // The log line reports a finished download of 1 file, so the file counts as complete after
        // the second try.
        visitor.Until(() => visitor.Log.Exists(line => line.Contains("[Boot] 资源下载完成：1 个文件")), "the download");
    }

    [Fact]
    public void A_download_that_the_player_has_given_up_is_not_reported()
    {
        Serve();
        using var publisher = new Publisher { Stalls = true };
        using (new App().Enter()) publisher.With("Notes/a.txt", new string('a', 5000)).Publish("1");
        using var visitor = new Visitor(Client, _server!.GateUrl, ByDownload);
        CsBoot.RemoteUrl = publisher.Url;
        // The game data fail while the download hangs, so the start breaks off for a reason that
        // has nothing to do with the download.
        Answer("/game-data", _ => "<html>", HttpStatusCode.BadGateway);
        visitor.Click("Trailer/ButtonSkip", "ButtonAllSelect", "ButtonNext");
        // Makes sure that the download is really under way when the failure is answered; otherwise
        // there would be nothing to give up.
        visitor.Until(() => publisher.IsAwaited, "the download");
        Assert.StartsWith("GameMetaDatas : ", visitor.Answer());
        // Ends with whichever comes first, a message or the logo. A late report about the
        // abandoned download would be the message, and the assertion below would show it.
        visitor.Until(() => visitor.Message != "" || Scenes.FindNode("Logo/ImageLogo") is not null, "the next try");
        Assert.Equal("", visitor.Message);
    }

    [Fact]
    public void The_game_works_on_a_device_that_cannot_cache_data()
    {
        Serve();
        // Folders with these names prevent the files from being written.
        string[] names = ["ClientTexts.json", "GameData.json"];
        Array.ForEach(names, name => Directory.CreateDirectory(Path.Combine(Client, name)));
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        // The data have to be usable although they couldn't be written; the log then names both
        // files that cannot be kept.
        Assert.NotEmpty(CsGameData.Instance.JobList);
        Assert.All(names, name => Assert.Contains(visitor.Log, line => line.Contains($"{name} cannot be kept")));
    }

    [Fact]
    public void A_language_that_has_been_dropped_is_replaced()
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        Settings.Set(CsConfiguration.Instance.PlayerPrefsLanguage, (int)EnServerLanguage.Chinese);
        // Null makes the texts of this language a 404, as from a server that no longer offers it.
        // The player sees one message, and after the answer the texts are in English.
        Answer($"/client-texts/{(int)EnServerLanguage.Chinese}", _ => null);
        visitor.Until(() => visitor.Message.Contains("ClientTextMetaDatas"), "the failure");
        visitor.Answer();
        visitor.See("Logo/ImageLogo");
        Assert.Equal(EnServerLanguage.English, CsUIData.Instance.Language);
    }

    [Fact]
    public void A_player_who_is_refused_reads_why_and_can_try_again()
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        visitor.Click("ButtonLoginServer", "ButtonGuest");
        visitor.Answer();
        visitor.See("AfterLogin");
        // The valid user is kept for the end of the test, where the login has to succeed with it.
        var user = visitor.Intro.m_user!;
        // The gate has already accepted the player, so only the game server gets to see these
        // invalid data and refuses them.
        visitor.Intro.m_user = new(1, "expired", 0, 0);
        visitor.Click("ButtonTouch", "ServerListContent/1", "ButtonTouch");
        visitor.Until(() => visitor.Message == "Please log in again.", "the refusal");
        visitor.Answer();
        visitor.Click("ButtonNotice");
        // The refusal must also have closed the connection. If it stayed open, the title page
        // would still act as if a login were going on.
        Assert.False(CsMrvnSession.Instance.HasPeer);
        visitor.Answer();
        // Back to the valid user. The touch now has to reach the creation of a hero without a
        // restart of the client.
        visitor.Intro.m_user = user;
        visitor.Click("ButtonTouch");
        visitor.See("CharacterCreate");
    }

    /// <summary>
    /// The server ends while a command is under way: creating a hero in the first case, the first
    /// login with a named hero in the second. Afterwards a new server on the same ports has to be
    /// reachable from the title page.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // while the screen goes dark before the first hero login
    public void After_losing_the_connection_during_a_command_the_player_can_continue(bool hasHero)
    {
        Serve();
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        visitor.PlayAsGuest();
        visitor.Click(
            "CharacterCreate/ButtonNext",
            "CharacterCustomizing/PopupCustomizing/ButtonNext",
            "ButtonNation1",
            "ButtonCreateCharacter",
            "Tutorial/ButtonSkip"
        );
        visitor.See("PopupCheck/ButtonOk"); // asks for a name and has no "No" button
        // The ports of the gate and the game are read while the server still runs, as the next
        // server has to use the same ones.
        var server = visitor.Intro.m_csGameServerSelected!;
        var port = new Uri(_server.GateUrl).Port;
        if (hasHero)
        {
            visitor.Click("TextGridInput/InputField");
            visitor.Type("Ayla");
            visitor.Click("PopupCheck/ButtonOk");
            visitor.Answer();
            visitor.Until(() => Scenes.FindNode("PopupCheck") == null && !visitor.Intro.m_bIsProcess, "the name");
        }
        _server.Dispose();
        if (!hasHero)
        {
            // The screen only asks for a name at this point, so the command to create a hero is
            // given directly. It is sent after the server has ended and can't be answered.
            visitor.Intro.m_csLobbyHeroNew = new(1) { NationId = 1 };
            visitor.Intro.OnClickCreateCharacter();
        }
        visitor.Until(() => visitor.Intro.m_bIsProcess, "the command");
        visitor.Until(() => visitor.Message != "", "the message");
        // When the message appears, the flag is still set during the hero's login but already
        // cleared after the failed creation.
        Assert.Equal(hasHero, visitor.Intro.m_bIsProcess);
        // The news fail as well, since the server is gone. That may only be logged, because a
        // second message would hide the one about the connection.
        visitor.Intro.OnClickOpenPopupNotice();
        visitor.Until(() => visitor.Log.Exists(line => line.Contains("[Announcements]")), "a failure that must not hide the message");
        Serve(options => options with { Port = port, GamePort = server.ProxyServerPort });
        Assert.Equal("The connection was lost.", visitor.Answer());
        visitor.Click("ButtonTouch");
        // With a named hero the way leads on into the game. Otherwise the hero created before the
        // break, who has no name yet, is on the server, so the selection opens and not the
        // creation.
        visitor.Until(() => hasHero ? CsGameData.Instance.MyHeroInfo != null : Scenes.FindNode("CharacterSelect") != null, "the way on");
        Assert.True(CsMrvnSession.Instance.IsConnected);
        // The event is handed to the client directly, without a second login. It shows that the
        // client still reacts to the server's events after the reconnect.
        SceneClient.Deliver(new SEBAccountLoginDuplicatedEventBody());
        Assert.Equal("Somebody has logged in to your account elsewhere.", visitor.Answer());
    }

    /// <summary>
    /// The two servers differ in WarIn, 20 and then 90, so the start of the war has to differ as
    /// well. If the client kept the data of the first server, the time would stay the same.
    /// </summary>
    [Fact]
    public void A_client_that_reconnects_to_a_restarted_server_gets_its_new_schedule()
    {
        Serve(options => options with { WarIn = 20 });
        using var visitor = new Visitor(Client, _server!.GateUrl);
        visitor.EnterLobby(firstVisit: true);
        visitor.PlayAsGuest();
        visitor.MakeHero("Ayla");
        visitor.Until(() => CsIngameData.Instance.ActiveScene, "the world");
        var (port, gamePort, hour) = (
            new Uri(_server.GateUrl).Port,
            CsConfiguration.Instance.GameServerSelected!.ProxyServerPort,
            CsGameData.Instance.NationWar!.StartTime
        );
        _server.Dispose();
        visitor.Until(() => visitor.Message != "", "the message");
        Serve(options => options with { WarIn = 90, Port = port, GamePort = gamePort });
        var before = CsGameData.Instance.MyHeroInfo;
        // Each text gets " II" at its end. The names of the nations carry it only if the client
        // loads the texts again and also applies them to data that it already has.
        var renamed = CsConfiguration.Instance.Dic.Select(text => new WPDClientText { name = text.Key, value = text.Value + " II" });
        var texts = Encoding.ASCII.GetString(Packed.From(new WPDClientTexts { clientTexts = [.. renamed] }).Text);
        // Has to be in place before the message is answered, since the answer starts the reconnect
        // that asks for the texts.
        Answer("/client-texts/11", _ => texts);
        visitor.Answer();
        visitor.Until(() => CsGameData.Instance.MyHeroInfo != before && CsIngameData.Instance.ActiveScene, "the hero");
        Assert.NotEqual(hour, CsGameData.Instance.NationWar!.StartTime);
        Assert.All(CsGameData.Instance.NationList, nation => Assert.EndsWith(" II", nation.Name));
        Assert.DoesNotContain(visitor.Log, line => line.StartsWith("Error"));
    }

    /// <summary>
    /// The visitor gets an address without a server, and the Host object tells the client where the
    /// real one is. When the server is restarted with Open, the client has to follow it to the new
    /// address and load its schedule.
    /// </summary>
    [Fact]
    public void The_hosts_game_follows_his_server_when_he_opens_it_to_friends()
    {
        Serve(options => options with { IsAlone = true, WarIn = 20 });
        using var visitor = new Visitor(Client, "http://127.0.0.1:9/gate");
        using var host = new Morvane.Host(visitor.App, new(Path.Combine(_home, "server")));
        host.Introduce();
        visitor.EnterLobby(firstVisit: true);
        visitor.PlayAsGuest();
        visitor.MakeHero("Ayla");
        visitor.Until(() => CsIngameData.Instance.ActiveScene, "the world");
        var (port, gamePort) = (new Uri(_server!.GateUrl).Port, CsConfiguration.Instance.GameServerSelected!.ProxyServerPort);
        var (before, hour) = (CsGameData.Instance.MyHeroInfo, CsGameData.Instance.NationWar!.StartTime);
        // The address changes with Open even though the ports stay the same, so the client can't
        // simply go on with the old one.
        Serve(options => Open(options) with { IsAlone = true, WarIn = 90, Port = port, GamePort = gamePort });
        // Waits for the address and the message together. Answering earlier would start a try with
        // the old address.
        visitor.Until(() => CsConfiguration.Instance.GateServerApiUrl == _server.GateUrl && visitor.Message != "", "the message");
        visitor.Answer();
        visitor.Until(() => CsGameData.Instance.MyHeroInfo != before && CsIngameData.Instance.ActiveScene, "the hero");
        Assert.NotEqual(hour, CsGameData.Instance.NationWar!.StartTime);
        Assert.False(CsSharingEventManager.IsServerOnlyHere);
    }

    [Fact]
    public void A_host_who_has_ended_his_server_hears_how_to_play_on()
    {
        Serve(options => options with { IsAlone = true });
        using var visitor = new Visitor(Client, "http://127.0.0.1:9/gate");
        using var host = new Morvane.Host(visitor.App, new(Path.Combine(_home, "server")));
        // The host has to decide while the server is still running, so the server may only end
        // after this. The wait gives up after 30 seconds and then fails the test.
        Assert.True(SpinWait.SpinUntil(() => host.IsDecided, 30_000));
        _server!.Dispose();
        host.Introduce();
        // Trying again can't help here, so the message has to tell the player to restart the game.
        Assert.EndsWith("close the game and open it again.", visitor.Answer());
    }

    [Fact]
    public void An_account_unknown_to_the_server_is_forgotten_by_the_client()
    {
        Serve();
        using (var first = new Visitor(Client, _server!.GateUrl))
        {
            first.EnterLobby(firstVisit: true);
            first.PlayAsGuest();
            first.See("CharacterCreate");
        }
        // The new server has a folder of its own and doesn't know the account, while the client
        // folder still contains its credentials.
        Serve(folder: "another");
        // Cached files that have been damaged are downloaded again.
        File.WriteAllText(Path.Combine(Client, "ClientTexts.json"), "damaged");
        File.WriteAllText(Path.Combine(Client, "GameData.json"), "");
        using var second = new Visitor(Client, _server.GateUrl);
        second.Click("Trailer/ButtonSkip");
        Assert.EndsWith("You were logged out. Please log in again.", second.Answer());
        // After the logout the lobby is entered as on a first visit. Without AfterLogin on the
        // title page, the old account is no longer in use.
        second.EnterLobby(firstVisit: true);
        Assert.Null(Scenes.FindNode("AfterLogin"));
    }

    /// <summary>
    /// The client keeps the credentials of the guest apart from those of the last login. Only the
    /// latter may be thrown away when the server refuses them.
    /// </summary>
    [Fact]
    public void A_guest_stays_known_if_another_account_on_the_device_is_refused()
    {
        Serve();
        using (var first = new Visitor(Client, _server!.GateUrl))
        {
            first.EnterLobby(firstVisit: true);
            first.PlayAsGuest();
            first.See("CharacterCreate");
            // Somebody else has played here last, and has logged in on many other devices since.
            Settings.Set(CsConfiguration.Instance.PlayerPrefsKeyUserCredentialId, $"{Guid.NewGuid()}");
            // Together with the random id this makes a login that the server can't know. Both are
            // written while the first visitor still exists and saved before it ends, so that the
            // second visitor finds them in the folder.
            Secrets.Set(CsConfiguration.Instance.PlayerPrefsKeyUserCredentialSecret, "old");
            Settings.Save();
        }
        using var second = new Visitor(Client, _server.GateUrl);
        second.Click("Trailer/ButtonSkip");
        Assert.EndsWith("You were logged out. Please log in again.", second.Answer());
        second.EnterLobby(firstVisit: false);
        second.Click("ButtonLoginServer", "ButtonGuest");
        // Ends with either result, so a question about a new account would fail at the next line
        // and not by running out of time.
        second.Until(() => second.Message != "" || Scenes.FindNode("AfterLogin") != null, "the guest");
        Assert.Equal("", second.Message); // no question whether to create a new account
    }

    /// <summary>
    /// The server goes first, because its data lie inside the folder that is disposed of next.
    /// </summary>
    public void Dispose()
    {
        _server?.Dispose();
        _home.Dispose();
    }
}
