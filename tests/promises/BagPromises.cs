/*
 * Checks the bag's workbench and the purchase of more slots against what the pages announce.
 * Prepare fills the bag with material for the recipes and with gear. The tests read price, result
 * or question from the page, act, and compare that with the change in the hero's belongings or
 * room.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>What can be made of the things in the bag, and what more room costs.</summary>
public sealed class BagPromises : PromiseTable
{
    const string Page = "Inventory/ImageBack/", Cells = Page + "Scroll View/Viewport/Content", Bench = "BagWork/Background/";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Hp, hero.State<MainQuests.Story>().No) = (30, 1_000_000, 40);
        (hero.Sheet.Gold, hero.Sheet.OwnDia, hero.State<Inventory.Bag>().PaidSlots) = (50_000_000, 10_000, 30);
        // Enough for one single combination and a batch after it. With 4 to a recipe, 13 are
        // given: the single one leaves 9, and the batch makes 2 and leaves 1.
        foreach (var recipe in Data.itemCompositionRecipes)
            Game.The<Inventory>().Give(hero, recipe.materialItemId, 3 * recipe.materialItemCount + 1, owned: true, 0);
        foreach (var gear in Data.mainGears)
            Game.The<MainGears>().Give(hero, gear.mainGearId, owned: true, 0);
    }

    [Fact]
    public void Things_are_combined_for_the_gold_that_is_asked()
    {
        var needs = Me.Do(() => CsGameData.Instance.ItemCompositionRecipeList.ToDictionary(
            recipe => CsGameData.Instance.GetItem(recipe.MaterialItemId)!.Name,
            recipe => recipe.MaterialItemCount
        ));
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(Page + "BotFrame/ButtonCompose");
        foreach (var name in needs.Keys)
        {
            // Searches the cells again for each name, since earlier combinations have changed what
            // lies in the bag.
            TapRow(Array.Find(RowsOf(Cells), cell => Shown(cell).ContainsKey(name))!);
            foreach (var (gold, button) in new[] { ("ComposeGold", "ButtonCompose"), ("AllComposeGold", "ButtonAllCompose") })
            {
                // The result slot shows one kind of thing with the number that a batch would make;
                // the single button makes 1 regardless.
                var (result, most) = Shown(Bench + "ImageResult").Single();
                var count = button == "ButtonCompose" ? 1 : most;
                var price = new Amounts([("Gold", Number(Read($"{Bench}{gold}/TextGold"))), (name, needs[name] * count)]);
                // The result enters the price as a negative amount, because it is gained while
                // gold and material are spent.
                Costs($"{count} x {result}", price.And(result, -count), () => Tap(Bench + button));
            }
        }
        AllKept();
    }

    [Fact]
    public void Gear_is_taken_apart_into_what_the_list_shows()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(Page + "BotFrame/ButtonDisassemble");
        // Takes the first cell until the list is empty, so gear that can't be taken apart would
        // show up as an endless loop.
        while (RowsOf(Cells) is [var cell, ..])
        {
            var gear = Shown(cell);
            TapRow(cell);
            var possible = Shown(Bench + "Scroll View");
            var before = Belongings();
            Tap(Bench + "ButtonDeCompose");
            AgreeIfAsked();
            // Adding the gear cancels its own loss: a ring gone and 3 dust gained leave ring 0 and
            // dust 3.
            var came = Belongings() - before + gear;
            Keeps($"{gear} becomes something", came.Values.Sum() > 0);
            // The list names what may come, not what must. The gear's own entry stays behind with
            // 0, so zeros are passed over.
            Keeps($"only {possible} for {gear}", came.All(one => one.Value == 0 || possible.ContainsKey(one.Key)), $"{came}");
        }
        AllKept();
    }

    [Theory, InlineData(EnSubMenu.Inventory), InlineData(EnSubMenu.Warehouse)]
    public void More_room_costs_what_is_asked(EnSubMenu tab)
    {
        const string ask = "PopupInventoryExtend/ImageBackground/";
        var list = tab == EnSubMenu.Inventory ? Cells : "WareHouse/ImageBack/Scroll View/Viewport/Content";
        int Room() => Me.Do(() => tab == EnSubMenu.Inventory ? Me.Hero.InventorySlotCount : Me.Hero.PaidWarehouseSlotCount);
        Open(EnMainMenu.Character, tab);
        for (var more = 1; more < 8; more += 3)
        {
            // Cuts the path back to the scroll view itself, which is what has to be scrolled.
            ScrollDown(list[..list.IndexOf("/Viewport", StringComparison.Ordinal)]);
            Steps(3);
            var (room, rows) = (Room(), RowsOf(list));
            // A locked slot with a level text opens by level; the first one without it is the
            // first that can be bought.
            var first = Array.FindIndex(rows, row => Me.Shown(row + "/ImageLock") && Read(row + "/TextLevel") == "");
            // Tapping a slot further on asks for those before it as well: with more at 4, the tap
            // goes to the fourth one for sale.
            TapRow(rows[first + more - 1]);
            var question = Read(ask + "TextMessage");
            Costs(question, new([("Gems", Number(question))]), () => Tap(ask + "Buttons/Button1"));
            // The room gained is measured on the hero and must match the number in the question.
            Keeps(question, question.Contains($"for {Room() - room} more"), $"{Room() - room}");
        }
        AllKept();
    }
}
