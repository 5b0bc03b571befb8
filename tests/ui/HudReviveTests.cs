/*
 * Covers the popup shown to a fallen hero: which ways to revive it offers, when they can be
 * pressed and which command each of them sends. Fall builds the popup directly from its template,
 * records later questions in _asked and empties the peer, so that Sent shows only what the test
 * itself caused. Tests then tap a Choice or let time pass and compare the commands. Two tests
 * raise OnEventHeroDead instead, because they are about the way the popup comes up by itself.
 */
using ClientCommon;
using ClientCommon.Wire;
using Mrvn;

namespace Tests.Views;

/// <summary>The ways to revive.</summary>
public sealed class HudReviveTests : HudTest
{
    /// <summary>
    /// Questions in the order they were asked, with the callbacks for both answers, so a test can
    /// answer the latest or call an earlier one again. It is filled by the handler that Fall adds
    /// and misses anything asked before.
    /// </summary>
    readonly List<(string Text, Action? Yes, Action? No)> _asked = [];

    CsPopupRevive Fall(EnReviveLocationType where = EnReviveLocationType.Continent, string killer = "Mossback")
    {
        var popup = App.Do(() =>
        {
            Hub.EventConfirm += (text, _, yes, _, no, _) => _asked.Add((text, yes, no));
            var layer = Panel("Canvas2/PanelPopup");
            layer.Active = true;
            var made = Assets.Get<Template>("GUI/MainUI/PopupRevive").Create(layer, "PopupRevive").Get<CsPopupRevive>();
            made.DisplayRevive(where, killer);
            return made;
        });
        // Throws away the commands sent so far, so that assertions on Sent start from nothing.
        _peer.Take();
        return popup;
    }

    static Node Choice(CsPopupRevive popup, string button) => popup.Get<Node>("ImageBackGround/ReviveList/" + button);

    [Fact]
    public void The_hero_is_revived_in_a_safe_place_automatically_and_only_once()
    {
        // One free revival is left, which the popup must show as "Free today 1".
        App.Do(() => Hero.FreeImmediateRevivalDailyCount = Config.FreeImmediateRevivalDailyCount - 1);
        var popup = Fall();
        Steps(1);
        Picture("revive");
        Assert.Equal("Beaten by: Mossback", popup.Get<Label>("ImageBackGround/TextDead").Text);
        Assert.Equal($"Free today 1 / {Config.FreeImmediateRevivalDailyCount}", Read(Choice(popup, "ButtonImmediateRevive"), "TextCount"));
        Assert.Equal((false, false), (Choice(popup, "ButtonContryRevive").Active, Choice(popup, "ButtonAbandon").Active));
        // Nothing may be sent two seconds before the time is up. Ten more seconds run well past
        // it, and a single command shows that the countdown doesn't fire again.
        Until(Config.AutoSaftyRevivalWatingTime - 2);
        Assert.Empty(Sent());
        Until(10);
        Assert.Equal([ClientCommandName.ContinentSaftyRevive], Sent());

        App.Do(() => Hub.OnEventContinentSaftyRevive(1));
        Steps(1);
        // The variable still holds its reference, so being equal to null means that the popup has
        // been destroyed. The layer around it must be switched off too, having lost its only
        // content.
        Assert.Equal((true, false), (popup == null, Panel("Canvas2/PanelPopup").Active));
    }

    /// <summary>Also right after login, when the place loads only afterwards.</summary>
    [Fact]
    public void A_dead_hero_sees_only_the_revival_options()
    {
        var screen = Panel("Canvas").Rect;
        App.Do(() =>
        {
            // Leaves a question open on purpose: the death that follows must take it away, which
            // the IsAsking check in the loop confirms.
            Hub.OnEventConfirm("Draw new quests?", "Yes", null, "No", null, true);
            CsIngameData.Instance.MyHeroDead = true;
        });
        for (var login = 1; login <= 2; login++) // the second is a reconnect
        {
            App.Do(() => ToUI.OnEventHeroDead(null));
            // The death is reported before the place has loaded. After the second round the layer
            // must still have exactly one child, so a repeated report adds no second popup.
            App.Do(() => ToUI.OnEventSceneLoadComplete(true));
            Until(4);
            Assert.Equal((0f, 1, false), (screen.Alpha, Panel("Canvas2/PanelPopup").Children.Length, App.Do(() => CsPanelModal.IsAsking)));
        }
        Picture("fallen");
        App.Do(() =>
        {
            // The flag is cleared before the event, so that whatever reacts to the event already
            // finds a living hero. The main screen must then be back at full alpha.
            CsIngameData.Instance.MyHeroDead = false;
            Hub.OnEventImmediateRevive();
        });
        Assert.Equal(1f, screen.Alpha);
    }

    [Fact]
    public void A_hero_who_gets_up_needs_no_answer_about_his_revival_but_still_reads_his_messages()
    {
        // With the free revivals used up, the tap below opens a question about paying instead of
        // reviving at once.
        App.Do(() => Hero.FreeImmediateRevivalDailyCount = Config.FreeImmediateRevivalDailyCount);
        Tap(Choice(Fall(), "ButtonImmediateRevive"));
        Assert.False(IsAskingAfterRevival());
        Fall();
        App.Do(() => Hub.OnEventAlert("The mailbox is full."));
        Assert.True(IsAskingAfterRevival());

        bool IsAskingAfterRevival()
        {
            // Makes sure that a question is open before the hero gets up; otherwise a result of
            // false would prove nothing.
            Assert.True(App.Do(() => CsPanelModal.IsAsking));
            App.Do(() => Hub.OnEventImmediateRevive());
            Steps(1);
            return App.Do(() => CsPanelModal.IsAsking);
        }
    }

    /// <summary>The hero belongs to nation 1. Defenders get up in the same village either way.</summary>
    [Theory, InlineData(1, 2, 1, false), InlineData(1, 2, 2, true), InlineData(2, 1, 1, false)]
    public void Only_attackers_who_fall_in_the_attacked_land_are_offered_the_way_back_to_their_camp(
        int attacker,
        int attacked,
        int land,
        bool isOffered
    )
    {
        App.Do(() =>
        {
            (Hero.LocationId, Hero.InitEntranceLocationParam, Hero.Level) = (
                Data.ContinentList.First(place => place.IsNationWarTarget).LocationId,
                land,
                Config.PvpMinHeroLevel
            );
            // Declares a running war besides placing the hero. Nation 1 attacking 2 offers the
            // camp only in land 2; in land 1 he is at home, and in the last row he is the
            // defender.
            CsNationWarManager.Instance.NationWarDeclarationList.Add(
                new(new() { nationId = attacker, targetNationId = attacked, status = (int)EnNationWarDeclaration.Current })
            );
        });
        Assert.Equal(isOffered, Choice(Fall(), "ButtonContryRevive").Active);
    }

    [Fact]
    public void Free_revivals_are_used_before_paid_ones()
    {
        var popup = Fall();
        Until(2);
        App.Input.KeyDown(Key.Enter); // opens the chat everywhere else, and mustn't use one up
        App.Input.KeyUp(Key.Enter);
        Until(.1f);
        Assert.Empty(Sent());
        Tap(Choice(popup, "ButtonImmediateRevive"));
        // One command and no question: a free revival goes out without asking for gems.
        Assert.Equal((ClientCommandName.ImmediateRevive, 0), (Assert.Single(Sent()), _asked.Count));
    }

    /// <summary>The hero falls while the player is about to say that he should leave.</summary>
    [Theory, InlineData(.7f, 0), InlineData(1.2f, 1)]
    public void A_press_that_was_on_its_way_does_not_revive_the_hero(float seconds, int revivals)
    {
        App.Do(() => Hub.OnEventConfirm("Leave now?", "Yes", null, "No", null, true));
        Until(2);
        App.Do(() =>
        {
            CsIngameData.Instance.MyHeroDead = true;
            ToUI.OnEventHeroDead(null);
        });
        // The popup comes up between 2.9 and 3.1 seconds after the death, so the waiting times of
        // the two rows start from a popup that has only just appeared.
        Until(2.9f);
        Assert.Null(Scenes.FindNode("PopupRevive")); // he is still falling
        Until(.2f);
        var revive = Choice(Scenes.GetNode("PopupRevive").Get<CsPopupRevive>(), "ButtonImmediateRevive");
        Until(seconds);
        _peer.Take();
        // A press .7 seconds later must be ignored, while one after 1.2 seconds counts. The peer
        // is emptied just before, so only this press can add a command.
        TapTooSoon(revive);
        Steps(1);
        Assert.Equal(revivals, Sent().Count);
    }

    /// <summary>Each option belongs to a different manager.</summary>
    [Theory]
    [InlineData(EnReviveLocationType.Continent, ClientCommandName.NationWarRevive)]
    [InlineData(EnReviveLocationType.Continent, ClientCommandName.ContinentSaftyRevive)]
    [InlineData(EnReviveLocationType.UndergroundMaze, ClientCommandName.UndergroundMazeRevive)]
    [InlineData(EnReviveLocationType.GuildTerritory, ClientCommandName.GuildTerritoryRevive)]
    [InlineData(EnReviveLocationType.MainQuestDungeon, ClientCommandName.MainQuestDungeonSaftyRevive)]
    [InlineData(EnReviveLocationType.StoryDungeon, ClientCommandName.StoryDungeonRevive)]
    public void Only_one_revival_can_be_requested_at_a_time(EnReviveLocationType where, ClientCommandName first)
    {
        var popup = Fall(where);
        // Here the first request comes from outside the popup, so both taps below have to be
        // refused. In the other rows the first tap sends the command and only the second is
        // refused.
        if (first == ClientCommandName.NationWarRevive)
            App.Do(CsNationWarManager.Instance.SendNationWarRevive);
        // Some places keep the safe revival locked for a while, so time passes until the button
        // can be pressed.
        while (!Choice(popup, "ButtonSaftyRevive").Get<Button>().Interactable)
            Until(1);
        Tap(Choice(popup, "ButtonSaftyRevive"));
        Tap(Choice(popup, "ButtonImmediateRevive"));
        Assert.Equal([first], Sent());
    }

    [Fact]
    public void Paid_revivals_ask_first()
    {
        var prices = App.Do(() => Data.PaidImmediateRevivalList);
        App.Do(() =>
        {
            (Hero.FreeImmediateRevivalDailyCount, Hero.PaidImmediateRevivalDailyCount) = (Config.FreeImmediateRevivalDailyCount, 1);
            (Hero.OwnDia, Hero.UnOwnDia) = (0, 0);
        });
        var popup = Fall();
        Assert.Equal("-", Read(Choice(popup, "ButtonImmediateRevive"), "TextCount"));
        Tap(Choice(popup, "ButtonImmediateRevive"));
        Assert.Equal($"Revive here for {prices[1].RequiredDia} gems?", _asked[^1].Text);
        // Without gems, agreeing leads to a second question, and declining that one returns to the
        // price. Nothing may be sent on the way.
        App.Do(_asked[^1].Yes!);
        Assert.StartsWith("You don't have enough gems", _asked[^1].Text);
        App.Do(_asked[^1].No!);
        Assert.Equal($"Revive here for {prices[1].RequiredDia} gems?", _asked[^1].Text);
        Assert.Empty(Sent());
        // Keeps the answer to the price question, because _asked[^1] moves on as soon as another
        // question appears.
        var (pay, shops) = (_asked[^1].Yes!, 0);
        App.Do(() => Hub.EventOpenPopupCharging += _ => shops++);
        App.Do(pay);
        App.Do(_asked[^1].Yes!);
        Assert.Equal(1, shops);
        // Exactly the price must be enough. The same kept answer now sends the command, so the
        // gems are counted when the player agrees and not when he is asked.
        App.Do(() => Hero.OwnDia = prices[1].RequiredDia);
        App.Do(pay);
        Assert.Equal([ClientCommandName.ImmediateRevive], Sent());
    }

    [Fact]
    public void In_a_dungeon_reviving_becomes_available_after_a_while()
    {
        App.Do(() =>
        {
            // The waiting time read below belongs to the dungeon of the current main quest, so a
            // quest that has one must be set first.
            CsMainQuestManager.Instance.Init(
                new() { no = Data.MainQuestList.First(quest => quest.MainQuestDungeonTarget != null).MainQuestNo }
            );
            CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.MainQuest;
        });
        var wait = App.Do(() => CsMainQuestDungeonManager.Instance.MainQuestDungeon!.SafeRevivalWaitingTime);
        // With an empty killer the popup says "That hurt" instead of naming someone.
        var popup = Fall(EnReviveLocationType.MainQuestDungeon, "");
        var safe = Choice(popup, "ButtonSaftyRevive");
        Assert.Equal(
            (false, $"Ready in {wait} s", "That hurt"),
            (safe.Get<Button>().Interactable, Read(safe, "TextMove"), popup.Get<Label>("ImageBackGround/TextDead").Text)
        );
        Until(wait + 1.5f);
        Picture("revive-dungeon");
        Tap(safe);
        Assert.Equal([ClientCommandName.MainQuestDungeonSaftyRevive], Sent());
        // Giving up asks first. As this is the only question recorded, the safe revival before it
        // was requested without one.
        Tap(Choice(popup, "ButtonAbandon"));
        Assert.Single(_asked);

        App.Do(() => CsDungeonManager.Instance.DungeonResult(true));
        Assert.Equal((true, 0f), (popup == null, Panel("Canvas").Rect.Alpha)); // others have won, and the result follows
    }
}
