using Mrvn;

namespace Tests.Managers;

public sealed class TeamBattlefieldTests : ClientTest
{
    [Fact]
    public void Each_hero_has_one_line_of_points_until_all_are_forgotten()
    {
        var (dungeons, hero) = (CsDungeonManager.Instance, Guid.NewGuid());
        dungeons.SetTeamBattlefieldPoint(hero, "Ayla", 3, 10, bReset: false);
        dungeons.SetTeamBattlefieldPoint(hero, "Somebody", 5, 20, bReset: false);
        var line = Assert.Single(dungeons.DicTeamBattlefieldHeroPoint).Value;
        Assert.Equal(("Ayla", 5, 20L), (line.HeroName, line.Point, line.PointUpdatedTimeTicks));

        dungeons.SetTeamBattlefieldPoint(hero, "Ayla", 9, 30, bReset: true);
        Assert.Empty(dungeons.DicTeamBattlefieldHeroPoint);
    }
}
