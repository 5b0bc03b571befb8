using ClientCommon;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Server;

/// <summary>The sample world without its monsters, and players who have what a test needs.</summary>
public abstract class BraveWorld : Table
{
    protected override WPDGameDatas Data { get; } = World.Build();
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    internal Inventory Bag => Game.The<Inventory>();

    protected Hero HeroOf(Player player) => Game.People.Hero(player.HeroId)!;

    /// <summary>A player whose hero has this level and this much money.</summary>
    protected Player Veteran(string name, int level = 30, long gold = 1_000_000, int dia = 1000)
    {
        var player = Enter(name);
        Change(player, hero => (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia) = (level, gold, dia));
        return player;
    }

    protected void Change(Player player, Action<Hero> change) => Game.Run(() => change(HeroOf(player)));

    protected void Give(Player player, params (int ItemId, int Count)[] items) =>
        Change(player, hero => Array.ForEach(items, item => Bag.Give(hero, item.ItemId, item.Count, owned: true, 0)));

    protected int CountOf(Player player, int itemId) => Bag.CountOf(HeroOf(player), itemId);

    /// <summary>The first slot that holds the item.</summary>
    protected int SlotOf(Player player, int itemId) =>
        Bag.Find(HeroOf(player), thing => thing is PDItemInventoryObject item && item.itemId == itemId)!.index;

    /// <summary>Everything that the server tells a client about its hero.</summary>
    protected byte[] Everything(Player player)
    {
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        player.PlaceId = player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody()).placeInstanceId;
        // What starts from scratch with the server: its monsters, the ids of carts, the orders in a war.
        login.spawnedEliteMonsters = login.spawnedFieldBosses = [];
        login.currentMainQuest?.cartInstanceId = 0;
        login.supplySupportQuest?.cartInstanceId = 0;
        login.guildSupplySupportQuestPlay?.cartInstanceId = 0;
        (login.dailyNationWarCallCount, login.dailyNationWarConvergingAttackCount, login.nationWarConvergingAttackTargetArrangeId) = (
            0,
            0,
            0
        );
        (login.nationWarCallRemainingCoolTime, login.nationWarConvergingAttackRemainingCoolTime) = (0, 0);
        return login.Serialize();
    }

    /// <summary>The same player after a restart of the server.</summary>
    protected Player AfterRestart(Player player)
    {
        Restart();
        var again = Join(player.Token);
        again.LogIn();
        again.EnterWorld(player.HeroId);
        return again;
    }
}
