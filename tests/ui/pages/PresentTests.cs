/*
 * Claims rewards through the support page and the gift popups and checks that each can be taken
 * only once. Game.Run changes the state on the server, and Me.Do reads or changes the client's own
 * copy, so a test that sets gold or gems directly has to set both. Commands are answered only
 * after some steps, which is why a Steps, Settle or Until comes between an action and what is read
 * from it. The tests rely on Data having two gifts a day and on Prepare making the hero a day old.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;
using WebCommon;

namespace Tests.Views;

/// <summary>Missions, timed and weekend gifts, and the gift popups: each reward can be claimed once.</summary>
public sealed class PresentTests : PageTest
{
    /// <summary>
    /// Starts and ends with a slash, so it fits between the name of a page or window and the name
    /// of a row.
    /// </summary>
    const string List = "/Scroll View/Viewport/Content/";

    protected override WPDGameDatas Data { get; } = WithTwoGiftsADay(World.Build());

    /// <summary>
    /// Appends a copy of each gift with the same day and rewardNo 2, all copies giving the item of
    /// the first gift. The new array is complete before it is assigned, so the copies come from the
    /// old gifts alone and their number exactly doubles. The data is changed in place and returned.
    /// </summary>
    static WPDGameDatas WithTwoGiftsADay(WPDGameDatas data)
    {
        data.openGiftRewards =
        [
            .. data.openGiftRewards,
            .. data.openGiftRewards.Select(gift => new WPDOpenGiftReward
            {
                day = gift.day,
                rewardNo = 2,
                itemRewardId = data.openGiftRewards[0].itemRewardId,
            }),
        ];
        return data;
    }

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (12, 3);
        // With a creation date one day back, the gifts of two days are open and the third is still
        // closed. The seven day event likewise has its second day unlocked.
        hero.Sheet.Created = hero.Sheet.Created.AddDays(-1);
    }

    /// <summary>
    /// Reports the deed on the server, as if the hero had done it there. The client learns of it
    /// only in the steps that follow.
    /// </summary>
    void Did(Deed deed, int count) => Game.Run(() => Game.The<Missions>().Did(Game.People.Hero(Me.HeroId)!, deed, count));

    [Fact]
    public void Completed_missions_pay_their_reward()
    {
        Open(EnMainMenu.Support, EnSubMenu.SeriesMission);
        Did(Deed.Gather, 7);
        Steps(6);
        const string done = $"SeriesMission{List}MissionItem0";
        // Seven gathered are shown as 5 / 5, because the display stops at the goal. The surplus
        // isn't lost: after the claim the next mission continues at 7 / 25.
        Assert.Equal("5 / 5", Read(done + "/TextProgressCount"));
        Picture("series-missions");
        Tap(done + "/ButtonReceive");
        Assert.Contains("7 / 25", Me.Do(() => Scenes.FindNode("SeriesMission" + List)?.FindAll<Label>().Select(label => label.Text) ?? []));

        // Forty of each deed finish enough of today's missions for the three claims below,
        // whichever missions are listed.
        foreach (var deed in Enum.GetValues<Deed>())
            Did(deed, 40);
        Me.Do(() => Scenes.FindFirst<CsPopupSupport>()!.SetSubMenuTap(EnSubMenu.TodayMission));
        Steps(6);
        Picture("today-missions");
        // As a claimed row leaves the top, the same path leads to the next unclaimed mission in
        // each pass. After the second pass, for example, exactly two rows must be marked as
        // received.
        for (var taken = 1; taken <= 3; taken++)
        {
            Tap($"TodayMission{List}MissionItem0/ButtonReceive"); // it moves to the bottom
            var rows = Me.Do(() => Scenes.GetNode("TodayMission" + List).Children);
            Assert.Equal(taken, Me.Do(() => rows.Count(row => row.Get("TextReceiveComplete").Active)));
        }
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Timed_gifts_are_shown_according_to_the_time_of_day()
    {
        Open(EnMainMenu.Support, EnSubMenu.LimitationGift);
        Picture("limitation-gift");
        var now = Me.Do(() => Me.Hero.CurrentDateTime);
        // The hours include the start and exclude the end. At 14:00, gift 1 is already locked and
        // gift 2, which starts at 17, isn't allowed yet. Exactly one of the three nodes is shown
        // for each gift.
        foreach (var (id, from, to) in new[] { (1, 7, 14), (2, 17, 23) })
        {
            var isOpen = now.Hour >= from && now.Hour < to;
            Assert.Equal((isOpen, now.Hour < from, now.Hour >= to),
                (
                    Me.Shown($"ImageLimitationGift{id}/ButtonReward"),
                    Me.Shown($"ImageLimitationGift{id}/TextReceiveNotAllow"),
                    Me.Shown($"ImageLimitationGift{id}/ImageLock")
                )
            );
            if (!isOpen)
                continue;
            Tap($"ImageLimitationGift{id}/ButtonReward");
            // A claimed gift looks the same as one whose time has passed.
            Assert.True(Me.Shown($"ImageLimitationGift{id}/ImageLock"));
        }

        Me.Do(() => Scenes.FindFirst<CsPopupSupport>()!.SetSubMenuTap(EnSubMenu.WeekendReward));
        Steps(6);
        Picture("weekend");
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Gifts_of_the_first_days_can_still_be_claimed_later()
    {
        Me.Do(() => Hub.OnEventSinglePopupOpen(EnMenuId.OpenGift));
        Steps(4);
        Picture("open-gift");
        const string list = "PopupOpenGift/ImageBackground" + List;
        Assert.Equal(
            (true, true, false),
            (
                IsReady(list + "OpenGiftItem0/ButtonReceive"),
                IsReady(list + "OpenGiftItem1/ButtonReceive"),
                IsReady(list + "OpenGiftItem2/ButtonReceive")
            )
        );
        // Counts the objects announced as loot, not the announcements, so it doesn't matter
        // whether they come together or one by one.
        var shown = 0;
        Me.Do(() => Hub.EventDropObjectLooted += (looted, _) => shown += looted.Count);
        Tap(list + "OpenGiftItem1/ButtonReceive");
        Assert.False(Me.Shown(list + "OpenGiftItem1/ButtonReceive"));
        // One tap claims the whole day: its own gift and the one added by WithTwoGiftsADay.
        Assert.Equal(2, shown);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_scratch_card_hides_the_gift_until_its_time_is_up()
    {
        const string frame = "PopupRookieGift/ImageBackground/ImageFrameBackground/";
        Me.Do(() => Hub.OnEventSinglePopupOpen(EnMenuId.RookieGift));
        Steps(4);
        Picture("rookie-waits");
        Assert.Equal((true, false), (Me.Shown(frame + "TextRemainingTime"), Me.Shown(frame + "TextScratch")));
        // The card goes through three states: a countdown, then ready to scratch, then open by
        // itself with the button to receive. The numbers are only upper limits for the waiting.
        Until(() => Me.Shown(frame + "TextScratch"), 70);
        Picture("rookie-ready");
        Until(() => Me.Shown(frame + "ButtonReceive"), 60);
        Picture("rookie-free");
        Tap(frame + "ButtonReceive");
        // Claiming moves on to gift 2, whose card is covered again and has no button yet.
        Assert.Equal(
            (2, true, false),
            (Me.Do(() => Me.Hero.RookieGiftNo), Me.Shown(frame + "ImageScratch"), Me.Shown(frame + "ButtonReceive"))
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_scratch_card_is_cleared_under_the_finger_and_its_gift_is_free_at_once()
    {
        const string frame = "PopupRookieGift/ImageBackground/ImageFrameBackground/", card = frame + "ImageScratch";
        Me.Do(() => Hub.OnEventSinglePopupOpen(EnMenuId.RookieGift));
        Until(() => Me.Shown(frame + "TextScratch"), 70);
        // The threshold is read before the press, to prove below that lifting the finger leaves it
        // as it was.
        var (middle, before) = Me.Do(() => (InputFeed.Middle(Scenes.GetNode(card)), Ui.DragThreshold));
        Me.App.Input.LookUp();
        Me.App.Input.Press(middle.X, middle.Y);
        Steps(1);
        // The press alone, without any movement, has to clear the pixel in the middle, so its
        // alpha is 0. The var pattern matches anything and only gives the texture a name within
        // the expression.
        Assert.Equal(
            0,
            Me.Do(() =>
                Scenes.GetNode(card).Get<Image>().Sprite!.Texture is var texture ? texture[texture.Width / 2, texture.Height / 2].A : 255
            )
        );
        // Rubs the card in up to nine rows, 35 apart, with 13 moves of 40 in each, and ends as
        // soon as the button appears. The single step after a row handles all its moves together.
        for (var y = -140; y <= 140 && !Me.Shown(frame + "ButtonReceive"); y += 35)
        {
            for (var x = -240; x <= 240; x += 40)
                Me.App.Input.Move(middle.X + x, middle.Y + y);
            Steps(1);
        }
        Assert.True(Me.Shown(frame + "ButtonReceive")); // long before it would open automatically
        Me.App.Input.Release(middle.X, middle.Y);
        Steps(1);
        Assert.Equal(before, Me.Do(() => Ui.DragThreshold));
        Tap(frame + "ButtonReceive");
        Assert.Equal(2, Me.Do(() => Me.Hero.RookieGiftNo)); // although less than a second has passed since the countdown
    }

    [Fact]
    public void Missed_rewards_can_be_recovered_once()
    {
        // The server charges its own copy of the gold and the window shows the client's, so both
        // start at 1000.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Gold = 1000);
        Me.Do(() => Me.Hero.Gold = 1000);
        Me.Do(() => Hub.OnEventSinglePopupOpen(EnMenuId.Retrieval));
        Steps(4);
        Picture("retrieval");
        const string list = "PopupRetrieval/ImageBackground" + List;
        Assert.Equal(
            ("Missed 5", "1,000"),
            (Read(list + "RetrievalItem0/TextRemainingCount"), Read("PopupRetrieval/ImageBackground/FrameGold/TextGold"))
        );
        Tap(list + "RetrievalItem0/ButtonGold");
        // One recovery costs 300 gold and uses up one of the five missed rewards.
        Assert.Equal(
            ("Missed 4", "700"),
            (Read(list + "RetrievalItem0/TextRemainingCount"), Read("PopupRetrieval/ImageBackground/FrameGold/TextGold"))
        );
        Tap("PopupRetrieval/ImageBackground/FrameBottom/ButtonRetrieveGoldAll");
        Assert.Equal("700", Read("PopupRetrieval/ImageBackground/FrameGold/TextGold")); // not enough gold for all of them
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.OwnDia = 5000);
        Me.Do(() => Me.Hero.OwnDia = 5000);
        Tap("PopupRetrieval/ImageBackground/FrameBottom/ButtonRetrieveDiaAll");
        Assert.True(Me.Hero.OwnDia < 5000);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Only_a_reward_that_was_really_requested_is_announced_as_mail()
    {
        const string row = "PopupRetrieval/ImageBackground" + List + "RetrievalItem";
        List<string> toasts = [];
        Game.Run(() => (Game.People.Hero(Me.HeroId)!.Sheet.Level, Game.People.Hero(Me.HeroId)!.Sheet.Gold) = (30, 1000));
        Me.Do(() =>
        {
            (Me.Hero.Level, Me.Hero.Gold) = (30, 1000); // at this level, the first missed rewards are items
            Hub.EventToastMessage += (_, text) => toasts.Add(text);
            Hub.OnEventSinglePopupOpen(EnMenuId.Retrieval);
        });
        Steps(4);
        // The lag keeps the first answer on its way while the bag is filled and the second row is
        // tapped.
        Lag = 60;
        TapQuickly(row + "0/ButtonGold");
        Me.Do(() =>
        {
            // Fills only the client's copy of the bag and ends when it reports being full. The
            // server isn't told.
            for (var i = 300; !Me.Hero.IsInventoryFull; i++)
                Me.Hero.AddInventorySlot(
                    new CsInventorySlot(i, new CsInventoryObjectItem((int)EnInventoryObjectType.Item, Ids.Item.Whetstone, true, 1))
                );
        });
        TapQuickly(row + "1/ButtonGold");
        // The low lag lets outstanding answers arrive, so that a wrong toast would be in the list
        // by now.
        Lag = 1;
        Steps(8);
        // Only the first tap was paid for: 1000 - 300 = 700. The second must neither cost gold nor
        // claim that something was sent by mail.
        Assert.Equal(700, Me.Hero.Gold);
        Assert.DoesNotContain("Your inventory was full. The rest came by mail.", toasts);
    }

    [Fact]
    public void The_days_of_the_seven_day_event_unlock_one_after_another_and_their_badges_buy_a_whistle()
    {
        Me.Do(() => Hub.OnEventSinglePopupOpen(EnMenuId.Open7Day));
        Steps(4);
        Picture("seven-days");
        const string window = "PopupOpen7Day/ImageBackground/", row = "PopupOpen7Day/ImageBackground" + List + "Open7DayMissionItem";
        Assert.Equal(
            (false, true, "0 / 12"),
            (
                Me.Shown(window + "ToggleList/Toggle2/ImageDim"),
                Me.Shown(window + "ToggleList/Toggle3/ImageDim"),
                Read(window + "TopFrame/ImageItemIcon/Text")
            )
        );
        // The first mission can be claimed at once and pays one badge of the twelve needed.
        Tap(row + "0/ButtonReceive");
        Assert.Equal((true, "1 / 12"), (Me.Shown(row + "1/TextComplete"), Read(window + "TopFrame/ImageItemIcon/Text")));

        Tap(window + "ToggleList/Toggle2");
        Game.Run(() => Game.The<Open7DayEvent>().Did(Game.People.Hero(Me.HeroId)!, Deed.Fishing, 1));
        Settle(5);
        // Looks at both rows, because the order of the missions doesn't matter here.
        Assert.Contains(
            ("Go fishing x 2", "1 / 2"),
            Enumerable.Range(0, 2).Select(i => (Read(row + i + "/Text"), Read(row + i + "/Slider/Text")))
        );

        // Together with the badge claimed above, these eleven make up the price of twelve.
        Game.Run(() => Game.The<Inventory>().Give(Game.People.Hero(Me.HeroId)!, Ids.Item.Badge, 11, owned: true, 0));
        // Four days later the fifth day is unlocked. Return hands back another client, which has
        // to replace the old one before anything else is tapped or read.
        Me = Return(Me, 4 * 24 * 3600);
        Me.Do(() => Hub.OnEventSinglePopupOpen(EnMenuId.Open7Day));
        Settle(5);
        Tap(window + "ToggleList/Toggle5");
        Assert.Contains("Reach rank 1", Enumerable.Range(0, 2).Select(i => Read(row + i + "/Text")));
        Tap(window + "TopFrame/ButtonReceive");
        Assert.Equal(1, Me.Hero.GetItemCount(Ids.Item.StagWhistle));
        // The whistle can be bought just once.
        Assert.False(IsReady(window + "TopFrame/ButtonReceive"));
        Assert.Empty(Me.Errors);
    }

    /// <summary>Logs out and returns at noon on that weekday.</summary>
    SceneClient ComeBackOn(SceneClient left, DayOfWeek day) => Return(left, 24 * 3600 * ((day - Clock.GetUtcNow().DayOfWeek + 6) % 7 + 1));

    [Fact]
    public void A_returning_hero_gets_offline_experience_and_turns_over_the_weekend_cards()
    {
        // A dead hero gets the revival popup on return, which has to come before the offline
        // reward.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Hp = 0);
        // ComeBackOn waits between one and seven days, never zero: from a Thursday to Friday (5 -
        // 4 + 6) % 7 + 1 = 1, and from a Friday to the next one 7.
        var me = ComeBackOn(Me, DayOfWeek.Friday);
        Until(() => me.Shown("PopupRevive"));
        Settle();
        Assert.False(me.Shown("PopupRestReward")); // he has to revive first
        me.Tap("PopupRevive/ImageBackGround/ReviveList/ButtonImmediateRevive");
        Until(() => me.Shown("PopupRestReward"));
        UiTest.Picture(me.App, "rest");
        // Tuples compare the level first, so a hero who levels up and starts again with less
        // experience still counts as having gained.
        var exp = me.Do(() => (me.Hero.Level, me.Hero.Exp));
        me.Tap("PopupRestReward/ImageBackground/RewardList/RewardFree/ButtonAccept");
        Settle(5);
        Assert.Equal((false, true), (me.Shown("PopupRestReward"), me.Do(() => (me.Hero.Level, me.Hero.Exp)).CompareTo(exp) > 0));

        me.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Support, EnSubMenu.WeekendReward, null));
        Settle(5);
        me.Tap("WeekendReward/CardList/ButtonCard1");
        Settle(5);
        UiTest.Picture(me.App, "friday");
        // The first card is the last digit of the number. A 7 is shown as ??7, and as the other
        // two cards stay covered, Monday pays just these 7 gems.
        var number = me.Do(() => me.Hero.HeroWeekendReward!.Selection1);
        Assert.Equal($"??{number}", me.Do(() => Scenes.GetNode("WeekendReward/ImageGlow/TextTotalGetDiaNumber").Get<Label>().Text));

        me = ComeBackOn(me, DayOfWeek.Monday);
        Until(() => me.Shown("PopupRestReward"));
        // Read after the return and before the claim, so that nothing gained earlier enters the
        // sum.
        var gems = me.Do(() => me.Hero.OwnDia);
        me.Tap("PopupRestReward/ImageBackground/ButtonClose");
        me.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Support, EnSubMenu.WeekendReward, null));
        Settle(5);
        me.Tap("WeekendReward/BottomFrame/ButtonReceiveReward");
        Settle(5);
        Assert.Equal((gems + number, true), me.Do(() => (me.Hero.OwnDia, me.Hero.HeroWeekendReward!.Rewarded)));

        // The locked tab says when it opens.
        me = ComeBackOn(me, DayOfWeek.Tuesday);
        me.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Support, EnSubMenu.Default, null));
        Settle(5);
        Assert.Contains("Friday to Monday", me.Do(() => Scenes.GetNode("PopupSupport").FindAll<Tip>().ConvertAll(tip => tip.Text)));
        Assert.Empty(me.Errors);
    }
}
