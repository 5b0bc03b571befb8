/*
 * Checks that costumes, titles and tonics add to the hero what the game data or the pages say they
 * add. Prepare hands out the level and the items, and both tests then spend them through the
 * client's own pages and commands. Where a promise can be read before the press, it goes straight
 * to Strengthens; where it can't, StrengthensAsShown fills it in after the press. Both tests end
 * with AllKept.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>What costumes, titles and tonics add to the hero.</summary>
public sealed class WardrobePromises : PromiseTable
{
    static readonly int[] s_costumes =
        [CostumeFacts.Captain, CostumeFacts.Festival, CostumeFacts.Star, CostumeFacts.Winter, CostumeFacts.FiveLands];
    static readonly int[] s_titles = [TitleFacts.Racer, TitleFacts.Guest, TitleFacts.Keeper];
    static readonly int[] s_tonics = [Ids.Item.LifeTonic, Ids.Item.MightTonic, Ids.Item.ShellTonic, Ids.Item.WardTonic];

    /// <summary>
    /// The item of a costume or title is its id added to a base number, and the tests build the
    /// same sum when they call Use, so the two must stay in step. The material has to outlast the
    /// enchanting loop, whose number of presses isn't fixed.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
        (int Item, int Count)[] things =
        [
            (CostumeFacts.SilverThread, 200),
            (CostumeFacts.PearlButton, 10),
            .. s_costumes.Select(costume => (CostumeFacts.CostumeItem + costume, 1)),
            .. s_titles.Select(title => (TitleFacts.TitleItem + title, 1)),
            .. s_tonics.Select(tonic => (tonic, 1)),
        ];
        foreach (var (item, count) in things)
            Game.The<Inventory>().Give(hero, item, count, owned: true, 0);
    }

    /// <summary>The page shows what it has added only afterwards.</summary>
    void StrengthensAsShown(string what, Action press, Func<Amounts> shown)
    {
        // Strengthens receives this object while it is still empty, and the action fills it. That
        // works only as long as Strengthens compares after the action has returned, and with this
        // same object.
        var promised = new Amounts();
        Strengthens(what, promised, () =>
        {
            press();
            foreach (var (name, amount) in shown()) promised.And(name, amount);
        });
    }

    void Use(int item)
    {
        // The item must still be in the inventory, because the slot is used without a null check.
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(item)!.Index, 1));
        Settle(9);
    }

    [Fact]
    public void Costumes_and_their_sets()
    {
        const string enchant = "PopupCostumeEnchant/", set = "PopupCostumeCollection/", more = set + "PopupIncAttr";
        foreach (var costume in s_costumes)
            StrengthensAsShown($"costume {costume}", () => Use(CostumeFacts.CostumeItem + costume), () => Me.Do(() => new Amounts(
                from attr in CsGameData.Instance.GetCostumeEnchantLevelAttrList(costume, 0)
                select (attr.Attr.Name, (long)attr.AttrValue.Value)
            )));
        Open(EnMainMenu.Character, EnSubMenu.Costume);
        Tap("PopupCostume/Costume/ButtonEnchant");
        // The listed increase is read before the action runs, so it is the promise for the next
        // level.
        for (var i = 0; i < 2; i++)
            Strengthens("enchanted costume", Listed(enchant + "EnchantAttrList", "TextAttrName", "TextIncAttrValue"), () =>
            {
                // One press need not raise the level, so the loop presses until the sum changes.
                // Costs checks every single press, while Strengthens spans the whole row of them.
                for (var before = Levels; Levels == before;)
                    Costs("enchanting a costume", Shown(enchant + "EnchantFrame/ItemSlot"), () => Tap(enchant + "ButtonEnchant"));
            });
        Tap(enchant + "ButtonClose");

        Tap("PopupCostume/Costume/ButtonDyeing");
        Tap(set + "ImageIncAttr/Button");
        // The bonuses must be read while their popup is open, since the next step hides it.
        var bonuses = Listed(more + "/ImageBackground/Scroll View/Viewport/Content", "TextAttrName", "TextAttrValue");
        Me.Do(() => Scenes.GetNode(more).Active = false);
        Settle(3);
        var buttons = new Amounts { ["Pearl button"] = Number(Read(set + "TextActivationMaterial")) };
        Strengthens("costume set", bonuses, () => Costs("costume set", buttons, () => Tap(set + "ButtonActivation")));
        AllKept();
    }

    /// <summary>
    /// The sum runs over all owned costumes, so the loop needs no knowledge of which one the page
    /// has selected.
    /// </summary>
    int Levels => Game.Run(() => MyHero.Peek<Costumes.Wardrobe>().Owned.Sum(costume => costume.Level));

    [Fact]
    public void Titles_and_tonics()
    {
        Open(EnMainMenu.Achievement, EnSubMenu.Title);
        foreach (var id in s_titles)
        {
            StrengthensAsShown($"title {id}", () => Use(TitleFacts.TitleItem + id), () =>
            {
                // The info panel describes the selected row, so the row is tapped before Bonus
                // reads it.
                Tap(RowOf(id));
                return Bonus("Passive");
            });
            // Owning the title has already given the passive bonus, so putting it to use adds only
            // the difference: with 50 active and 20 passive, 30 is promised.
            Strengthens($"title {id} in use", Bonus("Active") - Bonus("Passive"), () => Tap(RowOf(id) + "/ToggleActivation"));
            // A second tap switches the title off again, so that the next one starts from a hero
            // without an active title.
            Tap(RowOf(id) + "/ToggleActivation");
        }

        Open(EnMainMenu.Character, EnSubMenu.CharacterInfo);
        Tap("CharacterEquipment/Equipment/ButtonHeroAttrPotion");
        for (var i = 0; i < s_tonics.Length; i++)
        {
            var row = "PopupHeroAttrPotion/ImageBackground/HeroAttrPotionList/HeroAttrPotion" + i;
            StrengthensAsShown($"tonic {i}", () => Tap(row + "/ButtonHeroAttrPotionUse"), () =>
                new() { [Read(row + "/TextAttrName")] = Number(Read(row + "/TextAttrValue")) }
            );
        }
        AllKept();
    }

    /// <summary>
    /// Finds the row by the title's name, because the path needs the node's name and not the id.
    /// The first label that contains the name wins, and First throws if there is none.
    /// </summary>
    string RowOf(int title) => Me.Do(() =>
    {
        const string list = "PopupTitle/PanelTitleOwn/Scroll View/Viewport/Content";
        var name = CsGameData.Instance.GetTitle(title)!.Name;
        return $"{list}/{Scenes.GetNode(list).Children.First(row => row.Get<Label>("TextTitleName").Text.Contains(name)).Name}";
    });

    /// <summary>
    /// Only the first attribute row is read, which suffices for titles with a single attribute.
    /// </summary>
    Amounts Bonus(string kind)
    {
        var row = $"PopupTitle/PanelTitleInfo/Info/{kind}/TextAttr0";
        return new() { [Read(row)] = Number(Read(row + "/TextValue")) };
    }
}
