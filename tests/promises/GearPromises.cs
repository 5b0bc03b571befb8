/*
 * Tests the smithy and the comparison of gear by reading prices and gains from the pages and then
 * doing what they offer. Prepare gives the hero five pieces and plenty of material, and each test
 * first wears what it needs through Wear. Gains are mostly the difference between two lists on the
 * screen, with battle power added as one more entry, and must be read before the tap because the
 * page changes afterwards. Direction turns an arrow into a sign, which is compared with the
 * numbers or gives them their sign.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>What the smithy charges, and what it adds to the hero.</summary>
public sealed class GearPromises : PromiseTable
{
    const int Sword = 1103, Alike = 1112, Better = 1104, Famous = 1102, Armour = 1203; // the first two have as many bonuses

    static readonly int[] s_materials =
        [Ids.Item.WhetstoneShard, Ids.Item.Whetstone, Ids.Item.MendingOil, Ids.Item.RefiningSalt, Ids.Item.RefiningSeal];

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (30, 40);
        foreach (var item in s_materials)
            Game.The<Inventory>().Give(hero, item, 900, owned: true, 0);
        foreach (var gear in new[] { Sword, Alike, Armour, Better })
            Game.The<MainGears>().Give(hero, gear, owned: true, 0);
        // Takes the highest enchantment from the last row, so the table has to be in ascending
        // order.
        Game.The<MainGears>().Give(hero, Famous, owned: true, 0).Gear.enchantLevel = Data.mainGearEnchantLevels[^1].enchantLevel;
    }

    /// <summary>
    /// The order counts: a second sword takes the place of the first. The wait lets one change
    /// finish before the next is sent.
    /// </summary>
    void Wear(params int[] gears)
    {
        foreach (var gear in gears)
        {
            Me.Do(() => CsCommandEventManager.Instance.SendMainGearEquip(GearOf(gear).Id));
            Settle(12);
        }
    }

    /// <summary>The details of a worn piece and of one in the inventory, side by side.</summary>
    [Fact]
    public void Wearing()
    {
        const string worn = "PopupItemInfoLeft/ImageBackground/", other = "PopupItemInfoRight/ImageBackground/";
        Wear(Sword);
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        // Each sword is compared with the one put on in the round before. The last round returns
        // to the first sword, so the three gains add up to zero and cannot all be positive.
        foreach (var sword in (int[])[Alike, Better, Sword])
        {
            Me.Do(() =>
            {
                // Looked up in each round, as the worn piece changes. The first filled place is
                // the sword, since this test wears nothing else.
                var mine = Me.Hero.HeroMainGearEquippedList.First(gear => gear != null)!;
                CsPopupItemInfo.Show(Scenes.FindFirst<CsCharacterEquipment>()!, mine, ItemPlace.Worn);
                var slot = Me.Hero.GetInventorySlotByHeroMainGearId(GearOf(sword).Id)!;
                CsPopupItemInfo.Show(Scenes.FindFirst<CsInventory>()!, slot, ItemPlace.Bag);
            });
            Settle(12);
            // 120 on the right and 100 on the left give 20, and the arrow must point up; equal
            // power must show no arrow.
            var gains = Worth(other) - Worth(worn);
            Keeps($"wearing {sword}: arrow", Direction(other + "ItemSlot/Gear/ImageBattlePower") == Math.Sign(gains[Amounts.Power]));
            Strengthens($"wearing {sword}", gains, () => Tap(other + "ImageButtonBack/UseButtonList/ButtonUse"));
        }
        AllKept();

        Amounts Worth(string card) =>
            (Listed(card + "Scroll View/Viewport/Content/MainGear/BaseOption/BaseOptionList", "", "TextValue")
                + Listed(card + "Scroll View/Viewport/Content/MainGear/AddOption/AddOptionList", "", "TextValue"))
            .And(Amounts.Power, Number(Read(card + "BaseInfo/MainGear/State/TextBattlePower")));
    }

    /// <summary>
    /// Prepare gives one piece of each kind, so the first match is the one meant.
    /// </summary>
    static CsHeroMainGear GearOf(int id) => CsGameData.Instance.MyHeroInfo!.HeroMainGearList.First(gear => gear.MainGear.MainGearId == id);

    [Fact]
    public void Enchanting()
    {
        const string page = "MainGearEnchant/ImageBack/", set = "PopupSetInfo/ImageBackground/";
        Wear(Famous, Sword, Armour); // the first one brings all titles that enchanting can bring
        Open(EnMainMenu.MainGear);
        var left = Number(Read(page + "TextEnchantCount").Split('/')[0]);
        var pressed = 0;
        // One press more than promised is allowed, so that a page that promises too little is
        // noticed: with 20 left, a 21st press makes the check below fail.
        for (; IsReady(page + "ButtonEnchant") && pressed <= left; pressed++)
        {
            // The presses alternate between the first two pieces in the list.
            Tap("MainGearList/Scroll View/Viewport/Content/ToggleMainGear" + pressed % 2);
            var price = Shown(page + "ItemGrid/ItemSlotMaterial");
            if (Me.Shown(page + "ProtectDescription"))
            {
                // Tapped only when it is off, because another tap would switch the protection off
                // again.
                if (Me.Do(() => !Scenes.GetNode(page + "ProtectDescription/ToggleProtect").Get<Toggle>().On))
                    Tap(page + "ProtectDescription/ToggleProtect");
                price += Shown(page + "ItemGrid/ItemSlotProtect");
            }
            var (gains, level) = (Listed(page + "AttrList", "TextName", "TextChangeValue"), Level());
            Strengthens($"+{level + 1}", gains, () =>
            {
                Costs($"+{level + 1}", price, () => Tap(page + "ButtonEnchant"));
                // Strengthens holds this same object, so clearing it during the action turns the
                // expected gain into none. The price is still checked, as a failed attempt costs
                // the same.
                if (Level() == level) gains.Clear(); // no luck
            });
        }
        Keeps($"{left} enchantments left today", pressed == left, $"{pressed}");

        Tap(page + "ButtonSetEquipment");
        while (Me.Shown(set + "ButtonActivation"))
        {
            // Remembered before the tap, because the set announced as next must be the current one
            // afterwards.
            var next = Set("Next");
            Raises("enchantment set", () => Set("Now").And(Amounts.Power, Number(Read(set + "TextBattlePower"))), () =>
                Tap(set + "ButtonActivation"));
            Keeps("next enchantment set", next.Same(Set("Now")));
        }
        AllKept();

        Amounts Set(string which) => Listed($"{set}{which}Attr/{which}AttrList", "", "TextAttrValue");
        int Level() => Me.Do(() => CsUIData.Instance.ChosenMainGear!.EnchantLevel);
    }

    [Fact]
    public void Refining_and_transferring()
    {
        const string page = "MainGearRefine/", tries = "PopupMultiRefine/ImageBackground/", transfer = "MainGearTransit/";
        Wear(Sword);
        Open(EnMainMenu.MainGear, EnSubMenu.MainGearRefine);
        for (var i = 0; i < 6; i++)
        {
            // Round 0 keeps no bonus, round 1 switches on the first toggle and round 3 the second
            // (1 / 2 = 0, 3 / 2 = 1). From round 1 on, the price therefore includes the protecting
            // item.
            if (i is 1 or 3) Tap($"{page}ToggleList/Toggle{i / 2}");
            var price = Shown(page + "ItemGrid/ItemSlotMaterial");
            if (i > 0) price += Shown(page + "ItemGrid/ItemSlotProtect");
            Costs($"refining {i}", price, () => Tap(page + "ButtonInherit"));
            Replaces($"refining {i}", page, page + "ChangeAttr/", page + "ButtonInheritSave");
        }
        Tap(page + "ButtonInheritMulti");
        for (var i = 0; i < 3; i++)
        {
            if (i > 0) Tap($"{tries}ToggleList/Toggle{i}");
            var price = Shown(tries + "ImageFrameMaterial/TextInheritStone");
            if (i > 0) price += Shown(tries + "ImageFrameMaterial/TextLockScroll");
            Costs($"three tries {i}", price, () => Tap(tries + "ButtonMultiInherit"));
            // Each round picks another of the three results, so that every one of them is saved
            // once.
            Tap($"{tries}ChangeInheritList/ToggleInheritAttr{i}");
            Replaces($"three tries {i}", tries, $"{tries}ChangeInheritList/ToggleInheritAttr{i}/ChangeAttr/", tries + "ButtonSave");
        }

        Open(EnMainMenu.MainGear, EnSubMenu.MainGearTransit);
        Tap(transfer + "ItemGrid/ItemSlotMaterial");
        // Alike is chosen because it has as many bonuses as the worn sword.
        Tap(RowOf(Alike, "PopupSelectTransitMainGear/ImageBackground/Scroll View/Viewport/Content") + "/ButtonSelectGear");
        Tap(transfer + "ToggleAttr");
        for (var i = 0; i < 2; i++)
        {
            const string mine = transfer + "MainGear/ImageAttr/Attr/";
            var gains = Listed(transfer + "MaterialGear/ImageAttr/Attr/AttrList", "TextName", "TextValue")
                - Listed(mine + "AttrList", "TextName", "TextValue");
            // The page shows the change in power without a sign, so the arrow supplies it: 30 with
            // an arrow down counts as -30.
            gains.And(Amounts.Power, Number(Read(mine + "TextBattlePowerValue")) * Direction(mine + "ImageArrow"));
            Strengthens($"transfer {i}", gains, () => Tap(transfer + "ButtonTransition"));
        }
        AllKept();
    }

    /// <summary>The new bonuses take the place of the old ones, and the battle power beside them is what they are worth.</summary>
    void Replaces(string what, string now, string offer, string button)
    {
        var gains = Listed(offer + "ChangeAttrList", "TextName", "TextValue") - Listed(now + "AttrList", "TextName", "TextValue");
        var power = Number(Read(offer + "TextBattlePowerValue")) - Number(Read(now + "TextBattlePowerValue"));
        // Checked before the button is tapped, while the offer is still on the page. An offer of
        // 90 against 100 now gives -10 and needs an arrow down.
        Keeps($"{what}: arrow", Direction(offer + "ImageArrow") == Math.Sign(power), $"{power}");
        Strengthens(what, gains.And(Amounts.Power, power), () => Tap(button));
    }

    /// <summary>1 for an arrow up, -1 for one down, and 0 if there is none.</summary>
    int Direction(string arrow) =>
        Me.Do(() => Scenes.FindNode(arrow)?.Get<Image>().Sprite!.Name switch { null => 0, "ico_up" => 1, _ => -1 });

    string RowOf(int gear, string list) => Me.Do(() =>
    {
        // The row is found by the gear's name, as its place in the list isn't fixed here. If no
        // label has exactly this name, First throws and the test ends.
        var name = CsGameData.Instance.GetMainGear(gear)!.Name;
        return $"{list}/{Scenes.GetNode(list).Children.First(row => row.FindAll<Label>().Exists(label => label.Text == name)).Name}";
    });
}
