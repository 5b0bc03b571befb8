/*
 * Cuts the client's connection with Me.Pull, mostly while the hero is doing something, and checks
 * what the player sees and can do afterwards. ComeBack is the usual way back: it waits for the
 * question about the lost connection, answers it, and waits until the old scene has gone and the
 * hero stands in the new one. Tests that need something special in between, such as an unreachable
 * or newer server, go through these steps themselves. The activities are chosen by name and run by
 * Do.
 */
using ClientCommon;
using ClientCommon.Wire;
using Mrvn;
using Mrvn.Net;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>
/// The connection is lost while the hero is busy. The main screen stays open and must not show anything of the interrupted activity.
/// </summary>
public sealed class LostConnectionTests : BusyHero
{
    /// <summary>Only things that belong to the hero's position may remain on the screen.</summary>
    [Theory]
    [
        InlineData(nameof(Talk)),
        InlineData(nameof(Fight)),
        InlineData(nameof(Fall)),
        InlineData(nameof(Follow)),
        InlineData(nameof(BeInvited)),
        InlineData(nameof(Travel)),
        InlineData(nameof(PlayStory)),
        InlineData(nameof(Read)),
        InlineData(nameof(GoUnderground)),
        InlineData(nameof(Search)),
        InlineData(nameof(DriveSupplies), 700)
    ]
    [InlineData(nameof(Fish), 0, "Canvas/PanelFishing/ButtonRecycle")]
    public void After_reconnecting_the_screen_looks_like_that_of_a_new_arrival(string work, int away = 0, string found = "")
    {
        Begin(level: 30, (SupplySupportFacts.Order, 1), (Ids.Item.Bait, 1), (Ids.Item.ReturnScroll, 1));
        Me.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.SnowStag));
        Settle(40);
        // Taken before the activity starts; both comparisons at the end are made against it, one
        // for what is too much and one for what is missing.
        var before = Screen();
        Do(work);
        Steps(10);
        ComeBack(away);
        // Slimes may be in sight at the water.
        Assert.Equal(
            found == "" ? [] : [found],
            Screen().Except(before).Where(shown => work != nameof(Fish) || !shown.Contains("PanelTargetGUI"))
        );
        // The other direction: without it, a screen that had lost its usual buttons would pass.
        Assert.Empty(before.Except(Screen()));
        AssertNoErrors();
    }

    /// <summary>
    /// Returns only when the hero stands in the new scene. The time given as away passes while the
    /// question is open, thus without a connection, such as the 700 for DriveSupplies.
    /// </summary>
    void ComeBack(int away = 0)
    {
        Me.Pull();
        Until(() => Me.Shown("PanelModal/CommonModal/Buttons/Button1"));
        // Other messages don't replace the question.
        Me.Do(() =>
        {
            Hub.OnEventAlert("You have arrived.");
            Hub.OnEventCommonModalClose();
        });
        Clock.Pass(away);
        Steps(5);
        Me.Tap("PanelModal/CommonModal/Buttons/Button1");
        // Until repeats this, so requests keep being sent while there is no connection or only a
        // new one. The old scene has to end first, because in it the hero may still be standing.
        Until(() =>
        {
            Me.Do(() => CsFriendManager.Instance.SendFriendList()); // the player is already looking at other pages
            return !Ask(() => CsIngameData.Instance.ActiveScene);
        });
        Until(() => Me.Stands);
        Steps(40);
    }

    [Fact]
    public void Other_players_questions_do_not_cover_the_one_about_the_lost_connection()
    {
        Begin(level: 30);
        BeInvited();
        Me.Pull();
        Until(() => Me.Shown("PanelModal/CommonModal/Buttons/Button1"));
        Steps(60); // they are asked again and again
        Assert.False(Me.Shown("PanelTimerModal/GuildModal"));
    }

    [Fact]
    public void While_the_server_cannot_be_found_the_player_can_keep_trying()
    {
        const string yes = "PanelModal/CommonModal/Buttons/Button1";
        Begin(level: 20);
        Me.Pull();
        Until(() => Me.Shown(yes));
        var server = Ask(() => CsConfiguration.Instance.GameServerSelected);
        // Nothing can be reached at port 0, so the attempt fails and the question has to come
        // back.
        const int noPort = 0;
        Me.Do(() =>
            CsConfiguration.Instance.GameServerSelected = new(1, 1, "", 1, "", "127.0.0.1", noPort, 0, 0, false, false, false, false, null)
        );
        Me.Tap(yes);
        Until(() => Me.Shown(yes));
        // With the real server selected again, the same button must now lead back into the world.
        Me.Do(() => CsConfiguration.Instance.GameServerSelected = server);
        Me.Tap(yes);
        Until(() => !Ask(() => CsIngameData.Instance.ActiveScene));
        Until(() => Me.Stands);
    }

    [Fact]
    public void A_player_who_returns_to_an_updated_server_is_told_to_update()
    {
        const string yes = "PanelModal/CommonModal/Buttons/Button1";
        Begin(level: 20);
        Me.Pull();
        Until(() => Me.Shown(yes));
        // Replaces the way to connect by a pipe in memory. Its other end only greets, with a
        // protocol version one higher than the client's own.
        Me.Do(() => App.Single<MrvnNetBootstrap>().Connect = _ =>
        {
            var (client, server) = MemoryPipe.CreatePair();
            new MrvnChannel(server, MrvnSide.Server).Send(new S2C_MrvnConnected { protocolVersion = MrvnProtocol.Version + 1 });
            return client;
        });
        Me.Tap(yes);
        Until(() =>
            Ask(() => Scenes.GetNode("PanelModal").Get<Label>("CommonModal/TextMessage").Text.StartsWith("This server plays another"))
        );
        Steps(20); // a double click doesn't answer this
        Me.Tap(yes);
        // The Init scene shows that the answer has led out of the game instead of into another
        // attempt.
        Until(() => Ask(() => Scenes.Find("Init") != null));
    }

    [Fact]
    public void Escape_pressed_for_something_else_doesnt_end_the_game()
    {
        Begin(level: 20);
        Me.Pull();
        Until(() => Me.Shown("PanelModal/CommonModal/Buttons/Button1"));
        // Escape must leave the question open, whereas Enter answers it and starts the way back.
        Press(Key.Escape);
        Assert.True(Me.Shown("PanelModal/CommonModal/Buttons/Button1"));
        Press(Key.Enter);
        Until(() => !Ask(() => CsIngameData.Instance.ActiveScene));
        Until(() => Me.Stands);

        void Press(Key key)
        {
            Me.App.Input.KeyDown(key);
            Me.App.Input.KeyUp(key);
            // Gives the key time to have an effect, without which the check that the question is
            // still there would prove nothing.
            Steps(5);
        }
    }

    [Fact]
    public void Auto_play_of_a_quest_can_be_resumed_after_a_lost_connection()
    {
        Begin(level: 20);
        Me.Do(() => CsDailyQuestManager.Instance.SendDailyQuestAccept(CsDailyQuestManager.Instance.HeroDailyQuestList[0].Id));
        Settle(9);
        void GoOn() => Me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.DailyQuest01, 0, false));
        GoOn();
        Until(() => Ask(() => Player.IsAutoPlaying));
        ComeBack();
        // Neither the auto-play nor the path that it was following may be left over. This also
        // makes sure that the second GoOn really starts something.
        Assert.Equal((false, null), Ask(() => (Player.IsAutoPlaying, CsGameData.Instance.PathCornerByAutoMove)));
        GoOn();
        Until(() => Ask(() => Player.IsAutoPlaying));
        AssertNoErrors();
    }

    [Fact]
    public void A_hero_who_falls_just_before_the_connection_is_lost_can_revive_afterwards()
    {
        Begin(level: 20);
        Lag = 30;
        // Sets the health on the server only; the client learns of it from the hit event that
        // follows.
        Game.Run(() => MyHero.Sheet.Hp = 0);
        Me.Hear(new SEBHeroHitEventBody { heroId = Me.HeroId, hitResult = new() { attacker = new PDMonsterAttacker() } });
        Steps(80); // the question how to revive would come while the hero is on the way back
        ComeBack();
        // The server still has him at 0 health, so the question has to come after his return, too.
        Until(() => Me.Shown("PopupRevive"));
        Settle(9);
        Tap("PopupRevive/ImageBackGround/ReviveList/ButtonImmediateRevive");
        Until(() => Ask(() => !CsIngameData.Instance.MyHeroDead));
        AssertNoErrors();
    }

    [Fact]
    public void A_player_logged_in_elsewhere_is_told_so_even_much_later()
    {
        Begin(level: 20);
        // A second client logs in with the same token, which puts the first one out.
        Join(Me.Token).LogIn();
        Settle(5);
        Clock.Pass(60);
        Steps(5);
        Assert.Equal(
            "Somebody has logged in to your account elsewhere.",
            Ask(() => Scenes.GetNode("PanelModal/CommonModal/TextMessage").Get<Label>().Text)
        );
    }

    [Fact]
    public void A_potions_cooldown_continues_after_a_lost_connection()
    {
        Data.items.Single(row => row.itemId == Ids.Item.SmallPotion).value1 = 60; // longer than coming back takes on a bad line
        Begin(level: 20, (Ids.Item.Potion, 5));
        Game.Run(() => MyHero.Sheet.Hp = 10);
        // Comes back once before the potion as well, so the cooldown begins in a client that has
        // already reconnected.
        ComeBack();
        Use(Ids.Item.Potion);
        // Despite its name, the value is compared with the clock: it is the moment at which the
        // cooldown ends, not the time that is left.
        Until(() => Ask(() => CsUIData.Instance.HpPotionRemainingCoolTime > Time.Real));
        ComeBack();
        Assert.True(Ask(() => CsUIData.Instance.HpPotionRemainingCoolTime > Time.Real));
    }
}
