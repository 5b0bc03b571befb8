/*
 * Runs up to three clients in one game and compares the chat lines that each of them shows. Say
 * types into the open chat window and sends, and Said reads a list back as one string joined with
 * bars, so one comparison covers text, order and number of lines. A chat window must be open
 * before Say is used. Other tests feed single keys, to check that they reach either the text field
 * or the game but not both, or hand announcements to the client and follow them through the news
 * bar into the list.
 */
using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>Players chat through the real server.</summary>
public sealed class ChatTests : PageTest
{
    const string Window = "PopupChat/ImageBackGround/";
    const string Lines = Window + "ScrollViewChat/Viewport/Content";
    /// <summary>
    /// Channel toggles are named after the number of their EnChattingType, so the cast to int gives
    /// the node's name.
    /// </summary>
    static readonly string s_nation = $"{Window}ChatChannel/Toggle{(int)EnChattingType.Nation}";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.OwnDia) = (12, 100);
        // Gives the hero a gear that he can link in the chat; the link test takes it as the first
        // entry of HeroMainGearList.
        Game.The<MainGears>().Give(hero, SampleWorld.World.Build().mainGears[0].mainGearId, owned: true, 0);
        Game.The<Inventory>().Give(hero, SampleWorld.Ids.Item.Speaker, 1, owned: true, 0);
    }

    /// <summary>
    /// Taps as the given client and then lets the game settle, so that what was sent can also
    /// arrive at the others.
    /// </summary>
    void Tap(SceneClient client, string path)
    {
        client.Tap(path);
        Settle(5);
    }

    void Say(SceneClient client, string text)
    {
        Steps(75); // the server limits how often a player may write
        // Appends instead of replacing, so a gear link or a recalled message already in the field
        // is sent along with the new text.
        client.Do(() => Scenes.GetNode(Window + "InputChat/InputField").Get<TextField>().Text += text);
        Tap(client, Window + "InputChat/ButtonSend");
    }

    /// <summary>
    /// Reads the active lines from top to bottom, for example "From Bo|To Bo". TextName is accepted
    /// too because the list of conversations shows names rather than messages. A line with neither
    /// label makes this throw.
    /// </summary>
    static string Said(SceneClient client, string list = Lines) =>
        client.Do(() =>
            string.Join(
                "|",
                Scenes
                    .GetNode(list)
                    .Children.Where(line => line.Active)
        .Select(line => line.FindAll<Label>().Find(label => label.Node.Name is "Text" or "TextName")!.Text)));

    [Fact]
    public void Linked_gear_can_be_opened_by_others_and_links_cannot_be_forged()
    {
        var bo = Play("Bo");
        var sword = Me.Do(() => Me.Hero.HeroMainGearList[0]);
        Tap("PopupMiniChat");
        Tap(s_nation);
        Me.Do(() => Hub.OnEventGearShare(sword));
        const string words = "မြို့\u3000你"; // four marks on a letter, and a wide space
        // Taking out the inner tag once would join the pieces around it into a new tag, so the
        // expected line contains neither. Five accents shrink to three and three spaces to one,
        // but the foreign word with its marks and the wide space must survive.
        Say(Me, $" is mine, <col<color=FF0000>or=FF0000>[Crown{new string('\u0301', 5)}]   {words}");
        Picture("chat");
        Assert.Equal(
            $"<color={sword.MainGear.MainGearGrade.ColorCode}>[{sword.MainGear.Name}]</color> is mine, [Crown\u0301\u0301\u0301] {words}",
            Said(Me)
        );

        // In the small chat only the name of the gear opens it; a click beside it opens the chat.
        TapSmall("[Nation] Ayla: [");
        Assert.True(bo.Shown("PopupItemInfoCenter"));
        Tap(bo, "PopupItemInfoCenter/ImageBackground/ButtonClose");
        Assert.False(bo.Shown("PopupChat"));
        // This point lies within the channel's name, before the link, so the tap opens the chat
        // and Bo's full list can be read.
        TapSmall("[Na");
        Assert.Equal(Said(Me), Said(bo));

        void TapSmall(string before)
        {
            bo.Do(() =>
            {
                var label = Scenes.GetNode("PopupMiniChat/Scroll View/Viewport/Content").FindAll<Label>()[0];
                // Measures the text that stands before the wanted point and taps right behind it.
                // With "[Nation] Ayla: [" that is the first letter of the gear's name.
                var at = label.Rect.ToScreen(label.Rect.Local.Min + new Vector2(label.Measure(before), label.Rect.Height - 8));
                bo.App.Input.LookUp();
                bo.App.Input.Tap(at.X, at.Y);
            });
            Settle(5);
        }

        // Lines are named after the hero who wrote them. Tapping the text opens the linked gear;
        // tapping the name opens the player's card.
        Tap(bo, Lines + "/Message" + Me.HeroId + "/ImageBackGround/Chat/TextArea");
        Assert.Contains(
            sword.MainGear.Name,
            bo.Do(() => Scenes.GetNode("PopupItemInfoCenter/ImageBackground/TextItemName").Get<Label>().Text)
        );
        Tap(bo, "PopupItemInfoCenter/ImageBackground/ButtonClose");
        Tap(bo, Lines + "/Message" + Me.HeroId + "/ImageBackGround/Chat/ButtonName");
        Assert.Equal("Ayla", bo.Do(() => Scenes.GetNode("PopupUserReference/ImageBackground/TextUserName").Get<Label>().Text));

        // Recalling an earlier message also restores its gear link.
        Tap(Window + "InputChat/ButtonPreChat");
        Say(Me, "!");
        // Splitting at the name gives one piece more than there are occurrences: three pieces mean
        // that both messages carry it.
        Assert.Equal(2, Said(bo).Split($"[{sword.MainGear.Name}]").Length - 1);
        Assert.Empty(Me.Errors.Concat(bo.Errors));
    }

    [Fact]
    public void Enter_opens_the_chat_unless_it_answers_something_else()
    {
        void Press(Key key)
        {
            Me.App.Input.KeyDown(key);
            Me.App.Input.KeyUp(key);
            Steps(2);
        }
        Picture("chat-key");
        Me.Do(() => Hub.OnEventAlert("Rain!"));
        Steps(20);
        Press(Key.Enter);
        // The first press answers the alert. This one must be swallowed, or it would open the chat
        // by accident; after 60 more steps Enter opens the chat again.
        Press(Key.Enter); // a second press right after the first
        Assert.Equal((false, false), (Me.Shown("PanelModal/CommonModal"), Me.Shown("PopupChat")));
        Steps(60);
        foreach (var open in (bool[])[true, false]) // nothing written, so it closes again
        {
            Press(Key.Enter);
            Assert.Equal(open, Me.Shown("PopupChat"));
        }
        Tap("PopupMiniChat");
        // The channel chosen last is one that cannot be written to, yet the words typed after
        // Enter below must still be sent.
        Tap(Window + "ChatChannel/Toggle0"); // nobody can write to all channels
        Tap(Window + "ImageTop/ButtonExit");
        foreach (var word in new[] { "we", "ewe" })
        {
            Press(Key.Enter);
            Assert.True(Me.Shown("PopupChat"));
            Me.App.Input.Type(word);
            Steps(2);
            Press(Key.Enter);
            Assert.False(Me.Shown("PopupChat")); // the keys steer the hero again
            // Longer than the 75 steps that Say waits, so the next word is not held up by the
            // limit.
            Steps(100);
            // The space in front keeps "we" from being found at the end of "ewe".
            Assert.EndsWith(" " + word, Said(Me, "PopupMiniChat/Scroll View/Viewport/Content"));
        }
    }

    [Fact]
    public void Typed_letters_go_into_the_open_chat()
    {
        var bo = Play("Bo");
        // The letters typed below must not move the hero, so his position is compared later.
        var place = Me.Position;
        Tap("PopupMiniChat");
        Tap(s_nation);
        Write("we");
        Picture("typed");
        Tap(Window + "InputChat/ButtonSend");
        Write("ewe");
        // Comes without the pause that Say makes between messages, so "ewe" is expected to stay in
        // the field while only "we" appears in the lists.
        Me.App.Input.KeyDown(Key.Enter);
        Steps(6);
        Assert.Equal(
            ("we", "we", "ewe", place),
            (
                Said(Me),
                Said(bo, "PopupMiniChat/Scroll View/Viewport/Content").Split(' ')[^1],
                Read(Window + "InputChat/InputField/Text"),
                Me.Position
            )
        );

        // A question opens on top. Keys only answer it after a moment, so that the player notices it first; then typing continues.
        Me.Do(() => Hub.OnEventAlert("Rain!"));
        Write("e");
        Me.App.Input.KeyDown(Key.Enter);
        Me.App.Input.KeyUp(Key.Enter);
        Steps(40);
        // The Enter came too early to count as an answer, so the question is still there. Escape,
        // 40 steps later, does close it.
        Assert.True(Me.Shown("PanelModal/CommonModal"));
        Me.App.Input.KeyDown(Key.Escape);
        Me.App.Input.KeyUp(Key.Escape);
        Steps(2);
        Write("s");
        // "ewe" plus "s": the "e" typed while the question was on top has not gone into the field.
        Assert.Equal("ewes", Read(Window + "InputChat/InputField/Text"));

        // A player who keeps pressing the key doesn't have to wait.
        Me.Do(() => Hub.OnEventAlert("Hail!"));
        Write("e");
        // Four presses, 12 steps apart. The single early press above was ignored, but one of these
        // has to be accepted.
        for (var presses = 0; presses < 4; presses++)
        {
            Me.App.Input.KeyDown(Key.Enter);
            Me.App.Input.KeyUp(Key.Enter);
            Steps(12);
        }
        Assert.False(Me.Shown("PanelModal/CommonModal"));

        // The list of friends has no text field, but keys still don't trigger shortcuts.
        Tap(Window + "ChatChannel/Toggle6");
        Tap(Window + "ButtonFriendList");
        var pressed = "";
        // Collects the names of nodes pressed by key. An empty string at the end shows that
        // neither Space nor the letters triggered one.
        Me.App.Input.PressedByKey += node => pressed += node.Name;
        Steps(40);
        Me.App.Input.KeyDown(Key.Space);
        Me.App.Input.KeyUp(Key.Space);
        Write("wi");
        Assert.Equal((place, ""), (Me.Position, pressed));
        Tap(s_nation);
        Write("s");
        Me.App.Input.KeyDown(Key.Escape);
        Me.App.Input.KeyUp(Key.Escape);
        Steps(2);
        // Escape closes the chat and nothing more; it must not also open the dialog.
        Assert.Equal((false, false), (Me.Shown("PopupChat"), Me.Shown("PanelDialog/Frame")));

        // Something closes the chat while he is typing. The next letters must not open anything.
        Tap("PopupMiniChat");
        Write("s");
        Me.Do(() => Hub.OnEventCloseAllPopup());
        // The loop value is the expected result: right after the chat was closed the letter is
        // ignored, and 40 steps later the same letter works as a shortcut again.
        foreach (var noticed in (bool[])[false, true])
        {
            Write("i");
            Assert.Equal(noticed, Me.Do(() => EscapeKey.HasWork));
            Steps(40);
        }
        Assert.Empty(Me.Errors);

        // Sends each letter both as text and as a key held for two steps, as a keyboard does, so
        // that text fields and shortcuts both get their chance. The letter must be the name of a
        // Key; a space makes Enum.Parse throw.
        void Write(string text)
        {
            foreach (var letter in text)
            {
                var key = Enum.Parse<Key>($"{letter}", ignoreCase: true);
                Me.App.Input.Type($"{letter}");
                Me.App.Input.KeyDown(key);
                Steps(2);
                Me.App.Input.KeyUp(key);
            }
        }
    }

    [Fact]
    public void A_whisper_goes_to_the_partner_of_the_open_conversation()
    {
        var (bo, cy) = (Play("Bo"), Play("Cy"));
        foreach (var (client, text) in ((SceneClient, string)[])[(bo, "From Bo"), (cy, "From Cy")])
        {
            client.Do(() => Hub.OnEventOpenOneToOneChat(Me.HeroId));
            Say(client, text);
        }
        Tap("PopupMiniChat");
        Tap(Window + "ChatChannel/Toggle6");
        Picture("whispers");
        // The latest conversation stands first. Bo wrote before Cy, so he is the second entry,
        // ButtonOneToOne1.
        Assert.Equal("Cy|Bo", Said(Me, Window + "TextOneToOneChattingList/Scroll View/Viewport/Content"));
        Tap(Window + "TextOneToOneChattingList/Scroll View/Viewport/Content/ButtonOneToOne1");
        // Cy writes again while Me has Bo's conversation open. The reply must still go to Bo, not
        // to whoever wrote last.
        Say(cy, "Cy again");
        Say(Me, "To Bo");
        Assert.Equal("From Bo|To Bo", Said(Me));
        Assert.Equal("From Bo|To Bo", Said(bo));
        Assert.Equal("From Cy|Cy again", Said(cy));

        // If the other player is offline, the message is returned to the text field.
        var dan = Join();
        // Dan logs in and creates a hero but does not enter the game, so he exists and yet cannot
        // receive a message.
        dan.LogIn();
        dan.Create("Dan");
        Me.Do(() => CsCommandEventManager.Instance.SendHeroInfo(dan.HeroId));
        Until(() => Me.Shown("ViewOtherUsers/CharacterInfo"));
        Me.Do(() => Hub.OnEventOpenOneToOneChat(dan.HeroId));
        Assert.Equal("Dan", Read(Window + "ImageTop/TextName"));
        Say(Me, "Are you there?");
        Assert.Equal("Are you there?", Me.Do(() => Scenes.GetNode(Window + "InputChat/InputField").Get<TextField>().Text));

        // Nobody else may get what was meant for him.
        Me.Do(() => Hub.OnEventOpenOneToOneChat(bo.HeroId));
        // Say appends to the field, so the exact "Good night" at Bo's end shows that the words
        // returned from Dan were removed when the partner changed.
        Say(Me, "Good night");
        Assert.Equal("From Bo|To Bo|Good night", Said(bo));
        Tap(Window + "ImageTop/ButtonExit");
        Tap("PopupMiniChat");
        Assert.True(Me.Shown(Window + "TextOneToOneChattingList"));
    }

    [Fact]
    public void Words_that_are_lost_with_the_connection_are_back_in_the_field()
    {
        Tap("PopupMiniChat");
        Tap(s_nation);
        Say(Me, "First");
        // Waits out the writing limit, so that "Second" can only be lost through the connection.
        Steps(75);
        Me.Do(() => Scenes.GetNode(Window + "InputChat/InputField").Get<TextField>().Text = "Second");
        Me.Tap(Window + "InputChat/ButtonSend");
        // Cut directly after the tap, before the client can hear what became of the message.
        Me.Pull();
        Answer("PanelModal/CommonModal/Buttons/Button1");
        // The old scene has to end first; otherwise Stands could still be true from before the
        // connection was lost.
        Until(() => !Me.Do(() => CsIngameData.Instance.ActiveScene));
        Until(() => Me.Stands);
        Tap("PopupMiniChat");
        Assert.Equal("Second", Me.Do(() => Scenes.GetNode(Window + "InputChat/InputField").Get<TextField>().Text));
    }

    [Fact]
    public void Each_channel_reaches_the_right_players()
    {
        var (bo, cy) = (Play("Bo"), Play("Cy"));
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Settle(5);
        Me.Do(() => CsGuildManager.Instance.SendGuildInvite(bo.HeroId));
        Me.Do(() => CsCommandEventManager.Instance.Invite(bo.HeroId));
        // Both invitations must have arrived, because the lines below take the first entry of each
        // list.
        Until(() => bo.Hero.PartyInvitationList.Count > 0 && bo.Do(() => CsGuildManager.Instance.HeroGuildInvitationList.Count > 0));
        bo.Do(() => CsGuildManager.Instance.SendGuildInvitationAccept(CsGuildManager.Instance.HeroGuildInvitationList[0].Id));
        bo.Do(() => CsCommandEventManager.Instance.SendPartyInvitationAccept(bo.Hero.PartyInvitationList[0].No));
        Settle(5);
        foreach (var client in new[] { Me, bo, cy })
            Tap(client, "PopupMiniChat");
        foreach (
            var (channel, text) in new[]
            {
                (EnChattingType.Party, "Party"),
                (EnChattingType.Guild, "Guild"),
                (EnChattingType.World, "World"),
                (EnChattingType.Nation, "Nation"),
            }
        )
        {
            Tap(Window + $"ChatChannel/Toggle{(int)channel}");
            Say(Me, text);
            // With a channel selected, only its own lines are listed. Bo and Cy select none, so
            // their lists show all that reached them, in the order sent.
            Assert.Equal(text, Said(Me));
        }
        Picture(bo, "channels");
        Assert.Equal("Party|Guild|World|Nation", Said(bo));
        // Cy is in neither the party nor the guild, so only the two public channels reach him.
        Assert.Equal("World|Nation", Said(cy));

        // Without a guild the message stays in the text field, and the player is told why.
        Tap(cy, Window + $"ChatChannel/Toggle{(int)EnChattingType.Guild}");
        Say(cy, "Hello?");
        Assert.Equal("Hello?", cy.Do(() => Scenes.GetNode(Window + "InputChat/InputField").Get<TextField>().Text));
        Assert.Empty(Me.Errors.Concat(bo.Errors).Concat(cy.Errors));
    }

    [Fact]
    public void The_line_about_the_holy_war_says_how_long_it_lasts()
    {
        const string line = "PanelConsumItemMenu/TextGuideTime";
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Level = 29);
        // Seconds until 19:30 UTC tomorrow. At 08:00 that is 86400 + 70200 - 28800 = 127800, or
        // 35.5 hours. The extra day keeps the number positive when the test runs late in the
        // evening.
        Me = Return(Me, (int)(24 * 3600 + 19.5f * 3600 - Clock.GetUtcNow().TimeOfDay.TotalSeconds));
        Answer("PopupRestReward/ImageBackground/ButtonClose");
        Steps(30);
        Assert.Equal("The holy war (level 29) brings twice the merit until 21:00.", Read(line));
        Assert.True(Me.Shown(line));
        Picture("holy-war");
    }

    [Fact]
    public void A_press_above_the_only_line_of_the_small_chat_means_the_world()
    {
        Me.App.Input.IsMouse = true;
        Tap("PopupMiniChat");
        Tap(s_nation);
        Say(Me, "Hello");
        Tap(Window + "ImageTop/ButtonExit");
        Assert.Equal("PanelTouch", Me.Do(() =>
        {
            // Takes the last line and asks what lies 30 units from its middle. That must be the
            // touch area behind the lines, not the line itself.
            var line = Scenes.GetNode("PopupMiniChat/Scroll View/Viewport/Content").Children[^1];
            return Ui.Hit(InputFeed.Middle(line) + 30 * Vector2.UnitY)?.Name;
        }));
    }

    [Fact]
    public void The_small_chat_is_only_as_high_as_the_messages_that_fit()
    {
        Tap("PopupMiniChat");
        Tap(s_nation);
        // Long enough to need more than one row. Together with the two short messages it no longer
        // fits, so the box must be two single lines high instead of showing a part of it.
        Say(Me, "Who has seen my cart? It was right here beside the well a moment ago.");
        Say(Me, "One");
        Say(Me, "Two");
        Tap(Window + "ImageTop/ButtonExit");
        Steps(20);
        Picture("chat-small");
        var (box, one) = Me.Do(() =>
        {
            var lines = Scenes.GetNode("PopupMiniChat/Scroll View/Viewport/Content").Children;
            return (Scenes.GetNode("PopupMiniChat/Scroll View/Viewport").Rect.Height, lines[^1].Rect.Height);
        });
        Assert.Equal(2 * one, box, 1f);
    }

    [Fact]
    public void Announcements_scroll_through_the_bar_and_stay_in_the_list()
    {
        Me.Do(() => Hub.OnEventScheduleNotice("The safe hours begin"));
        Steps(10);
        Assert.False(Me.Shown("PopupMiniChat/TextHint"));
        // Arrives while the first announcement is still in the bar; the first must stay there and
        // not be replaced.
        Me.Hear(new ClientCommon.SEBSystemMessageEventBody
        {
            systemMessage = new ClientCommon.PDMainGearEnchantmentSystemMessage
            {
                nationId = 1,
                heroName = "Bo",
                mainGearId = Me.Do(() => CsGameData.Instance.MainGearList[0].MainGearId),
                enchantLevel = 12,
            },
        });
        Steps(10);
        Picture("news");
        Assert.Equal("The safe hours begin", Read("PopupMiniChat/ImageSystemWorld/Scroll View/Viewport/Content/Text"));
        // By now both announcements have passed, so the bar is hidden.
        Steps(30 * 7);
        Assert.False(Me.Shown("PopupMiniChat/ImageSystemWorld"));
        Tap("PopupMiniChat");
        // The optional group allows other lines between the two announcements, but their order is
        // fixed.
        Assert.Matches(@"The safe hours begin\|(.+\|)?Bo of .+ has enchanted .+ to \+12\.", Said(Me));

        // A rare find is announced to everybody.
        Game.Run(() =>
            Game.The<MainGears>()
                .Give(Game.People.Hero(Me.HeroId)!, Data.mainGears.First(gear => gear.grade == 4).mainGearId, owned: true, 0)
        );
        Steps(6);
        // The end anchor requires the find to be the last line in the list.
        Assert.Matches(@"\|Ayla of .+ has found .+\.$", Said(Me));

        Assert.Empty(Me.Errors);
    }
}
