using ClientCommon;

namespace Server;

/// <summary>What a fallen monster is worth.</summary>
sealed class Loot : Rules
{
    /// <summary>What doesn't fit into the bag is left behind.</summary>
    const int BagIsFull = 101;

    public override void Killed(Hero hero, Monster monster)
    {
        The<Growth>().GainInBattle(hero, Game.Wild.ExpOf(monster.Row.level));
        foreach (var drop in Game.Wild.Drops.Where(drop => drop.MonsterId == monster.Row.monsterId && Random.Next(10_000) < drop.Rate))
            PickUp(hero, new PDItemDropObject { id = drop.ItemId, count = drop.Count });
    }

    void PickUp(Hero hero, PDItemDropObject drop)
    {
        var fits = The<Inventory>().HasRoom(hero, drop.id, drop.count, drop.owned);
        Tell(hero, new SEBDropObjectLootedEventBody
        {
            changedInventorySlots = fits ? The<Inventory>().Give(hero, drop.id, drop.count, drop.owned, BagIsFull) : [],
            maxAcquisitionMainGearGrade = The<MainGears>().HighestGradeOf(hero),
            lootedDropObjects = fits ? [drop] : [],
            notLootedDropObjects = fits ? [] : [drop],
        });
    }
}
