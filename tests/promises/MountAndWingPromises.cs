/*
 * Checks what upgrades of mounts, mount gear and wings cost and what they add. Prepare gives the
 * hero the level, gold, materials, mounts and wings that the three tests draw on; each test opens
 * its page, reads the promise and presses the button. Costs is often nested within Raises or
 * Strengthens, so that one press is compared with the bag and with the attributes at once. Names
 * read from the page serve as keys in both comparisons, so they must match those of the server's
 * lists.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>What the stable and the pages for wings charge, and what they add to the hero.</summary>
public sealed class MountAndWingPromises : PromiseTable
{
    static readonly int[] s_materials =
    [
        Ids.Item.MountFeed, Ids.Item.MountHeart, Ids.Item.CloverMash, Ids.Item.Horseshoe, Ids.Item.SaddleStrap, Ids.Item.PolishingCloth,
        Ids.Item.WhetstoneShard, Ids.Item.FeatherDust, Ids.Item.PaleMemory, Ids.Item.BrightMemory,
    ];

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (30, 100_000, 40);
        foreach (var item in s_materials)
            Game.The<Inventory>().Give(hero, item, 600, owned: true, 0);
        foreach (var mount in new[] { Ids.Mount.Stag, Ids.Mount.SnowStag })
            Game.The<Mounts>().Give(hero, mount);
        foreach (var wing in new[] { 1, 2 })
            Game.The<Wings>().Give(hero, wing);
    }

    /// <summary>
    /// Builds a new list and leaves the price as it is: 1 chest and -5 straps, times 3, become 3
    /// and -15.
    /// </summary>
    static Amounts Times(Amounts price, long count) => new(price.Select(part => (part.Key, part.Value * count)));

    [Fact]
    public void Mounts()
    {
        const string list = "MountList/MountListPanel/ImageBackground/Scroll View/Viewport/Content/ToggleMount",
            info = "MountInfo/", treats = "PopupMountAttrPotion/ImageBackground/", awaken = "MountAwakeningLevelUp/";
        Open(EnMainMenu.Mount);
        Tap(list + "0/ButtonEquip");
        for (var i = 0; i < 3; i++)
            Raises($"meal {i}", Values, () => Rises("MountLevelUp/ButtonLevelUp", () => Mount.Level));
        Tap(info + "ButtonPotionAttr");
        var (left, eaten, treat) = (Number(Read(treats + "ImagePotionAttrUseCount/TextValue")), 0, NameOf(Ids.Item.CloverMash));
        // One press more than the page allows is possible: with 3 left and a button that stays
        // ready, eaten ends at 4, and the check after the loop fails instead of the loop running
        // on.
        for (; IsReady(treats + "ButtonPotionAttr") && eaten <= left; eaten++)
            Raises($"treat {eaten}", () => Listed(treats + "ImageAttrBack", "Text", "TextValue"), () =>
                Costs($"treat {eaten}", new Amounts().And(treat, 1), () => Tap(treats + "ButtonPotionAttr")));
        Keeps($"{left} treats", eaten == left, $"{eaten}");
        Tap(treats + "ButtonClose");

        Open(EnMainMenu.Mount, EnSubMenu.MountAwakening);
        Tap(list + "1");
        for (var i = 0; i < 2; i++)
            Raises($"awakening {i}", Share, () => Rises(awaken + "ButtonAwakening", () => Mount.AwakeningLevel));
        AllKept();

        // What it gives while another one is ridden.
        Amounts Share()
        {
            var percentage = Number(Read(info + "ImageIcoMark/TextEquipmentAttrFactor"));
            // Multiplying first keeps the fraction until the end, where it is cut off for each
            // attribute: 255 at 30 percent are 7650 / 100, so 76.
            return new(Values().Select(value => (value.Key, value.Value * percentage / 100)));
        }

        // The first row is the speed.
        Amounts Values() => new(Listed(info + "MountAttrList", "TextName", "TextValue").Skip(1).Select(value => (value.Key, value.Value)));
    }

    /// <summary>
    /// Looked up anew on each use, so it follows the choice in the list. It reads the client's
    /// data, which is why Rises calls it within Me.Do.
    /// </summary>
    static CsHeroMount Mount => CsGameData.Instance.MyHeroInfo!.GetHeroMount(CsUIData.Instance.ChosenMount!.MountId)!;

    /// <summary>One press gives portion after portion until the level rises.</summary>
    void Rises(string button, Func<int> level)
    {
        var before = Me.Do(level);
        Tap(button);
        Until(() => Me.Do(level) > before, seconds: 60);
        Settle(9);
    }

    [Fact]
    public void Mount_gear()
    {
        const string page = "MountGearRefine/RefinePanel/", make = "MountGearPickBoxMake/MakePanel/";
        Me.Do(() => CsCommandEventManager.Instance.SendMountGearEquip(Me.Hero.HeroMountGearList[0].Id));
        Settle(6);
        Open(EnMainMenu.Mount, EnSubMenu.MountGearRefine);
        // Number would take what follows the slash, so the part before it is cut out first: 3/10
        // gives 3.
        var (left, refined) = (Number(Read(page + "TextDayCount").Split('/')[0]), 0);
        for (; IsReady(page + "ButtonRefine") && refined <= left; refined++)
        {
            Tap($"{page}MountGearAttrList/GearAttr{refined % 3}");
            Raises($"refining {refined}", Bonuses, () =>
                Costs($"refining {refined}", Shown(page + "ItemGrid/ItemSlotMaterial"), () => Tap(page + "ButtonRefine")));
        }
        Keeps($"{left} refinements left today", refined == left, $"{refined}");

        Open(EnMainMenu.Mount, EnSubMenu.MountGearPickBoxMake);
        var chest = Shown(make + "ImageBackground/ItemSlotMountGearPickBox");
        var price = Shown(make + "ImageGoldBackground");
        for (var i = 0; i < 4; i++) price += Shown($"{make}ImageBackground/ItemSlotMaterial{i}");
        Brings("one chest", chest - price, () => Tap(make + "ButtonMake"));
        // Starts empty and is filled during the press, which works because Compare looks at the
        // promise only afterwards. The chests that came tell how many times the price was due:
        // with 3 more chests, each material must be down by three times its price.
        var all = new Amounts();
        Brings("all chests", all, () =>
        {
            var before = Belongings();
            Tap(make + "ButtonMakeTotally");
            foreach (var (name, amount) in Times(chest - price, (Belongings() - before)[chest.Keys.First()])) all.And(name, amount);
        });
        AllKept();

        Amounts Bonuses() => Listed(page + "MountGearAttrList", "TextAttrName", "TextAttrValue")
            .And(Amounts.Power, Number(Read(page + "TextGearBattlePointValue")));
    }

    [Fact]
    public void Wings()
    {
        const string page = "WingEnchant/", memories = "WingEquipment/EquipmentFrame/";
        Me.Do(() => CsCommandEventManager.Instance.SendWingEquip(2));
        Open(EnMainMenu.Wing, EnSubMenu.WingEnchant);
        for (var i = 0; i < 16; i++)
        {
            var row = $"{page}WingAttrPartList/ToggleWingAttr{i % 4}/";
            Tap(row[..^1]);
            // The gain stands in brackets behind the present value: from 120 (+15), the part after
            // the bracket gives 15.
            var (name, gain) = (Read(row + "TextName"), Number(Read(row + "TextValue").Split('(')[1]));
            var dust = new Amounts().And(Read(page + "ImageFrameMaterial/TextInfo"), Number(Read(page + "ImageFrameMaterial/TextCount")));
            // Battle power starts as minus the old value, and the new one is added after the
            // press: -5000 and 5040 leave 40. The entry must exist before the press, since
            // Strengthens drops power from its readings as long as the promise lacks it.
            var gains = new Amounts().And(name, gain).And(Amounts.Power, -Number(Read(page + "TextBattlePowerValue")));
            Strengthens($"{name} of wings", gains, () =>
            {
                Costs($"{name} of wings", dust, () => Tap(page + "ButtonEnchant"));
                gains.And(Amounts.Power, Number(Read(page + "TextBattlePowerValue")));
            });
        }
        Open(EnMainMenu.Wing, EnSubMenu.WingEquipment);
        for (var i = 0; i < 12; i++)
        {
            var kind = $"{memories}MemoryPieceList/ItemSlot{i % 2}";
            Tap(kind);
            // Slots names no battle power, so Strengthens leaves that out of the comparison of
            // attributes.
            Raises($"memory {i}", () => Slots(), () => Costs($"memory {i}", Shown(kind), () => Tap(memories + "ButtonEquipment")));
        }
        AllKept();

        Amounts Slots() => Me.Do(() => new Amounts(
            from slot in Scenes.GetNode(memories + "WingMemoryPieceSlotList").Children
            where slot.Get("WingAttrInfo").ActiveInTree
            select (slot.Get<Label>("WingAttrInfo/TextName").Text, Number(slot.Get<Label>("WingAttrInfo/Text").Text.Split('/')[0]))));
    }

    string NameOf(int item) => Me.Do(() => CsGameData.Instance.GetItem(item)!.Name);
}
