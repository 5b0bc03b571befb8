/*
 * Checks the daily task page with its point rewards, and the ranking popup for heroes, classes and
 * guilds. Each test opens a page on the client, changes server state through Game.Run where
 * needed, and compares node texts after enough steps for the answer to arrive. Two fields steer
 * the server from a test: _refused names the command that Refuse rejects, and _champions is the
 * list passed to the game. Both are set before the page that sends the request is opened.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>Daily tasks, the rewards for their points, and the rankings.</summary>
public sealed class TaskAndRankingTests : PageTest
{
    /// <summary>
    /// While this is null, no command equals it and Refuse lets everything pass.
    /// </summary>
    ClientCommandName? _refused;
    int _refusals;
    /// <summary>
    /// Open hands this very list to the game, so a test adds to it instead of replacing it. Field
    /// initializers run before a base constructor, so it exists even if Open is called from one.
    /// </summary>
    readonly List<Champion> _champions = [];

    protected override Game Open() => new(Setup with { Wild = new(), Before = Refuse, Champions = _champions });

    /// <summary>
    /// Runs as the game's Before hook with the name of a command. Throwing turns the command down;
    /// a plain return lets it go on. Counting comes before the throw, or refusals would go
    /// uncounted.
    /// </summary>
    void Refuse(ClientCommandName command)
    {
        if (command != _refused)
            return;
        _refusals++;
        throw new Refusal(Refusal.NotAllowed);
    }

    /// <summary>
    /// The level is repeated in the ranking test as "Lv. 20", and the notice is what the bounty
    /// hunt at the end of the task test starts from, so change them together.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.JobId, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (20, Ids.Job.Witch, 1000, 20);
        Game.The<Inventory>().Give(hero, Ids.Item.BountyNotice, 1, owned: true, 0);
    }

    [Fact]
    public void Tasks_earn_points_and_points_earn_rewards()
    {
        Open(EnMainMenu.TodayTask);
        Picture("tasks");
        // The path of the box ends in its index, so box[..^1] + "1" swaps the last character and
        // names the second box.
        const string first = "TodayTask/Scroll View/Viewport/Content/TodayTaskItem0/",
            box = "Achievement/AchievementFrame/ButtonRewardList/ButtonRewardItem0";
        Assert.Equal("0 / 5", Read(first + "SubMenuItemInfo/ProgressInfo/TextDailyProgressCount"));
        ScrollDown("TodayTask/Scroll View");
        Me.Do(() => Hub.OnEventDateChanged()); // a new day scrolls back to the top
        Assert.Equal(1, ScrolledTo("TodayTask/Scroll View"));
        Tap(box);
        Picture("task-present");
        Assert.True(Me.Shown("Achievement/ButtonPopupClose/ImageBackground"));
        Tap("Achievement/ButtonPopupClose");

        Game.Run(() => Game.The<Achievements>().Did(Game.People.Hero(Me.HeroId)!, Deed.Fishing, 20));
        Steps(6);
        Assert.NotEqual("0", Read("Achievement/AchievementFrame/TextAchievementPoint"));
        Tap(box[..^1] + "1"); // the server gives them in order
        Assert.Equal(0, Me.Do(() => Me.Hero.ReceivedAchievementRewardNo));
        Picture("task-order");
        Tap("Achievement/ButtonPopupClose");
        Tap(box);
        Tap(box[..^1] + "1");
        Assert.Equal(2, Me.Do(() => Me.Hero.ReceivedAchievementRewardNo));
        Tap(first + "ButtonTodayTask");
        Picture("task-info");
        Assert.True(Me.Shown("PopupTodayTaskInfo/ImageBackground/TextDescription"));
        Tap("PopupTodayTaskInfo/ImageBackground/Scroll View/Viewport/Content/ItemSlot0"); // a bounty pays experience
        Assert.Contains("A lesson", Read("PopupItemInfoCenter/ImageBackground/TextItemName"));
        Tap("PopupItemInfoCenter/ImageBackground/ButtonClose");
        Tap("PopupTodayTaskInfo/ImageBackground/ButtonClose");
        Assert.Equal(
            "All day",
            Me.Do(() => new DayTask(CsGameData.Instance.TodayTaskList.First(row => row.TodayTaskType == EnTodayTaskType.WarMemory)).When)
        );

        // A bounty hunt starts with its notice in the bag.
        Tap("TodayTask/Scroll View/Viewport/Content/TodayTaskItem0/ButtonAttend");
        Until(() => Me.Shown("PopupItemInfoRight"));
        Picture("task-bounty");
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Rankings_match_the_heroes()
    {
        Open(EnMainMenu.Ranking, EnSubMenu.RankingIndividual);
        Steps(20);
        Picture("ranking-power");
        const string top = "PopupRanking/PanelRight/ImageRankTop/",
            list = "PopupRanking/PanelRight/PanelRanking/Scroll View/Viewport/Content/";
        // Ranks count from 1 and rows from 0: rank 3 is RankingItem2.
        var place = int.Parse(Read(top + "PanelMyRanking/TextMyRank"));
        Assert.Equal("Ayla", Read($"{list}RankingItem{place - 1}/TextHeroName"));
        Tap("PopupRanking/Scroll View/Viewport/Content/ToggleRanking2");
        Steps(20);
        // The rank is read again because the order by level can differ from the order by power.
        // The level stands in the node called TextBattlePower.
        place = int.Parse(Read(top + "PanelMyRanking/TextMyRank"));
        Assert.Equal(
            ("Ayla", "Lv. 20"),
            (Read($"{list}RankingItem{place - 1}/TextHeroName"), Read($"{list}RankingItem{place - 1}/TextBattlePower"))
        );
        Tap(top + "ButtonRewardCheck");
        Picture("ranking-rewards");
        Assert.True(Me.Shown("PopupRanking/RankingReward/ImageBackGround"));
        Tap("PopupRanking/RankingReward/ImageBackGround/PanelTop/ButtonClose");
        foreach (var tab in new[] { EnSubMenu.RankingNation, EnSubMenu.RankingJob })
        {
            Me.Do(() => Scenes.FindFirst<CsPopupMain>()!.SetSubMenuTap(tab));
            Steps(20);
            Picture($"ranking-{tab}");
            Assert.NotEqual("", Read(top + "PanelMyRanking/TextMyRank"));
        }
        // The hero is listed under his own class.
        Tap("PopupRanking/Scroll View/Viewport/Content/ToggleRanking3");
        Steps(20);
        Assert.Contains(Enumerable.Range(0, 9).Where(i => Me.Shown($"{list}RankingItem{i}")), i =>
            Read($"{list}RankingItem{i}/TextHeroName") == "Ayla"
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_late_answer_about_an_empty_class_is_not_shown_for_another()
    {
        const string kind = "PopupRanking/Scroll View/Viewport/Content/ToggleRanking";
        Open(EnMainMenu.Ranking, EnSubMenu.RankingJob);
        Tap(kind + 3);
        Steps(20);
        // With answers delayed, the request for class 0 is still under way when class 3 is chosen
        // again. Its answer arrives during the 60 steps and must not replace or hide the row of
        // class 3.
        Lag = 10;
        TapQuickly(kind + 0);
        Tap(kind + 3); // back to the hero's own class
        Steps(60);
        Assert.Equal("Ayla", Read("PopupRanking/PanelRight/PanelRanking/Scroll View/Viewport/Content/RankingItem0/TextHeroName"));
        Assert.True(Me.Shown("PopupRanking/PanelRight/PanelRanking/Scroll View/Viewport/Content/RankingItem0"));
    }

    [Fact]
    public void A_long_ranking_stays_where_it_is_when_a_reward_is_claimed()
    {
        const string list = "PopupRanking/PanelRight/PanelRanking/Scroll View";
        _champions.AddRange(Champions.All);
        Open(EnMainMenu.Ranking, EnSubMenu.RankingIndividual);
        Steps(20);
        ScrollDown(list);
        // Raises the event that follows a claim without making one, since the redraw is what could
        // move the list. A position of 1 is the top and 0 the bottom, so 0 means it stayed.
        Me.Do(() => Hub.OnEventServerLevelRankingRewardReceive());
        Settle(9);
        Assert.Equal(0, ScrolledTo(list));
    }

    [Fact]
    public void A_refused_ranking_request_is_reported_once()
    {
        _refused = ClientCommandName.ServerBattlePowerRanking;
        Open(EnMainMenu.Ranking, EnSubMenu.RankingIndividual);
        Until(() => Me.Shown("PanelModal/CommonModal"));
        // Leaves time for further requests after the message; a client that asked again after each
        // refusal would raise the count above 1.
        Steps(120);
        Assert.Equal(1, _refusals);
    }

    [Fact]
    public void Guilds_have_their_own_rankings_and_tasks()
    {
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(6);
        Open(EnMainMenu.Ranking, EnSubMenu.RankingGuild);
        const string top = "PopupRanking/PanelRight/ImageRankTop/PanelMyRanking/TextMyRank",
            row = "PopupRanking/PanelRight/PanelRanking/Scroll View/Viewport/Content/RankingItem0/";
        foreach (var kind in new[] { 0, 1 })
        {
            Tap($"PopupRanking/Scroll View/Viewport/Content/ToggleRanking{kind}");
            Steps(20);
            Picture($"ranking-guilds-{kind}");
            Assert.Equal(("1", "Beacon", "Ayla"), (Read(top), Read(row + "Tag/TextNationName"), Read(row + "TextHeroName")));
        }
        Me.Do(() => Hub.OnEventCloseAllPopup());

        // Another officer has driven the supply cart, and the guild missions are delegated.
        Game.Run(() =>
        {
            var hero = Game.People.Hero(Me.HeroId)!;
            hero.Sheet.VipPoint = 100;
            Game.The<Inventory>().Give(hero, TaskConsignmentFacts.SealedLetter, 1, owned: true, 0);
        });
        Open(EnMainMenu.TodayTask, EnSubMenu.TodayTaskLimit);
        var points = Me.Do(() => Me.Hero.AchievementDailyPoint);
        Me.Do(() => CsGuildManager.Instance.Guild!.DailyGuildSupplySupportQuestStartCount = 1);
        Me.Do(() => CsCommandEventManager.Instance.SendTaskConsignmentStart(TaskConsignmentFacts.GuildMissions, 0));
        Steps(70); // the list is drawn once a second
        Picture("tasks-guild");
        // A delegated task counts as done in full, a run that the guild has used up is over even
        // though this hero didn't drive it, and the untouched hunt has no state.
        Assert.Equal(("5 / 5", "Done"), Of("Guild missions"));
        Assert.Equal(("1 / 1", "Over"), Of("Guild supply run"));
        Assert.Equal(("0 / 1", "-"), Of("Guild hunt"));
        Assert.Equal($"{points + 50}", Read("Achievement/AchievementFrame/TextAchievementPoint"));
        Assert.Empty(Me.Errors);
    }

    (string Progress, string State) Of(string task) => Me.Do(() =>
    {
        // Searches by visible name, so the result doesn't depend on the row order. Inactive rows
        // are passed over, and First throws if no active row has the name.
        var row = Scenes
            .GetNode("TodayTask/Scroll View/Viewport/Content")
            .Children.First(row => row.Active && row.Get<Label>("SubMenuItemInfo/TextName").Text == task);
        // An inactive label can still hold a text, so its state is given as "-".
        return (
            row.Get<Label>("SubMenuItemInfo/ProgressInfo/TextDailyProgressCount").Text,
            row.Get("TextComplete").Active ? row.Get<Label>("TextComplete").Text : "-"
        );
    });
}
