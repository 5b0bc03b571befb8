/*
 * Checks that one creature injection can be paid with different essence items together.
 * WithEssences extends the small world with two items of one type and the injection costs; the
 * test then fills a hero's inventory, injects twice and compares experience, slots and gold.
 */
using ClientCommon;
using Server;
using WebCommon;

namespace Tests.Server;

public sealed class CreatureEssenceTests : Table
{
    const int Dew = 3801, Nectar = 3802;

    protected override WPDGameDatas Data { get; } = WithEssences(SmallWorld.Build());

    static WPDGameDatas WithEssences(WPDGameDatas data)
    {
        data.items =
        [
            .. data.items,
            new()
            {
                itemId = Dew,
                itemType = 38,
                value1 = 10,
            },
            new()
            {
                itemId = Nectar,
                itemType = 38,
                value1 = 25,
            },
        ];
        data.itemTypes = [.. data.itemTypes, new() { itemType = 38, maxCountPerInventorySlot = 20 }];
        data.creatureLevels = [new() { level = 1, maxInjectionLevel = 2 }];
        data.creatureInjectionLevels =
        [
            new()
            {
                // Even a critical result of 120 stays below 1000, so the creature remains at
                // injection level 1 and the second try meets the same costs.
                injectionLevel = 1,
                nextLevelUpRequiredExp = 1000,
                requiredItemCount = 3,
                requiredGold = 100,
            },
            new() { injectionLevel = 2 },
        ];
        return data;
    }

    [Fact]
    public void Every_kind_of_essence_counts()
    {
        var (player, creature) = (Enter("Ayla"), new PDHeroCreature { instanceId = Guid.NewGuid(), level = 1, injectionLevel = 1 });
        Game.Run(() =>
        {
            var hero = Game.People.Hero(player.HeroId)!;
            hero.State<Creatures.Den>().Creatures.Add(creature);
            hero.Sheet.Gold = 150;
            Game.The<Inventory>().Give(hero, Dew, 1, owned: true, 0);
            Game.The<Inventory>().Give(hero, Nectar, 4, owned: true, 0);
        });
        var inject = new CreatureInjectCommandBody { instanceId = creature.instanceId };
        var answer = player.Ask<CreatureInjectResponseBody>(inject);
        // Three essences are needed: the single Dew gives 10 and two Nectar give 25 each, so 10 +
        // 50 = 60, doubled on a critical. Both slots change, and 150 - 100 leaves 50 gold.
        Assert.Equal((60 * (answer.isCritical ? 2 : 1), 2, 50L), (answer.injectionExp, answer.changedInventorySlots.Length, answer.gold));
        // Now 2 essences and 50 gold stand against the required 3 and 100, so the request is
        // refused with 101 and must not use up the 2 Nectar left.
        player.Ask<CreatureInjectResponseBody>(inject, 101);
        Assert.Equal(2, Game.Run(() => Game.The<Inventory>().CountOf(Game.People.Hero(player.HeroId)!, Nectar)));
    }
}
