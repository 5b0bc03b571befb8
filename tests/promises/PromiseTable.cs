using System.Text.RegularExpressions;
using ClientCommon;
using Mrvn;
using Server;
using Tests.Views;

namespace Tests.Promises;

/// <summary>
/// Compares what pages promise with what comes. <see cref="Shown"/> and <see cref="Listed"/> read a promise, a press keeps it, and
/// <see cref="Belongings"/> and <see cref="Strength"/> ask the server what the hero has. A test goes through many promises, then calls
/// <see cref="AllKept"/>. PROMISES=FILE notes there how many each test has compared.
/// </summary>
public abstract partial class PromiseTable : PageTest
{
    /// <summary>No test has so many promises. If nothing works, one might otherwise press the same button for ever.</summary>
    const int MostCompared = 500;

    readonly List<string> _broken = [];
    int _compared;

    /// <summary>Points that have a drawing of their own instead of an item's picture.</summary>
    static readonly Dictionary<string, string> s_drawings = new()
    {
        ["item-gold"] = "PUBLIC_TXT_RUPEE",
        ["item-diamond"] = "PUBLIC_TXT_DIA",
        ["item-laurel"] = "PUBLIC_TXT_HONOUR",
        ["item-soul-powder"] = "PUBLIC_TXT_SOULP",
        ["item-banner"] = "PUBLIC_TXT_CP",
        ["item-scroll-exp"] = "PUBLIC_TXT_EXP",
        ["item-crown"] = Amounts.Vip,
    };

    protected Hero MyHero => Game.People.Hero(Me.HeroId)!;

    /// <summary>Fails with all promises that weren't kept. One of them is that the server doesn't refuse what a page offers.</summary>
    protected void AllKept()
    {
        _broken.AddRange(Log.Where(line => line.Contains(" refused with ") || line.Contains(" failed: ")));
        if (Environment.GetEnvironmentVariable("PROMISES") is { } file)
            File.AppendAllText(file, $"{GetType().Name}: {_compared} compared, {_broken.Count} broken\n");
        Assert.True(_broken.Count == 0, $"{_broken.Count} of {_compared} promises broken:\n{string.Join("\n", _broken.Take(40))}");
        Assert.True(_compared is > 0 and < MostCompared, $"{_compared} promises were found.");
        Assert.False(Me.Errors.Any(), string.Join("\n", Me.Errors.Take(5)));
    }

    /// <summary>Lists on a menu that doesn't open would be empty, and then promise nothing.</summary>
    protected new void Open(EnMainMenu menu, EnSubMenu tab = EnSubMenu.Default)
    {
        base.Open(menu, tab);
        Assert.True(Me.Do(() => Scenes.FindFirst<MenuFrame>()?.GetCurrentSubMenu().MenuId == (int)menu), $"{menu} doesn't open.");
    }

    /// <summary>The hero gains the experience for a level, if below it.</summary>
    protected void Reach(int level)
    {
        Game.Run(() =>
        {
            while (MyHero.Sheet.Level < level)
                Game.The<Growth>().GainInBattle(MyHero, Data.jobLevelMasters[MyHero.Sheet.Level - 1].nextLevelUpExp);
        });
        Until(() => Me.Hero.Level >= level);
    }

    /// <summary>A promise of any kind.</summary>
    /// <param name="but">what is so instead</param>
    protected void Keeps(string promise, bool isKept, string but = "it isn't so")
    {
        if (!isKept) _broken.Add($"{promise}: {but}");
        Count(1);
    }

    void Count(int promises)
    {
        _compared += promises;
        if (_compared >= MostCompared) AllKept();
    }

    /// <summary>Asks for what no page offers, or offers only to say why not. The server may refuse it.</summary>
    protected void Try(Action ask)
    {
        var before = Log.Count;
        ask();
        Log.RemoveRange(before, Log.Count - before);
    }

    /// <summary>Exactly this is gone after the press.</summary>
    protected void Costs(string what, Amounts price, Action press) => Brings(what, -price, press);

    /// <summary>The press changes the hero's belongings by exactly this. Negative amounts are paid.</summary>
    protected void Brings(string what, Amounts promised, Action press) => Compare(what, promised, press, Belongings);

    /// <summary>
    /// The press changes the hero's attributes, and the battle power if it is among the promised, by exactly this. What comes up on the
    /// screen beside the hero is the change of battle power.
    /// </summary>
    protected void Strengthens(string what, Amounts promised, Action press)
    {
        if (Me.Do(() => CsPanelFade.IsDark))
        {
            Until(() => Me.Do(() => !CsPanelFade.IsDark)); // earlier changes come up now
            Steps(12);
        }
        var power = Strength()[Amounts.Power];
        Compare(what, promised, press, () =>
        {
            var strength = Strength();
            if (!promised.ContainsKey(Amounts.Power)) strength.Remove(Amounts.Power);
            return strength;
        });
        // On a bad line it may be gone again.
        if (Strength()[Amounts.Power] - power is not 0 and var change && (PowerOnScreen != 0 || Burst == 1))
            Keeps($"{what}: change of battle power that comes up", PowerOnScreen == change, $"{PowerOnScreen} instead of {change}");
    }

    /// <summary>The same for a page that shows values instead of gains: the hero has gained what has changed in them.</summary>
    protected void Raises(string what, Func<Amounts> values, Action press)
    {
        var gains = -values();
        Strengthens(what, gains, () =>
        {
            press();
            foreach (var (name, value) in values()) gains.And(name, value);
        });
    }

    long PowerOnScreen => Me.Do(() =>
    {
        if (Scenes.FindNode("BattleChangeToast")?.Find("ImageBackground") is not { } banner) return 0;
        var change = Number(banner.Get<Label>("TextChangeValue").Text);
        return banner.Get<Image>("ImageArrow").Sprite?.Name == "ico_down" ? -change : change;
    });

    void Compare(string what, Amounts promised, Action press, Func<Amounts> now)
    {
        var before = now();
        press();
        var change = now() - before;
        if (!change.Same(promised)) _broken.Add($"{what}: promised {promised}; came {change}");
        Count(Math.Max(1, promised.Count));
    }

    /// <summary>Scrolls until a row can be seen, and presses it or a part of it.</summary>
    protected void TapRow(string path)
    {
        Me.Do(() =>
        {
            var row = Scenes.GetNode(path);
            if (row.FindAbove<ScrollView>() is { } view) view.Reveal(row);
        });
        Steps(2);
        Tap(path);
    }

    /// <summary>What the pictures of things and currencies on a part of the screen say, with the numbers beside them.</summary>
    protected Amounts Shown(string path) => Me.Do(() => Scenes.FindNode(path) is { } node ? new Amounts(Things(node)) : []);

    /// <summary>The names and numbers of visible rows, such as attributes and what they gain.</summary>
    /// <param name="name">where a row has its name; empty for the row's own label</param>
    protected Amounts Listed(string list, string name, string value) => Me.Do(() => new Amounts(
        from row in Scenes.FindNode(list)?.Children.AsEnumerable() ?? []
        where row.ActiveInTree
        let title = (name == "" ? row : row.Find(name))?.Find<Label>()?.Text
        where !string.IsNullOrEmpty(title)
        select (Colours().Replace(title, ""), row.Find(value) is { ActiveInTree: true } node ? Number(node.Find<Label>()!.Text) : 0)
    ));

    /// <summary>The number in a label; 0 if there is none. Of "have / need", it is the second one.</summary>
    protected long Number(string text) =>
        long.TryParse(Digits().Match(Colours().Replace(text, "").Split('/')[^1]).Value.Replace(",", ""), out var number) ? number : 0;

    [GeneratedRegex(@"-?\d[\d,]*")] private static partial Regex Digits();
    [GeneratedRegex("</?color[^>]*>")] private static partial Regex Colours();

    IEnumerable<(string, long)> Things(Node node)
    {
        if (!node.ActiveInTree) yield break;
        if (node.Find("ImageFrameRank") != null && node.Find<Tip>() is { Text: not "" } slot) // this part shows one thing
        {
            var isGear = node.Find("Gear") is { Active: true }; // shows its level
            yield return (slot.Text, isGear ? 1 : AmountIn(node, slot.Text) ?? 1);
            yield break;
        }
        if (NameOf(node) is { } name)
            yield return (name, AmountBeside(node, name));
        // Pictures without a name of their own aren't among the children.
        var drawn = node.FindAll<Image>(hidden: false).Select(image => image.Node).Where(one => one != node && one.Parent == node);
        foreach (var thing in drawn.Except(node.Children).SelectMany(Things).Concat(node.Children.SelectMany(Things))) yield return thing;
    }

    static string? NameOf(Node node)
    {
        if (Cost.In(node.Find<Image>()?.Sprite) is { } cost) return cost.Name;
        var label = node.Find<Label>();
        if ((node.Find<Image>()?.Icon ?? label?.Icon) is not { } drawing) return null;
        if (s_drawings.TryGetValue(drawing, out var key)) return CsConfiguration.Instance.GetString(key);
        return CsGameData.Instance.ItemList.Find(item => item.Name == label?.Text)?.Name; // a drawn icon before the item's name
    }

    long AmountBeside(Node picture, string name) =>
        AmountIn(picture, name) ?? (picture.Parent is { } parent ? AmountIn(parent, name) ?? 1 : 1);

    long? AmountIn(Node node, string name) =>
        node.FindAll<Label>(hidden: false).Find(label => label.Text != name && label.Text.Any(char.IsDigit)) is { } label
            ? Number(label.Text)
            : null;

    /// <summary>The server's list of all that the hero has or finds in the mail, by the names that pages use.</summary>
    protected virtual Amounts Belongings()
    {
        var (things, sheet, exp) = Game.Run(() =>
        {
            var hero = MyHero;
            var bag = hero.Peek<Inventory.Bag>().Slots.Select(slot => slot.inventoryObject);
            var mails = hero.Peek<Mails.Box>().Mails.Where(mail => !mail.IsReceived).SelectMany(mail => mail.Gifts);
            var levels = Enumerable.Range(1, hero.Peek<HeroSheet>().Level - 1).Sum(level => Data.jobLevelMasters[level - 1].nextLevelUpExp);
            return (
                bag.Select(thing => GearIn(hero, thing))
                    .Concat(mails.Select(gift => (PDInventoryObject.kType_Item, gift.itemId, gift.itemCount)))
                    .ToArray(),
                hero.Sheet,
                levels + hero.Sheet.Exp
            );
        });
        return Me.Do(() => new Amounts(things.Select(thing => (NameOf(thing.Item1, thing.Item2), (long)thing.Item3)))
            .And(Cost.Gold(0).Name, sheet.Gold)
            .And(Cost.Gems(0).Name, sheet.OwnDia + sheet.UnOwnDia)
            .And(Cost.Honor(0).Name, sheet.HonorPoint)
            .And(Cost.SpiritStones(0).Name, sheet.SpiritStone)
            .And(new Cost(EnResourceType.SoulPowder, 0).Name, sheet.SoulPowder)
            .And(Amounts.Merit, sheet.ExploitPoint)
            .And(Amounts.Vip, sheet.VipPoint)
            .And(Amounts.Experience, exp));
    }

    (int Kind, int Id, int Count) GearIn(Hero hero, PDInventoryObject thing) => thing switch
    {
        PDItemInventoryObject item => (thing.type, item.itemId, item.count),
        PDMainGearInventoryObject gear => (thing.type, Game.The<MainGears>().GearOf(hero, gear.heroMainGearId).mainGearId, 1),
        PDMountGearInventoryObject gear => (thing.type, Game.The<MountGears>().GearOf(hero, gear.heroMountGearId).mountGearId, 1),
        PDSubGearInventoryObject gear => (thing.type, gear.subGearId, 1),
        _ => throw new InvalidOperationException($"{thing} in the bag"),
    };

    protected static string NameOf(int kind, int id) => kind switch
    {
        PDInventoryObject.kType_Item => CsGameData.Instance.GetItem(id)!.Name,
        PDInventoryObject.kType_MainGear => CsGameData.Instance.GetMainGear(id)!.Name,
        PDInventoryObject.kType_MountGear => CsGameData.Instance.GetMountGear(id)!.Name,
        _ => CsGameData.Instance.GetSubGear(id)!.Name,
    };

    /// <summary>The hero's attributes and battle power on the server, by the names that pages use.</summary>
    protected Amounts Strength()
    {
        var names = Me.Do(() => CsGameData.Instance.AttrList.Select(attr => (attr.AttrId, attr.Name)).ToArray());
        return Game.Run(() =>
        {
            var attrs = Game.The<Growth>().AttrsOf(MyHero);
            return new Amounts(names.Select(attr => (attr.Name, (long)attrs[attr.AttrId])))
                .And(Amounts.Power, Game.The<Growth>().BattlePowerOf(MyHero));
        });
    }
}
