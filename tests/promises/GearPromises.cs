using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>What the smithy and the pages for accessories charge, and what they add to the hero.</summary>
public sealed class GearPromises : PromiseTable
{
    const int Sword = 1103, Alike = 1112, Armour = 1203, Belt = 2; // the two swords have the same number of bonuses

    static readonly int[] s_materials =
    [
        Ids.Item.WhetstoneShard, Ids.Item.Whetstone, Ids.Item.MendingOil, Ids.Item.RefiningSalt, Ids.Item.RefiningSeal,
        Ids.Item.PolishingCloth, Ids.Item.GradeThread,
    ];

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (30, 50_000_000, 5000, 40);
        foreach (var item in s_materials)
            Game.The<Inventory>().Give(hero, item, 900, owned: true, 0);
        foreach (var gear in new[] { Sword, Alike, Armour, 1104 })
            Game.The<MainGears>().Give(hero, gear, owned: true, 0);
        foreach (var gear in Data.subGears)
            Game.The<SubGears>().Give(hero, gear.subGearId, 0);
        foreach (var stone in new[] { Ids.Item.RubySoulstone, Ids.Item.AmberSoulstone, Ids.Item.JadeSoulstone, Ids.Item.FireRune, Ids.Item.LightRune })
            Game.The<Inventory>().Give(hero, stone, 9, owned: true, 0);
    }

    void Wear(params int[] gears)
    {
        foreach (var gear in gears)
        {
            Me.Do(() => CsCommandEventManager.Instance.SendMainGearEquip(GearOf(gear).Id));
            Settle(6);
        }
    }

    /// <summary>The details of a worn piece and of one in the inventory, side by side.</summary>
    [Fact]
    public void Wearing()
    {
        const string worn = "PopupItemInfoLeft/ImageBackground/", other = "PopupItemInfoRight/ImageBackground/";
        Wear(Sword);
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        foreach (var sword in (int[])[Alike, 1101, 1104, Sword])
        {
            Me.Do(() =>
            {
                CsPopupItemInfo.Show(Scenes.FindFirst<CsCharacterEquipment>()!, Me.Hero.HeroMainGearEquippedList.First(gear => gear != null)!, ItemPlace.Worn);
                var slot = Me.Hero.GetInventorySlotByHeroMainGearId(GearOf(sword).Id)!;
                CsPopupItemInfo.Show(Scenes.FindFirst<CsInventory>()!, slot, ItemPlace.Bag);
            });
            Settle(12);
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

    static CsHeroMainGear GearOf(int id) => CsGameData.Instance.MyHeroInfo!.HeroMainGearList.First(gear => gear.MainGear.MainGearId == id);

    [Fact]
    public void Enchanting()
    {
        const string page = "MainGearEnchant/ImageBack/", set = "PopupSetInfo/ImageBackground/";
        Wear(Sword, Armour);
        Open(EnMainMenu.MainGear);
        var left = Number(Read(page + "TextEnchantCount").Split('/')[0]);
        var pressed = 0;
        for (; IsReady(page + "ButtonEnchant") && pressed <= left; pressed++)
        {
            Tap("MainGearList/Scroll View/Viewport/Content/ToggleMainGear" + pressed % 2);
            var price = Shown(page + "ItemGrid/ItemSlotMaterial");
            if (Me.Shown(page + "ProtectDescription"))
            {
                if (Me.Do(() => !Scenes.GetNode(page + "ProtectDescription/ToggleProtect").Get<Toggle>().On))
                    Tap(page + "ProtectDescription/ToggleProtect");
                price += Shown(page + "ItemGrid/ItemSlotProtect");
            }
            var (gains, level) = (Listed(page + "AttrList", "TextName", "TextChangeValue"), Level());
            Strengthens($"+{level + 1}", gains, () =>
            {
                Costs($"+{level + 1}", price, () => Tap(page + "ButtonEnchant"));
                if (Level() == level) gains.Clear(); // no luck
            });
        }
        Keeps($"{left} enchantments left today", pressed == left, $"{pressed}");

        Tap(page + "ButtonSetEquipment");
        while (Me.Shown(set + "ButtonActivation"))
        {
            var gains = Listed(set + "NextAttr/NextAttrList", "", "TextAttrValue") - Listed(set + "NowAttr/NowAttrList", "", "TextAttrValue");
            gains.And(Amounts.Power, -Number(Read(set + "TextBattlePower")));
            Strengthens("enchantment set", gains, () =>
            {
                Tap(set + "ButtonActivation");
                gains.And(Amounts.Power, Number(Read(set + "TextBattlePower")));
            });
        }
        AllKept();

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
            Tap($"{tries}ChangeInheritList/ToggleInheritAttr{i}");
            Replaces($"three tries {i}", tries, $"{tries}ChangeInheritList/ToggleInheritAttr{i}/ChangeAttr/", tries + "ButtonSave");
        }

        Open(EnMainMenu.MainGear, EnSubMenu.MainGearTransit);
        Tap(transfer + "ItemGrid/ItemSlotMaterial");
        Tap(FindRow("PopupSelectTransitMainGear/ImageBackground/Scroll View/Viewport/Content", Alike) + "/ButtonSelectGear");
        Tap(transfer + "ToggleAttr");
        for (var i = 0; i < 2; i++)
        {
            const string mine = transfer + "MainGear/ImageAttr/Attr/";
            var gains = Listed(transfer + "MaterialGear/ImageAttr/Attr/AttrList", "TextName", "TextValue") - Listed(mine + "AttrList", "TextName", "TextValue");
            var power = Number(Read(mine + "TextBattlePowerValue")) * Direction(mine + "ImageArrow");
            Strengthens($"transfer {i}", gains.And(Amounts.Power, power), () => Tap(transfer + "ButtonTransition"));
        }
        AllKept();
    }

    /// <summary>The new bonuses take the place of the old ones, and the battle power beside them is what they are worth.</summary>
    void Replaces(string what, string now, string offer, string button)
    {
        var gains = Listed(offer + "ChangeAttrList", "TextName", "TextValue") - Listed(now + "AttrList", "TextName", "TextValue");
        var power = Number(Read(offer + "TextBattlePowerValue")) - Number(Read(now + "TextBattlePowerValue"));
        Keeps($"{what}: arrow", Direction(offer + "ImageArrow") == Math.Sign(power), $"{power}");
        Strengthens(what, gains.And(Amounts.Power, power), () => Tap(button));
    }

    void WearAccessories(params int[] gears)
    {
        foreach (var gear in gears)
        {
            Me.Do(() => CsCommandEventManager.Instance.SendSubGearEquip(gear));
            Settle(6);
        }
    }

    /// <summary>From the first level to the last, through all qualities and grades.</summary>
    [Fact]
    public void Accessories()
    {
        const string page = "SubGearLevelUp/", costs = page + "ItemGrid/";
        WearAccessories(Belt);
        Open(EnMainMenu.SubGear);
        while (Array.Find(["ButtonLevelUp", "ButtonQualityUp", "ButtonGradeUp"], name => IsReady(page + name)) is { } button)
        {
            var step = $"{button} at {Read(page + "LevelTextGrid/TextLevel")}";
            var price = Shown(costs + "ItemGrid2/ItemSlotMaterial1") + Shown(costs + "ItemSlotMaterial2");
            Strengthens(step, Listed(page + "NextAttrList", "TextName", "TextChangeValue"), () => Costs(step, price, () => Tap(page + button)));
        }
        Keeps("highest level", Me.Shown(page + "TextMaxLevel"));
        var tab = Data.subMenus.First(row => row.subMenuId == (int)EnSubMenu.SubGearSoulstone).contentId;
        var opens = Data.menuContents.First(row => row.contentId == tab).requiredHeroLevel;
        foreach (var socket in Data.subGearSoulstoneSockets.Where(socket => socket.subGearId == Belt))
        {
            var level = Data.subGearLevels.First(row => row.grade == socket.requiredSubGearGrade).level;
            foreach (var item in Data.items.Where(item => item.itemType == socket.itemType))
            {
                var text = Me.Do(() => CsGameData.Instance.GetItem(item.itemId)!.Description);
                Keeps(text, Number(text) == Math.Max(opens, level), $"level {Math.Max(opens, level)}");
            }
        }
        Sockets("SubGearSoulstoneInfo/", EnSubMenu.SubGearSoulstone, "SoulstoneList", "ToggleSoulstone0", "ButtonList/", 3);
        Sockets("SubGearRuneInfo/", EnSubMenu.SubGearRune, "RuneList", "ToggleRuneItem0", "", 2);
        AllKept();
    }

    void Sockets(string page, EnSubMenu tab, string list, string first, string buttons, int count)
    {
        const string fill = "BotFrame/FillSocket/";
        Open(EnMainMenu.SubGear, tab);
        for (var socket = 0; socket < count; socket++)
        {
            Tap($"{page}ImageSocketBack/SocketList/ToggleSocket{socket}");
            Tap($"{page}{list}/ImageBackground/Scroll View/Viewport/Content/{first}");
            var stone = Read(page + fill + "TextName");
            Strengthens($"{stone} set in", Bonus(), () => Costs(stone, new Amounts().And(stone, 1), () => Tap($"{page}{fill}{buttons}ButtonMount")));
            var improve = $"{page}{fill}{buttons}ButtonLevelUp";
            if (Me.Shown(improve))
            {
                var (gains, price) = (-Bonus(), Shown(improve).And(stone, Number(Read(page + fill + "TextMore"))));
                Strengthens($"{stone} improved", gains, () =>
                {
                    Costs($"{stone} improved", price, () => Tap(improve));
                    foreach (var (name, value) in Bonus()) gains.And(name, value);
                });
            }
            stone = Read(page + fill + "TextName");
            Strengthens($"{stone} taken out", -Bonus(), () => Brings(stone, new Amounts().And(stone, 1), () => Tap($"{page}{fill}{buttons}ButtonUnMount")));
        }

        Amounts Bonus() => new Amounts().And(Read(page + fill + "TextSocketAttr"), Number(Read(page + fill + "TextSocketAttr/TextValue")));
    }

    /// <summary>Heroes of three levels lack everything, and have bought all that the gem shop sells only a few times.</summary>
    [Fact]
    public void Ways_to_what_is_missing()
    {
        const string grow = "SubGearLevelUp/", smithy = "MainGearEnchant/ImageBack/", ways = "SubGearSoulstoneInfo/SoulstoneList/ImageBackground/Nomaterial/ShortCutList/ButtonShortCut";
        WearAccessories(Belt);
        Wear(Sword);
        foreach (var product in Data.diaShopProducts.Where(product => product.buyLimitType == (int)EnDiaShopBuyLimitType.Acc))
        {
            Me.Do(() => CsCommandEventManager.Instance.SendDiaShopProductBuy(product.productId, product.buyLimitCount));
            Settle(6);
        }
        foreach (var level in (int[])[10, 15, 30])
        {
            Game.Run(() =>
            {
                MyHero.Sheet.Level = level;
                MyHero.State<Runs.Records>().Kinds["StoryDungeon"] = new() { Cleared = new() { [1] = 1, [2] = 1 } };
                var belt = SubGears.GearOf(MyHero, Belt);
                (belt.level, belt.quality) = (5, 2);
                foreach (var item in MyHero.Peek<Inventory.Bag>().Slots.Select(slot => slot.inventoryObject).OfType<PDItemInventoryObject>().ToArray())
                    Game.The<Inventory>().Take(MyHero, item.itemId, item.count, 0);
            });
            Me = Return(Me);
            Open(EnMainMenu.SubGear);
            Sells($"{level}, grade", grow + "ButtonShortCut", Me.Do(() => CsGameData.Instance.GetItem(Ids.Item.GradeThread)!.ItemType.ItemType));
            Open(EnMainMenu.MainGear);
            Sells($"{level}, enchantment", smithy + "ButtonShop", Me.Do(() => CsGameData.Instance.GetItem(Ids.Item.WhetstoneShard)!.ItemType.ItemType));
            for (var socket = 0; socket < 3; socket++)
            {
                Open(EnMainMenu.SubGear, EnSubMenu.SubGearSoulstone);
                Tap($"SubGearSoulstoneInfo/ImageSocketBack/SocketList/ToggleSocket{socket}");
                var type = Data.subGearSoulstoneSockets[socket].itemType;
                if (Me.Shown(ways + 0))
                    Keeps($"{level}, socket {socket}: story dungeon", StoryDungeonFacts.All
                        .Where(tale => tale.FromLevel <= level && level <= tale.ToLevel)
                        .Any(tale => tale.Tellings.Any(telling => telling.Prizes.Any(prize => TypeOf(prize.ItemId) == type))));
                Keeps($"{level}, socket {socket}: combine", !Me.Shown(ways + 2));
                Sells($"{level}, socket {socket}", ways + 1, type);
            }
        }
        AllKept();
    }

    int TypeOf(int item) => Data.items.First(row => row.itemId == item).itemType;

    /// <summary>The button leads to a shop, where the first thing is of this kind and can be bought.</summary>
    void Sells(string what, string button, int type)
    {
        const string first = "DiaShop/CategoryDiaShopList/CategoryDiaShop/Scroll View/Viewport/Content/DiaShopProduct0/";
        Tap(button);
        var name = Read(first + "ItemDetail/TextItem");
        Keeps($"{what}: shop", IsReady(first + "ButtonBuy") && Me.Do(() => CsGameData.Instance.ItemList.Find(item => item.Name == name)?.ItemType.ItemType == type), name);
    }

    /// <summary>1 for an arrow up, -1 for one down, and 0 if there is none.</summary>
    int Direction(string arrow) => Me.Do(() => Scenes.FindNode(arrow)?.Get<Image>().Sprite!.Name switch { null => 0, "ico_up" => 1, _ => -1 });

    string FindRow(string list, int gear) => Me.Do(() => list + "/" + Scenes.GetNode(list).Children
        .First(row => row.FindAll<Label>().Exists(label => label.Text == CsGameData.Instance.GetMainGear(gear)!.Name)).Name);
}
