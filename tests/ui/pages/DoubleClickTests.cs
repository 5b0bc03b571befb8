using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The second click comes when the page already shows the first one's result, but before the player can have seen it.</summary>
public sealed class DoubleClickTests : PageTest
{
    const string Row = "BlackList/BlackList/Viewport/Content/BlackListItem", Delete = "/BlackListFrame/ButtonDelete";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.ExploitPoint, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (30, 100_000, 100, 27);
        var tower = hero.State<ArtifactRoom.Tower>();
        (tower.Best, tower.ClimbsSince) = (9, Clock.GetUtcNow());
    }

    [Theory, InlineData(3), InlineData(8)]
    public void The_hero_rises_by_one_rank(int frames)
    {
        Open(EnMainMenu.Class);
        Me.Tap("PopupClass/ButtonClassUp");
        Steps(frames);
        Tap("PopupClass/ButtonClassUp");
        Assert.Equal(2, Me.Hero.RankNo);
        Tap("PopupClass/ButtonClassUp");
        Assert.Equal(3, Me.Hero.RankNo);
    }

    /// <summary>The list has moved up by one, so another hero is under the pointer.</summary>
    [Theory]
    [InlineData(0, false, "Cai Dov")] // the second half of a double click
    [InlineData(1, false, "Dov")] // meant for Cai, who is in the row above now
    [InlineData(1, true, "Cai Dov")] // pressed before the list moves, released afterwards
    public void The_next_one_in_a_list_is_left_alone(int row, bool isHeld, string left)
    {
        foreach (var name in (string[])["Bo", "Cai", "Dov"])
        {
            var other = Join();
            other.LogIn();
            other.Create(name, Ids.Job.Warden);
            Me.Do(() => CsFriendManager.Instance.SendBlacklistEntryAdd(other.HeroId));
            Settle(3);
        }
        Open(EnMainMenu.Friend, EnSubMenu.BlackList);
        Me.Tap(Row + 0 + Delete);
        Steps(isHeld ? 1 : Lag + 1);
        var at = Me.Do(() => InputFeed.Middle(Scenes.GetNode(Row + row + Delete)));
        Me.App.Input.Press(at.X, at.Y);
        Steps(isHeld ? Lag + 1 : 1);
        Me.App.Input.Release(at.X, at.Y);
        Settle(9);
        Assert.Equal(left, string.Join(' ', Me.Do(() => CsFriendManager.Instance.BlacklistEntryList.Select(hero => hero.Name).ToArray())));
    }

    /// <summary>The corner of the tower's card is where its page offers to finish the climb for gems.</summary>
    [Fact]
    public void Looking_at_a_climb_in_the_tower_does_not_finish_it()
    {
        Open(EnMainMenu.Dungeon, EnSubMenu.IndividualDungeon);
        Steps(30);
        Click(12);
        Click(30);
        Assert.Equal(100, Me.Hero.OwnDia);
        Click(1);
        Settle(9);
        Assert.InRange(Me.Hero.OwnDia, 1, 99);

        void Click(int frames)
        {
            Me.App.Input.Press(880, 70);
            Steps(1);
            Me.App.Input.Release(880, 70);
            Steps(frames);
        }
    }
}
