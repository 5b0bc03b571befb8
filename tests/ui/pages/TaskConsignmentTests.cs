/*
 * Follows delegated daily tasks through their popup: opening the guild list from a row, cancelling
 * and confirming the question, finishing early for gold, and collecting after a wait. A second
 * test checks that automatic guild missions stop once the guild missions are delegated. The first
 * test is one sequence in which later steps rely on the letters, gold and items left by earlier
 * ones.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>Delegating daily tasks.</summary>
public sealed class TaskConsignmentTests : PageTest
{
    /// <summary>
    /// Rows ends where the row number follows, so Rows + "3/ButtonGuildApply" is a button in the
    /// fourth row.
    /// </summary>
    const string Hands = "PopupTaskConsignment/", Rows = Hands + "ImageBackground/Scroll View/Viewport/Content/TaskConsignmentItem";

    /// <summary>
    /// The amounts carry the expected results: of 4 letters the maze leaves 2, of 20,000 gold the
    /// early finish leaves 10,000, and the one scroll is used up.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.State<MainQuests.Story>().No, hero.Sheet.Gold, hero.Sheet.VipPoint) = (25, 20, 20_000, 100);
        hero.Sheet.OwnDia = 1000;
        Game.The<Inventory>().Give(hero, TaskConsignmentFacts.SealedLetter, 4, owned: true, 0);
        Game.The<Inventory>().Give(hero, Ids.Item.ExpScroll, 1, owned: true, 0);
    }

    [Fact]
    public void Tasks_can_be_delegated()
    {
        // Counts from before the test let the rewards be checked as one more box and one more
        // bait, whatever the bag held at first.
        var (boxes, bait) = Me.Do(() => (Me.Hero.GetItemCount(Ids.Item.SupplyBox), Me.Hero.GetItemCount(Ids.Item.Bait)));
        Open(EnMainMenu.TodayTask);
        Picture("hands-button");
        Tap("PopupTodayTask/ButtonTodayTask");
        Picture("hands");
        Assert.Equal("4", Read(Hands + "ImageBackground/ImageConsignment/Text"));

        // Guild missions need a guild. The list of guilds opens in front.
        Tap(Rows + "3/ButtonGuildApply");
        Picture("hands-guilds");
        Assert.True(Me.Shown("PopupGuildApply"));
        Tap("PopupGuildApply/ButtonClose");
        Assert.Equal((false, true), (Me.Shown("PopupGuildApply"), Me.Shown(Rows + "3/ButtonGuildApply")));

        // The maze, with an experience scroll. Escape only closes the question.
        Tap(Rows + "0/ButtonTaskConsignment");
        Me.App.Input.KeyDown(Key.Escape);
        Settle(5);
        Assert.Equal((false, "4"), (Me.Do(() => CsPanelModal.IsAsking), Read(Hands + "ImageBackground/ImageConsignment/Text")));
        Tap(Rows + "0/ButtonTaskConsignment");
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Picture("hands-candle");
        Tap(Hands + "PopupUseExpScroll/ButtonClose/ImageExpItemList/ImageExpItemSlot0/Button");
        Assert.Equal(
            ("2", "10,000"),
            (Read(Hands + "ImageBackground/ImageConsignment/Text"), Read(Rows + "0/ButtonTaskConsignment/TextValue"))
        );
        Assert.Equal(0, Me.Do(() => Me.Hero.GetItemCount(Ids.Item.ExpScroll)));

        // Finished early for gold: the reward comes immediately, and the task is done for today.
        var exp = Me.Do(() => (Me.Hero.Level, Me.Hero.Exp));
        Steps(1, 1);
        Tap(Rows + "0/ButtonTaskConsignment");
        Assert.Equal((10_000, boxes + 1), Me.Do(() => (Me.Hero.Gold, Me.Hero.GetItemCount(Ids.Item.SupplyBox))));
        // Tuples compare the level first, so a level-up that lowers the experience still counts as
        // a gain: (26, 0) is above (25, 900).
        Assert.True(Me.Do(() => (Me.Hero.Level, Me.Hero.Exp)).CompareTo(exp) > 0);
        Assert.False(Me.Shown(Rows + "0/ButtonTaskConsignment"));
        Assert.True(Me.Shown(Rows + "0/TextState"));

        // The alternative is to wait.
        Tap(Rows + "1/ButtonTaskConsignment");
        Picture("hands-running");
        Assert.False(Me.Shown(Rows + "1/ButtonReward"));
        Assert.Empty(Me.Errors);
        // 31 minutes are 1,860 seconds, enough for the task to finish while the hero is away. From
        // here on the returned client is used, so the errors of Me are checked just before.
        var again = Return(Me, secondsAway: 31 * 60);
        again.Do(() => Hub.OnEventPopupOpen(EnMainMenu.TodayTask, EnSubMenu.Default, null));
        Settle(3);
        again.Tap("PopupTodayTask/ButtonTodayTask");
        Settle(3);
        Picture(again, "hands-ready");
        again.Tap(Rows + "1/ButtonReward");
        Settle(5);
        Assert.Equal(bait + 1, again.Do(() => again.Hero.GetItemCount(Ids.Item.Bait)));
        Assert.True(again.Shown(Rows + "1/TextState"));
        Assert.Empty(again.Errors);
    }

    [Fact]
    public void A_hero_is_not_led_to_guild_missions_that_others_do_today()
    {
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Settle(6);
        Assert.True(Me.Do(() => GoTo.Go(EnOpen7DayMissionType.GuildMission)));
        Assert.True(Me.Do(() => CsGuildManager.Instance.Auto));
        Me.Do(() => CsCommandEventManager.Instance.SendTaskConsignmentStart(CsTaskConsignment.GuildMission, 0));
        Settle(6);
        Assert.True(Me.Do(() => Me.Hero.GetHeroTaskConsignmentStartCount(CsTaskConsignment.GuildMission)) != null);
        // Delegating must switch the automatic run off, and a new Go must return false without
        // switching it on again.
        Assert.False(Me.Do(() => CsGuildManager.Instance.Auto), "he goes on to an NPC who has nothing for him");
        Assert.False(Me.Do(() => GoTo.Go(EnOpen7DayMissionType.GuildMission)));
        Assert.False(Me.Do(() => CsGuildManager.Instance.Auto));
    }
}
