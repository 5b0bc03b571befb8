/*
 * Compares what the creature and card pages promise with what the hero really gains, pays or gets
 * back. Prepare stocks the hero, then the tests tap through the pages, reading the expected
 * amounts from the screen before the tap that should bring them about. Cards activates the card
 * sets, then makes one card and turns one to powder. Creatures hatches, trains, injects, frees and
 * merges in a fixed order, because later steps rely on the creatures and supplies that earlier
 * ones leave.
 */
using System.Text.RegularExpressions;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>Creatures and their cards: what they cost, what they return, and what they add to the hero.</summary>
public sealed partial class CreaturePromises : PromiseTable
{
    const string Training = "CreatureTraining/", Essence = "CreatureInjection/", Merging = "CreatureComposition/";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.SoulPowder, hero.Sheet.VipPoint) = (30, 1_000_000, 5000, 400);
        foreach (var card in Data.creatureCards)
            Game.The<CreatureCards>().Give(hero, card.creatureCardId);
        // The counts fit the Creatures test: three eggs for its three hatchings, and 12 honey
        // cakes for the 7 + 1 that the first creature eats and the 4 given before the merger. More
        // feeding there needs more cakes here.
        foreach (var (item, count) in ((int, int)[])[(CreatureFacts.Egg, 3), (CreatureFacts.HoneyCake, 12), (CreatureFacts.Dew, 50),
            (CreatureFacts.LittleLantern, 1)])
            Game.The<Inventory>().Give(hero, item, count, owned: true, 0);
    }

    /// <summary>Also the cards.</summary>
    protected override Amounts Belongings()
    {
        // The cards are copied inside Game.Run, because their names are looked up afterwards in
        // the client's data. The names serve as keys, so that a name read from a page finds its
        // card.
        var cards = Game.Run(() => MyHero.Peek<CreatureCards.Album>().Cards.ToArray());
        return base.Belongings()
            + Me.Do(() => new Amounts(cards.Select(card => (CsGameData.Instance.GetCreatureCard(card.Key)!.Name, (long)card.Value))));
    }

    [Fact]
    public void Cards()
    {
        const string sets = "CardCollection/PanelCollection/", card = "CardInventory/PopupCardInfo/ImageBackground/";
        Open(EnMainMenu.Collection);
        foreach (var (i, kind) in Data.creatureCardCollectionCategories.Index())
        {
            Tap($"CardCollection/PanelCategories/Scroll View/Viewport/Content/CreatureCardCollectionCategory{i}");
            for (var set = 0; set < Data.creatureCardCollections.Count(set => set.categoryId == kind.categoryId); set++)
            {
                const string row = $"{sets}Scroll View/Viewport/Content/CreatureCardCollection0"; // active ones move to the bottom
                Me.Do(() => Scenes.GetNode(sets + "Scroll View").Get<ScrollView>().Reveal(Scenes.GetNode(row)));
                // The attributes are read as an argument, so before the tap. Afterwards another
                // set stands in row 0.
                Strengthens($"card set {i}.{set}", Listed(row + "/AttrList", "", "TextValue"), () => Tap(row + "/ButtonActive"));
            }
            Tap(sets + "ButtonCategories");
        }

        Open(EnMainMenu.Collection, EnSubMenu.CardInventory);
        Tap("CardInventory/Scroll View/Viewport/Content/CreatureCardItem0");
        var name = Plain(Read(card + "TextName"));
        // The button shows the price as a positive amount, so it is negated: 50 on the button
        // means 50 less and one card more.
        Brings("card made", (-Shown(card + "ButtonCompose")).And(name, 1), () => Tap(card + "ButtonCompose"));
        Tap(card + "ButtonDisassemble");
        Tap("PopupCalculator/ButtonList/Button0"); // 1
        var powder = Number(Read("PopupCalculator/TextBuyGoldValue"));
        Brings("card to powder", Powder(powder).And(name, -1), () => Tap("PopupCalculator/ButtonBuy"));
        AllKept();
    }

    static Amounts Powder(long amount) => new() { ["Soul powder"] = amount };
    static string Plain(string text) => Tags().Replace(text, "");

    [GeneratedRegex("<[^>]*>")] private static partial Regex Tags();

    [Fact]
    public void Creatures()
    {
        // The first creature is trained and set free; the other two are left for Merge.
        for (var i = 0; i < 3; i++)
        {
            Me.Do(() => Manager.SendCreatureEggUse(Me.Hero.GetInventorySlotByItemId(CreatureFacts.Egg)!.Index));
            Settle(6);
            Tap("PopupGetCreature/ImageBackground/ButtonOK");
        }
        Feed(0, cakes: 7);
        Open(EnMainMenu.Creature);
        Tap(Training + "ButtonPopupRear");
        var lesson = Number(Read(RowsOf(Training + "PopupRear/ImageBackground/Scroll View/Viewport/Content")[0] + "/TextExpValue"));
        // Learned includes the levels already finished, so the difference holds even if the cake
        // lifts the creature a level. If levels 1 and 2 need 100 and 150, level 2 with 140 counts
        // as 240 and level 3 with 20 as 270, so the cake taught 30.
        var learned = Learned();
        Feed(0, cakes: 1);
        Keeps($"a cake teaches {lesson}", Learned() - learned == lesson, $"{Learned() - learned}");
        Open(EnMainMenu.Creature);
        var bonuses = Bonuses();
        // A fifth of each bonus is expected, rounded down one by one: 14 gives 2.
        Strengthens("cheering creature", new(bonuses.Select(bonus => (bonus.Name, bonus.Amount / 5))), () => Tap(Training + "ButtonCheer"));
        Tap(Training + "ButtonRest");
        // The creature was put to rest first, so the whole bonuses are expected here, and not just
        // what they exceed the fifth by.
        Strengthens("creature taken along", new(bonuses), () => Tap(Training + "ButtonParticipate"));
        Tap(Training + "ImageFrameSkill/Skill5");
        Costs("skill slot", new() { ["Little lantern"] = Number(Question) }, Agree);

        Open(EnMainMenu.Creature, EnSubMenu.CreatureInjection);
        for (var level = 1; level <= 2; level++)
        {
            const string list = Essence + "FrameAdditionalAttribute";
            Strengthens($"essence {level}", Listed(list, "TextName", "TextNextValue") - Listed(list, "TextName", "TextValue"), () =>
            {
                // One injection need not raise the level, so this goes on until the level changes.
                // Each tap is checked against the price shown just before it, but the gain once
                // for all of them: three taps can mean three costs and one gain.
                for (var before = EssenceLevel; EssenceLevel == before;)
                    Costs("essence", new()
                    {
                        ["Morning dew"] = Number(Read(Essence + "FrameRequiredItem/TextEssence")),
                        ["Gold"] = Number(Read(Essence + "FrameRequiredItem/TextGold")),
                    }, () => Tap(Essence + "ButtonInjection"));
            });
        }
        Tap(Essence + "ButtonRetrieval");
        Brings("essence taken back", new() { ["Morning dew"] = Number(Question) }, Agree);

        Open(EnMainMenu.Creature);
        Tap(Training + "ButtonRest");
        Tap(Training + "ButtonRelease");
        var left = Shown(Training + "PopupRelease/ImageBackground/FrameReward/RewardList");
        Brings("creature set free", left, () => Tap(Training + "PopupRelease/ImageBackground/ButtonOK"));
        Merge();
        AllKept();
    }

    /// <summary>Whoever merges a creature is told that half of its food comes back.</summary>
    void Merge()
    {
        const int cakes = 4;
        Feed(1, cakes);
        Open(EnMainMenu.Creature, EnSubMenu.CreatureComposition);
        // Both places take entry 0, which counts on the list leaving out the creature that is
        // already placed.
        foreach (var place in (string[])["Main", "Sub"])
        {
            Tap($"{Merging}Frame{place}Creature/FrameNonSelected/ButtonPlus");
            Tap(Merging + "PopupSelectingCreature/ImageBackground/Scroll View/Viewport/Content/CreatureComposeSelectItem0/ButtonSelect");
        }
        Assert.Contains("Half of what it has eaten comes back.", Question);
        Agree();
        Tap(Merging + "ButtonComposition");
        var (cake, seeds) = (Data.items.First(IsItem(CreatureFacts.HoneyCake)), Data.items.First(IsItem(CreatureFacts.SeedCake)));
        // Half of the food's worth, paid in seed cakes: with 500 for a honey cake and 100 for a
        // seed cake, 4 * 500 / 2 / 100 = 10. Agree answers the question that follows the
        // composition button, not the one about the food.
        Brings("merged creature", new() { ["Seed cake"] = cakes * cake.value1 / 2 / seeds.value1 }, Agree);
    }

    static Func<WebCommon.WPDItem, bool> IsItem(int id) => item => item.itemId == id;

    static CsCreatureManager Manager => CsCreatureManager.Instance;
    /// <summary>
    /// Asks anew at each use; the injection loop relies on that to see the change.
    /// </summary>
    int EssenceLevel => Me.Do(() => CsUIData.Instance.ChosenCreature!.InjectionLevel);

    /// <summary>All that the first creature has learned since it came out of its egg.</summary>
    long Learned() => Me.Do(() => Manager.HeroCreatureList[0]) is var creature
        ? Data.creatureLevels.Where(row => row.level < creature.Level).Sum(row => row.nextLevelUpRequiredExp) + creature.Exp
        : 0;

    /// <summary>
    /// The creature is given by its place in the hero's list, not by an id, so the same number can
    /// mean another creature once one has been set free.
    /// </summary>
    void Feed(int creature, int cakes)
    {
        for (var i = 0; i < cakes; i++)
        {
            Me.Do(() => Manager.SendCreatureRear(Manager.HeroCreatureList[creature].InstanceId, CreatureFacts.HoneyCake));
            Settle(6);
        }
    }

    /// <summary>All that the page and the descriptions of the creature's skills promise.</summary>
    List<(string Name, long Amount)> Bonuses()
    {
        // Needs the training page open and a creature chosen. Places with an empty name are
        // skipped.
        List<(string, long)> bonuses = [];
        foreach (var frame in (string[])["PanelAttribute/ImageFrameAttribute/", "PanelAdditional/ImageFrameAdditionalAttribute/"])
            for (var i = 0; i < 5; i++)
                if (Read($"{Training}{frame}TextAttr{i}") is not "" and var name)
                    bonuses.Add((name, Number(Read($"{Training}{frame}TextValueAttr{i}"))));
        for (var i = 0; i < Me.Do(() => CsUIData.Instance.ChosenCreature!.HeroCreatureSkillList.Count); i++)
        {
            Tap($"{Training}ImageFrameSkill/Skill{i}");
            var text = Read(Training + "PopupSkillInfo/ImageBackground/TextSkillDescription");
            // "Attack +120" becomes "Attack" and 120. Without " +" the index is -1 and the slice
            // throws, which ends the test.
            bonuses.Add((text[..text.IndexOf(" +", StringComparison.Ordinal)], Number(text)));
            Tap(Training + "PopupSkillInfo");
        }
        return bonuses;
    }
}
