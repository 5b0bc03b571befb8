/*
 * Rewards a hero for a killed monster with experience and items. Killed rolls the drops, leaves
 * out those below the grade the hero has chosen, swaps what the hero has plenty of for purses, and
 * hands the rest to PickUp. That puts into the bag what fits and tells the client what was taken
 * and what was not.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>What a killed monster drops.</summary>
sealed class Loot : Rules
{
    /// <summary>What doesn't fit into the bag is lost.</summary>
    const int BagIsFull = 101;

    /// <summary>With this many of an item, a hero has plenty of it. From then on monsters drop purses of the same value instead.</summary>
    const int Plenty = 100;

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.lootingItemMinGrade = hero.State<Taste>().LeastGrade;

    /// <summary>
    /// Out-of-range grades are moved to the nearest limit: 0 becomes 1 and 9 becomes 5.
    /// </summary>
    void BattleSettingSet(Hero hero, BattleSettingSetCommandBody command) =>
        hero.State<Taste>().LeastGrade = Math.Clamp(command.lootingItemMinGrade, 1, 5);

    public override void Killed(Hero hero, Monster monster)
    {
        var kills = Numbers.KillsIn(monster.MaxHp / Numbers.MonsterHp(monster.Row.level));
        The<Growth>()
            .GainInBattle(
                hero,
                (long)(Game.Wild.ExpOf(monster.Row.level) * kills * The<Scrolls>().FactorOf(hero) * The<WorldLevel>().FactorOf(hero))
            );
        // The order matters: IsToTasteOf drops items without a data row, which OfUseTo relies on,
        // and a purse isn't measured against the chosen grade. The array is complete before PickUp
        // starts, so plenty is judged by the bag as it was before this kill.
        var drops = DropsOf(monster)
            .Where(drop => IsToTasteOf(hero, drop))
            .Select(drop => OfUseTo(hero, drop))
            .OfType<PDItemDropObject>()
            .ToArray();
        if (drops.Length > 0)
            PickUp(hero, drops);
    }

    PDItemDropObject[] DropsOf(Monster monster) =>
    [
        .. Game
            .Wild.Drops.Where(drop => drop.MonsterId == monster.Row.monsterId && Random.Next(10_000) < drop.Rate)
            .Select(drop => new PDItemDropObject { id = drop.ItemId, count = drop.Count }),
        .. Game
            .Luck.Finds.Where(find => monster.Row.level >= find.FromLevel && Random.Next(10_000) < find.Rate)
            .Select(find => new PDItemDropObject { id = find.ItemId, count = find.Count }),
    ];

    /// <summary>The drop itself or, if the hero has plenty of it, a purse now and then.</summary>
    PDItemDropObject? OfUseTo(Hero hero, PDItemDropObject drop)
    {
        var worth = Data.Item(drop.id)!.saleGold * drop.count;
        if (worth == 0 || !HasPlentyOf(hero, drop.id) || Data.Item(SampleWorld.Ids.Item.GoldPouch) is not { value1: > 0 } purse)
            return drop;
        // The chance makes up for the difference in value: a drop worth 300 against a purse of
        // 1,000 gives a purse in 300 of 1,000 cases and otherwise nothing.
        return Random.Next(purse.value1) < worth ? new() { id = purse.itemId, count = 1 } : null;
    }

    bool HasPlentyOf(Hero hero, int itemId) =>
        The<Inventory>().CountOf(hero, itemId) >= Plenty || The<IllustratedBook>().Has(hero, Data.Item(itemId)!);

    /// <summary>
    /// An item of grade 0 counts as grade 1, so the lowest setting lets it through.
    /// </summary>
    bool IsToTasteOf(Hero hero, PDItemDropObject drop) =>
        Data.Item(drop.id) is { } item && Math.Max(1, item.grade) >= hero.Peek<Taste>().LeastGrade;

    void PickUp(Hero hero, PDItemDropObject[] drops)
    {
        var (slots, taken) = (Array.Empty<PDInventorySlot>(), new List<PDItemDropObject>());
        // The filter runs lazily, so room is checked for each drop after the previous one is in
        // the bag. Checked up front, two drops could both count on the last free slot.
        foreach (var drop in drops.Where(drop => The<Inventory>().HasRoom(hero, drop.id, drop.count, drop.owned)))
        {
            slots = [.. slots, .. The<Inventory>().Give(hero, drop.id, drop.count, drop.owned, BagIsFull)];
            taken.Add(drop);
        }
        Tell(hero, new SEBDropObjectLootedEventBody
        {
            changedInventorySlots = The<Inventory>().Current(hero, slots),
            maxAcquisitionMainGearGrade = The<MainGears>().HighestGradeOf(hero),
            lootedDropObjects = taken.ToArray(),
            notLootedDropObjects = drops.Except(taken).ToArray(),
        });
    }

    sealed class Taste
    {
        /// <summary>Items below this grade aren't picked up.</summary>
        public int LeastGrade = 1;
    }
}
