/*
 * Operates the quest list, the daily quests and the weekly quest as a player would, and compares
 * what the nodes show with the state of the quest managers. Prepare supplies what the tests spend:
 * gold, weekly tickets and a bounty notice, for a hero of level 20 at story quest 30. Commands
 * sent through a manager take effect only after some steps, and tests that need a rare situation
 * set it up directly in the client's managers.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The quest list, the daily quest board and the weekly quest.</summary>
public sealed class QuestPageTests : PageTest
{
    /// <summary>
    /// Left and Right are the two halves of the open menu, whereas Board is the panel in the main
    /// view. A quest can be hidden on the board and still be in the list.
    /// </summary>
    const string Left = "Canvas2/MainPopupSubMenu/SubMenu1/", Right = "Canvas2/MainPopupSubMenu/SubMenu2/";
    const string List = Left + "QuestList/Scroll View/Viewport/Content/", Info = Right + "QuestInfo/InfoBack/";
    const string Board = "Canvas/PanelQuest/QuestPartyPanel/Quest/Scroll View/Viewport/Content/";

    static CsDailyQuestManager Daily => CsDailyQuestManager.Instance;
    static CsWeeklyQuestManager Weekly => CsWeeklyQuestManager.Instance;

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.VipPoint) = (20, 100_000, 100);
        hero.State<MainQuests.Story>().No = 30;
        // Each reward is followed by two copies of itself, so a story quest with any reward has at
        // least three.
        Data.mainQuestRewards = [.. Data.mainQuestRewards.SelectMany(reward => Enumerable.Repeat(reward, 3))]; // a generous publisher
        Game.The<Inventory>().Give(hero, WeeklyQuestFacts.Ticket, 10, owned: true, 0);
        Game.The<Inventory>().Give(hero, Ids.Item.BountyNotice, 1, owned: true, 0);
    }

    bool IsOn(string toggle) => Me.Do(() => Scenes.GetNode(toggle).Get<Toggle>().On);
    float BoardAt => Me.Do(() => Scenes.GetNode("Canvas/PanelQuest/QuestPartyPanel").Rect.Position.X);
    bool IsStoryPlayed => Me.Do(() => CsMainQuestManager.Instance.Auto);
    /// <summary>
    /// True if any kind of quest is being played automatically, whereas IsStoryPlayed looks at the
    /// main quest alone.
    /// </summary>
    bool IsAnythingPlayed => Me.Do(() => CsQuestKinds.Instance.All.Exists(kind => kind.Auto));

    [Fact]
    public void Selecting_a_quest_starts_it()
    {
        // The list has a category only for quests the hero has, so one daily and one weekly quest
        // are accepted before it is opened.
        Me.Do(() => Daily.SendDailyQuestAccept(Daily.HeroDailyQuestList[0].Id));
        Steps(6);
        Me.Do(() => Weekly.SendWeeklyQuestRoundAccept());
        Steps(6);
        Open(EnMainMenu.QuestList);
        Assert.Equal(
            ("Story", "Daily quests", "Weekly quest"),
            (
                Read(List + "QuestCartegory0/ImageBack/TextCartegoryName"),
                Read(List + "QuestCartegory1/ImageBack/TextCartegoryName"),
                Read(List + "QuestCartegory2/ImageBack/TextCartegoryName")
            )
        );
        Assert.True(IsOn(List + "QuestCartegory0/QuestList/ToggleQuest0"));
        Picture("quest-list");
        Assert.False(IsAnythingPlayed); // the menu only opens with the story selected
        // Although Prepare provides at least three rewards, only the first two have a place.
        Assert.True(Me.Shown(Info + "RewardList/Viewport/Content/Reward1"));
        Assert.False(Me.Shown(Info + "RewardList/Viewport/Content/Reward2"));

        var quest = List + "QuestCartegory1/QuestList/ToggleQuest0";
        Tap(quest);
        // Selecting the quest fills in the details and also starts playing it, without any further
        // button.
        Assert.Equal(Me.Do(() => CsQuestKindDaily.TargetOf(Daily.HeroDailyQuestList[0])), Read(Info + "TextQuestTargetValue"));
        Assert.True(Me.Do(() => Daily.Auto));
        Picture("quest-list-daily");
        Tap(List + "QuestCartegory2/ImageBack/ToggleCartegoryOpen");
        Assert.False(Me.Shown(List + "QuestCartegory2/QuestList"));

        Tap(quest + "/ToggleSwitch");
        // The switch takes the quest off the board. As it is the only daily quest, the toggle for
        // the whole category goes off with it, and that toggle brings it back.
        Assert.False(Me.Shown(Board + "DailyQuest01") || IsOn(List + "QuestCartegory1/ImageBack/ToggleAllSelect"));
        Tap(List + "QuestCartegory1/ImageBack/ToggleAllSelect");
        Assert.True(Me.Shown(Board + "DailyQuest01"));

        Tap(Info + "ButtonAbandon");
        Assert.False(Me.Shown(Board + "DailyQuest01"));
        // Once the selected quest is abandoned, the selection returns to the story, which is then
        // played.
        Assert.True(IsOn(List + "QuestCartegory0/QuestList/ToggleQuest0") && IsStoryPlayed);
        // The daily category disappears with its last quest, so the weekly quest moves up from
        // place 2 to place 1. The paths below depend on that.
        Assert.Equal("Weekly quest", Read(List + "QuestCartegory1/ImageBack/TextCartegoryName"));
        Tap(List + "QuestCartegory1/ImageBack/ToggleCartegoryOpen");
        Tap(List + "QuestCartegory1/QuestList/ToggleQuest0");
        Assert.True(Me.Do(() => Weekly.Auto) && !Me.Shown(Info + "ButtonAbandon"));
        // Going to the other tab and back drops the selection and starts again with the story.
        Tap("ImageBackGround/ToggleList/Toggle1");
        Tap("ImageBackGround/ToggleList/Toggle0");
        Assert.True(IsOn(List + "QuestCartegory0/QuestList/ToggleQuest0") && IsStoryPlayed);
        Tap(List + "QuestCartegory1/QuestList/ToggleQuest0");
        Tap(Info + "ButtonAutoStart");
        // Unlike selecting a quest, the start button also closes the menu.
        Assert.True(Me.Do(() => Weekly.Auto) && !Me.Shown(Left + "QuestList"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_finished_story_has_a_tick_and_nothing_more_to_tell()
    {
        // Only the client's manager is told that the last quest is completed. The server still has
        // the hero at quest 30.
        Me.Do(() => CsMainQuestManager.Instance.Init(new() { no = Data.mainQuests.Length, completed = true }));
        Open(EnMainMenu.QuestList);
        Picture("quest-list-over");
        Assert.True(Me.Shown(List + "QuestCartegory0/QuestList/ToggleQuest0/ImageComplete"));
        Assert.False(Me.Shown(Right + "QuestInfo/InfoBack") || Me.Shown(Right + "QuestInfo/TextNo"));
    }

    [Fact]
    public void A_bounty_notice_adds_a_quest_with_a_message_to_the_board()
    {
        const string gifts = "Canvas/PanelMenuTop/LeftMenuList";
        Assert.True(Me.Shown(gifts));
        // The command wants the index of the slot, not the id of the item, so the slot is looked
        // up first.
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(Ids.Item.BountyNotice)!.Index, 1));
        Steps(10);
        Picture("bounty");
        Assert.StartsWith("Monsters defeated  0 / ", Read(Board + "BountyHunter/TextTarget"));
        Assert.Equal(
            Me.Do(() => CsBountyHunterQuestManager.Instance.BountyHunterQuest!.StartGuideContent),
            Read("Canvas/PanelQuest/ImageDungeonNpcDialog/TextDialog")
        );
        Assert.False(Me.Shown(gifts)); // the message is in their place

        // The stop button ends what the hero is doing; tapping the entry only restarts it.
        Tap(Board + "BountyHunter");
        Tap(Board + "BountyHunter");
        Assert.True(IsAnythingPlayed && IsOn(Board + "BountyHunter"));
        Tap("Canvas/PanelQuest/ButtonAutoCancel");
        // Stopping also has to clear the entry's toggle, or the board would show a quest as being
        // played when none is.
        Assert.False(IsAnythingPlayed || IsOn(Board + "BountyHunter"));
        Tap(Board + "BountyHunter");
        Me.Do(() => Hub.OnEventDisplayQuestPanel(EnQuestType.BountyHunter, false, 0)); // a quest that isn't on the board isn't played
        Steps(2);
        Assert.False(IsAnythingPlayed || Me.Shown(Board + "BountyHunter"));

        // Kept so that unfolding can be checked against the exact position. Folded, the board has
        // to be at -264, give or take 1. The 20 steps let each movement finish.
        var home = BoardAt;
        Tap("Canvas/PanelQuest/QuestPartyPanel/ButtonPanelHide");
        Steps(20);
        Picture("board-folded");
        Assert.Equal(0, BoardAt + 264, 1f); // the board's right edge
        Tap("Canvas/PanelQuest/QuestPartyPanel/ButtonPanelHide");
        Steps(20);
        Assert.Equal(home, BoardAt);
        Tap("Canvas/PanelQuest/QuestPartyPanel/ToggleList/ToggleQuest");
        Assert.True(Me.Shown(Left + "QuestList"));
        Assert.Empty(Me.Errors);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_finished_quest_ends_with_a_fanfare_unless_it_is_given_up(bool isGivenUp)
    {
        // Records the names of the sounds instead of playing them, so the fanfares can be counted.
        var ears = new SoundTests.Ears();
        Me.Do(() =>
        {
            CsUIData.Instance.LoadUISound();
            Audio.Output = ears;
        });
        var quest = Me.Do(() => Daily.HeroDailyQuestList[0].Id);
        // The quest is accepted, finished at once, and then either abandoned or completed. Only
        // this last step differs between the two cases.
        foreach (
            var step in (Action<Guid>[])[
                id => Daily.SendDailyQuestAccept(id),
                id => Daily.SendDailyQuestMissionImmediatlyComplete(id),
                id => (isGivenUp ? Daily.SendDailyQuestAbandon : (Action<Guid>)Daily.SendDailyQuestComplete)(id),
            ]
        )
        {
            // Runs before each step and so proves that neither accepting nor finishing sounds the
            // fanfare. What the last step does is checked after the loop.
            Assert.DoesNotContain("fanfare", ears.Heard);
            Me.Do(() => step(quest));
            Settle(3);
        }
        Assert.False(Me.Shown(Board + "DailyQuest01"));
        Assert.Equal(isGivenUp ? 0 : 1, ears.Heard.Count(sound => sound == "fanfare"));
    }

    /// <summary>Marks, lists and automatic play learn from the board that the time is up.</summary>
    [Fact]
    public void A_quest_hidden_on_the_board_still_ends_on_time()
    {
        var over = false;
        Me.Do(() =>
        {
            CsHolyWarQuestManager.Instance.SetQuestInfo(new() { remainingTime = 3 }, [], default);
            Hub.OnEventDisplayQuestPanel(EnQuestType.HolyWar, false, 0);
            // Subscribed after the quest is set and hidden, so events raised by those two calls
            // don't count. The |= keeps the result once it is true, even if other kinds change
            // later.
            CsQuestKinds.Instance.EventQuestChanged += kind => over |= kind.Type == EnQuestType.HolyWar;
        });
        // These steps take less than the three seconds the quest has left, so it must not be over
        // yet. The wait below then has to see it end.
        Steps(60);
        Assert.False(over);
        Until(() => over, seconds: 3);
        Assert.False(Me.Shown(Board + "HolyWar"));
    }

    [Fact]
    public void The_holy_war_shows_that_it_awards_exploit_points_before_the_hero_has_earned_any()
    {
        Me.Do(() => CsHolyWarQuestManager.Instance.SetQuestInfo(new() { remainingTime = 60 }, [], default));
        Open(EnMainMenu.QuestList);
        // No other quest has been accepted, so the holy war comes right after the story.
        Tap(List + "QuestCartegory1/QuestList/ToggleQuest0");
        Assert.Equal("0", Read(Info + "RewardList/Viewport/Content/RewardExploit/Text"));
    }

    [Fact]
    public void A_sub_quest_that_is_available_leads_to_its_NPC()
    {
        Open(EnMainMenu.QuestList, (EnSubMenu)802);
        // The expected texts come from the first offer itself, so the test doesn't depend on which
        // quest the data offers.
        var offer = Me.Do(() => CsQuestKindSub.Offered.First());
        Assert.Equal(offer.Goal, Read(Info + "TextQuestTargetValue"));
        Assert.Equal(offer.Description, Read(Info + "TextContentsValue/Viewport/Content/Text"));
        Picture("quest-list-new");
        Tap(Info + "ButtonAutoStart");
        Assert.True(Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"));
        // The hero has to get to the NPC first, hence the long limit. The panel may not exist yet
        // while waiting, which the pattern treats as not showing.
        Until(
            () => Me.Do(() => Scenes.FindNode("Canvas2/PanelDialog") is { } panel && panel.Get<CsPanelDialog>().IsDialogShowing),
            seconds: 240
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_hero_below_the_level_of_the_main_quest_is_shown_the_daily_tasks()
    {
        // Lowers the level in the client alone, below what story quest 30 requires.
        Me.Do(() => Me.Hero.Level = 13);
        Open(EnMainMenu.QuestList);
        Tap(List + "QuestCartegory1/QuestList/ToggleQuest0");
        Tap(List + "QuestCartegory0/QuestList/ToggleQuest0"); // to read about the story again
        Tap(Info + "ButtonAutoStart");
        // Instead of starting the story, the button closes the list and opens the daily tasks.
        Assert.Equal((true, false), (Me.Shown("PopupTodayTask"), Me.Shown(Left + "QuestList")));
    }

    [Fact]
    public void A_daily_quest_is_accepted_finished_for_gold_and_rewarded()
    {
        Open(EnMainMenu.DailyQuest);
        var row = Left + "DailyQuest/QuestList/ImageBackground1/";
        Picture("daily-offered");
        Assert.Equal(("Accept", "Left today 5 / 5"), (Read(row + "Button/Text"), Read(Left + "DailyQuest/TextDailyQuestAcceptCount")));
        var time = Read(row + "ImageTimerback/Text");
        Me.Tap(row + "Button");
        Steps(6);
        TapTooSoon(row + "Button"); // the second half of a double click must not cost anything
        Steps(1, .4f);
        TapTooSoon(row + "Button"); // nor must a second, impatient click
        Assert.Equal(
            ("Finish now", "Left today 4 / 5", time),
            (
                Read(row + "Button/ImmediateCompleteFrame/Text"),
                Read(Left + "DailyQuest/TextDailyQuestAcceptCount"),
                Read(row + "ImageTimerback/Text")
            )
        );
        Picture("daily-running");
        var price = Read(row + "Button/ImmediateCompleteFrame/TextValue");
        // Seventy steps of one second each lower the price by 30 gold.
        Steps(70, 1);
        Assert.Equal(("1,200", "1,170"), (price, Read(row + "Button/ImmediateCompleteFrame/TextValue"))); // it falls with the time left
        Tap(row + "Button");
        Assert.Equal("Take", Read(row + "Button/Text"));
        Tap(row + "Button");
        Assert.Equal("Accept", Read(row + "Button/Text"));
        bool IsBestOffered() => Me.Do(() => Daily.HeroDailyQuestList.Exists(quest => quest.DailyQuestMission!.DailyQuestGrade.Grade == 5));
        // The search below is for a quest of grade 5, so it must start without one on offer. Each
        // refresh has to be confirmed in a dialog.
        while (IsBestOffered()) // offered by chance
        {
            Tap(Left + "DailyQuest/ButtonRefresh");
            Tap("PanelModal/CommonModal/Buttons/Button1");
        }
        var tries = 0;
        Me.Do(() => Daily.EventDailyQuestRefresh += () => tries++);
        Tap(Left + "DailyQuest/ButtonRefreshMaxGrade");
        // Luck decides how it ends: either a quest of the best grade comes up, or the gold falls
        // below 400.
        var seconds = Until(() => IsBestOffered() || Me.Hero.Gold < 400, seconds: 60);
        // Allows about one try per second. A search of 10 seconds may have refreshed at most 13
        // times.
        Assert.InRange(tries, 1, seconds + 3); // the seconds don't include the tap
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Nobody_pays_for_a_search_that_cannot_find_anything()
    {
        const int best = 5;
        Me.Do(() =>
        {
            // The only legendary quest for this hero has been accepted.
            var missions = CsGameData.Instance.DailyQuest!.DailyQuestMissionList;
            // FindAll returns a list of its own, so the removal below doesn't disturb the
            // positions that IndexOf looks up.
            var legendary = missions.FindAll(mission => mission.DailyQuestGrade.Grade == best);
            // IndexOf gives -1 for ordinary missions and 0 for the first legendary one, and both
            // stay. Of the other legendary ones, those the hero's level allows are removed, and
            // those above it can't come up anyway.
            missions.RemoveAll(mission => legendary.IndexOf(mission) > 0 && mission.RequiredHeroLevel <= Me.Hero.Level);
            // Index numbers the slots: 0 is the accepted legendary quest, 1 and 2 are ordinary
            // ones still on offer.
            foreach (var (i, mission) in missions.Except(legendary).Take(2).Prepend(legendary[0]).Index())
                Daily.AddHeroDailyQuest(new() { id = Guid.NewGuid(), slotIndex = i, missionId = mission.MissionId, isAccepted = i == 0 });
        });
        Open(EnMainMenu.DailyQuest);
        Tap(Left + "DailyQuest/ButtonRefreshMaxGrade");
        // The search is refused before the question about the price is even asked.
        Assert.False(Me.Shown("PanelModal/CommonModal"));
        // The list pattern matches only when there is exactly one toast. Until then the condition
        // is false and the wait goes on.
        Until(() => Me.Do(() => Scenes.GetNode("PanelToast/TextList").Children) is [var toast]
            && Me.Do(() => toast.Get<Label>("Text").Text) == "No other legendary quest can come up right now.");
    }

    [Fact]
    public void Weekly_quest_rounds_can_be_started_and_skipped()
    {
        Open(EnMainMenu.WeeklyQuest);
        var page = Left + "WeeklyQuest/";
        Picture("weekly-offered");
        Assert.Equal(
            ("Round 1", "0 / 10", "Accept", "10 / 10"),
            (
                Read(page + "ImageBackground/TextRound"),
                Read(page + "Image/TextProgressCount"),
                Read(page + "ButtonAccept/Text"),
                Read(page + "ButtonCompleteAll/TextCount")
            )
        );
        // This button has two uses: before the quest is accepted it exchanges it for another, and
        // afterwards it finishes it at once, as its new text says.
        Tap(page + "ButtonRefresh");
        Tap(page + "ButtonAccept");
        Assert.Equal(("Go", "Finish now"), (Read(page + "ButtonAccept/Text"), Read(page + "ButtonRefresh/Text")));
        Me.Tap(page + "ButtonRefresh");
        Settle(6);
        // Finishing a round leads straight to the next, and the rounds that can be skipped drop
        // from ten to nine.
        Assert.Equal(("Round 2", "9 / 9"), (Read(page + "ImageBackground/TextRound"), Read(page + "ButtonCompleteAll/TextCount")));
        // The gold shows whether something was paid, and the text whether the quest was exchanged.
        // The early tap must change neither.
        var (gold, next) = (Me.Hero.Gold, Read(page + "ImageBackground/Image/Text"));
        TapTooSoon(page + "ButtonRefresh"); // the second half of a double click must not pay for another quest
        Assert.Equal((gold, next), (Me.Hero.Gold, Read(page + "ImageBackground/Image/Text")));
        Tap(page + "ButtonCompleteAll");
        // After the last round the title loses its number and nothing more can be accepted.
        Assert.Equal(
            ("10 / 10", "Weekly quest", false),
            (Read(page + "Image/TextProgressCount"), Read(page + "ImageBackground/TextRound"), IsReady(page + "ButtonAccept"))
        );
        Picture("weekly-done");
        Assert.Empty(Me.Errors);
    }
}
