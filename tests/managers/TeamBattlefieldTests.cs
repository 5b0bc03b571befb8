/*
 * Checks the team battlefield at two levels: the scores kept by the dungeon manager, and the card
 * and page built from its data. The first class calls the manager directly, while the second fills
 * in a battlefield before opening the menu and then reads the texts of the page.
 */
using Mrvn;
using Tests.Views;

namespace Tests.Managers;

public sealed class TeamBattlefieldTests : ClientTest
{
    [Fact]
    public void Each_hero_has_one_score_until_all_scores_are_reset()
    {
        var (dungeons, hero) = (CsDungeonManager.Instance, Guid.NewGuid());
        dungeons.SetTeamBattlefieldPoint(hero, "Ayla", 3, 10, bReset: false);
        dungeons.SetTeamBattlefieldPoint(hero, "Somebody", 5, 20, bReset: false);
        // The second call brings another name, 5 points and time 20. Points and time are replaced,
        // but the first name stays.
        var line = Assert.Single(dungeons.DicTeamBattlefieldHeroPoint).Value;
        Assert.Equal(("Ayla", 5, 20L), (line.HeroName, line.Point, line.PointUpdatedTimeTicks));

        // A reset drops the score that comes with it too: the 9 points are not entered.
        dungeons.SetTeamBattlefieldPoint(hero, "Ayla", 9, 30, bReset: true);
        Assert.Empty(dungeons.DicTeamBattlefieldHeroPoint);
    }
}

public sealed class TeamBattlefieldPageTests : PageTest
{
    [Fact]
    public void A_battlefield_in_the_game_data_has_a_card_and_a_page_but_stays_closed()
    {
        const string page = "PopupDungeonCategory/DungeonInfo/ImageBackground/DungeonInfo/";
        Me.Do(() =>
            CsDungeonManager.TeamBattlefield = new(new())
            {
                Name = "Two hills",
                Description = "One flag.",
                RequiredConditionType = 1,
                OpenTime = 20 * 3600,
                EnterMaxMemberCount = 10,
            }
        );
        Open(EnMainMenu.Dungeon, EnSubMenu.EventDungeon);
        Picture("battlefield-card");
        Tap("PopupDungeonCategory/Scroll View/Viewport/Content/ButtonDungeon0");
        Picture("battlefield");
        // OpenTime counts seconds from midnight: 20 * 3600 = 72,000 is shown as 20:00.
        Assert.Equal(
            ("Two hills", "20:00"),
            (Read(page + "TextName"), Read(page + "FrameTime/Scroll View/Viewport/Content/TimeItem0/Text"))
        );
        Assert.False(IsReady(page + "ButtonChallenge"));
    }
}
