using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>What there is to do today, what its points bring, and who is the best.</summary>
public sealed class TaskAndRankingTests : PageTest
{
    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (20, 20);

    [Fact]
    public void Tasks_bring_points_and_points_bring_presents()
    {
        Open(EnMainMenu.TodayTask);
        Picture("tasks");
        const string first = "TodayTask/Scroll View/Viewport/Content/TodayTaskItem0/", box = "Achievement/AchievementFrame/ButtonRewardList/ButtonRewardItem0";
        Assert.Equal("0 / 5", Read(first + "SubMenuItemInfo/ProgressInfo/TextDailyProgressCount"));
        Tap(box);
        Picture("task-present");
        Assert.True(Me.Shown("Achievement/ButtonPopupClose/ImageBackground"));
        Tap("Achievement/ButtonPopupClose");

        Game.Run(() => Game.The<Goals>().Did(Game.People.Hero(Me.HeroId)!, Deed.Fishing, 5));
        Steps(6);
        Assert.NotEqual("0", Read("Achievement/AchievementFrame/TextAchievementPoint"));
        Tap(box);
        Assert.Equal(1, Me.Do(() => Me.Hero.ReceivedAchievementRewardNo));
        Tap(first + "ButtonTodayTask");
        Picture("task-info");
        Assert.True(Me.Shown("PopupTodayTaskInfo/ImageBackground/TextDescription"));
        Tap("PopupTodayTaskInfo/ImageBackground/ButtonClose");
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Rankings_agree_with_what_the_heroes_are()
    {
        Open(EnMainMenu.Ranking, EnSubMenu.RankingIndividual);
        Steps(20);
        Picture("ranking-power");
        const string top = "PopupRanking/PanelRight/ImageRankTop/", list = "PopupRanking/PanelRight/PanelRanking/Scroll View/Viewport/Content/";
        var place = int.Parse(Read(top + "PanelMyRanking/TextMyRank"));
        Assert.Equal("Ayla", Read($"{list}RankingItem{place - 1}/TextHeroName"));
        Tap("PopupRanking/Scroll View/Viewport/Content/ToggleRanking2");
        Steps(20);
        place = int.Parse(Read(top + "PanelMyRanking/TextMyRank"));
        Assert.Equal(("Ayla", "Lv. 20"), (Read($"{list}RankingItem{place - 1}/TextHeroName"), Read($"{list}RankingItem{place - 1}/TextBattlePower")));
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
        Assert.Empty(Me.Errors);
    }
}
