using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The player has said yes and presses the same button again before the server has answered.</summary>
public sealed class LateQuestionTests : PageTest
{
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (30, 10_000, 30);
        foreach (var item in (int[])[Ids.Item.SweepTicket, CostumeFacts.DanceCard, CostumeFacts.Fireflies])
            Game.The<Inventory>().Give(hero, item, 5, owned: true, 0);
        var cleared = Data.expDungeonDifficulties.ToDictionary(row => row.difficulty, _ => 1.0);
        hero.State<Runs.Records>().Kinds["ExpDungeon"] = new() { Cleared = cleared };
        Game.The<Sweeps>().Spend(hero, 0); // the next one is the last free one
        hero.State<Costumes.Wardrobe>().IsSetActive = true;
        hero.State<Costumes.Wardrobe>().Owned.Add(new() { Id = CostumeFacts.Captain, Ends = DateTime.MaxValue });
        foreach (var mission in Data.dailyQuestMissions) mission.grade = Data.dailyQuestGrades.Length;
    }

    [Theory]
    [InlineData("effect", "PopupCostumeEffect/CostumeEffectItemList/Viewport/Content/CostumeEffectItem0/ButtonItemUse")]
    [InlineData("set", "PopupCostumeCollection/ButtonShuffle")]
    [InlineData("quests", "DailyQuest/ButtonRefresh")]
    [InlineData("sweep", "DungeonInfo/ImageBackground/DungeonInfo/ButtonSweep")]
    public void A_question_is_withdrawn_when_the_answer_changes_what_it_is_about(string what, string button)
    {
        Show(what);
        Until(() => IsReady(button));
        Lag = 20;
        TapQuickly(button);
        TapQuickly("CommonModal/Buttons/Button1");
        Steps(9);
        TapQuickly(button);
        Assert.True(IsAsking);
        Until(() => !IsAsking, seconds: 1);
    }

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
            Tap("PopupCostume/Costume/Button" + (what == "set" ? "Dyeing" : "Effect"));
        }
    }
}
