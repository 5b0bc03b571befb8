/*
 * Checks what a dungeon's page promises against what entering or skipping it really does. Each
 * test reaches the page through its own Open, which goes straight to a dungeon and waits until its
 * name is shown. One test spends an entry by entering and leaving at once. Another writes cleared
 * difficulties into the server's records and logs in again before it compares the listed rewards
 * with the bag.
 */
using Mrvn;
using Server;

namespace Tests.Views;

public sealed class DungeonPageTests : PageTest
{
    const string Page = "Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory/DungeonInfo/ImageBackground/DungeonInfo/";

    protected override void Prepare(Hero hero) => hero.Sheet.Level = 16;

    /// <summary>
    /// Uses the game's own shortcut instead of a menu. The name appearing means the page is there,
    /// and four more steps let it fill in.
    /// </summary>
    void Open(EnDungeon dungeon)
    {
        Me.Do(() => GoTo.Dungeon(dungeon));
        Until(() => Me.Shown(Page + "TextName"));
        Steps(4);
    }

    [Fact]
    public void The_page_says_what_a_fight_takes_and_lets_a_hero_enter_only_while_entries_are_left()
    {
        // Null stands for a dungeon whose page shows no suggested battle power at all.
        foreach (var (dungeon, suggested) in new[] { (EnDungeon.StoryDungeon, "3,975"), (EnDungeon.WisdomTemple, null) })
        {
            const string power = Page + "InfoList/InfoBattlePower";
            Open(dungeon);
            Picture($"{dungeon}");
            Assert.Equal((suggested, true), (Me.Shown(power) ? Read(power + "/TextValue") : null, IsReady(Page + "ButtonChallenge")));
            // The hero gives up at once, and the entry is spent.
            Tap(Page + "ButtonChallenge");
            // Being in a dungeon isn't enough. The hero must also stand in its scene before he can
            // leave it.
            Until(() => Me.Do(() => CsDungeonKind.Now != null) && Me.Stands, seconds: 40);
            Me.Do(() => CsDungeonKind.Now!.Leave());
            Until(() => Me.Do(() => CsDungeonKind.Now == null) && Me.Stands, seconds: 40);
            Open(dungeon);
            Assert.False(IsReady(Page + "ButtonChallenge"));
        }
        Assert.Empty(Me.Errors);
    }

    [Theory, InlineData(EnDungeon.StoryDungeon), InlineData(EnDungeon.WisdomTemple)]
    public void A_skip_brings_all_rewards_on_the_page_except_the_gift_for_the_first_win(EnDungeon dungeon)
    {
        // Marks difficulties 1 to 3 as cleared on the server, which spares the test the fights.
        // The client doesn't learn of it from this, hence the new login that follows.
        Game.Run(() =>
            Game.People.Hero(Me.HeroId)!.State<Runs.Records>().Kinds[$"{dungeon}"] = new()
            {
                Cleared = Enumerable.Range(1, 3).ToDictionary(difficulty => difficulty, _ => 1.0),
            }
        );
        Me = Return(Me);
        Open(dungeon);
        Picture($"{dungeon}-skip");
        // Turns the names on the visible tiles into item ids. A name that belongs to no item makes
        // First throw, so the first-win gift is left out beforehand.
        var promised = Me.Do(() =>
            Scenes
                .GetNode(Page + "RewardList/Viewport/Content")
                .Children.Where(tile => tile.Active)
                .Select(tile => tile.Get("TextName").Get<Label>().Text)
                .Where(name => name != "First-win gift")
                .Select(name => CsGameData.Instance.ItemList.First(item => item.Name == name).ItemId)
                .ToArray()
        );
        var before = promised.Select(item => Me.Hero.GetItemCount(item)).ToArray();
        Tap(Page + "ButtonSweep");
        Tap("CommonModal/Buttons/Button1");
        // Assert.All passes on an empty list, so without this a page with no rewards would count
        // as a success.
        Assert.NotEmpty(promised);
        Assert.All(promised.Zip(before), had => Assert.True(Me.Hero.GetItemCount(had.First) > had.Second));
    }

    [Fact]
    public void The_stamina_tip_closes_with_a_second_click_a_press_elsewhere_or_Escape()
    {
        const string stamina = "DungeonInfo/ImageBackground/ButtonStamina", tip = stamina + "/ButtonClose";
        Open(EnDungeon.ExpDungeon);
        // The tip is opened anew for each of the three ways. The button must still be visible
        // afterwards, which shows that Escape closed the tip and not the page beneath it.
        foreach (var close in (Action[])[() => Tap(stamina), () => Tap(Page + "TextName"), () => Me.App.Input.KeyDown(Key.Escape)])
        {
            Tap(stamina);
            Assert.True(Me.Shown(tip));
            close();
            Steps(2);
            Assert.Equal((false, true), (Me.Shown(tip), Me.Shown(stamina)));
        }
    }
}
