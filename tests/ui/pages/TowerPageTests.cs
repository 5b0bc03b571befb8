/*
 * Checks the progress shown on the dungeon page after a tower climb has run its course.
 */
using Mrvn;
using Server;

namespace Tests.Views;

public sealed class TowerPageTests : PageTest
{
    const string Climb = "Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory/DungeonInfo/ImageBackground/AutoState/";

    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
        // With Best at 4 the label reads 3 / 3. The start in 1970 leaves the climb more than
        // enough time to finish.
        var tower = hero.State<ArtifactRoom.Tower>();
        (tower.Best, tower.ClimbsSince) = (4, DateTimeOffset.UnixEpoch);
    }

    [Fact]
    public void A_finished_climb_ends_below_the_floor_that_has_not_been_beaten()
    {
        Me.Do(() => GoTo.Dungeon(EnDungeon.ArtifactRoom));
        Until(() => Me.Shown(Climb + "TextProgressCount"));
        Assert.Equal("3 / 3", Read(Climb + "TextProgressCount"));
    }
}
