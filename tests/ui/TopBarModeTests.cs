/*
 * Drives the menu bar through entering, winning and leaving dungeons, and tests the panels for the
 * next goal and for playtime rewards. Play changes the current dungeon and waits until the bar has
 * followed; Lists then tells which parts of the bar are active. Commands to the server are read
 * from the peer, and its events are sent through the same peer. The goal and playtime tests set
 * the hero's values directly and wait for the panels to notice.
 */
using ClientCommon;
using Mrvn;

namespace Tests.Views;

/// <summary>What the menu bar shows inside and outside dungeons, and the small panels beside it.</summary>
public sealed class TopBarModeTests : HudTest
{
    static Node Bar => Panel("Canvas/PanelMenuTop");

    static string Lists => List(new[] { "MenuList", "ButtonList", "GuildButtonList", "Timer" }.Where(list => Bar.Get(list).Active));

    void Play(EnDungeon dungeon)
    {
        App.Do(() => UI.DungeonInNow = dungeon);
        Steps(12);
    }

    static CsUIData UI => CsUIData.Instance;

    [Fact]
    public void A_dungeon_has_a_timer_and_an_exit()
    {
        Assert.Equal("MenuList", Lists);
        Play(EnDungeon.MainQuestDungeon);
        Assert.Equal("ButtonList,Timer", Lists);
        Tap(Bar.Get("ButtonList/ButtonExit"));
        Assert.Equal("Leave now? What you haven't finished is lost.", Read(Panel("Canvas3/PanelModal"), "CommonModal/TextMessage"));
        // Throws away what has been sent so far, so that the single command below can only come
        // from the answer.
        _peer.Take();
        AnswerYes();
        Assert.Equal(
            (int)ClientCommandName.MainQuestDungeonAbandon,
            Assert.Single(_peer.Take().OfType<ClientCommon.Wire.C2S_MrvnCommand>()).commandName
        );

        // The run is won: the exit is disabled while the result is shown, so that nobody leaves by accident. After returning, everything is
        // back to normal.
        _peer.Tell(ServerEventName.MainQuestDungeonClear, Body.SerializeRaw(new SEBMainQuestDungeonClearEventBody()));
        Steps(2);
        Assert.False(Bar.Get<Button>("ButtonList/ButtonExit").Interactable);
        Play(EnDungeon.None);
        Assert.Equal("MenuList", Lists);
        // A new dungeon must enable the exit again, which the victory in the last one had
        // disabled.
        Play(EnDungeon.ExpDungeon);
        Assert.True(Bar.Get<Button>("ButtonList/ButtonExit").Interactable);
    }

    /// <summary>Each dungeon kind has one card in the browser.</summary>
    [Fact]
    public void All_kinds_of_dungeons_are_known()
    {
        // Kinds whose number isn't in the enum are left out. As the expected list has each value
        // once, a kind that is missing or there twice fails.
        Assert.Equal(
            Enum.GetValues<EnDungeon>().Except([EnDungeon.None]),
            CsDungeonKind.All.Select(kind => kind.Dungeon).Where(Enum.IsDefined).Order()
        );
        // Kinds on the default tab have no card. For the others, two with the same tab and index
        // would share a place, and Distinct would make the list shorter.
        var cards = CsDungeonKind.All.Where(kind => kind.Tab != EnSubMenu.Default).Select(kind => (kind.Tab, kind.Index)).ToList();
        Assert.Equal(cards.Distinct(), cards);
    }

    [Fact]
    public void The_next_goal_shows_its_reward_and_leads_there()
    {
        var (panel, played) = (Panel("Canvas/PanelAttainment/Attainment"), 0);
        Hub.EventAutoQuestStart += (_, _) => played++;
        // With no goal rewarded yet, entry 1 is the next one.
        App.Do(() => { Hero.RewardedAttainmentEntryNo = 0; Hero.Level = 1; });
        Steps(12);
        Tap(Bar.Get("MenuList/ButtonMenuTop5"));
        Picture("goal");
        Assert.Equal((Data.GetAttainmentEntry(1)!.Name, "Go"), (Read(panel, "TextTitleName"), Read(panel, "ButtonCheck/Text")));
        Tap(panel.Get("ButtonCheck"));
        Assert.Equal((1, false), (played, panel.Active));
    }

    [Fact]
    public void A_playtime_reward_is_announced_once_a_day()
    {
        var frame = Panel("Canvas/PanelAccessTime/FrameAccessTime");
        // The time of the last reward, in seconds; the title shows it in minutes.
        App.Do(() => { Hero.RookieGiftNo = 1; Hero.DailyAccessTime = Data.AccessRewardEntryList[^1].AccessTime; });
        Steps(25);
        Assert.Equal($"{Data.AccessRewardEntryList[^1].AccessTime / 60} min with us!", Read(frame, "TextTitle"));
        Steps(45);
        Assert.False(frame.Active);

        // The next day began while the connection was lost.
        App.Do(() => { Hero.DailyAccessTime = 0; Hub.OnEventHeroLogin(); });
        Steps(5);
        App.Do(() => ToUI.OnEventSceneLoadComplete(true));
        // After the new login there is no playtime yet, so nothing may be announced, neither
        // yesterday's reward again nor today's first.
        Steps(50);
        Assert.False(frame.Active);
        // The first reward of the new day must appear although a later one was announced the day
        // before.
        App.Do(() => Hero.DailyAccessTime = Data.AccessRewardEntryList[0].AccessTime);
        Steps(25);
        Assert.True(frame.Active);
    }
}
