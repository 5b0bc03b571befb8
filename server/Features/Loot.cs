using ClientCommon;

namespace Server;

/// <summary>What a fallen monster is worth.</summary>
sealed class Loot : Rules
{
    /// <summary>What doesn't fit into the bag is left behind.</summary>
    const int BagIsFull = 101;

    public override void Killed(Hero hero, Monster monster)
    {
        The<Growth>().GainInBattle(hero, (long)(Game.Wild.ExpOf(monster.Row.level) * The<Candles>().FactorOf(hero)));
        foreach (var drop in Game.Wild.Drops.Where(drop => drop.MonsterId == monster.Row.monsterId && Random.Next(10_000) < drop.Rate && Math.Max(1, Data.Item(drop.ItemId)?.grade ?? 0) >= LeastGradeOf(hero)))
            PickUp(hero, new PDItemDropObject { id = drop.ItemId, count = drop.Count });
    }

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.lootingItemMinGrade = LeastGradeOf(hero);

    void BattleSettingSet(Hero hero, BattleSettingSetCommandBody command) => hero.State<Taste>().LeastGrade = Math.Clamp(command.lootingItemMinGrade, 1, 5);

    static int LeastGradeOf(Hero hero) => hero.Peek<Taste>().LeastGrade;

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

    sealed class Taste
    {
        /// <summary>What is plainer isn't picked up.</summary>
        public int LeastGrade = 1;
    }
}
