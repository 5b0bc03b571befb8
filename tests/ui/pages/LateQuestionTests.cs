/*
 * Checks questions that cost something when the server answers late. Show opens one of three
 * pages, a button there raises the question, and Lag holds back the answer while the player goes
 * on pressing. The first test asks twice and expects one payment at most; the second says no while
 * the yes is still waiting. Both compare Belongings with what Prepare handed out.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The player has said yes and presses the same button again before the server has answered.</summary>
public sealed class LateQuestionTests : PageTest
{
    static readonly int[] s_means = [Ids.Item.SweepTicket, CostumeFacts.Fireflies];

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (30, 10_000, 30);
        foreach (var item in s_means)
            Game.The<Inventory>().Give(hero, item, 5, owned: true, 0);
        var cleared = Data.expDungeonDifficulties.ToDictionary(row => row.difficulty, _ => 1.0);
        hero.State<Runs.Records>().Kinds["ExpDungeon"] = new() { Cleared = cleared };
        Game.The<Sweeps>().Spend(hero, 0); // the next one is the last free one
        hero.State<Costumes.Wardrobe>().Owned.Add(new() { Id = CostumeFacts.Captain, Ends = DateTime.MaxValue });
        foreach (var mission in Data.dailyQuestMissions) mission.grade = Data.dailyQuestGrades.Length;
    }

    /// <summary>
    /// Price is the total that may be spent: one item for the effect, nothing for the other two.
    /// </summary>
    [Theory]
    [InlineData("effect", "PopupCostumeEffect/CostumeEffectItemList/Viewport/Content/CostumeEffectItem0/ButtonItemUse", 1)]
    [InlineData("quests", "DailyQuest/ButtonRefresh", 0)]
    [InlineData("sweep", "DungeonInfo/ImageBackground/DungeonInfo/ButtonSweep", 0)]
    public void A_question_is_withdrawn_when_the_answer_changes_what_it_is_about(string what, string button, int price)
    {
        Show(what);
        Until(() => IsReady(button));
        // The delay must outlast the 9 steps below, so that the second question is open before the
        // first answer arrives.
        Lag = 20;
        TapQuickly(button);
        TapQuickly("CommonModal/Buttons/Button1");
        Steps(9);
        TapQuickly(button);
        Assert.True(IsAsking);
        TapQuickly("CommonModal/Buttons/Button1"); // this mustn't pay again
        // The late answer has to close the second question by itself. If its yes were carried out
        // too, the effect would cost 2 instead of 1.
        Until(() => !IsAsking, seconds: 1);
        Settle(9);
        Assert.Equal(price, 10_010 - Belongings);
    }

    [Fact]
    public void A_player_can_still_say_no_while_his_yes_is_waiting_for_another_command()
    {
        Show("effect");
        TapQuickly("PopupCostumeEffect/CostumeEffectItemList/Viewport/Content/CostumeEffectItem0/ButtonItemUse");
        Lag = 20;
        // Another command is under way, so the yes cannot be sent yet and the question stays open.
        // That is the moment in which no must still work.
        KeepBusy();
        TapQuickly("CommonModal/Buttons/Button1");
        Assert.True(IsAsking);
        TapQuickly("CommonModal/Buttons/Button2");
        Assert.False(IsAsking);
        Settle(30);
        Assert.Equal(10_010, Belongings);
    }

    /// <summary>What the hero can pay with.</summary>
    long Belongings => Me.Do(() => Me.Hero.Gold + s_means.Sum(item => Me.Hero.GetItemCount(item)));

    bool IsAsking => Me.Do(() => CsPanelModal.IsAsking);

    void Show(string what)
    {
        if (what == "quests")
            Open(EnMainMenu.DailyQuest);
        else if (what == "sweep")
            Me.Do(() => GoTo.Dungeon(EnDungeon.ExpDungeon));
        else
        {
            Open(EnMainMenu.Character, EnSubMenu.Costume);
            Tap("PopupCostume/Costume/ButtonEffect");
        }
    }
}
